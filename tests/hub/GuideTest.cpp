/*
 * Tests the overlays that lead a new player through the game, and the step in the role that they
 * move on. Most tests put an overlay over a small screen with one button, tap, and then look at
 * the step, the presses heard by the screen and whether the overlay is gone. Others check where a
 * broken-off sequence resumes after a log-in and that the home screen passes the step on to the
 * server. The step and the map of the guide outlive a single overlay, so they are set up anew
 * before use.
 */
#include <gtest/gtest.h>

#include "scene/NewbieGuide/EmbattleNewGuideLayer.h"
#include "support/Player.h"
#include "tool/ChaptersInfoUtils.h"
#include "uiLogin/sceneHome/SceneHome.h"
#include "uiLogin/sceneHome/items/JinnangLayer.h"

using engine::Node;
using engine::Ref;
using engine::Text;
using engine::TouchCode;
using engine::Widget;

namespace {

constexpr const char* kBeside = "568,600";

/// Something to point at, which hears of it.
struct Screen : engine::Layer {
    Screen() {
        button->setPosition(300, 300);
        addChild(button);
    }
    void press(Widget* sender, TouchCode code) {
        // The player taps the circle of the overlay, yet the handler has to receive the button as
        // sender. Only the end of a touch counts, so one tap is one press.
        presses += sender == button && code == TouchCode::Ended;
        // Noted during the call, since afterwards it could not be told whether the overlay left
        // before or after the handler ran.
        overlayWasThere = child(NewGuideLayer::kTag) || parent()->child(NewGuideLayer::kTag);
    }
    Ref<engine::Button> button = engine::Button::create("kit_btn_red.png");
    int presses = 0;
    bool overlayWasThere = false;
};

struct Guide {
    explicit Guide(int step) {
        fillRole();
        // Has to come before the step is set, because it may move the role to the start of a
        // sequence: 903 would become 900.
        NewGuideLayer::initNewGuideInfoMap();
        role()->guide_step = step;
        stage.show(screen);
    }
    std::string said() const { return stage.scene()->find<Text>("text")->text(); }
    bool isThere() const { return stage.scene()->child(NewGuideLayer::kTag); }

    Stage stage;
    Ref<Screen> screen = engine::make<Screen>();
};

}  // namespace

TEST(Guide, TalksPageByPageThenPoints) {
    Guide g(903);
    const auto guide = NewGuideLayer::showGuidLayer("test", g.screen, {g.screen, &Screen::press});
    ASSERT_TRUE(guide->setNewGuideInfo(903));
    guide->setPos(g.screen->button);
    g.stage.frames(1);
    const std::string first = g.said();
    // Step 903 has two pages: the first tap turns to the second, and the next one hides the talk.
    // The circle stays hidden until then.
    g.stage.tap(kBeside);
    EXPECT_NE(g.said(), first);
    EXPECT_FALSE(guide->find("quan")->isVisible());
    g.stage.tap(kBeside);
    EXPECT_FALSE(guide->find("duibaikuang")->isVisible());
    g.stage.tap(kBeside);  // only the circle counts now
    EXPECT_TRUE(NewGuideLayer::isThisStep(kGuideLeaveBags));
    g.stage.tap("quan");
    EXPECT_TRUE(NewGuideLayer::isThisStep(904));
    EXPECT_EQ(g.screen->presses, 1);
    // The overlay is removed before the handler runs, so a handler can open a window or another
    // overlay without meeting the old one.
    EXPECT_FALSE(g.screen->overlayWasThere);
    EXPECT_TRUE(g.stage.wasPosted(news::kGuideStep));
}

TEST(Guide, ItsCircleStaysOnTheScreen) {
    Guide g(1101);
    const auto guide = NewGuideLayer::showGuidLayer("test", g.screen, {g.screen, &Screen::press});
    const engine::Rect screen{0, 0, engine::winSize().width, engine::winSize().height};
    // Three of the places lie close to an edge, where a circle centred on the button could reach
    // over it. The handling is repeated on one overlay, so setPos must also work when called
    // again.
    for (const engine::Vec2 place : {engine::Vec2{100, 36}, {568, 600}, {1100, 320}, {40, 600}}) {
        g.screen->button->setPosition(place);
        guide->setPos(g.screen->button);
        const auto circle = guide->find("quan");
        // The box is measured over many frames because the circle may change while it is shown;
        // one unit beyond the edge is allowed.
        for (int frame = 0; frame < 60; ++frame) {
            g.stage.frames(1);
            const engine::Rect box = circle->boundingBox();
            EXPECT_TRUE(box.minX() >= -1 && box.maxX() <= screen.maxX() + 1) << place.x;
            EXPECT_TRUE(box.minY() >= -1 && box.maxY() <= screen.maxY() + 1) << place.y;
        }
    }
}

