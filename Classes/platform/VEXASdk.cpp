/*
 * Starts the VEXA SDK and handles its callbacks. `start` fills in the settings and begins the
 * initialization, which `init_callback` repeats on failure. `login_callback` stores the session id
 * and hands it to LoginService; `logout_callback` clears it and notifies the game. They share
 * their state through the static members of VEXASdk.
 */
#include "platform/VEXASdk.h"

#include <rapidjson/document.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include "base/GameSettings.h"
#include "base/GlobalFunction.h"
#include "base/JsonMember.h"
#include "base/News.h"
#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/core/Director.h"
#include "engine/core/Scheduler.h"
#include "platform/GameSdk.h"
#include "uiLogin/LoginService.h"

using engine::log;
using vexagamesdk::CVEXAGameSdk;

int VEXASdk::s_cpid = 0;
int VEXASdk::s_gameid = 0;
std::string VEXASdk::notify_url;

// `initSdk` comes last because it reads the ids set here.
void VEXASdk::start() {
    const GameSettings& settings = GameSettings::get();
    s_cpid = settings.developer_id;
    s_gameid = settings.game_id;
    // With `notify_host` empty, the payment notices go to the login server's host.
    const std::string& host = settings.notify_host.empty() ? settings.login_server : settings.notify_host;
    notify_url = "http://" + host + ":9100/recharge_vexa";
    CVEXAGameSdk::nextSid = settings.channel_session;
    CVEXAGameSdk::setLogLevel(s_loglevel);
    CVEXAGameSdk::setOrientation(s_orientation);
    CVEXAGameSdk::setLoginUISwitch(s_loginUISwitch);
    CVEXAGameSdk::setLogoutCallback(&VEXASdkCallback::logout_callback);
    initSdk();
}

void VEXASdk::initSdk() {
    CVEXAGameSdk::initSDK(s_debugMode, s_loglevel, s_cpid, s_gameid, s_serverid, s_servername.c_str(),
                          s_enablePayHistory, s_enableLogout, &VEXASdkCallback::init_callback);
}

void VEXASdkCallback::init_callback(int code, const char* message) {
    log("received init_callback: code=%d, msg=%s", code, message);
    if (code == 0) {
        VEXASdk::s_inited = true;
        log("init succeeded");
        return;
    }
    log("Failed initing VEXA game sdk, code=%d, msg=%s", code, message);
    // Counted from 0, failures 1 to 9 each start another try and the tenth gives up: ten tries in
    // all. Success doesn't reset the counter.
    if (++VEXASdk::s_initRetryTimes >= 10) return;
    log("retry initing sdk...");
    VEXASdk::initSdk();
}

void VEXASdkCallback::login_callback(int code, const char* message) {
    log("received login_callback: code=%d, msg=%s", code, message);
    // Tested before the failure check, or leaving the screen would be logged as a failed log-in.
    if (code == -600) {
        log("login UI exit, back to game UI");
        return;
    }
    const std::string sid = code == 0 ? CVEXAGameSdk::getSid() : "";
    // A sid of 45 characters passes; one of 46 counts as failed even with code 0. Nothing is
    // stored yet, so the earlier state stays.
    if (code != 0 || sid.size() > 45) {
        log("Failed login, code=%d, msg=%s", code, message);
        return;
    }
    VEXASdk::s_logined = true;
    VEXASdk::s_sid = sid;
    log("login succeeded: sid=***");
    if (sid.empty()) {
        // Without a sid there is nothing to hand to LoginService, so the log-in is opened again,
        // by way of the main thread.
        engine::Director::instance().runOnMain([] { CVEXAGameSdk::login(&login_callback); });
        return;
    }
    LoginService* service = LoginService::getInstance();
    // A refusal ends here: `loginSucc` isn't scheduled and no float button is made.
    if (!GlobalFunction::isMsgSuccess(service->LoginWithPlatForm({sid}))) return;
    engine::Scheduler::instance().every(service, &LoginService::loginSucc, 1);
    CVEXAGameSdk::createFloatButton(&floatMenu_callback);
    CVEXAGameSdk::showFloatButton(100, 30, true);
}

void VEXASdkCallback::logout_callback(int code, const char* message) {
    static bool handling = false;
    // The SDK's `logout` or a listener of the notification may lead back here. The flag drops such
    // a nested call, which could otherwise go round without end.
    if (handling) return;
    log("received logout_callback: code=%d, msg=%s", code, message);
    if (code != 0) {
        log("unknown error: code=%d, msg=%s", code, message);
        return;
    }
    handling = true;
    CVEXAGameSdk::logout();
    VEXASdk::s_logined = false;
    VEXASdk::s_sid.clear();
    // Sent after the session is cleared, so that listeners already find the player logged out.
    engine::notify(news::kLogOut);
    handling = false;
}

