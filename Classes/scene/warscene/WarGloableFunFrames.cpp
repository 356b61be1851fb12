#include <span>

#include "engine/render/Texture.h"
#include "scene/warscene/IActionEvent.h"
#include "scene/warscene/WarGloableFun.h"

namespace {

ActionRef animate(std::span<const ActionUinit> frames, float timeScale) {
    engine::Animation animation;
    for (const auto& [name, time] : frames) {
        if (const auto frame = engine::FrameCache::instance().frame(name)) {
            animation.frames.push_back({frame, time * timeScale});
        }
    }
    return engine::act::animate(animation);
}

}  // namespace

ActionRef WarGloableFun::CreateActionWithActionUinit(const std::vector<ActionUinit>& frames, float timeScale) {
    return animate(frames, timeScale);
}
