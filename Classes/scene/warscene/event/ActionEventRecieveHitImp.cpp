/*
 * Plays the flinch of whoever is hit: frames and a bouncing knock-back together, a pause, then a
 * slide back to where his body stood. The length of the hit frames sets the pace of the rest. The
 * attacker only shapes the knock: a skill's power level sets its distance, and a flurry stretches
 * its duration.
 */
#include "scene/warscene/event/ActionEventRecieveHitImp.h"

#include "scene/warscene/GeneralWarSprite.h"
#include "scene/warscene/WarGloableFun.h"

namespace {

struct Knock {
    float way = 30;
    float slowness = 1;
};

/// Blows that are a flurry: their target reels for as long as it lasts.
constexpr struct {
    const char* attacker;
    bool skill;
} kFlurries[] = {{"dian_wei", true}, {"tai_shi_ci", true}, {"zhao_yun", true}, {"sun_jian", false}};

Knock knockOf(const GeneralWarSprite* attacker, bool skill) {
    Knock knock;
    if (!attacker) return knock;
    // Only skills at level 1 or 2 go beyond the default 30; other levels keep it.
    if (skill && attacker->powerLevel == 1) knock.way = 60;
    if (skill && attacker->powerLevel == 2) knock.way = 90;
    for (const auto& flurry : kFlurries) {
        if (attacker->resName == flurry.attacker && skill == flurry.skill) knock.slowness = 8;
    }
    return knock;
}

}  // namespace

ActionRef ActionEventRecieveHitImp::GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers,
                                                   const Fighters& defenders, const EventData&) {
    GeneralWarSprite* defender = firstOf(defenders);
    return defender ? reel(code, firstOf(attackers), defender) : nullptr;
}

ActionRef ActionEventRecieveHitImp::reel(WAR_ACTION_EVENT code, const GeneralWarSprite* attacker,
                                         GeneralWarSprite* defender, const ActionRef& afterwards) {
    const bool skill = code == WAR_EVENT_TEK_RECIEVE_HIT;
    const ActionRef frames = WarGloableFun::CreateGeneralMoveAction(defender, code, unitTime() / 4);
    const float seconds = frames->duration();
    const auto [way, slowness] = knockOf(attacker, skill);
    // Read while the action is built: he slides back to this point, so his body must already be at
    // rest.
    const engine::Vec2 rest = defender->actionBody->position();
    const ActionRef knock = act::moveTo(seconds * slowness, {rest.x - way * defender->facing(), rest.y});
    // Frames of 0.4 s under a flurry: the knock takes 3.2 s, the pause 0.2 and the return 0.4, so
    // 3.8 s before what follows.
    return act::sequence({
        act::call({defender, &GeneralWarSprite::BeginRecieveHit}),
        act::together({frames, act::ease(knock, engine::Ease::BounceOut)}),
        act::delay(seconds / 2),
        act::moveTo(seconds, rest),
        afterwards,
        act::call({defender, &GeneralWarSprite::EndRecieveHit}),
    });
}
