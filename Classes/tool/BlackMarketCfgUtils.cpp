/*
 * Loads the goods of the black market and keeps the six current offers in UserData. The table is
 * read once into a full list and into one list for each class. Saving and loading an offer both go
 * through `visit`, which pairs each stored field with its name, so the two can't fall out of step.
 * Whoever draws new offers passes them to saveSix; loadSix reads them back into vecSix_.
 */
#include "tool/BlackMarketCfgUtils.h"

#include <cstdlib>
#include <type_traits>

#include "base/Format.h"
#include "data/UserData.h"
#include "engine/base/Log.h"

namespace {

// Serves both as the number of classes and as the number of offers, since there is one offer from
// each class.
constexpr int kClasses = 6;

BLACK_MARKET readGood(XmlRow row) {
    // The values are the text of child elements, not attributes. Text that doesn't begin with a
    // number counts as 0.
    const auto number = [&](const char* name) { return std::atoi(row.child(name).text().c_str()); };
    const auto byte = [&](const char* name) { return static_cast<std::int8_t>(number(name)); };
    return {.no = number("No"),
            .position = number("Position"),
            .code = number("Code"),
            .name = row.child("Name").text(),
            .count = number("Count"),
            .silver = number("Silver"),
            .gold = number("Gold"),
            .rand = number("Rand"),
            .discount = byte("Discount"),
            .method = byte("Method"),
            .order = byte("Order")};
}

// The offer's index, 0 to 5, is part of the key, so the order of the six is kept too.
std::string keyOf(int offer) { return getFormatStrByZone(strFormat("blackProp_%d", offer)); }

/// Shows the visitor everything that is kept of an offer, with the names it is stored under.
template <class Offer, class Visitor>
void visit(Offer& offer, Visitor visitor) {
    // These names are the storage format: renaming one loses the value that devices already hold.
    // A new field added here is both saved and loaded.
    visitor("no", offer.no);
    visitor("name", offer.name);
    visitor("count", offer.count);
    visitor("siliver", offer.silver);  // spelled so on every device
    visitor("gold", offer.gold);
    visitor("rand", offer.rand);
    visitor("discount", offer.discount);
    visitor("method", offer.method);
    visitor("code", offer.code);
    visitor("order", offer.order);
    visitor("used", offer.used);
}

}  // namespace

BlackMarketCfgUtils* BlackMarketCfgUtils::shareInstance() { return shared<BlackMarketCfgUtils>(); }

void BlackMarketCfgUtils::initConfigFile() {
    if (XmlUtils::initConfigFile("blackProps.xml")) vecClassify_.resize(kClasses);
    for (XmlRow row : root()) {
        const BLACK_MARKET& good = vecAll_.emplace_back(readGood(row));
        const bool known = good.position >= 1 && good.position <= kClasses;
        // Positions count from 1 and the lists from 0, so position 6 goes to index 5. A position
        // out of range ends the reading; its row is already in vecAll_ but joins no class.
        if (!engine::expect(known, "BlackMarketCfgUtils::initConfigFile", "out of vecClassify_ range!")) break;
        vecClassify_[good.position - 1].push_back(good);
    }
    deleDocXml();
}

void BlackMarketCfgUtils::saveSix(const std::vector<BLACK_MARKET>* six) {
    // With any other number nothing is written, and the offers stored before stay as they were.
    if (!six || six->size() != kClasses) {
        engine::log("saveSix 中传入的vec_six的大小必须等于6");
        return;
    }
    for (int i = 0; i < kClasses; ++i) {
        const std::string key = keyOf(i);
        visit((*six)[i], [&](const char* name, const auto& value) {
            // The small fields are widened to int for storage and narrowed again in loadSix; the
            // name goes in as a string.
            if constexpr (std::is_integral_v<std::decay_t<decltype(value)>>) {
                UserData::shareUserData()->setUserData(key.c_str(), name, static_cast<int>(value));
            } else {
                UserData::shareUserData()->setUserData(key.c_str(), name, value.c_str());
            }
        });
    }
}

bool BlackMarketCfgUtils::loadSix() {
    vecSix_.clear();
    for (int i = 0; i < kClasses; ++i) {
        const std::string key = keyOf(i);
        // The field's present value is passed as the default, so an offer that was never stored
        // keeps -1 here and is told apart below.
        BLACK_MARKET offer{.no = -1};
        visit(offer, [&](const char* name, auto& value) {
            if constexpr (std::is_integral_v<std::decay_t<decltype(value)>>) {
                const int stored = UserData::shareUserData()->intUserData(key.c_str(), name, value);
                value = static_cast<std::decay_t<decltype(value)>>(stored);
            } else {
                value = UserData::shareUserData()->strUserData(key.c_str(), name, "");
            }
        });
        // Offers read before the gap stay in vecSix_: if the fourth is missing, it holds three.
        // The list counts as complete only after true.
        if (offer.name.empty() || offer.no == -1) return false;
        vecSix_.push_back(std::move(offer));
    }
    return true;
}
