#include <sstream>

#include "server/Archive.h"
#include "server/GameServer.h"

/// The commands of the control port, one a line. The role meant is the one that logged in last.
///
///   refuse 3201 1009 [body]   silent 3201   delay 3201 5   hold 3201   release 3201   cut 3021 110
///   split 3003 10,6,50   join 3003   header 3003   oversize 3003 70000   close 3003   deaf 3003
///       each may end with x3: only for the next three requests
///   normal [3201]                       answers properly again
///   win | lose                          how the next fight ends
///   get gold | set gold 500             a field of the role, with its name in the accounts file
///   give 2 9002 10                      a reward item: type, code, count (books only; the client loads it later)
///   clear 110112 [STARS]                all stages up to that one count as won, with three stars or so many
///   next limitReward 3                  a value that is sent once in place of the real one: limitReward blackMarket
///                                       fuben tavern achievement day signUp bet (seconds), order search (result)
///   advance 3600                        moves the server's clock
///   push mail TITLE TEXT [type,code,count ...]   push letter NAME TITLE TEXT   push report KIND SILVER PRESTIGE
///       (its battle can be replayed and shows every kind of step)
///   push friend NAME   push pay OFFER   push payfailed   push notice TIMES TEXT   push elsewhere
///   push level LEVEL
///   activity 1 2                        runs an activity; value 0 ends it
///   tournament signup|betting|quarters|semis|final|champion      where it stays from now on
///   update ANSWER                       the next update query gets this text
///   package VERSION FILE                offered to older clients; a name in the folder given by --packages
///   faults   forget   role   crashes
///   save                                tells whether all is on the disk
///   adopt DIR                           takes over the players of another folder of accounts

