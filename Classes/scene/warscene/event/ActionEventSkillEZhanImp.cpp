/*
 * Puts a buff change in front of the generic run when the mover sets out for a skill, and returns
 * the generic action as it is in other cases.
 */
#include "scene/warscene/event/ActionEventSkillEZhanImp.h"

#include "scene/warscene/event/ActionEventModifyBuffImp.h"
#include "scene/warscene/event/GenericEvents.h"

ActionRef ActionEventSkillEZhanImp::GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers,
                                                   const Fighters& defenders, const EventData& data) {
    constexpr int kFrenzyBuff = 17;
    GeneralWarSprite* mover = firstOf(attackers);
    const ActionRef run = genericAction(code, attackers, defenders, data);
    if (!run || code != WAR_EVENT_MOVE_ANIMATION || !dataAs<bool>(data)) return run;
    // The buff changes when the sequence reaches this call, not while the action is built.
    const auto addBuff = [mover] { ActionEventModifyBuffImp::ModifyBuffer(*mover, kFrenzyBuff); };
    return act::sequence({act::call({mover, addBuff}), run});
}
