#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/News.h"
#include "engine/app/Application.h"
#include "engine/audio/Audio.h"
#include "engine/node/Layer.h"
#include "engine/tour/Driver.h"

/// The game's screen for one test: a running scene, the packed resources, an empty writable folder, and a player's
/// hands. What fails is reported as a test failure with what was on the screen.
///
///     Stage stage;
///     stage.show(SettingLayer::create());
///     stage.tap("ImageView_MusicBtn");
///     stage.restart();
///     EXPECT_FALSE(AudioService::sharePlayMusic()->bMusicOn_);
///
/// Targets are those of `engine::Driver`. Time passes only by these calls, 1/60 s a frame.
class Stage {
public:
    /// `OffScreen` draws for real, for `shot` and for looking at pixels.
    explicit Stage(engine::Window::Mode mode = engine::Window::Mode::None);
    ~Stage();
    Stage(const Stage&) = delete;
    Stage& operator=(const Stage&) = delete;

    /// Adds a node to the running scene and lets it enter.
    void show(engine::Node* node, int z = 0);
    engine::Scene* scene() const;
    void frames(int count) { driver.frames(count); }
    void seconds(double seconds) { driver.seconds(seconds); }

    bool waitFor(const std::string& target) { return check(driver.waitFor(target)); }
    bool waitGone(const std::string& target) { return check(driver.waitGone(target)); }
    bool waitText(const std::string& target, const std::string& text) { return check(driver.waitText(target, text)); }
    bool tap(const std::string& target, double seconds = 0.05) { return check(driver.tap(target, seconds)); }
    bool drag(const std::string& target, engine::Vec2 way) { return check(driver.drag(target, way)); }
    bool type(const std::string& text) { return check(driver.type(text)); }
    /// Runs frames until the condition holds; replies need real time.
    bool waitUntil(const std::function<bool()>& condition, double seconds = kPatience);
    /// Saves the screen as build/…/shots/NAME.png.
    void shot(const std::string& name);

    /// Ends the program and starts it again: everything process-wide is released, files and settings stay.
    void restart();
    /// Where the game may write; removed with the stage.
    const std::string& folder() const { return folder_; }

    struct Post {
        engine::Notice notice;
        int number;
        std::string text;
    };
    std::vector<Post> posts;
    std::vector<engine::Audio::Played> sounds;
    bool wasPosted(engine::Notice notice) const;
    bool wasPlayed(const std::string& file) const;
    bool wasLogged(const std::string& part) const;

    engine::Driver driver;

private:
    /// Long, as a busy machine may leave a test alone for a while.
    static constexpr double kPatience = 40;
    void open();
    bool check(bool succeeded);
    engine::Window::Mode mode_;
    std::string folder_;
};
