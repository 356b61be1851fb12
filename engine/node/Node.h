#pragma once

#include <any>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/action/Action.h"
#include "engine/base/Affine.h"
#include "engine/base/Callback.h"
#include "engine/base/Log.h"
#include "engine/core/Scheduler.h"
#include "engine/input/Touch.h"

namespace engine {

class Node;
class Renderer;
template <class T>
class Found;

constexpr int kNoTag = -1;

/// The children of a node at one moment. Iterating stands every change made meanwhile.
class Children {
public:
    struct List : Object {
        std::vector<Ref<Node>> nodes;
    };
    explicit Children(Ref<List> list) : list_(std::move(list)) {}
    const Ref<Node>* begin() const { return list_ ? list_->nodes.data() : nullptr; }
    const Ref<Node>* end() const { return list_ ? list_->nodes.data() + list_->nodes.size() : nullptr; }
    std::size_t size() const { return list_ ? list_->nodes.size() : 0; }
    bool empty() const { return size() == 0; }
    Node* operator[](std::size_t i) const { return list_->nodes[i]; }

private:
    Ref<List> list_;
};

/// Something with a place in a scene: the base of everything that is drawn.
///
/// Lengths are points, x to the right and y up; angles are degrees, clockwise. A child's place counts from its parent's
/// lower left corner. A node is "entered" while it hangs in the running scene, from its enter hooks to its exit hooks;
/// its actions and timers run only then.
class Node : public Object {
public:
    static Ref<Node> create();
    Node();
    ~Node() override;

    // --- Tree -------------------------------------------------------------------------------------------------------
    /// A node that still has a parent is moved, and reported as a programming error.
    void addChild(Node* child);
    void addChild(Node* child, int z);
    void addChild(Node* child, int z, int tag);
    /// The normal way out: exit hooks, then all actions and timers of the subtree end for good.
    void remove();
    /// Leaves the parent with everything kept; actions and timers stand still until it enters again.
    void detach();
    void removeChild(Node* child);
    void removeChild(int tag);
    void removeChild(std::string_view name);
    void removeAllChildren();
    Node* parent() const { return parent_; }
    /// In drawing order.
    Children children() const;
    /// The first direct child with that tag or name, or null.
    Node* child(int tag) const;
    Node* child(std::string_view name) const;
    /// The first descendant of that name, depth first, a node before its children; this node itself isn't tested.
    /// What isn't there, or is of another type, is safe to call all the same: see `Found`.
    template <class T = Node>
    Found<T> find(std::string_view name) const;
    /// The same, but this node is tested first.
    template <class T = Node>
    Found<T> findFrom(std::string_view name) const;
    /// Siblings draw and take touches by z, ties by order of adding; a negative z lies behind the parent's own picture.
    int z() const { return z_; }
    void setZ(int z);
    int tag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }
    const std::string& name() const { return name_; }
    void setName(std::string name) { name_ = std::move(name); }
    bool isEntered() const { return entered_; }

    // --- Place ------------------------------------------------------------------------------------------------------
    Vec2 position() const { return position_; }
    void setPosition(Vec2 position);
    void setPosition(float x, float y) { setPosition(Vec2{x, y}); }
    void setX(float x) { setPosition({x, position_.y}); }
    void setY(float y) { setPosition({position_.x, y}); }
    /// The point of the node that lies at `position`, and the pivot of scale and rotation, as fractions of the size.
    Vec2 anchor() const { return anchor_; }
    void setAnchor(Vec2 anchor);
    /// When set, `position` is the lower left corner and the anchor only the pivot (layers).
    bool ignoresAnchor() const { return ignoresAnchor_; }
    void setIgnoresAnchor(bool ignores);
    Size size() const { return size_; }
    virtual void setSize(Size size);
    /// The uniform scale, or that of x when they differ.
    float scale() const { return scale_.x; }
    float scaleX() const { return scale_.x; }
    float scaleY() const { return scale_.y; }
    void setScale(float scale) { setScale(scale, scale); }
    void setScale(float x, float y);
    float rotation() const { return rotation_.x; }
    float rotationX() const { return rotation_.x; }
    float rotationY() const { return rotation_.y; }
    void setRotation(float degrees) { setRotation(degrees, degrees); }
    void setRotation(float x, float y);

