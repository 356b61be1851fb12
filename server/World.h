#pragma once

#include <deque>
#include <filesystem>
#include <map>
#include <optional>
#include <random>

#include "base/MemWR.h"
#include "server/Battle.h"
#include "server/Book.h"
#include "server/Role.h"
#include "server/Rules.h"

namespace loopback {

using Bytes = std::vector<std::uint8_t>;

struct Zone {
    enum Status { kRunning = 1, kBusy, kMaintenance };  // nobody can enter the last
    int code;
    Status status;
    const char* name;
};
/// A new player is offered the last one.
inline constexpr Zone kZones[] = {
    {3, Zone::kMaintenance, "赤壁鏖兵"}, {2, Zone::kBusy, "群雄逐鹿"}, {1, Zone::kRunning, "桃园结义"}};

/// Somebody who cleared a stage.
struct Clear {
    std::string name;
    int level = 0, stars = 0;
    std::uint64_t report = 0;
};

struct GiftCode {
    int status = 1000;  // 1021, 1022: expired, not yet valid
    std::string kind;   // a player may use one code of a kind
    Items items;
};

/// How the tournament stands.
struct Tournament {
    enum Phase { kSignUp, kBetting, kQuarters, kSemis, kFinal, kChampion };
    static constexpr std::array kSeconds{240, 180, 40, 40, 40, 360};  // of each phase, as the rules tell the player
    int phase = kSignUp;
    std::int64_t phaseEnd = 0;
    /// Who stands where among the eight, the strongest being 1: he meets the second in the final.
    static constexpr std::array kSeeds{1, 8, 4, 5, 3, 6, 2, 7};
    std::array<std::uint64_t, 8> eight{};  // 0: a bye
    std::array<std::uint64_t, 4> four{};   // who won; 0 not yet decided
    std::array<std::uint64_t, 2> two{};
    std::array<std::uint64_t, 7> reports{};  // of the four quarter-finals, two semi-finals and the final
    std::uint64_t champion = 0;
    int prize = 0;  // silver for the champion
};

template <class A>
void fields(A& a, Clear& r) {
    a("name", r.name), a("level", r.level), a("stars", r.stars), a("report", r.report);
}
template <class A>
void fields(A& a, Tournament& r) {
    a("phase", r.phase), a("phaseEnd", r.phaseEnd), a("eight", r.eight), a("four", r.four), a("two", r.two);
    a("reports", r.reports), a("champion", r.champion), a("prize", r.prize);
}

/// What somebody does at another's estate; the kind of the report that the owner gets.
enum Visit { kToll, kRobbery, kOccupation };

/// The silver that lies in each estate of the server's lords of that level.
inline int stockAt(int level) { return 4000 + 1000 * level; }
/// The silver that lies in each of his estates.
inline int stockOf(const Role& owner) { return std::max(0, owner.base.silver / 10); }
inline int prestigeOfRaid(bool won) { return won ? 5 : -2; }

constexpr std::size_t kMostMails = 60;  // of a kind, when they are sent; the reply must stay below 64 KiB

/// A push that waits to be sent.
struct Push {
    std::uint64_t roleId = 0;
    int command = 0;
    int status = 1000;
    Bytes body;
};

/// Everything that outlives a connection: accounts, players, battle reports. Kept in one readable file.
class World {
public:
    /// An empty folder keeps nothing; any other is this server's alone. The clock shows the true time, or stands at
    /// `clock` until `advance` moves it on. Throws std::runtime_error when there is an accounts file that can't be
    /// read, or another server has the folder.
    World(const std::string& rulesFile, std::filesystem::path folder, std::int64_t clock = 0);

    std::int64_t now() const;
    void advance(std::int64_t seconds) { offset_ += seconds; }
    /// A clock that was ahead and is right again has left times behind for which everything would wait. None of them
    /// stays further ahead than its own period. Other dates stay: this clock may be the wrong one.
    void cutTimes();
    std::uint64_t newId() { return ++lastId; }

    Role* role(std::uint64_t id);
    Role* role(const std::string& name);
    Role& createRole(const std::string& name, int sex, int figure);
    /// What a new player finds: a gift, a letter and a friend request. Tolls and robbers come once he has a house.
    void welcome(Role& role);
    /// The lords whom the server plays, weakest first.
    std::vector<Role*> rivals();
    Book book(Role& role) { return {rules, role, now(), expFactor()}; }
    /// Activity 1 multiplies experience.
    int expFactor() const {
        const auto it = activities.find(1);
        return it == activities.end() ? 1 : it->second;
    }

