#pragma once

#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Notifications.h"
#include "engine/ui/Text.h"
#include "tool/EventUtils.h"
#include "uiCommon/control/LoadImages.h"
#include "uiLogin/sceneHome/street/DevilsBonesLayer.h"
#include "uiLogin/sceneHome/street/MapLayer.h"
#include "uiLogin/sceneHome/street/StreetBoard.h"
#include "uiLogin/sceneHome/street/StreetTurn.h"

class EventMyHouseLayer;
class EventRobLayer;
struct BuildingInfo;

/// The street, a board game: the player throws the die, his lord walks, and the tile he ends on brings an event, opens
/// a public building or leads to an estate. Each turn costs a point of stamina.
///
/// The tile is dealt with before the first step: the event is applied and reported, or the estate's owner asked for.
/// What the player sees of it comes when the walk has ended. `StreetTurn` keeps track of the two.
///
/// MainScene.cpp has the turn; the other MainScene… files the arrival, the tolls and the controls.
class MainScene : public engine::ColorLayer, public DevilsBonesListener, public UserRoleListener, public LoadImages {
public:
    /// A tip that slides in from the right edge.
    struct MsgInfo {
        std::string message;
        std::string icon;  // may be empty
        std::string besideIcon;
    };

    /// Loads the street's pictures behind an overlay, then pushes the street over the running scene. It never shows
    /// when that scene is left meanwhile, or the map is broken.
    static engine::Ref<MainScene> create() { return built(&MainScene::init); }
    /// Whether a buff comes from a street event. The role has one such at most.
    static bool isEventCode(int code) { return code >= 2101 && code <= 2503; }
    static int getBuildPrice(int level) { return level <= 10 ? 300 : 3 * level * level; }

    /// Null for a second between two streets.
    MapLayer* map() const { return map_.get(); }
    /// Whether the die can be thrown, a prop used or the street left.
    bool mayAct() const;
    void show(bool shown);
    /// Each tip has its six seconds, one after the other.
    void queueTip(MsgInfo tip) { tips_.push_back(std::move(tip)); }
    /// An amount that rises over the street and goes.
    void showNum(int amount, NUMTYPE coin);
    /// Says what the running buff does.
    void clickBuffBtn();
    /// From now on tolls are collected by a button, not on entering.
    void runGetRoadToll();
    static engine::Ref<engine::Node> createNumTipBk();
    static engine::Ref<engine::Action> GetInLayerAction(engine::Vec2 position, float drop);

private:
    /// What the tile of this turn has brought.
    struct Arrival {
        int building = 0;
        std::optional<SubEvenInfo> event;
        int ownSilver = 0;
        std::optional<OtherPlayerWithDiceModule> opponent;
        std::string message;  // waits for the end of the walk
    };
    /// Where the walk goes on in the next street.
    struct Entry {
        engine::Vec2 tile;
        int heading = kNoHeading;
        int steps = 0;
    };
    /// A prop on the tool bar.
    struct PropButton {
        int code;
        engine::Found<engine::ImageView> icon;
        engine::Found<engine::Text> number;
        int shown = 0;
    };

    // Coming and going
    bool init();
    std::vector<std::string> streetPictures(bool existingOnly) const;
    void loadingAllImg();
    void LoadFileEnd() override;
    bool buildMap();
    void onEnter() override;
    void preloadWindows();
    void onEntered() override;
    void onExit() override;
    void beforeDraw() override;
    void clickbackBtn();
    void leave();
    void showNewGuide();

    // The turn
    bool hasWindow() const;
    void clickDevBone(engine::Widget* sender);
    void clickStopBone();
    void clickControlDevilBones();
    /// Offers the prop when the bag has none.
    bool hasProp(int code);
    bool onBeforeThrow() override;
    void onAfterThrow(int value) override;
    void willArrivTiled(int, int, int) override { buildEvent(); }
    void endWalk(int x, int y, int heading) override;
    void onDirectionChange(int remaining, int x, int y, int heading) override;
    void maplayerChange(int steps, int remaining, int x, int y, int heading, int street) override;
    /// The next street is there.
    void updateTime(float);

    /// The role follows the piece and is never asked for its place: a reconnect loads it anew, with an older one.
    void placeRole(engine::Vec2 tile, int heading) const;

    // The arrival
    const RoadInfo* roadUnderLord() const;
    const BuildingInfo* getCurposBuildingInfo() const;
    void buildEvent();
    void createEvent();
    void doEventThing(const SubEvenInfo& event);
    void reportBuildingEvent(const AchievementReward::VecData& gain, const ReplyCallback& done);
    /// The callback of the turn's request. `then` gets a reply that is still wanted.
    ReplyCallback awaitReply(void (MainScene::*then)(const FullMessage&) = nullptr);
    void callBackBuildEvent(const FullMessage& reply);
    void tell(const std::string& message);
    void showArrival();
    void checkEventGuide();
    void showEventMsg();
    void updateBuffSta();
    void showBuffBtn();
    void showPublicBuild();
    void popUp(UIModelLayer* window);
    void showOwerBuildInfo();
    void EndRunEventAction();
    void showSerchPlayerAction();
    void showCombatLayer(EventRobLayer& window) const;
    void occupyBuildNotification();
    void explainDefence();
    void recBazanMsg(const engine::Payload& estate);

    // Tolls
    bool canGetRoadToll();
    void checkRoadTollMail();

    // Controls
    bool initToolBar();
    void updateToolBar();
    void showTipFromRight();
    void offerDirections(const RoadInfo& fork, int heading, int steps);
    void onClickBtn(int heading, int steps);

    engine::WeakRef<engine::Scene> openedFrom_;
    engine::WeakRef<MapLayer> map_;
    DevilsBonesLayer* die_ = nullptr;
    StreetTurn turn_;
    Arrival arrival_;
    int street_ = 0;
    Entry entry_;
    int owedSilver_ = 0;  // of an own estate, while its panel opens
    engine::WeakRef<EventMyHouseLayer> ownPanel_;

    PropButton remoteDice_{kRemoteDiceProp, {}, {}};
    PropButton stay_{kStayProp, {}, {}};
    engine::Found<engine::Text> stamina_;
    int shownStamina_ = 0;
    engine::Found<engine::Widget> back_;
    engine::Found<engine::Widget> tollButton_;
    engine::Found<engine::Widget> tipPanel_;
    std::deque<MsgInfo> tips_;
};
