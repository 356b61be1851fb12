/*
 * Taps the three choices of the robbery panel (toll, rob, occupy) against a loopback session and
 * checks what they cost and whether a battle scene follows. The Rob fixture enters the street with
 * one order in stock; openRob then shows the panel for a made-up owner, so role or owner data that
 * the panel should see at opening is changed before that call. Achievement keys pile up in one
 * string for the length of a test, so an exact match also proves that nothing else was posted.
 */
#include "Street.h"
#include "engine/input/Input.h"
#include "scene/warscene/WarScene.h"
#include "support/Finger.h"
#include "support/Replies.h"
#include "tool/SystemCfgUtils.h"
#include "uiLogin/sceneHome/generals/GeneralTipsLayer.h"
#include "uiLogin/sceneHome/items/BuyThingLayer.h"
#include "uiLogin/sceneHome/items/CBuyMobiltLayer.h"
#include "uiLogin/sceneHome/player/EstateSlots.h"

namespace {

constexpr int kOrder = 1201;

struct Rob : testing::Test {
    Rob() { enterStreet(session, {"give 2 1201 1"}); }
    // Not a pure query: the comma operator runs two frames first, so that a scene change asked for
    // by the last tap can take effect before the tag is compared.
    bool inBattle() { return stage.frames(2), stage.scene()->tag() == WarScene::kSceneTag; }
    static void fillEstateSlots() {
        for (int i = 0; i < EstateSlots::count(); ++i) game()->addEstate(estateAt(9021 + i));
    }

    // The order of these members matters: stage refers into session, so session must be built
    // first. The fixture's constructor body runs after them, with the listener already in place.
    Session session;
    Stage& stage = session.stage;
    const engine::Ref<Achievements> achievements = engine::make<Achievements>();
};

}  // namespace

TEST_F(Rob, TheTollGoesAtOnce) {
    // The toll is opponent().toll, 140. No settle() stands between the tap and the checks, so the
    // silver must go without waiting for the server's answer.
    const int silver = role()->sliver;
    const auto screen = openRob(stage);
    stage.tap("btn_jiaoFei");
    EXPECT_EQ(role()->sliver, silver - 140);
    EXPECT_FALSE(screen->parent());
    EXPECT_TRUE(stage.wasPlayed("role_nan_jiao_fei.mp3"));
    EXPECT_EQ(achievements->keys, "1005 2006 ");
}

TEST_F(Rob, NeedsThreeStaminaAndOccupyingAnOrder) {
    openRob(stage);
    role()->mobility = 2;
    stage.tap("btn_daJie");
    EXPECT_EQ(countOf<CBuyMobiltLayer>(), 1);
    session.settle();
    // Clears the refused panel and its purchase window, so that the next tap and count meet just
    // the newly opened ones.
    stage.scene()->removeAllChildren();

    openRob(stage);
    game()->delProp(kOrder, 1);
    stage.tap("btn_baZhan");
    EXPECT_EQ(countOf<BuyThingLayer>(), 1);
    EXPECT_EQ(achievements->keys, "");
    stage.scene()->removeAllChildren();

    // The order was deleted above and is not given back, so this also shows that robbing needs
    // stamina but no order. Three is the lowest stamina that passes; two was refused.
    openRob(stage);
    role()->mobility = 3;
    stage.tap("btn_daJie");
    EXPECT_TRUE(inBattle());
    EXPECT_EQ(achievements->keys, "1003 2005 ");
}

TEST_F(Rob, TheOrderGoesOnlyWhenABattleOpens) {
    {
        // While this war scene is held, the tap closes the panel but opens no battle, and the
        // order stays at 1. The inner braces end its life; after that the same tap opens a battle
        // and takes the order to 0.
        const auto other = WarScene::scene(WAR_TYPE_STAGE, 110101);
        const auto screen = openRob(stage);
        stage.tap("btn_baZhan");
        EXPECT_FALSE(screen->parent());
        EXPECT_EQ(game()->getPropCnt(kOrder), 1);
    }
    openRob(stage);
    stage.tap("btn_baZhan");
    EXPECT_TRUE(inBattle());
    EXPECT_EQ(game()->getPropCnt(kOrder), 0);
}

