#include <algorithm>

#include "server/Call.h"

namespace loopback {

std::uint64_t sendReport(Call& call, const Report& report) {
    const auto id = call.world.keepReport(report);
    const auto body = call.world.report(id);
    call.out.writeMem(body->data(), static_cast<int>(body->size()));
    if (!report.fault().empty()) throw std::logic_error("battle report: " + report.fault());
    return id;
}

Report fightFor(Call& call, const Side& enemies, const std::string& enemyName, const Side& own) {
    Role& role = call.role();
    Report report = fight(call.world.rules, own.empty() ? sideOf(call.world.rules, role, role.attack) : own, enemies,
                          call.world.random, call.world.nextFight);
    call.world.nextFight = Outcome::kOpen;
    report.attackerName = role.name;
    report.defenderName = enemyName;
    return report;
}

bool hasFormation(const Role& role) {
    return std::any_of(role.attack.codes.begin(), role.attack.codes.end(), [](int code) { return code > 0; });
}

namespace {

bool isOpen(const Call& call, int code) {
    // The stage before it must be won; the first one is open.
    const auto& stages = call.world.rules.data["stages"];
    for (Json::ArrayIndex i = 0; i < stages.size(); ++i) {
        if (stages[i]["code"].asInt() != code) continue;
        if (i == 0) return true;
        const int before = stages[i - 1]["code"].asInt();
        return std::any_of(call.self->stages.begin(), call.self->stages.end(),
                           [&](auto& s) { return s.code == before && s.stars > 0; });
    }
    return false;
}

/// The first drop and one of the others: the result shows two things, of which some may come with the first win.
Items spoils(World& world, const Json::Value& stage, int gifts = 0) {
    Items found = Rules::items(stage["drops"]);
    if (found.size() > 2) std::swap(found[1], found[1 + world.random() % (found.size() - 1)]);
    found.resize(std::min<std::size_t>(found.size(), 2 - gifts));
    return found;
}

void fightStage(Call& call) {
    Role& role = call.role();
    const int code = call.in.readType<std::int32_t>();
    const auto& stage = call.world.rules.stage(code);
    const int orders = stage["needMilitary"].asInt();
    if (stage.isNull() || !hasFormation(role) || !isOpen(call, code) || role.base.military < orders)
        return call.refuse();
    auto& record = call.book().openStage(code);
    if (record.attackCount < 1) return call.refuse();

    Report report = fightFor(call, sideOf(stage), stage["name"].asString());
    if (report.stars > 0) {
        report.rewards = spoils(call.world, stage, record.stars > 0 ? 0 : stage["gifts"].asInt());
        report.rewards.push_back({AchievementReward::kSilver, 0, 0, stage["vCurrency"].asInt()});
        report.rewards.push_back({AchievementReward::kGeneralExp, 0, 0, stage["gameroleExp"].asInt()});
    }
    const auto id = sendReport(call, report);
    Book book = call.book();
    book.grantBattle(report.rewards);
    for (auto& buff : role.buffs)
        if (buff.kind == 1 && buff.count > 0) --buff.count;
    std::erase_if(role.buffs, [](auto& b) { return b.kind == 1 && b.count <= 0; });
    role.base.military -= orders;
    if (report.stars > 0) {
        record.attackCount = std::max(0, record.attackCount - 1);
        record.stars = std::max(record.stars, static_cast<std::int8_t>(report.stars));
        auto& clears = call.world.clears[code];
        clears.insert(clears.begin(), {role.name, role.base.level, report.stars, id});
        clears.resize(std::min<std::size_t>(clears.size(), 5));
    }
    book.addExp(std::int64_t{stage["gameroleExp"].asInt()} * call.world.expFactor());
}

/// Fights the owner of the estate found last: 1 to rob him, 2 to take it.
void fightPlayer(Call& call) {
    World& world = call.world;
    Role& role = call.role();
    call.in.readType<std::int64_t>();  // the owner as the client holds him: 32 bits
    const int code = call.in.readType<std::int32_t>();
    call.in.readType<std::uint8_t>();
    const int type = call.in.readType<std::int8_t>();
    Rival& rival = role.rival;
    if (rival.estate != code || (type != 1 && type != 2) || !hasFormation(role)) return call.refuse();
    if (type == 1 && role.base.mobility < 3) return call.refuse();
    Book book = call.book();
    const bool free = std::any_of(role.buffs.begin(), role.buffs.end(),
                                  [](auto& b) { return b.code >= 2201 && b.code <= 2203 && b.count > 0; });
    // One order lasts until the estate is left, however often he tries.
    if (type == 2 && !free && !rival.orderGiven && !book.takeProp(1201, 1)) return call.refuse();
    rival.orderGiven = rival.orderGiven || type == 2;
    if (rival.roleId) role.base.protectTime = 0;

    if (rival.lesson && world.nextFight == Outcome::kOpen) world.nextFight = Outcome::kWin;

    Role* owner = world.role(rival.roleId);
    if (owner && !world.book(*owner).estate(code)) owner = nullptr;  // it was taken from him meanwhile
    Report report = fightFor(call, owner ? world.defendersOf(*owner, code) : sideOf(world.rules, rival.generals),
                             rival.name, world.raidersOf(role));
    const bool won = report.stars > 0;
    const int percent = 100 + book.vip()["robberyInc"].asInt();
    const int loot = type == 1 && won ? static_cast<int>(std::int64_t{rival.silver} / 4 * percent / 100) : 0;
    if (loot) report.rewards.push_back({AchievementReward::kSilver, 0, 0, loot});
    report.rewards.push_back({AchievementReward::kPrestige, 0, 0, prestigeOfRaid(won)});
    const auto id = sendReport(call, report);
    book.grantBattle(report.rewards);
    if (type == 1) {
        book.takeMobility(3);
        role.base.robScore += loot;
    }
    if (type == 2 && won) book.winEstate(code, rival.roleId);
    if (owner) world.tellOwner(*owner, role, static_cast<Visit>(type), code, loot, won, id);
}

void spar(Call& call) {
    Role* other = call.world.role(call.in.readType<std::uint64_t>());
    if (!other || !hasFormation(call.role())) return call.refuse(1010);
    Report report = fightFor(call, sideOf(call.world.rules, *other), other->name);
    sendReport(call, report);
}

void replay(Call& call) {
    const auto body = call.world.report(call.in.readType<std::uint64_t>());
    if (!body) return call.refuse();
    call.out.writeMem(body->data(), static_cast<int>(body->size()));
}

void sweep(Call& call) {
    Role& role = call.role();
    const int code = call.in.readType<std::int32_t>(), times = call.in.readType<std::int32_t>();
    const auto& stage = call.world.rules.stage(code);
    Book book = call.book();
    auto* record = book.stage(code);
    if (!record || record->stars < 3 || times < 1 || times > record->attackCount) return call.refuse();
    const int orders = stage["needMilitary"].asInt() * times;
    if (role.base.military < orders || book.props(1204) < times) return call.refuse();
    call.out.writeType(static_cast<std::int8_t>(times));
    for (int i = 0; i < times; ++i) {
        Items battle = spoils(call.world, stage);
        battle.push_back({AchievementReward::kExp, 0, 0, stage["gameroleExp"].asInt() * call.world.expFactor()});
        battle.push_back({AchievementReward::kSilver, 0, 0, stage["vCurrency"].asInt()});
        call.out.writeList<std::int8_t>(battle);
        book.grant(battle);
    }
    record->attackCount -= times;
    role.base.military -= orders;
    book.takeProp(1204, times);
}

void resetStage(Call& call) {
    const int code = call.in.readType<std::int32_t>(), price = call.in.readType<std::int32_t>();
    Book book = call.book();
    auto* record = book.stage(code);
    if (!record || record->attackCount > 0 || record->state < 1 || call.role().base.gold < price) return call.refuse();
    book.takeGold(price);
    --record->state;
    record->attackCount = call.world.rules.stage(code)["attackMax"].asInt();
}

/// The weakest neighbours who can win a stage were there before the player; the strongest always can.
void addRivalsClears(World& world, const Json::Value& stage, std::vector<Clear>& clears) {
    std::mt19937 dice(stage["code"].asUInt());
    const auto rivals = world.rivals();
    for (const Role* rival : rivals) {
        if (clears.size() >= 3 || std::ranges::count(clears, rival->name, &Clear::name)) continue;
        Report report = fight(world.rules, sideOf(world.rules, *rival), sideOf(stage), dice,
                              rival == rivals.back() ? Outcome::kWin : Outcome::kOpen);
        if (report.stars == 0) continue;
        report.attackerName = rival->name;
        report.defenderName = stage["name"].asString();
        clears.push_back({rival->name, rival->base.level, report.stars, world.keepReport(report)});
        world.touch();
    }
}

void clearsOf(Call& call) {
    const int code = call.in.readType<std::int32_t>();
    const auto& stage = call.world.rules.stage(code);
    if (stage.isNull()) return call.out.writeType<std::int8_t>(0);
    auto& clears = call.world.clears[code];
    addRivalsClears(call.world, stage, clears);
    call.out.writeType(static_cast<std::int8_t>(clears.size()));
    for (const Clear& clear : clears) {
        QUERY_BARRIER_THROUGH_RECORDS::DOWN_DATA row;
        row.name = clear.name;
        row.valueA = static_cast<std::int8_t>(clear.level);
        row.valueB = static_cast<std::int8_t>(clear.stars);
        row.fightId = clear.report;
        row.write(call.out);
    }
}

void openChest(Call& call) {
    const int chapter = call.in.readType<std::int8_t>(), chest = call.in.readType<std::int8_t>();
    Role& role = call.role();
    Book book = call.book();
    const bool known = chapter >= 1 && chapter <= int(role.chests.size()) && chest >= 1 && chest <= 3;
    if (!known || role.chests[std::size_t(chapter - 1)][std::size_t(chest - 1)] ||
        book.chapterStars(chapter) < 18 * chest) {
        call.out.writeType<std::uint8_t>(0);
        return;
    }
    const auto items =
        Rules::items(call.world.rules.data["chests"][Json::ArrayIndex(chapter - 1)][Json::ArrayIndex(chest - 1)]);
    role.chests[std::size_t(chapter - 1)][std::size_t(chest - 1)] = 1;
    call.out.writeList<std::uint8_t>(items);
    book.grant(items);
}

void saveFormation(Call& call) {
    std::array<std::int32_t, 9> codes{};
    std::uint64_t roleId = 0;
    std::int8_t mode = 0, use = 0;
    Formation formation;
    call.in.readFields(codes, roleId, mode, use, formation.tian, formation.di);
    formation.codes = codes;
    formation.use = use;
    if (mode != 1 && mode != 2) return call.refuse();
    (mode == 1 ? call.role().attack : call.role().defence) = formation;
}

MINT_MARK_DATA* sealOf(Role& role, int type) {
    for (auto& seal : role.seals)
        if (seal.type == type) return &seal;
    return nullptr;
}

void unlockSeal(Call& call) {
    const int type = call.in.readType<std::int8_t>();
    Role& role = call.role();
    auto* seal = sealOf(role, type);
    if (!seal || seal->level > 0) return call.refuse();
    Items spent;
    for (const auto& row : call.world.rules.data["seals"]) {
        if (row["type"].asInt() != type) continue;
        for (const auto& need : row["needs"]) {
            const int value = need[1].asInt();
            const auto* stage = call.book().stage(value);
            switch (need[0].asInt()) {
                case 1:
                    if (role.base.level < value) return call.refuse();
                    break;
                case 2:
                    if (!stage || stage->stars < 1) return call.refuse();
                    break;
                case 3:
                    spent.push_back({AchievementReward::kSilver, 0, 0, value});
                    break;
            }
        }
    }
    for (const Item& item : spent)
        if (role.base.silver < item.count) return call.refuse();
    for (const Item& item : spent) call.book().takeSilver(item.count);
    seal->level = 1;
    call.out.writeType(static_cast<std::int8_t>(type));
    call.out.writeList<std::int8_t>(spent);
}

void raiseSeal(Call& call) {
    const int type = call.in.readType<std::int8_t>();
    auto* seal = sealOf(call.role(), type);
    const auto& needs = call.world.rules.data["sealMaterials"];
    if (!seal || seal->level < 1 || seal->level > int(needs.size())) return call.refuse();
    const int material = needs[Json::ArrayIndex(seal->level - 1)].asInt();
    const int silver = material * call.world.rules.data["sealSilver"].asInt();
    Book book = call.book();
    if (book.props(4100 + type) < material || call.role().base.silver < silver) return call.refuse();
    book.takeProp(4100 + type, material);
    book.takeSilver(silver);
    seal->progress = static_cast<std::int8_t>(seal->progress + 50);
    if (seal->progress >= 100) {
        seal->progress = 0;
        ++seal->level;
    }
    call.out.writeFields(seal->type, seal->level, seal->progress);
    call.out.writeList<std::int8_t>(
        Items{{AchievementReward::kProp, 0, 4100 + type, material}, {AchievementReward::kSilver, 0, 0, silver}});
}

constexpr Row kRows[] = {
    {3022, unlockSeal, 12},  {3023, raiseSeal, 12},  {3113, saveFormation, 64, 36},
    {3115, clearsOf, 4, -1}, {3200, resetStage, 16}, {3201, fightStage, 12},
    {3202, fightPlayer, 32}, {3203, replay, 8, -1},  {3204, openChest, 12},
    {3205, sweep, 16},       {3404, spar, 16},
};

}  // namespace

std::span<const Row> battleRows() { return kRows; }

}  // namespace loopback
