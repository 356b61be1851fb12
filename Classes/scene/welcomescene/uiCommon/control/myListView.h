#pragma once

#include <string>

#include "engine/ui/Scroll.h"
#include "game/NotBuilt.h"

enum MY_LIST_VIEW_DIR { MY_LIST_VIEW_VERTICAL = 1, MY_LIST_VIEW_HORIZONTAL = 2 };

/// Where a scroll bar without a track stands.
enum ScrollBarDir { SCROLL_BAR_DOWN = 0, SCROLL_BAR_UP = 1, SCROLL_BAR_LEFT = 2, SCROLL_BAR_RIGHT = 3 };

/// A list whose entries are groups of several items: the rows of a vertical one, the columns of a horizontal one.
/// Stand-in: one item in each group, no scroll bar.
class CMyListView : public engine::ListView {
public:
    static engine::Ref<CMyListView> create() { return engine::make<CMyListView>(); }

    /// Items in a group; set before the first item comes.
    void setMaxNumInListGroup(int) { notBuilt("CMyListView::setMaxNumInListGroup"); }
    /// As many as fit, by the list's size and the item model.
    void autoMaxNumInListGroup() { notBuilt("CMyListView::autoMaxNumInListGroup"); }
    void MySetItemMargin(float margin) { setSpacing(margin); }
    void MySetItemMargin(float vertical, int /*horizontal*/) { setSpacing(vertical); }

    void MyPushBackCustonItem(engine::Widget* item) {
        if (item) append(item);
    }
    void MyPushBackDefaultItem() { appendDefault(); }
    engine::Ref<engine::Widget> getItemModelbyClone() const { return itemModel() ? itemModel()->clone() : nullptr; }
    engine::Widget* _MyGetModelItem() const { return itemModel(); }
    /// Of the widget and everything in it.
    void setChildTag(engine::Widget*, int) { notBuilt("CMyListView::setChildTag"); }

    int MyGetItemsNum() const { return count(); }
    engine::Widget* MyGetItem(int index) const { return at(index); }
    engine::Widget* MyGetItem(int /*column*/, int group) const { return at(group); }
    engine::Widget* operator[](int index) const { return MyGetItem(index); }
    /// The others keep their places.
    void MyRemoveItem(int index) { removeAt(index); }
    /// The place in its group of the item that a registered button belongs to.
    int MyGetIndex(engine::Widget* /*button*/) const { return 0; }

    // The item whose button was released last.
    int getSelectMainListIndex() const { return currentIndex(); }
    int getSelectGroupListIndex() const { return 0; }
    int getSelectRow() const { return currentIndex(); }
    int getSelectCol() const { return 0; }
    int getSelectIndex() const { return currentIndex(); }
    engine::Widget* getSelectWidget() const { return at(currentIndex()); }
    engine::Widget* getSelectWidget(const std::string& name) const {
        return getSelectWidget() ? getSelectWidget()->findFrom<engine::Widget>(name) : nullptr;
    }

    /// Registers the button of that name in an item; the handler hears its touches, the list's listener its releases.
    void addItemButtonCallBack(int /*index*/, const std::string& /*name*/,
                               const engine::Widget::TouchHandler& /*handler*/ = {}) {
        notBuilt("CMyListView::addItemButtonCallBack");
    }
    /// Hears of every released item button, with event 1; one listener, the last.
    void addMyListEventListener(const engine::Callback<CMyListView*, int>&) {
        notBuilt("CMyListView::addMyListEventListener");
    }

    /// A bar that shows while the list moves; `background` is its track or null.
    void setScrollBar(ScrollBarDir, engine::Node* /*bar*/, engine::Node* /*background*/, bool /*sizeByContent*/,
                      bool /*fitToList*/) {
        notBuilt("CMyListView::setScrollBar");
    }
    /// Null: fades of 0.3 s.
    void setScrollBarAction(const engine::Ref<engine::Action>& /*show*/, const engine::Ref<engine::Action>& /*hide*/) {}
    /// Two pictures that tell of more beyond the edges.
    void setTransitionImage(engine::Node* /*head*/, engine::Node* /*tail*/) {
        notBuilt("CMyListView::setTransitionImage");
    }
    bool needShowScrollBar() const { return innerSize().height > size().height; }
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
