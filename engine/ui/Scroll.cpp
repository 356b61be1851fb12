/*
 * Moves content within a view: under the finger, in a glide afterwards, or to a target in a given
 * time. A touch on a ScrollView or a child in it starts the tick() timer, which measures the
 * finger; past a threshold the finger drags, and letting go hands its speed to released(), after
 * which tick() runs until the content rests in its range. ListView and PageView build on this and
 * place their items themselves. LayerScrollView moves one container node with timers of its own,
 * and LayerSwitcher shows one of several nodes at a time.
 */
#include "engine/ui/Scroll.h"

#include <algorithm>
#include <cmath>

#include "engine/render/Renderer.h"

namespace engine {
namespace {

constexpr float kThreshold = 12;     // points a pressing finger may wander before it drags
constexpr float kMaxSpeed = 6000;    // points a second
constexpr float kCatchSpeed = 400;   // a touch that stops a faster glide presses nothing
constexpr float kFrame = 1.0f / 60;  // seconds

bool moves(Direction direction, Direction axis) { return direction == axis || direction == Direction::Both; }

Vec2 along(Direction direction, Vec2 way) {
    return {moves(direction, Direction::Horizontal) ? way.x : 0, moves(direction, Direction::Vertical) ? way.y : 0};
}

/// How far a position lies outside [least, most].
float beyond(float position, float least, float most) {
    // Signed: above 0 past the upper end, below 0 past the lower. In [-200, 0] a position of 15
    // gives 15 and -230 gives -30. Tiny remainders count as inside, so rounding can't keep a pull
    // going.
    const float over = position > most ? position - most : position < least ? position - least : 0;
    return std::abs(over) < 0.01f ? 0 : over;
}

/// One step of free movement along one axis. Inside its range the content slows down gently; beyond the edge what is
/// left of its speed dies quickly, then it is pulled back.
float freeStep(float& speed, float over, float seconds) {
    if (over == 0) {
        // The exponent makes the slowdown independent of the frame rate: 1/60 s keeps about 95% of
        // the speed. Below 15 it's cut to 0, as the decay alone would take far too long to get
        // there.
        speed *= std::exp(-2.8f * seconds);
        if (std::abs(speed) < 15) speed = 0;
        return speed * seconds;
    }
    // The same sign means still moving outward, where 1/60 s keeps about 72% of the speed.
    // Otherwise the pull takes over and covers about 18% of the overshoot in 1/60 s; the last half
    // point goes in one step, so it ends.
    if (speed * over > 0 && std::abs(speed) > 60) {
        speed *= std::exp(-20 * seconds);
        return speed * seconds;
    }
    speed = 0;
    return std::abs(over) < 0.5f ? -over : -over * (1 - std::exp(-12 * seconds));
}

}  // namespace

// --- Finger speed ---------------------------------------------------------------------------------------------------

void FingerSpeed::tick(float seconds) {
    // Older moves count less and less.
    constexpr float kKept = 0.8f;
    // Time and way fade by the same factor, so their quotient is a mean weighted towards recent
    // moves. In steps of 1/60 s seconds_ settles near 4/60 s, while the way of a resting finger
    // fades towards 0, so holding still before letting go throws little.
    seconds_ = (seconds_ + std::max(seconds, kFrame)) * kKept;
    way_ = way_ * kKept;
}

Vec2 FingerSpeed::speed() const {
    const Vec2 speed = way_ / std::max(seconds_, kFrame);
    const float length = speed.length();
    return length > kMaxSpeed ? speed * (kMaxSpeed / length) : speed;
}

// --- Scroll view ----------------------------------------------------------------------------------------------------

Ref<ScrollView> ScrollView::create() { return make<ScrollView>(); }

ScrollView::ScrollView() : inner_(Panel::create()) {
    addChild(inner_);
    setClipping(true);
    Widget::setTouchEnabled(true);
}

void ScrollView::setInnerSize(Size size) {
    content_ = size;
    const Size grown{std::max(size.width, this->size().width), std::max(size.height, this->size().height)};
    // The upper edge stays put while the size changes. An inner panel 300 high at y -200 has it at
    // 100; grown to 500, the panel moves to y -400. It's made at least as large as the view, which
    // overshoot() needs for a valid range.
    const float top = inner_->position().y + inner_->size().height;
    inner_->setSize(grown);
    inner_->setPosition({inner_->position().x, top - grown.height});
    if (!isScrolling()) inner_->setPosition(inner_->position() - overshoot());
}

void ScrollView::setSize(Size size) {
    // Read before the size changes. The shift keeps the content's distance from the view's upper
    // edge, and content_ is the size asked for, so the inner panel can shrink again with the view.
    const float higher = size.height - this->size().height;
    Panel::setSize(size);
    inner_->setPosition(inner_->position() + Vec2{0, higher});
    ScrollView::setInnerSize(content_);
}

Vec2 ScrollView::along(Vec2 way) const { return engine::along(direction_, way); }

Vec2 ScrollView::overshoot() const {
    const Vec2 at = inner_->position();
    return {beyond(at.x, size().width - inner_->size().width, 0),
            beyond(at.y, size().height - inner_->size().height, 0)};
}

void ScrollView::jumpToTop() {
    // Comes first, as a pending layout may change the height used below.
    refresh();
    halt();
    inner_->setPosition({inner_->position().x, size().height - inner_->size().height});
}

void ScrollView::scrollTo(Vec2 innerPosition, float seconds) {
    halt();
    target_ = innerPosition;
    targetSeconds_ = seconds;
    toTarget_ = scrolling_ = true;
    every(this, &ScrollView::tick);
}

bool ScrollView::isScrolling() const {
    // Whoever stops all timers of the view ends its glide as well.
    return dragging_ || (scrolling_ && isScheduled({const_cast<ScrollView*>(this), &ScrollView::tick}));
}

void ScrollView::stopScrolling() {
    halt();
    inner_->setPosition(inner_->position() - overshoot());
}

void ScrollView::halt() {
    scrolling_ = toTarget_ = false;
    speed_ = {};
    // tick() also measures the finger, so the timer runs on while one is held.
    if (fingerId_ < 0) stopTimer(this, &ScrollView::tick);
}

void ScrollView::tick(float seconds) {
    if (fingerId_ >= 0) finger_.tick(seconds);
    if (!scrolling_) return;
    Vec2 step;
    if (toTarget_) {
        // The way left shrinks with the square of the time left.
        const float left = targetSeconds_ - seconds;
        // After the step share * share of the way is left: when 0.05 of 0.25 s pass, share is 0.8
        // and 36% is covered. With no time left share is 0 and the whole rest is taken, which also
        // avoids dividing by 0.
        const float share = left > 0 ? left / targetSeconds_ : 0;
        step = (target_ - inner_->position()) * (1 - share * share);
        targetSeconds_ = left;
    } else {
        const Vec2 over = overshoot();
        step = {freeStep(speed_.x, over.x, seconds), freeStep(speed_.y, over.y, seconds)};
    }
    const bool moved = scrollChildren(step.x, step.y);
    if (!moved && step != Vec2{}) speed_ = {};  // at an edge that doesn't give
    if (!scrolling_) return;                    // stopped meanwhile
    if (toTarget_ ? targetSeconds_ > 0 : speed_ != Vec2{} || along(overshoot()) != Vec2{}) return;
    // Sets the exact end, which direction or edge may have kept scrollChildren() from reaching.
    // halt() goes before rested(), since rested() may start a new scroll that must survive.
    if (toTarget_) inner_->setPosition(target_);
    halt();
    rested();
}

bool ScrollView::scrollChildren(float dx, float dy) {
    const Vec2 before = inner_->position();
    inner_->setPosition(before + along({dx, dy}));
    if (!bounces_) inner_->setPosition(inner_->position() - overshoot());
    return inner_->position() != before;
}

void ScrollView::touchBegan(const Touch&) { finger_.start(); }

bool ScrollView::takeFinger() {
    Widget* pressed = pressed_.get();
    return !pressed || pressed->giveTouchTo(this);
}

void ScrollView::handleMove(const Touch& touch) {
    Vec2 way = along(toLocal(touch.location) - toLocal(touch.previous));
    if (!dragging_) {
        // The first step covers the whole way since the touch began, so the content catches up
        // with the finger: 10 points do nothing, 14 start the drag with a step of 14. If the
        // pressed widget keeps the touch, the next move asks again.
        way = along(toLocal(touch.location) - toLocal(touch.start));
        if (way.length() <= kThreshold || !takeFinger()) return;
        dragging_ = true;
        scrolling_ = false;
    }
    finger_.moved(way);
    // The farther beyond the edge, the harder it pulls.
    const Vec2 over = overshoot();
    // Only outward steps are damped. Just past the edge half the step counts, with 100 over on a
    // length of 400 a quarter, from 200 on nothing.
    auto resisted = [](float step, float over, float length) {
        return step * over > 0 ? step * 0.5f * std::max(0.0f, 1 - 2 * std::abs(over) / std::max(length, 1.0f)) : step;
    };
    scrollChildren(resisted(way.x, over.x, size().width), resisted(way.y, over.y, size().height));
}

void ScrollView::touchEnded(const Touch&) {
    const bool dragged = std::exchange(dragging_, false);
    released(dragged ? along(finger_.speed()) : Vec2{});
}

void ScrollView::released(Vec2 speed) {
    speed_ = speed;
    if (speed_ == Vec2{} && along(overshoot()) == Vec2{}) return;
    scrolling_ = true;
    toTarget_ = false;
    every(this, &ScrollView::tick);
}

void ScrollView::followFinger(const Touch& touch, Widget* pressed) {
    if (fingerId_ >= 0 || direction_ == Direction::None) return;
    // Read before halt() clears the speed. A timed scroll has speed_ at 0, so touching it doesn't
    // count as a catch.
    caught_ = scrolling_ && speed_.length() > kCatchSpeed;
    halt();
    fingerId_ = touch.id;
    pressed_ = pressed;
    every(this, &ScrollView::tick);
    touchBegan(touch);
}

void ScrollView::loseFinger(const Touch& touch, bool cancelled) {
    if (touch.id != fingerId_) return;
    if (cancelled) finger_.start();  // it throws nothing
    if (caught_) takeFinger();
    // The order matters: halt() spares the timer while fingerId_ is set, and touchEnded() may
    // start the timer again for a glide, so it must be stopped before that call, not after.
    fingerId_ = -1;
    stopTimer(this, &ScrollView::tick);
    cancelled ? touchCancelled(touch) : touchEnded(touch);
    pressed_ = nullptr;
}

bool ScrollView::onTouchBegan(const Touch& touch) {
    if (!Panel::onTouchBegan(touch)) return false;
    if (isEntered()) followFinger(touch, this);
    return true;
}

void ScrollView::onTouchMoved(const Touch& touch) {
    if (touch.id == fingerId_) handleMove(touch);
    Panel::onTouchMoved(touch);
}

void ScrollView::onTouchEnded(const Touch& touch) {
    loseFinger(touch, false);
    Panel::onTouchEnded(touch);
}

void ScrollView::onTouchCancelled(const Touch& touch) {
    loseFinger(touch, true);
    Panel::onTouchCancelled(touch);
}

void ScrollView::onChildTouch(TouchCode code, Widget* child, const Touch& touch) {
    if (code == TouchCode::Began) {
        if (isTouchEnabled() && isEnabled()) followFinger(touch, child);
    } else if (code == TouchCode::Moved) {
        if (touch.id == fingerId_) handleMove(touch);
    } else {
        loseFinger(touch, code == TouchCode::Cancelled);
    }
}

void ScrollView::onExit() {
    Panel::onExit();
    // Cleared first, or halt() inside stopScrolling() would leave the timer running.
    fingerId_ = -1;
    dragging_ = false;
    stopScrolling();
}

void ScrollView::copyTo(Widget& copy) const {
    Panel::copyTo(copy);
    auto& view = static_cast<ScrollView&>(copy);
    view.content_ = content_;
    view.inner_->setSize(inner_->size());
    view.inner_->setPosition(inner_->position());
    view.direction_ = direction_;
    view.bounces_ = bounces_;
}

void ScrollView::copyChildrenTo(Widget& copy) const {
    auto& view = static_cast<ScrollView&>(copy);
    for (const auto& child : inner_->children()) {
        if (auto* widget = dynamic_cast<Widget*>(child.get())) view.addItem(widget->clone());
    }
}

// --- List -----------------------------------------------------------------------------------------------------------

Ref<ListView> ListView::create() { return make<ListView>(); }

ListView::ListView() = default;

void ListView::append(Widget* item) { insert(item, count()); }

void ListView::insert(Widget* item, int index) {
    if (!item) return;
    index = std::clamp(index, 0, count());
    items_.insert(items_.begin() + index, item);
    // Keeps current_ on the same item: with 2 current, an insert at 1 makes it 3.
    if (current_ >= index) ++current_;
    inner()->addChild(item);
    changed();
}

void ListView::removeAt(int index) {
    if (index < 0 || index >= count()) return;
    // A reference of its own, so the item outlives the erase until it has left inner().
    const Ref<Widget> item = items_[static_cast<std::size_t>(index)];
    items_.erase(items_.begin() + index);
    if (current_ == index) current_ = -1;
    if (current_ > index) --current_;
    inner()->removeChild(item);
    changed();
}

void ListView::removeLast() { removeAt(count() - 1); }

Widget* ListView::at(int index) const {
    return index >= 0 && index < count() ? items_[static_cast<std::size_t>(index)].get() : nullptr;
}

int ListView::indexOf(const Node* item) const {
    const auto found = std::find_if(items_.begin(), items_.end(), [&](const auto& i) { return i.get() == item; });
    return found == items_.end() ? -1 : static_cast<int>(found - items_.begin());
}

void ListView::setSpacing(float spacing) {
    spacing_ = spacing;
    changed();
}

void ListView::setDirection(Direction direction) {
    ScrollView::setDirection(direction);
    changed();
}

void ListView::setSize(Size size) {
    ScrollView::setSize(size);
    changed();
}

void ListView::layoutNow() {
    stale_ = false;
    const bool across = direction() == Direction::Horizontal;
    float length = items_.empty() ? 0 : spacing_ * static_cast<float>(items_.size() - 1);
    for (const auto& item : items_) length += across ? item->size().width : item->size().height;
    setInnerSize(across ? Size{length, size().height} : Size{size().width, length});

    float x = 0;
    // The inner panel can be higher than the items need, and they start at its top. Items of 30
    // and 50 with spacing 10 need 90; in a view 200 high the first stands at y 170, the second at
    // 110. In a row only x moves on.
    float top = innerSize().height;
    for (const auto& item : items_) {
        const Size s = item->size();
        const Vec2 pivot = item->ignoresAnchor() ? Vec2{} : item->anchor();
        item->setPosition({x + pivot.x * s.width, top - s.height + pivot.y * s.height});
        if (across) {
            x += s.width + spacing_;
        } else {
            top -= s.height + spacing_;
        }
    }
}

void ListView::refresh() {
    if (stale_) layoutNow();
}

void ListView::beforeDraw() {
    ScrollView::beforeDraw();
    refresh();
}

void ListView::onChildTouch(TouchCode code, Widget* child, const Touch& touch) {
    if (code == TouchCode::Began || code == TouchCode::Ended) {
        // The touched widget can lie deep inside an item, so the search goes up to the direct
        // child of inner(). When that is no item, current_ stays.
        const Node* entry = child;
        while (entry && entry->parent() != inner()) entry = entry->parent();
        if (const int index = indexOf(entry); index >= 0) current_ = index;
    }
    ScrollView::onChildTouch(code, child, touch);
}

void ListView::copyTo(Widget& copy) const {
    ScrollView::copyTo(copy);
    auto& list = static_cast<ListView&>(copy);
    list.model_ = model_;
    list.spacing_ = spacing_;
    list.stale_ = stale_;
}

void ListView::copyChildrenTo(Widget& copy) const {
    for (const auto& item : items_) static_cast<ListView&>(copy).append(item->clone());
}

// --- Pages ----------------------------------------------------------------------------------------------------------

Ref<PageView> PageView::create() { return make<PageView>(); }

PageView::PageView() { setDirection(Direction::Horizontal); }

void PageView::addPage(Widget* page) {
    if (!page) return;
    pages_.emplace_back(page);
    addItem(page);
    placePages();
}

void PageView::placePages() {
    float x = 0;
    for (const auto& page : pages_) {
        const Vec2 pivot = page->ignoresAnchor() ? Vec2{} : page->anchor();
        // Each page gets a slot as wide as the view, whatever its own width: at 600 three pages
        // start at 0, 600 and 1200.
        page->setPosition({x + pivot.x * page->size().width, pivot.y * page->size().height});
        x += size().width;
    }
    setInnerSize({x, size().height});
}

void PageView::setSize(Size size) {
    ScrollView::setSize(size);
    placePages();
    if (!pages_.empty()) jumpToPage(current_);
}

void PageView::scrollToPage(int index) {
    if (pages_.empty()) return;
    current_ = std::clamp(index, 0, pageCount() - 1);
    scrollTo({-size().width * static_cast<float>(current_), 0}, 0.25f);
}

void PageView::jumpToPage(int index) {
    if (pages_.empty()) return;
    // A running scroll is ended first, or it would carry the content on from the new place.
    // rested() isn't called for it, so turned_ isn't either.
    stopScrolling();
    current_ = std::clamp(index, 0, pageCount() - 1);
    setInnerPosition({-size().width * static_cast<float>(current_), 0});
}

void PageView::released(Vec2 speed) {
    if (pages_.empty()) return ScrollView::released({});
    // How far the content is off its current page; below 0 the next page is coming in. At width
    // 600 a shift of -120 turns the page by itself, -30 only with a speed below -300; otherwise
    // the page slides back. scrollToPage() clamps a turn past either end.
    const float way = innerPosition().x + size().width * static_cast<float>(current_);
    if (way == 0) return;
    const float enough = size().width / 6;
    const int turn = way < -enough || (way < 0 && speed.x < -300) ? 1
                     : way > enough || (way > 0 && speed.x > 300) ? -1
                                                                  : 0;
    scrollToPage(current_ + turn);
}

void PageView::rested() {
    // A copy, so that a handler which sets another callback doesn't destroy the one running.
    const Callback<PageView*> turned = turned_;
    if (!pages_.empty()) turned(this);
}

void PageView::copyChildrenTo(Widget& copy) const {
    for (const auto& page : pages_) static_cast<PageView&>(copy).addPage(page->clone());
}

// --- Layer scroll view ----------------------------------------------------------------------------------------------

LayerScrollView::LayerScrollView() {
    setContainer(Layer::create());
    setTouchEnabled(true);
}

void LayerScrollView::setContainer(Node* container) {
    // Null is refused and the constructor sets a first container, so the methods below use
    // container_ unchecked. Ignoring its anchor makes its position the lower left corner, which
    // the offsets count on.
    if (!container || container == container_) return;
    if (container_) container_->remove();
    container_ = container;
    container_->setIgnoresAnchor(true);
    addChild(container_);
}

void LayerScrollView::setContentSize(Size size) { container_->setSize(size); }

Vec2 LayerScrollView::offset() const { return container_->position(); }

Vec2 LayerScrollView::minOffset() const {
    const Size content = container_->size();
    // The scaled size counts: a view of 300 over 500 at scale 2 goes down to -700. Content smaller
    // than the view gives 0, so it rests at 0.
    return {std::min(0.0f, size().width - content.width * container_->scaleX()),
            std::min(0.0f, size().height - content.height * container_->scaleY())};
}

void LayerScrollView::halt() {
    stopTimer(this, &LayerScrollView::animate);
    stopTimer(this, &LayerScrollView::glide);
}

void LayerScrollView::place(Vec2 offset) {
    if (offset == container_->position()) return;
    container_->setPosition(offset);
    if (delegate_) delegate_->scrolled(this);
}

void LayerScrollView::setOffsetInDuration(Vec2 offset, float seconds) {
    halt();
    from_ = container_->position();
    to_ = offset;
    animationSeconds_ = seconds;
    animationElapsed_ = 0;
    every(this, &LayerScrollView::animate);
}

void LayerScrollView::animate(float seconds) {
    animationElapsed_ += seconds;
    const bool over = animationElapsed_ >= animationSeconds_;
    // Stopped before place(), since the delegate called there may start a new animation, which
    // must keep its timer. A duration of 0 is over at the first call and doesn't reach the
    // division.
    if (over) stopTimer(this, &LayerScrollView::animate);
    place(over ? to_ : from_ + (to_ - from_) * (animationElapsed_ / animationSeconds_));
}

Rect LayerScrollView::viewRect() const { return worldTransform().bounds({0, 0, size().width, size().height}); }

bool LayerScrollView::onTouchBegan(const Touch& touch) {
    if (dragging_ || !isShown() || !viewRect().contains(touch.location)) return false;
    halt();
    dragging_ = true;
    moved_ = false;
    finger_.start();
    every(this, &LayerScrollView::measure);
    return true;
}

void LayerScrollView::onTouchMoved(const Touch& touch) {
    if (!dragging_) return;
    Vec2 way = along(direction_, toLocal(touch.location) - toLocal(touch.previous));
    if (!moved_) {
        way = along(direction_, toLocal(touch.location) - toLocal(touch.start));
        if (way.length() <= kThreshold) return;
        moved_ = true;
    }
    finger_.moved(way);
    place(offset() + way);
}

void LayerScrollView::onTouchEnded(const Touch&) {
    if (!dragging_) return;
    dragging_ = false;
    stopTimer(this, &LayerScrollView::measure);
    // Without a drag the speed is 0, but glide() starts all the same: the touch may have stopped
    // the container outside its range, and glide() pulls it back.
    speed_ = moved_ ? along(direction_, finger_.speed()) : Vec2{};
    every(this, &LayerScrollView::glide);
}

void LayerScrollView::onTouchCancelled(const Touch& touch) { LayerScrollView::onTouchEnded(touch); }

void LayerScrollView::onExit() {
    Layer::onExit();
    // Left set, it would make onTouchBegan() refuse later touches.
    dragging_ = false;
    stopTimer(this, &LayerScrollView::measure);
}

void LayerScrollView::glide(float seconds) {
    auto over = [this] {
        const Vec2 least = minOffset();
        return along(direction_, {beyond(offset().x, least.x, 0), beyond(offset().y, least.y, 0)});
    };
    const Vec2 before = offset();
    const Vec2 out = over();
    const Vec2 step{freeStep(speed_.x, out.x, seconds), freeStep(speed_.y, out.y, seconds)};
    place(before + step);
    // The delegate can put the container back in scrolled(); standing still is then taken as an
    // edge and the speed ends.
    if (step != Vec2{} && offset() == before) speed_ = {};
    if (speed_ == Vec2{} && over() == Vec2{}) stopTimer(this, &LayerScrollView::glide);
}

void LayerScrollView::beginChildren(Renderer& renderer, const Affine& world) {
    renderer.pushClip(world.bounds({0, 0, size().width, size().height}));
}

void LayerScrollView::endChildren(Renderer& renderer) { renderer.popClip(); }

bool LayerScrollView::letsTouchThrough(Vec2 world) const { return viewRect().contains(world); }

// --- Layer switcher -------------------------------------------------------------------------------------------------

Ref<LayerSwitcher> LayerSwitcher::create() { return make<LayerSwitcher>(); }

void LayerSwitcher::addLayer(Node* layer) {
    if (!layer) return;
    layers_.emplace_back(layer);
    if (layers_.size() == 1) switchTo(0);
}

void LayerSwitcher::switchTo(int index) {
    if (index == current_ || index < 0 || index >= layerCount()) return;
    // layers_ still holds the old layer, so it outlives leaving the tree and can be shown again.
    if (Node* old = layer(current_)) old->detach();
    current_ = index;
    addChild(layer(index));
}

Node* LayerSwitcher::layer(int index) const {
    return index >= 0 && index < layerCount() ? layers_[static_cast<std::size_t>(index)].get() : nullptr;
}

}  // namespace engine
