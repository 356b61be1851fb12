/*
 * Logs a player in to a server in the same process and lets tests send requests and look at the
 * results. A login connects anew, empties the client's services, waits for the role, creates one
 * if the account has none, and loads the rest; reload() skips the connecting. All waiting goes
 * through the stage, whose frames keep the client running until a reply is there. The store can
 * then be written out as text for comparison, and checkRequests compares the bytes that the server
 * received with those expected.
 */
#include "support/Session.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>
#include <optional>
#include <sstream>

#include "net/work/RequestWorks.h"
#include "support/Replies.h"
#include "uiLogin/LoginService.h"

// The header declares the server before the stage, so it is built first and destroyed last,
// whatever the order here.
Session::Session(engine::Window::Mode mode, const loopback::GameServer::Options& options)
    : server(options), stage(mode) {
    registRequestWorks();
    login();
}

// This body runs before the members are destroyed, so the server can still be asked for its
// faults.
Session::~Session() { EXPECT_EQ(server.faults(), std::vector<std::string>()); }

void Session::login() {
    NetService* net = NetService::getInstance();
    net->unRegist(MAIN_SERVICE);
    NetService::reset();
    const loopback::GameServer::Options at = serverOptions();
    // A failed ASSERT leaves only this method. The constructor and the test go on, with the
    // failure recorded.
    ASSERT_TRUE(net->regist(LOGIN_SERVICE, at.address, at.loginPort));
    ASSERT_TRUE(net->versionCheck());
    LoginService* login = LoginService::getInstance();
    // The list of zones is given by hand; its only code, 1, is the one that getGameServer asks for
    // below.
    login->setServerStd(R"({"zones": [{"code": "1", "status": "1", "name": "桃园结义"}]})");
    enter([login] { login->getGameServer(1); });
}

void Session::reload() {
    enter([] { LoginService::getInstance()->LoadRoleBase(); });
}

void Session::enter(const std::function<void()>& askForRole) {
    // The reset below would lose the session number. It is put back because reload() goes on with
    // the same connection.
    const std::uint32_t session = DataService::getInstance()->getSessionID();
    DataService::reset();
    LoginService::reset();
    GameService::reset();
    DataService::getInstance()->setSessionID(session);
    DataService::getInstance()->initGeneralInfoList();
    // Without this, the notice of an earlier load would end the wait below at once, before the new
    // role is there.
    stage.posts.clear();
    askForRole();
    ASSERT_TRUE(stage.waitUntil([this] { return stage.wasPosted(news::kLordsLoaded); }));

    LoginService* login = LoginService::getInstance();
    // This is so for a new account. The creation's reply has to be parsed before load(), which
    // needs the role.
    if (login->isNeedCreateGameRole()) {
        ASSERT_TRUE(
            login->revCreateGameRole(ask([login](auto& done) { login->createGameRole("赵子龙", 1, 4, done); })));
    }
    login->load();
    // load() only sends its requests; after this the replies are in the store and tests may read
    // it.
    settle();
}

// The content of this reply doesn't matter. Once it has come, those to all earlier requests have
// come as well.
void Session::settle() {
    // Replies come in the order of their requests.
    ask([](auto& done) { game()->getXilianFreeTime(done); });
}

FullMessage Session::ask(const std::function<void(const ReplyCallback&)>& send) {
    // Shared with the callback, so that a reply arriving after the wait was given up still finds a
    // place to be written to.
    const auto heard = std::make_shared<std::optional<FullMessage>>();
    send([heard](engine::Node*, const FullMessage& reply) { *heard = reply; });
    EXPECT_TRUE(stage.waitUntil([&] { return heard->has_value(); })) << "no reply";
    // After a timeout the caller gets an empty message, and the test has already failed.
    return heard->value_or(FullMessage{});
}

