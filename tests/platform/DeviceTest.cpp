/*
 * Exercises what the game keeps on or asks of the device: enciphered values, new UUIDs, the
 * browser and the settings file. The tests work in the Stage's own folder and look at the real
 * outcome, such as the stored text, the file permissions or the argument a launched program
 * received. Shared state that a test alters, the password and PATH, is put back at its end.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "base/GameSettings.h"
#include "base/GlobalFunction.h"
#include "engine/io/Files.h"
#include "platform/Shell.h"
#include "support/Stage.h"

TEST(KeyChain, KeepsAValueThatOnlyThePasswordOpens) {
    Stage stage;
    GameSettings& settings = GameSettings::get();
    const std::string password = settings.keychain_password;
    // Drawn by this installation, there at its next start, and nobody else's to read.
    const std::string file = stage.folder() + "keychain.password";
    EXPECT_EQ(password.size(), 36u);
    EXPECT_EQ(engine::Files::instance().readText(file), password);
    EXPECT_EQ(std::filesystem::status(file).permissions(),
              std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
    // Reads the raw stored text past GlobalFunction, so the test sees the enciphered form.
    const auto stored = [] { return engine::UserDefaults::instance().get("account"); };

    EXPECT_EQ(GlobalFunction::getKeyChainValue("account"), "");
    GlobalFunction::saveKeyChainValue("长坂坡 secret", "account");
    const std::string first = stored();
    EXPECT_NE(first, "");
    EXPECT_EQ(first.find("secret"), std::string::npos);
    EXPECT_EQ(GlobalFunction::getKeyChainValue("account"), "长坂坡 secret");
    EXPECT_FALSE(stage.wasLogged("secret"));

    // A wrong password gives an empty string, the same answer as for a name that was never saved.
    settings.keychain_password = "another";
    EXPECT_EQ(GlobalFunction::getKeyChainValue("account"), "");
    settings.keychain_password = "";  // nothing can be enciphered
    GlobalFunction::saveKeyChainValue("new", "account");
    // A save that can't encipher must leave the earlier value in place, neither erasing it nor
    // writing plain text.
    EXPECT_EQ(stored(), first);
    settings.keychain_password = password;

    std::string changed = first;
    // Swaps the last character for a different digit, so the text keeps its length and just its
    // content is wrong. Reading must then refuse it, not return garbled text.
    changed.back() = changed.back() == '0' ? '1' : '0';
    engine::UserDefaults::instance().set("account", changed);
    EXPECT_EQ(GlobalFunction::getKeyChainValue("account"), "");
}

TEST(Shell, MakesNewUuids) {
    const std::string id = GlobalFunction::createUUID();
    EXPECT_EQ(id.size(), 36u);
    // In the 8-4-4-4-12 layout index 14 is the version digit, and 4 marks a random UUID.
    EXPECT_EQ(id[14], '4');
    EXPECT_NE(id, GlobalFunction::createUUID());
}

TEST(Shell, GivesOnlyWebAddressesToTheBrowser) {
    Stage stage;
    const std::string opened = stage.folder() + "opened";
    // A small script takes the place of the desktop's opener and writes its first argument to a
    // file. The temporary stream closes at the end of the statement, so the script is complete
    // before it is run.
    std::ofstream(stage.folder() + "xdg-open") << "#!/bin/sh\nprintf %s \"$1\" > " << opened << "\n";
    std::filesystem::permissions(stage.folder() + "xdg-open", std::filesystem::perms::owner_all);
    // Copied into a string because setenv may invalidate the pointer that getenv returned.
    const std::string path = std::getenv("PATH");
    setenv("PATH", (stage.folder() + ":" + path).c_str(), 1);

    EXPECT_FALSE(shell::openBrowser("file:///etc/passwd"));
    EXPECT_FALSE(shell::openBrowser("--help"));
    // Holds characters that a shell would expand or split. The address must reach the program
    // unchanged, as one argument.
    const std::string address = "https://example.org/?a=$(id)&b=\"c d\"";
    EXPECT_TRUE(shell::openBrowser(address));
    const auto& files = engine::Files::instance();
    // The opener runs as its own process, so its file may appear some time after openBrowser
    // returns.
    EXPECT_TRUE(stage.waitUntil([&] { return files.readText(opened) == address; })) << files.readText(opened);
    setenv("PATH", path.c_str(), 1);
}

TEST(GameSettings, ComeFromAFile) {
    Stage stage;
    // Covers a comment, blanks around the equals sign and at the line's end, a number, and a line
    // without an equals sign, which is logged and skipped.
    std::ofstream(stage.folder() + "settings.conf")
        << "# ours\nlogin_server = game.example.org \ngame_id=7\nnonsense\n";
    GameSettings settings;
    settings.read(stage.folder() + "settings.conf");
    EXPECT_EQ(settings.login_server, "game.example.org");
    EXPECT_EQ(settings.game_id, 7);
    // A key the file doesn't mention keeps its default.
    EXPECT_EQ(settings.notify_host, GameSettings().notify_host);
    EXPECT_TRUE(stage.wasLogged("nonsense"));
}
