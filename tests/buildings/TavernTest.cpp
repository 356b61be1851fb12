/*
 * Pours drinks in the tavern window and compares what the five reels show with what is paid, taken
 * from stock and reported to the server. The fixture stocks 10, 9 and 200 bottles of the three
 * drinks, and a pour takes ten. Tests that need known winnings swap in their own reward table
 * through table() and group(), pour with pour(), and read the result with reels(); reports()
 * counts the messages that reached the server.
 */
#include "Street.h"
#include "support/Replies.h"
#include "tool/GropRandom.h"
#include "tool/SystemCfgUtils.h"
#include "uiLogin/sceneHome/street/GrogShopLayer.h"

using engine::Director;

namespace {

constexpr const char* kRewardToast = "\"恭喜获得以下奖品\"";

/// A group whose list n gives n times that much silver.
std::string group(const std::string& picture, int silver, int lists = 5) {
    // The list number is how many reels show the group's picture, so pay grows evenly: with 10
    // silver, three alike bring 30. A smaller `lists` leaves the higher counts without a reward.
    std::string row = "<group discribe='x' pic_name='" + picture + "' random='50'>";
    for (int n = 1; n <= lists; ++n) {
        row += strFormat("<reward%d><item rewardType='5' rewardCode='0' rewardCnt='%d'/></reward%d>", n, n * silver, n);
    }
    return row + "</group>";
}

struct Tavern : testing::Test {
    Tavern() { enterStreet(session, {"give 2 9012 10", "give 2 9013 9", "give 2 9014 200"}); }

    OtherTable<GropRandom> table(const std::string& rows) {
        return {stage, GropRandom::getInstance(), "GropRandom.xml", "<t>" + rows + "</t>"};
    }
    /// What it brings: silver, but for the first group, which always pays in fragments.
    int pour(const std::string& button) {
        // Adds silver and fragments into one number, so the caller need not know which was paid: 2
        // fragments and 30 silver come out as 32.
        const auto wealth = [] { return role()->sliver + game()->getPropCnt(role()->tavern_grade * 10); };
        const int before = wealth();
        stage.tap(button);
        // Long enough for the reels to come to rest, which reels() relies on afterwards.
        stage.seconds(4);
        return wealth() - before;
    }
    // Settles first, so that a report still on its way is counted. The count runs on from the
    // start of the test and is not reset between calls.
    std::size_t reports() { return session.settle(), session.server.frames(3108).size(); }

    /// The picture that fills the window of a reel.
    static const engine::ImageView* shownIn(const engine::Node* node, const engine::Node* window) {
        // Searches depth first for a picture level with the window, to within one unit of world
        // height. Only height is compared, since the search starts inside one reel; it returns
        // null when nothing is level.
        const auto* picture = dynamic_cast<const engine::ImageView*>(node);
        if (picture && std::abs(picture->toWorld({}).y - window->toWorld({}).y) < 1) return picture;
        for (const auto& child : node->children()) {
            if (const auto* found = shownIn(child.get(), window)) return found;
        }
        return nullptr;
    }
    /// For each reel the index of its picture among these, or "-".
    static std::string reels(const engine::Node* tavern, const std::vector<std::string>& pictures) {
        std::string all;
        for (int i = 1; i <= 5; ++i) {
            const engine::Node* window = tavern->find(strFormat("list_%d", i));
            const auto* shown = shownIn(window, window);
            // An empty reel gives a null `shown`, which matches no picture and so ends as "-".
            // With fewer than eleven pictures every reel takes one character, so a position in the
            // string is a reel number less one.
            const auto is = std::ranges::find_if(pictures, [&](auto& file) { return shown && shows(shown, file); });
            all += is == pictures.end() ? "-" : std::to_string(is - pictures.begin());
        }
        return all;
    }

    Session session;
    Stage& stage = session.stage;
};

}  // namespace

TEST_F(Tavern, APourTakesTenBottlesAndIsReportedOnce) {
    const auto achievements = engine::make<Achievements>();
    const auto tavern = open<GrogShopLayer>(stage);
    // Nine bottles are one short of a pour, so the button is barred.
    EXPECT_FALSE(takesTouches(tavern, "btn_huadiao"));
    stage.tap("btn_zhuyeqing");
    // These two taps fall into the running pour and must do nothing: the 200 bottles stay whole
    // and no purchase question appears.
    stage.tap("btn_nverhong");
    stage.tap("btn_lunpan");
    EXPECT_FALSE(stage.driver.find("ok"));
    stage.waitFor(kRewardToast);
    EXPECT_EQ(show(textOf(tavern, "txt_zhuyeqing"), textOf(tavern, "txt_nverhong")), "0 200");
    EXPECT_EQ(achievements->keys, "1011 2009 ");
    EXPECT_EQ(countCalls("consume(竹叶青"), 1);
    stage.tap("close");
    EXPECT_EQ(reports(), 1u);
    const std::string shown = Session::belongings();
    // Fetches the belongings anew, so the comparison shows that client and server booked the same
    // winnings.
    session.reload();
    EXPECT_EQ(Session::belongings(), shown);
}

