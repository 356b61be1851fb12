/*
 * Plays many simulated fights straight against the rule tables, with no server, and holds the win
 * rates and average stars between fixed bounds. The helpers build a team for a stage and fought()
 * turns repeated fights into averages, seeding its random numbers from the stage code so that a
 * run can be repeated. The tests then compare those averages for the first chapter and for later
 * boss stages, while the last one checks passive skills on a side's computed values without
 * fighting.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "server/Battle.h"
#include "server/Book.h"

using namespace loopback;

namespace {

using Team = std::vector<LOAD_GENERALS::DOWN_DATA>;

const Rules& rules() {
    static const Rules rules;
    return rules;
}

// Stage 110112 gives 110112 / 10000 - 10 = 11 - 10 = 1, the first chapter.
int chapterOf(const Json::Value& stage) { return stage["code"].asInt() / 10000 - 10; }
bool hasBoss(const Json::Value& stage) { return stage["attackMax"].asInt() == 3; }

struct Record {
    double won = 0, stars = 0;  // in a fight, on average
};

// Calls team afresh for each fight with the generator that the fight uses next, so a random team
// changes from fight to fight.
Record fought(const Json::Value& stage, auto&& team) {
    const char* wanted = std::getenv("BALANCE_FIGHTS");  // for figures worth printing
    const int fights = wanted ? std::atoi(wanted) : 20;
    std::mt19937 random(stage["code"].asUInt());
    Record record;
    for (int i = 0; i < fights; ++i) {
        const int stars = fight(rules(), sideOf(rules(), team(random)), sideOf(stage), random).stars;
        record.won += (stars > 0) / double(fights);
        record.stars += stars / double(fights);
    }
    if (wanted) std::printf("stage %d: %.3f won, %.2f stars\n", stage["code"].asInt(), record.won, record.stars);
    return record;
}

/// Any generals of the enemies' level, as many as a lord may set out whose generals can be of that level.
Team anyTeam(const Json::Value& stage, std::mt19937& random) {
    const int level = stage["enemies"][0]["level"].asInt();
    const auto& lords = rules().data["roleLevels"];
    // The row is used unchecked below, so the table must hold one that reaches the level of the
    // enemies.
    const auto lord = std::find_if(lords.begin(), lords.end(),
                                   [&](const auto& row) { return row["generalsLevMax"].asInt() >= level; });
    std::vector<int> codes;
    for (const auto& [code, general] : rules().generals())
        if (code < 5000) codes.push_back(code);
    std::ranges::shuffle(codes, random);
    Team team((*lord)["lineupMax"].asUInt());
    for (std::size_t i = 0; i < team.size(); ++i) team[i].generalCode = codes[i], team[i].level = level;
    return team;
}

/// The highest grade of his level, all points spent, and the skill at half his level.
Team developed(Team team) {
    for (auto& general : team) {
        // The climb ends at the first grade that asks for more than his level, so the table must
        // have a row above the highest level in use.
        const auto& ranks = rules().data["ranks"];
        while (ranks[general.hierarchy + 1]["generalsLevel"].asInt() <= general.level) ++general.hierarchy;
        general.powerPoints = (general.level - 1) * rules().rank(general.hierarchy)->freePoints;
        general.promoteLevel = general.level / 2;
    }
    return team;
}

}  // namespace

TEST(Balance, TheFirstChapterIsSafeWithTheThreeGeneralsOfTheGuideAndItsEndCostsACarelessLordStars) {
    // He fights each stage once and does nothing else for his generals.
    Role role;
    role.base.level = 1;
    Book book(rules(), role, 0, 1);
    for (const auto& [cell, code] : {std::pair{2, 3002}, {4, 3003}, {8, 3005}}) {
        LOAD_GENERALS::DOWN_DATA general;
        general.generalCode = role.attack.codes[cell] = code;
        book.addGeneral(general);
    }
    double early = 0, late = 0;
    for (const auto& stage : rules().data["stages"]) {
        if (chapterOf(stage) != 1) break;
        // garrisonOf reads the role anew, so what he gained on earlier stages counts here.
        const auto [won, stars] = fought(stage, [&](auto&) { return garrisonOf(role); });
        EXPECT_GE(won, 0.95) << stage["code"];
        (stage["code"].asInt() > 110112 ? late : early) += stars;
        // Booked once per stage, however many fights were simulated, as he is meant to pass each
        // stage a single time.
        book.grantBattle({{AchievementReward::kGeneralExp, 0, 0, stage["gameroleExp"].asInt()}});
        book.addExp(stage["gameroleExp"].asInt());
    }
    // The divisors are the numbers of stages up to 110112 and after it, and must change with the
    // table.
    EXPECT_GT(early / 12, 2.9);
    EXPECT_LT(late / 6, 2.9);
}

TEST(Balance, LaterBossesFallOnlyToADevelopedTeam) {
    for (const auto& stage : rules().data["stages"]) {
        if (chapterOf(stage) == 1 || !hasBoss(stage)) continue;
        // Both calls start from the same seed, so their first teams are the same generals before
        // development.
        EXPECT_LE(fought(stage, [&](auto& random) { return anyTeam(stage, random); }).won, 0.3) << stage["code"];
        EXPECT_GE(fought(stage, [&](auto& random) { return developed(anyTeam(stage, random)); }).won, 0.8)
            << stage["code"];
    }
}

TEST(Balance, APassiveSkillRaisesWhatItSays) {
    const std::pair<int, double Fighter::*> skills[] = {
        {1, &Fighter::attack}, {2, &Fighter::defense}, {3, &Fighter::speed}, {4, &Fighter::crit}, {5, &Fighter::blood}};
    for (const auto& [number, raised] : skills) {
        Team team(2, {.generalCode = 3003, .level = 20});
        team[0].assistSkillCode = 4500 + number;
        // The last digit moves on by one and wraps: 1 gives 4102, 5 gives 4101, so it never equals
        // the number under test.
        team[1].assistSkillCode = 4101 + number % 5;  // raises something else
        const Side side = sideOf(rules(), team);
        // Both fighters are otherwise alike, so the quotient leaves just the effect: a value of
        // 0.1 would give 1.1.
        EXPECT_NEAR(side[0].*raised / side[1].*raised, 1 + rules().skill(4500 + number)->effects[0].value, 1e-6);
    }
}
