/*
 * Runs a visit to the street from loading to leaving, and the walk within each turn. Loading comes
 * first; `LoadFileEnd` builds the map and only then pushes the street as a scene of its own. A
 * throw sets the turn off and starts the map's walk, which may pause at a fork or go on in another
 * street before `endWalk` shows what the tile brought. The role's record carries street, tile and
 * heading from one map to the next, so it has to be written before `buildMap` reads it. `map_` is
 * null between two maps, and `mayAct` bars input for that time.
 */
#include "uiLogin/sceneHome/street/MainScene.h"

#include "base/AudioService.h"
#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "engine/core/Director.h"
#include "engine/io/Files.h"
#include "game/Game.h"
#include "platform/PlatFormDataWatch.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/NoticeLayer.h"
#include "uiLogin/sceneHome/MainTopInfo.h"
#include "uiLogin/sceneHome/items/BuyThingLayer.h"
#include "uiLogin/sceneHome/player/LevelUpGift.h"
#include "uiLogin/sceneHome/street/ControlDevilBoneLayer.h"
#include "uiLogin/sceneHome/street/EventMyHouseLayer.h"

using engine::Director;
using engine::FrameCache;

namespace {

constexpr int kFirstStreet = 2;  // every visit begins there
constexpr int kLordKind = 4;
constexpr int kMapZ = 1;
constexpr int kTopBarZ = 92;
constexpr int kForkZ = 95;  // the map, over all bars
constexpr int kPropShop = 2;

engine::Scene* scene() { return Director::instance().scene(); }

}  // namespace

// --- Coming and going ---

bool MainScene::init() {
    if (!scene() || !initToolBar()) return false;
    setColor({149, 171, 68});
    const auto topBar = MainTopInfo::create();
    topBar->readJson("topInfo.csb");
    topBar->hideButtn();
    addChild(topBar, kTopBarZ);
    // Set before the loading starts, because the backdrop names contain the street: street 2 gives
    // 9200.png and 52001.png to 82001.png.
    street_ = role()->street_id = kFirstStreet;

    auto& notifications = engine::Notifications::instance();
    notifications.observe(news::kMessageClosed, {this, [this](const engine::Payload&) { turn_.release(); }});
    notifications.observe(this, &MainScene::occupyBuildNotification, news::kEstateWon);
    notifications.observe(this, &MainScene::recBazanMsg, news::kEstateLost);
    notifications.observe(this, &MainScene::showNewGuide, news::kGuideStep);

    // Until it has a scene of its own the street belongs to the one it was opened from, and goes with that.
    openedFrom_ = scene();
    openedFrom_->setUserObject(this);
    loadingAllImg();
    return true;
}

void MainScene::loadingAllImg() {
    WaitingLayer::ShowGuanyuLayer();
    FrameCache::instance().addSheet("war_blood.plist");
    for (const std::string& picture : streetPictures(true)) addPreFile(picture);
    addPreFile("v1_qizi_zhaoyu.png");
    LoadBegin({});
}

// Loading asks for existing files only, leaving for all names that could have been loaded, which
// spares it the look at the disk: 4 series of 17 houses and 5 backdrops, 73 names.
std::vector<std::string> MainScene::streetPictures(bool existingOnly) const {
    constexpr int kMostHouses = 17;
    std::vector<std::string> pictures;
    for (const char* series : {"A-00", "B-00-0", "B-01-0", "B-02-0"}) {
        for (int number = 1; number <= kMostHouses; ++number) {
            const std::string house = series + std::to_string(number) + ".png";
            // A gap ends the series: if A-006.png is missing, A-007.png is not looked for.
            if (existingOnly && !engine::Files::instance().exists(house)) break;
            pictures.push_back(house);
        }
    }
    pictures.push_back(strFormat("9%d00.png", street_));
    for (const int backdrop : {5, 6, 7, 8}) pictures.push_back(strFormat("%d%d001.png", backdrop, street_));
    return pictures;
}

void MainScene::LoadFileEnd() {
    // Clearing the user object below may drop the last reference to the street while this method
    // still runs.
    const engine::Ref<MainScene> keep = this;
    WaitingLayer::CloseGuanyuLayer();
    if (!openedFrom_) return;
    openedFrom_->setUserObject(nullptr);
    if (openedFrom_.get() != scene() || !buildMap()) return;
    const auto own = engine::Scene::create();
    own->addChild(this);
    Director::instance().push(own);
}