TEST(Guide, EndsAsItWasAskedTo) {
    enum Way { TalkOnly, NoAdvance, TapAnywhere, RootHandler, SecondOverlay };
    const struct {
        Way way;
        const char* tap;
        int step;  // afterwards
        int presses;
    } cases[] = {{TalkOnly, kBeside, 1102, 0},
                 {NoAdvance, "quan", 1101, 1},
                 {TapAnywhere, kBeside, 1101, 0},
                 {RootHandler, kBeside, 1102, 1},
                 {SecondOverlay, "quan", 1102, 1}};
    // Every way ends with the overlay gone, but not with the same effects. NoAdvance lets the
    // press be heard and keeps 1101, TapAnywhere does neither, and RootHandler gets its press from
    // a tap beside the circle.
    for (const auto& c : cases) {
        Guide g(1101);
        const Widget::TouchHandler press(g.screen, &Screen::press);
        const auto show = [&] {
            return NewGuideLayer::showGuidLayer(
                "test", g.screen, press, c.way == RootHandler ? press : Widget::TouchHandler(), c.way != NoAdvance);
        };
        auto guide = show();
        // Showing it twice must leave one overlay: a single tap on the circle gives one press, one
        // step forward and an empty screen.
        if (c.way == SecondOverlay) guide = show();
        if (c.way == TalkOnly) {
            guide->setText({"你好"});
        } else {
            guide->setPos(g.screen->button);
        }
        if (c.way == TapAnywhere) guide->setRootTouchEnabled(false);
        g.stage.frames(1);
        g.stage.tap(c.tap);
        // One tap may not be enough to end the talk, so a second follows if the overlay is still
        // there.
        if (c.way == TalkOnly && g.isThere()) g.stage.tap(c.tap);
        EXPECT_EQ(role()->guide_step, c.step) << c.way;
        EXPECT_EQ(g.screen->presses, c.presses) << c.way;
        EXPECT_FALSE(g.isThere()) << c.way;
    }
}

TEST(Guide, ABrokenOffSequenceStartsAgainTheOthersAreOver) {
    Stage stage;
    const struct {
        int step, resumed;
        bool firstStageWon;
    } cases[] = {{1004, 1000, false}, {903, 900, false}, {1500, 2803, false}, {1004, 2803, true}, {2803, 2803, false}};
    for (const auto& c : cases) {
        fillRole(c.step);
        // The result for 1004 depends on this stage: without stars the sequence restarts at 1000,
        // with three it is over and the step becomes 2803. It must be in place before the guide is
        // set up.
        DataService::getInstance()->addBarrial({.code = 110101, .stars = std::int8_t(c.firstStageWon ? 3 : 0)});
        ChaptersInfoUtils::shareInstance()->setSerInfo();
        NewGuideLayer::initNewGuideInfoMap();
        EXPECT_EQ(role()->guide_step, c.resumed) << c.step;
        role()->guide_step = kGuideTrainGround;  // once a log-in only
        NewGuideLayer::initNewGuideInfoMap();
        EXPECT_EQ(role()->guide_step, kGuideTrainGround);
    }
}

TEST(Guide, ANewcomerIsLedFromTheHomeScreenAndTheServerKnows) {
    Session session;
    Stage& stage = session.stage;
    // Forgets a set-up made by an earlier test, so that the guide starts here as after a fresh
    // log-in.
    NewGuideLayer::clearGuideInfoMap();
    run(stage, SceneHome::scene());
    EXPECT_TRUE(NewGuideLayer::isThisStep(kGuideSilkBags));
    stage.waitText("text", "锦囊");
    stage.tap(kBeside);
    stage.tap("quan");
    const auto isOpen = [&] {
        for (const auto& node : stage.scene()->children()) {
            if (dynamic_cast<JinnangLayer*>(node.get())) return true;
        }
        return false;
    };
    EXPECT_TRUE(isOpen());

    NewGuideLayer::gotoNewGuide(kGuideFirstFight);
    // The news makes the home screen act on the step: it places two generals in the formation, in
    // the third and the ninth cell, and the server learns of the step.
    engine::notify(news::kGuideStep);
    EXPECT_EQ(role()->attack_code, (GameRoleModule::Cells{0, 0, 3002, 0, 0, 0, 0, 0, 3005}));
    EXPECT_TRUE(stage.waitUntil([&] { return session.server.run("get guideStep").find("1000") != std::string::npos; }));
    // Sets the step once more, as handling the news may have moved it on; the log-in below has to
    // end at this same step.
    NewGuideLayer::gotoNewGuide(kGuideFirstFight);
    run(stage, engine::Scene::create());  // as at a log-out
    session.login();
    EXPECT_TRUE(NewGuideLayer::isThisStep(kGuideFirstFight));
}

TEST(FormationGuide, PressAdvancesUnlessTheScreenTakesTheTouches) {
    for (const bool guided : {false, true}) {
        Guide g(2704);
        Node* sender = nullptr;
        const auto guide = EmbattleNewGuideLayer::showGuidLayer("test", [&](Node* node, TouchCode) { sender = node; });
        g.stage.show(guide, 101);
        const auto target = Node::create();
        target->setPosition(700, 200);
        g.screen->addChild(target);
        guide->setTargetPoint(target);
        guide->setPos(g.screen->button);
        if (guided) guide->setTargetLayer(g.screen);
        g.stage.frames(1);
        g.stage.seconds(2);
        const engine::Vec2 hand = guide->find("hand")->position();
        EXPECT_NEAR(hand.x, 700, 10);
        EXPECT_NEAR(hand.y, 200, 10);
        g.stage.tap("300,300");
        // The bool counts as 0 or 1: unguided, the press moves 2704 on to 2705, while with a
        // target layer the step stays and the overlay remains.
        EXPECT_EQ(role()->guide_step, kGuideDragDefender + !guided);
        EXPECT_EQ(guide->parent() != nullptr, guided);
        EXPECT_EQ(sender, guided ? nullptr : guide.get());
        // A press does not post the news even when it advances the step. With a target layer,
        // closeMe does both, advancing and posting.
        EXPECT_FALSE(g.stage.wasPosted(news::kGuideStep));
        if (!guided) continue;
        guide->closeMe();
        EXPECT_TRUE(NewGuideLayer::isThisStep(2705));
        EXPECT_TRUE(g.stage.wasPosted(news::kGuideStep));
    }
}
