/*
 * Throws random bytes at each stage of reading: the splitting of the stream into frames, the
 * single records, the service's parsers, and the loads of a login. rubbish() makes the bodies, and
 * small adapters give parsers of different signatures one common form, so that kParsers can hold
 * them in one list. Nothing is compared; a test passes when it comes to its end. All tests draw
 * from one generator, so the bytes depend on which tests ran before and in what order.
 */
#include <gtest/gtest.h>

#include <random>

#include "net/FrameReader.h"
#include "support/Session.h"

// What reads the server's bytes gets bytes that no server sends: garbled, cut, in any order. It must neither crash nor
// hang, and the checkers see every byte read behind an end. The tests are short; `--gtest_repeat=300` goes on with new
// bytes and passes a million of each kind (most quickly with TMPDIR on a memory disk).

namespace {

// The fixed seed makes a run repeatable. The generator isn't reset between tests, which is how
// repeats in one process come to new bytes.
std::mt19937 generator(1);
// Gives 0 to end - 1. end must not be 0, as the remainder would be undefined.
unsigned below(unsigned end) { return generator() % end; }

/// Mostly small numbers, so that counts are often believable. No byte is allocated behind the end.
std::vector<std::uint8_t> rubbish(std::size_t length) {
    std::vector<std::uint8_t> bytes(length);
    // below(3) is 0 in one case of three, which gives a byte of any value; in the other two the
    // byte is 0 to 3.
    for (auto& byte : bytes) byte = static_cast<std::uint8_t>(below(3) ? below(4) : generator());
    return bytes;
}

template <class Record>
void read(const std::vector<std::uint8_t>& body) {
    Record record;
    // Some records read from a pointer and a length, the others from a MemWR. The condition is
    // settled when the template is compiled, so the call that a record doesn't have is never
    // built.
    if constexpr (requires { record.read(body.data(), 0); }) {
        record.read(body.data(), static_cast<int>(body.size()));
    } else {
        MemWR in(body.data(), static_cast<int>(body.size()));
        record.read(in);
    }
}

template <class... Records>
void readEach(const std::vector<std::uint8_t>& body) {
    (read<Records>(body), ...);
}

/// Parsers of this service that want the reply and a place for what was in it.
template <class Result, class Return>
auto into(Return (GameService::*parser)(const FullMessage&, Result*)) {
    // The result is made anew for each call, so nothing from an earlier reply is left in it.
    // Return is deduced only so that parsers with different return types fit; the value itself is
    // dropped.
    return [parser](const FullMessage& reply) {
        Result result;
        (game()->*parser)(reply, &result);
    };
}
template <class Result, class Return>
auto into(Return (GameService::*parser)(Result&, const FullMessage&)) {
    // The same for parsers that take the result first and by reference. The order of the
    // parameters decides which overload fits.
    return [parser](const FullMessage& reply) {
        Result result{};
        (game()->*parser)(result, reply);
    };
}
template <class Return>
auto ofGeneral(Return (GameService::*parser)(int, const FullMessage&)) {
    // 3003 is the general that EveryReplyAndPush adds, so these parsers can find him and go on to
    // read the body.
    return [parser](const FullMessage& reply) { (game()->*parser)(3003, reply); };
}
template <class Return>
auto plain(Return (GameService::*parser)(const FullMessage&)) {
    return [parser](const FullMessage& reply) { (game()->*parser)(reply); };
}
template <class Return>
auto handler(Return (GameService::*parser)(engine::Node*, const FullMessage&)) {
    // There is no scene node in these tests, so the handlers get a null one and have to do without
    // it.
    return [parser](const FullMessage& reply) { (game()->*parser)(nullptr, reply); };
}

using G = GameService;
// The order counts: the parsers run from top to bottom on one store, so each meets what those
// before it left there. updataFightingResult() takes no reply and therefore works on the report
// that the fights above have just read.
const std::function<void(const FullMessage&)> kParsers[] = {
    plain(&G::revPlayerFighting),
    [](const FullMessage& reply) { game()->revBarrialFighting(110101, reply); },
    [](const FullMessage&) { game()->updataFightingResult(); },
    plain(&G::recvLearnFromFriend),
    plain(&G::recvProtectFighting),
    plain(&G::revEmbattleSetting),
    plain(&G::revLoadEmbattle),
    into(&G::revMintMarkUnLock),
    into(&G::revMintMarkLevelup),
    into(&G::revOneKeyClearFuben),
    into(&G::revQueryBarrialRecord),
    plain(&G::revGeneralTrain),
    handler(&G::recvGeneralsTrainInfo),
    ofGeneral(&G::revGeneralAttrModify),
    plain(&G::revGeneralBreak),
    plain(&G::revGeneralLevelUp),
    ofGeneral(&G::revAssistSkillUpdate),
    ofGeneral(&G::revAssistSkillLearn),
    handler(&G::recvInitGeneralsInfo),
    handler(&G::revPropUsed),
    handler(&G::recvSalePropInfo),
    plain(&G::recvopenjinnang),
    into(&G::revBuyEstate),
    plain(&G::revEstateBuyUpperLimit),
    plain(&G::PaseSearchResult),
    plain(&G::revTollPay),
    plain(&G::pasePbReport),
    handler(&G::revGetEstateSiliver),
    plain(&G::revPubBuild),
    plain(&G::revEstateGains),
    into(&G::revBudokaiProgress),
    into(&G::revWorshipChampion),
    into(&G::revTavernGeneral),
    into(&G::revSiliverExchangeNum),
    into(&G::revSiliverExchange),
    into(&G::revBuyTurntableNum),
    into(&G::revBuyBlackMarketProp),
    plain(&G::revMobiltPrice),
    plain(&G::revBuyMobilt),
    plain(&G::revGetTopData),
    plain(&G::revGetStoreData),
    plain(&G::revGetBuyRecord),
    [](const FullMessage& reply) {
        // A place for the order number that this parser hands back; nothing here looks at it.
        std::uint64_t order = 0;
        game()->revBuyComminity(1, reply, order);
    },
    plain(&G::revXilianFreeTime),
    plain(&G::revRecommFriend),
    into(&G::revExtactSmsAppendix),
    handler(&G::emailCallBack),
    handler(&G::recvAuthInfo),
    handler(&G::recvSysEmail),
    handler(&G::recvCombatEmail),
    handler(&G::recvFriendEmail),
    plain(&G::revAchievement),
    plain(&G::revRewardByTimes),
    into(&G::revGetLimitReward),
    into(&G::revSevenGifts),
    into(&G::revSevenDay),
    plain(&G::revQueryActivity),
    handler(&G::recvLevelUpReward),
    handler(&G::revQueryVipInfo),
    handler(&G::recvPayResult),
    handler(&G::revSystemNoticePush),
};

}  // namespace

