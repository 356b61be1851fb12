/*
 * Turns one record of the report into batches of actions. An attack passes through fixed stages:
 * preparing, running, striking, throwing, hitting and settling. Each stage reads the same Blow and
 * queues what it has to show, and the order of queueing is the order of playing, while actions
 * within one batch run together. DoSettle does the same for records without a blow, such as buffs
 * and transferred life. Fighters are told of their outcome by WAR_EVENT_UPDATE before they are
 * asked for the actions that show it.
 */
#include <algorithm>

#include "base/Format.h"
#include "scene/warscene/GeneralWarSprite.h"
#include "scene/warscene/WarGloableFun.h"
#include "scene/warscene/WarScene.h"
#include "scene/warscene/WarSkills.h"
#include "tool/tool_war/SpecialUtils.h"

using RECORD::RefenseRecord;
namespace act = engine::act;

namespace {

// Whether the attacker has to run to his target. A skill's own kind decides, 1 being close; kind 0
// leaves it to the fighter's usual range, as for an ordinary blow. The run, the projectile and the
// run home all ask here, so a fighter who ran also returns, and only one who stayed throws.
bool IsClosedAttack(const GeneralWarSprite* fighter, bool skill) {
    const int kind = skill ? WarGloableFun::GetSkillATKType(fighter->skillId) : 0;
    return kind != 0 ? kind == 1 : !fighter->IsFarawayAttack();
}

bool isGuard(const RefenseRecord& target) { return target.protect == 1; }

bool meetsShield(const RECORD::ActionRecord& record) {
    return std::ranges::any_of(record.defenders, [](const auto& target) { return isEither(target.code, kShield); });
}

/// The pictures of the skill with which a target answers; null when that shows in another way, or not at all.
ActionRef reactionEffect(const RefenseRecord& target) {
    constexpr int kUnseen = 1042;
    const int code = target.code;
    if (code <= 0 || code == kBarrier || code == kUnseen || isEither(code, kLastWish)) return nullptr;
    return SpecialUtils::getNewInstance()->findSkillSJAnimation(WarGloableFun::getSkillResCode(code), 0);
}

}  // namespace

// --- An attack, stage by stage. Nothing plays before all of them are queued. ---

void WarScene::createFightingAction(const Record& record, bool skill) {
    // The first defender is the one aimed at. The guard is the first later one marked as
    // protecting, so the search starts at the second entry.
    Blow blow{record, skill, GetChildeByPosition(record.position), nullptr, nullptr};
    if (const auto& targets = record.defenders; !targets.empty()) {
        blow.target = GetChildeByPosition(targets.front().position);
        const auto guard = std::find_if(targets.begin() + 1, targets.end(), isGuard);
        if (guard != targets.end()) blow.guard = GetChildeByPosition(guard->position);
    }
    // Without an actor the record queues nothing, and DoWar goes on to the next one.
    if (!blow.actor) return;
    FightingZhunBei(blow);
    FightingYiDong(blow);
    EndUpdateSpeedStep(blow.actor);
    FightingGongJi(blow);
    FightingPaoShe(blow);
    FightingSouJi(blow);
    FightingJieSuan(blow);
}

// Leaves out positions where nobody stands, so the result may be shorter than the defenders and
// its indices need not match theirs.
Fighters WarScene::targetsOf(const Record& record) const {
    Fighters targets;
    for (const RefenseRecord& entry : record.defenders) {
        if (GeneralWarSprite* target = GetChildeByPosition(entry.position)) targets.push_back(target);
    }
    return targets;
}

/// Everybody learns what is coming, and those who can meet it do.
void WarScene::FightingZhunBei(const Blow& blow) {
    std::vector<engine::Vec2> places;
    for (GeneralWarSprite* target : targetsOf(blow.record)) {
        target->SetAttackGeneral(blow.actor);
        places.push_back(target->position());
    }
    blow.actor->SetDefGeneral(places);
    // A skill without a target still reaches FightingGongJi and shows its blow; the other stages
    // have nothing to add.
    if (!blow.target) return;

    for (const auto& [fighter, outcome] : outcomesOf(blow.record)) {
        // Only informs the fighter; the returned action is not queued. It has to come before the
        // later stages, which ask him for his actions.
        ask(fighter, WAR_EVENT_UPDATE,
            DO_SETTLE{.value = outcome.value,
                      .kind = outcome.kind,
                      .critical = outcome.critical == 1,
                      .skill = blow.skill,
                      .miss = outcome.miss == 1,
                      .dead = outcome.state == kDies});
    }
    announceBlow(blow);
    raiseBarrier(blow);
    if (blow.guard) {
        // Queued before the run and the blow, so the guard is in place when they begin.
        // FightingJieSuan sends him home with the same call and true.
        pushBatch(blow.guard, blow.guard->doProtectRun(blow.target, false));
        ShowGeneralSkillName(blow.guard, blow.guard->skillId);
    }
    if (meetsShield(blow.record)) raiseShield(blow);
}

