/*
 * Raises 张飞 by training, break-through and attribute points, in a window that the fixtures'
 * constructors have already turned to the right tab. A case arranges role and bag, taps, and
 * compares the page with the model and with the requests sent. Training and break-through ask the
 * server at the press, while points move locally and are sent when their page is left. Some cases
 * tell the server about a change as well, since it keeps its own books beside the client's.
 */
#include "Lord.h"
#include "uiCommon/control/ThumbSlider.h"
#include "uiLogin/sceneHome/generals/GengeralBreakLayer.h"
#include "uiLogin/sceneHome/items/SuipianTipsLayer.h"

namespace {

// --- Training ---

struct Training : Lord {
    Training() {
        window = openDetails(stage);
        stage.tap("tab3");
    }
    // With nothing picked `expAdd` is blank, hence the two spaces in "Lv.8  0".
    std::string preview() { return text("lvStatu") + " " + text("expAdd") + " " + text("trainingPrice"); }
    float bar(const char* name) { return window->find<engine::LoadingBar>(name)->percent(); }
    engine::Ref<GeneralInfoLayer> window;
};

TEST_F(Training, ThePreviewFollowsThePickedMaterialAndTheReplyBooksIt) {
    stage.tap("btnTraining");
    EXPECT_TRUE(reads(stage, "请添加训练材料"));

    role()->figure = 1;
    stage.tap("cailiao1/icon");
    EXPECT_EQ(preview(), "Lv.6 +68 544");
    // Percents are cut, not rounded: 88 / 583 = 15.09 gives 15, and with 68 added 156 / 583 =
    // 26.76 gives 26.
    EXPECT_EQ(bar("expBar"), 15);  // 88 of 583
    EXPECT_EQ(bar("expBarAdd"), 26);
    role()->figure = 4;
    stage.tap("cailiao3/icon");
    // The bonus applies to the whole sum: 1356 * 1.08 = 1464.48, cut to 1464, which costs 11712 at
    // 8 silver a point. With the large material taken back, 68 * 1.08 = 73.44 leaves 73 and 584.
    EXPECT_EQ(preview(), "Lv.6->Lv.8 +1464 11712") << "a soldier's 8 percent on 68 + 1288";
    EXPECT_EQ(bar("expBarAdd"), 100);
    stage.tap("cailiao3/btnMinus");
    EXPECT_EQ(preview(), "Lv.6 +73 584");
    EXPECT_FALSE(shows("cailiao3/btnMinus"));

    stage.tap("cailiao3/icon");
    role()->sliver = 11711;
    stage.tap("btnTraining");
    EXPECT_TRUE(reads(stage, "训练所需银币不足"));
    role()->sliver = 100000;
    // Refused just once: pick and silver have to survive that, so the next press can send the same
    // materials without choosing them again.
    session.server.run("refuse 3101 1009 x1");
    stage.tap("btnTraining");
    EXPECT_TRUE(reads(stage, "武将训练失败"));
    EXPECT_EQ(preview(), "Lv.6->Lv.8 +1464 11712");
    EXPECT_EQ(role()->sliver, 100000);

    stage.tap("btnTraining");
    // 88 + 1464 = 1552, of which levels 6 and 7 take 583 + 768, leaving 201.
    stage.waitText("expNow", "201");
    EXPECT_EQ(preview(), "Lv.8  0");
    EXPECT_EQ(text("cailiao3/use") + "/" + text("cailiao3/had"), "0/9");
    EXPECT_EQ(session.server.frames(3101).back().body.size(), 29u);
    EXPECT_EQ(role()->sliver, 100000 - 11712);
    EXPECT_TRUE(stage.wasPosted(news::kAchievement));
    stage.waitFor("tiLi");
    EXPECT_EQ(general().freePoints, 14);
    expectBooked();
}

TEST_F(Training, AFightThatBeganAtTheTipsOfAFragmentChangesThePage) {
    stage.tap("cailiao1/icon");
    stage.tap("tupoIcon");
    // Another scene covers the window and the tips while level and bag change. On return the pick
    // is gone and the counts are fresh: 10 + 3 materials and 15 + 2 fragments.
    engine::Director::instance().push(engine::make<engine::Scene>());
    stage.frames(2);
    general().level = 9;
    game()->addProp({.code = 9003, .count = 3});
    game()->addProp({.code = 30030, .count = 2});
    engine::Director::instance().pop();
    stage.frames(2);
    EXPECT_EQ(preview(), "Lv.9  0");
    EXPECT_EQ(text("cailiao3/had") + " " + text("tupoBarBg/had") + " " + text("num1"), "13 17 17");
}

TEST_F(Training, HoldingRepeatsUpToTheBagOrTheCap) {
    stage.tap("cailiao1/icon", 0.35);
    EXPECT_EQ(text("cailiao1/use"), "4");
    stage.seconds(0.3);
    stage.tap("cailiao1/icon", 1.5);
    EXPECT_EQ(text("cailiao1/use"), "10");
    stage.tap("cailiao1/btnMinus", 1.5);
    EXPECT_EQ(text("cailiao1/use"), "0");
    EXPECT_EQ(window->find("expBarAdd")->runningActions(), 1);

    // Server and client each hold a role level; both get the lower one, so that they agree on the
    // cap.
    session.server.run("set level 5");
    role()->level = 5;
    stage.tap("tab3");
    stage.tap("cailiao3/icon", 0.25);
    EXPECT_TRUE(reads(stage, "当前角色等级5，武将等级上限8"));
    EXPECT_EQ(preview(), "Lv.6->Lv.8 +1391 11128");
    stage.tap("btnTraining");
    // One material gives 1288 * 1.08 = 1391, but 495 + 768 = 1263 already reach level 8. The other
    // 128 are dropped at the cap, so he stands at 0.
    stage.waitText("expNow", "0");
    EXPECT_EQ(general().level, 8);
    expectBooked();
}

TEST_F(Training, FingersThatWereDownChangeNothingOfWhatWasSent) {
    session.server.run("hold 3101");
    hold("cailiao1/icon");
    stage.tap("btnTraining");
    // How often the held finger repeated before the press isn't fixed, so the count is read here
    // and the expected rest of the bag is worked out from it.
    const std::string told = text("cailiao1/use");
    stage.seconds(1);
    lift();
    EXPECT_EQ(text("cailiao1/use"), told);
    stage.waitUntil([&] { return session.server.frames(3101).size() == 1; });
    session.server.run("release 3101");
    stage.waitText("cailiao1/had", std::to_string(10 - std::stoi(told)));

    for (const char* held : {"arrowRight", "close"}) {
        session.server.run("hold 3101");
        stage.tap("cailiao2/icon");
        hold(held);
        stage.tap("btnTraining");
        lift();
        // The reply is let go once the request has arrived, so the finger was lifted while it was
        // still due. One request came before the loop, hence 2 in the first turn and 3 in the
        // second.
        stage.waitUntil([&] { return session.server.frames(3101).size() == (held[0] == 'a' ? 2u : 3u); });
        session.server.run("release 3101");
        EXPECT_TRUE(stage.waitUntil([] { return !WaitingLayer::busy(); })) << held;
    }
    EXPECT_EQ(game()->getPropCnt(9002), 8);
    openList(stage);  // whose cards count the free points
    expectBooked();
}

// --- Break-through ---

using BreakThrough = Training;

TEST_F(BreakThrough, RefusesInOrderThenShowsWhatTheGradeBrings) {
    // All three conditions fail at once: level 4 of 5, 14 fragments of 15, too little silver. They
    // are mended one at a time, so each message shows which check comes next.
    general().level = 4;
    role()->sliver = 1999;
    game()->delProp(30030, 1);
    const auto refused = [&](const char* text) {
        stage.tap("btnTupo");
        EXPECT_TRUE(reads(stage, text));
    };
    refused("需要武将升到五级呦~");
    general().level = 6;
    refused("碎片数量不足");
    game()->addProp({.code = 30030, .count = 1});
    refused("突破所需银币不足");
    role()->sliver = 100000;
    EXPECT_TRUE(hasRedDot(window->find("btnTupo")));

    stage.tap("btnTupo");
    EXPECT_TRUE(stage.wasPlayed("wu_jiang_tu_po.mp3"));
    EXPECT_FALSE(shows("tiliBefore"));
    // The rows appear in turn: stamina isn't there at once, power is after half a second, agility
    // after a whole one.
    stage.seconds(0.5);
    EXPECT_TRUE(shows("liliangAfter") && !shows("minjieAfter"));
    stage.seconds(0.5);
    EXPECT_EQ(text("tiliBeforeValue") + " " + text("tiliAfter"), "41 55(+14)");
    EXPECT_EQ(text("liliangBefore") + text("liliangBeforeValue") + " " + text("liliangAfter"), "力　量：44 59(+15)");
    EXPECT_EQ(text("minjieBeforeValue") + " " + text("minjieAfter"), "21 32(+11)");
    EXPECT_EQ(text("pointBeforeValue") + " " + text("pointAfter"), "10 10(+0)");
    stage.tap("btnOK");
    EXPECT_EQ(countOf<GengeralBreakLayer>(), 0);
    EXPECT_EQ(text("tupoBarBg/had") + "/" + text("need") + " " + text("tuPoPrice"), "0/25 6000");
    EXPECT_FALSE(hasRedDot(window->find("btnTupo")) || hasRedDot(window->find("tab3")));
    EXPECT_EQ(window->find("tupoIcon")->children().size(), 1u) << "one badge";
    EXPECT_EQ(sent(3104), (Bodies{{kZhangFei, 15, 0}}));

    stage.tap("tupoIcon");
    EXPECT_EQ(countOf<SuipianTipsLayer>(), 1);
    expectBooked();
}

TEST_F(BreakThrough, AHigherGradesFreePointsAreThereAfterTheNextLogIn) {
    session.server.run("give 2 30030 25");
    game()->addProp({.code = 30030, .count = 25});
    // 15 + 25 fragments pay for both grades. The first adds no free points and the second 5, so 10
    // become 15.
    for (int grade = 1; grade <= 2; ++grade) stage.tap("btnTupo"), stage.tap("btnOK");
    openList(stage);  // whose cards count the free points
    EXPECT_EQ(general().freePoints, 15);
    expectBooked();

    session.server.withRole([](auto& world, auto& lord) {  // as from a silk bag
        // Granted on the server alone, so the client learns of it through the reload.
        world.book(lord).grant({{AchievementReward::kGeneral, 4, kZhangFei, 1}});
    });
    session.reload();
    EXPECT_EQ(general().freePoints, 20);
}

TEST_F(BreakThrough, TheHighestGradeEndsIt) {
    general().hierarchy = 5;
    general().typeName = "智力";
    game()->addProp({.code = 30030, .count = 85});
    role()->sliver = 120000;
    stage.tap("btnTupo");
    stage.waitText("pointAfter", "10(+5)");
    EXPECT_EQ(text("liliangBefore"), "智　力：");
    stage.tap("20,20");
    EXPECT_EQ(text("need"), "MAX");
    EXPECT_EQ(bar("tupoBar"), 100);
    EXPECT_FALSE(window->find<engine::Widget>("btnTupo")->isTouchEnabled());
}

// --- Attribute points ---

struct Points : Lord {
    Points() {
        window = openDetails(stage);
        stage.tap("tab2");
    }
    /// Free, stamina, power, agility.
    std::vector<int> points() {
        return {general().freePoints, general().healthPoints, general().powerPoints, general().agilityPoints};
    }
    engine::Ref<GeneralInfoLayer> window;
};

TEST_F(Points, ButtonsMoveOneAndTheRecommendationAll) {
    EXPECT_EQ(text("Panel1/a") + text("Panel2/a") + text("Panel3/a") + text("points"), "体力：41力量：44敏捷：21  10");
    EXPECT_FALSE(window->find("Panel3")->find<engine::Widget>("btnMinus")->isEnabled());
    const std::string speed = text("Panel3/b");
    for (const char* button : {"btnAdd", "btnAdd", "btnAdd", "btnMinus"}) stage.tap(std::string("Panel3/") + button);
    EXPECT_EQ(text("Panel3/a") + text("points"), "敏捷：23  8");
    EXPECT_NE(text("Panel3/b"), speed);

    stage.tap("Panel3/btnAdd");
    // All 10 points are dealt out anew, not just the 7 still free: 10 * 13 / 34 = 3.8 gives 4, 10
    // * 14 / 34 = 4.1 gives 4, and agility drops from 3 to the remaining 2.
    stage.tap("1key");
    EXPECT_EQ(points(), (std::vector{0, 4, 4, 2}));
    EXPECT_FALSE(window->find<engine::Widget>("btnAdd")->isEnabled());
    EXPECT_FALSE(hasRedDot(window->find("tab2")));
    EXPECT_EQ(sent(3103), Bodies{});
    stage.tap("close");
    EXPECT_EQ(sent(3103), (Bodies{{kZhangFei, 4, 4, 2}}));
    expectBooked();
}

TEST_F(Points, ASliderMovesMoreTheFurtherItIsHeld) {
    hold("Panel2/sliderBar");
    slide({13, 0});
    stage.frames(1);
    const int before = general().powerPoints;
    // Points move with every frame, faster away from the middle: one a frame close to it, two at
    // 0.35, and all ten within two frames at either end.
    stage.frames(2);
    EXPECT_EQ(general().powerPoints, before + 2);
    slide({-52, 0});  // 0.35
    const int most = general().powerPoints;
    stage.frames(1);
    EXPECT_EQ(general().powerPoints, std::max(0, most - 2));
    slide({200, 0});
    stage.frames(2);
    EXPECT_EQ(points(), (std::vector{0, 0, 10, 0}));
    slide({-400, 0});
    stage.frames(2);
    EXPECT_EQ(points(), (std::vector{10, 0, 0, 0}));

    slide({260, 0});
    // Letting go returns the slider to 0.5, where it moves nothing; otherwise the points would run
    // on without a finger.
    lift();
    const auto after = points();
    stage.frames(10);
    EXPECT_EQ(points(), after);
    EXPECT_EQ(dynamic_cast<ThumbSlider*>(window->find("Panel2")->find("sliderBar")->child(1))->value(), 0.5f);
    EXPECT_TRUE(stage.wasPosted(news::kPointsMoved));
}

TEST_F(Points, NoWayOffThePageLosesThem) {
    stage.tap("Panel1/btnAdd");
    for (const char* target : {"tab1", "arrowRight", "tab2"}) stage.tap(target);
    EXPECT_EQ(sent(3103), (Bodies{{kZhangFei, 0, 1, 0}}));
    session.server.forget();
    for (const char* target : {"arrowLeft", "Panel2/btnAdd", "tab3", "close"}) stage.tap(target);
    // Requests carry totals, not changes, so 张飞's repeats the stamina point sent before.
    // `arrowLeft` sends 赵云's zeros and `tab3` 张飞's points; `close` then has nothing left to tell.
    EXPECT_EQ(sent(3103), (Bodies{{kZhaoYun, 0, 0, 0}, {kZhangFei, 1, 1, 0}})) << "a mere look is told as well";
}

TEST_F(Points, AGeneralWithoutBaseValuesKeepsHis) {
    general().baseHealth = general().basePower = general().baseAgility = 0;
    // Without bases there is nothing to recommend, and a single point can't be placed either, so
    // all 10 stay free.
    stage.tap("1key");
    stage.tap("btnAdd");
    EXPECT_EQ(points(), (std::vector{10, 0, 0, 0}));
}

}  // namespace
