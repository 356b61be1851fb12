/*
 * Keeps a single reconnect dialog for the whole program behind a weak reference. `showLayer` gives
 * back the one on the running scene, moves one over from another scene, or builds it; `closeLyaer`
 * takes it away. The scene owns the dialog, so `shown_` turns empty by itself when that scene
 * goes.
 */
#include "uiCommon/modelwindow/ReConnectLayer.h"

#include "base/ZOrder.h"
#include "engine/core/Director.h"
#include "engine/node/Sprite.h"
#include "game/GameService.h"

engine::WeakRef<ReConnectLayer> ReConnectLayer::shown_;

bool ReConnectLayer::init() {
    if (!UIMessgaeLayer::init()) return false;
    setDetail("禀告主公，我军粮草已断，请重试...");
    setQuerenText("重 连");
    return true;
}

ReConnectLayer* ReConnectLayer::showLayer() {
    engine::Scene* scene = engine::Director::instance().scene();
    // A strong reference, because `detach` below may drop the scene's hold before the new scene
    // takes over.
    engine::Ref<ReConnectLayer> dialog = shown_.get();
    if (!scene || (dialog && dialog->parent() == scene)) return dialog;

    if (dialog) {
        dialog->detach();  // from a scene that another one covers
    } else {
        dialog = built(&ReConnectLayer::init);
        shown_ = dialog;
    }
    if (GameService::getInstance()->getGameRole()->role_id == -1) {
        // Nothing but the login screen can lie behind it.
        const auto background = engine::Sprite::create("v1_login_bg.png");
        background->setPosition(background->size().width / 2, background->size().height / 2);
        scene->addChild(background, 0);
    }
    scene->addChild(dialog, kOverlayZ);
    return dialog;
}

void ReConnectLayer::closeLyaer() {
    if (ReConnectLayer* dialog = shown_.get()) {
        // Cleared before the removal, so nothing that runs during it can find the leaving dialog.
        shown_ = nullptr;
        dialog->remove();
    }
}

// Replaces the base handler entirely: a handler bound to the OK button isn't called, and the flags
// for closing and logging out play no part.
void ReConnectLayer::clickOKBtn(engine::Widget*, engine::TouchCode code) {
    if (code != engine::TouchCode::Ended) return;
    closeLyaer();
    endGame();
}
