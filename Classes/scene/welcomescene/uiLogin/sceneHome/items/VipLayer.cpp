/*
 * Shows four tabs of gifts from the state in vip() and lets the player claim them or recharge.
 * init builds what lasts: the rows of the level tab and the prizes of the first recharge. After
 * that both updateData and the kVipLoaded notice go through showGifts, which redraws what depends
 * on the account. Level and weekly gifts are rows of VipItemLayer, while the month card and the
 * first recharge share showClaimButton and clickLingqu. init has to run first, since it stores the
 * claim picture and the level that later calls compare with.
 */
#include "uiLogin/sceneHome/items/VipLayer.h"

#include <algorithm>

#include "base/Format.h"
#include "base/News.h"
#include "game/Game.h"
#include "tool/ReWardCfgUtils.h"
#include "tool/VipCfgUtils.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/control/myListView.h"
#include "uiLogin/sceneHome/achievement/AchievementDataLayer.h"
#include "uiLogin/sceneHome/items/Glitter.h"
#include "uiLogin/sceneHome/items/RechargeLayer.h"

using engine::Button;
using engine::Text;
using engine::Widget;

namespace {

constexpr VipGift kTabs[] = {kLevelGift, kWeekGift, kMonthCardGift, kFirstRechargeGift};
constexpr int kFirstRechargeReward = 7040;
constexpr float kRowMargin = 5;
constexpr float kGlitterSeconds = 0.12f;
constexpr int kGlitterZ = 1000;

const VIPInfoModule& vip() { return *game()->getVipInfo(); }

// levelGifts is indexed by the level itself, and a reached level beyond its end counts as claimed.
// At VIP level 3 with three entries, level 4 is locked, level 3 is claimed and level 2 takes the
// state of entry 2.
int stateOfLevel(int level) {
    if (vip().vipLevel < level) return kGiftLocked;
    if (level >= std::ssize(vip().levelGifts)) return kGiftClaimed;
    return vip().levelGifts[level].state;
}

// A gift not earned is locked even when `claimable` is set.
VipGiftState stateOf(bool earned, bool claimable) {
    return !earned ? kGiftLocked : claimable ? kGiftClaimable : kGiftClaimed;
}

/// From level 1 up to the first one that the table lacks.
std::vector<VipCfgInfo> giftLevels() {
    std::vector<VipCfgInfo> levels;
    for (int level = 1; level <= kHighestVipLevel; ++level) {
        const VipCfgInfo row = VipCfgUtils::shareInstance()->getCfgValue(level);
        // A vipLv of -1 marks a level without a row; stopping here keeps the list free of gaps.
        if (row.vipLv == -1) break;
        levels.push_back(row);
    }
    return levels;
}

void fillLevelRow(VipItemLayer* row, const VipCfgInfo& level) {
    row->initInfo(level.vipLv, level.vipLvCode, stateOfLevel(level.vipLv), kLevelGift);
    row->setTag(level.vipLv);
}

}  // namespace

bool VipLayer::init() {
    if (!loadLayout("vip.csb")) return false;
    for (const VipGift tab : kTabs) {
        // The number in the button's name is also its tag, which clickBtn casts back to a VipGift.
        const auto button = find<Widget>(strFormat("btn%d", tab));
        button->setTag(tab);
        onReleased(button, &VipLayer::clickBtn);
    }
    const auto monthCard = panelOf(kMonthCardGift);
    // Taken from the layout before showClaimButton can replace it with the claimed stamp; without
    // this copy a button could not return to its claimable look.
    claimPicture_ = monthCard->find<Button>("btnLingQu")->frame();
    onReleased(monthCard->find<Widget>("btnChongZhi"), &VipLayer::clickChongZhi);
    TextEffect::caption(monthCard->find<Text>("chongzhi"), TextEffect::kBold);

    // A later difference from this level makes updateData open the level tab and showGifts refill
    // the rows.
    builtForLevel_ = vip().vipLevel;
    initVipRewUi();
    initScUi();
    // Registered last, because showGifts needs the layout, the claim picture and the level rows.
    engine::Notifications::instance().observe(this, &VipLayer::showGifts, news::kVipLoaded);
    return true;
}