// Writes five frames with correct headers, then overwrites up to three bytes, so that most of the
// stream stays believable while a length or command may be wrong. The reader is new in each round
// and gets the stream in pieces.
TEST(Fuzz, FramesOfAnyKind) {
    for (int round = 0; round < 10000; ++round) {
        MemWR stream;
        for (int i = 0; i < 5; ++i) {
            const auto body = rubbish(below(40));
            Header{static_cast<std::uint32_t>(body.size()), below(7000), 1000, below(10)}.write(stream);
            stream.writeMem(body.data(), static_cast<int>(body.size()));
        }
        std::uint8_t* bytes = stream.getMemData();
        const auto length = static_cast<unsigned>(stream.getWriteLength());
        for (unsigned i = below(4); i > 0; --i) bytes[below(length)] = static_cast<std::uint8_t>(generator());
        FrameReader frames;
        // Starts up to 19 bytes into the stream, so often in the middle of a frame, and stops at a
        // random end, so the last frame may be cut. If the end lies before the start, as with 12
        // and 5, nothing is fed.
        for (unsigned at = below(20), end = 1 + below(length); at < end;) {
            // Pieces of 1 to 60 bytes, but never past end. A frame can thus be spread over several
            // pieces, or several can come in one.
            const unsigned size = std::min(1 + below(60), end - at);
            frames.feed(bytes + at, size);
            // Takes out whatever is complete before the next piece is fed; a next() that kept
            // returning true would hang here.
            while (frames.next()) {
            }
            at += size;
        }
    }
}

