#pragma once

#include <string>

#include "engine/node/Node.h"
#include "engine/render/Picture.h"

namespace engine {

/// What a touch handler is told. The numbers are fixed: code compares with them.
enum class TouchCode {
    Began = 0,
    Moved = 1,
    Ended = 2,      // released on the widget
    Cancelled = 3,  // released off it, taken over by a scrolling parent, or ended by the system
};

/// A node of a layout that can take touches.
///
/// A touch-enabled widget under the finger claims and swallows the touch to its end; a disabled, hidden or clipped-away
/// one lets it through. `isHighlighted` is true before `Began` arrives, follows the finger in and out, and is false
/// once the touch is over.
class Widget : public Node {
public:
    static Ref<Widget> create();
    Widget();

    using TouchHandler = Callback<Widget*, TouchCode>;
    /// Replaces the former handler.
    void onTouch(TouchHandler handler);
    template <class T, class Member>
    void onTouch(T* target, Member member) {
        onTouch(TouchHandler(target, member));
    }
    /// Calls the handler as a touch would.
    void sendTouch(TouchCode code);

    virtual void setTouchEnabled(bool enabled);
    bool isTouchEnabled() const { return touchEnabled_; }
    /// A disabled widget takes no touches and shows its disabled look.
    virtual void setEnabled(bool enabled);
    bool isEnabled() const { return enabled_; }
    /// The dimmed look without disabling.
    virtual void setBright(bool bright) { bright_ = bright; }
    bool isBright() const { return bright_; }
    void setHighlighted(bool highlighted) { highlighted_ = highlighted; }
    bool isHighlighted() const { return highlighted_; }

    /// A size set here stays. Until then a widget with a picture or a text is as large as that.
    void setSize(Size size) override;
    /// Size as fractions of the parent's, applied by `layOut`; 0 by 0 keeps the absolute size.
    void setSizeShare(Vec2 share) { sizeShare_ = share; }
    Vec2 sizeShare() const { return sizeShare_; }
    /// Applies shares to the widgets below. Plain panels without shares stay as they are.
    void layOut();

    /// A deep copy: everything that the file and code set, not handlers, user data, parent and actions.
    Ref<Widget> clone() const;

    /// Whether a window point lies on the widget, and no ancestor clips it away.
    bool hits(Vec2 world) const;
    /// Ends a touch under way with `Cancelled`.
    void cancelTouch();
    /// For widgets that scroll what lies in them: takes the touch over, so that this one's press ends. False when
    /// another has taken it already.
    bool giveTouchTo(const Widget* scroller);
    /// Where the touch under way is.
    const Touch& touch() const { return touch_; }

protected:
    /// Takes the size of what it shows, unless one was set.
    void fit(Size natural);

    /// An empty one of the same class, and its content; what `clone` is made of. Override both or neither.
    virtual Ref<Widget> createClone() const { return make<Widget>(); }
    virtual void copyTo(Widget& copy) const;
    /// Copies the widgets below; those that keep their children elsewhere override it.
    virtual void copyChildrenTo(Widget& copy) const;

    // The touch of this widget. Overriders call the base.
    virtual bool onTouchBegan(const Touch& touch);
    virtual void onTouchMoved(const Touch& touch);
    virtual void onTouchEnded(const Touch& touch);
    virtual void onTouchCancelled(const Touch& touch);
    /// Also told of touches that a widget somewhere below has claimed, before that widget's own handler is.
    virtual void onChildTouch(TouchCode /*code*/, Widget* /*child*/, const Touch& /*touch*/) {}
    /// After the handler got `Ended`.
    virtual void onReleased() {}

