/*
 * Runs the real launch script as child processes and checks who shares a server, what is saved and
 * what remains when a player is killed. Each test works in its own folder below the temporary one;
 * the script, game and server are told from others by that folder in their command lines. Players
 * are started with start() or play() and have to leave through end(), which also reaps them. The
 * server is questioned over its address through Peer, and a few tests run a GameServer inside the
 * test itself.
 */
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "server/GameServer.h"
#include "support/Address.h"
#include "tests/server/Peer.h"

namespace fs = std::filesystem;

namespace {

bool waitUntil(const std::function<bool()>& done) {
    // Gives up after 1200 rounds of 50 ms, about a minute. The condition is asked once more at the
    // end, so it has to bear repetition.
    for (int i = 0; i < 1200 && !done(); ++i) usleep(50000);
    return done();
}

/// Players of one machine, who start the game by the script behind ./play. The folder of the first is the usual one.
struct Launch : testing::Test {
    Launch() {
        // Clears what an earlier run may have left; old lords or messages would spoil the
        // comparisons.
        fs::remove_all(home);
        fs::create_directories(home / "tools");
        fs::create_directories(home / "build");
        for (const char* script : {"launch", "build.sh"})
            fs::copy_file(fs::path(SOURCE_FOLDER "/tools") / script, home / "tools" / script);
        fs::create_directory_symlink(BUILD_FOLDER, home / "build/release");
        // The children inherit both variables, so they must be set before the first start().
        setenv("XDG_DATA_HOME", home.c_str(), 1);
        setenv("QUELTA_LOGIN_SERVER", address.c_str(), 1);
    }
    ~Launch() override {
        while (!players.empty()) end(players.back());  // of a test that broke off
        // The folder may go only after the server has ended, since the server keeps its data below
        // it.
        EXPECT_TRUE(waitUntil([this] { return running("gameserver") == 0; })) << "it ends with its last player";
        fs::remove_all(home);
    }

    /// The script, which becomes ready some time later.
    pid_t start(const std::string& folder = "quelta") {
        const std::string script = home / "tools/launch", save = home / folder, log = home / "said.txt";
        const pid_t player = fork();
        // The parent notes the player and returns; everything below runs in the child.
        if (player != 0) return players.emplace_back(player);
        // An ignored signal stays ignored through exec, and the script would then survive SIGINT
        // or SIGHUP.
        for (const int end : {SIGINT, SIGHUP}) signal(end, SIG_DFL);  // who runs the tests may ignore them
        (void)!freopen(log.c_str(), "a", stderr);
        execl(script.c_str(), script.c_str(), "--headless", "--save", save.c_str(), nullptr);
        // Reached only if the script can't be run. _exit() leaves out the exit handlers that the
        // child has copied from the test program.
        _exit(127);
    }
    /// Until his game runs.
    pid_t play(const std::string& folder = "quelta") {
        // Counted first, so that the wait also works for a second player while the first one's
        // game is running.
        const int before = running("quelta");
        const pid_t player = start(folder);
        EXPECT_TRUE(waitUntil([&] { return running("quelta") > before; })) << said();
        return player;
    }
    int end(pid_t player, int signal = SIGTERM) {
        int status = 0;
        // Signal 0 delivers nothing, so end(player, 0) just waits for a script that gives up by
        // itself. The result is the raw wait status: 0 only for a normal exit with code 0.
        kill(player, signal);
        waitpid(player, &status, 0);
        std::erase(players, player);
        return status;
    }
    std::string said() {
        std::ifstream in(home / "said.txt");
        return {std::istreambuf_iterator<char>(in), {}};
    }
    /// How many processes of that program play here.
    int running(const std::string& program) {
        int count = 0;
        for (const auto& process : fs::directory_iterator("/proc")) {
            std::ostringstream read;
            read << std::ifstream(process.path() / "cmdline").rdbuf();  // fails quietly when the process has just ended
            const std::string words = read.str();
            // In cmdline the words are separated by zero bytes, and the first is the program. The
            // folder must occur as well, or a game started elsewhere on this machine would be
            // counted.
            const std::string name = words.substr(0, words.find('\0'));
            count += name.ends_with("/" + program) && words.find(home) != std::string::npos;
        }
        return count;
    }
    std::string ask(const std::string& command) {
        Peer line(address);
        line.call(9003);
        line.write(command + "\n");
        return line.take(100, 1000);
    }
    /// The lord of that account, as the control port names him; a new one if there is none.
    std::string lordOf(const std::string& account) {
        // The player stays connected while the control port is asked.
        Peer player(address);
        player.enter(account, account + "'s lord");
        return ask("role");
    }

