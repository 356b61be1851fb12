/*
 * Lays prizes out on a board one at a time, in a loop driven by news. initInfo takes the next
 * prize from prizes_ and starts showing it; when news::kPrizeShown arrives, actionObs calls
 * initInfo again. An item that flies to its place posts that news at the end of its flight, while
 * a prize with a reveal leaves the board waiting until the player has closed it. The cursor shown_
 * ties the steps together, and once it reaches the end of the list the board takes the tap that
 * closes it.
 */
#include "uiLogin/sceneHome/items/KitTenOpen.h"

#include <algorithm>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/ItemCode.h"
#include "base/News.h"
#include "engine/action/Actions.h"
#include "tool/AllGeneralCfgUtils.h"
#include "tool/MysteryGiftCfgUtils.h"
#include "tool/PropsInfoUtils.h"
#include "uiLogin/sceneHome/generals/GeneralShared.h"
#include "uiLogin/sceneHome/items/GiftGeneralLayer.h"
#include "uiLogin/sceneHome/items/PropItem.h"

using engine::ImageView;
using engine::Text;
using engine::Widget;
namespace act = engine::act;

namespace {

/// The widget grows out of nothing at `start` and flies to where it stands now.
void action_move(Widget* widget, engine::Vec2 start, const engine::Ref<engine::Action>& afterwards = nullptr) {
    constexpr float kPause = 0.2f;
    constexpr float kFlight = 0.3f;
    // The sequence lasts 0.2 + 0.3 + 0.2 = 0.7 seconds before `afterwards` runs, so that is the
    // pace at which flying items follow one another.
    widget->run(act::sequence({act::delay(kPause), act::show(),
                               act::together({act::moveTo(kFlight, widget->position()), act::scaleTo(kFlight, 1)}),
                               act::delay(kPause), afterwards}));
    // The move to the start must come after the sequence is built, because moveTo reads the
    // widget's present position as its goal. Set earlier, the widget would fly from `start` to
    // `start`.
    widget->setPosition(start);
    widget->setScale(0);
}

/// Closing that reveal brings the next prize.
void showActionWj(const GiftItemInfo& general) { GiftGeneralLayer::reveal(general, kNoBag, kTopZ); }

}  // namespace

bool KitTenOpen::init(const std::vector<GiftItemInfo>& prizes, int bagKind) {
    if (!loadLayout("shop_wujiang_random10.csb")) return false;
    prizes_ = prizes;
    // The smaller size is taken so that resize can only shorten the list: twelve prizes become
    // ten, while three stay three and get no blank entries.
    prizes_.resize(std::min(prizes.size(), kPlaces));
    layoutRoot()->onTouch(this, &KitTenOpen::onClickClose);
    // Listening begins before initInfo shows the first prize, since the news that ends that prize
    // is what brings the second.
    engine::Notifications::instance().observe(this, &KitTenOpen::actionObs, news::kPrizeShown);
    jinangGif(bagKind);
    initInfo();
    return true;
}

void KitTenOpen::jinangGif(int bagKind) { showOpenedBag(find<ImageView>("jinnang"), bagKind); }

void KitTenOpen::initInfo() {
    // An empty list gets here on the first call, so such a board can be closed at once.
    if (shown_ == prizes_.size()) {
        layoutRoot()->setTouchEnabled(true);
        return;
    }
    const GiftItemInfo& prize = prizes_[shown_++];
    // shown_ has already been raised, and the widget names count from 1: prizes_[0] goes to
    // "award1" and "item1".
    const auto place = find<Widget>("award" + std::to_string(shown_));
    const auto label = find<Text>("item" + std::to_string(shown_));
    label->setVisible(true);
    isGeneral(prize) ? showGeneral(prize, &*place, &*label) : showProp(prize, &*place, &*label);
}

void KitTenOpen::showGeneral(const GiftItemInfo& prize, Widget* place, Text* label) {
    label->setText(AllGeneralCfgUtils::shareInstance()->getGeneralCfgByCode(prize.code)->name);
    // For a general, `count` holds his grade and not an amount; it picks the colour here and the
    // frame below.
    if (gradeRow(prize.count)) label->setColor(gradeColor(prize.count));
    place->find<ImageView>("icon")->setPicture(GlobalFunction::getPropsImageName(fragmentOfGeneral(prize.code)));
    GlobalFunction::setGenerlFrame(prize.count, place->find<ImageView>("frame"));
    // His place appears without a flight and posts no news from here, so the next prize waits for
    // his reveal.
    place->setVisible(true);
    showActionWj(prize);
}

void KitTenOpen::showProp(const GiftItemInfo& prize, Widget* place, Text* label) {
    if (const PropsInfo* item = PropsInfoUtils::shareInstance()->getcontent(prize.code)) {
        label->setText(strFormat("%s%s*%d", item->name.c_str(), isFragment(prize.code) ? "碎片" : "", prize.count));
        label->setColor(qualityColor(item->quality));
    }
    // The layout's own children make way for a PropItem cell. If that cell can't be made the place
    // stays empty, but the steps below still run and the board goes on.
    place->removeAllChildren();
    if (const auto cell = PropItem::createPrize(prize.code, prize.count)) {
        cell->setPosition(place->size().width / 2, place->size().height / 2);
        place->addChild(cell, 1);
    }
    // A converted prize keeps its item cell on the board, while the reveal gets the general that
    // changeToGen returns. It skips the flight, and with it the news, so that the board doesn't
    // move on under the open reveal.
    if (prize.converted) {
        place->setVisible(true);
        showActionWj(MysteryGiftCfgUtils::changeToGen(prize.code, prize.count));
    } else {
        action_move(label, label->position());
        // Label and place fly for the same time, but the news hangs on the place alone. Posted by
        // both, it would call initInfo twice for one prize.
        action_move(place, find("jinnang")->position(), act::call([] { engine::notify(news::kPrizeShown); }));
    }
}
