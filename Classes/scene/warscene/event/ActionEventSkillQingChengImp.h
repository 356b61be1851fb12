/*
 * Gives SoundCueEvent its sound and nothing more, so a change to that base changes this skill too.
 */
#pragma once

#include "scene/warscene/event/SoundCueEvent.h"

/// The beauty that topples cities.
class ActionEventSkillQingChengImp : public SoundCueEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventSkillQingChengImp>(); }
    ActionEventSkillQingChengImp() : SoundCueEvent("jn_qing_cheng.mp3") {}
};
