/*
 * Checks how pictures, frame sheets, particle effects and fonts are read from files: whole ones
 * give known results, and broken or missing ones are refused without taking the program down.
 * Helpers build PNG and JPEG data in memory, other pictures come from cells(), and the tests write
 * their files into the folder of their Canvas. Background loads are answered only while frames
 * run, so those tests step frames until the answers have come. The texture and frame caches are
 * shared instances, which is why some tests empty them midway.
 */
#include <cstdio>  // jpeglib.h needs it
//
#include <jpeglib.h>
#include <png.h>

#include <chrono>
#include <cstdlib>
#include <fstream>
#include <sstream>
#include <thread>

#include "engine_render/Canvas.h"

using namespace engine;

namespace {

// Reads in binary mode, so that no byte is translated. A file that can't be opened gives an empty
// string.
std::string bytesOf(const std::string& path) {
    std::ostringstream bytes;
    bytes << std::ifstream(path, std::ios::binary).rdbuf();
    return bytes.str();
}

/// A PNG of nothing but pixels, all rows with that filter.
std::string barePng(Bitmap bitmap, int filter) {
    std::string bytes;
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    // libpng takes a plain function pointer, so the lambda can't capture; it gets the string back
    // through the io pointer that png_set_write_fn stores.
    const auto append = [](png_structp to, png_bytep data, std::size_t size) {
        static_cast<std::string*>(png_get_io_ptr(to))->append(reinterpret_cast<char*>(data), size);
    };
    png_set_write_fn(png, &bytes, append, [](png_structp) {});
    // Without this libpng would choose the filters itself. Fixing one for all rows lets the caller
    // pick which unfiltering the decoder has to do.
    png_set_filter(png, 0, filter);
    png_set_IHDR(png, info, bitmap.width, bitmap.height, 8, PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE, 0, 0);
    png_write_info(png, info);
    for (int y = 0; y < bitmap.height; ++y) png_write_row(png, &bitmap.rgba[y * bitmap.width * 4]);
    png_write_end(png, nullptr);
    png_destroy_write_struct(&png, &info);
    return bytes;
}

/// A red JPEG picture of 8 x 8 pixels.
std::string redJpeg() {
    jpeg_compress_struct info{};
    jpeg_error_mgr errors;
    info.err = jpeg_std_error(&errors);
    jpeg_create_compress(&info);
    // A null buffer of size 0 tells jpeg_mem_dest to allocate and enlarge the memory itself. The
    // caller owns the result and has to free it.
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&info, &bytes, &size);
    info.image_width = info.image_height = 8;
    info.input_components = 3;
    info.in_color_space = JCS_RGB;
    // The defaults depend on in_color_space, so that has to be set before.
    jpeg_set_defaults(&info);
    jpeg_start_compress(&info, TRUE);
    std::string row;
    // The length is given because a string made from the bare literal would end at its first zero
    // byte.
    for (int x = 0; x < 8; ++x) row += std::string("\xFF\0\0", 3);
    auto* line = reinterpret_cast<JSAMPROW>(row.data());
    while (info.next_scanline < info.image_height) jpeg_write_scanlines(&info, &line, 1);
    jpeg_finish_compress(&info);
    jpeg_destroy_compress(&info);
    // Pointer and size are final only once compression has finished; the bytes are copied before
    // the buffer is freed.
    const std::string jpeg(reinterpret_cast<char*>(bytes), size);
    std::free(bytes);
    return jpeg;
}

}  // namespace

TEST(Bitmap, OnlyWholePicturesAreTaken) {
    Canvas canvas;
    const std::string path = canvas.folder() + "whole.png";
    // The last cell is fully transparent but has a colour, so saving and loading must neither drop
    // nor multiply colours by their opacity.
    const Bitmap drawn = cells(2, {kRed, {10, 20, 30, 40}, kBlue, {1, 2, 3, 0}}, 9);
    ASSERT_TRUE(drawn.save(path));
    EXPECT_EQ(Bitmap::load(path).rgba, drawn.rgba);
    const std::string png = bytesOf(path), jpeg = redJpeg(), plain = barePng(drawn, PNG_FILTER_NONE);
    for (const std::string& bare : {plain, barePng(drawn, PNG_FILTER_SUB)}) {
        EXPECT_EQ(Bitmap::decode(bare.data(), bare.size()).rgba, drawn.rgba);
    }
    const Bitmap red = Bitmap::decode(jpeg.data(), jpeg.size());
    ASSERT_EQ(red.width, 8);
    // JPEG loses a little, so the red gets some room. It has no opacity either, and the decoder
    // fills in 255.
    EXPECT_NEAR(red.rgba[0], 254, 2);
    EXPECT_EQ(red.rgba[3], 255);

    // Behind the last pixels PNG has an empty chunk of 12 bytes, JPEG a mark of 2.
    for (const auto& [whole, end] : {std::pair{png, 12u}, {plain, 12u}, {jpeg, 2u}}) {
        // Tries each beginning of the data, from no bytes at all up to one byte short of the end
        // piece. Cuts within the end piece aren't tried, since all pixels are there by then.
        for (std::size_t size = 0; size < whole.size() - end; ++size) {
            const std::string cut = whole.substr(0, size);  // its own memory, so that reading on is noticed
            EXPECT_TRUE(Bitmap::decode(cut.data(), cut.size()).empty()) << size << " of " << whole.size();
        }
        for (std::size_t at = 0; at < whole.size(); ++at) {  // garbled: any result, but no harm
            std::string garbled = whole;
            // 0xA5 has bits set, so the exclusive or changes the byte whatever its value was.
            garbled[at] = static_cast<char>(garbled[at] ^ 0xA5);
            Bitmap::decode(garbled.data(), garbled.size());
        }
    }
}

