/*
 * Carries the platform's messages over to the main thread, where they reach the log-in service or
 * go out as notifications. On the main thread onMain does the work before it returns; from another
 * thread it only queues it.
 */
#include "platform/PlatformBridge.h"

#include "base/News.h"
#include "engine/base/Log.h"
#include "engine/core/Director.h"
#include "engine/core/Scheduler.h"
#include "scene/welcomescene/uiLogin/LoginService.h"

namespace {

void onMain(std::function<void()> work) {
    engine::Director& director = engine::Director::instance();
    if (director.isMainThread()) return work();
    director.runOnMain(std::move(work));
}

}  // namespace

void PlatformBridge::login(const std::string&, const std::string& result) {
    engine::log("PlatformBridge::login");
    onMain([result] {
        LoginService* service = LoginService::getInstance();
        // Stored before loginSucc is scheduled, so that the result is there when that runs.
        service->setServerStd(result);
        engine::Scheduler::instance().every(service, &LoginService::loginSucc, 1);
    });
}

void PlatformBridge::switchAccount() {
    onMain([] { engine::notify(news::kLogOut); });
}

void PlatformBridge::notifyReConnect() {
    onMain([] { engine::notify(news::kNetChange); });
}