    TouchListener* ownTouch() const override { return touchEnabled_ && enabled_ ? listener_.get() : nullptr; }
    void dropOwnTouch() override { setTouchEnabled(false); }
    void onExit() override;

private:
    void tellParents(TouchCode code, const Touch& touch);
    void endPress(TouchCode code);
    TouchHandler handler_;
    Ref<TouchListener> listener_;  // only once it has taken touches
    Touch touch_;
    const Widget* scroller_ = nullptr;  // who took the touch; only compared
    Vec2 sizeShare_;
    bool touchEnabled_ = false;
    bool enabled_ = true;
    bool bright_ = true;
    bool highlighted_ = false;
    bool ownSize_ = false;
    bool held_ = false;     // the finger that began here is still down
    bool pressed_ = false;  // and this widget still reports it
};

/// A rectangle that holds others; it may have a colour or a picture, and may clip its children. Its anchor is (0, 0).
class Panel : public Widget {
public:
    static Ref<Panel> create();
    Panel();
    void setClipping(bool clips) { clips_ = clips; }
    bool isClipping() const { return clips_; }
    void setFill(Color color) { fill_ = color; }
    /// Stretched to the size, or sliced when `middle` says what stretches. A missing file keeps the old one, gives
    /// false.
    bool setBackground(std::string_view file, Rect middle = {});

protected:
    Ref<Widget> createClone() const override { return make<Panel>(); }
    void copyTo(Widget& copy) const override;
    void draw(Renderer& renderer, const Affine& world, Color color) override;
    void beginChildren(Renderer& renderer, const Affine& world) override;
    void endChildren(Renderer& renderer) override;
    bool letsTouchThrough(Vec2 world) const override;

private:
    Picture background_;
    Color fill_{0, 0, 0, 0};
    bool clips_ = false;
};

/// A picture.
class ImageView : public Widget {
public:
    static Ref<ImageView> create(std::string_view file = {});
    /// A missing file keeps the old picture and gives false.
    bool setPicture(std::string_view file);
    void setFrame(SpriteFrame* frame);
    SpriteFrame* frame() const { return image_.frame; }
    /// Switches slicing on; `middle` is what stretches.
    void setSliced(Rect middle);
    void setFlippedX(bool flipped) { image_.flippedX = flipped; }

protected:
    Ref<Widget> createClone() const override { return make<ImageView>(); }
    void copyTo(Widget& copy) const override;
    void draw(Renderer& renderer, const Affine& world, Color color) override;

private:
    Picture image_;
};

/// A picture that changes while pressed and when disabled. Touch-enabled from the start.
class Button : public Widget {
public:
    static Ref<Button> create(std::string_view normal = {}, std::string_view pressed = {},
                              std::string_view disabled = {});
    Button();
    /// Empty names leave that picture as it is; without a pressed one the button darkens.
    void setPictures(std::string_view normal, std::string_view pressed = {}, std::string_view disabled = {});
    /// The normal picture.
    SpriteFrame* frame() const { return normal_.frame; }
    void setFrame(SpriteFrame* frame);
    void setSliced(Rect middle);
    void setFlippedX(bool flipped);

protected:
    Ref<Widget> createClone() const override { return make<Button>(); }
    void copyTo(Widget& copy) const override;
    void draw(Renderer& renderer, const Affine& world, Color color) override;

private:
    Picture normal_;
    Picture pressed_;
    Picture disabled_;
};

/// A picture shown from the left up to a percentage, 0 to 100.
class LoadingBar : public Widget {
public:
    static Ref<LoadingBar> create(std::string_view file = {});
    void setPicture(std::string_view file);
    void setSliced(Rect middle);
    /// Clamped to 0 to 100.
    float percent() const { return percent_; }
    void setPercent(float percent);

protected:
    Ref<Widget> createClone() const override { return make<LoadingBar>(); }
    void copyTo(Widget& copy) const override;
    void draw(Renderer& renderer, const Affine& world, Color color) override;

private:
    Picture fill_;
    float percent_ = 100;
};

/// A box with a tick. Its touch handler gets `Ended` before the box changes.
class CheckBox : public Widget {
public:
    static Ref<CheckBox> create(std::string_view box = {}, std::string_view tick = {});
    CheckBox();
    void setPictures(std::string_view box, std::string_view tick);
    bool isChecked() const { return checked_; }
    void setChecked(bool checked) { checked_ = checked; }

protected:
    Ref<Widget> createClone() const override { return make<CheckBox>(); }
    void copyTo(Widget& copy) const override;
    void draw(Renderer& renderer, const Affine& world, Color color) override;
    void onReleased() override { checked_ = !checked_; }

private:
    Picture box_;
    Picture tick_;
    bool checked_ = false;
};

}  // namespace engine
