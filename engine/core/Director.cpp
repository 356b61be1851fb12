/*
 * Drives the frames and keeps the stack of scenes, whose top is the running one. Scene changes are
 * queued and carried out together by changeScene() early in step(), ahead of handed-over work,
 * input, actions and timers. During a transition the new scene is already on top while outgoing_
 * holds the old one, and draw() shows both until finishTransition() lets the old one go. Only the
 * handed-over work is guarded by the mutex.
 */
#include "engine/core/Director.h"

#include <malloc.h>

#include <algorithm>
#include <thread>

#include "engine/action/Action.h"
#include "engine/core/Scheduler.h"
#include "engine/input/Input.h"
#include "engine/render/Renderer.h"

namespace engine {
namespace {
const std::thread::id mainThread = std::this_thread::get_id();
}

Director& Director::instance() {
    static Director director;
    return director;
}

bool Director::isMainThread() const { return std::this_thread::get_id() == mainThread; }

Scene* Director::scene() const { return stack_.empty() ? nullptr : stack_.back().get(); }

void Director::replace(Scene* scene, Transition transition, float seconds) {
    if (scene) requests_.push_back({Request::Replace, scene, transition, seconds});
}

void Director::push(Scene* scene) {
    if (scene) requests_.push_back({Request::Push, scene});
}

void Director::pop() { requests_.push_back({Request::Pop, nullptr}); }

void Director::popToRoot() { requests_.push_back({Request::PopToRoot, nullptr}); }

void Director::changeScene() {
    if (requests_.empty()) return;
    finishTransition();
    // Requests made while the transition was finished still belong to this batch; those made by
    // scenes entering or leaving below wait for the next frame.
    const std::vector<Request> requests = std::move(requests_);
    requests_.clear();

    // Work out where all requests together lead; what is only passed through never enters.
    std::vector<Ref<Scene>> stack = stack_;
    Request last = requests.front();
    // From A, B a pop and a push of C lead to A, C: B leaves, C enters, and A is never uncovered.
    for (const Request& request : requests) {
        if (request.kind == Request::Replace) {
            if (!stack.empty()) stack.pop_back();
            stack.push_back(request.scene);
        } else if (request.kind == Request::Push) {
            stack.push_back(request.scene);
        } else if (stack.size() > 1) {
            stack.resize(request.kind == Request::Pop ? stack.size() - 1 : 1);
        }
        // The last request sets the transition for the whole batch, so a cross-fade followed by a
        // pop is a plain cut.
        last = request;
    }
    const Ref<Scene> old = scene();
    const std::vector<Ref<Scene>> before = stack_;
    const Ref<Scene> next = stack.empty() ? nullptr : stack.back();
    // From here on `next` can't be null: no request empties a stack that had a scene, and two
    // nulls are equal.
    if (next == old) {
        stack_ = std::move(stack);
    } else if (old && last.transition != Transition::None && last.seconds > 0) {
        stack_ = std::move(stack);
        outgoing_ = old;
        transition_ = last.transition;
        transitionSeconds_ = last.seconds;
        transitionElapsed_ = 0;
        // Keeps the next frame from counting. With 1 second and frames of 0.25, a transition begun
        // in frame 10 stands at 0 in frame 11, at 0.25 in frame 12, and ends in frame 15.
        transitionFresh_ = true;
        next->enterTree();
    } else {
        // Before the stack changes, so that scene() still gives the old scene while it leaves.
        if (old) old->exitTree();
        stack_ = std::move(stack);
        next->enterTree();
        next->enteredTree();
    }
    for (const Ref<Scene>& scene : before) {
        // The outgoing scene is still drawn; finishTransition() ends it.
        if (scene != outgoing_ && std::find(stack_.begin(), stack_.end(), scene) == stack_.end()) scene->endTree();
    }
}

void Director::finishTransition() {
    if (!outgoing_) return;
    // Cleared first, so that inTransition() is already false for whatever exitTree() calls.
    const Ref<Scene> old = std::exchange(outgoing_, nullptr);
    old->exitTree();
    // A push and a replace in one batch can leave the old scene covered on the stack; then it only
    // exits.
    if (std::find(stack_.begin(), stack_.end(), old) == stack_.end()) old->endTree();
    if (Scene* now = scene()) now->enteredTree();
}

void Director::runOnMain(std::function<void()> work) {
    std::lock_guard lock(mutex_);
    handedOver_.push_back(std::move(work));
}

void Director::startFrames() {
    if (stopped_) restarted_ = true;
    stopped_ = false;
}

void Director::step(float seconds, float slept) {
    if (stopped_) return;
    if (std::exchange(restarted_, false)) seconds = slept = 0;
    ++frame_;
    const std::size_t depth = stack_.size();
    {
        DispatchScope keep;
        if (outgoing_) {
            if (!std::exchange(transitionFresh_, false)) transitionElapsed_ += seconds;
            if (transitionElapsed_ >= transitionSeconds_) finishTransition();
        }
        changeScene();
    }
    // Gives the system the holes that a scene has left in the heap. That can take a frame, which nobody misses at a
    // cut.
    if (stack_.size() < depth) malloc_trim(0);
    std::vector<std::function<void()>> work;
    {
        std::lock_guard lock(mutex_);
        // Taken out under the lock but run without it: a piece may call runOnMain() itself, and
        // that work waits for the next frame.
        work.swap(handedOver_);
    }
    for (const auto& piece : work) {
        DispatchScope keep;
        piece();
    }
    Input::instance().deliver();
    ActionRunner::instance().step(seconds);
    Scheduler::instance().step(seconds + slept);
}

void Director::draw(Renderer& renderer) {
    const Ref<Scene> now = scene();
    if (stopped_ || !now) return;
    DispatchScope keep;
    constexpr Color kPlain;
    if (!outgoing_) {
        now->visit(renderer, {}, kPlain);
        return;
    }
    const Ref<Scene> old = outgoing_;
    // changeScene() starts a transition only with seconds above 0, so this never divides by zero.
    const float share = std::min(1.0f, transitionElapsed_ / transitionSeconds_);
    old->visit(renderer, {}, kPlain);
    if (transition_ == Transition::CrossFade) {
        renderer.beginGroup();
        now->visit(renderer, {}, kPlain);
        renderer.endGroup(share);
    } else {
        // With y up, the strip grows down from the top edge: a share of 0.25 gives y = 480 and a
        // height of 160.
        renderer.pushClip({0, kWindow.height * (1 - share), kWindow.width, kWindow.height * share});
        now->visit(renderer, {}, kPlain);
        renderer.popClip();
    }
}

void Director::shutdown() {
    DispatchScope keep;
    requests_.clear();
    finishTransition();
    if (Scene* now = scene()) now->exitTree();
    for (const Ref<Scene>& scene : std::exchange(stack_, {})) scene->endTree();
    while (!shutdown_.empty()) {
        // Moved out before the call, because a release may register another one, which then runs
        // next.
        const auto release = std::move(shutdown_.back());
        shutdown_.pop_back();
        release();
    }
    std::vector<std::function<void()>> forgotten;  // what it holds may hand over more while it goes
    // Locked after `forgotten` is declared, so the mutex is free again when the functions are
    // destroyed.
    std::lock_guard lock(mutex_);
    forgotten.swap(handedOver_);
}

}  // namespace engine
