/*
 * Declares the reporting calls as static functions, grouped by subject into structs that hold no
 * data, so the game calls them without creating anything. What they are told ends up in one shared
 * list in Analytics, where it can be read back.
 */
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

/// The analytics vendor's SDK, as far as the game calls it. Here it sends nothing and remembers every report.
class Analytics {
public:
    /// Every report as "Class::name(arguments)", for tests.
    static std::vector<std::string> calls;
};

// The records show these as numbers, counted from 0 in this order (Male is 1, Female is 2), so a
// value put in the middle would change the recorded texts.
enum class AccountType { Anonymous, Registered };
enum class Gender { Unknown, Male, Female };

struct AnalyticsAccount {
    static void login(const char* accountId);
    static void logout();
    static void setAccountType(AccountType type);
    static void setLevel(int level);
    static void setGender(Gender gender);
    static void setAge(int age);
    static void setGameServer(const char* serverName);
};

struct AnalyticsItem {
    static void buy(const char* itemId, const char* itemType, int count, std::int64_t price, const char* currencyType,
                    const char* consumePoint);
    static void get(const char* itemId, const char* itemType, int count, const char* reason);
    static void consume(const char* itemId, const char* itemType, int count, const char* reason);
};

struct AnalyticsCoin {
    static void setCoinNum(std::int64_t balance, const char* coinType);
    static void lost(const char* reason, const char* coinType, std::int64_t amount, std::int64_t balance);
    static void gain(const char* reason, const char* coinType, std::int64_t amount, std::int64_t balance);
};

struct AnalyticsLevels {
    static void begin(int stageId, const char* stageName);
    static void complete(const char* stageName);
    static void fail(const char* stageName, const char* reason);
};

// The type of the second argument picks the overload: a text is a label, a pointer to a map is a
// set of values. A bare nullptr fits both and doesn't compile.
struct AnalyticsEvent {
    static void onEvent(const char* eventId);
    static void onEvent(const char* eventId, const char* label);
    static void onEvent(const char* eventId, const std::map<std::string, std::string>* values);
};
