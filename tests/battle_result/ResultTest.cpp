/*
 * Ready-made battle reports go to the result screen, and the texts, buttons, sounds and notices
 * that follow are compared with fixed expectations. Results holds one report and drives the
 * screen: begin() fills and attaches it, show() also waits until everything is revealed, and
 * outcome() lets it leave and lists what was posted since begin(). The role, the first-chapter
 * flag and the analytics calls live outside the tests, so Results sets them afresh when it is
 * built. The online tests at the end use a Session, and the last test takes pictures.
 */
#include "base/AudioService.h"
#include "engine/input/Input.h"
#include "engine/node/Sprite.h"
#include "platform/AnalyticsSdk.h"
#include "scene/warscene/WarResultLayer.h"
#include "support/Player.h"
#include "support/Popup.h"
#include "tool/ChaptersInfoUtils.h"
#include "uiLogin/sceneHome/fuben/BuyJunlingLayer.h"
#include "uiLogin/sceneHome/fuben/UIFubenMap.h"
#include "uiLogin/sceneHome/items/PropsTipsLayer.h"
#include "uiLogin/sceneHome/player/LevelUpGift.h"

namespace {

using namespace AchievementReward;
using Rewards = std::vector<VecData>;
using Texts = std::vector<std::string>;

constexpr int kStage = 110101;
// Silver comes twice, so a won stage has to show the sum, 300 + 20 = 320, in one row. Of the
// props, the expected rows name 9001 and 30050; neither the five of 9012 nor the 99 gold turns up
// there.
const Rewards kSpoils = {{kProp, 0, 9001, 2},  {kSilver, 0, 0, 300}, {kProp, 0, 9012, 5}, {kGeneralExp, 0, 0, 72},
                         {kProp, 0, 30050, 1}, {kSilver, 0, 0, 20},  {kGold, 0, 0, 99}};

/// Shows results as the battle scene does.
struct Results {
    explicit Results(Stage& stage) : stage(stage) {
        // Equal levels keep the level-up gift away. A test that wants it raises the level
        // afterwards.
        role()->gift_level = role()->level;
        role()->battle_exp = 72;
        store()->initGeneralInfoList();
        game()->addGeneral({.generalCode = 3003, .level = 4, .exp = 70, .sortValue = 1});
        game()->addGeneral({.generalCode = 3002, .level = 2, .hierarchy = 2, .sortValue = 1});
        // The percent sign has to reach the screen unchanged, so the name must not be used as a
        // format string when the text is built.
        report.defenderName = "%s孟德";
        // 3003 and 3002 are owned, as added above, while 5101 is not. The order here differs from
        // the order by grade that the screen is expected to show.
        report.attackers = {{.code = 3003, .level = 4}, {.code = 5101}, {.code = 3002, .level = 2}};
        // The flag and the call list are static and would otherwise carry over from the test
        // before.
        UIFubenMap::setFirstEnterChapter(false);
        Analytics::calls.clear();
    }
    void begin(WAR_TYPE type, int stars, const Rewards& rewards = {}, std::int64_t id = kStage) {
        report.stars = static_cast<std::int8_t>(stars);
        report.rewards = rewards;
        screen = WarResultLayer::create();
        // The screen may still hang in the scene from the battle before, so it is taken out before
        // it is filled and attached again.
        screen->remove();
        screen->setWarResultLayerInfo({}, report, type, id);
        stage.scene()->addChild(screen);
        // Posts from attaching the screen are dropped, so outcome() sees just what the presses and
        // the leaving cause.
        stage.posts.clear();
    }
    void show(WAR_TYPE type, int stars, const Rewards& rewards = {}, std::int64_t id = kStage) {
        begin(type, stars, rewards, id);
        // Rows and buttons are out after about 2.3 seconds, as the drop-in test measures. A
        // shorter wait would read a half-filled panel.
        stage.seconds(2.5);
    }
    /// The texts of those that are on the screen.
    Texts read(std::initializer_list<const char*> targets) const {
        Texts texts;
        for (const char* target : targets) {
            // A missing target leaves no gap: the texts after it move up, so the size of the
            // result is the number of texts found.
            if (const engine::Node* node = stage.driver.find(target)) texts.push_back(engine::Driver::textOf(node));
        }
        return texts;
    }
    Texts spoils() const {
        return read({"Label_BuildingText", "Label_WeiWangValue", "Label_Money", "cailiao1/cailiao_name",
                     "cailiao2/cailiao_name", "text2"});
    }
    /// The buttons on the screen, with their distance from its middle.
    std::string buttons() const {
        std::string all;
        for (const char* name : {"OK", "Replay", "Refight"}) {
            const engine::Node* button = stage.driver.find(std::string("btn_") + name);
            // A button at x 788 gives "Refight220 ", and one at 348 gives "OK-220 ". Rounding
            // hides small float errors.
            if (button) all += name + std::to_string(std::lround(button->worldPosition().x - 568)) + " ";
        }
        return all;
    }
    /// What the battle scene was told once the screen has had time to leave.
    std::string outcome() const {
        // Time has to pass before the posts are read, because the screen does not leave in the
        // same frame as the press.
        stage.seconds(2.2);
        std::string all;
        for (const Stage::Post& post : stage.posts) {
            const std::string name(post.notice.name());
            // Other notices are skipped. The text of the post is joined to the name, so leaving
            // with two stars reads "modifyExitWar2 ".
            if (name.starts_with("modify") || post.notice == news::kGuideStep) all += name + post.text + " ";
        }
        return all;
    }

