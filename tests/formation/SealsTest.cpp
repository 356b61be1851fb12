/*
 * Tests the seals of the formation editor: laying them on the grid, unlocking and raising them,
 * and the effect their panels promise. SealEditor adds the seals tab to Editor and reads the glow
 * in the cells by comparing pictures. Expected values come from the server where possible, through
 * battle reports, prices and saved frames. At the end a table of requests is run through the
 * shared WorldsTest and BooksTest, and one long test takes pictures. The reload in unlock replaces
 * the client's role, so tests change role() only after it.
 */
#include "formation/Editor.h"
#include "support/Worlds.h"
#include "tool/tool_war/MintMarkCfgUtils.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattleEffect.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/MintMarkLayer.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/MintMarkLevelUpLayer.h"

namespace {

using engine::Vec2;

constexpr int kUnlock = 3022;
constexpr int kLevelUp = 3023;
constexpr int J = mmt_jin, M = mmt_mu;

/// A lord who may unlock metal and wood, and has the stones for one level of metal.
void enrich(Session& session) {
    for (const char* line : {"set level 8", "set rewardedLevel 8", "set silver 50000", "give 2 4101 8"}) {
        session.server.run(line);
    }
    // Reloads at its end, so it has to follow the settings above for the client to see them.
    recruit(session);
}

void unlock(Session& session, std::initializer_list<MintMarkType> types) {
    for (const MintMarkType type : types) {
        session.ask([type](auto& done) { game()->mintMarkUnlock({.type = static_cast<std::int8_t>(type)}, done); });
    }
    session.reload();
}

/// The editor on its seals tab.
struct SealEditor : Editor {
    explicit SealEditor(Stage& stage) : Editor(stage) { stage.tap("btnKeYin"); }

