/*
 * Queues touches, keys, text and wheel turns, which deliver() later hands to the running scene in
 * order of arrival. The Down of a touch goes through claim(), which notes the takers in claims_;
 * its later phases go to those takers, and what nobody swallowed also reaches the all-at-once
 * listeners through dispatchTouches(). fingers_ holds the fingers that are down, and a move or
 * lift without an entry there is dropped. cancelTouches() empties this state through letGo(), at
 * once or, during deliver(), after the current event.
 */
#include "engine/input/Input.h"

#include <algorithm>

#include "engine/core/Director.h"
#include "engine/node/Node.h"

namespace engine {

Input& Input::instance() {
    static Input input;
    return input;
}

void Input::touchDown(int id, Vec2 location) {
    const auto [width, height] = winSize();
    // Such a press is never queued, so the moves and the lift that follow find no finger and go
    // nowhere.
    if (!Rect{0, 0, width, height}.contains(location)) return;
    events_.push_back({.phase = Phase::Down, .touch = {id, location, location, location}});
}

void Input::touchMove(int id, Vec2 location) {
    // Start and previous are only filled in here; dispatchTouch() replaces them with what it
    // stored for the finger.
    events_.push_back({.phase = Phase::Move, .touch = {id, location, location, location}});
}

void Input::touchUp(int id, Vec2 location) {
    events_.push_back({.phase = Phase::Up, .touch = {id, location, location, location}});
}

void Input::touchCancel(int id) { events_.push_back({.phase = Phase::Cancel, .touch = {.id = id}}); }

void Input::cancelTouches() {
    // Touches not delivered yet are dropped; keys, text and wheel turns stay queued.
    std::erase_if(events_, [](const Event& event) { return event.kind == Event::TouchEvent; });
    cancelled_ = true;
    // Inside deliver() a handler may be running in the middle of dispatchTouch() or claim(), so
    // deliver() lets go itself afterwards.
    if (!delivering_) letGo();
}

// Each cancel erases its finger from fingers_, which ends the loop. Fingers that nobody swallowed
// are gathered, so the all-at-once listeners hear of them in one call.
void Input::letGo() {
    const DispatchScope keep;
    Touches open;
    while (!fingers_.empty()) dispatchTouch(Phase::Cancel, fingers_.front().touch, open);
    if (!open.empty()) dispatchTouches(Phase::Cancel, open);
    cancelled_ = false;
}

void Input::wheel(Vec2 location, float notches) {
    events_.push_back({.touch = {.location = location}, .notches = notches, .kind = Event::WheelEvent});
}

void Input::keyReleased(Key key) { events_.push_back({.key = key, .kind = Event::KeyEvent}); }

void Input::typed(std::string text) { events_.push_back({.text = std::move(text), .kind = Event::TextEvent}); }

bool Input::isDown(int id) const {
    return std::any_of(fingers_.begin(), fingers_.end(), [id](const Finger& finger) { return finger.touch.id == id; });
}

std::vector<Node*> Input::claimers(int touchId) const {
    std::vector<Node*> nodes;
    // Claims are added in the order in which listeners were asked, which gives the order of the
    // result.
    for (const Claim& claim : claims_) {
        if (claim.touchId == touchId && claim.node) nodes.push_back(claim.node.get());
    }
    return nodes;
}

// No `cancelled` is called. A finger the node had swallowed keeps that mark in fingers_, so the
// rest of it doesn't pass to the all-at-once listeners.
void Input::forget(const Node* node) {
    std::erase_if(claims_, [&](const Claim& claim) { return claim.node.refersTo(node); });
}

void Input::setKeyboardTarget(Object* target, std::function<void(const std::string&)> typed,
                              std::function<void(Key)> key) {
    // Held weakly: once the target is gone, the two functions stay stored but aren't called.
    keyboardTarget_ = target;
    keyboardTyped_ = std::move(typed);
    keyboardKey_ = std::move(key);
}

void Input::setWheelTarget(Node* target, std::function<void(Vec2, float)> turned) {
    wheelTarget_ = target;
    wheelTurned_ = std::move(turned);
}

void Input::deliver() {
    if (events_.empty()) return;
    // Handlers may queue events or cancel touches, both of which change events_. Taking the list
    // out keeps the iterators valid, and what is queued meanwhile waits for the next call.
    const std::vector<Event> events = std::exchange(events_, {});
    delivering_ = true;
    bool outdated = false;  // the touches left were made on what is covered now
    for (auto event = events.begin(); event != events.end(); ++event) {
        DispatchScope keep;
        if (event->kind == Event::TextEvent) {
            // A copy, since the handler may set another keyboard target and so replace the
            // function that is running.
            const auto typed = keyboardTyped_;
            if (keyboardTarget_ && typed) typed(event->text);
        } else if (event->kind == Event::KeyEvent) {
            dispatchKey(event->key);
        } else if (event->kind == Event::WheelEvent) {
            dispatchWheel(event->touch.location, event->notches);
        } else if (!outdated) {
            // Fingers that do the same in one frame reach the all-at-once listeners together.
            Touches open;
            auto last = event;
            // Takes the run of touch events with the same phase and different fingers. Moves of
            // the fingers 1, 2, 1 make two groups, {1, 2} and {1}, so no group holds a finger
            // twice.
            for (auto next = event; next != events.end() && !cancelled_; ++next) {
                const bool seen =
                    std::any_of(event, next, [&](const Event& e) { return e.touch.id == next->touch.id; });
                if (next->kind != Event::TouchEvent || next->phase != event->phase || seen) break;
                last = next;
                dispatchTouch(next->phase, next->touch, open);
            }
            if (!open.empty()) dispatchTouches(event->phase, open);
            event = last;
        }
        if (!cancelled_) continue;
        // Touches left in this round are skipped, but keys, text and wheel turns still go out.
        outdated = true;
        letGo();
    }
    delivering_ = false;
}

void Input::dispatchTouch(Phase phase, Touch touch, Touches& open) {
    auto finger =
        std::find_if(fingers_.begin(), fingers_.end(), [&](const Finger& f) { return f.touch.id == touch.id; });
    if (phase == Phase::Down) {
        if (finger != fingers_.end()) return;  // that finger is down already
    } else {
        if (finger == fingers_.end()) return;
        // The stored finger links the events: down at x = 10, then moves to 14 and 20, give the
        // second move start 10, previous 14 and location 20.
        touch.start = finger->touch.start;
        touch.previous = finger->touch.location;
        // A cancel comes with an id only, so it happens where the finger was last seen.
        if (phase == Phase::Cancel) touch.location = touch.previous;
        finger->touch = touch;
    }
    Scene* scene = Director::instance().scene();
    const bool deaf = !scene || Director::instance().inTransition();

    bool swallowed = false;
    if (phase == Phase::Down) {
        // A finger put down while the scene is deaf counts as swallowed until it lifts, so the
        // next scene doesn't get moves of a touch whose beginning it never heard.
        swallowed = deaf || claim(*scene, touch);
        // Added even when a handler has just cancelled the touches: letGo() needs the entry to
        // tell the claimers.
        fingers_.push_back({touch, swallowed});
    } else {
        swallowed = finger->swallowed;
        const bool over = phase != Phase::Move;
        // Erased before the handlers run, so isDown() is already false for them; `finger` is
        // invalid from here on.
        if (over) fingers_.erase(finger);
        // Handlers may change claims_, for instance through forget(), so the loop below works on a
        // copy.
        std::vector<Claim> mine;
        for (const Claim& c : claims_) {
            if (c.touchId == touch.id) mine.push_back(c);
        }
        if (over) std::erase_if(claims_, [&](const Claim& c) { return c.touchId == touch.id; });
        for (const Claim& c : mine) {
            Node* node = c.node.get();
            if (deaf || !node || !node->entered_) continue;
            // A lift turns into a cancel when an earlier handler has called cancelTouches()
            // meanwhile.
            const auto& handler = phase == Phase::Move                ? c.listener->moved
                                  : phase == Phase::Up && !cancelled_ ? c.listener->ended
                                                                      : c.listener->cancelled;
            if (handler) handler(touch);
        }
    }
    if (!swallowed && !deaf) open.push_back(touch);
}

bool Input::claim(Scene& scene, const Touch& touch) {
    // Remembers who was typing before the handlers run, as they may move the keyboard elsewhere.
    const WeakRef<Object> typing = keyboardTarget_;
    bool onField = false;
    bool swallowed = false;
    std::vector<Node::Caught> candidates;
    scene.collectTouch(touch.location, candidates);
    std::vector<Ref<Node>> alive;  // none of them goes while the others are asked
    for (const auto& candidate : candidates) alive.emplace_back(candidate.node);
    for (const auto& candidate : candidates) {
        Node* node = candidate.node;
        // A handler asked earlier may have taken this node away, hidden it or removed its
        // listener.
        if (!node->entered_ || !node->isShown() || !node->hasListener(candidate.listener)) continue;
        const auto began = candidate.listener->began;
        // The claim stands before the call: a handler may take its own node off the screen.
        claims_.push_back({touch.id, node, candidate.listener});
        if (!began || !began(touch)) {
            std::erase_if(claims_, [&](const Claim& c) {
                return c.touchId == touch.id && c.listener.get() == candidate.listener.get();
            });
            continue;
        }
        onField = onField || typing.refersTo(node);
        // After a cancel nobody further is asked, and the touch is kept from the all-at-once
        // listeners.
        if (candidate.swallows || cancelled_) {
            swallowed = true;
            break;
        }
    }
    // A tap elsewhere ends typing.
    if (typing && !onField && keyboardTarget_.sameAs(typing) && keyboardKey_) {
        // Reached only if the same target still has the keyboard; a field that got it from a
        // handler just now isn't sent Enter.
        const auto key = keyboardKey_;
        key(Key::Enter);
    }
    return swallowed;
}

void Input::dispatchTouches(Phase phase, const Touches& touches) {
    Scene* scene = Director::instance().scene();
    if (!scene) return;
    // Listeners are held strongly and nodes weakly: a handler may remove a later node, which the
    // check in the loop then passes over.
    std::vector<std::pair<WeakRef<Node>, Ref<TouchesListener>>> listeners;
    scene->collect(listeners);
    for (const auto& [weak, listener] : listeners) {
        Node* node = weak.get();
        if (!node || !node->entered_ || !node->hasListener(listener)) continue;
        const auto& handler = phase == Phase::Down                ? listener->began
                              : phase == Phase::Move              ? listener->moved
                              : phase == Phase::Up && !cancelled_ ? listener->ended
                                                                  : listener->cancelled;
        if (handler) handler(touches);
    }
}

void Input::dispatchKey(Key key) {
    // While a target has the keyboard, these three keys go to it alone, even during a transition.
    // Other keys go on to the scene.
    if (keyboardTarget_ && (key == Key::Enter || key == Key::Backspace || key == Key::Back)) {
        const auto handler = keyboardKey_;
        if (handler) handler(key);
        return;
    }
    Scene* scene = Director::instance().scene();
    if (!scene || Director::instance().inTransition()) return;
    std::vector<std::pair<WeakRef<Node>, Ref<KeyListener>>> listeners;
    scene->collect(listeners);
    for (const auto& [weak, listener] : listeners) {
        Node* node = weak.get();
        if (node && node->entered_ && node->hasListener(listener) && listener->released) listener->released(key);
    }
}

void Input::dispatchWheel(Vec2 location, float notches) {
    const Node* target = wheelTarget_.get();
    if (!target || !target->entered_ || !target->isShown() || Director::instance().inTransition()) return;
    std::vector<Node::Caught> listening;
    Director::instance().scene()->collectTouch(location, listening);
    const bool covered = std::any_of(listening.begin(), listening.end(), [](const Node::Caught& one) {
        // A node's own touch listener doesn't block the wheel, even if it swallows; any other
        // swallowing listener under the pointer does.
        return one.swallows && one.listener.get() != one.node->ownTouch();
    });
    const auto turned = wheelTurned_;
    if (!covered) turned(location, notches);
}

}  // namespace engine
