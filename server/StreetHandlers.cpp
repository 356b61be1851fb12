/*
 * Handles what a player does on the street: looking at an estate, paying toll, leaving a message,
 * reporting what a tile gave him, and buying room for another estate. searchEstate stores his new
 * place, lets findRival choose who holds the estate, and keeps that in role.rival; payToll takes
 * the estate's code from there, so a search has to come first. searchEstate and reportStreet both
 * clear role.stays, which makes a search on an unchanged tile count as a turn.
 */
#include <algorithm>
#include <utility>

#include "server/Call.h"
#include "server/Growth.h"

namespace loopback {

namespace {

/// At so many estates of others the guide explains what he can do there; he meets no dogs then, and wins.
constexpr int kLessons = 3;

/// Whoever holds an estate of that code; a lord of the server's stands in when nobody does, and in a lesson for those
/// who would spoil it.
Rival findRival(Call& call, int code, bool lesson) {
    World& world = call.world;
    const Role& self = call.role();
    Rival rival;
    rival.estate = code;
    rival.lesson = lesson;
    // Lords first take up their free estates, so that the loop below finds them.
    world.houseLords();
    std::vector<Role*> owners;
    for (auto& [id, role] : world.roles) {
        if (&role == &self || (lesson && !role.bot)) continue;
        // He must be unprotected and hold an occupied estate of this code with no second countdown
        // running. A lesson also asks for a flag of 0 and passes over other players.
        if (role.base.protectTime <= 0 && std::any_of(role.estates.begin(), role.estates.end(), [&](auto& e) {
                return e.buildingCode == code && e.occupyTime > 0 && e.secondCountdown <= 0 && !(lesson && e.flag > 0);
            }))
            owners.push_back(&role);
    }
    const int level = self.base.level;
    rival.toll = 100 + 50 * level;
    rival.silver = stockAt(level);
    rival.level = level;
    if (!owners.empty()) {
        Role& owner = *owners[world.random() % owners.size()];
        rival.roleId = owner.id;
        rival.name = owner.name;
        rival.level = owner.base.level;
        rival.silver = stockOf(owner);
        if (!owner.bot) rival.toll = world.tollOf(owner, code);
    } else if (const Role* lord = world.lordNear(level)) {
        rival.name = lord->name;  // he stands in, at the player's strength
    }
    const Role* garrison = rival.roleId ? world.role(rival.roleId) : world.role(rival.name);
    rival.generals = garrison ? garrisonOf(*garrison) : std::vector<LOAD_GENERALS::DOWN_DATA>(9);
    if (!rival.roleId)
        for (auto& general : rival.generals) general.level = std::max(1, std::min(general.level, level));
    return rival;
}

void searchEstate(Call& call) {
    Role& role = call.role();
    std::int32_t x = 0, y = 0, code = 0;
    std::int8_t direction = 0, first = 0, street = 0;
    call.in.readFields(x, y, code, direction, first, street);
    // A tap on the estate beside him asks the same, and costs nothing.
    const bool turn = std::exchange(role.stays, false) || x != role.base.tileX || y != role.base.tileY;
    // The old tile had to be compared before this overwrites it. The new one stays even when the
    // search fails.
    role.base.tileX = x;
    role.base.tileY = y;
    role.base.direction = direction;
    role.base.streetId = street;
    if (turn && role.base.mobility < 1) {
        call.out.writeType<std::int8_t>(-2);
        return;
    }
    if (turn) call.book().endStreetTurn();
    const bool known = !call.world.rules.economy(code).isNull();
    const int result = call.next("search", known && !call.book().estate(code) ? 2 : 0);
    if (result != 2) {  // 1: somebody else is robbing it
        call.out.writeType(static_cast<std::int8_t>(result));
        return;
    }
    // While an event forbids him to fight, the guide keeps its lesson for later.
    const bool barred = std::ranges::any_of(
        role.buffs, [](auto& buff) { return buff.code >= 2301 && buff.code <= 2303 && buff.count > 0; });
    // Counts of 0, 1 and 2 still qualify. A tap that is no turn neither is a lesson nor uses one
    // up.
    const bool lesson = turn && !barred && role.lessons < kLessons;
    role.lessons += lesson;
    role.rival = findRival(call, code, lesson);
    const Rival& rival = role.rival;
    Role* owner = call.world.role(rival.roleId);
    const auto* estate = owner ? call.world.book(*owner).estate(code) : nullptr;
    const Role* shown = owner ? owner : call.world.role(rival.name);  // or the lord who stands in
    std::string message = shown && !shown->message.empty() ? shown->message : "此山是我开，此树是我栽。",
                name = rival.name;
    call.out.writeFields(std::int8_t{2}, wire::text<64>(message), rival.roleId, wire::text<16>(name),
                         shown ? shown->sex : std::int8_t{1}, wire::gap<3>, rival.level, rival.silver, rival.toll,
                         estate ? estate->flag : std::int8_t{0}, std::int8_t{1}, wire::gap<2>);
    call.out.writeList<std::uint8_t>(withGrowth(call.world.rules, rival.generals));
}

void payToll(Call& call) {
    const auto ownerId = call.in.readType<std::uint64_t>();
    call.in.readType<std::int32_t>();  // where the estate stands
    Role& role = call.role();
    // He pays at most what he has and at least nothing: 500 asked of 300 silver takes 300.
    const int toll = std::max(0, std::min(call.in.readType<std::int32_t>(), role.base.silver));
    const bool byDog = call.in.readType<std::int8_t>() != 0;
    // The silver goes even when no owner is found; the mail needs an owner who still holds the
    // estate.
    call.book().takeSilver(toll);
    Role* owner = call.world.role(ownerId);
    auto* estate = owner ? call.world.book(*owner).estate(role.rival.estate) : nullptr;
    if (!estate || toll == 0) return;
    if (byDog) estate->flag = std::max(0, estate->flag - 1);
    call.world.sendCombatMail(*owner, role.id, role.name, kToll, toll, 0, false, 0);
}

void leaveMessage(Call& call) {
    std::string text;
    call.in.readFields(wire::text<64>(text));
    call.role().message = text;
}

/// What a street event, an own estate or the post house gave.
void reportStreet(Call& call) {
    Role& role = call.role();
    role.stays = false;
    std::int8_t count = 0;
    call.in.readFields(role.base.streetId, role.base.tileX, role.base.tileY, role.base.direction, count);
    Items items;
    call.in.readVec(&items, count);
    Book book = call.book();
    const int estate = call.world.rules.estateAt(role.base.streetId, role.base.tileX, role.base.tileY);
    if (estate && !book.estate(estate)) items.clear();  // it was taken from him meanwhile
    // Several items are granted together, and the street turn is not ended here. This tests the
    // count as sent, so a cleared list takes this path too.
    if (count > 1) {
        book.grant(items);
        book.addMobilityExp(1);
        return;
    }
    bool buffWon = false;
    for (const Item& item : items) {
        if (item.type != AchievementReward::kBuff) {
            book.grant({item});
            continue;
        }
        buffWon = true;
        // Buffs with codes 2101 to 2503 share one slot: a new one replaces the held one but keeps
        // its kind.
        const auto held = std::find_if(role.buffs.begin(), role.buffs.end(),
                                       [](auto& b) { return b.code >= 2101 && b.code <= 2503; });
        const LOAD_BUFF::DOWN_DATA buff{item.code, static_cast<std::int8_t>(std::min(item.count, 127)), 9};
        if (held == role.buffs.end())
            role.buffs.push_back(buff);
        else
            *held = {buff.code, buff.count, held->kind};
    }
    book.endStreetTurn(buffWon);
}

void raiseEstateLimit(Call& call) {
    call.in.readType<std::int32_t>();
    const int price = call.in.readType<std::int32_t>();
    Role& role = call.role();
    if (price <= 0 || role.base.gold < price) return call.refuse();
    call.book().takeGold(price);
    ++role.base.estateLimit;
    // estateLimit counts only the places he bought, the reply is the total: 3 from his level and 2
    // bought before now make 6.
    call.out.writeType(call.world.rules.roleLevel(role.base.level).estates + role.base.estateLimit);
}

constexpr Row kRows[] = {
    {3107, raiseEstateLimit, 16},        {3110, searchEstate, 24}, {3111, payToll, 28}, {3112, leaveMessage, 72},
    {3114, reportStreet, 19, 0, 12, 18},
};

}  // namespace

std::span<const Row> streetRows() { return kRows; }

}  // namespace loopback