    /// From this node's space (its lower left corner is the origin) to the window, and back.
    Vec2 toWorld(Vec2 local) const { return worldTransform()(local); }
    Vec2 toLocal(Vec2 world) const { return worldTransform().inverse()(world); }
    /// Where the anchor lies in the window.
    Vec2 worldPosition() const;
    /// The upright rectangle it covers in its parent.
    Rect boundingBox() const;
    const Affine& transform() const;
    Affine worldTransform() const;

    // --- Look -------------------------------------------------------------------------------------------------------
    bool isVisible() const { return visible_; }
    virtual void setVisible(bool visible) { visible_ = visible; }
    /// Visible, and all its ancestors too.
    bool isShown() const;
    std::uint8_t opacity() const { return color_.a; }
    virtual void setOpacity(int opacity);
    Color color() const { return {color_.r, color_.g, color_.b, 255}; }
    virtual void setColor(Color color);
    /// Whether opacity and colour are passed on to the children; off by default.
    void setPassesOpacity(bool passes) { passesOpacity_ = passes; }
    void setPassesColor(bool passes) { passesColor_ = passes; }
    bool passesOpacity() const { return passesOpacity_; }
    bool passesColor() const { return passesColor_; }
    /// Draws the node's own picture in grey, without its colour and opacity; children are untouched.
    virtual void setGray(bool gray) { gray_ = gray; }
    bool isGray() const { return gray_; }

    // --- Actions ----------------------------------------------------------------------------------------------------
    /// Runs that very object, or a copy with the same tag when it is running already. Null does nothing.
    Action* run(const Ref<Action>& action);
    Action* run(const Ref<Action>& action, int tag);
    Action* action(int tag) const;
    void stopAction(Action* action);
    void stopAction(int tag);
    void stopAllActions();
    int runningActions() const;

    // --- Timers -----------------------------------------------------------------------------------------------------
    /// See `Scheduler` for the rules. These rest while the node is off the screen and end when it is removed.
    void every(Scheduler::Tick tick, float interval = 0);
    void once(Scheduler::Tick tick, float delay = 0);
    template <class T, class Member>
    void every(T* target, Member member, float interval = 0) {
        every(Scheduler::Tick(target, member), interval);
    }
    template <class T, class Member>
    void once(T* target, Member member, float delay = 0) {
        once(Scheduler::Tick(target, member), delay);
    }
    void stopTimer(const Scheduler::Tick& tick);
    template <class T, class Member>
    void stopTimer(T* target, Member member) {
        stopTimer(Scheduler::Tick(target, member));
    }
    void stopAllTimers();
    bool isScheduled(const Scheduler::Tick& tick) const;
    /// Its own actions and timers stand still; its children's go on.
    void pause() { paused_ = true; }
    void resume() { paused_ = false; }

    // --- Input ------------------------------------------------------------------------------------------------------
    /// A listener rests while its node is in no entered scene.
    void listen(Ref<TouchListener> listener);
    void listen(Ref<TouchesListener> listener);
    void listen(Ref<KeyListener> listener);
    void drop(const Object* listener);
    /// Drops every listener of this node, a widget's own touch input included, not its children's.
    void dropListeners();

    // --- What users hang on it --------------------------------------------------------------------------------------
    Object* userObject() const;
    void setUserObject(Ref<Object> object);
    template <class T>
    T* userObject() const {
        return dynamic_cast<T*>(userObject());
    }
    const std::any& userValue() const;
    void setUserValue(std::any value);
    /// The user value of that type, or `otherwise`.
    template <class T>
    T userValue(T otherwise) const {
        auto* value = std::any_cast<T>(&userValue());
        return value ? *value : otherwise;
    }

    /// Draws the node and its children; the renderer calls it on the scene.
    void visit(Renderer& renderer, const Affine& parent, Color passed);

protected:
    /// Called when the node enters a running scene. The base enters the children: call it, before or after own code.
    virtual void onEnter();
    /// Called after the transition that brought the scene, or right after `onEnter` when there is none.
    virtual void onEntered() {}
    /// Called when the node leaves; it still has its parent and children.
    virtual void onExit() {}
    /// Called once a frame while the node and all its ancestors are visible, around the drawing of it and its children.
    virtual void beforeDraw() {}
    virtual void afterDraw() {}
    /// Draws the node's own picture. `color` is what the node shows after its ancestors had their say.
    virtual void draw(Renderer& renderer, const Affine& world, Color color);
    /// Called around the drawing of the children; clips them.
    virtual void beginChildren(Renderer&, const Affine& /*world*/) {}
    virtual void endChildren(Renderer&) {}
    /// Whether a point of the window can reach this node's children; clipping nodes say no outside their rectangle.
    virtual bool letsTouchThrough(Vec2 /*world*/) const { return true; }

