#pragma once

#include <source_location>
#include <string>
#include <vector>

#include "engine/node/Layer.h"
#include "engine/ui/Text.h"
#include "scene/NewbieGuide/GuideStep.h"

/// Leads a newcomer: a speaker's texts, then a circle and a hand on what to press next.
///
/// The role's guide step (`GuideStep`) says how far he is; the server keeps it too. Each advance posts
/// `news::kGuideStep`, upon which the screen that has the next step shows its overlay.
class NewGuideLayer : public engine::Layer {
public:
    static constexpr int kTag = 12580;

    // --- The step ---

    /// During the first steps the player can do nothing else.
    static bool isForcibleNewGuide();
    static bool isThisStep(int step);
    /// Both keep the step at the server too.
    static void gotoNewGuide(int step);
    static void nextNewGuide(std::source_location caller = std::source_location::current());

    // --- What the speakers say ---

    /// Once after each log-in: takes a sequence that was broken off back to its start, and reads the texts.
    static void initNewGuideInfoMap();
    /// One more page for a step: the entry of that name in a guide of the table.
    static void insertGuideMap(int step, int guide, const std::string& name);
    static void clearGuideInfoMap();

    // --- The overlay ---

    /// What most steps need: an overlay with the texts of the role's step and its circle on the node; nothing without a
    /// node. It hangs on the running scene unless it is given a parent.
    ///     NewGuideLayer::pointAt(find("close"), "AchievementLayer", {this, &AchievementLayer::onClickClose});
    static NewGuideLayer* pointAt(engine::Node* node, const std::string& name,
                                  const engine::Widget::TouchHandler& onCircle, engine::Node* parent = nullptr);
    /// A new overlay in place of the last one, or null. The handlers run when the circle, or the overlay without a
    /// circle, is released; they get the node pointed at. Without `advances` the circle leaves the step as it is.
    static engine::Ref<NewGuideLayer> showGuidLayer(const std::string& name, engine::Object* target,
                                                    const engine::Widget::TouchHandler& onCircle = {},
                                                    const engine::Widget::TouchHandler& onRoot = {},
                                                    bool advances = true, bool addToScene = true);
    /// The texts of a step; false when it has none.
    bool setNewGuideInfo(int step);
    void setText(const std::vector<std::string>& pages);
    /// Points at a node.
    void setPos(engine::Node* node, int = 0);
    void setRoleVisible(bool visible) { portrait_->setVisible(visible); }
    void setQuanVisible(bool visible);
    /// Off: a tap anywhere ends the overlay.
    void setRootTouchEnabled(bool enabled) { m_closeOnRootClick = !enabled; }
    engine::Widget* getRoot() const { return root_; }

private:
    struct GuideInfo {
        std::string face;  // picture of who speaks
        std::string text;
    };

    bool init(const std::string& name, engine::Object* target, const engine::Widget::TouchHandler& onCircle,
              const engine::Widget::TouchHandler& onRoot, bool advances, bool addToScene);
    void clickQuan(engine::Widget*, engine::TouchCode code);
    void clickQuanNoneNotify(engine::Widget*, engine::TouchCode code);
    void clickEndRoot(engine::Widget*, engine::TouchCode code);
    void clickRoot(engine::Widget*, engine::TouchCode code);
    void showPages(std::vector<GuideInfo> pages);
    void _updateText();
    void end(const char* reason);
    void callCircleHandler();

    engine::Found<engine::Widget> root_;
    engine::Found<engine::Widget> circle_;
    engine::Size circleSize_;  // where nothing is near
    engine::Found<engine::Widget> hand_;
    engine::Found<engine::ImageView> portrait_;
    engine::Found<engine::Text> text_;
    engine::WeakRef<engine::Node> m_pointNode;
    engine::WeakRef<engine::Object> m_target;
    engine::Widget::TouchHandler m_quanCallback;
    engine::Widget::TouchHandler m_rootCallback;
    std::vector<GuideInfo> m_pages;
    std::size_t m_pageIndex = 0;
    bool m_closeOnRootClick = false;
};
