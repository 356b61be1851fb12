/*
 * Gives the list view a scroll bar that follows its content and fades in and out, plus two edge
 * pictures that fade with the direction of a drag. `setScrollBar` attaches and measures the nodes,
 * while the fades are templates kept in `fades_` under fixed tags. Each `scrollChildren` call
 * moves the content first, then wakes the bar, places it and fades the pictures. Each wake-up
 * restarts a one-second timer that ends in the fade-out. The bar starts at opacity 0 and needs
 * `setScrollBarAction` before these fades can run on it.
 */
#include <algorithm>

#include "engine/base/Log.h"
#include "uiCommon/control/myListView.h"

using engine::Node;
using engine::Ref;
using engine::Size;
using engine::Vec2;

namespace {

// Each tag is both the key in `fades_` and the tag of the running copy, so `action(tag)` can tell
// whether that fade is under way on a node.
constexpr int ACTION_SHOW_TAG = 100;
constexpr int ACTION_HIDE_TAG = 110;
constexpr int ACTION_SHOW_TRANSITION_TAG = 120;
constexpr int ACTION_HIDE_TRANSITION_TAG = 121;
constexpr float kFadeSeconds = 0.3f;

Size visibleSize(const Node* node) {
    return {node->size().width * node->scaleX(), node->size().height * node->scaleY()};
}

/// Scales the node to that size; a length of 0 leaves its side unscaled.
void setScaleEx(Node* node, Size wanted) {
    // An own length of 0 also gives 1, which avoids a division by zero. Wanted 300 over own 120
    // gives 2.5.
    const auto scale = [](float wanted, float own) { return wanted == 0 || own == 0 ? 1 : wanted / own; };
    node->setScale(scale(wanted.width, node->size().width), scale(wanted.height, node->size().height));
}

}  // namespace

void CMyListView::setScrollBar(ScrollBarDir dir, Node* bar, Node* background, bool sizeByContent, bool fitToList) {
    const Ref<Node> keep[] = {bar, background};  // they may be the ones that leave now
    for (auto* old : {&scrollBar_, &scrollBarBg_}) {
        if (*old) (*old)->remove();
        *old = nullptr;
    }
    if (!parent()) return engine::log("if you want a scroll bar, listview must need a parent node first");
    // The old bar and track are already gone here, so a null bar takes the scroll bar off.
    if (!bar) return;
    layoutNow();
    const bool vertical = isVertical();
    const Size list = visibleSize(this);
    const Size thickness = visibleSize(bar);
    const Size content = visibleSize(inner());

    // The track follows the list along the scroll axis only. Scaling keeps its own thickness;
    // `sizeByContent` resizes it instead to the bar's thickness and 10 points less than the list,
    // so a list 400 high gets a track of 390.
    if (fitToList && background) {
        if (!sizeByContent) {
            setScaleEx(background, vertical ? Size{0, list.height} : Size{list.width, 0});
        } else {
            background->setSize(vertical ? Size{thickness.width, std::max(list.height - 10, 0.0f)}
                                         : Size{std::max(list.width - 10, 0.0f), thickness.height});
        }
    }
    // The length that the bar travels in, read after the track got its final size.
    scrollBarSize_ = background ? visibleSize(background) : list;
    bar->setAnchor({0, 0});
    if (background) background->setAnchor({0, 0});
    // A bar in a track is the track's child and counts from its corner.
    scrollBarOrigin_ = background ? Vec2{} : bar->position();
    // A bar without a track that still sits at exactly (0, 0) counts as not placed yet; any other
    // position is the caller's choice and stays.
    if (!background && scrollBarOrigin_ == Vec2{}) {
        const bool below = dir == SCROLL_BAR_DOWN || dir == SCROLL_BAR_UP;
        // A vertical list takes LEFT or RIGHT, a horizontal one DOWN or UP. A mismatch returns
        // before `scrollBar_` is set, so the list is left without a bar.
        if (below == vertical) {
            return engine::log("pls check you list dir must be %s",
                               vertical ? "MY_LIST_VIEW_VERTICAL" : "MY_LIST_VIEW_HORIZONTAL");
        }
        // This shifts the bar only across the scroll axis, so the origin of 0 stays right for
        // `_updateScrollBar`, which moves it along the axis.
        placeWithoutTrack(dir, bar);
    }
    scrollBar_ = bar;
    scrollBarBg_ = background;

    if (fitToList) {
        // The bar takes the same part of its track as the list shows of the content: list 400,
        // content 1000 and track 390 give 390 * 0.4 = 156. Content that fits gives the full
        // length.
        const auto share = [](float part, float whole) { return whole > part ? part / whole : 1; };
        const Size length = vertical ? Size{0, scrollBarSize_.height * share(list.height, content.height)}
                                     : Size{scrollBarSize_.width * share(list.width, content.width), 0};
        if (!sizeByContent) {
            setScaleEx(bar, length);
        } else {
            bar->setSize(vertical ? Size{thickness.width, length.height} : Size{length.width, thickness.height});
        }
    }
    const bool needed = needShowScrollBar();
    bar->setVisible(needed);
    if (background) {
        background->setVisible(needed);
        // The fades run on one node, the track if there is one, so the bar inside must take over
        // its opacity.
        background->setPassesOpacity(true);
        background->addChild(bar);
    }
    // The bar becomes a sibling of the list, not its child; this is why a list without a parent is
    // turned away above.
    parent()->addChild(fadingRoot());
    fadingRoot()->setOpacity(0);
}

