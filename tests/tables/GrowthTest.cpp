/*
 * Checks the readers of the game's XML tables in two rounds. The first round gives Tables short
 * XML texts under the file names the readers ask for, then reads them back to pin down edge cases
 * such as repeated codes, absent attributes and positions outside a table. The second round
 * creates Tables without any texts and goes through the shared reader instances, checking that the
 * game's own tables are complete and that codes used in one table exist in the others. Each test
 * creates Tables before it uses a reader, and wasLogged on the same object tells which messages
 * were logged meanwhile.
 */
#include <gtest/gtest.h>

#include "support/Table.h"
#include "tool/AllGeneralCfgUtils.h"
#include "tool/BuffCfgUtils.h"
#include "tool/BuyEstateCfgUtils.h"
#include "tool/CHouseInfoUtils.h"
#include "tool/CodeMapCfgUtils.h"
#include "tool/DecomposesGeneralCardCfgUtils.h"
#include "tool/GameRoleCfgUtils.h"
#include "tool/GeneralCardCfgUtils.h"
#include "tool/GeneralCfgUtils.h"
#include "tool/GeneralsSkillUtils.h"
#include "tool/GeneralsTrainUtils.h"
#include "tool/HierarchyCfgUtils.h"
#include "tool/InitGeneralsCfgUtils.h"
#include "tool/LevelUpData.h"
#include "tool/MouthCfgUtils.h"
#include "tool/NewGuideCfgUtils.h"
#include "tool/SevenGifts.h"
#include "tool/SignInCfgUtils.h"
#include "tool/SilverChangeUtils.h"
#include "tool/StreetNOInfoUtils.h"
#include "tool/SystemCfgUtils.h"
#include "tool/UnLockCfgUtils.h"
#include "tool/VipCfgUtils.h"

TEST(XmlUtils, ReadsWhatIsThereAndTakesTheRestAsEmpty) {
    Tables tables{{"t.xml",
                   "<t><!-- rows may have any name --><a n=' -12abc' h='0x10' f='2.5' t='true' T='TRUE' z='0' e='&lt;'>"
                   "text</a><!-- --><b/></t>"}};
    XmlUtils reader;
    ASSERT_TRUE(reader.initConfigFile("t.xml"));
    // child() passes over the comment that stands before the first element, so this row is the a
    // element.
    const XmlRow row = reader.root().child();
    // Numbers are read from the front up to the first character that doesn't fit: ' -12abc' gives
    // -12, '0x10' stops at the x and gives 0, and '2.5' read as a whole number gives 2.
    EXPECT_EQ(row.number("n"), -12);
    EXPECT_EQ(row.number("h"), 0);
    EXPECT_EQ(row.number("f"), 2);
    EXPECT_EQ(row.decimal("f"), 2.5f);
    EXPECT_TRUE(row.flag("t"));
    // A flag isn't limited to the word true: a nonzero number such as 2.5 also counts as set. The
    // word itself is matched by case, so TRUE is false.
    EXPECT_TRUE(row.flag("f"));
    EXPECT_FALSE(row.flag("T"));
    EXPECT_FALSE(row.flag("z"));
    EXPECT_EQ(row.text("e"), "<");
    EXPECT_EQ(row.text(), "text");
    EXPECT_EQ(row.next().name(), "b");

    // The b element is the last one, so the step after it yields an empty row. Such a row can
    // still be asked for children, text and numbers, and answers with empty rows, empty strings
    // and zeros, which spares callers a check at each step.
    const XmlRow none = row.next().next();
    EXPECT_FALSE(none);
    EXPECT_EQ(none.child("x").next().text("y") + none.text() + row.text("missing"), "");
    EXPECT_EQ(none.number("n") + row.number("missing"), 0);

    // A failed load leaves the reader without a root instead of keeping the old table. The rows
    // taken above belong to the freed table, so they must not be read from here on.
    EXPECT_FALSE(reader.initConfigFile("nowhere.xml"));  // frees the first table
    EXPECT_TRUE(tables.wasLogged("Error: not found file:nowhere.xml"));
    EXPECT_FALSE(reader.root());
}

