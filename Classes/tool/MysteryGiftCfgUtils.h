#pragma once

#include "tool/XmlUtils.h"
#include "uiLogin/sceneHome/items/GiftItemInfo.h"

/// One kind of prize in a silk bag.
struct MysteryGiftCfgInfo {
    int index = 0;  // from 1, counted through all bags
    std::string name;
    std::string type;  // "general", or what its prizes are
    int value = 0;     // the grade of the generals
    int probability = 0;
    std::vector<GiftItemInfo> items;  // the prizes; for generals those who are never drawn
};

/// What is in the silk bags ("mysteryGiftLowCfg.xml"), and drawing from them. Bags count from 1. A prize without a code
/// is none: draw again.
class MysteryGiftCfgUtils : public XmlUtils {
public:
    MysteryGiftCfgUtils() { initConfigFile(); }
    static MysteryGiftCfgUtils* shareInstance();
    const std::vector<std::vector<MysteryGiftCfgInfo>>* getMystVec() const { return &mystVec_; }

    GiftItemInfo unpackGift(int kit) const;
    /// A general for certain, whether the player has him or not.
    GiftItemInfo unpackGeneralGift(int kit) const;
    /// Whether the player has the general, at that grade or a higher one.
    static bool hasThisGeneraly(int generalCode, int grade);
    /// The fragments given for a general, and the general that fragments were given for.
    static GiftItemInfo changeToSuipian(int generalCode, int grade);
    static GiftItemInfo changeToGen(int propCode, int count);

private:
    void initConfigFile();
    /// Empty for a bag that the table lacks.
    const std::vector<MysteryGiftCfgInfo>& rowsOf(int kit) const;

    std::vector<std::vector<MysteryGiftCfgInfo>> mystVec_;
};
