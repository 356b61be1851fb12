#include <gtest/gtest.h>
#include <unistd.h>

#include <ctime>
#include <filesystem>
#include <fstream>

#include "base/AttackFormula.h"
#include "base/Format.h"
#include "base/GameRoleFormula.h"
#include "base/GlobalFunction.h"
#include "data/DataService.h"
#include "engine/io/Files.h"
#include "support/Mistakes.h"
#include "tool/AllGeneralCfgUtils.h"
#include "tool/CHouseInfoUtils.h"
#include "tool/CodeMapCfgUtils.h"
#include "tool/GameRoleCfgUtils.h"
#include "tool/GeneralsTrainUtils.h"
#include "tool/HierarchyCfgUtils.h"
#include "tool/PropsInfoUtils.h"
#include "tool/RoadUtils.h"
#include "tool/SystemCfgUtils.h"
#include "tool/VipCfgUtils.h"

namespace {
/// Small tables with round numbers, in the form of the real ones.
void writeTables(const std::string& folder) {
    std::ofstream(folder + "systemConfig.xml") << R"(<t>
        <r configKey="attack_val" configValue="1.5"/> <r configKey="crit_val" configValue="0.5"/>
        <r configKey="blood_val" configValue="20"/> <r configKey="defense_val" configValue="0.7"/>
        <r configKey="speed_val" configValue="1.3"/> <r configKey="dodge_val" configValue="0.9"/>
        <r configKey="role_level_max" configValue="12"/></t>)";
    std::ofstream(folder + "hierarchyCfg.xml") << R"(<t>
        <r hierarchyLevel="0" baseProperty="1" randomProperty="2" healthAdd="100"/>
        <r hierarchyLevel="1" needPatch="20"/></t>)";
    std::ofstream(folder + "economyCfg.xml") << R"(<t>
        <r estateType="1"/> <r estateType="2" gainCoefficient="7"/></t>)";
    std::ofstream(folder + "vipConfig.xml") << R"(<t><r vipLv="0"/> <r vipLv="1" levyInc="15"/></t>)";
    std::ofstream(folder + "allGenerals.xml") << R"(<t><r name="曹操" code="1001" skillCode="4001"/></t>)";
    std::ofstream(folder + "resConfig.xml") << R"(<t>
        <r code="9999" name="锦囊" quality="2"/> <r code="10010" name="曹操碎片" quality="0"/></t>)";
    std::ofstream(folder + "codeMap.xml") << R"(<t><s/><Worksheet name="武将编码"><Table><Row/><Row>
        <Cell><Data>1001</Data></Cell><Cell><Data>cao_cao</Data></Cell><Cell><Data>曹操</Data></Cell>
        </Row></Table></Worksheet></t>)";
    std::ofstream roles(folder + "gameRoleCfg.xml");
    std::ofstream generals(folder + "generalsCfg.xml");
    roles << "<t>";
    generals << "<t>";
    for (int level = 1; level <= 12; ++level) {
        roles << "<r lv='" << level << "' maxExp='" << 100 * level << "' lineupMax='" << 3 + level / 5 << "'/>";
        generals << "<r lv='" << level << "' exp='" << 10 * level << "'/>";
    }
    roles << "</t>";
    generals << "</t>";
}

class Formulas : public testing::Test {
protected:
    /// Readers load their table once, so they all do it now.
    static void SetUpTestSuite() {
        const std::string folder = std::filesystem::temp_directory_path() / strFormat("formulas_%d/", getpid());
        std::filesystem::create_directories(folder);
        writeTables(folder);
        engine::Files::instance().setSearchPaths({folder});
        SystemCfgUtils::shareInstance();
        HierarchyCfgUtils::shareInstance();
        CHouseInfoUtils::shareInstance();
        VipCfgUtils::shareInstance();
        AllGeneralCfgUtils::shareInstance();
        PropsInfoUtils::shareInstance();
        CodeMapCfgUtils::shareInstance();
        GameRoleCfgUtils::shareInstance();
        GeneralsTrainUtils::shareInstance();
        std::filesystem::remove_all(folder);
    }
    void SetUp() override { DataService::reset(); }

