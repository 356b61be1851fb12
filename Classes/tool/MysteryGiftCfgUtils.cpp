#include "tool/MysteryGiftCfgUtils.h"

#include "game/NotBuilt.h"

MysteryGiftCfgUtils* MysteryGiftCfgUtils::shareInstance() {
    static MysteryGiftCfgUtils instance;
    return &instance;
}

void MysteryGiftCfgUtils::initConfigFile() {}

GiftItemInfo MysteryGiftCfgUtils::unpackGift(int) const {
    notBuilt("unpackGift");
    return {};
}
GiftItemInfo MysteryGiftCfgUtils::unpackGeneralGift(int) const {
    notBuilt("unpackGeneralGift");
    return {};
}
bool MysteryGiftCfgUtils::hasThisGeneraly(int, int) {
    notBuilt("hasThisGeneraly");
    return false;
}
GiftItemInfo MysteryGiftCfgUtils::changeToSuipian(int, int) {
    notBuilt("changeToSuipian");
    return {};
}
GiftItemInfo MysteryGiftCfgUtils::changeToGen(int, int) {
    notBuilt("changeToGen");
    return {};
}
