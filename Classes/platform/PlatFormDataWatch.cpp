/*
 * Passes the game's events on to the analytics SDK as C strings and keeps no state of its own.
 * Item calls first go through `itemId`, which keeps fragments apart from their generals, and
 * `onEvent` picks one of three forms by label and value. The other calls hand their arguments over
 * as they are.
 */
#include "platform/PlatFormDataWatch.h"

namespace {

/// Fragments have the names of their generals.
std::string itemId(const std::string& item, const std::string& type) { return type == "碎片" ? item + "_碎片" : item; }

}  // namespace

void PlatFormDataWatch::login(const std::string& roleName) { AnalyticsAccount::login(roleName.c_str()); }
void PlatFormDataWatch::logout() { AnalyticsAccount::logout(); }
void PlatFormDataWatch::setAccountType(_accountType type) { AnalyticsAccount::setAccountType(type); }
void PlatFormDataWatch::setLevel(int level) { AnalyticsAccount::setLevel(level); }
void PlatFormDataWatch::setGender(_gender gender) { AnalyticsAccount::setGender(gender); }
void PlatFormDataWatch::setAge(int age) { AnalyticsAccount::setAge(age); }
void PlatFormDataWatch::setGameServer(const std::string& zoneName) {
    AnalyticsAccount::setGameServer(zoneName.c_str());
}

void PlatFormDataWatch::buy(const std::string& item, const std::string& type, int count, std::int64_t price,
                            const std::string& currency) {
    // Item "A" of type "碎片" is reported as "A_碎片", with another type as plain "A". The temporary
    // id lives until the call returns, so its `c_str()` holds for that long.
    AnalyticsItem::buy(itemId(item, type).c_str(), type.c_str(), count, price, currency.c_str(), "");
}
void PlatFormDataWatch::get(const std::string& item, const std::string& type, int count, const std::string& reason) {
    AnalyticsItem::get(itemId(item, type).c_str(), type.c_str(), count, reason.c_str());
}
void PlatFormDataWatch::consume(const std::string& item, const std::string& type, int count,
                                const std::string& reason) {
    AnalyticsItem::consume(itemId(item, type).c_str(), type.c_str(), count, reason.c_str());
}

void PlatFormDataWatch::setCoinNum(std::int64_t balance, const std::string& coin) {
    AnalyticsCoin::setCoinNum(balance, coin.c_str());
}
// Amount and balance have the same type, so the compiler won't notice if a caller swaps them.
void PlatFormDataWatch::lost(const std::string& reason, const std::string& coin, std::int64_t amount,
                             std::int64_t balance) {
    AnalyticsCoin::lost(reason.c_str(), coin.c_str(), amount, balance);
}
void PlatFormDataWatch::gain(const std::string& reason, const std::string& coin, std::int64_t amount,
                             std::int64_t balance) {
    AnalyticsCoin::gain(reason.c_str(), coin.c_str(), amount, balance);
}

void PlatFormDataWatch::begin(int stage, const std::string& name) { AnalyticsLevels::begin(stage, name.c_str()); }
// The stage number goes only with `begin`; here and in `fail` the name alone tells which stage is
// meant.
void PlatFormDataWatch::complete(const std::string& name) { AnalyticsLevels::complete(name.c_str()); }
void PlatFormDataWatch::fail(const std::string& name, const std::string& reason) {
    AnalyticsLevels::fail(name.c_str(), reason.c_str());
}

void PlatFormDataWatch::onEvent(const std::string& event, const std::string& label, int value) {
    // Without a label the value is dropped. Label "a" with value 3 goes out as a map from "a" to
    // "3"; with 0 the bare label goes out, just as when no value was given.
    if (label.empty()) {
        AnalyticsEvent::onEvent(event.c_str());
    } else if (value != 0) {
        const std::map<std::string, std::string> values{{label, std::to_string(value)}};
        AnalyticsEvent::onEvent(event.c_str(), &values);
    } else {
        AnalyticsEvent::onEvent(event.c_str(), label.c_str());
    }
}
