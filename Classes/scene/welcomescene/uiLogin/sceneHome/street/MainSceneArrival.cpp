/*
 * Deals with the tile a turn ends on, in two halves joined by `arrival_`. `buildEvent` resets it,
 * books an event or notes the silver of an own estate, and sends the report or the search for a
 * rival. `showArrival` reads it after the last step and opens the event box, the public building
 * or the estate's window. The reply to a search can come before or after the walk ends, and
 * whichever is later opens the rival's window. Silver of an own estate waits in `owedSilver_`
 * until `EndRunEventAction` credits it.
 */
#include <algorithm>

#include "base/AudioService.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "data/UserData.h"
#include "engine/core/Director.h"
#include "game/Game.h"
#include "platform/PlatFormDataWatch.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "scene/posthouse/PostHouse.h"
#include "tool/BuildingsUtils.h"
#include "tool/CHouseInfoUtils.h"
#include "tool/PropsInfoUtils.h"
#include "tool/StreetNOInfoUtils.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/street/BlackMarketLayer.h"
#include "uiLogin/sceneHome/street/EventMyHouseLayer.h"
#include "uiLogin/sceneHome/street/EventRobLayer.h"
#include "uiLogin/sceneHome/street/EventTopLayer.h"
#include "uiLogin/sceneHome/street/GrogShopLayer.h"
#include "uiLogin/sceneHome/street/MainScene.h"
#include "uiLogin/sceneHome/street/PromptMsgBox.h"
#include "uiLogin/sceneHome/street/StreetShared.h"
#include "uiLogin/sceneHome/street/TrainGround/TrainGround.h"
#include "uiLogin/sceneHome/street/UnLock.h"

using AchievementReward::VecData;
using engine::Ref;

namespace {

// Reported as well when a tile brings nothing, since the report also carries the place and heading
// of the role.
constexpr VecData kNothing{.type = 0, .count = 0};
// Estates have codes from here on; public buildings lie below, and 0 means that the tile has no
// building.
constexpr int kFirstEstate = 9001;
constexpr int kRobWindowZ = 95;
constexpr const char* kNoStaminaText = "行动力不足!";
enum SearchResult { kNoStamina = -2, kBeingRobbed = 1 };

/// By the kind of the event's tile, from 1.
constexpr const char* kEventSounds[][2] = {
    {"buff_zeng_yi.mp3", "event_qian_cai.mp3"},  {"buff_zeng_yi.mp3", "even_get_thing.mp3"},
    {"buff_zeng_yi.mp3", "even_dajie_up.mp3"},   {"buff_zeng_yi.mp3", "event_dao_ju.mp3"},
    {"buff_jian_yi.mp3", "even_dajie_down.mp3"}, {"buff_jian_yi.mp3", "event_zhan_dou.mp3"},
};

engine::Scene* scene() { return engine::Director::instance().scene(); }

void play(const char* sound) { AudioService::sharePlayMusic()->playEffectByType(sound); }

/// It stays in the list when it is used up. Null when the role never had one.
BuffModule* streetBuff() {
    const auto& buffs = game()->getBuffList();
    const auto found = std::ranges::find_if(buffs, MainScene::isEventCode, &BuffModule::code);
    return found == buffs.end() ? nullptr : *found;
}

/// The event whose buff is in force, or null.
const SubEvenInfo* runningEvent() {
    const BuffModule* buff = streetBuff();
    return buff && buff->count > 0 ? EventUtils::shareInstance()->getEvenInfo(buff->code) : nullptr;
}

// The first estate that he wins leads to his own defence. This device keeps how far that is, as he may close the
// program before he is back on the street.
enum FirstEstate { kNoneYet = -1, kWon, kDefenceExplained };

// Kept for each zone and role, so several lords on one device each get their own explanation. An
// absent entry reads as `kNoneYet`.
FirstEstate firstEstate() {
    const std::string lord = GlobalFunction::getStringByZoneAndRoleId();
    return static_cast<FirstEstate>(UserData::shareUserData()->intUserData(lord.c_str(), "first_ba_zhan", kNoneYet));
}

void setFirstEstate(FirstEstate now) {
    UserData::shareUserData()->setUserData(GlobalFunction::getStringByZoneAndRoleId().c_str(), "first_ba_zhan", now);
}

// Gives the different windows one function type, so that `showPublicBuild` can list them in a
// table. A window that could not be created passes through as null.
template <class Window>
Ref<UIModelLayer> toVisit() {
    const auto window = Window::create();
    if (window) window->checkNewGuide();
    return window;
}

}  // namespace

