/*
 * Turns a settlement into a change of HP on the fighter the action runs on. GetEventAction copies
 * the record into a callback; when that runs, BloodChange floats the number through showNumber,
 * then adds the value to curHp and brings the bar into line. The number rises, fades and, if
 * critical, pulses at the same time, and EndBloodChangeEvent follows when the longest of these is
 * over.
 */
#include "scene/warscene/event/ActionEventBloodImp.h"

#include <algorithm>
#include <cmath>

#include "base/GlobalFunction.h"
#include "scene/warscene/ShowNumberNode.h"
#include "scene/warscene/event/GenericEvents.h"

namespace {

/// The buff whose healing also lengthens the bar.
constexpr int kGrowthBuff = 15;

// The sign comes first: a gain is green even when a skill caused it, and the skill flag only picks
// between yellow and white for a loss.
WAR_BLOOD_TYPE lookOf(const DO_SETTLE& settle) {
    if (settle.value > 0) return WAR_BLOOD_GREEN;
    return settle.skill ? WAR_BLOOD_YELLOW : WAR_BLOOD_WHITE;
}

/// Puts the burst of a critical strike left of a number.
engine::Sprite* addBurst(engine::Node* number) {
    const auto burst = engine::Sprite::create("war_hit.png");
    burst->setAnchor({0, 0.5f});
    // The anchor is on the burst's left side, so its right edge lands at x 0 of the number: a
    // burst 40 wide spans -40 to 0.
    burst->setPosition(-burst->size().width, number->size().height / 2);
    number->addChild(burst);
    return burst;
}

// Takes 0.9 of the given time: 1 second splits into 0.5, 0.2 and 0.2. In showNumber it is thus
// over before the fade of the same length.
ActionRef pulse(float seconds) {
    return act::sequence({act::scaleTo(seconds / 2, 4), act::scaleTo(seconds / 5, 0.7f), act::scaleTo(seconds / 5, 1)});
}

}  // namespace

ActionRef ActionEventBloodImp::GetEventAction(WAR_ACTION_EVENT, const Fighters&, const Fighters&,
                                              const EventData& data) {
    const auto settle = dataAs<DO_SETTLE>(data);
    if (settle.value == 0) return act::delay(0);
    return onFighter([settle](GeneralWarSprite& fighter) { BloodChange(fighter, settle); });
}

void ActionEventBloodImp::BloodChange(GeneralWarSprite& fighter, const DO_SETTLE& settle) {
    if (settle.value > 0) playWarSound("jn_hui_xue.mp3");
    showNumber(fighter, settle);
    fighter.curHp += settle.value;
    if (!fighter.hpBar) return;
    if (settle.kind == kGrowthBuff) fighter.hpBar->setMaxValue(fighter.hpBar->getMaxValue() + settle.value);
    // A blow may take more than is left: 30 HP and a value of -50 give -20, which becomes 0 before
    // the bar gets it.
    fighter.curHp = std::max(fighter.curHp, 0.0f);
    fighter.hpBar->setValue(fighter.curHp);
}

void ActionEventBloodImp::showNumber(GeneralWarSprite& fighter, const DO_SETTLE& settle) {
    const auto number = ShowNumberNode::CreateShowNumberNode(settle.value, lookOf(settle), true);
    const engine::Vec2 top = fighter.floatPoint();
    const float x = std::abs(std::trunc(top.x - number->size().width / 2));
    const engine::Vec2 start{x - 5 * fighter.facing(), top.y};
    number->setPosition(settle.critical ? x : start.x, top.y);
    number->setPassesOpacity(true);
    fighter.bloodNumber = number;
    if (settle.critical) fighter.hitMarkSprite = addBurst(number);

    // The fade takes twice as long as the rise, which CreateMoveAction sets to unitTime() / 4, so
    // the number hangs at the top for the second half.
    const float seconds = unitTime() / 2;
    const ActionRef rise = CreateMoveAction(start, {x, top.y + (settle.critical ? 40 : 20)});
    fighter.showFloating(number, GlobalFunction::getCurSettleUnitTime() / 2,
                         act::sequence({
                             act::together({rise, act::fadeOut(seconds), settle.critical ? pulse(seconds) : nullptr}),
                             act::callWithNode({&fighter, &GeneralWarSprite::EndBloodChangeEvent}),
                         }));
}

ActionRef ActionEventBloodImp::CreateMoveAction(engine::Vec2 from, engine::Vec2 to) {
    constexpr int kLegs = 5;
    const int dx = static_cast<int>(to.x - from.x), dy = static_cast<int>(to.y - from.y);
    std::vector<engine::Vec2> points;
    // The offsets are whole numbers: a way of 5 by 20 gives (0,0), (1,4), (2,8), (3,12) and
    // (4,16). What the divisions cut off does not add up, as the exact end is appended afterwards.
    for (int k = 0; k < kLegs; ++k) points.push_back({from.x + dx * k / kLegs, from.y + dy * k / kLegs});
    points.push_back(to);
    return act::curve(unitTime() / 4, std::move(points));
}
