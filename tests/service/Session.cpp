/*
 * Runs the game's own network and store code against a loopback server that the test holds as an
 * object. Constructing a Session logs in, and reload then rebuilds the DataService store from the
 * server's replies. Requests go through ask, which turns the callback style into a blocking call.
 * belongings writes the store out as text, so that two moments can be compared as strings, while
 * checkRequests compares the bytes the server received with expected hex. Login has a fixed order,
 * because the login service's answer names the host and port of the main service.
 */
#include "Session.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <optional>
#include <sstream>

#include "Replies.h"
#include "net/work/RequestWorks.h"

namespace {

/// Tests that run side by side have servers of different addresses.
loopback::GameServer::Options options() {
    // The process id picks the third and fourth part of the address, each from 1 to 250. Id 1003
    // gives 1003 % 250 + 1 = 4 and 1003 / 250 % 250 + 1 = 5, so 127.78.4.5. The id stays the same
    // while the process runs, so login can call this again and reach the address the server was
    // built with.
    const int id = getpid();
    return {.address = "127.78." + std::to_string(id % 250 + 1) + "." + std::to_string(id / 250 % 250 + 1)};
}

// Reads the whole list before handing over any record. Count is the type of the length in front of
// the list, one byte unless the caller says otherwise. A failed read marks the test as failed but
// doesn't stop it. The reader is left behind the list, so a reply with several lists is read by
// calling this once for each, in the order they were sent.
template <class Record, class Count = std::uint8_t, class Add>
void each(MemWR& in, Add add) {
    std::vector<Record> records;
    EXPECT_TRUE(in.readList<Count>(records));
    for (const Record& record : records) add(record);
}
// Takes a temporary reader, for replies whose last or only list is wanted. Inside, the named
// parameter is an lvalue, so the call goes to the overload above and not back to this one.
template <class Record, class Add>
void each(MemWR&& in, Add add) {
    each<Record>(in, add);
}

// The reply holds system mails, friend mails and combat reports, in this order. Each system mail
// is followed directly by its own item list, which is why that part needs a loop of its own
// instead of each.
void loadMails(MemWR&& in) {
    DataService* store = DataService::getInstance();
    for (int count = in.readType<std::int32_t>(); count > 0; --count) {
        SMS_LOAD::UP_DATA_SYS mail;
        std::vector<AchievementReward::VecData> items;
        ASSERT_TRUE(mail.read(in) && in.readList<std::int8_t>(items));
        store->addSysEmail(mail, items, false);
    }
    each<SMS_LOAD::UP_DATA, std::int32_t>(in, [store](const auto& mail) { store->addFriendEmail(mail, false); });
    each<SMS_LOAD::UP_DATA_COMBAT, std::int32_t>(in, [store](const auto& mail) { store->addCombatEmail(mail, false); });
}

}  // namespace

template <class... Fields>
MemWR Session::load(int command, const Fields&... fields) {
    NetService* net = NetService::getInstance();
    MemWR body;
    body.writeFields(fields...);
    const FullMessage reply = ask([&](auto& done) {
        // The same code serves both phases of a login: before the main service is in use, requests
        // go to the login service. The body is a local variable that lives through the wait,
        // because ask returns only after the wait has ended.
        net->sendMsg(net->isLoginType() ? LOGIN_SERVICE : MAIN_SERVICE, command, body, done, body.getWriteLength());
    });
    // Any status but 1000 fails the test and names the command, yet the reader is still returned
    // and the caller goes on.
    EXPECT_EQ(reply.status, 1000) << command;
    return reply.reader();
}

Session::Session() : server(options()) {
    registRequestWorks();
    login();
}

// Comparing with an empty list, rather than testing for emptiness, makes a failure print the
// faults themselves.
Session::~Session() { EXPECT_EQ(server.faults(), std::vector<std::string>()); }

// Can be called again on a running Session: it drops the main service and resets NetService before
// it starts over. Every ASSERT here returns from login alone, so the test itself continues after a
// failure.
void Session::login() {
    NetService* net = NetService::getInstance();
    net->unRegist(MAIN_SERVICE);
    NetService::reset();

    const loopback::GameServer::Options at = options();
    ASSERT_TRUE(net->regist(LOGIN_SERVICE, at.address, at.loginPort));
    ASSERT_TRUE(net->versionCheck());
    const std::string account = "player";
    load(1010, wire::text<46>(account));
    std::string host;
    std::uint32_t session;
    std::int32_t port;
    ASSERT_TRUE(load(1006, std::int8_t{1}).readFields(wire::text<16>(host), session, port));
    net->unRegist(LOGIN_SERVICE);
    ASSERT_TRUE(net->regist(MAIN_SERVICE, host, port));

    DataService::getInstance()->setSessionID(session);
    reload();
}

