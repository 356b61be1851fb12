/*
 * These helpers build the actions that event handlers put together: calls, frame lists, effect
 * sprites, and the points and times of a way. Most return an action that does nothing until a node
 * runs it, so what their callbacks use must live until then.
 */
#include "scene/warscene/event/GenericEvents.h"

#include <cmath>

#include "engine/core/Director.h"
#include "scene/warscene/EventCreators.h"
#include "scene/warscene/WarGloableFun.h"
#include "tool/XmlUtils.h"

ActionRef genericAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                        const EventData& data) {
    // A code without a row in the table gives null. The handler made here is held by no one after
    // the call.
    const BaseEventInfo* row = findRow(Event_Creator_By_Base, &BaseEventInfo::code, code);
    return row ? row->create()->GetEventAction(code, attackers, defenders, data) : nullptr;
}

ActionRef onFighter(std::function<void(GeneralWarSprite&)> step) {
    return act::callWithNode([step = std::move(step)](engine::Node* node) {
        if (auto* fighter = dynamic_cast<GeneralWarSprite*>(node)) return step(*fighter);
        // A node that isn't a fighter must still post, or the post would be missing from the
        // sequence.
        GeneralWarSprite::playNext();
    });
}

ActionRef whileShowing(engine::Node* node, const ActionRef& action) {
    return act::sequence({act::call({node, [node] { node->setVisible(true); }}), action,
                          act::call({node, [node] { node->setVisible(false); }})});
}

ActionRef soundCue(const char* file) {
    // Only the pointer is kept, so the text must outlive the action, as a literal does.
    return act::call([file] { playWarSound(file); });
}

ActionRef chargeFrames(const GeneralWarSprite* fighter) {
    return WarGloableFun::CreateGeneralAction(fighter, WAR_EVENT_ADD_BUFF);
}

ActionRef standFirm(GeneralWarSprite* fighter, WAR_ACTION_EVENT list) {
    // The order matters: the frames play between the begin and the end of the hit.
    return act::sequence({act::call({fighter, &GeneralWarSprite::BeginRecieveHit}),
                          WarGloableFun::CreateGeneralAction(fighter, list),
                          act::call({fighter, &GeneralWarSprite::EndRecieveHit})});
}

engine::Ref<engine::Sprite> addFieldEffect(const GeneralWarSprite* fighter, engine::Vec2 middle, int z) {
    const auto effect = engine::Sprite::create();
    effect->setSize(fighter->size());
    effect->setFlippedX(!fighter->isLeftSide());
    effect->setPosition(middle);
    // A fighter without a parent still gets a sprite back, but it lies on no field.
    if (fighter->parent()) fighter->parent()->addChild(effect, z);
    return effect;
}

engine::Vec2 middleOfHalf(bool left) {
    const auto [width, height] = engine::winSize();
    return {width * (left ? 0.25f : 0.75f), height / 2};
}

engine::Vec2 targetEdge(const GeneralWarSprite* target, float widths) {
    return target->position() + engine::Vec2{target->facing() * target->size().width * widths, 0};
}

// The fraction is cut before dividing: 480.7 points make exactly 2 strides, and a purely vertical
// way makes 0.
float strides(engine::Vec2 from, engine::Vec2 to) { return std::abs(std::trunc(from.x - to.x)) / 240; }

float travelTime(engine::Vec2 from, engine::Vec2 to) { return strides(from, to) * frameTime(); }
