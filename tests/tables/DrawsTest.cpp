/*
 * Checks the tables from which prizes are drawn: silk bags, tavern fields and the black market.
 * Short tables with known weights are drawn from thousands of times after a fixed seed, and the
 * counts are compared with the shares; other cases cover bad indexes, prizes turned into fragments
 * and offers kept across a restart. The last test walks the packed tables and looks up their codes
 * in the prop and general tables. DataService is process-wide, so tests that depend on the player
 * reset it first.
 */
#include <gtest/gtest.h>

#include <cstdlib>

#include "data/DataService.h"
#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include "support/Mistakes.h"
#include "support/Table.h"
#include "tool/BlackMarketCfgUtils.h"
#include "tool/GeneralCfgUtils.h"
#include "tool/GropRandom.h"
#include "tool/GropWuJiang.h"
#include "tool/MysteryGiftCfgUtils.h"
#include "tool/PropsInfoUtils.h"

namespace {

/// Entries for all generals of the game but one.
std::string allBut(int code) {
    Tables tables;
    std::string entries;
    for (const auto& [other, general] : *GeneralCfgUtils::shareInstance()->getGeneralCfgInfo()) {
        if (other != code) entries += "<e code='" + std::to_string(other) + "'/>";
    }
    return entries;
}

}  // namespace

// The draw has 99 equally likely outcomes, so 9900 draws give about 100 for each point of
// probability. The shares of 30 and 20 take 3000 and 2000, and the 49 outcomes left over give 4900
// empty prizes with code 0. The 2000 are split between two of three entries, as the last one is
// never drawn.
TEST(SilkBags, SharesOfTheRows) {
    Tables tables{{"mysteryGiftLowCfg.xml",
                   "<t><k><r type='prop' probability='0'><e code='9'/></r>"
                   "<r type='prop' probability='30'><e code='1' value='2'/></r>"
                   "<r type='other' probability='20'><e code='2'/><e code='3'/><e code='4'/></r></k>"
                   "<k><r type='prop' probability='100'/></k></t>"}};
    MysteryGiftCfgUtils bags;
    // The fixed seed makes the run repeatable; the tolerances below need not allow for unlucky
    // runs.
    srand48(1);
    std::map<int, int> drawn;
    for (int i = 0; i < 9900; ++i) {
        const GiftItemInfo prize = bags.unpackGift(1);
        ++drawn[prize.code];
        if (prize.code == 1) {
            EXPECT_EQ(prize.count, 2);
        }
        if (prize.code == 2) {
            EXPECT_EQ(prize.type, "other");
        }
    }
    // Must come before the lookups below, since operator[] would add a missing code and change the
    // size.
    EXPECT_EQ(drawn.size(), 4u);  // neither the row without a share nor the last entry
    EXPECT_NEAR(drawn[1], 3000, 250);
    EXPECT_NEAR(drawn[2], 1000, 150);
    EXPECT_NEAR(drawn[3], 1000, 150);
    EXPECT_NEAR(drawn[0], 4900, 250);  // no row for it: no prize

    // Bags are counted from 1, so -1, 0 and 3 name none. Bag 2 exists, but its row has no entries,
    // and that also gives code 0.
    for (int kit : {-1, 0, 2, 3}) {
        EXPECT_EQ(bags.unpackGift(kit).code, 0) << kit;
        EXPECT_EQ(bags.unpackGeneralGift(kit).code, 0) << kit;
    }
    // The first bag has three rows, numbered 1 to 3, so the first row of the second bag is 4.
    EXPECT_EQ(bags.getMystVec()->at(1).at(0).index, 4);  // counted through all bags
}

