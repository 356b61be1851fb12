/*
 * Checks how files are found, read and removed, and that settings survive a restart or a kill. The
 * tests work in the sandbox folder through the Files and UserDefaults singletons.
 * setWritablePath() plays the part of a restart, since the settings are then read from the disk
 * again.
 */
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>

#include "Sandbox.h"

using engine::Files;
using engine::UserDefaults;

using FilesTest = Sandbox;

TEST_F(FilesTest, FirstFolderWinsAndNewFilesAreSeenAtOnce) {
    Files& files = Files::instance();
    // Names a folder that isn't there yet and one folder three times, with and without a slash.
    files.setSearchPaths({"missing", "packed", "packed/", "packed"});
    write("packed/a.txt", "old");
    EXPECT_EQ(files.readText("a.txt"), "old");
    // A name that isn't found comes back as it was given.
    EXPECT_EQ(files.fullPath("b.txt"), "b.txt");
    EXPECT_FALSE(files.exists("packed"));

    files.addSearchPathInFront(folder + "res");
    write("res/a.txt", "new");
    EXPECT_EQ(files.readText("a.txt"), "new");
    EXPECT_EQ(files.fullPath("a.txt"), folder + "res/a.txt");

    // In a folder that was searched before, and in one that wasn't there then.
    for (const std::string where : {"packed/", "missing/"}) {
        write(where + "b.txt", where);
        // "missing/" stands before "packed/" in the list, so it wins as soon as it exists. When it
        // is removed, the file in "packed/" shows again.
        EXPECT_EQ(files.readText("b.txt"), where);
    }
    files.removeTree(folder + "missing");
    EXPECT_EQ(files.readText("b.txt"), "packed/");
}

TEST_F(FilesTest, ALoaderFindsItsFileWhileTheFoldersChange) {
    Files& files = Files::instance();
    write("packed/a.txt", "a");
    // The file is in the last folder, so a lookup has to go through the three before it.
    files.setSearchPaths({"one", "two", "three", "packed"});
    std::atomic<bool> done = false;
    // Looks up the file 2000 times while the main thread keeps setting the path. No lookup may
    // fail in between.
    std::thread loader([&] {
        for (int i = 0; i < 2000; ++i) EXPECT_TRUE(files.exists("a.txt"));
        done = true;
    });
    while (!done) files.setWritablePath(folder);
    loader.join();
}

TEST_F(FilesTest, ReadHookChangesTheBytesHandedOut) {
    // Static, so that the hook can use it without a capture. It therefore has to be emptied for a
    // repeated run.
    static std::vector<std::string> names;
    names.clear();
    Files& files = Files::instance();
    files.setReadHook([](const char* name, unsigned char* buffer, std::int32_t* size) {
        names.emplace_back(name);
        for (int i = 0; i < *size; ++i) buffer[i] ^= 1;
        return true;
    });
    write("a.png", "abc");
    write("t.txt", std::string("xx\1yy", 5));  // a zero byte once the hook has seen it

    // Flipping the lowest bit turns a, b, c into `, c, b. In the text \1 becomes zero, and
    // readText() stops there.
    EXPECT_EQ(files.readData("a.png"), (std::vector<std::uint8_t>{'`', 'c', 'b'}));
    EXPECT_EQ(files.readText("t.txt"), "yy");
    EXPECT_TRUE(files.readData("missing.png").empty());
    std::vector<std::uint8_t> raw;
    EXPECT_TRUE(files.readRaw("a.png", raw));
    EXPECT_EQ(raw, (std::vector<std::uint8_t>{'a', 'b', 'c'}));
    // Neither the missing file nor the raw read has gone through the hook.
    EXPECT_EQ(names, (std::vector<std::string>{"a.png", "t.txt"}));
}

TEST_F(FilesTest, RemovingATreeSparesWhatItsLinksPointTo) {
    write("keep/file", "x");
    write("gone/sub/file", "x");
    std::filesystem::create_directory_symlink(folder + "keep", folder + "gone/link");
    std::filesystem::create_directory_symlink(folder + "keep", folder + "link");
    EXPECT_TRUE(Files::instance().removeTree(folder + "gone"));
    // With the slash at its end the path would lead through the link. Only the link may go, not
    // the folder behind it.
    EXPECT_TRUE(Files::instance().removeTree(folder + "link/"));
    EXPECT_FALSE(std::filesystem::exists(folder + "gone"));
    EXPECT_TRUE(std::filesystem::exists(folder + "keep/file"));
}

TEST_F(FilesTest, SettingsSurviveARestartWithAnyText) {
    // The length is given because there is a zero in the middle. 17 takes in the closing zero too:
    // 10 bytes, 6 for the two Chinese characters, and 1.
    const std::string odd("a\tb\nc\\n\0d=中文", 17);
    UserDefaults::instance().set("odd", odd);
    UserDefaults::instance().set("gone", "x");
    UserDefaults::instance().remove("gone");
    Files::instance().setWritablePath(folder);  // as the next run does
    EXPECT_EQ(UserDefaults::instance().get("odd"), odd);
    EXPECT_EQ(UserDefaults::instance().get("gone", "otherwise"), "otherwise");
}

TEST_F(FilesTest, SettingsAreWholeWhenTheProgramIsKilledWhileSaving) {
    const std::string a(50000, 'a'), b(90000, 'b');
    UserDefaults::instance().set("long", a);
    for (int round = 0; round < 10; ++round) {
        const pid_t child = fork();
        if (child == 0) {
            // The child saves without end and never gets back into the test. Only the kill stops
            // it, and that leaves it no chance to tidy up.
            for (bool which = false;; which = !which) UserDefaults::instance().set("long", which ? a : b);
        }
        // Waits from 3 to 9.3 milliseconds, so the rounds hit different moments of a save.
        usleep(3000 + round * 700);
        kill(child, SIGKILL);
        // The child must be gone before the folder is read.
        waitpid(child, nullptr, 0);
        Files::instance().setWritablePath(folder);
        const std::string read = UserDefaults::instance().get("long");
        // The two texts differ in letter and length, so a mixture or a cut one would be noticed.
        ASSERT_TRUE(read == a || read == b) << read.size();
        const std::filesystem::directory_iterator files(folder);
        EXPECT_EQ(std::distance(begin(files), end(files)), 1) << "what the save had begun is gone";
    }
}
