#pragma once

#include <string>

#include "engine/node/Layer.h"
#include "engine/ui/Widget.h"

/// Shows a newcomer how to drag a general into the formation: a hand goes from what to drag to where it belongs, until
/// the player acts. Each use is one step of the guide (`NewGuideLayer`).
class EmbattleNewGuideLayer : public engine::Layer {
public:
    static constexpr int kTag = 12581;
    using Handler = engine::Callback<engine::Node*, engine::TouchCode>;

    /// The caller adds it to a scene. The handler runs when the circle is pressed; its sender is the overlay.
    static engine::Ref<EmbattleNewGuideLayer> showGuidLayer(const std::string& name, const Handler& onCircle = {});
    /// Where the drag ends; called before `setPos`.
    void setTargetPoint(engine::Node* node);
    /// Where it begins.
    void setPos(engine::Widget* widget, int = 0);
    /// That layer takes the touches itself and calls `closeMe`.
    void setTargetLayer(engine::Layer*);
    /// On to the next step.
    void closeMe();

private:
    bool init();
    void clickQuan();

    engine::Found<engine::Widget> root_;
    engine::Found<engine::ImageView> circle_;
    engine::Found<engine::Widget> hand_;
    engine::Found<engine::Widget> portrait_;
    engine::Found<engine::ImageView> m_targetMark;
    engine::Found<engine::ColorLayer> m_dimLayer;
    Handler m_callback;
};
