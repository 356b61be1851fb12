/*
 * Shows one entry of the bag and carries out its use or sale. setPropInfo keeps a pointer to the
 * entry in prop_ and wires the two buttons; these set chosen_ to 1 and open the picker, whose plus
 * and minus change chosen_ and whose confirm button runs clickUseOkBtn or clickSellOkBtn. An item
 * used one at a time goes straight to clickUseOkBtn. A use is booked when the server replies,
 * whereas a sale changes the bag and the silver at once.
 */
#include "uiLogin/sceneHome/items/PropDetailInfoLayer.h"

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "engine/core/Director.h"
#include "game/Game.h"
#include "tool/PropsInfoUtils.h"
#include "uiCommon/control/Forbidden.h"
#include "uiCommon/control/HoldToRepeat.h"
#include "uiCommon/control/ItemPicture.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/items/PropsTipsLayer.h"

using engine::ImageView;
using engine::Text;
using engine::Widget;

namespace {

constexpr float kPortraitScale = 0.915f;
// Other values also mean usable, and let the player pick how many.
enum UseType { kUnusable = 0, kOneAtATime = 1 };

const PropsInfo* itemOf(int code) { return PropsInfoUtils::shareInstance()->getcontent(code); }

void embossLabel(Text* label) { TextEffect::enableShadowText(label, TextEffect::kBold, {255, 255, 255}, {0, -1}); }

/// Why using the item would be a waste, or null.
const char* whyUseless(int code) {
    // At or above the maximum counts as full. Codes outside the two ranges are never refused here.
    if (code >= 1005 && code <= 1007 && role()->mobility >= role()->mobility_max) return "体力值已满";
    if (code >= 1008 && code <= 1010 && role()->getMilitary() >= role()->military_max) return "军令值已满";
    return nullptr;
}

}  // namespace

// An item that the table doesn't know counts as unusable.
bool PropDetailInfoLayer::canUseInPack(int itemCode) {
    const PropsInfo* item = itemOf(itemCode);
    return item && item->useType != kUnusable;
}

void PropDetailInfoLayer::setPropInfo(PropModule* entry, int target) {
    if (!engine::expect(entry, "setPropInfo", "there is an entry")) return;
    prop_ = entry;
    target_ = target;
    // The layout is loaded on the first call; a later call refills the same window with another
    // entry.
    if (!layoutRoot() && !loadLayout("daoju_use.csb")) return;

    showPicture();
    showHeld(entry->count);
    // For an item missing from the table, name and description stay as they were.
    if (const PropsInfo* item = itemOf(entry->code)) {
        find<Text>("name")->setText(item->name);
        find<Text>("description")->setText(item->description);
    }
    for (const char* name : {"txt_use", "txt_sell"}) embossLabel(find<Text>(name));
    useButton_ = find<engine::Button>("btn_use");
    sellButton_ = find<engine::Button>("btn_sell");
    onReleased(useButton_, &PropDetailInfoLayer::clickUse);
    onReleased(sellButton_, &PropDetailInfoLayer::clickSale);
    // This concerns use alone; an unusable item can still be sold.
    setForbidden(useButton_, !canUseInPack(entry->code));
}

void PropDetailInfoLayer::showPicture() {
    const auto icon = find<ImageView>("daoJuIcon");
    const auto frame = find<ImageView>("daoJuframe");
    const bool portrait = showItem(prop_->code, icon, frame) && isFragment(prop_->code);
    find("iconBg")->setVisible(!portrait);
    icon->setScale(portrait ? kPortraitScale : 1);
    // Touch goes off first and showWhileHeld turns it on again, so the tips come up for whole
    // items but not for fragments, even when the window is refilled.
    frame->setTouchEnabled(false);
    if (!isFragment(prop_->code)) PropsTipsLayer::showWhileHeld(frame, prop_->code);
}

void PropDetailInfoLayer::showHeld(int count) { find<Text>("price")->setText(std::to_string(count)); }

// --- The picker -----------------------------------------------------------------------------------------------------

void PropDetailInfoLayer::clickUse() {
    // The window can outlive a picker, so a number chosen earlier must not carry over.
    chosen_ = 1;
    const PropsInfo* item = itemOf(prop_->code);
    if (!item) return;
    // With no picker, chosen_ is still 1 and exactly one is used.
    if (item->useType == kOneAtATime) return clickUseOkBtn();
    if (UIModelLayer* picker = openPicker("使用", &PropDetailInfoLayer::clickUseOkBtn)) {
        // The picker's layout is shared with the sale. Using an item earns no silver, so the
        // widgets for the proceeds are hidden.
        for (const char* name : {"sum", "silver2", "priceSum"}) picker->find(name)->setVisible(false);
    }
}