// Places a bar beside the list by its scaled size: one 12 high goes to y -24 for DOWN and to y 12
// for UP.
void CMyListView::placeWithoutTrack(ScrollBarDir dir, Node* bar) const {
    const Size s = visibleSize(bar);
    switch (dir) {
        case SCROLL_BAR_DOWN:
            return bar->setPosition(0, -2 * s.height);
        case SCROLL_BAR_UP:
            return bar->setPosition(0, s.height);
        case SCROLL_BAR_LEFT:
            return bar->setPosition(-s.width, 0);
        case SCROLL_BAR_RIGHT:
            return bar->setPosition(visibleSize(this).width, 0);
    }
}

// A null action stands for the default fade of `kFadeSeconds`.
void CMyListView::setScrollBarAction(const Ref<engine::Action>& show, const Ref<engine::Action>& hide) {
    _insertAction(ACTION_SHOW_TAG, show ? show : engine::act::fadeIn(kFadeSeconds));
    _insertAction(ACTION_HIDE_TAG, hide ? hide : engine::act::fadeOut(kFadeSeconds));
}

// Either picture may be null. Both start transparent and appear with the first drag step in their
// direction.
void CMyListView::setTransitionImage(Node* head, Node* tail) {
    _insertAction(ACTION_SHOW_TRANSITION_TAG, engine::act::fadeIn(kFadeSeconds));
    _insertAction(ACTION_HIDE_TRANSITION_TAG, engine::act::fadeOut(kFadeSeconds));
    headImage_ = head;
    tailImage_ = tail;
    for (Node* image : {head, tail}) {
        if (image) image->setOpacity(0);
    }
}

// Content exactly as long as the list counts as fitting and needs no bar.
bool CMyListView::needShowScrollBar() const {
    if (isVertical()) return innerSize().height > size().height;
    if (hasDirection()) return innerSize().width > size().width;
    engine::log("not support scroll dir!");
    return false;
}

void CMyListView::_insertAction(int tag, const Ref<engine::Action>& action) {
    // `emplace` keeps the first action under a tag, so a later call with the same tag changes
    // nothing and its action isn't tagged either.
    if (fades_.emplace(tag, action).second) action->setTag(tag);
}

