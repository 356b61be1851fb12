#pragma once

#include <string>

#include "engine/node/Layer.h"
#include "engine/ui/Widget.h"
#include "game/NotBuilt.h"

/// Shows a newcomer how to drag a general into the formation. Stand-in: shows nothing.
class EmbattleNewGuideLayer : public engine::Layer {
public:
    static constexpr int kTag = 12581;

    /// The caller adds it to a scene. The handler runs when the circle is pressed.
    static engine::Ref<EmbattleNewGuideLayer> showGuidLayer(const std::string& /*name*/,
                                                            const engine::Widget::TouchHandler& /*onCircle*/ = {}) {
        notBuilt("EmbattleNewGuideLayer::showGuidLayer");
        return nullptr;
    }
    /// Where the drag ends; called before `setPos`.
    void setTargetPoint(engine::Node*) {}
    /// Where it begins.
    void setPos(engine::Widget*, int = 0) {}
    /// That layer takes the touches itself and calls `closeMe`.
    void setTargetLayer(engine::Layer*) {}
    /// On to the next step.
    void closeMe() {}
};
