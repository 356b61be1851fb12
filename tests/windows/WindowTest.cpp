#include <gtest/gtest.h>

#include <thread>

#include "base/GlobalFunction.h"
#include "engine/core/Director.h"
#include "engine/input/Input.h"
#include "engine/io/Files.h"
#include "engine/node/Sprite.h"
#include "game/GameService.h"
#include "support/Stage.h"
#include "uiCommon/modelwindow/ReConnectLayer.h"
#include "uiCommon/modelwindow/WaitingLayer.h"

using engine::Button;
using engine::Input;
using engine::Ref;
using engine::Touch;
using engine::TouchCode;
using engine::Widget;

namespace {

struct Window : UIModelLayer {
    static Ref<Window> create() { return built(&Window::init); }
    static Ref<Window> createCached() { return cached("Window", &Window::init); }
    void endOpenAction() override { ++opened; }
    void updateData() override { ++updates; }
    void press() { ++presses; }
    int opened = 0;
    int updates = 0;
    int presses = 0;

private:
    bool init() {
        if (!loadLayout("Confirm.csb")) return false;
        onReleased("ok", &Window::press);
        return true;
    }
};

/// A button under everything, to see which touches come through.
struct Below {
    explicit Below(Stage& stage) {
        button->setSize({1136, 640});
        button->setPosition(568, 320);
        button->onTouch([this](Widget*, TouchCode code) { touches += code == TouchCode::Ended; });
        stage.show(button);
    }
    Ref<Button> button = Button::create("empty.png");
    int touches = 0;
};

constexpr const char* kBeside = "100,100";

/// A finger wherever it is told to go, whatever lies there.
void touch(Stage& stage, engine::Vec2 from, engine::Vec2 to) {
    Input::instance().touchDown(0, from);
    stage.frames(1);
    Input::instance().touchMove(0, to);
    Input::instance().touchUp(0, to);
    stage.frames(1);
}
void touch(Stage& stage, engine::Vec2 at = {100, 100}) { touch(stage, at, at); }

}  // namespace

TEST(ModalWindow, BouncesInAndClosesByItsButtonOrATapBeside) {
    Stage stage;
    Below below(stage);
    const auto window = Window::create();
    stage.show(window, 10);
    window->openModelLayer();
    stage.frames(2);
    EXPECT_LT(window->find<Widget>("root")->scaleY(), 1);
    touch(stage, {568, 320});  // touches are taken while it moves
    stage.seconds(window->getShowTime());
    stage.tap("ok");
    EXPECT_EQ(window->find<Widget>("root")->scaleY(), 1);
    EXPECT_EQ(window->opened, 1);
    EXPECT_EQ(window->presses, 1);

    touch(stage, {100, 100}, {320, 300});  // ends on the panel
    EXPECT_TRUE(window->parent());
    touch(stage, {320, 300}, {100, 100});
    EXPECT_FALSE(window->parent());
    EXPECT_EQ(below.touches, 0);

    stage.show(window, 10);
    stage.tap("close");
    EXPECT_FALSE(window->parent());
    stage.show(window, 10);
    window->setScale(0.9f);  // a window that moves itself isn't there for touches yet
    touch(stage);
    EXPECT_TRUE(window->parent());
    EXPECT_EQ(below.touches, 1);
}

TEST(ModalWindow, WithoutItsLayoutAnyTapClosesIt) {
    Stage stage;
    const auto window = UIModelLayer::createDefault("missing.csb", "main");
    window->openModelLayer();
    stage.show(window);
    touch(stage, {568, 320});
    EXPECT_FALSE(window->parent());
}

TEST(ModalWindow, CachedOnesLiveUntilLogOut) {
    Stage stage;
    engine::WeakRef<Window> window;
    {
        const auto first = Window::createCached();
        EXPECT_EQ(first, Window::createCached());
        EXPECT_EQ(first->updates, 2);
        engine::Notifications::instance().observe(first.get(), &Window::press, news::kGuideStep);
        window = first;
    }
    stage.show(window.get());
    stage.tap(kBeside);
    engine::notify(news::kGuideStep);  // heard while closed
    EXPECT_EQ(window->presses, 1);
    stage.show(window.get());
    UIModelLayer::clearPrestrainLayer();
    EXPECT_FALSE(window);
    EXPECT_FALSE(UIModelLayer::markAsPrestrainLayer("Window"));
    Window::createCached();
    stage.restart();
    EXPECT_FALSE(UIModelLayer::markAsPrestrainLayer("Window"));
}

TEST(TouchLayers, WhatCoversTheScreenTakesTheFingersThatAreDown) {
    Stage stage;
    Below below(stage);
    const struct {
        const char* name;
        void (*open)(Window& window);
        int touches;
    } cases[] = {
        {"a window", [](Window& window) { openOnScene(&window); }, 0},
        {"what only floats",
         [](Window& window) {
             window.floatOnly();
             openOnScene(&window);
         },
         1},
        {"the busy overlay", [](Window&) { WaitingLayer::showLayer(); }, 0},
    };
    for (const auto& c : cases) {
        const auto window = Window::create();
        below.touches = 0;
        Input::instance().touchDown(0, {100, 100});
        stage.frames(1);
        c.open(*window);
        EXPECT_EQ(below.button->isHighlighted(), c.touches > 0) << c.name;
        Input::instance().touchUp(0, {100, 100});
        stage.frames(1);
        EXPECT_EQ(below.touches, c.touches) << c.name;
        window->remove();
    }
}

