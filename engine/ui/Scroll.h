#pragma once

#include <vector>

#include "engine/node/Layer.h"
#include "engine/ui/Widget.h"

namespace engine {

enum class Direction { None = 0, Vertical = 1, Horizontal = 2, Both = 3 };

/// A window on a larger content that the finger drags. Children go into the inner container.
///
/// A drag beyond a small threshold scrolls, and a pressed child gets `Cancelled`. The container is never smaller than
/// the view; in a vertical one y = view height - inner height shows the top and y = 0 the bottom.
class ScrollView : public Panel {
public:
    static Ref<ScrollView> create();
    ScrollView();

    void setDirection(Direction direction) { direction_ = direction; }
    Direction direction() const { return direction_; }
    void setBounce(bool bounces) { bounces_ = bounces; }
    bool isBouncing() const { return bounces_; }
    void setInertia(bool glides) { glides_ = glides; }
    Panel* inner() const { return inner_; }
    Size innerSize() const { return inner_->size(); }
    /// Grown to the view's size where smaller; the top left corner of the content stays in place.
    virtual void setInnerSize(Size size);
    Vec2 innerPosition() const { return inner_->position(); }
    void setInnerPosition(Vec2 position) { inner_->setPosition(position); }
    void addItem(Node* child, int z = 0, int tag = kNoTag) { inner_->addChild(child, z, tag); }
    void removeAllItems() { inner_->removeAllChildren(); }
    void setSize(Size size) override;

    void jumpToTop();
    void jumpToBottom();
    void jumpToLeft();
    /// 0 is the top or the left, 100 the other end.
    void jumpToPercent(float percent);
    void scrollToPercent(float percent, float seconds);
    /// Ends gliding, bouncing and `scrollToPercent`.
    void stopScrolling();
    bool isScrolling() const { return scrolling_ || dragging_; }

protected:
    Ref<Widget> createClone() const override { return make<ScrollView>(); }
    void copyTo(Widget& copy) const override;

    // These three are called for touches on the view itself and for those that a widget inside has claimed.
    virtual void touchBegan(const Touch& touch);
    virtual void handleMove(const Touch& touch);
    virtual void touchEnded(const Touch& touch);
    /// Moves the content: every drag step, glide step and bounce step goes through here. False when nothing moved.
    virtual bool scrollChildren(float dx, float dy);

    bool onTouchBegan(const Touch& touch) override;
    void onTouchMoved(const Touch& touch) override;
    void onTouchEnded(const Touch& touch) override;
    void onTouchCancelled(const Touch& touch) override;
    void onChildTouch(TouchCode code, Widget* child, const Touch& touch) override;
    void onEnter() override;
    void onExit() override;
    /// How far the content lies beyond its edge, to be given back by the bounce.
    Vec2 overshoot() const;

private:
    void glide(float seconds);
    Ref<Panel> inner_;
    Direction direction_ = Direction::Vertical;
    Vec2 speed_;
    Vec2 target_;
    float targetSeconds_ = 0;
    bool bounces_ = true;
    bool glides_ = true;
    bool dragging_ = false;
    bool scrolling_ = false;
    bool toTarget_ = false;
};

/// A scroll view whose entries stand in a row, from the top or the left.
class ListView : public ScrollView {
public:
    static Ref<ListView> create();
    ListView();

    /// What `appendDefault` copies.
    void setItemModel(Widget* model) { model_ = model; }
    Widget* itemModel() const { return model_; }
    void appendDefault();
    void insertDefault(int index);
    virtual void append(Widget* item);
    virtual void insert(Widget* item, int index);
    virtual void removeAt(int index);
    void removeLast();
    virtual void removeAllEntries();
    int count() const { return static_cast<int>(items_.size()); }
    /// Null outside the list.
    Widget* at(int index) const;
    int indexOf(const Widget* item) const;
    const std::vector<Ref<Widget>>& items() const { return items_; }
    void setSpacing(float spacing);
    float spacing() const { return spacing_; }
    /// The entry last touched, -1 before; it is set before the touched widget's own `Began` and `Ended`.
    int currentIndex() const { return current_; }