// Serves the first street and each later one. On failure `map_` stays null, and the caller must
// give the street up: `LoadFileEnd` does not push it, `updateTime` leaves it.
bool MainScene::buildMap() {
    scene()->removeChild(kMapCoverTag);
    Pedestrian::initImageFrameCash();
    const auto map = MapLayer::create(street_, kLordKind, role()->direction, role()->tile_x, role()->tile_y);
    if (!map) {
        GlobalFunction::showMsg("加载地图文件失败", openedFrom_.get());
        return false;
    }
    map_ = map;
    die_->setMapLayer(map);
    map->addUserRoleListener(this);
    addChild(map, kMapZ, 1);
    showBuffBtn();
    return true;
}

void MainScene::show(bool shown) {
    setVisible(shown);
    if (map_) map_->setVisible(shown);
}

void MainScene::onEnter() {
    ColorLayer::onEnter();
    AudioService::sharePlayMusic()->playerMusicByType("scene.mp3");
    if (canGetRoadToll()) checkRoadTollMail();
    preloadWindows();
}

/// What would hold up the frame in which a window opens is decoded meanwhile. A battle empties the cache again.
void MainScene::preloadWindows() {
    const auto preload = [](const std::string& picture) {
        if (!engine::Files::instance().exists(picture)) return false;
        engine::TextureCache::instance().loadInBackground(picture, {});
        return true;
    };
    // The conditions do the loading, and each series ends at its first missing number. One counts
    // from pi_pei_0.png, the other from zhengshou_01.png.
    for (int sheet = 0; preload(strFormat("pi_pei_%d.png", sheet));) ++sheet;
    for (int coins = 1; preload(strFormat("zhengshou_%02d.png", coins));) ++coins;
    for (const char* postHouse : {"yz_course.png", "yz_hedge.png", "yz_lanes.png", "yz_picture_frame.png"})
        preload(postHouse);
}

void MainScene::onEntered() {
    NoticeLayer::getInstance()->replaySystemNotice(this);
    explainDefence();
}

void MainScene::onExit() { GlobalFunction::clearTexture(); }

void MainScene::beforeDraw() {
    if (turn_.runsOut()) {
        WaitingLayer::closeLyaer();
        GlobalFunction::showMsg("网络加载超时...");
    }
    // Pays the silver of an own estate when its panel was closed early or never opened. With
    // nothing owed the call returns at once, so it can run each frame.
    if (!ownPanel_ || !ownPanel_->parent()) EndRunEventAction();
    // The overlay holds off while a street window is open, so that the event box can be read
    // first.
    if (turn_.isStaying() && !hasWindow()) WaitingLayer::showLayer();
    updateToolBar();
    showTipFromRight();
}

void MainScene::clickbackBtn() {
    if (!mayAct()) return;
    engine::notify(news::kMapTouched);
    leave();
}

// Also reached without a map, when the next street could not be built. Silver still owed is
// credited first. After the pop no member is used, as the pop may release the street.
void MainScene::leave() {
    EndRunEventAction();
    if (map_) map_->remove();
    map_ = nullptr;
    for (const std::string& picture : streetPictures(false)) engine::TextureCache::instance().remove(picture);
    Director::instance().pop();
    FrameCache::instance().removeSheet(Pedestrian::getRoleFile(true));
}

void MainScene::showNewGuide() {
    if (NewGuideLayer::isThisStep(kGuideDefence)) {
        NewGuideLayer::pointAt(back_, "GrogShopLayer", {this, &MainScene::clickbackBtn}, this);
    } else if (NewGuideLayer::isThisStep(kGuideRemoteDice)) {
        NewGuideLayer::pointAt(remoteDice_.icon, "GrogShopLayer", {this, &MainScene::clickControlDevilBones}, this);
    }
}

// --- What begins a turn ---

/// That of a rival's estate hangs on the street itself.
bool MainScene::hasWindow() const { return scene()->child(kStreetWindowTag) || child(kStreetWindowTag); }

bool MainScene::mayAct() const { return map_ && turn_.mayAct() && die_->isFinishThrow() && !hasWindow(); }

void MainScene::clickDevBone(engine::Widget* sender) {
    if (mayAct() && DevilsBonesLayer::checkMobility()) die_->clickDevBone(sender, engine::TouchCode::Ended);
}

bool MainScene::onBeforeThrow() { return mayAct(); }

// `hasProp` is asked last because it opens an offer when the bag is empty.
void MainScene::clickControlDevilBones() {
    if (!mayAct() || !DevilsBonesLayer::checkMobility() || !hasProp(kRemoteDiceProp)) return;
    if (const auto faces = ControlDevilBoneLayer::create()) scene()->addChild(faces, 0, kStreetWindowTag);
}

