/*
 * Pins down the layout of the records that go over the network, so that a moved, resized or
 * reordered field is noticed. Each case pairs a record with an image listing its values by offset.
 * expectBytes writes the record, compares, reads the image back and writes it again; expectWire
 * also tries a body that is one byte short. The values within a record mostly differ from each
 * other, so that swapped fields show. Gaps between the pieces of an image must be zero on the
 * wire.
 */
#include <gtest/gtest.h>

#include "Image.h"
#include "data/StoreModule.h"
#include "data/StreetModules.h"
#include "data/VIPInfoModule.h"
#include "game/BattleRecords.h"
#include "game/GameRecords.h"
#include "game/RequestRecords.h"
#include "net/Message.h"
#include "tool/tool_war/SealTypes.h"

namespace {

// Eight different bytes, 11 first on the wire and 88 last, so a wrong order or a cut to 32 bits
// shows. ~kId serves as a second id that differs in every byte.
constexpr std::uint64_t kId = 0x8877665544332211;

/// The record has these bytes on the wire, both ways.
template <class Record>
void expectBytes(const char* name, const Record& record, const Image& image) {
    // The checks below run for many records; the trace puts the name of the failing one into the
    // message.
    SCOPED_TRACE(name);
    MemWR out;
    record.write(out);
    EXPECT_EQ(Image(out), image);

    MemWR in(image.data(), image.size());
    Record read;
    EXPECT_TRUE(read.read(in));
    // A read that stops early would shift whatever follows in the same buffer.
    EXPECT_EQ(in.getUnreadLength(), 0);
    // Comparing bytes again spares the records an operator==. A field that read() skipped would
    // keep its default and differ here, unless the expected value equals that default.
    MemWR again;
    read.write(again);
    EXPECT_EQ(Image(again), image);
}

/// And nothing of it is read when a byte is missing.
template <class Record>
void expectWire(const char* name, const Record& record, const Image& image) {
    expectBytes(name, record, image);
    // Set after expectBytes, which has a trace of its own, so the name isn't printed twice.
    SCOPED_TRACE(name);
    Record read;
    MemWR cut(image.data(), image.size() - 1);
    EXPECT_FALSE(read.read(cut));
    // Zero means that the refused body was left untouched, not read up to the missing byte.
    EXPECT_EQ(cut.getReadLength(), 0);
}

}  // namespace

