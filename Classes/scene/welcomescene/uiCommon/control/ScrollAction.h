#pragma once

#include <vector>

#include "engine/action/Actions.h"
#include "engine/node/Node.h"
#include "game/NotBuilt.h"

enum ScrollAEventType {
    SCROLLA_EVENT_MOVING = 0,    // every frame
    SCROLLA_EVENT_ITEM_OUT = 1,  // the first item has left the area and goes behind the last
    SCROLLA_EVENT_LOOP_END = 2,  // all items have done so once more
    SCROLLA_EVENT_STOPPED = 3,   // before the items snap to their slots
};
enum ScrollDir { SCROLL_DIR_UP = 0, SCROLL_DIR_DOWN = 1, SCROLL_DIR_LEFT = 2, SCROLL_DIR_RIGHT = 3 };

/// Moves a row of items through an area in an endless loop; run it inside `act::forever`. Stand-in: nothing moves.
class ScrollAction : public engine::Action {
public:
    /// `speed` is the way in `seconds`; the area is in the coordinates of the node it runs on.
    static engine::Ref<ScrollAction> create(float /*seconds*/, engine::Vec2 /*speed*/, engine::Rect /*area*/) {
        return engine::make<ScrollAction>();
    }
    /// The area is the node's box.
    static engine::Ref<ScrollAction> create(float seconds, engine::Vec2 speed, engine::Node* /*node*/) {
        return create(seconds, speed, engine::Rect{});
    }

    void addItem(engine::Node*) { notBuilt("ScrollAction::addItem"); }
    /// Told with the first item; one listener, the last.
    void addScrollEventListener(const engine::Callback<engine::Node*, ScrollAEventType>&) {
        notBuilt("ScrollAction::addScrollEventListener");
    }
    void setSpeed(float /*speed*/, float /*seconds*/) {}
    void setSpeedOffset(float /*speed*/, float /*seconds*/) {}
    void pauseScrollAction() {}
    void resumeScrollAction() {}
    /// Slows down by `step` seconds an item and stops after `count` items at the earliest.
    void requireStopScroll(float /*step*/, int /*count*/) { notBuilt("ScrollAction::requireStopScroll"); }
    void endScrollAction() {}
    bool eraseItem(int) { return false; }
    bool eraseItem(engine::Node*) { return false; }
    bool popItem() { return false; }
    engine::Node* getItem(int) const { return nullptr; }
    std::vector<engine::Node*> getItem() const { return {}; }
    engine::Node* getPreItem() const { return nullptr; }
    engine::Node* getModel() const { return nullptr; }
    int getScrollDir() const { return SCROLL_DIR_DOWN; }
    int getLoopNum() const { return 0; }
    bool isPaused() const { return false; }
    engine::Rect getVisibleArea() const { return {}; }
    engine::Vec2 getMoveOffset() const { return {}; }
    engine::Vec2 getPreMoveOffset() const { return {}; }

    engine::Ref<engine::Action> copy() const override { return engine::make<ScrollAction>(); }

protected:
    float step(float) override { return kGoesOn; }
};
