#pragma once

#include <string>

#include "base/MemWR.h"
#include "engine/base/Log.h"
#include "engine/core/Notifications.h"
#include "engine/core/Scheduler.h"

namespace PLAT_FORM_SPACE {
/// The channel's session, for the login server.
struct LoginParam {
    std::string session;  // up to 45 bytes
    void write(MemWR& out) const { out.writeFields(wire::text<46>(session)); }
};
}  // namespace PLAT_FORM_SPACE

/// Accounts and zones. Stand-in: knows no zones and logs nobody in.
class LoginService : public engine::Object {
public:
    static LoginService* getInstance() {
        static const engine::Ref<LoginService> service = engine::make<LoginService>();
        return service;
    }
    static void reset() { engine::log("LoginService::reset"); }

    void setServerStd(const std::string&) { engine::log("LoginService::setServerStd"); }
    /// Asks for the dungeon progress again.
    void LoadBarria() { engine::log("LoginService::LoadBarria"); }
    int getLastZoneCode() const { return 0; }
    int LoginWithPlatForm(const PLAT_FORM_SPACE::LoginParam&) { return 998; }
    void loginSucc(float) {
        engine::Scheduler::instance().stop(this, &LoginService::loginSucc);
        engine::notify("LoginWithPlatForm");
    }
};
