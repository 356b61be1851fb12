/*
 * Checks the tables around the dungeon: props, rewards, monsters, chapters, achievements and
 * seals. Most tests put small tables on a Tables stage and build a reader on them, with duplicate
 * rows, gaps and unknown codes among the rows; the chapter tests use the packed tables and vary
 * the player's progress instead. Where a reader also depends on the player, DataService is reset
 * and filled through its role, generals, props or stages. The last test follows codes from one
 * packed table to the next. Calls to takeMistakes check how many mistakes the lookups before them
 * have reported.
 */
#include <gtest/gtest.h>

#include <set>

#include "data/DataService.h"
#include "engine/base/Log.h"
#include "support/Mistakes.h"
#include "support/Table.h"
#include "tool/AchievementCfgUtils.h"
#include "tool/CTechnicalUils.h"
#include "tool/ChallengeRewardsUtil.h"
#include "tool/ChaptersInfoUtils.h"
#include "tool/GeneralCfgUtils.h"
#include "tool/MonsterCfgUtils.h"
#include "tool/PackClassUtils.h"
#include "tool/PropsInfoUtils.h"
#include "tool/ReWardCfgUtils.h"
#include "tool/SystemCfgUtils.h"
#include "tool/tool_war/MintMarkCfgUtils.h"

namespace {

// The tables name seals by number, and the tests also need numbers for which their table has no
// row.
MintMarkType seal(int kind) { return static_cast<MintMarkType>(kind); }

}  // namespace

// Where a code stands twice the first row wins, in the prop table as in the pack classes; an
// unknown code gives an empty name or class.
TEST(PropTable, TheFirstRowOfACodeAndWhatItDoes) {
    Tables tables{{"resConfig.xml",
                   "<t><r code='2011' name='a' quality='3' type='道具'/><r code='2011' name='b'/><r code='2031'/>"
                   "<r code='7'/></t>"},
                  {"packClass.xml",
                   "<t><c name='x'><p code='7' iscanuse='0'/></c><c name='y'><p code='7' iscanuse='1'/></c></t>"},
                  {"technical.xml",
                   "<t><r code='1' name='three'><t>a</t><t>b</t><t>c</t></r>"
                   "<r code='2' name='four'><t>a</t><t>b</t><t>c</t><t>d</t></r></t>"}};
    PropsInfoUtils props;
    EXPECT_EQ(props.getName(2011), "a");
    EXPECT_EQ(props.getName(8), "");
    // The rows hold no sub-items; the reader derives them from the code. 2011 gets two, 2031 gets
    // one with the value "3" in front, and 7 gets none.
    EXPECT_EQ(props.getcontent(2011)->subItems.size(), 2u);
    EXPECT_EQ(props.getcontent(2031)->subItems.at(0).value, "3");
    EXPECT_TRUE(props.getcontent(7)->subItems.empty());

    EXPECT_EQ(PackClassUtils().getPropClass(7), "x");
    EXPECT_EQ(PackClassUtils().getPropClass(8), "");

    CTechnicalUils cards;
    std::string name;
    // name is filled by the call and passed to + by reference, so it is read after the call. The
    // third text is returned if a fourth follows it: 'four' gives c, while 'three' gives the
    // placeholder. For an unknown code the name is the placeholder too.
    EXPECT_EQ(cards.getTechinicalCapCard(1, name) + name, "暂无描述three");
    EXPECT_EQ(cards.getTechinicalCapCard(2, name) + name, "cfour");
    EXPECT_EQ(cards.getTechinicalCapCard(0, name) + name, "暂无描述暂无描述");
}

