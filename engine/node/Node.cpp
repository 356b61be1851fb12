/*
 * Keeps a tree of nodes and takes entering, leaving, drawing and input collection through it. The
 * child list is shared with whoever is walking it and copied before a change, so hooks may add or
 * remove nodes in the middle of a walk; the walks then check `parent_` or `entered_` again,
 * because a snapshot can still name a child that has left. Entering runs in two passes,
 * `enterTree` and then `enteredTree`, and `exitTree` undoes both. Place is cached per node behind
 * `moved_`, while world values are worked out anew from the parent chain.
 */
#include "engine/node/Node.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/core/Director.h"
#include "engine/input/Input.h"
#include "engine/render/Renderer.h"

namespace engine {

// All four corners are mapped because a rotation can make any of them the outermost. A 2 by 1
// rectangle at the origin, turned 90 degrees clockwise, has corners at (0,0), (0,-2), (1,0) and
// (1,-2), which gives {0, -2, 1, 2}.
Rect Affine::bounds(const Rect& r) const {
    const Vec2 corners[] = {(*this)({r.x, r.y}), (*this)({r.maxX(), r.y}), (*this)({r.x, r.maxY()}),
                            (*this)({r.maxX(), r.maxY()})};
    Vec2 low = corners[0];
    Vec2 high = corners[0];
    for (Vec2 c : corners) {
        low = {std::min(low.x, c.x), std::min(low.y, c.y)};
        high = {std::max(high.x, c.x), std::max(high.y, c.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// Allocated by `extras()` on first use, so readers must take a null `extras_` to mean that there
// are no listeners and no user data.
struct Node::Extras {
    struct TouchEntry {
        Ref<TouchListener> listener;
        bool swallows;
    };
    std::vector<TouchEntry> touch;
    std::vector<Ref<TouchesListener>> touches;
    std::vector<Ref<KeyListener>> keys;
    Ref<Object> userObject;
    std::any userValue;
};

// Constructor and destructor are defined below `Extras` because the `unique_ptr` to it needs the
// complete type to delete it.
Node::Node() = default;

Ref<Node> Node::create() { return make<Node>(); }

Node::~Node() {
    if (children_) {
        // Children can outlive this node when others hold them. Their `parent_` is a plain pointer
        // and would dangle if it weren't cleared here.
        for (const Ref<Node>& child : children_->nodes) {
            if (child->parent_ == this) child->parent_ = nullptr;
        }
    }
    if (actionCount_) ActionRunner::instance().stopAll(this);
    if (timerCount_) Scheduler::instance().removeAll(this);
}

Node::Extras& Node::extras() {
    if (!extras_) extras_ = std::make_unique<Extras>();
    return *extras_;
}

// --- Tree -----------------------------------------------------------------------------------------------------------

Children Node::children() const {
    // Sorting is put off until somebody asks for the list, so a run of `setZ` calls costs one
    // sort.
    sortChildren();
    return Children(children_);
}

// Whoever walks the children holds their list; a change then goes to a copy.
Children::List& Node::ownChildren() {
    if (!children_) {
        children_ = make<Children::List>();
    } else if (children_->refCount() > 1) {
        // The walker keeps the old list with its references, so its iterators and the nodes in it
        // stay valid while this node goes on with the copy.
        auto copy = make<Children::List>();
        copy->nodes = children_->nodes;
        children_ = copy;
    }
    return *children_;
}

void Node::sortChildren() const {
    if (!unsorted_) return;
    unsorted_ = false;
    auto before = [](const Ref<Node>& a, const Ref<Node>& b) {
        // `std::sort` isn't stable, so ties are settled by `arrival_`. A node that goes from z 0
        // to 1 and back to 0 therefore returns to its old place among its siblings.
        return a->z_ != b->z_ ? a->z_ < b->z_ : a->arrival_ < b->arrival_;
    };
    // The flag only says that the order may be wrong. Checking first saves a copy of the list when
    // a walker holds it and the order turns out right.
    if (!children_ || std::is_sorted(children_->nodes.begin(), children_->nodes.end(), before)) return;
    auto& nodes = const_cast<Node*>(this)->ownChildren().nodes;
    std::sort(nodes.begin(), nodes.end(), before);
}

void Node::addChild(Node* child) {
    if (expect(child, "Node::addChild", "child")) addChild(child, child->z_, child->tag_);
}

void Node::addChild(Node* child, int z) {
    if (expect(child, "Node::addChild", "child")) addChild(child, z, child->tag_);
}

void Node::addChild(Node* child, int z, int tag) {
    if (!expect(child, "Node::addChild", "child")) return;
    // Walks up to the root. A node placed below itself would close a ring, and every loop that
    // follows `parent_` to null would run forever.
    for (const Node* node = this; node; node = node->parent_) {
        if (!expect(node != child, "Node::addChild", "the child isn't this node or one above it")) return;
    }
    // Detaching erases the old parent's reference, which may be the last one; this one carries the
    // child over to the new list.
    const Ref<Node> keep(child);
    if (child->parent_) {
        // A parent that nobody holds any more only waits for the end of the call under way.
        expect(child->parent_->refCount() == 0, "Node::addChild", "the child has no parent yet");
        // Detached rather than removed, so a move keeps the child's actions and timers. A failed
        // check above reports the mistake but doesn't stop the move.
        child->detach();
    }
    static std::uint32_t arrivals = 0;
    child->parent_ = this;
    child->z_ = z;
    child->tag_ = tag;
    child->arrival_ = ++arrivals;
    auto& nodes = ownChildren().nodes;
    // Comparing with the last node is enough, since the newcomer has the highest arrival number
    // and belongs at the end among equals. Adding z 0 behind z 5 sets the flag; adding z 5 behind
    // z 5 doesn't.
    if (!nodes.empty() && nodes.back()->z_ > z) unsorted_ = true;
    nodes.push_back(keep);
    // Under a node that hasn't entered, the child waits for `onEnter` to reach it. If the node has
    // entered but isn't announced yet, `enteredTree` reaches the child later.
    if (!entered_ || exiting_) return;
    child->enterTree();
    if (announced_) child->enteredTree();
}

// Exit hooks run first, while the child is still linked to its parent, and only then is it
// unlinked. `keep` holds the child alive to the end, even if a hook or the erase drops the last
// other reference.
void Node::take(Node* child, bool forGood) {
    const Ref<Node> keep(child);
    child->exitTree();
    if (forGood) child->endTree();
    if (child->parent_ != this) return;  // an exit hook was quicker
    child->parent_ = nullptr;
    auto& nodes = ownChildren().nodes;
    nodes.erase(std::find(nodes.begin(), nodes.end(), child));
}

void Node::remove() {
    if (parent_) parent_->take(this, true);
}

void Node::detach() {
    if (parent_) parent_->take(this, false);
}

void Node::removeChild(Node* child) {
    if (child && child->parent_ == this) take(child, true);
}

void Node::removeChild(int tag) { removeChild(child(tag)); }

void Node::removeChild(std::string_view name) { removeChild(child(name)); }

void Node::removeAllChildren() {
    // Walks a snapshot, so the erasing doesn't disturb it. A child that an exit hook has already
    // removed fails the parent test in `removeChild` and is skipped.
    for (Node* child : children()) removeChild(child);
}

Node* Node::child(int tag) const {
    for (Node* node : children()) {
        if (node->tag_ == tag) return node;
    }
    return nullptr;
}

Node* Node::child(std::string_view name) const {
    for (Node* node : children()) {
        if (node->name_ == name) return node;
    }
    return nullptr;
}

Node* Node::search(std::string_view name) const {
    for (Node* node : children()) {
        if (node->name_ == name) return node;
        if (Node* below = node->search(name)) return below;
    }
    return nullptr;
}

void Node::setZ(int z) {
    if (z == z_) return;
    z_ = z;
    if (parent_) parent_->unsorted_ = true;
}

// --- Entering and leaving -------------------------------------------------------------------------------------------

void Node::enterTree() {
    // A child added in an `onEnter` override before the base call has entered by the time the base
    // walks the children; this keeps it from entering twice.
    if (entered_) return;
    entered_ = true;
    entering_ = true;
    enteredIn_ = Director::instance().frame();
    onEnter();
    // Also closes the gate when an override never called the base, so that a later stray call of
    // `onEnter` can't enter the children.
    entering_ = false;
}

void Node::onEnter() {
    // Open only during `enterTree`, and closed by the first call, so calling the base twice enters
    // the children once.
    if (!entering_) return;
    entering_ = false;
    for (Node* child : children()) {
        // A child's hook may have taken this node out, and its remaining children must not enter
        // then.
        if (!entered_) return;
        if (child->parent_ == this) child->enterTree();
    }
}

void Node::enteredTree() {
    if (!entered_ || exiting_ || announced_) return;
    announced_ = true;
    // `addChild` gives a new number each time, so a changed one shows that the node left and came
    // back during the walk. That new entry has its own announcement, and `onEntered` mustn't be
    // called for the old one as well.
    const std::uint32_t arrival = arrival_;
    for (Node* child : children()) {
        if (child->parent_ == this) child->enteredTree();
    }
    // Unless a child's hook took it out, and perhaps back in.
    if (announced_ && !exiting_ && arrival == arrival_) onEntered();
}

void Node::exitTree() {
    if (!entered_ || exiting_) return;
    // Set before the hook, so that removing the node again from inside `onExit` doesn't start a
    // second exit, and children added meanwhile don't enter.
    exiting_ = true;
    onExit();
    announced_ = false;
    for (Node* child : children()) {
        if (child->parent_ == this) child->exitTree();
    }
    entered_ = false;
    exiting_ = false;
    Input::instance().forget(this);
}

void Node::endTree() {
    // Separate from `exitTree` because `detach` must leave actions and timers in place; only a
    // removal for good comes here.
    stopAllActions();
    stopAllTimers();
    for (Node* child : children()) child->endTree();
}

// --- Place ----------------------------------------------------------------------------------------------------------

void Node::setPosition(Vec2 position) {
    position_ = position;
    moved_ = true;
}

void Node::setAnchor(Vec2 anchor) {
    anchor_ = anchor;
    moved_ = true;
}

void Node::setIgnoresAnchor(bool ignores) {
    ignoresAnchor_ = ignores;
    moved_ = true;
}

void Node::setSize(Size size) {
    size_ = size;
    moved_ = true;
}

void Node::setScale(float x, float y) {
    scale_ = {x, y};
    moved_ = true;
}

void Node::setRotation(float x, float y) {
    rotation_ = {x, y};
    moved_ = true;
}

const Affine& Node::transform() const {
    if (!moved_) return transform_;
    moved_ = false;
    // These values stand for no rotation, so unrotated nodes skip the trigonometry. With equal
    // angles, the usual case of `setRotation(degrees)`, sine and cosine are computed once.
    float sinX = 0, cosX = 1, sinY = 0, cosY = 1;
    if (rotation_ != Vec2{}) {
        constexpr float kRadian = 3.14159265358979f / 180;
        sinX = std::sin(rotation_.x * kRadian);
        cosX = std::cos(rotation_.x * kRadian);
        sinY = rotation_.y == rotation_.x ? sinX : std::sin(rotation_.y * kRadian);
        cosY = rotation_.y == rotation_.x ? cosX : std::cos(rotation_.y * kRadian);
    }
    const Vec2 pivot{anchor_.x * size_.width, anchor_.y * size_.height};
    const Vec2 at = ignoresAnchor_ ? position_ + pivot : position_;
    Affine t{cosY * scale_.x, -sinY * scale_.x, sinX * scale_.y, cosX * scale_.y, 0, 0};
    // Chooses the offset so that the pivot lands on `at`. With size 100 by 50, anchor (0.5, 0.5),
    // position (200, 100) and scale 2, the pivot is (50, 25) and the offset (100, 50). Ignoring
    // the anchor moves `at` to (250, 125) and the offset to (150, 75).
    t.tx = at.x - t.a * pivot.x - t.c * pivot.y;
    t.ty = at.y - t.b * pivot.x - t.d * pivot.y;
    return transform_ = t;
}

Affine Node::worldTransform() const {
    Affine t = transform();
    // Each ancestor is multiplied on the left, so a point passes through the node's own transform
    // first and the root's last.
    for (const Node* node = parent_; node; node = node->parent_) t = node->transform() * t;
    return t;
}

Vec2 Node::worldPosition() const { return toWorld({anchor_.x * size_.width, anchor_.y * size_.height}); }

Rect Node::boundingBox() const { return transform().bounds({0, 0, size_.width, size_.height}); }

// --- Look -----------------------------------------------------------------------------------------------------------

bool Node::isShown() const {
    for (const Node* node = this; node; node = node->parent_) {
        if (!node->visible_) return false;
    }
    return true;
}

// Clamped before the cast, which would otherwise wrap 300 round to 44.
void Node::setOpacity(int opacity) { color_.a = static_cast<std::uint8_t>(std::clamp(opacity, 0, 255)); }

void Node::setColor(Color color) { color_ = {color.r, color.g, color.b, color_.a}; }

namespace {
std::uint8_t times(std::uint8_t a, std::uint8_t b) {
    // Adding 127 rounds to the nearest: 100 times 150 gives 15127 / 255 = 59, where plain division
    // would give 58.
    return b == 255 ? a : static_cast<std::uint8_t>((a * b + 127) / 255);
}
}  // namespace

void Node::visit(Renderer& renderer, const Affine& parent, Color passed) {
    if (!visible_ || !entered_) return;
    beforeDraw();
    // `beforeDraw` may hide the node or take it out. It may also move it or change its children,
    // which is why transform, colour and list are read only afterwards.
    if (!entered_ || !visible_) return;
    const Affine world = parent * transform();
    const Color shown{times(color_.r, passed.r), times(color_.g, passed.g), times(color_.b, passed.b),
                      times(color_.a, passed.a)};
    if (!children_ || children_->nodes.empty()) {
        draw(renderer, world, shown);
    } else {
        const Color below{passesColor_ ? shown.r : std::uint8_t{255}, passesColor_ ? shown.g : std::uint8_t{255},
                          passesColor_ ? shown.b : std::uint8_t{255}, passesOpacity_ ? shown.a : std::uint8_t{255}};
        const Children all = children();
        auto child = all.begin();
        // Both calls share `child`, so the second goes on where the first stopped. With z of -2,
        // -1, 0 and 3, the first draws -2 and -1, then comes the node's own picture, then 0 and 3.
        auto visitUpTo = [&](bool behind) {
            for (; child != all.end() && (!behind || (*child)->z_ < 0); ++child) {
                if ((*child)->parent_ == this) (*child)->visit(renderer, world, below);
            }
        };
        const bool anyBehind = (*child)->z_ < 0;
        if (anyBehind) {
            beginChildren(renderer, world);
            visitUpTo(true);
            endChildren(renderer);
        }
        draw(renderer, world, shown);
        beginChildren(renderer, world);
        visitUpTo(false);
        endChildren(renderer);
    }
    if (entered_) afterDraw();
}

void Node::draw(Renderer&, const Affine&, Color) {}

// --- Actions and timers ---------------------------------------------------------------------------------------------

bool Node::runsNow(std::uint32_t startedIn) const {
    const std::uint32_t now = Director::instance().frame();
    // Nothing advances in the frame in which it was started or its node entered; the first step
    // comes in a later frame.
    return entered_ && !paused_ && startedIn != now && enteredIn_ != now;
}

Action* Node::run(const Ref<Action>& action) { return ActionRunner::instance().add(this, action); }

Action* Node::run(const Ref<Action>& action, int tag) {
    if (action) action->setTag(tag);
    return run(action);
}

// The count spares nodes without actions a search in the runner. The timer methods below use
// `timerCount_` in the same way.
Action* Node::action(int tag) const { return actionCount_ ? ActionRunner::instance().find(this, tag) : nullptr; }

void Node::stopAction(Action* action) {
    if (action && actionCount_) ActionRunner::instance().stop(this, action);
}

void Node::stopAction(int tag) { stopAction(action(tag)); }

void Node::stopAllActions() {
    if (actionCount_) ActionRunner::instance().stopAll(this);
}

int Node::runningActions() const { return actionCount_; }

void Node::every(Scheduler::Tick tick, float interval) {
    Scheduler::instance().add(std::move(tick), interval, false, this);
}

void Node::once(Scheduler::Tick tick, float delay) { Scheduler::instance().add(std::move(tick), delay, true, this); }

void Node::stopTimer(const Scheduler::Tick& tick) {
    if (timerCount_) Scheduler::instance().remove(tick, this);
}

void Node::stopAllTimers() {
    if (timerCount_) Scheduler::instance().removeAll(this);
}

bool Node::isScheduled(const Scheduler::Tick& tick) const {
    return timerCount_ && Scheduler::instance().has(tick, this);
}

// --- Input ----------------------------------------------------------------------------------------------------------

void Node::listen(Ref<TouchListener> listener) {
    // Read before the move, which leaves `listener` empty. The stored copy also means that
    // changing `swallow` after this call has no effect here, whereas a node's own touch input is
    // asked at every collection.
    const bool swallows = listener->swallow;
    extras().touch.push_back({std::move(listener), swallows});
}

void Node::listen(Ref<TouchesListener> listener) { extras().touches.push_back(std::move(listener)); }

void Node::listen(Ref<KeyListener> listener) { extras().keys.push_back(std::move(listener)); }

void Node::drop(const Object* listener) {
    if (!extras_) return;
    std::erase_if(extras_->touch, [&](const auto& entry) { return entry.listener.get() == listener; });
    std::erase_if(extras_->touches, [&](const auto& entry) { return entry.get() == listener; });
    std::erase_if(extras_->keys, [&](const auto& entry) { return entry.get() == listener; });
}

void Node::dropListeners() {
    dropOwnTouch();
    if (!extras_) return;
    extras_->touch.clear();
    extras_->touches.clear();
    extras_->keys.clear();
}

bool Node::hasListener(const Object* listener) const {
    if (ownTouch() == listener) return true;
    if (!extras_) return false;
    auto is = [&](const auto& entry) { return entry.get() == listener; };
    return std::any_of(extras_->touch.begin(), extras_->touch.end(), [&](const auto& e) { return is(e.listener); }) ||
           std::any_of(extras_->touches.begin(), extras_->touches.end(), is) ||
           std::any_of(extras_->keys.begin(), extras_->keys.end(), is);
}

void Node::collectTouch(Vec2 world, std::vector<Caught>& found) const {
    if (!visible_ || !entered_) return;
    const Children all = children();
    const bool open = letsTouchThrough(world);
    // Goes through the drawing order backwards: children in front, the node itself, then children
    // behind. With z of -1, 0 and 5, the order is 5, 0, this node, -1. When `letsTouchThrough`
    // says no, the node's own entries are still collected.
    auto child = all.end();
    while (open && child != all.begin() && child[-1]->z_ >= 0) (*--child)->collectTouch(world, found);
    Node* self = const_cast<Node*>(this);
    if (TouchListener* own = ownTouch()) found.push_back({self, Ref<TouchListener>(own), own->swallow});
    if (extras_) {
        for (const auto& entry : extras_->touch) found.push_back({self, entry.listener, entry.swallows});
    }
    while (open && child != all.begin()) (*--child)->collectTouch(world, found);
}

template <class L>
void Node::collect(std::vector<std::pair<WeakRef<Node>, Ref<L>>>& found) const {
    if (!entered_) return;
    // Hidden nodes get no touches, but their key listeners still count; for keys it is enough to
    // have entered.
    if constexpr (std::is_same_v<L, TouchesListener>) {
        if (!visible_) return;
    }
    const Children all = children();
    // Last drawn comes first, and children come before their parent, here whatever their z.
    for (auto child = all.end(); child != all.begin();) (*--child)->collect(found);
    if (!extras_) return;
    Node* self = const_cast<Node*>(this);
    if constexpr (std::is_same_v<L, TouchesListener>) {
        for (const auto& listener : extras_->touches) found.emplace_back(self, listener);
    } else {
        for (const auto& listener : extras_->keys) found.emplace_back(self, listener);
    }
}
// The template's body is only in this file, so the two kinds in use are instantiated here for
// callers elsewhere to link to.
template void Node::collect(std::vector<std::pair<WeakRef<Node>, Ref<TouchesListener>>>&) const;
template void Node::collect(std::vector<std::pair<WeakRef<Node>, Ref<KeyListener>>>&) const;

// --- What users hang on it ------------------------------------------------------------------------------------------

Object* Node::userObject() const { return extras_ ? extras_->userObject.get() : nullptr; }

void Node::setUserObject(Ref<Object> object) { extras().userObject = std::move(object); }

const std::any& Node::userValue() const {
    // One shared empty value, so that a reference can be returned even without `extras_`.
    static const std::any none;
    return extras_ ? extras_->userValue : none;
}

void Node::setUserValue(std::any value) { extras().userValue = std::move(value); }

}  // namespace engine
