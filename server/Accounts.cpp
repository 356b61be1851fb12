/*
 * Keeps the world's accounts and lords in one JSON file of a folder. load fills the world from it
 * and save writes it back after a change; both go through fields, so they agree on the content.
 * Lock keeps a second server out of a folder. adopt merges in the lords of another folder: it
 * works out ids and zones first, then changes the world, saves it, and renames the other file
 * last.
 */
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cstring>
#include <fstream>
#include <utility>

#include "engine/io/Files.h"
#include "server/Archive.h"
#include "server/World.h"

namespace loopback {

namespace {

constexpr const char* kFile = "accounts.json";

// The one list of what the file holds: with a JsonWriter it stores the values, with a JsonReader
// it fills them. A member that isn't named here is neither saved nor loaded.
template <class A>
void fields(A& a, World& w) {
    a("lastId", w.lastId), a("accounts", w.accounts), a("roles", w.roles), a("clears", w.clears);
    a("tournament", w.tournament);
}

void readFile(const std::filesystem::path& file, const std::function<void(JsonReader&)>& take) {
    try {
        std::ifstream in(file);
        Json::CharReaderBuilder whole;
        // Without this, anything after the first JSON value would be ignored and a damaged file
        // could pass.
        whole["failIfExtra"] = true;
        Json::Value all;
        std::string errors;
        if (!Json::parseFromStream(whole, in, &all, &errors)) throw std::runtime_error(errors);
        // Tested before take runs, so a file with other content changes nothing.
        if (!all["accounts"].isObject() || !all["roles"].isObject()) throw std::runtime_error("it holds no accounts");
        JsonReader reader{all};
        take(reader);
    } catch (const std::exception& error) {
        throw std::runtime_error(file.string() + " can't be read and is left as it is: " + error.what());
    }
}

/// An open zone in which the account has no lord: the wanted one if it can be. 0 when there is none.
int freeZone(const Account& account, int wanted) {
    // The last free zone wins unless the wanted one turns up, which then stays. With zones 1, 2
    // and 3 open and a lord already in 2, wanted 1 gives 1 and wanted 2 gives 3.
    int found = 0;
    for (const Zone& zone : kZones)
        if (zone.status != Zone::kMaintenance && !account.roles.contains(zone.code) && found != wanted)
            found = zone.code;
    return found;
}

}  // namespace

// The lock belongs to the open folder and ends when the descriptor is closed. LOCK_NB makes a
// second server fail at once instead of waiting. The descriptor is closed by hand before the
// throw, since no destructor runs for an object whose constructor fails.
World::Lock::Lock(const std::filesystem::path& path) : folder(open(path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
    // Some network drives know no locks; there we go on without.
    if (flock(folder, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
    ::close(folder);
    throw std::runtime_error("another server has the lords in " + path.string());
}

World::Lock::~Lock() { ::close(folder); }

void World::load() {
    if (folder_.empty() || !std::filesystem::exists(folder_ / kFile)) return;
    readFile(folder_ / kFile, [this](JsonReader& reader) { fields(reader, *this); });
    cutTimes();
}

// Also true when nothing has changed or there is no folder. After a failed write dirty_ stays set,
// so the next call tries again.
bool World::save() {
    if (!dirty_ || folder_.empty()) return true;
    Json::Value all;
    JsonWriter writer{all};
    fields(writer, *this);
    Json::StreamWriterBuilder builder;
    builder["emitUTF8"] = true;
    builder["indentation"] = " ";
    const std::string text = Json::writeString(builder, all);
    dirty_ = !engine::Files::instance().writeSafely(folder_ / kFile, text.data(), text.size());
    return !dirty_;
}

std::string World::adopt(const std::filesystem::path& folder) {
    // Throws while a server holds that folder, and keeps others from locking it until this
    // function ends.
    const Lock lock(folder);
    std::map<std::string, Account> theirAccounts;
    std::map<std::uint64_t, Role> theirRoles;
    std::uint64_t theirLastId = 0;
    readFile(folder / kFile, [&](JsonReader& reader) {
        reader("accounts", theirAccounts), reader("roles", theirRoles), reader("lastId", theirLastId);
    });

    // A lord keeps his id, by which his device remembers him, unless somebody here has it. The server's own lords are
    // the same in both.
    const std::uint64_t shift = lastId;
    // From their id to the one used here. It is complete before any lord is rewritten, since
    // friends, requests and mails may name lords that come later in the map.
    std::map<std::uint64_t, std::uint64_t> ids;
    for (const auto& [id, lord] : theirRoles) {
        const Role* neighbour = lord.bot ? role(lord.name) : nullptr;
        ids[id] = neighbour ? neighbour->id : roles.contains(id) ? id + shift : id;
    }
    const auto idHere = [&](std::uint64_t id) { return ids.contains(id) ? ids[id] : id; };
    const auto idsHere = [&](const std::set<std::uint64_t>& lords) {
        std::set<std::uint64_t> here;
        for (const auto id : lords) here.insert(idHere(id));
        return here;
    };

    std::string moved;
    // Zones are given out on a copy, so a throw in this loop leaves the world untouched.
    auto allAccounts = accounts;
    for (const auto& [name, account] : theirAccounts) {
        // An account that exists here keeps its own password and last zone and only gains lords. A
        // new one starts without roles, as the loop below places them one by one.
        Account& here = allAccounts.try_emplace(name, Account{account.password, {}, account.lastZone}).first->second;
        for (const auto& [wanted, id] : account.roles) {
            const std::string& lord = theirRoles.at(id).name;
            const int zone = freeZone(here, wanted);
            if (!zone)
                throw std::runtime_error(lord + " finds no open zone here, so all lords stay in " + folder.string());
            here.roles[zone] = idHere(id);
            if (zone != wanted) moved += lord + " waits in zone " + std::to_string(zone) + ". ";
        }
    }

    // From here on the world itself changes; this holds the accounts and roles to put back if
    // saving fails.
    const auto before = std::pair(std::exchange(accounts, allAccounts), roles);
    lastId += theirLastId;
    for (auto& [id, lord] : theirRoles) {
        if (lord.bot) continue;
        lord.id = idHere(id);
        lord.friends = idsHere(lord.friends);
        lord.requests = idsHere(lord.requests);
        for (auto& mail : lord.playerMails) mail.senderId = idHere(mail.senderId);
        for (auto& mail : lord.combatMails) {
            mail.rivalId = idHere(mail.rivalId);
            // Read under the old number, before it is shifted: with a shift of 10, their report 4
            // is kept here as 14, and the number inside it changes too.
            auto report = readReport(folder, mail.battleRecordId);
            if (!report || report->size() < sizeof mail.battleRecordId) continue;
            mail.battleRecordId += shift;
            std::memcpy(report->data(), &mail.battleRecordId, sizeof mail.battleRecordId);  // it begins with its id
            keepReport(mail.battleRecordId, *report);
        }
        // Their tournament isn't taken over, so an open bet can't be settled here. The stake goes
        // back to the lord and the bet is cleared in the same step.
        if (std::exchange(lord.betOn, 0)) add(lord.base.silver, lord.stake);
        roles[lord.id] = lord;
    }
    cutTimes();
    touch();
    // Without a folder save() returns true though it writes nothing, so that case is tested first.
    if (folder_.empty() || !save()) {
        std::tie(accounts, roles) = before;
        throw std::runtime_error("the lords of " + folder.string() + " can't be saved here");
    }
    // Comes after the save, so a failure before it leaves the other folder's file in place. Under
    // the new name the lords aren't found for a second adoption.
    std::filesystem::rename(folder / kFile, folder / "accounts.moved.json");
    return moved;
}

}  // namespace loopback