// Items are sorted by the quality of their prop, highest first, and equal ones keep their order in
// the table. The list is long for a reason: common sort routines handle short ranges by insertion,
// which would keep equal items in order by chance.
TEST(RewardTable, BestPropsFirstTheRestBehindAsItStands) {
    // 40 items, every fourth of them silver, with their place as the count
    std::string rows = "<t><r rewardCode='1'>";
    const int codes[] = {9001, 1005, 0, 5001, 30010, 4001, 9003};
    for (int i = 0; i < 40; ++i) {
        const int code = i % 4 == 0 ? 0 : codes[i % 7];
        rows += "<i detailType='2' detailCode='" + std::to_string(code) + "' detailNum='" + std::to_string(i) + "'/>";
    }
    rows += "</r><r rewardCode='1'/></t>";
    Tables tables{{"rewardCfg.xml", rows.c_str()}};
    ReWardCfgUtils rewards;
    // Starts with three items to show that the call replaces the content and doesn't append. The
    // second row with code 1 is empty and doesn't displace the first, so 40 items come back.
    std::vector<Zhanlipin> items(3);
    rewards.getRewardByCfg(1, items);
    ASSERT_EQ(items.size(), 40u);
    // Silver has code 0 and no prop, which ranks it at -1, behind everything that has a quality.
    const auto quality = [](const Zhanlipin& item) {
        const PropsInfo* prop = PropsInfoUtils::shareInstance()->getcontent(item.detailCode);
        return prop ? prop->quality : -1;
    };
    EXPECT_GT(quality(items.front()), 0);
    EXPECT_EQ(quality(items.back()), -1);
    for (std::size_t i = 1; i < items.size(); ++i) {
        // The count is the item's place in the table. Negated, it makes the earlier of two equals
        // the greater pair: the items at 1 and 15 share code 1005, and (q, -1) is above (q, -15).
        EXPECT_GE(std::pair(quality(items[i - 1]), -items[i - 1].detailNum),
                  std::pair(quality(items[i]), -items[i].detailNum));
    }
    // An unknown code empties the list, so no items of the previous call remain in it.
    rewards.getRewardByCfg(2, items);
    EXPECT_TRUE(items.empty());
}

// A chapter is the unbroken run of its stages: 110104 comes after a stage of chapter 12 and no
// longer counts, so chapter 11 has two.
TEST(MonsterTable, StagesStandTogetherAndEnemiesInTheirCells) {
    Tables tables{
        {"monsterCfg.xml",
         "<t><s code='110101'/><s code='110103' name='third'><g postion='2' generalsCode='5' level='7'"
         " hierarchy='1' sSkillCode='4105'/><g postion='0' generalsCode='6'/><g postion='10' generalsCode='7'/>"
         "</s><s code='120101'/><s code='110104'/></t>"}};
    MonsterCfgUtils monsters;
    const auto* first = monsters.getMonstersByChapter(11);
    ASSERT_EQ(first->size(), 2u);
    // A full stage code is accepted in place of the chapter, 110104 standing for 11. An unknown
    // chapter gives an empty list, not null.
    EXPECT_EQ(monsters.getMonstersByChapter(110104), first);
    EXPECT_TRUE(monsters.getMonstersByChapter(99)->empty());
    EXPECT_EQ(first->at(1).chapter * 10000 + first->at(1).point * 100 + first->at(1).section, 110103);

    // The second argument is the position on the field, not an index into the enemies. An empty
    // position or an unknown stage gives an entry with code 0.
    EXPECT_EQ(monsters.getMonstersItem(110103, 2).generalsCode, 5);
    EXPECT_EQ(monsters.getMonstersItem(110103, 1).generalsCode, 0);
    EXPECT_EQ(monsters.getMonstersItem(110199, 2).generalsCode, 0);

    std::vector<LOAD_GENERALS::DOWN_DATA> cells;
    monsters.getBarrialGeneralPosition(110103, cells);
    ASSERT_EQ(cells.size(), 9u);
    // Positions run from 1 to 9 and fill the cells from 0, so position 2 lands in cell 1;
    // positions 0 and 10 are dropped. A cell without an enemy has level 1 and skill 4101.
    for (int i = 0; i < 9; ++i) {
        EXPECT_EQ(cells[i].generalCode, i == 1 ? 5 : 0) << i;
        EXPECT_EQ(cells[i].level, i == 1 ? 7 : 1) << i;
        EXPECT_EQ(cells[i].assistSkillCode, i == 1 ? 4105 : 4101) << i;
    }
}

