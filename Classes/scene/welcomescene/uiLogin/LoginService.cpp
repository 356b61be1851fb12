/*
 * Signs the player in over the login connection, with a channel's session or with the account of
 * this device, and waits for each reply. The one instance carries id, password, zones and token
 * from call to call. For the device account the stored id and password are loaded first,
 * registration supplies a missing password, and the login then proves it with a digest. Zones come
 * as JSON or in a binary reply, and a new list replaces the old one.
 */
#include "uiLogin/LoginService.h"

#include <openssl/evp.h>

#include <cstdlib>

#include "base/GameSettings.h"
#include "base/GlobalFunction.h"
#include "base/JsonMember.h"
#include "base/News.h"
#include "engine/base/Log.h"
#include "engine/core/Director.h"
#include "engine/core/Scheduler.h"
#include "net/NetService.h"
#include "platform/PlatFormDataWatch.h"

using engine::log;

namespace {

constexpr const char* kDeviceKey = "com.qqddrr.rrhh.device";
constexpr const char* kPasswordKey = "com.qqddrr.wwkk.password";

constexpr int kDeviceRegist = 1002;
constexpr int kDeviceLogin = 1004;
constexpr int kPlatformLogin = 1010;

// Statuses of a reply, not commands: this 1004 has nothing to do with the command kDeviceLogin.
constexpr int kUnknownAccount = 1003;
constexpr int kWrongPassword = 1004;

engine::Ref<LoginService> instance;

/// A number written as text; zone codes and states have 8 bits and wrap.
std::int8_t decimal(const rapidjson::Value& object, const char* name) {
    // Missing text counts as 0, and so does text without leading digits.
    return static_cast<std::int8_t>(std::strtol(jsonText(object, name).value_or("").c_str(), nullptr, 10));
}

/// In lower-case hexadecimal letters.
std::string md5(const std::string& text) {
    std::uint8_t digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    EVP_Digest(text.data(), text.size(), digest, &length, EVP_md5(), nullptr);
    std::string letters;
    for (unsigned i = 0; i < length; ++i) {
        // The high half comes first, so the byte 0xAF gives "af". The 16 bytes of an MD5 digest
        // become the 32 letters that UP_DATA sends.
        for (const int half : {digest[i] >> 4, digest[i] & 15}) letters += "0123456789abcdef"[half];
    }
    return letters;
}

/// On the login connection, waiting for the reply.
template <class Record>
FullMessage request(int command, const Record& record) {
    MemWR body;
    record.write(body);
    return NetService::getInstance()->sendMsgAndWait(LOGIN_SERVICE, command, body, body.getWriteLength());
}

}  // namespace

LoginService* LoginService::getInstance() {
    if (!instance) {
        instance = engine::make<LoginService>();
        engine::Director::instance().atShutdown([] { instance = nullptr; });
    }
    return instance;
}

LoginService::LoginService() { PlatFormDataWatch::onStart(GameSettings::get().analytics_key, "Quelvaris"); }

// Being static, it needs no instance and creates none: a fresh one starts with the same values.
// needCreateRole_ then stays true until recLoadRoleBase finds a role.
void LoginService::reset() {
    if (!instance) return;
    instance->roleLoading_ = instance->roleLoaded_ = false;
    instance->needCreateRole_ = true;
}

// The first match wins if a code occurs twice. The pointer leads into zones_, so it is void once
// setServerStd or readZones has replaced the list.
const DEVICE_LOGIN::DOWN_DATA* LoginService::getZone(int code) const {
    for (const auto& zone : zones_) {
        if (zone.code == code) return &zone;
    }
    return nullptr;
}

