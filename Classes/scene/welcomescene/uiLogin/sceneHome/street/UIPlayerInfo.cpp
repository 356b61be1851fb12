/*
 * Shows the player's name, silver, gold, stamina, level and experience, with a panel that folds
 * out from the portrait. init looks up the labels, and beforeDraw then checks the role's current
 * values against them, so a change needs no call from outside to appear. The panel opens in
 * clickUpPlayerAva, which refreshes its texts and buffs, and closes by a second click or a touch
 * on the map. The last methods switch visibility and touch for groups of controls.
 */
#include "uiLogin/sceneHome/street/UIPlayerInfo.h"

#include "base/GlobalFunction.h"
#include "base/News.h"
#include "engine/action/Actions.h"
#include "engine/core/Director.h"
#include "engine/io/Files.h"
#include "engine/ui/Layout.h"
#include "game/Game.h"
#include "scene/warscene/ShowNumberNode.h"
#include "uiLogin/sceneHome/items/StoreLayer.h"

using engine::ImageView;
using engine::Text;
using engine::Widget;
namespace act = engine::act;

namespace {

constexpr int kBuffIcons = 3;
constexpr int kCountTag = 11;

}  // namespace

bool UIPlayerInfo::init() {
    const engine::Ref<Widget> layout = engine::loadLayout("Main.csb");
    if (!layout) return false;
    addChild(layout);
    layout_ = layout;
    extraInfo_ = find<Widget>("extraInfo");
    protection_ = find<Text>("menShenDetail");
    silver_.text = find<Text>("silverShu");
    gold_.text = find<Text>("goldShu");
    stamina_.text = find<Text>("tiLi");
    level_.text = find<Text>("AtlasLabel_9");
    exp_.text = find<Text>("expShu_2");

    find<Text>("playerName")->setText(role()->name);
    const auto portrait = find<ImageView>("touXiang");
    portrait->setPicture(strFormat("userrole%d.png", role()->sex));
    // This call and the next need labels found above: showExp writes exp_.text and showExtraInfo
    // writes protection_.
    showExp();
    showExtraInfo();
    onReleased(portrait, {this, &UIPlayerInfo::clickUpPlayerAva}, 1.1f);
    onReleased(find<Widget>("Button_27"), {this, &UIPlayerInfo::clickAddGold});
    engine::Notifications::instance().observe(this, &UIPlayerInfo::hiddenNotification, news::kMapTouched);
    return true;
}

// --- What the role has ---

void UIPlayerInfo::beforeDraw() {
    const GameRoleModule& lord = *role();
    // A label's text is rebuilt only when takes returns true for the current value, which spares
    // that work on the other calls.
    if (silver_.takes(lord.getSliver())) silver_.text->setText(std::to_string(silver_.shown));
    if (gold_.takes(lord.getGold())) gold_.text->setText(std::to_string(gold_.shown));
    if (stamina_.takes(lord.mobility)) stamina_.text->setText(strFormat("%d / %d", lord.mobility, lord.mobility_max));
    // Must follow the normal stamina text to win over it: at 0 the label shows mobility_time
    // instead of "0 / max". It is rewritten on each call, because the time can run on while
    // mobility stays 0.
    if (lord.mobility == 0) stamina_.text->setText(GlobalFunction::formatTime(lord.mobility_time));
    if (level_.takes(lord.level)) level_.text->setText(std::to_string(lord.level));
    if (exp_.takes(lord.getExp())) showExp();
    if (lord.protect_time >= 1) protection_->setText(GlobalFunction::formatTime(lord.protect_time));
}

void UIPlayerInfo::showExp() {
    const std::int64_t exp = role()->getExp(), full = role()->max_exp;
    exp_.text->setText(std::to_string(exp) + " / " + std::to_string(full));
    // Whole percent, rounded down: 250 of 400 gives 25000 / 400 = 62. A max_exp of 0 would divide
    // by zero, so the bar is left alone then.
    if (full != 0) find<engine::LoadingBar>("expBar")->setPercent(static_cast<float>(exp * 100 / full));
}

int UIPlayerInfo::getBuildCnt() { return static_cast<int>(game()->getEstateList().size()); }

void UIPlayerInfo::showNum(int value, NUMTYPE coin) {
    const auto gain = createGain(ShowNumberNode::CreateShowNumberNode(value, WAR_BLOOD_GREEN, true), coin, size());
    addChild(gain);
    gain->run(act::sequence({act::moveBy(2, {0, 80}), act::delay(1), act::remove()}));
}

