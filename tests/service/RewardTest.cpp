/*
 * Checks how rewards reach the role and how they are asked for: achievements, gifts, activities,
 * VIP and payments. The reply tests prepare the store, pass a good, a refused and a shortened
 * reply to a handler, and compare its result and the role's silver or gold. Achievement state
 * lives in a singleton manager, so it has to be put in order before each case. A reply to a claim
 * carries no code, only the number of the request, and the last test holds two claims open at once
 * to check that link.
 */
#include <gtest/gtest.h>

#include "support/Replies.h"
#include "support/Session.h"
#include "uiLogin/sceneHome/achievement/CAchievementManager.h"

// Achievements, gifts, activities, VIP and payments.

namespace {

constexpr int kDice = 1001, kSilkBag = 1002;  // daily tasks of one step
constexpr int kBattles = 2001;                // an achievement of 10, 20, 50

// Type, three bytes of padding, code and count, twelve bytes in all; 64000000 is 100. Gold differs
// by its type 6 alone.
const std::string kSilver100 = "05 00 0000 00000000 64000000";
const std::string kGold100 = "06 00 0000 00000000 64000000";

CAchievementManager& achievements() { return *CAchievementManager::getInstance(); }

std::string silver() { return show(role()->sliver); }

/// Claims the achievement's current step; nobody hears it. Gives the number of the request.
int claim(int code) {
    achievements().checkGetReward(code, {});
    // Valid only until the next request, so it is read right after the claim.
    return game()->getCurSequnce();
}

}  // namespace

TEST(Replies, Rewards) {
    const auto progress = [] {
        return show(role()->achievement_day_time, achievements().isComplete(kDice, 0),
                    achievements().isComplete(kSilkBag, 0), achievements().getCompleteProgress(kBattles, 2),
                    achievements().getCurrentProgressIndex(kBattles));
    };
    checkReplies(
        [] {
            // The manager outlives a single case, and what an earlier one marked would otherwise
            // still be there.
            for (const int code : {kDice, kSilkBag, kBattles}) achievements().deleteElement(code);
            // The same 86400 stands in the 3012 bodies as 80510100, so those replies belong to the
            // day already known.
            achievements().checkDayAchievementTime(86400);
            achievements().addCompleteProgress(kSilkBag, 0, 100);
            achievements().setComplete(kSilkBag, 0, true);
            achievements().setCompleteProgress(kBattles, 0, 10);
            // Lies between the steps 20 and 50, and shows below that a reply moves the current
            // step without touching the progress counted here.
            achievements().setCompleteProgress(kBattles, 2, 45);
            role()->achievement_day_time = 5;
            role()->sliver = 500;
        },
        {// The task done elsewhere is marked, the one the server doesn't know is open again, progress stays.
         {3012, "3c000000 80510100 01 e9030000 01 d1070000 02000000",
          [](auto& reply) {
              // The handler returns nothing, hence the empty text and the leading space in what is
              // expected. The entry d1070000 02000000 sets 2001 to step 2; when it is cut, the
              // step stays 0 but the daily tasks before it are already taken.
              game()->revAchievement(reply);
              return std::string();
          },
          progress, " 60 1 0 45 2", " 5 0 1 45 0", " 60 1 0 45 0"},
         {3012, "3c000000 80510100 00 02 d1070000 00000000 d1070000 ffffffff",
          [](auto& reply) {
              // No daily task is listed as done, so both are open. The second entry for 2001
              // carries ffffffff, which is -1, and the current step stays at 0.
              game()->revAchievement(reply);
              return std::string();
          },
          progress, " 60 0 0 45 0", " 5 0 1 45 0", " 60 0 0 45 0"},
         {3301, "02" + kSilver100 + kSilver100,
          [](FullMessage reply) {
              // The claim is made inside the call, after the preparation, so that its number is
              // fresh. Two items of 100 raise 500 to 700. A cut in the second still gives 600 and
              // still marks the step as claimed.
              reply.sequence = claim(kBattles);
              game()->revRewardByTimes(reply);
              return show(achievements().isComplete(kBattles, 0));
          },
          silver, "1 700", "0 500", "1 600"}});
    checkReplies([] { role()->sliver = 500; }, {{3300, "07000000 01" + kSilver100,
                                                 [](auto& reply) {
                                                     GET_LIMIT_REWARD::DOWN_DATA out;
                                                     // The items are only handed to the caller: one comes
                                                     // back in out, and the silver stays at 500. The
                                                     // seven-day gift in the next row does add them,
                                                     // giving 600.
                                                     const bool good = game()->revGetLimitReward(reply, &out);
                                                     return show(good, out.value, out.items.size());
                                                 },
                                                 silver, "1 7 1 500", "0 0 0 500", "1 7 0 500"},
                                                {3510, "01" + kSilver100,
                                                 [](auto& reply) {
                                                     SEVEN_GIFT::DOWN_DATA out;
                                                     return show(game()->revSevenGifts(reply, &out));
                                                 },
                                                 silver, "1 600", "0 500", "1 500"},
                                                {3018,
                                                 "3c000000 03 01 0000",
                                                 [](auto& reply) {
                                                     SevenDaysModule out;
                                                     // The record is taken whole or not at all. The byte
                                                     // that is cut is mere padding, yet all three fields
                                                     // stay 0, while the call still gives 1.
                                                     const bool good = game()->revSevenDay(reply, &out);
                                                     return show(good, out.nextDayTime, out.dayIndex, out.taken);
                                                 },
                                                 {},
                                                 "1 60 3 1",
                                                 "0 0 0 0",
                                                 "1 0 0 0"},
                                                {4005,
                                                 "02 01 000000 02000000 01 000000 03000000",
                                                 [](auto& reply) {
                                                     // Both entries are for activity 1, with 2 and then
                                                     // 3. The multiplier is 2 with one entry or with
                                                     // both, so the first one counts; after a refusal it
                                                     // is 1.
                                                     game()->revQueryActivity(reply);
                                                     return show(game()->getActivityInfo().size(),
                                                                 game()->getActivityMulInfo());
                                                 },
                                                 {},
                                                 "2 2",
                                                 "0 1",
                                                 "1 2"},
                                                {6020, "0c000000 01" + kSilver100,
                                                 [](auto& push) {
                                                     // The level is stored before the items are read, so
                                                     // a cut body gives level 12 and no silver.
                                                     game()->recvLevelUpReward(nullptr, push);
                                                     return show(role()->reward_level);
                                                 },
                                                 silver, "12 600", "0 500", "12 500"}});
}

