/*
 * Shows the player's own figures and leads to buying estate slots and entering a gift code. The
 * figures are written once, when the window is built; afterwards only the protection time, checked
 * before each drawing, and the estate numbers, after a purchase, are renewed. A purchase goes from
 * the question through EstateSlots::buy() to BuyEstateCallBack(). The buff part fills icons and
 * opens the window for a prop, or the shop if the player has none.
 */
#include "uiLogin/sceneHome/player/PlayMoreInfo.h"

#include <algorithm>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "engine/io/Files.h"
#include "game/Game.h"
#include "tool/RoadUtils.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/items/BuyThingLayer.h"
#include "uiLogin/sceneHome/player/EstateSlots.h"
#include "uiLogin/sceneHome/player/ExchangeCodeLayer.h"
#include "uiLogin/sceneHome/street/PropDetailInfoLayerEx.h"

using engine::ImageView;
using engine::Text;
using engine::TouchCode;
using engine::Widget;

namespace {

constexpr int kAbove = 100;  // this window stands at 93

}  // namespace

bool PlayMoreInfo::init() {
    if (!loadLayout("playerInfo.csb")) return false;
    WaitingLayer::showLayer();
    // The overlay is lowered by this timer alone, half a second later. No reply is awaited, since
    // the figures come from data already held.
    once(this, &PlayMoreInfo::updateJson, 0.5f);
    initRoleInfo();
    return true;
}

void PlayMoreInfo::updateJson() { WaitingLayer::closeLyaer(); }

void PlayMoreInfo::initRoleInfo() {
    const auto name = find<Text>("name");
    name->setText(role()->name);
    TextEffect::enableShadowText(name, "STHeitiSC-Medium", {91, 55, 18}, {0, -1});
    // Any value other than 1 gets the woman's pictures.
    const bool man = role()->sex == 1;
    find<ImageView>("icon")->setPicture(man ? "v1_man.png" : "v1_woman.png");
    find<ImageView>("Image_52")->setPicture(man ? "v1_wanjiaxinxi_man.png" : "v1_wanjiaxinxi_woman.png");

    protection_ = find<Text>("mianzhanValue");
    // A negative time counts as 0, which is shown as none. The value is kept so that refreshTime()
    // can tell when the text is out of date.
    protectionShown_ = std::max(role()->protect_time, 0);
    protection_->setText(protectionShown_ ? GlobalFunction::formatTime(protectionShown_) : "无");

    const struct {
        const char* name;
        const char* format;
        int number;
    } values[] = {
        {"tiliValue1", "%d/", role()->mobility},           {"tiliValue2", "%d", role()->mobility_max},
        {"junlingValue1", "%d/", role()->military},        {"junlingValue2", "%d", role()->military_max},
        {"weiwangValue", "%d", role()->prestige},          {"wujiangsumValue", "%d", getGengeralCnt()},
        {"shouyiValue", "%d/小时", getBuildingLucreCnt()},
    };
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wformat-nonliteral"
    // Current value and maximum are separate texts, the first with the slash: 30 of 100 is written
    // as "30/" and "100".
    for (const auto& [text, format, number] : values) find<Text>(text)->setText(strFormat(format, number));
#pragma GCC diagnostic pop
    for (const char* caption : {"tili", "junling", "mianzhan", "weiwang", "wujiangsum", "fangchangsum", "shouyi"}) {
        TextEffect::textAddStroke(find<Text>(caption), {114, 73, 26}, "STHeitiSC-Medium", 2);
    }
    initBuildMax();

    find<Widget>("btnAaddLimit")->setTouchEnabled(true);
    onReleased("btnAaddLimit", &PlayMoreInfo::clickBuyEstateLimit, 1.2f);
    onReleased("Button_8", &PlayMoreInfo::touchDownAction);
    TextEffect::caption(find("Button_8")->find<Text>("Label_9"));
}

// Separate from the other figures because a bought slot changes the maximum while the window is
// open.
void PlayMoreInfo::initBuildMax() {
    find<Text>("fangchangsumValue1")->setText(strFormat("%d/", getBuildCnt()));
    find<Text>("fangchangsumValue2")->setText(std::to_string(EstateSlots::count()));
}

int PlayMoreInfo::getBuildCnt() { return static_cast<int>(game()->getEstateList().size()); }
int PlayMoreInfo::getGengeralCnt() { return static_cast<int>(game()->getGeneralsList().size()); }

