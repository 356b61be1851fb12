/*
 * Offers the toll, robbery or occupation for the estate the player has reached and carries out his
 * choice. initLayerValue has to follow creation, because it copies the opponent that the handlers
 * read and then calls btnEvent to bind the buttons by buffs and estates held. Rob and occupy pass
 * through showMsgBox to clickFire, which starts a battle or, where a guard dog is kept, collects
 * the toll instead. Silver, protection and used props are changed in the local game data on the
 * way.
 */
#include "uiLogin/sceneHome/street/EventRobLayer.h"

#include <algorithm>

#include "base/AudioService.h"
#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "engine/core/Director.h"
#include "game/CBFun.h"
#include "game/Game.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "scene/warscene/WarScene.h"
#include "tool/VipCfgUtils.h"
#include "uiCommon/control/Forbidden.h"
#include "uiCommon/control/TextEffect.h"
#include "uiLogin/sceneHome/achievement/EventNofityInfo.h"
#include "uiLogin/sceneHome/generals/GeneralTipsLayer.h"
#include "uiLogin/sceneHome/items/BuyThingLayer.h"
#include "uiLogin/sceneHome/items/CBuyMobiltLayer.h"
#include "uiLogin/sceneHome/player/EstateSlots.h"
#include "uiLogin/sceneHome/street/EstateView.h"
#include "uiLogin/sceneHome/street/StreetShared.h"

using engine::Director;
using engine::Text;
using engine::TouchCode;
using engine::Widget;

namespace {

constexpr int kOccupyOrder = 1201;
constexpr int kRobStamina = 3;
constexpr float kLongToast = 1.5f;

struct Buffs {
    int first, last;
};
// Both ends belong to the range: codes 2201, 2202 and 2203 make occupying free, and 2204 doesn't.
constexpr Buffs kFreeOccupation{2201, 2203};
constexpr Buffs kNoFighting{2301, 2303};

bool inForce(Buffs codes) {
    return std::ranges::any_of(game()->getBuffList(), [codes](const BuffModule* buff) {
        return buff->count > 0 && buff->code >= codes.first && buff->code <= codes.last;
    });
}

}  // namespace

bool EventRobLayer::init() {
    if (!loadLayout("event_rob.csb")) return false;
    setCanTouchRect({0, 0, size().width, size().height});
    robButton_ = find<Widget>("btn_daJie");
    occupyButton_ = find<Widget>("btn_baZhan");
    EstateView::stroke(find("zhuFang")->find<Text>("zhuFang"));
    for (const char* figure : {"daJieNum", "baZhanNum", "timer"}) EstateView::outline(find<Text>(figure));
    for (const char* caption : {"dajie", "bazhan", "jiaofei"}) {
        TextEffect::caption(find<Text>(caption), TextEffect::kBold);
    }
    find<Text>("tiLiNum")->setText(std::to_string(kRobStamina));
    engine::Notifications::instance().observe(this, &EventRobLayer::btnEvent, news::kBoughtForRobbery);
    return true;
}

void EventRobLayer::initLayerValue(const OtherPlayerWithDiceModule* opponent, const std::string&, const std::string&,
                                   const std::string&, int estateCode) {
    // The copy comes first, since btnEvent reads canOccupy from it and initPanelGeneral its
    // generals. Later presses use it too, so the caller's record needn't outlive this call.
    opponent_ = *opponent;
    estateCode_ = estateCode;
    btnEvent();
    initPanelGeneral(find("zhuFangList"));
    find<Text>("daJieNum")->setText(std::to_string(opponent_.silver));
    find<Text>("baZhanLingNum_1")->setText(std::to_string(opponent_.toll));
    const RoadInfo* tile = EstateView::tileOf(estateCode);
    if (!tile) return;
    find<Text>("baZhanNum")->setText(std::to_string(EstateView::earningsOf(*tile)));
    find<Text>("timer")->setText(strFormat("/%dh", EstateView::hoursOf(*tile)));
    EstateView::showLevel(*tile, find<engine::ImageView>("buildingIcon"), find<engine::ImageView>("buildLv"));
}

