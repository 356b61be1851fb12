#pragma once

/// How far a turn on the street is. Two things happen side by side and end in either order: the lord walks, and the
/// server answers the one request of the turn, which goes out as soon as his last tile is known.
class StreetTurn {
public:
    enum State {
        kReady,
        kMoving,       // the die flies, or the lord walks, stands at a fork or is between two streets
        kMovingAsked,  // the same, and the request is out
        kWaiting,      // he has arrived first; the busy overlay alone keeps the player from going on
        kStaying,      // he stayed where he was, and the request is out; the overlay comes behind the event's box
    };
    /// After that many frames a reply is given up.
    static constexpr int kPatience = 2250;

    /// Whether die, props and back button work.
    bool mayAct() const { return state_ == kReady || state_ == kWaiting; }
    bool isMoving() const { return state_ == kMoving || state_ == kMovingAsked; }
    bool isStaying() const { return state_ == kStaying; }
    bool awaitsReply() const { return state_ != kReady && state_ != kMoving; }

    void setOff() { take(kSetOff); }
    void arrive() { take(kArrive); }
    /// Lets the player go on without the reply to a stay.
    void release() { take(kRelease); }
    /// Before the request goes out. The number is for `answer`.
    int ask();
    /// False for a reply that was given up, or belongs to an earlier turn.
    bool answer(int request);
    /// Once a frame. True when the reply is given up now.
    bool runsOut();

private:
    enum Event { kSetOff, kAsk, kAnswer, kArrive, kRelease };
    void take(Event event);

    State state_ = kReady;
    int request_ = 0;
    int waited_ = 0;  // frames
};
