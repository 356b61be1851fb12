/*
 * Compares what the ranking window says about the lord with what the server and the store hold,
 * then feeds the list view alone with tables made by hand. openRankings returns once a player's
 * name is on screen, so the labels can be read at once. The list tests pass setData a pointer to a
 * module that they own and change themselves. The last test takes pictures of the longest and the
 * emptiest content.
 */
#include "Social.h"
#include "support/Shown.h"
#include "support/Worlds.h"
#include "uiLogin/sceneHome/ranking/CTopListView.h"
#include "uiLogin/sceneHome/ranking/RanklistLayer.h"

namespace {

engine::Ref<RanklistLayer> openRankings(Session& session) {
    const auto window = open<RanklistLayer>(session.stage);
    session.stage.waitFor("Label_PlayerName");
    return window;
}

}  // namespace

TEST(Rankings, EachOpeningBeginsWithPrestigeAndShowsWhatHoldsNow) {
    Session session;
    Stage& stage = session.stage;
    // The store is behind: what the server earned for him meanwhile, it hears later.
    session.server.run("set silver 900000000");
    // Five billion needs more than 32 bits, so a value cut short on its way from the server to the
    // label would show.
    session.server.withRole([](auto&, auto& role) { role.base.robScore = 5'000'000'000; });
    const auto window = openRankings(session);
    const auto own = [&] {
        return textOf(window, "weiWang") + " " + textOf(window, "mingCi") + " " +
               textOf(window, "LabelAtlas_WeiWangValue_My");
    };
    stage.tap("Button_CaiFu");
    EXPECT_EQ(own(), "财富 1 900000000");
    EXPECT_EQ(textOf(window, "LabelAtlas_WeiWangValue_My_0"), "900000000");
    stage.tap("Button_HuoYue");
    EXPECT_EQ(own(), "活跃分 1000 0");
    stage.tap("Button_DaJie");
    EXPECT_TRUE(own().ends_with(" 5000000000"));

    // Two different values, so that a number kept from the round before would fail. The first
    // closing happens on the robbery tab, yet the window must come back with prestige.
    for (const int prestige : {77777, 88888}) {
        stage.tap("close");
        session.server.run(strFormat("set prestige %d", prestige));
        role()->prestige = prestige;
        openRankings(session);
        EXPECT_EQ(own(), strFormat("威望 1 %d", prestige));
    }
}

TEST(Rankings, AShorterListDropsRowsAndATableGetsTheSame) {
    Stage stage;
    TopModule rankings{.lists = {{3, std::vector<LOAD_TOP::DOWN_DATA>(10, {"甲", 9, 1})}}};
    const auto view = CTopListView::create({760, 346});
    stage.show(view);
    view->setData(&rankings, 3);
    EXPECT_EQ(view->getListView()->count(), 10);
    // The module keeps its address and the kind stays 3, so only reading the rows again brings the
    // count from 10 down to 3.
    rankings.lists[0].rows = {{"乙"}, {"丙"}, {"丁"}};
    view->setData(&rankings, 3);
    EXPECT_EQ(view->getListView()->count(), 3);

    // A table with at most one used cell to offer. While spare is null the view has to build a
    // cell; after that it must fill and return the same node.
    struct : engine::TableView {
        engine::Ref<engine::Node> spare;
        engine::Ref<engine::Node> spareCell() override { return spare; }
    } table;
    table.spare = view->cell(table, 0);
    EXPECT_EQ(view->cell(table, 2), table.spare);
    EXPECT_EQ(textOf(table.spare, "Label_PlayerName"), "丁");
    EXPECT_EQ(view->cellCount(table), 3);
}

const Press kRankings[] = {{"opening", 4001, [](Session& s) { open<RanklistLayer>(s.stage); }, "赵子龙", nullptr}};
INSTANTIATE_TEST_SUITE_P(Rankings, WorldsTest, testing::ValuesIn(kRankings), WorldsTest::nameOf);

TEST(Rankings, Pictures) {
    Session session(engine::Window::Mode::OffScreen);
    goHome(session);
    session.server.withRole([](auto&, auto& role) { role.base.robScore = INT64_MAX; });
    role()->rob_score = INT64_MAX;
    openRankings(session);
    session.stage.shot("ranking_prestige");
    session.stage.tap("Button_DaJie");
    session.stage.shot("ranking_robbery");

    role()->name = "常山赵子龙W";
    session.stage.tap("close");
    openRankings(session);
    const TopModule largest{.lists = {{3, std::vector<LOAD_TOP::DOWN_DATA>(100, {role()->name, 65535, INT64_MAX})}}};
    // Each row has the greatest 16-bit rank and a number of 19 digits, the widest that the columns
    // can get.
    allShown<CTopListView>().at(0)->setData(&largest, 3);
    session.stage.frames(2);
    session.stage.shot("ranking_largest");
    allShown<CTopListView>().at(0)->setData(nullptr, 3);
    session.stage.frames(2);
    session.stage.shot("ranking_none");
}
