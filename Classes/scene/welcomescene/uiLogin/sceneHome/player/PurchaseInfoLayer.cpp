/*
 * Fills the silver exchange layout with fixed texts and puts one icon in both picture slots; the
 * two windows differ only in the values they hand to the shared init.
 */
#include "uiLogin/sceneHome/player/PurchaseInfoLayer.h"

// False when the layout doesn't load; the widgets are looked up only after that.
bool PurchaseInfoLayer::init(const Texts& texts) {
    if (!loadLayout("silverExchange.csb")) return false;
    const struct {
        const char* name;
        const char* text;
    } rows[] = {{"text1", texts.title},
                {"text2", "今日可用"},
                {"text3", texts.note},
                {"goldValue", "50"},
                {"sivlerValue", texts.amount}};
    for (const auto& [name, text] : rows) find<engine::Text>(name)->setText(text);
    for (const char* name : {"icon", "silver"}) find<engine::ImageView>(name)->setPicture(texts.icon);
    return true;
}

bool PhysicalExchange::init() {
    return PurchaseInfoLayer::init({"体力购买", "每次购买体力回复50点！", "50", "v1_home_icon_tili.png"});
}

bool TokenChange::init() {
    return PurchaseInfoLayer::init({"军令购买", "每次购买军令增加25个！", "25", "v1_home_icon_junling.png"});
}
