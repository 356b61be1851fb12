/*
 * Checks the list of generals: its order, its cards, recruiting from it and the guide's ring on
 * it. The cases set up the server's bag and reload, or write to the client's model, then open the
 * list and read the cards by their number. Others press while the list is busy, cover it with
 * another scene or give it a new role, because the same window is shown again.
 */
#include "Lord.h"
#include "tool/GeneralCfgUtils.h"
#include "uiLogin/sceneHome/generals/GeneralItemWidget.h"
#include "uiLogin/sceneHome/generals/GeneralTipsLayer.h"
#include "uiLogin/sceneHome/items/SuipianTipsLayer.h"

namespace {

struct GeneralsList : Lord {
    void giveFragments(std::initializer_list<std::pair<int, int>> fragments) {
        for (const auto& [code, count] : fragments) {
            // A fragment's item code is the general's with a 0 appended: 3005 gives 30050. The one
            // reload afterwards brings everything given so far to the client.
            session.server.run("give 2 " + std::to_string(code * 10) + " " + std::to_string(count));
        }
        session.reload();
    }
    engine::Node* card(int number) { return stage.driver.find("wj_item#" + std::to_string(number))->parent(); }
    std::string names() {
        std::string all;
        // `#i` is the i-th node of that name, counted from 1; the first one not shown ends the
        // walk. A blank follows each name, so expected strings end with one.
        for (int i = 1; shows("wjName#" + std::to_string(i)); ++i) all += text("wjName#" + std::to_string(i)) + " ";
        return all;
    }
};

TEST_F(GeneralsList, OwnedOnesComeFirstThenThoseWithTheMostFragments) {
    giveFragments({{2001, 7}, {1002, 7}, {1001, 3}, {3005, 12}});
    role()->attack_code = {};
    role()->defence_code = {0, kZhaoYun};
    openList(stage);
    // 貂蝉 (1002) and 曹操 (2001) tie at 7 fragments; she comes first although hers were given later.
    EXPECT_EQ(names(), "张飞 赵云 诸葛亮 貂蝉 曹操 吕布 ");
    EXPECT_FALSE(card(1)->find("shangZhen")->isVisible());
    EXPECT_TRUE(card(2)->find("shangZhen")->isVisible());
    // 张飞 has free points to place, and 诸葛亮 has 12 fragments where 10 are enough to recruit him.
    for (int i = 1; i <= 6; ++i) EXPECT_EQ(hasRedDot(card(i)), i == 1 || i == 3) << i;
    EXPECT_TRUE(card(3)->find("btnZhaomu")->isShown());
    EXPECT_EQ(textOf(card(4), "progressNum"), "7/10");
    EXPECT_EQ(card(4)->find<engine::LoadingBar>("progress")->percent(), 70);
    EXPECT_TRUE(card(4)->find("icon")->isGray());

    stage.tap("wj_item#4");
    EXPECT_EQ(countOf<SuipianTipsLayer>(), 1);
}

TEST_F(GeneralsList, ARecruitIsRevealedTurnsHisCardAndIsSortedInLater) {
    giveFragments({{3005, 12}, {2001, 30}});
    openList(stage);
    // 曹操 leads the unowned with 30 fragments, so `#2` is 诸葛亮 on card 4. He keeps that place until
    // the list is opened again.
    stage.tap("btnZhaomu#2");
    EXPECT_EQ(sent(3102), (Bodies{{3005, 10, 0}}));
    EXPECT_EQ(reported("诸葛亮, 武将, 1, 招募"), 1) << testing::PrintToString(Analytics::calls);
    stage.seconds(3);
    stage.tap("568,320");
    EXPECT_TRUE(stage.wasPosted(news::kPrizeShown));
    EXPECT_TRUE(card(4)->find("lv")->isShown());
    EXPECT_EQ(textOf(card(4), "lv"), "1");
    EXPECT_FALSE(card(4)->find("icon")->isGray() || card(4)->find("zhaomu")->isShown() || hasRedDot(card(4)));
    EXPECT_EQ(game()->getPropCnt(30050), 2);
    EXPECT_EQ(general(3005).assistSkillCode, 4104) << "his own";

    stage.tap("wj_item#4");
    stage.waitText("wjname", "诸葛亮");
    stage.tap("close");
    stage.tap("close");
    general(3005).sortValue = general(kZhaoYun).sortValue + 1;  // the server's clock isn't ours
    openList(stage);
    EXPECT_EQ(names(), "张飞 赵云 诸葛亮 曹操 ");
    expectBooked();
}

TEST_F(GeneralsList, ACardFollowsItsGeneral) {
    openList(stage);
    GeneralModule& zhaoYun = general(kZhaoYun);
    zhaoYun.level = 3;
    zhaoYun.hierarchy = 4;
    stage.frames(2);
    EXPECT_EQ(textOf(card(2), "lv"), "3");
    EXPECT_EQ(text("plus"), "+1");
    EXPECT_EQ(zhaoYun.freePoints, 8);
    EXPECT_TRUE(hasRedDot(card(2)));

    zhaoYun.freePoints = 0;
    // No frame runs between notice and check, so the dot has to change within `notify`, and just
    // for the general whose code is sent.
    engine::notify(news::kPointsMoved, "3003");
    EXPECT_TRUE(hasRedDot(card(2))) << "news of another general";
    engine::notify(news::kPointsMoved, "3002");
    EXPECT_FALSE(hasRedDot(card(2)));
}

TEST_F(GeneralsList, ItStaysWhileItFillsAndWhileAGeneralOpens) {
    openOnScene(GeneralCardListLayer::create());
    stage.seconds(0.2);
    // The finger goes down on `close` and lifts while the list is busy; that must not close it,
    // neither during filling nor while a general opens.
    hold("close");
    stage.seconds(0.06);
    EXPECT_TRUE(WaitingLayer::busy());
    lift();
    stage.waitFor("wj_item");
    hold("close");
    stage.tap("wj_item");
    EXPECT_TRUE(WaitingLayer::busy());
    lift();
    stage.seconds(0.3);
    EXPECT_EQ(countOf<GeneralCardListLayer>(), 1);
    EXPECT_EQ(countOf<GeneralInfoLayer>(), 1);
    EXPECT_EQ(countOf<WaitingLayer>(), 0);
}

TEST_F(GeneralsList, ItIsFullAgainAfterABattleAndFollowsTheNextRole) {
    const auto window = openList(stage);
    engine::Director::instance().push(engine::Scene::create());
    stage.frames(3);
    engine::Director::instance().pop();
    stage.frames(3);
    EXPECT_EQ(names(), "张飞 赵云 ");

    stage.tap("close");
    fillRole();
    // The window is reused, so the previous role's cards have to go: the refilled role owns no
    // generals yet.
    EXPECT_EQ(openList(stage), window);
    EXPECT_EQ(names(), "");
}

TEST_F(GeneralsList, TheGuideReachesCardsAtBothEndsOfALongList) {
    for (int code = 2001; code <= 2012; ++code) session.server.run("give 1 " + std::to_string(code) + " 1");
    giveFragments({{3005, 10}, {1001, 9}});
    role()->guide_step = kGuideRecruit;
    openList(stage);
    // 2 + 12 owned generals come before the first recruitable one, so the list has to scroll to
    // him before the ring is placed.
    EXPECT_EQ(stage.driver.find("quan")->worldPosition(), stage.driver.find("btnZhaomu")->worldPosition());
    stage.tap("quan");
    EXPECT_TRUE(game()->getGeneral(3005));
    stage.seconds(3);
    stage.tap("568,320");
    stage.tap("quan");
    EXPECT_EQ(countOf<GeneralCardListLayer>(), 0);

    role()->guide_step = kGuideSkillCard;
    openList(stage);
    const engine::Node* first = card(1);
    // A point one unit below the card's top edge: the list must show the first card up to there,
    // not cut it off.
    EXPECT_TRUE(first->find<engine::Widget>("wj_item")->hits(first->toWorld({100, first->size().height - 1})));
    stage.tap("quan");
    stage.waitText("wjname", "张飞");
}

TEST(GeneralTips, TellNameLevelAndStoryOfAnybody) {
    Stage stage;
    const auto tips = GeneralTipsLayer::create(1001, 37);
    EXPECT_EQ(textOf(tips, "wjName") + textOf(tips, "wuLv"), "吕布Lv.37");
    EXPECT_EQ(textOf(tips, "wjSkill"), GeneralCfgUtils::shareInstance()->getGeneralBaseByCode(1001)->description);
    // Codes without a general fall back to level 1, whatever level is passed.
    for (const int unknown : {0, 9999}) EXPECT_EQ(textOf(GeneralTipsLayer::create(unknown, 37), "wuLv"), "Lv.1");
}

}  // namespace
