/*
 * Checks that pictures and sheets load in the background of running frames, and that chosen sheets
 * survive removal from the frame cache. Each test writes its own files into the stage's folder,
 * queues them on a small screen object and runs frames until the loader has counted them. The
 * cipher switch and the caches are shared with other tests, so the fixture and the last test put
 * them back.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "cipher/ResourceCipher.h"
#include "engine/io/Files.h"
#include "support/Stage.h"
#include "uiCommon/control/LoadImages.h"
#include "uiCommon/control/ProtectedFrameCache.h"

using engine::Files;
using engine::FrameCache;
using engine::TextureCache;

namespace {

// Writes both callbacks into one string, so a single comparison checks that each came once and in
// the right order.
struct Screen : engine::Object, LoadImages {
    void ready() { calls += "ready "; }
    void LoadFileEnd() override { calls += "end "; }
    std::string calls;
};

/// Pictures that a test writes aren't enciphered.
struct Preloader : testing::Test {
    void SetUp() override { resourceCipherOn = false; }
    void TearDown() override {
        // Sheets of one test must not be found by the next, and the switch goes back on for tests
        // that read enciphered files.
        FrameCache::instance().removeAll();
        resourceCipherOn = true;
    }
};

/// A picture, and a sheet with one frame that has its name.
void writeSheet(const Stage& stage, const std::string& name, int side = 64, bool withSheet = true) {
    const std::string path = stage.folder() + "res/" + name;
    Files::instance().makeFolder(stage.folder() + "res");
    engine::Bitmap bitmap{side, side};
    bitmap.rgba.assign(static_cast<std::size_t>(side * side * 4), 200);
    // A failure here leaves only this function; the calling test goes on.
    ASSERT_TRUE(bitmap.save(path + ".png"));
    // The frame takes the name without an extension and covers 8 x 8, so the picture must be at
    // least that large.
    if (withSheet) std::ofstream(path + ".plist") << "sheet " << name << ".png\nframe " << name << " 0 0 8 8 0 0 8 8\n";
}

}  // namespace

TEST_F(Preloader, TwentySheetsLoadWhileTheScreenMoves) {
    Stage stage;
    const auto screen = engine::make<Screen>();
    for (int i = 0; i < 20; ++i) {
        const std::string name = "sheet" + std::to_string(i);
        writeSheet(stage, name, 512);
        screen->addPreFile(name + ".png");
    }
    screen->addPreFile("missing.png");
    // The missing file is turned away when it is added, not counted as a failure later.
    EXPECT_EQ(screen->queuedFiles(), 20);
    screen->LoadBegin({screen, &Screen::ready});
    EXPECT_EQ(screen->loadedFiles(), 0);
    int frames = 0;
    // The increment comes first and is never nought, so it counts the frames without changing the
    // condition.
    ASSERT_TRUE(stage.waitUntil([&] { return ++frames && screen->loadedFiles() == 20; }));
    EXPECT_GT(frames, 5);
    stage.frames(5);
    EXPECT_EQ(screen->calls, "ready end ");
    EXPECT_TRUE(FrameCache::instance().frame("sheet19"));
    // A picture that came with a sheet is reached through its frames and not by its own name; one
    // without a sheet, as in the next test, is.
    EXPECT_FALSE(TextureCache::instance().find("sheet19.png"));
}

TEST_F(Preloader, ABrokenPictureCountsAndNothingComesToAClosedScreen) {
    Stage stage;
    const auto screen = engine::make<Screen>();
    screen->LoadBegin({screen, &Screen::ready});
    EXPECT_EQ(screen->calls, "ready end ") << "at once without files";
    screen->calls.clear();

    writeSheet(stage, "whole", 64, false);
    std::ofstream(stage.folder() + "res/cut.png") << "no picture";
    std::ofstream(stage.folder() + "res/x") << "no name either";
    // One good picture, one with broken content and one whose name has no extension. Each must
    // count as loaded, or the screen would wait for ever.
    for (const char* file : {"whole.png", "cut.png", "x"}) screen->addPreFile(file);
    screen->LoadBegin({screen, &Screen::ready});
    ASSERT_TRUE(stage.waitUntil([&] { return !screen->calls.empty(); }));
    stage.frames(5);
    EXPECT_EQ(screen->calls, "ready end ");
    EXPECT_EQ(screen->loadedFiles(), 3);
    EXPECT_TRUE(TextureCache::instance().find("whole.png"));

    auto closed = engine::make<Screen>();
    for (int i = 0; i < 10; ++i) closed->addPreFile("whole.png");
    closed->LoadBegin({closed, &Screen::ready});
    // Gives up the test's hold on the screen while its ten files are still on their way.
    closed = nullptr;
    screen->LoadBegin({screen, &Screen::ready});  // comes after those ten
    ASSERT_TRUE(stage.waitUntil([&] { return screen->loadedFiles() == 3; }));
}

TEST_F(Preloader, ProtectedSheetsStay) {
    Stage stage;
    ProtectedFrameCache* cache = ProtectedFrameCache::getInstance();
    for (const char* name : {"kept", "left"}) {
        writeSheet(stage, name);
        EXPECT_TRUE(cache->addSheet(std::string(name) + ".plist"));
    }
    cache->protectedSheets = {"kept.plist"};
    for (const char* sheet : {"kept.plist", "left.plist"}) cache->removeSpriteFramesFromFile(sheet);
    EXPECT_TRUE(cache->getSpriteFrameByName("kept"));
    EXPECT_FALSE(cache->getSpriteFrameByName("left"));
    // The cache is a single instance that outlives the test, so the protection is lifted and the
    // frames are dropped.
    cache->protectedSheets.clear();
    cache->removeAll();
}
