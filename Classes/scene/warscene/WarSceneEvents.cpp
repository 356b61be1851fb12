/*
 * Turns the rarer records of a fight report into batches for the playback, and drives the clock
 * and the fighters' speed display. Most of these functions move nobody at once: they hand actions
 * to pushBatch, so what happens on the screen follows the order of the calls. Talk works
 * differently, since it stops all fighters and leaves the playback standing until
 * notifyTalkNextAction starts it again.
 */
#include <cstdlib>

#include "base/Format.h"
#include "scene/warscene/GeneralWarSprite.h"
#include "scene/warscene/GuidTalkLayer.h"
#include "scene/warscene/WarGloableFun.h"
#include "scene/warscene/WarScene.h"

namespace act = engine::act;

namespace {

constexpr int kTalkZ = 105;

/// The two pictures of a talisman that jumps: "chu" away, "ru" onto somebody.
ActionRef talismanJump(const std::string& way) {
    // With "chu" the frames are shen_fu_tiao_chu_1.png and shen_fu_tiao_chu_2.png.
    const auto frame = [&](int number) {
        return ActionUinit{strFormat("shen_fu_tiao_%s_%d.png", way.c_str(), number), kWarFrameSeconds};
    };
    return WarGloableFun::CreateActionWithActionUinit({frame(1), frame(2)}, unitTime());
}

}  // namespace

// --- Time ---

void WarScene::SetTimeControl(int seconds) {
    // A negative time leaves the last text standing.
    if (seconds < 0) return;
    // The minute is a fixed 01, so this holds for less than 120 seconds: 75 gives 01:15 and 9
    // gives 00:09.
    clockText_->setText(seconds >= 60 ? strFormat("01:%02d", seconds - 60) : strFormat("00:%02d", seconds));
}

void WarScene::queuePause(float units) {
    // No fighter acts in this batch, so its own last step has to call playNext.
    pushBatch(this, act::sequence({act::delay(units * unitTime()), act::call(&GeneralWarSprite::playNext)}));
}

void WarScene::UpdateSpeedStep(int ordinal) {
    for (GeneralWarSprite* fighter : allFighters()) fighter->UpdateSpeedStep(ordinal);
}

void WarScene::EndUpdateSpeedStep(GeneralWarSprite* actor) {
    pushBatch(actor, act::call({actor, &GeneralWarSprite::EndUpdateSpeedStep}));
}

void WarScene::SetUpdateState(bool running) {
    for (GeneralWarSprite* fighter : allFighters()) fighter->SetUpdateState(running);
}

// --- Talk: the one record that holds the playback without a batch ---

void WarScene::ShowTalk(const Record& record) {
    const GUAID_TALK_INFO talk{.resCode = record.speaker,
                               .generalName = WarGloableFun::getGeneralNameValue(record.speaker),
                               .talkText = record.line,
                               .leftSide = record.side != 0};
    // Nothing is queued here, so every fighter stopped now stays so until notifyTalkNextAction.
    SetUpdateState(false);
    addChild(GuidTalkLayer::create(&talk), kTalkZ);
}

void WarScene::notifyTalkNextAction() {
    SetUpdateState(true);
    gotoNextCommand();
    DoWar();
}

// --- Special records ---

void WarScene::YuanJunEvent(const Record& record) {
    // One batch for all, so that those who come and those who go move together.
    FightingAction& batch = pushBatch();
    for (const auto& [fighter, outcome] : outcomesOf(record)) {
        if (outcome.state == kEnters) {
            // He has waited unseen on his place, and would walk on the spot.
            if (!fighter->isVisible()) fighter->setX(fighter->homePoint().x - fighter->facing() * size().width / 2);
            batch.addAction({fighter, ask(fighter, WAR_EVENT_SHANG_ZHEN, outcome.value)});
        } else if (outcome.state == kLeaves) {
            batch.addAction({fighter, ask(fighter, WAR_EVENT_XIA_ZHEN)});
        }
    }
}

void WarScene::ShenFuTiaoZhuanEvent(const Record& record, GeneralWarSprite* actor) {
    GeneralWarSprite* giver = nullptr;
    GeneralWarSprite* receiver = nullptr;
    DO_SETTLE loss;
    for (const auto& [fighter, outcome] : outcomesOf(record)) {
        // The sign tells the direction, a loss below zero and a gain above, so the lookup needs
        // the bare number.
        if (WarGloableFun::getKeepBuffResCode(std::abs(outcome.kind)) != "shen_fu") continue;
        if (outcome.kind > 0) {
            receiver = fighter;
        } else {
            giver = fighter;
            loss.kind = outcome.kind;
        }
    }
    // The giver's batches go in before the receiver's: the talisman leaves one before it reaches
    // the other. A record may name just one of them.
    if (giver) {
        pushBatch(giver, ask(giver, WAR_EVENT_MODIFY_BUFF, loss));
        pushBatch(giver, ask(giver, WAR_EVENT_PLAY_ACTION, talismanJump("chu")));
    }
    if (receiver) {
        const ActionRef arrival = act::sequence({actor->getTechnicalPassiveAnimation(record.code), talismanJump("ru")});
        pushBatch(receiver, ask(receiver, WAR_EVENT_PLAY_ACTION, arrival));
    }
}

void WarScene::createGuoJiaTeck(const Record& record) {
    GeneralWarSprite* actor = GetChildeByPosition(record.position);
    // The first settlement names the partner. Without settlements, or with nobody on that place,
    // the list stays empty.
    GeneralWarSprite* partner =
        record.settlements.empty() ? nullptr : GetChildeByPosition(record.settlements[0].position);
    queueLastWish(actor, partner ? Fighters{partner} : Fighters{});
    DoSettle(record);
    pushBatch(actor, actor->PlayDelayTime());
}

// --- Banner and bubbles: the fighter posts when they have gone ---

void WarScene::ShowGeneralSkillName(GeneralWarSprite* fighter, int skillCode) {
    // The lambda runs after this function has returned, so it holds copies of both values.
    pushBatch(fighter, act::call({fighter, [fighter, skillCode] { fighter->showTeckTip(skillCode); }}));
}

void WarScene::ShowGeneralJingTan(GeneralWarSprite* fighter) {
    pushBatch(fighter, act::call({fighter, &GeneralWarSprite::ShowJingTan}));
}

void WarScene::ShowGeneralTaoXin(GeneralWarSprite* fighter) {
    pushBatch(fighter, act::call({fighter, &GeneralWarSprite::ShowTaoXin}));
}
