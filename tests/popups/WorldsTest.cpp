#include "Popup.h"
#include "net/Clock.h"
#include "uiLogin/sceneHome/achievement/AchievementLayer.h"
#include "uiLogin/sceneHome/achievement/CAchievementManager.h"
#include "uiLogin/sceneHome/player/ExchangeCodeLayer.h"
#include "uiLogin/sceneHome/player/OpenClothing.h"
#include "uiLogin/sceneHome/player/PlayMoreInfo.h"
#include "uiLogin/sceneHome/player/SilverEXchangeLayer.h"

namespace {

/// A press that sends a request, and what the player reads then.
struct Press {
    const char* name;
    int command;
    std::function<void(Session&)> press;
    const char* answered;
    const char* refused;
    const char* silent = refused;
    const char* closed = refused;
};

const Press kPresses[] = {
    {"a daily task", 3301,
     [](Session& session) {
         Stage& stage = session.stage;
         CAchievementManager::getInstance()->setCompleteProgress(1001, 0, 5);
         open<AchievementLayer>(stage);
         stage.tap("btn_cancel#2");
     },
     "领取奖励成功", "领取奖励失败"},
    {"the meal", 3300,
     [](Session& session) {
         Stage& stage = session.stage;
         session.server.run("advance " + session.server.run("get limitRewardTime"));
         role()->limit_reward_time = 0;
         open<AchievementLayer>(stage);
         stage.tap("btn_cancel");
     },
     "领取成功", "领取限时奖励失败", "领取限时奖励失败", "角色信息加载失败"},
    {"a day's gift", 3510,
     [](Session& session) {
         Stage& stage = session.stage;
         open<OpenClothing>(stage);
         stage.tap("day1");
     },
     "领取成功", "领取失败，请检查网络！"},
    {"a gift code", 3511,
     [](Session& session) {
         Stage& stage = session.stage;
         open<ExchangeCodeLayer>(stage);
         stage.tap("input");
         stage.type("QUELTA888888");
         stage.tap("add");
     },
     "兑换成功，请查收邮件", "兑换码无效", "连接超时", "数据发送失败"},
    {"more estates", 3107,
     [](Session& session) {
         Stage& stage = session.stage;
         open<PlayMoreInfo>(stage);
         stage.tap("btnAaddLimit");
         stage.tap("ok");
     },
     "购买房产最大数量上限成功", "购买房产最大数量上限失败"},
    {"silver", 3507,
     [](Session& session) {
         Stage& stage = session.stage;
         role()->exchange_count = 2;
         open<SilverEXchangeLayer>(stage);
         stage.tap("exchangeBtn");
     },
     nullptr, "稍等片刻..."},
    {"the price of silver", 3015,
     [](Session& session) {
         Stage& stage = session.stage;
         WaitingLayer::showLayer();
         open<SilverEXchangeLayer>(stage);
     },
     "10", "兑换码无效", "连接超时", "数据发送失败"},
};

struct WorldsTest : testing::TestWithParam<Press> {
    WorldsTest() {
        session.server.run("set gold 888");
        role()->gold = 888;
    }
    void pressAndRead(const char* text) {
        GetParam().press(session);
        if (text) {
            EXPECT_TRUE(reads(stage, text)) << stage.driver.describe();
        }
        EXPECT_TRUE(stage.waitUntil([] { return countOf<WaitingLayer>() == 0; })) << "the overlay stays";
    }
    std::string command() const { return std::to_string(GetParam().command); }

    Session session;
    Stage& stage = session.stage;
};

}  // namespace

TEST_P(WorldsTest, Answers) {
    pressAndRead(GetParam().answered);
    session.settle();
    EXPECT_EQ(session.server.frames(GetParam().command).size(), 1u);
    stage.tap("close");
}

TEST_P(WorldsTest, Refuses) {
    session.server.run("refuse " + command() + " 1019");
    pressAndRead(GetParam().refused);
    stage.tap("close");
}

TEST_P(WorldsTest, StaysSilent) {
    session.server.run("silent " + command());
    GetParam().press(session);
    // What else the press asked for is answered, so that its failure says nothing.
    session.settle();
    EXPECT_FALSE(session.server.frames(GetParam().command).empty());
    letPass(30001);
    EXPECT_TRUE(reads(stage, GetParam().silent)) << stage.driver.describe();
    EXPECT_TRUE(stage.waitUntil([&] { return stage.wasPosted("re_connecte_ok"); }));
    EXPECT_TRUE(stage.waitUntil([] { return countOf<WaitingLayer>() == 0; })) << "the overlay stays";
    stage.tap("close");
}

TEST_P(WorldsTest, HasClosedTheSocket) {
    NetService::getInstance()->unRegist(MAIN_SERVICE);
    pressAndRead(GetParam().closed);
    stage.tap("close");
}

INSTANTIATE_TEST_SUITE_P(Popups, WorldsTest, testing::ValuesIn(kPresses), [](const auto& info) {
    std::string name;
    for (const char letter : std::string(info.param.name)) {
        if (std::isalpha(static_cast<unsigned char>(letter))) name += letter;
    }
    return name;
});