TEST(XmlUtils, RewardsAndClockTimes) {
    Tables tables{{"t.xml", "<t><a rewardType='5' rewardCode='7' rewardCnt='9'/><b rewardType='2'/></t>"}};
    XmlUtils reader;
    reader.initConfigFile("t.xml");
    // The list starts with one entry to show that initRewardData appends: two reward rows make
    // three entries, and the first row of the table lands at index 1.
    std::vector<AchievementReward::VecData> items(1);
    XmlUtils::initRewardData(reader.root(), &items);
    ASSERT_EQ(items.size(), 3u);
    EXPECT_EQ(items[1], (AchievementReward::VecData{.type = 5, .code = 7, .count = 9}));
    // The second reward has no rewardCnt, and a missing attribute becomes 0.
    EXPECT_EQ(items[2].count, 0);
    EXPECT_EQ(XmlUtils::parseHour("08:30"), 8);
    // parseSeconds returns the part behind the colon, so 08:30 gives 30. Without a colon,
    // parseHour takes the whole text, as with 10 below.
    EXPECT_EQ(XmlUtils::parseSeconds("08:30"), 30);
    EXPECT_EQ(XmlUtils::parseHour("10"), 10);
}

// The readers settle repeated codes differently: GeneralCfgUtils keeps the first row,
// AllGeneralCfgUtils and the code map keep the last. Swapping one rule for the other would change
// which data a repeated code gets.
TEST(GeneralTables, WhichRowOfACodeWins) {
    Tables tables{
        {"general.xml", "<t><r code='1' name='first' type='2'/><r code='1' name='second'/><r code='2' type='3'/></t>"},
        {"allGenerals.xml", "<t><r code='1' name='first'/><r code='1' name='second'/></t>"},
        {"codeMap.xml",
         "<Workbook><Worksheet Name='武将编码'><Table><Row/><Row><Cell><Data>5</Data></Cell></Row></Table></Worksheet>"
         "<Worksheet Name='武将编码'><Table>"
         "<Row><Cell><Data>9</Data></Cell><Cell><Data>heading</Data></Cell></Row>"
         "<Row><Cell><Data>1x</Data></Cell><Cell><Data>old</Data></Cell><Cell><Data>旧</Data></Cell></Row>"
         "<Row><Cell><Data>1</Data></Cell><Cell><Data>new</Data></Cell><Cell><Data>新</Data></Cell></Row>"
         "<Row><Cell><Data>2</Data></Cell></Row></Table></Worksheet>"
         "<Worksheet Name='other'><Table><Row/><Row><Cell><Data>7</Data></Cell></Row></Table></Worksheet></Workbook>"}};
    GeneralCfgUtils generals;
    EXPECT_EQ(generals.getGeneralBaseByCode(1)->name, "first");
    // typeName is derived from the type number, 2 and 3 here, since the table holds no such word.
    // The second row with code 1 has no type, so this also shows that it leaves the first row
    // untouched.
    EXPECT_EQ(generals.getGeneralBaseByCode(1)->typeName, "智力");
    EXPECT_EQ(generals.getGeneralBaseByCode(2)->typeName, "力量");
    EXPECT_EQ(generals.getGeneralBaseByCode(3), nullptr);

    AllGeneralCfgUtils all;
    EXPECT_EQ(all.getGeneralCfgByCode(1)->name, "second");
    // An unknown code yields an entry with an empty name here, while GeneralCfgUtils above returns
    // null. Callers of this reader can't detect a missing general by testing the pointer.
    EXPECT_EQ(all.getGeneralCfgByCode(3)->name, "");

    CodeMapCfgUtils codes;
    const auto& map = codes.getCodeMapInfo()->generalCodes;
    // Only codes 1 and 2 remain. Of two sheets with the same name the later one counts, so 5 is
    // gone; the first row of a sheet is taken as its heading, so 9 is skipped; and 7 stands in a
    // sheet with another name.
    ASSERT_EQ(map.size(), 2u);
    // The cell '1x' is read as code 1, so the row after it has the same code and replaces both of
    // its texts.
    EXPECT_EQ(map.at(1).resCode, "new");
    EXPECT_EQ(map.at(1).nameCode, "新");
    // A row with too few cells is kept, with empty text for the cells it lacks.
    EXPECT_EQ(map.at(2).resCode, "");
}

