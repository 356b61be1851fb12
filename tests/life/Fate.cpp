#include "life/Fate.h"

#include <cstdlib>
#include <ctime>
#include <random>

namespace {
std::mt19937 wheel;
long luck = 0;
}  // namespace

void turnLuck() { luck = static_cast<long>(wheel() >> 1); }

void seedLuck(unsigned seed) {
    wheel.seed(seed);
    turnLuck();
}

// The program's own definitions are found before those of the C library.

extern "C" long lrand48() noexcept { return luck; }

extern "C" std::time_t time(std::time_t* now) noexcept {
    constexpr std::time_t kAlways = 1767596400;
    return now ? *now = kAlways : kAlways;
}
