/*
 * Checks the shop, ranking, stamina and order code from both sides. Replies written as hex are fed
 * to the handlers, and what they return is compared as text along with the store they leave
 * behind. The requests are sent to the loopback server, which shows the bytes it got. Numbers in
 * the hex texts are little-endian, and several are chosen above 32 bits so that a shortened value
 * would be noticed. The last test carries one purchase through its confirmation.
 */
#include <gtest/gtest.h>

#include "support/Replies.h"
#include "support/Session.h"

// The shop, rankings, stamina and orders.

namespace {

std::string rankings() {
    const TopModule& top = *DataService::getInstance()->getTopData();
    std::string text = show(top.ownRanks[0], top.ownRanks[1], top.ownRanks[2], top.ownRanks[3], "marks",
                            top.request.marks[0], top.request.marks[1], top.request.marks[2]);
    for (const TopInfo& list : top.lists) {
        text += " list " + show(list.kind);
        for (const auto& row : list.rows) text += " " + show(row.name, row.level, row.value);
    }
    return text;
}

// Prints the stamp, each tab's name with its number of offers, and then the offer found for 1001
// and 2, if there is one. "a1" therefore means a tab named a that holds one offer.
std::string shop() {
    std::string text = show(game()->getStoreData()->stamp);
    for (const Commodity& tab : game()->getStoreData()->tabs) text += " " + tab.name + show(tab.details.size());
    if (const CommodityDetails* offer = game()->getStoreData(1001, 2)) {
        text += " " + show(offer->id, offer->dailyLimit, offer->limitTime);
        for (const auto& payment : offer->payments)
            text += " " + show(payment.currency, payment.discount, payment.price);
    }
    return text;
}

std::string purchases() {
    std::string text;
    for (const auto& [id, record] : game()->getBuyRecord()) text += show(id, record.count) + ";";
    return text;
}

// Hex for one tab with a single offer. The name is one byte given by the caller plus 31 zeros, a
// field of 32 bytes. e9030000 is 1001, the code that shop looks up, and 3c000000 is the 60 it
// prints as the limit time.
std::string tab(const char* name, const char* id) {
    return std::string(name) + zeros(31) + "01" + id + "e9030000 00000000 05000000 3c000000 02 000000" +
           "01 02 08 0000 0a000000 08000000";
}

std::string readRankings(const FullMessage& reply) { return game()->revGetTopData(reply) ? "1" : "0"; }
std::string readShop(const FullMessage& reply) { return game()->revGetStoreData(reply) ? "1" : "0"; }

}  // namespace

TEST(Replies, Shop) {
    // The last byte of the reply decides the result: 00 gives 1, ff gives -1, and 01 asks for a
    // confirmation, which gives 0 without a connection. The order number 0900000001000000 is
    // 4294967305, or 2^32 + 9.
    const auto buy = [](const FullMessage& reply) {
        std::uint64_t order = 0;
        const int result = game()->revBuyComminity(7, reply, order);
        return show(result, order);
    };
    const auto price = [](const FullMessage& reply) {
        const LOAD_MOBILT_PRICE::DOWN_DATA price = game()->revMobiltPrice(reply);
        return show(price.count, price.price);
    };
    const auto bought = [](const FullMessage& reply) { return show(game()->revBuyMobilt(reply)); };
    // One ranking row: the name a in 16 bytes, level 10, two zero bytes and an eight-byte value.
    // That value is 2^32 + 1000 = 4294968296 and would print as 1000 if it were cut to 32 bits.
    const std::string row = "61" + zeros(15) + "0a00 0000 e803000001000000";
    const std::string old = "0 7 0 0 marks 5 0 0 list 3 list 2";  // as prepared below
    checkReplies(
        [] {
            // Starting values that a refused reply must leave alone. The good reply fills ranks 0,
            // 2 and 3 and keeps the 7. List 3 brings a row and its mark 11, whereas list 2 comes
            // with 12 but no rows, and that 12 must not show up among the marks.
            TopModule& top = *DataService::getInstance()->getTopData();
            top.ownRanks[1] = 7;
            top.request.marks[0] = 5;
            top.lists = {{.kind = 3}, {.kind = 2}};
        },
        {{3013, "05000000 32000000", price, {}, "5 50", "0 0", "0 0"},
         {3014, "05000000 32000000", price, {}, "5 50", "0 0", "0 0"},
         {3502, "05000000", bought, {}, "5", "0", "0"},
         {3503, "05000000", bought, {}, "5", "0", "0"},
         {3016, "03", [](auto& reply) { return show(game()->revXilianFreeTime(reply)); }, {}, "3", "0", "0"},
         {4001, "02 01000000 02000000 03000000 03 0b000000 01000000" + row + "02 0c000000 00000000", readRankings,
          rankings, "1 1 7 2 3 marks 5 11 0 list 3 a 10 4294968296 list 2", "0 " + old, "1 " + old},
         // More rows than could ever come.
         {4001, "01 01000000 02000000 03000000 03 0b000000 ffffff7f" + row, readRankings, rankings, "1 " + old,
          "0 " + old, "1 " + old},
         {4001, "00", readRankings, rankings, "1 " + old, "0 " + old, "1 " + old},
         {4002, "02 07000000" + tab("61", "65000000") + tab("62", "66000000"), readShop, shop,
          "1 7 a1 b1 101 5 60 2 8 8", "0 0", "1 0"},
         {3010, "03 01000000 03000000 01000000 09000000 02000000 01000000",
          [](auto& reply) { return show(game()->revGetBuyRecord(reply)); }, purchases, "3 1 3;2 1;", "0 ", "0 "},
         {3501, "0900000001000000 00", buy, {}, "1 4294967305", "0 0", "1 0"},
         {3501, "0900000001000000 ff", buy, {}, "-1 4294967305", "0 0", "1 0"},
         // It has to be confirmed, but nobody is connected.
         {3501, "0900000001000000 01", buy, {}, "0 4294967305", "0 0", "1 0"}});
}