// Skills of type 3 have their names cut to two characters, counted as characters and not as bytes:
// 'a火球术' becomes 'a火'. The level word follows from the code, with 4101 at the lowest and 4599 at
// the highest level tested, while 4050 and 4600 lie just outside the range and get none. Code 4201
// lies inside it but has type 1, so it keeps its full name and gets no level word.
TEST(SkillTable, AssistSkillsHaveShortNamesAndALevelWord) {
    Tables tables{{"skill.xml",
                   "<t><r skillCode='4101' skillType='3' skillName='铁壁之术'/>"
                   "<r skillCode='4599' skillType='3' skillName='a火球术'/>"
                   "<r skillCode='4050' skillType='3' skillName='火'/><r skillCode='4600' skillType='3'/>"
                   "<r skillCode='4201' skillType='1' skillName='青龙偃月'>"
                   "<e code='skill_trigger_pro' valFixed='0.3'/><e code='attack' valPer='20' valPerAdd='2.5'/>"
                   "<e code='skill_trigger_pro' valFixed='0.5' valFixedAdd='0.1'/></r></t>"}};
    GeneralsSkillUtils skills;
    const struct {
        int code;
        const char* name;
        const char* level;
    } cases[] = {
        {4101, "铁壁", "初级"}, {4599, "a火", "宗师"}, {4050, "火", ""}, {4600, "", ""}, {4201, "青龙偃月", ""}};
    for (const auto& expected : cases) {
        const SkillCfgInfo* skill = skills.getGeneralsSkillInfo(expected.code);
        ASSERT_TRUE(skill) << expected.code;
        EXPECT_EQ(skill->skillName, expected.name);
        EXPECT_EQ(skill->levelName, expected.level);
    }
    // A skill without a skill_trigger_pro entry always triggers, as its chance defaults to 1.
    EXPECT_EQ(skills.getGeneralsSkillInfo(4101)->triggerPro, 1.0f);
    const SkillCfgInfo* own = skills.getGeneralsSkillInfo(4201);
    // The chance is taken out of the effect list and stored in the skill itself. Of the two
    // entries the later one wins, 0.5 over 0.3, and only the attack entry remains as an effect.
    EXPECT_EQ(own->triggerPro, 0.5f);
    EXPECT_EQ(own->triggerProAdd, 0.1f);
    ASSERT_EQ(own->effects.size(), 1u);
    EXPECT_EQ(own->effects[0].valPerAdd, 2.5f);
    EXPECT_EQ(skills.getGeneralsSkillInfo(0), nullptr);
}

TEST(RankTable, NextRankAndStepWithinTheColour) {
    Tables tables{{"hierarchyCfg.xml",
                   "<t><r hierarchyLevel='0' color='1'/><r hierarchyLevel='1' color='1'/>"
                   "<r hierarchyLevel='2' color='2'/><r hierarchyLevel='3' color='2' generalsLevel='30'/></t>"}};
    HierarchyCfgUtils ranks;
    // Ranks 0 and 1 share colour 1, ranks 2 and 3 share colour 2, so the step starts again at 0
    // with each new colour. A rank without a row gives 0 as well.
    const int steps[] = {0, 1, 0, 1, 0};  // the last rank isn't in the table
    for (int rank = 0; rank < 5; ++rank) EXPECT_EQ(ranks.getAddHieWithHirLv(rank), steps[rank]) << rank;
    // Level 29 falls one short of the 30 that the row of rank 3 asks for, and the answer is null
    // rather than a lower row. With 30 the lookup returns the very row that rank 3 has, compared
    // by address.
    EXPECT_EQ(ranks.getHierarchyCfgInfo(2, 29), nullptr);
    EXPECT_EQ(ranks.getHierarchyCfgInfo(2, 30), ranks.getCurrentHierarchyCfgInfo(3));
    EXPECT_EQ(ranks.getHierarchyCfgInfo(0, 0), nullptr);
}

