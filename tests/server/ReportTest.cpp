#include <gtest/gtest.h>

#include <set>

#include "game/BattleRecords.h"
#include "server/Battle.h"

using namespace loopback;

namespace {

const Rules& rules() {
    static const Rules rules;
    return rules;
}

std::string hex(const std::vector<std::uint8_t>& bytes, std::size_t from) {
    std::string text;
    for (std::size_t i = from; i < bytes.size(); ++i) {
        char two[3];
        std::snprintf(two, sizeof two, "%02x", bytes[i]);
        text += two;
    }
    return text;
}

/// Reads the report as the client does and looks at every step as its playback will. Gives what is wrong.
std::string unplayable(const Report& report) {
    if (!report.fault().empty()) return report.fault();
    const auto bytes = report.bytes(1);
    MemWR in(bytes.data(), static_cast<int>(bytes.size()));
    AttackRecord record;
    if (!record.read(in) || in.getUnreadLength() != 0) return "not read whole";
    std::set<int> field;
    for (const auto* side : {&record.attackers, &record.defenders})
        for (const auto& fighter : *side) field.insert(fighter.position);
    for (const auto& step : record.actions) {
        const bool strike = step.type == 1 || (step.type == 2 && !step.defenders.empty());
        bool fine = field.contains(step.position) && !step.settlements.empty() && (step.type != 3 || step.code > 0);
        for (const auto& target : step.defenders) fine = fine && field.contains(target.position);
        for (const auto& outcome : step.settlements) fine = fine && field.contains(outcome.position);
        if (!fine || (strike && step.defenders.empty())) return "step at second " + std::to_string(int(step.time));
    }
    return "";
}

}  // namespace

TEST(Report, HasTheBytesTheClientReads) {
    Report report;
    report.attackerName = "a";
    report.defenderName = "b";
    report.stars = 3;
    report.add(1, 3003, 1017, 5, 300);
    report.add(9 + 4, 5001, 6052, 1, 40);
    report.attack(2, 1, {{.cell = 13, .value = -50, .critical = true}});
    ASSERT_EQ(report.fault(), "");
    const auto bytes = report.bytes(7);
    ASSERT_EQ(bytes.size(), 72 + 1 + 1 + 57 + 57 + 1 + 8 + 13 + 13u);
    EXPECT_EQ(bytes[0], 7);
    EXPECT_EQ(bytes[8], 'a');
    EXPECT_EQ(bytes[40], 'b');
    EXPECT_EQ(bytes[72], 3);
    // One step: second 2, attack, the attackers' cell 1, no skill; target cell 4 of the defenders; he dies of 50.
    EXPECT_EQ(hex(bytes, 72 + 2 + 57 + 57),
              "01"
              "0201010100000000"
              "01"
              "040000000000000000000000"
              "01"
              "010001040000"
              "0000"
              "ceffffff");
}

TEST(Report, RefusesStepsTheClientCannotPlay) {
    const auto fault = [](auto&& step) {
        Report report;
        report.add(0, 3003, 1017, 1, 100);
        report.add(1, 3002, 1010, 1, 0);  // waits outside
        report.add(9, 5001, 6052, 1, 100);
        report.attack(1, 9, {{.cell = 0, .value = -10}});
        step(report);
        return report.fault();
    };
    EXPECT_EQ(fault([](Report& r) { r.attack(2, 0, {{.cell = 9, .value = -10}}); }), "");
    EXPECT_NE(fault([](Report& r) { r.attack(2, 5, {{.cell = 9}}); }), "") << "no actor";
    EXPECT_NE(fault([](Report& r) { r.attack(2, 0, {{.cell = 12}}); }), "") << "nobody there";
    EXPECT_NE(fault([](Report& r) { r.attack(2, 0, {}); }), "") << "nobody struck";
    EXPECT_NE(fault([](Report& r) { r.attack(2, 1, {{.cell = 9}}); }), "") << "still outside";
    EXPECT_NE(fault([](Report& r) { r.reinforce(2, 0, 50); }), "") << "in the field already";
    EXPECT_NE(fault([](Report& r) { r.effect(2, 0, 1039, {}); }), "") << "without an outcome";
    EXPECT_NE(fault([](Report& r) {
                  r.attack(2, 0, {{.cell = 9, .value = -200}});
                  r.attack(3, 9, {{.cell = 0}});
              }),
              "")
        << "fallen";
}

TEST(Battle, EveryStagedFighterIsInTheTables) {
    for (const Report& report : {tutorial(rules()), showcase(rules())}) {
        const auto bytes = report.bytes(1);
        MemWR in(bytes.data(), static_cast<int>(bytes.size()));
        AttackRecord record;
        ASSERT_TRUE(record.read(in));
        for (const auto* side : {&record.attackers, &record.defenders})
            for (const auto& fighter : *side) {
                EXPECT_TRUE(rules().general(fighter.code)) << fighter.code;
                EXPECT_TRUE(rules().skill(fighter.skillCode)) << fighter.code;
            }
    }
}

TEST(Battle, EveryFightCanBePlayed) {
    EXPECT_EQ(unplayable(tutorial(rules())), "");
    EXPECT_EQ(unplayable(showcase(rules())), "");
    std::mt19937 random(7);
    std::vector<int> codes;
    for (const auto& [code, general] : rules().generals()) codes.push_back(code);
    const auto side = [&](int level) {
        std::vector<LOAD_GENERALS::DOWN_DATA> generals(9);
        for (auto& general : generals) {
            if (random() % 2) continue;
            general.generalCode = codes[random() % codes.size()];
            general.level = level;
            general.hierarchy = int(random() % 4);
            general.promoteLevel = 1 + int(random() % std::size_t(level));
        }
        generals[4].generalCode = 3003;
        return sideOf(rules(), generals);
    };
    std::size_t longest = 0;
    int won = 0;
    for (int i = 0; i < 400; ++i) {
        const int level = 1 + i % 60;
        const Report report = fight(rules(), side(level), side(level), random);
        ASSERT_EQ(unplayable(report), "") << i;
        longest = std::max(longest, report.bytes(1).size());
        won += report.stars > 0;
    }
    EXPECT_LT(longest, 65536u);
    EXPECT_GT(won, 100);
    EXPECT_LT(won, 300);
}

TEST(Battle, EndsAsAsked) {
    std::mt19937 random(1);
    std::vector<LOAD_GENERALS::DOWN_DATA> weak(9);
    weak[0].generalCode = 3003;
    const auto& last = rules().data["stages"][53];
    EXPECT_GT(fight(rules(), sideOf(rules(), weak), sideOf(last), random, Outcome::kWin).stars, 0);
    const auto& first = rules().data["stages"][0];
    EXPECT_EQ(fight(rules(), sideOf(rules(), weak), sideOf(first), random, Outcome::kLose).stars, 0);
}
