/*
 * Tests the home screen: what its buttons and buildings open, its red dots, its music, and how it
 * takes up what the server sends. Most tests build a Home, which fills the role first and then
 * runs the scene, and work without a server; the one about pushed messages uses a Session instead.
 * Windows are found by their tag as children of the home screen, which holds one at a time. The
 * last test saves pictures and expects nothing.
 */
#include <gtest/gtest.h>

#include "engine/input/Input.h"
#include "platform/GameSdk.h"
#include "scene/NewbieGuide/EmbattleNewGuideLayer.h"
#include "support/Player.h"
#include "uiCommon/modelwindow/ReConnectLayer.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattleLayer.h"
#include "uiLogin/sceneHome/SceneHome.h"
#include "uiLogin/sceneHome/achievement/AchievementLayer.h"
#include "uiLogin/sceneHome/friends/FriendsLayer.h"
#include "uiLogin/sceneHome/fuben/UIFuben.h"
#include "uiLogin/sceneHome/generals/GeneralCardListLayer.h"
#include "uiLogin/sceneHome/items/PackLayer.h"
#include "uiLogin/sceneHome/items/StoreLayer.h"
#include "uiLogin/sceneHome/mail/CMSGLayer.h"
#include "uiLogin/sceneHome/player/SettingLayer.h"
#include "uiLogin/sceneHome/ranking/RanklistLayer.h"
#include "uiLogin/sceneHome/street/MainScene.h"

using engine::Input;
using engine::Node;
using engine::Widget;

namespace {

struct Home {
    explicit Home(int guideStep = kGuideFinished, engine::Window::Mode mode = engine::Window::Mode::None)
        : stage(mode) {
        // The role must be filled before the scene is built, since the guide step in it decides
        // whether an overlay appears.
        fillRole(guideStep);
        run(stage, SceneHome::scene());
        // Valid only as long as the first scene is running; a test that leaves it for good must
        // not use the pointer any more.
        home = dynamic_cast<SceneHome*>(stage.scene()->children()[0]);
    }
    Node* window() const { return home->child(SceneHome::kWindowTag); }
    // A red dot is a child with the tag 100, so its presence is all there is to ask.
    bool hasDot(const char* widget) const { return home->find(widget)->child(100); }

    Stage stage;
    SceneHome* home;
};

// As a plain function the cast can stand in a table: is<PackLayer> is a pointer to a function that
// tells whether a node is of that class.
template <class Window>
bool is(Node* node) {
    return dynamic_cast<Window*>(node);
}

}  // namespace

TEST(Home, EveryItemOpensItsScreenAndOnlyOneIsOpen) {
    Home h;
    openFeatures();
    const struct {
        const char* item;
        bool (*isIt)(Node*);
    } cases[] = {
        {"building1", is<UIFuben>},
        {"building1_title", is<UIFuben>},
        {"building3", is<EmbattleLayer>},
        {"building3_title", is<EmbattleLayer>},
        {"building2", is<GeneralCardListLayer>},
        {"building2_title", is<GeneralCardListLayer>},
        {"btn_bag", is<PackLayer>},
        {"btn_shop", is<StoreLayer>},
        {"btn_paihang", is<RanklistLayer>},
        {"btn_friends", is<FriendsLayer>},
        {"btn_msg", is<CMSGLayer>},
        {"btn_config", is<SettingLayer>},
        {"btn_chengjiu", is<AchievementLayer>},
    };
    for (const auto& c : cases) {
        h.stage.tap(c.item);
        // The reference keeps the window alive, so that a new window cannot take its address and
        // pass the comparison below as the old one.
        const engine::Ref<Node> window = h.window();
        ASSERT_TRUE(window && c.isIt(window)) << c.item;
        // Calls the handler directly, because a tap might be caught by the open window and would
        // not show that the home screen itself refuses.
        h.home->clickItem(SceneHome::kSettings);
        EXPECT_EQ(h.window(), window) << "a second one over " << c.item;
        window->remove();
        h.stage.frames(2);
        ReConnectLayer::closeLyaer();  // some ask the server, and there is none
    }
    // The street is a scene of its own.
    for (const char* item : {"building4", "building4_title"}) {
        h.stage.tap(item);
        h.stage.waitFor("diceBar");
        EXPECT_TRUE(is<MainScene>(h.stage.scene()->children()[0])) << item;
        // Returns to the home screen, where the second item is then looked for.
        h.stage.tap("back");
    }
    // None of these numbers may open a window, the negative one included.
    for (const int item : {-1, 1, 3, 5, 7, 15}) h.home->clickItem(item);
    EXPECT_FALSE(h.window());
}