TEST(Fuzz, EveryRecord) {
    for (int round = 0; round < 2000; ++round) {
        // All records of a round read the same body of 0 to 399 bytes, each from its beginning.
        readEach<AchievementReward::VecData, AchievementReward::UP_DATA, ActivityModule, AttackRecord,
                 BUY_BLACK_MARKET_PROP::DOWN_DATA, BUY_MOBILT::UP_DATA, CommodityDetails, EXCHANGE_CODE::UP_DATA,
                 FEED_BACK_DATA::UP_DATA, FriendChange, FriendsModule, GENERAL_BREAK::UP_DATA, GENERAL_TRAIN::UP_DATA,
                 GET_LIMIT_REWARD::DOWN_DATA, GET_VIP_JIANGLI::UP_DATA, GUARD_GENERAL, Header,
                 LOAD_BARRIAL::BARRIAL_INFO, LOAD_BARRIAL::CHALLENGE_REWARD_STATUS, LOAD_BUFF::DOWN_DATA,
                 LOAD_CHALLENGE_REWARD::UP_DATA, LOAD_EMBATTLE_WORK::DOWN_DATA, LOAD_ESTATE::DOWN_DATA,
                 LOAD_GAME_ROLE::DOWN_DATA, LOAD_MOBILT_PRICE::DOWN_DATA, LOAD_PROP::DOWN_DATA,
                 LOAD_ROLE_BASE::DOWN_DATA, LOAD_TOP::DOWN_DATA, LOAD_TOP::UP_DATA, LoadTavernModule, MINT_MARK_DATA,
                 MINT_MARK_LEVEL_UP_WORK::DOWN_DATA, MINT_MARK_UNLOCK_WORK::DOWN_DATA,
                 ONE_KEY_CLEAR_FUBEN_WORK::DOWN_DATA, OPEN_JINNANG::UP_DATA, OtherPlayerWithDiceModule, PLAYER_GENERAL,
                 QUERY_BARRIER_THROUGH_RECORDS::DOWN_DATA, RECORD::ActionRecord, RECORD::GeneralsRecord,
                 ROLE_MESSAGE::UP_DATA, SEVEN_GIFT::DOWN_DATA, SMS_LOAD::UP_DATA, SMS_LOAD::UP_DATA_COMBAT,
                 SMS_LOAD::UP_DATA_SYS, STORE_DATA::PAYMENT, SYSTEM_NOTICE_WORK::DOWN_DATA, SevenDaysModule,
                 SiliverExchangeNumModule, SmsSendModule, THE_FINAL_4, THE_FINAL_8, VIPInfoModule, VipLvRewardModule,
                 bussinessInfo>(rubbish(below(400)));
    }
}

TEST(Fuzz, EveryReplyAndPush) {
    Stage stage;
    for (int round = 0; round < 60; ++round) {
        // Happens in rounds 0, 20 and 40. In between, the rubbish piles up in the store, so
        // parsers also meet odd data from earlier rounds. The general and the prop give them
        // something real to find.
        if (round % 20 == 0) {  // else the store would only ever hold rubbish
            DataService::reset();
            DataService::getInstance()->initGeneralInfoList();
            GameService::reset();
            game()->addGeneral({.generalCode = 3003});
            game()->addProp({.code = 1001, .count = 3});
        }
        for (const auto& parse : kParsers) {
            // One reply in ten is refused yet still has a body. The initialisers in braces are
            // evaluated from left to right, so the draws come in a fixed order.
            parse({.sequence = static_cast<std::int32_t>(below(3)),
                   .command = 0,
                   .status = below(10) ? 1000 : 1009,
                   .body = rubbish(below(400))});
        }
        // Lets the stage run for a frame, so that whatever the parsers set going there is worked
        // off before the next round.
        stage.frames(1);
    }
}

TEST(Fuzz, EveryLoadOfTheLogin) {
    Session session;
    for (int round = 0; round < 30; ++round) {
        for (const int command :
             {3003, 3005, 3004, 3006, 3007, 3008, 4002, 3018, 4004, 3010, 3009, 6001, 4005, 3011, 3019, 3021}) {
            // Prepares a spoiled answer for each of these commands before reload() asks for them.
            // The body has at least one byte, so it is never simply missing.
            session.server.spoil(command,
                                 {.status = below(10) ? 0 : 1009, .withBody = true, .body = rubbish(1 + below(800))});
        }
        // The session is kept for all rounds, so each load starts from what the last spoiled one
        // left behind.
        session.reload();
    }
}
