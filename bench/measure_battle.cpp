// Measures the battle: its frames, the time that it takes to open, and what it leaves behind.

#include <atomic>
#include <chrono>
#include <cstdlib>
#include <numeric>
#include <thread>

#include "Goals.h"
#include "Package.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "data/ConfigUtils.h"
#include "engine/Engine.h"
#include "game/Game.h"
#include "scene/warscene/WarGloableFun.h"
#include "scene/warscene/WarResultLayer.h"
#include "scene/warscene/WarScene.h"
#include "server/Battle.h"

using namespace engine;

namespace {

constexpr int kBossStage = 110118;
constexpr int kNever = 1000000;  // frames

/// Blocks from `new` that are in use. Each picture, frame and node is one.
std::atomic<long> held;

void frame(float seconds = 1.0f / 60) { runFrame(seconds); }

/// A lord with all generals, nine of them set out.
void fillRole(const loopback::Rules& rules) {
    role()->role_id = 7;
    role()->level = 60;
    role()->guide_step = 2803;
    role()->formation_loaded = true;
    store()->initGeneralInfoList();
    for (const auto& [code, general] : rules.generals()) {
        if (code < 5000) game()->addGeneral({.generalCode = code, .sortValue = code});
    }
    std::iota(role()->attack_code.begin(), role()->attack_code.end(), 3001);
}

/// Pushes a battle and waits until its fighters are there.
Node* open(WAR_TYPE type, int id) {
    const Ref<Scene> scene = WarScene::scene(type, id);
    Director::instance().push(scene);
    for (frame(); !scene->find("btn_right") || !scene->find("btn_right")->isVisible(); frame()) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return scene->children()[0];
}

/// Back home, which lets go of what nobody shows.
void leave() {
    notify(news::kExitWar, "0");
    frame();
    frame();
    WarGloableFun::removeFile("");
    GlobalFunction::clearTexture();
}

/// Plays a report as the one that was kept last, which takes no server. Gives the time of each frame from the banner to
/// the result screen.
std::vector<double> play(const loopback::Report& report, float frameSeconds) {
    const auto bytes = report.bytes(1);
    ConfigUtils::saveFileForByteData(bytes.data(), "war_tmp_.data", static_cast<int>(bytes.size()));
    const Node* battle = open(WAR_TYPE_TUTORIAL, 0);
    std::vector<double> times;
    while (!battle->child(WarScene::kResultTag)) {
        const double start = now();
        frame(frameSeconds);
        times.push_back(now() - start);
    }
    leave();
    return times;
}

/// The pictures are decoded on another thread, so all threads count here.
void measureOpening() {
    double best = 1e9;
    for (int round = 0; round < 5; ++round) {
        const std::clock_t start = std::clock();
        open(WAR_TYPE_STAGE, kBossStage);
        best = std::min(best, 1e3 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC);
        leave();
    }
    report("from the press until both sides slide in, with all cards", best, 500, "ms");
}

void measureFrames(const std::string& name, const loopback::Report& battle) {
    // Without a graphics card painting takes long, so the painted playback has fewer frames, each with more to do.
    Window::instance().paintEvery(1);
    const std::vector<double> painted = play(battle, 0.25f);
    Window::instance().paintEvery(kNever);
    constexpr int kStretch = 30;
    double busiest = 0;
    for (auto from = painted.begin(); painted.end() - from >= kStretch; ++from) {
        busiest = std::max(busiest, std::accumulate(from, from + kStretch, 0.0) / kStretch);
    }
    report((name + ", a frame where most goes on").c_str(), busiest, 2, "ms");

    // Of each frame the quickest of three playbacks; painting comes on top.
    std::vector<double> times = play(battle, 1.0f / 60);
    for (int round = 0; round < 2; ++round) {
        const std::vector<double> again = play(battle, 1.0f / 60);
        times.resize(std::min(times.size(), again.size()));
        for (std::size_t i = 0; i < times.size(); ++i) times[i] = std::min(times[i], again[i]);
    }
    report((name + ", the slowest frame").c_str(), std::ranges::max(times) + busiest, 16, "ms");
}

void measureWhatStays(const std::vector<loopback::Report>& battles) {
    long afterFifth = 0;
    for (int count = 1; count <= 100; ++count) {
        open(WAR_TYPE_STAGE, kBossStage);
        leave();
        play(battles[count % battles.size()], 0.25f);
        if (count == 5) afterFifth = held;
    }
    // The count wavers by a dozen or two from run to run; a single block lost in each battle would add 95.
    report("blocks held after 100 battles beyond those after the fifth", static_cast<double>(held - afterFifth), 30,
           "");
}

}  // namespace

void* operator new(std::size_t size) {
    ++held;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept {
    held -= memory != nullptr;
    std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept { operator delete(memory); }

int main() {
    const Shell shell;
    if (!shell) return 1;
    Director::instance().run(Scene::create());

    const loopback::Rules rules;
    fillRole(rules);
    WarResultLayer::create();  // as the log-in does
    const loopback::Report full = loopback::skillsOnParade(rules), generals = loopback::generalsOnParade(rules);
    measureFrames("18 fighters and their skills", full);
    measureFrames("the eleven generals", generals);
    measureOpening();
    measureWhatStays({generals, loopback::showcase(rules), loopback::tutorial(rules), generals, full});
    return allReached ? 0 : 1;
}
