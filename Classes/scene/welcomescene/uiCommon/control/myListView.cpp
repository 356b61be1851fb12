#include "uiCommon/control/myListView.h"

#include <algorithm>

#include "engine/base/Log.h"

using engine::Node;
using engine::Ref;
using engine::Size;
using engine::Vec2;
using engine::Widget;

void CMyListView::autoMaxNumInListGroup() {
    if (!itemModel()) return;
    if (!hasDirection()) return engine::log("not support diretion!");
    const Size model = itemModel()->size();
    const float room = isVertical() ? size().width : size().height;
    const float length = isVertical() ? model.width : model.height;
    const float step = length + margin();
    const bool fits = model != Size{} && step >= 1;
    if (!engine::expect(fits, "CMyListView::autoMaxNumInListGroup", "modelSize can't be Zero!")) return;
    maxNumInListGroup_ = static_cast<int>(room / step);
    // The last item needs no margin behind it.
    if (static_cast<float>(static_cast<int>(room) % static_cast<int>(step)) >= length) ++maxNumInListGroup_;
    maxNumInListGroup_ = std::max(maxNumInListGroup_, 1);  // also in a list without room
}

Vec2 CMyListView::getRealMargin(const Widget* item, float margin) const {
    return {margin - item->size().width * (1 - item->scaleX()), margin - item->size().height * (1 - item->scaleY())};
}

void CMyListView::MySetItemMargin(float margin) {
    if (itemModel()) verticalListMargin_ = horizontalListMargin_ = margin;
    setGroupSpacing(margin);
}

void CMyListView::MySetItemMargin(float vertical, int horizontal) {
    if (itemModel()) {
        verticalListMargin_ = vertical;
        horizontalListMargin_ = static_cast<float>(horizontal);
    }
    setGroupSpacing(std::max(vertical, static_cast<float>(horizontal)));
}

void CMyListView::setGroupSpacing(float withoutModel) {
    if (!itemModel()) {
        engine::log(
            "MyListView Warning: if your item scale not be 1.0f when use MySetItemMargin, pls setItemModel first!");
        setSpacing(withoutModel);
    } else if (hasDirection()) {
        const Vec2 real = getRealMargin(itemModel(), margin());
        setSpacing(isVertical() ? real.y : real.x);
    }
}

void CMyListView::MyPushBackCustonItem(Widget* item) {
    if (!item || maxNumInListGroup_ < 1) return;
    if (maxNumInListGroup_ == 1) return append(item);
    if (!hasDirection()) return;
    const int count = MyGetItemsNum();
    const int place = count % maxNumInListGroup_;
    const Size s = item->size();
    const Vec2 real = getRealMargin(item, margin());

    Ref<Widget> group = place == 0 ? nullptr : at(count / maxNumInListGroup_);
    const bool isNew = !group;
    if (isNew) {
        const auto most = static_cast<float>(maxNumInListGroup_);
        group = Widget::create();
        group->setAnchor({0, 0});
        group->setSize(isVertical() ? Size{(s.width + real.x) * most, s.height}
                                    : Size{s.width, (s.height - real.y) * most});
    }
    const auto before = static_cast<float>(place);
    const Vec2 anchor = item->anchor();
    if (isVertical()) {
        item->setPosition(before * (s.width + real.x) + s.width * anchor.x, anchor.y * group->size().height);
    } else {
        item->setPosition(-anchor.x * group->size().width, before * (s.height + real.y) + s.height * anchor.y);
    }
    group->addChild(item);
    if (isNew) append(group);
}

void CMyListView::setChildTag(Widget* widget, int tag) {
    if (!widget) return;
    widget->setTag(tag);
    for (const auto& child : widget->children()) setChildTag(dynamic_cast<Widget*>(child.get()), tag);
}

int CMyListView::MyGetItemsNum() const {
    if (maxNumInListGroup_ < 1) return 0;
    if (maxNumInListGroup_ == 1) return count();
    std::size_t sum = 0;
    for (const auto& group : items()) sum += group->children().size();
    return static_cast<int>(sum);
}

Widget* CMyListView::MyGetItem(int index) const {
    if (maxNumInListGroup_ < 1) return nullptr;
    return MyGetItem(index % maxNumInListGroup_, index / maxNumInListGroup_);
}

Widget* CMyListView::MyGetItem(int column, int group) const {
    Widget* entry = at(group);
    if (!entry || column < 0 || column >= maxNumInListGroup_) return nullptr;
    if (maxNumInListGroup_ == 1) return entry;
    const engine::Children inGroup = entry->children();
    const auto place = static_cast<std::size_t>(column);
    return place < inGroup.size() ? dynamic_cast<Widget*>(inGroup[place]) : nullptr;
}

void CMyListView::MyRemoveItem(int index) {
    if (Widget* item = MyGetItem(index)) item->remove();
}

int CMyListView::MyGetIndex(Widget* button) const {
    if (!button) return -1;
    if (maxNumInListGroup_ < 2) return 0;
    const auto* data = button->userObject<MyListData>();
    const Widget* group = at(currentIndex());
    if (!data || !group) return -1;
    const engine::Children inGroup = group->children();
    const auto* found = std::find(inGroup.begin(), inGroup.end(), data->item.get());
    return found == inGroup.end() ? -1 : static_cast<int>(found - inGroup.begin());
}

int CMyListView::getSelectIndex() const {
    return hasDirection() ? selectInGroupIndex_ + currentIndex() * maxNumInListGroup_ : -1;
}

Widget* CMyListView::getSelectWidget(const std::string& name) const {
    return seekWidgetByName(getSelectWidget(), name);
}

void CMyListView::addItemButtonCallBack(int index, const std::string& name, const Widget::TouchHandler& handler) {
    Widget* item = MyGetItem(index);
    Widget* button = seekWidgetByName(item, name);
    if (!button) return;
    auto data = engine::make<MyListData>();
    data->item = item;
    data->handler = handler;
    button->setUserObject(data);
    button->onTouch(this, &CMyListView::_ItemButtonCallBack);
    button->setTouchEnabled(true);
}

void CMyListView::_ItemButtonCallBack(Widget* sender, engine::TouchCode code) {
    if (code == engine::TouchCode::Ended) {
        selectInGroupIndex_ = MyGetIndex(sender);
        const auto listener = listener_;
        listener(sender, 1);
    }
    if (const Ref<MyListData> data = sender->userObject<MyListData>()) data->handler(sender, code);
}

void CMyListView::handleMoveLogic(const engine::Touch& touch) {
    ListView::handleMove(touch);
    moving_ = true;
}

void CMyListView::touchEnded(const engine::Touch& touch) {
    ListView::touchEnded(touch);
    moving_ = false;
}

void CMyListView::onEnter() {
    ListView::onEnter();
    stopScrolling();
}

void CMyListView::onExit() {
    ListView::onExit();
    moving_ = false;
    // The timer that hides them rests now, and another list may share the hints.
    for (Node* node : {fadingRoot(), headImage_.get(), tailImage_.get()}) {
        if (!node) continue;
        node->stopAllActions();
        node->setOpacity(0);
    }
}
