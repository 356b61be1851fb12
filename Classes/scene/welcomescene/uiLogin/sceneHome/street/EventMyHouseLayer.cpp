/*
 * Lets the player use props on an estate of his own. A button carries its prop's code as tag; a
 * tap opens the details if he has the prop, or else the shop. The details are given the news
 * kEstateProp, and when that news arrives the effect is written into the estate's record and the
 * buttons are drawn anew from it.
 */
#include "uiLogin/sceneHome/street/EventMyHouseLayer.h"

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "game/Game.h"
#include "tool/BuildingsUtils.h"
#include "uiLogin/sceneHome/items/BuyThingLayer.h"
#include "uiLogin/sceneHome/street/EstateView.h"
#include "uiLogin/sceneHome/street/PropDetailInfoLayerEx.h"

using engine::Widget;
using EstateView::kProps;

namespace {

// Nothing in this class turns a button on again, so it stays off until the panel is opened anew.
void switchOff(Widget& button) {
    button.setTouchEnabled(false);
    button.setBright(false);
}

}  // namespace

bool EventMyHouseLayer::init(int estateCode) {
    if (!initHouse(estateCode, "event_houseInfo_my_local.csb")) return false;
    for (const char* caption : {"protect", "own"}) EstateView::outline(find<engine::Text>(caption));
    for (std::size_t i = 0; i < buttons_.size(); ++i) {
        buttons_[i] = find<Widget>(strFormat("Button%zu", i + 1));
        buttons_[i]->setTag(kProps[i].code);
        onReleased(buttons_[i].get(), &EventMyHouseLayer::clickUse);
    }
    obsBtn();
    refreshTime();
    // Needs the refreshTime above, as the value is -1 until then. An occupation that has run out,
    // or an estate that isn't the player's, leaves no button to press.
    if (occupationSeconds() <= 0) btn_event();
    return true;
}

void EventMyHouseLayer::obsBtn() {
    EstateModule* estate = game()->getEstateModuleByCode(estateCode());
    if (!estate) return;
    const BuildingInfo* building =
        BuildingsUtils::shareInstance()->getBuildingInfo(game()->getStreetID(), estateCode());
    // This writes into the game's own record, so the name stays there after the panel is closed.
    if (estate->title.empty() && building) estate->title = building->name;
    initBuff();
    engine::Notifications::instance().observe(this, &EventMyHouseLayer::useBuildProNotification, news::kEstateProp);
}

void EventMyHouseLayer::initBuff() {
    const EstateModule* estate = game()->getEstateModuleByCode(estateCode());
    if (!estate) return;
    for (std::size_t i = 0; i < buttons_.size(); ++i) {
        const EstateView::Prop& prop = kProps[i];
        const bool inEffect = prop.inEffect(*estate);
        buttons_[i]->find<engine::ImageView>("icon")->setPicture(inEffect ? prop.picture() : prop.idlePicture);
        // A prop in effect can't be used a second time from here.
        if (inEffect) switchOff(*buttons_[i]);
    }
}

void EventMyHouseLayer::btn_event() {
    for (const auto& button : buttons_) switchOff(*button);
}

void EventMyHouseLayer::clickUse(Widget* sender) {
    PropModule* prop = checkResNum(sender->tag());
    if (!prop) return BuyThingLayer::BuyPropWithCode(sender->tag());
    const auto detail = PropDetailInfoLayerEx::create();
    detail->setPropInfo(prop, estateCode(), news::kEstateProp);
    openOnScene(detail, z());
}

// Entries with a count of 0 are passed over, and the first other entry of that code decides:
// counts 0 and 3 give the second entry, while a negative count gives null even if more follow.
PropModule* EventMyHouseLayer::checkResNum(int propCode) {
    for (PropModule* prop : game()->getPropList()) {
        if (prop->code == propCode && prop->count != 0) return prop->count > 0 ? prop : nullptr;
    }
    return nullptr;
}

void EventMyHouseLayer::useBuildProNotification(const engine::Payload& propCode) {
    // Looked up afresh, because the estate may have been lost since the panel was opened.
    EstateModule* estate = game()->getEstateModuleByCode(estateCode());
    if (!estate) return;
    for (const EstateView::Prop& prop : kProps) {
        // A code that isn't in kProps changes nothing.
        if (prop.code == propCode.number()) prop.use(*estate);
    }
    initBuff();
}

void EventMyHouseLayer::playYinbiAct(int amount) {
    GlobalFunction::runIntervalAction(layoutRoot(), "zhengshou_%02d.png", {size().width / 2, size().height / 2});
    const auto panel = find("main");
    // The place is reckoned from the middle of the panel: at 400 by 300 the number appears at
    // (140, 200).
    GlobalFunction::showNum(panel, {panel->size().width / 2 - 60, panel->size().height / 2 + 50}, amount);
}
