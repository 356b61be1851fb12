/*
 * Sends a role's stored state to its client piece by piece, often by writing a field or list
 * straight to call.out. Some handlers also change the role: the black market and the tavern
 * restart a timer that is nearly due, the estates pay out what came in meanwhile, and the guide
 * step is saved. The order of the writes is the layout of the answer, so it must not change.
 */
#include <algorithm>
#include <utility>

#include "server/Call.h"

namespace loopback {

namespace {

// The first load of a client leaves a due refresh alone; roleLoaded then lets later loads restart
// it. openSilkBags() clears the flag, so that the load after it counts as a first one again.
void loadRole(Call& call) {
    Role& role = call.role();
    auto base = role.base;
    // A refresh that is due any moment counts as done, or the client would draw its offers twice. One that fell
    // due before stays due at the login, a reconnect and a feast, or it would never draw them.
    if (std::exchange(call.client.roleLoaded, true) && base.blackMarketTime < 5)
        base.blackMarketTime = role.base.blackMarketTime = call.world.rules.setting("black_market_time");
    base.blackMarketTime = call.next("blackMarket", base.blackMarketTime);
    base.limitRewardTime = call.next("limitReward", base.limitRewardTime);
    base.write(call.out);
}

void loadBuffs(Call& call) { call.out.writeList<std::uint8_t>(call.role().buffs); }

void loadGenerals(Call& call) { call.out.writeList<std::uint8_t>(call.role().generals); }

void loadProps(Call& call) { call.out.writeList<std::uint8_t>(call.role().props); }

void loadEstates(Call& call) {
    Role& role = call.role();
    call.out.writeType(role.awaySilver);
    // The client counts it to what he has, and cuts that to what his level can hold.
    role.base.silver =
        std::min(role.base.silver + role.awaySilver, call.world.rules.roleLevel(role.base.level).maxSilver);
    // Cleared only after it was sent and counted, so that it isn't paid twice. With 900 silver,
    // 300 from away and room for 1000, the role ends at 1000.
    role.awaySilver = 0;
    std::erase_if(role.estates, [](auto& e) { return e.occupyTime <= 0; });
    call.out.writeList<std::uint8_t>(role.estates);
}

void loadStages(Call& call) {
    const Role& role = call.role();
    call.out.writeType(call.next("fuben", call.book().secondsToNextDay()));
    call.out.writeList<std::uint8_t>(role.stages);
    // The shorter list sets the number, so role.chests[i] stays in range; the chapters are
    // numbered from 1 in the answer.
    const auto chapters = std::min<std::size_t>(role.chests.size(), call.world.rules.data["chapters"].size());
    call.out.writeType(static_cast<std::uint8_t>(chapters));
    for (std::size_t i = 0; i < chapters; ++i) call.out.writeFields(static_cast<std::int8_t>(i + 1), role.chests[i]);
}

void writeFormation(MemWR& out, const Formation& formation) {
    out.writeFields(formation.use, formation.tian, formation.di);
}

void loadFormations(Call& call) {
    const Role& role = call.role();
    call.out.writeFields(role.attack.codes, role.defence.codes);
    call.out.writeList<std::int8_t>(role.seals);
    writeFormation(call.out, role.attack);
    writeFormation(call.out, role.defence);
}

void loadActivities(Call& call) {
    call.out.writeType(static_cast<std::int8_t>(call.world.activities.size()));
    for (const auto& [id, value] : call.world.activities)
        ActivityModule{static_cast<std::uint8_t>(id), value}.write(call.out);
}

void loadTavern(Call& call) {
    Role& role = call.role();
    // Less than 5 left counts as due. The timer restarts even when the rules name no general; the
    // old one then stays.
    if (role.tavernTime < 5) {
        const auto& generals = call.world.rules.data["tavernGenerals"];
        role.tavernTime = call.world.rules.setting("tavern_time");
        if (!generals.empty())
            role.tavernGeneral = generals[Json::ArrayIndex(call.world.random() % generals.size())].asInt();
    }
    call.out.writeFields(call.next("tavern", role.tavernTime), role.tavernGeneral);
}

// createRole() takes any step but 0 as a sign that the role has begun, and won't overwrite it
// then.
void saveGuideStep(Call& call) { call.role().base.guideStep = call.in.readType<std::int32_t>(); }

void silver(Call& call) { call.out.writeType(call.role().base.silver); }

constexpr Row kRows[] = {
    {3003, loadRole, 8},       {3004, loadBuffs, 8},      {3005, loadGenerals, 8},   {3006, loadProps, 8},
    {3007, loadEstates, 8},    {3008, loadStages, 8},     {3021, loadFormations, 8}, {4005, loadActivities, 1, -1},
    {4004, loadTavern, 0, -1}, {3602, saveGuideStep, 12}, {3505, silver, 8},
};

}  // namespace

std::span<const Row> loadRows() { return kRows; }

}  // namespace loopback
