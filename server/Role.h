#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "game/GameRecords.h"
#include "server/Rules.h"
#include "tool/tool_war/SealTypes.h"

/// What the server knows of a player. Each record lists its fields once, in `fields`; the archive (Archive.h) writes
/// and reads them as readable JSON.

namespace loopback {

struct Formation {
    std::int8_t use = 1;  // layer of seals in force: 1 or 2
    std::array<std::int32_t, 9> codes{};
    std::array<std::int8_t, 9> tian{};
    std::array<std::int8_t, 9> di{};
};

struct SystemMail {
    SMS_LOAD::UP_DATA_SYS mail;
    Items items;
};

/// What starts anew every day.
struct Today {
    int mobilityBuys = 0, militaryBuys = 0, exchanges = 0, refinings = 0;
    int challenges = 0, worships = 0;
    bool sevenGift = false, monthCard = false;
    std::set<int> achievements;    // daily tasks whose reward was taken
    std::set<int> feasts;          // hours of the feasts taken
    std::map<int, int> purchases;  // offer to count
};

struct Vip {
    int recharged = 0;
    std::set<int> levelGifts;  // levels whose gift was taken
    int weekGift = -1;         // week in which the weekly gift was taken
    int monthCards = 0;
    std::int64_t monthCardEnd = 0;
    int firstRecharge = 0;  // 1 can be claimed, 2 claimed
};

/// The owner of the estate that the player searched last.
struct Rival {
    std::uint64_t roleId = 0;  // 0: nobody; a lord of the server's stands in
    std::string name;
    int estate = 0, silver = 0, toll = 0, level = 1;
    std::vector<LOAD_GENERALS::DOWN_DATA> generals;  // by cell
    bool orderGiven = false;                         // an occupy order was spent on him
    bool lesson = false;                             // the guide explains him
};

struct Role {
    std::uint64_t id = 0;
    std::string name;
    std::int8_t sex = 2;
    std::int8_t figure = 1;
    std::string message;
    bool bot = false;  // one of the server's own players
    /// As command 3003 sends it.
    LOAD_GAME_ROLE::DOWN_DATA base;
    int tavernTime = 0;
    int tavernGeneral = 0;
    std::vector<LOAD_GENERALS::DOWN_DATA> generals;
    std::vector<LOAD_PROP::DOWN_DATA> props;
    std::vector<LOAD_BUFF::DOWN_DATA> buffs;
    std::vector<LOAD_ESTATE::DOWN_DATA> estates;
    std::vector<LOAD_BARRIAL::BARRIAL_INFO> stages;
    std::array<std::array<std::int8_t, 3>, 8> chests{};
    Formation attack, defence;
    std::vector<MINT_MARK_DATA> seals{{1, 0, 0}, {2, 0, 0}, {3, 0, 0}, {4, 0, 0}, {5, 0, 0}};
    std::set<std::uint64_t> friends, requests;
    std::vector<SystemMail> systemMails;
    std::vector<SMS_LOAD::UP_DATA> playerMails;
    std::vector<SMS_LOAD::UP_DATA_COMBAT> combatMails;
    std::map<int, int> achievements;  // code to steps claimed, daily tasks apart
    std::set<std::string> giftCodes;  // used ones
    int sevenGifts = 0;
    bool signedUp = false;
    std::uint64_t betOn = 0;
    int stake = 0;
    int timesInEight = 0, timesInFour = 0, timesChampion = 0;
    Vip vip;
    Today today;
    std::int64_t day = 0;        // to which `today` belongs
    std::int64_t clock = 0;      // up to when countdowns and income are reckoned
    int awaySilver = 0;          // earned by the estates since the player left
    double silverRest = 0;       // fraction of a silver piece earned
    int rewardedLevel = 1;       // up to which level-up rewards were given
    std::int64_t nextVisit = 0;  // of a lord to one of his estates
    bool stays = false;          // he used a stay prop: his tile counts once more
    int lessons = 0;             // of the guide, at estates of others
    Rival rival;
};

/// What a map counts under that key; 0 when nothing yet.
inline int countIn(const std::map<int, int>& counts, int key) {
    const auto it = counts.find(key);
    return it == counts.end() ? 0 : it->second;
}

struct Account {
    std::string password;                // of a device account
    std::map<int, std::uint64_t> roles;  // by zone
    int lastZone = -1;
};

// --- Fields, once for writing and reading ---

template <class A>
void fields(A& a, Item& r) {
    a("type", r.type), a("subType", r.subType), a("code", r.code), a("count", r.count);
}
template <class A>
void fields(A& a, LOAD_GAME_ROLE::DOWN_DATA& r) {
    a("gold", r.gold), a("estateLimit", r.estateLimit), a("streetId", r.streetId), a("tileX", r.tileX);
    a("tileY", r.tileY), a("prestige", r.prestige), a("activity", r.activity), a("mobility", r.mobility);
    a("military", r.military), a("exp", r.exp), a("level", r.level), a("silver", r.silver);
    a("mobilityTime", r.mobilityTime), a("militaryTime", r.militaryTime), a("protectTime", r.protectTime);
    a("guideStep", r.guideStep), a("direction", r.direction), a("robScore", r.robScore);
    a("freeJinnangCount", r.freeJinnangCount), a("freeJinnangTime", r.freeJinnangTime);
    a("secondJinnangTime", r.secondJinnangTime), a("turntableCount", r.turntableCount);
    a("limitRewardTime", r.limitRewardTime), a("blackMarketTime", r.blackMarketTime);
}
template <class A>
void fields(A& a, LOAD_GENERALS::DOWN_DATA& r) {
    a("code", r.generalCode), a("level", r.level), a("grade", r.hierarchy), a("freePoints", r.freePoints);
    a("powerPoints", r.powerPoints), a("healthPoints", r.healthPoints), a("agilityPoints", r.agilityPoints);
    a("exp", r.exp), a("assistSkill", r.assistSkillCode), a("refinedSkill", r.refineSkillCode);
    a("skillLevel", r.promoteLevel), a("since", r.sortValue);
}
template <class A>
void fields(A& a, LOAD_PROP::DOWN_DATA& r) {
    a("id", r.id), a("code", r.code), a("count", r.count);
}
template <class A>
void fields(A& a, LOAD_BUFF::DOWN_DATA& r) {
    a("code", r.code), a("count", r.count), a("kind", r.kind);
}
template <class A>
void fields(A& a, LOAD_ESTATE::DOWN_DATA& r) {
    a("id", r.estateId), a("code", r.buildingCode), a("dogs", r.flag), a("earnRate", r.earnRate), a("wall", r.valueB);
    a("earnCountdown", r.earnCountdown), a("protection", r.secondCountdown), a("occupyTime", r.occupyTime);
}
template <class A>
void fields(A& a, LOAD_BARRIAL::BARRIAL_INFO& r) {
    a("code", r.code), a("resets", r.state), a("stars", r.stars), a("attacks", r.attackCount);
}
template <class A>
void fields(A& a, MINT_MARK_DATA& r) {
    a("type", r.type), a("level", r.level), a("progress", r.progress);
}
template <class A>
void fields(A& a, SMS_LOAD::UP_DATA_SYS& r) {
    a("id", r.id), a("title", r.title), a("content", r.content), a("time", r.time), a("read", r.readFlag);
    a("taken", r.takenFlag);
}
template <class A>
void fields(A& a, SMS_LOAD::UP_DATA& r) {
    a("id", r.id), a("title", r.title), a("content", r.content), a("sender", r.senderId), a("name", r.senderName);
    a("time", r.time), a("read", r.readFlag);
}
template <class A>
void fields(A& a, SMS_LOAD::UP_DATA_COMBAT& r) {
    a("id", r.id), a("time", r.time), a("rival", r.rivalId), a("name", r.rivalName), a("read", r.readFlag);
    a("silver", r.silver), a("kind", r.reportType), a("prestige", r.prestige), a("succeeded", r.succeeded);
    a("battle", r.battleRecordId);
}
template <class A>
void fields(A& a, SystemMail& r) {
    a("mail", r.mail), a("items", r.items);
}
template <class A>
void fields(A& a, Formation& r) {
    a("use", r.use), a("codes", r.codes), a("tian", r.tian), a("di", r.di);
}
template <class A>
void fields(A& a, Today& r) {
    a("mobilityBuys", r.mobilityBuys), a("militaryBuys", r.militaryBuys), a("exchanges", r.exchanges);
    a("refinings", r.refinings), a("challenges", r.challenges), a("worships", r.worships);
    a("sevenGift", r.sevenGift), a("monthCard", r.monthCard), a("achievements", r.achievements);
    a("feasts", r.feasts), a("purchases", r.purchases);
}
template <class A>
void fields(A& a, Vip& r) {
    a("recharged", r.recharged), a("levelGifts", r.levelGifts), a("weekGift", r.weekGift);
    a("monthCards", r.monthCards), a("monthCardEnd", r.monthCardEnd), a("firstRecharge", r.firstRecharge);
}
template <class A>
void fields(A& a, Role& r) {
    a("id", r.id), a("name", r.name), a("sex", r.sex), a("figure", r.figure), a("message", r.message), a("bot", r.bot);
    a("base", r.base), a("tavernTime", r.tavernTime), a("tavernGeneral", r.tavernGeneral), a("generals", r.generals);
    a("props", r.props), a("buffs", r.buffs), a("estates", r.estates), a("stages", r.stages), a("chests", r.chests);
    a("attack", r.attack), a("defence", r.defence), a("seals", r.seals), a("friends", r.friends);
    a("requests", r.requests), a("systemMails", r.systemMails), a("playerMails", r.playerMails);
    a("combatMails", r.combatMails), a("achievements", r.achievements), a("giftCodes", r.giftCodes);
    a("sevenGifts", r.sevenGifts), a("signedUp", r.signedUp), a("betOn", r.betOn), a("stake", r.stake), a("vip", r.vip);
    a("today", r.today), a("day", r.day), a("clock", r.clock), a("awaySilver", r.awaySilver);
    a("silverRest", r.silverRest), a("rewardedLevel", r.rewardedLevel), a("nextVisit", r.nextVisit);
    a("timesInEight", r.timesInEight), a("timesInFour", r.timesInFour), a("timesChampion", r.timesChampion);
    a("lessons", r.lessons);
}
template <class A>
void fields(A& a, Account& r) {
    a("password", r.password), a("roles", r.roles), a("lastZone", r.lastZone);
}

}  // namespace loopback