void Session::reload() {
    // The session number has to be read before the reset and put back afterwards, as the role list
    // is asked for with it.
    const std::uint32_t session = DataService::getInstance()->getSessionID();
    DataService::reset();
    GameService::reset();
    DataService* store = DataService::getInstance();
    store->setSessionID(session);
    const auto loadRoles = [&] {
        each<LOAD_ROLE_BASE::DOWN_DATA>(load(3001, session), [store](const auto& base) { store->addRoleBase(base); });
    };
    loadRoles();
    // An account without a role gets one here, and the list is fetched a second time to learn its
    // id.
    if (store->getRoleBaseList().empty()) {
        const std::string name = "赵子龙";
        load(3002, wire::text<16>(name), std::int8_t{1}, std::int8_t{4});
        loadRoles();
    }
    ASSERT_FALSE(store->getRoleBaseList().empty());
    store->setGameRoleID(static_cast<std::uint64_t>(store->getRoleBaseList().front()->roleId));
    store->initGeneralInfoList();
    // The role id is copied when the lambda is made, so this has to come after setGameRoleID.
    const auto fetch = [this, id = store->getGameRoleID()](int command) { return load(command, id); };

    LOAD_GAME_ROLE::DOWN_DATA data;
    MemWR in = fetch(3003);
    EXPECT_TRUE(data.read(in));
    // Must precede the lines below that write through role().
    store->setGameRole(data);
    each<LOAD_BUFF::DOWN_DATA>(fetch(3004), [store](const auto& buff) { store->addBuff(buff); });
    each<LOAD_GENERALS::DOWN_DATA>(fetch(3005), [store](const auto& general) { store->addGeneral(general); });
    each<LOAD_PROP::DOWN_DATA>(fetch(3006), [store](const auto& prop) { store->addProp(prop); });
    MemWR estates = fetch(3007);
    // The silver stands in front of the estate list and has to be read first. It is added to the
    // role, so a reload can end with more silver than the last one did.
    role()->addSliver(estates.readType<std::int32_t>());
    each<LOAD_ESTATE::DOWN_DATA>(std::move(estates), [store](const auto& estate) { store->addEstate(estate); });
    MemWR stages = fetch(3008);
    role()->fuben_time = stages.readType<std::int32_t>();
    each<LOAD_BARRIAL::BARRIAL_INFO>(stages, [store](const auto& stage) { store->addBarrial(stage); });
    each<LOAD_BARRIAL::CHALLENGE_REWARD_STATUS>(
        stages, [store](const auto& chests) { store->updateChallengeRewardStatus(chests); });
    EXPECT_TRUE(game()->revLoadEmbattle(ask([](auto& done) { game()->loadEmbattle(done); })));
    MemWR friends = fetch(3009);
    each<FriendsModule>(friends, [store](const auto& player) { store->addFriend(player); });
    each<FriendsModule>(friends, [store](const auto& player) { store->addNeedConfirmFriend(player); });
    loadMails(fetch(6001));
    MemWR purchases = fetch(3010);
    // The handler wants a whole message, so the reply's bytes are packed into a new one with the
    // status of success.
    game()->revGetBuyRecord(
        {.status = 1000, .body = {purchases.getMemData(), purchases.getMemData() + purchases.getWriteLength()}});
    game()->revQueryVipInfo(nullptr, ask([](auto& done) { game()->queryVipInfo(done); }));
}

FullMessage Session::ask(const std::function<void(const ReplyCallback&)>& send) {
    // The callback shares ownership of the slot. A reply that arrives after the wait was given up
    // still has a place to be written to, although this call has long returned.
    const auto heard = std::make_shared<std::optional<FullMessage>>();
    send([heard](engine::Node*, const FullMessage& reply) { *heard = reply; });
    EXPECT_TRUE(stage.waitUntil([&] { return heard->has_value(); })) << "no reply";
    return heard->value_or(FullMessage{});
}

