/*
 * Builds projectiles and the actions that fly them. throwAt does a whole throw: it reckons start,
 * end and time, puts a hidden sprite on the field, and wraps the flight in the thrower's begin and
 * end events. The pieces at the end let skills with their own throw wind up, place a projectile
 * and use the same wrapping.
 */
#include "scene/warscene/event/ActionEventThrowImp.h"

#include <cmath>

#include "scene/warscene/WarGloableFun.h"
#include "scene/warscene/event/GenericEvents.h"

namespace {

constexpr int kProjectileZ = 88;
constexpr float kReach = 92.4f;  // how far in front of a thrower his projectiles start
constexpr float kDegreesPerRadian = 180 / 3.1415925f;

}  // namespace

ActionRef ActionEventThrowImp::GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers,
                                              const Fighters& defenders, const EventData&) {
    GeneralWarSprite* thrower = firstOf(attackers);
    const GeneralWarSprite* target = firstOf(defenders);
    if (!thrower || !target) return nullptr;
    return throwAt(thrower, target, {.picture = code});
}

ActionRef ActionEventThrowImp::throwAt(GeneralWarSprite* thrower, const GeneralWarSprite* target, const Style& style) {
    // With a middle of (60, 80) and a facing of 1 this is (30 + 92.4, 40) = (122.4, 40).
    const engine::Vec2 hand = middleOf(thrower) / 2 + engine::Vec2{kReach * thrower->facing(), 0};
    const engine::Vec2 start = thrower->position() + hand + engine::Vec2{0, style.raised};
    const float seconds = style.instant ? 0 : travelTime(thrower->position(), targetEdge(target)) / 2;
    thrower->throwSprite = addProjectile(thrower, style.picture, start);
    // The end has the same hand offset as the start but not style.raised, so a raised throw comes
    // down on its way. The shake comes at the hit, before the end event posts.
    return inFlight(thrower, act::sequence({fly(seconds, start, targetEdge(target) + hand),
                                            act::call({thrower, &GeneralWarSprite::DoShaky})}));
}

engine::Ref<engine::Sprite> ActionEventThrowImp::addProjectile(const GeneralWarSprite* thrower,
                                                               WAR_ACTION_EVENT picture, engine::Vec2 start) {
    const auto projectile = engine::Sprite::create();
    // A missing or empty frame list leaves the sprite without a picture, but the flight still runs
    // and posts.
    if (const FrameList* frames = thrower->GetAcionXmlConfig(picture); frames && !frames->empty()) {
        projectile->setFrame(engine::FrameCache::instance().frame(frames->front().value));
    }
    projectile->setFlippedX(!thrower->isLeftSide());
    projectile->setPosition(start);
    // It is made while the action is built, so it stays hidden until the flight begins.
    projectile->setVisible(false);
    if (thrower->parent()) thrower->parent()->addChild(projectile, kProjectileZ);
    return projectile;
}

ActionRef ActionEventThrowImp::fly(float seconds, engine::Vec2 from, engine::Vec2 to) {
    const float drop = from.y - to.y;
    // From (0, 100) to (100, 0) the drop is 100 over 100, which gives 45 degrees; toward x = -100
    // it gives -45, which suits the mirrored sprite. The test for a level flight also keeps 0 / 0
    // out when start and end are the same.
    const float heading = drop == 0 ? 0 : std::atan(drop / (to.x - from.x)) * kDegreesPerRadian;
    // The move starts where the node stands; `from` serves the angle alone. The turn takes the
    // whole flight.
    return act::together(
        {act::ease(act::moveTo(seconds, to), engine::Ease::SineInOut), act::rotateTo(seconds, heading)});
}

ActionRef ActionEventThrowImp::inFlight(GeneralWarSprite* thrower, const ActionRef& flight) {
    // The events get the node that runs the action, so this must run on the projectile and not on
    // the thrower.
    return act::sequence({act::callWithNode({thrower, &GeneralWarSprite::BeginThrowEvent}), flight,
                          act::callWithNode({thrower, &GeneralWarSprite::EndThrowEvent})});
}

ActionRef ActionEventThrowImp::windUp(GeneralWarSprite* thrower, std::function<void()> launch) {
    return act::sequence({
        act::call({thrower, &GeneralWarSprite::BeginAttackEvent}),
        WarGloableFun::CreateGeneralAction(thrower, WAR_EVENT_TEK_ATTACK),
        act::call({thrower, std::move(launch)}),
        act::call({thrower, &GeneralWarSprite::DoShaky}),
    });
}

engine::Vec2 ActionEventThrowImp::chestOf(const GeneralWarSprite* thrower) {
    // A size of 120 by 160 gives (30, 80).
    return {thrower->size().width / 4, thrower->size().height / 2};
}

engine::Vec2 ActionEventThrowImp::handOf(const GeneralWarSprite* thrower) {
    return chestOf(thrower) + engine::Vec2{kReach * thrower->facing(), 0};
}

engine::Ref<engine::Sprite> ActionEventThrowImp::addSkillProjectile(const GeneralWarSprite* thrower) {
    // Measured from his home point, so it does not depend on where he stands just now.
    return addProjectile(thrower, WAR_EVENT_TEK_THROW, thrower->homePoint() + handOf(thrower));
}
