/*
 * Turns gains, costs and passing time into changes of the one Role that the Book was built on,
 * with limits and tables read from Rules. Rewards come in through grant or grantBattle and go on
 * by type to the method that knows the list or number concerned. Experience ends in addExp, where
 * levels rise, and spent mobility feeds into it as well. settle measures the time since the role's
 * clock, so countdowns, income and daily counts are only current once it has run. Pointers and
 * references handed out lead into the role's own lists, so a change through them counts at once.
 */
#include "server/Book.h"

#include <algorithm>
#include <cmath>

namespace loopback {

namespace {

// Gives a pointer to the first match inside the list itself, or null. Use it before the list gains
// or loses an element, as that can leave it dangling.
template <class List, class Test>
auto findIf(List& list, Test test) {
    const auto it = std::find_if(list.begin(), list.end(), test);
    return it == list.end() ? nullptr : &*it;
}

bool isStreetBuff(int code) { return code >= 2101 && code <= 2503; }

/// Runs a countdown that gives a point each time it has stood at 0, and starts anew. Returns the points.
int regenerate(std::int32_t& left, int period, std::int64_t seconds) {
    left = std::max(left, 0);
    // The second in which the countdown reaches 0 gives nothing yet; the point comes one second
    // later.
    if (seconds <= left) {
        left -= static_cast<int>(seconds);
        return 0;
    }
    // The first point takes left + 1 seconds, each further one period + 1. With left 10, period
    // 300 and 400 seconds, 389 remain after the first point: 1 + 389 / 301 gives 2 points, and 300
    // - 88 leaves 212 on the countdown.
    seconds -= left + 1;
    const auto points = 1 + seconds / (period + 1);
    left = period - static_cast<int>(seconds % (period + 1));
    // The bound keeps the count within an int after a very long absence.
    return static_cast<int>(std::min<std::int64_t>(points, 10000));
}

void countDown(std::int32_t& left, std::int64_t seconds) {
    left = static_cast<std::int32_t>(std::max<std::int64_t>(0, left - seconds));
}

}  // namespace

void Book::grant(const Items& items) {
    for (const Item& item : items) {
        switch (item.type) {
            case AchievementReward::kGeneral: {
                LOAD_GENERALS::DOWN_DATA general;
                general.generalCode = item.code;
                general.hierarchy = item.subType;
                // The time of the gain serves as sort value; item.count plays no part for a
                // general.
                general.sortValue = static_cast<int>(now_);
                addGeneral(general);
                break;
            }
            case AchievementReward::kProp:
                addProp(item.code, item.count);
                break;
            case AchievementReward::kExp:
                addExp(item.count);
                break;
            case AchievementReward::kSilver:
                add(role_.base.silver, item.count);
                break;
            case AchievementReward::kGold:
                add(role_.base.gold, item.count);
                break;
            case AchievementReward::kPrestige:
                add(role_.base.prestige, item.count);
                break;
            case AchievementReward::kMobility:
                add(role_.base.mobility, item.count);
                break;
            case AchievementReward::kMilitary:
                add(role_.base.military, item.count);
                break;
            default:
                break;
        }
    }
}

void Book::grantBattle(const Items& items) {
    for (const Item& item : items) {
        switch (item.type) {
            case AchievementReward::kGeneralExp:
                for (const int code : role_.attack.codes)
                    if (code > 0) addGeneralExp(code, item.count);
                break;
            case AchievementReward::kPrestige:
                // The count may be negative after a lost fight, so prestige is held at 0 from
                // below.
                role_.base.prestige = std::max(0, limitedSum(role_.base.prestige, item.count));
                break;
            case AchievementReward::kExp:
            case AchievementReward::kMobility:
            case AchievementReward::kMilitary:
                break;  // shown only
            default:
                grant({item});
        }
    }
}

void Book::addExp(std::int64_t amount) {
    auto& base = role_.base;
    // At the highest level further experience is dropped, not saved up.
    if (base.level >= rules_.maxLevel()) return;
    base.exp += amount;
    // Each step pays the price of the level being left, as level++ yields the old value. If two
    // levels cost 100 and 150, then 300 points raise the role by two and leave 50.
    while (base.level < rules_.maxLevel() && base.exp >= rules_.roleLevel(base.level).nextExp)
        base.exp -= rules_.roleLevel(base.level++).nextExp;
}

void Book::addProp(int code, int count) {
    if (auto* held = findIf(role_.props, [&](auto& p) { return p.code == code; })) {
        add(held->count, count);
        return;
    }
    LOAD_PROP::DOWN_DATA prop;
    prop.id = static_cast<std::uint64_t>(code);
    prop.code = code;
    prop.count = count;
    // A prop not yet held gets a record only for a positive count.
    if (count > 0) role_.props.push_back(prop);
}

void Book::addGeneral(LOAD_GENERALS::DOWN_DATA general) {
    const auto* row = rules_.general(general.generalCode);
    // A code or grade that the rules don't know is ignored without a sign to the caller.
    if (!row || !rules_.rank(general.hierarchy)) return;
    if (general.assistSkillCode == 0) general.assistSkillCode = row->assist;
    // A lower or equal grade of the same general gives way and hands on what he has learnt.
    const auto old = std::find_if(role_.generals.begin(), role_.generals.end(), [&](auto& g) {
        return g.generalCode == general.generalCode && g.hierarchy <= general.hierarchy;
    });
    if (old != role_.generals.end()) {
        // The old record is copied before erase destroys it. Level, experience, spent points and
        // assist skill stay the old ones; only grade and sort value come from the new general. If
        // the held one has a higher grade, nothing merges and both records stay.
        auto merged = *old;
        merged.hierarchy = general.hierarchy;
        merged.sortValue = general.sortValue;
        general = merged;
        // The grade decides how many points a level brings, so the free ones must be counted anew
        // after the change.
        countFreePoints(general);
        role_.generals.erase(old);
    }
    role_.generals.push_back(general);
}

void Book::addBuff(int code, int uses) {
    // The two codes of a pair exclude each other and share one record. A code outside the pairs
    // finds no held record here and is always appended.
    static constexpr int kPairs[][2] = {{4001, 4021}, {4011, 4041}, {4031, 4051}};
    LOAD_BUFF::DOWN_DATA* held = nullptr;
    for (const auto& pair : kPairs)
        if (code == pair[0] || code == pair[1])
            held = findIf(role_.buffs, [&](auto& b) { return b.code == pair[0] || b.code == pair[1]; });
    if (!held) {
        role_.buffs.push_back({code, static_cast<std::int8_t>(std::min(uses, 127)), 1});
    } else {
        // Uses add up only for the same code. With 3 uses of 4001 held, 5 more of 4001 make 8,
        // while 5 of 4021 replace them and make 5. The sum stops at 127, the most an int8_t holds.
        const int before = held->code == code ? held->count : 0;
        held->code = code;
        held->count = static_cast<std::int8_t>(std::min(before + uses, 127));
    }
}

// exp is the whole amount, held plus gained, counted from the start of the current level. On
// reaching the cap the rest is lost.
void Book::raiseGeneral(LOAD_GENERALS::DOWN_DATA& general, std::int64_t exp, int cap) const {
    if (general.level == cap) exp = 0;
    while (exp >= rules_.generalExp(general.level) && general.level < rules_.maxLevel()) {
        exp -= rules_.generalExp(general.level++);
        if (general.level == cap) exp = 0;
    }
    general.exp = static_cast<std::int32_t>(exp);
}

void Book::countFreePoints(LOAD_GENERALS::DOWN_DATA& general) const {
    // Worked out from level, grade and spent points, not added to, so repeating it does no harm.
    // Call it after each change of level or grade. At level 11 with 3 points a level and 12 spent,
    // 10 * 3 - 12 leaves 18.
    if (const auto* rank = rules_.rank(general.hierarchy))
        general.freePoints = truncated<int>((general.level - 1.0) * rank->freePoints - general.healthPoints -
                                            general.powerPoints - general.agilityPoints);
}

void Book::addGeneralExp(int code, int amount) {
    auto* held = findIf(role_.generals, [&](auto& g) { return g.generalCode == code; });
    if (!held) return;
    // The cap is one and a half times the role's level, halves rounded up: 8 at level 5, 6 at
    // level 4.
    raiseGeneral(*held, std::int64_t{held->exp} + amount, static_cast<int>(role_.base.level * 1.5 + 0.5));
    countFreePoints(*held);
}

LOAD_ESTATE::DOWN_DATA& Book::winEstate(int code, std::uint64_t id) {
    // Any earlier record of the building goes first, so that it is held once and its timers start
    // afresh.
    std::erase_if(role_.estates, [&](auto& e) { return e.buildingCode == code; });
    role_.estates.push_back({.estateId = id,
                             .buildingCode = code,
                             .secondCountdown = 1800,
                             .occupyTime = rules_.economy(code)["occupyTime"].asInt() * 3600});
    return role_.estates.back();
}

bool Book::takeSilver(int amount) {
    const bool enough = role_.base.silver >= amount;
    role_.base.silver = std::max(0, limitedSum(role_.base.silver, -double(amount)));
    return enough;
}

bool Book::takeGold(int amount) {
    const bool enough = role_.base.gold >= amount;
    add(role_.base.gold, -double(amount));
    return enough;
}

bool Book::takeProp(int code, int count) {
    auto* held = findIf(role_.props, [&](auto& p) { return p.code == code; });
    if (!held) return count <= 0;
    // Must be read before erase_if, which may remove the very record that held points to.
    const bool enough = held->count >= count;
    add(held->count, -double(count));
    std::erase_if(role_.props, [](auto& p) { return p.count <= 0; });
    return enough;
}

void Book::takeMobility(int points) {
    auto& base = role_.base;
    // Without mobility the turn costs nothing and brings no experience either.
    if (base.mobility <= 0) return;
    base.mobility = std::max(0, base.mobility - points);
    addMobilityExp(points);
}

void Book::addMobilityExp(int points) {
    // The rate is that of the level before the gain, even if addExp then raises it. Widening
    // points first keeps the product from overflowing an int.
    addExp(std::int64_t{points} * rules_.roleLevel(role_.base.level).mobilityExp * expFactor_);
}

int Book::props(int code) const {
    const auto* held = findIf(role_.props, [&](auto& p) { return p.code == code; });
    return held ? held->count : 0;
}

LOAD_GENERALS::DOWN_DATA* Book::general(int code) const {
    // The newest record counts, as in the client.
    const auto it =
        std::find_if(role_.generals.rbegin(), role_.generals.rend(), [&](auto& g) { return g.generalCode == code; });
    return it == role_.generals.rend() ? nullptr : &*it;
}

LOAD_ESTATE::DOWN_DATA* Book::estate(int code) const {
    return findIf(role_.estates, [&](auto& e) { return e.buildingCode == code; });
}

LOAD_BARRIAL::BARRIAL_INFO* Book::stage(int code) const {
    return findIf(role_.stages, [&](auto& s) { return s.code == code; });
}

LOAD_BARRIAL::BARRIAL_INFO& Book::openStage(int code) {
    if (auto* held = stage(code)) return *held;
    LOAD_BARRIAL::BARRIAL_INFO fresh;
    fresh.code = code;
    // The same starting values that settle gives every stage on a new day; keep the two places
    // alike.
    fresh.state = static_cast<std::int8_t>(vip()["dayReset"].asInt());
    fresh.attackCount = rules_.stage(code)["attackMax"].asInt();
    return role_.stages.emplace_back(fresh);
}

int Book::vipLevel() const {
    int level = 0;
    // Takes the highest level whose threshold is reached, so the order of the rows doesn't matter.
    for (const auto& row : rules_.data["vip"])
        if (role_.vip.recharged >= row["rechargeCount"].asInt()) level = std::max(level, row["vipLv"].asInt());
    return level;
}

int Book::chapterStars(int chapter) const {
    int stars = 0;
    // The chapter stands in the leading digits: 110112 / 10000 is 11, less 10 gives chapter 1.
    for (const auto& stage : role_.stages)
        if (stage.code / 10000 - 10 == chapter) stars += stage.stars;
    return stars;
}

void Book::settle(bool online) {
    // A role without a clock starts now and gets nothing for the time before. If the clock was set
    // back, zero seconds count.
    if (!role_.clock) role_.clock = now_;
    const auto seconds = std::max<std::int64_t>(0, now_ - role_.clock);
    role_.clock = now_;
    auto& base = role_.base;

    const int mobility = regenerate(base.mobilityTime, rules_.system("gamerole_mobility_time") * 60, seconds);
    const int military = regenerate(base.militaryTime, rules_.system("gamerole_military_time") * 60, seconds);
    const int mobilityMax = rules_.system("gamerole_mobility_max"),
              militaryMax = rules_.system("gamerole_military_max");
    // Regeneration fills up to the maximum but leaves a higher amount, as from rewards, untouched.
    if (base.mobility < mobilityMax) base.mobility = std::min(mobilityMax, base.mobility + mobility);
    if (base.military < militaryMax) base.military = std::min(militaryMax, base.military + military);
    countDown(base.protectTime, seconds);
    countDown(base.freeJinnangTime, seconds);
    countDown(base.secondJinnangTime, seconds);
    countDown(role_.tavernTime, seconds);
    countDown(base.blackMarketTime, seconds);
    earn(seconds, online);

    const auto day = dayOf(now_);
    // However many days have passed, the daily counts are reset once.
    if (day != role_.day) {
        role_.day = day;
        role_.today = {};
        base.freeJinnangCount = static_cast<std::int8_t>(rules_.system("pt_free_max"));
        for (auto& stage : role_.stages) {
            stage.attackCount = rules_.stage(stage.code)["attackMax"].asInt();
            stage.state = static_cast<std::int8_t>(vip()["dayReset"].asInt());
        }
    }
    // Comes after the day change, since it reads the feasts already taken today.
    base.limitRewardTime = secondsToFeast();
}

int Book::secondsToFeast() {
    const int hours[] = {rules_.system("time_reward_am"), rules_.system("time_reward_pm")};
    const int length = rules_.system("time_reward_continue") * 60;
    const int second = static_cast<int>(now_ - dayStart());
    for (const int hour : hours) {
        // Skips a feast that was taken or is over. With feasts at 12 and 18 lasting 60 minutes,
        // 12:30 gives 0, 15:00 gives 10800, and 21:00 falls through to tomorrow's first one, 54000
        // seconds away.
        if (role_.today.feasts.contains(hour) || second >= hour * 3600 + length) continue;
        return std::max(0, hour * 3600 - second);
    }
    return hours[0] * 3600 + 86400 - second;
}

void Book::earn(std::int64_t seconds, bool online) {
    double silver = role_.silverRest;
    bool earned = false;
    for (auto& estate : role_.estates) {
        // An estate earns only for the time it was still occupied, so this must be read before
        // countDown shortens occupyTime.
        const auto occupied = std::min<std::int64_t>(seconds, std::max(0, estate.occupyTime));
        silver += rules_.economy(estate.buildingCode)["gainCoefficient"].asInt() * (1 + estate.earnRate / 100.0) *
                  (role_.figure == 1 ? 1.05 : 1.0) * double(occupied) / 60.0;
        earned = earned || occupied > 0;
        countDown(estate.occupyTime, seconds);
        countDown(estate.secondCountdown, seconds);
    }
    if (!earned) return;
    const int whole = static_cast<int>(silver);
    // The fraction is carried over, so that frequent short settlements don't lose silver to
    // rounding.
    role_.silverRest = silver - whole;
    const int cap = rules_.roleLevel(role_.base.level).maxSilver;
    // Online, the silver is booked at once and ends no higher than the level's maxSilver.
    // Otherwise it gathers in awaySilver, where this cap isn't applied.
    if (online)
        role_.base.silver =
            std::max(std::min(role_.base.silver, cap), std::min(limitedSum(role_.base.silver, whole), cap));
    else
        role_.awaySilver += whole;
}

void Book::endStreetTurn(bool buffWonNow) {
    takeMobility(1);
    // A buff won in this very turn keeps all its uses; the mobility is spent regardless.
    if (buffWonNow) return;
    if (auto* buff = findIf(role_.buffs, [](auto& b) { return isStreetBuff(b.code); }))
        if (buff->count > 0) --buff->count;
}

}  // namespace loopback
