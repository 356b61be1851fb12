#pragma once

#include <cstdint>
#include <functional>
#include <mutex>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/node/Layer.h"

namespace engine {

enum class Transition { None, CrossFade, FadeDown };

/// Runs the frames and the scenes.
///
/// Each frame: a requested scene change; functions handed over from other threads and finished loads; input; actions;
/// timers; per-frame hooks and drawing. What is started during one frame takes its first step in the next, with 0
/// seconds elapsed.
///
/// Changing the scene is a request, carried out at the start of the next frame; until then the old scene is running.
class Director {
public:
    static Director& instance();

    /// The visible area, on every screen.
    static constexpr Size kWindow{1136, 640};

    void run(Scene* first) { replace(first); }
    void replace(Scene* scene, Transition transition = Transition::None, float seconds = 1);
    /// The covered scene keeps its tree; its actions and timers rest.
    void push(Scene* scene);
    /// Popping the last scene does nothing.
    void pop();
    void popToRoot();
    /// The running scene; during a transition the incoming one. Null before the first.
    Scene* scene() const;
    bool inTransition() const { return outgoing_; }

    /// From any thread: runs `work` on the main thread in the next frame, in the order of the calls.
    void runOnMain(std::function<void()> work);
    bool isMainThread() const;

    /// Stops and restarts the frames (background and foreground); the first frame afterwards counts 0 seconds.
    void stopFrames() { stopped_ = true; }
    void startFrames();

    /// One frame of `seconds`, without drawing. Tests call it by hand, the host once per picture. The seconds that the
    /// computer has slept before it count for the timers alone: on the screen everything goes on where it was.
    void step(float seconds, float slept = 0);
    /// The last phase of a frame: per-frame hooks and drawing.
    void draw(Renderer& renderer);
    /// The number of the frame under way; 1 is the first.
    std::uint32_t frame() const { return frame_; }

    /// Runs before the engine ends, in reverse order: process-wide windows are released there.
    void atShutdown(std::function<void()> release) { shutdown_.push_back(std::move(release)); }
    /// Ends the running scenes, releases everything held process-wide and forgets requests. A new first scene may run
    /// afterwards.
    void shutdown();

private:
    struct Request {
        enum Kind { Replace, Push, Pop, PopToRoot } kind;
        Ref<Scene> scene;
        Transition transition = Transition::None;
        float seconds = 0;
    };
    void changeScene();
    void finishTransition();

    std::vector<Ref<Scene>> stack_;
    std::vector<Request> requests_;
    Ref<Scene> outgoing_;
    Transition transition_ = Transition::None;
    float transitionSeconds_ = 0;
    float transitionElapsed_ = 0;
    bool transitionFresh_ = false;
    std::mutex mutex_;
    std::vector<std::function<void()>> handedOver_;
    std::vector<std::function<void()>> shutdown_;
    std::uint32_t frame_ = 0;
    bool stopped_ = false;
    bool restarted_ = false;
};

/// Short form of the window size.
inline constexpr Size winSize() { return Director::kWindow; }

}  // namespace engine