TEST(Home, ABuildingGrowsWhenItsTitleIsPressed) {
    Home h;
    const auto building = h.home->find<Widget>("building2");
    const auto title = h.home->find<Widget>("building2_title");
    // Takes a point inside the title, so the touch meets the title and not the building, which is
    // the one that has to grow.
    const engine::Vec2 at = title->toWorld({20, 20});
    Input::instance().touchDown(0, at);
    h.stage.frames(1);
    EXPECT_FLOAT_EQ(building->scale(), 1.2f);
    EXPECT_FLOAT_EQ(title->scale(), 1);
    // The finger leaves before it is lifted, so the building shrinks again and the touch does not
    // count as a click.
    Input::instance().touchMove(0, {568, 300});
    Input::instance().touchUp(0, {568, 300});
    h.stage.frames(1);
    EXPECT_FLOAT_EQ(building->scale(), 1);
    EXPECT_FALSE(h.window());
}

TEST(Home, WindowsPopInOnceTheGuideIsFinished) {
    for (const int step : {kGuideRob, kGuideFinished}) {
        Home h;
        // Set after the scene is up and without the news, so only the step differs between the two
        // runs, not what lies over the screen.
        role()->guide_step = step;
        h.home->clickItem(SceneHome::kBag);
        EXPECT_EQ(h.window()->find("root")->runningActions() > 0, step == kGuideFinished) << step;
    }
}

TEST(Home, TheDungeonMapPlaysItsOwnMusicAgainAfterABattle) {
    Home h;
    h.stage.tap("building1");
    h.stage.waitFor("mapLayer");
    // An empty scene stands in for the battle; when it is popped, the map underneath becomes
    // active again and has to restart its own music.
    engine::Director::instance().push(engine::Scene::create());
    h.stage.frames(2);
    engine::Director::instance().pop();
    h.stage.frames(2);
    EXPECT_EQ(h.stage.sounds.back().file, "boss.mp3");
    h.stage.tap("close");
    EXPECT_EQ(h.stage.sounds.back().file, "home.mp3");
}

TEST(Home, FormationTakesTheButtonsAwayUntilItIsClosed) {
    Home h;
    h.home->clickItem(SceneHome::kFormation);
    EXPECT_FALSE(h.home->find<Widget>("btn_bag")->isTouchEnabled());
    // Removed directly, without a tap on a close button, so the home buttons must come back
    // however the window goes away.
    h.window()->remove();
    h.stage.tap("btn_bag");
    EXPECT_TRUE(h.window());
}

TEST(Home, RedDotsComeAndGoWithinASecond) {
    Home h;
    const auto dotAfter = [&](const char* widget) {
        // The dots are brought up to date about once a second, so a little more than that has to
        // pass before looking.
        h.stage.seconds(1.05);
        return h.hasDot(widget);
    };
    EXPECT_FALSE(dotAfter("building2_title"));
    game()->addGeneral({.generalCode = 3002, .sortValue = 5});
    game()->getGeneral(3002)->freePoints = 1;
    EXPECT_TRUE(dotAfter("building2_title"));
    // The dot belongs to the title alone, although both widgets open the same window.
    EXPECT_FALSE(h.hasDot("building2"));
    game()->getGeneral(3002)->freePoints = 0;
    EXPECT_FALSE(dotAfter("building2_title"));
    // The code of a general's fragments is his own code times ten: 30030 belongs to 3003, whom the
    // role lacks, and 30020 to 3002, whom he has.
    game()->addProp({.code = 30030, .count = 500});  // enough to win a general whom the role lacks
    EXPECT_TRUE(dotAfter("building2_title"));
    // These have to go first, or the dot would still come from them and say nothing about the next
    // case.
    game()->delProp(30030, 500);
    game()->addProp({.code = 30020, .count = 500});  // and to improve one
    EXPECT_TRUE(dotAfter("building2_title"));

    role()->second_jinnang_time = 0;
    EXPECT_TRUE(dotAfter("jinnangBtn"));
    // A time of 0 means that something is ready and brings the dot; any time still to run, here
    // 500, takes it away.
    role()->second_jinnang_time = 500;
    EXPECT_FALSE(dotAfter("jinnangBtn"));
}