void PropDetailInfoLayer::clickSale() {
    chosen_ = 1;
    if (!itemOf(prop_->code)) return;
    if (UIModelLayer* picker = openPicker("出售", &PropDetailInfoLayer::clickSellOkBtn)) {
        picker->find<Text>("sum")->setText("收获");
    }
}

UIModelLayer* PropDetailInfoLayer::openPicker(const char* action, void (PropDetailInfoLayer::*confirm)()) {
    const auto picker = createDefault("daoju_buy_num.csb", "main");
    if (!picker->layoutRoot()) return nullptr;
    picker->showMengLayer(false);
    // The picker hangs on the scene, not on this window, so removing the window doesn't remove it;
    // closePicker has to. picker_ is a weak reference because the picker may go away by itself.
    engine::Director::instance().scene()->addChild(picker, z());
    picker_ = picker;

    repeatWhileHeld(picker->find<Widget>("jia"), {this, &PropDetailInfoLayer::clickAddBtn});
    repeatWhileHeld(picker->find<Widget>("jian"), {this, &PropDetailInfoLayer::clickMinusBtn});
    onReleased(picker->find<Widget>("btn_buy"), confirm);
    const auto label = picker->find<Text>("txt_buy");
    label->setText(action);
    embossLabel(label);
    // This comes after picker_ is set, since showChosen writes through it and does nothing while
    // it is null.
    showChosen();
    return picker;
}

void PropDetailInfoLayer::closePicker() {
    if (picker_) picker_->remove();
}

// The number wraps at both ends: with 5 held, plus goes from 5 to 1 and minus from 1 to 5.
void PropDetailInfoLayer::updateNumTxt(bool up) {
    if (up) {
        chosen_ = chosen_ < prop_->count ? chosen_ + 1 : 1;
    } else {
        chosen_ = chosen_ > 1 ? chosen_ - 1 : prop_->count;
    }
    showChosen();
}

// With 3 chosen of 5 held, at a sale price of 20, the picker reads "3/5" and "60".
void PropDetailInfoLayer::showChosen() {
    if (!picker_) return;
    picker_->find<Text>("buyNum")->setText(strFormat("%d/%d", chosen_, prop_->count));
    picker_->find<Text>("priceSum")->setText(std::to_string(chosenWorth()));
}

int PropDetailInfoLayer::chosenWorth() const {
    const PropsInfo* item = itemOf(prop_->code);
    // The product is formed in double, where a large count times a large price can't overflow as
    // it could in int. An unknown item is worth 0.
    return item ? truncated<int>(static_cast<double>(chosen_) * item->salePrice) : 0;
}

// --- Use and sale ---------------------------------------------------------------------------------------------------

void PropDetailInfoLayer::clickUseOkBtn() {
    // The check comes before closePicker, so a refused player still has the picker open.
    if (const char* reason = whyUseless(prop_->code)) return GlobalFunction::showMsg(reason);
    closePicker();
    // The label runs ahead of the server: with 5 held and 2 chosen it reads 3 at once. The reply
    // then replaces this with the count in the entry.
    showHeld(prop_->count - chosen_);
    if (chosen_ == prop_->count) remove();

    // The use is booked whether or not this window is still there.
    WaitingLayer::showLayer();
    game()->propUsed(prop_->code, chosen_,
                     [window = engine::WeakRef(this)](engine::Node* node, const FullMessage& reply) {
                         WaitingLayer::closeLyaer();
                         // The reply has to be booked before showHeld reads the count again, or
                         // the label would show the old number.
                         game()->revPropUsed(node, reply);
                         if (window) window->showHeld(window->prop_->count);
                     });
}

/// The sale is booked at once; what the server says to it isn't read.
void PropDetailInfoLayer::clickSellOkBtn() {
    // chosen_ isn't adjusted when the entry's count changes under an open picker, so it is checked
    // against the count again. Out of range, nothing is sold and both windows just close.
    if (chosen_ >= 1 && chosen_ <= prop_->count) {
        // The worth is worked out first, because chosenWorth reads the entry that delProp is about
        // to change.
        const int silver = chosenWorth();
        game()->saleProp(prop_->code, chosen_, {game(), &GameService::recvSalePropInfo});
        game()->delProp(prop_->code, chosen_);
        // The bag rebuilds its pages from the prop list on this news, so delProp must have run by
        // then.
        engine::notify(news::kPropsChanged, strFormat("出售成功,获得银币%d", silver));
        role()->addSliver(silver);
    }
    closePicker();
    remove();
}
