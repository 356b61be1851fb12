#pragma once

#include <unistd.h>

#include <string>

#include "server/GameServer.h"

/// A loopback address that no other test process has: tests run side by side, and the game's ports are fixed.
inline std::string ownAddress() {
    const int id = getpid();  // below 2^22
    return "127." + std::to_string(64 + (id >> 16)) + "." + std::to_string(id >> 8 & 255) + "." +
           std::to_string(id & 255);
}

/// For a test's server: that address, and always the same hour, a Monday afternoon between the meals. With `clock` 0
/// its clock runs. The folder of packages is made and removed by the test that offers some.
inline loopback::GameServer::Options serverOptions(std::int64_t clock = 1767596400) {
    return {.address = ownAddress(),
            .clock = clock,
            .packages = std::filesystem::temp_directory_path() / ("packages." + ownAddress()),
            .keepsFrames = true};
}