void VipLayer::updateData() {
    loadActionImg();
    if (vip().vipLevel != builtForLevel_) tab_ = kLevelGift;
    showTab(tab_);
    showGifts();
}

/// Also when a payment has come in while the window was open.
void VipLayer::showGifts() {
    if (vip().vipLevel != builtForLevel_) refillLevelRows();
    initVipWeekUi();
    initYukaUi();
    initScBtn();
}

// --- The tabs -------------------------------------------------------------------------------------------------------

void VipLayer::clickBtn(Widget* button) { showTab(static_cast<VipGift>(button->tag())); }

void VipLayer::showTab(VipGift chosen) {
    tab_ = chosen;
    for (const VipGift tab : kTabs) {
        const auto button = find<Button>(strFormat("btn%d", tab));
        button->setPictures(tab == chosen ? "v1_chongzhi_banner_press.png" : "v1_chongzhi_banner_normal.png");
        // Taken off before a new one is put on, so that a second press on the open tab does not
        // pile them up.
        removeGlitter(button);
        if (tab == chosen) createLayerAction(button, "jiang_li_da_ting_1_%d.png", kGlitterSeconds, {0, 10}, kGlitterZ);
        panelOf(tab)->setVisible(tab == chosen);
    }
}

engine::Found<Widget> VipLayer::panelOf(VipGift tab) const {
    // Indexed by the distance from kLevelGift, so the four kinds need consecutive values in this
    // order. A new kind needs an entry here as well as in kTabs.
    static constexpr const char* kPanels[] = {"ScrollViewVipLevel", "ScrollViewVipWeek", "ScrollViewYueka",
                                              "ScrollViewShouChong"};
    return find<Widget>(kPanels[tab - kLevelGift]);
}

void VipLayer::initVipRewUi() {
    const auto panel = panelOf(kLevelGift);
    const auto list = CMyListView::create();
    list->setSize(panel->size());
    list->setSpacing(kRowMargin);
    panel->addChild(list);

    std::vector<VipCfgInfo> levels = giftLevels();
    // Claimed gifts sink to the bottom, and within both groups the levels keep their order. With 1
    // and 2 claimed, 3 claimable and 4 locked, the list reads 3, 4, 1, 2.
    std::ranges::stable_partition(levels,
                                  [](const VipCfgInfo& row) { return stateOfLevel(row.vipLv) != kGiftClaimed; });
    for (const VipCfgInfo& level : levels) {
        const auto row = VipItemLayer::create();
        if (!row) return;
        fillLevelRow(row, level);
        list->MyPushBackCustonItem(row);
        levelRows_.push_back(row);
    }
}

void VipLayer::refillLevelRows() {
    const std::vector<VipCfgInfo> levels = giftLevels();
    // There can be fewer rows than levels, as initVipRewUi stops at the first row it cannot
    // create; the smaller count keeps both indices in range.
    for (std::size_t i = 0; i < std::min(levels.size(), levelRows_.size()); ++i) fillLevelRow(levelRows_[i], levels[i]);
}

void VipLayer::initVipWeekUi() {
    const auto panel = panelOf(kWeekGift);
    // The row is made anew each time, so the old one has to go first. With a weekGiftCode of 0
    // there is no weekly gift and the panel stays empty.
    panel->removeAllChildren();
    const auto row = vip().weekGiftCode != 0 ? VipItemLayer::create() : nullptr;
    if (!row) return;
    row->initInfo(vip().vipLevel, vip().weekGiftCode, vip().weekGiftState, kWeekGift);
    // Anchored by its top left corner and placed at the panel's full height, the row hangs from
    // the top edge.
    row->setAnchor({0, 1});
    row->setPosition(0, panel->size().height);
    panel->addChild(row);
}

