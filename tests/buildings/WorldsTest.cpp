/*
 * Holds a table of presses in the street's windows: a name, a number, the press, the words
 * expected for up to four outcomes and the step that sets the scene. The small factories above the
 * table build such steps, entering the street with a command and then opening a window on the
 * stage. Two parameterized suites, WorldsTest and BooksTest, take the same rows, so a changed row
 * is felt in both.
 */
#include "Street.h"
#include "support/Worlds.h"
#include "uiLogin/sceneHome/street/BlackMarketLayer.h"
#include "uiLogin/sceneHome/street/EventMyHouseLayer.h"
#include "uiLogin/sceneHome/street/GrogShopLayer.h"
#include "uiLogin/sceneHome/street/PropDetailInfoLayerEx.h"

namespace {

// The general words for status 1019, a time-out and a failed send.
constexpr const char* kRefused = "兑换码无效";
constexpr const char* kSilent = "连接超时";
constexpr const char* kClosed = "数据发送失败";

// The shield and the black gold card, both 3109, use these words for a refusal, a time-out and a
// failed send alike.
constexpr const char* kPropFailed = "道具使用失败";

// The command is captured as a bare pointer, so it must outlive the returned step; the table
// passes string literals. It goes to enterStreet before the window opens, so the window starts
// with, for example, the gold already set.
template <class Window>
Step inWindow(const char* command) {
    return [command](Session& session) {
        enterStreet(session, {command});
        open<Window>(session.stage);
    };
}

// The count is narrowed to eight bits, so it must not exceed 127. The table uses 0 and 1: without
// a dog the success text names a toll of 140, with one it tells of the dog.
Step onEstate(int dogs) {
    return [dogs](Session& session) {
        enterStreet(session);
        OtherPlayerWithDiceModule owner = opponent();
        owner.guardDogs = static_cast<std::int8_t>(dogs);
        openRob(session.stage, owner);
    };
}

Step inArena(const char* phase) {
    return [phase](Session& session) {
        enterStreet(session, {phase});
        openTrainGround(session.stage);
    };
}

// Serves as a row's scene by itself and as the first part of the guard dog's, which goes on to tap
// Button1.
void onOwnEstate(Session& session) {
    enterStreet(session, {kOwnLargeShop, "give 2 2031 1"});
    withBar(session.stage, EventMyHouseLayer::create(kLargeShop), nullptr);
}

void onStreet(Session& session) { enterStreet(session); }

// After the press come the words for success, refusal, time-out and failed send, in that order;
// nullptr stands where a row names none.
const Press kPresses[] = {
    {"a guard dog", 3106, taps({"btn_use"}), "使用成功", "使用成功", nullptr, "使用成功", "close",
     [](Session& session) {
         onOwnEstate(session);
         session.stage.tap("Button1");
         session.stage.seconds(0.4);
     },
     false},
    {"the message", 3112, taps({"close"}), nullptr, nullptr, nullptr, nullptr, nullptr, onOwnEstate},
    {"a shield", 3109, taps({"btn_use"}), "使用成功", kPropFailed, kPropFailed, kPropFailed, nullptr,
     [](Session& session) {
         // The prop is given first because getProp(2001) looks it up while the detail window is
         // being filled.
         enterStreet(session, {"give 2 2001 1"});
         const auto detail = PropDetailInfoLayerEx::create();
         detail->setPropInfo(game()->getProp(2001), 0, news::kBuffProp);
         session.stage.show(detail);
     }},
    {"the toll", 3111, taps({"btn_jiaoFei"}), "上交过路费：140", kRefused, kSilent, kClosed, nullptr, onEstate(0)},
    {"the toll for a dog", 3111, taps({"btn_daJie"}), "对方的护卫犬防卫了你的攻击，上缴过路费", kRefused, kSilent,
     kClosed, nullptr, onEstate(1)},
    {"one more estate", 3107, taps({"btn_baZhan", "ok"}), "购买房产最大数量上限成功", "购买房产最大数量上限失败",
     "购买房产最大数量上限失败", "购买房产最大数量上限失败", "close",
     [](Session& session) {
         // The two raw strings join into one command, an array with two estates.
         enterStreet(session, {R"(set estates [{"id":1,"code":9021,"occupyTime":9000},)"
                               R"({"id":2,"code":9031,"occupyTime":9000}])"});
         openRob(session.stage);
     }},
    {"a pour", 3108,
     [](Session& session) {
         // Waiting for the prize text is part of this press; the next row taps close right after
         // the pour instead.
         session.stage.tap("btn_huadiao");
         session.stage.waitFor("\"恭喜获得以下奖品\"");
     },
     nullptr, nullptr, nullptr, nullptr, "close", inWindow<GrogShopLayer>("give 2 9013 10")},
    {"leaving during a pour", 3108, taps({"btn_huadiao", "close"}), nullptr, nullptr, nullptr, nullptr, nullptr,
     inWindow<GrogShopLayer>("give 2 9013 10")},
    {"the fifth reel", 3508, taps({"btn_lunpan", "ok"}), nullptr, kRefused, kSilent, kClosed, "close",
     inWindow<GrogShopLayer>("set gold 888")},
    {"the tavern after its time", 4004,
     [](Session& session) {
         // Set to zero before the window opens, whereas the market's time below runs out while its
         // window is already open.
         role()->tavern_time = 0;
         open<GrogShopLayer>(session.stage);
     },
     nullptr, "酒馆数据加载失败", "酒馆数据加载失败", "酒馆数据加载失败", "close", onStreet},
    {"an offer", 3509, taps({"item1", "ok"}), "购买成功", "购买失败", "购买失败", "购买失败", "close",
     inWindow<BlackMarketLayer>("set gold 888")},
    {"a black gold card", 3109, taps({"refreshBtn", "ok"}), nullptr, kPropFailed, kPropFailed, kPropFailed, "close",
     inWindow<BlackMarketLayer>("give 2 1203 1")},
    {"the market after its time", 3003,
     [](Session& session) {
         role()->black_market_time = 0;
         // Slightly more than a second, so that whatever runs once a second gets its turn.
         session.stage.seconds(1.05);
     },
     nullptr, "角色信息加载失败", "角色信息加载失败", "角色信息加载失败", "close",
     inWindow<BlackMarketLayer>("set gold 888")},
    {"the training ground", 3552, [](Session& session) { session.stage.show(TrainGround::create()); }, "2000",
     "获取擂台进度失败!", "获取擂台进度失败!", "获取擂台进度失败!", nullptr, onStreet},
    {"signing up", 3551, taps({"signup"}), "报名成功", "报名失败", "报名失败", "报名失败", "close",
     inArena("tournament signup")},
    {"a bet", 3553, taps({"player1", "betBtn"}), "投注成功", "投注失败", "投注失败", "投注失败", "close",
     inArena("tournament betting")},
    {"worship", 3555, taps({"mobaiBtn"}), "恭喜获得以下奖品", "膜拜失败", "膜拜失败", "膜拜失败", "close",
     inArena("tournament champion")},
    {"the champion after a battle", 3552, [](Session&) { engine::notify(news::kExitWar); }, nullptr,
     "获取擂台进度失败!", "获取擂台进度失败!", "获取擂台进度失败!", "close", inArena("tournament champion")},
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Buildings, WorldsTest, testing::ValuesIn(kPresses), WorldsTest::nameOf);
INSTANTIATE_TEST_SUITE_P(Buildings, BooksTest, testing::ValuesIn(kPresses), BooksTest::nameOf);
