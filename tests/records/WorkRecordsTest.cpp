/*
 * Compares the requests that write() makes, and the replies that read() takes apart, with bytes
 * spelt out by hand. A request goes from a filled UP_DATA through written() into an Image; a reply
 * goes from an Image through the helper read() into a DOWN_DATA. A body that ends too early makes
 * read() return false, but what came before the end stays in the record, and several tests count
 * on that. Numbers lie with their lowest byte first: 110101 is 0x0001ae15 and so 15ae0100.
 */
#include "net/work/WorkRecords.h"

#include <gtest/gtest.h>

#include "Image.h"

namespace {

template <class Record>
Image written(const Record& record) {
    MemWR out;
    record.write(out);
    return Image(out);
}

template <class Record>
bool read(Record& record, const Image& body) {
    return record.read(body.data(), body.size());
}

// Items of 12 bytes, three numbers each: 2, 1001, 5 and then 5, 0, 100. The second member of a
// VecData isn't among them and reads as 0.
const char* const kTwoItems = "02000000 e9030000 05000000  05000000 00000000 64000000";

}  // namespace

TEST(WorkRecords, RequestsHaveTheirBytes) {
    PUBLIC_BUILDING_REPORT::UP_DATA report{1, 2, 3, 4, 5};
    // The count byte becomes 0 with this, but the 12 bytes of the empty item still follow: 8 + 1 +
    // 4 + 4 + 1 + 1 + 12 = 31.
    report.items[0].count = 0;
    const char* head = "0100000000000000 02 03000000 04000000 05";
    EXPECT_EQ(written(report), Image(std::string(head) + "00 02000000 00000000 00000000")) << "31 bytes for nothing";
    // With two items the byte is 2, although the second has a count of 0 as well.
    report.items = {{2, 0, 1001, 5}, {5, 0, 0, 0}};
    EXPECT_EQ(written(report), Image(std::string(head) + "02 02000000 e9030000 05000000 05000000 00000000 00000000"));

    EXPECT_EQ(written(SEVEN_GIFT::UP_DATA{1}), Image("0100000000000000"));
    EXPECT_EQ(written(BUY_BLACK_MARKET_PROP::UP_DATA{1, 7}), Image("0100000000000000 07000000"));
    EXPECT_EQ(written(MINT_MARK_UNLOCK_WORK::UP_DATA{1, 4}), Image("0100000000000000 04"));
    EXPECT_EQ(written(MINT_MARK_LEVEL_UP_WORK::UP_DATA{1, 4, 9}), Image("0100000000000000 04 09"));
    EXPECT_EQ(written(ONE_KEY_CLEAR_FUBEN_WORK::UP_DATA{1, 110101, 3}), Image("0100000000000000 15ae0100 03000000"));
}

TEST(WorkRecords, AListEndsWithItsLastWholeItem) {
    struct Case {
        std::string count;
        int items;
        bool whole;
    };
    // The count is a signed byte: ff is -1 and gives an empty list, while 7f is 127 and more than
    // came. Bytes left over behind the counted items, as with 01, don't spoil the result.
    for (const auto& [count, items, whole] :
         {Case{"02", 2, true}, {"01", 1, true}, {"00", 0, true}, {"ff", 0, true}, {"03", 2, false}, {"7f", 2, false}}) {
        SEVEN_GIFT::DOWN_DATA gift;
        EXPECT_EQ(read(gift, Image(count + kTwoItems)), whole) << count;
        EXPECT_EQ(static_cast<int>(gift.items.size()), items) << count;
        if (items > 0) {
            EXPECT_EQ(gift.items[0], (AchievementReward::VecData{2, 0, 1001, 5}));
        }
    }
    SEVEN_GIFT::DOWN_DATA nothing;
    // 25 bytes would be right for a count and two items, so here it is the null pointer that
    // fails.
    EXPECT_FALSE(nothing.read(nullptr, 25));
}

