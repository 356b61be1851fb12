#pragma once

#include "scene/warscene/event/GenericEvents.h"

/// A skill that plays as every other does, but begins with a sound of its own.
class SoundCueEvent : public IActionEvent {
public:
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override {
        return withSound(sound_, genericAction(code, attackers, defenders, data));
    }

protected:
    explicit SoundCueEvent(const char* sound) : IActionEvent({WAR_EVENT_TEK_ATTACK}), sound_(sound) {}

private:
    const char* sound_;
};