// Income of all estates for one hour: each adds its building's earnings a minute, raised by its
// earnRate, times 60.
int PlayMoreInfo::getBuildingLucreCnt() {
    int total = 0;
    for (const EstateModule* estate : game()->getEstateList()) {
        const RoadInfo* tile = RoadUtils::shareInstance()->getBuildInfo(game()->getStreetID(), estate->buildingCode);
        // An estate whose building isn't found in the current street adds nothing.
        if (!tile) continue;
        const int aMinute = GlobalFunction::getEarchPerMin(tile->buildType);
        const float factor = static_cast<float>(estate->earnRate / 100 + 1);
        total = truncated<int>(static_cast<float>(total) + static_cast<float>(aMinute) * factor * 60);
    }
    // A figure of 1 brings 5 percent more, with the fraction dropped: 1230 becomes 1291.
    return role()->figure == 1 ? truncated<int>(total * 1.05) : total;
}

void PlayMoreInfo::beforeDraw() {
    // Done before the base class goes on, so that a new time appears in the same frame.
    refreshTime();
    UIModelLayer::beforeDraw();
}

void PlayMoreInfo::refreshTime() {
    const int seconds = std::max(role()->protect_time, 0);
    // This runs for every frame, but the text needs setting only when the number of seconds has
    // changed.
    if (seconds == protectionShown_) return;
    protectionShown_ = seconds;
    protection_->setText(GlobalFunction::formatTime(seconds));
}

// --- More estates ---

void PlayMoreInfo::clickBuyEstateLimit() {
    if (EstateSlots::leftToBuy() < 1) {
        // With no callback this is a mere notice; nothing follows from it.
        GlobalFunction::createUML("房产最大数量已达上限,无法继续购买", kAbove, {});
    } else if (EstateSlots::price() >= 1) {
        GlobalFunction::createUML(strFormat("确认购买房产最大数量, 消耗%d金元宝?", EstateSlots::price()), kAbove,
                                  {this, &PlayMoreInfo::clickOKBtn});
    }
}

void PlayMoreInfo::clickOKBtn(Widget* sender, TouchCode code) {
    // buy() looks up the price afresh and checks the gold, which the question above hasn't done.
    if (GlobalFunction::isTouchEnded(sender, code)) EstateSlots::buy({this, &PlayMoreInfo::BuyEstateCallBack});
}

void PlayMoreInfo::BuyEstateCallBack(engine::Node*, const FullMessage& reply) {
    if (EstateSlots::takeReply(reply)) initBuildMax();
}

void PlayMoreInfo::touchDownAction() { openOnScene(ExchangeCodeLayer::create(), kAbove); }

// --- Buffs ---

void PlayMoreInfo::initBuff() {
    const auto& buffs = game()->getBuffList();
    // Buff i belongs to icon i, and the shorter list sets the end. A buff that is skipped leaves
    // its icon untouched, and later ones don't move up.
    for (std::size_t i = 0; i < std::min(buffs.size(), buffIcons_.size()); ++i) {
        if (buffs[i]->kind != 1 || buffs[i]->count == 0) continue;
        const std::string picture = strFormat("props%d.png", buffs[i]->code);
        // Without a picture file the icon still appears, with the picture it had.
        if (engine::Files::instance().exists(picture)) buffIcons_[i]->setPicture(picture);
        buffIcons_[i]->setVisible(true);
    }
}

// Answers whether the player has the prop and, on the way, points chosenProp_ at it. With no such
// prop chosenProp_ keeps its former value, so read it only after a true result.
bool PlayMoreInfo::checkResNum(int code) {
    int count = 0;
    for (PropModule* prop : game()->getPropList()) {
        if (prop->code != code || prop->count == count) continue;
        chosenProp_ = prop;
        count = prop->count;
    }
    return count >= 1;
}

void PlayMoreInfo::clickUse(Widget* sender, TouchCode code) {
    if (code != TouchCode::Ended) return;
    // The icon's tag is the code of its prop. This call has to come before chosenProp_ is used
    // below, because it sets it.
    if (!checkResNum(sender->tag())) {
        BuyThingLayer::BuyPropWithCode(sender->tag());
        return;
    }
    const auto detail = PropDetailInfoLayerEx::create();
    detail->setPropInfo(chosenProp_, 0, news::kBuffProp);
    openOnScene(detail, kAbove);
}