const RoadInfo* MainScene::roadUnderLord() const {
    return map_ ? RoadUtils::shareInstance()->getBuildInfo(street_, map_->getUserRoleSprite()->tile()) : nullptr;
}

// Null for a tile without a road record as well as for one without a building; `buildEvent` treats
// both as an event tile.
const BuildingInfo* MainScene::getCurposBuildingInfo() const {
    const RoadInfo* road = roadUnderLord();
    return road ? BuildingsUtils::shareInstance()->getBuildingInfo(street_, road->buildID) : nullptr;
}

// --- Before the first step: the books and the server ---

void MainScene::buildEvent() {
    const UserRoleSprite* piece = map_->getUserRoleSprite();
    // The report takes street, tile and direction from the role, so these are written before
    // anything is sent.
    placeRole(piece->tile(), piece->heading());
    // Without the reset, last turn's event, opponent or message would be shown again.
    arrival_ = {};
    const BuildingInfo* building = getCurposBuildingInfo();
    if (!building) return createEvent();
    arrival_.building = building->code;
    if (isPublicBuilding(building->code)) {
        // An empty callback asks nothing of the turn, so the building opens at the end of the walk
        // without waiting for the server.
        reportBuildingEvent(kNothing, {});
    } else if (MapLayer::isClickSelfBuild(building->code)) {
        // Fixed now, so that the amount reported is the one credited later, however long the walk
        // takes.
        arrival_.ownSilver = GlobalFunction::getOwnerYinbi(roadUnderLord());
        reportBuildingEvent({.type = AchievementReward::kSilver, .count = arrival_.ownSilver}, awaitReply());
    } else {
        if (role()->mobility < 1) tell(kNoStaminaText);
        map_->searchEstate(building->code, awaitReply(&MainScene::callBackBuildEvent));
    }
}

// The role gets the gain before the player sees it. An event of 200 silver adds 200 here, reports
// a count of 200, and shows "200" in the box when the walk is over.
void MainScene::createEvent() {
    const RoadInfo* road = roadUnderLord();
    const SubEvenInfo* event = road ? EventUtils::shareInstance()->getcontent(road->evenType) : nullptr;
    VecData gain = kNothing;
    if (event) {
        arrival_.event = *event;
        doEventThing(*event);
        const auto type = static_cast<std::int8_t>(event->confirmType);
        // Type 0 is reported as no gain, but the event is still shown, because `arrival_` already
        // holds it.
        if (type != 0) gain = {.type = type, .code = event->buffcode, .count = event->num};
    }
    reportBuildingEvent(gain, awaitReply());
}

void MainScene::doEventThing(const SubEvenInfo& event) {
    switch (event.confirmType) {
        case AchievementReward::kProp:
            return game()->addProp({.code = event.buffcode, .count = 1});
        case AchievementReward::kSilver:
            return role()->addSliver(event.num);
        case AchievementReward::kGold:
            return role()->addGold(event.num);
        case AchievementReward::kBuff: {
            const auto turns = static_cast<std::int8_t>(event.num);
            // A new street buff replaces the old one instead of adding to it: 2 turns left and a
            // new buff of 3 make 3, not 5. Changing the entry in place keeps a single street buff
            // in the list.
            BuffModule* held = streetBuff();
            if (!held) return game()->addBuff({event.buffcode, turns, AchievementReward::kBuff});
            held->code = event.buffcode;
            held->count = turns;
            return;
        }
        default:
            return;
    }
}

void MainScene::reportBuildingEvent(const VecData& gain, const ReplyCallback& done) {
    // Only gains with a code in the prop table are counted for the platform; plain silver has
    // none.
    if (const PropsInfo* prop = gain.code != 0 ? PropsInfoUtils::shareInstance()->getcontent(gain.code) : nullptr) {
        PlatFormDataWatch::get(prop->name, prop->type, gain.count, "街道事件获取");
    }
    game()->pbReport({.street = static_cast<std::int8_t>(street_),
                      .tileX = role()->tile_x,
                      .tileY = role()->tile_y,
                      .direction = role()->direction,
                      .items = {gain}},
                     done);
}

ReplyCallback MainScene::awaitReply(void (MainScene::*then)(const FullMessage&)) {
    // `ask` runs while the callback is being made, before the request is sent, so call this once
    // for each request. The number it gives lets `answer` turn down a reply that is no longer
    // wanted.
    return {this, [this, then, request = turn_.ask()](engine::Node*, const FullMessage& reply) {
                if (!turn_.answer(request)) return;
                // During the walk there is no overlay of this turn to close; `endWalk` raises it
                // only if the reply is still out.
                if (!turn_.isMoving()) WaitingLayer::closeLyaer();
                if (then) (this->*then)(reply);
            }};
}

