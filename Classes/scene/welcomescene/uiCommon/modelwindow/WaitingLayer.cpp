/*
 * Puts up and takes down three full-screen overlays, one per static slot. The public calls pick a
 * slot, an init function and a z-order, and the private show and close do the work. The scene owns
 * an overlay and the slot refers to it weakly, so an overlay that dies with its scene frees its
 * slot.
 */
#include "uiCommon/modelwindow/WaitingLayer.h"

#include "base/GlobalFunction.h"
#include "base/ZOrder.h"
#include "engine/action/Actions.h"
#include "engine/core/Director.h"
#include "engine/node/Sprite.h"
#include "uiCommon/modelwindow/Screen.h"

using engine::Director;
using engine::WeakRef;
using engine::winSize;

WeakRef<WaitingLayer> WaitingLayer::busy_;
WeakRef<WaitingLayer> WaitingLayer::connect_;
WeakRef<WaitingLayer> WaitingLayer::runner_;
bool WaitingLayer::m_isShowing = false;
bool WaitingLayer::m_isClosing = false;

bool WaitingLayer::init() {
    setSwallTouch(true);
    const auto spinner = engine::Sprite::create("v1_loading.png");
    spinner->setPosition(winSize().width / 2, winSize().height / 2);
    // One full turn per second, without end.
    spinner->run(engine::act::forever(engine::act::rotateBy(1, 360)));
    addChild(spinner);
    return true;
}

bool WaitingLayer::initguanyu() {
    setSwallTouch(true);
    const auto black = engine::ColorLayer::create({0, 0, 0, 255});
    const auto runner = GlobalFunction::CreateGuanyuRun();
    runner->setAnchor({0.5f, 0.5f});
    runner->setPosition(winSize().width / 2, winSize().height / 2);
    runner->setScale(0.6f);
    black->addChild(runner);
    addChild(black);
    return true;
}

void WaitingLayer::show(WeakRef<WaitingLayer>& slot, bool (WaitingLayer::*init)(), engine::Scene* scene, int z) {
    if (!scene) scene = Director::instance().scene();
    // An overlay already in the slot stays where it is, even if the caller names another scene or
    // z-order.
    if (slot || !scene) return;
    const auto overlay = built(init);
    slot = overlay;
    scene->addChild(overlay, z);
}

void WaitingLayer::close(WeakRef<WaitingLayer>& slot) {
    if (WaitingLayer* overlay = slot.get()) {
        // Emptied before the removal, so a nested call for the same slot finds nothing left to
        // close.
        slot = nullptr;
        overlay->remove();
    }
}

void WaitingLayer::showLayer(engine::Scene* scene) {
    if (m_isShowing) return;
    m_isShowing = true;
    show(busy_, &WaitingLayer::init, scene, kOverlayZ);
    m_isShowing = false;
}

void WaitingLayer::closeLyaer() {
    // CloseConncetLayer uses the same flag, so neither of the two does anything when called from
    // inside the other.
    if (m_isClosing) return;
    m_isClosing = true;
    close(busy_);
    m_isClosing = false;
}

void WaitingLayer::ShowConnectLayer() { show(connect_, &WaitingLayer::init, nullptr, kTopZ); }

void WaitingLayer::CloseConncetLayer() {
    if (!Director::instance().isMainThread()) {
        // Queues itself for the main thread and returns at once; the overlay may still be there
        // when the caller goes on.
        Director::instance().runOnMain(&WaitingLayer::CloseConncetLayer);
        return;
    }
    if (m_isClosing) return;
    m_isClosing = true;
    close(connect_);
    m_isClosing = false;
}

void WaitingLayer::ShowGuanyuLayer() { show(runner_, &WaitingLayer::initguanyu, nullptr, kTopZ); }

void WaitingLayer::CloseGuanyuLayer() { close(runner_); }
