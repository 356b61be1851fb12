/*
 * Hands replies straight to the game's handlers and compares requests with the bytes they should
 * become, for formations, seals, the dungeon, generals and props. A reply row gives the command,
 * the body, the call, a look at the store, and the texts expected for a good, a refused and a
 * shortened reply; what the call returns comes first in each text. The last tests need a session,
 * because there the frames that reach the server are what counts. Handlers that depend on an
 * earlier request get its number copied into the reply.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "support/Mistakes.h"
#include "support/Replies.h"
#include "support/Session.h"

// Formations, seals, the dungeon, generals and props.

namespace {

/// A store without a server: general 3003, some props, two seals.
void fill() {
    role()->level = 20;
    role()->sliver = 500;
    // The assist skill is not set here, yet rows that leave it alone expect 4101 in its place.
    game()->addGeneral({.generalCode = 3003, .refineSkillCode = 4102});
    // Level 0 is a seal still locked: unlocking type 2 turns "2 0 0" into "2 1 0".
    role()->mint_marks = {{.type = 1, .level = 2, .progress = 50}, {.type = 2, .level = 0, .progress = 0}};
}

std::string seals() {
    std::string text;
    for (const auto& seal : role()->mint_marks) text += show(seal.type, seal.level, seal.progress) + ";";
    return text;
}

// Six groups of cells in a fixed order, attack before defence, then the two seal types in use.
// Only the first group has spaces, so 3002 in the last defence cell reads 000000003002: eight
// zeros and the code.
std::string formation() {
    std::string text;
    for (const auto* cells : {&role()->attack_code, &role()->attack_tian, &role()->attack_di, &role()->defence_code,
                              &role()->defence_tian, &role()->defence_di}) {
        // Compares addresses, not contents, so a defence that equals the attack is still printed
        // without spaces.
        for (const int cell : *cells) text += show(cell) + (cells == &role()->attack_code ? " " : "");
        text += "|";
    }
    return text + show(role()->attack_use_mint_mark_type, role()->defence_use_mint_mark_type);
}

/// Sends a use of the prop that reaches nobody, then takes that reply for it.
bool useProp(int code, int count, FullMessage reply) {
    game()->propUsed(code, count, {});
    // The reply names neither the prop nor the count, and many bodies are empty. The sequence
    // number is what leads the handler back to the use it answers.
    reply.sequence = game()->getCurSequnce();
    return game()->revPropUsed(nullptr, reply);
}

// A list of one item: type 5, code 0, count 0x14 = 20. The seal handlers take it off, from 500 to
// 480, whereas the same layout in a reward is added.
const std::string kSpent20 = "01 05 00 0000 00000000 14000000";  // silver

}  // namespace

TEST(Replies, FormationsAndDungeon) {
    const auto sealsAndSilver = [] { return show(seals(), role()->sliver); };
    const auto unlock = [](const FullMessage& reply) {
        MINT_MARK_UNLOCK_WORK::DOWN_DATA out;
        return show(game()->revMintMarkUnLock(out, reply));
    };
    // The first 0 is the handler's result and the nine after it are the attack cells. The end
    // reads as type 1 for attack, type 1 for defence, then the two seals of fill().
    const std::string noFormation =
        "0 0 0 0 0 0 0 0 0 0 |000000000|000000000|000000000|000000000|000000000|1 1 1 2 50;2 0 0;";
    // The formation reply also shows how odd values are read: the attack seals 01 02 03 04 05 07
    // 09 00 00 become 123450000, so 7 and 9 count as none, and the type byte 00 becomes 1. Its
    // seal list replaces the old one, leaving "4 3 2;". A short body changes nothing there. Rows
    // with an empty body have no byte to cut, so their last text is empty.
    checkReplies(
        fill,
        {{3021,
          "bb0b0000" + zeros(32) + zeros(32) + "ba0b0000" + "01 040302" + "00 010203040507090000 000000000000000005" +
              "02 000000000000000001 000000000000000002",
          [](auto& reply) { return show(game()->revLoadEmbattle(reply)); }, [] { return show(formation(), seals()); },
          "1 3003 0 0 0 0 0 0 0 0 |123450000|000000005|000000003002|000000001|000000002|1 2 4 3 2;", noFormation,
          noFormation},
         {3022, "02" + kSpent20, unlock, sealsAndSilver, "1 1 2 50;2 1 0; 480", "0 1 2 50;2 0 0; 500",
          "1 1 2 50;2 1 0; 500"},
         // One that the list lacks.
         {3022, "04" + kSpent20, unlock, sealsAndSilver, "1 1 2 50;2 0 0;4 1 0; 480", "0 1 2 50;2 0 0; 500",
          "1 1 2 50;2 0 0;4 1 0; 500"},
         {3023, "01 03 0a" + kSpent20,
          [](auto& reply) {
              // The seal is read before the cost. With the last byte cut, seal 1 still goes to
              // level 3 with progress 10, while the silver stays at 500.
              MINT_MARK_LEVEL_UP_WORK::DOWN_DATA out;
              return show(game()->revMintMarkLevelup(out, reply));
          },
          sealsAndSilver, "1 1 3 10;2 0 0; 480", "0 1 2 50;2 0 0; 500", "1 1 3 10;2 0 0; 500"},
         {3023, "01 03 0a",
          [](auto& reply) {
              // The same reply without a list of costs is accepted and takes no silver. Here the
              // cut falls into the seal itself, so the call gives 0 and the seal keeps level 2.
              MINT_MARK_LEVEL_UP_WORK::DOWN_DATA out;
              return show(game()->revMintMarkLevelup(out, reply));
          },
          sealsAndSilver, "1 1 3 10;2 0 0; 500", "0 1 2 50;2 0 0; 500", "0 1 2 50;2 0 0; 500"},
         {3205, "02 01 02 00 0000 29230000 02000000 02 02 00 0000 2a230000 01000000 05 00 0000 00000000 0a000000",
          [](auto& reply) {
              // Two lists of rewards, one item and then two, are added up: 2 of 9001, 1 of 9002
              // and 10 silver, from 500 to 510. Cutting the last byte loses just the silver.
              ONE_KEY_CLEAR_FUBEN_WORK::DOWN_DATA out;
              return show(game()->revOneKeyClearFuben(out, reply));
          },
          [] {
              std::string bag;
              for (const auto* prop : game()->getPropList()) bag += show(prop->code, prop->count) + ";";
              return show(bag, role()->sliver);
          },
          "1 9002 1;9001 2; 510", "0  500", "1 9002 1;9001 2; 500"},
         {3115,
          "02 61" + zeros(15) + "05 03 0100 0900000001000000 62" + zeros(15) + "06 02 0000 0a00000000000000",
          [](auto& reply) {
              std::vector<BarrialRecordModule*> records;
              // A refusal changes the result but not the records, which are filled in either way.
              // The fight's id needs 64 bits: 0900000001000000 is 2^32 + 9 = 4294967305.
              std::string text = show(game()->revQueryBarrialRecord(records, reply));
              for (const auto* record : records) text += " " + show(record->name, record->valueA, record->fightId);
              return text;
          },
          {},
          "1 a 5 4294967305 b 6 10",
          "0 a 5 4294967305 b 6 10",
          "1 a 5 4294967305"},
         {3113, "", [](auto& reply) { return show(game()->revEmbattleSetting(reply)); }, {}, "1", "0", ""}});
}

TEST(Replies, Generals) {
    const auto skills = [] {
        const GeneralModule* general = game()->getGeneral(3003);
        return show(general->assistSkillCode, general->refineSkillCode);
    };
    // Learning moves the refined skill over: 4101 and 4102 become 4102 and -1. An update gives
    // back the new code, 4103, and puts it in the refined place; a body too short for a code gives
    // -1 and changes neither.
    checkReplies(
        fill,
        {{3103,
          "01000000 02000000 03000000 04000000 05000000 06000000 07000000 08000000 09000000 0a000000 05100000 "
          "ffffffff 0d000000",
          [](auto& reply) {
              *game()->getGeneral(3003) = {.generalCode = 3003};
              // The general has just been made plain, so the zeros expected for the cut body show
              // that the thirteen numbers are taken together or not at all. The result is 1 in all
              // three cases, so it doesn't tell whether anything was read.
              return show(game()->revGeneralAttrModify(3003, reply));
          },
          [] {
              const GeneralModule* of = game()->getGeneral(3003);
              return show(of->power, of->health, of->agility, of->attack, of->crit, of->blood, of->defense, of->speed,
                          of->dodge, of->exp, of->assistSkillCode, of->refineSkillCode, of->basePower);
          },
          "1 1 2 3 4 5 6 7 8 9 10 4101 -1 13", "1 1 2 3 4 5 6 7 8 9 10 4101 -1 13", "1 0 0 0 0 0 0 0 0 0 0 0 0 0"},
         {3116, "07100000", [](auto& reply) { return show(game()->revAssistSkillUpdate(3003, reply)); }, skills,
          "4103 4101 4103", "4103 4101 4103", "-1 4101 4102"},
         {3117, "", [](auto& reply) { return show(game()->revAssistSkillLearn(3003, reply)); }, skills, "1 4102 -1",
          "0 4101 4102", ""},
         {3101, "",
          [](FullMessage reply) {
              game()->generalTrain({.generalCode = 3003}, {});
              reply.sequence = game()->getCurSequnce();
              // While a training is awaited, the general's tag holds the number of its request.
              // The reply sets it back to -1, after a refusal too, or the general would go on
              // waiting.
              const bool awaited = game()->getGeneral(3003)->tag == reply.sequence;
              game()->recvGeneralsTrainInfo(nullptr, reply);
              return show(awaited);
          },
          [] { return show(game()->getGeneral(3003)->tag == -1); }, "1 1", "1 1", ""},
         {3104, "", [](auto& reply) { return show(game()->revGeneralBreak(reply)); }, {}, "1", "0", ""},
         {3105, "", [](auto& reply) { return show(game()->revGeneralLevelUp(reply)); }, {}, "1", "0", ""}});
}

TEST(Replies, Props) {
    /// One prop more than are used; it stays.
    const auto use = [](int code, int count) {
        // Captures copies, because the returned function runs long after the parameters of use are
        // gone. With 2 used, 3 are in the bag: success leaves 1, a refusal leaves 3.
        return [code, count](const FullMessage& reply) {
            game()->addProp({.code = code, .count = count + 1});
            const bool done = useProp(code, count, reply);
            return show(done, game()->getPropCnt(code));
        };
    };
    // Each 4001 adds 3 to the buff's count, so 2 give 6. Fifty would give 150, but the count stops
    // at 127.
    const auto buffs = [] {
        std::string text;
        for (const auto* buff : game()->getBuffList()) text += show(buff->code, buff->count, buff->kind);
        return text;
    };
    // Two of 2001 give 28800, which is 14400 each. An expired time counts as zero: adding to the
    // -9 would give 28791.
    const auto protection = [] { return show(role()->protect_time); };
    // Both kinds restore 5 for each prop: three of 1006 give 15 mobility, two of 1009 give 10
    // military.
    const auto restored = [] { return show(role()->mobility, role()->military); };
    // What 1003 yields comes from the reply and not from the prop's code, so a cut body still
    // brings the four props but not the 10 silver.
    const auto bag = [] { return show(game()->getPropCnt(9001), role()->sliver); };
    const auto general = [] {
        const GeneralModule* won = game()->getGeneral(3003);
        return won ? show(won->promoteLevel, won->sortValue > 0) : "nobody";
    };
    // Does not use fill(), since general 3003 must be missing for prop 5001 to win him.
    checkReplies(
        [] {
            role()->sliver = 500;
            role()->protect_time = -9;  // the last one ended while he was away
        },
        {{3109, "", use(4001, 2), buffs, "1 1 4001 6 1", "0 3 ", ""},
         {3109, "", use(4001, 50), buffs, "1 1 4001 127 1", "0 51 ", ""},
         {3109, "", use(2001, 2), protection, "1 1 28800", "0 3 -9", ""},
         {3109, "", use(2004, 1), protection, "1 1 86400", "0 2 -9", ""},
         {3109, "", use(1006, 3), restored, "1 1 15 0", "0 4 0 0", ""},
         {3109, "", use(1009, 2), restored, "1 1 0 10", "0 3 0 0", ""},
         {3109, "02 02 00 0000 29230000 04000000 05 00 0000 00000000 0a000000", use(1003, 1), bag, "1 1 4 510",
          "0 2 0 500", "1 1 4 500"},
         {3109, "", use(5001, 1), general, "1 1 5 1", "0 2 nobody", ""},
         {3118, "", [](auto& reply) { return show(game()->recvSalePropInfo(nullptr, reply)); }, {}, "0", "0", ""},
         {3504, "", [](auto& reply) { return show(game()->recvopenjinnang(reply)); }, {}, "1", "0", ""}});
}

// The codes sit at the edges of the ranges: 4001 and 4054 are of kind 1 while 4000 and 4055 have
// none, and 1005 to 1010 lies as kind 4 between codes of kind 3. A range moved by one fails here.
TEST(Props, KindsByCode) {
    const std::vector<std::pair<int, std::vector<int>>> kinds = {
        {1, {4001, 4054, 1101}}, {2, {2011, 2021, 2031}}, {3, {1, 1004, 1011, 1202, 5001}},
        {4, {1005, 1010}},       {5, {2001, 2004}},       {-1, {1203, 2005, 4000, 4055, 5002}},
    };
    for (const auto& [kind, codes] : kinds) {
        for (const int code : codes) EXPECT_EQ(GameService::getPropType(code), kind) << code;
    }
}

TEST(Requests, AreWrittenAsTheServerReadsThem) {
    Session session;
    DataService::getInstance()->initGeneralInfoList();
    const int street = 9011;  // an estate of street 2
    // Someone must stand in the attack formation, or the two kinds of fight below would not be
    // sent at all.
    role()->attack_code[0] = 3003;
    // The stored 0 is not sent as it stands: the two bytes after ROLE in the last row are 02 and
    // 01.
    role()->defence_use_mint_mark_type = 0;
    std::vector<Embattle_Set> cells(9);
    cells[8].code = 3003;
    cells[8].mint_mark[mmet_tian].type = MintMarkType(4);
    cells[0].mint_mark[mmet_di].type = MintMarkType(2);
    const std::vector<AchievementReward::VecData> items = {{.type = 2, .code = 9001, .count = 1},
                                                           {.type = 5, .count = 2}};
    // The order of items depends on the request: 3108 writes the list from its end, silver first,
    // while 3504 keeps the order given.
    const std::string kProp = "02 00 0000 29230000 01000000", kSilver = "05 00 0000 00000000 02000000";
    using Done = const ReplyCallback&;
    // Ids of players and fights take eight bytes, so 0x1'0000'0005 checks that the upper half
    // survives. In 3202 the byte after the estate's code is its street: 02 for 9011, and 00 for
    // 77, which belongs to none. Training without items still writes a count of 00.
    checkRequests(
        session,
        {
            {3602, [](Done done) { game()->SaveGuideStep(7, done); }, "07000000"},
            {3201, [](Done done) { game()->barrialFighting(110101, done); }, "15ae0100"},
            {3202, [=](Done done) { game()->playerFighting(0x1'0000'0005, 2, 30, 40, street, done); },
             "0500000001000000 33230000 02 02 0000 1e000000 28000000"},
            {3202, [](Done done) { game()->playerFighting(5, 1, 0, 0, 77, done); },
             "0500000000000000 4d000000 00 01 0000 00000000 00000000"},
            {3203, [](Done done) { game()->readFighting(0x1'0000'0009, done); }, "0900000001000000", false},
            {3404, [](Done done) { game()->learnFromFriend(9, done); }, "0900000000000000"},
            {3554, [](Done done) { game()->LeiTaiFighting(9, 3, done); }, "0900000000000000 03 000000"},
            {3021, [](Done done) { game()->loadEmbattle(done); }, ""},
            {3022, [](Done done) { game()->mintMarkUnlock({.type = 3}, done); }, "03 000000"},
            {3023, [](Done done) { game()->mintMarkLevelup({.type = 3, .level = 4}, done); }, "03 04 0000"},
            {3205, [](Done done) { game()->oneKeyClearFuben({.stageCode = 110101, .times = 2}, done); },
             "15ae0100 02000000"},
            {3200, [](Done done) { game()->buyFubenTimes(110101, 50, done); }, "15ae0100 32000000"},
            {3115, [](Done done) { game()->queryBarrialRecord(110101, done); }, "15ae0100", false},
            {3204, [](Done done) { game()->getChallengeReward({.chapter = 1, .chest = 3}, done); }, "01 03 0000"},
            {3101, [](Done done) { game()->generalTrain({.generalCode = 3003}, done); }, "bb0b0000 00"},
            {3101,
             [](Done done) { game()->generalTrain({.generalCode = 3003, .items = {{9001, 2}, {9003, 1}}}, done); },
             "bb0b0000 02 29230000 02000000 2b230000 01000000"},
            {3102, [](Done done) { game()->enlistGeneral({.generalCode = 3002, .fragments = 10}, done); },
             "ba0b0000 0a000000 00000000"},
            {3103, [](Done done) { game()->generalAttrModify(3003, 1, 2, 3, done); },
             "bb0b0000 01000000 02000000 03000000"},
            {3104, [](Done done) { game()->generalBreak({.generalCode = 3003, .fragments = 20}, done); },
             "bb0b0000 14000000 00000000"},
            {3105, [](Done done) { game()->generalLevelUp(3003, done); }, "bb0b0000"},
            {3116, [](Done done) { game()->assistSkillUpdate(3003, 4102, 20, done); }, "bb0b0000 06100000 14000000"},
            {3117, [](Done done) { game()->assistSkillLearn(3003, done); }, "bb0b0000"},
            {3106, [](Done done) { game()->buildingPropUsed(2031, 9011, done); }, "ef070000 33230000"},
            {3109, [](Done done) { game()->propUsed(4001, 2, done); }, "a10f0000 02000000"},
            {3118, [](Done done) { game()->saleProp(4001, 2, done); }, "a10f0000 02000000"},
            {3108, [&](Done done) { game()->usePropsToGetReward(1203, 2, items, done); },
             "b3040000 02000000 02" + kSilver + kProp},
            {3504, [&](Done done) { game()->openJinnang(done, {.kind = 10, .paid = 1, .items = items}); },
             "0a 01 02" + kProp + kSilver},
            {3504, [&](Done done) { game()->openJinnang(done, {.kind = 1, .items = {items[0]}}); }, "01 00 01" + kProp},
            // Last: it changes the role's record at once.
            {3113, [&](Done done) { game()->embattleSetting(cells, em_defence, done); },
             zeros(32) + "bb0b0000 ROLE 02 01 000000000000000004 020000000000000000", false},
        });
    EXPECT_EQ(role()->defence_code[8], 3003);
}

// Requests that make no sense are dropped before they reach the server, and their callbacks stay
// silent.
TEST(Requests, ThatCannotBeMeantAreNotSent) {
    Session session;
    // The login has sent frames of its own; they must be gone for the count at the end to mean
    // anything.
    session.server.forget();
    const auto never = [](engine::Node*, const FullMessage&) { ADD_FAILURE() << "called"; };
    // A formation has nine cells, and 3 is no mode. Each of these two calls logs one mistake,
    // which is collected below.
    game()->embattleSetting(std::vector<Embattle_Set>(8), em_attack, never);
    game()->embattleSetting(std::vector<Embattle_Set>(9), EMBATTLE_MODE(3), never);
    EXPECT_EQ(takeMistakes(), 2);
    // With nobody in the attack formation neither fight may start.
    role()->attack_code = {};
    game()->barrialFighting(110101, never);
    game()->playerFighting(1, 1, 0, 0, 9011, never);
    // A request that does go out, and is waited for. Anything sent by the calls above would have
    // reached the server before it, so a single frame proves that they sent nothing.
    session.ask([](auto& done) { game()->SaveGuideStep(1, done); });
    EXPECT_EQ(session.server.frames().size(), 1u);
}
