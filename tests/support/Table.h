#pragma once

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <string>

#include "cipher/ResourceCipher.h"
#include "engine/io/Files.h"
#include "engine/render/Texture.h"
#include "support/Stage.h"

/// A stage on which a test can put tables of its own; they win over the packed ones.
///
///     Tables tables{{"general.xml", "<t><r code='1' name='a'/></t>"}};
///     GeneralCfgUtils reader;
struct Tables : Stage {
    Tables(std::initializer_list<std::pair<const char*, const char*>> files = {}) {
        std::filesystem::create_directories(folder() + "res");
        for (const auto& [name, text] : files) {
            std::ofstream(folder() + "res/" + name) << text;
            if (resourceMark(name) != ResourceMark::Plain) resourceCipherOn = false;  // this one isn't enciphered
        }
    }
    ~Tables() { resourceCipherOn = true; }
};

/// While it lives, the game's one reader of a table holds this text instead.
template <class Reader>
class OtherTable {
public:
    OtherTable(Stage& stage, Reader* reader, const std::string& file, const std::string& text)
        : reader_(reader), path_(stage.folder() + "res/" + file) {
        std::filesystem::create_directories(stage.folder() + "res");
        std::ofstream(path_) << text;
        resourceCipherOn = false;
        readAnew();
        resourceCipherOn = true;
    }
    ~OtherTable() {
        std::filesystem::remove(path_);
        readAnew();
    }

private:
    void readAnew() {
        std::destroy_at(reader_);
        std::construct_at(reader_);
    }
    Reader* reader_;
    std::string path_;
};

/// For the rest of the test the game finds no resource whose name begins in one of these ways.
inline void loseResources(Stage& stage, std::initializer_list<const char*> beginnings) {
    namespace fs = std::filesystem;
    engine::Files& files = engine::Files::instance();
    const fs::path lean = stage.folder() + "lean";
    fs::create_directory(lean);
    for (const auto& file : fs::recursive_directory_iterator(files.resourceRoot())) {
        const std::string name = file.path().filename();
        const bool lost = std::ranges::any_of(beginnings, [&](const char* start) { return name.starts_with(start); });
        if (file.is_regular_file() && !lost) fs::create_symlink(file.path(), lean / name);
    }
    files.setResourceRoot(lean);
    files.setSearchPaths({""});
    engine::FrameCache::instance().removeAll();
}