    /// Makes positions and sizes valid now instead of before the next drawing.
    virtual void layoutNow();
    void setSize(Size size) override;

protected:
    Ref<Widget> createClone() const override { return make<ListView>(); }
    void copyTo(Widget& copy) const override;
    void onChildTouch(TouchCode code, Widget* child, const Touch& touch) override;
    void beforeDraw() override;
    void changed() { stale_ = true; }

private:
    std::vector<Ref<Widget>> items_;
    Ref<Widget> model_;
    float spacing_ = 0;
    int current_ = -1;
    bool stale_ = false;
};

/// Pages side by side, turned by a swipe. No pages are legal.
class PageView : public Panel {
public:
    static Ref<PageView> create();
    PageView();
    void addPage(Widget* page);
    void removeAllPages();
    int pageCount() const { return static_cast<int>(pages_.size()); }
    Widget* page(int index) const;
    int currentPage() const { return current_; }
    void scrollToPage(int index);
    void jumpToPage(int index);
    /// Told once a page has settled.
    void onTurned(Callback<PageView*> handler) { turned_ = std::move(handler); }

protected:
    Ref<Widget> createClone() const override { return make<PageView>(); }
    void copyTo(Widget& copy) const override;
    bool onTouchBegan(const Touch& touch) override;
    void onTouchMoved(const Touch& touch) override;
    void onTouchEnded(const Touch& touch) override;
    void onTouchCancelled(const Touch& touch) override;
    void onChildTouch(TouchCode code, Widget* child, const Touch& touch) override;

private:
    void drag(const Touch& touch);
    void endDrag(const Touch& touch);
    void settle(float seconds);
    std::vector<Ref<Widget>> pages_;
    Ref<Panel> strip_;
    Callback<PageView*> turned_;
    int current_ = 0;
    bool settling_ = false;
    bool dragging_ = false;
};

class LayerScrollView;

/// Hears a layer scroll view move.
class ScrollDelegate {
public:
    virtual ~ScrollDelegate() = default;
    virtual void scrolled(LayerScrollView* /*view*/) {}
    virtual void zoomed(LayerScrollView* /*view*/) {}
};

/// A view on a container layer that is moved by its offset; the base of paged views.
class LayerScrollView : public Layer {
public:
    static Ref<LayerScrollView> create(Size view, Node* container = nullptr);
    LayerScrollView();

    void setContainer(Node* container);
    Node* container() const { return container_; }
    void setViewSize(Size size);
    Size viewSize() const { return view_; }
    void setContentSize(Size size);
    Size contentSize() const;
    void setDirection(Direction direction) { direction_ = direction; }
    Direction direction() const { return direction_; }
    void setBounce(bool bounces) { bounces_ = bounces; }
    void setDelegate(ScrollDelegate* delegate) { delegate_ = delegate; }
    ScrollDelegate* delegate() const { return delegate_; }

    Vec2 offset() const;
    /// At once; a running animation ends.
    void setOffset(Vec2 offset);
    /// Over `seconds`; a touch, a set or a new animation ends the running one.
    void setOffsetInDuration(Vec2 offset, float seconds);
    Vec2 minOffset() const;
    Vec2 maxOffset() const;
    bool isDragging() const { return dragging_; }
    /// The view's rectangle in the window.
    Rect viewRect() const;

protected:
    bool onTouchBegan(const Touch& touch) override;
    void onTouchMoved(const Touch& touch) override;
    void onTouchEnded(const Touch& touch) override;
    void onTouchCancelled(const Touch& touch) override;
    void beginChildren(Renderer& renderer, const Affine& world) override;
    void endChildren(Renderer& renderer) override;
    bool letsTouchThrough(Vec2 world) const override;
    /// The glide after a release is a timer of the view.
    void glide(float seconds);

    bool dragging_ = false;
    bool moved_ = false;
    Vec2 speed_;

private:
    void animate(float seconds);
    Ref<Node> container_;
    Size view_;
    ScrollDelegate* delegate_ = nullptr;
    Direction direction_ = Direction::Both;
    bool bounces_ = true;
    Vec2 from_, to_;
    float animationSeconds_ = 0, animationElapsed_ = 0;
};

/// Holds several layers with exactly one of them in the tree.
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
