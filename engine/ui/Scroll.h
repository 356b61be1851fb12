#pragma once

#include <vector>

#include "engine/node/Layer.h"
#include "engine/ui/Widget.h"

namespace engine {

enum class Direction { None = 0, Vertical = 1, Horizontal = 2, Both = 3 };

/// How fast a finger moves, from its last few moves.
class FingerSpeed {
public:
    void start() { *this = {}; }
    void moved(Vec2 way) { way_ += way; }
    /// Once a frame while the finger is down.
    void tick(float seconds);
    /// Points a second.
    Vec2 speed() const;

private:
    Vec2 way_;
    float seconds_ = 0;
};

/// A window on a larger content that the finger drags. Children go into the inner container.
///
/// A drag beyond a small threshold scrolls, and a pressed child gets `Cancelled`. The container is never smaller than
/// the view; in a vertical one y = view height - inner height shows the top and y = 0 the bottom. Takes touches from
/// the start; switched off, it doesn't scroll either.
class ScrollView : public Panel {
public:
    static Ref<ScrollView> create();
    ScrollView();

    virtual void setDirection(Direction direction) { direction_ = direction; }
    Direction direction() const { return direction_; }
    void setBounce(bool bounces) { bounces_ = bounces; }
    Panel* inner() const { return inner_; }
    Size innerSize() const { return inner_->size(); }
    /// Grown to the view's size where smaller; the top left corner of the content stays in place.
    virtual void setInnerSize(Size size);
    Vec2 innerPosition() const { return inner_->position(); }
    void setInnerPosition(Vec2 position) { inner_->setPosition(position); }
    void addItem(Node* child) { inner_->addChild(child); }
    void addItem(Node* child, int z) { inner_->addChild(child, z); }
    void addItem(Node* child, int z, int tag) { inner_->addChild(child, z, tag); }
    void removeAllItems() { inner_->removeAllChildren(); }
    void setSize(Size size) override;

    void jumpToTop();
    /// Moves the inner container there, slowing down towards the end.
    void scrollTo(Vec2 innerPosition, float seconds);
    /// Ends gliding, bouncing and `scrollTo`; content beyond its edge is put back.
    void stopScrolling();
    bool isScrolling() const;

protected:
    Ref<Widget> createClone() const override { return make<ScrollView>(); }
    void copyTo(Widget& copy) const override;
    void copyChildrenTo(Widget& copy) const override;

    // These three are called for touches on the view itself and for those that a widget inside has claimed.
    virtual void touchBegan(const Touch& touch);
    /// Each move event.
    virtual void handleMove(const Touch& touch);
    /// Wherever the finger lifts, also after a mere tap.
    virtual void touchEnded(const Touch& touch);
    /// The finger was taken away; the content stays where it is.
    virtual void touchCancelled(const Touch& touch) { touchEnded(touch); }
    /// Moves the content: every drag step, glide step and bounce step goes through here. False when nothing moved.
    virtual bool scrollChildren(float dx, float dy);

    /// Takes the finger from the widget it pressed, which gets `Cancelled`. False when another scroll view has it.
    bool takeFinger();
    /// The finger has lifted, moving at `speed` (points a second): glides and bounces back.
    virtual void released(Vec2 speed);
    /// Gliding, bouncing or `scrollTo` has ended by itself.
    virtual void rested() {}
    /// Brings the content up to date before its ends are asked for.
    virtual void refresh() {}

    bool onTouchBegan(const Touch& touch) override;
    void onTouchMoved(const Touch& touch) override;
    void onTouchEnded(const Touch& touch) override;
    void onTouchCancelled(const Touch& touch) override;
    void onChildTouch(TouchCode code, Widget* child, const Touch& touch) override;
    void onExit() override;
    /// How far the content lies beyond its edge, to be given back by the bounce.
    Vec2 overshoot() const;

private:
    void followFinger(const Touch& touch, Widget* pressed);
    void loseFinger(const Touch& touch, bool cancelled);
    void halt();
    void tick(float seconds);
    Vec2 along(Vec2 way) const;
    Ref<Panel> inner_;
    Size content_;  // as asked for, before it grew to the view's size
    FingerSpeed finger_;
    WeakRef<Widget> pressed_;
    int fingerId_ = -1;
    Direction direction_ = Direction::Vertical;
    Vec2 speed_;
    Vec2 target_;
    float targetSeconds_ = 0;
    bool bounces_ = true;
    bool dragging_ = false;
    bool scrolling_ = false;
    bool toTarget_ = false;
    bool caught_ = false;  // this touch stopped a fast glide, so it presses nothing
};

/// A scroll view whose entries stand in a row, from the top or the left.
class ListView : public ScrollView {
public:
    static Ref<ListView> create();
    ListView();