// Until the server's stages are taken over, progress is guessed from chapter_opened, which must be
// set before the reader is built: 3 gives the first three stages three stars each.
TEST(ChapterTable, ProgressComesFromTheRoleThenFromTheServer) {
    Tables tables;
    DataService::reset();
    DataService* store = DataService::getInstance();
    store->getGameRole()->chapter_opened = 3;
    ChaptersInfoUtils dungeon;
    const auto& chapters = *dungeon.getData();
    ASSERT_GE(chapters.size(), 2u);
    for (std::size_t i = 0; i < chapters.size(); ++i) {
        EXPECT_EQ(chapters[i].chaNO, 11 + static_cast<int>(i));
        EXPECT_NE(chapters[i].title, "");
        ASSERT_EQ(chapters[i].points.size(), 1u);
        EXPECT_EQ(chapters[i].points[0].sections.size(), 18u);
    }
    for (int code : {110101, 110103, 110104, 120101}) EXPECT_EQ(dungeon.getStar(code), code <= 110103 ? 3 : 0) << code;

    SectionsInfo* stage = dungeon.getSectionInfo(110102);
    // Used up by hand, to see below that setSerInfo fills it again up to attackMax. The pointer
    // taken above stays in use after that call, so the stages have to be updated in place.
    stage->attacksLeft = 0;
    store->addBarrial({.code = 110104, .stars = 1, .attackCount = 2});
    dungeon.setSerInfo();
    // The server list replaces the guess instead of adding to it: 110101 isn't in it and falls
    // from 3 stars to 0, while 110104 takes its stars and remaining attacks from it.
    EXPECT_EQ(dungeon.getStar(110101), 0);
    EXPECT_EQ(stage->attacksLeft, stage->attackMax);
    EXPECT_TRUE(dungeon.isPass(110104));
    EXPECT_EQ(dungeon.getSectionInfo(110104)->attacksLeft, 2);
    EXPECT_EQ(dungeon.getMonsterBySection(stage)->code, 110102);
    EXPECT_EQ(dungeon.getSpecJunling(110102), stage->needMilitary);

    std::vector<int> skills;
    dungeon.getBarrialGeneralPosition(110102, skills);
    ASSERT_EQ(skills.size(), 9u);
    // Cells count from 0, positions from 1.
    EXPECT_EQ(skills[stage->enemies.at(0).position - 1], stage->enemies[0].skillCode);
}

// A code is made of chapter, point and section, two digits each. Converting is mere arithmetic and
// doesn't ask whether the stage exists; the lookups do, and they answer with null, false or 0.
TEST(ChapterTable, CodesThatNameNoStage) {
    Tables tables;
    ChaptersInfoUtils dungeon;
    int chapter = -5, point = -5, section = -5;
    // A code below 110101 is refused, and the three outputs keep their -5.
    EXPECT_FALSE(ChaptersInfoUtils::changeSecToIndex(110100, chapter, point, section));
    EXPECT_EQ(chapter, -5);
    EXPECT_TRUE(tables.wasLogged("副本编码错误,小于110101: 110100"));
    EXPECT_TRUE(ChaptersInfoUtils::changeSecToIndex(120305, chapter, point, section));
    // 120305 becomes chapter 12 - 11 = 1, point 3 - 1 = 2 and section 5 - 1 = 4.
    EXPECT_EQ(chapter * 100 + point * 10 + section, 124);
    // The arguments are chapter, section, point. Chapter and section count from 0 but the point
    // from 1: 11, 01 and 2 + 1 = 03.
    EXPECT_EQ(ChaptersInfoUtils::changeIndexToSec(0, 2, 1), 110103);

    for (int code : {0, 110100, 110199, 110200, 110201, 990101}) {
        SCOPED_TRACE(code);
        int stars = 7;
        std::string name;
        EXPECT_EQ(dungeon.getSectionInfo(code), nullptr);
        EXPECT_FALSE(dungeon.getSectionInfo(code, stars, name));
        // A miss must not touch the caller's stars.
        EXPECT_EQ(stars, 7);
        EXPECT_FALSE(dungeon.isPass(code));
        EXPECT_EQ(dungeon.getSpecJunling(code), 0);
        const SectionsInfo unknown{.code = code};
        EXPECT_EQ(dungeon.getMonsterBySection(&unknown), nullptr);
        std::vector<int> skills{1};
        dungeon.getBarrialGeneralPosition(code, skills);
        // The skills are still reset to nine empty cells, so the 1 from before is gone.
        EXPECT_EQ(skills, std::vector<int>(9));
    }
}

