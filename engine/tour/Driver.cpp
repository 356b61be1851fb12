/*
 * Plays a finger and a keyboard against the running scene and waits for what should show, driving
 * the game itself through the frame function it was given. A target is a name path, a quoted text
 * or a window point; names and texts are looked up anew among the visible nodes at each try,
 * because frames in between may change the tree. The waiting methods go through waitUntil(), and a
 * failure returns false with its reason in `error_`. press() leaves the finger down; drag()
 * presses, moves and lifts it. Log lines are gathered by a listener from construction to
 * destruction.
 */
#include "engine/tour/Driver.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <mutex>
#include <set>
#include <thread>

#include "engine/base/Log.h"
#include "engine/core/Director.h"
#include "engine/input/Input.h"
#include "engine/ui/RichText.h"
#include "engine/ui/Scroll.h"
#include "engine/ui/Text.h"
#include "engine/ui/Widget.h"

namespace engine {
namespace {

constexpr int kFinger = 90;  // a touch id that no real finger has
// Guards `lines_` and `searched_`; lines can come from other threads, such as one that decodes
// pictures.
std::mutex linesMutex;

/// What is shown below a node, in drawing order. `self` stands where the node itself is drawn.
void collect(Node* node, std::vector<Node*>& shown) {
    // An invisible node hides everything below it as well.
    if (!node->isVisible()) return;
    bool drawn = false;
    for (Node* child : node->children()) {
        // Relies on the children being sorted by z. With children at -1, 0 and 2 the order is: the
        // first child, the node, then the other two.
        if (!drawn && child->z() >= 0) {
            shown.push_back(node);
            drawn = true;
        }
        collect(child, shown);
    }
    if (!drawn) shown.push_back(node);
}

std::vector<Node*> shownNodes() {
    std::vector<Node*> shown;
    if (Scene* scene = Director::instance().scene()) collect(scene, shown);
    return shown;
}

bool isBelow(const Node* node, const Node* ancestor) {
    // Starts at the parent, so a node isn't below itself.
    for (node = node->parent(); node; node = node->parent()) {
        if (node == ancestor) return true;
    }
    return false;
}

/// A point of the node that a finger can reach; false when it is off the screen or clipped away.
bool reachablePoint(const Node* node, Vec2& point) {
    const Size size = node->size();
    const Rect box = node->worldTransform().bounds({0, 0, size.width, size.height});
    // The point is the middle of the part on the screen, not of the node: a box from x = -40 to 60
    // is touched at x = 30.
    const float left = std::max(0.0f, box.minX()), right = std::min(winSize().width, box.maxX());
    const float bottom = std::max(0.0f, box.minY()), top = std::min(winSize().height, box.maxY());
    if (left > right || bottom > top) return false;
    point = {(left + right) / 2, (bottom + top) / 2};
    const auto* widget = dynamic_cast<const Widget*>(node);
    // A widget has the last word on whether the point hits it; for other nodes the box is enough.
    return !widget || widget->hits(point);
}

/// Things that are there to be pressed; anything else lets the touch through to what lies below it.
bool isControl(const Node* node) {
    const auto* widget = dynamic_cast<const Widget*>(node);
    // Buttons, check boxes and text fields count even while their touch is switched off.
    return widget && (widget->isTouchEnabled() || dynamic_cast<const Button*>(node) ||
                      dynamic_cast<const CheckBox*>(node) || dynamic_cast<const TextField*>(node));
}

/// Whether the target is a point of the window rather than something that lies there.
bool isPlace(const std::string& target, Vec2& at) { return std::sscanf(target.c_str(), "%f,%f", &at.x, &at.y) == 2; }

bool isQuoted(const std::string& target) { return target.size() >= 2 && target.front() == '"'; }

/// Matches in drawing order, for one name or way of names.
std::vector<Node*> byName(const std::vector<Node*>& shown, std::string_view way) {
    // For "menu/item#2" the first round keeps the nodes named "menu", the second those named
    // "item" at any depth below one of them, and of these the second in drawing order.
    std::vector<Node*> found{nullptr};  // null: anywhere
    while (!way.empty()) {
        std::string_view part = way.substr(0, way.find('/'));
        // Removes the part and its slash; the last part has no slash, hence the minimum.
        way.remove_prefix(std::min(way.size(), part.size() + 1));
        std::size_t pick = 0;
        if (const std::size_t mark = part.rfind('#'); mark != std::string_view::npos) {
            pick = std::strtoul(std::string(part.substr(mark + 1)).c_str(), nullptr, 10);
            part = part.substr(0, mark);
        }
        std::vector<Node*> next;
        for (Node* node : shown) {
            if (node->name() != part) continue;
            const bool inside = std::any_of(found.begin(), found.end(),
                                            [&](const Node* outer) { return !outer || isBelow(node, outer); });
            if (inside) next.push_back(node);
        }
        // Counted from 1. Without a number, or with 0, all matches stay; a number beyond the last
        // leaves none, and so does the whole path.
        if (pick > 0) next = pick <= next.size() ? std::vector<Node*>{next[pick - 1]} : std::vector<Node*>{};
        found = std::move(next);
    }
    return found;
}

std::vector<Node*> byText(const std::vector<Node*>& shown, const std::string& text) {
    std::vector<Node*> whole, part;
    for (Node* node : shown) {
        const std::string own = Driver::textOf(node);
        if (own == text) {
            whole.push_back(node);
        } else if (!text.empty() && own.find(text) != std::string::npos) {
            part.push_back(node);
        }
    }
    // Whole matches win: "Play" doesn't find "Play again" while a plain "Play" is shown.
    return whole.empty() ? part : whole;
}

/// Matches, those of the topmost window first.
std::vector<Node*> matches(const std::vector<Node*>& shown, const std::string& target) {
    std::vector<Node*> found =
        isQuoted(target) ? byText(shown, target.substr(1, target.size() - 2)) : byName(shown, target);
    const Node* scene = Director::instance().scene();
    // The window of a node is its ancestor directly below the scene, ranked by its place in the
    // drawing order. What is drawn later lies on top, hence the descending sort; being stable, it
    // keeps the drawing order within a window.
    const auto window = [&](const Node* node) {
        while (node != scene && node->parent() != scene) node = node->parent();
        return std::find(shown.begin(), shown.end(), node) - shown.begin();
    };
    std::stable_sort(found.begin(), found.end(), [&](Node* a, Node* b) { return window(a) > window(b); });
    return found;
}

std::string nameOf(const Node* node) {
    // The nearest named ancestor stands in for a node without a name.
    for (; node; node = node->parent()) {
        if (!node->name().empty()) return "\"" + node->name() + "\"";
    }
    return "a nameless node";
}

/// Whether it lies in a list that still moves: a touch would only stop that.
bool isGliding(const Node* node) {
    for (; node; node = node->parent()) {
        if (auto* view = dynamic_cast<const ScrollView*>(node); view && view->isScrolling()) return true;
    }
    return false;
}

}  // namespace

Driver::Driver(std::function<void()> frame) : frame_(std::move(frame)) {
    setLogListener([this](const std::string& line) {
        std::lock_guard lock(linesMutex);
        lines_.push_back(line);
    });
}

// The listener holds `this`, so it has to go before the members do.
Driver::~Driver() { setLogListener({}); }

std::string Driver::textOf(const Node* node) {
    // A fully transparent text reads as empty, so it can't be found by its words. Only its own
    // opacity counts here, not that of its parents.
    if (auto* text = dynamic_cast<const Text*>(node)) return text->opacity() > 0 ? text->text() : std::string();
    if (auto* field = dynamic_cast<const TextField*>(node)) return field->text();
    std::string joined;
    if (auto* rich = dynamic_cast<const RichText*>(node)) {
        for (const auto& line : rich->lines()) {
            // Pieces and lines are joined without a separator; a line break leaves no trace in the
            // result.
            for (const Node* piece : line) joined += textOf(piece);
        }
    }
    return joined;
}

Node* Driver::find(const std::string& target) const {
    Vec2 point;
    // The first reachable match is taken, those in the topmost window coming first. Whether
    // something covers it isn't checked here; press() finds that out.
    for (Node* node : matches(shownNodes(), target)) {
        if (reachablePoint(node, point)) return node;
    }
    return nullptr;
}

bool Driver::fail(std::string error) {
    error_ = std::move(error);
    return false;
}

// The condition is tested before the first frame, so one that holds already costs no frame. It is
// tested again after each frame and may have effects of its own, as the one in press() has.
bool Driver::waitUntil(const std::function<bool()>& condition, const std::string& complaint) {
    using Clock = std::chrono::steady_clock;
    const auto start = Clock::now();
    // A fast run may count game seconds quicker than a server can answer: both clocks must have run out.
    for (int frame = 0; !condition(); ++frame) {
        // Game time is counted at 60 frames a second: a timeout of 10 ends after more than 600
        // frames and more than 10 real seconds.
        if (frame > timeout * 60 && Clock::now() - start > std::chrono::duration<double>(timeout)) {
            char limit[32];
            std::snprintf(limit, sizeof(limit), " within %g s", timeout);
            return fail(complaint + limit);
        }
        frame_();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}

bool Driver::waitFor(const std::string& target) {
    return waitUntil([&] { return find(target) != nullptr; }, target + " didn't show");
}

bool Driver::waitGone(const std::string& target) {
    // Hidden, off the screen or clipped away counts as gone, not just removed.
    return waitUntil([&] { return !find(target); }, target + " didn't go");
}

bool Driver::waitText(const std::string& target, const std::string& text) {
    const auto holds = [&] {
        // Looked up each time, as the node may be replaced between two frames.
        const Node* node = find(target);
        return node && textOf(node).find(text) != std::string::npos;
    };
    if (waitUntil(holds, target + " didn't read \"" + text + "\"")) return true;
    const Node* node = find(target);
    // Adds what is read now to the message, as in: score didn't read "10" within 10 s, but "9".
    return fail(error_ + (node ? ", but \"" + textOf(node) + "\"" : ": it isn't there"));
}

bool Driver::press(const std::string& target, Vec2& at) {
    Input& input = Input::instance();
    // A point is pressed at once, without waiting for a transition and without asking who takes
    // the touch.
    if (isPlace(target, at)) {
        input.touchDown(kFinger, at);
        frame_();
        return true;
    }
    // Rewritten by each failed try, so the final message gives the last reason.
    std::string complaint = target + " isn't there";
    // Both count over all tries of this press, not for a single candidate.
    int unclaimed = 0, slipped = 0;
    const bool pressed = waitUntil(
        [&] {
            if (Director::instance().inTransition()) return false;
            const std::vector<Node*> shown = shownNodes();
            const std::vector<Node*> found = matches(shown, target);
            if (found.empty()) complaint = target + " isn't there";
            // The frames run in this loop may destroy nodes, so the candidates are held weakly.
            for (const WeakRef<Node>& wanted : std::vector<WeakRef<Node>>(found.begin(), found.end())) {
                if (!wanted || !reachablePoint(wanted.get(), at)) {
                    complaint = target + " is off the screen";
                    continue;
                }
                if (isGliding(wanted.get())) {
                    complaint = target + " doesn't stand still";
                    continue;
                }
                input.touchDown(kFinger, at);
                bool moved = false;
                for (int i = 0; i < 2; ++i) {  // after each frame: what swings back passes one place twice
                    frame_();
                    Vec2 now;
                    moved = moved || (wanted && reachablePoint(wanted.get(), now) && now.distance(at) > 2);
                }
                // Null when the touch or the frames after it removed the target.
                const Node* node = wanted.get();
                const std::vector<Node*> claimers = input.claimers(kFinger);
                // A button of a window that still springs open would be elsewhere at the release. One that never
                // rests is taken as it is.
                const auto carriesIt = [&](const Node* claimer) {
                    return isControl(claimer) && isBelow(node, claimer);
                };
                // Up to 19 presses on a moving target are taken back; the twentieth stands.
                // Returning false lets waitUntil() run a frame before the next try.
                if (moved && node && (isControl(node) || std::ranges::any_of(claimers, carriesIt)) && ++slipped < 20) {
                    complaint = target + " doesn't stand still";
                    input.touchCancel(kFinger);
                    return false;
                }
                const auto order = [&](const Node* n) { return std::find(shown.begin(), shown.end(), n); };
                for (const Node* claimer : claimers) {
                    // Once something has claimed the finger, the press counts if the target has
                    // vanished since, or if the claimer is the target or lies inside it.
                    if (!node || claimer == node || isBelow(claimer, node)) return true;
                    // For a label or picture, a claimer drawn before it counts too: pressing the
                    // text of a button presses the button behind it. One drawn later covers the
                    // target.
                    if (!isControl(node) && order(claimer) < order(node)) return true;
                }
                // Listeners that take all fingers at once claim nothing: a picture on a map, for instance.
                if (node && claimers.empty() && !isControl(node) && ++unclaimed > 20) return true;
                complaint = claimers.empty() ? target + " takes no touch"
                                             : target + " is covered by " + nameOf(claimers.front());
                // The finger is taken back and a frame run, so that the next candidate starts with
                // a fresh touch.
                input.touchCancel(kFinger);
                frame_();
            }
            return false;
        },
        "");
    // The empty complaint above leaves just " within 10 s" in `error_`, which is put behind the
    // reason found here.
    return pressed || fail(complaint + error_);
}

bool Driver::drag(const std::string& target, Vec2 way, double seconds) {
    // One step a frame: half a second makes 30 steps, and a duration of 0 still makes one.
    const int steps = std::max(1, static_cast<int>(seconds * 60));
    Vec2 at;
    do {
        if (!press(target, at)) return false;
        for (int i = 1; i <= steps; ++i) {
            // Without a way no move is sent, so the finger rests on its spot as in a tap or a long
            // press.
            if (way != Vec2{}) Input::instance().touchMove(kFinger, at + way * (static_cast<float>(i) / steps));
            frame_();
        }
        // What covers the screen takes the finger; the target is still to be pressed then.
    } while (!Input::instance().isDown(kFinger) && !isPlace(target, at));
    Input::instance().touchUp(kFinger, at + way);
    frames(2);
    return true;
}

bool Driver::type(const std::string& text) {
    if (!waitUntil([] { return Input::instance().keyboardTarget() != nullptr; }, "no field has the keyboard")) {
        return false;
    }
    // The text arrives in one piece, not key by key.
    Input::instance().typed(text);
    frames(2);
    return true;
}

void Driver::key(Key key) {
    // Only the release is sent, without a press before it.
    Input::instance().keyReleased(key);
    frames(2);
}

void Driver::frames(int count) {
    for (int i = 0; i < count; ++i) frame_();
}

bool Driver::waitLog(const std::string& part) {
    const auto logged = [&] {
        std::lock_guard lock(linesMutex);
        // `searched_` stays between calls, so each line is looked at once: waiting twice for the
        // same words needs two such lines, and waits must follow the order of the log. Lines
        // logged before the call count if they haven't been searched yet. The lock is held for the
        // search alone, as the frames in between may log and the listener takes it too.
        while (searched_ < lines_.size()) {
            if (lines_[searched_++].find(part) != std::string::npos) return true;
        }
        return false;
    };
    return waitUntil(logged, "\"" + part + "\" wasn't logged");
}

std::vector<std::string> Driver::logLines() const {
    std::lock_guard lock(linesMutex);
    // A copy, because the listener may add lines while the caller reads.
    return lines_;
}

std::string Driver::describe() const {
    std::string texts, widgets;
    std::set<std::string> told;
    Vec2 point;
    for (const Node* node : shownNodes()) {
        if (!reachablePoint(node, point)) continue;
        const std::string text = textOf(node);
        // Repeated texts are told once. The quote in front keeps texts apart from widget names in
        // the shared set, so a text "ok" doesn't suppress a widget named ok.
        if (!text.empty() && told.insert('"' + text).second) texts += " \"" + text + "\"";
        if (isControl(node) && !node->name().empty() && told.insert(node->name()).second) widgets += " " + node->name();
    }
    return "texts on the screen:" + texts + "\nwidgets to touch:" + widgets;
}

}  // namespace engine