    /// What entries are copied from, by whoever fills the list.
    void setItemModel(Widget* model) { model_ = model; }
    Widget* itemModel() const { return model_; }
    virtual void append(Widget* item);
    virtual void insert(Widget* item, int index);
    virtual void removeAt(int index);
    void removeLast();
    int count() const { return static_cast<int>(items_.size()); }
    /// Null outside the list.
    Widget* at(int index) const;
    int indexOf(const Node* item) const;
    const std::vector<Ref<Widget>>& items() const { return items_; }
    void setSpacing(float spacing);
    float spacing() const { return spacing_; }
    /// The entry last touched, -1 before; it is set before the touched widget's own `Began` and `Ended`.
    int currentIndex() const { return current_; }

    /// Makes positions and sizes valid now instead of before the next drawing.
    virtual void layoutNow();
    void setSize(Size size) override;
    void setDirection(Direction direction) override;

protected:
    Ref<Widget> createClone() const override { return make<ListView>(); }
    void copyTo(Widget& copy) const override;
    void copyChildrenTo(Widget& copy) const override;
    void onChildTouch(TouchCode code, Widget* child, const Touch& touch) override;
    void beforeDraw() override;
    void refresh() override;
    void changed() { stale_ = true; }

private:
    std::vector<Ref<Widget>> items_;
    Ref<Widget> model_;
    float spacing_ = 0;
    int current_ = -1;
    bool stale_ = false;
};

/// Pages side by side, each as large as the view, turned by a swipe. No pages are legal.
class PageView : public ScrollView {
public:
    static Ref<PageView> create();
    PageView();
    void addPage(Widget* page);
    int pageCount() const { return static_cast<int>(pages_.size()); }
    int currentPage() const { return current_; }
    void scrollToPage(int index);
    void jumpToPage(int index);
    /// Told once a page has settled.
    void onTurned(Callback<PageView*> handler) { turned_ = std::move(handler); }
    void setSize(Size size) override;

protected:
    Ref<Widget> createClone() const override { return make<PageView>(); }
    void copyChildrenTo(Widget& copy) const override;
    void released(Vec2 speed) override;
    void rested() override;

private:
    void placePages();
    std::vector<Ref<Widget>> pages_;
    Callback<PageView*> turned_;
    int current_ = 0;
};

class LayerScrollView;

/// Hears a layer scroll view move.
class ScrollDelegate {
public:
    virtual ~ScrollDelegate() = default;
    virtual void scrolled(LayerScrollView* /*view*/) {}
};

/// A view on a container layer that is moved by its offset; the base of paged views. Takes touches from the start.
class LayerScrollView : public Layer {
public:
    LayerScrollView();

    void setContainer(Node* container);
    Node* container() const { return container_; }
    void setViewSize(Size size) { setSize(size); }
    Size viewSize() const { return size(); }
    /// The container's size.
    void setContentSize(Size size);
    void setDirection(Direction direction) { direction_ = direction; }
    Direction direction() const { return direction_; }
    /// Not held; it outlives the view or takes itself out.
    void setDelegate(ScrollDelegate* delegate) { delegate_ = delegate; }

    /// Where the container's lower left corner lies in the view.
    Vec2 offset() const;
    /// Over `seconds`; a touch or a new animation ends the running one.
    void setOffsetInDuration(Vec2 offset, float seconds);
    Vec2 minOffset() const;
    /// The view's rectangle in the window.
    Rect viewRect() const;

protected:
    bool onTouchBegan(const Touch& touch) override;
    void onTouchMoved(const Touch& touch) override;
    void onTouchEnded(const Touch& touch) override;
    void onTouchCancelled(const Touch& touch) override;
    void onExit() override;
    void beginChildren(Renderer& renderer, const Affine& world) override;
    void endChildren(Renderer& renderer) override;
    bool letsTouchThrough(Vec2 world) const override;
    /// The glide after a release is a timer of the view.
    void glide(float seconds);

private:
    void animate(float seconds);
    void measure(float seconds) { finger_.tick(seconds); }
    void halt();
    void place(Vec2 offset);
    Ref<Node> container_;
    ScrollDelegate* delegate_ = nullptr;
    Direction direction_ = Direction::Both;
    FingerSpeed finger_;
    Vec2 speed_;
    Vec2 from_, to_;
    float animationSeconds_ = 0;
    float animationElapsed_ = 0;
    bool dragging_ = false;  // a finger is down on the view
    bool moved_ = false;     // and has gone beyond the threshold
};

/// Holds several layers with exactly one of them in the tree, at first the first.
class LayerSwitcher : public Layer {
public:
    static Ref<LayerSwitcher> create();
    void addLayer(Node* layer);
    /// Detaches the old layer and adds the new one as a direct child.
    virtual void switchTo(int index);
    int currentLayer() const { return current_; }
    int layerCount() const { return static_cast<int>(layers_.size()); }
    Node* layer(int index) const;

private:
    std::vector<Ref<Node>> layers_;
    int current_ = -1;
};

}  // namespace engine
