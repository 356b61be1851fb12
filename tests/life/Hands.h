#pragma once

#include <stdexcept>

#include "support/Shown.h"
#include "support/Stage.h"

/// The player can't go on. Says why, and what was on the screen.
struct Stuck : std::runtime_error {
    using runtime_error::runtime_error;
};

/// Taps and drags for a long story: the first that fails ends it, with `Stuck`.
class Hands {
public:
    explicit Hands(Stage& stage) : stage_(stage) {}

    bool sees(const std::string& target) const { return stage_.driver.find(target); }
    /// The topmost one of that class, or null.
    template <class T>
    static T* shown() {
        const auto all = allShown<T>();
        return all.empty() ? nullptr : all.back();
    }
    void waitFor(const std::string& target) { require(stage_.driver.waitFor(target)); }
    void pause(double seconds) { stage_.seconds(seconds); }
    /// Until the server has answered all that was sent, and its pushes are in.
    void settle();

    void tap(const std::string& target) { require(stage_.driver.tap(target)); }
    /// Doesn't wait for a target that is missing or covered.
    bool tryTap(const std::string& target);
    /// Scrolls to it first, when it lies in a list.
    void tap(const engine::Node* node);
    /// The finger sets off to the right, as a card wants that is to leave its list.
    void pull(const engine::Node* from, const engine::Node* to);

    [[noreturn]] void giveUp(const std::string& why);

private:
    void require(bool done);
    void scrollTo(const engine::Node* node);
    void slide(const std::vector<engine::Vec2>& way);

    Stage& stage_;
};
