/*
 * Passes a sound name to SoundCueEvent and overrides nothing, so the base decides when it plays.
 */
#pragma once

#include "scene/warscene/event/SoundCueEvent.h"

/// The river goddess.
class ActionEventSkillLuoShenImp : public SoundCueEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventSkillLuoShenImp>(); }
    ActionEventSkillLuoShenImp() : SoundCueEvent("jn_luo_shen.mp3") {}
};
