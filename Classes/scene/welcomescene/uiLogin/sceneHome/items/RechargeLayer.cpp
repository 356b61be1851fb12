/*
 * Shows the progress of VIP level and month card above a panel that switches between offers and
 * privilege pages. updateData, which the kVipLoaded notice also triggers, returns to the offers,
 * builds their cells if there are none yet, and redraws the progress from the player's VIP info.
 * The privilege pages hang on page_: the button sets it to the player's own level, the arrows move
 * it, and initTequanInfo draws whatever it then says.
 */
#include "uiLogin/sceneHome/items/RechargeLayer.h"

#include <algorithm>

#include "base/Format.h"
#include "base/News.h"
#include "tool/RichTextCfgUtils.h"
#include "tool/VipCfgUtils.h"
#include "uiCommon/control/MyRichText.h"
#include "uiCommon/control/PageArrows.h"
#include "uiCommon/control/TextEffect.h"
#include "uiLogin/sceneHome/items/Glitter.h"
#include "uiLogin/sceneHome/items/Offer.h"
#include "uiLogin/sceneHome/items/Vip.h"

using engine::Node;
using engine::Text;
using engine::Widget;

namespace {

enum { kToOffers = 1, kToPrivileges = 2 };  // tags in the layout
// Page 0 is VIP level 0, so the month card sits one step to the left of it.
constexpr int kMonthCardPage = -1;
constexpr int kNoLimit = -1;
constexpr float kOfferMargin = 6;

/// A bar with "now/limit" on it. Without a limit it is full, with a limit of 0 empty.
void showProgress(const Node* box, const char* barName, std::int64_t now, int limit) {
    writeOutlined(box, "valueNow", std::to_string(now));
    writeOutlined(box, "xiexian", "/");
    writeOutlined(box, "valueLimit", limit == kNoLimit ? "max" : std::to_string(limit));
    // The test for a limit above 0 keeps a limit of 0 from dividing by zero. The product is formed
    // in 64 bits, and the fraction is cut off: 155 of 600 gives 15500 / 600 = 25.
    const std::int64_t percent = limit == kNoLimit ? 100 : limit > 0 ? now * 100 / limit : 0;
    box->find<engine::LoadingBar>(barName)->setPercent(static_cast<float>(percent));
}

}  // namespace

bool RechargeLayer::init() {
    if (!loadLayout("chongZhi.csb")) return false;
    for (const char* name : {"vipLevel", "btnTeQuan", "btnChongZhi"}) onReleased(name, &RechargeLayer::btnClickEnvent);
    for (const char* name : {"btnChongZhi", "btnTeQuan"}) TextEffect::caption(find(name)->find<Text>("anniu"));

    const auto holder = find("ScrollView");
    const auto strip = engine::ListView::create();
    strip->setDirection(engine::Direction::Horizontal);
    strip->setSize(holder->size());
    strip->setSpacing(kOfferMargin);
    holder->addChild(strip);
    strip_ = strip;

    engine::Notifications::instance().observe(this, &RechargeLayer::updateUi, news::kVipLoaded);
    return true;
}

void RechargeLayer::updateData() {
    showPanel(false);
    // Only while there are no cells, since filling again would append a second set to the strip.
    if (offers_.empty()) initRechargeLayer();  // the window is made before the shop may have arrived
    loadActionImg();
    // The cells outlive a purchase, so each has to look again whether its badge still applies.
    for (const auto& offer : offers_) {
        offer->showBadge();
        offer->loadCzAction();
    }
    initTopLayer();
}

// --- The top --------------------------------------------------------------------------------------------------------

void RechargeLayer::initTopLayer() {
    showVipProgress();
    showMonthCardProgress();
}

void RechargeLayer::showVipProgress() {
    const VIPInfoModule& vip = *game()->getVipInfo();
    const VipCfgInfo next = VipCfgUtils::shareInstance()->getCfgValue(vip.vipLevel + 1);
    // A row with vipLv -1 means that no higher level exists. The bar then reads "max" and is full,
    // and PanelVip is hidden.
    const bool atTop = next.vipLv == -1;
    writeOutlined(this, "vipLevel", strFormat("VIP%d", vip.vipLevel));
    showProgress(&*find("vipBarBox"), "vipBar", vip.rechargeGold, atTop ? kNoLimit : next.rechargeCount);
    find("PanelVip")->setVisible(!atTop);
    // With a rechargeCount of 1000 and 400 recharged so far, this writes 600.
    writeOutlined(this, "goldNeedValue", std::to_string(std::int64_t{next.rechargeCount} - vip.rechargeGold));
    writeOutlined(this, "nextVipLevel", strFormat("VIP%d", vip.vipLevel + 1));
}

