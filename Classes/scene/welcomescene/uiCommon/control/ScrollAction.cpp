/*
 * Runs a row of nodes past a visible area without end. Each item has its own long repeating move;
 * the action itself watches the front one and, once that has left the area, puts it behind the
 * last and rotates the list, so list order is row order. Listeners are called in the middle of a
 * step and may take items out, which is why the list is checked again after events. Add items
 * before the action starts: the first one creates the node that `start` hangs into the target.
 */
#include "uiCommon/control/ScrollAction.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/core/Director.h"

using engine::Node;
using engine::Rect;
using engine::Ref;
using engine::Size;
using engine::Vec2;

namespace {

constexpr int kRepeatTag = 0;
constexpr float kSlowest = 5;  // seconds that a move may take at most

/// How far one move of an item goes before it starts anew, which jolts it. Farther than a screen-wide item ever gets.
constexpr float kWay = 3 * std::max(engine::Director::kWindow.width, engine::Director::kWindow.height);

ScrollDir directionOf(Vec2 speed) {
    // Any sideways speed decides alone, so (-3, 5) goes left; no speed at all counts as down.
    if (speed.x == 0) return speed.y > 0 ? SCROLL_DIR_UP : SCROLL_DIR_DOWN;
    return speed.x < 0 ? SCROLL_DIR_LEFT : SCROLL_DIR_RIGHT;
}

MyMoveBy* moveOf(const Node* item) {
    // Null when the item has no such move running, so callers also use it to tell moving items
    // from stopped ones.
    const auto* repeat = dynamic_cast<MyRepeatAction*>(item->action(kRepeatTag));
    return repeat ? dynamic_cast<MyMoveBy*>(repeat->inner()) : nullptr;
}

}  // namespace

// --- Move -----------------------------------------------------------------------------------------------------------

void MyMoveBy::update(float share) {
    const Vec2 before = target()->position();
    MoveBy::update(share);
    // What this frame really moved: it is passed to towed items, and `hasLeft` uses it to foresee
    // the next frame.
    preMoveOffset_ = target()->position() - before;
    // Carries a new item along until its own move has a target, so that it doesn't fall behind the
    // row. Items added together form a chain, and the same offset goes down it.
    for (Node* item = follower_.get(); item;) {
        const MyMoveBy* move = moveOf(item);
        if (!move || move->target()) break;  // it has been stopped, or moves by itself
        item->setPosition(item->position() + preMoveOffset_);
        item = move->follower_.get();
    }
}

// --- Set-up ---------------------------------------------------------------------------------------------------------

Ref<ScrollAction> ScrollAction::create(float seconds, Vec2 speed, Rect area) {
    auto scroller = engine::make<ScrollAction>();
    scroller->duration_ = seconds;
    scroller->moveOffset_ = speed;
    scroller->visibleArea_ = area;
    scroller->scrollDir_ = directionOf(speed);
    return scroller;
}

Ref<ScrollAction> ScrollAction::create(float seconds, Vec2 speed, Node* node) {
    return create(seconds, speed,
                  Rect{node->position().x, node->position().y, node->size().width, node->size().height});
}

Ref<engine::Action> ScrollAction::copy() const {
    auto copy = create(duration_, moveOffset_, visibleArea_);
    copy->items_ = items_;
    return copy;
}

Ref<engine::Action> ScrollAction::reverse() const {
    auto back = create(duration_, -moveOffset_, visibleArea_);
    back->items_ = items_;
    return back;
}

void ScrollAction::start() {
    if (!nodeRender_) return engine::log("ScrollAction-Warning: nodeRender_ is nil! would you forget addItem() ?");
    if (nodeRender_->parent()) return;
    nodeRender_->setSize(target()->size());
    target()->addChild(nodeRender_);
}

// --- Moving ---------------------------------------------------------------------------------------------------------

Vec2 ScrollAction::forward(Size length) const {
    // Gives the length along the row's axis, signed by direction: {100, 40} is {-100, 0} to the
    // left.
    switch (scrollDir_) {
        case SCROLL_DIR_UP:
            return {0, length.height};
        case SCROLL_DIR_DOWN:
            return {0, -length.height};
        case SCROLL_DIR_LEFT:
            return {-length.width, 0};
        case SCROLL_DIR_RIGHT:
            return {length.width, 0};
    }
    return {};
}

// `duration_` is the time for `axisSpeed()` points: at 100 points in 2 seconds, a way of 3000
// would take 60. The speed must not be 0, which both callers rule out first.
float ScrollAction::moveSeconds() const { return duration_ * kWay / std::abs(axisSpeed()); }

