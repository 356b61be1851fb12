#pragma once

#include <source_location>
#include <string>
#include <vector>

#include "engine/node/Layer.h"
#include "engine/ui/Widget.h"
#include "game/NotBuilt.h"

/// Leads a newcomer: a speaker's texts, then a circle and a hand on what to press next. The role's guide step says how
/// far he is. Stand-in: no guide, as if he had finished it.
class NewGuideLayer : public engine::Layer {
public:
    static constexpr int kTag = 12580;

    /// During the first steps the player can do nothing else.
    static bool isForcibleNewGuide() { return false; }
    static bool isThisStep(int) { return false; }
    /// Both keep the step at the server too.
    static void gotoNewGuide(int) { notBuilt("NewGuideLayer::gotoNewGuide"); }
    static void nextNewGuide(std::source_location = std::source_location::current()) {
        notBuilt("NewGuideLayer::nextNewGuide");
    }
    static void initNewGuideInfoMap() { notBuilt("NewGuideLayer::initNewGuideInfoMap"); }
    static void clearGuideInfoMap() {}

    /// A new overlay in place of the last one, or null. The handlers run when the circle, or the overlay without a
    /// circle, is released; they get the node pointed at. Without `advances` the circle leaves the step as it is.
    static engine::Ref<NewGuideLayer> showGuidLayer(const std::string& /*name*/, engine::Object* /*target*/,
                                                    const engine::Widget::TouchHandler& /*onCircle*/ = {},
                                                    const engine::Widget::TouchHandler& /*onRoot*/ = {},
                                                    bool /*advances*/ = true, bool /*addToScene*/ = true) {
        notBuilt("NewGuideLayer::showGuidLayer");
        return nullptr;
    }
    /// The texts of a step; false when it has none.
    bool setNewGuideInfo(int) { return false; }
    void setText(const std::vector<std::string>&) {}
    /// Points at a node.
    void setPos(engine::Node*, int = 0) {}
    void setRoleVisible(bool) {}
    void setQuanVisible(bool) {}
    /// Off: a tap anywhere ends the overlay.
    void setRootTouchEnabled(bool) {}
    engine::Widget* getRoot() const { return nullptr; }
};
