/*
 * Tests the formation editor from the touch to the server: which drops change the grid, when it is
 * saved, and what happens when the stored formation is late, refused or lost. Formation gives each
 * test a logged-in lord with four generals, and an Editor plays his finger. Results are read from
 * the window, from role() on the client, and from the frames and data the server holds. Edits stay
 * in the window until it closes or the tab changes, and MissingFormation covers logins whose load
 * goes wrong.
 */
#include "formation/Editor.h"
#include "scene/NewbieGuide/EmbattleNewGuideLayer.h"
#include "scene/warscene/WarGloableFun.h"
#include "support/Mistakes.h"
#include "uiLogin/sceneHome/SceneHome.h"

namespace {

using engine::Vec2;

struct Formation : testing::Test {
    Formation() { recruit(session); }
    // Settles first, so a request still on its way is counted. The count runs over the whole test
    // and survives a reload.
    std::size_t saves() {
        session.settle();
        return session.server.frames(kSave).size();
    }
    // Must stay declared before stage, which is bound to a part of it.
    Session session;
    Stage& stage = session.stage;
};

TEST_F(Formation, EveryKindOfDropEditsTheGridAndClosingSavesIt) {
    Editor e(stage);
    const int alone = e.power();
    // Each row starts from the grid the row before it left, so the order matters. Cells not listed
    // are 0, and a row without a sound expects silence: only a general coming from his card is
    // announced, not one who moves, swaps or leaves. All points are worked out here, before the
    // first drag.
    const struct {
        const char* what;
        Vec2 from, to;
        Cells grid;
        const char* sound = nullptr;
    } drops[] = {
        {"place", e.card(kLuBu), e.cell(4), {kFirst, 0, 0, 0, kLuBu}, "shang_zhen_lv_bu.mp3"},
        {"a grey card stays", e.card(kLuBu), e.cell(8), {kFirst, 0, 0, 0, kLuBu}},
        {"a card beside the grid", e.card(kCaoCao), e.kOutside, {kFirst, 0, 0, 0, kLuBu}},
        {"swap", e.cell(0), e.cell(4), {kLuBu, 0, 0, 0, kFirst}},
        {"move", e.cell(4), e.cell(1), {kLuBu, kFirst}},
        {"back on his own cell", e.cell(1), e.cell(1) + Vec2{40, 0}, {kLuBu, kFirst}},
        {"from behind another", e.cell(0) + Vec2{20, 45}, e.cell(2), {0, kFirst, kLuBu}},
        {"replace", e.card(kDiaoChan), e.cell(1), {0, kDiaoChan, kLuBu}, "shang_zhen_diao_chan.mp3"},
        {"the replaced one returns", e.card(kFirst), e.cell(3), {0, kDiaoChan, kLuBu, kFirst}, "shang_zhen_"},
        {"remove", e.cell(1), e.kOutside, {0, 0, kLuBu, kFirst}},
    };
    for (const auto& drop : drops) {
        SCOPED_TRACE(drop.what);
        stage.sounds.clear();
        e.drag(drop.from, drop.to);
        ASSERT_EQ(e.standing(), drop.grid);
        const auto count = 9 - std::ranges::count(drop.grid, 0);
        EXPECT_EQ(e.read("shangZhengValue"), std::to_string(count));
        EXPECT_EQ(std::ssize(allShown<GeneralWarSprite>()), count);
        for (const int code : {kFirst, kLuBu, kDiaoChan, kCaoCao}) {
            // A card is marked exactly while its general stands on one cell. After the first row
            // that holds for kFirst and kLuBu and for neither of the others.
            EXPECT_EQ(e.cardOf(code)->GetSelectMode(), std::ranges::count(drop.grid, code) == 1) << code;
        }
        // Has to be an ASSERT, since the next line reads the first sound.
        ASSERT_EQ(stage.sounds.size(), drop.sound ? 1u : 0u);
        EXPECT_TRUE(!drop.sound || stage.sounds[0].file.find(drop.sound) != std::string::npos);
    }
    EXPECT_GT(e.power(), alone);
    // No drop has sent anything yet; the save goes out on closing, once for ten drops.
    EXPECT_EQ(saves(), 0u);

    e.close();
    EXPECT_EQ(saves(), 1u);
    session.reload();
    Editor again(stage);
    EXPECT_EQ(again.standing(), (Cells{0, 0, kLuBu, kFirst}));
    again.close();
    EXPECT_EQ(saves(), 1u) << "nothing has changed";
}

TEST_F(Formation, HeLandsOnTheCellWhoseGroundOrFigureTheFingerIsOn) {
    Cells all{kFirst, kLuBu, kDiaoChan, kCaoCao, 1003, 1004, 1005, 1006, 1007};
    for (int i = 4; i < 9; ++i) session.server.run(strFormat("give 1 %d 1", all[i]));
    session.reload();
    // Written straight into the client's role, because nine are more than a lord of this level may
    // place by hand. It follows the reload, which would replace it.
    role()->attack_code = all;
    Editor e(stage);
    for (int to = 0; to < 9; ++to) {
        for (const bool onFigure : {false, true}) {
            SCOPED_TRACE(strFormat("%d, %s", to, onFigure ? "figure" : "ground"));
            // The figure is approached from the next cell and the ground from the one before,
            // wrapping round: for cell 0 that is 1 and 8, for cell 8 it is 0 and 7. So the two are
            // never the same cell.
            const int from = (to + (onFigure ? 1 : 8)) % 9;
            const Vec2 ring = e.middleOf(&*e.cellNode(to)->find("ground"));
            const Vec2 aim = onFigure ? e.figure(to) : ring - Vec2{25, 0};  // close to the head of who stands in front
            e.pull(e.figure(from), aim);
            // Checked while the finger is still down: the cell under it is lit, and no other.
            for (int i = 0; i < 9; ++i) EXPECT_EQ(e.isLit(i), i == to) << i;
            e.lift(aim);
            // The expected grid swaps along with the real one and carries over to the next of the
            // 18 drags.
            std::swap(all[from], all[to]);
            ASSERT_EQ(e.standing(), all);
        }
    }
}

TEST_F(Formation, OnlyWhoeverTheFingerWentDownOnIsTaken) {
    Editor e(stage);
    e.drag(e.card(kLuBu), e.cell(4));
    e.tap(e.card(kLuBu));
    ASSERT_FALSE(allShown<GeneralDetailTipsLayer>().empty());
    // The card is grey because he already stands on cell 4, so nobody comes along. This finger
    // isn't lifted before the next drag goes down on cell 0, and that drag must not carry off the
    // one who stands there.
    e.pull(e.card(kLuBu), e.figure(0));  // a grey one
    e.drag(e.figure(0), e.kOutside);
    EXPECT_EQ(e.standing(), (Cells{kFirst, 0, 0, 0, kLuBu}));

    auto& input = engine::Input::instance();
    // A single move takes the finger from its start onto the figure on cell 4. Starting beside the
    // grid it must take nobody, even though it ends on a figure; starting on cell 0 it must take
    // the one from there, which gives the swap checked below.
    for (const Vec2 from : {e.kOutside, e.figure(0)}) {  // in one leap
        input.touchDown(0, from);
        input.touchMove(0, e.figure(4));
        stage.frames(1);
        e.lift(e.figure(4));
    }
    EXPECT_EQ(e.standing(), (Cells{kLuBu, 0, 0, 0, kFirst}));
}

TEST_F(Formation, AFullOneTakesNobodyMoreButLetsThemMoveAndBeReplaced) {
    Editor e(stage);
    e.drag(e.card(kLuBu), e.cell(3));
    e.drag(e.card(kDiaoChan), e.cell(6));
    // Three already stand, which is the limit here, so an empty cell refuses him. Dropped on cell
    // 6 he takes kDiaoChan's place and the number stays at three.
    e.drag(e.card(kCaoCao), e.cell(8));
    EXPECT_TRUE(reads(stage, "主公等级达到5级时可上阵第4个武将,主公请继续加油吧"));
    EXPECT_FALSE(e.cardOf(kCaoCao)->GetSelectMode());
    e.drag(e.card(kCaoCao), e.cell(6));
    EXPECT_EQ(e.standing(), (Cells{kFirst, 0, 0, kLuBu, 0, 0, kCaoCao}));
    e.close();

    // Set after the close, so that the new editor opens with four. Moving one of them must still
    // work, and nobody is thrown out to get back to the limit.
    role()->attack_code[8] = kDiaoChan;  // one more than his level allows
    Editor over(stage);
    over.drag(over.cell(0), over.cell(2));
    EXPECT_EQ(over.standing(), (Cells{0, 0, kFirst, kLuBu, 0, 0, kCaoCao, 0, kDiaoChan}));
    EXPECT_EQ(over.read("shangZhengValue") + "/" + over.read("shangZhengValueLimit"), "4/3");
}

TEST_F(Formation, TheDefenceOpensWithItsStageAndIsSavedAfterTheAttack) {
    Editor e(stage);
    e.drag(e.card(kLuBu), e.cell(4));
    stage.tap("tab2");
    EXPECT_TRUE(reads(stage, "通关1-12后开启防守阵型"));
    // The grid still shows the attack, so the refused tab has not switched anything.
    EXPECT_EQ(e.standing()[4], kLuBu);

    openFeatures();
    e.window->SetCanChangeAtkDef(false);
    e.tap(e.middleOf(stage.driver.find("tab2")));
    EXPECT_EQ(e.standing()[4], kLuBu);
    e.window->SetCanChangeAtkDef(true);
    stage.tap("tab2");
    EXPECT_EQ(e.standing(), Cells{kFirst});
    // He already stands in the attack; the two formations count their generals apart.
    e.drag(e.card(kLuBu), e.cell(2));
    stage.tap("tab1");
    EXPECT_EQ(e.standing(), (Cells{kFirst, 0, 0, 0, kLuBu}));
    e.close();
    ASSERT_EQ(saves(), 2u);
    // This byte, at offset 44 of the body, tells which formation a save is for. Finding em_attack
    // in the first of the two frames proves the order.
    constexpr int kModeAt = 9 * 4 + 8;
    EXPECT_EQ(session.server.frames(kSave)[0].body[kModeAt], em_attack);
    session.reload();
    EXPECT_EQ(role()->attack_code, (Cells{kFirst, 0, 0, 0, kLuBu}));
    EXPECT_EQ(role()->defence_code, (Cells{kFirst, 0, kLuBu}));
}

TEST_F(Formation, WhoIsPutBackKeepsHisPicturesAndWhoStaysOffLosesThem) {
    Editor e(stage);
    e.drag(e.card(kLuBu), e.cell(4));
    e.drag(e.card(kDiaoChan), e.cell(8));
    // He leaves and comes back before somebody else goes, and his pictures must outlast both. The
    // removal of diao_chan is looked for only after a further general has left, so the test does
    // not fix the moment it happens.
    e.drag(e.cell(4), e.kOutside);
    e.drag(e.card(kLuBu), e.cell(4));
    e.drag(e.cell(8), e.kOutside);
    EXPECT_FALSE(stage.wasLogged("removeFile:lv_bu"));
    e.drag(e.cell(4), e.kOutside);
    EXPECT_TRUE(stage.wasLogged("removeFile:diao_chan"));
}

TEST_F(Formation, NobodyIsLeftHangingByASecondFingerOrACancelledTouch) {
    Editor e(stage);
    e.pull(e.cell(0), e.cell(4));
    // The second finger goes down while the first still holds a fighter. It must take nobody, and
    // lifting it later must not drop kLuBu on cell 8.
    e.pull(e.card(kLuBu), e.cell(8), 1);
    e.lift(e.cell(4));
    e.lift(e.cell(8), 1);
    EXPECT_EQ(e.standing(), (Cells{0, 0, 0, 0, kFirst}));

    // Tries both sources of a drag, a fighter on the grid and a card. After a cancel the grid, the
    // number of figures, the card's mark and the light on the cell must be as they were, and no
    // tips may open.
    for (const Vec2 from : {e.cell(4), e.card(kCaoCao)}) {
        e.pull(from, e.cell(5));
        engine::Input::instance().cancelTouches();
        stage.frames(1);
        EXPECT_EQ(e.standing(), (Cells{0, 0, 0, 0, kFirst}));
        EXPECT_EQ(allShown<GeneralWarSprite>().size(), 1u);
        EXPECT_FALSE(e.cardOf(kCaoCao)->GetSelectMode());
        EXPECT_FALSE(e.isLit(5));
        EXPECT_TRUE(allShown<GeneralDetailTipsLayer>().empty());
    }
    // A plain drag still works, so the cancelled ones have left nothing behind that blocks it.
    e.drag(e.card(kCaoCao), e.cell(8));
    EXPECT_EQ(e.standing(), (Cells{0, 0, 0, 0, kFirst, 0, 0, 0, kCaoCao}));
}

// --- One that hasn't come with the login ---

struct MissingFormation : Formation {
    /// The server has both; the login's answer to the load goes as told.
    void logIn(const char* fate) {
        session.server.withRole([](auto&, loopback::Role& lord) {
            lord.attack.codes = kAttack;
            lord.defence.codes = kDefence;
        });
        openFeatures();
        // The order counts: the fate must be set before the reload, because it is that login's
        // load it strikes. With x1 the editor's own request is answered, with x2 that one fails or
        // hangs as well.
        session.server.run(fate);
        session.reload();
    }
    // Opens the window without waiting for its contents, as an Editor would. Tests in which the
    // load never arrives need this.
    void press() {
        open<EmbattleLayer>(stage);
        stage.frames(2);
    }
    void expectStored(const Cells& attack) {
        // Settles first, so a wrong save still on its way would be seen. The defence is checked
        // too, since no test here may change it.
        session.settle();
        session.server.withRole([&](auto&, loopback::Role& lord) {
            EXPECT_EQ(lord.attack.codes, attack);
            EXPECT_EQ(lord.defence.codes, kDefence);
        });
    }
    static constexpr Cells kAttack{0, kLuBu, 0, 0, kFirst};
    static constexpr Cells kDefence{0, 0, 0, kDiaoChan};
};

TEST_F(MissingFormation, IsAskedForAgainAndShownBeforeItCanBeChanged) {
    for (const char* fate : {"refuse 3021 x1", "hold 3021 x1"}) {
        SCOPED_TRACE(fate);
        logIn(fate);
        Editor e(stage);
        // The Editor waits for the power value, so this reads what the second request brought.
        EXPECT_EQ(e.standing(), kAttack);
        e.drag(e.card(kCaoCao), e.cell(8));
        session.server.run("release 3021");  // older than what he does now
        session.settle();
        stage.tap("tab2");
        EXPECT_EQ(e.standing(), kDefence);
        e.close();
        expectStored({0, kLuBu, 0, 0, kFirst, 0, 0, 0, kCaoCao});
        // Shows that the client's own copy was updated too, not just the server's.
        Editor again(stage);
        EXPECT_EQ(again.standing()[8], kCaoCao);
        again.close();
    }
}

TEST_F(MissingFormation, DoesNotReplaceTheGuidesOwn) {
    logIn("hold 3021 x1");
    const Cells guided{kLuBu, 0, 0, kFirst};
    // Writes the attack formation while the login's answer is still held. When that answer arrives
    // it is older than this and must not overwrite it.
    WarGloableFun::resetEmbatSetting({guided.begin(), guided.end()}, em_attack);
    session.server.run("release 3021");  // older than that
    session.settle();
    Editor e(stage);
    EXPECT_EQ(e.standing(), guided);
    e.close();
}

TEST_F(MissingFormation, ClosesTheEditorWhenItIsRefusedOnceMoreAndStaysAsItIs) {
    logIn("refuse 3021 x2");
    // With this step set a guide would start in the editor, which lets the check below prove that
    // none outlives the closed window.
    role()->guide_step = kGuideDefenceTab;
    press();
    EXPECT_TRUE(reads(stage, "布阵信息加载失败"));
    EXPECT_TRUE(stage.waitUntil([] { return allShown<EmbattleLayer>().empty() && !WaitingLayer::busy(); }));
    EXPECT_EQ(countOf<NewGuideLayer>(), 0) << "it points at what has gone";
    EXPECT_EQ(saves(), 0u);
    expectStored(kAttack);
    // With the service gone the request fails before the call that sent it returns, so the window
    // has to cope with closing while it is still opening.
    NetService::getInstance()->unRegist(MAIN_SERVICE);
    press();  // that fails within the call
    EXPECT_TRUE(allShown<EmbattleLayer>().empty());
}

TEST_F(MissingFormation, MayComeWhenTheEditorHasGone) {
    // The window goes in two ways: closed by hand after a reconnect, or dropped with its scene.
    // Each time both held answers come afterwards and must neither save nor change the formation,
    // and the next editor loads it as stored.
    for (const bool reconnects : {true, false}) {
        logIn("hold 3021 x2");
        press();
        EXPECT_TRUE(WaitingLayer::busy());
        if (reconnects) {
            engine::notify(news::kNetChange);
            ASSERT_TRUE(stage.waitUntil([&] { return stage.wasPosted(news::kReconnected) && !WaitingLayer::busy(); }));
            stage.tap("close");
        } else {
            run(stage, engine::Scene::create());
        }
        session.server.run("release 3021");
        EXPECT_EQ(saves(), 0u);
        expectStored(kAttack);
        Editor e(stage);
        EXPECT_EQ(e.standing(), kAttack);
        e.close();
    }
}

TEST_F(Formation, ALogOutWhileItIsOpenSavesNothing) {
    Editor e(stage);
    // The data are reset while the window is still open. When the scene goes the window goes with
    // it, and it must not write its grid into the new, empty role.
    DataService::reset();
    run(stage, engine::Scene::create());
    EXPECT_EQ(role()->attack_code, Cells{});
}

TEST_F(Formation, ATapTellsOfAGeneralAndADragEndsThat) {
    Editor e(stage);
    e.tap(e.card(kLuBu));
    EXPECT_TRUE(stage.driver.find("\"吕布\""));

    // The finger trembles on his head, which is outside his cell.
    const GeneralWarSprite* fighter = allShown<GeneralWarSprite>().at(0);
    const Vec2 head = fighter->toWorld({fighter->size().width / 2, fighter->size().height * 0.8f});
    engine::Input::instance().touchDown(0, head);
    // Three pixels are still a tap: he stays on his cell and his tips open, replacing those of
    // kLuBu.
    engine::Input::instance().touchMove(0, head + Vec2{3, 0});
    e.lift(head + Vec2{3, 0});
    EXPECT_EQ(e.standing(), Cells{kFirst});
    EXPECT_EQ(e.read("TextArea_82"), e.cardOf(kFirst)->getModule()->name);
    const engine::Rect tips = allShown<GeneralDetailTipsLayer>().at(0)->boundingBox();
    EXPECT_LE(tips.maxX(), 1136);
    EXPECT_LE(tips.maxY(), 640);

    // Cell 8 is empty, so this drag takes nobody, yet it still closes the tips.
    e.drag(e.cell(8), e.cell(5));
    EXPECT_TRUE(allShown<GeneralDetailTipsLayer>().empty());
}

TEST_F(Formation, NoTouchReachesTheHomeScreenBelowUntilItIsClosed) {
    openFeatures();
    run(stage, SceneHome::scene());
    stage.tap("building3");
    Editor e(stage);
    stage.seconds(0.6);
    // Tips are left out of the count, because touching a card or a fighter rightly opens them.
    const auto windows = [] { return allShown<UIModelLayer>().size() - allShown<GeneralDetailTipsLayer>().size(); };
    const auto before = windows();
    // Steps of 36 give 32 by 18 points, 576 in all, of which the two exceptions skip 16.
    for (float x = 10; x < 1136; x += 36) {
        for (float y = 10; y < 640; y += 36) {
            if (x > 1040 && y > 550) continue;            // the close button
            if (x > 220 && x < 390 && y > 560) continue;  // the seals tab
            engine::Input::instance().touchDown(0, {x, y});
            e.lift({x, y});
            ASSERT_EQ(windows(), before) << x << "," << y;
        }
    }
    e.close();
    // The same building opens the editor again, so the home screen was there to be hit during the
    // sweep.
    stage.tap("building3");
    stage.waitFor("zhanLiValue");
}

TEST_F(Formation, TheGuideLeadsToTheDefenceAndThroughOneDrag) {
    openFeatures();
    NewGuideLayer::initNewGuideInfoMap();
    role()->guide_step = kGuideDefenceTab;
    role()->defence_code = {0, kFirst};
    Editor e(stage);
    // Turns the guide's pages until its ring appears, nine taps at most.
    for (int page = 0; page < 9 && !stage.driver.find("quan"); ++page) stage.tap("700,300");
    stage.tap("quan");
    EXPECT_EQ(e.standing(), (Cells{0, kFirst}));
    ASSERT_EQ(countOf<EmbattleNewGuideLayer>(), 1);

    // He takes the very way that the hand shows.
    std::vector<Vec2> way{e.middleOf(stage.driver.find("quan"))};
    const engine::Node* hand = stage.driver.find("hand");
    // The hand is drawn beside the point it shows. This constant distance is taken off each
    // sampled position, so that the way starts in the middle of the ring.
    const Vec2 beside = hand->position() - way.front();
    for (int step = 0; step < 50; ++step) {
        stage.frames(2);
        way.push_back(hand->position() - beside);
    }
    engine::Input::instance().touchDown(0, way.front());
    for (const Vec2 point : way) {
        engine::Input::instance().touchMove(0, point);
        stage.frames(1);
    }
    e.lift(e.cell(8));
    EXPECT_EQ(role()->guide_step, 2705);
    EXPECT_EQ(countOf<EmbattleNewGuideLayer>(), 0);
    EXPECT_NE(e.standing()[8], 0) << "the first drag counts";
}

TEST_F(Formation, AGuideThatEndsHereHasALastWord) {
    Editor e(stage);
    e.window->ClickGuide();
    stage.tap("quan");
    e.close();
    EXPECT_TRUE(reads(stage, "你已经可以独当一面了"));
    stage.tap("700,300");
    EXPECT_EQ(countOf<NewGuideLayer>(), 0);
}

TEST_F(Formation, AGuideThatWasLeftAtTheDragWaitsForTheCards) {
    for (const Cells stored : {Cells{kFirst}, Cells{}}) {
        role()->guide_step = kGuideDragDefender;
        role()->attack_code = role()->defence_code = stored;
        Editor e(stage);
        EXPECT_EQ(countOf<EmbattleNewGuideLayer>(), 1);
        // Without this the next Editor would join the window still open and test nothing new.
        stage.scene()->removeAllChildren();
    }
}

TEST(StoredFormation, IsCopiedIntoNineCellsAndComparedWithoutLevels) {
    Stage stage;
    fillRole();
    role()->defence_code[2] = kLuBu;
    role()->defence_di[5] = mmt_huo;
    // Ten entries are refused and recorded as one mistake, which is taken here so that it doesn't
    // count against the test. Four are accepted and filled up to nine, which is why sets[5] can be
    // used below.
    EmbattleLayer::Sets sets(10);
    EXPECT_FALSE(EmbattleLayer::cloneEmbattleSetting(em_defence, &sets));
    EXPECT_EQ(takeMistakes(), 1);
    sets.resize(4);
    ASSERT_TRUE(EmbattleLayer::cloneEmbattleSetting(em_defence, &sets));
    // A seal's level alone is no reason to save, but another type on the same cell is.
    sets[5].mint_mark[mmet_di].level = 7;
    EXPECT_FALSE(EmbattleLayer::isNeedEmbattleSetting(sets, em_defence));
    EXPECT_TRUE(EmbattleLayer::isNeedEmbattleSetting(sets, em_attack));
    sets[5].mint_mark[mmet_di].type = mmt_tu;
    EXPECT_TRUE(EmbattleLayer::isNeedEmbattleSetting(sets, em_defence));
}

TEST(DragOutList, KnowsFourDirectionsAndCutsAnglesTowardZero) {
    using namespace MoveItemMyListViewSpace;
    // The two diagonals settle the borders: right and up counts as up, right and down as right.
    const std::pair<Vec2, ListArea> cases[] = {{{1, 0}, AREA_RIGHT}, {{0, 1}, AREA_UP}, {{-1, 0}, AREA_LEFT},
                                               {{0, -1}, AREA_DOWN}, {{1, 1}, AREA_UP}, {{1, -1}, AREA_RIGHT}};
    for (const auto& [way, area] : cases) EXPECT_EQ(MoveItemMyListView::getArea(way.x, way.y), area);
}

TEST_F(Formation, ALongListScrollsAndLetsACardOutInTheMiddleOfIt) {
    for (int code = 1003; code <= 1013; ++code) session.server.run(strFormat("give 1 %d 1", code));
    session.reload();
    Editor e(stage);
    const GeneralAvatar* card = allShown<GeneralAvatar>().at(9);
    const Vec2 start = e.middleOf(card);
    auto& input = engine::Input::instance();
    input.touchDown(0, start);
    // The offsets are from the start, so the finger goes up by 20 three times, which scrolls the
    // list, and then 12 straight to the right, which lets the card out although the touch has
    // already scrolled.
    for (const Vec2 way : {Vec2{0, 20}, {0, 40}, {0, 60}, {12, 60}}) input.touchMove(0, start + way);
    stage.frames(1);
    EXPECT_GT(e.middleOf(card).y, start.y + 20);
    input.touchMove(0, e.cell(8));
    e.lift(e.cell(8));
    EXPECT_EQ(e.standing()[8], card->getModule()->generalCode);
}

}  // namespace
