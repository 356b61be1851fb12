/*
 * Runs a loop of version checks that ends in the login screen. Each check posts the setting
 * "version", and the code in the reply decides: log in, send the player to the browser for a new
 * client, or offer a package. An accepted package is fetched by the asset manager, which reports
 * back through onProgress, onSuccess and onError. Success stores the new version and checks again,
 * so several packages can follow one another; a failure leads to a question whose OK wipes the
 * download folder and starts over.
 */
#include "uiLogin/UpdateEngine.h"

#include <algorithm>
#include <cstdio>

#include "base/GlobalFunction.h"
#include "base/JsonMember.h"
#include "base/StartupService.h"
#include "base/ZOrder.h"
#include "data/ConfigUtils.h"
#include "engine/app/Application.h"
#include "engine/core/Director.h"
#include "engine/io/Files.h"
#include "engine/io/Http.h"
#include "engine/render/Texture.h"
#include "engine/ui/Layout.h"
#include "platform/Shell.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/LoginLayer.h"

using engine::Files;
using engine::Text;
using engine::TouchCode;
using engine::Widget;

namespace {

// Retries after the first request, so four empty replies in a row are needed before the check
// gives up.
constexpr int kMaxRetries = 3;

std::string setting(const char* name) { return ConfigUtils::shareInstance()->getValue(name); }

// Whole kilobytes, rounded down: 1536 of 2048000 bytes reads 1kb/2000kb.
std::string progressText(std::int64_t downloaded, std::int64_t total) {
    return "正在下载文件(" + std::to_string(downloaded / 1024) + "kb/" + std::to_string(total / 1024) + "kb)";
}

/// A version comes from a file on the web; it ends where a word does.
std::string firstWord(const std::string& text) {
    // Cuts at a space, tab or line end, so "1.2\r\n" becomes "1.2". The unsigned type matters: as
    // negative values, bytes above 127 would count as an end too.
    const auto end = std::find_if(text.begin(), text.end(), [](unsigned char c) { return c <= ' ' || c == 127; });
    return {text.begin(), end};
}

}  // namespace

engine::Ref<UpdateEngine> UpdateEngine::create() { return built(&UpdateEngine::init); }

bool UpdateEngine::init() {
    WaitingLayer::showLayer();
    return myCheckUpdate();
}

bool UpdateEngine::myCheckUpdate() {
    const std::string server = ConfigUtils::shareInstance()->updateServer() + "/game_manager/s/";
    const std::string query = "V=" + firstWord(setting("version")) + "&P=" + setting("publisher") + "&O=2";
    versionAddress_ = server + "v.a?" + query;
    engine::Http::instance().post(server + "u.a", query, {this, &UpdateEngine::getClientRequest});
    engine::Http::instance().setConnectTimeout(5);
    return true;
}

void UpdateEngine::getClientRequest(const std::string& response) {
    // The waiting layer stays up during the retries. Once they are used up, the empty reply goes
    // on below, has no code and leads to the login.
    if (response.empty() && retries_ < kMaxRetries) {
        ++retries_;
        myCheckUpdate();
        return;
    }
    WaitingLayer::closeLyaer();
    const auto answer = parseJson(response);
    const auto code = jsonText(answer, "C");
    if (!code) return createLogin();

    packageAddress_ = jsonText(answer, "P").value_or("");
    if (*code == "000") {
        createLogin();
    } else if (*code == "001") {
        ask("发现新版本，是否下载？", {this, &UpdateEngine::updataVersion});
    } else if (*code == "002") {
        const rapidjson::Value* size = jsonMember(answer, "S");
        // A size that is absent or not an integer is shown as 0kb; the package is still offered.
        offerPackage(size && size->IsInt64() ? size->GetInt64() : 0);
        std::printf("%s\n%s\n", code->c_str(), packageAddress_.c_str());
    }
}

void UpdateEngine::ask(const std::string& question, const Widget::TouchHandler& onOk) {
    // Holds its own copies of the question and the handler, since it may run long after this call
    // has returned.
    askAgain_ = [=, this] { ask(question, onOk); };
    const auto answered = [this, onOk](Widget* sender, TouchCode code) {
        // Cleared before onOk runs: if onOk leads to another question, that one sets askAgain_
        // anew and must not lose it.
        if (code == TouchCode::Ended) askAgain_ = nullptr;
        onOk(sender, code);
    };
    GlobalFunction::createUML(question, kMessageZ, {this, answered});
}

bool UpdateEngine::onTouchBegan(const engine::Touch& touch) {
    // The function is moved out before it is called. ask() assigns askAgain_ again, which would
    // otherwise destroy the captured question and handler while they are in use.
    if (askAgain_) std::exchange(askAgain_, nullptr)();
    return UIModelLayer::onTouchBegan(touch);
}