void MainScene::callBackBuildEvent(const FullMessage& reply) {
    // The reply can also arrive in the second between two streets, when there is no map to take
    // the result.
    if (!GlobalFunction::isMsgSuccess(reply.status) || !map_) return;
    const OtherPlayerWithDiceModule* found = game()->PaseSearchResult(reply);
    if (!found) return;
    map_->setSearchResultModule(found);
    if (found->result == kNoStamina) tell(kNoStaminaText);
    if (found->result == kBeingRobbed) tell("此处正被他人抢夺!");
    // The messages above do not end the visit: the window follows whenever the estate is held by
    // someone.
    if (!found->held) return;
    arrival_.opponent = *found;
    if (!turn_.isMoving()) showSerchPlayerAction();
}

// Holds one message for `endWalk`, so a later one replaces an earlier one. On the spot there is no
// walk to wait for, and it is shown at once.
void MainScene::tell(const std::string& message) {
    if (turn_.isMoving()) {
        arrival_.message = message;
    } else {
        GlobalFunction::showMsg(message);
    }
}

// --- After the last step: what the player sees ---

void MainScene::showArrival() {
    if (arrival_.event) {
        // Goes before the box, which marks the first event. The other way round, this check would
        // find the mark 1 during that same event and start the guide one event early.
        checkEventGuide();
        showEventMsg();
    }
    updateBuffSta();
    // Tiles without a building land here too, with code 0, and match nothing in the table. An own
    // estate without silver opens no window.
    if (arrival_.building < kFirstEstate) {
        showPublicBuild();
    } else if (arrival_.ownSilver > 0) {
        showOwerBuildInfo();
    } else if (arrival_.opponent) {
        showSerchPlayerAction();
    }
}

/// The box marks the first event itself; this is for the second.
void MainScene::checkEventGuide() {
    const FirstVisit events("streetEvent", kGuideEvents);
    if (events.mark() != 1) return;
    NewGuideLayer::gotoNewGuide(kGuideEvent);
    showNewGuide();
    // From 2 on the check above fails, so the guide step is started once.
    events.setMark(2);
}

void MainScene::showEventMsg() {
    const SubEvenInfo& event = *arrival_.event;
    const auto box = PromptMsgBox::create();
    if (!box) return;
    box->checkNewGuide();
    box->showEvent(event.buffcode, event.type, event.propFile, std::to_string(event.num), event.content, event.name,
                   event.title, event.confirmType == AchievementReward::kBuff);
    openOnScene(box, 0, kStreetWindowTag);
    // Kinds from 1 to 6 have a row, and both of its sounds are played: kind 1 takes the first row.
    // Other kinds are silent.
    if (event.type < 1 || event.type > std::ssize(kEventSounds)) return;
    for (const char* sound : kEventSounds[event.type - 1]) play(sound);
}

/// Each turn takes one of the buff's, but for the turn that brought it.
void MainScene::updateBuffSta() {
    const bool isNew = arrival_.event && arrival_.event->confirmType == AchievementReward::kBuff;
    BuffModule* buff = streetBuff();
    if (buff && buff->count > 0 && !isNew) --buff->count;
    showBuffBtn();
}

// Needs a map. `buildMap` calls it too, because the piece of a new map has to be given the icon of
// a buff that is still running.
void MainScene::showBuffBtn() {
    UserRoleSprite* piece = map_->getUserRoleSprite();
    const SubEvenInfo* event = runningEvent();
    event ? piece->showBuffIcon(event->propFile, streetBuff()->count) : piece->hideBuffIcon();
}

void MainScene::clickBuffBtn() {
    const SubEvenInfo* event = runningEvent();
    if (event && !scene()->child(kStreetWindowTag)) GlobalFunction::showMsg(event->content, nullptr, 3);
}

void MainScene::showPublicBuild() {
    static constexpr struct {
        int code;
        Ref<UIModelLayer> (*create)();
        bool popsUp;
        const char* sound;
    } kBuildings[] = {
        {kTavern, toVisit<GrogShopLayer>, true, "event_jiu_guan.mp3"},
        {kTrainGround, toVisit<TrainGround>, false, "event_jiao_chang.mp3"},
        {kPostHouse, toVisit<PostHouse>, true, "event_yi_zhan.mp3"},
        {kBlackMarket, toVisit<BlackMarketLayer>, true, "event_hei_shi.mp3"},
    };
    for (const auto& building : kBuildings) {
        const auto window = building.code == arrival_.building ? building.create() : nullptr;
        // A window that could not be created is passed over without its sound.
        if (!window) continue;
        building.popsUp ? popUp(window) : scene()->addChild(window, 0, kStreetWindowTag);
        play(building.sound);
    }
}