void RechargeLayer::showMonthCardProgress() {
    const VIPInfoModule& vip = *game()->getVipInfo();
    const MouthCfgInfo card = monthCardAfter(vip.monthCardTimes);
    // The row's experience per card, times one more than its mouth_times: a time_exp of 10 and a
    // mouth_times of 2 put the bar at 30 of up_exp.
    const std::int64_t growth = std::int64_t{card.time_exp} * (card.mouth_times + 1);
    writeOutlined(this, "days", std::to_string(vip.monthCardDays));
    writeOutlined(this, "yuekaLevel", strFormat("月卡LV%d", card.m_lv));
    showProgress(&*find("yuekaBarBox"), "yuekaBar", growth, card.up_exp);
}

// --- The offers -----------------------------------------------------------------------------------------------------

void RechargeLayer::initRechargeLayer() {
    // A cell that could not be made is skipped and the others still go in. The rest are held
    // twice: by the strip, which shows them, and by offers_, through which updateData reaches
    // them.
    const auto add = [this](const CommodityDetails& offer, int picture, bool treasure) {
        const auto cell = RechargeItem::create();
        if (!cell) return;
        cell->setInfo(offer, picture, treasure);
        strip_->append(cell);
        offers_.push_back(cell);
    };
    // Month cards come first and share picture 0. The gold offers follow, numbered from 1, because
    // the counter is raised before it is passed.
    for (const CommodityDetails& offer : offersOf("月卡类")) add(offer, 0, false);
    int picture = 0;
    for (const CommodityDetails& offer : offersOf("财宝类")) add(offer, ++picture, true);
}

// --- The privileges -------------------------------------------------------------------------------------------------

void RechargeLayer::btnClickEnvent(Widget* sender) {
    if (sender->tag() == kToOffers) showPanel(false);
    if (sender->tag() == kToPrivileges) initTequanLayer();
}

// Each panel shows the button that leads to the other one: btnTeQuan stands with the offers,
// btnChongZhi with the privileges.
void RechargeLayer::showPanel(bool privileges) {
    for (const char* name : {"vipPanel", "btnChongZhi"}) find(name)->setVisible(privileges);
    for (const char* name : {"chongZhiPanel", "btnTeQuan"}) find(name)->setVisible(!privileges);
}

void RechargeLayer::initTequanLayer() {
    showPanel(true);
    page_ = game()->getVipInfo()->vipLevel;
    initTequanInfo();
}

void RechargeLayer::arrowBtnEvent(int way) {
    // The range is not checked here. It rests on the two flags that initTequanInfo gives to
    // showPageArrows: the first is false on the month card, the second at kHighestVipLevel.
    page_ += way;
    initTequanInfo();
}

void RechargeLayer::initTequanInfo() {
    const bool monthCard = page_ == kMonthCardPage;
    find("yuekaContent")->setVisible(monthCard);
    find("vipContent")->setVisible(!monthCard);
    find<Text>("title")->setText(monthCard ? "月卡 等级特权" : strFormat("VIP%d 等级特权", page_));
    // Page 3 names its neighbours VIP2 and VIP4. On page 0 the previous one is the month card and
    // the next "VIP 1"; on the month card itself, at -1, the next is "VIP 0".
    find<Text>("prev")->setText(page_ > 0 ? strFormat("VIP%d", page_ - 1) : "月卡");
    find<Text>("next")->setText(strFormat("VIP%s%d", page_ > 0 ? "" : " ", page_ + 1));
    if (!monthCard) showVipPage();
    showPageArrows(find<Widget>("arrowLeft"), find<Widget>("arrowRight"), !monthCard, page_ < kHighestVipLevel,
                   {this, &RechargeLayer::arrowBtnEvent});
}

void RechargeLayer::showVipPage() {
    // Level 0 has no gift packs, so one line says so and the three that would name them are
    // hidden.
    const bool hasGifts = page_ > 0;
    find<Text>("text1-1")->setText(hasGifts ? "可获得" : "无礼包");
    find<Text>("text1-2")->setText(strFormat("VIP%d等级礼包", page_));
    find<Text>("text1-4")->setText(strFormat("VIP%d周礼包", page_));
    for (const char* name : {"text1-2", "text1-3", "text1-4"}) find(name)->setVisible(hasGifts);

    const auto panel = find("panelText2");
    const auto text = RichTextCfgUtils::getInstance()->createRichTextByCfg(strFormat("vipDec%d", page_), panel->size());
    if (!text) return;
    text->setPosition(panel->size().width / 2, panel->size().height / 2);
    // The text of the page shown before has to go, or both would lie on top of each other.
    panel->removeAllChildren();
    panel->addChild(text);
}
