#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "tool/tool_war/SealTypes.h"

/// The player's role. The data store owns the only one; screens and replies read and change it in place.
///
/// Who takes a cost, and when, stands in ARCHITECTURE.md. Times are seconds left; the game clock counts them down.
struct GameRoleModule {
    using Cells = std::array<int, 9>;           // of a formation
    static constexpr int kDayHandled = -86400;  // in a day's countdown whose end was dealt with

    std::int64_t role_id = -1;  // until a role is known
    std::string name;
    int mobility = 0;  // stamina; may exceed the cap, which only ends its growth
    int mobility_max = 0;
    int military_max = 0;
    int battle_exp = 0;        // won by the last dungeon fight
    std::int64_t max_exp = 0;  // that completes the level
    int level = 1;
    int prestige = 0;
    int activity = 0;
    int mobility_time = 30;  // to the next point
    int military_time = 30;
    int protect_time = 0;
    std::int8_t sex = 2;     // picks the portraits: 1 man, 2 woman
    std::int8_t figure = 1;  // the class: 1 merchant (estates earn 5% more), 4 soldier
    int spare_value = 0;
    std::int8_t estate_limit = 0;  // raises bought; they add to the level's `estateMax`
    std::int8_t street_id = 12;
    int tile_x = 1;
    int tile_y = 1;
    Cells attack_code{};  // generals, 0 for an empty cell
    Cells defence_code{};
    int guide_step = 0;      // below 1: the guide is needed
    int chapter_opened = 0;  // furthest stage of the first chapter entered, from 0
    std::int8_t direction = 1;
    std::int64_t rob_score = 0;
    std::int8_t free_jinnang_count = 0;  // free ordinary silk bags left today
    std::int8_t free_jinnang_ready = 0;
    int free_jinnang_time = 0;
    int second_jinnang_time = 0;      // to the next free advanced one
    int turntable_count = 0;          // above 0: the tavern's fifth reel is owned
    std::int8_t exchange_count = -1;  // silver exchanges left today; -1 not yet asked
    std::int8_t seven_day_flag = 1;   // today's gift is taken
    int seven_day = 0;                // gifts claimed
    int limit_reward_time = 14400;
    int black_market_time = 14400;
    int gift_level = 0;  // last level that the level-up window showed
    int reward_level = 0;
    int achievement_day_time = 14400;
    int tavern_grade = 0;  // the code of the general in the tavern
    int tavern_time = -1;
    int fuben_time = 14400;          // to the next dungeon day
    int day_time = 0;                // to the next gift day
    bool formation_loaded = false;   // both, and the seals; the login goes on without them
    bool attack_unanswered = false;  // the server hasn't answered the last save of that formation
    bool defence_unanswered = false;
    std::vector<MINT_MARK_DATA> mint_marks;
    int attack_use_mint_mark_type = mmet_tian;  // the layer in force, a MintMark_Embattle_Type
    Cells attack_tian{};                        // seals, a MintMarkType each
    Cells attack_di{};
    int defence_use_mint_mark_type = mmet_tian;
    Cells defence_tian{};
    Cells defence_di{};
    int exp = 0;
    int sliver = 0;    // silver
    int gold = 0;      // may go below 0
    int military = 0;  // orders; purchases may exceed the cap

    int getExp() const { return exp; }
    int getGold() const { return gold; }
    int getSliver() const { return sliver; }
    int getMilitary() const { return military; }
    bool equalExp(int value) const { return exp == value; }
    bool equalGold(int value) const { return gold == value; }
    bool equalSliver(int value) const { return sliver == value; }
    bool equalMilitary(int value) const { return military == value; }
    void setGold(int value) { gold = value; }
    void setSliver(int value) { sliver = value; }
    void setMilitary(int value) { military = value; }
    void addSliver(int amount);
    void addMilitary(int amount);
    void subExp(int amount);
    void subMilitary(int amount);
    void addGold(int amount);
    void subGold(int amount);
    /// Never leaves less than 0.
    void subSliver(int amount);
    /// Raises the level as well. Nothing happens at the highest level.
    void addExp(int amount);
    /// Spends stamina, which brings experience.
    void subMobility(int amount);
};