TEST(Textures, MissingOnesAreQuietAndBrokenOnesLoggedOnce) {
    Canvas canvas;
    const auto lines = [&] { return canvas.driver.logLines().size(); };
    const std::size_t before = lines();
    // The sprite is made all the same and only lacks its frame, so callers get an object even for
    // a missing picture.
    EXPECT_FALSE(Sprite::create("nowhere.png")->frame());
    EXPECT_FALSE(Sprite::createWithFrame("nowhere")->frame());
    EXPECT_FALSE(FrameCache::instance().addSheet("nowhere.plist"));
    EXPECT_EQ(lines(), before);
    // It starts like a PNG but holds no picture. Unlike a missing file it leaves a line in the
    // log.
    EXPECT_FALSE(Sprite::create(canvas.file("broken.png", "\x89PNG, or so it says"))->frame());
    EXPECT_EQ(lines(), before + 1);
}

TEST(Textures, BackgroundLoadsAnswerInOrderOnLaterFrames) {
    Canvas canvas;
    const std::string red = canvas.folder() + "red.png", blue = canvas.folder() + "blue.png";
    cells(1, {kRed}, 300).save(red);
    cells(1, {kBlue}, 4).save(blue);
    std::vector<int> answers;
    // `dead` is the only holder of its object, so clearing it below destroys the target while its
    // load is still under way.
    Ref<Object> owner = make<Object>(), dead = make<Object>();
    TextureCache& cache = TextureCache::instance();
    const auto load = [&](const std::string& file, Object* target) {
        // Width stands for the picture: 300 for red, 4 for blue, and 0 when the load failed and
        // the texture is null.
        cache.loadInBackground(file, {target, [&](Texture* t) { answers.push_back(t ? t->width() : 0); }});
    };
    load(red, owner);
    load(canvas.file("bad.png", "no picture"), owner);
    load(blue, dead);
    load(blue, owner);
    load(red, owner);
    dead = nullptr;
    EXPECT_TRUE(answers.empty());
    // Five loads give four answers, as the one for the dead target is dropped. The order is that
    // of the calls, although the small blue picture takes less decoding than the red one before
    // it.
    canvas.waitUntil([&] { return answers.size() == 4; });
    load(blue, owner);
    // Blue is in the cache by now, yet the callback must not run inside the call that asks for it.
    EXPECT_EQ(answers, (std::vector{300, 0, 4, 300})) << "cached ones wait for the next frame too";
    EXPECT_EQ(cache.find(red)->width(), 300);
    // Nothing shows the blue texture, but an unanswered request still counts as use.
    cache.removeUnused();
    EXPECT_TRUE(cache.find(blue)) << "it was asked for before";
    canvas.waitUntil([&] { return answers.size() == 5; });

    // What was asked before a restart is neither answered nor in the way.
    cache.removeAll();
    load(red, owner);
    // Red is still being loaded when the director shuts down. Neither its answer nor its texture
    // may turn up in the new run.
    Director::instance().shutdown();
    Director::instance().run(Scene::create());
    answers.clear();
    load(blue, owner);
    canvas.waitUntil([&] { return !answers.empty(); });
    EXPECT_EQ(answers, std::vector{4});
    EXPECT_FALSE(cache.find(red));
}

TEST(Textures, LargeOnesReachTheGraphicsCardOneAFrame) {
    Canvas canvas;
    int answers = 0;
    for (const char* name : {"a.png", "b.png", "c.png"}) {
        cells(1, {kRed}, 800).save(canvas.folder() + name);
        TextureCache::instance().loadInBackground(canvas.folder() + name, [&](Texture*) { ++answers; });
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(300));  // enough to decode them all
    canvas.frames(1);
    // Even with all three decoded, one frame may hand over one at most. None is accepted too, in
    // case decoding took longer than the sleep.
    EXPECT_LE(answers, 1);
    EXPECT_TRUE(canvas.waitUntil([&] { return answers == 3; }));
}

