/*
 * Feeds hand-written battle reports to the game service and checks what comes of them: the list of
 * actions, the silver, rewards, stages and buffs that the role holds afterwards, and the copy kept
 * on the device. The reports are hex strings put together by report() and fighter(); reply() turns
 * them into a message for one of the service's parsers, and the tests read the resulting record
 * back as short text. Service, role and tables live outside the fixture, so its constructor has to
 * bring them to a known state first.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "support/Replies.h"
#include "support/Session.h"
#include "support/Table.h"
#include "tool/ChaptersInfoUtils.h"

namespace {

constexpr int kStage = 110101;

// The letter a, filled up with zeros to 16 bytes, as a name has a fixed width in the report.
const std::string kName = "61" + zeros(15);
/// A fighter of 300 blood with skill 1017 at level 5.
std::string fighter(const std::string& code, const std::string& cell) {
    // Numbers stand with their lowest byte first: 2c010000 is 0x12c, so 300, and f9030000 is
    // 0x3f9, so 1017. The code has the same form, so bb0b0000 is general 3003.
    return code + cell + zeros(3 + 16) + "2c010000" + zeros(16) + "f9030000" + zeros(4) + "05000000";
}
// The callers write the counts in front of rewards, fighters and actions themselves, one byte
// each. A count that doesn't fit its list shifts everything read after it.
std::string report(const std::string& stars, const std::string& rewards, const std::string& fighters,
                   const std::string& actions) {
    return "0700000000000000" + kName + "ffffffff" + zeros(12) + kName + zeros(16) + stars + rewards + fighters +
           actions;
}
// One reward: count 1, type 5 for silver, no code, and 0x64, so 100 pieces.
const std::string kSilver100 = "01 05 00 0000 00000000 64000000";
const std::string kTwoFighters = "01" + fighter("bb0b0000", "03") + "01" + fighter("89130000", "04");
/// At second 0 the attackers' cell 3 hits the defenders' cell 4, at second 3 he strikes back.
const std::string kTwoStrikes =
    "02"
    "00 01 03 01 00000000 01 04 00 00 00 00000000 00000000 01 00 00 01 04 00 00 0000 ceffffff"
    "03 02 04 00 f9030000 01 03 00 01 00 00000000 00000000 00";
const std::string kWon = report("02", kSilver100, kTwoFighters, kTwoStrikes);
const std::string kNoActions = "00 00 00 00";

AttackRecord record() {
    AttackRecord record;
    game()->getAttackRecord(record);
    return record;
}
FullMessage reply(const std::string& hex) { return {.status = 1000, .body = bytes(hex)}; }

/// Each action as "second:type@actor>target", actors in the cells of the battlefield.
std::string actions() {
    // For kWon the first action reads "0:1@3>13=13 -50": the defenders' cells follow the nine of
    // the attackers, so their cell 4 is 13, and the blood there changes by -50.
    std::string text;
    for (const auto& action : record().actions) {
        text += show(action.time) + ":" + show(action.type) + "@" + show(action.position);
        for (const auto& target : action.defenders) text += ">" + show(target.position);
        for (const auto& outcome : action.settlements) text += "=" + show(outcome.position, outcome.value);
        text += " ";
    }
    return text;
}

std::string stageStars() {
    std::string text;
    for (const auto* stage : game()->getBarrialList()) {
        text += show(stage->code, stage->stars, stage->attackCount) + ";";
    }
    return text;
}

/// The packed tables, and a role with silver 500 and general 3003.
struct BattleTest : testing::Test {
    // General 3003 is both owned and placed in cell 3 of the attack formation. RewardsReachTheRole
    // needs both, since experience goes to those who fought.
    BattleTest() {
        DataService::reset();
        DataService::getInstance()->initGeneralInfoList();
        role()->level = 20;
        role()->sliver = 500;
        game()->addGeneral({.generalCode = 3003});
        role()->attack_code[3] = 3003;
    }
    Stage stage;
};

}  // namespace

// The results show status, silver and number of stages. The won report lifts silver from 500 to
// 600 for 3202 and 3201, and 3201 adds the stage as well; for 3404 and 3203 the same report books
// nothing.
TEST(Replies, Battle) {
    const auto parse = [](auto take) {
        // The battle scene leaves without a look at the report when the server refused.
        return [take](const FullMessage& reply) {
            if (reply.status == 1000) take(reply);
            return show(reply.status);
        };
    };
    const auto booked = [] { return show(role()->sliver, game()->getBarrialList().size()); };
    checkReplies([] { role()->sliver = 500; },
                 {{3202, kWon, parse([](auto& reply) { game()->revPlayerFighting(reply); }), booked, "1000 600 0",
                   "1009 500 0", "1000 500 0"},
                  {3201, kWon, parse([](auto& reply) { game()->revBarrialFighting(kStage, reply); }), booked,
                   "1000 600 1", "1009 500 0", "1000 500 0"},
                  {3404, kWon, parse([](auto& reply) { game()->recvLearnFromFriend(reply); }), booked, "1000 500 0",
                   "1009 500 0", "1000 500 0"},
                  {3203, kWon, parse([](auto& reply) { game()->recvProtectFighting(reply); }), booked, "1000 500 0",
                   "1009 500 0", "1000 500 0"}});
}

// Cuts the report at each length from 0 to one byte short of the whole. The whole one is read
// first in each round, so that actions left over from it would show. analysAttackRecord() only
// reads and doesn't book, so the silver has to be 500 after both calls.
TEST_F(BattleTest, ReportThatEndsEarlyOrIsMissingBooksNothing) {
    const auto whole = bytes(kWon);
    for (std::size_t length = 0; length < whole.size(); ++length) {
        game()->analysAttackRecord(whole);
        ASSERT_EQ(actions(), "0:1@3>13=13 -50 1:9@0 2:9@0 3:2@13>3 ");
        game()->revPlayerFighting({.status = 1000, .body = {whole.begin(), whole.begin() + std::ptrdiff_t(length)}});
        ASSERT_EQ(actions(), "") << length;
        ASSERT_EQ(role()->sliver, 500) << length;
    }
}

// A side has the cells 0 to 8. Of three attackers and two defenders only those in cell 8 stay, and
// the defender's becomes 8 + 9 = 17. The actor's cell ff is read as -1 and isn't moved by nine.
TEST_F(BattleTest, CellsThatDontExist) {
    game()->recvProtectFighting(
        reply(report("01", "00",
                     "03" + fighter("bb0b0000", "08") + fighter("bb0b0000", "09") + fighter("bb0b0000", "ff") + "02" +
                         fighter("89130000", "08") + fighter("89130000", "09"),
                     "01 01 03 ff 00 01000000 00 00")));
    ASSERT_EQ(record().attackers.size(), 1u);
    ASSERT_EQ(record().defenders.size(), 1u);
    EXPECT_EQ(record().defenders[0].position, 17);
    EXPECT_EQ(record().defenders[0].blood, 300);
    EXPECT_EQ(record().defenders[0].skillCode, 1017);
    EXPECT_EQ(record().defenders[0].level, 5);
    EXPECT_EQ(actions(), "1:3@-1 ");
}

// A tick of type 9 fills each second that lies empty between two actions: 0 and 3 get ticks at 1
// and 2, while neighbouring or equal seconds get none. The second is signed, so ff is -1 and the
// ticks before 2 are at 0 and 1.
TEST_F(BattleTest, ClockTicksInQuietSeconds) {
    const auto strike = [](const char* second) { return std::string(second) + "01 00 01 00000000 00 00"; };
    const struct {
        std::string actions, times;
    } cases[] = {
        {"02" + strike("00") + strike("01"), "0 1 "},
        {"03" + strike("00") + strike("03") + strike("03"), "0 1* 2* 3 3 "},
        {"02" + strike("ff") + strike("02"), "-1 0* 1* 2 "},
    };
    for (const auto& [list, times] : cases) {
        game()->recvProtectFighting(reply(report("01", "00", "0000", list)));
        std::string heard;
        for (const auto& action : record().actions) heard += show(action.time) + (action.type == 9 ? "* " : " ");
        EXPECT_EQ(heard, times);
    }
}

// The two items of prop 9001 add up to 2 + 1 = 3. The count ceffffff is -50, which takes prestige
// from 30 down to 0 and not to -20.
TEST_F(BattleTest, RewardsReachTheRole) {
    role()->prestige = 30;
    role()->gold = 7;
    game()->addGeneral({.generalCode = 3002});
    const auto item = [](const char* type, const char* code, const char* count) {
        return std::string(type) + "000000" + code + count;
    };
    game()->revPlayerFighting(
        reply(report("03",
                     "08" + item("01", "bd0b0000", "01000000") + item("02", "29230000", "02000000") +
                         item("02", "29230000", "01000000") + item("04", "00000000", "0a000000") +
                         item("06", "00000000", "05000000") + item("07", "00000000", "ceffffff") +
                         item("08", "00000000", "05000000") + item("03", "00000000", "05000000"),
                     "0000", "00")));
    EXPECT_GT(game()->getGeneral(3005)->sortValue, 0) << "won now, so his card shows him";
    EXPECT_EQ(game()->getPropCnt(9001), 3);
    EXPECT_EQ(game()->getGeneral(3003)->exp, 10);
    EXPECT_EQ(game()->getGeneral(3002)->exp, 0) << "he didn't fight";
    EXPECT_EQ(show(role()->gold, role()->prestige, role()->mobility, role()->exp), "12 0 0 0");
}

// A fight uses up buffs of kind 1, even when it is lost: 4001 had one use and 4031 two, 4011 with
// none goes too, and 2101 of kind 9 stays. The two stars of kWon don't replace the three already
// held. Stage 110102 is new to the list, so it enters with its section's attackMax.
TEST_F(BattleTest, DungeonFightUsesBuffsAndKeepsTheBestStars) {
    for (const auto& [code, uses, kind] : {std::tuple{4001, 1, 1}, {4011, 0, 1}, {4031, 2, 1}, {2101, 1, 9}}) {
        game()->addBuff({code, static_cast<std::int8_t>(uses), static_cast<std::int8_t>(kind)});
    }
    DataService::getInstance()->addBarrial({.code = kStage, .stars = 3, .attackCount = 1});
    game()->revBarrialFighting(kStage, reply(kWon));
    game()->revBarrialFighting(kStage + 1, reply(report("00", "00", "0000", "00")));
    const int daily = ChaptersInfoUtils::shareInstance()->getSectionInfo(kStage + 1)->attackMax;
    EXPECT_EQ(stageStars(), "110101 3 1;110102 0 " + show(daily) + ";");
    ASSERT_EQ(game()->getBuffList().size(), 1u);
    EXPECT_EQ(game()->getBuffList()[0]->code, 2101);
}

TEST_F(BattleTest, TutorialBattleHasItsTalk) {
    game()->readLocalFightingRecord(110100);
    const auto isTalk = [](const auto& action) { return action.type == 8 && !action.speaker.empty(); };
    // record() returns a temporary, so the iterators below need a copy that outlives the call.
    const auto all = record().actions;
    const auto talk = std::find_if(all.begin(), all.end(), isTalk);
    ASSERT_NE(talk, all.end());
    EXPECT_NE(talk->line, "");
    EXPECT_TRUE(std::is_sorted(all.begin(), all.end(), ICmpAtkRecord));
    EXPECT_FALSE(record().attackers.empty());

    game()->readLocalFightingRecord(5);
    EXPECT_TRUE(record().actions.empty()) << "an unknown battle leaves nothing of the last one";
    EXPECT_TRUE(record().attackers.empty());
}

// Without a report the first call must write nothing. Later the empty report wipes the record in
// memory but not the stored one, which code 0 brings back.
TEST_F(BattleTest, LastReportStaysOnTheDevice) {
    game()->RecordErrorWarFile();
    EXPECT_TRUE(std::filesystem::is_empty(stage.folder()));
    game()->revPlayerFighting(reply(kWon));
    const std::string played = actions();
    game()->analysAttackRecord({});
    game()->readLocalFightingRecord(0);
    EXPECT_EQ(actions(), played);
    game()->RecordErrorWarFile();
    int copies = 0;
    for (const auto& file : std::filesystem::directory_iterator(stage.folder())) {
        const std::string name = file.path().filename();
        // A copy counts only if it has the right name and is as long as the reply's body, so other
        // files in the folder don't matter.
        copies += name.starts_with("error_war_") && name.ends_with(".data") && file.file_size() == bytes(kWon).size();
    }
    EXPECT_EQ(copies, 1);
}