    DataService* store() { return DataService::getInstance(); }
    GameRoleModule* role() { return store()->getGameRole(); }
};
}  // namespace

TEST_F(Formulas, AttributesAreCutNotRounded) {
    EXPECT_EQ(AttackFormula::computeAttack(7), 10u);
    EXPECT_EQ(AttackFormula::computeBlood(7), 140);
    EXPECT_EQ(AttackFormula::computeAttack(4000000000u), 4294967295u);
}

TEST_F(Formulas, FirePowerOfEachForm) {
    // attack 10, crit 3, blood 140, defence 4, speed 9, dodge 6
    EXPECT_EQ(AttackFormula::computeFirePower(7, 7, 7, 1), 30);  // 5 + 0.9 + 14 + 1.2 + 5.4 + 3.6
    const struct {
        int kind, power;
    } cases[] = {{ga_crit, 2},  {ga_attack, 3}, {ga_defense, 2}, {ga_health, 14},
                 {ga_speed, 4}, {ga_power, 5},  {ga_dodge, 4},   {ga_agility, 8}};
    std::vector<BattleFormulaInfo> all;
    int sum = 0;
    for (const auto& [kind, power] : cases) {
        all.push_back({GENERAL_ATRRTIBUTE(kind), 7});
        sum += power;
        EXPECT_EQ(AttackFormula::computeFirePower(GENERAL_ATRRTIBUTE(kind), 7, 1), power) << kind;
    }
    all.push_back({GENERAL_ATRRTIBUTE(9), 7});  // counts nothing
    EXPECT_EQ(AttackFormula::computeFirePower(&all, 1), sum);
    EXPECT_EQ(takeMistakes(), 1);
}

TEST_F(Formulas, AGeneralGetsAllPointsOfHisLevels) {
    GeneralModule general;
    general.level = 31;
    general.basePower = 5;
    general.baseHealth = 3;
    general.baseAgility = 2;
    general.powerPoints = 4;
    GlobalFunction::initGeneralInfo(&general);
    EXPECT_EQ(general.power, 5 + 16 + 4);
    EXPECT_EQ(general.health, 3 + 9 + 100);
    EXPECT_EQ(general.agility, 2 + 6);
    EXPECT_EQ(general.freePoints, 30 * 2 - 4);
    EXPECT_EQ(general.attack, 37);

    general.hierarchy = 9;  // a rank without a row
    general.level = 1;
    GlobalFunction::initGeneralInfo(&general);
    EXPECT_EQ(general.power, 25);
}

TEST_F(Formulas, TheRoleRisesAsFarAsItsExperienceGoes) {
    const struct {
        int level, exp, newLevel, newExp;
    } cases[] = {{5, 499, 5, 499},     {5, 500, 6, 0},       {5, 1150, 7, 50},
                 {12, 5000, 12, 5000}, {11, 5000, 12, 3900}, {-2000000000, 150, 2, 50}};
    for (const auto& [level, exp, newLevel, newExp] : cases) {
        role()->level = level;
        role()->exp = exp;
        EXPECT_EQ(GlobalFunction::computerRoleLv(), newLevel != level);
        EXPECT_EQ(role()->level, newLevel);
        EXPECT_EQ(role()->exp, newExp);
        EXPECT_EQ(role()->max_exp, newLevel * 100);
    }
}

TEST_F(Formulas, AGeneralStopsAtHisCap) {
    const struct {
        int roleLevel, level, exp, newLevel, newExp;
    } cases[] = {
        {6, 9, 1000, 9, 0}, {6, 5, 55, 6, 5}, {6, 5, 185, 8, 5}, {6, 7, 1000, 9, 0}, {6, -2000000000, 15, 2, 5}};
    GeneralModule general;
    general.generalCode = 1001;
    store()->getGeneralsList() = {&general};
    for (const auto& [roleLevel, level, exp, newLevel, newExp] : cases) {
        role()->level = roleLevel;
        general.level = level;
        general.exp = 0;
        EXPECT_EQ(GlobalFunction::addGeneralExp(1001, exp), exp);
        EXPECT_EQ(general.level, newLevel);
        EXPECT_EQ(general.exp, newExp);
    }
    EXPECT_EQ(GlobalFunction::addGeneralExp(1002, 10), 0);
}

