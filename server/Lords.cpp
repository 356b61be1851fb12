/*
 * Lets lords run by the server take part in the world. houseLords() gives the rivals of the rules
 * their silver and estates. settle() plays the visits that fell due since a role was last settled,
 * one after the other and each at its own time. A visit ends in a toll, a robbery or an
 * occupation, and the owner gets a mail about it. The sides for a battle are put together here
 * too.
 */
#include <algorithm>

#include "server/World.h"

namespace loopback {

namespace {

/// Of twenty visitors one wants the estate and four want silver; the others pay their toll.
constexpr int kVisitors = 20, kOccupiers = 1, kRobbers = 4;

bool isHeld(const LOAD_ESTATE::DOWN_DATA& estate) { return estate.occupyTime > 0; }

/// His books need not be settled.
bool holds(const Role& role, int code, std::int64_t now) {
    // occupyTime counts from the role's own clock: with the clock at 1000 and 600 left, the estate
    // is held until 1600.
    return std::ranges::any_of(role.estates,
                               [&](auto& e) { return e.buildingCode == code && role.clock + e.occupyTime > now; });
}

}  // namespace

Role* World::lordNear(int level) {
    std::vector<Role*> lords;
    for (auto& [id, role] : roles)
        if (role.bot) lords.push_back(&role);
    // For level 10, lords of levels 3, 9, 12 and 20 come out as 9, 12, 3, 20, and one of the first
    // three is drawn.
    std::ranges::stable_sort(lords, {}, [level](const Role* lord) { return std::abs(lord->base.level - level); });
    return lords.empty() ? nullptr : lords[random() % std::min<std::size_t>(3, lords.size())];
}

int World::tollOf(const Role& owner, int code) const {
    return estateToll(rules.economy(code)["estateType"].asInt(), static_cast<int>(owner.estates.size()));
}

void World::houseLords() {
    for (const auto& row : rules.data["rivals"]) {
        Role* lord = role(row["name"].asString());
        if (!lord || !lord->bot) continue;
        lord->message = row["message"].asString();
        lord->base.silver = std::max(lord->base.silver, 10 * stockAt(lord->base.level));  // however often he was robbed
        book(*lord).settle(true);
        const int code = row["estate"].asInt();
        // The lord himself is among the roles looked at, so he doesn't win again what he still
        // holds.
        if (code == 0 || std::ranges::any_of(roles, [&](auto& one) { return holds(one.second, code, now()); }))
            continue;
        auto& estate = book(*lord).winEstate(code, lord->id);
        estate.secondCountdown = 0;
        estate.flag = static_cast<std::int8_t>(row["dogs"].asInt());
    }
}

void World::settle(Role& role, bool online) {
    const auto pushesBefore = pushes.size();
    while (role.nextVisit <= now()) {
        // The books are first brought to the moment of the visit, but not back behind the role's
        // clock, so that the visitor meets the estates as they stood then.
        Book then(rules, role, std::max(role.nextVisit, role.clock), expFactor());
        then.settle(online);
        if (!role.nextVisit || std::ranges::none_of(role.estates, isHeld)) {
            // No visit was planned yet, or there is nothing to visit: the schedule starts from now
            // instead of stepping through the empty time.
            role.nextVisit = now();
        } else {
            visit(role);
        }
        role.nextVisit += kVisitSeconds;
    }
    if (!online) pushes.resize(pushesBefore);  // the loads bring it all
    book(role).settle(online);
}

void World::visit(Role& owner) {
    Role* lord = lordNear(owner.base.level);
    if (!lord) return;
    std::vector<LOAD_ESTATE::DOWN_DATA*> held;
    for (auto& estate : owner.estates)
        if (isHeld(estate)) held.push_back(&estate);
    // Needs at least one held estate, which settle() has checked; with none the modulo would
    // divide by 0.
    LOAD_ESTATE::DOWN_DATA& estate = *held[random() % held.size()];
    // Copied, because tellOwner() may erase the estate and leave the reference dangling.
    const int code = estate.buildingCode;
    // 0 wants the estate, 1 to 4 want silver, 5 to 19 pay. Under protection or a running countdown
    // the first five pay too.
    const int wish = static_cast<int>(random() % kVisitors);
    const bool attacks = wish < kOccupiers + kRobbers && owner.base.protectTime <= 0 && estate.secondCountdown <= 0;

    if (!attacks || estate.flag > 0) {
        if (attacks) --estate.flag;  // a dog has seen him off
        sendCombatMail(owner, lord->id, lord->name, kToll, tollOf(owner, code), 0, false, 0);
    } else {
        Report report = fight(rules, sideOf(rules, *lord), defendersOf(owner, code), random);
        report.attackerName = lord->name;
        report.defenderName = owner.name;
        tellOwner(owner, *lord, wish < kOccupiers ? kOccupation : kRobbery, code, stockOf(owner) / 4, report.stars > 0,
                  keepReport(report));
        if (wish < kOccupiers && report.stars > 0) {
            // The lord's books are settled up to the moment of the win before the estate is
            // entered in them.
            Book then(rules, *lord, std::max(owner.clock, lord->clock));
            then.settle(true);
            then.winEstate(code, owner.id);
        }
    }
    // The visit may lie in the past, so the mail gets the owner's clock as its time and not the
    // present.
    owner.combatMails.front().time = static_cast<int>(owner.clock);
}

Side World::defendersOf(Role& owner, int code) {
    Side side = sideOf(rules, owner, owner.defence);
    if (side.empty()) side = sideOf(rules, owner);
    // valueB is a percentage: 20 makes 1.2 times the defence.
    if (const auto* estate = book(owner).estate(code))
        for (Fighter& fighter : side) fighter.defense *= 1 + estate->valueB / 100.0;
    return side;
}

Side World::raidersOf(const Role& role) const {
    Side side = sideOf(rules, role, role.attack);
    for (const auto& buff : role.buffs) {
        // Code 2105 belongs to group 21. Several buffs multiply: 10 and 20 percent make 1.32 times
        // the attack.
        const int group = buff.code / 100;  // 22 and 23 allow and forbid; their value is no percentage
        if (buff.count <= 0 || (group != 21 && group != 24 && group != 25)) continue;
        for (const auto& row : rules.data["effects"])
            if (row["code"].asInt() == buff.code)
                for (Fighter& fighter : side) fighter.attack *= 1 + row["value"].asDouble() / 100;
    }
    return side;
}

void World::tellOwner(Role& owner, const Role& raider, Visit kind, int code, int loot, bool won, std::uint64_t battle) {
    if (kind == kRobbery)
        return sendCombatMail(owner, raider.id, raider.name, kind, won ? -loot : 0, -prestigeOfRaid(won), won, battle);
    if (won) std::erase_if(owner.estates, [code](auto& e) { return e.buildingCode == code; });
    sendCombatMail(owner, raider.id, raider.name, kind, code, 0, won, battle);
}

}  // namespace loopback