    Stage& stage;
    AttackRecord report;
    engine::Ref<WarResultLayer> screen;
};

struct Offline {
    explicit Offline(engine::Window::Mode mode = engine::Window::Mode::None) : stage(mode) { fillRole(); }
    Stage stage;
};

// The members are built in this order: the stage and its filled role must exist before Results
// changes that role and adds generals.
struct BattleResult : testing::Test {
    Offline offline;
    Stage& stage = offline.stage;
    Results results{stage};
};

/// One screen serves them all, so each follows on what the one before has left.
TEST_F(BattleResult, EachBattleHasItsPanelSpoilsAndButtons) {
    // Prestige comes twice with different amounts to tell the panels apart: the robbery shows the
    // last one, +6, and the occupation the first, +5.
    const Rewards street = {{kSilver, 0, 0, 800}, {kPrestige, 0, 0, 5}, {kPrestige, 0, 0, 6}};
    const Rewards lost = {{kPrestige, 0, 0, -2}, {kSilver, 0, 0, -90}};
    const char *three = "OK-220 Replay0 Refight220 ", *two = "OK-220 Replay220 ", *one = "OK0 ";
    const struct {
        WAR_TYPE type;
        int stars;
        Rewards rewards;
        const char* panel;
        Texts spoils;
        const char* buttons;
    } cases[] = {
        {WAR_TYPE_STAGE, 3, kSpoils, "WinInstance", {"+320", "兵法残页 +2", "诸葛亮 +1"}, three},
        {WAR_TYPE_CHAMPION, 0, {{kSilver, 0, 0, 7}}, "WinInstance", {"+7"}, three},
        {WAR_TYPE_REPLAY, 1, {{kProp, 0, 9002, 1}}, "WinInstance", {"+0", "兵法卷轴 +1"}, two},
        {WAR_TYPE_STAGE, 1, {}, "WinInstance", {"+0"}, three},
        {WAR_TYPE_ROB, 2, street, "WinDefend", {"威望 +6", "抢劫金额 +800"}, two},
        {WAR_TYPE_ROB, 2, {{kPrestige, 0, 0, 5}}, "WinDefend", {"威望 +5", "抢劫金额 +0"}, two},
        {WAR_TYPE_ROB, 0, lost, "LostOccupy", {"威望 -2", "过路费 -90"}, two},
        {WAR_TYPE_OCCUPY, 0, {{kPrestige, 0, 0, -3}}, "LostOccupy", {"威望 -3", "过路费 0"}, two},
        {WAR_TYPE_OCCUPY, 3, street, "WinOccupy", {"房产归你了", "威望 +5"}, two},
        {WAR_TYPE_SPAR, 1, {}, "WinChallenge", {"%s孟德 完全不是你的对手！"}, one},
        {WAR_TYPE_SPAR, 0, {}, "LostInstance", {}, one},
        {WAR_TYPE_STAGE, 0, kSpoils, "LostInstance", {}, three},
    };
    for (const auto& [type, stars, rewards, panel, spoils, buttons] : cases) {
        SCOPED_TRACE(std::to_string(type) + " with " + std::to_string(stars));
        results.show(type, stars, rewards, type == WAR_TYPE_SPAR ? 110100 : kStage);  // a role's id may be that number
        EXPECT_TRUE(stage.driver.find(std::string("content_") + panel));
        EXPECT_EQ(results.spoils(), spoils);
        EXPECT_EQ(results.buttons(), buttons);
        for (const char* name : {"title_win", "flashlight", "shiningStar5"}) {
            EXPECT_EQ(results.screen->find(name)->isShown(), stars > 0) << name;
        }
        // The comparison with a truth value demands exactly one child after a win and none after a
        // defeat, so fireworks from an earlier win must be gone.
        EXPECT_EQ(results.screen->find("title_win")->children().size(), stars > 0) << "fireworks";
    }
}

TEST_F(BattleResult, ItDropsInAndRevealsRowsThenButtonsThenANewLevel) {
    // The level is now one above gift_level, which is what brings up the gift at the end.
    ++role()->level;
    results.begin(WAR_TYPE_STAGE, 2, kSpoils);
    // The root starts at height 640, above the visible area, and drops from there.
    EXPECT_EQ(results.screen->layoutRoot()->position().y, 640);
    EXPECT_TRUE(stage.wasPlayed("zhan_dou_win.mp3"));
    EXPECT_EQ(AudioService::sharePlayMusic()->fMusicVolume_, 0.05f);
    stage.seconds(1.5);
    // With the 1.5 seconds before, the rows are counted at 1.5, 1.7, 1.9 and 2.1 seconds. Buttons
    // and gift must still be missing at the last of these and be there at 2.3.
    for (const std::size_t rows : {0, 1, 2, 3}) {
        EXPECT_EQ(results.spoils().size(), rows);
        EXPECT_EQ(results.buttons(), "");
        EXPECT_EQ(countOf<LevelUpGift>(), 0);
        stage.seconds(0.2);
    }
    EXPECT_NE(results.buttons(), "");
    EXPECT_EQ(countOf<LevelUpGift>(), 1);
    results.screen->remove();
    // The music is turned down while the result is up, and taking the screen away must bring it
    // back.
    EXPECT_EQ(AudioService::sharePlayMusic()->fMusicVolume_, 0.3f);
}

TEST_F(BattleResult, OwnGeneralsStandInTheMiddleByGradeWithTheirExperience) {
    results.report.attackers.push_back({.code = 1001, .level = 999});  // neither owned nor of a known level
    results.show(WAR_TYPE_STAGE, 3, kSpoils);
    // Four attackers give three portraits: 5101 has none, and 3002 comes first with its higher
    // hierarchy. As wuJiang4 is not found, no text stands between "999" and the last "+72".
    EXPECT_EQ(
        results.read({"lvValue", "expValue", "wuJiang1/lv", "wuJiang2/lv", "wuJiang3/lv", "wuJiang4/lv", "expWJValue"}),
        (Texts{"12", "+72", "2", "4", "999", "+72"}));
    // With three portraits the second one stands exactly in the middle of the row.
    EXPECT_EQ(stage.driver.find("wuJiang2")->worldPosition().x, 568);
    const auto percent = [&](const char* bar) {
        return dynamic_cast<engine::LoadingBar*>(stage.driver.find(bar))->percent();
    };
    EXPECT_NEAR(percent("wuJiang2/expBefore"), 19.34, 0.01);  // 70 of 292 + 70
    // The 72 gained are added to the 70 he had: 142 of 362 is 39.23 percent.
    EXPECT_NEAR(percent("wuJiang2/expAfter"), 39.23, 0.01);
    EXPECT_EQ(percent("wuJiang3/expAfter"), 0);
}

TEST_F(BattleResult, AFirstWinInTheFirstChapterShowsItsGiftToo) {
    UIFubenMap::setFirstEnterChapter(true);
    // 110101 brings one gift row next to the silver row, while 110118 and a stage of the next
    // chapter bring none, although the flag is set for all three.
    for (const auto& [stageCode, gifts] : {std::pair{kStage, 1u}, {110118, 0}, {120101, 0}}) {
        results.show(WAR_TYPE_STAGE, 3, {}, stageCode);
        EXPECT_EQ(results.spoils().size(), 1 + gifts) << stageCode;
    }
    // The gift comes again because showing a result does not clear the flag.
    results.show(WAR_TYPE_STAGE, 3);
    EXPECT_EQ(results.spoils(), (Texts{"+0", "兵法卷轴 +3"}));
    // The finger is not lifted: the tip has to appear on the press itself.
    engine::Input::instance().touchDown(1, stage.driver.find("cailiao1/icon")->worldPosition());
    stage.frames(2);
    EXPECT_EQ(countOf<PropsTipsLayer>(), 1);
}

TEST_F(BattleResult, TheFirstPressDecidesAndAReplayReportsNoGainsAgain) {
    results.show(WAR_TYPE_STAGE, 2, kSpoils);
    EXPECT_EQ(Analytics::calls.size(), 2u);
    // A tap beside the buttons must neither close the screen nor count as the deciding press.
    stage.tap("20,20");
    stage.tap("btn_Replay");
    EXPECT_EQ(results.outcome(), "modifyWarReplay ");
    EXPECT_FALSE(results.screen->parent());

    results.show(WAR_TYPE_STAGE, 2, kSpoils);
    // The count stays at 2 because this result follows a replay of the same battle, whose gains
    // were reported before.
    EXPECT_EQ(Analytics::calls.size(), 2u);
    stage.tap("btn_OK");
    stage.seconds(0.3);
    // The touch goes straight to the button, past any cover over it, so the screen itself has to
    // ignore a second choice.
    dynamic_cast<engine::Widget*>(stage.driver.find("btn_Refight"))->sendTouch(engine::TouchCode::Ended);
    EXPECT_EQ(results.outcome(), "modifyExitWar2 ");

    results.show(WAR_TYPE_STAGE, 2, kSpoils);
    // Leaving with OK ended that battle, so the next result reports its gains again and adds two
    // calls.
    EXPECT_EQ(Analytics::calls.size(), 4u);
}

TEST_F(BattleResult, AfterTheTutorialOnlyTheFirstGeneralIsRevealed) {
    results.show(WAR_TYPE_TUTORIAL, 3, {}, 110100);
    EXPECT_FALSE(results.screen->isVisible());
    stage.waitFor("\"张飞\"");
    stage.tap("568,320");
    engine::notify(news::kPrizeShown);  // of a later silk bag
    // The exit must be listed once. A second one would mean that the later notice was still being
    // listened to.
    EXPECT_EQ(results.outcome(), "modifyExitWar3 ");
}

TEST(BattleResultOnline, FightingAgainNeedsOrdersAndAttacks) {
    Session session;
    Stage& stage = session.stage;
    Results results(stage);
    UIFubenMap::setFirstEnterChapter(true);
    results.show(WAR_TYPE_STAGE, 1);
    // Without orders the press opens the purchase window instead of a battle, yet it already
    // clears the first-chapter flag.
    role()->military = 0;
    stage.tap("btn_Refight");
    EXPECT_EQ(countOf<BuyJunlingLayer>(), 1);
    EXPECT_FALSE(UIFubenMap::isFirstEnterChapter());
    stage.tap("close");

    role()->military = 1;
    // This is a reference into the shared section data, so the assignments below change what the
    // screen checks.
    int& attacks = ChaptersInfoUtils::shareInstance()->getSectionInfo(kStage)->attacksLeft;
    attacks = 0;
    stage.tap("btn_Refight");
    EXPECT_TRUE(reads(stage, "当前关卡今天的攻打次数已使用完毕。"));
    attacks = 1;
    stage.tap("btn_Refight");
    // Two refused presses have not used up the decision: the third, with an order and an attack
    // left, starts the battle.
    EXPECT_EQ(results.outcome(), "modifyWarAgain1 ");
}

TEST(BattleResultOnline, AGuidedBattleIsLeftThroughTheGuide) {
    Session session;
    Results results(session.stage);
    results.show(WAR_TYPE_TUTORIAL, 3, {}, 110102);
    session.stage.tap("quan");
    // The guide notice has to come before the exit, which is why outcome() lets it through beside
    // the "modify" names.
    EXPECT_EQ(results.outcome(), "guide_update_step modifyExitWar3 ");
}

/// Every panel, to be looked at: build/.../shots/result_*.png.
TEST(BattleResults, Pictures) {
    Offline offline(engine::Window::Mode::OffScreen);
    Stage& stage = offline.stage;
    const auto field = engine::Sprite::create("warmap_bk_0.jpg");
    field->setPosition(568, 320);
    stage.show(field);
    Results results(stage);
    results.report.defenderName = "常山赵子龙";
    const auto shot = [&](const std::string& name, WAR_TYPE type, int stars, const Rewards& rewards) {
        results.show(type, stars, rewards);
        stage.shot("result_" + name);
    };
    shot("stage", WAR_TYPE_STAGE, 2, {{kProp, 0, 9001, 2}, {kSilver, 0, 0, 300}, {kGeneralExp, 0, 0, 72}});
    shot("stage_lost", WAR_TYPE_STAGE, 0, {});
    shot("spar", WAR_TYPE_SPAR, 1, {});
    shot("occupation", WAR_TYPE_OCCUPY, 3, {{kPrestige, 0, 0, 5}});
    shot("champion_lost", WAR_TYPE_CHAMPION, 0, {{kSilver, 0, 0, 5000}});
    // Four more attackers crowd the row of portraits in the pictures that follow; the pictures
    // above are taken before this.
    for (const int code : {1001, 2001, 4001, 3005}) results.report.attackers.push_back({.code = code, .level = 90});
    // Both levels rise together, otherwise the gift window would cover the panel.
    role()->gift_level = role()->level = 60;
    role()->battle_exp = 99999;
    // 2147483647 is the largest 32-bit int and gives the widest amount the row has to hold.
    shot("robbery", WAR_TYPE_ROB, 3, {{kSilver, 0, 0, 2147483647}, {kPrestige, 0, 0, 5}});
    shot("robbery_lost", WAR_TYPE_ROB, 0, {{kPrestige, 0, 0, -2}, {kSilver, 0, 0, -123456}});
    shot("largest", WAR_TYPE_STAGE, 3,
         {{kProp, 0, 30050, 99}, {kProp, 0, 30050, 99}, {kSilver, 0, 0, 9999999}, {kGeneralExp, 0, 0, 99999}});
}

}  // namespace