    /// The node's own touch input, besides the listeners: widgets have one.
    virtual TouchListener* ownTouch() const { return nullptr; }
    virtual void dropOwnTouch() {}

private:
    friend class Director;
    friend class Input;
    friend class Scheduler;
    friend class Widget;
    friend class ActionRunner;
    struct Extras;  // what few nodes have
    Extras& extras();
    struct Caught {
        Node* node;
        Ref<TouchListener> listener;
        bool swallows;
    };
    /// Everything under a point that may claim a touch, topmost first.
    void collectTouch(Vec2 world, std::vector<Caught>& found) const;
    template <class L>
    void collect(std::vector<std::pair<WeakRef<Node>, Ref<L>>>& found) const;
    bool hasListener(const Object* listener) const;
    void enterTree();
    void enteredTree();
    void exitTree();
    void endTree();  // actions and timers of the subtree, for good
    void take(Node* child, bool forGood);
    Children::List& ownChildren();  // before a change
    void sortChildren() const;
    bool runsNow(std::uint32_t startedIn) const;
    Node* search(std::string_view name) const;

    Node* parent_ = nullptr;
    mutable Ref<Children::List> children_;
    std::unique_ptr<Extras> extras_;
    std::string name_;
    Vec2 position_;
    Vec2 anchor_;
    Size size_;
    Vec2 scale_{1, 1};
    Vec2 rotation_;
    mutable Affine transform_;
    Color color_;
    int z_ = 0;
    int tag_ = kNoTag;
    std::uint32_t arrival_ = 0;
    std::uint32_t enteredIn_ = 0;  // frame number
    std::uint16_t actionCount_ = 0;
    std::uint16_t timerCount_ = 0;
    bool visible_ : 1 = true;
    bool ignoresAnchor_ : 1 = false;
    bool entered_ : 1 = false;
    bool entering_ : 1 = false;
    bool announced_ : 1 = false;
    bool exiting_ : 1 = false;
    bool paused_ : 1 = false;
    bool passesOpacity_ : 1 = false;
    bool passesColor_ : 1 = false;
    bool gray_ : 1 = false;
    mutable bool moved_ : 1 = true;
    mutable bool unsorted_ : 1 = false;
};

/// What a look-up found: a pointer that may be null or become null, and still be used. Calls on nothing do nothing;
/// when the look-up itself had failed, they are reported as a programming error, with the name asked for.
///
///     find<Text>("title")->setText(name);           // the layout must have a "title"
///     if (auto icon = find<ImageView>("icon")) ...  // it may lack an "icon"
template <class T>
class Found {
public:
    Found() = default;
    Found(std::nullptr_t) {}
    Found(T* node) : node_(node) {}
    Found(const Ref<T>& node) : node_(node.get()) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Found(const Found<U>& other) : node_(other.get()), missed_(other.missed_) {}
    /// The outcome of a search for that name.
    Found(Node* node, std::string_view name) : node_(dynamic_cast<T*>(node)) {
        if (!get()) missed_ = name;
    }
    T* get() const { return node_.get(); }
    operator T*() const { return get(); }
    explicit operator bool() const { return get() != nullptr; }
    T& operator*() const { return *operator->(); }
    T* operator->() const {
        if (T* node = get()) return node;
        if (!missed_.empty()) expect(false, "find", ("there is a \"" + missed_ + "\" of that type").c_str());
        // A fresh one each time, so that nothing written to it is ever read back.
        static thread_local Ref<T> nobody;
        nobody = make<T>();
        return nobody;
    }

private:
    template <class>
    friend class Found;
    WeakRef<T> node_;
    std::string missed_;
};

template <class T>
Found<T> Node::find(std::string_view name) const {
    return {search(name), name};
}
template <class T>
Found<T> Node::findFrom(std::string_view name) const {
    return {name_ == name ? const_cast<Node*>(this) : search(name), name};
}

}  // namespace engine
