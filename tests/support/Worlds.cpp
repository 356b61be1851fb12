#include "support/Worlds.h"

#include "engine/core/Scheduler.h"
#include "engine/input/Input.h"
#include "support/Clock.h"
#include "uiCommon/modelwindow/ReConnectLayer.h"

namespace {

/// A second finger that rests on the close button of whatever window is on top.
struct Thumb : engine::Object {
    static constexpr int kId = 5;
    explicit Thumb(Stage& stage) : stage(stage) { engine::Scheduler::instance().every(this, &Thumb::rest); }
    void rest(float) {
        const engine::Node* close = WaitingLayer::busy() ? nullptr : stage.driver.find("close");
        if (close && !engine::Input::instance().isDown(kId)) {
            at = close->toWorld({close->size().width / 2, close->size().height / 2});
            engine::Input::instance().touchDown(kId, at);
        }
    }
    void lift() {
        engine::Scheduler::instance().stopAll(this);
        engine::Input::instance().touchUp(kId, at);
        stage.frames(2);
    }
    Stage& stage;
    engine::Vec2 at;
};

/// New mails are pushed, which only the home screen hears, and estates earn by the second.
std::string comparable(std::string belongings) {
    for (std::size_t mail; (mail = belongings.find("\nmail ")) != std::string::npos;) {
        belongings.erase(mail, belongings.find('\n', mail + 1) - mail);
    }
    if (belongings.find("\nestate ") != std::string::npos) {
        const std::size_t silver = belongings.find("silver ");
        belongings.erase(silver, belongings.find(',', silver) - silver);
    }
    return belongings;
}

}  // namespace

// Every program is linked with this file, and some have no rows.
GTEST_ALLOW_UNINSTANTIATED_PARAMETERIZED_TEST(WorldsTest);
GTEST_ALLOW_UNINSTANTIATED_PARAMETERIZED_TEST(BooksTest);

WorldsTest::WorldsTest() {
    session.server.run("set gold 888");
    role()->gold = 888;
    if (!GetParam().prepare) return;
    GetParam().prepare(session);
    session.settle();
    session.server.forget();
}

std::string WorldsTest::nameOf(const testing::TestParamInfo<Press>& row) {
    std::string name;
    for (const char letter : std::string(row.param.name)) {
        if (std::isalnum(static_cast<unsigned char>(letter))) name += letter;
    }
    return name;
}

void WorldsTest::read(const char* text) {
    if (text) {
        EXPECT_TRUE(reads(stage, text)) << stage.driver.describe();
    }
}

void WorldsTest::leave() {
    EXPECT_TRUE(stage.waitUntil([] { return countOf<WaitingLayer>() == 0; })) << "the overlay stays";
    if (GetParam().leave) stage.tap(GetParam().leave);
}

TEST_P(WorldsTest, Answers) {
    GetParam().press(session);
    read(GetParam().answered);
    session.settle();
    EXPECT_EQ(session.server.frames(GetParam().command).size(), 1u);
    leave();
}

TEST_P(WorldsTest, Refuses) {
    session.server.run("refuse " + command() + " 1019");
    GetParam().press(session);
    read(GetParam().refused);
    leave();
}

TEST_P(WorldsTest, StaysSilent) {
    session.server.run("silent " + command());
    GetParam().press(session);
    EXPECT_TRUE(stage.waitUntil([&] { return !session.server.frames(GetParam().command).empty(); }));
    // What else the press asked for is answered, so that its failure says nothing.
    session.settle();
    letPass(30001);
    read(GetParam().silent);
    EXPECT_TRUE(stage.waitUntil([&] { return !GetParam().awaited || stage.wasPosted(news::kReconnected); }));
    leave();
}

TEST_P(WorldsTest, HasClosedTheSocket) {
    NetService::getInstance()->unRegist(MAIN_SERVICE);
    GetParam().press(session);
    read(GetParam().closed);
    // The question whether to connect again lies over all else; "close" is its own button too.
    if (GetParam().leave && GetParam().leave != std::string("close")) ReConnectLayer::closeLyaer();
    leave();
}

TEST_P(BooksTest, AgreeThoughASecondFingerRestsOnTheCloseButton) {
    session.server.run("hold " + command() + " x1");
    const auto thumb = engine::make<Thumb>(stage);
    GetParam().press(session);
    thumb->lift();
    session.settle();
    session.server.run("release " + command());
    session.settle();
    EXPECT_EQ(session.server.frames(GetParam().command).size(), 1u);
    stage.scene()->removeAllChildren();  // some windows book as they close, and no screen outlives its store
    session.settle();
    const std::string booked = comparable(Session::belongings());
    session.reload();
    EXPECT_EQ(booked, comparable(Session::belongings()));
}
