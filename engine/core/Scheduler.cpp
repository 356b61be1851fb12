/*
 * Runs service and node timers from one list, firing those that are due once a frame. Removal only
 * marks a timer; sweep() erases the marked ones and holds still while step() walks the list, so
 * its indices stay valid when callbacks add or stop timers. A node's timerCount_ follows its
 * unmarked timers, so whoever marks one must adjust the count.
 */
#include "engine/core/Scheduler.h"

#include <algorithm>

#include "engine/core/Director.h"
#include "engine/node/Node.h"

namespace engine {

Scheduler& Scheduler::instance() {
    static Scheduler scheduler;
    return scheduler;
}

Scheduler::Timer* Scheduler::find(const Tick& tick, const Node* node) {
    for (Timer& timer : timers_) {
        if (!timer.removed && timer.node == node && timer.tick == tick) return &timer;
    }
    return nullptr;
}

void Scheduler::add(Tick tick, float interval, bool once, Node* node) {
    if (!tick) return;
    if (Timer* timer = find(tick, node)) {
        // Elapsed time stays: with 3 s counted, a change from 5 s to 2 s fires at the timer's next
        // turn.
        timer->interval = interval;
        timer->once = once;
        return;
    }
    if (node) ++node->timerCount_;
    timers_.push_back({.tick = std::move(tick),
                       .node = node,
                       .interval = interval,
                       .once = once,
                       .startedIn = Director::instance().frame()});
}

void Scheduler::remove(const Tick& tick, Node* node) {
    if (Timer* timer = find(tick, node)) {
        timer->removed = true;
        if (node) --node->timerCount_;
        sweep();
    }
}

void Scheduler::removeAll(Node* node) {
    for (Timer& timer : timers_) {
        if (timer.node == node) {
            timer.removed = true;
            // The entry may outlive the node until the sweep, so it must not keep the pointer.
            timer.node = nullptr;
        }
    }
    node->timerCount_ = 0;
    sweep();
}

void Scheduler::stopAll(const Object* target) {
    for (Timer& timer : timers_) {
        if (!timer.node && timer.tick.targets(target)) timer.removed = true;
    }
    sweep();
}

bool Scheduler::has(const Tick& tick, const Node* node) const {
    return const_cast<Scheduler*>(this)->find(tick, node) != nullptr;
}

void Scheduler::sweep() {
    if (!stepping_) std::erase_if(timers_, [](const Timer& timer) { return timer.removed; });
}

void Scheduler::step(float seconds) {
    DispatchScope keep;
    stepping_ = true;
    const std::uint32_t now = Director::instance().frame();
    // Timers added by callbacks lie beyond this count and wait for the next step.
    const std::size_t count = timers_.size();
    for (std::size_t i = 0; i < count; ++i) {
        Timer& timer = timers_[i];
        if (timer.removed || (timer.node ? !timer.node->runsNow(timer.startedIn) : timer.startedIn == now)) continue;
        if (!timer.tick.alive()) {
            timer.removed = true;
            if (timer.node) --timer.node->timerCount_;
            continue;
        }
        // The first turn adds nothing: with interval 1 and steps of 0.5, the third turn fires.
        if (timer.fresh) {
            timer.fresh = false;
        } else {
            timer.elapsed += seconds;
        }
        if (timer.elapsed < timer.interval) continue;
        const float elapsed = timer.elapsed;
        timer.elapsed = 0;
        if (timer.once) {
            // Marked before the call, so that the callback can schedule the same member anew.
            timer.removed = true;
            if (timer.node) --timer.node->timerCount_;
        }
        const Tick tick = timer.tick;  // the list may grow while it runs
        tick(elapsed);
    }
    stepping_ = false;
    sweep();
}

}  // namespace engine
