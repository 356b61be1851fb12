#include "scene/warscene/event/ActionEventThrowImp.h"

#include <cmath>

#include "scene/warscene/event/GenericEvents.h"

namespace {

constexpr int kProjectileZ = 88;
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
    const engine::Vec2 hand = middleOf(thrower) / 2 + engine::Vec2{kReach * thrower->facing(), 0};
    const engine::Vec2 start = thrower->position() + hand + engine::Vec2{0, style.raised};
    const float seconds = style.instant ? 0 : travelTime(thrower->position(), targetEdge(target)) / 2;
    thrower->throwSprite = addProjectile(thrower, style.picture, start);
    return act::sequence({
        act::callWithNode({thrower, &GeneralWarSprite::BeginThrowEvent}),
        fly(seconds, start, targetEdge(target) + hand),
        act::call({thrower, &GeneralWarSprite::DoShaky}),
        act::callWithNode({thrower, &GeneralWarSprite::EndThrowEvent}),
    });
}

engine::Ref<engine::Sprite> ActionEventThrowImp::addProjectile(const GeneralWarSprite* thrower,
                                                               WAR_ACTION_EVENT picture, engine::Vec2 start) {
    const auto projectile = engine::Sprite::create();
    if (const FrameList* frames = thrower->GetAcionXmlConfig(picture); frames && !frames->empty()) {
        projectile->setFrame(engine::FrameCache::instance().frame(frames->front().value));
    }
    projectile->setFlippedX(!thrower->isLeftSide());
    projectile->setPosition(start);
    projectile->setVisible(false);
    if (thrower->parent()) thrower->parent()->addChild(projectile, kProjectileZ);
    return projectile;
}

ActionRef ActionEventThrowImp::fly(float seconds, engine::Vec2 from, engine::Vec2 to) {
    const float drop = from.y - to.y;
    const float heading = drop == 0 ? 0 : std::atan(drop / (to.x - from.x)) * kDegreesPerRadian;
    return act::together(
        {act::ease(act::moveTo(seconds, to), engine::Ease::SineInOut), act::rotateTo(seconds, heading)});
}