void EventRobLayer::btnEvent() {
    onReleased("btn_jiaoFei", &EventRobLayer::clickJiaoQian);
    onReleased(robButton_.get(), &EventRobLayer::clickDajie);

    freeOccupation_ = inForce(kFreeOccupation);
    if (freeOccupation_) find<Text>("baZhanLingNum")->setText("0");
    if (inForce(kNoFighting)) setForbidden(robButton_);
    // Two bars with different reach: the no-fighting buff stops both battles, a false canOccupy
    // only the occupation.
    if (inForce(kNoFighting) || !opponent_.canOccupy) setForbidden(occupyButton_);

    // One whose time is over stays in the list until the next log-in.
    const auto held =
        std::ranges::count_if(game()->getEstateList(), [](auto* estate) { return estate->occupyTime > 0; });
    // The same button fights, sells or is barred. With a limit of 5, 4 held leads to the
    // occupation; 5 held leads to buying a slot as long as one is on sale, and to the barred mark
    // otherwise.
    if (held < countBuildMax()) {
        onReleased(occupyButton_.get(), &EventRobLayer::clickBazhan);
    } else if (EstateSlots::leftToBuy() > 0) {
        onReleased(occupyButton_.get(), &EventRobLayer::buyBuildMax, 1.2f);
    } else {
        markForbidden(occupyButton_);
    }
}

// --- Garrison ---

void EventRobLayer::initPanelGeneral(engine::Node* list) {
    for (Widget* portrait : EstateView::showGarrison(opponent_.generals, list)) {
        portrait->setTouchEnabled(true);
        portrait->onTouch(this, &EventRobLayer::clickGeneralImg);
    }
}

void EventRobLayer::clickGeneralImg(Widget* sender, TouchCode code) {
    engine::Scene* scene = Director::instance().scene();
    // The old tips go at whatever touch event arrives, and only Began puts up new ones, so lifting
    // the finger clears them.
    scene->removeChild(GeneralTipsLayer::kName);
    if (code != TouchCode::Began) return;
    // The portrait's tag is the index into the copied generals, so that list must keep its order
    // while the screen is open.
    const LOAD_GENERALS::DOWN_DATA& general = opponent_.generals[sender->tag()];
    const auto tips = GeneralTipsLayer::create(general.generalCode, general.level);
    if (!tips) return;
    tips->setPosition(sender->worldPosition());
    scene->addChild(tips, kMessageZ);
}

// --- Guide ---

void EventRobLayer::checkNewGuide() {
    if (inForce(kNoFighting)) return;  // a lesson's ring presses barred buttons too, so it waits for the next estate
    static constexpr struct {
        int mark, step, nextMark;
    } kLessons[] = {{FirstVisit::kNever, kGuideRob, 1}, {1, kGuideOccupy, 2}, {2, kGuidePayToll, 3}};
    const FirstVisit visits("eventBuild", kGuideRob);
    // One lesson a visit: the stored mark picks it and then moves on from kNever to 1, 2 and 3. At
    // 3 no entry matches and nothing is shown.
    for (const auto& [mark, step, nextMark] : kLessons) {
        if (visits.mark() != mark) continue;
        NewGuideLayer::gotoNewGuide(step);
        engine::Notifications::instance().observe(this, &EventRobLayer::showNewGuide, news::kGuideStep);
        showNewGuide();
        return visits.setMark(nextMark);
    }
}

// Runs once directly and again on guide news, so it looks up the current step itself. The toll
// step points at no button and fills the guide layer instead.
void EventRobLayer::showNewGuide() {
    if (NewGuideLayer::isThisStep(kGuideRob)) {
        NewGuideLayer::pointAt(robButton_, "GrogShopLayer", {this, &EventRobLayer::clickDajie});
    } else if (NewGuideLayer::isThisStep(kGuideOccupy)) {
        NewGuideLayer::pointAt(occupyButton_, "GrogShopLayer", {this, &EventRobLayer::clickBazhan});
    } else if (NewGuideLayer::isThisStep(kGuidePayToll)) {
        if (const auto guide = NewGuideLayer::showGuidLayer("GrogShopLayer", this))
            guide->setNewGuideInfo(kGuidePayToll);
    }
}

// --- Toll ---

void EventRobLayer::clickJiaoQian() {
    AudioService::sharePlayMusic()->playEffectByType(role()->sex == 1 ? "role_nan_jiao_fei.mp3"
                                                                      : "role_nv_jiao_fei.mp3");
    GlobalFunction::showMsg(strFormat("上交过路费：%d", opponent_.toll));
    payToll(false);
    kDeedPayToll.post();
}