// In a row of type general the entries are those who can't be won, so allBut(3002) leaves 3002 as
// the sure result. unpackGift picks a row by probability, while unpackGeneralGift takes the second
// general row in both bags here, whatever its probability.
TEST(SilkBags, AGeneralWhomThePlayerHasComesAsFragments) {
    const std::string kits = "<t><k><r type='general' value='1' probability='100'>" + allBut(3002) +
                             "</r><r type='general' value='0'>" + allBut(3003) + "</r></k><k><r type='general'>" +
                             allBut(3002) + "</r><r type='general' value='6'>" + allBut(3005) + "</r></k></t>";
    Tables tables{{"mysteryGiftLowCfg.xml", kits.c_str()}};
    DataService::reset();
    MysteryGiftCfgUtils bags;

    GiftItemInfo prize = bags.unpackGift(1);
    EXPECT_EQ(prize.type, "general");
    EXPECT_EQ(prize.code, 3002);
    EXPECT_EQ(prize.count, 1);
    EXPECT_EQ(bags.unpackGeneralGift(1).code, 3003);
    EXPECT_EQ(bags.unpackGeneralGift(2).code, 3005);
    EXPECT_EQ(bags.unpackGeneralGift(2).count, 6);

    DataService::getInstance()->addGeneral({.generalCode = 3002, .level = 1, .hierarchy = 2});
    EXPECT_EQ(bags.unpackGift(1).type, "general");  // met, but never won
    // A sortValue above 0 makes the general count as owned. From now on the same draw gives a prop
    // whose code is the general's times ten, 3002 to 30020.
    DataService::getInstance()->getGeneralsList().at(0)->sortValue = 1;
    EXPECT_TRUE(MysteryGiftCfgUtils::hasThisGeneraly(3002, 2));
    EXPECT_FALSE(MysteryGiftCfgUtils::hasThisGeneraly(3002, 3));
    prize = bags.unpackGift(1);
    EXPECT_EQ(prize.type, "prop");
    EXPECT_EQ(prize.code, 30020);
    EXPECT_EQ(prize.count, 5);
    EXPECT_TRUE(prize.converted);

    // Pairs of grade and number of fragments. Grades 1, 2 and 6 have numbers of their own and the
    // others tried here give 5, so the way back from 5 can't tell them apart and yields 0.
    const int fragments[][2] = {{-1, 5}, {0, 5}, {1, 12}, {2, 25}, {3, 5}, {6, 50}, {7, 5}};
    for (const auto& [grade, count] : fragments) {
        EXPECT_EQ(MysteryGiftCfgUtils::changeToSuipian(1, grade).count, count) << grade;
        const int back = grade == 1 || grade == 2 || grade == 6 ? grade : 0;
        EXPECT_EQ(MysteryGiftCfgUtils::changeToGen(10, count).count, back) << grade;
    }
}

// The row with weight 0 is dropped, which makes 'a' field 0. Its weight of 53 covers 52 of the 99
// outcomes, hence 5200 of 9900 draws; 'b' gets the other 47.
TEST(TavernTables, FieldsByWeight) {
    Tables tables{{"GropRandom.xml",
                   "<t><r random='0'/><r random='53' pic_name='a'><reward1><i rewardType='6' rewardCode='1' "
                   "rewardCnt='7'/></reward1><reward2/><reward4/></r><r random='47' pic_name='b'/></t>"}};
    DataService::reset();
    GropRandom fields;
    EXPECT_EQ(fields.getPicName(), (std::vector<std::string>{"a", "b"}));
    srand48(1);
    int first = 0;
    for (int i = 0; i < 9900; ++i) first += fields.getRandom()->id == 0;
    EXPECT_NEAR(first, 5200, 250);
    EXPECT_EQ(fields.getAllData().at(0).vec_reward.size(), 2u);  // up to the first gap

    // A reward of type 6 is replaced when it is asked for: it becomes a prop with the code
    // tavern_grade times ten, here 30020, and keeps its count of 7.
    DataService::getInstance()->getGameRole()->tavern_grade = 3002;
    const auto* reward = fields.getReward(0, 1);
    ASSERT_EQ(reward->size(), 1u);
    EXPECT_EQ(reward->at(0).type, 2);
    EXPECT_EQ(reward->at(0).code, 30020);
    EXPECT_EQ(reward->at(0).count, 7);

    // Fields count from 0 but rewards from 1. Each of these four lookups misses, returns null and
    // is counted as a mistake.
    EXPECT_EQ(fields.getReward(0, 0), nullptr);
    EXPECT_EQ(fields.getReward(0, 3), nullptr);
    EXPECT_EQ(fields.getReward(2, 1), nullptr);
    EXPECT_EQ(fields.getPicName(2), nullptr);
    EXPECT_EQ(takeMistakes(), 4);

    // This second stage lies over the first, so the new reader sees its table. getRandom may
    // return null, and callers have to allow for that.
    Tables empty{{"GropRandom.xml", "<t><r random='5'/></t>"}};
    EXPECT_EQ(GropRandom().getRandom(), nullptr);
}

