/*
 * Checks battle reports in two ways: the exact bytes of a small one, and whether the steps of
 * larger ones can be played back. Report::fault refuses impossible steps from within; unplayable
 * adds a view from outside by reading the bytes into an AttackRecord and checking its positions.
 * The Battle tests use these on staged and random fights, and look for single skills and forced
 * outcomes besides. They share one Rules object, and their random numbers come from fixed seeds.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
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

AttackRecord recordOf(const Report& report) {
    const auto bytes = report.bytes(1);
    MemWR in(bytes.data(), static_cast<int>(bytes.size()));
    AttackRecord record;
    // Nothing may be left unread: spare bytes would mean that writer and reader disagree about the
    // layout.
    EXPECT_TRUE(record.read(in) && in.getUnreadLength() == 0);
    return record;
}

/// Reads the report as the client does and looks at every step as its playback will. Gives what is wrong.
std::string unplayable(const Report& report) {
    // The report's own verdict comes first, as it follows who has fallen, which the set of cells
    // below does not.
    if (!report.fault().empty()) return report.fault();
    const AttackRecord record = recordOf(report);
    std::set<int> field;
    for (const auto* side : {&record.attackers, &record.defenders})
        for (const auto& fighter : *side) field.insert(fighter.position);
    for (const auto& step : record.actions) {
        // A type 1 step needs a target; type 2 may go without one, and type 3 must name a code
        // above 0. Every step needs an actor in the field and an outcome.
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
    // Defenders' cells start at 9, so 9 + 4 is cell 13, and its 40 life is less than the 50 taken
    // below.
    report.add(9 + 4, 5001, 6052, 1, 40);
    // Cell 13 goes out as 04, counted within its own side, and -50 as ce ff ff ff, the low byte
    // first.
    report.attack(2, 1, {{.cell = 13, .value = -50, .critical = true}});
    ASSERT_EQ(report.fault(), "");
    const auto bytes = report.bytes(7);
    // The id takes 8 bytes and the names 32 each, which makes the 72 in front. The sum is 223, and
    // the 35 bytes from offset 188 on are those compared in hex below.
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
    // The same fight with a sound step gives no fault, so each refusal below is due to its own
    // step and not to the setup.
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

TEST(Battle, StagedReportsCanBePlayedAndTheirFightersAreInTheTables) {
    for (const auto staged : {tutorial, showcase, generalsOnParade, skillsOnParade}) {
        const Report report = staged(rules());
        EXPECT_EQ(unplayable(report), "") << report.attackerName;
        const AttackRecord record = recordOf(report);
        for (const auto* side : {&record.attackers, &record.defenders})
            for (const auto& fighter : *side) {
                ASSERT_TRUE(rules().general(fighter.code)) << fighter.code;
                EXPECT_EQ(rules().general(fighter.code)->skill, fighter.skillCode) << fighter.code;
            }
    }
}

TEST(Battle, APlayerGetsToSeeWhatHisGeneralsCanDo) {
    using Step = RECORD::ActionRecord;
    const auto changes = [](const Step& step, int buff) {
        return std::ranges::any_of(step.settlements, [&](auto& outcome) { return outcome.kind == buff; });
    };
    // A negative change stands for the same buff ending. The returned function copies what it
    // needs, since it is kept in the table after this call is over.
    const auto buff = [&](int change) { return [=](const Step& step, const Step&) { return changes(step, change); }; };
    const struct {
        const char* what;
        int general;
        std::function<bool(const Step& step, const Step& before)> shows;
    } cases[] = {
        {"a heal is aimed at friends", 3004,
         [](auto& s, auto&) {
             return s.type == 2 && s.code == 1037 && s.defenders.at(0).position < 9 && s.settlements[0].value > 0;
         }},
        {"the scourged one leaps", 4004,
         [&](auto& s, auto&) { return s.code == 1020 && s.type == 2 && changes(s, -kScourge); }},
        {"the stance ends", 1005, buff(-kStance)},
        {"the attack formation ends", 3005, buff(-kAttackFormation)},
        {"the defence formation ends", 3005, buff(-kDefenseFormation)},
        {"fury comes with a wound", 2004, [&](auto& s, auto&) { return changes(s, kFury) && s.position >= 9; }},
        {"the charmed one shows his heart", 1002, [](auto& s, auto&) { return s.type == 1 && s.code == 1018; }},
        {"the startled one stands", 3011, [](auto& s, auto&) { return s.type == 3 && s.code == 1018; }},
        {"the borrowed skill follows", 2001,
         [](auto& s, auto& before) { return before.code == 1005 && s.position == before.position && s.code == 1017; }},
    };
    std::mt19937 random(3);
    for (const auto& [what, general, shows] : cases) {
        std::vector<LOAD_GENERALS::DOWN_DATA> own(9), enemy(9);
        own[1].generalCode = general;
        own[4].generalCode = enemy[1].generalCode = enemy[4].generalCode = 3003;
        int fights = 0;
        for (int i = 0; i < 100; ++i) {
            const auto steps = recordOf(fight(rules(), sideOf(rules(), own), sideOf(rules(), enemy), random)).actions;
            // adjacent_find hands over neighbours in order, so a is the earlier step and b the one
            // judged. Each fight counts once, however often the thing is shown.
            fights += std::ranges::adjacent_find(steps, [&](auto& a, auto& b) { return shows(b, a); }) != steps.end();
        }
        EXPECT_GE(fights, 4) << what;
    }
}

TEST(Battle, EveryFightCanBePlayed) {
    std::mt19937 random(7);
    std::vector<int> codes;
    for (const auto& [code, general] : rules().generals()) codes.push_back(code);
    const auto side = [&](int level) {
        std::vector<LOAD_GENERALS::DOWN_DATA> generals(9);
        for (auto& general : generals) {
            // About half of the cells stay empty, but cell 4 is always filled below, so no side is
            // without a fighter.
            if (random() % 2) continue;
            general.generalCode = codes[random() % codes.size()];
            general.level = level;
            general.hierarchy = int(random() % 4);
            // The result runs from 1 up to level, which must not be 0: at level 5 the remainders 0
            // to 4 give 1 to 5.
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
    // Both sides are drawn alike, so a count far from half of the 400 would point to an advantage
    // of one side.
    EXPECT_GT(won, 100);
    EXPECT_LT(won, 300);
}

TEST(Battle, EndsAsAsked) {
    std::mt19937 random(1);
    std::vector<LOAD_GENERALS::DOWN_DATA> weak(9);
    weak[0].generalCode = 3003;
    // Each pairing runs against the outcome asked for: a lone general must beat the stage at index
    // 53 and lose to the one at index 0.
    const auto& last = rules().data["stages"][53];
    EXPECT_GT(fight(rules(), sideOf(rules(), weak), sideOf(last), random, Outcome::kWin).stars, 0);
    const auto& first = rules().data["stages"][0];
    EXPECT_EQ(fight(rules(), sideOf(rules(), weak), sideOf(first), random, Outcome::kLose).stars, 0);
}
