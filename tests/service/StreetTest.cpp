/*
 * Checks what the game client reads out of server replies and what it puts into its requests, with
 * the bodies written as hex. The reply tests give checkReplies a start state and a table of rows:
 * a command, a body, a function that parses and prints, an optional one that prints changed role
 * data, and three expected texts. The request tests make client calls through a Session and
 * compare the command and bytes sent. Both kinds work on the shared game() and role(), so values
 * set before a table show up in its results. The last test leaves the wire out and works on the
 * estate list alone.
 */
#include <gtest/gtest.h>

#include "support/Replies.h"
#include "support/Session.h"

// The street with its estates, the training ground, the tavern and the black market.

namespace {

// Numbers in the bodies are little-endian: bb 0b 00 00 is 0x0bbb = 3003. With its 44 zero bytes a
// general takes 52 bytes.
const std::string kGeneral = "bb0b0000 05000000" + zeros(44);                    // 3003, level 5
// Twelve bytes: the type 5, three zero bytes, a code of 0 and a count of 0x64 = 100. Replies that
// carry it raise the silver by 100.
const std::string kSilver100 = "05 00 0000 00000000 64000000";                   // a reward item
// Id 7, the name "a" in a field of 16 bytes, sex 2, level 10 and 20 zero bytes. That makes 52
// bytes, which is why zeros(52) can stand for an empty place further down.
const std::string kSomebody = "0700000000000000 61" + zeros(15) + "02 000000" +  // a finalist
                              "0a000000" + zeros(20);

LOAD_ESTATE::DOWN_DATA estate(int code) { return {.buildingCode = code}; }

}  // namespace

TEST(Replies, Street) {
    // A search can yield no result object at all, so null gets a word of its own instead of being
    // dereferenced.
    const auto owner = [](const FullMessage& reply) {
        const OtherPlayerWithDiceModule* found = game()->PaseSearchResult(reply);
        if (!found) return std::string("nobody");
        return show(found->result, found->held, found->message, found->ownerId, found->ownerName, found->sex,
                    found->level, found->silver, found->toll, found->guardDogs, found->canOccupy,
                    found->generals.size());
    };
    // The owner id 09000000 01000000 is 0x1'0000'0009 = 4294967305, so a reader that kept 32 bits
    // would print 9. The number of generals is left off here because it is the one value in which
    // the three expected texts differ.
    const std::string searched = "2 1 ab 4294967305 c 2 10 500 20 1 1 ";
    // The role starts with 500 silver, so the 2000 expected after 3505 shows that the amount
    // replaces the purse; adding would give 2500. For 3110 the second text equals the first: the
    // search result is read even where the other readers keep their start values. The body fe is a
    // signed byte, hence -2.
    checkReplies([] { role()->sliver = 500; },
                 {{3107, "07000000", [](auto& reply) { return show(game()->revEstateBuyUpperLimit(reply)); },
                   [] { return show(game()->getEstateBuyUpperLimitModule()->limit); }, "1 7", "0 0", "1 0"},
                  {3110,
                   "02 6162" + zeros(62) + "0900000001000000 63" + zeros(15) +
                       "02 000000 0a000000 f4010000 14000000 01 01 0000 01" + kGeneral,
                   owner,
                   {},
                   searched + "1",
                   searched + "1",
                   searched + "0"},
                  {3110, "fe", owner, {}, "-2 0  0  0 0 0 0 0 0 0", "-2 0  0  0 0 0 0 0 0 0", "nobody"},
                  {3111, "", [](auto& reply) { return show(game()->revTollPay(reply)); }, {}, "1", "0", ""},
                  {3505, "d0070000", [](auto& reply) { return show(game()->revGetEstateSiliver(nullptr, reply)); },
                   [] { return show(role()->sliver); }, "1 2000", "0 500", "1 500"},
                  {4003,
                   "01" + zeros(12) + "01" + zeros(12),
                   [](auto& reply) {
                       // The body holds two lists, each a count byte followed by entries of 12
                       // bytes. The second list can come out empty while the first keeps its
                       // entry, as in "1 0".
                       const LoadPubBuildModule buildings = game()->revPubBuild(reply);
                       return show(buildings.first.size(), buildings.second.size());
                   },
                   {},
                   "1 1",
                   "0 0",
                   "1 0"}});
}

