/*
 * Replaces the run and the skill blow of the first attacker. With the skill flag set, the move
 * steps come to nothing, so he stays in place; without it they go to genericAction. TekEvent cuts
 * his frames into four stretches with a throw after each of the first three, and PaoSheEvent sends
 * one projectile per throw.
 */
#include "scene/warscene/event/ActionEventDianWeiImp.h"

#include <limits>

#include "scene/warscene/WarGloableFun.h"
#include "scene/warscene/event/ActionEventThrowImp.h"
#include "scene/warscene/event/GenericEvents.h"

ActionRef ActionEventDianWeiImp::GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers,
                                                const Fighters& defenders, const EventData& data) {
    GeneralWarSprite* attacker = firstOf(attackers);
    if (!attacker) return nullptr;
    // Handled before the data is read as a flag, which matters to the move codes alone.
    if (code == WAR_EVENT_TEK_ATTACK) return TekEvent(attacker, firstOf(defenders));
    if (!dataAs<bool>(data)) return genericAction(code, attackers, defenders, data);
    return isWay(code) ? nullptr : endAtOnce();
}

ActionRef ActionEventDianWeiImp::TekEvent(GeneralWarSprite* attacker, GeneralWarSprite* defender) {
    const auto frames = [attacker](int from, int to) {
        return WarGloableFun::CreateMainFrameTekAction(from, to, attacker);
    };
    // The throws come at different times, so the defender is held weakly: if he is gone by then,
    // PaoSheEvent gets null and throws nothing.
    const engine::Callback<> hurl{
        attacker, [attacker, defender = engine::WeakRef(defender)] { PaoSheEvent(attacker, defender.get()); }};
    return act::sequence({
        act::call({attacker, &GeneralWarSprite::BeginAttackEvent}),
        frames(0, 3),
        act::call(hurl),
        act::call({attacker, &GeneralWarSprite::EndAttackEvent}),
        act::call({attacker, &GeneralWarSprite::DoShaky}),
        frames(3, 5),
        act::call(hurl),
        frames(5, 11),
        act::call(hurl),
        frames(11, std::numeric_limits<int>::max()),
        act::call({attacker, &GeneralWarSprite::ResumeAwait}),
    });
}

void ActionEventDianWeiImp::PaoSheEvent(const GeneralWarSprite* attacker, const GeneralWarSprite* defender) {
    if (!defender) return;
    const float seconds = travelTime(attacker->homePoint(), defender->position());
    // The offset is taken from the attacker but added to the defender's position as it is at the
    // moment of this throw; a later throw aims anew.
    const engine::Vec2 end = defender->position() + ActionEventThrowImp::chestOf(attacker);
    // Both parts last equally long, so the turning stops on arrival: 765 degrees with facing 1,
    // 675 with facing -1.
    const ActionRef flight = act::together({act::ease(act::moveTo(seconds, end), engine::Ease::SineInOut),
                                            act::rotateBy(seconds, 2 * 360 + 45 * attacker->facing())});
    ActionEventThrowImp::addSkillProjectile(attacker)->run(act::sequence({act::show(), flight, act::remove()}));
}
