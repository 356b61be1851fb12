/*
 * Leads from the chosen zone to a role. The login server names the game server and gives a session
 * id, the connection moves over there, and the session id fetches the roles of the account. News
 * of the loaded roles goes out whether there are some or none; without one, a role is created and
 * its record is put together here. A break on the way to the roles ends in the dialog back to the
 * splash.
 */
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "data/DataService.h"
#include "engine/base/Log.h"
#include "game/GameService.h"
#include "net/NetService.h"
#include "platform/PlatFormDataWatch.h"
#include "uiCommon/modelwindow/ReConnectLayer.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/LoginService.h"

namespace {

constexpr int kGameServer = 1006;
constexpr int kRoleBase = 3001;
constexpr int kCreateRole = 3002;

NetService* net() { return NetService::getInstance(); }

}  // namespace

void LoginService::showLoadFailed() {
    WaitingLayer::closeLyaer();
    // There may be no dialog, and then there is nothing to write on.
    if (auto* dialog = ReConnectLayer::showLayer()) {
        dialog->setDetail("游戏角色基本信息加载失败，请退出游戏重试...");
    }
}

void LoginService::getGameServer(std::int8_t zoneCode) {
    if (zones_.empty()) return;
    MemWR body;
    body.writeType(zoneCode);
    net()->sendMsg(LOGIN_SERVICE, kGameServer, body, {this, &LoginService::recGetGameServer});
}

void LoginService::recGetGameServer(engine::Node*, const FullMessage& reply) {
    std::string host;
    int port = 0;
    // The session id goes straight into the member, since LoadRoleBase and ReloadRoleBase both
    // send it. A reply too short for the three fields ends the attempt.
    if (!reply.reader().readFields(wire::text<16>(host), sessionId_, port)) return showLoadFailed();
    gameServer_ = {host, port};
    DataService::getInstance()->setSessionID(sessionId_);
    if (!net()->regist(MAIN_SERVICE, host, port)) return showLoadFailed();
    // The login connection is given up only after the game server's has been registered, so a
    // failure above leaves it in place.
    net()->unRegist(LOGIN_SERVICE);
    engine::log("game_server_ip_[%s]", host.c_str());
    LoadRoleBase();
}

void LoginService::LoadRoleBase() {
    MemWR body;
    body.writeType(sessionId_);
    net()->sendMsg(MAIN_SERVICE, kRoleBase, body, {this, &LoginService::recLoadRoleBase});
}

bool LoginService::ReloadRoleBase() {
    MemWR body;
    body.writeType(sessionId_);
    // Only the status is used: the roles in the reply aren't added a second time.
    return GlobalFunction::isMsgSuccess(net()->sendMsgAndWait(MAIN_SERVICE, kRoleBase, body).status);
}

void LoginService::recLoadRoleBase(engine::Node*, const FullMessage& reply) {
    net()->removeMainServiceEvent({this, &LoginService::recLoadRoleBase});
    MemWR in = reply.reader();
    std::uint8_t count = 0;
    std::vector<LOAD_ROLE_BASE::DOWN_DATA> roles;
    if (in.readType(&count)) in.readVec(&roles, count);
    // A count of 0 is a valid answer, an account without a role. A count of 2 with no role read is
    // a broken reply.
    if (!reply.hasBody() || (count > 0 && roles.empty())) return showLoadFailed();

    for (const auto& role : roles) DataService::getInstance()->addRoleBase(role);
    if (!roles.empty()) {
        // The first role in the list is the one played, and its id goes into the later requests.
        DataService::getInstance()->setGameRoleID(roles[0].roleId);
        PlatFormDataWatch::login(roles[0].name);
        needCreateRole_ = false;
    }
    engine::notify(news::kLordsLoaded);
}

bool LoginService::createGameRole(const std::string& name, std::int8_t first, std::int8_t second,
                                  const ReplyCallback& callback) {
    // Kept because the reply brings only the id; revCreateGameRole takes name and looks from here.
    // The name is cut to its 16 bytes on the wire.
    newRole_ = {name.substr(0, 16), first, second};
    MemWR body;
    newRole_.write(body);
    GameService::getInstance()->setHandReconnectCommand(kCreateRole);
    net()->sendMsg(MAIN_SERVICE, kCreateRole, body, callback, body.getWriteLength());
    return true;
}

bool LoginService::revCreateGameRole(const FullMessage& reply) {
    std::uint64_t id = 0;
    if (!GlobalFunction::isMsgSuccess(reply.status) || !reply.reader().readFields(id)) {
        GlobalFunction::showMsg("创建角色失败，请检查名字是否合法");
        return false;
    }
    // The server isn't asked for the new role again, so its record is built from the id and from
    // what createGameRole sent.
    LOAD_ROLE_BASE::DOWN_DATA role;
    role.roleId = id;
    role.name = newRole_.name;
    role.sex = newRole_.first;
    role.figure = newRole_.second;
    role.kindC = 0;
    DataService::getInstance()->addRoleBase(role);
    DataService::getInstance()->setGameRoleID(id);
    return true;
}
