/*
 * Plays the update at the splash screen: the server offers packages, the game downloads and
 * unpacks them one version at a time, and the login opens when nothing is left to fetch. offer()
 * builds a package and announces it, openSplash() starts the check, and accept() agrees to one
 * download. Further tests damage packages, files or answers and check that the player still gets
 * to the login or to a dialog. Installed files and the stored version have to agree, which is why
 * several tests look at both.
 */
#include <sys/inotify.h>
#include <unistd.h>
#include <zip.h>

#include <filesystem>
#include <fstream>

#include "data/ConfigUtils.h"
#include "engine/app/Application.h"
#include "engine/core/Director.h"
#include "engine/io/Files.h"
#include "engine/render/Texture.h"
#include "login/LoginRoad.h"
#include "platform/VEXASdk.h"
#include "uiLogin/LoginService.h"
#include "uiLogin/NoticeLayer.h"
#include "uiLogin/WelcomeLayer.h"

using engine::Files;

namespace {

class Update : public LoginRoad {
protected:
    // This runs before the fixture's own destructor, while options still holds the folder's name.
    ~Update() override { std::filesystem::remove_all(options.packages); }
    void openSplash() { engine::Director::instance().replace(WelcomeLayer::scene()); }
    /// A package with one file; the next older client is offered it.
    void offer(const std::string& version, const std::string& name, const std::vector<std::uint8_t>& content) {
        const std::string path = options.packages + "/" + version + ".zip";
        std::filesystem::create_directories(options.packages);
        zip_t* zip = zip_open(path.c_str(), ZIP_CREATE, nullptr);
        // The zip library gets a pointer to the content and, with the last argument of the source
        // at 0, doesn't free it. It reads the bytes in zip_close(), so content has to live until
        // then.
        zip_file_add(zip, name.c_str(), zip_source_buffer(zip, content.data(), content.size(), 0), 0);
        zip_close(zip);
        EXPECT_EQ(server.run("package " + version + " " + version + ".zip"), "ok");
    }
    void accept() {
        stage.waitText("Detail", "发现新资源");
        stage.tap("ok");
    }
    static std::vector<std::uint8_t> bytes(const std::string& text) { return {text.begin(), text.end()}; }
};

}  // namespace

