/*
 * A skill attack is wound up by ActionEventThrowImp, whose callback then launches one projectile
 * along a chain of flights between the targets. His other events end at once when their data is
 * true, and otherwise play as the generic action.
 */
#include "scene/warscene/event/ActionEventZhouYuImp.h"

#include <cstdlib>

#include "scene/warscene/event/ActionEventThrowImp.h"
#include "scene/warscene/event/GenericEvents.h"

ActionRef ActionEventZhouYuImp::GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers,
                                               const Fighters& defenders, const EventData& data) {
    GeneralWarSprite* attacker = firstOf(attackers);
    if (!attacker) return nullptr;
    if (code == WAR_EVENT_TEK_ATTACK)
        return ActionEventThrowImp::windUp(attacker, [attacker] { doSkillFly(attacker); });
    return dataAs<bool>(data) ? endAtOnce() : genericAction(code, attackers, defenders, data);
}

void ActionEventZhouYuImp::doSkillFly(GeneralWarSprite* attacker) {
    const auto fire = ActionEventThrowImp::addSkillProjectile(attacker);
    std::vector<engine::Vec2> targets;
    attacker->GetDefGeneral(targets);
    act::Actions legs;
    engine::Vec2 from = fire->position();
    // Each pass swaps every place with a random one before visiting them all: three targets make
    // six legs. With no targets the inner loops don't run, so the modulo never divides by zero.
    for (int pass = 0; pass < 2; ++pass) {
        for (engine::Vec2& target : targets) std::swap(target, targets[lrand48() % targets.size()]);
        for (const engine::Vec2 to : targets) legs.push_back(createFlyAction(attacker, std::exchange(from, to), to));
    }
    fire->run(
        act::sequence({soundCue("jn_huo_yan.mp3"), ActionEventThrowImp::inFlight(attacker, act::sequence(legs))}));
}

ActionRef ActionEventZhouYuImp::createFlyAction(const GeneralWarSprite* attacker, engine::Vec2 from, engine::Vec2 to) {
    // The time is taken between the bare points, before the hand and chest offsets are added.
    return ActionEventThrowImp::fly(travelTime(from, to), from + ActionEventThrowImp::handOf(attacker),
                                    to + ActionEventThrowImp::chestOf(attacker));
}
