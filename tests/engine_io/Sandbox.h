/*
 * Gives a test its own temporary folder, points the file singleton at it and removes it
 * afterwards. write() fills the folder, and runUntil() steps the director until a condition holds
 * or time is up.
 */
#pragma once

#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/core/Director.h"
#include "engine/io/Files.h"

/// An empty folder for one test, and frames until something has happened.
class Sandbox : public testing::Test {
protected:
    Sandbox() {
        std::string name = std::filesystem::temp_directory_path() / "io-XXXXXX";
        // mkdtemp() puts the real name in place of the X's. The slash lets names be appended
        // directly.
        folder = std::string(mkdtemp(name.data())) + "/";
        engine::Files& files = engine::Files::instance();
        files.setWritablePath(folder);
        files.setResourceRoot(folder);
        files.setSearchPaths({""});
    }
    ~Sandbox() override {
        // The hook belongs to a singleton and would otherwise reach into the next test.
        engine::Files::instance().setReadHook(nullptr);
        std::filesystem::remove_all(folder);
    }

    void write(const std::string& name, const std::string& content) const {
        std::filesystem::create_directories(std::filesystem::path(folder + name).parent_path());
        std::ofstream(folder + name, std::ios::binary) << content;
    }
    template <class Condition>
    bool runUntil(Condition condition, double seconds = 40) const {
        const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
        while (!condition() && std::chrono::steady_clock::now() < end) {
            engine::Director::instance().step(1.0f / 60);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        // Asked once more, so that success in the last step before the end still counts.
        return condition();
    }

    std::string folder;
};
