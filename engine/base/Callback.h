#pragma once

#include <array>
#include <cstddef>
#include <cstring>
#include <functional>
#include <memory>
#include <tuple>
#include <type_traits>

#include "engine/base/Object.h"

namespace engine {

/// A call that somebody asked for: a target that may die meanwhile, and its member function. Calling it does nothing
/// once the target is gone.
///
///     button->onTouch({this, &LoginLayer::enter});             // member; it may take fewer arguments than are sent
///     request({this, [this](const Reply& reply) { ... }});     // closure that lives as long as its owner
///     act::call([] { ... });                                   // closure without owner: always called
///
/// Two callbacks are equal when target and member are the same; closures are never equal.
template <class... Args>
class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    template <class T, class Member, class = std::enable_if_t<std::is_member_function_pointer_v<Member>>>
    Callback(T* target, Member member)
        : target_(const_cast<std::remove_const_t<T>*>(target)),
          member_(member),
          call_(&callMember<Home<T, Member>, Member>) {}
    template <class T, class Member, class = std::enable_if_t<std::is_member_function_pointer_v<Member>>>
    Callback(const Ref<T>& target, Member member) : Callback(target.get(), member) {}

    template <class F, class = std::enable_if_t<std::is_invocable_v<F, Args...> && !std::is_member_pointer_v<F>>,
              class = void>
    Callback(Object* owner, F closure)
        : target_(owner), closure_(std::make_shared<std::function<void(Args...)>>(std::move(closure))) {}
    template <class F,
              class = std::enable_if_t<std::is_invocable_v<F, Args...> && !std::is_same_v<std::decay_t<F>, Callback>>>
    Callback(F closure) : closure_(std::make_shared<std::function<void(Args...)>>(std::move(closure))) {}

    /// False for the empty callback only; a dead target doesn't matter.
    explicit operator bool() const { return call_ || closure_; }
    /// Whether calling it does anything.
    bool alive() const { return *this && (!target_.bound() || target_.get()); }
    Object* target() const { return target_.get(); }

    void operator()(Args... args) const {
        if (!alive()) return;
        DispatchScope keep;
        if (call_) {
            call_(target_.get(), member_, args...);
        } else {
            auto closure = closure_;  // it may replace the callback it runs from
            (*closure)(args...);
        }
    }

    bool operator==(const Callback& other) const { return target_.sameAs(other.target_) && sameMember(other); }
    /// Compares the member function alone, whoever the target is.
    bool sameMember(const Callback& other) const { return call_ && call_ == other.call_ && member_ == other.member_; }
    /// Compares the target alone.
    bool targets(const Object* object) const { return target_.refersTo(object); }

private:
    /// The bits of a member pointer of any class, comparable.
    struct MemberBits {
        std::array<std::byte, 2 * sizeof(void*)> bits{};
        MemberBits() = default;
        template <class Member>
        MemberBits(Member member) {
            static_assert(sizeof(member) <= sizeof(bits));
            std::memcpy(bits.data(), &member, sizeof(member));
        }
        template <class Member>
        Member as() const {
            Member member;
            std::memcpy(&member, bits.data(), sizeof(member));
            return member;
        }
        bool operator==(const MemberBits&) const = default;
    };
    using Call = void (*)(Object*, const MemberBits&, Args...);

    template <class Member>
    struct ClassOf;
    template <class F, class C>
    struct ClassOf<F C::*> {
        using type = C;
    };
    /// The class that has the member: a subclass and its base that name the same member mean the same callback.
    template <class T, class Member, class C = typename ClassOf<Member>::type>
    using Home = std::conditional_t<std::is_base_of_v<Object, C>, C, T>;

    template <class T, class Member, std::size_t... I>
    static void apply(T* target, Member member, [[maybe_unused]] std::tuple<Args&...> args, std::index_sequence<I...>) {
        (void)(target->*member)(std::get<I>(args)...);
    }
    template <class T, class Member, std::size_t N, std::size_t... I>
    static constexpr bool takes(std::index_sequence<I...>) {
        return std::is_invocable_v<Member, T*, std::tuple_element_t<I, std::tuple<Args&...>>...>;
    }
    template <class T, class Member, std::size_t N = sizeof...(Args)>
    static constexpr std::size_t arity() {
        if constexpr (takes<T, Member, N>(std::make_index_sequence<N>())) {
            return N;
        } else {
            static_assert(N > 0, "the member doesn't take these arguments");
            return arity<T, Member, N - 1>();
        }
    }
    /// One instance per class and member type, so its address tells unrelated members with equal bits apart.
    template <class T, class Member>
    static void callMember(Object* target, const MemberBits& member, Args... args) {
        apply(static_cast<T*>(target), member.template as<Member>(), std::tuple<Args&...>(args...),
              std::make_index_sequence<arity<T, Member>()>());
    }

    WeakRef<Object> target_;
    MemberBits member_;
    Call call_ = nullptr;
    std::shared_ptr<std::function<void(Args...)>> closure_;
};

}  // namespace engine
