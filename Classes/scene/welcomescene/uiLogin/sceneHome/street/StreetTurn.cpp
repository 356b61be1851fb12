/*
 * Moves a turn from state to state by a table, and numbers the requests so that a reply counts
 * only for the turn that asked.
 */
#include "uiLogin/sceneHome/street/StreetTurn.h"

// Rows follow `State` and columns `Event`, so a change to either enum has to be made here too. If
// the reply comes first, the path is kMovingAsked, kMoving, kReady; if the lord arrives first, it
// is kMovingAsked, kWaiting, kReady.
void StreetTurn::take(Event event) {
    // clang-format off
    constexpr State kNext[5][5] = {
        //                  kSetOff  kAsk          kAnswer  kArrive   kRelease
        /* kReady       */ {kMoving, kStaying,     kReady,  kReady,   kReady},
        /* kMoving      */ {kMoving, kMovingAsked, kMoving, kReady,   kMoving},
        /* kMovingAsked */ {kMoving, kMovingAsked, kMoving, kWaiting, kMovingAsked},
        /* kWaiting     */ {kMoving, kStaying,     kReady,  kWaiting, kWaiting},
        /* kStaying     */ {kMoving, kStaying,     kReady,  kStaying, kWaiting},
    };
    // clang-format on
    state_ = kNext[state_][event];
}

int StreetTurn::ask() {
    take(kAsk);
    waited_ = 0;
    return ++request_;
}

bool StreetTurn::answer(int request) {
    // Both tests are needed: setting off again from kWaiting drops the old request, and its late
    // reply may come when a newer one is already out.
    if (!awaitsReply() || request != request_) return false;
    take(kAnswer);
    return true;
}

// Frames count only while a reply is due. At the 2250th the request is answered in the server's
// place, so the real reply is refused if it still comes.
bool StreetTurn::runsOut() { return awaitsReply() && ++waited_ >= kPatience && answer(request_); }