// The element's name doesn't matter, as <any> is listed like <main>. The first row with code 1
// wins over the later one of type 2. Code 4 has type 1 but is left out of the daily list and is
// reached through getLimitReward or by its code.
TEST(AchievementTable, ListsAndTheLimitedReward) {
    Tables tables{
        {"AchievementCfg.xml",
         "<t><config isAutoClrearUserXMLAfterStartGame='true'/><other code='9'/>"
         "<main code='1' type='1'><s needNum='5' content='c'><i rewardType='5' rewardCnt='3'/></s><s/></main>"
         "<main code='2' type='2'/><any code='3' type='1'/><main code='1' type='2' title='again'/>"
         "<main code='4' type='1' title='豪华大餐'><time min='11:30' max='13:00'/><time min='18:00' max='20:00'/>"
         "<reward content='%s%n %d点到%d点 %d-%d %d'><i rewardType='8' rewardCnt='50'/></reward><time/></main>"
         "</t>"}};
    AchievementCfgUtils achievements;
    EXPECT_TRUE(achievements.isAutoClearUserXML());
    const auto daily = achievements.getVecConfigInfo(kDailyTask);
    ASSERT_EQ(daily.size(), 2u);
    EXPECT_EQ(daily[0]->rewards.at(0).items.at(0).count, 3);
    // The empty step counts as a step of its own.
    EXPECT_EQ(daily[0]->rewards.size(), 2u);
    EXPECT_EQ(daily[1]->code, 3);
    EXPECT_EQ(achievements.getVecConfigInfo(kActivity).size(), 0u);
    EXPECT_EQ(achievements.getConfigInfo(9), nullptr);

    const _LimitReward* limited = achievements.getLimitReward();
    ASSERT_EQ(limited->times.size(), 2u);
    EXPECT_EQ(limited->times[0].minHour * 100 + limited->times[0].minMinute, 1130);
    const SystemCfgUtils* system = SystemCfgUtils::shareInstance();
    // The hours in the text come from the system table, not from the time elements; the duration
    // there is in minutes.
    const int hours = system->getCfgIntValue("time_reward_continue") / 60;
    const int am = system->getCfgIntValue("time_reward_am"), pm = system->getCfgIntValue("time_reward_pm");
    const auto text = [](int number) { return std::to_string(number); };
    // The first four %d are filled in turn with the start and end of both meals. %s, %n and the
    // fifth %d stay as they are, so this is a replacement of %d and not a printf.
    const std::string content =
        "%s%n " + text(am) + "点到" + text(am + hours) + "点 " + text(pm) + "-" + text(pm + hours);
    EXPECT_EQ(limited->content, content + " %d");
    ASSERT_TRUE(achievements.getConfigInfo(4));
    EXPECT_EQ(achievements.getConfigInfo(4)->rewards.at(0).needNum, 1);
    EXPECT_EQ(achievements.getConfigInfo(4)->rewards[0].items.at(0).count, 50);

    // Clears that many decimal digits from the right and keeps the sign. The largest int has ten
    // digits, so clearing ten gives 0, although the power of ten needed for it doesn't fit into an
    // int.
    EXPECT_EQ(AchievementCfgUtils::resetIntToZero_(-1234, 2), -1200);
    EXPECT_EQ(AchievementCfgUtils::resetIntToZero_(1234, 0), 1234);
    EXPECT_EQ(AchievementCfgUtils::resetIntToZero_(2147483647, 10), 0);
}

namespace {

/// Two kinds of seals and a player who has them.
struct SealTest : testing::Test {
    // Runs after the members are built. The marks are type, level and progress; seal 2 stands
    // there twice, and the tests expect its entry with level 3 and progress 40.
    SealTest() {
        DataService::reset();
        store = DataService::getInstance();
        store->initGeneralInfoList();
        role = store->getGameRole();
        role->mint_marks = {{2, 1, 0}, {2, 3, 40}, {1, 9, 0}};
    }

    // Must be declared before seals, as members are built in this order and the reader loads these
    // files in its constructor. Some rows are doubled, and seal 3 asks for a condition of the
    // unknown type 4.
    Tables tables{
        {"mint-mark.xml",
         "<t><s use_silver='300'><l num='2' rate='0.3'/><l num='2' rate='0.3'/></s>"
         "<m type='1'><e type='2' data='100'/></m><m type='2'><e type='2' data='100'/><e type='4' data='15'/></m>"
         "</t>"},
        {"mint-mark_unlock.xml",
         "<t><m type='1'><n type='1' value='20'/><n type='3' value='5000'/></m><m type='2'/>"
         "<m type='3'><n type='4'/></m></t>"},
        {"markLv.xml", "<t><l markLv='3' materialNum='10'/><l markLv='3' materialNum='1'/></t>"}};
    DataService* store;
    GameRoleModule* role;
    MintMarkCfgUtils seals;
};

}  // namespace