TEST(Records, ListsOfTheLogIn) {
    // Bytes 2 and 3 stay zero: they pad the two single bytes so that the next number starts at a
    // multiple of 4.
    expectWire("reward item", AchievementReward::VecData{1, 3, 3002, -2},
               Image(12, {i8(0, 1), i8(1, 3), i32(4, 3002), i32(8, -2)}));
    // Offsets count bytes, not characters. In UTF-8 the two characters of the name take 6 of the
    // 16 bytes up to offset 24.
    expectWire("role of the account", LOAD_ROLE_BASE::DOWN_DATA{kId, "刘备", 1, 4, 7, "欢迎"},
               Image(92, {i64(0, kId), text(8, "刘备"), i8(24, 1), i8(25, 4), i8(26, 7), text(27, "欢迎")}));
    // 3000000000 is more than a signed 32-bit number holds, so a field that was too narrow would
    // show. It starts at 36, which is a multiple of 4 but not of 8.
    expectWire("role", LOAD_GAME_ROLE::DOWN_DATA{-1, 2,  3,  2,  5,  6,  7,  8,  9,  10, 3000000000, 12, 13,
                                                 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 24,         25},
               Image(104, {i32(0, -1),          i32(4, 2),   i8(8, 3),    i8(9, 2),    i32(12, 5),
                           i32(16, 6),          i32(20, 7),  i32(24, 8),  i32(28, 9),  i32(32, 10),
                           i64(36, 3000000000), i32(44, 12), i32(48, 13), i32(52, 14), i32(56, 15),
                           i32(60, 16),         i32(64, 17), i8(68, 18),  i64(72, 19), i8(80, 20),
                           i32(84, 21),         i32(88, 22), i32(92, 23), i32(96, 24), i32(100, 25)}));
    // The image goes from offset 28 to 36: the four bytes between them belong to the body but stay
    // zero.
    const LOAD_GENERALS::DOWN_DATA general{3002, 20, 3, 4, 5, 6, 7, 8, 4105, 4201, 9, 1700000000};
    const Image generalImage =
        Image(52, {i32(0, 3002), i32(4, 20), i32(8, 3), i32(12, 4), i32(16, 5), i32(20, 6), i32(24, 7), i32(28, 8),
                   i32(36, 4105), i32(40, 4201), i32(44, 9), i32(48, 1700000000)});
    expectWire("general", general, generalImage);
    // A general made without values isn't all zero. The image fixes the defaults, 4101 at offset
    // 36 and 1 at offsets 4 and 44, so changing one in the record breaks this line.
    expectWire("new general", LOAD_GENERALS::DOWN_DATA{}, Image(52, {i32(4, 1), i32(36, 4101), i32(44, 1)}));
    expectWire("empty guard", GUARD_GENERAL{}, Image(52));
    expectWire("buff", LOAD_BUFF::DOWN_DATA{4001, 3, 1}, Image(8, {i32(0, 4001), i8(4, 3), i8(5, 1)}));
    expectWire("prop", LOAD_PROP::DOWN_DATA{kId, 1001, 5, -1, 30},
               Image(24, {i64(0, kId), i32(8, 1001), i32(12, 5), i8(16, -1), i32(20, 30)}));
    // The defaults here are -1 for both ids, that is twelve bytes of ff, and zero for the rest.
    expectWire("new estate", LOAD_ESTATE::DOWN_DATA{}, Image(36, {i64(0, -1), i32(8, -1)}));
    expectWire("estate", LOAD_ESTATE::DOWN_DATA{kId, 9011, -2, 1, 2, 3, 4, -1},
               Image(36, {i64(0, kId), i32(8, 9011), i8(12, -2), i32(16, 1), i32(20, 2), i32(24, 3), i32(28, 4),
                          i32(32, -1)}));
    expectWire("friend", FriendsModule{kId, "关羽", 1, 2, 200},
               Image(28, {i64(0, kId), text(8, "关羽"), i8(24, 1), i8(25, 2), i8(26, 200)}));
    expectWire("stage", LOAD_BARRIAL::BARRIAL_INFO{110101, 2, 3, 9},
               Image(12, {i32(0, 110101), i8(4, 2), i8(5, 3), i32(8, 9)}));
    expectWire("chests", LOAD_BARRIAL::CHALLENGE_REWARD_STATUS{8, {1, 0, 1}}, Image("08010001"));
    // 65535 fills both bytes of its field.
    expectWire("who cleared a stage", QUERY_BARRIER_THROUGH_RECORDS::DOWN_DATA{"张飞", 1, -2, 65535, kId},
               Image(28, {text(0, "张飞"), i8(16, 1), i8(17, -2), i16(18, 65535), i64(20, kId)}));
    expectWire("seal", MINT_MARK_DATA{5, 4, 3}, Image("050403"));
    // Four numbers of four bytes: 3003 is 0x0bbb, 1000 is 0x03e8 and 17 is 0x11.
    expectWire("header", Header{4, 3003, 1000, 17}, Image("04000000 bb0b0000 e8030000 11000000"));
}