TEST(Shop, ChangesOnlyWithItsStamp) {
    Stage stage;
    DataService::reset();
    const auto load = [](const std::string& body) {
        // The handler's result is dropped, because the text of the store already tells whether the
        // shop was replaced.
        readShop({.command = 4002, .status = 1000, .body = bytes(body)});
        return shop();
    };
    const std::string first = "7 a1 101 5 60 2 8 8";
    // Stamp 7 brings the first shop. After that the same stamp, stamp 0, and stamp 8 without any
    // tab all leave tab a in place. Only stamp 8 together with a tab replaces it.
    EXPECT_EQ(load("01 07000000" + tab("61", "65000000")), first);
    EXPECT_EQ(load("01 07000000" + tab("62", "66000000")), first);
    EXPECT_EQ(load("01 00000000" + tab("62", "66000000")), first);
    EXPECT_EQ(load("00 08000000"), first);
    EXPECT_EQ(load("01 08000000" + tab("62", "66000000")), "8 b1 102 5 60 2 8 8");
}

TEST(Requests, Shop) {
    Session session;
    // These values come back in the request bodies below: the marks as 01, 02 and 03 in command
    // 4001, the stamp as 09 in command 4002.
    DataService::getInstance()->getTopData()->request.marks = {1, 2, 3};
    game()->getStoreData()->stamp = 9;
    using Done = const ReplyCallback&;
    // Command 4002 is the one row with roleFirst set to false, so its body is the stamp alone. In
    // 3501, offer 101 is sent as 65000000, followed by the count 2 and the payment 1.
    checkRequests(session,
                  {{3013, [](Done done) { game()->getMobiltPrice(done); }, ""},
                   {3014, [](Done done) { game()->getJunlingPrice(done); }, ""},
                   {3016, [](Done done) { game()->getXilianFreeTime(done); }, ""},
                   {3502, [](Done done) { game()->buyMobilt(done, {.count = 3, .price = 20}); }, "03 000000 14000000"},
                   {3503, [](Done done) { game()->buyJunling(done, {.count = 3, .price = 20}); }, "03 000000 14000000"},
                   {4001, [](Done done) { game()->getTopData(done); }, "01000000 02000000 03000000"},
                   {4002, [](Done done) { game()->getStoreData(done); }, "09000000", false},
                   {3501, [](Done done) { game()->buyComminity(101, 2, 1, done); }, "65000000 02 01 0000"}});

    // The server asks for a confirmation of this one.
    game()->getStoreData()->stamp = 0;
    // The handler keeps its shop when the stamp hasn't changed, so the stamp goes back to 0 before
    // a shop is requested that the next line can search.
    game()->revGetStoreData(session.ask([](Done done) { game()->getStoreData(done); }));
    const CommodityDetails* offer = game()->getStoreData(1001, 2);
    ASSERT_NE(offer, nullptr);
    session.server.run("set gold 5000");
    session.server.run("next order 1");
    std::uint64_t order = 0;
    const FullMessage reply = session.ask([&](Done done) { game()->buyComminity(offer->id, 1, 2, done); });
    // Now the server is connected, so the kind of reply that gave 0 in the test above has to end
    // in 1.
    EXPECT_EQ(game()->revBuyComminity(offer->id, reply, order), 1);
    EXPECT_NE(order, 0u);
    // The confirmation travels as command 3532. It must have reached the server by the time the
    // handler has returned, and it must be sent just once.
    EXPECT_EQ(session.server.frames(3532).size(), 1u);
}
