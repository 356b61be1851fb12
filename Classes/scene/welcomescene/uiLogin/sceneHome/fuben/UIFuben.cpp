/*
 * Runs the dungeon window around a chapter's map and works out from the stars how far the player
 * has come. The map knows which chapter is shown, so the arrows are passed on to it and the star
 * box asks it for the index. The progress methods are static and read the chapter table, so they
 * need no window. `openFubenSection` leads in from elsewhere: it fetches the window, puts it on
 * the scene and steers the map to a stage.
 */
#include "uiLogin/sceneHome/fuben/UIFuben.h"

#include "base/AudioService.h"
#include "base/Format.h"
#include "base/News.h"
#include "engine/core/Director.h"
#include "game/Game.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "tool/ChaptersInfoUtils.h"
#include "uiCommon/control/TextEffect.h"
#include "uiLogin/sceneHome/fuben/ChallengeRewardLayer.h"
#include "uiLogin/sceneHome/fuben/Chapters.h"
#include "uiLogin/sceneHome/fuben/UIFubenMap.h"
#include "uiLogin/sceneHome/fuben/UIFubenSub.h"

using engine::Text;

bool UIFuben::init() {
    if (!loadLayout("fuben.csb")) return false;
    orders_ = find<Text>("junlinNum");
    TextEffect::textAddStroke(orders_, {66, 26, 15}, TextEffect::kMedium, 2);
    // The full count is what the last chest takes: 3 chests of 18 stars make 54.
    find<Text>("valueRight")
        ->setText(std::to_string(ChallengeRewardLayer::kChests * ChallengeRewardLayer::kStarsPerChest));
    onTouch("close", &UIFuben::clickClose);
    onReleased("starBox", &UIFuben::clickStarBox);
    onReleased("btnPrev", &UIFuben::clickPreBtn);
    onReleased("btnNext", &UIFuben::clickNextBtn);

    const auto map = UIFubenMap::create(this);
    map_ = map;
    map->initJson(UIFubenMap::getLastMapIndex());
    find("mapLayer")->addChild(map);
    engine::Notifications::instance().observe(this, &UIFuben::showNewGuideLayer, news::kGuideStep);
    return true;
}

// --- How far the player is ---

int UIFuben::findLastChapter() {
    // With chapters 0 and 1 cleared and 2 not, this gives 2. The bound in the loop keeps it on the
    // last chapter when all are cleared, and an empty table gives 0.
    int chapter = 0;
    while (chapter + 1 < chapterCount() && isChapterCleared(chapter)) ++chapter;
    return chapter;
}

int UIFuben::findLastSection(int chapter) {
    // A chapter outside the table is replaced by the one the player has reached.
    const auto stages = stagesOf(chapter >= 0 && chapter < chapterCount() ? chapter : findLastChapter());
    // Stars of 3, 1, 0 give stage 2, and so do 3, 2, 1, since the loop doesn't step past the last
    // stage. A chapter without stages gives 0.
    std::size_t section = 0;
    while (section + 1 < stages.size() && stages[section].stars > 0) ++section;
    return static_cast<int>(section);
}

void UIFuben::findLastChapterAndSection(int* chapter, int* section) {
    *chapter = findLastChapter();
    *section = findLastSection(*chapter);
    engine::log("findLastChapterAndSection chpater : %d section : %d", *chapter, *section);
}

int UIFuben::countFubenStar(int chapter) {
    int stars = 0;
    // A chapter outside the table has no stages here and so counts 0 stars.
    for (const SectionsInfo& stage : stagesOf(chapter)) stars += stage.stars;
    engine::log("%d stars getted in chapter %d", stars, chapter);
    return stars;
}

// --- What it shows ---

void UIFuben::onEnter() {
    // The window was built while the game loaded, perhaps before the player's progress had come.
    if (!std::exchange(wasShown_, true)) map_->initJson(UIFubenMap::getLastMapIndex());
    Layer::onEnter();  // not the window's: a tap beside it is none of its business
    AudioService::sharePlayMusic()->playerMusicByType("boss.mp3");
}

// Goes straight to `Layer`, as `onEnter` does, so that the two stay a pair.
void UIFuben::onExit() {
    Layer::onExit();
    AudioService::sharePlayMusic()->playerMusicByType("home.mp3");
}

void UIFuben::beforeDraw() {
    // The exchange stores the current number and returns the one shown before, so the label is
    // rewritten only when the orders have changed. The initial -1 differs from any real count and
    // brings the first text.
    if (std::exchange(shownOrders_, role()->getMilitary()) == role()->getMilitary()) return;
    orders_->setText(strFormat("%d/%d", shownOrders_, role()->military_max));
}

// Refreshes the arrows and the mark of the last chapter without loading the map anew, so the
// player stays on the chapter in view.
void UIFuben::updateData() {
    map_->setPreNextBtn();
    map_->updateLastChapterStd();
}

/// The program may have been closed at the result of a fight.
void UIFuben::endOpenAction() { map_->answerFirstWin(); }

void UIFuben::setChallengeStarCount(int stars) {
    engine::log("setChallengeStarCount num=%d", stars);
    find<Text>("valueLeft")->setText(std::to_string(stars));
}

void UIFuben::updateStarBox() {
    const int chapter = map_->getCurMapIndex();
    const int stars = countFubenStar(chapter);
    engine::log("starCount=%d", stars);
    find<engine::ImageView>("starBox")->setPicture(ChallengeRewardLayer::hasClaimable(chapter, stars)
                                                       ? "v1_fubenditu_starbox.png"
                                                       : "v1_fubenditu_starbox_open.png");
}

// --- Buttons ---

void UIFuben::clickClose(engine::Widget*, engine::TouchCode code) {
    if (code != engine::TouchCode::Ended) return;
    UIFubenSub::setEnterWithClick(false);
    remove();
}

void UIFuben::clickPreBtn() { map_->initPre(); }

void UIFuben::clickNextBtn() { map_->initNext(); }

void UIFuben::clickStarBox() {
    engine::log("==========clickStarBox======");
    // Null when the chapter on the map has no chests; the tap then does nothing.
    if (const auto chests = ChallengeRewardLayer::create(map_, this))
        engine::Director::instance().scene()->addChild(chests);
}

// --- Straight to a stage ---

void UIFuben::openFubenSection(int stageCode) {
    const auto window = create();
    if (!window) return;
    // `create` hands out the cached window, which may already be on show. It is then left where it
    // is, and only the map moves.
    if (window->parent()) {
        engine::log("fuben had a parent node!");
    } else {
        engine::Director::instance().scene()->addChild(window, 0);  // not the z it had at home: what it opens lies at 0
    }
    int chapter = 0, group = 0, section = 0;
    ChaptersInfoUtils::changeSecToIndex(stageCode, chapter, group, section);
    // The map is loaded anew only when it shows another chapter. This has to come before
    // `openSection`, whose index counts within the chapter shown.
    if (window->map_->getCurMapIndex() != chapter) window->map_->initJson(chapter);
    window->map_->openSection(section);
}

void UIFuben::openFubenSection(int chapterNumber, int stageNumber, int groupNumber) {
    // Chapter and stage are numbers from 1 here and become indices, while the group is passed on
    // as it is: 1, 1, 1 turns into chapter 0, stage 0, group 1.
    openFubenSection(ChaptersInfoUtils::changeIndexToSec(chapterNumber - 1, stageNumber - 1, groupNumber));
}

void UIFuben::showNewGuideLayer() {
    // Called for each guide step that is announced; steps other than this one are ignored.
    if (NewGuideLayer::isThisStep(kGuideFirstFlag)) openFubenSection(1, 1, 1);
}
