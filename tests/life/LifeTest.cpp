/*
 * Plays a lord's days through the client. At each day's end it checks that the client's silver
 * agrees with the server's books, that the server noted no faults, and that the night changed
 * nothing that should last. One test lives a single day; the other, when WHOLE_LIFE is set, goes
 * on until no stage is left or the days run out. Both seed the luck before the first login.
 */
#include <gtest/gtest.h>

#include <sys/resource.h>

#include <set>
#include <sstream>

#include "base/GameSettings.h"
#include "base/StartupService.h"
#include "data/ChaptersInfo.h"
#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include "life/Fate.h"
#include "life/Lord.h"
#include "platform/VEXASdk.h"
#include "support/Address.h"
#include "support/Session.h"
#include "uiLogin/WelcomeLayer.h"

namespace {

constexpr int kHour = 3600;

/// What a night leaves alone. The rest grows back, runs out, or is brought by the neighbours.
std::string lasting() {
    std::ostringstream out;
    out << "level " << role()->level << ", exp " << role()->exp << ", gold " << role()->gold << "\n";
    std::istringstream all(Session::belongings());
    static const std::set<std::string> kKinds{"general", "prop",    "buff", "stage",
                                              "attack",  "defence", "seal", "friend"};
    for (std::string line; std::getline(all, line);) {
        // The kind is the line's first word. A line ending in " x 0" is dropped, so that something
        // used up reads the same as something never held.
        if (kKinds.contains(line.substr(0, line.find(' '))) && !line.ends_with(" x 0")) out << line << "\n";
    }
    return out.str();
}

long peakMegabytes() {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    // The system counts in kilobytes and keeps the highest value, so 307200 gives 300, and a check
    // at the end covers all the days before it.
    return usage.ru_maxrss / 1024;
}

/// One lord from the splash on, against a server that is told nothing but to move its clock.
class Life : public testing::Test {
protected:
    Life() : server(atNoon()), stage(isWhole() ? engine::Window::Mode::OffScreen : engine::Window::Mode::None) {
        engine::Window::instance().paintEvery(900);  // painting without a graphics card is most of the work
        engine::setLogListener({});                  // the driver would keep every line
        engine::Notifications::instance().setRecorder({});
        engine::Audio::instance().setRecorder({});
        for (const std::string& folder : engine::Files::instance().searchPaths()) folders_ += folder + ",";
        // The pointer leads into folders_, which is a member so that the text lives as long as the
        // test.
        cmesss = folders_.c_str();
        GameSettings::get().login_server = ownAddress();
        GameSettings::get().channel_session = "life";
        VEXASdk::start();
        engine::Director::instance().replace(WelcomeLayer::scene());
    }

    static bool isWhole() { return std::getenv("WHOLE_LIFE"); }
    static loopback::GameServer::Options atNoon() {
        auto options = serverOptions();
        options.clock -= 2 * kHour;  // the first feast is on
        return options;
    }

    /// Ends with the next day's login.
    void liveADay() {
        // Later days need no login here, because the day before ended with one.
        if (++day == 1) lord.logIn();
        lord.spendTheDay();
        tell();
        const std::string evening = lasting();
        // lasting() leaves silver out, so it is compared here with the server's books, before the
        // clock moves.
        const int silver = role()->sliver;
        server.withRole([&](auto&, loopback::Role& booked) { EXPECT_EQ(booked.base.silver, silver) << "day " << day; });
        lord.logOut();
        EXPECT_EQ(server.faults(), std::vector<std::string>());
        server.forget();

        // Sends "advance 86400" after he has left, so the night passes while nobody is logged in.
        server.run("advance " + std::to_string(24 * kHour));
        lord.logIn();
        EXPECT_EQ(lasting(), evening) << "after day " << day;
    }

    void tell() const {
        std::string team;
        for (const auto* general : Lord::team())
            team += " " + std::to_string(general->level) + "+" + std::to_string(general->hierarchy);
        const SectionsInfo* next = Lord::nextStage();
        std::printf(
            "day %d: level %d, next stage %d, %d fights (%d lost), %d throws, silver %d, gold %d, generals%s, %ld MB\n",
            day, role()->level, next ? next->code : 0, lord.deeds.fights, lord.deeds.defeats, lord.deeds.throws,
            role()->sliver, role()->gold, team.c_str(), peakMegabytes());
        // Flushed at once, so the line is there even if a later day hangs or crashes.
        std::fflush(stdout);
    }

    // The order matters: lord refers to stage and server, so they are built before him and
    // destroyed after him.
    loopback::GameServer server;
    Stage stage;
    Lord lord{stage, server};
    int day = 0;

private:
    std::string folders_;
};

}  // namespace

TEST_F(Life, TheFirstDayTakesHimThroughTheFirstChapter) {
    seedLuck(1);
    liveADay();
    EXPECT_GT(Lord::nextStage()->code, 110118);
    EXPECT_GT(lord.deeds.trainings, 0);
    EXPECT_GT(lord.deeds.sealings, 0);
    EXPECT_GT(lord.deeds.purchases, 0);
    EXPECT_GT(lord.deeds.throws, 30);
}

TEST_F(Life, HeWinsTheLastStage) {
    if (!isWhole()) GTEST_SKIP() << "tools/life plays it";
    constexpr int kMostDays = 14;
    // The variable's value is the seed; text that is no number gives seed 0 and still turns the
    // long test on.
    seedLuck(std::atoi(std::getenv("WHOLE_LIFE")));
    do liveADay();
    while (Lord::nextStage() && day < kMostDays);
    EXPECT_FALSE(Lord::nextStage());
    EXPECT_LT(peakMegabytes(), 300);
}