void UpdateEngine::offerPackage(std::int64_t bytes) {
    if (downloadFolder_.empty()) initDownloadDir();
    // The layout has to be there before the text "update" can be set. It stays hidden until the
    // player agrees to the download.
    if (!layoutRoot()) loadJson();
    find<Text>("update")->setText(progressText(0, bytes));
    ask("发现新资源，需要更新" + std::to_string(bytes / 1024) + "kb", {this, &UpdateEngine::upgrade});
}

void UpdateEngine::loadJson() {
    if (!loadLayout("LoginBar.csb")) return;
    layoutRoot()->setAnchor({0.5f, 0});
    layoutRoot()->setPosition(engine::winSize().width / 2, 0);
    layoutRoot()->setVisible(false);
    retries_ = 0;
}

void UpdateEngine::createLogin() {
    const auto login = LoginLayer::create();
    if (!login) return;
    login->setAnchor({0, 0});
    login->setPosition(0, 0);
    engine::Director::instance().scene()->addChild(login);
}

void UpdateEngine::updataVersion(Widget* sender, TouchCode code) {
    if (!GlobalFunction::isTouchEnded(sender, code, 1.2f, 1)) return;
    shell::openBrowser(packageAddress_);
    engine::Application::quit();
}

// --- The package ---

void UpdateEngine::upgrade(Widget* sender, TouchCode code) {
    if (!GlobalFunction::isTouchEnded(sender, code, 1.2f, 1)) return;
    if (layoutRoot()) layoutRoot()->setVisible(true);
    getAssetManager()->update();
}

// Made on first use with the addresses of that moment. Setting assets_ to null is therefore what
// lets the next package, with its new address, get a manager of its own.
engine::AssetManager* UpdateEngine::getAssetManager() {
    if (!assets_) {
        assets_ = engine::AssetManager::create(packageAddress_, versionAddress_, downloadFolder_);
        assets_->setDelegate(this);
        assets_->setConnectionTimeout(3);
    }
    return assets_;
}

void UpdateEngine::initDownloadDir() {
    downloadFolder_ = Files::instance().writablePath() + "res";
    Files::instance().makeFolder(downloadFolder_);
}

void UpdateEngine::onProgress(int percent, int downloaded, int total) {
    if (percent < 0) return;
    find<Text>("update")->setText(progressText(downloaded, total));
    find<engine::LoadingBar>("LoadingBar")->setPercent(static_cast<float>(percent));
}

void UpdateEngine::onError(int code) {
    if (code == kNoNewVersion) {
        // The setting lags behind what is installed when it was lost, or the program was killed between the two.
        const std::string asked = setting("version");
        takeInstalledVersion();
        // If the setting was right already, another check would bring the same answer, so the
        // login opens. If it said 1.0 and 1.1 is installed, the check is repeated with 1.1.
        if (setting("version") == asked) return createLogin();
        myCheckUpdate();
        return;
    }
    const char* text = code == kNetwork ? "网络信号差，更新请求失败" : code == kCreateFile ? "文件创建失败" : "";
    ask(text, {this, &UpdateEngine::reset});
}

void UpdateEngine::reset(Widget*, TouchCode code) {
    if (code != TouchCode::Ended) return;
    // The first package comes next, from another address. Both records of the version go before the files: who is
    // killed in between must not pass for one who has them.
    getAssetManager()->deleteVersion();
    ConfigUtils::shareInstance()->resetValue("version");
    Files::instance().removeTree(downloadFolder_);
    assets_ = nullptr;
    // The folder went with its contents, so it is made again before the next download needs it.
    initDownloadDir();
    myCheckUpdate();
}

void UpdateEngine::takeInstalledVersion() {
    // Must come before assets_ is dropped, as the version is read from the manager.
    ConfigUtils::shareInstance()->setValue("version", firstWord(getAssetManager()->version()));
    if (layoutRoot()) layoutRoot()->setVisible(false);
    assets_ = nullptr;
}

void UpdateEngine::onSuccess() {
    // In front, so that a downloaded file is found before one of the same name in another search
    // path.
    Files::instance().addSearchPathInFront(downloadFolder_);
    find<Text>("update")->setText("正在解压请稍后...");
    takeInstalledVersion();
    // What is shown from now on comes from the new files.
    engine::dropLayoutCache();
    engine::TextureCache::instance().removeAll();
    // Comes after takeInstalledVersion, since the request sends the version stored there.
    myCheckUpdate();
    StartupService::getInstance()->setSubPath(downloadFolder_, true);
}