// A plus before a small number prints it as digits and not as a character. The first word of a
// line matters: the books() of WanderTest picks lines by "role", "prop", "estate" and "buff", and
// drops those that end in " x 0".
std::string Session::belongings() {
    std::ostringstream out;
    out << "role: level " << role()->level << ", exp " << role()->exp << ", silver " << role()->sliver << ", gold "
        << role()->gold << ", prestige " << role()->prestige << ", activity " << role()->activity << ", stamina "
        << role()->mobility << ", orders " << role()->military << ", guide " << role()->guide_step << ", estate slots "
        << +role()->estate_limit << ", free bags " << +role()->free_jinnang_count << ", reel "
        << role()->turntable_count << ", gift days " << role()->seven_day << " " << +role()->seven_day_flag
        << ", tavern's general " << role()->tavern_grade << ", chests";
    for (int chest = 0; chest < 3; ++chest) out << " " << DataService::getInstance()->isRewardIsReceived(0, chest);
    out << "\n";
    for (const auto* general : game()->getGeneralsList()) {
        out << "general " << general->generalCode << (general->sortValue > 0 ? "" : " (not owned)") << ": level "
            << general->level << ", exp " << general->exp << ", grade " << +general->hierarchy << ", points "
            << general->freePoints << " " << general->powerPoints << " " << general->healthPoints << " "
            << general->agilityPoints << ", skills " << general->assistSkillCode << " " << general->refineSkillCode
            << " " << general->promoteLevel << "\n";
    }
    for (const auto* prop : game()->getPropList()) out << "prop " << prop->code << " x " << prop->count << "\n";
    for (const auto* buff : game()->getBuffList()) out << "buff " << buff->code << " x " << +buff->count << "\n";
    for (const auto* stage : game()->getBarrialList()) out << "stage " << stage->code << " " << +stage->stars << "\n";
    const std::pair<const char*, const GameRoleModule::Cells*> formations[] = {
        {"attack", &role()->attack_code},    {"attack tian", &role()->attack_tian},
        {"attack di", &role()->attack_di},   {"defence", &role()->defence_code},
        {"defence di", &role()->defence_di}, {"defence tian", &role()->defence_tian}};
    // The cells stay in their order within the line, so the same generals in other places make
    // another text.
    for (const auto& [name, cells] : formations) {
        out << name;
        for (const int cell : *cells) out << " " << cell;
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
        out << "mail " << mail->id << " " << mail->title << " " << mail->content << " of " << mail->time << ": "
            << mail->attachments.size() << " items, read " << +mail->readFlag << ", taken " << +mail->takenFlag << "\n";
    }
    for (const auto* mail : game()->getFriendEmails()) {
        out << "letter " << mail->id << " from " << mail->senderName << ": " << mail->title << " " << mail->content
            << ", read " << +mail->readFlag << "\n";
    }
    for (const auto* mail : game()->getCombatEmails()) {
        out << "report " << mail->id << " of " << mail->rivalName << ": " << mail->silver << ", kind "
            << +mail->reportType << ", battle " << mail->battleRecordId << "\n";
    }
    for (const auto& [id, record] : game()->getBuyRecord())
        out << "bought today " << id << " x " << record.count << "\n";
    const VIPInfoModule& vip = *game()->getVipInfo();
    out << "VIP " << vip.vipLevel << ": recharged " << vip.rechargeGold << ", claims " << vip.weekGiftState
        << vip.monthCardCanClaim << vip.firstRechargeCanClaim << ", month cards " << vip.monthCardTimes << " for "
        << vip.monthCardDays << " days, gifts";
    // The states follow each other without spaces: 1, 0 and 2 end the line with "gifts102".
    for (const auto& gift : vip.levelGifts) out << +gift.state;
    out << "\n";

    // Sorting makes two texts equal whenever the store holds the same things, in whatever order
    // the lists have them.
    std::vector<std::string> lines;
    std::istringstream all(out.str());
    for (std::string line; std::getline(all, line);) lines.push_back(line + "\n");
    std::sort(lines.begin(), lines.end());
    return std::accumulate(lines.begin(), lines.end(), std::string());
}

void checkRequests(Session& session, const std::vector<RequestCase>& cases) {
    MemWR id;
    // The client's own writer gives the id its width and byte order. It is read once, so all cases
    // must be sent by the same role.
    id.writeType(game()->getGameRoleID());
    const std::vector<std::uint8_t> roleId(id.getMemData(), id.getMemData() + id.getWriteLength());
    for (const RequestCase& row : cases) {
        SCOPED_TRACE(row.command);
        // Drops what earlier cases sent, so that exactly one frame of this command may be found.
        session.server.forget();
        session.ask(row.send);
        const auto frames = session.server.frames(row.command);
        ASSERT_EQ(frames.size(), 1u);
        std::vector<std::uint8_t> expected = row.roleFirst ? roleId : std::vector<std::uint8_t>();
        // "01 ROLE 02" becomes 01, the id, 02. Without ROLE, own is npos and substr takes the
        // whole body. Each side of ROLE must hold whole bytes, and only the first ROLE is
        // replaced.
        const auto own = row.body.find("ROLE");
        for (const auto byte : bytes(row.body.substr(0, own))) expected.push_back(byte);
        if (own != std::string::npos) {
            expected.insert(expected.end(), roleId.begin(), roleId.end());
            for (const auto byte : bytes(row.body.substr(own + 4))) expected.push_back(byte);
        }
        EXPECT_EQ(frames[0].body, expected);
    }
}
