#include <algorithm>

#include "server/Call.h"

namespace loopback {

namespace {

/// Whoever holds an estate of that code; the town's own garrison when no player does.
Rival findRival(Call& call, int code) {
    World& world = call.world;
    const Role& self = call.role();
    Rival rival;
    rival.estate = code;
    std::vector<Role*> owners, lords;
    for (auto& [id, role] : world.roles) {
        if (&role == &self) continue;
        if (role.base.protectTime <= 0 && std::any_of(role.estates.begin(), role.estates.end(), [&](auto& e) {
                return e.buildingCode == code && e.occupyTime > 0 && e.secondCountdown <= 0;
            }))
            owners.push_back(&role);
        if (role.bot) lords.push_back(&role);
    }
    const int level = self.base.level;
    rival.toll = 20 + 10 * level;
    rival.silver = 400 + 200 * level;
    rival.level = level;
    if (!owners.empty()) {
        Role& owner = *owners[world.random() % owners.size()];
        rival.roleId = owner.id;
        rival.name = owner.name;
        rival.level = owner.base.level;
        rival.silver = std::max(0, owner.base.silver / 10);
    } else if (!lords.empty()) {
        // The lord of about the player's level stands in, at his strength.
        std::sort(lords.begin(), lords.end(),
                  [&](Role* a, Role* b) { return std::abs(a->base.level - level) < std::abs(b->base.level - level); });
        rival.name = lords[world.random() % std::min<std::size_t>(3, lords.size())]->name;
    }
    const Role* garrison = rival.roleId ? world.role(rival.roleId) : world.role(rival.name);
    rival.generals.assign(9, {});
    int placed = 0;
    for (std::size_t cell = 0; garrison && cell < 9 && placed < 5; ++cell) {
        const int general = garrison->defence.codes[cell];
        for (const auto& held : garrison->generals) {
            if (general <= 0 || held.generalCode != general) continue;
            rival.generals[cell] = held;
            if (!rival.roleId) rival.generals[cell].level = std::max(1, std::min(held.level, level));
            ++placed;
            break;
        }
    }
    return rival;
}

void searchEstate(Call& call) {
    Role& role = call.role();
    std::int32_t x, y, code, spare;
    std::int8_t direction, first, street;
    call.in.readFields(x, y, code, direction, first, street);
    (void)spare;
    role.base.tileX = x;
    role.base.tileY = y;
    role.base.direction = direction;
    role.base.streetId = street;
    if (role.base.mobility < 1) {
        call.out.writeType<std::int8_t>(-2);
        return;
    }
    call.book().endStreetTurn();
    bool known = false;
    for (const auto& one : call.world.rules.data["streets"])
        for (const auto& row : one["estates"]) known = known || row["code"].asInt() == code;
    if (!known || call.book().estate(code)) {
        call.out.writeType<std::int8_t>(0);
        return;
    }
    role.rival = findRival(call, code);
    const Rival& rival = role.rival;
    const Role* owner = call.world.role(rival.roleId ? rival.roleId : 0);
    const auto* estate = owner ? Book(call.world.rules, const_cast<Role&>(*owner), 0).estate(code) : nullptr;
    std::string message = owner && !owner->message.empty() ? owner->message : "此山是我开，此树是我栽。",
                name = rival.name;
    call.out.writeFields(std::int8_t{2}, wire::text<64>(message), rival.roleId, wire::text<16>(name),
                         owner ? owner->sex : std::int8_t{1}, wire::gap<3>, rival.level, rival.silver, rival.toll,
                         estate ? estate->flag : std::int8_t{0}, std::int8_t{1}, wire::gap<2>);
    call.out.writeList<std::uint8_t>(rival.generals);
}

void payToll(Call& call) {
    const auto ownerId = call.in.readType<std::uint64_t>();
    call.in.readType<std::int32_t>();  // where the estate stands
    const int toll = call.in.readType<std::int32_t>();
    const bool byDog = call.in.readType<std::int8_t>() != 0;
    Role& role = call.role();
    call.book().takeSilver(toll);
    Role* owner = call.world.role(ownerId);
    if (!owner || toll <= 0) return;
    if (byDog)
        if (auto* estate = call.world.book(*owner).estate(role.rival.estate))
            estate->flag = std::max(0, estate->flag - 1);
    call.world.sendCombatMail(*owner, role.id, role.name, 0, toll, 0, false, 0);
}

void leaveMessage(Call& call) {
    std::string text;
    call.in.readFields(wire::text<64>(text));
    call.role().message = text;
}

/// What a street event, an own estate or the post house gave.
void reportStreet(Call& call) {
    Role& role = call.role();
    std::int8_t count;
    call.in.readFields(role.base.streetId, role.base.tileX, role.base.tileY, role.base.direction, count);
    Items items;
    call.in.readVec(&items, count);
    Book book = call.book();
    if (count > 1) {
        book.grant(items);
        book.addExp(call.world.rules.roleLevel(role.base.level).mobilityExp);
        return;
    }
    bool buffWon = false;
    for (const Item& item : items) {
        if (item.type != AchievementReward::kBuff) {
            book.grant({item});
            continue;
        }
        buffWon = true;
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
    call.out.writeType(call.world.rules.roleLevel(role.base.level).estates + role.base.estateLimit);
}

// --- Training ground ---

constexpr int kSignUpTime = 600, kBracketTime = 600, kWorships = 3, kChallenges = 5;

void drawBracket(World& world) {
    Tournament& t = world.tournament;
    std::vector<Role*> players;
    for (auto& [id, role] : world.roles)
        if (role.signedUp || role.bot) players.push_back(&role);
    std::stable_sort(players.begin(), players.end(), [](Role* a, Role* b) {
        return std::pair(a->signedUp, a->base.level) > std::pair(b->signedUp, b->base.level);
    });
    t.eight.assign(8, 0);
    for (std::size_t i = 0; i < 7 && i < players.size(); ++i) t.eight[i] = players[i]->id;  // the eighth place is a bye
    t.four.assign(4, 0);
    t.two.assign(2, 0);
    t.reports.assign(7, 0);
    t.champion = 0;
}

std::uint64_t match(World& world, std::uint64_t a, std::uint64_t b, std::uint64_t& reportId) {
    const Role *left = world.role(a), *right = world.role(b);
    if (!left || !right) return left ? a : b;
    Report report = fight(world.rules, sideOf(world.rules, *left, left->attack),
                          sideOf(world.rules, *right, right->defence), world.random);
    report.attackerName = left->name;
    report.defenderName = right->name;
    reportId = world.keepReport(report);
    return report.stars > 0 ? a : b;
}

void playBracket(World& world) {
    Tournament& t = world.tournament;
    for (std::size_t i = 0; i < 4; ++i) t.four[i] = match(world, t.eight[2 * i], t.eight[2 * i + 1], t.reports[i]);
    for (std::size_t i = 0; i < 2; ++i) t.two[i] = match(world, t.four[2 * i], t.four[2 * i + 1], t.reports[4 + i]);
    t.champion = match(world, t.two[0], t.two[1], t.reports[6]);
    for (auto& [id, role] : world.roles) {
        if (role.betOn && role.betOn == t.champion)
            world.sendMail(role, "校场喜报", "您支持的武者夺得魁首，奖金奉上。",
                           {{AchievementReward::kSilver, 0, 0, 1500}});
        role.betOn = 0;
        role.signedUp = false;
    }
}

/// The tournament moves on by itself: sign-up, bracket, champion, and again the next day.
void moveTournament(World& world) {
    Tournament& t = world.tournament;
    const auto now = world.now();
    if (t.phaseEnd == 0) t.phaseEnd = now + kSignUpTime;
    if (now < t.phaseEnd) return;
    if (t.phase == Tournament::kSignUp) {
        drawBracket(world);
        t.phase = Tournament::kBracket;
        t.phaseEnd = now + kBracketTime;
    } else if (t.phase == Tournament::kBracket) {
        playBracket(world);
        t.phase = Tournament::kChampion;
        t.phaseEnd = now + 86400;
    } else {
        t.phase = Tournament::kSignUp;
        t.phaseEnd = now + kSignUpTime;
    }
}

void tournament(Call& call) {
    World& world = call.world;
    moveTournament(world);
    const Tournament& t = world.tournament;
    Role& role = call.role();
    MemWR& out = call.out;
    const int left = static_cast<int>(t.phaseEnd - world.now());
    if (t.phase == Tournament::kChampion) {
        const Role* champion = world.role(t.champion);
        std::string name = champion ? champion->name : "";
        out.writeFields(std::int8_t{2}, static_cast<std::int8_t>(kChallenges - role.today.challenges),
                        static_cast<std::int8_t>(kWorships - role.today.worships), 0, t.prize, t.champion,
                        wire::text<16>(name), champion ? champion->sex : std::int8_t{1}, std::int8_t{0},
                        champion ? champion->base.level : 0);
        std::vector<LOAD_GENERALS::DOWN_DATA> guards(9);
        for (std::size_t cell = 0; champion && cell < 9; ++cell)
            for (const auto& general : champion->generals)
                if (general.generalCode == champion->defence.codes[cell]) guards[cell] = general;
        out.writeList<std::uint8_t>(guards);
        return;
    }
    const bool signUp = t.phase == Tournament::kSignUp;
    out.writeFields(std::int8_t{1}, static_cast<std::int8_t>(role.signedUp),
                    signUp ? call.countdown("signUp", left) : 0, signUp ? 0 : call.countdown("bet", left), role.betOn);
    for (std::size_t i = 0; i < 8; ++i) {
        const Role* player = signUp || i >= t.eight.size() ? nullptr : world.role(t.eight[i]);
        std::string name = player ? player->name : "";
        out.writeFields(player ? player->id : std::uint64_t{0}, wire::text<16>(name),
                        static_cast<std::uint8_t>(player ? player->sex : 0), wire::gap<3>,
                        player ? player->base.level : 0, player ? player->base.prestige : 0, static_cast<int>(i + 1), 0,
                        0, 1);
        std::vector<const LOAD_GENERALS::DOWN_DATA*> generals;
        for (std::size_t cell = 0; player && cell < 9; ++cell)
            for (const auto& general : player->generals)
                if (general.generalCode == player->attack.codes[cell] && generals.size() < 5)
                    generals.push_back(&general);
        out.writeType(static_cast<std::int8_t>(generals.size()));
        for (const auto* general : generals) out.writeFields(general->generalCode, general->level, general->hierarchy);
    }
    const auto placed = [&](const std::vector<std::uint64_t>& winners, std::size_t count, std::size_t firstReport) {
        for (std::size_t i = 0; i < count; ++i)
            out.writeFields(
                signUp || i >= winners.size() ? std::uint64_t{0} : winners[i],
                signUp || firstReport + i >= t.reports.size() ? std::uint64_t{0} : t.reports[firstReport + i]);
    };
    placed(t.four, 4, 0);
    placed(t.two, 2, 4);
    out.writeFields(signUp ? std::uint64_t{0} : t.champion,
                    signUp || t.reports.size() < 7 ? std::uint64_t{0} : t.reports[6]);
}

void signUp(Call& call) {
    const int fee = call.in.readType<std::int32_t>();
    moveTournament(call.world);
    Role& role = call.role();
    if (call.world.tournament.phase != Tournament::kSignUp || role.signedUp || role.base.silver < fee)
        return call.refuse();
    call.book().takeSilver(fee);
    role.signedUp = true;
}

void bet(Call& call) {
    const auto player = call.in.readType<std::uint64_t>();
    const int stake = call.in.readType<std::int32_t>();
    moveTournament(call.world);
    Role& role = call.role();
    const Tournament& t = call.world.tournament;
    if (t.phase != Tournament::kBracket || role.betOn || role.base.silver < stake ||
        std::find(t.eight.begin(), t.eight.end(), player) == t.eight.end())
        return call.refuse();
    call.book().takeSilver(stake);
    role.betOn = player;
}

void worship(Call& call) {
    Role& role = call.role();
    if (!call.world.tournament.champion || role.today.worships >= kWorships) return call.refuse();
    ++role.today.worships;
    const Items items{{AchievementReward::kSilver, 0, 0, call.world.rules.setting("champion_worship_silver")}};
    call.out.writeType(call.world.tournament.prize);
    call.out.writeList<std::int8_t>(items);
    call.book().grant(items);
}

constexpr Row kRows[] = {
    {3107, raiseEstateLimit, 16},
    {3110, searchEstate, 24},
    {3111, payToll, 28},
    {3112, leaveMessage, 72},
    {3114, reportStreet, 19, 0, 12, 18},
    {3551, signUp, 12},
    {3552, tournament, 8},
    {3553, bet, 20},
    {3555, worship, 12},
};

}  // namespace

std::span<const Row> streetRows() { return kRows; }

}  // namespace loopback
