#pragma once

#include <memory>

#include "base/Format.h"
#include "platform/AnalyticsSdk.h"
#include "support/Player.h"
#include "support/Popup.h"
#include "support/Table.h"
#include "uiLogin/sceneHome/achievement/EventNofityInfo.h"
#include "uiLogin/sceneHome/street/EventRobLayer.h"
#include "uiLogin/sceneHome/street/EventTopLayer.h"
#include "uiLogin/sceneHome/street/TrainGround/TrainGround.h"

// What the tests of the street's buildings share. They open the windows as the street does, on a bare scene.

constexpr int kSmallShop = 9021;
constexpr int kLargeShop = 9011;
constexpr int kWindowTag = 101;
/// A command for `enterStreet`.
constexpr const char* kOwnLargeShop = R"(set estates [{"id":1,"code":9011,"occupyTime":9000}])";

/// A player in street 2, without a server: every send fails at once.
inline void enterStreet() {
    fillRole();
    store()->setGameRoleID(role()->role_id);
    role()->street_id = 2;
    NewGuideLayer::initNewGuideInfoMap();
}

/// The same with a server, after these commands of its control port.
inline void enterStreet(Session& session, std::initializer_list<const char*> commands = {}) {
    for (const char* command : {"set streetId 2", "set guideStep 2803", "set silver 50000", "set gold 888"}) {
        session.server.run(command);
    }
    for (const char* command : commands) EXPECT_EQ(session.server.run(command), "ok") << command;
    session.reload();
    session.server.forget();
    Analytics::calls.clear();
}

inline LOAD_ESTATE::DOWN_DATA estateAt(int code) {
    return {.estateId = static_cast<std::uint64_t>(code),
            .buildingCode = code,
            .secondCountdown = 1234,
            .occupyTime = 90000};
}

inline OtherPlayerWithDiceModule opponent() {
    return {
        .result = 2,
        .held = true,
        .message = "此山是我开，此树是我栽。",
        .ownerId = 0x500000007,
        .ownerName = "孙尚香",
        .sex = 2,
        .level = 23,
        .silver = 5200,
        .toll = 140,
        .canOccupy = 1,
        .generals = {{}, {.generalCode = 1001, .level = 21, .hierarchy = 3}, {}, {.generalCode = 2001, .level = 9}}};
}

/// Opens an estate's panel below the bar; a null owner is the player.
template <class Panel>
engine::Ref<Panel> withBar(Stage& stage, engine::Ref<Panel> panel, const OtherPlayerWithDiceModule* owner,
                           bool matching = false) {
    const auto bar = EventTopLayer::create();
    bar->setPosition(165, 300);
    panel->layoutRoot()->setVisible(false);
    panel->addChild(bar, 2);
    if (matching) bar->createMateAction();
    bar->initMateInfo(owner, panel->layoutRoot(), matching);
    stage.show(panel);
    if (!matching) stage.seconds(1.7);
    return panel;
}

inline engine::Ref<EventRobLayer> openRob(Stage& stage, const OtherPlayerWithDiceModule& owner = opponent()) {
    const auto screen = EventRobLayer::create();
    screen->initLayerValue(&owner, "", "", "", kLargeShop);
    stage.show(screen);
    return screen;
}

/// The page that the training ground shows, or null.
inline engine::Ref<TrainGround> openTrainGround(Stage& stage, bool usable = true) {
    const auto frame = TrainGround::create();
    frame->setAllBtnEnabled(usable);
    stage.scene()->addChild(frame, 0, kWindowTag);
    stage.waitUntil([&] { return !frame->parent(); });
    stage.seconds(0.4);
    return dynamic_cast<TrainGround*>(stage.scene()->child(kWindowTag));
}

/// A page as the record has it, without a server.
template <class Page>
engine::Ref<Page> showPage(Stage& stage) {
    const auto page = Page::create();
    page->updateData();
    stage.show(page);
    return page;
}

/// A tournament with two empty places, whose first `rounds` (0 to 3) are decided. Ids need all 64 bits.
inline QueryArenaModule bracket(int rounds) {
    QueryArenaModule arena{.state = 1, .betTime = 100};
    for (std::uint64_t id = 0x500000000;
         const std::string name : {"曹孟德", "刘玄德", "", "诸葛孔明公", "孙仲谋", "", "LongestName0123", "吕奉先"}) {
        ++id;
        arena.finalEight.push_back({.roleId = name.empty() ? 0 : id,
                                    .name = name,
                                    .sex = 1,
                                    .level = 40,
                                    .prestige = 123456,
                                    .rank = 3,
                                    .championCount = 1,
                                    .finalFourCount = 2,
                                    .finalEightCount = 5,
                                    .generals = {{1001, 40, 2}, {2001, 38, 7}, {1002, 35, 0}}});
    }
    const auto won = [&](int round, int player, std::uint64_t report) {
        return rounds < round ? THE_FINAL_4{} : THE_FINAL_4{arena.finalEight[player].roleId, report};
    };
    arena.finalFour = {won(1, 0, 11), won(1, 3, 0), won(1, 4, 0), won(1, 6, 12)};
    arena.finalTwo = {won(2, 3, 13), won(2, 6, 14)};
    arena.winnerId = won(3, 3, 15).winnerId;
    arena.finalReportId = won(3, 3, 15).reportId;
    return arena;
}

/// Reads the guide's pages and presses its circle.
inline void followGuide(Stage& stage) {
    for (int pages = 0; pages < 9 && !stage.driver.find("quan"); ++pages) stage.tap("20,620");
    stage.tap("quan");
}

/// The picture that an image shows is that file.
inline bool shows(const engine::ImageView* image, const std::string& file) {
    return image->frame()->texture.get() == engine::TextureCache::instance().load(file).get();
}

inline bool takesTouches(const engine::Node* window, const std::string& name) {
    return window->find<engine::Widget>(name)->isTouchEnabled();
}

inline int countCalls(const std::string& part) {
    return static_cast<int>(std::ranges::count_if(
        Analytics::calls, [&](const auto& call) { return call.find(part) != std::string::npos; }));
}

/// The codes of the achievement events posted while it lives, as "1005 2006 ".
struct Achievements : engine::Object {
    Achievements() { engine::Notifications::instance().observe(this, &Achievements::hear, news::kAchievement); }
    void hear(const engine::Payload& event) { keys += event.as<EventNofityInfo>()->key + " "; }
    std::string keys;
};
