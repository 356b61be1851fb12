/*
 * Answers the commands for achievements, feasts, the seven daily gifts and gift codes. A claim is
 * checked against the role and the rules, noted in the role so that later checks can see it, and
 * its items are then written to the answer and granted through the book. Gift codes differ: their
 * items arrive by mail. The table at the end ties each command to its handler.
 */
#include "server/Call.h"

namespace loopback {

namespace {

constexpr int kDaily = 1;

void achievements(Call& call) {
    Role& role = call.role();
    Book book = call.book();
    call.out.writeFields(call.next("achievement", book.secondsToNextDay()), static_cast<std::int32_t>(book.dayStart()));
    call.out.writeType(static_cast<std::uint8_t>(role.today.achievements.size()));
    for (const int code : role.today.achievements) call.out.writeType(code);
    call.out.writeType(static_cast<std::uint8_t>(role.achievements.size()));
    for (const auto& [code, steps] : role.achievements) call.out.writeFields(code, steps);
}

void claimAchievement(Call& call) {
    // The initializers run from left to right, so the code is read before the step, as the body
    // has them.
    const int code = call.in.readType<std::int32_t>(), step = call.in.readType<std::int32_t>();
    const auto& row = call.world.rules.achievement(code);
    Role& role = call.role();
    if (row.isNull() || step < 1) return call.refuse();
    if (row["kind"].asInt() == kDaily) {
        // insert() tells whether the code is new in the set, so a second claim on the same day is
        // refused.
        if (!role.today.achievements.insert(code).second) return call.refuse();
    } else {
        // With step 2 claimed, step 2 is refused again, while step 3 passes if the row has that
        // many.
        if (step > int(row["steps"].size()) || step <= countIn(role.achievements, code)) return call.refuse();
        role.achievements[code] = step;
    }
    const auto& steps = row["steps"];
    // Daily claims aren't held to the number of steps, so the index is capped: step 5 of a row
    // with one entry takes entry 0.
    const auto items =
        Rules::items(steps[std::min<Json::ArrayIndex>(Json::ArrayIndex(step), steps.size()) - 1]["reward"]);
    call.out.writeList<std::int8_t>(items);
    call.book().grant(items);
}

/// The feast of the hour. The client grants nothing itself: it loads the role again.
void claimFeast(Call& call) {
    call.client.roleLoaded = false;  // he is about to load it, also when he is refused
    Role& role = call.role();
    constexpr int kAhead = 5;  // seconds that the client's clock may be in front
    if (role.base.limitRewardTime > kAhead) return call.refuse();
    // The same allowance as above: at 11:59:57 the sum is 43202 seconds, which gives hour 12 and
    // not 11.
    const auto hour = (call.world.now() + kAhead - call.book().dayStart()) / 3600;
    const int noon = call.world.rules.system("time_reward_am"), evening = call.world.rules.system("time_reward_pm");
    role.today.feasts.insert(hour >= evening ? evening : noon);
    Items items;
    for (const auto& row : call.world.rules.data["achievements"])
        if (row["feast"].asBool()) items = Rules::items(row["steps"][0]["reward"]);
    call.out.writeType(0);
    call.out.writeList<std::int8_t>(items);
    call.book().grant(items);
    call.book().settle(true);
}

void sevenDays(Call& call) {
    const Role& role = call.role();
    call.out.writeFields(call.next("day", call.book().secondsToNextDay()), static_cast<std::int8_t>(role.sevenGifts),
                         static_cast<std::int8_t>(role.today.sevenGift), wire::gap<2>);
}

void claimDay(Call& call) {
    Role& role = call.role();
    if (role.today.sevenGift || role.sevenGifts >= 7) return call.refuse();
    role.today.sevenGift = true;
    // The count is raised after its use, so the first gift is reward 6001 and the seventh 6007.
    const auto items = call.world.rules.reward(6001 + role.sevenGifts++);
    call.out.writeList<std::int8_t>(items);
    call.book().grant(items);
}

void redeemCode(Call& call) {
    std::string text;
    call.in.readFields(wire::text<16>(text));
    const auto code = call.world.giftCodes.find(text);
    Role& role = call.role();
    if (code == call.world.giftCodes.end()) return call.refuse(1019);
    // 1000 marks a code that can be used; another status is itself the reason sent back.
    if (code->second.status != 1000) return call.refuse(code->second.status);
    if (role.giftCodes.contains(text)) return call.refuse(1020);
    // One code of each kind per role. contains() comes first because the brackets would add an
    // entry for a code that is no longer listed.
    for (const auto& used : role.giftCodes)
        if (call.world.giftCodes.contains(used) && call.world.giftCodes[used].kind == code->second.kind)
            return call.refuse(1023);
    role.giftCodes.insert(text);
    call.world.sendMail(role, "礼包兑换", "主公，这是您兑换的礼包，请查收。", code->second.items);
}

constexpr Row kRows[] = {
    {3012, achievements, 8},      {3018, sevenDays, 8}, {3300, claimFeast, 8},
    {3301, claimAchievement, 16}, {3510, claimDay, 8},  {3511, redeemCode, 24},
};

}  // namespace

std::span<const Row> rewardRows() { return kRows; }

}  // namespace loopback
