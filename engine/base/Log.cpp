/*
 * Formats lines and sends them to stderr and to one optional listener. log() and expect() both end
 * in write(), whose mutex keeps lines whole and guards the listener.
 */
#include "engine/base/Log.h"

#include <atomic>
#include <cstdio>
#include <mutex>
#include <vector>

namespace engine {
namespace {
std::mutex mutex;
std::function<void(const std::string&)> listener;
std::atomic<int> broken{0};

void write(const std::string& line) {
    // Held while the listener runs, so a listener must not log or set a listener itself: the mutex
    // isn't recursive.
    std::lock_guard lock(mutex);
    std::fprintf(stderr, "%s\n", line.c_str());
    if (listener) listener(line);
}
}  // namespace

std::string formatted(const char* format, std::va_list args) {
    std::va_list again;
    // Measuring uses up the list, so it works on a copy.
    va_copy(again, args);
    const int length = std::vsnprintf(nullptr, 0, format, again);
    va_end(again);
    std::string text(length > 0 ? length : 0, '\0');
    // The extra byte is the terminator, which lands on the string's own.
    if (length > 0) std::vsnprintf(text.data(), text.size() + 1, format, args);
    return text;
}

void log(const char* format, ...) {
    std::va_list args;
    va_start(args, format);
    const std::string line = formatted(format, args);
    va_end(args);
    write(line);
}

bool expect(bool condition, const char* function, const char* what) {
    if (!condition) {
        broken.fetch_add(1);
        write(std::string("programming error in ") + function + ": " + what);
    }
    return condition;
}

void setLogListener(std::function<void(const std::string&)> newListener) {
    std::lock_guard lock(mutex);
    listener = std::move(newListener);
}

int brokenExpectations() { return broken.load(); }

}  // namespace engine
