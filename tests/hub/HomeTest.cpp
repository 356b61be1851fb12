#include <gtest/gtest.h>

#include "Player.h"
#include "uiLogin/sceneHome/SceneHome.h"

TEST(Home, Looks) {
    Stage stage(engine::Window::Mode::OffScreen);
    fillRole(2803);
    const auto scene = SceneHome::scene();
    engine::Director::instance().replace(scene);
    stage.seconds(1.5);
    stage.shot("home");
    role()->guide_step = 900;
    engine::notify("guide_update_step");
    stage.frames(10);
    stage.shot("home_talk");
    stage.tap("568,500");
    stage.frames(30);
    stage.shot("home_pointer");
}