TEST_F(Tavern, TheReelsStopOnWhatIsPaid) {
    const std::vector<std::string> pictures{"props2011.png", "props2021.png", "props2031.png"};
    // Pay of 1, 10 and 100 per reel keeps the groups apart in the sum, as no count exceeds five.
    // "00121" must bring 2 + 20 + 100 = 122.
    const auto groups = table(group(pictures[0], 1) + group(pictures[1], 10) + group(pictures[2], 100));
    role()->turntable_count = 1;
    const auto tavern = open<GrogShopLayer>(stage);
    for (int round = 0; round < 12; ++round) {
        // The first drink has stock for one pour and fills two reels, the other fills four; the
        // bought reel comes on top. Round 0 may thus read "01--2", whose first dash is at index 2,
        // while later rounds have none.
        const int silver = pour(round == 0 ? "btn_zhuyeqing" : "btn_nverhong");
        const std::string shown = reels(tavern, pictures);
        using std::ranges::count;
        EXPECT_EQ(silver, count(shown, '0') + 10 * count(shown, '1') + 100 * count(shown, '2')) << shown;
        EXPECT_EQ(shown.find('-'), round == 0 ? 2 : std::string::npos) << shown;
        EXPECT_NE(shown.back(), '-') << "the bought reel is the fifth";
    }
}

TEST_F(Tavern, ThinTablesDoNoHarm) {
    {
        // Without groups there is nothing to win, so the pour must neither take bottles nor send a
        // report. The braces drop this table before the next one is set; the window stays open
        // across both.
        const auto none = table("");
        open<GrogShopLayer>(stage);
        pour("btn_zhuyeqing");
        EXPECT_EQ(show(game()->getPropCnt(9012), reports()), "10 0");
    }
    const auto one = table(group("props2011.png", 7, 2));
    // Two reels with the sole group reach list 2: 2 * 7 = 14.
    EXPECT_EQ(pour("btn_zhuyeqing"), 14);
    EXPECT_EQ(pour("btn_nverhong"), 0) << "it has no list for four";
    EXPECT_EQ(reports(), 2u);
}

TEST_F(Tavern, LeavingDuringAPourReportsItOnce) {
    open<GrogShopLayer>(stage);
    stage.tap("btn_nverhong");
    // Covering the scene in mid-pour sends the report at once. Coming back and letting the reels
    // run out must not send it again; closing the window in mid-pour is the other way out and adds
    // one more.
    Director::instance().push(engine::Scene::create());
    EXPECT_EQ(reports(), 1u);
    Director::instance().pop();
    stage.seconds(4);
    EXPECT_EQ(reports(), 1u);
    stage.tap("btn_nverhong");
    stage.tap("close");
    EXPECT_EQ(reports(), 2u);
}

TEST_F(Tavern, TheReelIsNotBoughtWithGoldThatHasGone) {
    const int price = SystemCfgUtils::shareInstance()->getCfgIntValue("drink_site_cost");
    role()->gold = price;
    open<GrogShopLayer>(stage);
    stage.tap("btn_lunpan");
    // The gold sufficed when the question was asked and is one short when it is answered, so "ok"
    // has to check again and send nothing.
    --role()->gold;
    stage.tap("ok");
    EXPECT_TRUE(reads(stage, strFormat("元宝不足%d，不能购买轮盘位！", price)));
    session.settle();
    EXPECT_EQ(show(role()->gold, session.server.frames(3508).size()), show(price - 1, 0));
}

TEST_F(Tavern, ABoughtReelStaysThoughTheWindowWasClosed) {
    // Holds back the reply until the window that asked has closed, so the purchase must be booked
    // in the role and not just in that window.
    session.server.run("hold 3508");
    open<GrogShopLayer>(stage);
    stage.tap("btn_lunpan");
    stage.tap("ok");
    stage.tap("close");
    session.settle();
    session.server.run("release 3508");
    stage.waitUntil([] { return role()->turntable_count > 0; });
    EXPECT_FALSE(open<GrogShopLayer>(stage)->find("btn_lunpan")->isVisible());
}

TEST_F(Tavern, AsksForTheNextGeneralOnceAndShowsNoTimeBelowZero) {
    // With the reply held back the time stays below zero, so the second window meets the same
    // condition as the first and must still not ask again.
    session.server.run("hold 4004");
    role()->tavern_time = -1;
    EXPECT_EQ(textOf(open<GrogShopLayer>(stage), "time"), "下次刷新时间：00:00:00");
    open<GrogShopLayer>(stage);
    session.settle();
    EXPECT_EQ(session.server.frames(4004).size(), 1u);
}

TEST_F(Tavern, TheGuidePoursAndCloses) {
    const auto tavern = open<GrogShopLayer>(stage);
    tavern->checkNewGuide();
    followGuide(stage);
    // One guided pour takes ten of the 200 bottles.
    EXPECT_EQ(game()->getPropCnt(9014), 190);
    followGuide(stage);
    EXPECT_FALSE(tavern->parent());
    open<GrogShopLayer>(stage)->checkNewGuide();
    EXPECT_EQ(countOf<NewGuideLayer>(), 0);
}
