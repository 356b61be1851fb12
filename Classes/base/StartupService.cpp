/*
 * Takes the client from a first or an earlier session to a version check with the login server.
 * start clears the old state, sets the search paths, prepares the generals and the requests, and
 * only then registers the login service; if that fails, the registration is taken back and the
 * result is false.
 */
#include "base/StartupService.h"

#include <algorithm>

#include "base/AudioService.h"
#include "base/GameSettings.h"
#include "base/News.h"
#include "data/CGameSchedule.h"
#include "data/DataService.h"
#include "engine/core/Director.h"
#include "engine/io/Files.h"
#include "game/GameService.h"
#include "net/NetService.h"
#include "net/work/RequestWorks.h"
#include "uiLogin/LoginService.h"

namespace {
constexpr int kLoginPort = 9001;
engine::Ref<StartupService> instance;
}  // namespace

const char* cmesss = "";

StartupService* StartupService::getInstance() {
    if (!instance) {
        instance = engine::make<StartupService>();
        // Drops the reference at the director's shutdown instead of leaving it to static
        // destruction, whose order across source files isn't fixed.
        engine::Director::instance().atShutdown([] { instance = nullptr; });
    }
    return instance;
}

StartupService::StartupService() {
    engine::Notifications::instance().observe(this, &StartupService::NotifyPlayBTNPress, news::kPlayPressed);
}

bool StartupService::start() {
    reset();
    setSearchPath();
    DataService::getInstance()->initGeneralInfoList();
    initMsgParse();
    // Fetched anew because reset() may just have reset NetService.
    netService_ = NetService::getInstance();
    if (netService_->regist(LOGIN_SERVICE, GameSettings::get().login_server, kLoginPort)) {
        return netService_->versionCheck();
    }
    netService_->unRegist(LOGIN_SERVICE);
    return false;
}

void StartupService::reset() {
    // Before the first start this object has registered nothing that would need taking down.
    if (netService_) {
        netService_->unRegist(LOGIN_SERVICE);
        netService_->unRegist(MAIN_SERVICE);
        NetService::reset();
    }
    // The services further down take over what the ones above have made anew.
    CGameSchedule::reset();
    DataService::reset();
    LoginService::reset();
    GameService::reset();
}

void StartupService::setSearchPath() {
    const std::string writable = engine::Files::instance().writablePath();
    searchPaths_.push_back(writable + "/res/");
    searchPaths_.push_back(writable + "/res/1136/");
    setSubPath();
}

void StartupService::setSubPath(const std::string&, bool) {
    strtool::split(cmesss, searchPaths_, ",");
    engine::Files::instance().setSearchPaths(searchPaths_);
}

void StartupService::initMsgParse() { registRequestWorks(); }

void StartupService::NotifyPlayBTNPress() {
    AudioService::sharePlayMusic()->playEffectByType("button_press.mp3", false);
}

int strtool::split(const std::string& text, std::vector<std::string>& pieces, const std::string& separator) {
    // With "," as separator, "a,,b" gives "a" from 0, nothing at 2 and "b" from 3. For an empty
    // text, or one of separators only, start is npos and the loop is skipped.
    for (std::size_t start = text.find_first_not_of(separator); start < text.size();) {
        // An empty separator would be found at start itself and never let it advance, so the whole
        // text becomes one piece instead.
        const std::size_t found = separator.empty() ? std::string::npos : text.find(separator, start);
        const std::size_t end = std::min(found, text.size());
        if (end > start) pieces.push_back(text.substr(start, end - start));
        start = end + separator.size();
    }
    return 0;
}
