/*
 * Differs from its SoundCueEvent base in the sound name alone; the base answers the events.
 */
#pragma once

#include "scene/warscene/event/SoundCueEvent.h"

/// The divine spear.
class ActionEventSkillLongDanImp : public SoundCueEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventSkillLongDanImp>(); }
    ActionEventSkillLongDanImp() : SoundCueEvent("jn_long_dan.mp3") {}
};
