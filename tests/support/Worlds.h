#pragma once

#include "support/Popup.h"

/// A press that sends a request, and what the player reads then; null where he reads nothing.
struct Press {
    const char* name;
    int command;
    std::function<void(Session&)> press;
    const char* answered;
    const char* refused;  // with status 1019
    const char* silent = refused;
    const char* closed = refused;
    /// What must still take a tap afterwards; null when the press leaves no window.
    const char* leave = "close";
    /// Runs before the server turns bad: opens windows whose own requests must be answered.
    std::function<void(Session&)> prepare;
    /// False when the request is withdrawn with its window, so that silence goes unnoticed.
    bool awaited = true;
};

using Step = std::function<void(Session&)>;

/// Taps one after the other.
inline Step taps(std::vector<std::string> targets) {
    return [targets](Session& session) {
        for (const std::string& target : targets) session.stage.tap(target);
    };
}

/// Tries each press against a server that answers, refuses, stays silent or is gone:
///
///     INSTANTIATE_TEST_SUITE_P(Popups, WorldsTest, testing::ValuesIn(kPresses), WorldsTest::nameOf);
struct WorldsTest : testing::TestWithParam<Press> {
    WorldsTest();
    static std::string nameOf(const testing::TestParamInfo<Press>& row);

    void read(const char* text);
    void leave();
    std::string command() const { return std::to_string(GetParam().command); }

    Session session;
    Stage& stage = session.stage;
};

/// For presses whose outcome the server and the client both book. A second finger rests on the close button meanwhile
/// and is lifted before the reply; the next log-in shows the same books.
struct BooksTest : WorldsTest {};