Ref<engine::Action> CMyListView::_getAction(int tag) const {
    const auto found = fades_.find(tag);
    if (found == fades_.end()) return nullptr;
    // The stored action is only a template. Each run gets its own copy, so one fade can serve both
    // pictures and be used again. An unknown tag gives null.
    auto copy = found->second->copy();
    copy->setTag(tag);
    return copy;
}

// Both fades must be registered before either may run, so a bar that can fade in can also fade
// out.
bool CMyListView::_canRunScrollBarAction() const {
    return scrollBar_ && scrollBar_->isEntered() && fades_.contains(ACTION_SHOW_TAG) &&
           fades_.contains(ACTION_HIDE_TAG) && needShowScrollBar();
}

bool CMyListView::scrollChildren(float dx, float dy) {
    // The base class moves the content first, because `_updateScrollBar` reads the new inner
    // position. While `moving_` is false the bar is still placed, but no fade starts from here.
    const bool moved = ListView::scrollChildren(dx, dy);
    if (moving_ && isEntered()) showScrollBar();
    _updateScrollBar();
    _transitionAction(isVertical() ? dy : dx);
    return moved;
}

void CMyListView::showScrollBar() {
    // A fade-in under way is left to finish; otherwise each drag step would start it over.
    if (_canRunScrollBarAction() && !fadingRoot()->action(ACTION_SHOW_TAG)) {
        runActionAfterStop(fadingRoot(), _getAction(ACTION_SHOW_TAG));
    }
    // Each drag step starts the second anew.
    stopTimer(this, &CMyListView::hideScrollBarUpdate);
    // Set even when no bar can fade, since the same callback also fades out the edge pictures.
    once(this, &CMyListView::hideScrollBarUpdate, 1);
}

void CMyListView::hideScrollBarUpdate(float) {
    if (_canRunScrollBarAction()) {
        fadingRoot()->run(_getAction(ACTION_HIDE_TAG));
        engine::log("ACTION_HIDE_TAG");
    }
    for (Node* image : {headImage_.get(), tailImage_.get()}) {
        if (!image) continue;
        runActionAfterStop(image, _getAction(ACTION_HIDE_TRANSITION_TAG));
        engine::log("ACTION_HIDE_TRANSITION_TAG");
    }
}

void CMyListView::_updateScrollBar() {
    Node* bar = scrollBar_.get();
    if (!bar) return;
    if (!hasDirection()) return engine::log("not support scroll bar dir!");
    // Turns the inner position into a part from 0 to 1: at -450 with a range of 600 it is 0.75.
    // The clamp keeps the bar in its track when the content is pulled past an end, and a range of
    // 0 or less gives 0 instead of a division by zero.
    const auto share = [](float position, float range) {
        return range > 0 ? std::clamp(-position / range, 0.0f, 1.0f) : 0;
    };
    const Size content = visibleSize(inner());
    const Size length = visibleSize(bar);
    if (isVertical()) {
        // With a track of 390 and a bar of 156 the bar can travel 234, so a part of 0.75 puts it
        // 175.5 above its origin.
        bar->setY(scrollBarOrigin_.y +
                  share(innerPosition().y, content.height - size().height) * (scrollBarSize_.height - length.height));
    } else {
        bar->setX(scrollBarOrigin_.x +
                  share(innerPosition().x, content.width - size().width) * (scrollBarSize_.width - length.width));
    }
}

// A positive step shows the head picture and hides the tail; a negative one does the reverse. A
// step of 0 has no direction and leaves both as they are.
void CMyListView::_transitionAction(float step) {
    if (!moving_ || !hasDirection() || step == 0) return;
    const auto fade = [this](Node* image, int tag) {
        // Without the check for a running fade, each step of one drag would restart it.
        if (image && !image->action(tag)) runActionAfterStop(image, _getAction(tag));
    };
    Node* shown = headImage_.get();
    Node* hidden = tailImage_.get();
    if (step < 0) std::swap(shown, hidden);
    fade(hidden, ACTION_HIDE_TRANSITION_TAG);
    fade(shown, ACTION_SHOW_TRANSITION_TAG);
}