    // Has to stand before home, which is built from it; members are initialized in the order of
    // their declaration.
    const std::string address = ownAddress();
    const fs::path home = fs::temp_directory_path() / ("launch." + address);
    std::vector<pid_t> players;  // who haven't left
};

}  // namespace

// The second round swaps who comes first. Both must meet the same lords, though the server has
// ended in between and has to read them from disk.
TEST_F(Launch, LordsAreInOnePlaceWhoeverComesFirst) {
    std::vector<std::string> lords;
    for (const auto& [first, second] : {std::pair{"quelta", "guest"}, {"guest", "quelta"}}) {
        const pid_t one = play(first), other = play(second);
        lords.push_back(lordOf("host") + lordOf("guest"));
        end(one);
        EXPECT_EQ(lordOf("host") + lordOf("guest"), lords.back()) << "who came first may leave first";
        end(other);
        EXPECT_TRUE(waitUntil([this] { return running("gameserver") == 0; }));
    }
    EXPECT_NE(lords[0].find("guest's lord"), std::string::npos);
    EXPECT_EQ(lords[0], lords[1]);
    EXPECT_EQ(said().find("can't"), std::string::npos) << said();
}

TEST_F(Launch, LordsOfAPlayersOwnFolderMoveInWithTheOthers) {
    auto options = serverOptions();
    options.data = home / "guest/server";
    {
        // Leaves data in the guest's own folder. The block ends this server before the script
        // starts another.
        const loopback::GameServer old(options);
        lordOf("guest");
        ask("set gold 4711");
    }

    const pid_t host = play();
    lordOf("host");
    const pid_t guest = play("guest");
    // Guest enters again before the gold is asked for, because the host was the last to enter.
    lordOf("guest");
    EXPECT_EQ(ask("get gold"), "4711\n");
    end(host), end(guest);
}

TEST_F(Launch, WhoeverIsKilledTakesHisGameAlong) {
    // SIGKILL can't be caught, so the script gets no chance to clean up and the game and server
    // must end all the same.
    for (const int signal : {SIGTERM, SIGINT, SIGHUP, SIGKILL}) {
        end(play(), signal);
        EXPECT_TRUE(waitUntil([this] { return running("quelta") + running("gameserver") == 0; })) << signal;
    }
}

TEST_F(Launch, ThePlayerHearsWhyThereIsNoServerAndWhenNothingWasSaved) {
    const auto accounts = home / "quelta/server/accounts.json";
    const pid_t player = play();
    lordOf("host");
    fs::remove(accounts);
    // A folder with something in it stands where the file belongs, so the accounts can't be
    // written. The new lord gives the server something to save.
    fs::create_directories(accounts / "in the way");
    lordOf("another");
    EXPECT_NE(end(player, SIGINT), 0);
    EXPECT_NE(said().find("can't be saved"), std::string::npos) << said();
    fs::remove_all(accounts);
    EXPECT_TRUE(waitUntil([this] { return running("gameserver") == 0; }));

    auto options = serverOptions();
    options.controlPort = 9100;
    const loopback::GameServer stranger(options);
    // The stranger already holds the address, so the script has to fail without any signal and say
    // why.
    EXPECT_NE(end(start(), 0), 0);
    EXPECT_NE(said().find("cannot listen on"), std::string::npos) << said();
    // No folder can be made below /proc. The next test's constructor sets the variable anew.
    setenv("XDG_DATA_HOME", "/proc/nowhere", 1);
    EXPECT_NE(end(start(), 0), 0);
    EXPECT_NE(said().find("/proc/nowhere"), std::string::npos) << said();
}
