/*
 * Lists what a sweep brought, a row for each battle, in a window that grows with the rows. `init`
 * puts a list view in place of the layout's scroll view and takes the first fight as the model to
 * clone; `addReward` fills a clone, and `updateData` fits list, background and panel to the number
 * of battles.
 */
#include "uiLogin/sceneHome/fuben/OneKeyClearFubenLayer.h"

#include <algorithm>
#include <cmath>

#include "base/Format.h"
#include "engine/core/Director.h"
#include "game/Game.h"
#include "uiCommon/control/TextEffect.h"
#include "uiLogin/sceneHome/fuben/UIFubenSub.h"

using engine::Widget;

namespace {

/// Takes the last entry of that type out and gives its count, 0 without one.
int _selectReward(AchievementReward::Type type, UIFubenSub::Rewards& entries) {
    const auto found =
        std::find_if(entries.rbegin(), entries.rend(), [type](const auto& entry) { return entry.type == type; });
    if (found == entries.rend()) return 0;
    const int count = found->count;
    // The base of a reverse iterator lies one past its element, so it steps on first. With entries
    // A, B, C and B found, the next one is A, and its base is B.
    entries.erase(std::next(found).base());
    return count;
}

}  // namespace

void OnKeyClearFubenItem::setWidgetRoot(Widget* root) {
    // Without a root the row stays empty and its size unchanged.
    if (!root) return;
    setSize(root->size());
    addChild(root);
}

// The entries come by value because `_selectReward` takes some out; the caller's list stays whole.
void OnKeyClearFubenItem::setItemInfo(int battleNumber, UIFubenSub::Rewards entries) {
    const std::pair<const char*, std::string> texts[] = {
        {"title", "第" + _getNumerString(battleNumber) + "战"},
        {"lv", strFormat("Lv %d", role()->level)},
        {"expValue", strFormat("+%d", _selectReward(AchievementReward::kExp, entries))},
        {"coinValue", strFormat("+%d", _selectReward(AchievementReward::kSilver, entries))},
    };
    for (const auto& [name, text] : texts) {
        const auto label = find<engine::Text>(name);
        label->setText(text);
        TextEffect::textAddStroke(label, {0, 0, 0, 0}, TextEffect::kMedium, 2);
    }
    // Has to come after the texts: by then an experience and a silver entry are out, and what
    // remains is shown as props.
    UIFubenSub::setProps(entries, this);
}

std::string OnKeyClearFubenItem::_getNumerString(int number) {
    static const std::string kDigits[] = {"", "一", "二", "三", "四", "五", "六", "七", "八", "九"};
    if (number < 0) engine::log("Quelta-Warning: _getNumerString num is negative!");
    number = std::abs(number);
    if (number > 99) return std::to_string(number);
    if (number == 10) return "十";
    // The empty digit for 0 makes round tens come out right: 20 gives 二十, 23 gives 二十三 and 13
    // gives 一十三. A plain 0 gives an empty string.
    return (number > 10 ? kDigits[number / 10] + "十" : "") + kDigits[number % 10];
}

bool OneKeyClearFubenLayer::init() {
    if (!loadLayout("fuben_saoDangResult.csb")) return false;
    const auto place = find("ScrollView");
    if (!place) return false;
    backgroundSize_ = find("bg")->size();
    rowHeight_ = place->size().height;
    const auto list = CMyListView::create();
    list->setPosition(place->position());
    list->setSize(place->size());
    list->setItemModel(find<Widget>("fight1"));
    list->MySetItemMargin(0);
    place->parent()->addChild(list, place->z());
    // Goes last, since the list takes its position, size, parent and depth from it.
    place->remove();
    list_ = list;
    return true;
}

void OneKeyClearFubenLayer::addReward(const UIFubenSub::Rewards& entries) {
    const auto row = OnKeyClearFubenItem::create();
    row->setWidgetRoot(list_->getItemModelbyClone());
    // The row is numbered before it joins the list, hence the 1 added: the first battle finds 0
    // rows and becomes number 1.
    row->setItemInfo(list_->MyGetItemsNum() + 1, entries);
    list_->MyPushBackCustonItem(row);
}

void OneKeyClearFubenLayer::updateData() {
    const int battles = list_->MyGetItemsNum();
    if (!engine::expect(battles > 0, "OneKeyClearFubenLayer::updateData", "pls use addReward first!")) return;
    // Two rows show whole; of a third enough to invite scrolling.
    const float growth = battles == 1 ? 0 : std::trunc(rowHeight_ + (battles > 2 ? 50 : 0));
    // With a row height of 200 the list is 200 high for one battle, 400 for two and 450 from three
    // on. Both heights start from the values stored in `init`, so repeated calls don't add up.
    list_->setSize({list_->size().width, rowHeight_ + growth});
    const engine::Size size{backgroundSize_.width, backgroundSize_.height + growth};
    const auto panel = find("saoDangResult");
    panel->setSize(size);
    panel->find("bg")->setSize(size);
    panel->setY((engine::winSize().height - size.height) / 2);
    // The touch area follows the panel's final place and size, so it is set after both.
    setCanTouchRect({panel->position().x, panel->position().y, size.width, size.height});
}
