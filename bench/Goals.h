#pragma once

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <functional>

// What the measuring programs share: a clock, and one printed line for each goal.

/// Processor time of this thread in milliseconds: what other programs and the driver's threads do doesn't count.
inline double now() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

/// The quickest of several rounds, per run: the others were disturbed.
inline double quickest(int rounds, int runs, const std::function<void()>& work) {
    double best = 1e9;
    for (int round = 0; round < rounds; ++round) {
        const double start = now();
        for (int i = 0; i < runs; ++i) work();
        best = std::min(best, (now() - start) / runs);
    }
    return best;
}

/// The slowest frame of a window's opening, in milliseconds. A slow phone needs twice as long, and shows 60 frames a
/// second.
constexpr double kSmoothOpening = 8;

inline bool allReached = true;
inline void report(const char* what, double value, double most, const char* unit) {
    const bool reached = value <= most;
    allReached = allReached && reached;
    std::printf("%-66s %9.2f %-7s goal %7.2f  %s\n", what, value, unit, most, reached ? "ok" : "MISSED");
}
