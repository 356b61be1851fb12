/*
 * Holds the larger helpers that cells and their windows share: one picks a numbered picture if its
 * file exists, the other builds a list sized to its page, sets it up and fills it with finished
 * cells.
 */
#include "uiLogin/sceneHome/items/Cell.h"

#include "base/Format.h"
#include "engine/io/Files.h"
#include "uiCommon/control/myListView.h"

void showTreasure(engine::ImageView* image, int number) {
    // The 0 is fixed text, not padding: 3 gives "v1_chongzhi_image_03.png", but 12 would give
    // "..._012.png".
    const std::string file = strFormat("v1_chongzhi_image_0%d.png", number);
    if (image && engine::Files::instance().exists(file)) image->setPicture(file);
}

void addCellGrid(engine::Node* page, const engine::Node* window, std::string_view cellLayout, float margin,
                 const std::vector<engine::Ref<engine::Widget>>& cells) {
    const auto list = CMyListView::create();
    list->setSize(page->size());
    list->setItemModel(engine::loadLayout(cellLayout));
    list->MySetItemMargin(margin);
    list->autoMaxNumInListGroup();
    list->setTransitionImage(window->find("up"), window->find("down"));
    for (const auto& cell : cells) list->MyPushBackCustonItem(cell);
    page->addChild(list);
    GlobalFunction::addScrollBar(list);
}
