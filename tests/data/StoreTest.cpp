/*
 * Hands DataService the records that replies and pushes carry, and checks what it keeps for the
 * role, generals, items, buffs, mail, friends and chapter chests. The fixture starts from a reset
 * store with the list of generals initialised. Some tests hold a pointer to a record while the
 * store changes: a record that is updated, used up or removed can still be read through it.
 * Duplicates, overflow, unknown codes and rows out of range are tried as well.
 */
#include <gtest/gtest.h>

#include "data/DataService.h"
#include "support/Stage.h"
#include "tool/GameRoleCfgUtils.h"
#include "tool/SystemCfgUtils.h"

namespace {

/// An account that has just logged in, with the packed tables.
struct StoreTest : testing::Test {
    StoreTest() {
        DataService::reset();
        store = DataService::getInstance();
        store->initGeneralInfoList();
        role = store->getGameRole();
    }

    // EXPECT and not ASSERT, because ASSERT's plain return doesn't compile in a function that
    // returns a value; a level not in the table fails the test but still yields a row.
    GameRoleCfgInfo level(int level) const {
        GameRoleCfgInfo row;
        EXPECT_TRUE(GameRoleCfgUtils::shareInstance()->getRoleInfo(level, row));
        return row;
    }

    Stage stage;
    DataService* store;
    GameRoleModule* role;
};

constexpr int kLuBu = 1001;
constexpr int kDiaoChan = 1002;

template <class Records, class Member>
auto each(const Records& records, Member member) {
    // The element type comes from an unevaluated expression, so front() is never called and an
    // empty list is fine.
    std::vector<std::decay_t<decltype(records.front()->*member)>> list;
    for (const auto* record : records) list.push_back(record->*member);
    return list;
}
using Ids = std::vector<std::uint64_t>;

}  // namespace

TEST_F(StoreTest, RoleReplyFillsTheRole) {
    // Larger than 32 bits: cut to an int it would become 7.
    constexpr std::uint64_t kId = 0x1'0000'0007;
    store->setGameRoleID(kId);
    store->addRoleBase({.roleId = kId, .name = "曹操", .sex = 1, .figure = 4});
    store->addRoleBase({.roleId = 9, .name = "other"});

    // Five more than level 3 asks for, so the role goes up to 4 and keeps 5, while gift_level
    // stays at the 3 that was sent.
    store->setGameRole({.gold = 11, .streetId = 7, .exp = level(3).maxExp + 5, .level = 3, .silver = 22});
    EXPECT_EQ(role->role_id, static_cast<std::int64_t>(kId));
    EXPECT_EQ(role->name, "曹操");
    EXPECT_EQ(role->figure, 4);
    EXPECT_EQ(role->street_id, 2);
    EXPECT_EQ(role->level, 4);  // the experience was enough for one more
    EXPECT_EQ(role->gift_level, 3);
    EXPECT_EQ(role->getExp(), 5);
    EXPECT_EQ(role->max_exp, level(4).maxExp);
    EXPECT_EQ(role->getGold(), 11);
    EXPECT_EQ(role->getSliver(), 22);
    EXPECT_GT(role->mobility_max, 0);

    store->setGameRole({.exp = 8, .level = 3});  // a reload states the experience, it doesn't add it
    EXPECT_EQ(role->getExp(), 8);
}