// Shows the names that belong to the blow. A skill with code 1005 or 6005 shows the target's skill
// as well as its own and sets skipNextSkillName_. The next skill record finds the flag, shows no
// name and clears it. Ordinary blows in between return early and leave the flag alone.
void WarScene::announceBlow(const Blow& blow) {
    if (!blow.skill) {
        ShowDelaySpeedStep();
        if (blow.record.code == kCharm) ShowGeneralTaoXin(blow.actor);
        return;
    }
    const bool borrows = isEither(blow.record.code, kBorrowSkill);
    if (borrows) {
        ShowGeneralSkillName(blow.target, blow.target->skillId);
        ShowGeneralJingTan(blow.target);
        skipNextSkillName_ = true;  // the borrowed skill follows, and its name has been shown
    }
    // A barrier's name is left to raiseBarrier, which shows it when the barrier goes up.
    if (blow.actor->skillId == kBarrier || (skipNextSkillName_ && !borrows)) {
        skipNextSkillName_ = false;
    } else {
        ShowGeneralSkillName(blow.actor, blow.record.code);
    }
}

void WarScene::raiseBarrier(const Blow& blow) {
    for (const RefenseRecord& target : blow.record.defenders) {
        if (target.code != kBarrier) continue;
        // The holder need not be among the targets, so his whole side is searched. The return
        // keeps it to one barrier a blow, however many targets it covers.
        for (const auto& holder : sideOf(target.position)) {
            if (holder->skillId != kBarrier) continue;
            ShowGeneralSkillName(holder, kBarrier);
            return pushBatch(holder->actionBody, ask(holder, WAR_EVENT_ADD_BUFF));
        }
    }
}

void WarScene::raiseShield(const Blow& blow) {
    for (GeneralWarSprite* holder : targetsOf(blow.record)) {
        if (isEither(holder->skillId, kShield)) ShowGeneralSkillName(holder, holder->skillId);
        if (holder->skillId == kShield)
            return pushBatch(holder->actionBody, ask(holder, WAR_EVENT_PROTECT, blow.skill));
    }
}

/// The run to the target.
void WarScene::FightingYiDong(const Blow& blow) {
    const auto& [record, skill, actor, target, guard] = blow;
    if (!target || !IsClosedAttack(actor, skill)) return;
    // The guard is passed along, so that the actor can take both into account when he chooses his
    // way.
    const Fighters targets = guard ? Fighters{target, guard} : Fighters{target};
    FightingAction& batch = pushBatch();
    // The fighter's node travels while his body plays the frames. Both are in one batch, so the
    // blow waits for both.
    batch.addAction({actor, actor->DoSomeThing(WAR_EVENT_MOVE, {actor}, targets, skill)});
    batch.addAction({actor->actionBody, actor->DoSomeThing(WAR_EVENT_MOVE_ANIMATION, {actor}, targets, skill)});
}

/// The blow, up to the moment it lands.
void WarScene::FightingGongJi(const Blow& blow) {
    const auto& [record, skill, actor, target, guard] = blow;
    const Fighters targets = target ? Fighters{target} : Fighters{};
    FightingAction& batch = pushBatch();
    batch.addAction(
        {actor->actionBody, actor->DoSomeThing(skill ? WAR_EVENT_TEK_ATTACK : WAR_EVENT_ATTACK, {actor}, targets)});
    if (!skill) return;
    // Not every skill has a picture above or below the fighter, and a null one must not be queued.
    if (auto upper = actor->DoTekSynGjShangEvent(record.code)) batch.addAction({actor->upperEffectLayer, upper, true});
    if (auto lower = actor->DoTekSynGjXiaEvent(record.code)) batch.addAction({actor->lowerEffectLayer, lower, true});
}

