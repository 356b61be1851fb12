#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Notifications.h"
#include "engine/core/Scheduler.h"
#include "game/NotBuilt.h"
#include "net/Message.h"

namespace DEVICE_LOGIN {

/// A zone of the game, 18 bytes.
struct DOWN_DATA {
    std::int8_t code = 0;
    std::int8_t status = 0;  // 1 running smoothly, 2 busy, 3 closed for maintenance
    std::string name;        // 16 bytes

    void write(MemWR& out) const { out.writeFields(code, status, wire::text<16>(name)); }
    bool read(MemWR& in) { return in.readFields(code, status, wire::text<16>(name)); }
};

/// 97 bytes.
struct UP_DATA {
    std::string deviceId;  // 64 bytes
    std::int8_t clientType = 98;
    std::string passwordDigest;  // 32 bytes

    void write(MemWR& out) const {
        out.writeFields(wire::text<64>(deviceId), clientType, wire::text<32>(passwordDigest));
    }
};

}  // namespace DEVICE_LOGIN

namespace DEVICE_REGIST {
/// 65 bytes. The reply is a password of 16 bytes.
struct UP_DATA {
    std::string deviceId;  // 64 bytes
    std::int8_t clientType = 98;

    void write(MemWR& out) const { out.writeFields(wire::text<64>(deviceId), clientType); }
};
}  // namespace DEVICE_REGIST

namespace PLAT_FORM_SPACE {
/// 46 bytes.
struct LoginParam {
    std::string session;  // at the channel

    void write(MemWR& out) const { out.writeFields(wire::text<46>(session)); }
};
}  // namespace PLAT_FORM_SPACE

namespace GAME_ROLE_CREATE {
/// 18 bytes. The reply starts with the new role's id.
struct UP_DATA {
    std::string name;        // 16 bytes
    std::int8_t first = 0;   // 1 soldier, 2 merchant
    std::int8_t second = 0;  // 4 with the soldier, 1 with the merchant

    void write(MemWR& out) const { out.writeFields(wire::text<16>(name), first, second); }
};
}  // namespace GAME_ROLE_CREATE

/// The way from the splash into the game: account, zone, role, and everything the data store needs before the home
/// screen opens. Stand-in: loads nothing.
class LoginService : public engine::Object {
public:
    static LoginService* getInstance() {
        static const engine::Ref<LoginService> instance = engine::make<LoginService>();
        return instance;
    }
    /// Before each login. Zones, token and addresses stay.
    static void reset() { engine::log("LoginService::reset"); }

    // --- Account and zones ---

    /// What the channel's login gave, as JSON: zones, last zone, token.
    void setServerStd(const std::string& /*json*/) { notBuilt("LoginService::setServerStd"); }
    /// The status of the reply.
    int LoginWithPlatForm(const PLAT_FORM_SPACE::LoginParam&) { return 998; }
    /// A timer of a second, started with the login result: tells the login screen.
    void loginSucc(float) {
        engine::Scheduler::instance().stop(this, &LoginService::loginSucc);
        engine::notify("LoginWithPlatForm");
    }
    /// The login with the account of this device.
    bool init() { return false; }
    const std::vector<DEVICE_LOGIN::DOWN_DATA>& getZoneList() const { return zones_; }
    /// -1 when there is none.
    int getLastZoneCode() const { return lastZone_; }
    void setLastZoneCode(int code) { lastZone_ = code; }
    std::string getLastZoneStr() const { return std::to_string(lastZone_) + "区-"; }
    void getGamaeIpInfo(IP_INFO&) const {}
    void getPushIpInfo(IP_INFO&) const {}

    // --- Game server and role ---

    /// Asks for the server of that zone and connects to it.
    void getGameServer(std::int8_t /*zoneCode*/) { notBuilt("LoginService::getGameServer"); }
    void LoadRoleBase() { notBuilt("LoginService::LoadRoleBase"); }
    /// The same after a reconnect, waiting for the reply.
    bool ReloadRoleBase() { return false; }
    bool isNeedCreateGameRole() const { return true; }
    bool createGameRole(const std::string& /*name*/, std::int8_t /*first*/, std::int8_t /*second*/,
                        const ReplyCallback& callback) {
        notBuilt("LoginService::createGameRole", callback);
        return true;
    }
    bool revCreateGameRole(const FullMessage&) { return false; }

    // --- What the data store needs ---

    /// Sends all sixteen loads; "LoginProgress" tells of each reply, 1 or -1.
    bool load() {
        notBuilt("LoginService::load");
        return true;
    }
    /// The role's record, unless it is on its way already.
    void LoadGameRole() { notBuilt("LoginService::LoadGameRole"); }
    /// Dungeon progress.
    void LoadBarria() { notBuilt("LoginService::LoadBarria"); }
    /// The seven gift days.
    void LoadESevenDayPro() { notBuilt("LoginService::LoadESevenDayPro"); }
    /// The tavern's general and its time.
    void LoadGrogWuJiangAndTime() { notBuilt("LoginService::LoadGrogWuJiangAndTime"); }

private:
    std::vector<DEVICE_LOGIN::DOWN_DATA> zones_;
    int lastZone_ = 0;
};