TEST(WorkRecords, RepliesWithItems) {
    GET_LIMIT_REWARD::DOWN_DATA reward;
    EXPECT_TRUE(read(reward, Image(std::string("09000000 02") + kTwoItems)));
    EXPECT_EQ(reward.value, 9);
    EXPECT_EQ(reward.items.size(), 2u);

    BUY_BLACK_MARKET_PROP::DOWN_DATA bought;
    EXPECT_TRUE(read(bought, Image(std::string("05000000 64000000 02") + kTwoItems)));
    EXPECT_EQ(bought.priceType, AchievementReward::kSilver);
    EXPECT_EQ(bought.price, 100);
    EXPECT_EQ(bought.items[1].count, 100);

    MINT_MARK_UNLOCK_WORK::DOWN_DATA unlocked;
    EXPECT_TRUE(read(unlocked, Image(std::string("04 02") + kTwoItems)));
    EXPECT_EQ(unlocked.type, 4);
    EXPECT_EQ(unlocked.items.size(), 2u);

    MINT_MARK_LEVEL_UP_WORK::DOWN_DATA raised;
    EXPECT_FALSE(read(raised, Image("04 05")));
    EXPECT_EQ(raised.level, 5);
    EXPECT_TRUE(read(raised, Image(std::string("04 05 06 02") + kTwoItems)));
    EXPECT_EQ(raised.progress, 6);
    EXPECT_EQ(raised.items.size(), 2u);
}

TEST(WorkRecords, ASweepHasAsManyBattlesAsCame) {
    const std::string item = "02000000 e9030000 05000000";
    ONE_KEY_CLEAR_FUBEN_WORK::DOWN_DATA sweep;
    EXPECT_TRUE(read(sweep, Image("02 01" + item + "00")));
    ASSERT_EQ(sweep.battles.size(), 2u);
    EXPECT_EQ(sweep.battles[0].size(), 1u);
    EXPECT_TRUE(sweep.battles[1].empty());

    ONE_KEY_CLEAR_FUBEN_WORK::DOWN_DATA cut;
    // Three battles are announced, but the body ends after the first, and no empty ones are added
    // for the rest.
    EXPECT_FALSE(read(cut, Image("03 01" + item)));
    EXPECT_EQ(cut.battles.size(), 1u);
}

TEST(WorkRecords, FormationsWithTwoSeals) {
    // Nine codes of four bytes for the attack (0 to 35) and nine for the defence (36 to 71), the
    // number of seals at 72, two seals of three bytes, then for each side one byte and two rows of
    // nine: 73 + 6 + 2 * 19 = 117. Another number of seals would shift all that follows them.
    const Image body(117, {i32(0, 3002), i32(32, 3003), i32(36, 3005), i8(72, 2), i8(73, 1), i8(74, 9), i8(76, 5),
                           i8(79, 2), i8(80, 5), i8(81, 6), i8(82, -1), i8(89, 1), i8(98, 1), i8(99, 4), i8(116, 3)});
    LOAD_EMBATTLE_WORK::DOWN_DATA formations;
    EXPECT_TRUE(read(formations, body));
    EXPECT_EQ(formations.attackCodes[0], 3002);
    EXPECT_EQ(formations.attackCodes[8], 3003);
    EXPECT_EQ(formations.defenceCodes[0], 3005);
    ASSERT_EQ(formations.seals.size(), 2u);
    EXPECT_EQ(formations.seals[0].level, 9);
    EXPECT_EQ(formations.seals[1].type, 5);
    EXPECT_EQ(formations.attack_use_mint_mark_type, 2);
    EXPECT_EQ(formations.attack_tian, (LOAD_EMBATTLE_WORK::DOWN_DATA::Seals{5})) << "6 and -1 are no seals";
    EXPECT_EQ(formations.attack_di[0], 1);
    EXPECT_EQ(formations.defence_use_mint_mark_type, 1);
    EXPECT_EQ(formations.defence_tian[0], 4);
    EXPECT_EQ(formations.defence_di[8], 3);

    // No shorter body will do, not even one that lacks a single byte.
    for (int length = 0; length < body.size(); ++length) {
        LOAD_EMBATTLE_WORK::DOWN_DATA cut;
        EXPECT_FALSE(cut.read(body.data(), length)) << length;
    }
}

TEST(WorkRecords, ANoticeHasExactlyTheAnnouncedBytes) {
    struct Case {
        const char* body;
        std::string text;
        bool whole;
    };
    // The announced length decides, not a zero: the second text keeps the zero inside it, and its
    // fourth byte stays out. A length beyond the body, or -1, leaves the text empty.
    for (const auto& [body, text, whole] : {Case{"01000000 03000000 616263", "abc", true},
                                            {"01000000 03000000 61006364", std::string("a\0c", 3), true},
                                            {"01000000 00000000", "", true},
                                            {"01000000 04000000 616263", "", false},
                                            {"01000000 ffffffff 616263", "", false}}) {
        SYSTEM_NOTICE_WORK::DOWN_DATA notice;
        EXPECT_EQ(read(notice, Image(body)), whole) << body;
        EXPECT_EQ(notice.text, text) << body;
        EXPECT_EQ(notice.show_times, 1) << body;
    }
}
