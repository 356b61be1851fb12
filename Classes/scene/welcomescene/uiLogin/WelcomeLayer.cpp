#include "uiLogin/WelcomeLayer.h"

#include "base/StartupService.h"
#include "uiCommon/modelwindow/ReConnectLayer.h"

engine::Ref<engine::Scene> WelcomeLayer::scene() {
    auto scene = engine::Scene::create();
    scene->addChild(engine::make<WelcomeLayer>());
    return scene;
}

void WelcomeLayer::onEntered() {
    if (StartupService::getInstance()->start()) return;
    if (auto* box = ReConnectLayer::showLayer()) {
        box->setDetail("网络出现异常,与服务器断开连接,请稍候重试.");
    }
}
