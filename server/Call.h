#pragma once

#include <set>
#include <span>

#include "server/World.h"

namespace loopback {

/// What the server remembers of one running client.
struct Client {
    std::array<std::uint8_t, 4> code{};  // signs its requests
    int sequence = 0;                    // last number seen, 0 before the first
    std::set<int> skipped;               // numbers of a thread that was overtaken
    int heartbeat = 0;
    std::string account;
    int zone = 0;
    bool roleLoaded = false;  // he has had a 3003 since he came in, took his last feast or was refused a free silk bag
    bool playing = false;     // the role was handed out; a new connection goes on with it
};

/// One request while it is answered. Handlers read `in`, write `out` and book on the role.
struct Call {
    World& world;
    Client& client;
    Role* self;  // null before a role is chosen
    int command;
    MemWR in;

    int status = 1000;
    MemWR out{512};

    Role& role() { return *self; }
    Book book() { return world.book(*self); }
    /// Ends the request without an effect; the handler returns right after.
    void refuse(int why = 1009) {
        status = why;
        out = MemWR();
    }
    /// A value for the reply: the one that was set from outside, once, or the real one.
    int next(const char* name, int real) {
        const auto it = world.nextValues.find(name);
        if (it == world.nextValues.end()) return real;
        const int set = it->second;
        world.nextValues.erase(it);
        return set;
    }
};

/// How long a request is and who answers it.
struct Row {
    int command;
    void (*answer)(Call&);
    int size;          // bytes of the body, without a list
    int roleAt = 0;    // where the role's id stands; -1 nowhere
    int itemSize = 0;  // of the list behind, 0 none
    int countAt = 0;   // where its count stands
};

std::span<const Row> loginRows();
std::span<const Row> loadRows();
std::span<const Row> battleRows();
std::span<const Row> generalRows();
std::span<const Row> propRows();
std::span<const Row> streetRows();
std::span<const Row> arenaRows();
std::span<const Row> shopRows();
std::span<const Row> socialRows();
std::span<const Row> rewardRows();

/// What fights have in common (BattleHandlers.cpp).
bool hasFormation(const Role& role);
/// The caller's formation, or `own` in its place, against that side; the outcome may have been ordered.
Report fightFor(Call& call, const Side& enemies, const std::string& enemyName, const Side& own = {});
/// Keeps the report, sends it and gives its id.
std::uint64_t sendReport(Call& call, const Report& report);

const Row* findRow(int command);
/// Whether a body of that length fits the command.
bool fits(const Row& row, std::span<const std::uint8_t> body);

}  // namespace loopback
