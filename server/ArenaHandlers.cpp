/*
 * Answers the requests about the tournament: showing it, signing up, betting, worshipping the
 * champion and challenging him. The four that change something test their conditions first and
 * refuse before they touch the role. Silver and rewards go through call.book(), answers into
 * call.out. The phase in world.tournament decides which page is shown and whether signing up or
 * betting is open. kRows ties the request numbers to the handlers.
 */
#include <algorithm>

#include "server/Call.h"
#include "server/Growth.h"

namespace loopback {

namespace {

constexpr int kWorships = 3, kChallenges = 5;

/// Somebody of the bracket; the page shows five of his generals.
void writePlayer(MemWR& out, const Role* player, int rank) {
    // A missing player is written with the same fields in the same order, as zeros and an empty
    // name, so what follows keeps its place in the message.
    std::string name = player ? player->name : "";
    out.writeFields(player ? player->id : std::uint64_t{0}, wire::text<16>(name),
                    static_cast<std::uint8_t>(player ? player->sex : 0), wire::gap<3>, player ? player->base.level : 0,
                    player ? player->base.prestige : 0, rank, player ? player->timesChampion : 0,
                    player ? player->timesInFour : 0, player ? player->timesInEight : 0);
    std::vector<LOAD_GENERALS::DOWN_DATA> generals;
    if (player) generals = garrisonOf(*player);
    // Removed before counting, since the count is written ahead of the entries and must match
    // them.
    std::erase_if(generals, [](auto& general) { return general.generalCode <= 0; });
    out.writeType(static_cast<std::int8_t>(generals.size()));
    for (const auto& general : generals) out.writeFields(general.generalCode, general.level, general.hierarchy);
}

void showTournament(Call& call) {
    World& world = call.world;
    // Goes before the phase and its end are read, so that both are current for the page.
    world.moveTournament();
    const Tournament& t = world.tournament;
    const Role& role = call.role();
    MemWR& out = call.out;
    const int left = static_cast<int>(t.phaseEnd - world.now());
    // The first value tells the pages apart: 2 for the champion's, 1 for the bracket. The next two
    // are the tries left, so 2 challenges made give 5 - 2 = 3.
    if (t.phase == Tournament::kChampion) {
        const Role* champion = world.role(t.champion);
        std::string name = champion ? champion->name : "";
        out.writeFields(std::int8_t{2}, static_cast<std::int8_t>(kChallenges - role.today.challenges),
                        static_cast<std::int8_t>(kWorships - role.today.worships), 0, t.prize, t.champion,
                        wire::text<16>(name), champion ? champion->sex : std::int8_t{1}, std::int8_t{0},
                        champion ? champion->base.level : 0);
        // Without a champion an empty list is written, so the message keeps its form.
        out.writeList<std::uint8_t>(champion ? withGrowth(world.rules, garrisonOf(*champion))
                                             : std::vector<LOAD_GENERALS::DOWN_DATA>());
        return;
    }
    // The remaining time goes only into the place of the phase that runs; the other place gets 0.
    out.writeFields(std::int8_t{1}, static_cast<std::int8_t>(role.signedUp),
                    t.phase == Tournament::kSignUp ? call.next("signUp", left) : 0,
                    t.phase == Tournament::kBetting ? call.next("bet", left) : 0, role.betOn);
    for (std::size_t i = 0; i < 8; ++i) writePlayer(out, world.role(t.eight[i]), t.kSeeds[i]);
    // The seven reports follow the rounds: 0 to 3 belong to the four winners of the first, 4 and 5
    // to the two of the second, 6 to the champion.
    for (std::size_t i = 0; i < 4; ++i) out.writeFields(t.four[i], t.reports[i]);
    for (std::size_t i = 0; i < 2; ++i) out.writeFields(t.two[i], t.reports[4 + i]);
    out.writeFields(t.champion, t.reports[6]);
}

void signUp(Call& call) {
    const int fee = call.in.readType<std::int32_t>();
    call.world.moveTournament();
    Role& role = call.role();
    // signedUp keeps a second request from paying again.
    if (call.world.tournament.phase != Tournament::kSignUp || role.signedUp || role.base.silver < fee)
        return call.refuse();
    call.book().takeSilver(fee);
    role.signedUp = true;
}

void bet(Call& call) {
    const auto player = call.in.readType<std::uint64_t>();
    const int stake = call.in.readType<std::int32_t>();
    call.world.moveTournament();
    Role& role = call.role();
    const Tournament& t = call.world.tournament;
    // betOn is both the player bet on and the mark that a bet exists, with 0 for none. So 0 is
    // refused even if a place among the eight holds 0, and a second bet is refused while one
    // stands.
    if (t.phase != Tournament::kBetting || role.betOn || role.base.silver < stake || player == 0 ||
        std::find(t.eight.begin(), t.eight.end(), player) == t.eight.end())
        return call.refuse();
    call.book().takeSilver(stake);
    role.betOn = player;
    role.stake = stake;
}

void worship(Call& call) {
    Role& role = call.role();
    // With a limit of 3, the counter passes at 0, 1 and 2 and is refused at 3.
    if (!call.world.tournament.champion || role.today.worships >= kWorships) return call.refuse();
    ++role.today.worships;
    // The silver granted comes from the rules; the tournament's prize is sent along but isn't what
    // the role receives.
    const Items items{{AchievementReward::kSilver, 0, 0, call.world.rules.setting("champion_worship_silver")}};
    call.out.writeType(call.world.tournament.prize);
    call.out.writeList<std::int8_t>(items);
    call.book().grant(items);
}

void challengeChampion(Call& call) {
    World& world = call.world;
    Role& role = call.role();
    Role* champion = world.role(call.in.readType<std::uint64_t>());
    // The request names the champion that the player saw. If somebody else holds the title by now,
    // the refusal carries a code of its own.
    if (!champion || champion->id != world.tournament.champion) return call.refuse(1018);
    if (champion == &role || role.today.challenges >= kChallenges || !hasFormation(role)) return call.refuse();
    // Counted before the fight, so a defeat uses up a try as well.
    ++role.today.challenges;
    Report report = fightFor(call, sideOf(world.rules, *champion), champion->name);
    // A win brings a tenth of the prize, rounded down (12345 gives 1234), and 20 prestige. The
    // challenger is champion at once, so the next challenge must name him. After a defeat the
    // rewards stay as fightFor left them, and the report is still sent.
    if (report.stars > 0) {
        report.rewards = {{AchievementReward::kSilver, 0, 0, world.tournament.prize / 10},
                          {AchievementReward::kPrestige, 0, 0, 20}};
        world.tournament.champion = role.id;
    }
    sendReport(call, report);
    call.book().grantBattle(report.rewards);
}

// The handlers are local to this namespace, so this table is the way to reach them: a new one
// needs a row here.
constexpr Row kRows[] = {
    {3551, signUp, 12}, {3552, showTournament, 8}, {3553, bet, 20}, {3554, challengeChampion, 20}, {3555, worship, 12},
};

}  // namespace

// The span doesn't own the rows; it stays valid because kRows lives as long as the program.
std::span<const Row> arenaRows() { return kRows; }

}  // namespace loopback
