/*
 * Opens dialogs on a Stage and checks when they close: a tap on the panel keeps them open, one
 * beside it closes them, and a hidden one ignores requests to close. The last test checks nothing
 * by itself but draws windows and helpers one after another into pictures. In it, each group is
 * shown, given time to appear, saved, and then cleared away.
 */
#include <gtest/gtest.h>

#include "base/GlobalFunction.h"
#include "engine/node/Sprite.h"
#include "engine/render/Texture.h"
#include "support/Stage.h"
#include "uiCommon/modelwindow/AdviseLayer.h"
#include "uiCommon/modelwindow/MengLayer.h"
#include "uiCommon/modelwindow/MessageBoxEx.h"
#include "uiCommon/modelwindow/ModelLayer.h"
#include "uiCommon/modelwindow/ReConnectLayer.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/items/StoreLayer.h"

using engine::Vec2;

TEST(Dialogs, APurchaseQuestionShowsItselfOnDemand) {
    Stage stage;
    const auto box = MessageBoxEx::create("", "花费50元宝购买？", {480, 281});
    EXPECT_EQ(box->parent(), stage.scene());
    // The panel is centred on 568, 320 and its corner is cut to whole points: 568 - 240 = 328, and
    // 320 - 140.5 = 179.5 becomes 179.
    EXPECT_EQ(box->getLimitLayer()->position(), (Vec2{328, 179}));
    box->closeModel();  // hidden: nothing to close
    EXPECT_TRUE(box->parent());
    // create() has already put the box into the scene, but hidden. Only from here on can it be
    // seen, tapped and closed.
    box->setVisible(true);
    box->setTouchEnabled(true);
    stage.waitText("Label_Confirm_0", "花费50元宝购买？");
    stage.tap("568,320");
    EXPECT_TRUE(box->parent());
    const auto picture = engine::TextureCache::instance().load("v1_loading.png");
    stage.tap("100,100");
    EXPECT_FALSE(box->parent());
    // Closing also drops this picture from the texture cache, though it was loaded separately
    // above.
    EXPECT_FALSE(engine::TextureCache::instance().find("v1_loading.png"));
}

TEST(Dialogs, AWindowMadeByCodeTellsWhenItCloses) {
    Stage stage;
    const auto window = ModelLayer::create({600, 400}, "");
    window->setTag(42);
    // The window is still hidden, so confirming must not close it.
    window->_clickComfirmButton();
    EXPECT_TRUE(window->parent());
    window->setVisible(true);
    stage.frames(1);
    stage.tap("568,320");
    EXPECT_TRUE(window->parent());
    stage.tap("100,100");
    EXPECT_FALSE(window->parent());
    // The notice carries the tag as text, which is how a listener can tell which window was
    // closed. It must be the last thing posted.
    EXPECT_EQ(stage.posts.back().notice, news::kModelClosed);
    EXPECT_EQ(stage.posts.back().text, "42");
}

/// Pictures of everything here, to be looked at: build/.../shots/window_*.png.
TEST(Dialogs, Pictures) {
    Stage stage(engine::Window::Mode::OffScreen);
    const auto background = engine::Sprite::create("kit_bg_hall.png");
    background->setPosition(568, 320);
    // Clears the whole scene after saving, so one picture shows nothing of the one before, and
    // then puts the background back for the next.
    const auto shot = [&](const char* name) {
        stage.frames(2);
        stage.shot(std::string("window_") + name);
        stage.scene()->removeAllChildren();
        stage.show(background);
    };
    stage.show(background);

    GlobalFunction::createUML("花费50元宝重置该副本的挑战次数，确定吗？", 5, {});
    shot("message");
    ReConnectLayer::showLayer();
    shot("reconnect");
    WaitingLayer::showLayer();
    shot("waiting");
    WaitingLayer::ShowGuanyuLayer();
    shot("rider");

    const auto advise = AdviseLayer::create();
    stage.show(advise);
    advise->openModelLayer();
    // The opening takes getShowTime() seconds, and a picture taken sooner would catch the window
    // halfway.
    stage.seconds(advise->getShowTime());
    shot("letter");
    const auto store = StoreLayer::create();
    stage.show(store);
    store->openModelLayer();
    stage.seconds(store->getShowTime());
    shot("empty");

    const auto question = MessageBoxEx::create("", "花费50元宝购买？", {480, 280});
    question->setVisible(true);
    question->setConfirmText("购买");
    shot("question");

    const auto window = ModelLayer::create({600, 400}, "");
    window->showMengLayer(true);
    window->setLimitLayerFrameBoder("");
    window->setTitle("提示", 0);
    window->setString("此功能将在今后的版本中开放。");
    window->setVisible(true);
    shot("by_code");

    stage.show(MengLayer::create());
    GlobalFunction::showMsg("抱歉，没有找到您的小伙伴。", nullptr, 2);
    GlobalFunction::addPromptMsg(stage.scene(), "暂无邮件!", {568, 500});
    // Three pictures stand at x = 200, 400 and 600. The first gets the red mark and the last is
    // greyed, while the middle one shows the same portrait unchanged for comparison.
    Vec2 at{200, 120};
    for (const char* file : {"kit_btn_red.png", "avatar_zhang_fei.png", "avatar_zhang_fei.png"}) {
        const auto picture = engine::ImageView::create(file);
        picture->setPosition(at);
        stage.show(picture);
        if (at.x == 200) GlobalFunction::addRedPoitMark(picture, {-1, -1});
        if (at.x == 600) GlobalFunction::addGray(picture);
        at.x += 200;
    }
    GlobalFunction::showNum(stage.scene(), {800, 100}, 1250);
    const auto rider = GlobalFunction::CreateGuanyuRun();
    rider->setPosition(950, 200);
    stage.show(rider);
    const auto portrait = engine::Sprite::create("avatar_zhang_fei.png");
    portrait->setPosition(120, 520);
    stage.show(GlobalFunction::clipNodeRect(portrait, {20, 20, 40, 40}, 0, {}, {}));
    shot("helpers");
}