// Plays a turn on the spot. The tile under the lord is dealt with as after a walk, but an event is
// shown at once, and a rival's estate when the reply to the search arrives.
void MainScene::clickStopBone() {
    if (!mayAct() || !DevilsBonesLayer::checkMobility()) return;
    const RoadInfo* road = roadUnderLord();
    if (!road) return;
    if (isPublicBuilding(road->buildID)) return GlobalFunction::showMsg("公共建筑前不能使用停留符", this);
    if (MapLayer::isClickSelfBuild(road->buildID)) return GlobalFunction::showMsg("自己的房产前不能使用停留木桩", this);
    map_->hiddenNotification();
    // Asked after the tile has been accepted, so that nobody is offered a prop for a place where
    // it is refused.
    if (!hasProp(kStayProp)) return;

    playLordVoice("role_nan_muzhuang.mp3", "role_nv_muzhuang.mp3");
    game()->propUsed(kStayProp, 1, {game(), &GameService::revPropUsed});
    buildEvent();
    if (arrival_.event) showEventMsg();
    // Charged after `buildEvent`, as in a walk: with one point left, `buildEvent` still sees 1 and
    // the turn ends at 0.
    role()->subMobility(1);
    updateBuffSta();
    LevelUpGift::showLevelUpLayer();
    PlatFormDataWatch::onEvent("停留卡次数");
}

// An offer still gives false, so after buying the player has to click again.
bool MainScene::hasProp(int code) {
    if (game()->getPropCnt(code) > 0) return true;
    if (const auto offer = BuyThingLayer::create(game()->getStoreData(code, kPropShop))) {
        scene()->addChild(offer, 0, kStreetWindowTag);
    } else {
        GlobalFunction::showMsg("商城中无此道具!");
    }
    return false;
}

// --- The walk ---

void MainScene::onAfterThrow(int value) {
    removeChild(kStreetPopUpTag);
    // Has to come before the walk: `buildEvent` runs before the first step, and its messages are
    // held back only while the turn is moving.
    turn_.setOff();
    map_->walk(value, kNoHeading, false);
}

void MainScene::placeRole(engine::Vec2 tile, int heading) const {
    role()->street_id = static_cast<std::int8_t>(street_);
    role()->tile_x = static_cast<int>(tile.x);
    role()->tile_y = static_cast<int>(tile.y);
    role()->direction = static_cast<std::int8_t>(heading);
}

// If the reply about a rival's estate is still out, the overlay goes up and `showArrival` finds no
// opponent; `callBackBuildEvent` then opens the window itself, since the turn has arrived.
void MainScene::endWalk(int, int, int) {
    turn_.arrive();
    if (turn_.awaitsReply()) WaitingLayer::showLayer();
    role()->subMobility(1);
    if (!arrival_.message.empty()) GlobalFunction::showMsg(arrival_.message);
    showArrival();
    LevelUpGift::showLevelUpLayer();
}

void MainScene::onDirectionChange(int remaining, int x, int y, int heading) {
    // Lifts the map from 1 to 95, above the top bar at 92, until `onClickBtn` puts it back.
    map_->setZ(kForkZ);
    map_->repositionCenter(x, y);
    offerDirections(*RoadUtils::shareInstance()->getBuildInfo(street_, tileAt(x, y)), heading, remaining);
}

void MainScene::onClickBtn(int heading, int steps) {
    map_->setZ(kMapZ);
    map_->removeChild(kMapCoverTag);
    map_->walk(steps, heading, true);
}

void MainScene::maplayerChange(int, int remaining, int x, int y, int heading, int street) {
    map_->remove();
    map_ = nullptr;
    // The old street's sheets are found by `street_`, so they go before it changes.
    for (const std::string& sheet : MapLayer::sheetsOf(street_)) FrameCache::instance().removeSheet(sheet);
    street_ = street;
    // Crossing over uses up one step: with 4 remaining, 3 are walked in the next street.
    entry_ = {tileAt(x, y), heading, remaining - 1};
    placeRole(entry_.tile, heading);
    once(this, &MainScene::updateTime, 1);
}

void MainScene::updateTime(float) {
    // Written a second time because a reconnect during the pause may have reloaded the role with
    // an older place, and `buildMap` would put the piece there.
    placeRole(entry_.tile, entry_.heading);
    buildMap() ? map_->walk(entry_.steps, kNoHeading, false) : leave();
}
