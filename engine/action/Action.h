#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

class Node;

/// Something that happens to a node over time. Made by the functions in `engine::act` (Actions.h), run by `Node::run`.
///
/// Own actions derive from `TimedAction` and override `update`; most need nothing else than `copy`.
class Action : public Object {
public:
    int tag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }
    /// Seconds; endless actions have none (0).
    virtual float duration() const { return 0; }
    /// Also while running: the share already done is kept.
    virtual void setDuration(float /*seconds*/) {}
    /// A fresh one that does the same.
    virtual Ref<Action> copy() const = 0;
    /// One that does the opposite, or null when there is none.
    virtual Ref<Action> reverse() const { return nullptr; }
    /// The node it runs on, null when it doesn't run.
    Node* target() const { return target_; }

protected:
    virtual void start() {}
    /// Goes on by `seconds`. Returns the seconds left over once it has ended, or kGoesOn.
    virtual float step(float seconds) = 0;
    /// Runs at the end, and when it is stopped early.
    virtual void stop() {}
    static constexpr float kGoesOn = -1;

    // Actions made of others drive them with these.
    static void begin(Action& action, Node* target);
    static float advance(Action& action, float seconds) { return action.step(seconds); }
    static void finish(Action& action);

private:
    friend class ActionRunner;
    Node* target_ = nullptr;
    int tag_ = -1;
};

/// An action with a length; `update` gets the share done, 1 at the end, also at length 0.
class TimedAction : public Action {
public:
    explicit TimedAction(float seconds) : duration_(seconds > 0 ? seconds : 0) {}
    float duration() const override { return duration_; }
    void setDuration(float seconds) override;
    float elapsed() const { return elapsed_; }

protected:
    friend class EasedAction;
    void start() override { elapsed_ = 0; }
    float step(float seconds) override;
    virtual void update(float share) = 0;

    float duration_;
    float elapsed_ = 0;
};

/// Moves by an offset. Each step adds its share to where the node stands, so several at once, and moves from outside,
/// add up. Can be derived from.
class MoveBy : public TimedAction {
public:
    MoveBy(float seconds, Vec2 offset) : TimedAction(seconds), offset_(offset) {}
    Ref<Action> copy() const override { return make<MoveBy>(duration_, offset_); }
    Ref<Action> reverse() const override { return make<MoveBy>(duration_, -offset_); }

protected:
    void start() override;
    void update(float share) override;

    Vec2 offset_;
    Vec2 start_;
    Vec2 last_;  // where the last step left the node
};

/// All running actions, in the order in which they were started. Nodes are its only callers.
class ActionRunner {
public:
    static ActionRunner& instance();
    /// For the frame loop.
    void step(float seconds);

private:
    friend class Node;
    struct Entry {
        Ref<Action> action;  // null once ended
        Node* node;
        std::uint32_t startedIn;
        bool fresh;
    };
    Action* add(Node* node, const Ref<Action>& action);
    Action* find(const Node* node, int tag) const;
    void stop(Node* node, const Action* action);
    void stopAll(Node* node);
    void end(Entry& entry);
    void sweep();

    std::vector<Entry> entries_;
    const Action* stepping_ = nullptr;
    bool busy_ = false;
    bool holes_ = false;
};

}  // namespace engine