// A seal can be unlocked when its conditions are met, and a value equal to the need is enough:
// 5000 silver passes, 4000 doesn't. Seal 2 has an empty list and passes at once; seal 3 with its
// unknown condition and seal 4 without a row don't.
TEST_F(SealTest, UnlockingAndLevelling) {
    EXPECT_EQ(seals.getMintMarkLevel(seal(2)), 3);
    EXPECT_EQ(seals.getMintMarkProgress(seal(2)), 40);
    EXPECT_FALSE(seals.isMintMarkUnlock(seal(3)));

    role->level = 25;
    role->setSliver(4000);
    EXPECT_FALSE(seals.canMintMarkUnlock(seal(1)));
    role->setSliver(5000);
    EXPECT_TRUE(seals.canMintMarkUnlock(seal(1)));
    EXPECT_TRUE(seals.canMintMarkUnlock(seal(2)));
    EXPECT_FALSE(seals.canMintMarkUnlock(seal(3)));
    EXPECT_FALSE(seals.canMintMarkUnlock(seal(4)));
    // An unknown name falls back to seal 1.
    EXPECT_EQ(MintMarkCfgUtils::getMintMarkType("6"), seal(1));
    EXPECT_EQ(takeMistakes(), 3);

    store->addProp({.code = 4102, .count = 4});
    int material = -1, silver = -1;
    EXPECT_FALSE(seals.canMintMarkLevelUp(seal(2), material, silver));
    // The outputs say what is lacking, not what is needed: level 3 costs 10 by the first of its
    // two rows, 4 are there, so 6 are missing. Adding 6 more makes exactly 10.
    EXPECT_EQ(material, 6);
    EXPECT_EQ(silver, 0);
    store->addProp({.code = 4102, .count = 6});
    EXPECT_TRUE(seals.canMintMarkLevelUp(seal(2), material, silver));
    // Set to -1 again to show that the call writes 0 to both even though it finds no row for level
    // 9.
    material = silver = -1;
    EXPECT_FALSE(seals.canMintMarkLevelUp(seal(1), material, silver));  // the highest level
    EXPECT_EQ(material, 0);
    EXPECT_EQ(silver, 0);
    EXPECT_TRUE(tables.wasLogged("not find mint-mark level up need by key(level) 9"));
}

TEST_F(SealTest, GeneralsWhoShareASealGetLessOfIt) {
    // Two sharers lose 0.3 of the effect: 100 becomes 70, and 15 becomes 10.5, cut to 10. The
    // doubled row for 2 doesn't weaken it twice. For 3 there is no row, so the effect stays whole.
    EXPECT_EQ(seals.getMintMarkEffectByWeaken(seal(2), 2).at(0).data, 70);
    EXPECT_EQ(seals.getMintMarkEffectByWeaken(seal(2), 2).at(1).data, 10);
    EXPECT_EQ(seals.getMintMarkEffectByWeaken(seal(2), 3).at(0).data, 100);
    EXPECT_TRUE(seals.getMintMarkEffectByWeaken(seal(5), 1).empty());

    for (int code : {3002, 3003, 3005}) store->addGeneral({.generalCode = code, .level = 5});
    const int bare = seals._getBattlePower(3002, mmt_none, 0);
    EXPECT_GT(bare, 0);
    // Attack counts half: 9 levels of 100, or of 70.
    EXPECT_EQ(seals._getBattlePower(3002, seal(1), 1), bare + 450);
    EXPECT_EQ(seals._getBattlePower(3002, seal(1), 2), bare + 315);
    // Neither code is among the player's generals, and such a general has no power at all.
    for (int nobody : {0, 1001}) EXPECT_EQ(seals._getBattlePower(nobody, seal(1), 1), 0);

    std::vector<Embattle_Set> cells(9);
    // Three generals and one empty cell. The seals lie on the first three cells, so 3002 and 3003
    // carry seal 1, the empty cell has one without a bearer, and 3005 has none.
    role->attack_code = {3002, 0, 3003, 3005};
    role->attack_di = {1, 1, 1};
    role->attack_use_mint_mark_type = mmet_di;
    for (int i = 0; i < 9; ++i) {
        cells[i].code = role->attack_code[i];
        cells[i].mint_mark[mmet_di].type = seal(role->attack_di[i]);
    }
    const int all = bare + seals._getBattlePower(3003, mmt_none, 0) + seals._getBattlePower(3005, mmt_none, 0);
    int count = 0;
    // The empty cell doesn't count as a sharer: two bear the seal, and each adds 9 * 70 / 2 = 315.
    // With three sharers there would be no weakening and 450 each.
    EXPECT_EQ(seals.getBattlePower(em_attack, &cells, count), all + 2 * 315);
    EXPECT_EQ(count, 3);
    EXPECT_EQ(seals.getBattlePowerCurrent(em_attack, count), all + 450 + 315);  // the first one counts alone
    EXPECT_EQ(count, 3);
    // The seals lie in the mmet_di slot alone, so asking for mmet_tian gives the bare sum. The
    // choice of slot stored in the role is for the attack, and the defence doesn't follow it.
    EXPECT_EQ(seals.getBattlePower(em_attack, mmet_tian, &cells, count), all);
    EXPECT_EQ(seals.getBattlePower(em_defence, &cells, count), all);
    count = 7;
    // A slot that isn't valid gives 0 and leaves count untouched at 7.
    EXPECT_EQ(seals.getBattlePower(em_attack, MintMark_Embattle_Type(0), &cells, count), 0);
    EXPECT_EQ(count, 7);
    EXPECT_EQ(MintMarkCfgUtils::getStringByType(ga_health), "生命");
    EXPECT_EQ(takeMistakes(), 2);
}

