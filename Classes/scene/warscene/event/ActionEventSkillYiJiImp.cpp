/*
 * Answers the buff event with a plain wait: the caster idles, a fixed half second passes, and the
 * step ends.
 */
#include "scene/warscene/event/ActionEventSkillYiJiImp.h"

#include "scene/warscene/event/GenericEvents.h"

ActionRef ActionEventSkillYiJiImp::GetEventAction(WAR_ACTION_EVENT, const Fighters& attackers, const Fighters&,
                                                  const EventData&) {
    GeneralWarSprite* caster = firstOf(attackers);
    if (!caster) return nullptr;
    return act::sequence({act::call({caster, &GeneralWarSprite::ResumeAwait}), act::delay(0.5f), endAtOnce()});
}