/// The projectile.
void WarScene::FightingPaoShe(const Blow& blow) {
    const auto& [record, skill, actor, target, guard] = blow;
    if (!target || IsClosedAttack(actor, skill)) return;
    // Asking makes the projectile, so that comes first.
    const ActionRef flight =
        actor->DoSomeThing(skill ? WAR_EVENT_TEK_THROW : WAR_EVENT_THROW, {actor}, {target}, skill);
    pushBatch(actor->throwSprite.get(), flight);
}

/// The hit with all its numbers, and the run home.
void WarScene::FightingSouJi(const Blow& blow) {
    const auto& [record, skill, actor, target, guard] = blow;
    if (!target) return;
    // Everything here shares one batch, so numbers and marks appear with the hit, and the attacker
    // goes home at the same time.
    FightingAction& batch = pushBatch();
    for (const RefenseRecord& entry : record.defenders) addHit(batch, blow, entry);
    if (IsClosedAttack(actor, skill)) {
        batch.addAction({actor, actor->DoSomeThing(WAR_EVENT_MOVE_BACK, {actor}, {target}, skill)});
        batch.addAction(
            {actor->actionBody, actor->DoSomeThing(WAR_EVENT_MOVE_ANIMATION_BACK, {actor}, {target}, skill)});
    }
    for (const auto& [fighter, outcome] : outcomesOf(record)) {
        addMarks(batch, fighter, outcome);
        addBlood(batch, fighter,
                 {.value = outcome.value, .kind = outcome.kind, .critical = outcome.critical == 1, .skill = skill});
        if (outcome.kind != 0) {
            batch.addAction({fighter, ask(fighter, WAR_EVENT_MODIFY_BUFF, DO_SETTLE{.kind = outcome.kind})});
        }
    }
}

// Picks what one target shows. His own reaction comes first, then the attacker's effect. If the
// defenders are A and B and B is marked as protecting, A dodges and B plays the protecting
// reaction. Further targets without the mark take the ordinary hit.
void WarScene::addHit(FightingAction& batch, const Blow& blow, const RefenseRecord& entry) const {
    GeneralWarSprite* actor = blow.actor;
    GeneralWarSprite* struck = GetChildeByPosition(entry.position);
    if (!struck) return;
    // Compares addresses, so the entry has to come from this blow's own defenders; a copy would
    // never count as the first.
    const bool first = &entry == &blow.record.defenders.front();
    const bool guarded = first && blow.guard;

    ActionRef effect = reactionEffect(entry);
    if (!effect && !guarded) {
        effect = blow.skill ? actor->getTechnicalPassiveAnimation(blow.record.code) : actor->getPassiveAnimation();
    }
    if (effect) batch.addAction({struck->passiveLayer, struck->doPassiveAnimation(effect)});

    const WAR_ACTION_EVENT hit = blow.skill ? WAR_EVENT_TEK_RECIEVE_HIT : WAR_EVENT_RECIEVE_HIT;
    const WAR_ACTION_EVENT reaction = !first && isGuard(entry) ? WAR_EVENT_PROTECT : hit;
    if (guarded) return batch.addAction({struck->idleBody, struck->dodge()});
    batch.addAction({struck->actionBody, struck->DoSomeThing(reaction, {actor}, {struck}, blow.skill)});
}

/// The fallen go, shields come down, the guard goes home.
void WarScene::FightingJieSuan(const Blow& blow) {
    if (!blow.target) return;
    GeneralWarSprite* wisher = nullptr;
    for (const auto& [fighter, outcome] : outcomesOf(blow.record)) {
        if (outcome.state == kDies && fighter->skillId == kLastWish) wisher = fighter;
    }
    // Queued before the deaths, so that the fighter can still act. If several such fighters fall,
    // only the last one named gets his wish.
    if (wisher) queueLastWish(wisher, {wisher});
    queueDeaths(blow.record);

    if (meetsShield(blow.record)) {
        const Fighters targets = targetsOf(blow.record);
        const auto holder = std::ranges::find_if(targets, [](auto* one) { return isEither(one->skillId, kShield); });
        if (holder != targets.end()) pushBatch(*holder, (*holder)->doEndProtect());
    }
    if (blow.guard) pushBatch(blow.guard, blow.guard->doProtectRun(blow.target, true));
}

void WarScene::queueLastWish(GeneralWarSprite* fighter, const Fighters& heirs) {
    ShowGeneralSkillName(fighter, kLastWish);
    pushBatch(fighter->actionBody, fighter->DoSomeThing(WAR_EVENT_TEK_ATTACK, {fighter}, heirs));
    pushBatch(fighter, fighter->doAwait());
}