TEST_F(Formulas, SilverOfOwnEstates) {
    EstateModule estate;
    store()->getEstateList().assign(3, &estate);
    role()->level = 10;
    const RoadInfo shop{.buildType = 1};
    const RoadInfo house{.buildType = 2};
    EXPECT_EQ(GlobalFunction::getOwnerYinbi(&shop), 8000);
    EXPECT_EQ(GlobalFunction::getOwnerYinbi(&house), 12100);
    store()->getVIPInfoModule()->vipLevel = 1;
    EXPECT_EQ(GlobalFunction::getOwnerYinbi(&shop), 9200);
    EXPECT_EQ(GlobalFunction::getOwnerYinbi(&house), 13915);
    EXPECT_EQ(GlobalFunction::getEarchPerMin(2), 7);
    EXPECT_EQ(GlobalFunction::getEarchPerMin(3), 0);
}

TEST_F(Formulas, TellsWhenTheNextGeneralMayJoin) {
    EXPECT_EQ(GlobalFunction::getNextEmbattleLv(4), "主公等级达到10级时可上阵第5个武将,主公请继续加油吧");
    EXPECT_EQ(GlobalFunction::getNextEmbattleLv(5), "上阵武将已达上限...");
}

TEST(GameRoleFormula, FixedCurves) {
    EXPECT_EQ(GameRoleFormula::computeRoleExp(1), 55u);
    EXPECT_EQ(GameRoleFormula::computeRoleExp(3), 1485u);
    EXPECT_EQ(GameRoleFormula::computeGeneralsExp(2), 432u);
    EXPECT_EQ(GameRoleFormula::computeGeneralsExp(10), 1857u);
    EXPECT_EQ(GameRoleFormula::computeProfitRate(1999, 3, 2), 9 * 40 * 2);
    unsigned gold = 0;
    unsigned long long exp = 0;
    GameRoleFormula::computerGeneralsExp_SpeadGod_PerMin(10, gold, exp);
    EXPECT_EQ(gold, 44u);
    EXPECT_EQ(exp, 17u);
    unsigned level = 1;
    exp = 0;
    GameRoleFormula::expendMobility(level, exp, 8);  // 7 each
    EXPECT_EQ(level, 2u);
    EXPECT_EQ(exp, 1u);
}

TEST(GameRoleFormula, TrainingEndsWhenTheMoneyDoes) {
    const int now = static_cast<int>(std::time(nullptr));
    for (const unsigned money : {30u, 120u}) {
        signed char mode = 2;
        int end = now - 10;
        int last = end - 300;
        unsigned level = 1;
        unsigned long long exp = 0;
        unsigned left = money;
        const bool paid = money >= 50;
        EXPECT_EQ(GameRoleFormula::computeTrainExpAndMoney(mode, end, level, last, exp, left), paid ? 0 : -1);
        EXPECT_EQ(left, paid ? money - 50 : money);
        EXPECT_EQ(exp, paid ? 20u : 0u);
        EXPECT_EQ(mode, 0);
        EXPECT_EQ(end, 0);
    }
}

TEST(Texts, Countdowns) {
    const std::pair<long, const char*> cases[] = {
        {0, "00:00:00"},        {3725, "01:02:05"},   {86399, "23:59:59"},       {86400, "1天00:00:00"},
        {90061, "1天01:01:01"}, {-86400, "00:00:00"}, {8640000, "100天00:00:00"}};
    for (const auto& [seconds, text] : cases) EXPECT_EQ(GlobalFunction::formatTime(seconds), text);
}

