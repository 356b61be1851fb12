#pragma once

#include <map>
#include <string>

#include "engine/action/Actions.h"
#include "engine/ui/Scroll.h"

enum MY_LIST_VIEW_DIR { MY_LIST_VIEW_VERTICAL = 1, MY_LIST_VIEW_HORIZONTAL = 2 };

/// Where a scroll bar without a track stands.
enum ScrollBarDir { SCROLL_BAR_DOWN = 0, SCROLL_BAR_UP = 1, SCROLL_BAR_LEFT = 2, SCROLL_BAR_RIGHT = 3 };

/// A list whose entries are groups of several items: the rows of a vertical one, the columns of a horizontal one.
///
/// Its set-up has an order: size, direction, item model, margins, items in a group, then the items; the scroll bar once
/// the list has its parent and its items.
class CMyListView : public engine::ListView {
public:
    static engine::Ref<CMyListView> create() { return engine::make<CMyListView>(); }

    /// Items in a group; set before the first item comes.
    void setMaxNumInListGroup(int count) { maxNumInListGroup_ = count; }
    /// As many as fit, by the list's size and the item model.
    void autoMaxNumInListGroup();
    /// Without an item model only the groups are set apart.
    void MySetItemMargin(float margin);
    /// A vertical list takes the first for both directions, a horizontal one the second.
    void MySetItemMargin(float vertical, int horizontal);
    /// What has to lie between scaled items so that the margin shows, across and up.
    engine::Vec2 getRealMargin(const engine::Widget* item, float margin) const;

    void MyPushBackCustonItem(engine::Widget* item);
    void MyPushBackDefaultItem() { MyPushBackCustonItem(getItemModelbyClone()); }
    engine::Ref<engine::Widget> getItemModelbyClone() const { return itemModel() ? itemModel()->clone() : nullptr; }
    engine::Widget* _MyGetModelItem() const { return itemModel(); }
    /// Of the widget and everything in it.
    void setChildTag(engine::Widget* widget, int tag);

    int MyGetItemsNum() const;
    /// Null outside the list.
    engine::Widget* MyGetItem(int index) const;
    engine::Widget* MyGetItem(int column, int group) const;
    engine::Widget* operator[](int index) const { return MyGetItem(index); }
    /// The others keep their places.
    void MyRemoveItem(int index);
    /// The place in its group of the item that a registered button belongs to, -1 for any other button.
    int MyGetIndex(engine::Widget* button) const;

    // The item whose button was released last.
    int getSelectMainListIndex() const { return hasDirection() ? currentIndex() : -1; }
    int getSelectGroupListIndex() const { return hasDirection() ? selectInGroupIndex_ : -1; }
    int getSelectRow() const { return isVertical() ? getSelectMainListIndex() : getSelectGroupListIndex(); }
    int getSelectCol() const { return isVertical() ? getSelectGroupListIndex() : getSelectMainListIndex(); }
    int getSelectIndex() const;
    engine::Widget* getSelectWidget() const { return MyGetItem(getSelectIndex()); }
    engine::Widget* getSelectWidget(const std::string& name) const;

    /// Registers the button of that name in an item; the handler hears its touches, the list's listener its releases.
    void addItemButtonCallBack(int index, const std::string& name, const engine::Widget::TouchHandler& handler = {});
    /// Hears of every released item button, with event 1; one listener, the last.
    void addMyListEventListener(const engine::Callback<engine::Widget*, int>& listener) { listener_ = listener; }

    /// A bar that shows while a finger moves the list; `background` is its track or null. `sizeByContent` gives them
    /// sizes and not scales, `fitToList` makes the track as long as the list and the bar as its visible share.
    void setScrollBar(ScrollBarDir dir, engine::Node* bar, engine::Node* background, bool sizeByContent,
                      bool fitToList);
    /// How the bar comes and goes, needed for it to show at all. Null: fades of 0.3 s. The first call holds.
    void setScrollBarAction(const engine::Ref<engine::Action>& show, const engine::Ref<engine::Action>& hide);
    /// Two pictures that show which way the list is being dragged; either may be null.
    void setTransitionImage(engine::Node* head, engine::Node* tail);
    bool needShowScrollBar() const;

protected:
    /// Each move of a finger that began on the list.
    virtual void handleMoveLogic(const engine::Touch& touch);
    void handleMove(const engine::Touch& touch) final { handleMoveLogic(touch); }
    void touchEnded(const engine::Touch& touch) override;
    bool scrollChildren(float dx, float dy) override;
    void onEnter() override;
    void onExit() override;

private:
    struct MyListData : engine::Object {  // on each registered button
        engine::WeakRef<engine::Widget> item;
        engine::Widget::TouchHandler handler;
    };
    bool isVertical() const { return direction() == engine::Direction::Vertical; }
    bool hasDirection() const { return isVertical() || direction() == engine::Direction::Horizontal; }
    /// The one that counts for this direction.
    float margin() const { return isVertical() ? verticalListMargin_ : horizontalListMargin_; }
    void setGroupSpacing(float withoutModel);
    void _ItemButtonCallBack(engine::Widget* sender, engine::TouchCode code);

    // Scroll bar and hints.
    void placeWithoutTrack(ScrollBarDir dir, engine::Node* bar) const;
    void _insertAction(int tag, const engine::Ref<engine::Action>& action);
    engine::Ref<engine::Action> _getAction(int tag) const;
    bool _canRunScrollBarAction() const;
    /// The track with the bar in it, or the bar alone, or null.
    engine::Node* fadingRoot() const { return scrollBarBg_ ? scrollBarBg_.get() : scrollBar_.get(); }
    void showScrollBar();
    void hideScrollBarUpdate(float);
    void _updateScrollBar();
    void _transitionAction(float step);

    int selectInGroupIndex_ = 0;
    int maxNumInListGroup_ = 1;
    bool moving_ = false;  // by a finger
    float verticalListMargin_ = 0;
    float horizontalListMargin_ = 0;
    engine::Callback<engine::Widget*, int> listener_;

    engine::WeakRef<engine::Node> scrollBar_;
    engine::WeakRef<engine::Node> scrollBarBg_;
    engine::Size scrollBarSize_;  // of the whole track
    engine::Vec2 scrollBarOrigin_;
    engine::WeakRef<engine::Node> headImage_;
    engine::WeakRef<engine::Node> tailImage_;
    std::map<int, engine::Ref<engine::Action>> fades_;  // patterns; copies run
};

/// The root itself when the name is empty, otherwise the first descendant of that name, or null.
inline engine::Widget* seekWidgetByName(engine::Widget* root, const std::string& name) {
    return name.empty() || !root ? root : root->find<engine::Widget>(name).get();
}
/// Stops everything else that runs on the node first.
inline void runActionAfterStop(engine::Node* node, const engine::Ref<engine::Action>& action) {
    node->stopAllActions();
    node->run(action);
}
