/*
 * Puts MainTopInfo on a stage and compares what it shows, reports and opens with the role behind
 * it. The tests alter role() directly, let frames pass and then read the widgets or the recorded
 * Analytics calls, so the order is change, frame, check. Bar serves the tests that get by without
 * a server; those that send requests or open the feature windows run in a Session.
 */
#include <gtest/gtest.h>

#include "platform/AnalyticsSdk.h"
#include "support/Player.h"
#include "uiLogin/NoticeLayer.h"
#include "uiLogin/sceneHome/MainTopInfo.h"
#include "uiLogin/sceneHome/fuben/BuyJunlingLayer.h"
#include "uiLogin/sceneHome/items/CBuyMobiltLayer.h"
#include "uiLogin/sceneHome/items/JinnangLayer.h"
#include "uiLogin/sceneHome/items/RechargeLayer.h"
#include "uiLogin/sceneHome/items/VipLayer.h"
#include "uiLogin/sceneHome/mail/CMailSendLayer.h"
#include "uiLogin/sceneHome/player/OpenClothing.h"
#include "uiLogin/sceneHome/player/PlayMoreInfo.h"
#include "uiLogin/sceneHome/player/SilverEXchangeLayer.h"

using engine::Node;
using engine::Text;
using engine::Widget;

namespace {

// The role is filled before the first show(), since the bar takes its first texts from it. The
// stage is declared before the bar, so the bar's reference is released while the stage still
// exists.
struct Bar {
    Bar() {
        fillRole();
        show();
    }
    // May be called again: the old bar leaves the scene and a new one is built from the role as it
    // is now. Pointers found in the old bar must not be used afterwards.
    void show() {
        if (bar) bar->remove();
        bar = MainTopInfo::create();
        bar->readJson("topInfo.csb");
        stage.show(bar);
    }
    std::string text(const char* name) const { return bar->find<Text>(name)->text(); }

    Stage stage;
    engine::Ref<MainTopInfo> bar;
};

// Looks at direct children and goes no deeper, so the caller has to name the node that holds the
// window. Gives the first match, or null if there is none.
template <class Window>
Node* findIn(const Node* parent) {
    for (const auto& node : parent->children()) {
        if (dynamic_cast<Window*>(node.get())) return node.get();
    }
    return nullptr;
}

}  // namespace

TEST(TopBar, ShowsWhatThePlayerHasAtOnce) {
    Bar b;
    // Runs a single frame before reading, which is all the time the bar gets to follow a change.
    const auto expect = [&](const char* when, const std::vector<std::pair<const char*, std::string>>& texts) {
        b.stage.frames(1);
        for (const auto& [name, text] : texts) EXPECT_EQ(b.text(name), text) << name << ' ' << when;
    };
    expect("at first", {{"name", "赵子龙"},
                        {"silverNum", "123456"},
                        {"goldNum", "888"},
                        {"levelNum", "12"},
                        {"tiliNum_1", "95"},
                        {"tiliNum_2", "120"},
                        {"junLingNum_0", "8"},
                        {"junLingNum_1", "10"}});
    role()->subGold(100);
    role()->subMilitary(1);
    // A negative amount is not just shown as 0: after the frame the role itself holds 0 as well.
    role()->sliver = -5;
    expect("later", {{"goldNum", "788"}, {"junLingNum_0", "7"}, {"silverNum", "0"}});
    EXPECT_EQ(role()->sliver, 0);

    // The width is the share of the parent's: 400 of 1000 experience gives 0.4 of the track, and
    // 900 gives 0.9.
    const auto bar = b.bar->find<Widget>("barMid");
    const float track = bar->parent()->size().width;
    EXPECT_NEAR(bar->size().width, track * 0.4f, 0.5f);
    role()->exp = 900;
    b.stage.frames(1);
    EXPECT_NEAR(bar->size().width, track * 0.9f, 0.5f);
    // At this level 100 experience would shrink the bar to 0.1 of the track. The bar on the scene
    // keeps its width instead, and a newly built one starts with the full track.
    role()->level = 60;  // the highest: no more experience
    role()->exp = 100;
    b.stage.frames(1);
    EXPECT_NEAR(bar->size().width, track * 0.9f, 0.5f);
    b.show();
    EXPECT_EQ(b.bar->find<Widget>("barMid")->size().width, track);
}

TEST(TopBar, TellsAnalyticsWhatCameAndWent) {
    // The list is shared by all tests and the bar reports as soon as it is made, so it is emptied
    // before Bar is constructed.
    Analytics::calls.clear();
    Bar b;
    using Calls = std::vector<std::string>;
    // Taking the calls out leaves an empty list, so the second comparison sees just what the two
    // changes caused.
    EXPECT_EQ(std::exchange(Analytics::calls, {}),
              (Calls{"AnalyticsCoin::setCoinNum(123456, 银币)", "AnalyticsCoin::setCoinNum(888, 金元宝)",
                     "AnalyticsAccount::setLevel(12)"}));
    // Gold changes first, yet silver is reported first: the order is the bar's own, not that of
    // the changes. Two frames run to show that a change is reported once: 888 - 100 = 788 and
    // 123456 + 4 = 123460.
    role()->subGold(100);
    role()->addSliver(4);
    b.stage.frames(2);
    EXPECT_EQ(Analytics::calls,
              (Calls{"AnalyticsCoin::gain(, 银币, 4, 123460)", "AnalyticsCoin::setCoinNum(123460, 银币)",
                     "AnalyticsCoin::lost(, 金元宝, 100, 788)", "AnalyticsCoin::setCoinNum(788, 金元宝)"}));
}