TEST(TouchLayers, CancelledTouches) {
    Stage stage;
    struct One : LayerRegTouchEven {
        void onTouchEnded(const Touch&) override { ++ended; }
        int ended = 0;
    };
    struct Many : LayerRegTouchesEven {
        void onTouchesEnded(const engine::Touches&) override { ++ended; }
        int ended = 0;
    };
    const auto below = engine::make<One>();
    const auto above = engine::make<One>();
    const auto many = engine::make<Many>();
    for (engine::Node* layer : std::initializer_list<engine::Node*>{below, above, many}) stage.show(layer);
    Input::instance().touchDown(0, {50, 50});
    stage.frames(1);
    Input::instance().touchCancel(0);
    stage.frames(1);
    EXPECT_EQ(below->ended + above->ended, 0);
    EXPECT_EQ(many->ended, 1);

    // Whether touches are swallowed counts from the next entry on.
    above->setSwallTouch(true);
    touch(stage);
    EXPECT_EQ(below->ended, 1);
    above->detach();
    stage.show(above);
    touch(stage);
    EXPECT_EQ(below->ended, 1);
    EXPECT_EQ(above->ended, 2);
}

TEST(WaitingOverlay, LetsNoTouchThroughUntilItIsClosed) {
    Stage stage;
    Below below(stage);
    for (const bool hasPicture : {true, false}) {
        if (!hasPicture) engine::Files::instance().setSearchPaths({});
        WaitingLayer::showLayer();
        WaitingLayer::showLayer();
        touch(stage);
        EXPECT_EQ(below.touches, 0);
        WaitingLayer::closeLyaer();
        WaitingLayer::closeLyaer();
        touch(stage);
        EXPECT_EQ(std::exchange(below.touches, 0), 1);
    }

    WaitingLayer::ShowGuanyuLayer();  // without its pictures the frames go on
    stage.frames(3);
    WaitingLayer::CloseGuanyuLayer();
    WaitingLayer::ShowConnectLayer();
    touch(stage);
    std::thread(&WaitingLayer::CloseConncetLayer).join();
    touch(stage);
    EXPECT_EQ(below.touches, 1);
}

TEST(WaitingOverlay, GoesWithItsScene) {
    Stage stage;
    WaitingLayer::showLayer();
    engine::Director::instance().replace(engine::Scene::create());
    stage.frames(2);
    WaitingLayer::showLayer();
    EXPECT_EQ(stage.scene()->children().size(), 1u);
}

TEST(MessageBox, WhatTheButtonsDo) {
    Stage stage;
    for (const char* press : {"ok", "close", kBeside}) {
        for (int flags = 0; flags < 4; ++flags) {
            SCOPED_TRACE(testing::Message() << press << " " << flags);
            const bool closes = flags & 1;
            const bool ends = flags & 2;
            const auto box = UIMessgaeLayer::create();
            EXPECT_TRUE(box->isAutoClose() && box->isNeedEndGame());
            box->setAutoClose(closes);
            box->setNeedEndGame(ends);
            std::vector<TouchCode> heard;
            box->addBtnTouchListener([](Widget*, TouchCode) { FAIL() << "replaced"; }, UI_MESSAGE_LAYER_OK);
            box->addBtnTouchListener([&](Widget*, TouchCode code) { heard.push_back(code); }, UI_MESSAGE_LAYER_OK);
            stage.show(box);
            stage.posts.clear();
            stage.tap(press);
            EXPECT_EQ(!box->parent(), closes);
            EXPECT_EQ(stage.wasPosted(news::kLogOut), ends);
            if (std::string("ok") == press) {
                EXPECT_EQ(heard, (std::vector{TouchCode::Began, TouchCode::Ended}));
            } else {
                EXPECT_TRUE(heard.empty());
            }
            box->closeMe();
        }
    }
}

TEST(MessageBox, ItsHandlerMayCloseIt) {
    Stage stage;
    UIMessgaeLayer* box = nullptr;
    int calls = 0;
    GlobalFunction::createUML("花费50元宝？", 5, [&](Widget*, TouchCode code) {
        if (code != TouchCode::Ended) return;
        ++calls;
        box->closeMe();
    });
    stage.waitText("Detail", "花费50元宝？");
    box = dynamic_cast<UIMessgaeLayer*>(stage.scene()->children()[0]);
    stage.tap("ok");
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(stage.scene()->children().empty());
    EXPECT_FALSE(stage.wasPosted(news::kLogOut));
}

TEST(ReconnectDialog, OnlyWayOnIsToLogOut) {
    Stage stage;
    DataService::reset();
    for (const bool hasRole : {false, true}) {
        GameService::getInstance()->getGameRole()->role_id = hasRole ? 5 : -1;
        ReConnectLayer* dialog = ReConnectLayer::showLayer();
        ReConnectLayer::showLayer()->setDetail("网络异常");
        EXPECT_EQ(dialog, ReConnectLayer::showLayer());
        stage.waitText("Detail", "网络异常");
        const bool hasBackground = dynamic_cast<engine::Sprite*>(stage.scene()->children()[0]);
        EXPECT_EQ(hasBackground, !hasRole);
        touch(stage);
        EXPECT_FALSE(stage.wasPosted(news::kLogOut));
        stage.tap("ok");
        EXPECT_TRUE(stage.wasPosted(news::kLogOut));
        stage.waitGone("ok");
        stage.posts.clear();
        stage.scene()->removeAllChildren();
    }
}

TEST(ReconnectDialog, ComesAlongToASceneThatCoversIt) {
    Stage stage;
    ReConnectLayer* dialog = ReConnectLayer::showLayer();
    engine::Director::instance().push(engine::Scene::create());
    stage.frames(2);
    EXPECT_EQ(ReConnectLayer::showLayer(), dialog);
    EXPECT_EQ(dialog->parent(), stage.scene());
    stage.tap("ok");
    EXPECT_TRUE(stage.wasPosted(news::kLogOut));
}