TEST(Texts, RandomNumbersLeaveOutTheUpperBound) {
    srand48(7);
    bool seen[7] = {};
    for (int i = 0; i < 200; ++i) seen[GlobalFunction::randomNumber(i % 2 ? 1 : 6, i % 2 ? 6 : 1)] = true;
    EXPECT_TRUE(!seen[0] && seen[1] && seen[5] && !seen[6]);
    srand48(7);
    const long next = lrand48();
    srand48(7);
    EXPECT_EQ(GlobalFunction::randomNumber(5, 5), 0);  // draws nothing
    EXPECT_EQ(lrand48(), next);
}

TEST(Texts, ShowsBytes) {
    const unsigned char bytes[] = {0x01, 0xAB};
    EXPECT_EQ(GlobalFunction::printMemory(bytes, 2), "01 AB ");
    EXPECT_EQ(GlobalFunction::printMemory(bytes, -1), "");
}

TEST_F(Formulas, PicturesAndWordsOfCodes) {
    const std::pair<std::string, const char*> cases[] = {
        {GlobalFunction::getGuobiePng(1005), "v1_leitai_guo_qun.png"},
        {GlobalFunction::getGuobiePng(2010), "v1_leitai_guo_wei.png"},
        {GlobalFunction::getGuobiePng(4003), "v1_leitai_guo_wu.png"},
        {GlobalFunction::getGuobiePng(5001), "v1_leitai_guo_shu.png"},
        {GlobalFunction::getSkill2PNGNameByCode(4005), "skill205.png"},
        {GlobalFunction::getSkill2PNGNameByCode(4123), "skill223.png"},
        {GlobalFunction::getSkill2PNGNameByCode(3999), ""},
        {GlobalFunction::getPropsImageName(9999), "props9999.png"},
        {GlobalFunction::getPropsImageName(10010), "avatar_cao_cao.png"},
        {GlobalFunction::getPropsImageName(20010), "avatar_gong_sun_zhan.png"},
        {GlobalFunction::getPropsQuality(9999), "v1_cailiaodaoju_3.png"},
        {GlobalFunction::getPropsQuality(1), "v1_cailiaodaoju_1.png"},
        {GlobalFunction::getPropsQuality(10000), "v1_suipian.png"},
        {GlobalFunction::getStringByType(2, 9999), "道具"},
        {GlobalFunction::getStringByType(2, 10010), "碎片"},
        {GlobalFunction::getStringByType(2, 10020), ""},
        {GlobalFunction::getStringByType(10, 0), "军令"},
        {GlobalFunction::getStringByType(11, 0), ""},
        {GlobalFunction::getDescription(2, 9999, 1), "锦囊"},
        {GlobalFunction::getDescription(1, 1001, 1), "曹操"},
        {GlobalFunction::getDescription(5, 9999, 1), ""},
    };
    for (const auto& [got, wanted] : cases) EXPECT_EQ(got, wanted);
}

TEST_F(Formulas, ABreakthroughNeedsFragmentsAndANextRank) {
    PropModule some{.code = 10010, .count = 12};
    PropModule more{.code = 10010, .count = 8};
    store()->getPropList() = {&some};
    EXPECT_FALSE(GlobalFunction::isGeneralTupo(0, 1001));
    store()->getPropList() = {&some, &more};
    EXPECT_TRUE(GlobalFunction::isGeneralTupo(0, 1001));
    EXPECT_FALSE(GlobalFunction::isGeneralTupo(1, 1001));
}

TEST_F(Formulas, AFreeSilkBagOfEitherKindCounts) {
    const struct {
        int time, count, second;
        bool ready;
    } cases[] = {{0, 1, 50, true}, {0, 0, 50, false}, {9, 1, 50, false}, {9, 0, 0, true}};
    for (const auto& [time, count, second, ready] : cases) {
        role()->free_jinnang_time = time;
        role()->free_jinnang_count = count;
        role()->second_jinnang_time = second;
        EXPECT_EQ(GlobalFunction::checkFreeJinnag(), ready);
    }
}
