#include <gtest/gtest.h>

#include "base/SafeTextureCache.h"
#include "cipher/ResourceCipher.h"
#include "engine/io/Files.h"
#include "engine/render/Texture.h"

TEST(Package, HoldsEncipheredFilesThatReadPlain) {
    engine::Files& files = engine::Files::instance();
    files.setResourceRoot(PACKAGE);
    files.setSearchPaths({"res/1024/image/share", "res/data"});
    const std::string picture = files.fullPath("kit_panel.png");
    EXPECT_TRUE(engine::Bitmap::load(picture).empty());
    EXPECT_FALSE(files.readText("codeContent.xml").starts_with("<"));

    files.setReadHook(decodeFile);
    EXPECT_FALSE(engine::Bitmap::load(picture).empty());
    for (const char* table : {"codeContent.xml", "mysteryGiftLowCfg.xml", "general.xml"}) {
        const std::string text = files.readText(table);
        EXPECT_TRUE(text.starts_with("<") && text.find_last_of('>') + 2 >= text.size()) << table;
    }
    files.setReadHook(nullptr);
}

TEST(SafeTextureCache, TheFirstEntryStays) {
    auto* a = reinterpret_cast<engine::Texture*>(0x100);
    auto* b = reinterpret_cast<engine::Texture*>(0x200);
    SafeTextureCache cache;
    cache.insertTexture(a, "p.png");
    cache.insertTexture(b, "p.png");
    EXPECT_EQ(cache.getTexture("p.png"), a);
    EXPECT_EQ(cache.getPath(b), "p.png");
    cache.eraseTexture(a, "");
    EXPECT_EQ(cache.getTexture("p.png"), nullptr);
    EXPECT_EQ(cache.getPath(a), "");
}
