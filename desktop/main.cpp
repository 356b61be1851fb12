// Runs the game library as a phone's shell would: makes the window, calls the game's start hook, and runs its frames.

#include <dlfcn.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <thread>

#include "ServerLine.h"
#include "engine/app/Application.h"
#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/core/Director.h"
#include "engine/io/Files.h"
#include "engine/io/Http.h"
#include "engine/tour/Tour.h"

using namespace engine;

/// For a build with the address checker: its guess at the graphics driver's thread-local data can crash it at the end.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }

namespace {

constexpr int kControlPort = 9003;

// The option --line is understood by parse but not listed, since startAgain adds it.
constexpr const char* kUsage = R"(usage: quelta [options]
  --save DIR       where settings, accounts and updates are kept
  --server HOST    address of the login server
  --headless       without a window; draws off screen
  --tour FILE      plays the steps of a tour, then ends
  --shots DIR      where a tour saves its pictures
  --fast           a tour doesn't wait for the clock on the wall
)";

struct Options {
    std::string save;
    std::string server;
    std::string tour;
    std::string shots;
    std::string line;  // of the tour, to begin with; set by a tour that restarts the program
    bool headless = false;
    bool fast = false;
};

bool parse(int count, char** words, Options& options) {
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        std::string* value = word == "--save"     ? &options.save
                             : word == "--server" ? &options.server
                             : word == "--tour"   ? &options.tour
                             : word == "--shots"  ? &options.shots
                             : word == "--line"   ? &options.line
                                                  : nullptr;
        // An option that needs a value but stands last falls through to the final branch, so it is
        // refused like an unknown word.
        if (value && i + 1 < count) {
            *value = words[++i];
        } else if (word == "--headless") {
            options.headless = true;
        } else if (word == "--fast") {
            options.fast = true;
        } else {
            return false;
        }
    }
    return true;
}

// An empty XDG_DATA_HOME counts as unset. With HOME=/home/me the result is then
// /home/me/.local/share/quelta, and without HOME the path starts at the working directory.
std::string defaultSave() {
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    return (data && *data ? std::string(data) : std::string(home ? home : ".") + "/.local/share") + "/quelta";
}

/// Seconds that the computer has slept since it was started.
double sleptSoFar() {
    const auto read = [](clockid_t clock) {
        timespec time{};
        clock_gettime(clock, &time);
        return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
    };
    // The first clock runs on while the computer is suspended and the second stands still, so
    // their difference grows by the sleep alone: 5000 less 4400 means 600 seconds slept.
    return read(CLOCK_BOOTTIME) - read(CLOCK_MONOTONIC);
}

/// Runs one frame and waits for the next, unless time doesn't matter.
class Clock {
public:
    explicit Clock(bool fast) : fast_(fast) {}

    void frame() {
        const double interval = Application::instance()->frameInterval();
        // Each frame counts as exactly one interval here, whatever it really took, and sleep of
        // the computer isn't looked at.
        if (fast_) return runFrame(static_cast<float>(interval));
        const auto now = Steady::now();
        const std::chrono::duration<float> elapsed = now - last_;
        last_ = now;
        // slept_ is the total already passed on, so each sleep is told once. From 600 to 630 the
        // game gets 30, and 0 in the next frame. It stays as it is when less than a second has
        // come together, so small differences aren't lost but add up.
        double slept = sleptSoFar() - slept_;
        if (slept < 1) slept = 0;  // the two clocks aren't read at the same moment
        slept_ += slept;
        runFrame(elapsed.count(), static_cast<float>(slept));
        // Counts from the planned time and not from the present, so waking a little late in one
        // frame doesn't delay all those after it.
        next_ += std::chrono::duration_cast<Steady::duration>(std::chrono::duration<double>(interval));
        if (next_ < Steady::now()) next_ = Steady::now();  // late: don't hurry afterwards
        std::this_thread::sleep_until(next_);
    }

private:
    using Steady = std::chrono::steady_clock;
    bool fast_;
    Steady::time_point last_ = Steady::now();
    // Members are initialized in the order of their declaration, so last_ has to stay above this
    // one.
    Steady::time_point next_ = last_;
    double slept_ = sleptSoFar();
};

bool startGame(void* library) {
    auto* start = reinterpret_cast<void (*)()>(dlsym(library, "appNativeInit"));
    if (!start) {
        std::fprintf(stderr, "The game library has no start hook: %s\n", dlerror());
        return false;
    }
    start();
    // The hook has to leave an Application behind that has launched; otherwise the start counts as
    // failed.
    return Application::instance() && Application::instance()->launched();
}

/// Starts this program once more, for another account on the same server, to play a tour of its own meanwhile.
std::string startGuest(const Options& options, const std::string& tour) {
    // The new program runs through env, which sets the variable for the guest alone and leaves
    // this process as it is. The guest's tour is looked for beside the own one: "guest.tour" next
    // to /tours/host.tour is /tours/guest.tour. Its save folder lies inside the own one, so the
    // two don't write over each other's files.
    const char* host = std::getenv("QUELTA_CHANNEL_SESSION");
    std::vector<std::string> words{"env",
                                   std::string("QUELTA_CHANNEL_SESSION=guest-") + (host ? host : ""),
                                   std::filesystem::read_symlink("/proc/self/exe"),
                                   "--headless",
                                   "--fast",
                                   "--tour",
                                   std::filesystem::path(options.tour).replace_filename(tour),
                                   "--save",
                                   Files::instance().writablePath() + "/guest",
                                   "--server",
                                   options.server.empty() ? "127.0.0.1" : options.server,
                                   "--shots",
                                   options.shots};
    std::vector<char*> arguments;
    // The pointers lead into the strings of words, so that list must be complete by now and stay
    // unchanged until the guest is started.
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    // Success means only that the process was made. Whether its tour went well shows later, in
    // waitForGuest.
    return posix_spawnp(nullptr, "env", nullptr, nullptr, arguments.data(), environ) == 0 ? "" : "it can't be started";
}