TEST(Records, MailFriendsRankingsShop) {
    // The offsets give the widths of the texts: 40 - 8 = 32 bytes for the title, 296 - 40 = 256
    // for the content and 320 - 304 = 16 for the sender.
    expectWire("player mail", SMS_LOAD::UP_DATA{kId, "title", "content", 7, "sender", 1700000000, 1},
               Image(328, {i64(0, kId), text(8, "title"), text(40, "content"), i64(296, 7), text(304, "sender"),
                           i32(320, 1700000000), i8(324, 1)}));
    expectWire(
        "system mail", SMS_LOAD::UP_DATA_SYS{kId, "title", "content", 1700000000, 1, 2},
        Image(304, {i64(0, kId), text(8, "title"), text(40, "content"), i32(296, 1700000000), i8(300, 1), i8(301, 2)}));
    // The number at 12 follows its neighbour without padding, though it has eight bytes; the one
    // at 56 comes after three bytes of padding.
    expectWire("battle report mail", SMS_LOAD::UP_DATA_COMBAT{kId, 5, 6, "rival", 1, -500, 2, -3, 4, ~kId},
               Image(64, {i64(0, kId), i32(8, 5), i64(12, 6), text(20, "rival"), i8(36, 1), i32(40, -500), i8(44, 2),
                          i32(48, -3), i8(52, 4), i64(56, ~kId)}));
    expectWire("ranking request", LOAD_TOP::UP_DATA{kId, {1, 2, 3}},
               Image(20, {i64(0, kId), i32(8, 1), i32(12, 2), i32(16, 3)}));
    expectWire("ranking row", LOAD_TOP::DOWN_DATA{"曹操", 99, -1},
               Image(28, {text(0, "曹操"), i16(16, 99), i64(20, -1)}));
    expectWire("payment", STORE_DATA::PAYMENT{2, 8, 100, 80}, Image(12, {i8(0, 2), i8(1, 8), i32(4, 100), i32(8, 80)}));
    expectWire("commodity", CommodityDetails{1, 1001, 2, 3, 3600, 2, {}},
               Image(24, {i32(0, 1), i32(4, 1001), i32(8, 2), i32(12, 3), i32(16, 3600), i8(20, 2)}));
    expectWire("VIP gift", VipLvRewardModule{15, 1, 7}, Image(8, {i8(0, 15), i8(1, 1), i32(4, 7)}));
    // The 0 and the {} after the nine numbers add nothing to the body, which ends at 9 * 4 = 36
    // bytes.
    expectWire("VIP state", VIPInfoModule{1, 2, 3, 4, 5, 6, 7, 8, 9, 0, {}},
               Image("01000000 02000000 03000000 04000000 05000000 06000000 07000000 08000000 09000000"));
    expectWire("activity", ActivityModule{1, 2}, Image("01000000 02000000"));
    // The friend lies inside from offset 4, so the offsets of its own record move by 4: the name
    // from 8 to 12, the last byte from 26 to 30. In all that is 4 + 28 = 32 bytes.
    expectWire("friend change", FriendChange{2, {kId, "赵云", 1, 0, 30}},
               Image(32, {i8(0, 2), i64(4, kId), text(12, "赵云"), i8(28, 1), i8(30, 30)}));
    expectWire("mail to send", SmsSendModule{1, "me", 2, "title", "content"},
               Image(320, {i64(0, 1), text(8, "me"), i64(24, 2), text(32, "title"), text(64, "content")}));
    expectWire("feedback", FEED_BACK_DATA::UP_DATA{kId, 1, "hello"},
               Image(268, {i64(0, kId), i8(8, 1), text(9, "hello")}));
}

TEST(Records, RequestsAndReplies) {
    expectWire("star chest", LOAD_CHALLENGE_REWARD::UP_DATA{kId, 3, 2}, Image(12, {i64(0, kId), i8(8, 3), i8(9, 2)}));
    // A list makes the length vary. The byte at 12 counts the entries, which follow at once with 8
    // bytes each: 13 + 2 * 8 = 29. The lists are checked with expectBytes, so nothing is claimed
    // about a body cut short.
    expectBytes(
        "training", GENERAL_TRAIN::UP_DATA{kId, 3002, {{9011, 2}, {9012, 1}}},
        Image(29, {i64(0, kId), i32(8, 3002), i8(12, 2), i32(13, 9011), i32(17, 2), i32(21, 9012), i32(25, 1)}));
    // The last value is 0 and needs no piece, but its bytes count towards the 20.
    expectWire("break-through", GENERAL_BREAK::UP_DATA{kId, 3002, 10, 0},
               Image(20, {i64(0, kId), i32(8, 3002), i32(12, 10)}));
    // The count is at 10 and the entry starts at 11. Within its 12 bytes the entry keeps its
    // padding, so its numbers stand at 11 + 4 = 15 and 11 + 8 = 19, and the body ends at 23.
    expectBytes("silk bag", OPEN_JINNANG::UP_DATA{kId, 1, 0, {{1, 2, 3003, 1}}},
                Image(23, {i64(0, kId), i8(8, 1), i8(10, 1), i8(11, 1), i8(12, 2), i32(15, 3003), i32(19, 1)}));
    expectWire("message on estates", ROLE_MESSAGE::UP_DATA{kId, "hello"}, Image(72, {i64(0, kId), text(8, "hello")}));
    OtherPlayerWithDiceModule owner;
    owner.message = "hello", owner.ownerId = kId, owner.ownerName = "owner", owner.sex = 2, owner.level = 30;
    owner.silver = 1000, owner.toll = 50, owner.guardDogs = 3, owner.canOccupy = 1;
    expectBytes("estate owner", owner,
                Image(108, {text(0, "hello"), i64(64, kId), text(72, "owner"), i8(88, 2), i32(92, 30), i32(96, 1000),
                            i32(100, 50), i8(104, 3), i8(105, 1)}));
    expectWire("finalist", THE_FINAL_8{kId, "name", 2, 3, 4, 5, 6, 7, 8, {}},
               Image(52, {i64(0, kId), text(8, "name"), i8(24, 2), i32(28, 3), i32(32, 4), i32(36, 5), i32(40, 6),
                          i32(44, 7), i32(48, 8)}));
    expectWire("finalist's general", PLAYER_GENERAL{3002, 2, 3}, Image(12, {i32(0, 3002), i32(4, 2), i32(8, 3)}));
    expectWire("match", THE_FINAL_4{kId, ~kId}, Image(16, {i64(0, kId), i64(8, ~kId)}));
    expectWire("tavern", LoadTavernModule{60, 3002}, Image(8, {i32(0, 60), i32(4, 3002)}));
    expectWire("silver exchange", SiliverExchangeNumModule{-1, 20}, Image(8, {i8(0, -1), i32(4, 20)}));
    expectWire("stamina price", LOAD_MOBILT_PRICE::DOWN_DATA{3, 20}, Image(8, {i8(0, 3), i32(4, 20)}));
    expectWire("stamina", BUY_MOBILT::UP_DATA{kId, 3, 20}, Image(16, {i64(0, kId), i8(8, 3), i32(12, 20)}));
    expectWire("achievement", AchievementReward::UP_DATA{kId, 2001, 2},
               Image(16, {i64(0, kId), i32(8, 2001), i32(12, 2)}));
    expectWire("seven days", SevenDaysModule{86400, 3, 1}, Image(8, {i32(0, 86400), i8(4, 3), i8(5, 1)}));
    expectWire("gift code", EXCHANGE_CODE::UP_DATA{kId, "ABCDEFGHIJKL"},
               Image(24, {i64(0, kId), text(8, "ABCDEFGHIJKL")}));
    expectWire("VIP claim", GET_VIP_JIANGLI::UP_DATA{kId, 1, 5}, Image(12, {i64(0, kId), i8(8, 1), i8(9, 5)}));
}

