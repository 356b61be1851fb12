/*
 * Carries touches through layout widgets, and sizes, copies and draws the simple ones. A touch
 * comes in through the listener made by `setTouchEnabled`, is told to the ancestors first and to
 * the widget's own handler after them, and `endPress` closes the press. `held_` follows the finger
 * and `pressed_` the press, so a widget that lost its press to a scroller still passes the
 * finger's moves upwards. Pictures give their widget its size through `fit` until `setSize` is
 * called. Drawing picks a picture and a paint from the enabled, bright, highlighted and grey
 * flags.
 */
#include "engine/ui/Widget.h"

#include <algorithm>

namespace engine {
namespace {

/// Grey widgets show neither their own colour nor their opacity.
void drawPicture(const Widget& widget, const Picture& picture, Renderer& renderer, const Affine& world, Color color,
                 bool dimmed = false) {
    // The exit at alpha 0 must spare grey widgets, because the alpha tested here is one they don't
    // use.
    if (!picture || (color.a == 0 && !widget.isGray())) return;
    const bool gray = widget.isGray();
    // Dimming shares the grey paint but keeps the widget's colour and opacity; only `isGray` swaps
    // in the default colour.
    picture.draw(renderer, world, widget.size(), widget.anchor(), true, gray ? Color{} : color,
                 gray || dimmed ? Paint::Gray : Paint::Normal);
}

// Takes a quarter off each colour part and keeps alpha: 255 becomes 765 / 4 = 191. The product is
// an int, so it can't overflow the byte.
Color darker(Color color) {
    auto less = [](std::uint8_t part) { return static_cast<std::uint8_t>(part * 3 / 4); };
    return {less(color.r), less(color.g), less(color.b), color.a};
}

// Replaces the frame only on success, so an empty or missing name keeps the old picture. Slicing
// and flipping are left alone either way, and callers use the result to skip `fit`.
bool load(Picture& picture, std::string_view file) {
    if (file.empty()) return false;
    auto frame = SpriteFrame::load(file);
    if (!frame) return false;
    picture.frame = std::move(frame);
    return true;
}

void slice(Picture& picture, const Rect& middle) {
    picture.sliced = true;
    picture.middle = middle;
}

}  // namespace

// --- Widget ---------------------------------------------------------------------------------------------------------

Ref<Widget> Widget::create() { return make<Widget>(); }

Widget::Widget() { setAnchor({0.5f, 0.5f}); }

void Widget::onTouch(TouchHandler handler) { handler_ = std::move(handler); }

// Takes no part in the press: `pressed_` and the highlight stay as they are, and `onReleased`
// isn't called.
void Widget::sendTouch(TouchCode code) {
    const TouchHandler handler = handler_;  // it may set another one
    handler(this, code);
}

// The listener is built on the first enabling and then kept; later calls only flip the flag that
// `ownTouch` reads. Its lambdas hold a plain `this`, as a `Ref` would make widget and listener
// keep each other alive.
void Widget::setTouchEnabled(bool enabled) {
    touchEnabled_ = enabled;
    if (!enabled || listener_) return;
    listener_ = make<TouchListener>();
    listener_->swallow = true;
    listener_->began = [this](const Touch& touch) {
        // While finger 0 is held, finger 1 on the widget is claimed here but starts no press, and
        // `pass` drops its moves and its end. Off the widget it is refused.
        if (held_ && touch.id != touch_.id) return hits(touch.location);  // a second finger goes no further
        return onTouchBegan(touch);
    };
    // Lets through only the finger that began the press. Once `onExit` has cleared `held_`, late
    // events stop here too. The member pointers call virtually, so overriders are reached.
    auto pass = [this](void (Widget::*member)(const Touch&)) {
        return [this, member](const Touch& touch) {
            if (held_ && touch.id == touch_.id) (this->*member)(touch);
        };
    };
    listener_->moved = pass(&Widget::onTouchMoved);
    listener_->ended = pass(&Widget::onTouchEnded);
    listener_->cancelled = pass(&Widget::onTouchCancelled);
}

void Widget::setEnabled(bool enabled) { enabled_ = enabled; }

void Widget::setSize(Size size) {
    ownSize_ = true;
    Node::setSize(size);
}

// Goes straight to `Node::setSize`, because `Widget::setSize` would mark the size as set by hand
// and stop later pictures from changing it.
void Widget::fit(Size natural) {
    if (!ownSize_) Node::setSize(natural);
}

void Widget::layOut() {
    for (const auto& child : children()) {
        auto* widget = dynamic_cast<Widget*>(child.get());
        if (!widget) continue;
        const Vec2 share = widget->sizeShare_;
        // The size is set before going deeper, so shares multiply down the tree: in a parent 400
        // wide, 0.5 gives 200, and 0.5 within that gives 100. One part other than 0 is enough to
        // apply both, so a share of 0.5 by 0 makes the height 0. Children that aren't widgets are
        // skipped with all below them.
        if (share != Vec2{}) widget->setSize({size().width * share.x, size().height * share.y});
        widget->layOut();
    }
}

// The `copyTo` overrides cast their target with `static_cast`, so `createClone` must return the
// same class as the widget being copied.
Ref<Widget> Widget::clone() const {
    Ref<Widget> copy = createClone();
    copyTo(*copy);
    copyChildrenTo(*copy);
    return copy;
}

void Widget::copyTo(Widget& copy) const {
    copy.setName(name());
    copy.setTag(tag());
    copy.setZ(z());
    copy.setIgnoresAnchor(ignoresAnchor());
    copy.setAnchor(anchor());
    copy.setPosition(position());
    // Bypasses the virtual `setSize`, which would mark the size as set by hand or, in a text,
    // change its area. With `ownSize_` copied next, a clone sized by its picture still follows a
    // new picture.
    copy.Node::setSize(size());
    copy.ownSize_ = ownSize_;
    copy.setScale(scaleX(), scaleY());
    copy.setRotation(rotationX(), rotationY());
    copy.setVisible(isVisible());
    copy.setColor(color());
    copy.setOpacity(opacity());
    copy.setPassesColor(passesColor());
    copy.setPassesOpacity(passesOpacity());
    copy.setGray(isGray());
    copy.setSizeShare(sizeShare_);
    // Gives the copy a listener of its own, bound to the copy, or switches touch off again where
    // the constructor had switched it on.
    copy.setTouchEnabled(touchEnabled_);
    copy.setEnabled(enabled_);
    copy.setBright(bright_);
}

void Widget::copyChildrenTo(Widget& copy) const {
    for (const auto& child : children()) {
        if (auto* widget = dynamic_cast<Widget*>(child.get())) copy.addChild(widget->clone());
    }
}

bool Widget::hits(Vec2 world) const {
    const Affine transform = worldTransform();
    // A zero determinant means the transform has no inverse, so the test must come before
    // `inverse`.
    if (transform.a * transform.d == transform.b * transform.c) return false;  // shrunk to nothing
    if (!Rect{0, 0, size().width, size().height}.contains(transform.inverse()(world))) return false;
    // An ancestor that clips refuses points outside itself, so the hidden half of a button at a
    // list's edge takes no taps.
    for (const Node* node = parent(); node; node = node->parent()) {
        if (!node->letsTouchThrough(world)) return false;
    }
    return true;
}

// Collects the whole chain before the first call, nearest ancestor first. A callback may rearrange
// the tree; the refs keep the collected widgets alive, and each is still told.
void Widget::tellParents(TouchCode code, const Touch& touch) {
    std::vector<Ref<Widget>> above;
    for (Node* node = parent(); node; node = node->parent()) {
        if (auto* widget = dynamic_cast<Widget*>(node)) above.emplace_back(widget);
    }
    for (const auto& widget : above) widget->onChildTouch(code, this, touch);
}

bool Widget::onTouchBegan(const Touch& touch) {
    if (!hits(touch.location)) return false;
    touch_ = touch;
    scroller_ = nullptr;
    // Both flags must be set before the ancestors hear of the touch, since one of them may call
    // `giveTouchTo` at once. The press is then over and neither highlight nor `Began` follows, but
    // the touch stays claimed so that the scroller gets its moves through `tellParents`.
    held_ = pressed_ = true;
    tellParents(TouchCode::Began, touch);
    if (!pressed_) return true;
    setHighlighted(true);
    sendTouch(TouchCode::Began);
    return true;
}

void Widget::onTouchMoved(const Touch& touch) {
    touch_ = touch;
    tellParents(TouchCode::Moved, touch);
    if (!pressed_) return;
    setHighlighted(hits(touch.location));
    sendTouch(TouchCode::Moved);
}

void Widget::onTouchEnded(const Touch& touch) {
    touch_ = touch;
    tellParents(TouchCode::Ended, touch);
    held_ = false;
    // Only the widget's own handler learns whether the finger was lifted on or off it; the
    // ancestors were told `Ended` in both cases.
    endPress(hits(touch.location) ? TouchCode::Ended : TouchCode::Cancelled);
}

void Widget::onTouchCancelled(const Touch& touch) {
    touch_ = touch;
    tellParents(TouchCode::Cancelled, touch);
    held_ = false;
    endPress(TouchCode::Cancelled);
}

void Widget::endPress(TouchCode code) {
    if (!pressed_) return;
    // Cleared before the handler runs, so a `cancelTouch` from inside it finds no press, and each
    // press ends once.
    pressed_ = false;
    setHighlighted(false);
    sendTouch(code);
    if (code == TouchCode::Ended) onReleased();
}

// Leaves `held_` set: the ancestors go on hearing about the finger until it lifts.
void Widget::cancelTouch() { endPress(TouchCode::Cancelled); }

// The first taker keeps the touch until the next one begins. Asking again is harmless for it: it
// gets true, and the press has already ended.
bool Widget::giveTouchTo(const Widget* scroller) {
    if (scroller_ && scroller_ != scroller) return false;
    scroller_ = scroller;
    cancelTouch();
    return true;
}

void Widget::onExit() {
    Node::onExit();
    if (!held_) return;
    // The rest of the touch won't arrive; lists above must not wait for it.
    held_ = pressed_ = false;
    setHighlighted(false);
    // Sends the last known touch to the ancestors only; the widget's own handler gets no
    // `Cancelled` here.
    tellParents(TouchCode::Cancelled, touch_);
}

// --- Panel ----------------------------------------------------------------------------------------------------------

Ref<Panel> Panel::create() { return make<Panel>(); }

Panel::Panel() { setAnchor({0, 0}); }

bool Panel::setBackground(std::string_view file, Rect middle) {
    if (!load(background_, file)) return false;
    // An empty `middle` switches slicing off again, so each new background brings its own mode.
    // The panel's size doesn't follow the picture.
    background_.sliced = middle != Rect{};
    background_.middle = middle;
    return true;
}

void Panel::copyTo(Widget& copy) const {
    Widget::copyTo(copy);
    auto& panel = static_cast<Panel&>(copy);
    panel.background_ = background_;
    panel.fill_ = fill_;
    panel.clips_ = clips_;
}

void Panel::draw(Renderer& renderer, const Affine& world, Color color) {
    if (fill_.a && color.a) {
        Color fill = fill_;
        // Only the opacity of `color` reaches the fill, not its tint: a fill alpha of 200 at
        // opacity 128 gives 25600 / 255 = 100.
        fill.a = static_cast<std::uint8_t>(fill.a * color.a / 255);
        renderer.fill({0, 0, size().width, size().height}, world, fill);
    }
    drawPicture(*this, background_, renderer, world, color);
}

void Panel::beginChildren(Renderer& renderer, const Affine& world) {
    // Push and pop both read `clips_`, so it must not change while the children are drawn, or the
    // clips no longer pair up.
    if (clips_) renderer.pushClip(world.bounds({0, 0, size().width, size().height}));
}

void Panel::endChildren(Renderer& renderer) {
    if (clips_) renderer.popClip();
}

bool Panel::letsTouchThrough(Vec2 world) const {
    return !clips_ || Rect{0, 0, size().width, size().height}.contains(toLocal(world));
}

// --- Image ----------------------------------------------------------------------------------------------------------

Ref<ImageView> ImageView::create(std::string_view file) {
    auto image = make<ImageView>();
    image->setPicture(file);
    return image;
}

bool ImageView::setPicture(std::string_view file) {
    if (!load(image_, file)) return false;
    fit(image_.size());
    return true;
}

// Null removes the picture but leaves the size as it was.
void ImageView::setFrame(SpriteFrame* frame) {
    image_.frame = frame;
    if (frame) fit(image_.size());
}

void ImageView::setSliced(Rect middle) { slice(image_, middle); }

void ImageView::copyTo(Widget& copy) const {
    Widget::copyTo(copy);
    auto& image = static_cast<ImageView&>(copy);
    image.image_ = image_;
}

void ImageView::draw(Renderer& renderer, const Affine& world, Color color) {
    drawPicture(*this, image_, renderer, world, color, !isBright() || !isEnabled());
}

// --- Button ---------------------------------------------------------------------------------------------------------

Ref<Button> Button::create(std::string_view normal, std::string_view pressed, std::string_view disabled) {
    auto button = make<Button>();
    button->setPictures(normal, pressed, disabled);
    return button;
}

Button::Button() { Widget::setTouchEnabled(true); }

void Button::setPictures(std::string_view normal, std::string_view pressed, std::string_view disabled) {
    // Only the normal picture sets the size; the other two are drawn in that same size.
    if (load(normal_, normal)) fit(normal_.size());
    load(pressed_, pressed);
    load(disabled_, disabled);
}

void Button::setFrame(SpriteFrame* frame) {
    normal_.frame = frame;
    if (frame) fit(normal_.size());
}

void Button::setSliced(Rect middle) {
    for (Picture* picture : {&normal_, &pressed_, &disabled_}) slice(*picture, middle);
}

void Button::setFlippedX(bool flipped) {
    for (Picture* picture : {&normal_, &pressed_, &disabled_}) picture->flippedX = flipped;
}

void Button::copyTo(Widget& copy) const {
    Widget::copyTo(copy);
    auto& button = static_cast<Button&>(copy);
    button.normal_ = normal_;
    button.pressed_ = pressed_;
    button.disabled_ = disabled_;
}

void Button::draw(Renderer& renderer, const Affine& world, Color color) {
    // The disabled look wins over the pressed one. Without a disabled picture the normal one is
    // drawn in grey paint.
    if (!isBright() || !isEnabled()) {
        drawPicture(*this, disabled_ ? disabled_ : normal_, renderer, world, color, !disabled_);
    } else if (isHighlighted()) {
        drawPicture(*this, pressed_ ? pressed_ : normal_, renderer, world, pressed_ ? color : darker(color));
    } else {
        drawPicture(*this, normal_, renderer, world, color);
    }
}

// --- Loading bar ----------------------------------------------------------------------------------------------------

Ref<LoadingBar> LoadingBar::create(std::string_view file) {
    auto bar = make<LoadingBar>();
    bar->setPicture(file);
    return bar;
}

void LoadingBar::setPicture(std::string_view file) {
    if (load(fill_, file)) fit(fill_.size());
}

void LoadingBar::setSliced(Rect middle) { slice(fill_, middle); }

// Anything not above 0 becomes 0, and that includes NaN, as the comparison fails for it.
void LoadingBar::setPercent(float percent) { percent_ = percent > 0 ? std::min(percent, 100.0f) : 0; }

void LoadingBar::copyTo(Widget& copy) const {
    Widget::copyTo(copy);
    auto& bar = static_cast<LoadingBar&>(copy);
    bar.fill_ = fill_;
    bar.percent_ = percent_;
}

void LoadingBar::draw(Renderer& renderer, const Affine& world, Color color) {
    if (!fill_ || percent_ <= 0) return;
    const Paint paint = isGray() ? Paint::Gray : Paint::Normal;
    if (isGray()) color = {};
    const Size shown{size().width * percent_ / 100, size().height};
    // A sliced bar is drawn whole at the smaller width, so its ends stay and the middle shrinks.
    if (fill_.sliced) {
        fill_.draw(renderer, world, shown, anchor(), true, color, paint);
        return;
    }
    // Cut off, not squeezed. The frame may be a trimmed part of the whole picture.
    const SpriteFrame& frame = *fill_.frame;
    if (frame.size.width <= 0 || frame.size.height <= 0) return;
    const float sx = size().width / frame.size.width;
    const float sy = size().height / frame.size.height;
    // Turns the shown width back into picture units and takes off the trimmed left margin. With a
    // picture 100 wide, offset 10, trimmed part 80 and a bar of 200, `sx` is 2; at 50 percent, 100
    // / 2 - 10 = 40 units are drawn from x 20, 80 wide, ending at 100. At 5 percent the result is
    // -5: only the empty margin would show, so nothing is drawn.
    const float width = std::min(frame.rect.width, shown.width / sx - frame.offset.x);
    if (!(width > 0)) return;
    renderer.picture(frame.texture, {frame.rect.x, frame.rect.y, width, frame.rect.height},
                     {frame.offset.x * sx, frame.offset.y * sy, width * sx, frame.rect.height * sy}, world, color,
                     false, Blend::Normal, paint);
}

// --- Check box ------------------------------------------------------------------------------------------------------

Ref<CheckBox> CheckBox::create(std::string_view box, std::string_view tick) {
    auto check = make<CheckBox>();
    check->setPictures(box, tick);
    return check;
}

CheckBox::CheckBox() { Widget::setTouchEnabled(true); }

void CheckBox::setPictures(std::string_view box, std::string_view tick) {
    if (load(box_, box)) fit(box_.size());
    load(tick_, tick);
}

void CheckBox::copyTo(Widget& copy) const {
    Widget::copyTo(copy);
    auto& check = static_cast<CheckBox&>(copy);
    check.box_ = box_;
    check.tick_ = tick_;
    check.checked_ = checked_;
}

void CheckBox::draw(Renderer& renderer, const Affine& world, Color color) {
    const bool dimmed = !isBright() || !isEnabled();
    drawPicture(*this, box_, renderer, world, color, dimmed);
    // Drawn after the box to lie on top, and stretched over the widget's size, which comes from
    // the box picture alone.
    if (checked_) drawPicture(*this, tick_, renderer, world, color, dimmed);
}

}  // namespace engine