TEST(Sheets, AreTakenWholeOrNotAtAll) {
    Canvas canvas;
    cells(2, {kRed, kGreen}, 10).save(canvas.folder() + "sheet.png");
    // After its name a frame has the place and size in the picture, the offset, and the whole size
    // before trimming. The picture is 20 x 10 here.
    const std::string good =
        "sheet sheet.png\nframe red.png 0 0 10 10 5 5 20 20\nframe green.png 10 0 10 10 0 0 10 10\n";
    FrameCache& cache = FrameCache::instance();
    const char* broken[] = {
        "",
        "frame a 0 0 1 1 0 0 1 1\n",
        "sheet sheet.png\nframe a 0 0 1 1 0 0 1\n",
        "sheet sheet.png\nframe a 0 0 1 1 0 0 1 1 1\n",
        "sheet sheet.png\nframe a 0 0 1x 1 0 0 1 1\n",
        "sheet sheet.png\nframe a -1 0 1 1 0 0 1 1\n",
        "sheet sheet.png\nframe a 0 0 99999999999 1 0 0 1 1\n",
        "sheet sheet.png\nframe a 15 0 10 10 0 0 10 10\n",
        "sheet sheet.png\nframe a 0 0 10 10 5 0 10 10\n",
        "sheet sheet.png\nsomething else\n",
        "sheet nowhere.png\nframe a 0 0 1 1 0 0 1 1\n",
    };
    // The texts break one rule each, such as a number too many or too few, trailing letters, a
    // negative or overflowing value, 15 + 10 beyond the width of 20, or offset 5 + 10 beyond the
    // whole 10. All use the same path, so a refusal must not be remembered: each has to be logged
    // anew.
    for (const char* text : broken) {
        const std::size_t before = canvas.driver.logLines().size();
        EXPECT_FALSE(cache.addSheet(canvas.file("broken.plist", text))) << text;
        EXPECT_EQ(canvas.driver.logLines().size(), before + 1) << text;
        EXPECT_EQ(cache.frame("a"), nullptr) << text;
    }

    const std::string sheet = canvas.file("good.plist", good);
    ASSERT_TRUE(cache.addSheet(sheet));
    EXPECT_TRUE(cache.addSheet(sheet));
    const Ref<Sprite> shown = Sprite::createWithFrame("red.png");
    EXPECT_EQ(shown->size(), (Size{20, 20}));
    shown->setPosition(100, 100);
    canvas.scene()->addChild(shown);
    // The sprite holds the red frame, but nobody holds the green one.
    cache.removeUnused();
    EXPECT_EQ(cache.frame("green.png"), nullptr);
    // The sheet was added before, yet it has to be read again because one of its frames is gone.
    EXPECT_TRUE(cache.addSheet(sheet)) << "what was thrown out comes back";
    EXPECT_NE(cache.frame("green.png"), nullptr);
    cache.removeSheet(sheet);
    // Both caches have let go now, so the sprite's own reference has to keep the frame and its
    // texture alive.
    TextureCache::instance().removeAll();
    EXPECT_EQ(cache.frame("red.png"), nullptr);
    canvas.look();
    // The whole 20 x 20 spans 90 to 110 around 100. The offset of 5 puts the trimmed 10 x 10 at
    // 95.
    EXPECT_EQ(canvas.inked(), (Rect{95, 95, 10, 10})) << "what is shown survives";
}

TEST(Particles, PlayOnceOrForEverFromWholeFilesOnly) {
    Canvas canvas;
    cells(1, {kWhite}, 4).save(canvas.folder() + "dot.png");
    const std::string head = "particle\ntexture " + canvas.folder() + "dot.png\ncount 20\nspeed 100\nangleVar 180\n";
    for (const char* line : {"nonsense 3", "count many", "blend", "startColor", "count 1e30"}) {
        // An unknown word, a value that is no number, missing values and a count out of range each
        // spoil the whole file. The result is still an object, just one that emits nothing.
        EXPECT_FALSE(Particles::create(canvas.file("broken.plist", head + line))->isEmitting()) << line;
    }
    EXPECT_FALSE(Particles::create(canvas.file("empty.plist", ""))->isEmitting());
    const Ref<Particles> once =
        Particles::create(canvas.file("once.plist", head + "duration 0.2\nlife 0.3\nblend add"));
    const Ref<Particles> endless = Particles::create(canvas.file("endless.plist", head + "duration -1\nlife 0.3"));
    ASSERT_TRUE(once && endless);
    once->setPosition(200, 300);
    endless->setPosition(900, 300);
    canvas.scene()->addChild(once);
    canvas.scene()->addChild(endless);
    canvas.frames(10);
    canvas.look();
    // Ink left of 300 can only come from the effect at 200, as the other one stands at 900.
    EXPECT_LT(canvas.inked().minX(), 300);
    canvas.seconds(1);
    canvas.look();
    EXPECT_FALSE(once->isEmitting());
    EXPECT_TRUE(endless->isEmitting());
    // At speed 100 a life of 0.3 carries a particle about 30 points, so the endless effect stays
    // well to the right of 800.
    EXPECT_GT(canvas.inked().minX(), 800);
}

TEST(Fonts, ABrokenFontFileGivesThePackagedOne) {
    Canvas canvas;
    const Size packaged = Text::measure("江", {});
    // Neither an unreadable file nor a font name without a file is an error for the caller: both
    // measure like the default style.
    EXPECT_EQ(Text::measure("江", {.font = canvas.file("broken.ttf", "no font at all")}), packaged);
    EXPECT_EQ(Text::measure("江", {.font = "Helvetica-Bold"}), packaged);
}
