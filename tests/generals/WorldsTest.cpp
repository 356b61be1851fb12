/*
 * Describes the requests of the generals' windows as rows of a table and hands them to two shared
 * suites, which run them under their own conditions. A row brings its own preparation and the step
 * that sends the request, so rows do not depend on each other. The question for the free refinings
 * is tested apart, with a refusal, with silence and with the service taken away.
 */
#include "Lord.h"
#include "support/Clock.h"
#include "support/Worlds.h"

namespace {

/// The details of a general are open, and these were tapped.
Step after(std::vector<std::string> targets) {
    // The targets are captured by value, because the step runs long after this function has
    // returned.
    return [targets](Session& session) {
        equip(session);
        openDetails(session.stage);
        taps(targets)(session);
    };
}

constexpr const char* kRefusal = "兑换码无效";
constexpr const char* kTimeOut = "连接超时";
constexpr const char* kUnsent = "数据发送失败";

// The four texts belong to a good reply, a refusal, a time-out and a failed sending, in this
// order; a null names no text. The three rows for points share their preparation and differ in how
// the tab is left: by another tab, by closing or by an arrow.
const Press kPresses[] = {
    {"training", 3101, taps({"btnTraining"}), "161", "武将训练失败", "武将训练失败", "武将训练失败", "close",
     after({"tab3", "cailiao1/icon"})},
    {"recruiting", 3102,
     [](Session& session) {
         session.stage.tap("btnZhaomu");
         session.stage.seconds(3);
         session.stage.tap("568,320");
     },
     nullptr, nullptr, nullptr, nullptr, "close",
     [](Session& session) {
         session.server.run("give 2 30050 10");
         equip(session);
         openList(session.stage);
     }},
    {"points", 3103, taps({"tab3"}), nullptr, nullptr, nullptr, nullptr, "close", after({"tab2", "1key"})},
    {"points by closing", 3103, taps({"close"}), nullptr, nullptr, nullptr, nullptr, nullptr, after({"tab2", "1key"})},
    {"points by an arrow", 3103, taps({"arrowRight"}), nullptr, nullptr, nullptr, nullptr, "close",
     after({"tab2", "1key"})},
    {"a break-through", 3104, taps({"btnTupo"}), "突破成功", kRefusal, kTimeOut, kUnsent, nullptr, after({"tab3"})},
    {"a skill upgrade", 3105, taps({"btn_upgrade"}), "Lv.3", "Lv.3", "Lv.3", "Lv.3", "close", after({"btnUpgrade"})},
    {"refining", 3116, taps({"btn_xilian"}), "3", kRefusal, kTimeOut, kUnsent, "close", after({"btnXiLian"})},
    {"adopting", 3117, taps({"btn_tihuan"}), nullptr, kRefusal, kTimeOut, kUnsent, "close",
     after({"btnXiLian", "btn_xilian"})},
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Generals, WorldsTest, testing::ValuesIn(kPresses), WorldsTest::nameOf);
INSTANTIATE_TEST_SUITE_P(Generals, BooksTest, testing::ValuesIn(kPresses), BooksTest::nameOf);

/// No row above, as the sessions of the tests ask for the free refinings to learn that all else is answered.
struct FreeRefinings : Lord, testing::WithParamInterface<const char*> {};

TEST_P(FreeRefinings, AreNoneWithoutAGoodReply) {
    openDetails(stage);
    const std::string how = GetParam();
    if (how == "closed") {
        // Without the service the question cannot go out, unlike the other two cases, where the
        // server gets it.
        NetService::getInstance()->unRegist(MAIN_SERVICE);
    } else {
        session.server.run(how + " 3016");
    }
    stage.tap("btnXiLian");
    // Silence ends only with the client's time-out, so the clock is moved on instead of waiting
    // for it.
    if (how == "silent") letPass(30001);
    // The window falls back to the price in gold, so a failure gives no free refining.
    stage.waitText("fee/number", "3");
    EXPECT_FALSE(WaitingLayer::busy() || shows("freeBox"));
}

INSTANTIATE_TEST_SUITE_P(Generals, FreeRefinings, testing::Values("refuse", "silent", "closed"),
                         [](const auto& row) { return row.param; });
