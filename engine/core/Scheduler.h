#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Callback.h"

namespace engine {

class Node;

/// Calls members again and again, or once later. Each member gets the seconds since its last call as a float.
///
/// The first call comes after one full interval, at most one call a frame; counting then starts anew at 0. Interval 0
/// means every frame from the next one on. There is one timer per target and member: scheduling the pair again
/// replaces the interval and keeps the time counted so far.
///
/// Timers made here always run, for any target. Nodes have timers of their own (`Node::every`), which rest while the
/// node is off the screen and end with it.
class Scheduler {
public:
    static Scheduler& instance();

    using Tick = Callback<float>;
    void every(Tick tick, float interval = 0) { add(std::move(tick), interval, false, nullptr); }
    void once(Tick tick, float delay = 0) { add(std::move(tick), delay, true, nullptr); }
    template <class T, class Member>
    void every(T* target, Member member, float interval = 0) {
        every(Tick(target, member), interval);
    }
    template <class T, class Member>
    void once(T* target, Member member, float delay = 0) {
        once(Tick(target, member), delay);
    }
    void stop(const Tick& tick) { remove(tick, nullptr); }
    template <class T, class Member>
    void stop(T* target, Member member) {
        stop(Tick(target, member));
    }
    void stopAll(const Object* target);
    bool isScheduled(const Tick& tick) const { return has(tick, nullptr); }

    /// For the frame loop: one frame of `seconds`; service and node timers fire in the order in which they started.
    void step(float seconds);

private:
    friend class Node;
    struct Timer {
        Tick tick;
        Node* node;  // null for service timers
        float interval;
        float elapsed = 0;
        bool once;
        bool fresh = true;
        bool removed = false;
        std::uint32_t startedIn;  // frame number
    };
    void add(Tick tick, float interval, bool once, Node* node);
    void remove(const Tick& tick, Node* node);
    void removeAll(Node* node);
    bool has(const Tick& tick, const Node* node) const;
    Timer* find(const Tick& tick, const Node* node);
    void sweep();

    std::vector<Timer> timers_;
    bool stepping_ = false;
};

}  // namespace engine
