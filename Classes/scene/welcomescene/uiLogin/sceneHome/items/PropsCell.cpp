/*
 * Shows one offer of the store and opens its purchase on a tap. setInfo copies the offer into
 * offer_, fills in picture, name and price, and derives the badge from getBuyType; the tap later
 * hands that copy to BuyThingLayer. The badge's moving shine is made in onEnter and not in init,
 * because it must be started anew whenever the cell comes back into a scene.
 */
#include "uiLogin/sceneHome/items/PropsCell.h"

#include "engine/action/Actions.h"
#include "engine/core/Director.h"
#include "engine/io/Files.h"
#include "engine/node/Sprite.h"
#include "tool/PropsInfoUtils.h"
#include "uiCommon/control/ItemPicture.h"
#include "uiCommon/control/TextEffect.h"
#include "uiLogin/sceneHome/items/BuyThingLayer.h"
#include "uiLogin/sceneHome/items/Cell.h"
#include "uiLogin/sceneHome/items/Offer.h"

using engine::ImageView;
using engine::Text;

namespace {

/// Null for a currency that has none.
const char* pictureOf(int currency) {
    // This currency has no name in the Currency enum, but is shown with the silver picture.
    constexpr int kOtherSilver = 4;
    if (currency == kCurrencyGold) return kGoldPicture;
    return currency == kCurrencySilver || currency == kOtherSilver ? kSilverPicture : nullptr;
}

}  // namespace

engine::Ref<PropsCell> PropsCell::create() { return built(&PropsCell::init); }

bool PropsCell::init() {
    if (!loadCell(this, kLayout)) return false;
    find<Widget>("frame")->onTouch(this, &PropsCell::clickCell);
    return true;
}

void PropsCell::setInfo(const CommodityDetails& offer) {
    offer_ = offer;
    showItem(offer.itemCode, find<ImageView>("icon"), find<ImageView>("daoJuframe"));
    // Fragments go without the background.
    find("bg")->setVisible(!isFragment(offer.itemCode));
    const auto name = find<Text>("name");
    name->setText(PropsInfoUtils::shareInstance()->getName(offer.itemCode));
    TextEffect::enableShadowText(name, TextEffect::kMedium, {91, 55, 18}, {0, -1});

    const STORE_DATA::PAYMENT payment = paymentOf(offer);
    // An offer with no way to pay has currency 0, so the layout's coin picture stays, next to a
    // price of 0.
    if (const char* coin = pictureOf(payment.currency)) find<ImageView>("silver")->setPicture(coin);
    find<Text>("silverNum")->setText(std::to_string(payment.price));
    setImageWithBuyType(getBuyType(offer));
}

void PropsCell::setImageWithBuyType(int buyType) {
    // buyType is a set of bits, and the discount wins: 5, discounted and limited in count, shows
    // the sale picture, while 4, limited in count alone, shows the other. At 0 the badge is
    // hidden.
    const auto badge = find<ImageView>("limit");
    badge->setVisible(buyType != 0);
    badge->setPicture(buyType & kDiscounted ? "v1_shop_daoju_sale.png" : "v1_shop_daoju_sale1.png");
}

/// Closing the store ends all actions in it.
void PropsCell::onEnter() {
    Widget::onEnter();
    const auto badge = find("limit");
    // The shine of an earlier visit is removed first; its action has ended, and without this a
    // still sprite would pile up under each new one.
    badge->removeAllChildren();
    // Without the first frame there is nothing to animate, and the badge stays plain.
    if (!engine::Files::instance().exists("light_action_1.png")) return;
    const auto shine = engine::Sprite::create();
    shine->setAnchor({0, 0});
    shine->run(engine::act::forever(GlobalFunction::CreateIntervalAction("light_action_%d.png", 1, 0.12f)));
    badge->addChild(shine);
}

void PropsCell::clickCell(Widget*, engine::TouchCode code) {
    if (!isCellReleased(this, code, 1.1f)) return;
    // The purchase gets the address of the cell's own copy, so the list that setInfo was called
    // from may be gone by now.
    const auto purchase = BuyThingLayer::create(&offer_);
    if (!purchase) return;
    purchase->showMengLayer(false);  // the store dims the screen already
    engine::Director::instance().scene()->addChild(purchase);
}
