/*
 * Checks what UserData and ConfigUtils leave on disk: values are set, the stage restarts, and the
 * same keys are read again. Further tests make saves fail by moving the folder away, or kill a
 * forked process while it saves, and expect whole values afterwards. The last test turns the music
 * and effect settings on and off and looks at which sounds AudioService starts.
 */
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>

#include "base/AudioService.h"
#include "base/GameSettings.h"
#include "data/ConfigUtils.h"
#include "data/UserData.h"
#include "engine/io/Files.h"
#include "support/Stage.h"

namespace {

UserData& values() { return *UserData::shareUserData(); }
ConfigUtils& settings() { return *ConfigUtils::shareInstance(); }

/// Makes every save fail while it lives: the folder isn't there.
struct Unwritable {
    // The folder's name must end in a separator, because its last character is cut off: "a/b/" is
    // moved to "a/b~".
    explicit Unwritable(const std::string& folder)
        : folder_(folder), aside_(folder.substr(0, folder.size() - 1) + "~") {
        std::filesystem::rename(folder_, aside_);
    }
    // Nothing may create the folder again meanwhile: renaming onto a non-empty one throws, and an
    // exception out of a destructor ends the program.
    ~Unwritable() { std::filesystem::rename(aside_, folder_); }
    std::string folder_;
    std::string aside_;
};

}  // namespace

