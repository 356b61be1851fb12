/*
 * Plays the battle report record by record. DoWar checks a record, has queueRecord turn it into
 * batches of actions, and starts the first of them through startAction. From then on
 * notifyPlayNextAction drives the battle: it counts down the front batch, drops it when it has
 * ended, starts the next one and goes back to DoWar once the queue is dry. The queue, the cursor
 * and the state are all that carries the battle from one call to the next.
 */
#include <algorithm>

#include "base/Format.h"
#include "game/Game.h"
#include "scene/warscene/GeneralWarSprite.h"
#include "scene/warscene/WarScene.h"
#include "scene/warscene/WarSkills.h"

/// Plays records until one has something to wait for.
void WarScene::DoWar() {
    while (state_ == State::Playing) {
        if (reportCursor_ >= report_.actions.size()) {
            state_ = State::PlayedOut;
            return once(this, &WarScene::warEnd, 0.1f);
        }
        const Record& record = report_.actions[reportCursor_];
        // A talk leaves before gotoNextCommand, so this loop does not move the cursor past it.
        if (record.type == kTalk) return ShowTalk(record);
        SetTimeControl(truncated<int>(kClockSeconds - record.time));
        UpdateSpeedStep(static_cast<int>(reportCursor_) + 1);
        if (record.type != kTick && IsInValidFightingRecord(record)) {
            game()->RecordErrorWarFile();
            return breakOff();
        }
        queueRecord(record);
        gotoNextCommand();
        // Some records leave nothing to wait for. No action would then report back, so the loop
        // itself has to take the next record.
        if (startAction()) return;
        engine::log("play action is NULL...");
    }
}

void WarScene::queueRecord(const Record& record) {
    const bool hasActor = GetChildeByPosition(record.position) != nullptr;
    const bool hasTargets = !record.defenders.empty();
    switch (record.type) {
        case kTick:
            return TimeJumpEvent();
        case kAttack:
            return createFightingAction(record, false);
        case kSkill:
            if (isJointSkill(record)) return createGuoJiaTeck(record);
            return hasActor && !hasTargets ? DoSettle(record) : createFightingAction(record, true);
        case kEffect:
            return hasActor && hasTargets && !isEither(record.code, kLifeTransfer) ? createFightingAction(record, false)
                                                                                   : DoSettle(record);
        case kReinforcement:
            return YuanJunEvent(record);
        default:
            return DoSettle(record);
    }
}

/// Starts the first batch that has something to wait for; false when the queue has run dry.
bool WarScene::startAction() {
    for (; !actionQueue_.empty(); actionQueue_.pop_front()) {
        actionQueue_.front().playAction();
        if (!actionQueue_.front().isEnd()) return true;
    }
    return false;
}

void WarScene::notifyPlayNextAction() {
    if (!actionQueue_.empty()) {
        actionQueue_.front().subReference();
        if (!actionQueue_.front().isEnd()) return;
        actionQueue_.pop_front();
        if (startAction()) return;
    }
    // Cleared before the call, so that the callback may set a successor. While one is set, it
    // takes the place of DoWar.
    if (whenDrained_) return std::exchange(whenDrained_, nullptr)();
    DoWar();
}

// True for a record that cannot be played. A joint skill has no targets by nature and passes
// first. A record with settlements but no targets needs only the first settled fighter, while an
// attack or skill needs the actor, every target and every settled fighter on the field.
bool WarScene::IsInValidFightingRecord(const Record& record) const {
    const auto isMissing = [this](const auto& entry) { return !GetChildeByPosition(entry.position); };
    if (isJointSkill(record)) return false;
    if (record.defenders.empty() && !record.settlements.empty()) return isMissing(record.settlements.front());
    switch (record.type) {
        case kAttack:
        case kSkill:
            return record.settlements.empty() || isMissing(record) ||
                   std::ranges::any_of(record.defenders, isMissing) ||
                   std::ranges::any_of(record.settlements, isMissing);
        case kEffect:
            return record.settlements.empty() && isMissing(record) && record.code < 1;
        default:
            return record.type == 0;
    }
}

/// The strategist's skill strikes nobody.
bool WarScene::isJointSkill(const Record& record) const {
    const GeneralWarSprite* actor = GetChildeByPosition(record.position);
    return record.type == kSkill && record.defenders.empty() && actor && actor->resName == "guo_jia";
}

ActionRef WarScene::ask(GeneralWarSprite* fighter, WAR_ACTION_EVENT code, const EventData& data) {
    return fighter->DoSomeThing(code, {fighter}, {fighter}, data);
}
