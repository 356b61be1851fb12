/*
 * Shows a card for each of seven days and lets the player claim the one that is due. The cards
 * stay hidden behind the busy overlay until addUIData() fills them. Their state comes from the
 * role: seven_day counts the gifts claimed and so is also the index of the next card, while
 * seven_day_flag blocks a further claim. A successful reply changes both and draws the cards anew.
 */
#include "uiLogin/sceneHome/player/OpenClothing.h"

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "engine/action/Actions.h"
#include "engine/node/Sprite.h"
#include "game/Game.h"
#include "tool/PropsInfoUtils.h"
#include "tool/ReWardCfgUtils.h"
#include "uiCommon/control/ItemPicture.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/achievement/AchievementLayer.h"
#include "uiLogin/sceneHome/player/LevelUpGift.h"

using engine::ImageView;
using engine::Text;
using engine::Widget;

namespace {

constexpr int kDays = 7;
// Card 0 shows reward 6001, card 6 shows 6007.
constexpr int kFirstReward = 6001;

std::string cardName(int index) { return strFormat("day%d", index + 1); }

engine::Found<ImageView> showStamp(Widget* card, const char* picture, int opacity) {
    const auto stamp = card->find<ImageView>("status");
    stamp->setPicture(picture);
    stamp->setOpacity(opacity);
    stamp->setScale(0.6f);
    stamp->setVisible(true);
    return stamp;
}
engine::Found<ImageView> stampClaimed(Widget* card) { return showStamp(card, "v1_qiandao_yilingqu.png", 255); }

void showClaimed(Widget* card, int index) {
    card->find<ImageView>("day")->setPicture(strFormat("v1_qiandao_%dday2.png", index + 1));
    for (const char* name : {"nameFrame", "iconFrame", "name", "icon"}) card->find<Widget>(name)->setOpacity(110);
    // The card could be touched until its gift was claimed, so a redraw has to switch that off.
    card->setTouchEnabled(false);
    stampClaimed(card);
}

}  // namespace

bool OpenClothing::init() {
    if (!loadLayout("newbeeGift.csb")) return false;
    for (int i = 0; i < kDays; ++i) find<Widget>(cardName(i))->setVisible(false);
    once(this, &OpenClothing::addUIData, getShowTime());
    return true;
}

void OpenClothing::onEnter() {
    UIModelLayer::onEnter();
    // The window can enter more than once. After addUIData() has run, nothing here would lower the
    // overlay again.
    if (!filled_) WaitingLayer::showLayer();
}

void OpenClothing::addUIData() {
    filled_ = true;
    updatJosn();
    WaitingLayer::closeLyaer();
}

// Runs at the first filling and after each claim, so what it calls must bear being repeated on the
// same cards.
void OpenClothing::updatJosn() {
    for (int i = 0; i < kDays; ++i) showDay(i);
    LevelUpGift::runStarAction(LevelUpGift::findStars(this, "star%d"));
}

void OpenClothing::showDay(int index) {
    const auto card = find<Widget>(cardName(index));
    card->setTag(index);
    std::vector<Zhanlipin> gifts;
    ReWardCfgUtils::shareInstance()->getRewardByCfg(kFirstReward + index, gifts);
    for (const char* name : {"name", "icon", "counts"}) card->find<Widget>(name)->setVisible(!gifts.empty());
    if (!gifts.empty()) showGift(card, gifts.front());

    // With seven_day 2 and the flag at 0, day1 and day2 are claimed, day3 can be claimed and the
    // rest are locked; with the flag at 1, day3 is locked too. The very first card ignores the
    // flag.
    const int next = role()->seven_day;
    if (index < next) {
        showClaimed(card, index);
    } else if (index == next && (index == 0 || !role()->seven_day_flag)) {
        showClaimable(card);
    } else {
        showStamp(card, "v1_qiandao_weikaiqi.png", 170);
    }
    card->setVisible(true);
}

void OpenClothing::showGift(Widget* card, const Zhanlipin& gift) {
    const auto name = card->find<Text>("name");
    TextEffect::caption(name, TextEffect::kBold);
    // A fragment goes by the name of its code, even if its type number equals that of silver or
    // gold.
    const bool isMoney = !isFragment(gift.detailCode);
    if (isMoney && gift.detailType == AchievementReward::kSilver) {
        name->setText("银币");
    } else if (isMoney && gift.detailType == AchievementReward::kGold) {
        name->setText("元宝");
    } else {
        name->setText(PropsInfoUtils::shareInstance()->getName(gift.detailCode));
    }
    showReward(gift, card->find<ImageView>("icon"), card->find<ImageView>("iconFrame"));
    const auto count = card->find<Text>("counts");
    TextEffect::textAddStroke(count, {43, 16, 0}, "STHeitiSC-Medium", 2);
    count->setText(std::to_string(gift.detailNum));
}

void OpenClothing::showClaimable(Widget* card) {
    onReleased(card->name(), &OpenClothing::clickBuy, 1.05f);
    card->setTouchEnabled(true);
    // An earlier drawing may have left the stamp of a locked card here.
    card->find<Widget>("status")->setVisible(false);
    // One glow is enough; a redraw keeps the one already running.
    if (claimAnimation_) return;
    const auto glow = engine::Sprite::create();
    glow->setAnchor({0, 0});
    glow->setPosition(-5, -2);
    glow->run(engine::act::forever(GlobalFunction::CreateIntervalAction("seven_action_%d.png", 1, 0.12f)));
    card->addChild(glow, 1000);
    claimAnimation_ = glow;
}

void OpenClothing::clickBuy() {
    WaitingLayer::showLayer();
    game()->getSevenGifts({this, &OpenClothing::geTGift});
}

void OpenClothing::geTGift(engine::Node*, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    SEVEN_GIFT::DOWN_DATA gifts;
    // On failure the role and the cards stay untouched, so the player can try the same card again.
    if (!game()->revSevenGifts(reply, &gifts)) {
        GlobalFunction::showMsg("领取失败，请检查网络！");
        return;
    }
    GlobalFunction::showMsg("领取成功");
    role()->seven_day_flag = 1;
    // Keeps the index from before the increase: if seven_day was 2, the card is day3 and the count
    // becomes 3.
    const int claimed = role()->seven_day++;
    if (claimAnimation_) claimAnimation_->remove();
    // Comes after both values have changed. It marks the card as claimed, and the next line then
    // animates that stamp.
    updatJosn();
    AchievementDataLayer::runGetRewardBtnAction(stampClaimed(find<Widget>(cardName(claimed))));
}