TEST_F(StoreTest, MoneyAndStamina) {
    role->setSliver(300);
    // Silver stops at zero, whereas gold may go negative: 300 - 500 leaves -200.
    role->subSliver(500);
    EXPECT_EQ(role->getSliver(), 0);
    role->setGold(300);
    role->subGold(500);
    EXPECT_EQ(role->getGold(), -200);

    role->setSliver(2'000'000'000);
    // The sum of 4,000,000,000 doesn't fit in an int, so it ends at the largest one.
    role->addSliver(2'000'000'000);
    EXPECT_EQ(role->getSliver(), 2'147'483'647);

    role->level = 3;
    const int exp = level(3).exp;
    role->subMobility(1);  // there is none
    EXPECT_EQ(role->getExp(), 0);
    role->mobility = 2;
    // Experience follows the amount asked for and not the 2 points left: 3 x exp, though with no
    // points at all, as above, there is none.
    role->subMobility(3);
    EXPECT_EQ(role->mobility, 0);
    EXPECT_EQ(role->getExp(), 3 * exp);
    // The activity doubles the gain: one point now gives 2 x exp, which makes 5 x exp in total.
    store->addActivityInfo({.id = 1, .value = 2});
    role->mobility = 2;
    role->subMobility(1);
    EXPECT_EQ(role->getExp(), 5 * exp);

    role->level = SystemCfgUtils::shareInstance()->getCfgIntValue("role_level_max");
    role->addExp(1'000'000);
    EXPECT_EQ(role->getExp(), 5 * exp);
}

TEST_F(StoreTest, GeneralsTakeTheirTableRow) {
    // The points are added to the table's power, and an assist skill of 0 is replaced by the
    // table's default. Code 77 has no row and gets tecCode -1.
    store->addGeneral({.generalCode = kLuBu, .powerPoints = 5, .assistSkillCode = 0});
    store->addGeneral({.generalCode = 77, .assistSkillCode = 0});
    const GeneralBase* base = store->getGeneralsInfo(kLuBu);
    ASSERT_NE(base, nullptr);
    const GeneralModule& known = *store->getGeneralsList()[0];
    EXPECT_EQ(known.name, "吕布");
    EXPECT_EQ(known.typeName, "力量");
    EXPECT_EQ(known.power, base->power + 5);
    EXPECT_EQ(known.assistSkillCode, base->defaultAssistSkill);
    EXPECT_GT(known.attack, 0);
    EXPECT_EQ(known.skillName, "无双");
    const GeneralModule& unknown = *store->getGeneralsList()[1];
    EXPECT_EQ(unknown.tecCode, -1);
    EXPECT_EQ(unknown.power, 0);
}

TEST_F(StoreTest, GeneralReceivedAgainStaysTheSameRecord) {
    store->addGeneral({.generalCode = kLuBu, .level = 7, .hierarchy = 1, .powerPoints = 3, .exp = 40});
    store->addGeneral({.generalCode = kDiaoChan});
    GeneralModule* held = store->getGeneralsList().front();  // as an open window does

    // A higher grade of a general already held updates his record and moves it to the end. What
    // the message leaves out, level, experience and points, is kept, and a window holding the
    // pointer sees the change.
    store->addGeneral({.generalCode = kLuBu, .hierarchy = 2});
    ASSERT_EQ(each(store->getGeneralsList(), &GeneralModule::generalCode), (std::vector{kDiaoChan, kLuBu}));
    EXPECT_EQ(store->getGeneralsList().back(), held);
    EXPECT_EQ(held->hierarchy, 2);
    EXPECT_EQ(held->level, 7);
    EXPECT_EQ(held->exp, 40);
    EXPECT_EQ(held->powerPoints, 3);

    store->addGeneral({.generalCode = kLuBu});  // a lower grade is one more general
    EXPECT_EQ(store->getGeneralsList().size(), 3u);
}

TEST_F(StoreTest, GeneralsAreSortedAndGrow) {
    const int rows[][4] = {{3, 10, 0, 1}, {3, 10, 0, 2}, {3, 12, 5, 1}, {4, 1, 9, 1}};  // the worst first
    for (int i = 0; i < 4; ++i) {
        const auto& [grade, level, won, skillLevel] = rows[i];
        store->addGeneral({.generalCode = kLuBu + i,
                           .level = level,
                           .hierarchy = grade,
                           .promoteLevel = skillLevel,
                           .sortValue = won});
    }
    // Grade decides first: 1004 leads with level 1. The last two differ in skill level alone,
    // which puts 1002 before 1001.
    store->sortGenerals();
    EXPECT_EQ(each(store->getGeneralsList(), &GeneralModule::generalCode), (std::vector{1004, 1003, 1002, 1001}));

    role->level = 9;
    store->modifyGeneralExp(1001, 2'000'000'000);
    const GeneralModule& grown = *store->getGeneralsList().back();
    EXPECT_GE(grown.level, 14);  // 9 x 1.5 + 0.5: his experience stops counting there
    EXPECT_EQ(grown.exp, 0);
    EXPECT_GT(grown.freePoints, 0);
}

TEST_F(StoreTest, BagAndBuffs) {
    store->addProp({.id = 5, .code = 1001, .count = 2});
    store->addProp({.id = 6, .code = 1001, .count = 3});
    ASSERT_EQ(store->getPropList().size(), 1u);
    PropModule* prop = store->getPropList().front();
    EXPECT_EQ(prop->id, 5);
    // Both stacks went into the first record: 2 + 3 - 4 leaves 1, and taking 9 more stops at 0.
    store->delProp(1001, 4);
    EXPECT_EQ(prop->count, 1);
    store->delProp(1001, 9);
    EXPECT_TRUE(store->getPropList().empty());
    EXPECT_EQ(prop->count, 0);  // its window is still open

    store->addPropUse(4013, 77);
    // Gives the entry its id: from here on it is found by 12, until it is deleted by its code.
    store->modifyPropUse(4013, 12);
    EXPECT_EQ(store->getPropCode(12), 4013);
    EXPECT_EQ(store->getEstateIdPropUse(12), 77);
    store->delPropUse(4013);
    EXPECT_EQ(store->getPropCode(12), -1);
    EXPECT_EQ(DataService::getPropPercentage(4013), 0.15f);
    EXPECT_EQ(DataService::getEffectType(4054), 6);
    EXPECT_EQ(DataService::getEffectType(4005), -1);

    // The order of the rows matters, since a row builds on the buffs left by those before it.
    // Counts add up but stop at 127, the most an int8_t holds: 122 + 10 would wrap to -124.
    const struct {
        int code, count;
        std::vector<int> codes, counts;
    } steps[] = {
        {4001, 3, {4001}, {3}},
        {4001, 2, {4001}, {5}},
        {4021, 2, {4021}, {2}},  // takes the place of 4001
        {4002, 1, {4021, 4002}, {2, 1}},
        {4021, 120, {4021, 4002}, {122, 1}},
        {4021, 10, {4021, 4002}, {127, 1}},
    };
    for (const auto& step : steps) {
        store->addOrIncBuff({.code = step.code, .count = static_cast<std::int8_t>(step.count)});
        EXPECT_EQ(each(store->getBuffList(), &BuffModule::code), step.codes);
        const auto counts = each(store->getBuffList(), &BuffModule::count);
        EXPECT_EQ(std::vector<int>(counts.begin(), counts.end()), step.counts);
    }
    EXPECT_TRUE(stage.wasPosted(news::kBuffsChanged));
    EXPECT_FALSE(store->isCanUse(4001));
    EXPECT_TRUE(store->isCanUse(4003));
    store->delBuff(4002);
    EXPECT_EQ(each(store->getBuffList(), &BuffModule::code), std::vector{4021});
}

TEST_F(StoreTest, EstatesKnowTheirBuilding) {
    role->street_id = 2;
    store->addEstate({.estateId = 1, .buildingCode = 99999, .occupyTime = -1});
    EXPECT_EQ(store->getEstateList()[0]->occupyTime, 1800);
    EXPECT_EQ(store->getEstateList()[0]->estateType, 0);
}

TEST_F(StoreTest, PushedMailStandsFirst) {
    for (const std::uint64_t id : {1, 2, 3}) store->addFriendEmail({.id = id}, false);
    // Pushed mail goes to the front: 4, then 5 before it. The second 2 is a duplicate, which is
    // dropped and doesn't move the first.
    for (const std::uint64_t id : {4, 5, 2}) store->addFriendEmail({.id = id}, true);
    EXPECT_EQ(each(store->getFriendEmails(), &SMS_LOAD::UP_DATA::id), (Ids{5, 4, 1, 2, 3}));
    store->deleEmail(1, 3);  // no such kind
    store->deleEmail(1, 1);
    EXPECT_EQ(each(store->getFriendEmails(), &SMS_LOAD::UP_DATA::id), (Ids{5, 4, 2, 3}));

    EXPECT_TRUE(store->addCombatEmail({.id = 1, .rivalName = "0123456789abcdef"}, true));
    EXPECT_FALSE(store->addCombatEmail({.id = 1}, true));
    // Cut from 16 to 15 characters.
    EXPECT_EQ(store->getCombatEmails()[0]->rivalName, "0123456789abcde");
    store->addSysEmail({.id = 1}, {{.code = 7}}, false);
    EXPECT_EQ(store->getSysEmails()[0]->attachments.size(), 1u);
    store->clearEmail(0);
    EXPECT_TRUE(store->getSysEmails().empty());
    EXPECT_EQ(store->getCombatEmails().size(), 1u);
}

TEST_F(StoreTest, RemovedFriendsCanStillBeRead) {
    store->addFriend({.roleId = 3, .name = "first"});
    store->addFriend({.roleId = 3, .name = "second"});
    const FriendsModule* friendOfMine = store->getFriends().at(3);
    store->deleFriend(3);
    EXPECT_TRUE(store->getFriends().empty());
    EXPECT_EQ(friendOfMine->name, "first");

    store->setReFriInfo({.roleId = ~0ull});
    store->setReFriInfo({.roleId = 4});
    EXPECT_FALSE(store->delReFriModule(~0ull));
    EXPECT_TRUE(store->delReFriModule(4));
}

TEST_F(StoreTest, ChapterChests) {
    store->updateChallengeRewardStatus({.chapter = 1, .levels = {0, 0, 1}});
    // Chapters count from 1 in the message and from 0 in the query, so chapter 1 above is row 0.
    // Chapters 0 and 9 are ignored, and the loop below also asks for rows and levels out of range.
    store->updateChallengeRewardStatus({.chapter = 0, .levels = {1, 1, 1}});
    store->updateChallengeRewardStatus({.chapter = 9, .levels = {1, 1, 1}});
    for (int row = -1; row < 9; ++row) {
        for (int level = -1; level < 4; ++level) {
            EXPECT_EQ(store->isRewardIsReceived(row, level), row == 0 && level == 2) << row << " " << level;
        }
    }
}
