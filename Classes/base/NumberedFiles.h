#pragma once

#include <string>
#include <vector>

#include "base/Format.h"
#include "engine/io/Files.h"

/// The files that a format names with 0, 1, 2, … as its last value, up to the first that is missing.
///
///     for (const std::string& sheet : numberedFiles("%s_%d.plist", name.c_str())) cache.addSheet(sheet);
template <class... Values>
std::vector<std::string> numberedFiles(const char* format, Values... before) {
    std::vector<std::string> files;
    for (int number = 0;; ++number) {
        std::string file = strFormat(format, before..., number);
        if (!engine::Files::instance().exists(file)) return files;
        files.push_back(std::move(file));
    }
}
