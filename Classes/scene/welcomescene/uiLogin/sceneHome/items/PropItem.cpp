/*
 * Shows an item's picture, frame and count in a cell and opens its details on a tap. create loads
 * the layout, and setInfo fills it and may be called again with another entry. The cell remembers
 * just the item code, so a tap looks the entry up afresh in the data store; createPrize builds the
 * same cell for display, with touches off.
 */
#include "uiLogin/sceneHome/items/PropItem.h"

#include "engine/core/Director.h"
#include "game/Game.h"
#include "uiCommon/control/ItemPicture.h"
#include "uiCommon/control/TextEffect.h"
#include "uiLogin/sceneHome/items/Cell.h"
#include "uiLogin/sceneHome/items/PropDetailInfoLayer.h"

using engine::ImageView;

engine::Ref<PropItem> PropItem::create() { return built(&PropItem::init); }

engine::Ref<PropItem> PropItem::createPrize(int itemCode, int count) {
    const auto cell = create();
    if (!cell) return nullptr;
    cell->setInfo({.code = itemCode, .count = count});
    // This has to follow setInfo, which turns touches on.
    cell->setTouchEnabled(false);
    return cell;
}

bool PropItem::init() {
    if (!loadCell(this, "package_item.csb")) return false;
    touchArea_ = find<Widget>("bagItem");
    touchArea_->onTouch(this, &PropItem::clickCell);
    return true;
}

void PropItem::setInfo(const PropModule& entry) {
    code_ = entry.code;
    setTouchEnabled(true);
    const auto number = find<engine::Text>("number");
    TextEffect::textAddStroke(number, {45, 27, 7}, TextEffect::kMedium, 2);
    number->setText(std::to_string(entry.count));
    // A fragment shown as a portrait goes without the background.
    const bool portrait = showItem(code_, find<ImageView>("icon"), find<ImageView>("frame")) && isFragment(code_);
    find("bg")->setVisible(!portrait);
}

// Touches land on the "bagItem" widget inside the layout, not on the cell itself, so the switch is
// passed on to it. init must have found it first.
void PropItem::setTouchEnabled(bool enabled) { touchArea_->setTouchEnabled(enabled); }

void PropItem::clickCell(Widget*, engine::TouchCode code) {
    if (!isCellReleased(this, code, 1.1f)) return;
    PropModule* entry = game()->getProp(code_);
    // The player may no longer hold the item, in which case the tap does nothing.
    if (!entry) return;
    const auto detail = PropDetailInfoLayer::create();
    detail->setPropInfo(entry, 0);
    engine::Director::instance().scene()->addChild(detail);
}