void UIPlayerInfo::clickAddGold() {
    const auto shop = StoreLayer::create();
    if (!shop) return;
    shop->detach();  // it is kept, and may hang elsewhere
    engine::Director::instance().scene()->addChild(shop);
}

void UIPlayerInfo::clickAddMobilt() {
    if (role()->mobility >= role()->mobility_max) GlobalFunction::showMsg("目前体力还很充沛", this);
}

// --- The panel that folds out ---

void UIPlayerInfo::clickUpPlayerAva() {
    if (extraInfo_->isVisible()) return hiddenNotification();
    extraInfo_->setVisible(true);
    setExtbtnEnable(true);
    // Estates, prestige and activity are brought up to date at opening; of the panel's texts,
    // beforeDraw renews just the protection time.
    showExtraInfo();
    updateBuff();
    engine::notify(news::kLordPanelOpened);
}

void UIPlayerInfo::hiddenNotification() {
    // A touch on the map can arrive while the panel is already folded, and then there is nothing
    // to switch off.
    if (!extraInfo_->isVisible()) return;
    extraInfo_->setVisible(false);
    setExtbtnEnable(false);
}

void UIPlayerInfo::showExtraInfo() {
    protection_->setText(role()->protect_time > 0 ? GlobalFunction::formatTime(role()->protect_time) : "无");
    find<Text>("fanChanDetail")->setText(std::to_string(getBuildCnt()));
    find<Text>("weiWangDetail")->setText(std::to_string(role()->prestige));
    find<Text>("huoYueDetail")->setText(std::to_string(role()->activity));
}

ImageView* UIPlayerInfo::buffIcon(int index) const {
    return find(strFormat("buff%d", index + 1))->find<ImageView>("buffIcon");
}

void UIPlayerInfo::updateBuff() {
    constexpr int kPotion = 1;
    const auto& buffs = game()->getBuffList();
    // The place in the buff list is also the icon's place: a potion at index 1 goes to buff2 even
    // when index 0 is skipped. Entries beyond the third aren't shown.
    for (int i = 0; i < kBuffIcons && i < std::ssize(buffs); ++i) {
        const BuffModule& buff = *buffs[static_cast<std::size_t>(i)];
        if (buff.kind != kPotion || buff.count == 0) continue;
        ImageView* icon = buffIcon(i);
        // Drops the count label of the previous opening, which would otherwise lie under the new
        // one.
        icon->removeAllChildren();
        const std::string picture = strFormat("props%d.png", buff.code);
        if (engine::Files::instance().exists(picture)) icon->setPicture(picture);
        icon->setVisible(true);
        const auto count = Text::create(strFormat("x%d", buff.count), 18);
        count->setOutline({43, 16, 0}, 2);
        // The x lies half a label's width inside the icon's right edge: an icon 60 wide and a
        // label 20 wide give 60 - 20 / 2 = 50.
        count->setPosition(icon->size().width - count->size().width / 2, 2);
        icon->addChild(count, 0, kCountTag);
    }
}

// --- Switches ---

void UIPlayerInfo::setExtbtnEnable(bool enabled) {
    for (int i = 0; i < kBuffIcons; ++i) buffIcon(i)->setTouchEnabled(enabled);
    find<Widget>("plus")->setTouchEnabled(enabled);
}

void UIPlayerInfo::setDiceBtnEnabel(bool enabled) {
    for (const char* button : {"dice", "daoJu1", "daoJu2"}) find<Widget>(button)->setEnabled(enabled);
}

void UIPlayerInfo::setToolBarVisibel(bool visible) {
    setDicePanelVisibel(visible);
    getDiceInfoPanel()->setTouchEnabled(visible);
    setDiceBtnEnabel(visible);
}

void UIPlayerInfo::setClickEnabel(bool enabled) {
    for (const char* button : {"touXiang", "Button_27"}) find<Widget>(button)->setTouchEnabled(enabled);
}

void UIPlayerInfo::setCtrlVisibel(engine::Node* widget, bool visible) {
    // Null stands for the whole layout. The recursion writes the flag to each descendant, so
    // passing true also shows nodes that were hidden on their own, such as the folded panel.
    if (!widget) widget = layout_;
    widget->setVisible(visible);
    for (const auto& child : widget->children()) setCtrlVisibel(child, visible);
}