    /// Which seal glows in each cell, by the picture that is drawn there; a sum where there are two.
    Cells glowing() const {
        Cells types{};
        for (int i = 0; i < 9; ++i) {
            for (const auto* sprite : allShown<engine::Sprite>(cellNode(i))) {
                for (int type = mmt_jin; type < mmt_count; ++type) {
                    // The glow is animated, so a sprite may show any of eight pictures of its
                    // seal; each is tried.
                    for (int k = 1; k <= 8; ++k) {
                        const char* element = elementOfSeal(static_cast<MintMarkType>(type));
                        const auto frame =
                            engine::FrameCache::instance().frame(strFormat("zhen_xing_%s_1_%d.png", element, k));
                        // The check for a missing picture comes first, or a sprite without a frame
                        // could equal one that wasn't found.
                        if (frame && sprite->frame() == frame) types[i] += type;
                    }
                }
            }
        }
        return types;
    }
    std::string status(const char* panel) const { return textOf(&*window->find(panel), "Status"); }
    void press(const char* panel) {
        // The icon is tapped only when the window with the button isn't open yet, so a second
        // press goes straight to the button.
        if (!stage.driver.find("btnJieFeng")) tap(icon(panel));
        stage.tap("btnJieFeng");
    }
    bool flashes(const char* panel) const { return window->find(panel)->find("bigIcon")->child("embattle_effect"); }
};

struct Seals : testing::Test {
    Seals() { enrich(session); }
    Session session;
    Stage& stage = session.stage;
};

TEST_F(Seals, CoverALineOrADepthAndAreSavedLayerByLayer) {
    unlock(session, {mmt_jin, mmt_mu});
    SealEditor e(stage);
    const int bare = e.power();
    const Vec2 metal = e.icon("panelJin"), wood = e.icon("panelMu");
    const struct {
        const char* what;
        Vec2 from, to;
        Cells grid;
    } drops[] = {
        {"place", metal, e.cell(4), {0, 0, 0, J, J, J}},
        {"once in a layer", metal, e.cell(7), {0, 0, 0, 0, 0, 0, J, J, J}},
        {"from the list to nowhere", metal, e.kOutside, {0, 0, 0, 0, 0, 0, J, J, J}},
        {"locked", e.icon("panelHuo"), e.cell(7), {0, 0, 0, 0, 0, 0, J, J, J}},
        {"replace", wood, e.cell(8), {0, 0, 0, 0, 0, 0, M, M, M}},
        {"a second", metal, e.cell(3), {0, 0, 0, J, J, J, M, M, M}},
        {"remove", e.cell(6), e.kOutside, {0, 0, 0, J, J, J}},
        {"from a bare cell", e.cell(8), e.cell(4), {0, 0, 0, J, J, J}},
        {"move", e.cell(5), e.cell(1), {J, J, J}},
    };
    for (const auto& drop : drops) {
        e.drag(drop.from, drop.to);
        stage.frames(2);
        ASSERT_EQ(e.glowing(), drop.grid) << drop.what;
    }
    EXPECT_TRUE(reads(stage, "刻印尚未解锁, 请点击刻印图标解锁~"));
    EXPECT_EQ(e.standing(), Cells{kFirst});
    EXPECT_GT(e.power(), bare);

    // Changes to the other layer, which is still bare. The power falls back to its first value, so
    // only the layer in use counts.
    stage.tap("btnSky");
    EXPECT_EQ(e.glowing(), Cells{});
    EXPECT_EQ(e.power(), bare);
    // Here a seal covers the cells with the same i % 3: from cell 4 that is 1, 4 and 7. One save
    // then carries both layers and the layer in use.
    e.drag(wood, e.cell(4));
    e.close();
    session.settle();
    EXPECT_EQ(session.server.frames(kSave).size(), 1u);
    session.reload();
    EXPECT_EQ(role()->attack_tian, (Cells{J, J, J}));
    EXPECT_EQ(role()->attack_di, (Cells{0, M, 0, 0, M, 0, 0, M, 0}));
    EXPECT_EQ(role()->attack_use_mint_mark_type, mmet_di);
    EXPECT_EQ(role()->defence_di, Cells{});
}

TEST_F(Seals, GiveTheFightersWhatThePanelSays) {
    std::uint64_t rival = 0;
    session.server.withRole([&](auto& world, auto&) { rival = world.rivals()[0]->id; });
    session.server.run(R"(set seals [{"type":4,"level":3,"progress":0}])");
    // Fights a battle and adds up the blood of the attackers in its report. The seal lies on cells
    // 0 to 2, where the one, two or three generals stand.
    const auto bloodWithSeal = [&](const char* codes, int seal) {
        session.server.run(
            strFormat(R"(set attack {"use":1,"codes":[%s],"tian":[%d,%d,%d]})", codes, seal, seal, seal));
        game()->recvLearnFromFriend(session.ask([&](auto& done) { game()->learnFromFriend(rival, done); }));
        AttackRecord report;
        game()->getAttackRecord(report);
        int blood = 0;
        for (const auto& fighter : report.attackers) blood += fighter.blood;
        return blood;
    };
    for (const char* codes : {"3003", "3003,1001", "3003,1001,1002"}) {
        // The sealed battle must be the second, since the formation it leaves on the server is the
        // one the editor then loads. The panel should promise exactly the difference in blood.
        const int bare = bloodWithSeal(codes, mmt_none), sealed = bloodWithSeal(codes, mmt_huo);
        session.reload();
        SealEditor e(stage);
        EXPECT_EQ(e.status("panelHuo"), strFormat("提升生命%d点", sealed - bare)) << codes;
        e.close();
    }
}

TEST_F(Seals, EachFormationShowsItsOwnEvenWithoutGenerals) {
    openFeatures();
    // Set on the client directly: no generals at all, a line for the attack and a depth for the
    // defence, so the two can't be mistaken for each other.
    role()->attack_code = role()->defence_code = {};
    role()->attack_tian = {0, 0, 0, J, J, J};
    role()->defence_di = {M, 0, 0, M, 0, 0, M};
    role()->defence_use_mint_mark_type = mmet_di;
    SealEditor e(stage);
    EXPECT_EQ(e.glowing(), role()->attack_tian);
    stage.tap("tab2");
    stage.frames(2);
    EXPECT_EQ(e.glowing(), role()->defence_di);

    stage.tap("btnSky");
    // The choice of layer reaches the role at once, without waiting for the close.
    EXPECT_EQ(role()->defence_use_mint_mark_type, mmet_tian);
    e.close();
    session.settle();
    EXPECT_TRUE(session.server.frames(kSave).empty()) << "the layer in use alone isn't worth a request";
}

TEST_F(Seals, OneOnTheFingerShowsWhereItWouldLieAndReturnsWhenTheTouchIsLost) {
    unlock(session, {mmt_jin});
    role()->attack_tian = {J, J, J};
    SealEditor e(stage);
    // The touch is lost by a cancel, or by leaving the tab with the finger down and lifting it
    // there. Either way the seal must be back on its old line.
    const std::function<void()> losses[] = {
        [] { engine::Input::instance().touchCancel(0); },
        [&] {
            stage.tap("btnWJ");
            e.lift(e.cell(7));
            stage.tap("btnKeYin");
        },
    };
    for (const auto& lose : losses) {
        e.pull(e.cell(1), e.cell(7));
        stage.frames(2);
        // While it is held, the seal glows where it would land and no longer where it came from.
        EXPECT_EQ(e.glowing(), (Cells{0, 0, 0, 0, 0, 0, J, J, J}));
        const MintMarkLayer* seals = allShown<MintMarkLayer>().at(0);
        EXPECT_TRUE(seals->_haveShowMintMark(6) && !seals->_haveShowMintMark(1));
        lose();
        stage.frames(3);
        EXPECT_EQ(e.glowing(), (Cells{J, J, J}));
    }
    e.drag(e.cell(1), e.cell(4));
    stage.frames(2);
    EXPECT_EQ(e.glowing(), (Cells{0, 0, 0, J, J, J}));
}

TEST_F(Seals, APanelCountsTheGeneralsOnItsSeal) {
    unlock(session, {mmt_mu});
    role()->attack_tian = {M, M, M};
    SealEditor e(stage);
    EXPECT_EQ(e.status("panelMu"), "提升攻击10点");
    EXPECT_EQ(e.status("panelJin"), "未解锁");
    stage.tap("btnWJ");
    e.drag(e.card(kLuBu), e.cell(2));
    stage.tap("btnKeYin");
    // With two generals on it the seal gives each a weakened amount, and the panel shows the sum
    // of both. With one, at the first level, it was 10.
    const int weakened = MintMarkCfgUtils::getInstance()->getMintMarkEffectByWeaken(mmt_mu, 2).at(0).data;
    EXPECT_EQ(e.status("panelMu"), strFormat("提升攻击%d点", 2 * weakened));
}

TEST_F(Seals, AreUnlockedAndRaisedAtTheServersPrice) {
    SealEditor e(stage);
    e.tap(e.icon("panelJin"));
    EXPECT_EQ(e.read("yinbiValue"), "2000");
    EXPECT_TRUE(stage.driver.find("\"角色等级2级;\""));
    e.press("panelJin");
    stage.waitText("keyinLv", "LV.1");
    EXPECT_TRUE(e.flashes("panelJin"));
    // The price of 2000 is taken from the 50000 that enrich gave.
    EXPECT_EQ(role()->sliver, 48000);
    EXPECT_FALSE(stage.driver.find("yinbiValue"));

    // One press brings the progress to 50 and the second the next level. The window stays open in
    // between, so the wait for the value is what separates them.
    e.press("panelJin");
    stage.waitText("valueLeft", "50");
    e.press("panelJin");
    stage.waitText("keyinLv", "LV.2");
    EXPECT_EQ(e.read("content"), "暴击12");
    EXPECT_EQ(e.status("panelJin"), "提升暴击12点");
    const std::string before = Session::belongings();
    session.reload();
    // What the client reckoned after each answer must equal what a fresh login brings, so a price
    // that differs between the two would show here.
    EXPECT_EQ(Session::belongings(), before);
}

TEST_F(Seals, WhatIsLackingIsSaidAndNothingIsSent) {
    unlock(session, {mmt_jin, mmt_mu});
    // Drops the frames that unlocking has just sent, or the count at the end would include them.
    session.server.forget();
    SealEditor e(stage);
    const struct {
        const char* panel;
        int silver;
        const char* text;
    } cases[] = {{"panelShui", 50000, "尚未满足解锁条件"},
                 {"panelJin", 0, "银币不足"},
                 {"panelMu", 50000, "材料不足"},
                 {"panelMu", 0, "没有材料和银币"}};
    for (const auto& [panel, silver, text] : cases) {
        // Only the client's silver changes. Metal has its stones from enrich and so lacks silver
        // alone; wood has no stones.
        role()->sliver = silver;
        e.press(panel);
        EXPECT_TRUE(reads(stage, text)) << text;
        e.tap(e.icon("panelTu"));  // beside the window: it closes, and no other opens
        stage.waitGone("btnJieFeng");
    }
    e.tap(e.icon("panelShui"));
    EXPECT_TRUE(stage.driver.find("\"通关副本1-18;\""));
    session.settle();
    EXPECT_EQ(session.server.frames(kUnlock).size() + session.server.frames(kLevelUp).size(), 0u);
}

TEST_F(Seals, ASuccessWithoutABodyIsAFailure) {
    unlock(session, {mmt_jin});
    // Both cuts follow the unlocking of metal, which needs a whole answer.
    session.server.run("cut 3022 0");
    session.server.run("cut 3023 0");
    SealEditor e(stage);
    for (const auto& [panel, text] : {std::pair{"panelJin", "刻印升级失败"}, {"panelMu", "解锁刻印失败"}}) {
        e.press(panel);
        EXPECT_TRUE(reads(stage, text));
        EXPECT_FALSE(e.flashes(panel));
        e.tap(e.kOutside);
    }
    EXPECT_EQ(e.status("panelMu"), "未解锁");
}

// Saving must stay first, because BooksTest starts from the second entry. Unlocking and levelling
// up press the same button on the same panel; what differs is that the preparation for the latter
// has already unlocked metal. Both preparations also leave the window open.
const Press kPresses[] = {
    {.name = "save",
     .command = kSave,
     .press =
         [](Session& session) {
             Editor e(session.stage);
             e.drag(e.cell(0), e.cell(4));
             e.close();
             // Holds as soon as the window is closed, whatever the answer to the save turns out to
             // be.
             EXPECT_EQ(role()->attack_code, (Cells{0, 0, 0, 0, kFirst}));
         },
     .answered = nullptr,
     .refused = "兑换码无效",
     .silent = "连接超时",
     .closed = "数据发送失败",
     .leave = nullptr},
    {.name = "unlock",
     .command = kUnlock,
     .press = [](Session& session) { SealEditor(session.stage).press("panelJin"); },
     .answered = "解锁刻印成功",
     .refused = "解锁刻印失败",
     .prepare =
         [](Session& session) {
             enrich(session);
             SealEditor{session.stage};
         }},
    {.name = "level up",
     .command = kLevelUp,
     .press = [](Session& session) { SealEditor(session.stage).press("panelJin"); },
     .answered = "刻印升级啦",
     .refused = "刻印升级失败",
     .prepare =
         [](Session& session) {
             enrich(session);
             unlock(session, {mmt_jin});
             SealEditor{session.stage};
         }},
};
INSTANTIATE_TEST_SUITE_P(Formation, WorldsTest, testing::ValuesIn(kPresses), WorldsTest::nameOf);
// Saving a formation costs nothing, and a second finger would take part in the drag.
INSTANTIATE_TEST_SUITE_P(Formation, BooksTest, testing::ValuesIn(std::begin(kPresses) + 1, std::end(kPresses)),
                         BooksTest::nameOf);

TEST(FormationPictures, OfEveryState) {
    Session session(engine::Window::Mode::OffScreen);
    Stage& stage = session.stage;
    for (int code = 1003; code <= 1013; ++code) session.server.run(strFormat("give 1 %d 1", code));
    enrich(session);
    unlock(session, {mmt_jin, mmt_mu});
    openFeatures();
    const auto shot = [&](const std::string& name) {
        stage.frames(10);
        stage.shot("formation_" + name);
    };
    Editor e(stage);
    const auto cards = allShown<GeneralAvatar>();
    std::vector<Vec2> spare;
    // Collects the cards whose generals aren't standing yet, before the drags grey some of them.
    // The steps below need at least five.
    for (const auto* card : cards) {
        if (!card->GetSelectMode()) spare.push_back(e.middleOf(card));
    }
    e.drag(spare[0], e.cell(1));
    e.drag(spare[1], e.cell(2));
    // Held without lifting, so that the picture shows the fighter on the finger.
    e.pull(spare[2], e.cell(7));
    shot("drag");
    e.lift(e.cell(7));
    e.drag(spare[3], e.cell(8));
    shot("full");
    stage.seconds(3);
    e.tap(spare[4]);
    shot("card_tips");
    e.tap(e.middleOf(allShown<GeneralWarSprite>(e.cellNode(2)).at(0)));
    shot("fighter_tips");

    // Joins the window that is already open and only changes its tab, so e can be used on as well.
    SealEditor seals(stage);
    e.drag(e.icon("panelJin"), e.cell(1));
    e.pull(e.icon("panelMu"), e.cell(7));
    shot("seal_drag");
    e.lift(e.cell(7));
    stage.tap("btnSky");
    e.drag(e.icon("panelMu"), e.cell(1));
    shot("seal_di");
    e.tap(e.icon("panelShui"));
    shot("seal_locked");
    e.tap(e.kOutside);
    seals.press("panelJin");
    stage.waitText("valueLeft", "50");
    shot("seal_raised");
    e.tap(e.kOutside);
    // The guide starts with a newly opened window, so this one has to go before the step is set
    // and the next Editor made.
    e.close();

    NewGuideLayer::initNewGuideInfoMap();
    role()->guide_step = kGuideDefenceTab;
    Editor guided(stage);
    for (int page = 0; page < 9 && !stage.driver.find("quan"); ++page) stage.tap("700,300");
    shot("guide_defence");
    stage.tap("quan");
    stage.seconds(0.8);
    shot("guide_drag");
}

}  // namespace
