#pragma once

#include "buildings/Street.h"
#include "tool/BuildingsUtils.h"
#include "tool/RoadUtils.h"
#include "uiLogin/sceneHome/street/MainScene.h"
#include "uiLogin/sceneHome/street/StreetShared.h"

/// Where the lord stands in street 2 (see streets.txt), and how far it is from there to what the name says.
struct Start {
    int x, y;
    Heading heading;
    int steps;
};
constexpr Start kToPlainRoad{2, 3, kNorth, 1};
constexpr Start kToLargeShop{3, 2, kEast, 1};
constexpr Start kToSilver{5, 2, kEast, 1};
constexpr Start kToTavern{7, 2, kEast, 1};
constexpr Start kToProp{9, 2, kEast, 1};
constexpr Start kToBuff{2, 3, kSouth, 1};
/// The fork comes after one step: east of it lies silver, south of it `kHouseBehindFork`.
constexpr Start kOverFork{2, 6, kSouth, 3};
constexpr int kHouseBehindFork = 9051;
/// The exit is the first step.
constexpr Start kOverExit{13, 7, kEast, 3};

constexpr const char* kDie = "diceBar";
constexpr const char* kStay = "daoJu1/icon";
constexpr const char* kRemoteDice = "daoJu2/icon";

/// No window of the street explains itself any more.
inline void skipFirstVisits() {
    const std::pair<const char*, int> screens[] = {{"grogShop", 1900}, {"blackProp", 2000},   {"jiaoChang", 2100},
                                                   {"post", 2200},     {"streetEvent", 2300}, {"eventBuild", 2400}};
    for (const auto& [screen, step] : screens) FirstVisit(screen, step).setMark(9);
}

/// The first child of that class, or null.
template <class Window>
Window* childOf(const engine::Node* parent) {
    for (const auto& child : parent->children()) {
        if (auto* window = dynamic_cast<Window*>(child.get())) return window;
    }
    return nullptr;
}

/// The street, entered from the running scene by the role that the store holds.
struct Board {
    Board(Stage& on, Start from, bool firstVisits = false) : stage(on), start(from) {
        role()->tile_x = start.x;
        role()->tile_y = start.y;
        role()->direction = static_cast<std::int8_t>(start.heading);
        if (!firstVisits) skipFirstVisits();
        street = MainScene::create();
        EXPECT_TRUE(stage.waitUntil([this] { return street->parent() == stage.scene(); })) << "no street";
    }

    MapLayer* map() const { return street->map(); }
    UserRoleSprite* piece() const { return map()->getUserRoleSprite(); }

    /// Lets the die land on a face, until the lord sets off.
    void cast(int face) {
        engine::notify(news::kFaceChosen, face);
        stage.seconds(1.25);
    }
    /// Until he has arrived or stands at a fork.
    void walkOn() {
        while (!map() || piece()->runningActions() > 0) stage.frames(1);
    }
    void walk(int steps) { cast(steps), walkOn(); }
    void walk() { walk(start.steps); }
    /// Goes whatever is open.
    void drop() {
        engine::Director::instance().pop();
        stage.frames(1);
    }

    /// A finger on the middle of a widget, whether that takes it or not.
    void poke(const std::string& target) {
        const engine::Node* node = stage.driver.find(target);
        ASSERT_TRUE(node) << target;
        tapAt(middleOf(node));
    }
    void tapAt(engine::Vec2 point) { stage.tap(std::to_string(point.x) + "," + std::to_string(point.y)); }
    static engine::Vec2 middleOf(const engine::Node* node) {
        return node->toWorld({node->size().width / 2, node->size().height / 2});
    }
    engine::Node* house(int code) const { return map()->child(1)->child(code); }
    /// Drags the house into the middle of the window, as far as the map lets it, and gives a point on it.
    engine::Vec2 lookAt(int code) {
        const BuildingInfo* row = BuildingsUtils::shareInstance()->getBuildingInfo(role()->street_id, code);
        map()->repositionCenter(row->x, row->y);
        return house(code)->toWorld({house(code)->size().width / 2, house(code)->size().height * 0.4f});
    }

    template <class Window>
    Window* window() const {
        Window* found = childOf<Window>(stage.scene());
        return found ? found : childOf<Window>(street.get());
    }

    Stage& stage;
    Start start;
    engine::WeakRef<MainScene> street;
};

/// While it lives a test may change the roads of street 2.
class OtherRoads {
public:
    ~OtherRoads() { rows = kept_; }
    RoadInfo& at(int x, int y) {
        return const_cast<RoadInfo&>(*RoadUtils::shareInstance()->getBuildInfo(2, tileAt(x, y)));
    }
    void erase(int x, int y) { rows.erase(rows.begin() + (&at(x, y) - rows.data())); }

    std::vector<RoadInfo>& rows = const_cast<std::vector<RoadInfo>&>(*RoadUtils::shareInstance()->getRoadINfo(2));

private:
    const std::vector<RoadInfo> kept_ = rows;
};
