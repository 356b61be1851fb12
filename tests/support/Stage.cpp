/*
 * Sets up the client's engine for a test, with a temporary folder for what it writes, and takes it
 * down again. While a Stage lives, recorders gather the notices and sounds in its lists, which the
 * was... methods search. Game time moves by a sixtieth of a second with each frame that the driver
 * runs, while waitUntil measures its limit in real time.
 */
#include "support/Stage.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include "cipher/ResourceCipher.h"
#include "engine/core/Director.h"
#include "engine/input/Input.h"
#include "engine/io/Files.h"
#include "engine/io/Http.h"

using namespace engine;

namespace {

/// The folders that the game searches: all below the package's root. File names are unique, so their order doesn't
/// matter.
std::vector<std::string> packagedFolders() {
    std::vector<std::string> folders;
    // With an error code, a missing package folder gives an empty list instead of an exception.
    std::error_code error;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(PACKAGE_FOLDER, error)) {
        if (entry.is_directory()) folders.push_back(entry.path());
    }
    return folders;
}

}  // namespace

Stage::Stage(Window::Mode mode) : driver([] { runFrame(1.0f / 60); }), mode_(mode) {
    driver.timeout = kPatience;
    // OpenAL Soft then plays to no device, so tests need no sound card. It has to be set before
    // the audio starts.
    setenv("ALSOFT_DRIVERS", "null", 1);
    // Each save waits for the disk; in memory a test is up to ten times as fast.
    const std::filesystem::path memory = "/dev/shm";
    std::string name = (exists(memory) ? memory : std::filesystem::temp_directory_path()) / "stage-XXXXXX";
    folder_ = std::string(mkdtemp(name.data())) + "/";
    open();
}

Stage::~Stage() {
    // The scenes go first, while the services and recorders they may use still exist. The
    // recorders hold this object and must be gone before it is; the folder goes last.
    Director::instance().shutdown();
    Http::instance().stop();
    Audio::instance().setRecorder({});
    Audio::instance().stop();
    Notifications::instance().setRecorder({});
    Window::instance().paintEvery(1);
    Window::instance().close();
    Files::instance().removeTree(folder_);
}

void Stage::open() {
    Files& files = Files::instance();
    files.setReadHook(&decodeFile);
    files.setResourceRoot(PACKAGE_FOLDER);
    files.setWritablePath(folder_);
    // The package is walked once in each process; a restart uses the same list.
    static const std::vector<std::string> folders = packagedFolders();
    files.setSearchPaths(folders);
    files.addSearchPathInFront(folder_ + "res");
    Notifications::instance().setRecorder([this](engine::Notice notice, const Payload& payload) {
        posts.push_back({notice, payload.number(), payload.text()});
    });
    Audio::instance().setRecorder([this](const Audio::Played& sound) { sounds.push_back(sound); });
    // After restart() the window is still open and is used again.
    if (!Window::instance().isOpen() && !Window::instance().open("Stage", 1136, 640, mode_)) {
        ADD_FAILURE() << "no graphics";
    }
    Window::instance().paintEvery(60);
    Director::instance().run(Scene::create());
    Input::instance().cancelTouches();  // of a test before
    frames(1);
}

// The folder stays, so the client finds what it saved, as after a real new start.
void Stage::restart() {
    Director::instance().shutdown();
    open();
}

Scene* Stage::scene() const { return Director::instance().scene(); }

void Stage::show(Node* node, int z) {
    ASSERT_NE(node, nullptr);
    scene()->addChild(node, z);
    frames(2);
}

bool Stage::waitUntil(const std::function<bool()>& condition, double seconds) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    // The condition is tested before the clock, so a success in the last frame still counts.
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end) return false;
        frames(1);
        // Gives the other threads, such as a server's, time to work.
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}

void Stage::shot(const std::string& name) {
    Files::instance().makeFolder(SHOTS_FOLDER);
    EXPECT_TRUE(Window::instance().screenshot().save(SHOTS_FOLDER "/" + name + ".png")) << name;
}

// Hands the result through, so a caller can both report a failed step and act on it.
bool Stage::check(bool succeeded) {
    if (!succeeded) ADD_FAILURE() << driver.error() << "\n" << driver.describe();
    return succeeded;
}

bool Stage::wasPosted(engine::Notice notice) const { return std::ranges::count(posts, notice, &Post::notice) > 0; }

bool Stage::wasPlayed(const std::string& file) const {
    return std::any_of(sounds.begin(), sounds.end(), [&](const auto& sound) { return sound.file == file; });
}

bool Stage::wasLogged(const std::string& part) const {
    const auto lines = driver.logLines();
    return std::any_of(lines.begin(), lines.end(),
                       [&](const std::string& line) { return line.find(part) != std::string::npos; });
}