void MainScene::popUp(UIModelLayer* window) {
    scene()->addChild(window);
    // The callback is meant for the panel of an own estate; for other windows it does nothing
    // unless silver is owed.
    map_->runEventAction(window, {this, &MainScene::EndRunEventAction}, 2);
}

// --- Estates ---

void MainScene::showOwerBuildInfo() {
    // Noted before the checks below, so the silver is credited even if no panel opens:
    // `beforeDraw` then finds no panel and pays in the next frame.
    owedSilver_ = arrival_.ownSilver;
    if (!MapLayer::isClickSelfBuild(arrival_.building)) return;  // lost since the server paid for it
    const auto panel = EventMyHouseLayer::create(arrival_.building);
    if (!panel) return;
    ownPanel_ = panel;
    addOwnerBar(panel)->initMateInfo(nullptr, panel->layoutRoot(), false);
    popUp(panel);
}

/// Comes as well when the panel is closed before its time.
void MainScene::EndRunEventAction() {
    // Called at the end of the panel's action, in each frame without a panel, and on leaving.
    // Clearing the amount keeps it to one payment: with 500 owed the first call adds 500, and the
    // next finds 0.
    if (owedSilver_ == 0) return;
    role()->addSliver(owedSilver_);
    if (ownPanel_ && ownPanel_->parent()) ownPanel_->playYinbiAct(owedSilver_);
    owedSilver_ = 0;
    game()->getEstateSiliver();  // a total that came during the walk holds it already
}

// Needs `arrival_.opponent`, so it is called only after a search has found a holder.
void MainScene::showSerchPlayerAction() {
    const auto window = EventRobLayer::create();
    if (!window) return;
    addChild(window, kRobWindowZ, kStreetWindowTag);
    EventTopLayer* bar = addOwnerBar(window);
    bar->createMateAction();
    showCombatLayer(*window);
    bar->initMateInfo(&*arrival_.opponent, window->layoutRoot(), true);
}

void MainScene::showCombatLayer(EventRobLayer& window) const {
    // There is a building here, because an opponent is only searched for on a tile that has one.
    const BuildingInfo& estate = *getCurposBuildingInfo();
    // The code holds quarter and house number: 9012 is number 12 in quarter 90.
    const std::string quarter = StreetNOInfoUtils::shareInstance()->getName(estate.code / 100);
    window.checkNewGuide();
    window.initLayerValue(&*arrival_.opponent, estate.name,
                          strFormat("【%s-第%d号】", quarter.c_str(), estate.code % 100), estate.png, estate.code);
}

void MainScene::occupyBuildNotification() {
    const RoadInfo* road = roadUnderLord();
    if (!arrival_.opponent || !road) return;
    EconoMycfgInfo economy;
    CHouseInfoUtils::shareInstance()->getHousInfo(road->buildType, economy);
    // Enters the estate in the player's own list at once. The configured time is in hours and is
    // kept in seconds: 8 becomes 28800.
    game()->addEstate({.estateId = arrival_.opponent->ownerId,
                       .buildingCode = road->buildID,
                       .secondCountdown = 1800,
                       .occupyTime = economy.occupyTime * 3600});
    map_->setBuildFlagNotification(road->buildID, true);
    // Later wins leave the mark alone, so the defence is not explained again.
    if (firstEstate() == kNoneYet) setFirstEstate(kWon);
}

// Runs whenever the street is entered, and so on the return from the first estate won. The mark is
// moved on before the guide starts, which makes this happen once. The notification comes back to
// `showNewGuide`, which points at the back button.
void MainScene::explainDefence() {
    if (firstEstate() != kWon) return;
    setFirstEstate(kDefenceExplained);
    UnLock::setUnLock(kUnlockDefence, true);
    NewGuideLayer::gotoNewGuide(kGuideDefence);
    engine::notify(news::kGuideStep);
}

// The payload is the building's code as text. If the visit's reply is still out, clearing the
// silver keeps `showArrival` from opening the panel and crediting it; once the reply is in, the
// amount stands.
void MainScene::recBazanMsg(const engine::Payload& estate) {
    queueTip({.message = "您有房产被霸占"});
    const int code = std::atoi(estate.text().c_str());
    if (map_) map_->setBuildFlagNotification(code, false);
    // The server has heard of the visit after the loss, and pays nothing.
    if (code == arrival_.building && turn_.awaitsReply()) arrival_.ownSilver = 0;
}