void ScrollAction::runMove(Node* item) {
    if (!engine::expect(axisSpeed() != 0, "ScrollAction::runMove", "you konw~")) return;
    item->run(MyRepeatAction::create(engine::make<MyMoveBy>(moveSeconds(), forward({kWay, kWay}))), kRepeatTag);
}

void ScrollAction::setSpeed(float speed, float seconds) {
    // Only the pace changes: `scrollDir_` stays and `moveSeconds` drops the sign, so -50 runs the
    // same way as 50. Seconds of 0 or less keep the earlier duration.
    moveOffset_ = isVertical() ? Vec2{0, speed} : Vec2{speed, 0};
    if (seconds > 0) duration_ = seconds;
    for (const auto& item : items_) {
        if (speed == 0) {
            item->stopAllActions();
        } else if (MyMoveBy* move = moveOf(item)) {
            // Going on with the same move, no item loses a frame against the others.
            move->setDuration(moveSeconds());
        } else {
            // Speed 0 took the move away, so the item needs a new one; this is how
            // `resumeScrollAction` gets the row going again.
            runMove(item);
        }
    }
}

// Both values are added: 50 points in 2 seconds with (10, 1) become 60 in 3, so 20 a second
// instead of 25.
void ScrollAction::setSpeedOffset(float speed, float seconds) { setSpeed(axisSpeed() + speed, duration_ + seconds); }

void ScrollAction::pauseScrollAction() {
    // A second pause would save the speed 0 of the first over the real one.
    if (paused_) return;
    savedMoveOffset_ = moveOffset_;
    savedDuration_ = duration_;
    paused_ = true;
    preMoveOffset_ = {};
    setSpeed(0, 1);
}

void ScrollAction::resumeScrollAction() {
    if (!paused_) return;
    setSpeed(isVertical() ? savedMoveOffset_.y : savedMoveOffset_.x, savedDuration_);
    paused_ = false;
}

float ScrollAction::step(float) {
    if (items_.empty()) return kGoesOn;
    send(SCROLLA_EVENT_MOVING);
    if (items_.empty()) return kGoesOn;
    // Held here so that the item outlives its removal by a listener.
    const Ref<Node> first = items_.front();
    if (stopping_ && static_cast<int>(visibleArea_.width / 2) == static_cast<int>(first->position().x) &&
        stopBackCount_ >= needBackCount_) {
        endScrollAction();
    }
    if (!hasLeft(first)) return kGoesOn;

    send(SCROLLA_EVENT_ITEM_OUT);
    ++backCount_;
    // If the listener popped the item or changed the front, there is nothing to send back.
    // `std::exchange` uses the flag up, so it skips one return.
    if (!std::exchange(skipNextBack_, false) && !items_.empty() && items_.front() == first) {
        // Placing comes before rotating, because the place is measured from the back of the list:
        // A B C becomes B C A.
        placeBehindLast(first, preMoveOffset_);
        std::rotate(items_.begin(), items_.begin() + 1, items_.end());
    }
    // A loop is as many departures as there are items now, popped ones included.
    if (backCount_ >= static_cast<int>(items_.size())) {
        backCount_ = 0;
        ++loopNum_;
        send(SCROLLA_EVENT_LOOP_END);
    }
    if (stopping_) {
        ++stopBackCount_;
        slowDown();
    }
    return kGoesOn;
}

bool ScrollAction::hasLeft(const Node* item) {
    if (!engine::expect(model_, "ScrollAction::hasLeft", "model_ is nil!")) return false;
    // Judged by where the item will be if the next frame moves it as far as the last: at x -98,
    // 100 wide and moving by -3, it will end at -1, outside an area that starts at 0. The size is
    // that of `model_`, so items should be equally large.
    Vec2 next = item->position();
    if (const MyMoveBy* move = moveOf(item)) {
        // Kept for `step` too, which adds it when it places the item behind the last.
        preMoveOffset_ = move->getPreMoveOffset();
        next += preMoveOffset_;
    }
    return !Rect{next.x, next.y, model_->size().width, model_->size().height}.intersects(visibleArea_);
}

void ScrollAction::slowDown() {
    for (const auto& item : items_) {
        MyMoveBy* move = moveOf(item);
        // More seconds for the same way mean a slower row. With a step of 0.5, 4.2 becomes 4.7 and
        // then stays, as 5.2 would pass the limit; a move already longer keeps its pace.
        if (move && move->duration() + reduceStep_ < kSlowest) move->setDuration(move->duration() + reduceStep_);
    }
}

