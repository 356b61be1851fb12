#pragma once

#include <string>
#include <vector>

namespace vexagamesdk {

using Callback = void (*)(int code, const char* message);
using PayCallback = void (*)(int code, const char* orderId, float amount, int payWayId, const char* payWayName);

/// The distribution channel's SDK, as far as the game calls it. Here it stands for a channel that lets everybody in:
/// what a player would do in its screens succeeds at once.
///
/// Callbacks come on the main thread in a later frame, never inside the call that caused them.
class CVEXAGameSdk {
public:
    static void setLogLevel(int level);
    static void setOrientation(int orientation);
    static void setLoginUISwitch(int value);
    static void setLogoutCallback(Callback callback);
    static void initSDK(bool debugMode, int logLevel, int cpId, int gameId, int serverId, const char* serverName,
                        bool enablePayHistory, bool enableLogout, Callback callback);

    static void login(Callback callback);
    /// The session of the player who is logged in, or "".
    static std::string getSid();
    /// Calls the log-out callback, unless that one is running.
    static void logout();
    /// Offers the player to log out.
    static void enterUserCenter(Callback callback);
    /// Asks the player whether he leaves (-702) or stays (-703). Called while it asks, he stays.
    static void exitSDK(Callback callback);

    static void createFloatButton(Callback callback);
    static void showFloatButton(float x, float y, bool visible);
    static void notifyZone(const char* zoneName, const char* roleId, const char* roleName);
    static void submitExtendData(const char* type, const char* json);
    static void pay(bool allowContinuousPay, float amount, int serverId, const char* roleId, const char* roleName,
                    const char* grade, const char* customInfo, const char* notifyUrl, const char* orderId,
                    PayCallback callback);

    // --- For tests ---

    /// Every call as "name(arguments)".
    static std::vector<std::string> calls;
    /// What the next log-in gives as session id.
    static std::string nextSid;
    /// Codes that the next callbacks carry, by the name of the call.
    static void answerNext(const std::string& call, int code);
};

}  // namespace vexagamesdk
