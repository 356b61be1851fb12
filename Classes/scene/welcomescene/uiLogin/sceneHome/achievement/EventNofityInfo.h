#pragma once

#include <string>

#include "base/News.h"

/// Something that counts for an achievement has happened; its value is added to the progress.
struct EventNofityInfo {
    std::string key;  // the achievement's code
    int value = 1;
    bool add = true;  // false: the value is the new progress

    void post() const { engine::notify(news::kAchievement, *this); }
};

/// What a player does, with the codes of its daily task and of the achievement that counts it for life; 0 is none.
///     kDeedRob.post();
struct Deed {
    int daily;
    int lifetime;

    void post() const {
        for (const int code : {daily, lifetime}) {
            if (code != 0) EventNofityInfo{std::to_string(code)}.post();
        }
    }
};
inline constexpr Deed kDeedThrow{1001, 2002};  // the die
inline constexpr Deed kDeedWin{1002, 2001};    // a stage
inline constexpr Deed kDeedRob{1003, 2005};
inline constexpr Deed kDeedOccupy{1004, 2004};
inline constexpr Deed kDeedPayToll{1005, 2006};
inline constexpr Deed kDeedTrain{1006, 2003};
inline constexpr Deed kDeedSmuggle{1007, 2008};  // buy on the black market
inline constexpr Deed kDeedRefine{1008, 0};
inline constexpr Deed kDeedBuyOrders{1009, 0};
inline constexpr Deed kDeedBuyStamina{1010, 0};
inline constexpr Deed kDeedPourWine{1011, 2009};
inline constexpr Deed kDeedRide{1012, 2007};  // for the post house
