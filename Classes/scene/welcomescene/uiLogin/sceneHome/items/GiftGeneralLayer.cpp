/*
 * Shows one prize as a short scene. `setGiftInfo` fills in the card or creates an item cell and
 * remembers it in `mainNode_`; `showJinnang` then places that node and flies it up and back;
 * `landed` adds the light and the stars. Taps are held off by the touch rectangle, which covers
 * the whole layout until the landing and is empty afterwards.
 */
#include "uiLogin/sceneHome/items/GiftGeneralLayer.h"

#include "base/GlobalFunction.h"
#include "base/ItemCode.h"
#include "base/News.h"
#include "engine/action/Actions.h"
#include "engine/core/Director.h"
#include "engine/node/Sprite.h"
#include "tool/AllGeneralCfgUtils.h"
#include "tool/PropsInfoUtils.h"
#include "uiLogin/sceneHome/generals/GeneralShared.h"
#include "uiLogin/sceneHome/items/PropItem.h"

using engine::ImageView;
using engine::Text;
using engine::Vec2;
namespace act = engine::act;

void GiftGeneralLayer::reveal(const GiftItemInfo& prize, int bagKind, int z, int tag) {
    const auto window = create();
    engine::Scene* scene = engine::Director::instance().scene();
    if (!window || !scene) return;
    // This has to come before `showJinnang`, which moves the `mainNode_` chosen here.
    window->setGiftInfo(prize);
    window->showJinnang(bagKind);
    scene->addChild(window, z, tag);
}

bool GiftGeneralLayer::init() {
    if (!loadLayout("NewWJ.csb")) return false;
    // With the whole layout counted as inside, `onTouchEnded` ignores taps on it while the prize
    // is still flying.
    setCanTouchRect(layoutRoot()->boundingBox());
    return true;
}

void GiftGeneralLayer::setGiftInfo(const GiftItemInfo& prize) {
    layoutRoot()->setTouchEnabled(true);
    // `landed` reads this flag later to choose the smaller light and the other stars for an item.
    isItem_ = !isGeneral(prize);
    find("Panel_Card")->setVisible(!isItem_);
    isItem_ ? showProp(prize) : showGeneral(prize);
}

void GiftGeneralLayer::showGeneral(const GiftItemInfo& prize) {
    mainNode_ = find<engine::Widget>("main");
    // For a general, `count` carries his grade, not a quantity.
    showCardGrade(this, prize.count);
    find<ImageView>("YuanHua")->setPicture(portraitFile(prize.code));
    find<ImageView>("GuoJia")->setPicture(GlobalFunction::getGuobiePng(prize.code));
    find<Text>("wjname")->setText(AllGeneralCfgUtils::shareInstance()->getGeneralCfgByCode(prize.code)->name);
    styleOnCard(find<Text>("wjname"), kCardInk);
    find<Text>("lv")->setText("1");
    styleOnCard(find<Text>("lv"), kBlackInk);
    find<Text>("name")->setText(prize.converted ? "您已获得该武将,自动转化为碎片" : "恭喜您获得新武将");
}

void GiftGeneralLayer::showProp(const GiftItemInfo& prize) {
    const std::string name = PropsInfoUtils::shareInstance()->getName(prize.code);
    find<Text>("name")->setText("恭喜您获得" + name + (isFragment(prize.code) ? "碎片" : ""));
    const auto cell = PropItem::createPrize(prize.code, prize.count);
    if (!cell) return;
    layoutRoot()->addChild(cell, 1);
    mainNode_ = cell.get();
}

Vec2 GiftGeneralLayer::centre() const { return {layoutRoot()->size().width / 2, layoutRoot()->size().height / 2}; }

void GiftGeneralLayer::showJinnang(int bagKind) {
    if (bagKind != kNoBag) {
        const auto bag = ImageView::create();
        showOpenedBag(bag, bagKind);
        bag->setAnchor({0.5f, 1});
        bag->setPosition(centre());
        // One layer below the prize, so that it seems to come out from behind the bag.
        layoutRoot()->addChild(bag, mainNode_->z() - 1);
    }
    mainNode_->setScale(0.3f);
    mainNode_->setAnchor({0.5f, 0.5f});
    mainNode_->setPosition(centre() + Vec2{0, -20});
    mainNode_->setVisible(true);
    // Moves, scales and turns at the same time, all within the given seconds.
    const auto fly = [](float seconds, Vec2 place, float scale, float turn) {
        return act::together(
            {act::moveTo(seconds, place), act::scaleTo(seconds, scale), act::rotateTo(seconds, 0, turn)});
    };
    // In 0.6 s the prize rises 240 above the centre, shrinking from 0.3 to 0.1 and turning to 120
    // degrees. In another 0.3 s it drops to the centre at full size, completing the turn to 360.
    // Only then does `landed` run.
    mainNode_->run(act::sequence({fly(0.6f, centre() + Vec2{0, 240}, 0.1f, 120), fly(0.3f, centre(), 1, 360),
                                  act::call({this, &GiftGeneralLayer::landed})}));
}

void GiftGeneralLayer::landed() {
    const auto light = engine::Sprite::create(kRevealLight);
    light->setPosition(centre());
    light->setScale(isItem_ ? 0.5f : 1);
    light->run(act::forever(act::rotateBy(5, 360)));
    layoutRoot()->addChild(light, mainNode_->z() - 1);
    const auto stars = engine::Particles::create(isItem_ ? "particle_daoju_star.plist" : "particle_star.plist");
    stars->setPosition(centre());
    layoutRoot()->addChild(stars, mainNode_->z());
    // An empty rectangle leaves no inside, so from here on a tap anywhere gets past the check in
    // `onTouchEnded`.
    setCanTouchRect({});
    layoutRoot()->setTouchEnabled(false);
}

void GiftGeneralLayer::onTouchEnded(const engine::Touch& touch) {
    if (isTouchInLayerInside(touch)) return;
    // `JinnangLayer` listens for this one to move its guide pointer on. The second notice follows
    // the removal, so it uses no member of the window.
    engine::notify(news::kGiftCloses);
    remove();
    engine::notify(news::kPrizeShown);
}