TEST(LevelTables, NothingComesFromOutsideATable) {
    Tables tables{
        {"level_up_gift.xml", "<t><r plv='5'><i rewardType='5' rewardCnt='3'/></r></t>"},
        {"sevenGifts.xml", "<t><r name='a' code='1'/><r name='b' code='2'/></t>"},
        {"systemConfig.xml", "<t><r configKey='k' configValue='-2.9'/><r configKey='k' configValue='5'/></t>"}};
    LevelUpData levels;
    // The argument is a position counted from 0, not a player level: the only row has plv 5 and is
    // found at 0. Positions on either side of the table give a blank entry with plv 0.
    EXPECT_EQ(levels.getLvData(0).rewards.at(0).count, 3);
    EXPECT_EQ(levels.getLvData(-1).plv, 0);
    EXPECT_EQ(levels.getLvData(1).plv, 0);
    SevenGifts gifts;
    EXPECT_EQ(gifts.getGift(1).code, 2);
    EXPECT_EQ(gifts.getGift(-1).code, 0);
    EXPECT_EQ(gifts.getGift(2).code, 0);
    SystemCfgUtils system;
    // Of two rows with the same key the first wins, and its value is cut towards zero: -2.9
    // becomes -2, where rounding down would give -3.
    EXPECT_EQ(system.getCfgIntValue("k"), -2);
    EXPECT_EQ(system.getCfgIntValue("other"), 0);
    GameRoleCfgInfo role{.lv = 77};
    // When no row is found, the caller's struct stays as it was, so the return value is the only
    // sign of failure.
    EXPECT_FALSE(GameRoleCfgUtils().getRoleInfo(0, role));
    EXPECT_EQ(role.lv, 77);
}

// The reader follows day2 inside day1 and would look for day3 inside day2. Here day3 stands beside
// day1 instead, so the chain ends after two days. A day with empty data still counts as a day.
TEST(SignInTable, EachDayStandsInTheOneBefore) {
    Tables tables{{"SignIn.xml",
                   "<t><start year='2014' month='8' day='1' time='20:30'/>"
                   "<day1><data><i rewardCnt='1'/></data><day2><data/></day2></day1><day3><data/></day3></t>"}};
    const SignInCfgUtils reader;
    const _SIGN_IN& event = reader.getSignIn();
    EXPECT_EQ(event.hour * 100 + event.minute, 2030);
    ASSERT_EQ(event.dayRewards.size(), 2u);
    EXPECT_EQ(event.dayRewards[0].size(), 1u);
}

TEST(GuideTable, TheLastOfTwoEqualNamesIsFound) {
    Tables tables{{"newGuide.xml",
                   "<t><g id='1'><c><value>x</value><description>A</description></c>"
                   "<c><value>y</value><description>A</description></c></g><g id='1'/></t>"}};
    NewGuideCfgUtils guide;
    // Lookup by name takes the later of two equal descriptions, while lookup by position still
    // reaches the earlier one. The second, empty group with id 1 doesn't wipe out the first.
    EXPECT_EQ(guide.getContent(1, "A")->value, "y");
    EXPECT_EQ(guide.getContent(1, 0)->value, "x");
    EXPECT_EQ(guide.getContent(1, "a"), nullptr);
    EXPECT_EQ(guide.getContent(1, 2), nullptr);
    EXPECT_EQ(guide.getContent(1, -1), nullptr);
    EXPECT_EQ(guide.getContent(2, 0), nullptr);
}

