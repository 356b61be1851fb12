/*
 * Checks the player's windows: level-up gifts, the seven-day gifts, gift codes, role details, the
 * silver exchange and the sound settings. Tests with a plain Stage look at the display and local
 * data, while those with a Session also count the request frames the server received, to prove
 * that a refused action sent nothing. Values are often set straight in the role so that a limit is
 * missed by exactly one. Waits of 1.2 seconds let an earlier message go before the next is read.
 */
#include "base/AudioService.h"
#include "base/GlobalFunction.h"
#include "support/Player.h"
#include "support/Popup.h"
#include "support/Table.h"
#include "tool/ReWardCfgUtils.h"
#include "tool/RoadUtils.h"
#include "uiLogin/sceneHome/player/ExchangeCodeLayer.h"
#include "uiLogin/sceneHome/player/LevelUpGift.h"
#include "uiLogin/sceneHome/player/OpenClothing.h"
#include "uiLogin/sceneHome/player/PlayMoreInfo.h"
#include "uiLogin/sceneHome/player/SettingLayer.h"
#include "uiLogin/sceneHome/player/SilverEXchangeLayer.h"

namespace {

// The levels after lastShown up to level are still owed a window: 5 and 3 leave the windows for 4
// and 5. The reset drops whatever an earlier test put in the store.
void fillStore(int level, int lastShown) {
    DataService::reset();
    role()->level = level;
    role()->gift_level = lastShown;
}

/// Another scene comes over the running one and goes again.
void coverAndReturn(Stage& stage) {
    // Pushing makes the lower scene leave and popping makes it enter again, which could start a
    // window's entry steps twice.
    engine::Director::instance().push(engine::Scene::create());
    stage.seconds(1);
    engine::Director::instance().pop();
    stage.seconds(1);
}

}  // namespace

TEST(LevelUp, EachLevelHasOneWindow) {
    Stage stage;
    fillStore(5, 3);
    openFeatures();
    LevelUpGift::showLevelUpLayer();
    // A second call while the window for level 4 is open must not stack another on it.
    LevelUpGift::showLevelUpLayer();
    stage.seconds(1);
    EXPECT_EQ(countOf<LevelUpGift>(), 1);
    EXPECT_TRUE(stage.waitText("lvAfter", "4"));
    coverAndReturn(stage);
    // Closing the window for level 4 opens the one for level 5. After that one closes, gift_level
    // has caught up with level and none follows.
    stage.tap("568,320");
    EXPECT_TRUE(stage.waitText("lvAfter", "5"));
    stage.tap("10,10");
    EXPECT_EQ(countOf<LevelUpGift>(), 0);
    EXPECT_EQ(role()->gift_level, 5);
}

TEST(LevelUp, StarsTwinkleOnceHoweverOftenTheyAreStarted) {
    Stage stage;
    const auto star = engine::Node::create();
    stage.show(star);
    LevelUpGift::runStarAction({star});
    LevelUpGift::runStarAction({star});
    // A second start that merely added its action would leave two running on the same star.
    EXPECT_EQ(star->runningActions(), 1);
}

TEST(LevelUp, PlacesWithoutAGiftAreEmpty) {
    Stage stage;
    fillStore(999, 998);  // beyond the table
    LevelUpGift::showLevelUpLayer();
    stage.waitFor("lvAfter");
    // The window still opens for a level that the table doesn't have, but without an award in it.
    EXPECT_FALSE(stage.driver.find("award1"));
}

TEST(SevenDays, OneGiftADay) {
    Session session;
    Stage& stage = session.stage;
    const auto window = open<OpenClothing>(stage);
    coverAndReturn(stage);
    // Writes one character a day: '!' for no stamp, so the gift can be taken, '.' for a stamp at
    // opacity 170 and '*' for a stamp at another opacity, which marks a taken gift. Opacity
    // matters only when the stamp is visible.
    const auto state = [&] {
        std::string text;
        for (int day = 1; day <= 7; ++day) {
            const auto card = window->find<engine::Widget>("day" + std::to_string(day));
            const auto stamp = card->find("status");
            text += !stamp->isVisible() ? '!' : stamp->opacity() == 170 ? '.' : '*';
        }
        return text;
    };
    EXPECT_EQ(state(), "!......");
    stage.tap("day1");
    EXPECT_TRUE(reads(stage, "领取成功"));
    EXPECT_EQ(state(), "*......");
    session.settle();
    EXPECT_EQ(session.server.frames(3510).size(), 1u);
    // Three days are taken and today's gift isn't, so day 4 must be the open one. The window is
    // closed and opened again to be built from these values.
    role()->seven_day = 3;
    role()->seven_day_flag = 0;
    stage.tap("close");
    const auto next = open<OpenClothing>(stage);
    EXPECT_FALSE(next->find("day4")->find("status")->isVisible());
}

