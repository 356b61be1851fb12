/*
 * Fills one cell of the recharge window from a store offer and passes its taps on to
 * pressMoneyOffer. setInfo keeps a copy of the offer, and showBadge later reads that copy, so the
 * cell has to be filled before its badge is refreshed.
 */
#include "uiLogin/sceneHome/items/RechargeItem.h"

#include "base/Format.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/modelwindow/Screen.h"
#include "uiLogin/sceneHome/items/Cell.h"
#include "uiLogin/sceneHome/items/Glitter.h"
#include "uiLogin/sceneHome/items/Offer.h"

using engine::Text;

engine::Ref<RechargeItem> RechargeItem::create() { return built(&RechargeItem::init); }

bool RechargeItem::init() {
    if (!loadCell(this, "chongZhiItem.csb")) return false;
    find<Widget>("chongZhiItem")->onTouch(this, &RechargeItem::clickCell);
    return true;
}

void RechargeItem::setInfo(const CommodityDetails& offer, int picture, bool treasure) {
    offer_ = offer;
    find("gold")->setVisible(treasure);
    showBadge();
    const auto price = find<Text>("price");
    price->setText(strFormat("¥%d", paymentOf(offer).price));
    TextEffect::caption(price, TextEffect::kLight);
    find<Text>("golbNum")->setText(std::to_string(offer.itemCode));
    showTreasure(find<engine::ImageView>("treasureIcon"), picture);
}

void RechargeItem::showBadge() {
    // Whether the cell sells gold is not stored: the visibility of "gold", set by setInfo, stands
    // for it. A month card therefore gets no badge, and gold loses it once boughtToday is no
    // longer 0.
    find("doubleIcon")->setVisible(find("gold")->isVisible() && boughtToday(offer_) == 0);
}

void RechargeItem::loadCzAction() { createLayerAction(find("treasureIcon"), "chong_zhi_1_%d.png", 0.18f); }

void RechargeItem::clickCell(Widget*, engine::TouchCode code) { pressMoneyOffer(this, code); }
