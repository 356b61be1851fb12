/*
 * Plays the splash as a chain of steps in which each one starts the next. On entry it prepares the
 * search paths if there are none yet, then showlogon starts the connection. If that works, the
 * banner and the logo follow, each only if its file exists, and the update window comes last. A
 * failed start ends the chain with a dialog.
 */
#include "uiLogin/WelcomeLayer.h"

#include "base/StartupService.h"
#include "engine/action/Actions.h"
#include "engine/base/Log.h"
#include "engine/core/Director.h"
#include "engine/io/Files.h"
#include "engine/node/Sprite.h"
#include "uiCommon/modelwindow/ReConnectLayer.h"
#include "uiLogin/UpdateEngine.h"

using engine::winSize;

namespace {
constexpr const char* kBanner = "banner.png";
constexpr const char* kLogo = "logo.jpg";
bool exists(const char* file) { return engine::Files::instance().exists(file); }
}  // namespace

engine::Ref<engine::Scene> WelcomeLayer::scene() {
    auto scene = engine::Scene::create();
    scene->addChild(create());
    return scene;
}

engine::Ref<WelcomeLayer> WelcomeLayer::create() { return engine::make<WelcomeLayer>(); }

void WelcomeLayer::onEntered() {
    StartupService* startup = StartupService::getInstance();
    // Search paths that are already set mark a return to this screen, so the picture and the delay
    // are skipped.
    if (!startup->searchPaths().empty()) return showlogon();  // after a log-out the old session ends at once
    // The version check holds the program for a second or longer: a player who starts it sees a picture first.
    startup->setSearchPath();
    showBackground();
    // Put off rather than called here, so that the background can be drawn before the connection
    // holds the program.
    once(this, &WelcomeLayer::showlogon);
}

void WelcomeLayer::showBackground() {
    const auto background = engine::Sprite::create("v1_login_bg.png");
    background->setPosition(background->size().width / 2, background->size().height / 2);
    addChild(background);
}

void WelcomeLayer::showlogon() {
    if (!StartupService::getInstance()->start()) {
        if (auto* dialog = ReConnectLayer::showLayer()) {
            dialog->setDetail("网络出现异常,与服务器断开连接,请稍候重试.");
        }
        return;
    }
    // Covers the background, so the banner and the logo appear on plain white.
    addChild(engine::ColorLayer::create({255, 255, 255, 255}, winSize()));
    if (exists(kBanner)) {
        createAction(&WelcomeLayer::doAffterShowBaner, kBanner, 3);
    } else if (exists(kLogo)) {
        createAction(&WelcomeLayer::doAffterShowLogo, kLogo, 2);
    } else {
        showLoginLayer();
    }
}

void WelcomeLayer::createAction(Callback callback, const std::string& file, float seconds) {
    engine::log("====createAction===fileName=%s", file.c_str());
    // Leaving here means no callback and so an end to the chain. That is why the callers test the
    // file first and choose the next step themselves.
    if (!exists(file.c_str())) return;
    const auto picture = engine::Sprite::create(file);
    addChild(picture);
    picture->setPosition(winSize().width / 2, winSize().height / 2);
    namespace act = engine::act;
    // One second at full strength, then the fade: 4 seconds for the banner and 3 for the logo, 7
    // with both. The fade stops at 50, so the picture is still there until the callback removes
    // it.
    picture->run(act::sequence({act::delay(1), act::fadeTo(seconds, 50), act::callWithNode({this, callback})}));
}

void WelcomeLayer::doAffterShowBaner(engine::Node* picture) {
    picture->remove();
    if (exists(kLogo)) {
        createAction(&WelcomeLayer::doAffterShowLogo, kLogo, 2);
    } else {
        showLoginLayer();
    }
}

void WelcomeLayer::doAffterShowLogo(engine::Node* picture) {
    picture->remove();
    showLoginLayer();
}

void WelcomeLayer::showLoginLayer() {
    // Added after the white layer, and so drawn over it.
    showBackground();
    const auto update = UpdateEngine::create();
    if (!update) return;
    update->setAnchor({0.5f, 0});
    // The window goes into the running scene, beside this layer and not inside it.
    engine::Director::instance().scene()->addChild(update);
}
