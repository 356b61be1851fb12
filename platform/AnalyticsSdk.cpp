/*
 * Turns analytics calls into text and appends them to Analytics::calls; nothing leaves the
 * process. The functions of the structs only hand their own name and arguments, in order, to note,
 * which builds the text with callText and limits the length of the list. They share that one list,
 * so it shows the calls of the different structs in the order they came.
 */
#include "platform/AnalyticsSdk.h"

#include "platform/CallText.h"

std::vector<std::string> Analytics::calls;

namespace {

// The arguments go into an output stream inside callText, so each needs a << operator, and a C
// string must not be null.
template <class... Arguments>
void note(const char* call, const Arguments&... arguments) {
    constexpr std::size_t kMostKept = 2000;  // a long session makes tens of thousands
    auto& calls = Analytics::calls;
    // At 2000 entries the oldest 1000 go, so 1001 remain with the new one. Dropping half at once
    // means that the rest is moved to the front once in 1000 calls and not at each one.
    if (calls.size() >= kMostKept) calls.erase(calls.begin(), calls.begin() + kMostKept / 2);
    calls.push_back(callText(call, arguments...));
}

}  // namespace

void AnalyticsAccount::login(const char* accountId) { note("AnalyticsAccount::login", accountId); }
void AnalyticsAccount::logout() { note("AnalyticsAccount::logout"); }
// A scoped enum has no << of its own, so its number is recorded: Registered appears as 1.
void AnalyticsAccount::setAccountType(AccountType type) {
    note("AnalyticsAccount::setAccountType", static_cast<int>(type));
}
void AnalyticsAccount::setLevel(int level) { note("AnalyticsAccount::setLevel", level); }
void AnalyticsAccount::setGender(Gender gender) { note("AnalyticsAccount::setGender", static_cast<int>(gender)); }
void AnalyticsAccount::setAge(int age) { note("AnalyticsAccount::setAge", age); }
void AnalyticsAccount::setGameServer(const char* serverName) { note("AnalyticsAccount::setGameServer", serverName); }

void AnalyticsItem::buy(const char* itemId, const char* itemType, int count, std::int64_t price,
                        const char* currencyType, const char* consumePoint) {
    note("AnalyticsItem::buy", itemId, itemType, count, price, currencyType, consumePoint);
}
void AnalyticsItem::get(const char* itemId, const char* itemType, int count, const char* reason) {
    note("AnalyticsItem::get", itemId, itemType, count, reason);
}
void AnalyticsItem::consume(const char* itemId, const char* itemType, int count, const char* reason) {
    note("AnalyticsItem::consume", itemId, itemType, count, reason);
}

void AnalyticsCoin::setCoinNum(std::int64_t balance, const char* coinType) {
    note("AnalyticsCoin::setCoinNum", balance, coinType);
}
void AnalyticsCoin::lost(const char* reason, const char* coinType, std::int64_t amount, std::int64_t balance) {
    note("AnalyticsCoin::lost", reason, coinType, amount, balance);
}
void AnalyticsCoin::gain(const char* reason, const char* coinType, std::int64_t amount, std::int64_t balance) {
    note("AnalyticsCoin::gain", reason, coinType, amount, balance);
}

void AnalyticsLevels::begin(int stageId, const char* stageName) { note("AnalyticsLevels::begin", stageId, stageName); }
void AnalyticsLevels::complete(const char* stageName) { note("AnalyticsLevels::complete", stageName); }
void AnalyticsLevels::fail(const char* stageName, const char* reason) {
    note("AnalyticsLevels::fail", stageName, reason);
}

void AnalyticsEvent::onEvent(const char* eventId) { note("AnalyticsEvent::onEvent", eventId); }
void AnalyticsEvent::onEvent(const char* eventId, const char* label) {
    note("AnalyticsEvent::onEvent", eventId, label);
}
// The pointer must not be null. The map becomes a single argument in the order of its keys: b=2
// and a=1 give "a=1;b=2;". An empty map gives empty text, so the record still has two arguments.
void AnalyticsEvent::onEvent(const char* eventId, const std::map<std::string, std::string>* values) {
    std::string list;
    for (const auto& [key, value] : *values) list += key + "=" + value + ";";
    note("AnalyticsEvent::onEvent", eventId, list);
}