TEST(TopBar, AsksForTheNextGiftDayOnce) {
    Session session;
    role()->day_time = 10;
    const auto bar = MainTopInfo::create();
    bar->readJson("topInfo.csb");
    session.stage.show(bar);
    // Without an answer the day stays over for many frames, so a bar that asked on each of them
    // would be caught by the count below. Earlier requests are forgotten first.
    session.server.run("silent 3018");
    session.server.forget();
    role()->day_time = 0;
    session.stage.seconds(1);
    session.settle();
    EXPECT_EQ(session.server.frames(3018).size(), 1u);
}

TEST(TopBar, ButtonsOpenTheirWindowsOneAtATime) {
    Session session;
    openFeatures();
    Stage& stage = session.stage;
    const auto bar = MainTopInfo::create();
    bar->readJson("topInfo.csb");
    stage.show(bar);
    // Each row pairs a button with the search for its window and says whether that window carries
    // kWindowTag, the mark by which the bar keeps a second one from opening.
    const struct {
        const char* button;
        Node* (*find)(const Node*);
        bool isTagged;
    } cases[] = {
        {"goldAdd", findIn<RechargeLayer>, true},    {"adviseBtn_0", findIn<RechargeLayer>, true},
        {"adviseBtn_1", findIn<VipLayer>, true},     {"sivlerAdd", findIn<SilverEXchangeLayer>, true},
        {"tiliBtn", findIn<CBuyMobiltLayer>, true},  {"junLingBtn", findIn<BuyJunlingLayer>, true},
        {"giftBtn", findIn<OpenClothing>, true},     {"bulletinBtn", findIn<NoticeLayer>, true},
        {"adviseBtn", findIn<CMailSendLayer>, true}, {"jinnangBtn", findIn<JinnangLayer>, false},
        {"avatar", findIn<PlayMoreInfo>, false},
    };
    for (const auto& c : cases) {
        stage.tap(c.button);
        // The avatar's window hangs on the bar itself, the others on the scene.
        const Node* parent = std::string(c.button) == "avatar" ? static_cast<Node*>(bar.get()) : stage.scene();
        // The reference keeps the window alive after it has closed, so its parent can still be
        // asked for below.
        const engine::Ref<Node> window = c.find(parent);
        ASSERT_TRUE(window) << c.button;
        EXPECT_EQ(window->tag() == MainTopInfo::kWindowTag, c.isTagged) << c.button;
        if (c.isTagged) {
            // The touches go straight to the widgets, because a tap on the stage would meet the
            // open window first. The bar itself has to turn them down.
            bar->find<Widget>("tiliBtn")->sendTouch(engine::TouchCode::Ended);
            bar->find<Widget>("avatar")->sendTouch(engine::TouchCode::Ended);
            EXPECT_FALSE(findIn<PlayMoreInfo>(bar)) << c.button;
        }
        stage.seconds(0.3);  // it pops in
        stage.tap("close");
        EXPECT_TRUE(stage.waitUntil([&] { return !window->parent(); })) << c.button;
    }
    bar->hideButtn();
    EXPECT_FALSE(bar->find("giftBtn")->isVisible());
    EXPECT_TRUE(bar->find("goldAdd")->isVisible());
}

TEST(TopBar, TheGiftButtonGoesAfterSevenDays) {
    Bar b;
    const auto at = [&](const char* name) { return b.bar->find(name)->position(); };
    const auto hasDot = [&] {
        b.stage.frames(1);
        // The dot is the child tagged 100, present while today's gift is still to be fetched.
        return b.bar->find("giftBtn")->child(100) != nullptr;
    };
    EXPECT_FALSE(hasDot());
    role()->seven_day_flag = 0;  // the next day
    EXPECT_TRUE(hasDot());
    role()->seven_day_flag = 1;
    EXPECT_FALSE(hasDot());

    // Taken before show(), because at() reads from the current bar and the new one has its buttons
    // moved: the notice goes to the gift's place and the advice to the notice's old one.
    const engine::Vec2 gift = at("giftBtn"), notice = at("bulletinBtn");
    role()->seven_day = 7;
    b.show();
    EXPECT_FALSE(b.bar->find("giftBtn")->isVisible());
    EXPECT_EQ(at("bulletinBtn"), gift);
    EXPECT_EQ(at("adviseBtn"), notice);
}
