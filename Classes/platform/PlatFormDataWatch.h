#pragma once

#include <cstdint>
#include <string>

#include "platform/AnalyticsSdk.h"

using _accountType = AccountType;
using _gender = Gender;

/// Tells the analytics service what the player does. The vendor's SDK starts by itself.
class PlatFormDataWatch {
public:
    static void onStart(const std::string& /*appKey*/, const std::string& /*channel*/) {}
    static void login(const std::string& roleName);
    static void logout();
    static void setAccountType(_accountType type);
    static void setLevel(int level);
    static void setGender(_gender gender);
    static void setAge(int age);
    static void setGameServer(const std::string& zoneName);

    // Items by the name the player sees and their type, "道具" or "武将" for instance.
    static void buy(const std::string& item, const std::string& type, int count, std::int64_t price,
                    const std::string& currency);
    static void get(const std::string& item, const std::string& type, int count, const std::string& reason);
    static void consume(const std::string& item, const std::string& type, int count, const std::string& reason);

    // Coins are "银币" and "金元宝".
    static void setCoinNum(std::int64_t balance, const std::string& coin);
    static void lost(const std::string& reason, const std::string& coin, std::int64_t amount, std::int64_t balance);
    static void gain(const std::string& reason, const std::string& coin, std::int64_t amount, std::int64_t balance);

    // Dungeon stages.
    static void begin(int stage, const std::string& name);
    static void complete(const std::string& name);
    static void fail(const std::string& name, const std::string& reason);

    /// A value needs a label.
    static void onEvent(const std::string& event, const std::string& label = {}, int value = 0);
};