namespace loopback {

namespace {

std::string restOf(std::istream& words) {
    std::string rest;
    std::getline(words >> std::ws, rest);
    return rest;
}

Item itemOf(const std::string& text) {
    int type = 0, code = 0, count = 0;
    char comma;
    std::istringstream(text) >> type >> comma >> code >> comma >> count;
    return {static_cast<std::int8_t>(type), 0, code, count};
}

}  // namespace

std::string GameServer::controlSpoil(const std::string& verb, std::istream& words) {
    int command = -1;
    if (!(words >> command)) return "error: which command?";
    Switch how;
    std::vector<std::string> rest;
    for (std::string word; words >> word;) {
        if (word[0] == 'x')
            how.times = std::atoi(word.c_str() + 1);
        else
            rest.push_back(word);
    }
    const std::string value = rest.empty() ? "" : rest[0];
    if (verb == "refuse") how.status = value.empty() ? 1009 : std::atoi(value.c_str());
    how.withBody = rest.size() > 1 && rest[1] == "body";
    how.silent = verb == "silent";
    if (verb == "delay") how.delay = std::atof(value.c_str());
    how.hold = verb == "hold";
    if (verb == "cut") how.cut = std::atoi(value.c_str());
    if (verb == "split") {
        std::istringstream sizes(value);
        for (std::string size; std::getline(sizes, size, ',');) how.pieces.push_back(std::atoi(size.c_str()));
    }
    how.join = verb == "join";
    how.badHeader = verb == "header";
    if (verb == "oversize") how.oversize = value.empty() ? 70000 : std::atoi(value.c_str());
    how.close = verb == "close";
    how.deaf = verb == "deaf";
    switches_[command] = how;
    return "ok";
}

std::string GameServer::controlPush(std::istream& words) {
    Role* role = world_.role(lastRole_);
    std::string what, name, title, text;
    words >> what;
    if (!role) return "error: nobody has logged in";
    if (what == "mail") {
        words >> title >> text;
        Items items;
        for (std::string item; words >> item;) items.push_back(itemOf(item));
        world_.sendMail(*role, title, text, items);
    } else if (what == "letter" || what == "friend") {
        words >> name >> title >> text;
        Role* from = world_.role(name);
        if (!from) return "error: nobody is called " + name;
        if (what == "letter") {
            world_.sendPlayerMail(*role, *from, title, text);
        } else {
            role->requests.insert(from->id);
            world_.changeFriend(role->id, *from, 1);
        }
    } else if (what == "report") {
        int kind = 1, silver = 0, prestige = 0;
        words >> kind >> silver >> prestige;
        world_.sendCombatMail(*role, 1, "无名氏", kind, silver, prestige, true, World::kShowcase);
    } else if (what == "pay") {
        int offer = 0;
        words >> offer;
        if (world_.rules.offer(offer).isNull()) return "error: no such offer";
        world_.pay(*role, offer);
    } else if (what == "payfailed") {
        MemWR body;
        body.writeType<std::int8_t>(0);
        world_.push(role->id, 6031, body);
    } else if (what == "notice") {
        int times = 1;
        words >> times;
        text = restOf(words);
        if (text[0] != '<') text = "<n><t>" + text + "</t></n>";
        MemWR body;
        body.writeFields(times, static_cast<std::int32_t>(text.size()));
        body.writeMem(text.data(), static_cast<int>(text.size()));
        world_.push(role->id, 6032, body);
    } else if (what == "elsewhere") {
        world_.push(role->id, 0, MemWR(), 1024);
    } else if (what == "level") {
        words >> role->base.level;
        levelUp(*role);
    } else {
        return "error: push what?";
    }
    world_.touch();
    return "ok";
}

/// Fields of the role's own record need no path: `gold` is `base.gold`.
std::string GameServer::controlSet(const std::string& verb, std::istream& words) {
    Role* role = world_.role(lastRole_);
    if (!role) return "error: nobody has logged in";
    Json::Value all = toJson(*role);
    std::string name;
    words >> name;
    Json::Value* field = all.isMember(name) ? &all[name] : all["base"].isMember(name) ? &all["base"][name] : nullptr;
    if (!field) return "error: no field " + name;
    Json::StreamWriterBuilder plain;
    plain["indentation"] = "";
    plain["emitUTF8"] = true;
    if (verb == "get") return field->isString() ? field->asString() : Json::writeString(plain, *field);
    std::istringstream text(restOf(words));
    Json::Value value;
    std::string errors;
    if (field->isString())
        value = text.str();
    else if (!Json::parseFromStream(Json::CharReaderBuilder(), text, &value, &errors))
        return "error: no value";
    *field = value;
    fromJson(all, *role);
    world_.touch();
    return "ok";
}

std::string GameServer::control(const std::string& line) {
    static const std::set<std::string> spoiling = {"refuse", "silent", "delay",    "hold",  "cut", "split",
                                                   "join",   "header", "oversize", "close", "deaf"};
    std::istringstream words(line);
    std::string verb;
    words >> verb;
    if (spoiling.contains(verb)) return controlSpoil(verb, words);
    if (verb == "push") return controlPush(words);
    if (verb == "get" || verb == "set") return controlSet(verb, words);
    int number = -1;
    if (verb == "release") {
        words >> number;
        release(number);
    } else if (verb == "normal") {
        words >> number;
        behave(words ? number : -1);
    } else if (verb == "win" || verb == "lose") {
        world_.nextFight = verb == "win" ? Outcome::kWin : Outcome::kLose;
    } else if (verb == "give") {
        Role* role = world_.role(lastRole_);
        int type = 0, code = 0, count = 0;
        words >> type >> code >> count;
        if (!role) return "error: nobody has logged in";
        world_.book(*role).grant({{static_cast<std::int8_t>(type), 0, code, count}});
        world_.touch();
    } else if (verb == "clear") {
        Role* role = world_.role(lastRole_);
        int stars = 3;
        words >> number >> stars;
        if (!role) return "error: nobody has logged in";
        Book book = world_.book(*role);
        for (const auto& stage : world_.rules.data["stages"]) {
            const int code = stage["code"].asInt();
            if (code <= number) book.openStage(code).stars = static_cast<std::int8_t>(stars);
        }
        world_.touch();
    } else if (verb == "next") {
        std::string name;
        words >> name >> number;
        world_.nextValues[name] = number;
    } else if (verb == "advance") {
        words >> number;
        world_.advance(number);
        followTheClock();
    } else if (verb == "activity") {
        int value = 0;
        words >> number >> value;
        if (value)
            world_.activities[number] = value;
        else
            world_.activities.erase(number);
    } else if (verb == "tournament") {
        static const std::vector<std::string> kPhases = {"signup", "betting", "quarters", "semis", "final", "champion"};
        std::string phase;
        words >> phase;
        const auto wanted = std::find(kPhases.begin(), kPhases.end(), phase);
        if (wanted == kPhases.end()) return "error: no such phase";
        do world_.nextPhase(world_.now());
        while (world_.tournament.phase != wanted - kPhases.begin());
        world_.holdsPhase = true;
    } else if (verb == "update") {
        http_.updateAnswers.push_back(restOf(words));
    } else if (verb == "package") {
        std::string version;
        words >> version;
        const std::filesystem::path name = restOf(words), file = options_.packages / name;
        if (options_.packages.empty() || name != name.filename() || !is_regular_file(symlink_status(file)))
            return "error: no such file in the folder of packages";
        http_.packages.push_back({version, file});
    } else if (verb == "faults") {
        std::string found;
        for (const auto& one : faults_) found += one + "; ";
        return found.empty() ? "none" : found;
    } else if (verb == "save") {
        if (!world_.save()) return "error: the lords in " + options_.data + " can't be saved";
    } else if (verb == "adopt") {
        const std::string moved = world_.adopt(restOf(words));
        if (!moved.empty()) return moved;
    } else if (verb == "crashes") {
        std::string found;
        for (const auto& name : http_.crashReports) found += name + " ";
        return found.empty() ? "none" : found;
    } else if (verb == "forget") {
        frames_.clear();
        faults_.clear();
    } else if (verb == "role") {
        const Role* role = world_.role(lastRole_);
        return role ? std::to_string(role->id) + " " + role->name : "error: nobody has logged in";
    } else {
        return "error: unknown command " + verb;
    }
    return "ok";
}

}  // namespace loopback