void VEXASdkCallback::floatMenu_callback(int code, const char* message) {
    log("received floatMenu_callback: code=%d, msg=%s", code, message);
    if (code == -700) {
        log("user opened the SDK UI");
    } else if (code == -701) {
        CVEXAGameSdk::showFloatButton(100, 30, true);
        log("user closed the SDK UI, backed to game UI");
    }
}

void VEXASdkCallback::pay_callback(int code, const char* orderId, float orderAmount, int payWayId,
                                   const char* payWayName) {
    log("received order_callback: code=%d", code);
    // Success is only logged; nothing is credited to the player here.
    if (code != 0) return;
    log("received order_callback order info: code=%d, orderId=%s, orderAmount=%.2f, payWayId=%d, payWayName=%s", code,
        orderId, orderAmount, payWayId, payWayName);
}

void VEXASdkCallback::userCenter_callback(int code, const char* message) {
    log("received userCenter_callback: code=%d, msg=%s", code, message);
    if (code == 0) {
        log("user closed the user center UI, backed to game UI");
    } else {
        log("unknown error: code=%d, msg=%s", code, message);
    }
}

void VEXASdkCallback::uPointCharge_callback(int code, const char* message) {
    log("received uPointCharge_callback: code=%d, msg=%s", code, message);
    if (code == -701) {
        log("user closed the user center UI, backed to game UI");
    } else if (code == -10) {
        log("not inited");
    } else if (code == -11) {
        log("not logined");
    } else {
        log("unknown error: code=%d, msg=%s", code, message);
    }
}

void VEXASdkCallback::enterUI_callback(int code, const char* message) {
    log("received enterUI_callback: code=%d, msg=%s", code, message);
}

void VEXASdkCallback::exit_callback(int code, const char* message) {
    log("received exit_callback: code=%d, msg=%s", code, message);
    if (code == -702) {
        // Code -702 quits. With -703 the log-in opens only if there is no session, so a player who
        // has one just goes on.
        engine::Application::quit();
    } else if (code == -703 && VEXASdk::s_sid.empty()) {
        CVEXAGameSdk::login(&login_callback);
    }
}

void VEXASdkCallback::isVEXAVip_callback(int code, bool isVip) {
    log("received isVEXAVip_callback: code=%d, isVip=%d", code, isVip);
    if (code == 0) {
        // Set only on success, so a failed query keeps the earlier answer.
        VEXASdk::s_isVEXAVip = isVip;
    } else {
        log("isVEXAVip failed, code=%d", code);
    }
}

void VEXASdkCallback::getVEXAVipInfo_callback(int code, const char* json) {
    log("received getVEXAVipInfo_callback: code=%d, json=%s", code, json);
    if (code != 0) {
        log("getVEXAVipInfo failed, code=%d", code);
        return;
    }
    const auto info = parseJson(json);
    if (!info.IsObject()) return;
    rapidjson::StringBuffer compact;
    rapidjson::Writer<rapidjson::StringBuffer> writer(compact);
    rapidjson::StringStream again(json);  // a walk through `info` would take stack for each level
    // The reader feeds each token straight to the writer, which gives the JSON without white space
    // and builds no second tree.
    rapidjson::Reader().Parse<rapidjson::kParseIterativeFlag>(again, writer);
    log("%s", compact.GetString());
    const auto number = [](const rapidjson::Value& from, const char* name) {
        // 0 stands for a missing member, a non-integer or a number beyond 32 bits. The object test
        // comes first because `HasMember` needs an object, and an entry of the privilege list may
        // be something else.
        return from.IsObject() && from.HasMember(name) && from[name].IsInt() ? from[name].GetInt() : 0;
    };
    const auto text = [&](const char* name) {
        // The pointer leads into `info` and holds only as long as that lives.
        return info.HasMember(name) && info[name].IsString() ? info[name].GetString() : "";
    };
    log("status=%d, grade=%d, validFrom=%s, validTo=%s", number(info, "status"), number(info, "grade"),
        text("validFrom"), text("validTo"));
    if (!info.HasMember("privilegeList") || !info["privilegeList"].IsArray()) return;
    int index = 0;
    for (const auto& privilege : info["privilegeList"].GetArray()) {
        // An entry that isn't an object still takes an index and logs 0 for both numbers.
        log("privilege %d: enjoy=%d, pId=%d", index++, number(privilege, "enjoy"), number(privilege, "pId"));
    }
}

// Answers -201 to each call and leaves its arguments untouched.
int VEXASdkCallback::gameUserLogin_callback(const char*, const char*, char*) { return -201; }
