#pragma once

#include <functional>

/// In this program all clocks stand still, the server's too, until they are moved on from here. So a run takes the same
/// course on any machine, and the half minute that a request is waited for takes no time.
///
/// When the main thread waits for a time to come, as for a reply of the login, that time comes at once.
namespace stillTime {

/// The server sleeps by the real clock, and has to be woken to look at this one.
void tellOfEachMove(std::function<void()> wake);
/// Returns when all that has fallen due on other threads is done.
void pass(double seconds);
/// Nothing that is sent from now on arrives before `letOthersFinish`: a reply can't race the frame that asked for it.
void holdMessages();
/// Until all other threads sleep: what was sent has been answered, what was ordered has been loaded.
void letOthersFinish();

}  // namespace stillTime
