/*
 * Hands one sound name to SoundCueEvent, which does all the event handling for this skill.
 */
#pragma once

#include "scene/warscene/event/SoundCueEvent.h"

/// The poison spell.
class ActionEventSkillDuGuImp : public SoundCueEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventSkillDuGuImp>(); }
    ActionEventSkillDuGuImp() : SoundCueEvent("jn_du_gu.mp3") {}
};
