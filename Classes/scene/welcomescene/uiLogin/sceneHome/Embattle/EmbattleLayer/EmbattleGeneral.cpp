/*
 * Shows a general in the formation editor with an idle animation. Creation has a fixed order: the
 * general is stored first, its code names the XML file with the frame names, and those names then
 * select frames from the sheet with the same code.
 */
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattleGeneral.h"

#include "engine/action/Actions.h"
#include "tool/XmlUtils.h"

namespace act = engine::act;

namespace {
constexpr float kFrameSeconds = 0.1f;
constexpr float kRestSeconds = 3;
}  // namespace

engine::Ref<EmbattleGeneral> EmbattleGeneral::create(const GeneralModule* general) {
    auto sprite = engine::make<EmbattleGeneral>();
    sprite->general_ = general;
    sprite->getAwaitImage();
    sprite->initAction();
    return sprite;
}

void EmbattleGeneral::getAwaitImage() {
    XmlUtils file;
    file.initConfigFile(strFormat("%d.xml", general_->generalCode));
    for (XmlRow frame : file.root().child()) awaitFrames_.push_back(frame.text("value"));
}

void EmbattleGeneral::initAction() {
    auto& cache = engine::FrameCache::instance();
    cache.addSheet(strFormat("%d.plist", general_->generalCode));
    engine::Animation idle;
    for (const std::string& name : awaitFrames_) {
        // A name without a frame in the sheet is left out, and the animation runs with the rest.
        if (const auto frame = cache.frame(name)) idle.frames.push_back({frame, kFrameSeconds});
    }
    if (idle.empty()) return;
    setSize(idle.frames.front().frame->size);
    // Forward, backward, then a rest: 8 frames take 0.8 + 0.8 + 3 = 4.6 seconds a round.
    await_ = act::forever(act::sequence({act::animate(idle), act::animate(idle.reversed()), act::delay(kRestSeconds)}));
    run(await_);
}

void EmbattleGeneral::setMode(EMBATTLE_GENERAL_TYPE mode) {
    if (mode != EMBATTLE_GENERAL_AWAIT && mode != EMBATTLE_GENERAL_MOVE) return;
    // Stops the running cycle first, so that it does not run twice on one sprite.
    stopAllActions();
    run(await_);
}