TEST(Replies, TrainingGround) {
    const auto tournament = [](const FullMessage& reply) {
        // State 9 occurs in none of the bodies, so a 9 in the expected text proves that the module
        // was left untouched.
        QueryArenaModule out{.state = 9};
        game()->revBudokaiProgress(reply, &out);
        std::string text = show(out.state, out.signedUp, out.signUpTime, out.betTime, out.betOn, out.finalFour.size(),
                                out.finalTwo.size(), out.winnerId, out.finalReportId);
        // Prints the name and the number of generals of each finalist, so "a1" is the player "a"
        // with one general and a bare "0" is an empty place.
        for (const auto& player : out.finalEight) text += " " + player.name + std::to_string(player.generals.size());
        return text;
    };
    const auto champion = [](const FullMessage& reply) {
        // The prize starts at 5 to tell "not read" from "read as nothing": the body 03 sets it to
        // 0, while a reply that is not taken over leaves the 5.
        QueryArenaModule out{.prize = 5};
        game()->revBudokaiProgress(reply, &out);
        return show(out.state, out.challengesLeft, out.worshipsLeft, out.prize, out.championId, out.championName,
                    out.championSex, out.championLevel, out.guardGenerals.size());
    };
    // A finalist is 52 bytes, a count byte and 12 bytes for each general. The first has one
    // general; the second has the count ff and must not make the reader skip any bytes, or the
    // places after it would shift.
    std::string eight = kSomebody + "01" + "bb0b0000 05000000 02000000" + kSomebody + "ff";  // a count below 0 is none
    // Six empty places fill the list up to eight, since the body has no count for the finalists
    // themselves.
    for (int i = 2; i < 8; ++i) eight += zeros(52) + "00";
    std::string guards;
    // 200 is above 127, so the guard count c8 has to be read as unsigned; as a signed byte it
    // would be -56 and give no guards, unlike the finalists' count above.
    for (int i = 0; i < 200; ++i) guards += kGeneral;
    // In the third text of the tournament only the last field, the report id, falls back to 0. The
    // champion's third text has 199 guards: the generals read before the end of the body are kept.
    checkReplies([] { role()->sliver = 500; },
                 {{3552,
                   "01 01 3c000000 00000000 0700000000000000" + eight + zeros(4 * 16) + zeros(2 * 16) +
                       "0700000000000000 0900000001000000",
                   tournament,
                   {},
                   "1 1 60 0 7 4 2 7 4294967305 a1 a0 0 0 0 0 0 0",
                   "9 0 0 0 0 0 0 0 0",
                   "1 1 60 0 7 4 2 7 0 a1 a0 0 0 0 0 0 0"},
                  {3552,
                   "02 03 02 00000000 e8030000 0700000000000000 61" + zeros(15) + "02 00 0a000000 c8" + guards,
                   champion,
                   {},
                   "2 3 2 1000 7 a 2 10 200",
                   "0 0 0 5 0  0 0 0",
                   "2 3 2 1000 7 a 2 10 199"},
                  {3552, "03", champion, {}, "3 0 0 0 0  0 0 0", "0 0 0 5 0  0 0 0", "0 0 0 5 0  0 0 0"},
                  {3555, "e8030000 01" + kSilver100,
                   [](auto& reply) {
                       WorshipCHampionModule out;
                       // The prize of 1000 is only reported. The purse grows by the item alone,
                       // 500 + 100 = 600, and stays at 500 when the item is not read.
                       game()->revWorshipChampion(reply, &out);
                       return show(out.prize, out.items.size());
                   },
                   [] { return show(role()->sliver); }, "1000 1 600", "0 0 500", "1000 0 500"}});
}

TEST(Replies, Tavern) {
    const auto purse = [] { return show(role()->sliver, role()->gold, game()->getPropCnt(9001)); };
    const auto buy = [](const FullMessage& reply) {
        BUY_BLACK_MARKET_PROP::DOWN_DATA out;
        return show(game()->revBuyBlackMarketProp(reply, &out));
    };
    // Two items: 100 silver, then two of prop 9001 (0x2329), the prop that purse counts.
    const std::string items = "02" + kSilver100 + "02 00 0000 29230000 02000000";
    // Silver and gold both start at 500, so the rows for 3509 show which purse pays the price of
    // 50 (0x32). Type 5 takes silver, 500 - 50 + 100 = 550; type 6 takes gold, 500 - 50 = 450;
    // type 7 takes neither. The 100 silver among the items arrives in each of the three, even when
    // the prop after it does not.
    checkReplies([] { role()->sliver = role()->gold = 500; },
                 {{4004,
                   "3c000000 bb0b0000",
                   [](auto& reply) {
                       LoadTavernModule out;
                       const bool good = game()->revTavernGeneral(reply, &out);
                       return show(good, out.refreshTime, out.generalCode);
                   },
                   {},
                   "1 60 3003",
                   "0 0 0",
                   "1 60 0"},
                  {3015,
                   "03000000 c8000000",
                   [](auto& reply) {
                       SiliverExchangeNumModule out;
                       // Count and price are taken together: the third text is "1 0 0", whereas
                       // the tavern row above keeps its first number and loses just the second.
                       const bool good = game()->revSiliverExchangeNum(reply, &out);
                       return show(good, out.count, out.price);
                   },
                   {},
                   "1 3 200",
                   "0 0 0",
                   "1 0 0"},
                  {3507, "d0070000",
                   [](auto& reply) {
                       SiliverExchangeModule out;
                       return show(game()->revSiliverExchange(reply, &out));
                   },
                   purse, "1 2000 500 0", "0 500 500 0", "1 500 500 0"},
                  {3508, "01000000",
                   [](auto& reply) {
                       BuyTurntableModule out;
                       return show(game()->revBuyTurntableNum(reply, &out));
                   },
                   [] { return show(role()->turntable_count); }, "1 1", "0 0", "1 0"},
                  {3509, "05000000 32000000" + items, buy, purse, "1 550 500 2", "0 500 500 0", "1 550 500 0"},
                  {3509, "06000000 32000000" + items, buy, purse, "1 600 450 2", "0 500 500 0", "1 600 450 0"},
                  {3509, "07000000 32000000" + items, buy, purse, "1 600 500 2", "0 500 500 0", "1 600 500 0"}});
}

