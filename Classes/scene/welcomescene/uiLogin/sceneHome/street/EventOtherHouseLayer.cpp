/*
 * Fills a card about another player's estate once, when it is created. Name, toll, silver and
 * garrison come from the search record handed in, while the building's picture and level and the
 * props in effect are looked up by estate code.
 */
#include "uiLogin/sceneHome/street/EventOtherHouseLayer.h"

#include "uiLogin/sceneHome/street/EstateView.h"

using engine::ImageView;
using engine::Text;

bool EventOtherHouseLayer::init(const OtherPlayerWithDiceModule& owner, int estateCode) {
    if (!loadLayout("event_houseInfo_others.csb")) return false;
    setCanTouchRect({0, 0, size().width, size().height});
    for (const char* caption : {"owner", "zhuFang"}) EstateView::stroke(find(caption)->find<Text>(caption));
    find<Text>("opposerInfo")->setText(owner.ownerName);
    for (const auto& [name, silver] : {std::pair{"jiaoNum", owner.toll}, {"kuCunNum", owner.silver}}) {
        find<Text>(name)->setText(std::to_string(silver));
        EstateView::stroke(find<Text>(name));
    }
    // A code without a tile leaves the building's pictures as the layout has them; the props and
    // the garrison are still filled in.
    if (const RoadInfo* tile = EstateView::tileOf(estateCode)) {
        EstateView::showLevel(*tile, find<ImageView>("buildingIcon"), find<ImageView>("buildLv"));
    }
    initBuff(estateCode);
    EstateView::showGarrison(owner.generals, find("zhuFangList"));
    return true;
}

void EventOtherHouseLayer::initBuff(int estateCode) {
    EstateView::showPropsInEffect(
        estateCode, {find<ImageView>("buff1icon"), find<ImageView>("buff2icon"), find<ImageView>("buff3icon")});
}