TEST(Home, HearsWhatTheServerSends) {
    Session session;
    run(session.stage, SceneHome::scene());
    // The first scene is replaced by this one. If it still listened, a message could be entered
    // twice.
    run(session.stage, SceneHome::scene());  // once more, as after a battle
    const struct {
        const char* push;
        std::size_t (*count)();
    } cases[] = {
        {"push friend 卧龙岗散人", [] { return game()->getNeedConfirmFriends().size(); }},
        {"push mail 公告 你好", [] { return game()->getSysEmails().size(); }},
        {"push letter 洛阳富商 问候 你好", [] { return game()->getFriendEmails().size(); }},
        {"push report 0 100 0", [] { return game()->getCombatEmails().size(); }},
    };
    for (const auto& c : cases) {
        const std::size_t before = c.count();
        EXPECT_EQ(session.server.run(c.push), "ok");
        EXPECT_TRUE(session.stage.waitUntil([&] { return c.count() > before; })) << c.push;
        // Gives a second entry the time to arrive, which the wait above would miss because it ends
        // at the first one.
        session.stage.frames(5);
        EXPECT_EQ(c.count(), before + 1) << c.push;
    }
}

TEST(Home, BackAsksTheChannelToLeave) {
    Home h;
    // The list is static and may hold calls from earlier tests, so it is emptied before the keys
    // are pressed.
    vexagamesdk::CVEXAGameSdk::calls.clear();
    h.stage.driver.key(engine::Key::Enter);
    h.stage.frames(2);
    EXPECT_TRUE(vexagamesdk::CVEXAGameSdk::calls.empty());
    h.stage.driver.key(engine::Key::Back);
    h.stage.frames(2);
    ASSERT_FALSE(vexagamesdk::CVEXAGameSdk::calls.empty());
    EXPECT_EQ(vexagamesdk::CVEXAGameSdk::calls[0], "exitSDK()");
    EXPECT_TRUE(h.stage.wasPlayed("home.mp3"));
}

/// Saves build/…/shots/home*.png, to look at them.
TEST(Home, IsDrawn) {
    Home h(kGuideFinished, engine::Window::Mode::OffScreen);
    role()->seven_day_flag = 0;
    role()->second_jinnang_time = 0;
    role()->sliver = 123456789;
    role()->gold = 1234567;
    role()->mobility = 120;
    role()->military = role()->military_max = 99;
    game()->addGeneral({.generalCode = 3002, .sortValue = 5});
    game()->getGeneral(3002)->freePoints = 1;
    // Long enough for the red dots to appear, which the free points and the time of 0 call for.
    h.stage.seconds(1.1);
    h.stage.shot("home");
    // The finger stays down while the picture is taken; touchCancel then ends the touch without a
    // click, so no window opens.
    Input::instance().touchDown(0, h.home->find("building2")->worldPosition());
    h.stage.frames(2);
    h.stage.shot("home_pressed");
    Input::instance().touchCancel(0);
    role()->guide_step = kGuideStreet;
    engine::notify(news::kGuideStep);
    h.stage.frames(5);
    h.stage.shot("home_talk");
    // Ends the talk, so that the next picture shows the pointer.
    h.stage.tap("568,500");
    h.stage.frames(5);
    h.stage.shot("home_pointer");
    // Takes the first overlay away before the dragging one is added, or the picture would show
    // both.
    h.home->removeChild(NewGuideLayer::kTag);
    const auto drag = EmbattleNewGuideLayer::showGuidLayer("home", {});
    drag->setTargetPoint(h.home->find("building4"));
    drag->setPos(h.home->find<Widget>("building1"));
    h.home->addChild(drag, 101);
    h.stage.seconds(1);
    h.stage.shot("home_drag");
}
