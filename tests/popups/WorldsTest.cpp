/*
 * Lists the presses in these windows that lead to a server request, each with a name, the
 * request's number, the steps up to the press and the messages that may follow. The shared suites
 * WorldsTest and BooksTest run the steps of every row. A row prepares the role so that its press
 * really sends the request and isn't refused locally.
 */
#include "support/Worlds.h"
#include "uiLogin/sceneHome/achievement/AchievementLayer.h"
#include "uiLogin/sceneHome/achievement/CAchievementManager.h"
#include "uiLogin/sceneHome/player/ExchangeCodeLayer.h"
#include "uiLogin/sceneHome/player/OpenClothing.h"
#include "uiLogin/sceneHome/player/PlayMoreInfo.h"
#include "uiLogin/sceneHome/player/SilverEXchangeLayer.h"

namespace {

// The first text belongs to success and those after it to failures. A null text stands where
// success shows no message.
const Press kPresses[] = {
    {"a daily task", 3301,
     [](Session& session) {
         Stage& stage = session.stage;
         // Reaches the 5 times this task needs directly, so the row's button claims it.
         CAchievementManager::getInstance()->setCompleteProgress(1001, 0, 5);
         open<AchievementLayer>(stage);
         stage.tap("btn_cancel#2");
     },
     "领取奖励成功", "领取奖励失败"},
    {"the meal", 3300,
     [](Session& session) {
         Stage& stage = session.stage;
         // Server and client each keep the remaining wait. The server's clock is moved on by what
         // it still has, and the local value is zeroed to match, so neither side finds the meal
         // too early.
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
         // A count set by hand lets the exchange go ahead without depending on the reply to the
         // price request, which has a row of its own.
         role()->exchange_count = 2;
         open<SilverEXchangeLayer>(stage);
         stage.tap("exchangeBtn");
     },
     nullptr, "稍等片刻..."},
    {"the price of silver", 3015,
     [](Session& session) {
         Stage& stage = session.stage;
         // Opening the window is itself what sends this request, so no tap follows. The waiting
         // layer is up beforehand.
         WaitingLayer::showLayer();
         open<SilverEXchangeLayer>(stage);
     },
     "10", "兑换码无效", "连接超时", "数据发送失败"},
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Popups, WorldsTest, testing::ValuesIn(kPresses), WorldsTest::nameOf);
// Both suites share the table, so a new row has to hold in each of them.
INSTANTIATE_TEST_SUITE_P(Popups, BooksTest, testing::ValuesIn(kPresses), BooksTest::nameOf);
