#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/input/Touch.h"

namespace engine {

class Node;

/// Plays the running game as a player would: it finds things by what is on the screen and touches them through `Input`.
/// Tours and tests share it.
///
/// A target is a name from a layout ("close"), a way of names ("main/close": somewhere inside "main"), one of several
/// ("row#2": the second that is shown), a text on the screen in quotes ("\"确定\""), or a place in the window
/// ("568,320"). When several things match, the topmost window counts first.
///
/// Every call runs frames until it has succeeded or its time is out. False then, and `error` says what was missing.
class Driver {
public:
    /// `frame` runs one frame of the program.
    explicit Driver(std::function<void()> frame);
    ~Driver();
    Driver(const Driver&) = delete;
    Driver& operator=(const Driver&) = delete;

    bool waitFor(const std::string& target);
    bool waitGone(const std::string& target);
    /// The text of a target is, or holds, this.
    bool waitText(const std::string& target, const std::string& text);
    /// Waits until the target takes the touch: shown, on the screen, not covered. `seconds` is how long the finger
    /// stays.
    bool tap(const std::string& target, double seconds = 0.05) { return drag(target, {}, seconds); }
    bool drag(const std::string& target, Vec2 way, double seconds = 0.25);
    /// Into the field that has the keyboard.
    bool type(const std::string& text);
    void key(Key key);
    void frames(int count);
    void seconds(double gameSeconds) { frames(static_cast<int>(gameSeconds * 60 + 0.5)); }
    /// A log line with this in it, since the last one found this way.
    bool waitLog(const std::string& part);

    /// Without waiting.
    Node* find(const std::string& target) const;
    static std::string textOf(const Node* node);
    /// The texts and touchable widgets on the screen.
    std::string describe() const;

    /// Seconds, of the game and of the clock on the wall, that a call may take.
    double timeout = 10;
    const std::string& error() const { return error_; }
    std::vector<std::string> logLines() const;  // a copy: other threads log as well

private:
    bool waitUntil(const std::function<bool()>& condition, const std::string& complaint);
    bool press(const std::string& target, Vec2& at);
    bool fail(std::string error);

    std::function<void()> frame_;
    std::string error_;
    std::vector<std::string> lines_;
    std::size_t searched_ = 0;  // log lines that `waitLog` is done with
};

}  // namespace engine