TEST_F(Rob, ABuffMakesOccupyingFree) {
    game()->addBuff({.code = 2203, .count = 1, .kind = 9});
    EXPECT_EQ(textOf(openRob(stage), "baZhanLingNum"), "0");
    stage.tap("btn_baZhan");
    EXPECT_TRUE(inBattle());
    EXPECT_EQ(game()->getPropCnt(kOrder), 1);
}

TEST_F(Rob, ProtectionIsGivenUpOnlyWhenHeAgrees) {
    role()->protect_time = 5000;
    openRob(stage);
    stage.tap("btn_daJie");
    stage.waitFor("\"处于保护状态\"");
    stage.tap("close");
    EXPECT_FALSE(inBattle());
    // Compared with zero and not with 5000, so time that runs off during the frames does not
    // matter.
    EXPECT_GT(role()->protect_time, 0);
    stage.tap("btn_daJie");
    stage.tap("ok");
    EXPECT_TRUE(inBattle());
    EXPECT_EQ(role()->protect_time, 0);
}

TEST_F(Rob, WhoPressesBothAgreesToTheFightHeWasAskedAbout) {
    role()->protect_time = 5000;
    openRob(stage);
    // Both fingers exist before either is lifted, so the second button is already pressed when the
    // first one raises the question. The keys and the unspent order below show that "ok" starts
    // the robbery and not the occupation.
    Finger rob(stage, "btn_daJie", 7), occupy(stage, "btn_baZhan", 8);
    rob.lift(0);
    occupy.lift();
    stage.tap("ok");
    EXPECT_TRUE(inBattle());
    EXPECT_EQ(achievements->keys, "1003 2005 ");
    EXPECT_EQ(game()->getPropCnt(kOrder), 1);
}

TEST_F(Rob, WhoPressesTheTollTooOnlyFights) {
    const int silver = role()->sliver;
    openRob(stage);
    Finger rob(stage, "btn_daJie", 7), toll(stage, "btn_jiaoFei", 8);
    rob.lift(0);
    toll.lift();
    EXPECT_TRUE(inBattle());
    // Zero silver spent and no "1005 2006 " among the keys: the toll, lifted second, had no
    // effect.
    EXPECT_EQ(show(silver - role()->sliver, achievements->keys), "0 1003 2005 ");
}

TEST_F(Rob, ADogTurnsAnOccupationIntoAToll) {
    role()->protect_time = 5000;
    const int silver = role()->sliver;
    OtherPlayerWithDiceModule owner = opponent();
    owner.guardDogs = 1;
    owner.ownerId = 0;  // nobody who could take revenge: no question
    openRob(stage, owner);
    stage.tap("btn_baZhan");
    EXPECT_FALSE(inBattle());
    // The toll of 140 is taken and the order is kept, with no "ok" tapped although protection is
    // running.
    EXPECT_EQ(show(silver - role()->sliver, game()->getPropCnt(kOrder)), "140 1");
    session.settle();
    EXPECT_EQ(session.server.frames(3111).at(0).body.at(24), 1);
}

TEST_F(Rob, BarredButtonsCarryOneSign) {
    const auto open = [&](const OtherPlayerWithDiceModule& owner) {
        const auto screen = openRob(stage, owner);
        const std::size_t parts = screen->find("btn_baZhan")->children().size();
        // Each notice makes the open panel refresh its buttons. Two in a row must leave the child
        // count as it was, or signs would pile up on the button.
        for (int purchases = 0; purchases < 2; ++purchases) engine::notify(news::kBoughtForRobbery);
        EXPECT_EQ(screen->find("btn_baZhan")->children().size(), parts);
        return show(takesTouches(screen, "btn_jiaoFei"), takesTouches(screen, "btn_daJie"),
                    takesTouches(screen, "btn_baZhan"), screen->find("btn_baZhan")->child(99) != nullptr);
    };
    EXPECT_EQ(open(opponent()), "1 1 1 0");
    EXPECT_EQ(open({.canOccupy = 0}), "1 1 0 1");

    role()->estate_limit = static_cast<std::int8_t>(SystemCfgUtils::shareInstance()->getCfgIntValue("buy_estate_max"));
    fillEstateSlots();
    // The digits are touches for toll, rob and occupy, then whether the sign (child 99) is there.
    // With the slots full at the highest limit the button still takes touches but carries the
    // sign, and tapping it opens no battle.
    EXPECT_EQ(open(opponent()), "1 1 1 1");
    stage.tap("btn_baZhan");
    EXPECT_FALSE(inBattle());

    game()->addBuff({.code = 2301, .count = 1, .kind = 9});
    EXPECT_EQ(open(opponent()), "1 0 0 1");
}

