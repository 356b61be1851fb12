/*
 * Checks the readers of the arena, post house and battle effect tables in two ways. Three tests
 * write short XML tables through Tables, build readers of their own on them and compare the
 * results with numbers worked out by hand; the last one asks the game's shared readers about the
 * packed tables. A reader must be built after the Tables object, since it loads its file while it
 * is constructed. Animation lengths depend on what the FrameCache holds, so frames go in before an
 * animation is asked for.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "base/GlobalFunction.h"
#include "engine/io/Files.h"
#include "engine/render/Texture.h"
#include "support/Table.h"
#include "tool/ArenaCfgUtils.h"
#include "tool/PostHouseCfgUtils.h"
#include "tool/PropsInfoUtils.h"
#include "tool/tool_war/SpecialUtils.h"

// Times are cut to their hour: '9:30' gives 9, '8:15' gives 8, and a plain '21' is read too. The
// empty x elements add no entry. Bet tiers are read by number up to the first gap, so betNeed4 is
// left out because betNeed3 is missing, and two tiers remain.
TEST(ArenaTable, FeeTimesAndBets) {
    Tables tables{{"Arena.xml",
                   "<t><apply><x/><applyTime min='9:30' max='21'/><y><i rewardType='5' rewardCnt='2000'/></y></apply>"
                   "<beginTime><x/><time week='3' hour='20:00'/><y week='6' hour='8:15'/></beginTime>"
                   "<bet><betNeed1 rewardRate='1.5'><i rewardCnt='10'/></betNeed1><betNeed2/><betNeed4/></bet></t>"}};
    const ArenaCfgUtils arena;
    EXPECT_EQ(arena.getApplyInfo()->minHour, 9);
    EXPECT_EQ(arena.getApplyInfo()->maxHour, 21);
    ASSERT_EQ(arena.getApplyInfo()->needs.size(), 1u);
    EXPECT_EQ(arena.getApplyInfo()->needs[0].count, 2000);
    ASSERT_EQ(arena.getBeginTimeInfo()->size(), 2u);
    EXPECT_EQ(arena.getBeginTimeInfo()->at(1).hour, 8);
    ASSERT_EQ(arena.getBetInfo()->needs.size(), 2u);
    EXPECT_EQ(arena.getBetInfo()->needs[0].rewardRate, 1.5f);
    EXPECT_EQ(arena.getBetInfo()->needs[0].needs.at(0).count, 10);
}

// Items are read by number until one is missing: Item6 stands behind the gap at 5, which leaves
// four. Names and types match by exact case, so 'Buff' becomes type_unknown and "A" finds nothing.
// Whole-number fields drop the fraction, 8.5 to 8 and 2.5 to 2.
TEST(PostHouseTable, ItemsSpeedAndBandsAreReadAnewOnDemand) {
    Tables tables{{"PostHouse.xml",
                   "<t><Items FirstBlockAppeareM='6'><Item1 className='a' type='buff' yoffset='8.5'>"
                   "<reward><i rewardCnt='20'/></reward></Item1><Item2 className='a' type='block'/>"
                   "<Item3 className='b' type='Buff'/><Item4 className='c' type='buff'/><Item6/></Items>"
                   "<Player><SubSpeed meter='10' beginSecond='0.3' subSecond='-0.02' minSecond='0.16'/></Player>"
                   "<GameEnd><Distance1 max='9'/><Distance2 min='10' distanceRate='2.5'/></GameEnd></t>"}};
    PostHouseCfgUtils table;
    using namespace POST_CFG;
    ASSERT_EQ(table.getCfg()->items.size(), 4u);
    // Addresses are compared, not contents: the lookups hand out pointers into the reader's own
    // items. Two rows have class 'a', and the first one wins.
    EXPECT_EQ(table.getItemWithClassName("a"), &table.getCfg()->items[0]);
    EXPECT_EQ(table.getItemWithClassName("A"), nullptr);
    EXPECT_EQ(table.getItemWithType(type_buff),
              (std::vector<const ITEM*>{&table.getCfg()->items[0], &table.getCfg()->items[3]}));
    EXPECT_EQ(table.getCfg()->items[2].type, type_unknown);
    EXPECT_EQ(table.getCfg()->items[0].yoffset, 8);
    EXPECT_EQ(table.getCfg()->items[0].reward.at(0).count, 20);
    EXPECT_EQ(table.getCfg()->subSecond, -0.02f);
    EXPECT_EQ(table.getClearMissionCfg().min, 10);
    EXPECT_EQ(table.getClearMissionCfg().distanceRate, 2);

    // The unnamed stream closes at the end of this statement, so the file is complete before
    // reloadXml reads it. The new text has neither Player nor GameEnd; the zeros below show that
    // nothing of the former load stays behind.
    std::ofstream(tables.folder() + "res/PostHouse.xml") << "<t><Items><Item1/></Items></t>";
    EXPECT_TRUE(table.reloadXml());
    EXPECT_EQ(table.getCfg()->items.size(), 1u);
    EXPECT_EQ(table.getCfg()->meter, 0);
    EXPECT_EQ(table.getClearMissionCfg().min, 0);
}

// An animation gets its length from the frames that are in the cache, not from the number in the
// table. Codes x stand twice in two tables; the lookups use the first row.
TEST(BattleEffects, RunAtTheSpeedOfTheBattle) {
    Tables tables{
        {"keep_buff_config.xml", "<t><b code='x' res='r' num='3'/><b code='x' res='other' num='9'/></t>"},
        {"war_skill_config.xml", "<t><s code='x' res='r' gong_ji='8' sou_ji='4'/><s code='x'/></t>"},
        {"buff_tips_config.xml", "<t><b code='a' type='JIAN_YI'><t>1</t><t>2</t></b><b code='b' type='jian_yi'/></t>"},
        {"skill_atk_te_xiao_config.xml", "<t><s code='x' res='r' shang_num='2' shang_begin='5'/></t>"}};
    // The table asks for 3 keep_buff frames, but number 2 is absent, so the expected length is 2 *
    // 0.08. Likewise one of the two shang frames is there.
    for (const char* name : {"keep_buff_r_1.png", "keep_buff_r_3.png", "r_shang_gj_2.png"}) {  // one isn't loaded
        engine::FrameCache::instance().addFrame(name, engine::make<engine::SpriteFrame>());
    }
    for (int i = 1; i <= 8; ++i) {
        for (const char* part : {"gj", "sj"}) {
            engine::FrameCache::instance().addFrame(std::string("r_") + part + "_" + std::to_string(i) + ".png",
                                                    engine::make<engine::SpriteFrame>());
        }
    }
    SpecialUtils effects;
    GlobalFunction::setCurFightingUnitTime(2);
    EXPECT_FLOAT_EQ(effects.findKeepBuffAnimation("x", 0)->duration(), 2 * 0.08f);
    // The last argument is the frame to start from: 5 to 8 of gong_ji='8' makes 4 frames. With 0
    // as second argument a frame takes 0.04, with 1 it takes 0.08.
    EXPECT_FLOAT_EQ(effects.findSkillGJAnimation("x", 0, 5)->duration(), 4 * 0.04f);
    EXPECT_FLOAT_EQ(effects.findSkillGJAnimation("x", 1, 1)->duration(), 8 * 0.08f);
    EXPECT_FLOAT_EQ(effects.findSkillSJAnimation("x", 0)->duration(), 4 * 0.04f);
    // A start behind the last frame gives an empty animation, not null; an unknown skill gives
    // null on the next line.
    EXPECT_EQ(effects.findSkillGJAnimation("x", 0, 9)->duration(), 0);
    EXPECT_EQ(effects.findSkillSJAnimation("y", 0), nullptr);
    EXPECT_EQ(effects.findKeepBuffAnimation("y", 0)->duration(), 0);  // callers run it unseen

    int begin = 7;
    // Before InitSkillAtkTeXiaoInfo the lookup finds nothing and leaves begin at 7; afterwards it
    // writes shang_begin, 5, into it.
    EXPECT_EQ(effects.FindSkillShangAtkTeXiao("x", begin), nullptr);
    EXPECT_EQ(begin, 7);
    effects.InitSkillAtkTeXiaoInfo();
    EXPECT_FLOAT_EQ(effects.FindSkillShangAtkTeXiao("x", begin)->duration(), 0.0032f);
    EXPECT_EQ(begin, 5);
    EXPECT_EQ(effects.FindSkillXiaAtkTeXiao("x", begin), nullptr);
    // The unit time is set through a static function and belongs to no object here, so 1 is put
    // back for whatever runs later.
    GlobalFunction::setCurFightingUnitTime(1);

    BUFF_TIP_INFO tip;
    EXPECT_TRUE(effects.FindBuffTips("a", tip));
    EXPECT_EQ(tip.isDebuff, 1);
    EXPECT_EQ(tip.tips, (std::vector<std::string>{"1", "2"}));
    // A miss leaves tip as the former hit filled it, with two tips.
    EXPECT_FALSE(effects.FindBuffTips("c", tip));
    EXPECT_EQ(tip.tips.size(), 2u);
    EXPECT_TRUE(effects.FindBuffTips("b", tip));
    EXPECT_EQ(tip.isDebuff, 0);
    std::vector<std::string> names{"old"};
    effects.GetAllSkillNameVec(names);
    EXPECT_EQ(names, (std::vector<std::string>{"x", "x"}));
}

TEST(GameTables, ContestsHavePricesAndPrizes) {
    Tables tables;
    const ArenaCfgUtils* arena = ArenaCfgUtils::getInstance();
    EXPECT_GT(arena->getApplyInfo()->needs.at(0).count, 0);
    ASSERT_EQ(arena->getBetInfo()->needs.size(), 2u);
    for (const auto& tier : arena->getBetInfo()->needs) EXPECT_GT(tier.needs.at(0).count, 0);

    const PostHouseCfgUtils* run = PostHouseCfgUtils::getInstance();
    // The bands must join without gap or overlap, starting at 0: after a band that ends at 9 the
    // next has to begin at 10.
    int next = 0;
    for (const auto& band : run->getCfg()->gameEnd.distances) {
        EXPECT_EQ(band.min, next);
        next = band.max + 1;
        EXPECT_FALSE(band.reward.empty());
        for (const auto& item : band.reward) {
            // Type 2 marks a prop, whose code must be in the prop table; codes of other types are
            // not looked up.
            EXPECT_TRUE(item.type != 2 || PropsInfoUtils::shareInstance()->getcontent(item.code)) << item.code;
        }
    }
    EXPECT_GT(run->getClearMissionCfg().min, 0);
    EXPECT_GT(run->getItemWithClassName("SpriteAddSilver")->reward.at(0).count, 0);
    for (const auto& item : run->getCfg()->items) {
        EXPECT_TRUE(engine::Files::instance().exists(item.imageName)) << item.imageName;
    }

    std::vector<std::string> skills;
    SpecialUtils::getNewInstance()->GetAllSkillNameVec(skills);
    EXPECT_FALSE(skills.empty());
    for (const std::string& skill : skills) {
        // The sheet has to be loaded first, as without its frames the length would be 0.
        ASSERT_TRUE(engine::FrameCache::instance().addSheet("skill_" + skill + "_0.plist")) << skill;
        EXPECT_GT(SpecialUtils::getNewInstance()->findSkillSJAnimation(skill, 1)->duration(), 0) << skill;
    }
    // Only these play an attack of their own over the field.
    ASSERT_TRUE(engine::FrameCache::instance().addSheet("war_share.plist"));
    for (const char* skill : {"yao_shu", "heng_sao", "gui_cai"}) {
        EXPECT_GT(SpecialUtils::getNewInstance()->findSkillGJAnimation(skill, 1, 1)->duration(), 0) << skill;
    }
}
