/*
 * Adds to the common panel what depends on the owner: countdowns and props in effect for the
 * player's own estate, the full times for another's.
 */
#include "uiLogin/sceneHome/street/EventHouseLayer.h"

#include "uiLogin/sceneHome/street/EstateView.h"

bool EventHouseLayer::init(int estateCode, bool mine) {
    if (!initHouse(estateCode, "event_houseInfo_my_remote.csb")) return false;
    if (mine) {
        initMyHouse();
    } else {
        initOtherHouse();
    }
    return true;
}

void EventHouseLayer::initMyHouse() {
    refreshTime();
    initBuff();
}

void EventHouseLayer::initBuff() {
    const auto iconIn = [this](const char* place) { return find(place)->find<engine::ImageView>("icon").get(); };
    // The three places must follow the order of kProps.
    EstateView::showPropsInEffect(estateCode(), {iconIn("buff1"), iconIn("buff2"), iconIn("buff3")});
}
