/*
 * Brings the game up and follows the system's changes between foreground and background. The start
 * hook comes first: it installs the file decoder, starts the channel SDK, hands over the folder
 * list and constructs the application. Launching then opens the window and gives the director its
 * first scene. Going to the background stops frames, sound and the schedule; coming back starts
 * frames at once, but music and schedule only when the search paths are known.
 */
#include "base/GameApplication.h"

#include <cstdlib>
#include <ctime>

#include "base/AudioService.h"
#include "base/StartupService.h"
#include "cipher/ResourceCipher.h"
#include "data/CGameSchedule.h"
#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/core/Director.h"
#include "engine/io/Files.h"
#include "engine/render/Texture.h"
#include "platform/VEXASdk.h"
#include "uiLogin/WelcomeLayer.h"

namespace {

// The pieces join into one comma-separated string, so each but the last must end in a comma, or
// two folders melt into one name.
constexpr const char* kPackagedFolders =
    "fonts,res,res/1024,res/1024/image,res/1024/image/building,res/1024/image/building/zhengshou,"
    "res/1024/image/chengjiu,res/1024/image/embatlle,res/1024/image/event,res/1024/image/eventBuff,"
    "res/1024/image/general,res/1024/image/general/Avatar,res/1024/image/general/Card,"
    "res/1024/image/general/generalSpc,res/1024/image/general/name,res/1024/image/general/share,"
    "res/1024/image/general/share/general_iphone,res/1024/image/general/SkillName,res/1024/image/GropAction,"
    "res/1024/image/GropAction/beat,res/1024/image/GropAction/light,res/1024/image/GropAction/lock,"
    "res/1024/image/light,res/1024/image/main,res/1024/image/message,res/1024/image/NPC,"
    "res/1024/image/NPC/guanyu,res/1024/image/props,res/1024/image/seven,res/1024/image/share,"
    "res/1024/image/skill2,res/1024/image/technical,res/1024/image/VIP,res/1024/image/war,"
    "res/1024/image/war/buff,res/1024/image/war/tip,res/1024/image/welcome,res/1024/image/wujiang,"
    "res/1024/image/yizhan,res/1024/image/yizhan/zhaoyun_fall,res/1024/image/yizhan/zhaoyun_ready,"
    "res/1024/image/yizhan/zhaoyun_run,res/1024/image/yizhan/zhaoyun_stop,res/1024/particle,res/1024/titled,"
    "res/1024/titled/map2,res/1024/titled/publish,res/1024/UIv1,res/1024/UIv1/1136,res/1024/UIv1/publish,"
    "res/1024/UIv1/publish/1136,res/data,res/generalwar,res/plist,res/plist/exportFile,res/plist/xml_embattle,"
    "res/Shaders,res/sound,res/sound/embattal,res/sound/street,res/sound/war";

}  // namespace

extern "C" void appNativeInit() {
    engine::log("main: the game starts");
    // Installed before the SDK and the application start, so that the hook is in place for
    // whatever they read.
    engine::Files::instance().setReadHook(&decodeFile);
    engine::log("main: channel SDK starts");
    VEXASdk::start();
    engine::log("main: channel SDK started");
    cmesss = kPackagedFolders;
    static GameApplication application;
}

bool GameApplication::launched() {
    engine::Window& window = engine::Window::instance();
    const engine::Size size = engine::winSize();
    // A window that is open already is kept. If opening fails, the launch ends before any scene is
    // built.
    if (!window.isOpen() && !window.open("Quelta", static_cast<int>(size.width), static_cast<int>(size.height),
                                         engine::Window::Mode::Visible)) {
        return false;
    }
    setFrameInterval(1.0 / 60);
    srand48(std::time(nullptr));
    // Must precede the building of the first scene, as textures made earlier would miss this
    // default.
    engine::Texture::setDefaultFormat(engine::PixelFormat::RGBA8888);
    engine::Director::instance().run(WelcomeLayer::scene());
    return true;
}

void GameApplication::enterBackground() {
    engine::Director::instance().stopFrames();
    // Goes to the device directly: asking AudioService could create it here, and it reads its
    // switches just once, perhaps before the settings can be found.
    engine::Audio::instance().pauseMusic();
    engine::Audio::instance().pauseAllEffects();
    CGameSchedule::getInstance()->endSchedule();
}

void GameApplication::enterForeground() {
    engine::Director::instance().startFrames();
    // Before the first frame neither settings nor tables can be found, and they are read only once.
    if (StartupService::getInstance()->searchPaths().empty()) return;
    // Goes through the service, so music that the player has switched off stays silent.
    AudioService::sharePlayMusic()->resumeMusic();
    CGameSchedule::getInstance()->beginSchedule();
}
