#include "life/Fate.h"

#include <cstdlib>
#include <ctime>
#include <map>
#include <random>

#include "base/GlobalFunction.h"

namespace {
std::mt19937 wheel;
std::mt19937 fresh;
std::map<const void*, std::mt19937> rows;  // by caller
}  // namespace

void turnLuck() {
    rows.clear();
    fresh.seed(wheel());
    srand48(static_cast<long>(wheel()));  // the post house's course
}

void seedLuck(unsigned seed) {
    wheel.seed(seed);
    turnLuck();
}

// The program's own definitions are found before those of the libraries.

int GlobalFunction::randomNumber(int a, int b) {
    std::mt19937& row = rows.try_emplace(__builtin_return_address(0), fresh).first->second;
    return a == b ? 0 : std::min(a, b) + static_cast<int>(row() % std::abs(b - a));
}

extern "C" std::time_t time(std::time_t* now) noexcept {
    constexpr std::time_t kAlways = 1767596400;
    return now ? *now = kAlways : kAlways;
}