TEST_F(Update, TwoPackagesInARowReachTheScreen) {
    // As packed: the game deciphers what it unpacks.
    std::vector<std::uint8_t> picture;
    Files::instance().readRaw(Files::instance().fullPath("v1_loading.png"), picture);
    offer("1.1.0", "v1_login_title.png", picture);
    offer("1.2.0", "bulletinBoard.csb",
          bytes("panel -\n  scroll ScrollView\n  text text1 at 300 300 text \"新公告\"\n  button close at 9 9\n"));
    openSplash();
    stage.waitText("Detail", "发现新资源，需要更新");
    stage.tap("ok");
    stage.waitFor("update");
    stage.waitText("Detail", "发现新资源");
    // A tap beside the dialog closes it without an answer and leaves the splash idle, with neither
    // a login nor a new dialog. The next tap brings the question back.
    stage.tap("100,600");  // beside the box: it stays idle, as does the update window
    stage.seconds(1);
    EXPECT_FALSE(stage.driver.find("Button_Enter") || stage.driver.find("Detail"));
    stage.tap("100,600");
    stage.waitText("Detail", "发现新资源");

    // The next start asks again, from the version that is installed.
    openSplash();
    // Only 1.2.0 is still to come, so a single "ok" is enough here.
    stage.waitText("Detail", "发现新资源");
    stage.tap("ok");
    stage.tap("100,600");  // beside the bar
    stage.waitFor("\"新公告\"");
    stage.waitText("Label_15", "1.2.0");
    // The title was delivered with the bytes of the loading picture, so equal sizes show that the
    // installed file is used in place of the packaged one.
    EXPECT_EQ(engine::TextureCache::instance().load("v1_login_title.png")->size(),
              engine::TextureCache::instance().load("v1_loading.png")->size());

    // Offered again what it has, it goes on without a download.
    server.run(R"(update {"C":"002","P":"http://nowhere.example/a.zip"})");
    openSplash();
    stage.waitText("Detail", "发现新资源，需要更新0kb");
    stage.tap("ok");
    stage.waitFor("Button_Enter");
}

TEST_F(Update, AFailedDownloadStartsAfresh) {
    // The path of this entry leads out of the folder, so the installation fails and nothing may
    // appear there.
    offer("1.1.0", "../outside", bytes("x"));
    std::filesystem::create_directories(stage.folder() + "kept");
    std::filesystem::create_directories(stage.folder() + "res");
    // Clearing "res" has to remove the link itself and leave the folder it points to alone.
    std::filesystem::create_directory_symlink(stage.folder() + "kept", stage.folder() + "res/link");
    openSplash();
    stage.tap("ok");
    stage.waitFor("update");
    stage.waitText("Detail", "");
    server.run(R"(update {"C":"000"})");
    stage.tap("ok");
    stage.waitFor("Button_Enter");
    EXPECT_FALSE(std::filesystem::exists(stage.folder() + "outside"));
    EXPECT_FALSE(std::filesystem::exists(stage.folder() + "res/link"));
    EXPECT_TRUE(std::filesystem::exists(stage.folder() + "kept"));
}

TEST_F(Update, AfterAFailedDownloadTheEarlierPackagesComeAgain) {
    offer("1.1.0", "first", bytes("1"));
    offer("1.2.0", "second", bytes("2"));
    const std::string second = options.packages + "/1.2.0.zip";
    std::filesystem::copy_file(second, second + ".whole");
    // Twenty bytes are too few for a readable archive, so the second installation fails after the
    // first has succeeded. The whole copy is put back before the next attempt.
    std::filesystem::resize_file(second, 20);
    openSplash();
    accept();
    accept();
    stage.waitFor("ok");
    std::filesystem::rename(second + ".whole", second);
    stage.tap("ok");
    // The failure has cleared the first package too, so both are asked for again. The text "12"
    // shows that both files are back.
    accept();
    accept();
    stage.waitText("Label_15", "1.2.0");
    EXPECT_EQ(Files::instance().readText("first") + Files::instance().readText("second"), "12");
}

TEST_F(Update, BeforeTheFilesGoTheirVersionIsForgotten) {
    offer("1.1.0", "first", bytes("1"));
    offer("1.2.0", "second", {});
    std::filesystem::resize_file(options.packages + "/1.2.0.zip", 20);
    openSplash();
    accept();
    accept();
    stage.waitFor("ok");
    // The watches start just before the tap, so they see only what the clean-up does: files moved
    // into place in the main folder, and files deleted in "res". One watcher for both keeps the
    // events in the order they happened.
    const int watcher = inotify_init1(IN_NONBLOCK);
    inotify_add_watch(watcher, stage.folder().c_str(), IN_MOVED_TO);
    inotify_add_watch(watcher, (stage.folder() + "res").c_str(), IN_DELETE);
    stage.tap("ok");
    std::string changed;
    alignas(inotify_event) char news[4096];
    // The read doesn't block. Without events it returns -1, the loop doesn't run, and the
    // comparison below fails.
    const auto size = read(watcher, news, sizeof news);
    for (ssize_t at = 0; at < size;) {
        const auto& event = reinterpret_cast<const inotify_event&>(news[at]);
        if (event.len > 0) changed += std::string(event.name) + " ";
        // The records differ in length: a fixed head and then len bytes for the name, padding
        // included.
        at += static_cast<ssize_t>(sizeof event + event.len);
    }
    close(watcher);
    // The settings with the version are saved before the first file goes. If the game stopped in
    // between, it would fetch the packages again; in the opposite order it would claim a version
    // whose files are missing.
    EXPECT_EQ(changed, "UserDefaults.txt configFile0.xml first ");
}

TEST_F(Update, ASettingThatLagsBehindWhatIsInstalledCatchesUp) {
    offer("1.1.0", "first", bytes("1"));
    openSplash();
    accept();
    stage.waitText("Label_15", "1.1.0");
    // The setting falls back to 1.0.0 while the files of 1.1.0 stay. The game is led through 1.1.0
    // once more and then to 1.2.0, which takes two dialogs.
    ConfigUtils::shareInstance()->setValue("version", "1.0.0");
    offer("1.2.0", "second", bytes("2"));
    openSplash();
    accept();
    accept();
    stage.waitText("Label_15", "1.2.0");
}

TEST_F(Update, DamagedSplashPicturesAreSkipped) {
    std::filesystem::create_directories(stage.folder() + "res");
    for (const char* name : {"res/banner.png", "res/logo.jpg"}) std::ofstream(stage.folder() + name) << "no picture";
    openSplash();
    stage.waitFor("Button_Enter");
}

TEST_F(Update, JsonNestedWithoutEndDoesNoHarm) {
    // The brackets are balanced, but 200000 levels deep. A reader that calls itself for each level
    // without a limit would run out of stack, so every reader of outside JSON used here gets the
    // text once.
    const std::string deep = R"({"a":)" + std::string(200'000, '[') + std::string(200'000, ']') + "}";
    NoticeLayer::getInstance()->getClientRequest(deep);
    LoginService::getInstance()->setServerStd(deep);
    VEXASdkCallback::getVEXAVipInfo_callback(0, deep.c_str());
    server.run("update " + deep);
    openSplash();
    stage.waitFor("Button_Enter");
}

TEST_F(Update, ALostPackageIsAskedForAgain) {
    // The size is given in bytes and shown in kb: 1048576 / 1024 = 1024. The address leads to port
    // 1, where the download gets no connection.
    server.run(R"(update {"C":"002","S":1048576,"P":"http://)" + options.address + R"(:1/a.zip"})");
    openSplash();
    stage.waitText("Detail", "发现新资源，需要更新1024kb");
    stage.tap("ok");
    stage.waitText("Detail", "网络信号差，更新请求失败");
    stage.tap("ok");
    stage.waitFor("Button_Enter");
}

TEST_F(Update, ThreeEmptyAnswersAreOvercome) {
    // Three empty answers are asked past, and the fourth brings the dialog. With four empty ones
    // the game gives up and opens the login instead.
    for (const int count : {3, 4}) {
        for (int i = 0; i < count; ++i) server.run("update");
        server.run(R"(update {"C":"001"})");
        openSplash();
        stage.waitFor(count == 3 ? "Detail" : "Button_Enter");
    }
    EXPECT_FALSE(stage.driver.find("Detail"));
}

TEST_F(Update, OddAnswersOpenTheLogin) {
    for (const char* reply : {R"({"C":2})", "[]", "no JSON", R"({"C":"000"})"}) {
        SCOPED_TRACE(reply);
        server.run("update " + std::string(reply));
        openSplash();
        stage.waitFor("Button_Enter");
    }
    // A server that can't be reached ends like an odd answer: the login opens without a dialog.
    ConfigUtils::shareInstance()->setValue("update_ip", options.address + ":1");  // nobody listens
    openSplash();
    stage.waitFor("Button_Enter");
}

TEST_F(Update, ANewClientIsLeftToTheBrowser) {
    // Code "001" means a new client, which is handed to the browser. An address that isn't a web
    // address is only logged, and the game quits all the same.
    server.run(R"(update {"C":"001","P":"file:///etc/passwd"})");
    openSplash();
    stage.waitText("Detail", "发现新版本，是否下载？");
    stage.tap("ok");
    EXPECT_TRUE(stage.wasLogged("is no web address"));
    EXPECT_TRUE(engine::Application::isQuitting());
}
