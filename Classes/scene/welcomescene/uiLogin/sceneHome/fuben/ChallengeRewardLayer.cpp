/*
 * Shows the star chests of a chapter and claims them from the server. A chest's status comes from
 * the store's record of received chests and the stars of the chapter; the static checks give the
 * same answer without a window. A claim goes from the button's tag to the request and on to
 * `revChallengeReward`, which hands out the items, marks the chest in the store and redraws its
 * row.
 */
#include "uiLogin/sceneHome/fuben/ChallengeRewardLayer.h"

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "game/Game.h"
#include "tool/ChallengeRewardsUtil.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/achievement/CAchievementManager.h"
#include "uiLogin/sceneHome/fuben/UIFuben.h"
#include "uiLogin/sceneHome/fuben/UIFubenMap.h"

using engine::Text;
using engine::Widget;

namespace {

constexpr int kChaptersWithChests = 8;  // the server tells of no more

// Null from chapter 8 on, without asking the table. `init` refuses a chapter that gives null here,
// so `initByChapter` can use the result unchecked.
const ChallengeRewardCfg* chestsOf(int chapter) {
    return chapter < kChaptersWithChests ? ChallengeRewardsUtil::shareInstance()->getChallengeRewardByChapter(chapter)
                                         : nullptr;
}

}  // namespace

engine::Ref<ChallengeRewardLayer> ChallengeRewardLayer::create(UIFubenMap* map, UIFuben* window) {
    return map ? built(&ChallengeRewardLayer::init, map->getCurMapIndex(), window) : nullptr;
}

// Received comes before the star count, so a claimed chest doesn't turn claimable again. The
// chests need 18, 36 and 54 stars: with 40, chests 0 and 1 are claimable unless received, and
// chest 2 is not earned.
ChallengeRewardLayer::Status ChallengeRewardLayer::checkRewardStatus(int chapter, int chest, int stars) {
    if (store()->isRewardIsReceived(chapter, chest)) return kReceived;
    return stars >= kStarsPerChest * (chest + 1) ? kClaimable : kNotEarned;
}

bool ChallengeRewardLayer::hasClaimable(int chapter, int stars) {
    // A chapter without chests ends the loop before the first check, whatever its stars.
    for (int chest = 0; chest < kChests && chestsOf(chapter); ++chest) {
        if (checkRewardStatus(chapter, chest, stars) == kClaimable) return true;
    }
    return false;
}

bool ChallengeRewardLayer::init(int chapter, UIFuben* window) {
    if (!chestsOf(chapter) || !loadLayout("fuben_starbox.csb")) return false;
    chapter_ = chapter;
    window_ = window;
    find<Text>("title")->setText(role()->name);
    initByChapter();
    return true;
}

engine::Found<Widget> ChallengeRewardLayer::rowOf(int chest) const {
    return find<Widget>(strFormat("starBoxItem%d", chest + 1));
}

void ChallengeRewardLayer::initByChapter() {
    engine::log("ChallengeRewardLayer::initByChaptert_%d", chapter_);
    const int stars = UIFuben::countFubenStar(chapter_);
    const std::vector<std::string>& texts = chestsOf(chapter_)->texts;
    for (int chest = 0; chest < kChests; ++chest) {
        // When the table has fewer texts than there are chests, the remaining rows keep the text
        // of the layout.
        if (chest < std::ssize(texts)) rowOf(chest)->find<Text>("text3")->setText(texts[chest]);
        const auto button = rowOf(chest)->find<Widget>("btn");
        // One handler serves all the rows; the tag tells it which chest was pressed.
        button->setTag(chest);
        onReleased(button, &ChallengeRewardLayer::clickReceiveBtn, 1.2f);
        updateReceiveBtnStatus(chest, checkRewardStatus(chapter_, chest, stars));
    }
}

void ChallengeRewardLayer::updateReceiveBtnStatus(int chest, Status status) {
    const auto row = rowOf(chest);
    const bool claimable = status == kClaimable;
    row->find("yiLingQu")->setVisible(status == kReceived);
    const auto button = row->find<Widget>("btn");
    button->setVisible(status != kReceived);
    // Only a claimable chest takes touches, which is why `clickReceiveBtn` doesn't check the
    // status again.
    button->setTouchEnabled(claimable);
    const auto caption = row->find<Text>("btnTxt");
    caption->setText(claimable ? "领取" : "未完成");
    caption->setColor(claimable ? engine::Color{0, 0, 0} : engine::Color{156, 93, 20});
}

void ChallengeRewardLayer::clickReceiveBtn(Widget* button) {
    const int chest = button->tag();
    WaitingLayer::showLayer();
    // The request counts from 1: chapter 0, chest 2 goes out as 1 and 3. The lambda carries the
    // chest, counted from 0, over to the reply.
    game()->getChallengeReward(
        {.chapter = static_cast<std::int8_t>(chapter_ + 1), .chest = static_cast<std::int8_t>(chest + 1)},
        {this, [this, chest](engine::Node*, const FullMessage& reply) { revChallengeReward(chest, reply); }});
}

void ChallengeRewardLayer::revChallengeReward(int chest, const FullMessage& reply) {
    engine::log("getChallengeReward response: returnCode=%d,dataLength=%d", reply.status, reply.bodyLength());
    WaitingLayer::closeLyaer();
    MemWR in = reply.reader();
    std::uint8_t count = 0;
    // The reply begins with a byte that counts the items. A count of 0 is treated like a failure,
    // so the chest is not marked and stays claimable.
    if (!GlobalFunction::isMsgSuccess(reply.status) || !in.readType(&count) || count == 0) {
        return GlobalFunction::showMsg("领取奖励失败");
    }
    std::vector<AchievementReward::VecData> items;
    in.readVec(&items, count);
    for (const auto& item : items) {
        engine::log("revChallengeReward:code= %d,num= %d,type= %d", item.code, item.count, item.type);
        CAchievementManager::getInstance()->getRewarContent(item.code, item.type, item.count, item.subType, "");
    }
    // The store has to know before the window closes, because `onExit` makes the dungeon work out
    // its chest picture from it.
    store()->updateChallengeRewardStatus(chapter_, chest, 1);
    updateReceiveBtnStatus(chest, kReceived);
    GlobalFunction::showMsg("奖励领取成功！");
}

void ChallengeRewardLayer::onExit() {
    if (window_) window_->updateStarBox();
    UIModelLayer::onExit();
}
