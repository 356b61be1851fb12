#pragma once

#include <functional>
#include <string>

#include "engine/base/Geometry.h"
#include "engine/render/Texture.h"

namespace engine {

/// The game's side of the life cycle; the one that exists is registered by its construction.
class Application {
public:
    Application();
    virtual ~Application();
    static Application* instance();

    /// Once, when the window is there: sets up and runs the first scene. False ends the program.
    virtual bool launched() = 0;
    /// In turn, each time the program is hidden and shown again.
    virtual void enterBackground() = 0;
    virtual void enterForeground() = 0;

    /// Seconds a frame should take.
    void setFrameInterval(double seconds) { frameInterval_ = seconds; }
    double frameInterval() const { return frameInterval_; }
    /// Ends the program after this frame.
    static void quit();
    static bool isQuitting();

private:
    double frameInterval_ = 1.0 / 60;
};

/// The window, or a picture off screen when there is no display.
class Window {
public:
    enum class Mode { Visible, OffScreen, None };
    static Window& instance();

    /// `None` draws nothing at all; everything else behaves as usual. A visible window opens no larger than the
    /// desktop, and several times its size on one with very many pixels. False when no graphics can be had.
    bool open(const std::string& title, int width, int height, Mode mode);
    void close();
    Mode mode() const { return mode_; }
    bool isOpen() const { return open_; }

    /// Reads the system's events and hands them to `Input` and the application.
    void poll();
    /// Draws the running scene and shows it.
    void present();
    /// Off screen, pixels cost most of a frame's time: this paints only one frame in so many. All else runs as ever.
    void paintEvery(int frames) { paintEvery_ = frames; }
    /// The picture of the last frame.
    Bitmap screenshot();
    /// Shows or hides the program as the system would; also called by `poll`.
    void setBackground(bool background);
    bool inBackground() const { return background_; }
    /// `field` is its place in window points; the words of an input method are shown beside it.
    void showKeyboard(bool shown, const Rect& field = {});
    /// The system's own message box; waits for the player. Only a log line when nobody sees the window.
    void showMessage(const std::string& title, const std::string& text);

private:
    void destroy();
    void draw(bool painted);
    int paintEvery_ = 1;
    int unpainted_ = 0;  // frames since the last painted one
    Mode mode_ = Mode::None;
    bool open_ = false;
    bool background_ = false;
    struct Native;
    Native* native_ = nullptr;
};

/// One whole frame: events, `Director::step`, picture. The host calls it in a loop, tests as often as they want.
void runFrame(float seconds, float slept = 0);

}  // namespace engine