void ScrollAction::send(ScrollAEventType event) {
    // The copy keeps the callback alive if it replaces itself while running, as the reference does
    // for the front item.
    const auto listener = listener_;
    if (!items_.empty()) listener(Ref<Node>(items_.front()), event);
}

// --- Stopping -------------------------------------------------------------------------------------------------------

void ScrollAction::requireStopScroll(float step, int count) {
    // Nothing stops yet: from here on each departure slows the row and counts towards `count`. The
    // step is at most one second.
    reduceStep_ = std::min(step, 1.0f);
    stopping_ = true;
    stopBackCount_ = 0;
    needBackCount_ = count;
}

void ScrollAction::endScrollAction() {
    for (const auto& item : items_) item->stopAllActions();
    stopping_ = false;
    backCount_ = stopBackCount_ = needBackCount_ = loopNum_ = 0;
    preMoveOffset_ = {};
    // Sent after the reset, so that a stop requested by the listener isn't wiped out. It may also
    // have emptied the row, which leaves `model_` null.
    send(SCROLLA_EVENT_STOPPED);
    if (!engine::expect(model_, "ScrollAction::endScrollAction", "model_ is nil!")) return;
    const Vec2 slot = forward(model_->size());
    for (std::size_t i = 0; i < items_.size(); ++i) items_[i]->setPosition(slot * (static_cast<float>(i) - 1));
}

// --- Items ----------------------------------------------------------------------------------------------------------

Size ScrollAction::getRealSize(const Node* item) const {
    // The room an item takes in the row: 100 wide at scale 1.5 takes 150.
    return {item->size().width * item->scaleX(), item->size().height * item->scaleY()};
}

void ScrollAction::addItem(Node* item) {
    if (!item) return;
    item->stopAction(kRepeatTag);  // it may have been in the row before
    runMove(item);
    // Positions are lower left corners throughout, as `hasLeft` builds its rectangle from them.
    item->setAnchor({0, 0});
    if (items_.empty()) {
        model_ = item;
        item->setPosition(0, 0);
    } else {
        placeBehindLast(item, {});
        // The new move hasn't started, so the item ahead pulls this one until it does.
        if (MyMoveBy* last = moveOf(items_.back())) last->tow(item);
    }
    if (!nodeRender_) nodeRender_ = Node::create();
    items_.emplace_back(item);
    nodeRender_->addChild(item);
}

void ScrollAction::placeBehindLast(Node* item, Vec2 ahead) {
    const Node* last = items_.back();
    if (last == item) {
        item->setPosition(0, 0);
        return engine::log("ScrollAction-Warning: preNode can't be self!");
    }
    // Behind is against the direction: going left, with the last item at 200 and 100 wide, the
    // next stands at 300.
    item->setPosition(last->position() - forward(getRealSize(last)) + ahead);
}

bool ScrollAction::popItem() {
    // Tells `step` not to send the new front back in place of the popped item.
    skipNextBack_ = !items_.empty();
    if (items_.empty()) {
        engine::log("ScrollAction-Warning: vecItems_ is empty!");
        model_ = nullptr;
        return false;
    }
    // Only the list lets go of it: the node stays in `nodeRender_`.
    items_.erase(items_.begin());
    model_ = items_.empty() ? nullptr : items_.front();
    return true;
}

bool ScrollAction::eraseItem(int index) {
    if (!engine::expect(index >= 0, "ScrollAction::eraseItem", "out of range!")) return false;
    // The front has to go through `popItem`, which keeps `model_` and the skip flag right. Taking
    // out a later item leaves a gap, as the others keep their positions.
    if (index == 0) return popItem();
    if (index >= static_cast<int>(items_.size())) return false;
    items_.erase(items_.begin() + index);
    return true;
}

bool ScrollAction::eraseItem(Node* item) {
    if (!engine::expect(item, "ScrollAction::eraseItem", "node can't be nil !")) return false;
    const auto found = std::find(items_.begin(), items_.end(), item);
    const bool known = found != items_.end();
    if (!engine::expect(known, "ScrollAction::eraseItem", "not find any item in vecItems_, pls check your node")) {
        return false;
    }
    return eraseItem(static_cast<int>(found - items_.begin()));
}

Node* ScrollAction::getItem(int index) const {
    return index >= 0 && index < static_cast<int>(items_.size()) ? items_[static_cast<std::size_t>(index)].get()
                                                                 : nullptr;
}
