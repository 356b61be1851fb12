#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <variant>
#include <vector>

#include "engine/base/Callback.h"

namespace engine {

/// What comes with a notification: nothing, a number, a text, an object, or a value on the poster's stack.
/// It is valid during the post only; observers copy what they need.
class Payload {
public:
    Payload() = default;
    Payload(int number) : value_(number) {}
    Payload(const char* text) : value_(std::string(text)) {}
    Payload(std::string text) : value_(std::move(text)) {}
    Payload(Object* object) : value_(object) {}
    template <class T, class = std::enable_if_t<std::is_class_v<T> && !std::is_base_of_v<Object, T> &&
                                                !std::is_same_v<T, Payload> && !std::is_same_v<T, std::string>>>
    Payload(T& value) : value_(Borrowed{&typeid(T), const_cast<std::remove_const_t<T>*>(&value)}) {}

    bool empty() const { return value_.index() == 0; }
    /// The number, or `otherwise` when it is something else.
    int number(int otherwise = 0) const;
    /// The text, or "" when it is something else.
    std::string text() const;
    /// The object of that class or the borrowed value of that type, or null.
    template <class T>
    T* as() const {
        if constexpr (std::is_base_of_v<Object, T>) {
            auto* object = std::get_if<Object*>(&value_);
            return object ? dynamic_cast<T*>(*object) : nullptr;
        } else {
            auto* borrowed = std::get_if<Borrowed>(&value_);
            return borrowed && *borrowed->type == typeid(T) ? static_cast<T*>(borrowed->value) : nullptr;
        }
    }

private:
    struct Borrowed {
        const std::type_info* type;
        void* value;
    };
    std::variant<std::monostate, int, std::string, Object*, Borrowed> value_;
};

/// The name of a notification. Only a literal makes one, and not by itself, so that a misspelt name doesn't compile:
///     constexpr Notice kSaved("saved");
class Notice {
public:
    explicit consteval Notice(const char* name) : name_(name) {}
    constexpr std::string_view name() const { return name_; }
    bool operator==(const Notice&) const = default;

private:
    std::string_view name_;
};

/// Screens and services tell each other what has happened.
///
/// A post is delivered at once, in the order of registration. An observer removed meanwhile isn't called any more, one
/// added meanwhile isn't called in that post. Observers are held weakly and hear posts on and off the screen.
class Notifications {
public:
    static Notifications& instance();

    using Observer = Callback<const Payload&>;
    /// The same target with the same notice once more changes nothing: the first registration stays.
    void observe(Notice notice, Observer observer);
    template <class T, class Member>
    void observe(T* target, Member member, Notice notice) {
        observe(notice, Observer(target, member));
    }
    void remove(const Object* target, Notice notice);
    void removeAll(const Object* target);
    void post(Notice notice, const Payload& payload = {});

    /// Hears every post before the observers do; tests record with it. Empty to stop.
    void setRecorder(std::function<void(Notice, const Payload&)> recorder);

private:
    struct Entry {
        Notice notice;
        Observer observer;
        bool removed = false;
    };
    std::vector<Entry> entries_;
    int posting_ = 0;
    std::function<void(Notice, const Payload&)> recorder_;
    void sweep();
};

/// Short form, used all over the game.
inline void notify(Notice notice, const Payload& payload = {}) { Notifications::instance().post(notice, payload); }

}  // namespace engine
