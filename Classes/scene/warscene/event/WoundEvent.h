#pragma once

#include "scene/warscene/IActionEvent.h"

/// A skill that feeds on its fighter's wounds: it adds to the end of his hit reaction. It must claim UPDATE and both
/// hits.
class WoundEvent : public IActionEvent {
public:
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;

protected:
    using IActionEvent::IActionEvent;
    /// What he plays after the knock-back, before he idles again; it posts nothing. `missOrDeath`: he dodges this blow
    /// or dies of it.
    virtual ActionRef afterHit(GeneralWarSprite* owner, bool missOrDeath) = 0;
    /// A share of HP as the size of a lasting buff: within 0 and 1, and 0 of none.
    static float intensity(float lost, float full);

private:
    bool missOrDeath_ = false;
};
