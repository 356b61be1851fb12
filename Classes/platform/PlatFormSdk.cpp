/*
 * Fits the VEXA SDK to the channel interface and builds the shared PlatFormSdk around it. Calls go
 * straight to CVEXAGameSdk, while the outcomes of log-in and payment come back through
 * VEXASdkCallback. `VEXASdk::start` has to run first, since it sets up the SDK and fills
 * `notify_url`.
 */
#include "platform/PlatFormSdk.h"

#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include "engine/app/Application.h"
#include "platform/GameSdk.h"
#include "platform/VEXASdk.h"

using vexagamesdk::CVEXAGameSdk;

namespace {

class PlatFormSdk_VEXA : public SDKInterface {
public:
    void init() override {}  // done before the game started
    void login() override {
        CVEXAGameSdk::login(&VEXASdkCallback::login_callback);
        setLogingState(true);
    }
    void logout() override {
        CVEXAGameSdk::logout();
        setLogingState(false);
    }
    void showCenter() override { CVEXAGameSdk::enterUserCenter(&VEXASdkCallback::userCenter_callback); }
    // A constant that doesn't follow `loggingIn_`.
    int loginState() override { return 1; }
    void closeLogin() override {
        // Silent unless a log-in was started: `login` sets the flag, and `logout` or an outside
        // call of `setLogingState` clears it.
        if (loggingIn_) engine::Window::instance().showMessage("", "请退出重新启动游戏...");
    }
    void setLogingState(bool loggingIn) override { loggingIn_ = loggingIn; }

    void exchangeGoods(int price, std::uint64_t orderId, const std::string&, std::uint64_t roleId, int zoneCode,
                       const std::string& roleName, int roleLevel) override {
        const std::string order = std::to_string(orderId);
        const std::string role = std::to_string(roleId);
        // Zone 3, role 42 and order 7 give "zone=3#userid=42#orderid=7". The product name isn't
        // passed on.
        const std::string custom = "zone=" + std::to_string(zoneCode) + "#userid=" + role + "#orderid=" + order;
        CVEXAGameSdk::pay(true, static_cast<float>(price), 0, role.c_str(), roleName.c_str(),
                          std::to_string(roleLevel).c_str(), custom.c_str(), VEXASdk::notify_url.c_str(), order.c_str(),
                          &VEXASdkCallback::pay_callback);
    }

    void notifyZone(const std::string& zoneName, std::uint64_t roleId, const std::string& roleName) override {
        CVEXAGameSdk::notifyZone(zoneName.c_str(), std::to_string(roleId).c_str(), roleName.c_str());
    }

    void submitLoginGameRoleData(std::uint64_t roleId, const std::string& roleName, int roleLevel, int zoneCode,
                                 const std::string& zoneName) override {
        rapidjson::StringBuffer json;
        rapidjson::Writer<rapidjson::StringBuffer> writer(json);
        // The writer copies the text into `json`, so temporaries may be passed. Through `c_str()`
        // it ends at the first zero byte.
        const auto add = [&](const char* name, const std::string& value) {
            writer.Key(name);
            writer.String(value.c_str());
        };
        writer.StartObject();
        add("roleId", std::to_string(roleId));
        add("roleName", roleName);
        add("roleLevel", std::to_string(roleLevel));
        // The zone goes out as a number, unlike the role id and level, so `add` doesn't fit.
        writer.Key("zoneId");
        writer.Int(zoneCode);
        add("zoneName", std::to_string(zoneCode) + "区 " + zoneName);
        writer.EndObject();
        CVEXAGameSdk::submitExtendData("loginGameRole", json.GetString());
    }

private:
    bool loggingIn_ = false;
};

}  // namespace

PlatFormSdk* PlatFormSdk::getInstance() {
    // Built once, on the first call; its constructor runs the channel's empty `init`.
    static PlatFormSdk sdk(std::make_unique<PlatFormSdk_VEXA>());
    return &sdk;
}