TEST(Records, BattleReport) {
    // Each group of four numbers lies in a row, at 8 to 23 and at 28 to 43, with the 500 between
    // them.
    expectWire("fighter", RECORD::GeneralsRecord{3002, 8, {1, 2, 3, 4}, 500, {5, 6, 7, 8}, 4105, 9, 20},
               Image(56, {i32(0, 3002), i8(4, 8), i32(8, 1), i32(12, 2), i32(16, 3), i32(20, 4), i32(24, 500),
                          i32(28, 5), i32(32, 6), i32(36, 7), i32(40, 8), i32(44, 4105), i32(48, 9), i32(52, 20)}));
    expectWire("target", RECORD::RefenseRecord{8, 1, 0, 1006, 2},
               Image(12, {i8(0, 8), i8(1, 1), i32(4, 1006), i32(8, 2)}));
    // Negative values in two widths: -13 is the single byte f3, and -500 is 0c fe ff ff.
    expectWire("settlement", RECORD::SettlementRecord{1, 2, 3, 8, -13, 1, -500},
               Image(12, {i8(0, 1), i8(1, 2), i8(2, 3), i8(3, 8), i8(4, -13), i8(5, 1), i32(8, -500)}));
}

TEST(Records, TextsEndAtTheirFirstZeroByteOrAtTheirWidth) {
    MemWR out;
    // The name field has 16 bytes, which the first sixteen letters fill. No zero byte is left to
    // end the text, so reading has to stop at the width.
    FriendsModule{1, "sixteen letters!and more", 0, 0, 0}.write(out);
    EXPECT_EQ(Image(out), Image(28, {i64(0, 1), text(8, "sixteen letters!")}));
    FriendsModule read;
    ASSERT_TRUE(read.read(out));
    EXPECT_EQ(read.name, "sixteen letters!");

    // The length 5 is given because a plain literal would end at its zero byte and the rubbish
    // behind it would be lost.
    const Image withRubbish = Image(28, {text(8, std::string("ab\0cd", 5))});
    MemWR in(withRubbish.data(), withRubbish.size());
    // The same record still holds the sixteen letters, so reading must replace the old name
    // entirely.
    ASSERT_TRUE(read.read(in));
    EXPECT_EQ(read.name, "ab");
}