std::string waitForGuest() {
    int status = 0;
    // The status is 0 only for a guest that ended by itself with exit code 0. When no guest was
    // started, wait gives -1, and the step fails too.
    return wait(&status) > 0 && status == 0 ? "" : "the guest's tour has failed";
}

/// Sets `restartAt` to the line at which a new program is to go on.
bool playTour(const Options& options, Clock& clock, int& restartAt) {
    Driver driver([&clock] { clock.frame(); });
    ServerLine server(options.server.empty() ? "127.0.0.1" : options.server, kControlPort);
    Tour tour(driver, options.shots);
    // Gives nullopt for a word that isn't known here, an empty text when the step went well, and
    // the reason when it didn't.
    tour.otherSteps = [&](const Tour::Words& words, const std::string& line) -> std::optional<std::string> {
        if (words[0] == "push") return server.command(line);
        // Cuts off the word and the blank behind it, 7 characters: "server set level 60" sends
        // "set level 60".
        if (words[0] == "server") return server.command(line.substr(line.find("server") + 7));
        if (words[0] == "guest") return words.size() > 1 ? startGuest(options, words[1]) : waitForGuest();
        if (words[0] != "seed" || words.size() != 2) return std::nullopt;
        // The same seed makes drand48 and its kin repeat the same numbers, so a tour can count on
        // what chance brings.
        srand48(std::atol(words[1].c_str()));
        return "";
    };
    // Without --line the text is empty, which std::atoi turns into 0.
    Tour::Result result = tour.play(options.tour, std::atoi(options.line.c_str()));
    // Asked even after a failed tour, but the first failure found is the one that is told. An
    // empty answer isn't held against the tour, so one can pass without a server.
    const std::string faults = server.ask("faults");  // requests that broke the protocol
    if (result.failure.empty() && !faults.empty() && faults != "none") {
        result.failure = "the server found faults in the requests: " + faults;
    }
    if (result.failure.empty() && brokenExpectations() > 0) result.failure = "the log holds a programming error";
    if (result.failure.empty()) {
        std::printf("tour %s: %d steps, all went well\n", options.tour.c_str(), result.steps);
    } else {
        std::printf("tour failed at step %d\n%s\n", result.steps, result.failure.c_str());
    }
    // execv in startAgain would discard what still waits in the buffer of stdout.
    std::fflush(stdout);
    restartAt = result.restartAt;
    return result.failure.empty();
}

/// The same program with the same options, at that line of the tour. Returns only when it can't be started.
void startAgain(int count, char** words, int line) {
    // The new option goes to the end, where it outdoes a --line left from an earlier restart.
    std::string number = std::to_string(line), option = "--line";
    std::vector<char*> arguments(words, words + count);
    arguments.insert(arguments.end(), {option.data(), number.data(), nullptr});
    execv("/proc/self/exe", arguments.data());
}

}  // namespace

int main(int count, char** words) {
    Options options;
    if (!parse(count, words, options)) {
        std::fputs(kUsage, stderr);
        return 2;
    }
    // The last argument 0 lets a driver chosen by the user stand, while the 1 below makes --server
    // win over the environment. Both are set before the game library is loaded.
    if (options.headless) setenv("ALSOFT_DRIVERS", "null", 0);
    if (!options.server.empty()) setenv("QUELTA_LOGIN_SERVER", options.server.c_str(), 1);

    const std::string save = std::filesystem::absolute(options.save.empty() ? defaultSave() : options.save);
    Files& files = Files::instance();
    if (!files.makeFolder(save)) {
        std::fprintf(stderr, "The folder %s can't be made.\n", save.c_str());
        return 1;
    }
    files.setWritablePath(save);
    files.setResourceRoot(PACKAGE_FOLDER);

    Window& window = Window::instance();
    if (!window.open("Quelta", 1136, 640, options.headless ? Window::Mode::OffScreen : Window::Mode::Visible)) {
        std::fputs(options.headless ? "Nothing can be drawn here: no OpenGL ES driver works.\n"
                                    : "No window can be opened here. Try --headless with --tour FILE --shots DIR.\n",
                   stderr);
        return 1;
    }
    if (options.fast) window.paintEvery(60);
    // Loading can already run code of the library, namely its static constructors, so the folders,
    // the environment and the window are prepared first.
    void* library = dlopen(GAME_LIBRARY, RTLD_LAZY | RTLD_GLOBAL);
    if (!library) {
        std::fprintf(stderr, "The game library can't be loaded: %s\n", dlerror());
        return 1;
    }
    bool well = startGame(library);
    int restartAt = 0;
    if (well) {
        // Made only after the game has started, because its time begins here: the first frame
        // would otherwise be told of all the seconds that the start took.
        Clock clock(options.fast);
        if (options.tour.empty()) {
            while (!Application::isQuitting()) clock.frame();
        } else {
            well = playTour(options, clock, restartAt);
        }
    }
    // Reached after a failed start or tour as well, so the engine is shut down in either case.
    Director::instance().shutdown();
    Http::instance().stop();
    Audio::instance().stop();
    window.close();
    // Comes after the shutdown because execv replaces the process without running destructors. A
    // tour that failed isn't continued.
    if (well && restartAt > 0) {
        startAgain(count, words, restartAt);
        // Reached only when the new program couldn't be started, so this one ends with 1.
        well = false;
    }
    return well ? 0 : 1;
}
