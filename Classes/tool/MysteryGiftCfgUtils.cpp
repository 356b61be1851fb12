/*
 * Loads gift kits from XML and unpacks them into prizes. A roll picks a row by probability; an
 * ordinary row then yields one of its items, while a general's row yields a general it doesn't
 * list, or fragments if the player already has him. Two conversions share one table to turn
 * generals into fragments and back.
 */
#include "tool/MysteryGiftCfgUtils.h"

#include "base/GlobalFunction.h"
#include "game/GameService.h"
#include "tool/GeneralCfgUtils.h"

namespace {

constexpr const char* kGeneral = "general";

/// What a general of each grade is worth in fragments. Any other grade or count stands for the first line.
constexpr struct {
    int grade;
    int fragments;
} kFragments[] = {{0, 5}, {1, 12}, {2, 25}, {6, 50}};

/// One of them by chance; the last one never comes. Nothing from an empty list.
GiftItemInfo drawOne(const std::vector<GiftItemInfo>& candidates) {
    if (candidates.empty()) return {};
    return candidates[GlobalFunction::randomNumber(0, static_cast<int>(candidates.size()) - 1)];
}

/// The code of a general whom the row doesn't exclude; 0 when there is none.
int drawGeneral(const MysteryGiftCfgInfo& row) {
    // In a general's row the items are exclusions, the opposite of their role in other rows, where
    // they are the prizes.
    std::vector<GiftItemInfo> candidates;
    for (const auto& [code, general] : *GeneralCfgUtils::shareInstance()->getGeneralCfgInfo()) {
        if (!findRow(row.items, &GiftItemInfo::code, code)) candidates.push_back({.code = code});
    }
    return drawOne(candidates).code;
}

}  // namespace

MysteryGiftCfgUtils* MysteryGiftCfgUtils::shareInstance() { return shared<MysteryGiftCfgUtils>(); }

void MysteryGiftCfgUtils::initConfigFile() {
    // The index runs on through all kits, so a row's number is unique in the whole file and starts
    // at 1.
    int index = 0;
    readRows("mysteryGiftLowCfg.xml", [&](XmlRow kit) {
        auto& rows = mystVec_.emplace_back();
        for (XmlRow row : kit) {
            MysteryGiftCfgInfo& info = rows.emplace_back();
            info.index = ++index;
            info.name = row.text("name");
            info.type = row.text("type");
            info.value = row.number("value");
            info.probability = row.number("probability");
            for (XmlRow item : row) {
                info.items.push_back({.code = item.number("code"), .count = item.number("value")});
            }
        }
    });
}

const std::vector<MysteryGiftCfgInfo>& MysteryGiftCfgUtils::rowsOf(int kit) const {
    static const std::vector<MysteryGiftCfgInfo> none;
    // Kits count from 1. An unknown one gets an empty list, so the loops over it simply end
    // without a prize.
    return kit >= 1 && kit <= static_cast<int>(mystVec_.size()) ? mystVec_[kit - 1] : none;
}

GiftItemInfo MysteryGiftCfgUtils::unpackGift(int kit) const {
    int roll = GlobalFunction::randomNumber(1, 100);
    for (const MysteryGiftCfgInfo& row : rowsOf(kit)) {
        // Subtracting each probability in turn finds the row. With 30, 50 and 20, a roll of 45
        // leaves 15 after the first row and -35 after the second, which is chosen. If the sum
        // falls short of the roll, the gift is empty.
        roll -= row.probability;
        if (roll > 0) continue;
        if (row.type != kGeneral) {
            GiftItemInfo prize = drawOne(row.items);
            // Loaded items have just a code and a count, so the type has to come from the row.
            prize.type = row.type;
            return prize;
        }
        const int general = drawGeneral(row);
        // Grade 0 is asked for here, so a general of rank 0 or higher counts as owned and turns
        // into 5 fragments.
        if (hasThisGeneraly(general, 0)) return changeToSuipian(general, 0);
        return {.type = kGeneral, .code = general, .count = row.value};
    }
    return {};
}

GiftItemInfo MysteryGiftCfgUtils::unpackGeneralGift(int kit) const {
    // Kit 2 looks for a row of grade 6, other kits for grade 0. There is no roll: the first
    // matching row is used, and an owned general isn't turned into fragments.
    const int grade = kit == 2 ? 6 : 0;
    for (const MysteryGiftCfgInfo& row : rowsOf(kit)) {
        if (row.type == kGeneral && row.value == grade) {
            return {.type = kGeneral, .code = drawGeneral(row), .count = grade};
        }
    }
    return {};
}

bool MysteryGiftCfgUtils::hasThisGeneraly(int generalCode, int grade) {
    for (const GeneralModule* general : GameService::getInstance()->getGeneralsList()) {
        // Entries whose sortValue is 0 or less don't count as owned.
        if (general->sortValue > 0 && general->generalCode == generalCode && general->hierarchy >= grade) return true;
    }
    return false;
}

GiftItemInfo MysteryGiftCfgUtils::changeToSuipian(int generalCode, int grade) {
    // Starting from the first line gives an unlisted grade, such as 3, its 5 fragments.
    int fragments = kFragments[0].fragments;
    for (const auto& line : kFragments) {
        if (line.grade == grade) fragments = line.fragments;
    }
    return {.type = "prop", .code = generalCode * 10, .count = fragments, .converted = true};
}

GiftItemInfo MysteryGiftCfgUtils::changeToGen(int propCode, int count) {
    int grade = kFragments[0].grade;
    for (const auto& line : kFragments) {
        if (line.fragments == count) grade = line.grade;
    }
    // Undoes changeToSuipian for the listed grades: code 10230 with 25 fragments becomes general
    // 1023 of grade 2. The grade travels in count.
    return {.type = kGeneral, .code = propCode / 10, .count = grade, .converted = true};
}
