/*
 * Builds the world from the rules and the saved folder, and carries out what changes its players:
 * new roles, mails, payments and kept battle reports. Mails and payments change the role first,
 * then queue a push that tells him, then call touch so that save knows there is something to
 * write. Ids for roles, mails and reports come from the one counter in newId, so a higher id is a
 * later one. A report lives in memory and, when there is a folder, in a file of its own.
 */
#include "server/World.h"

#include <algorithm>
#include <ctime>

#include "engine/io/Files.h"
#include "game/RequestRecords.h"

namespace loopback {

namespace {

constexpr std::int64_t kMonthCardSeconds = 30 * 86400;

std::filesystem::path reportFile(const std::filesystem::path& folder, std::uint64_t id) {
    return folder / "reports" / (std::to_string(id) + ".atk");
}

}  // namespace

World::World(const std::string& rulesFile, std::filesystem::path folder, std::int64_t clock)
    : rules(rulesFile), folder_(std::move(folder)), standing_(clock) {
    giftCodes["QUELTA888888"] = {1000, "welcome", {{2, 0, 9002, 10}, {6, 0, 0, 100}}};
    giftCodes["QUELTA666666"] = {1000, "welcome", {{5, 0, 0, 6666}}};
    giftCodes["QUELTA000000"] = {1021, "old", {}};
    giftCodes["QUELTA999999"] = {1022, "new", {}};
    if (!folder_.empty()) {
        std::filesystem::create_directories(folder_ / "reports");
        // The lock comes before the clean-up, so that another running server's half-written files
        // are not deleted. The parameter folder has been moved from, which is why the body uses
        // folder_.
        lock_.emplace(folder_);
        for (const auto& folder : {folder_, folder_ / "reports"}) engine::Files::instance().removeUnfinished(folder);
    }
    // Stored players come first: createBots skips the lords it finds among them by name.
    load();
    createBots();
}

std::int64_t World::now() const { return (standing_ ? standing_ : std::time(nullptr)) + offset_; }

void World::cutTimes() {
    // Only times too far ahead change. With now at 1000, a nextVisit of 5000 becomes 2800, and one
    // of 900 stays.
    const auto cut = [now = now()](std::int64_t& time, std::int64_t period) { time = std::min(time, now + period); };
    cut(tournament.phaseEnd, Tournament::kSeconds[tournament.phase]);
    for (auto& [id, role] : roles) {
        cut(role.clock, 0);
        cut(role.nextVisit, kVisitSeconds);
    }
}

// Null for an unknown id, and so for the 0 that stands for nobody: lastId starts at 10000.
Role* World::role(std::uint64_t id) {
    const auto it = roles.find(id);
    return it == roles.end() ? nullptr : &it->second;
}

Role* World::role(const std::string& name) {
    for (auto& [id, role] : roles)
        if (role.name == name) return &role;
    return nullptr;
}

Role& World::createRole(const std::string& name, int sex, int figure) {
    Role& role = roles[newId()];
    // lastId is still the id just drawn; another newId in between would break this.
    role.id = lastId;
    role.name = name;
    role.sex = static_cast<std::int8_t>(sex);
    role.figure = static_cast<std::int8_t>(figure);
    auto& base = role.base;
    base.level = 1;
    base.streetId = 2;
    base.direction = 1;
    base.silver = rules.setting("start_silver");
    base.gold = rules.setting("start_gold");
    base.mobility = rules.setting("start_mobility");
    base.military = rules.setting("start_military");
    for (const auto& street : rules.data["streets"])
        if (street["no"].asInt() == 2) {
            base.tileX = street["start"][0].asInt();
            base.tileY = street["start"][1].asInt();
        }
    base.mobilityTime = rules.system("gamerole_mobility_time") * 60;
    base.militaryTime = rules.system("gamerole_military_time") * 60;
    base.blackMarketTime = rules.setting("black_market_time");
    LOAD_GENERALS::DOWN_DATA general;
    general.generalCode = 3003;
    general.assistSkillCode = 0;
    general.sortValue = static_cast<int>(now());
    Book book = this->book(role);
    book.addGeneral(general);
    book.settle(false);
    // The first general also takes the first cell of both formations, so that neither is empty.
    role.attack.codes[0] = role.defence.codes[0] = general.generalCode;
    touch();
    return role;
}

// They come in the order of their ids, which createBots hands out row by row; weakest first
// therefore depends on the order of the rules.
std::vector<Role*> World::rivals() {
    std::vector<Role*> all;
    for (auto& [id, role] : roles)
        if (role.bot) all.push_back(&role);
    return all;
}

void World::welcome(Role& role) {
    const auto neighbours = rivals();
    // The second lord writes and the fourth asks for friendship, so with fewer than four nothing
    // is sent, not even the gift.
    if (neighbours.size() < 4) return;
    sendPlayerMail(role, *neighbours[1], "久仰", "听闻阁下初到此地，得空不妨切磋一二。");
    role.requests.insert(neighbours[3]->id);
    sendMail(role, "欢迎", "主公初来乍到，略备薄礼，望早日成就霸业。", {{AchievementReward::kSilver, 0, 0, 1000}});
}

void World::forgetOldReports() {
    constexpr std::size_t kNewest = 200;
    if (reports_.size() <= kNewest) return;
    std::set<std::uint64_t> named(tournament.reports.begin(), tournament.reports.end());
    for (const auto& [stage, list] : clears)
        for (const Clear& clear : list) named.insert(clear.report);
    for (const auto& [id, role] : roles)
        for (const auto& mail : role.combatMails)
            if (!role.bot) named.insert(mail.battleRecordId);
    // The smallest id among the newest 200: of 203 reports the three oldest may go, unless they
    // are named. The early return above makes sure that there are enough to step back over.
    const auto newest = std::prev(reports_.end(), kNewest)->first;
    std::erase_if(reports_, [&](const auto& report) {
        const auto id = report.first;
        if (id >= newest || named.contains(id)) return false;
        if (!folder_.empty()) std::filesystem::remove(reportFile(folder_, id));
        return true;
    });
}

// The new report is among the newest, so the clean-up leaves it alone although the caller has not
// stored its id yet.
std::uint64_t World::keepReport(const Report& report) {
    const auto id = newId();
    keepReport(id, report.bytes(id));
    forgetOldReports();
    return id;
}

void World::keepReport(std::uint64_t id, Bytes report) {
    if (!folder_.empty()) engine::Files::instance().writeSafely(reportFile(folder_, id), report.data(), report.size());
    reports_[id] = std::move(report);
}

std::optional<Bytes> World::readReport(const std::filesystem::path& folder, std::uint64_t id) {
    Bytes report;
    const bool found = !folder.empty() && engine::Files::instance().readRaw(reportFile(folder, id).string(), report);
    return found ? std::optional(report) : std::nullopt;
}

std::optional<Bytes> World::report(std::uint64_t id) const {
    // The staged ids 1 to 3 lie below those from newId, so they hide no real report. Others come
    // from memory, or else from their file.
    if (id == kShowcase) return showcase(rules).bytes(id);
    if (id == kGeneralsOnParade) return generalsOnParade(rules).bytes(id);
    if (id == kSkillsOnParade) return skillsOnParade(rules).bytes(id);
    if (const auto it = reports_.find(id); it != reports_.end()) return it->second;
    return readReport(folder_, id);
}

void World::push(std::uint64_t roleId, int command, const MemWR& body, int status) {
    // Copies the bytes, so body may go as soon as this returns. Nothing is sent here.
    pushes.push_back({roleId, command, status, {body.getMemData(), body.getMemData() + body.getWriteLength()}});
}

namespace {

/// Both mails travel with the same header: 324 bytes.
MemWR mailHeader(std::uint64_t id, const Role* from, std::int32_t time, std::string title, std::string content) {
    MemWR out(512);
    std::string name = from ? from->name : "";
    // 8 + 8 + 16 + 4 + 32 + 256 bytes. Without a sender the id is 0 and the name empty.
    out.writeFields(id, from ? from->id : std::uint64_t{0}, wire::text<16>(name), time, wire::text<32>(title),
                    wire::text<256>(content));
    return out;
}

}  // namespace

void World::sendMail(Role& to, const std::string& title, const std::string& content, const Items& items) {
    SystemMail mail{{}, items};
    mail.mail.id = newId();
    mail.mail.title = title;
    mail.mail.content = content;
    mail.mail.time = static_cast<int>(now());
    to.systemMails.insert(to.systemMails.begin(), mail);
    MemWR out = mailHeader(mail.mail.id, nullptr, mail.mail.time, title, content);
    out.writeList<std::int8_t>(items);
    push(to.id, 6011, out);
    touch();
}

void World::sendPlayerMail(Role& to, const Role& from, const std::string& title, const std::string& content) {
    SMS_LOAD::UP_DATA mail;
    mail.id = newId();
    mail.title = title;
    mail.content = content;
    mail.senderId = from.id;
    mail.senderName = from.name;
    mail.time = static_cast<int>(now());
    to.playerMails.insert(to.playerMails.begin(), mail);
    // New mails stand in front, so this drops the oldest: of 61, one goes.
    to.playerMails.resize(std::min(to.playerMails.size(), kMostMails));  // anybody may write any number
    push(to.id, 6013, mailHeader(mail.id, &from, mail.time, title, content));
    touch();
}

void World::sendCombatMail(Role& to, std::uint64_t rivalId, const std::string& rival, int kind, int silver,
                           int prestige, bool succeeded, std::uint64_t battle) {
    SMS_LOAD::UP_DATA_COMBAT mail;
    mail.id = newId();
    mail.time = static_cast<int>(now());
    mail.rivalId = rivalId;
    mail.rivalName = rival;
    mail.silver = silver;
    mail.reportType = static_cast<std::int8_t>(kind);
    mail.prestige = prestige;
    mail.succeeded = succeeded;
    mail.battleRecordId = battle;
    to.combatMails.insert(to.combatMails.begin(), mail);
    if (to.bot) to.combatMails.resize(std::min(to.combatMails.size(), kMostMails));  // nobody reads or deletes them
    // 1 is kRobbery; other kinds only file the mail. A silver of -500 against 300 leaves 0, while
    // the mail keeps the -500.
    if (kind == 1) {
        to.base.silver = std::max(0, limitedSum(to.base.silver, silver));
        to.base.prestige = std::max(0, limitedSum(to.base.prestige, prestige));
    }
    MemWR out;
    out.writeFields(mail.id, mail.time, mail.rivalId, wire::text<16>(mail.rivalName), mail.silver, mail.reportType,
                    wire::gap<3>, mail.prestige, mail.succeeded, wire::gap<3>, mail.battleRecordId);
    push(to.id, 6012, out);
    touch();
}

// This only queues the news: no friend list changes here, and touch is not called.
void World::changeFriend(std::uint64_t to, const Role& other, int change) {
    MemWR out;
    std::string name = other.name;
    out.writeFields(static_cast<std::int8_t>(change), wire::gap<3>, other.id, wire::text<16>(name), other.sex,
                    std::uint8_t{0}, static_cast<std::uint8_t>(other.base.level), wire::gap<1>);
    push(to, 6021, out);
}

void World::pay(Role& role, int offer) {
    const auto& row = rules.offer(offer);
    const int gold = row["code"].asInt();
    Items items;
    if (row["tab"].asString() == "月卡类") {
        ++role.vip.monthCards;
        // Counts on from whichever is later: a card with 10 days left then has 40, an expired one
        // 30 from now.
        role.vip.monthCardEnd = std::max(role.vip.monthCardEnd, now()) + kMonthCardSeconds;
    }
    if (gold > 0) {
        role.vip.recharged += gold;
        if (!role.vip.firstRecharge) role.vip.firstRecharge = 1;
        // The badge of the treasures: double for the first of the day.
        const bool isDouble = row["tab"].asString() == "财宝类" && role.today.purchases[offer]++ == 0;
        // For that tab an offer of 60 gold brings 120 the first time and 60 afterwards, while
        // recharged grows by the plain 60 either way.
        items.push_back({AchievementReward::kGold, 0, 0, isDouble ? 2 * gold : gold});
    }
    book(role).grant(items);
    MemWR out;
    out.writeType<std::int8_t>(gold > 0);
    if (gold > 0) out.writeList<std::int8_t>(items);
    push(role.id, 6031, out);
    touch();
}

void World::createBots() {
    // Lords of the neighbourhood: rivals, friends and opponents for somebody who plays alone.
    const Json::Value& rows = rules.data["rivals"];
    for (int n = 0; n < static_cast<int>(rows.size()); ++n) {
        const Json::Value& row = rows[n];
        if (this->role(row["name"].asString())) continue;  // he was stored with the players
        Role& role = createRole(row["name"].asString(), row["sex"].asInt(), row["figure"].asInt());
        role.bot = true;
        role.base.level = role.rewardedLevel = row["level"].asInt();
        role.base.prestige = 20 + n * n * 15;
        role.base.activity = 10 * n;
        role.base.robScore = 500 * n * n;
        // stockOf gives a tenth of this, which is stockAt again: at level 5, 90000 silver in all
        // and 9000 in each estate.
        role.base.silver = 10 * stockAt(role.base.level);
        // createRole gave him a starting general, who is not part of his own formation.
        role.generals.clear();
        for (Json::ArrayIndex cell = 0; cell < 9; ++cell) {
            LOAD_GENERALS::DOWN_DATA general;
            // A code of 0 leaves the cell empty: it is kept in the formation, but no general is
            // added.
            general.generalCode = role.attack.codes[cell] = row["formation"][cell].asInt();
            general.level = role.base.level;
            general.hierarchy = row["grade"].asInt();
            general.promoteLevel = 1 + role.base.level / 5;
            general.assistSkillCode = 0;
            general.sortValue = static_cast<int>(now());
            if (general.generalCode > 0) book(role).addGeneral(general);
        }
        // Copied after the loop, so it also replaces the starting general that createRole put into
        // the defence.
        role.defence = role.attack;
    }
}

}  // namespace loopback
