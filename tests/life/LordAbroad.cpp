/*
 * Spends his orders on stages and his stamina on the street, and fetches the chests that his stars
 * have earned. campaign() picks a stage and fight() carries it out, while attend() plays the
 * battle that follows. Costs and remaining strength are read from the server's books, and the
 * stages from the client's own rows. On the street a loop looks at what is shown, does one thing
 * about it and lets attend() bring the screen to rest.
 */
#include "base/Format.h"
#include "game/Game.h"
#include "life/Fate.h"
#include "life/Lord.h"
#include "uiLogin/sceneHome/fuben/ChallengeRewardLayer.h"
#include "uiLogin/sceneHome/fuben/Chapters.h"
#include "uiLogin/sceneHome/fuben/UIFuben.h"
#include "uiLogin/sceneHome/fuben/UIFubenMap.h"
#include "uiLogin/sceneHome/player/EstateSlots.h"
#include "uiLogin/sceneHome/street/EventRobLayer.h"
#include "uiLogin/sceneHome/street/MainScene.h"
#include "uiLogin/sceneHome/street/UnLock.h"

namespace {

// These point at the client's rows and not at copies: fight() reads attacksLeft from the same row
// before and after the battle.
std::vector<const SectionsInfo*> allStages() {
    std::vector<const SectionsInfo*> stages;
    for (int chapter = 0; chapter < chapterCount(); ++chapter) {
        for (const SectionsInfo& stage : stagesOf(chapter)) stages.push_back(&stage);
    }
    return stages;
}

bool mayAttack(const SectionsInfo& stage, int orders) { return stage.attacksLeft > 0 && stage.needMilitary <= orders; }

}  // namespace

// --- Stages ---

const SectionsInfo* Lord::nextStage() {
    const auto stages = allStages();
    const auto next = std::ranges::find_if(stages, [](auto* stage) { return stage->stars < 1; });
    return next == stages.end() ? nullptr : *next;
}

/// He presses on until he has lost twice; the rest of his orders go into experience.
void Lord::campaign() {
    for (int defeats = 0; nextStage();) {
        const int orders = books().military;
        // Defeats don't go down within a campaign, so after the second he practises for the rest
        // of it. He also practises when the next stage has no attacks left or costs more than he
        // has.
        const bool pressesOn = defeats < 2 && mayAttack(*nextStage(), orders);
        const SectionsInfo* stage = pressesOn ? nextStage() : stageToPractise(orders);
        if (!stage) break;
        if (!fight(*stage)) ++defeats;
    }
    goHome();
}

/// The latest that costs one order and that he has won well.
const SectionsInfo* Lord::stageToPractise(int orders) const {
    const SectionsInfo* best = nullptr;
    for (const SectionsInfo* stage : allStages()) {
        // A later match replaces an earlier one: with stars 3, 2 and 1 at one order each, the
        // second is taken.
        if (stage->stars >= 2 && stage->needMilitary == 1 && mayAttack(*stage, orders)) best = stage;
    }
    return best;
}

bool Lord::fight(const SectionsInfo& stage) {
    int chapter = 0, group = 0, section = 0;
    ChaptersInfoUtils::changeSecToIndex(stage.code, chapter, group, section);
    openChapter(chapter);
    // Read after openChapter(), which may pass through a battle of the guide's and so change the
    // orders.
    const int orders = books().military, attacks = stage.attacksLeft;
    // Battles that could still bring more stars are watched to the end.
    maySkip_ = stage.stars == 3;
    hands_.tap(&*Hands::shown<UIFuben>()->find(strFormat("pass%d", section + 1))->find("flag"));
    hands_.tap("btnFight");
    // Without this wait, attend() could take the quiet before the battle for its end.
    hands_.waitFor("btn_right");
    attend();
    if (books().military != orders - stage.needMilitary) hands_.giveUp(stage.name + " wasn't fought");
    // The orders are spent either way, but only a win uses up an attack: from 5 to 4 is won, still
    // 5 is lost.
    const bool won = stage.attacksLeft < attacks;
    ++deeds.fights;
    deeds.defeats += !won;
    return won;
}

/// The guide may have led him anywhere.
void Lord::openChapter(int chapter) {
    if (!dynamic_cast<UIFuben*>(Hands::shown<UIModelLayer>())) {
        goHome();
        enter("building1");
    }
    const UIFubenMap* map = Hands::shown<UIFubenMap>();
    // From map 5 to chapter 2 pages is -3, which gives three taps on btnPrev while it counts up to
    // 0.
    for (int pages = chapter - map->getCurMapIndex(); pages != 0; pages += pages < 0 ? 1 : -1) {
        hands_.tap(pages < 0 ? "btnPrev" : "btnNext");
    }
}

void Lord::openChests() {
    for (int chapter = 0; chapter <= UIFuben::findLastChapter(); ++chapter) {
        for (int chest = 0; chest < ChallengeRewardLayer::kChests; ++chest) {
            const auto status =
                ChallengeRewardLayer::checkRewardStatus(chapter, chest, UIFuben::countFubenStar(chapter));
            if (status != ChallengeRewardLayer::kClaimable) continue;
            openChapter(chapter);
            enter("starBox");
            enter(strFormat("starBoxItem%d/btn", chest + 1));
            goHome();
        }
    }
}

// --- The street ---

void Lord::walkTheStreet() {
    enter("building4");
    if (!Hands::shown<MainScene>()) return;  // it is still locked
    // It stays set after the street, until fight() decides anew.
    maySkip_ = true;
    // Counts the rounds since the last throw, not those of the whole walk.
    for (int glances = 0; true; ++glances) {
        if (glances > 200) hands_.giveUp("a turn on the street never ends");
        if (!Hands::shown<MainScene>()) {  // the guide has taken him home
            goHome();
            enter("building4");
        } else if (Hands::shown<EventRobLayer>()) {
            // This and the fork are asked about before the general case below, which merely closes
            // the window on top.
            dealWithEstate();
        } else if (hands_.tryTap("anyWay") || hands_.tryTap("face3")) {  // a fork, or the guide's remote dice
        } else if (Hands::shown<UIModelLayer>()) {
            hands_.tryTap("close");
        } else if (Hands::shown<MainScene>()->mayAct()) {
            if (books().mobility < 1) break;
            // After books(), whose frames may draw numbers as well, and right before the throw.
            turnLuck();
            hands_.tap("diceBar");
            ++deeds.throws;
            glances = 0;
        }
        attend();
    }
    goHome();
}

/// He takes it if he may, robs it now and then, and else pays.
void Lord::dealWithEstate() {
    constexpr int kOccupyOrder = 1201;
    hands_.pause(3);  // its owner's bar drops in
    const bool hasRoom = std::ssize(game()->getEstateList()) < EstateSlots::count();
    // The tap is the last condition, so a button is touched only when he can pay for it. Robbing
    // needs 3 stamina and a throw count that divides by three: after throw 30 he may, after 31 he
    // doesn't.
    const bool fights = (hasRoom && game()->getPropCnt(kOccupyOrder) > 0 && hands_.tryTap("btn_baZhan")) ||
                        (deeds.throws % 3 == 0 && books().mobility >= 3 && hands_.tryTap("btn_daJie"));
    // He also pays when the tap on the other button left the window standing.
    if (!fights || Hands::shown<EventRobLayer>()) hands_.tap("btn_jiaoFei");
}
