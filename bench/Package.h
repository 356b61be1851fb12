#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>
#include <vector>

#include "cipher/ResourceCipher.h"
#include "engine/app/Application.h"
#include "engine/core/Director.h"
#include "engine/io/Files.h"

/// Makes the package's files readable, as the game does at its start.
inline engine::Files& openPackage() {
    engine::Files& files = engine::Files::instance();
    files.setReadHook(&decodeFile);
    files.setResourceRoot(PACKAGE_FOLDER);
    std::vector<std::string> folders;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(PACKAGE_FOLDER)) {
        if (entry.is_directory()) folders.push_back(entry.path());
    }
    files.setSearchPaths(folders);
    return files;
}

/// The package, an empty folder for saves and a silent window off the screen, for as long as it lives.
class Shell {
public:
    Shell() {
        setenv("ALSOFT_DRIVERS", "null", 1);
        openPackage().setWritablePath(std::string(mkdtemp(save_.data())) + "/");
        engine::Window::instance().open("measure", 1136, 640, engine::Window::Mode::OffScreen);
    }
    ~Shell() {
        engine::Director::instance().shutdown();
        std::filesystem::remove_all(save_);
    }
    explicit operator bool() const { return engine::Window::instance().isOpen(); }

private:
    std::string save_ = std::filesystem::temp_directory_path() / "measure-XXXXXX";
};
