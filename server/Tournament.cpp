/*
 * Moves the tournament through its six phases by the clock. moveTournament finds out which phases
 * are over and calls nextPhase for each; that sets the next deadline and does the work of the new
 * phase at its start. Eight players are seated, match decides each pair, and the winners move from
 * eight to four to two to champion, until the last phase settles bets and prizes.
 */
#include <algorithm>
#include <numeric>

#include "server/World.h"

namespace loopback {

namespace {

constexpr auto& kSeconds = Tournament::kSeconds;
constexpr int kRoundSeconds = std::accumulate(kSeconds.begin(), kSeconds.end(), 0);

/// The winner of a match, which is kept for replays. An empty place is a bye.
std::uint64_t match(World& world, std::uint64_t a, std::uint64_t b, std::uint64_t& reportId) {
    const Role *left = world.role(a), *right = world.role(b);
    // A missing side loses without a fight, and reportId stays as it was. With both missing b
    // comes back, which is 0 for a bye.
    if (!left || !right) return left ? a : b;
    Side attackers = sideOf(world.rules, *left, left->attack);
    if (attackers.empty()) attackers = sideOf(world.rules, *left);
    Report report = fight(world.rules, attackers, sideOf(world.rules, *right), world.random);
    report.attackerName = left->name;
    report.defenderName = right->name;
    reportId = world.keepReport(report);
    return report.stars > 0 ? a : b;
}

}  // namespace

void World::nextPhase(std::int64_t start) {
    Tournament& t = tournament;
    t.phase = (t.phase + 1) % (Tournament::kChampion + 1);
    t.phaseEnd = start + kSeconds[t.phase];
    switch (t.phase) {
        case Tournament::kSignUp:
            // Clears the last bracket but keeps the deadline just set; phase falls back to 0,
            // kSignUp.
            t = {.phaseEnd = t.phaseEnd};
            break;
        case Tournament::kBetting: {
            std::vector<const Role*> players;
            for (const auto& [id, role] : roles)
                if (role.signedUp || role.bot) players.push_back(&role);
            std::ranges::stable_sort(players, std::greater{},
                                     [](auto* role) { return std::pair(role->signedUp, role->base.level); });
            // Whoever signed up comes before the lords, whatever his level, so lords only fill
            // free places. The second sort then seeds the chosen ones by level alone.
            players.resize(std::min(players.size(), t.eight.size()));
            std::ranges::stable_sort(players, std::greater{}, [](auto* role) { return role->base.level; });
            // With five players the seeds 6, 7 and 8 find nobody: their places stay 0, and the
            // three strongest pass the quarter-finals without a fight.
            for (std::size_t i = 0; i < t.eight.size(); ++i)
                if (const std::size_t seed = t.kSeeds[i] - 1; seed < players.size()) t.eight[i] = players[seed]->id;
            break;
        }
        case Tournament::kQuarters:
            for (std::size_t i = 0; i < 4; ++i)
                t.four[i] = match(*this, t.eight[2 * i], t.eight[2 * i + 1], t.reports[i]);
            break;
        case Tournament::kSemis:
            for (std::size_t i = 0; i < 2; ++i)
                t.two[i] = match(*this, t.four[2 * i], t.four[2 * i + 1], t.reports[4 + i]);
            break;
        case Tournament::kFinal:
            t.champion = match(*this, t.two[0], t.two[1], t.reports[6]);
            t.prize = rules.setting("champion_prize");
            break;
        case Tournament::kChampion:
            for (auto& [id, role] : roles) {
                // Without the first test a role with no bet would win whenever champion is 0.
                if (role.betOn && role.betOn == t.champion) {
                    double rate = 1;
                    for (const auto& tier : rules.data["arena"]["bets"])
                        if (tier[0].asInt() == role.stake) rate = tier[1].asDouble();
                    sendMail(role, "校场喜报", "主公押中了冠军，奖金奉上。",
                             {{AchievementReward::kSilver, 0, 0, static_cast<int>(role.stake * rate)}});
                }
                if (id == t.champion && !role.bot)
                    sendMail(role, "擂主奖金", "恭喜主公力压群雄，夺得冠军，奖金奉上。",
                             {{AchievementReward::kSilver, 0, 0, t.prize}});
                role.timesInEight += static_cast<int>(std::ranges::count(t.eight, id));
                role.timesInFour += static_cast<int>(std::ranges::count(t.four, id));
                role.timesChampion += id == t.champion;
                role.betOn = 0;
                role.signedUp = false;
            }
            break;
    }
    touch();
}

void World::moveTournament() {
    if (tournament.phaseEnd == 0) tournament.phaseEnd = now() + kSeconds[0];
    if (holdsPhase && now() >= tournament.phaseEnd) tournament.phaseEnd = now() + kSeconds[tournament.phase];
    // Each phase starts where the last one ended, so a late call catches up without shifting the
    // timetable. If kChampion ended 2000 seconds ago, two rounds of 900 are skipped; 200 seconds
    // are left, and sign-up still runs for 40.
    while (now() >= tournament.phaseEnd) {
        // Whole rounds for which nobody signed up and which nobody saw are not played.
        if (tournament.phase == Tournament::kChampion)
            tournament.phaseEnd += (now() - tournament.phaseEnd) / kRoundSeconds * kRoundSeconds;
        nextPhase(tournament.phaseEnd);
    }
}

}  // namespace loopback