/// All fall together.
void WarScene::queueDeaths(const Record& record) {
    // The batch is pushed even when nobody dies, and then stays empty; startAction drops batches
    // that have nothing to wait for.
    FightingAction& batch = pushBatch();
    for (const auto& [fighter, outcome] : outcomesOf(record)) {
        if (outcome.state == kDies) batch.addAction({fighter, ask(fighter, WAR_EVENT_DEATH)});
    }
}

// --- What happens without a blow ---

void WarScene::DoSettle(const Record& record) {
    // The early cases are special effects. A stance only adds its name and then settles like the
    // rest, whereas talisman, life transfer and charm return, so their settlements are not played
    // by the loop below.
    GeneralWarSprite* actor = GetChildeByPosition(record.position);
    const bool ownEffect = record.type == kEffect && actor;
    if (ownEffect && isEither(record.code, kTalisman)) return ShenFuTiaoZhuanEvent(record, actor);
    if (ownEffect && actor->skillId == kStance && !record.settlements.empty() &&
        record.settlements.front().kind == kStanceBuff) {
        ShowGeneralSkillName(actor, kStance);
    } else if (ownEffect && isEither(record.code, kLifeTransfer) && !record.defenders.empty()) {
        return transferLife(record, actor);
    } else if (record.code == kCharm) {
        if (actor) ShowGeneralJingTan(actor);
        return;
    }

    FightingAction& batch = pushBatch();
    for (const auto& [fighter, outcome] : outcomesOf(record)) {
        const DO_SETTLE buff{.kind = outcome.kind, .miss = outcome.miss == 1, .dead = outcome.state == kDies};
        // Told first, because the actions asked for next are to show this outcome.
        ask(fighter, WAR_EVENT_UPDATE, buff);
        batch.addAction({fighter, ask(fighter, WAR_EVENT_MODIFY_BUFF, buff)});
        addMarks(batch, fighter, outcome);
        if (outcome.state == kEnters) continue;  // that value is no change
        addBlood(batch, fighter,
                 {.value = outcome.value, .kind = outcome.kind, .critical = outcome.critical == 1, .skill = true});
    }
    queueDeaths(record);
}

/// The actor rises, and each one named after him loses what he has won.
void WarScene::transferLife(const Record& record, GeneralWarSprite* actor) {
    // Collected apart from the queue, because the actor's rise is pushed within the loop and has
    // to play before the numbers.
    FightingAction numbers;
    int won = 0;
    for (const auto& [fighter, outcome] : outcomesOf(record)) {
        if (fighter == actor) {
            won = outcome.value;
            actor->setBloodMax(won);
            pushBatch(actor, act::call({actor, &GeneralWarSprite::EndRightNowliveEvent}));
            ShowGeneralSkillName(actor, record.code);
        }
        // If the actor's settlement says 300, he shows +300 and each one after him -300, whatever
        // their own values are. Those named before him get 0, which addBlood leaves out. The sign
        // is changed as a double, since the lowest int has no positive counterpart.
        const int change = fighter == actor ? won : truncated<int>(-static_cast<double>(won));
        addBlood(numbers, fighter, {.value = change, .kind = outcome.kind, .skill = true});
    }
    pushBatch() = std::move(numbers);
}

// Pairs each settlement with its fighter, in the order of the report, which transferLife relies
// on. Positions without a fighter are skipped, and a fighter who is settled twice appears twice.
std::vector<WarScene::Outcome> WarScene::outcomesOf(const Record& record) const {
    std::vector<Outcome> outcomes;
    for (const Settlement& entry : record.settlements) {
        if (GeneralWarSprite* fighter = GetChildeByPosition(entry.position)) outcomes.push_back({fighter, entry});
    }
    return outcomes;
}

void WarScene::addMarks(FightingAction& batch, GeneralWarSprite* fighter, const Settlement& outcome) {
    if (outcome.critical == 1) batch.addAction({fighter, ask(fighter, WAR_EVENT_CRITICAL)});
    if (outcome.miss == 1) batch.addAction({fighter, ask(fighter, WAR_EVENT_MISS)});
}

/// A change of 0 shows nothing, and would never post.
void WarScene::addBlood(FightingAction& batch, GeneralWarSprite* fighter, const DO_SETTLE& change) {
    if (change.value != 0) batch.addAction({fighter, ask(fighter, WAR_EVENT_BLOOD, change)});
}