// --- The tables of the game ---

TEST(GameTables, EveryRewardAndEveryEnemyExists) {
    Tables tables;
    // Type 1 is looked up among the generals and type 2 among the props. Types 3 to 10 pass
    // without a look at the code, and others fail.
    const auto known = [](int type, int code) {
        return type == 1   ? GeneralCfgUtils::shareInstance()->getGeneralBaseByCode(code) != nullptr
               : type == 2 ? PropsInfoUtils::shareInstance()->getcontent(code) != nullptr
                           : type >= 3 && type <= 10;
    };
    const auto& rewards = *ReWardCfgUtils::shareInstance()->getRewardByCfg();
    for (const auto& [code, reward] : rewards) {
        EXPECT_FALSE(reward.items.empty()) << code;
        for (const Zhanlipin& item : reward.items) EXPECT_TRUE(known(item.detailType, item.detailCode)) << code;
    }
    std::set<int> kinds;
    for (const auto& [code, achievement] : *AchievementCfgUtils::getInstance()->getUtils()) {
        kinds.insert(achievement.type);
        EXPECT_FALSE(achievement.rewards.empty()) << code;
        for (const _AchivementReward& step : achievement.rewards) {
            EXPECT_GT(step.needNum, 0) << code;
            for (const auto& item : step.items) EXPECT_TRUE(known(item.type, item.code)) << code;
        }
    }
    EXPECT_TRUE(kinds.contains(kDailyTask) && kinds.contains(kAchievement) && kinds.contains(kActivity));
    EXPECT_FALSE(AchievementCfgUtils::getInstance()->getLimitReward()->times.empty());

    ChaptersInfoUtils dungeon;
    const int chapters = static_cast<int>(dungeon.getData()->size());
    for (int i = 0; i < chapters; ++i) {
        ASSERT_TRUE(ChallengeRewardsUtil::shareInstance()->getChallengeRewardByChapter(i));
        // The same chapter is counted from 0 in the challenge rewards and from 11 in the monster
        // table.
        for (const MonsterCfgInfo& stage : *MonsterCfgUtils::shareInstance()->getMonstersByChapter(11 + i)) {
            EXPECT_TRUE(rewards.contains(stage.rewardCode)) << stage.code;
            ASSERT_FALSE(stage.generals.empty()) << stage.code;
            for (const MonsterItemCfgInfo& enemy : stage.generals) {
                EXPECT_TRUE(GeneralCfgUtils::shareInstance()->getGeneralBaseByCode(enemy.generalsCode)) << stage.code;
            }
        }
    }
    EXPECT_EQ(ChallengeRewardsUtil::shareInstance()->getChallengeRewardByChapter(-1), nullptr);
    EXPECT_EQ(ChallengeRewardsUtil::shareInstance()->getChallengeRewardByChapter(99), nullptr);
    for (int kind = 1; kind < mmt_count; ++kind) {
        const MintMarkCfgUtils* marks = MintMarkCfgUtils::getInstance();
        EXPECT_FALSE(marks->getMintMarkEffect(seal(kind))->empty());
        EXPECT_FALSE(marks->getUnlockInfo(seal(kind))->needs.empty());
        // getName gives an empty string for an unknown code, so a name proves that the seal's prop
        // exists.
        EXPECT_NE(PropsInfoUtils::shareInstance()->getName(MintMarkCfgUtils::getMintMarkCodeByType(seal(kind))), "");
    }
}