    /// Keeps a report for replays and gives its id. An old one goes when no list, mail or bracket names it any more.
    std::uint64_t keepReport(const Report& report);
    /// Staged reports, always there for whoever works on the playback. `Battle.h` tells what they hold.
    static constexpr std::uint64_t kShowcase = 1, kGeneralsOnParade = 2, kSkillsOnParade = 3;
    std::optional<Bytes> report(std::uint64_t id) const;

    // --- Pushes; they also change the receiver's books ---
    void push(std::uint64_t roleId, int command, const MemWR& body, int status = 1000);
    void sendMail(Role& to, const std::string& title, const std::string& content, const Items& items);
    void sendPlayerMail(Role& to, const Role& from, const std::string& title, const std::string& content);
    /// A battle report mail; its kind is a `Visit`.
    void sendCombatMail(Role& to, std::uint64_t rivalId, const std::string& rival, int kind, int silver, int prestige,
                        bool succeeded, std::uint64_t battle);
    void changeFriend(std::uint64_t to, const Role& other, int change);
    /// A payment for an offer of the recharge tabs comes in.
    void pay(Role& role, int offer);
    std::deque<Push> pushes;

    // --- Estates, and the lords whom the server plays (Lords.cpp) ---
    /// Brings a player's books up to now. Every half hour a lord comes by one of his estates.
    void settle(Role& role, bool online);
    static constexpr int kVisitSeconds = 30 * 60;
    /// Each lord takes up his own estate again while nobody holds it.
    void houseLords();
    /// What a passer-by pays at a player's estate, as the owner's panel promises it.
    int tollOf(const Role& owner, int code) const;
    /// One of the three who are nearest to that level; null in a world without lords.
    Role* lordNear(int level);
    /// Who fights for somebody else's estate: the formation with the street's buff.
    Side raidersOf(const Role& role) const;
    /// Who fights for the estate of that code: the defence behind its iron wall.
    Side defendersOf(Role& owner, int code);
    /// Books a fight over his estate on the owner, and sends him the report.
    void tellOwner(Role& owner, const Role& raider, Visit kind, int code, int loot, bool won, std::uint64_t battle);

    // --- The tournament runs by the clock: sign-up, bets, matches and champion in a quarter of an hour ---
    void moveTournament();
    void nextPhase(std::int64_t start);
    bool holdsPhase = false;  // begins the present phase anew when its time is over

    // --- The accounts file (Accounts.cpp) ---
    /// Writes it when something changed since it was last written. False when it can't; the old one stays then.
    bool save();
    void touch() { dirty_ = true; }
    /// Takes over the players of another server's folder, and sets its accounts file aside. Whose account has a lord
    /// here already waits in another open zone; the text names those. Throws std::runtime_error, and leaves the folder
    /// as it is, when somebody finds none, the file can't be read, or nothing can be saved here.
    std::string adopt(const std::filesystem::path& folder);

    const Rules rules;
    std::map<std::string, Account> accounts;
    std::map<std::uint64_t, Role> roles;
    std::map<int, std::vector<Clear>> clears;  // by stage, newest first
    std::map<std::string, GiftCode> giftCodes;
    std::map<int, int> activities;          // id to value
    std::map<std::string, int> nextValues;  // the next reply sends these in place of the real ones
    Tournament tournament;
    Outcome nextFight = Outcome::kOpen;
    std::mt19937 random{1};
    std::uint64_t lastId = 10000;

private:
    /// Keeps other servers out of a folder; the system opens it again when this one is killed.
    /// Throws std::runtime_error when another one has it.
    struct Lock {
        explicit Lock(const std::filesystem::path& folder);
        ~Lock();
        Lock(const Lock&) = delete;
        Lock& operator=(const Lock&) = delete;
        int folder;
    };
    void createBots();
    /// At the time up to which his books are settled; he holds an estate then.
    void visit(Role& owner);
    void forgetOldReports();
    void keepReport(std::uint64_t id, Bytes report);
    static std::optional<Bytes> readReport(const std::filesystem::path& folder, std::uint64_t id);
    void load();

    std::filesystem::path folder_;
    std::optional<Lock> lock_;
    const std::int64_t standing_;
    std::int64_t offset_ = 0;
    bool dirty_ = false;
    std::map<std::uint64_t, Bytes> reports_;
};

}  // namespace loopback