void VipLayer::initYukaUi() {
    // The card held now and the one after another purchase: a count of 3 asks monthCardAfter for 3
    // and then for 4.
    const MouthCfgInfo now = monthCardAfter(vip().monthCardTimes);
    const MouthCfgInfo next = monthCardAfter(limitedSum(vip().monthCardTimes, 1));
    const std::pair<const char*, std::string> texts[] = {
        {"text1-2", std::to_string(vip().monthCardDays)}, {"text2-2", strFormat("LV%d", now.m_lv)},
        {"text2-4", strFormat("%d元宝", now.reward)},     {"text3-2", strFormat("LV%d", next.m_lv)},
        {"text3-4", strFormat("%d元宝", next.reward)},
    };
    for (const auto& [name, text] : texts) writeOutlined(&*panelOf(kMonthCardGift), name, text);
    // With no days left the button leads to recharging, whatever monthCardCanClaim says.
    showClaimButton(kMonthCardGift, stateOf(vip().monthCardDays != 0, vip().monthCardCanClaim != 0));
}

void VipLayer::initScUi() {
    std::vector<Zhanlipin> prizes;
    // The reward code is a constant, so filling the slots once from init is enough.
    ReWardCfgUtils::shareInstance()->getRewardByCfg(kFirstRechargeReward, prizes);
    int number = 0;
    for (const Zhanlipin& prize : prizes) {
        // A newer table may hold more prizes than the layout has slots.
        if (const auto slot = panelOf(kFirstRechargeGift)->find(strFormat("prizeItem%d", ++number))) {
            showPrizeSlot(slot, prize);
        }
    }
}

void VipLayer::initScBtn() {
    createLayerAction(panelOf(kFirstRechargeGift), "jiang_li_da_ting_2_%d.png", kGlitterSeconds, {70, -40}, kGlitterZ);
    // Any VIP level above 0 is taken as proof of a first recharge.
    showClaimButton(kFirstRechargeGift, stateOf(vip().vipLevel != 0, vip().firstRechargeCanClaim != 0));
}

// --- Claims ---------------------------------------------------------------------------------------------------------

void VipLayer::showClaimButton(VipGift gift, VipGiftState state) {
    const auto button = panelOf(gift)->find<Button>("btnLingQu");
    const bool claimed = state == kGiftClaimed;
    // The tag is how clickLingqu learns which of the two gifts was pressed.
    button->setTag(gift);
    button->setScale(1);  // closing the window may have cut a stamp short
    button->setTouchEnabled(!claimed);
    // The stamp is loaded by file name, the normal look comes from the frame that init saved.
    claimed ? button->setPictures("v1_chengjiu_lingqu.png") : button->setFrame(claimPicture_);
    // Set again at every call, because the same button recharges while the gift is locked and
    // claims once it is earned.
    state == kGiftLocked ? onReleased(button, &VipLayer::clickChongZhi) : onReleased(button, &VipLayer::clickLingqu);

    const auto label = button->find<Text>("lingqu");
    label->setVisible(!claimed);
    label->setText(state == kGiftLocked ? "充值" : "领取");
    TextEffect::caption(label, TextEffect::kBold);
}

void VipLayer::clickLingqu(Widget* button) {
    const auto gift = static_cast<VipGift>(button->tag());
    // Shown as claimed before the request goes out, which also disables the button, so a second
    // tap cannot send a second claim. The stamp's animation follows, as showClaimButton resets the
    // scale and swaps the picture. The callback given to claimVipGift turns the button back to
    // claimable.
    showClaimButton(gift, kGiftClaimed);
    AchievementDataLayer::runGetRewardBtnAction(button);
    claimVipGift(gift, 0, {this, [this, gift] { showClaimButton(gift, kGiftClaimable); }});
}

void VipLayer::clickChongZhi() { openOnScene(RechargeLayer::create(), 2); }
