/*
 * Reads gifts from "sevenGifts.xml" when first needed and hands out copies by position.
 */
#include "tool/SevenGifts.h"

SevenGifts* SevenGifts::shareInstance() { return shared<SevenGifts>(); }

void SevenGifts::initConfigFile() {
    readRows("sevenGifts.xml", [this](XmlRow row) {
        gifts_.push_back({row.text("name"), row.number("code"), row.number("count"), row.number("type")});
    });
}

SEVEN_GIFT_XML SevenGifts::getGift(int index) {
    // While the list is empty, each call tries to load it again.
    if (gifts_.empty()) initConfigFile();
    return index >= 0 && index < static_cast<int>(gifts_.size()) ? gifts_[index] : SEVEN_GIFT_XML();
}
