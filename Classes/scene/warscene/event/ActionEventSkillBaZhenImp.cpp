/*
 * Keeps one formation picture under a side and answers the events that concern it. Buff updates
 * set which formation is in force; the skill then lays its picture, and the skill's strikes choose
 * their frames by the same state. The picture goes when the buff ends, when the fighter falls or
 * is reset, or when a new one is laid. The state changes while an action is built, but most of the
 * drawing happens when it runs, so the order of requests matters.
 */
#include "scene/warscene/event/ActionEventSkillBaZhenImp.h"

#include "base/Format.h"
#include "engine/render/Texture.h"
#include "scene/warscene/WarGloableFun.h"
#include "scene/warscene/event/GenericEvents.h"

namespace {

// An update's kind carries these numbers: positive when the buff starts, negative when it ends.
constexpr int kAttackBuff = 28;
constexpr int kDefenceBuff = 29;
constexpr int kCentreCell = 4;
enum Z { kFormationZ = 8, kStrikeZ = 50 };

FrameList strikeFrames(const char* kind, int count) {
    FrameList frames;
    for (int i = 1; i <= count; ++i) frames.push_back({strFormat("ba_zhen_sj_%s_%d.png", kind, i), kWarFrameSeconds});
    return frames;
}

void strike(const GeneralWarSprite* thrower, const std::vector<engine::Vec2>& places, const FrameList& frames) {
    for (const engine::Vec2 place : places) {
        const auto sprite = addFieldEffect(thrower, place + middleOf(thrower), kStrikeZ);
        sprite->setFlippedX(false);
        sprite->run(act::sequence({GeneralWarSprite::getVecAction(frames, 1), act::remove()}));
    }
    playWarSound("jn_xuan_feng.mp3");
}

}  // namespace

ActionRef ActionEventSkillBaZhenImp::GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers,
                                                    const Fighters& defenders, const EventData& data) {
    // Handled before the fighter check, so an update counts even without an attacker.
    if (code == WAR_EVENT_UPDATE) UpdateEvent(dataAs<DO_SETTLE>(data).kind);
    GeneralWarSprite* fighter = firstOf(attackers);
    if (!fighter) return nullptr;
    switch (code) {
        case WAR_EVENT_TEK_ATTACK:
            return TeckEvent(fighter);
        case WAR_EVENT_THROW:
        case WAR_EVENT_TEK_THROW:
            return ThrowEvent(code, fighter);
        case WAR_EVENT_DEATH:
            formationState_ = Formation::None;
            return act::sequence({act::call({this, &ActionEventSkillBaZhenImp::RemoveBaZhen}),
                                  genericAction(code, attackers, defenders)});
        case WAR_EVENT_REST:
            RemoveBaZhen();
            formationState_ = Formation::None;
            fighter->ResetEvent();
            return nullptr;
        default:
            return nullptr;
    }
}

void ActionEventSkillBaZhenImp::UpdateEvent(int kind) {
    if (kind == kAttackBuff) formationState_ = Formation::Attack;
    if (kind == kDefenceBuff) formationState_ = Formation::Defence;
    // Other kinds match none of the three tests, so unrelated buffs leave the formation alone.
    if (kind == -kAttackBuff || kind == -kDefenceBuff) {
        formationState_ = Formation::None;
        RemoveBaZhen();
    }
}

// --- The formation --------------------------------------------------------------------------------------------------

ActionRef ActionEventSkillBaZhenImp::TeckEvent(GeneralWarSprite* attacker) {
    // The pose is chosen now, the picture only when BeginCreateBaZhenEvent runs. For an attack
    // formation the buff update must therefore come before this is built, or he charges instead.
    return act::sequence({
        act::call({attacker, &GeneralWarSprite::BeginAttackEvent}),
        act::call({this, [this, attacker] { BeginCreateBaZhenEvent(attacker); }}),
        formationState_ == Formation::Attack
            ? WarGloableFun::CreateMainFrameTekAction(0, attacker->attackTime.tecMainFrame, attacker)
            : chargeFrames(attacker),
        attacker->IsFarawayAttack() ? nullptr : act::call({attacker, &GeneralWarSprite::DoShaky}),
        WarGloableFun::CreateMainFrameAction(attacker, false),
        act::call({attacker, &GeneralWarSprite::EndAttackEvent}),
    });
}

void ActionEventSkillBaZhenImp::BeginCreateBaZhenEvent(const GeneralWarSprite* fighter) {
    // Without this the old picture would stay on the field with nothing pointing to it once
    // formationSprite_ is overwritten.
    RemoveBaZhen();
    // Cell 4 on the left; the other side's slots are numbered on from kSlotsPerSide.
    const int centre = kCentreCell + (fighter->isLeftSide() ? 0 : kSlotsPerSide);
    const auto backdrop = addFieldEffect(fighter, fighter->getGeneralSrcPoint(centre) + middleOf(fighter), kFormationZ);
    const char* picture = formationState_ == Formation::Attack ? "ba_zhen_atk_bk.png" : "ba_zhen_def_bk.png";
    backdrop->setFrame(engine::FrameCache::instance().frame(picture));
    backdrop->setOpacity(0);
    // Invisible for 12 frame times, then faded in within one; only after that does the pulse
    // start.
    backdrop->run(act::sequence({act::delay(12 * frameTime()), act::fadeIn(frameTime()),
                                 act::call({this, &ActionEventSkillBaZhenImp::EndCreateBaZhenEvent})}));
    formationSprite_ = backdrop;
    playWarSound("jn_ba_zhen.mp3");
}

void ActionEventSkillBaZhenImp::EndCreateBaZhenEvent() {
    constexpr float kSeconds = 3;  // at every speed
    formationSprite_->run(act::forever(act::sequence({act::fadeTo(kSeconds, 0), act::fadeTo(kSeconds, 255)})));
}

void ActionEventSkillBaZhenImp::RemoveBaZhen() {
    // The field is emptied in the same step, so a second call finds nothing and does nothing.
    if (const auto backdrop = std::exchange(formationSprite_, nullptr)) backdrop->remove();
}

// --- The strikes; the step doesn't wait for them --------------------------------------------------------------------

ActionRef ActionEventSkillBaZhenImp::ThrowEvent(WAR_ACTION_EVENT code, GeneralWarSprite* thrower) const {
    // A plain throw has 7 frames; a skill has 8, and uses the "lan" set for defence and for no
    // formation alike.
    const FrameList frames = code == WAR_EVENT_THROW
                                 ? strikeFrames("pu", 7)
                                 : strikeFrames(formationState_ == Formation::Attack ? "hong" : "lan", 8);
    // Collected while building; the strikes later hit these places even if someone has moved
    // since.
    std::vector<engine::Vec2> places;
    thrower->GetDefGeneral(places);
    thrower->throwSprite = addFieldEffect(thrower, {}, 0);  // only what the playback runs the step on
    return act::sequence({
        act::call({thrower, [thrower, places, frames] { strike(thrower, places, frames); }}),
        act::call({thrower, &GeneralWarSprite::DoShaky}),
        act::callWithNode({thrower, &GeneralWarSprite::EndThrowEvent}),
    });
}