// Offers are sorted by Position minus 1, so position 3 lands at index 2. Numbers are read
// leniently: ' 12x' gives 12. The row with position 1 comes after the unknown 7 and is no longer
// read, which leaves class 0 empty.
TEST(BlackMarket, SixOffersSurviveARestart) {
    Tables tables{{"blackProps.xml",
                   "<t><r><Position>3</Position><Count> 12x</Count><Discount>x</Discount><Name>a</Name></r>"
                   "<r><Position>7</Position></r><r><Position>1</Position></r></t>"}};
    DataService::reset();
    BlackMarketCfgUtils market;
    ASSERT_EQ(market.getAll()->size(), 2u);  // an unknown class ends the load
    ASSERT_EQ(market.getClassifyProps()->size(), 6u);
    EXPECT_EQ(market.getClassifyProps()->at(2).at(0).count, 12);
    EXPECT_TRUE(market.getClassifyProps()->at(0).empty());

    EXPECT_FALSE(market.loadSix());
    // Five entries are refused with a log line, and nothing is stored.
    std::vector<BLACK_MARKET> six(5);
    market.saveSix(&six);
    EXPECT_TRUE(tables.wasLogged("saveSix 中传入的vec_six的大小必须等于6"));
    for (int i = 0; i < 5; ++i) six[i] = {.no = i, .position = i + 1, .code = 9001, .name = "剑", .discount = -1};
    six[1].used = 110;
    six.emplace_back();  // without a name it counts as missing
    market.saveSix(&six);
    EXPECT_FALSE(market.loadSix());
    // The load fails as a whole, yet the five offers that have a name are kept in the list.
    EXPECT_EQ(market.getSix()->size(), 5u);

    six[5] = {.no = 5, .name = "last", .count = 2, .silver = 3, .gold = 4, .rand = 5, .method = 6, .order = 7};
    market.saveSix(&six);
    // The local reader lives on through the restart, so loadSix must bring the values back from
    // what was saved. Position is not among them: it was 2 and returns as 0.
    tables.restart();
    ASSERT_TRUE(market.loadSix());
    const auto& stored = *market.getSix();
    EXPECT_EQ(stored[1].used, 110);
    EXPECT_EQ(stored[1].discount, -1);
    EXPECT_EQ(stored[1].name, "剑");
    EXPECT_EQ(stored[1].position, 0);
    // Three fields in one number: 3 * 100 + 4 * 10 + 7.
    EXPECT_EQ(stored[5].silver * 100 + stored[5].gold * 10 + stored[5].order, 347);

    DataService::getInstance()->setGameRoleID(77);
    EXPECT_FALSE(market.loadSix());  // another role
    EXPECT_EQ(takeMistakes(), 1);
}

// --- The prizes of the game ---

TEST(GameTables, EveryPrizeExists) {
    Tables tables;
    const auto isProp = [](int code) { return PropsInfoUtils::shareInstance()->getcontent(code) != nullptr; };
    const auto isGeneral = [](int code) { return GeneralCfgUtils::shareInstance()->getGeneralBaseByCode(code); };

    const auto& kits = *MysteryGiftCfgUtils::shareInstance()->getMystVec();
    ASSERT_EQ(kits.size(), 2u);
    for (int kit : {1, 2}) {
        int shares = 0;
        for (const MysteryGiftCfgInfo& row : kits[kit - 1]) {
            shares += row.probability;
            if (row.type == "prop") {
                // Guards the look at the last but one entry below. The last two must be equal
                // because the last is never drawn, so a different prop there could not be won.
                ASSERT_GE(row.items.size(), 3u);
                EXPECT_EQ(row.items.back().code, row.items.end()[-2].code)
                    << "is never drawn: no other may stand there";
            }
            for (const GiftItemInfo& item : row.items) {
                EXPECT_TRUE(row.type == "general" ? isGeneral(item.code) != nullptr : isProp(item.code)) << item.code;
            }
        }
        EXPECT_EQ(shares, 100);
        for (int i = 0; i < 100; ++i) {
            const GiftItemInfo prize = MysteryGiftCfgUtils::shareInstance()->unpackGift(kit);
            // Tells the two kinds of prize apart by size: codes of generals stay below 5000, while
            // fragments have ten times the code, such as 30020.
            EXPECT_TRUE(prize.type == "general" ? prize.code > 0 && prize.code < 5000 : isProp(prize.code))
                << prize.code;
        }
        EXPECT_GT(MysteryGiftCfgUtils::shareInstance()->unpackGeneralGift(kit).code, 0);
    }

    EXPECT_TRUE(GropRandom::getInstance()->getRandom());
    for (const GROP_RAND_XML& field : GropRandom::getInstance()->getAllData()) {
        EXPECT_EQ(field.vec_reward.size(), 5u) << field.id;
        EXPECT_TRUE(engine::Files::instance().exists(field.pic_name)) << field.pic_name;
        for (const auto& items : field.vec_reward) {
            for (const auto& item : items) EXPECT_TRUE(item.type != 2 || isProp(item.code)) << item.code;
        }
    }
    EXPECT_FALSE(GropWuJiang::shareInstance()->getWuJiang()->empty());
    for (const GROP_WJ_XML& general : *GropWuJiang::shareInstance()->getWuJiang()) {
        // The general may be handed out as fragments, so the prop with ten times the code must
        // exist as well.
        EXPECT_TRUE(isGeneral(general.code) && isProp(general.code * 10)) << general.code;
    }
    for (const auto& goods : *BlackMarketCfgUtils::shareInstance()->getClassifyProps()) EXPECT_GE(goods.size(), 2u);
    for (const BLACK_MARKET& good : *BlackMarketCfgUtils::shareInstance()->getAll()) {
        EXPECT_TRUE(isProp(good.code)) << good.code;
    }
}