TEST(Replies, Vip) {
    const auto pay = [](const FullMessage& push) {
        game()->recvPayResult(nullptr, push);
        return show(game()->getVipInfo()->vipLevel);  // asked for anew; a failure keeps it
    };
    const auto gold = [] { return show(role()->gold); };
    // Level 5 and two gifts are there beforehand, so a refusal shows as "5 ... 2". In a cut VIP
    // reply the plain numbers are still taken, but the old gifts are gone and the incomplete new
    // one is not added, which leaves 0. Of two payments of 100 gold, a cut keeps the first.
    checkReplies([] { game()->updateVipInfo({.vipLevel = 5, .levelGifts = {{.level = 1}, {.level = 2}}}); },
                 {{3019,
                   "03000000 00000000 e8030000 01000000 09000000 02000000 1e000000 01000000 01000000" +
                       std::string("01 02 01 0000 00000000"),
                   [](auto& reply) {
                       game()->revQueryVipInfo(nullptr, reply);
                       const VIPInfoModule& vip = *game()->getVipInfo();
                       return show(vip.vipLevel, vip.rechargeGold, vip.weekGiftState, vip.weekGiftCode,
                                   vip.monthCardTimes, vip.monthCardDays, vip.levelGifts.size());
                   },
                   {},
                   "3 1000 1 9 2 30 1",
                   "5 0 0 0 0 0 2",
                   "3 1000 1 9 2 30 0"},
                  {6031, "01 02" + kGold100 + kGold100, pay, gold, "5 200", "5 0", "5 100"},
                  {6031, "00", pay, gold, "5 0", "5 0", "5 0"},
                  {6032,
                   "01000000 02000000 6162",
                   [](auto& push) { return show(game()->revSystemNoticePush(nullptr, push)); },
                   {},
                   "1",
                   "0",
                   "0"}});
}

TEST(Requests, Rewards) {
    Session session;
    using Done = const ReplyCallback&;
    // Not constant, because the request counts the step up in the caller's own record: 4 goes in
    // and 05000000 is written. Sending the same record twice would therefore ask for two different
    // steps.
    AchievementReward::UP_DATA step{.code = kBattles, .times = 4};
    // A code of twelve characters is followed by four zero bytes, which fill its field up to
    // sixteen.
    checkRequests(session,
                  {{3012, [](Done done) { game()->searchAchievement(done); }, ""},
                   {3301, [&](Done done) { game()->getRewardByTimes(step, done); }, "d1070000 05000000"},
                   {3300, [](Done done) { game()->getLimitReward({}, done); }, ""},
                   {3510, [](Done done) { game()->getSevenGifts(done); }, ""},
                   {3018, [](Done done) { game()->intoSevenGift(done); }, ""},
                   {3511, [](Done done) { game()->ExchangeCode({.code = "abcdefghijkl"}, done); },
                    "6162636465666768696a6b6c 00000000"},
                   {4005, [](Done done) { game()->queryActivity(done); }, "00", false},
                   {3019, [](Done done) { game()->queryVipInfo(done); }, ""},
                   {3020, [](Done done) { game()->receiveVipRes({.type = 1, .level = 3}, done); }, "01 03 0000"}});
    EXPECT_EQ(step.times, 5);

    // Nothing in the game sends these two, and the server has no use for them.
    achievements().setCompleteProgress(kBattles, 0, 10);
    // The step is reached and claimed, which is the state the second request below reports.
    achievements().setComplete(kBattles, 0, true);
    // Unlike the claim above, this form of 3301 spells out the reward after the code: two items, 2
    // of 9011 and 0x2710 = 10000 silver.
    checkRequests(session, {{3301, [](Done done) { game()->getAchievementReward(kBattles, done); },
                             "d1070000 02 02 00 0000 33230000 02000000 05 00 0000 00000000 10270000"},
                            {3302, [](Done done) { game()->commiteAchievement(done); },
                             "01000000 d1070000 01000000 00000000 00000000"}});
    session.server.forget();
}

TEST(Rewards, EachReplyMarksItsOwnClaim) {
    Stage stage;
    // No session starts here, so the store must be emptied by hand before progress is set.
    DataService::reset();
    achievements().setCompleteProgress(kBattles, 0, 10);
    achievements().setCompleteProgress(kDice, 0, 100);
    const int first = claim(kBattles);
    // Sent while the first claim is still unanswered. A handler that remembered just the latest
    // claim would mark this one when the first reply comes.
    const int second = claim(kDice);
    // The body's single 0 is an empty list of items, so the reply does nothing but mark the step.
    game()->revRewardByTimes({.sequence = first, .status = 1000, .body = {0}});
    EXPECT_TRUE(achievements().isComplete(kBattles, 0));
    EXPECT_FALSE(achievements().isComplete(kDice, 0));
    game()->revRewardByTimes({.sequence = second, .status = 1000, .body = {0}});
    EXPECT_TRUE(achievements().isComplete(kDice, 0));
}