TEST_F(Rob, ABoughtSlotLetsTheSameButtonOccupy) {
    fillEstateSlots();
    // Read before the purchase, so that the sum compared with the 888 gold from enterStreet is the
    // price of this slot and not of a later one.
    const int price = EstateSlots::price();
    openRob(stage);
    stage.tap("btn_baZhan");
    stage.tap("ok");
    session.settle();
    EXPECT_EQ(role()->gold, 888 - price);
    stage.tap("btn_baZhan");
    EXPECT_TRUE(inBattle());
}

TEST_F(Rob, AnEstateWhoseTimeIsOverFillsNoSlot) {
    fillEstateSlots();
    // The estate stays in the list, so the panel cannot go by the list's length: an entry with
    // occupyTime 0 must not count.
    game()->getEstateList().front()->occupyTime = 0;
    openRob(stage);
    stage.tap("btn_baZhan");
    EXPECT_TRUE(inBattle());
}

TEST_F(Rob, APortraitTellsOfItsGeneralWhileItIsHeld) {
    const auto portrait = openRob(stage)->find("wuJiang2")->find("icon");
    const engine::Vec2 at = portrait->toWorld({20, 20});
    // Touches are sent by hand because the tip has to be seen between press and release, which a
    // whole tap would not allow.
    engine::Input::instance().touchDown(0, at);
    stage.frames(2);
    EXPECT_TRUE(stage.scene()->child(GeneralTipsLayer::kName));
    engine::Input::instance().touchUp(0, at);
    stage.frames(2);
    EXPECT_FALSE(stage.scene()->child(GeneralTipsLayer::kName));
}

TEST_F(Rob, TheFirstThreeVisitsAreExplained) {
    game()->addBuff({.code = 2301, .count = 1, .kind = 9});
    openRob(stage)->checkNewGuide();
    EXPECT_EQ(countOf<NewGuideLayer>(), 0) << "it would break the ban";
    game()->delBuff(2301);
    // Resetting guide_step each time proves that checkNewGuide wrote the expected step. The first
    // pass still yields kGuideRob, so the visit under the ban was not counted; the fourth leaves
    // the step finished and shows no guide.
    for (const int step : {kGuideRob, kGuideOccupy, kGuidePayToll, kGuideFinished}) {
        role()->guide_step = kGuideFinished;
        openRob(stage)->checkNewGuide();
        EXPECT_EQ(role()->guide_step, step);
        EXPECT_EQ(countOf<NewGuideLayer>(), step != kGuideFinished);
        stage.scene()->removeAllChildren();
    }
}

TEST_F(Rob, AnOccupationThatWasBeatenOffTakesNoEstate) {
    game()->registCombatEmailPush({game(), &GameService::recvCombatEmail});
    // The beaten-off attack goes first, so a kEstateLost seen in that pass cannot stem from the
    // successful one.
    for (const bool won : {false, true}) {
        session.server.withRole([&](loopback::World& world, loopback::Role& own) {
            world.tellOwner(own, *world.lordNear(1), loopback::kOccupation, kLargeShop, 0, won, 0);
        });
        session.settle();
        session.settle();  // the push follows the first reply
        EXPECT_EQ(stage.wasPosted(news::kEstateLost), won);
    }
}