TEST(Requests, Street) {
    Session session;
    // tollPay has no parameter for the owner; the id in its body comes from this shared record, so
    // it must be set before the table runs. The value needs more than 32 bits to show that the
    // high half is sent.
    game()->getOtherPlayerData()->ownerId = 0x1'0000'0009;
    // An item with a count of 0 means no reward. Its 12 bytes are sent all the same, but the count
    // byte before them is 00 instead of 01; the 02 in them is the item's default type.
    const PUBLIC_BUILDING_REPORT::UP_DATA nothing{
        .street = 2, .tileX = 3, .tileY = 4, .direction = 1, .items = {{.count = 0}}};
    PUBLIC_BUILDING_REPORT::UP_DATA silver = nothing;
    silver.items = {{.type = 5, .count = 100}};
    using Done = const ReplyCallback&;
    // Small values are padded to the next boundary of four bytes, as in "01 000000" for the flag
    // of tollPay, and the message of 3112 fills 64 bytes whatever its length.
    checkRequests(
        session, {{3107, [](Done done) { game()->EstateBuyUpperLimit(5, 20, done); }, "05000000 14000000"},
                  {3110, [](Done done) { game()->searchOtherPlayerEstate(3, 4, 9011, 2, 1, 2, done); },
                   "03000000 04000000 33230000 02 01 02 00"},
                  {3111, [](Done done) { game()->tollPay(20, 9011, true, done); },
                   "0900000001000000 33230000 14000000 01 000000"},
                  {3112, [](Done done) { game()->setMessageForBuilding({.message = "ab"}, done); }, "6162" + zeros(62)},
                  {3114, [&](Done done) { game()->pbReport(silver, done); }, "02 03000000 04000000 01 01" + kSilver100},
                  {3114, [&](Done done) { game()->pbReport(nothing, done); },
                   "02 03000000 04000000 01 00 02 00 0000 00000000 00000000"},
                  {3551, [](Done done) { game()->applyBudokai(500, done); }, "f4010000"},
                  {3552, [](Done done) { game()->queryBudokaiProgress(done); }, ""},
                  {3553, [](Done done) { game()->betBudokai(0x1'0000'0007, 100, done); }, "0700000001000000 64000000"},
                  {3554, [](Done done) { game()->attackChampion(7, 3, done); }, "0700000000000000 03 000000"},
                  {3555, [](Done done) { game()->worshipChampion(2, done); }, "02 000000"},
                  {3015, [](Done done) { game()->querySiliverExchangeNum(done); }, ""},
                  {3507, [](Done done) { game()->querySiliverExchange(3, 20, done); }, "03000000 14000000"},
                  {3509, [](Done done) { game()->buyBlackMarketProp({.no = 4}, done); }, "04000000"},
                  {4004, [](Done done) { game()->loadTavernGeneral(done); }, "", false}});

    // There is no such request; the command it had is the heartbeat's.
    session.server.forget();
    // Both calls must end with status 998 without sending anything.
    EXPECT_EQ(session.ask([](Done done) { game()->buyEstate(9011, 1, done); }).status, 998);
    EXPECT_EQ(session.ask([](Done done) { game()->estateGains({1, 2}, done); }).status, 998);
    session.ask([](Done done) { game()->queryBudokaiProgress(done); });
    // The record was emptied before the two calls, so the single frame is that of
    // queryBudokaiProgress, and neither of the others reached the server.
    EXPECT_EQ(session.server.frames().size(), 1u);

    // Nothing in the game sends this one, and the server has no use for it.
    checkRequests(session, {{4003, [](Done done) { game()->loadPubBuild(done, 7); }, "07000000", false}});
    session.server.forget();
}

TEST(Street, SeveralEstatesOnAStreetEarnMore) {
    Stage stage;
    // The services outlive a single test. Without the resets, estates from an earlier one would
    // shift the indexes and the bonuses below.
    DataService::reset();
    GameService::reset();
    // The bonus for one to seven estates: it rises up to 300 at six and falls back to 1 at the
    // seventh.
    const int expected[] = {1, 20, 50, 100, 200, 300, 1};
    // Added first, so it holds index 0 and the first estate of the tested street is at index 1.
    game()->addEstate(estate(401));
    for (int i = 0; i < 7; ++i) {
        game()->addEstate(estate(301 + i));
        EXPECT_EQ(game()->getEstateList().back()->streetBonus, expected[i]) << i + 1 << " estates";
        // The estate that was there first must get the new bonus too, not just the one added last:
        // with three estates both read 50.
        EXPECT_EQ(game()->getEstateList()[1]->streetBonus, expected[i]) << i + 1 << " estates";
        // Estate 401 does not count towards the others and gains nothing from them.
        EXPECT_EQ(game()->getEstateModuleByCode(401)->streetBonus, 1);
    }
}