// Both the voluntary and the forced toll end here; the flag goes along with the request to tell
// them apart. Local silver drops at once, without waiting for the reply.
void EventRobLayer::payToll(bool forcedByDog) {
    role()->subSliver(opponent_.toll);
    game()->tollPay(opponent_.toll, estateCode_, forcedByDog, {CBFun::getInstance(), &CBFun::NetCB_Fun});
    remove();
}

// --- Rob and occupy ---

void EventRobLayer::clickDajie() {
    // With 2 stamina the purchase screen opens, with 3 the robbery goes on. Nothing is deducted
    // here.
    if (role()->mobility < kRobStamina) return openOnScene(CBuyMobiltLayer::create(), kMessageZ);
    showMsgBox(WAR_TYPE_ROB);
    kDeedRob.post();
}

void EventRobLayer::clickBazhan() {
    if (game()->getPropCnt(kOccupyOrder) == 0) return BuyThingLayer::BuyPropWithCode(kOccupyOrder);
    showMsgBox(WAR_TYPE_OCCUPY);
    kDeedOccupy.post();
}

void EventRobLayer::showMsgBox(WAR_TYPE type) {
    // With no protection left, or an ownerId of 0, there is nothing to warn about and the attack
    // goes on; in the second case protect_time stays as it is.
    if (role()->protect_time <= 0 || opponent_.ownerId == 0) return clickFire(type);
    const auto onContinue = [this, type](Widget* sender, TouchCode code) {
        if (!GlobalFunction::isTouchEnded(sender, code)) return;
        role()->protect_time = 0;
        clickFire(type);
    };
    GlobalFunction::createUML("主公，您的房产目前处于保护状态，如果继续则不再受保护，是否继续？", kMessageZ,
                              {this, onContinue});
}

void EventRobLayer::clickFire(WAR_TYPE type) {
    if (game()->getGeneralsList().empty()) {
        return GlobalFunction::showMsg("主公，您还没有获得武将无法加入战斗", nullptr, kLongToast);
    }
    // The dog is checked before a battle is built, so the forced toll costs no occupy order, and
    // payToll closes the screen.
    if (opponent_.guardDogs > 0) {
        GlobalFunction::showMsg("对方的护卫犬防卫了你的攻击，上缴过路费", nullptr, kLongToast);
        return payToll(true);
    }
    if (const auto battle = WarScene::scene(type, opponent_.ownerId, opponent_.toll, opponent_.silver, estateCode_)) {
        // The order is spent only once the battle exists; if no scene could be made, the screen
        // just closes and the order stays in the bag.
        if (type == WAR_TYPE_OCCUPY && !freeOccupation_) game()->delProp(kOccupyOrder, 1);
        return giveWayTo(battle);
    }
    remove();
}

// --- One more estate ---

int EventRobLayer::countBuildMax() { return EstateSlots::count(); }

void EventRobLayer::buyBuildMax() {
    const int forVips = VipCfgUtils::shareInstance()->getCfgValue(game()->getVipInfo()->vipLevel).estateInc;
    if (EstateSlots::leftToBuy() + forVips < 1) {
        GlobalFunction::createUML("主公，霸占房产已达上限，您已是街区一霸。", kMessageZ, {});
    } else if (const int price = EstateSlots::price(); price > 0) {
        GlobalFunction::createUML(strFormat("房产已达上限，是否消耗%d金元宝购买一处房产上限?", price), kMessageZ,
                                  {this, &EventRobLayer::clickOKBtn});
    }
}

void EventRobLayer::clickOKBtn(Widget* sender, TouchCode code) {
    if (GlobalFunction::isTouchEnded(sender, code)) EstateSlots::buy({this, &EventRobLayer::buyEstateCallBack});
}

void EventRobLayer::buyEstateCallBack(engine::Node*, const FullMessage& reply) {
    // A successful purchase frees the button to fight by replacing only its handler; a failed one
    // leaves the offer to buy in place.
    if (EstateSlots::takeReply(reply)) onReleased(occupyButton_.get(), &EventRobLayer::clickBazhan);
}