TEST(SevenDays, ADayWithoutAGiftStaysEmpty) {
    // Rebuilds the shared table in place, so pointers to it stay usable while its data is read
    // afresh. Destroying it first is needed, because constructing over a living object would leak
    // what it holds.
    const auto readTable = [] {
        ReWardCfgUtils* table = ReWardCfgUtils::shareInstance();
        std::destroy_at(table);
        std::construct_at(table);
    };
    {
        // Holds a gift for the first day alone, so the parts of day 3 must be hidden while those
        // of day 1 show.
        Tables stage{
            {"rewardCfg.xml", "<t><r rewardCode='6001'><i detailCode='1001' detailNum='5' detailType='2'/></r></t>"}};
        readTable();
        fillStore(1, 1);
        const auto window = open<OpenClothing>(stage);
        for (const char* part : {"name", "icon", "counts"}) {
            EXPECT_TRUE(window->find("day1")->find(part)->isVisible()) << part;
            EXPECT_FALSE(window->find("day3")->find(part)->isVisible()) << part;
        }
    }
    // The replaced table ends with the inner block. Reading again here keeps its single gift from
    // leaking into later tests.
    Stage packed;
    readTable();
}

TEST(GiftCode, IsAskedForOnce) {
    Session session;
    Stage& stage = session.stage;
    const auto window = open<ExchangeCodeLayer>(stage);
    const struct {
        const char* code;
        const char* message;
        // The total of frames since the session began, not those of the row. It stays at 1 for the
        // repeated code, whose answer is given without asking the server again.
        std::size_t requests;
    } cases[] = {
        {"", "请输入兑换码", 0},
        {"QUELTA88888", "兑换码无效", 0},
        {"QUELTA8888888", "兑换码无效", 0},
        {"赵子龙赵子龙赵子龙赵子龙", "兑换码无效", 0},
        {"QUELTA888888", "兑换成功，请查收邮件", 1},
        {"QUELTA888888", "兑换码已使用", 1},
        {"QUELTA000000", "兑换码已过期", 2},
        {"QUELTA000000", "兑换码已过期", 2},
        {"QUELTA999999", "兑换码未到使用期", 3},
    };
    // Codes of 11 and 13 characters and one of 12 Chinese characters are refused locally, with the
    // total still at 0. An expired code is remembered as well, so its second try leaves the total
    // at 2.
    for (const auto& row : cases) {
        SCOPED_TRACE(row.code);
        window->find<engine::TextField>("input")->setText(row.code);
        stage.tap("add");
        EXPECT_TRUE(reads(stage, row.message));
        EXPECT_EQ(session.server.frames(3511).size(), row.requests);
        stage.seconds(1.2);
        GlobalFunction::showMsg("");  // nothing is left of the last message
    }
}

TEST(PlayerDetails, ProtectionAndIncome) {
    Stage stage;
    fillStore(12, 12);
    // A time that is negative on opening reads as "none". One that runs out while the window is
    // open stops at 00:00:00 instead, and 61 seconds in between reads 00:01:01.
    role()->protect_time = -3500;
    const auto window = open<PlayMoreInfo>(stage);
    EXPECT_EQ(textOf(window, "mianzhanValue"), "无");
    role()->protect_time = 61;
    stage.frames(1);
    EXPECT_EQ(textOf(window, "mianzhanValue"), "00:01:01");
    role()->protect_time = -3500;
    stage.frames(1);
    EXPECT_EQ(textOf(window, "mianzhanValue"), "00:00:00");

    role()->street_id = 2;
    RoadUtils::shareInstance()->initConfigFile(2);
    const RoadInfo* tile = nullptr;
    for (const RoadInfo& road : *RoadUtils::shareInstance()->getRoadINfo(2)) {
        // Keeps the last tile that has a building and earns something. A tile without income would
        // make the sums below zero and prove nothing.
        if (road.buildID && GlobalFunction::getEarchPerMin(road.buildType) > 0) tile = &road;
    }
    ASSERT_TRUE(tile);
    // Fractions of a rate are dropped for each estate: 150 adds one hourly rate and 99 adds none,
    // so the two bring (1 + 1) + (1 + 0) = 3.
    for (const int bonus : {150, 99}) {
        DataService::getInstance()->addEstate({.buildingCode = tile->buildID, .earnRate = bonus});
    }
    const int hour = 60 * GlobalFunction::getEarchPerMin(tile->buildType);
    role()->figure = 4;
    EXPECT_EQ(PlayMoreInfo::getBuildingLucreCnt(), 3 * hour);
    role()->figure = 1;
    // Figure 1 brings five percent more than figure 4, cut to whole silver.
    EXPECT_EQ(PlayMoreInfo::getBuildingLucreCnt(), static_cast<int>(3 * hour * 1.05));
}