// --- The tables of the game ---

TEST(GameTables, EveryLevelIsDescribed) {
    Tables tables;
    for (const char* key : {"attack_val",
                            "crit_val",
                            "blood_val",
                            "defense_val",
                            "speed_val",
                            "dodge_val",
                            "role_level_max",
                            "drink_site_cost",
                            "gamerole_mobility_max",
                            "gamerole_military_max",
                            "gamerole_mobility_time",
                            "gamerole_military_time",
                            "buy_estate_max",
                            "friend_count_max",
                            "succinct_cost",
                            "pt_kit_price",
                            "pt_free_time",
                            "pt_free_max",
                            "gj_kit_price",
                            "gj_free_time",
                            "ten_pt_kit_price",
                            "ten_gj_kit_price",
                            "time_reward_am",
                            "time_reward_pm",
                            "time_reward_continue"}) {
        EXPECT_GT(SystemCfgUtils::shareInstance()->getCfgValue(key), 0) << key;
    }
    const int highest = SystemCfgUtils::shareInstance()->getCfgIntValue("role_level_max");
    for (int level = 1; level <= highest; ++level) {
        // A new struct for each level keeps values of the level before from hiding a field that
        // wasn't filled.
        GameRoleCfgInfo role;
        ASSERT_TRUE(GameRoleCfgUtils::shareInstance()->getRoleInfo(level, role)) << level;
        EXPECT_GT(role.maxExp, 0);
        // The expected cap below is one and a half times the role level, rounded half up and
        // limited to the highest level: level 3 gives 4.5 + 0.5 = 5, level 2 gives 3.5, cut to 3.
        EXPECT_GT(role.maxTongbi, 0);
        // Battles work this out, training reads it here.
        EXPECT_EQ(role.generalsLevMax, std::min(highest, static_cast<int>(level * 1.5 + 0.5))) << level;
        EXPECT_GT(GeneralsTrainUtils::shareInstance()->getGeneralsTrainInfo(level), 0) << level;
    }
    int exchanges = 0;
    int estates = SystemCfgUtils::shareInstance()->getCfgIntValue("buy_estate_max");
    int vip = 0;
    // Asking past the last VIP level returns an entry with vipLv -1, which ends the loop. It stops
    // at 16, so the levels run from 0 to 15 without a gap.
    for (; VipCfgUtils::shareInstance()->getCfgValue(vip).vipLv == vip; ++vip) {
        exchanges = std::max(exchanges, VipCfgUtils::shareInstance()->getCfgValue(vip).dayExchange);
    }
    EXPECT_EQ(vip, 16);
    EXPECT_EQ(VipCfgUtils::shareInstance()->getCfgValue(vip).vipLv, -1);
    // Prices are numbered from 1, and the VIP level with the most daily exchanges must still find
    // a price for its last one.
    for (int i = 1; i <= exchanges; ++i) EXPECT_GT(SilverChangeUtils::getInstance()->getConsumeCnt(i), 0) << i;
    for (int i = 1; i <= estates; ++i) EXPECT_GT(BuyEstateCfgUtils::getInstance()->getConsumeCnt(i), 0) << i;
    for (int cards = 0; cards <= 4; ++cards) {
        EXPECT_EQ(MouthCfgUtils::shareInstance()->getCfgValue(cards).mouth_times, cards);
    }
    for (int kind : {1, 2}) {
        EconoMycfgInfo economy;
        CHouseInfoUtils::shareInstance()->getHousInfo(kind, economy);
        EXPECT_GT(economy.gainCoefficient, 0) << kind;
    }
    EXPECT_NE(StreetNOInfoUtils::shareInstance()->getName(2), "");
    for (int number = 0; number < 9; ++number) {
        ASSERT_TRUE(UnLockCfgUtils::shareInstance()->getFunction(number));
        EXPECT_EQ(UnLockCfgUtils::shareInstance()->getFunction(number)->no, number);
    }
    EXPECT_EQ(UnLockCfgUtils::shareInstance()->getFunction(9), nullptr);
    // An unknown code is reported in two ways, by -1 as the result and by a line in the log.
    EXPECT_EQ(UnLockCfgUtils::shareInstance()->getUnLockNumber(1), -1);
    EXPECT_TRUE(tables.wasLogged("not find UnLockNumber by code 1"));
    for (int guide = 1; guide <= 17; ++guide)
        EXPECT_TRUE(NewGuideCfgUtils::getInstance()->getContent(guide, 0)) << guide;
}

