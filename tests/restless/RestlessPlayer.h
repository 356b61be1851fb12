#pragma once

#include <map>
#include <optional>
#include <random>

#include "base/GameApplication.h"
#include "restless/Sight.h"
#include "support/Session.h"

/// Plays the whole program, from its first picture on, with no plan. Each thing he does is a line of the log, with the
/// seed in front.
class RestlessPlayer {
public:
    /// Starts the program for the account of the session.
    RestlessPlayer(Session& session, unsigned seed);
    ~RestlessPlayer();

    /// One thing at random, and a few frames.
    void act();
    /// The server changes its mood: it answers what it held back, picks the requests to spoil, and may push something.
    void changeWeather();
    /// With a server that behaves, and by taps alone, to a hub that opens a window. False when he is trapped.
    bool goHome();
    /// Taps these one after the other, as far as they show up. A place that has no name is written "568,320".
    void follow(const std::vector<std::string>& way);

    const std::set<std::string>& windowsSeen() const { return seen_; }

private:
    // His acts.
    void tap();
    void tapTwice();
    void hold();
    void drag();
    void tapWithTwoFingers();
    void pinch();
    void restOrLiftThumb();
    void loseTouch();
    void turnWheel();
    void type();
    void pressBack();
    void wait();
    void leaveForAWhile();
    void restart();

    void launch();
    void look();
    /// Mostly a control, and rather one that he has seldom touched.
    Sight::Thing aim();
    void tapAt(const Sight::Thing& thing);
    void dragBetween(const Sight::Thing& from, engine::Vec2 to);
    void tapAndLook(const Sight::Thing& thing);
    void frames(int count, float seconds);
    void spoil(int command);
    void calmServer();
    void tellServer(const std::string& command);
    void say(const std::string& what, const Sight::Thing& thing = {}) const;

    int below(std::size_t count) { return static_cast<int>(dice_() % count); }
    bool chance(int percent) { return below(100) < percent; }
    template <class List>
    const auto& oneOf(const List& list) {
        return list[below(std::size(list))];
    }
    engine::Vec2 anywhere();

    Session& session_;
    const unsigned seed_;
    std::mt19937 dice_;
    std::optional<GameApplication> application_;
    Sight sight_;
    std::set<std::string> seen_;
    std::map<std::string, int> touched_;  // how often, by window and name
    std::set<int> spoilt_;                // commands
    engine::Vec2 thumb_;
    int acts_ = 0;
};
