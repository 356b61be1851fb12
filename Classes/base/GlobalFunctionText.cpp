/*
 * Turns numbers, durations and bytes into text and gives random numbers and the time in
 * milliseconds.
 */
#include <sys/time.h>

#include <cstdlib>
#include <utility>

#include "base/Format.h"
#include "base/GlobalFunction.h"

std::string GlobalFunction::itos(int number) { return strFormat("%d", number); }

std::string GlobalFunction::ltos(long number) { return strFormat("%ld", number); }

TimeParts GlobalFunction::formatTimeEx(long seconds) {
    // The remainder drops the larger units, the division the smaller ones: 93784 seconds are 1
    // day, 2 hours, 3 minutes and 4 seconds.
    const auto part = [seconds](long whole, long unit) { return static_cast<int>(seconds % whole / unit); };
    return {static_cast<int>(seconds / 86400), part(86400, 3600), part(3600, 60), part(60, 1)};
}

std::string GlobalFunction::formatTime(long seconds) {
    const auto [days, hours, minutes, rest] = formatTimeEx(seconds);
    const std::string clock = strFormat("%02d:%02d:%02d", hours, minutes, rest);
    return days < 1 ? clock : strFormat("%d天", days) + clock;
}

int GlobalFunction::randomNumber(int a, int b) {
    if (a > b) std::swap(a, b);
    // The larger bound is left out: 3 and 6 give 3, 4 or 5.
    const long span = static_cast<long>(b) - a;
    return span == 0 ? 0 : static_cast<int>(a + lrand48() % span);
}

std::int32_t GlobalFunction::getCurrentTime() {
    timeval now;
    gettimeofday(&now, nullptr);
    // Wraps every 2^32 milliseconds, about 49.7 days, and can be negative, so only differences
    // between close readings mean something.
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(now.tv_sec) * 1000 + now.tv_usec / 1000);
}

std::string GlobalFunction::printMemory(const unsigned char* bytes, int count) {
    std::string text;
    for (int i = 0; i < count; ++i) text += strFormat("%02X ", bytes[i]);
    return text;
}