TEST(GameTables, EveryGeneralHasSkillsAndFiles) {
    Tables tables;
    const CodeMapCfgInfo* codes = CodeMapCfgUtils::shareInstance()->getCodeMapInfo();
    const auto* generals = GeneralCfgUtils::shareInstance()->getGeneralCfgInfo();
    EXPECT_GT(generals->size(), 50u);
    for (const auto& [code, general] : *generals) {
        SCOPED_TRACE(general.name);
        EXPECT_GT(general.power + general.health + general.agility, 0);
        // The lookup in the other table returns a blank entry for an unknown code, so comparing
        // the names also catches a general that is missing there.
        EXPECT_EQ(AllGeneralCfgUtils::shareInstance()->getGeneralCfgByCode(code)->name, general.name);
        const SkillCfgInfo* skill = GeneralsSkillUtils::shareInstance()->getGeneralsSkillInfo(general.skillCode);
        const SkillCfgInfo* assist =
            GeneralsSkillUtils::shareInstance()->getGeneralsSkillInfo(general.defaultAssistSkill);
        // Both pointers are read below, so a missing skill has to end the test here.
        ASSERT_TRUE(skill && assist);
        EXPECT_FALSE(skill->effects.empty());
        // Only type 3 skills within the code range have a level word, so this also proves that the
        // default assist skill really is an assist skill.
        EXPECT_NE(assist->levelName, "");
        EXPECT_TRUE(codes->skillCodes.contains(general.skillCode));
        // at() throws on an unknown code, so its presence is asserted first.
        ASSERT_TRUE(codes->generalCodes.contains(code));
        EXPECT_NE(codes->generalCodes.at(code).resCode, "");
    }
    EXPECT_FALSE(codes->buffCodes.empty());
    for (int rank = 0; rank <= 6; ++rank) {
        const HierarchyCfgInfo* row = HierarchyCfgUtils::shareInstance()->getCurrentHierarchyCfgInfo(rank);
        ASSERT_TRUE(row) << rank;
        EXPECT_GT(row->needPatch, 0);
    }
    for (int buff : {1101, 4001, 4011, 4021, 4031, 4041, 4051, 2101}) {
        EXPECT_TRUE(BuffCfgUtils::shareInstance()->getBuffCfgInfo(buff)) << buff;
    }
    EXPECT_TRUE(GeneralCardCfgUtils::shareInstance()->getGeneralCardCfgInfo(1));
    EXPECT_TRUE(DecomposesGeneralCardCfgUtils::shareInstance()->getDecomposesGeneralCardCfgInfo(1));
    EXPECT_EQ(DecomposesGeneralCardCfgUtils::shareInstance()->getDecomposesGeneralCardCfgInfo(0), nullptr);
    EXPECT_FALSE(InitGeneralsCfgUtils::shareInstance()->getGeneralsInitInfo().empty());
    EXPECT_FALSE(SignInCfgUtils::getInstance()->getSignIn().dayRewards.empty());
    EXPECT_GT(SevenGifts::shareInstance()->getGift(0).code, 0);
    EXPECT_FALSE(LevelUpData::shareInstance()->getLvData(0).rewards.empty());
}
