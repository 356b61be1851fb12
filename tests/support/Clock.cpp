#include "support/Clock.h"

#include <atomic>
#include <chrono>

#include "base/GlobalFunction.h"

namespace {
std::atomic<std::uint32_t> passed = 0;
}

void letPass(int milliseconds) { passed += milliseconds; }

// The program's own definition is found before that of the game's library.
std::int32_t GlobalFunction::getCurrentTime() {
    const auto now = std::chrono::steady_clock::now().time_since_epoch();
    return static_cast<std::int32_t>(
        static_cast<std::uint32_t>(std::chrono::duration_cast<std::chrono::milliseconds>(now).count()) + passed);
}
