/*
 * Keeps the running actions in one list and advances them frame by frame. A new entry is only
 * marked fresh; its start() waits for the first step in which its node runs, and that step passes
 * no time. An action that returns leftover seconds is ended. During the loop, ended entries merely
 * lose their action, and sweep() erases them afterwards, so the indexes in use stay valid.
 */
#include "engine/action/Action.h"

#include <algorithm>

#include "engine/core/Director.h"
#include "engine/node/Node.h"

namespace engine {

void Action::begin(Action& action, Node* target) {
    action.target_ = target;
    action.start();
}

void Action::finish(Action& action) {
    if (!action.target_) return;
    action.stop();
    action.target_ = nullptr;
}

void TimedAction::setDuration(float seconds) {
    seconds = std::max(seconds, 0.0f);
    // Rescales the time done with the length: 1 s of 2 s becomes 2 s of 4 s, so the node doesn't
    // jump.
    elapsed_ = duration_ > 0 ? elapsed_ / duration_ * seconds : 0;
    duration_ = seconds;
}

float TimedAction::step(float seconds) {
    elapsed_ += seconds;
    update(duration_ > 0 ? std::min(elapsed_ / duration_, 1.0f) : 1);
    // The surplus lets a following action start on time: 0.6 s elapsed of 0.5 s returns 0.1.
    return elapsed_ >= duration_ ? elapsed_ - duration_ : kGoesOn;
}

void MoveBy::start() {
    TimedAction::start();
    start_ = last_ = target()->position();
}

void MoveBy::update(float share) {
    start_ += target()->position() - last_;  // whatever moved it meanwhile
    last_ = start_ + offset_ * share;
    target()->setPosition(last_);
}

ActionRunner& ActionRunner::instance() {
    static ActionRunner runner;
    return runner;
}

Action* ActionRunner::add(Node* node, const Ref<Action>& wanted) {
    if (!wanted) return nullptr;
    Ref<Action> action = wanted;
    if (wanted->target() || wanted == stepping_) {  // one that stops and starts itself is still at its step
        action = wanted->copy();
        if (!action) return nullptr;
        action->setTag(wanted->tag());
    }
    ++node->actionCount_;
    entries_.push_back({action, node, Director::instance().frame(), true});
    action->target_ = node;
    return action;
}

Action* ActionRunner::find(const Node* node, int tag) const {
    for (const Entry& entry : entries_) {
        if (entry.action && entry.node == node && entry.action->tag() == tag) return entry.action;
    }
    return nullptr;
}

void ActionRunner::end(Entry& entry) {
    // The entry is emptied before stop() runs, so code called from there can't find or end this
    // action again. The entry isn't touched after stop(), which may add entries and thereby move
    // the vector's contents.
    const Ref<Action> action = std::exchange(entry.action, nullptr);
    --entry.node->actionCount_;
    holes_ = true;
    if (!entry.fresh) action->stop();
    action->target_ = nullptr;
}

void ActionRunner::stop(Node* node, const Action* action) {
    for (std::size_t i = 0; i < entries_.size(); ++i) {
        if (entries_[i].node == node && entries_[i].action.get() == action) {
            end(entries_[i]);
            break;
        }
    }
    sweep();
}

void ActionRunner::stopAll(Node* node) {
    const std::size_t count = entries_.size();
    for (std::size_t i = 0; i < count && node->actionCount_; ++i) {
        if (entries_[i].action && entries_[i].node == node) end(entries_[i]);
    }
    sweep();
}

void ActionRunner::sweep() {
    if (busy_ || !holes_) return;
    holes_ = false;
    std::erase_if(entries_, [](const Entry& entry) { return !entry.action; });
}

void ActionRunner::step(float seconds) {
    DispatchScope keep;
    busy_ = true;
    // Actions added during the loop wait for the next frame. Entries are reached by index because
    // push_back may invalidate references.
    const std::size_t count = entries_.size();
    for (std::size_t i = 0; i < count; ++i) {
        if (!entries_[i].action || !entries_[i].node->runsNow(entries_[i].startedIn)) continue;
        const Ref<Action> action = entries_[i].action;
        const bool first = std::exchange(entries_[i].fresh, false);
        if (first) action->start();
        stepping_ = action;
        const float left = action->step(first ? 0 : seconds);
        stepping_ = nullptr;
        // The step may have stopped the action itself; its entry is then already empty and must
        // not be ended twice.
        if (left >= 0 && entries_[i].action == action) end(entries_[i]);
    }
    busy_ = false;
    sweep();
}

}  // namespace engine
