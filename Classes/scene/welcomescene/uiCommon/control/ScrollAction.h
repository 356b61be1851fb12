#pragma once

#include <vector>

#include "engine/action/Actions.h"
#include "engine/action/Forever.h"
#include "engine/node/Node.h"

enum ScrollAEventType {
    SCROLLA_EVENT_MOVING = 0,    // every frame
    SCROLLA_EVENT_ITEM_OUT = 1,  // the first item has left the area and goes behind the last
    SCROLLA_EVENT_LOOP_END = 2,  // all items have done so once more
    SCROLLA_EVENT_STOPPED = 3,   // before the items snap to their slots
};
enum ScrollDir { SCROLL_DIR_UP = 0, SCROLL_DIR_DOWN = 1, SCROLL_DIR_LEFT = 2, SCROLL_DIR_RIGHT = 3 };

/// The move of one item; it knows how far its last step went.
class MyMoveBy : public engine::MoveBy {
public:
    using MoveBy::MoveBy;
    engine::Vec2 getPreMoveOffset() const { return preMoveOffset_; }
    void setDeltaPosition(engine::Vec2 delta) { offset_ = delta; }
    engine::Vec2 getDeltaPosition() const { return offset_; }
    engine::Vec2 getStartPosition() const { return start_; }
    /// A new move starts a frame or two late. Until then this one takes its item along, so that both keep step.
    void tow(engine::Node* follower) { follower_ = follower; }
    engine::Ref<engine::Action> copy() const override { return engine::make<MyMoveBy>(duration_, offset_); }

protected:
    void update(float share) override;

private:
    engine::Vec2 preMoveOffset_;
    engine::WeakRef<engine::Node> follower_;
};

/// Marks the scroller's own moves among an item's actions.
class MyRepeatAction : public engine::Forever {
public:
    using Forever::Forever;
    static engine::Ref<MyRepeatAction> create(const engine::Ref<engine::Action>& action) {
        return action ? engine::make<MyRepeatAction>(action) : nullptr;
    }
};

/// Moves a row of equally large items through an area in an endless loop, like a reel; run it inside `act::forever`.
/// It ends with the actions of the node it runs on.
class ScrollAction : public engine::Action {
public:
    /// `speed` is the way in `seconds`; the area is in the coordinates of the node it runs on.
    static engine::Ref<ScrollAction> create(float seconds, engine::Vec2 speed, engine::Rect area);
    /// The area is the node's box.
    static engine::Ref<ScrollAction> create(float seconds, engine::Vec2 speed, engine::Node* node);

    /// Behind the last one. Not while paused.
    void addItem(engine::Node* item);
    /// Told with the first item; one listener, the last.
    void addScrollEventListener(const engine::Callback<engine::Node*, ScrollAEventType>& listener) {
        listener_ = listener;
    }
    /// Along the axis of the way given at first; 0 seconds leave the time as it is.
    void setSpeed(float speed, float seconds);
    /// Adds to both.
    void setSpeedOffset(float speed, float seconds);
    void pauseScrollAction();
    void resumeScrollAction();
    /// Slows down by `step` seconds an item (1 at most) and stops after `count` items at the earliest, once the first
    /// one is in the middle of the area. Only rows stop by themselves, not columns.
    void requireStopScroll(float step, int count);
    /// Stops at once; the second item then stands at the origin, the others beside it.
    void endScrollAction();

    /// Takes an item out of the loop; it stays where it hangs. Called for the first one from event 1, this item isn't
    /// moved behind the last.
    bool eraseItem(int index);
    bool eraseItem(engine::Node* item);
    bool popItem();
    /// Null outside the row.
    engine::Node* getItem(int index) const;
    std::vector<engine::Node*> getItem() const { return {items_.begin(), items_.end()}; }
    /// The last one, or null.
    engine::Node* getPreItem() const { return items_.empty() ? nullptr : items_.back().get(); }
    /// Every item is as large as this one.
    engine::Node* getModel() const { return model_; }
    engine::Size getRealSize(const engine::Node* item) const;
    int getScrollDir() const { return scrollDir_; }
    int getLoopNum() const { return loopNum_; }
    bool isPaused() const { return paused_; }
    engine::Rect getVisibleArea() const { return visibleArea_; }
    engine::Vec2 getMoveOffset() const { return moveOffset_; }
    /// How far the items went in the last frame.
    engine::Vec2 getPreMoveOffset() const { return preMoveOffset_; }

    float duration() const override { return duration_; }
    void setDuration(float seconds) override { duration_ = seconds; }
    /// These share the items, and take neither the listener nor the place in the scene along.
    engine::Ref<engine::Action> copy() const override;
    engine::Ref<engine::Action> reverse() const override;

protected:
    void start() override;
    float step(float) override;

private:
    bool isVertical() const { return scrollDir_ == SCROLL_DIR_UP || scrollDir_ == SCROLL_DIR_DOWN; }
    float axisSpeed() const { return isVertical() ? moveOffset_.y : moveOffset_.x; }
    /// A step of that length along the direction.
    engine::Vec2 forward(engine::Size length) const;
    float moveSeconds() const;
    void runMove(engine::Node* item);
    void placeBehindLast(engine::Node* item, engine::Vec2 ahead);
    bool hasLeft(const engine::Node* item);
    void slowDown();
    void send(ScrollAEventType event);

    engine::Vec2 moveOffset_;
    engine::Rect visibleArea_;
    float duration_ = 0;
    engine::Vec2 preMoveOffset_;
    engine::Vec2 savedMoveOffset_;
    float savedDuration_ = 0;
    engine::Ref<engine::Node> model_;
    std::vector<engine::Ref<engine::Node>> items_;  // the first one leaves first
    ScrollDir scrollDir_ = SCROLL_DIR_DOWN;
    int backCount_ = 0;  // items that left in this loop
    int loopNum_ = 0;
    bool stopping_ = false;
    float reduceStep_ = 1;
    int stopBackCount_ = 0;  // items that left since the stop was asked for
    int needBackCount_ = 0;
    bool skipNextBack_ = false;
    bool paused_ = false;
    engine::Ref<engine::Node> nodeRender_;  // holds the items
    engine::Callback<engine::Node*, ScrollAEventType> listener_;
};
