/*
 * Shows one offer of gold for money, or a placeholder, and can carry a purchase through to the
 * payment SDK. setInfo keeps the offer that the later steps read. A purchase has two steps:
 * showExchangeGoodLayer asks the server for an order, and NetCB_BuyFun takes the order id from the
 * reply and hands it to exchangeGoods with the price and the player's data.
 */
#include "uiLogin/sceneHome/items/TreasureCell.h"

#include "base/Format.h"
#include "platform/PlatFormSdk.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/modelwindow/Screen.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/LoginService.h"
#include "uiLogin/sceneHome/items/Cell.h"
#include "uiLogin/sceneHome/items/Offer.h"

using engine::ImageView;
using engine::Text;

engine::Ref<TreasureCell> TreasureCell::create() { return built(&TreasureCell::init); }

bool TreasureCell::init() {
    if (!loadCell(this, "shop_treasure_item.csb")) return false;
    setAnchor({0.5f, 0.5f});
    return true;
}

void TreasureCell::setInfo(const CommodityDetails& offer) {
    offer_ = offer;
    const auto frame = find<Widget>("frame");
    frame->setTouchEnabled(true);
    frame->onTouch(this, &TreasureCell::clickCell);
    const auto price = find<Text>("priceNum");
    price->setText(strFormat("¥%d", paymentOf(offer).price));
    TextEffect::caption(price, TextEffect::kLight);
    find<Text>("goldNum")->setText(std::to_string(offer.itemCode));
    // Tags count from 0 and pictures from 1: the cell with tag 2 shows picture 3.
    showTreasure(find<ImageView>("goldPic"), tag() + 1);
}

void TreasureCell::setWaitLayer() {
    constexpr int kComingSoon = 6;
    // clickCell is attached in setInfo alone, so a fresh cell that is made a placeholder has no
    // tap handler.
    for (const char* name : {"priceFrame", "gold", "goldNum", "numberBg"}) find(name)->setVisible(false);
    showTreasure(find<ImageView>("goldPic"), kComingSoon);
}

void TreasureCell::clickCell(Widget*, engine::TouchCode code) { pressMoneyOffer(this, code); }

void TreasureCell::showExchangeGoodLayer() {
    WaitingLayer::showLayer();
    game()->buyComminity(offer_.id, 1, paymentOf(offer_).currency, {this, &TreasureCell::NetCB_BuyFun});
}

void TreasureCell::NetCB_BuyFun(engine::Node*, const FullMessage& reply) {
    // Closed before the reply is checked, so that a refused order does not leave the overlay
    // standing.
    WaitingLayer::closeLyaer();
    engine::log("NetCB_BuyFun:SDK_ANDROID_VEXA,res_code=%d, msg=%zu bytes", reply.status, reply.body.size());
    // A failed reply, or one too short for the 8 bytes of the order id, ends the purchase before
    // any payment starts.
    if (!GlobalFunction::isMsgSuccess(reply.status) || reply.body.size() < sizeof(std::uint64_t)) return;

    const auto orderId = reply.reader().readType<std::uint64_t>();
    const int price = paymentOf(offer_).price;
    const std::string product = strFormat("花费%dRMB购买%d金元宝", price, goldOfProduct());
    engine::log("start VEXASDK::exchangeGoods===%s", product.c_str());
    PlatFormSdk::getInstance()->exchangeGoods(price, orderId, product, game()->getGameRoleID(),
                                              LoginService::getInstance()->getLastZoneCode(), role()->name,
                                              role()->level);
}

int TreasureCell::goldOfProduct() const {
    // Tag 1 gives 320. A negative tag, or one of 5 and above, falls back to itemCode, the amount
    // that the cell shows.
    static constexpr int kGold[] = {60, 320, 1400, 3500, 7000};
    return tag() >= 0 && tag() < std::ssize(kGold) ? kGold[tag()] : offer_.itemCode;
}
