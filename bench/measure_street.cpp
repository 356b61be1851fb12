// Measures the street against the loopback server: its frames, its windows, entering it, and what visits leave behind.

#include <malloc.h>

#include "Goals.h"
#include "base/GlobalFunction.h"
#include "street/Board.h"

namespace {

constexpr int kRounds = 5;  // the quickest counts

/// Until the pictures that the street loads ahead are there: the game's seconds pass in no time here.
void awaitLoader(Stage& stage) {
    bool loaded = false;
    engine::TextureCache::instance().loadInBackground("backBtn.png", [&](engine::Texture*) { loaded = true; });
    stage.waitUntil([&] { return loaded; });
}

/// The slowest frame from the lord's last step until what it opens stands still. Its pictures are read anew.
double arrive(Session& session, Start start) {
    Board board(session.stage, start);
    awaitLoader(session.stage);  // the die and the first step give it a second and a half
    board.cast(start.steps);
    double slowest = 0;
    for (int frame = 0; frame < 240; ++frame) {
        const double before = now();
        session.stage.frames(1);
        slowest = std::max(slowest, now() - before);
        usleep(500);  // for the replies
    }
    board.drop();
    return slowest;
}

void measureWindows(Session& session) {
    const std::pair<const char*, Start> tiles[] = {
        {"an event", kToSilver},
        {"an own estate", kToLargeShop},
        {"another lord's estate", {10, 2, kEast, 1}},
        {"the tavern", kToTavern},
        {"the training ground", {9, 6, kNorth, 1}},
        {"the post house", {10, 12, kWest, 1}},
        {"the black market", {5, 6, kNorth, 1}},
        {"a fork", kOverFork},
    };
    for (const auto& [what, start] : tiles) {
        double best = 1e9;
        for (int round = 0; round < kRounds; ++round) best = std::min(best, arrive(session, start));
        report((std::string("the slowest frame of arriving at ") + what).c_str(), best, kSmoothOpening, "ms");
    }
}

void measureWalk(Stage& stage) {
    Board board(stage, {3, 2, kEast, 6});
    board.cast(6);
    report("a frame while the lord walks", quickest(6, 20, [&] { stage.frames(1); }), 2, "ms");
    board.drop();
}

/// With the threads that load its pictures.
void measureEntering(Stage& stage) {
    double best = 1e9;
    for (int round = 0; round < kRounds; ++round) {
        const std::clock_t before = std::clock();
        Board board(stage, kToPlainRoad);
        best = std::min(best, static_cast<double>(std::clock() - before) * 1000 / CLOCKS_PER_SEC);
        stage.tap("back");
    }
    report("entering the street", best, 500, "ms");
}

void measureWhatStays(Session& session) {
    Stage& stage = session.stage;
    double afterFive = 0, held = 0;
    for (int visit = 1; visit <= 50; ++visit) {
        const Start walks[] = {kToSilver, kToLargeShop, {10, 2, kEast, 1}, kToTavern, {13, 7, kEast, 2}};
        Board board(stage, walks[visit % 5]);
        board.walk();
        session.settle();
        stage.seconds(2);
        board.drop();
        session.settle();
        awaitLoader(stage);
        GlobalFunction::clearTexture();
        session.server.forget();
        stage.posts = {};
        stage.sounds = {};
        Analytics::calls = {};
        held = static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd) / 1024;
        if (visit == 5) afterFive = held;
    }
    report("held after 50 visits, beyond what was held after 5", held - afterFive, 64, "KB");
}

}  // namespace

int main() {
    Session session(engine::Window::Mode::OffScreen);
    engine::setLogListener({});  // the stage would keep every line
    enterStreet(session, {"set level 60", "set rewardedLevel 60", "set mobility 999"});
    game()->addEstate(estateAt(kLargeShop));
    engine::Window::instance().paintEvery(1);
    measureWalk(session.stage);
    engine::Window::instance().paintEvery(1000000);  // the threads that paint in place of a graphics card don't count
    measureEntering(session.stage);
    measureWindows(session);
    measureWhatStays(session);
    return allReached ? 0 : 1;
}
