#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "cipher/ResourceCipher.h"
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