void LoginService::setServerStd(const std::string& json) {
    log("setServerStd: %zu bytes", json.size());
    const auto result = parseJson(json);
    // Without zones the earlier list, last zone and token stay as they were.
    if (!jsonMember(result, "zones")) return;

    zones_.clear();
    for (const auto& element : jsonList(result, "zones")) {
        if (!element.IsObject()) continue;
        const std::string name = jsonText(element, "name").value_or("").substr(0, 16);
        zones_.push_back({decimal(element, "code"), decimal(element, "status"), name});
        log("zone name=%s", name.c_str());
    }
    const auto history = jsonList(result, "history");
    lastZone_ = history.Empty() ? -1 : decimal(history[0], "code");
    token_ = jsonText(result, "token").value_or("").substr(0, 32);
}

void LoginService::readZones(const FullMessage& reply) {
    MemWR in = reply.reader();
    zones_.clear();
    lastZone_ = -1;
    const bool whole = in.readList<std::uint8_t>(zones_);
    for (const auto& zone : zones_) log("DEVICE_LOGIN[%d][%d][%s]", zone.code, zone.status, zone.name.c_str());
    std::int8_t last;
    // The flag and the last zone stand behind the list, so they can be read only if the list came
    // whole. Otherwise -1 stays.
    if (whole && in.readType<bool>() && in.readType(&last)) lastZone_ = last;
}

int LoginService::LoginWithPlatForm(const PLAT_FORM_SPACE::LoginParam& param) {
    log("SDK_ANDROID_VEXA ***");
    const FullMessage reply = request(kPlatformLogin, param);
    if (GlobalFunction::isMsgSuccess(reply.status) && reply.hasBody()) readZones(reply);
    log("LoginWithPlatForm end:");
    return reply.status;
}

void LoginService::loginSucc(float) {
    // Stopping the timer first makes this a single notification for each start.
    engine::Scheduler::instance().stop(this, &LoginService::loginSucc);
    engine::notify(news::kChannelLogin);
}

// --- The account of this device ---

bool LoginService::init() {
    if (isNeedDeviceRegist() && !deviceRegist()) return false;
    int status = deviceLogin();
    // Either status means that the stored account is of no use, so the device registers again and
    // tries once more. The second status is final: 1003 and then 1004 gives false.
    if (status == kUnknownAccount || status == kWrongPassword) {
        if (!deviceRegist()) return false;
        status = deviceLogin();
    }
    return GlobalFunction::isMsgSuccess(status);
}

// More than a question: it loads the id and password that deviceRegist and deviceLogin work with,
// so it has to run before them. The password alone decides; an id without one is kept and used for
// the registration.
bool LoginService::isNeedDeviceRegist() {
    deviceId_ = GlobalFunction::getKeyChainValue(kDeviceKey);
    password_ = GlobalFunction::getKeyChainValue(kPasswordKey);
    return password_.empty();
}

bool LoginService::deviceRegist() {
    if (deviceId_.empty()) deviceId_ = GlobalFunction::createUUID();
    const FullMessage reply = request(kDeviceRegist, DEVICE_REGIST::UP_DATA{deviceId_});
    // A device that is registered already is refused, but gets its password back.
    if (!reply.reader().readFields(wire::text<16>(password_))) return GlobalFunction::isMsgSuccess(reply.status);
    // Saved only once a password has been read, so a failed registration leaves the stored pair
    // alone.
    GlobalFunction::saveKeyChainValue(deviceId_, kDeviceKey);
    GlobalFunction::saveKeyChainValue(password_, kPasswordKey);
    return true;
}

int LoginService::deviceLogin() {
    const auto* code = reinterpret_cast<const char*>(NetService::getInstance()->getScode());
    DEVICE_LOGIN::UP_DATA login;
    login.deviceId = deviceId_;
    // The password itself isn't sent, only the digest of four code bytes followed by it. The bytes
    // are taken by count, so a zero among them doesn't cut the text short.
    login.passwordDigest = md5(std::string(code, 4) + password_);
    const FullMessage reply = request(kDeviceLogin, login);
    if (GlobalFunction::isMsgSuccess(reply.status) && reply.hasBody()) readZones(reply);
    return reply.status;
}