TEST(UserData, KeepsEveryKindOfValueOverARestart) {
    Stage stage;
    EXPECT_EQ(values().intUserData("zone7.", "first", 7), 7);
    // A stored 0 has to win over the default of 7 after the restart.
    values().setUserData("zone7.", "first", 0);
    values().setUserData("zone7.", "text", "三国 <5 & \"6\">");
    values().setUserData("zone7.", "flag", true);
    values().setUserData("zone7.", "long", -9'000'000'000LL);
    values().setUserData("zone7.", "huge", 1e300);
    const UserData::Keys fifth{"zone7.", "UnLock_Key", "5"};
    values().setUserData(true, fifth);
    values().setUserData(12, {"zone7.", "UnLock_Key", "12", "3"});

    stage.restart();
    EXPECT_EQ(values().intUserData("zone7.", "first", 7), 0);
    EXPECT_EQ(values().strUserData("zone7.", "text", ""), "三国 <5 & \"6\">");
    EXPECT_EQ(values().strUserData("zone7.", "flag", ""), "true");
    // The entry exists but its text "true" is no number, so the result is 0 and not the default 5.
    EXPECT_EQ(values().intUserData("zone7.", "flag", 5), 0);
    EXPECT_EQ(values().longlongUserData("zone7.", "long", 0), -9'000'000'000LL);
    // Written without an exponent: 301 digits, the point and six decimals make 308 characters.
    EXPECT_EQ(values().strUserData("zone7.", "huge", "").size(), 308u);
    EXPECT_TRUE(values().getUserData(false, fifth));
    EXPECT_EQ(values().getUserData(0, {"zone7.", "UnLock_Key", "12", "3"}), 12);
    EXPECT_TRUE(values().getUserData(true, {"zone7.", "UnLock_Key", "6"}));

    EXPECT_TRUE(values().deleteUserData("zone7.", "flag"));
    EXPECT_FALSE(values().deleteUserData("zone7.", "flag"));
    EXPECT_EQ(values().getUserData("none", fifth), "none");
}

TEST(UserData, FileIsScrambledXmlWithTheNamesAsTheyAre) {
    Stage stage;
    values().setUserData(true, {"a", "5"});
    std::string text = UserData::readFileData("mud.data");
    for (char& byte : text) byte ^= 0x5A;
    // XML names may not begin with a digit, so a strict parser would refuse the element 5; the key
    // is kept as it is all the same.
    EXPECT_EQ(text, "<a>\n    <5 default_key=\"true\"/>\n</a>\n");

    // Under another key the file can't be read and the default comes back, but it isn't
    // overwritten: the old key finds the value again.
    GameSettings::get().local_file_key = 0x33;
    stage.restart();
    EXPECT_FALSE(values().getUserData(false, {"a", "5"}));
    GameSettings::get().local_file_key = 0x5A;
    stage.restart();
    EXPECT_TRUE(values().getUserData(false, {"a", "5"}));
}

TEST(ConfigUtils, StartsFromTheTemplateAndKeepsChanges) {
    Stage stage;
    EXPECT_EQ(settings().getValue("is_music_on"), "on");
    settings().setValue("is_music_on", "off");
    settings().setValue("no_such_setting", "1");
    stage.restart();
    EXPECT_EQ(settings().getValue("is_music_on"), "off");
    EXPECT_EQ(settings().getConfig("no_such_setting"), nullptr);
    EXPECT_FALSE(settings().getValue("version").empty());

    for (const char* damaged : {"", "<config><item name=", "<config/>"}) {  // the template again
        std::ofstream(stage.folder() + "configFile0.xml") << damaged;
        stage.restart();
        EXPECT_EQ(settings().getValue("is_music_on"), "on") << damaged;
        settings().setValue("is_music_on", "off");
        stage.restart();
        EXPECT_EQ(settings().getValue("is_music_on"), "off") << damaged;
    }
}

TEST(LocalFiles, FailedSaveKeepsTheOldFile) {
    Stage stage;
    values().setUserData("a", "n", 1);
    settings().setValue("version", "1.0");
    {
        // The end of this block brings the folder back before the restart reads the files.
        const Unwritable folder(stage.folder());
        values().setUserData("a", "n", 2);
        settings().setValue("version", "2.0");
        EXPECT_FALSE(ConfigUtils::saveFile("x", "record"));
    }
    stage.restart();
    EXPECT_EQ(values().intUserData("a", "n", 0), 1);
    EXPECT_EQ(settings().getValue("version"), "1.0");
}

TEST(LocalFiles, SurviveAKillAtAnyMoment) {
    Stage stage;
    // Makes the files long enough for a save to take time, so that a kill can land in the middle
    // of one.
    const std::string filler(20'000, 'x');
    const auto save = [](int n) {
        values().setUserData("a", "n", n);
        settings().setValue("version", std::to_string(n));
    };
    values().setUserData("a", "filler", filler.c_str());
    settings().setValue("update_ip", filler);
    const auto start = std::chrono::steady_clock::now();
    save(0);
    const auto duration = std::chrono::steady_clock::now() - start;

    constexpr int kRounds = 30;
    int saved = 0;
    for (int round = 0; round < kRounds; ++round) {
        // The parent must not touch the stores between this and the kill: its first read
        // afterwards then loads what the child left on disk.
        stage.restart();
        int line[2];
        ASSERT_EQ(pipe(line), 0);
        const pid_t player = fork();
        if (player == 0) {
            for (int n = saved + 1;; ++n) {
                save(n);
                if (write(line[1], "", 1) != 1) _exit(1);
            }
        }
        char done;
        EXPECT_EQ(read(line[0], &done, 1), 1);  // one save is complete; the kill comes somewhere in the next ones
        // Goes from no wait to nearly two saves: round 15 sleeps one duration, round 29 about 1.93
        // of it.
        std::this_thread::sleep_for(duration * round * 2 / kRounds);
        kill(player, SIGKILL);
        waitpid(player, nullptr, 0);
        close(line[0]);
        close(line[1]);

        const int now = values().intUserData("a", "n", -1);
        EXPECT_GT(now, saved);
        EXPECT_EQ(values().strUserData("a", "filler", ""), filler);
        EXPECT_EQ(settings().getValue("update_ip"), filler);
        saved = now;
    }
}

TEST(AudioService, PlaysByThePlayersSwitches) {
    Stage stage;
    settings().setValue("is_music_on", "off");
    AudioService* sound = AudioService::sharePlayMusic();
    sound->playerMusicByType("home.mp3");
    sound->playEffectBySpeed("button_press.mp3", 0);  // a skipped battle
    sound->playEffectByType("no_such_sound.mp3");
    EXPECT_TRUE(stage.sounds.empty());
    sound->playEffectBySpeed("button_press.mp3", 0.5f);
    ASSERT_EQ(stage.sounds.size(), 1u);
    // The pitch is the inverse of the speed: 1 / 0.5 = 2.
    EXPECT_EQ(stage.sounds[0].pitch, 2);

    settings().setValue("is_music_on", "on");
    settings().setValue("is_effect_on", "On");  // only "on" is on
    stage.restart();
    sound = AudioService::sharePlayMusic();
    sound->playEffectByType("button_press.mp3");
    sound->setVolume(0.05f);
    sound->playerMusicByType("home.mp3");
    // The list goes on over the restart: one effect from before and now the music; the effect
    // under "On" added nothing.
    ASSERT_EQ(stage.sounds.size(), 2u);
    EXPECT_TRUE(stage.sounds[1].music && stage.sounds[1].loop);
    EXPECT_FLOAT_EQ(engine::Audio::instance().musicVolume(), 0.05f);
}
