#pragma once

#include <string>

/// How the channel's SDK is set up, and who is logged in there.
struct VEXASdk {
    static int s_cpid;  // of the developer and of the game, as the channel assigned them
    static int s_gameid;
    static inline int s_loglevel = 1;
    static inline int s_orientation = 1;
    static inline bool s_enablePayHistory = true;
    static inline bool s_enableLogout = true;
    static inline int s_serverid = 0;
    static inline std::string s_servername = "正式环境参数";
    static inline bool s_debugMode = false;
    static inline int s_loginUISwitch = 0;
    static std::string notify_url;  // hears of every payment

    static inline bool s_inited = false;
    static inline int s_initRetryTimes = 0;
    static inline bool s_logined = false;
    static inline std::string s_sid;
    static inline bool s_isVEXAVip = false;

    /// Takes ids and addresses from the settings, then sets up and starts the SDK. Once, before the game.
    static void start();
    static void initSdk();
};

/// What the channel's SDK calls back, always on the main thread.
struct VEXASdkCallback {
    static void init_callback(int code, const char* message);
    static void login_callback(int code, const char* message);
    static void logout_callback(int code, const char* message);
    static void floatMenu_callback(int code, const char* message);
    static void pay_callback(int code, const char* orderId, float orderAmount, int payWayId, const char* payWayName);
    static void userCenter_callback(int code, const char* message);
    static void uPointCharge_callback(int code, const char* message);
    static void enterUI_callback(int code, const char* message);
    static void exit_callback(int code, const char* message);
    static void isVEXAVip_callback(int code, bool isVip);
    static void getVEXAVipInfo_callback(int code, const char* json);
    /// Checks a game account for the SDK's log-in screen. None is configured: always refused.
    static int gameUserLogin_callback(const char* userName, const char* password, char* sidOut);
};
