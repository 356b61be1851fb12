/*
 * Ties the touch listeners of three base classes to their time on screen. Each `onEnter` makes a
 * new listener whose callbacks forward to the virtual touch hooks, so subclasses only override
 * those, and each `onExit` drops it again. A subclass that overrides `onEnter` or `onExit` must
 * call the one here, or the touches never arrive or the listener outlasts the visit.
 */
#include "uiCommon/modelwindow/LayerRegTouchEven.h"

#include "engine/input/Input.h"

using engine::Touch;
using engine::Touches;

void LayerRegTouchEven::onEnter() {
    // A finger that was down before would still press what lies below.
    if (swallow_) engine::Input::instance().cancelTouches();
    auto listener = engine::make<engine::TouchListener>();
    listener->swallow = swallow_;
    listener->began = [this](const Touch& touch) { return onTouchBegan(touch); };
    listener->moved = [this](const Touch& touch) { onTouchMoved(touch); };
    listener->ended = [this](const Touch& touch) { onTouchEnded(touch); };
    listener->cancelled = [this](const Touch& touch) { onTouchCancelled(touch); };
    listen(listener);
    Layer::onEnter();
}

void LayerRegTouchEven::onExit() {
    // The callbacks hold a bare `this`, so they must not outlive the node. Dropping them here also
    // keeps a second entry from doubling them.
    dropListeners();
    Layer::onExit();
}

void LayerRegTouchesEven::onEnter() {
    Layer::onEnter();
    auto listener = engine::make<engine::TouchesListener>();
    listener->began = [this](const Touches& touches) { onTouchesBegan(touches); };
    listener->moved = [this](const Touches& touches) { onTouchesMoved(touches); };
    listener->ended = [this](const Touches& touches) { onTouchesEnded(touches); };
    listener->cancelled = [this](const Touches& touches) { onTouchesCancelled(touches); };
    listen(listener);
}

void LayerRegTouchesEven::onExit() {
    dropListeners();
    Layer::onExit();
}

void LayoutRegTouchEven::onEnter() {
    Panel::onEnter();
    auto listener = engine::make<engine::TouchListener>();
    // Binds began, moved and ended but no cancelled callback, unlike the two layers above.
    listener->began = [this](const Touch& touch) { return onTouchBegan(touch); };
    listener->moved = [this](const Touch& touch) { onTouchMoved(touch); };
    listener->ended = [this](const Touch& touch) { onTouchEnded(touch); };
    listen(listener);
}

void LayoutRegTouchEven::onExit() {
    dropListeners();
    Panel::onExit();
}
