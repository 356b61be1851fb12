/*
 * Pushes notices to the shared NoticeLayer and watches which text runs across the strip, in what
 * order and for how long. The marquee outlives a scene while its strip does not, so a new scene
 * needs setStrip() before replaySystemNotice() can go on with a text. The last test feeds
 * announcements as JSON and reads what is printed.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/core/Director.h"
#include "support/Stage.h"
#include "uiLogin/NoticeLayer.h"

namespace {

class Notices : public testing::Test {
protected:
    Notices() { setStrip(); }
    void setStrip() {
        const auto strip = engine::ScrollView::create();
        strip->setSize({600, 40});
        strip->setPosition(268, 560);
        stage.scene()->addChild(strip);
        marquee()->setTargetScrollView(strip);
    }
    static NoticeLayer* marquee() { return NoticeLayer::getInstance(); }
    static void push(int times, const std::string& markup) {
        SYSTEM_NOTICE_WORK::DOWN_DATA notice;
        notice.show_times = times;
        notice.text = markup;
        marquee()->pushSystemNotice(notice);
    }
    /// The texts that run one after the other, as long as there are any.
    std::string runs() {
        // Each round notes the text that is running and then steps frame by frame until it has
        // left. The first round in which nothing has started ends the list, so a pause of over
        // three seconds would cut it short.
        std::string order;
        while (true) {
            stage.seconds(3);  // to the next start, and into the strip
            const engine::Node* text = running();
            if (!text) return order;
            order += engine::Driver::textOf(text);
            while (running()) stage.frames(1);
        }
    }
    engine::Node* running() {
        for (const char* letter : {"\"A\"", "\"B\""}) {
            if (auto* found = find(letter)) return found;
        }
        return nullptr;
    }
    engine::Node* find(const std::string& text) { return stage.driver.find(text); }
    Stage stage;
};

}  // namespace

TEST_F(Notices, TakeTurns) {
    // A has two showings and B one. They alternate instead of A running twice in a row, hence
    // "ABA".
    push(2, "<n><t>A</t></n>");
    push(1, "<n><t>B</t></n>");
    EXPECT_EQ(runs(), "ABA");
}

TEST_F(Notices, WithoutATextOrACountDontStopTheOthers) {
    push(1, "<n>");
    push(1, "<n></n>");
    // A count of 0 or below still gives one showing. The two notices before these hold no text and
    // must not block the queue.
    push(0, "<n><t>A</t></n>");
    push(-3, "<n><t>B</t></n>");
    stage.seconds(4);
    EXPECT_EQ(runs(), "AB");
}

TEST_F(Notices, GoOnInTheNextScene) {
    // There is nothing to take up yet, and the result says so.
    EXPECT_FALSE(marquee()->replaySystemNotice());
    push(1, "<n><t>A</t></n>");
    stage.seconds(8);
    ASSERT_TRUE(running());
    const float x = running()->worldPosition().x;
    engine::Director::instance().replace(engine::Scene::create());
    stage.frames(2);
    EXPECT_FALSE(running());
    setStrip();
    EXPECT_TRUE(marquee()->replaySystemNotice());
    stage.frames(1);
    ASSERT_TRUE(running());
    // The text goes on from where it was, give or take the few units it moves within the frames
    // between.
    EXPECT_NEAR(running()->worldPosition().x, x, 3);
    stage.seconds(8);  // the rest of its 15 seconds
    EXPECT_TRUE(running());
    stage.seconds(3);
    EXPECT_FALSE(running());
}

TEST_F(Notices, LeaveNoBandInASceneThatWasCovered) {
    push(1, "<n><t>A</t></n>");
    stage.seconds(3);
    const engine::Scene* home = stage.scene();
    ASSERT_TRUE(home->find<engine::Node>("v1_tips_bg_1.png"));
    // push() keeps the covered scene alive, so home stays valid and can be searched for a leftover
    // band afterwards.
    engine::Director::instance().push(engine::Scene::create());
    stage.frames(2);
    marquee()->replaySystemNotice();
    EXPECT_FALSE(home->find<engine::Node>("v1_tips_bg_1.png"));
}

TEST_F(Notices, AnnouncementsArePrintedWhole) {
    const std::string longText(5000, 'x');
    testing::internal::CaptureStdout();
    // Only the "C" texts and a "T" that is text are printed, one to a line. The entry 7 and the
    // numeric title are skipped, and the line break inside a text becomes <br>. The two requests
    // after this one, without "RT" and empty, print nothing.
    marquee()->getClientRequest("{\"RT\":\"1\",\"AN\":[{\"T\":\"one\"},7,{\"T\":2,\"C\":\"a\r\nb\"},{\"C\":\"" +
                                longText + "\"}]}");
    marquee()->getClientRequest("{\"AN\":[{\"T\":\"unseen\"}]}");
    marquee()->getClientRequest("");
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "one\na<br>b\n" + longText + "\n");
}
