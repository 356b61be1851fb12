#pragma once

#include <atomic>
#include <cstddef>
#include <type_traits>
#include <utility>

namespace engine {

/// Base of everything that is shared, observed or called back.
///
/// `Ref<T>` holds an object, `T*` looks at it, `WeakRef<T>` reads null once it is gone. Objects are made by `make<T>()`
/// and never deleted by hand.
///
/// An object whose last `Ref` goes while the engine calls out (a touch, an action, a timer, a notification, a reply)
/// stays in memory until that dispatch has returned: a handler may remove its own window and go on using `this`.
/// Weak references and callbacks treat it as gone at once.
class Object {
public:
    Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    void retain() const { count_.fetch_add(1, std::memory_order_relaxed); }
    void release() const;
    /// How many references hold this object.
    int refCount() const { return count_.load(std::memory_order_relaxed); }

private:
    friend class DispatchScope;
    template <class T>
    friend class WeakRef;
    struct Beacon {
        std::atomic<int> users{1};
        std::atomic<const Object*> object;
    };
    Beacon* beacon() const;

    mutable std::atomic<int> count_{0};
    mutable std::atomic<Beacon*> beacon_{nullptr};
    mutable bool buried_ = false;
};

/// Keeps objects released on this thread in memory until the outermost scope ends. The engine opens one around
/// everything it calls; code that runs its own dispatch (a test, a worker) may open one too.
class DispatchScope {
public:
    DispatchScope();
    ~DispatchScope();
    DispatchScope(const DispatchScope&) = delete;
    DispatchScope& operator=(const DispatchScope&) = delete;
};

template <class T>
class Ref {
public:
    using element_type = T;
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : object_(object) { hold(); }
    Ref(const Ref& other) : object_(other.object_) { hold(); }
    Ref(Ref&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(const Ref<U>& other) : object_(other.get()) {
        hold();
    }
    ~Ref() { drop(); }
    Ref& operator=(Ref other) noexcept {
        std::swap(object_, other.object_);
        return *this;
    }

    T* get() const { return object_; }
    T* operator->() const { return object_; }
    T& operator*() const { return *object_; }
    operator T*() const { return object_; }
    explicit operator bool() const { return object_ != nullptr; }

private:
    void hold() const {
        if (object_) object_->retain();
    }
    void drop() const {
        if (object_) object_->release();
    }
    T* object_ = nullptr;
};

/// The way to make an object: `auto layer = make<SettingLayer>(); return layer->init() ? layer : nullptr;`
template <class T, class... Args>
Ref<T> make(Args&&... args) {
    return Ref<T>(new T(std::forward<Args>(args)...));
}

/// Looks at an object that may be gone; `get()` is null from the moment its last `Ref` went.
template <class T>
class WeakRef {
public:
    WeakRef() = default;
    WeakRef(std::nullptr_t) {}
    WeakRef(T* object) : beacon_(object ? object->beacon() : nullptr), object_(object) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    WeakRef(const Ref<U>& ref) : WeakRef(static_cast<T*>(ref.get())) {}
    WeakRef(const WeakRef& other) : beacon_(other.beacon_), object_(other.object_) {
        if (beacon_) beacon_->users.fetch_add(1, std::memory_order_relaxed);
    }
    WeakRef(WeakRef&& other) noexcept
        : beacon_(std::exchange(other.beacon_, nullptr)), object_(std::exchange(other.object_, nullptr)) {}
    ~WeakRef() {
        if (beacon_ && beacon_->users.fetch_sub(1, std::memory_order_acq_rel) == 1) delete beacon_;
    }
    WeakRef& operator=(WeakRef other) noexcept {
        std::swap(beacon_, other.beacon_);
        std::swap(object_, other.object_);
        return *this;
    }

    T* get() const {
        if (!beacon_) return nullptr;
        const Object* alive = beacon_->object.load(std::memory_order_acquire);
        return alive && alive->refCount() > 0 ? object_ : nullptr;
    }
    T* operator->() const { return get(); }
    explicit operator bool() const { return get() != nullptr; }
    /// True for the object it was made from, up to the end of that object's destructor.
    bool refersTo(const Object* object) const {
        return beacon_ && beacon_->object.load(std::memory_order_acquire) == object && object;
    }
    /// True when both were made from the same object, gone or not.
    bool sameAs(const WeakRef& other) const { return beacon_ == other.beacon_; }
    /// True when it was made from an object at all.
    bool bound() const { return beacon_ != nullptr; }

private:
    Object::Beacon* beacon_ = nullptr;
    T* object_ = nullptr;
};

}  // namespace engine
