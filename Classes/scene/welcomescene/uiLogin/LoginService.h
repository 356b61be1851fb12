#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Object.h"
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
/// screen opens.
///
/// The channel's login ends in the notification `news::kChannelLogin`, the game server's in `news::kLordsLoaded`; then
/// either a role has to be created or `load` fetches the player's data.
class LoginService : public engine::Object {
public:
    static LoginService* getInstance();
    /// Before each login. Zones, token and addresses stay.
    static void reset();

    // --- Account and zones ---

    /// What the channel's login gave, as JSON: zones, last zone, token.
    void setServerStd(const std::string& json);
    /// Logs in with the channel's session and gives the status of the reply. Blocks until it is there.
    int LoginWithPlatForm(const PLAT_FORM_SPACE::LoginParam& param);
    /// A timer of a second, started with the login result: tells the login screen.
    void loginSucc(float);

    /// The login with the account of this device, which is registered when it has none. Blocks.
    bool init();
    bool isNeedDeviceRegist();
    bool deviceRegist();
    int deviceLogin();
    void getPlayerAccountInfo() {
        accountName_.clear();
        password_.clear();
    }

    const std::vector<DEVICE_LOGIN::DOWN_DATA>& getZoneList() const { return zones_; }
    /// Null for a code that isn't in the list.
    const DEVICE_LOGIN::DOWN_DATA* getZone(int code) const;
    /// -1 when there is none.
    int getLastZoneCode() const { return lastZone_; }
    void setLastZoneCode(int code) { lastZone_ = code; }
    std::string getLastZoneStr() const { return std::to_string(lastZone_) + "区-"; }
    void getGamaeIpInfo(IP_INFO& out) const { out = gameServer_; }
    void getPushIpInfo(IP_INFO& out) const { out = pushServer_; }
    const std::string& token() const { return token_; }

    void setRetStr(const std::string& text) { result_ = text; }
    void CallBackReword(engine::Node*, const FullMessage&) {}

    // --- Game server and role ---

    /// Asks for the server of that zone and connects to it. Nothing happens while no zones are known.
    void getGameServer(std::int8_t zoneCode);
    void LoadRoleBase();
    /// The same after a reconnect, waiting for the reply.
    bool ReloadRoleBase();
    bool isNeedCreateGameRole() const { return needCreateRole_; }
    bool createGameRole(const std::string& name, std::int8_t first, std::int8_t second, const ReplyCallback& callback);
    /// True when there is a new role. Says so to the player when there isn't.
    bool revCreateGameRole(const FullMessage& reply);

    // --- What the data store needs ---

    /// Sends all sixteen loads; `news::kLoadingStep` tells of nine of the replies, 1 or -1.
    bool load();
    /// The role's record, unless it is on its way already.
    void LoadGameRole();
    /// Dungeon progress.
    void LoadBarria();
    /// Today's purchases.
    void LoadBuyRecord();
    /// The seven gift days.
    void LoadESevenDayPro();
    /// The tavern's general and its time.
    void LoadGrogWuJiangAndTime();
    bool LoadHireGeneralsPlayers() { return false; }
    /// The dialog that leads back to the splash, in place of the busy overlay.
    static void showLoadFailed();

private:
    friend engine::Ref<LoginService> engine::make<LoginService>();
    LoginService();

    using Handler = void (LoginService::*)(engine::Node*, const FullMessage&);

    void readZones(const FullMessage& reply);
    void recGetGameServer(engine::Node*, const FullMessage& reply);
    void recLoadRoleBase(engine::Node*, const FullMessage& reply);

    /// Sends a request whose body is the role's id.
    void ask(int command, const ReplyCallback& callback);
    void ask(int command, Handler handler) { ask(command, ReplyCallback(this, handler)); }
    void LoadStore();

    // The replies of `load`, in its order.
    void revLoadGameRole(engine::Node*, const FullMessage& reply);
    void recLoadGenerals(engine::Node*, const FullMessage& reply);
    void revLoadBuff(engine::Node*, const FullMessage& reply);
    void revLoadProp(engine::Node*, const FullMessage& reply);
    void revLoadEstate(engine::Node*, const FullMessage& reply);
    void revLoadBarria(engine::Node*, const FullMessage& reply);
    void revLoadStore(engine::Node*, const FullMessage& reply);
    void revSevenDayCallBack(engine::Node*, const FullMessage& reply);
    void revGrogCallBack(engine::Node*, const FullMessage& reply);
    void revLoadBuyRecord(engine::Node*, const FullMessage& reply);
    void revLoadFrends(engine::Node*, const FullMessage& reply);
    void revLoadEmailList(engine::Node*, const FullMessage& reply);
    void revActiviInfo(engine::Node*, const FullMessage& reply);
    void reQueryReFriInfo(engine::Node*, const FullMessage& reply);
    void revLoadEmbattleInfo(engine::Node*, const FullMessage& reply);

    std::string accountName_;
    std::string password_;  // of the device's account, as is the id
    std::string deviceId_;
    std::string result_;
    std::vector<DEVICE_LOGIN::DOWN_DATA> zones_;
    std::uint32_t sessionId_ = 0;
    IP_INFO gameServer_{"", 9002};
    IP_INFO pushServer_{"", 9003};
    bool needCreateRole_ = true;
    int lastZone_ = 0;
    std::string token_;         // of the platform, at most 32 bytes
    bool roleLoading_ = false;  // its record is on its way
    bool roleLoaded_ = false;   // once, since this login began
    GAME_ROLE_CREATE::UP_DATA newRole_;
};