TEST(PlayerDetails, SellsEstatesWhileThereAreSome) {
    Session session;
    Stage& stage = session.stage;
    open<PlayMoreInfo>(stage);
    // One short of the price of 50, so confirming must fail before a request is sent.
    role()->gold = 49;
    stage.tap("btnAaddLimit");
    stage.waitText("Detail", "消耗50金元宝");
    stage.tap("ok");
    EXPECT_TRUE(reads(stage, "金元宝不足"));
    role()->estate_limit = 5;
    stage.seconds(1.2);
    stage.tap("btnAaddLimit");
    stage.waitText("Detail", "已达上限");
    stage.tap("ok");
    // After both refusals the window still has to work, so another of its buttons is tried. The
    // count of 3107 frames then covers both attempts.
    stage.tap("Button_8");
    stage.waitFor("input");
    session.settle();
    EXPECT_TRUE(session.server.frames(3107).empty());
}

TEST(Silver, IsOnlySoldForAKnownPrice) {
    Session session;
    Stage& stage = session.stage;
    // Without the answer to 3015 the price stays unknown. Gold is plentiful, so a missing price is
    // the one reason for not selling.
    session.server.run("refuse 3015");
    role()->gold = 500;
    const int silver = role()->sliver;
    open<SilverEXchangeLayer>(stage);
    stage.seconds(1);
    stage.tap("exchangeBtn");
    EXPECT_EQ(role()->sliver, silver);
    session.settle();
    EXPECT_TRUE(session.server.frames(3507).empty());
}

TEST(Silver, ComesAtOnceAndCostsMoreEachTime) {
    Session session;
    Stage& stage = session.stage;
    // Three exchanges cost 10 + 20 + 30 = 60, exactly this sum. Server and local store get the
    // same amount, since the window books at once and the server checks for itself.
    session.server.run("set gold 60");
    role()->gold = 60;
    const int silver = role()->sliver;
    const auto window = open<SilverEXchangeLayer>(stage);
    EXPECT_TRUE(stage.waitUntil([&] { return textOf(window, "count1") == "3 "; }));
    EXPECT_EQ(textOf(window, "goldValue"), "10");
    stage.tap("exchangeBtn");
    // Booked before the reply, as no frame or settling is asked for between the tap and this
    // check.
    EXPECT_EQ(role()->sliver, silver + 20000);
    EXPECT_EQ(role()->gold, 50);
    // The count's text ends in a blank, so "2 " and "20" join to "2 20".
    EXPECT_EQ(textOf(window, "count1") + textOf(window, "goldValue"), "2 20");
    stage.tap("exchangeBtn");  // once the reply is there
    EXPECT_EQ(role()->gold, 30);
    // One short of the third price of 30, which shows that the refusal compares with the current
    // price, not the first.
    role()->gold = 29;
    stage.tap("exchangeBtn");
    EXPECT_TRUE(reads(stage, "主公，金元宝不足"));
    role()->gold = 30;
    stage.seconds(1.2);
    stage.tap("exchangeBtn");
    EXPECT_TRUE(reads(stage, "今日银币兑换已上限"));
    EXPECT_EQ(role()->gold, 0);
    EXPECT_FALSE(window->find<engine::Widget>("exchangeBtn")->isTouchEnabled());
}

TEST(Settings, StayOverARestart) {
    Stage stage;
    // Reads the state from where the knobs stand: both at 110 when on, music at 48 and sound at 50
    // when off.
    const auto knobs = [&stage] {
        const auto window = open<SettingLayer>(stage);
        return std::pair{window->find("ImageView_MusicBtn")->position().x,
                         window->find("ImageView_SoundBtn")->position().x};
    };
    EXPECT_EQ(knobs(), std::pair(110.0f, 110.0f));
    EXPECT_TRUE(stage.wasPlayed("home.mp3"));
    stage.tap("ImageView_MusicBG");
    // Music is switched by its track and sound by its knob, so both parts are proved to react.
    stage.tap("ImageView_SoundBtn");
    stage.restart();
    // Forgets the music played before the restart, which would otherwise satisfy or spoil the
    // checks that follow.
    stage.sounds.clear();
    EXPECT_EQ(knobs(), std::pair(48.0f, 50.0f));
    EXPECT_FALSE(stage.wasPlayed("home.mp3"));
    stage.tap("ImageView_MusicBtn");
    EXPECT_TRUE(stage.wasPlayed("home.mp3"));
    EXPECT_TRUE(AudioService::sharePlayMusic()->bMusicOn_);
    // Switching the music back on must leave the effects as they were stored.
    EXPECT_FALSE(AudioService::sharePlayMusic()->bEffectOn_);
}