// Two stores count as equal when these texts are, so a field that isn't printed here isn't
// compared. The unary plus makes one-byte numbers print as digits instead of characters.
std::string Session::belongings() {
    std::ostringstream out;
    out << "role: level " << role()->level << ", exp " << role()->exp << ", silver " << role()->sliver << ", gold "
        << role()->gold << ", prestige " << role()->prestige << ", activity " << role()->activity << ", stamina "
        << role()->mobility << ", orders " << role()->military << ", guide " << role()->guide_step << ", estate slots "
        << +role()->estate_limit << ", free bags " << +role()->free_jinnang_count << ", reel "
        << role()->turntable_count << ", chests";
    for (int chest = 0; chest < 3; ++chest) out << " " << DataService::getInstance()->isRewardIsReceived(0, chest);
    out << "\n";
    for (const auto* general : game()->getGeneralsList()) {
        out << "general " << general->generalCode << ": level " << general->level << ", exp " << general->exp
            << ", grade " << +general->hierarchy << ", points " << general->freePoints << " " << general->powerPoints
            << " " << general->healthPoints << " " << general->agilityPoints << ", skills " << general->assistSkillCode
            << " " << general->refineSkillCode << " " << general->promoteLevel << "\n";
    }
    for (const auto* prop : game()->getPropList()) out << "prop " << prop->code << " x " << prop->count << "\n";
    for (const auto* buff : game()->getBuffList()) out << "buff " << buff->code << " x " << +buff->count << "\n";
    for (const auto* stage : game()->getBarrialList()) out << "stage " << stage->code << " " << +stage->stars << "\n";
    for (const auto* cells : {&role()->attack_code, &role()->attack_tian, &role()->attack_di, &role()->defence_code,
                              &role()->defence_tian, &role()->defence_di}) {
        for (const int cell : *cells) out << cell << " ";
        out << "\n";
    }
    for (const auto& seal : role()->mint_marks) {
        out << "seal " << +seal.type << ": level " << +seal.level << ", " << +seal.progress << "%\n";
    }
    for (const auto* estate : game()->getEstateList()) {
        out << "estate " << estate->buildingCode << ": dogs " << +estate->flag << ", bowl " << estate->earnRate
            << ", wall " << estate->valueB << "\n";
    }
    for (const auto& [id, player] : game()->getFriends()) out << "friend " << player->name << "\n";
    for (const auto& [id, player] : game()->getNeedConfirmFriends()) out << "asked by " << player->name << "\n";
    for (const auto* mail : game()->getSysEmails()) {
        out << "mail " << mail->title << ": " << mail->attachments.size() << " items, read " << +mail->readFlag
            << ", taken " << +mail->takenFlag << "\n";
    }
    for (const auto* mail : game()->getFriendEmails()) {
        out << "letter from " << mail->senderName << ": " << mail->title << ", read " << +mail->readFlag << "\n";
    }
    for (const auto* mail : game()->getCombatEmails()) {
        out << "report of " << mail->rivalName << ": " << mail->silver << ", kind " << +mail->reportType << "\n";
    }
    for (const auto& [id, record] : game()->getBuyRecord())
        out << "bought today " << id << " x " << record.count << "\n";
    const VIPInfoModule& vip = *game()->getVipInfo();
    out << "VIP " << vip.vipLevel << ": recharged " << vip.rechargeGold << ", claims " << vip.weekGiftState
        << vip.monthCardCanClaim << vip.firstRechargeCanClaim;
    for (const auto& gift : vip.levelGifts) out << +gift.state;
    out << "\n";
    return out.str();
}

// Builds the expected body from the role id, unless roleFirst is false, and the row's hex text, in
// which the first "ROLE" stands for the role id as well. With "01 ROLE 02" the body is the id, 01,
// the id again and 02.
void checkRequests(Session& session, const std::vector<RequestCase>& cases) {
    MemWR id;
    id.writeType(game()->getGameRoleID());
    const std::vector<std::uint8_t> roleId(id.getMemData(), id.getMemData() + id.getWriteLength());
    for (const RequestCase& row : cases) {
        SCOPED_TRACE(row.command);
        // Forgetting the earlier frames first makes the count below cover this row's request
        // alone.
        session.server.forget();
        session.ask(row.send);
        const auto frames = session.server.frames(row.command);
        ASSERT_EQ(frames.size(), 1u);
        std::vector<std::uint8_t> expected = row.roleFirst ? roleId : std::vector<std::uint8_t>();
        const auto own = row.body.find("ROLE");
        // Without "ROLE", own is npos and substr(0, npos) yields the whole text.
        for (const auto byte : bytes(row.body.substr(0, own))) expected.push_back(byte);
        if (own != std::string::npos) {
            expected.insert(expected.end(), roleId.begin(), roleId.end());
            for (const auto byte : bytes(row.body.substr(own + 4))) expected.push_back(byte);
        }
        EXPECT_EQ(frames[0].body, expected);
    }
}
