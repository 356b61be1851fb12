#pragma once

#include <cstdarg>
#include <functional>
#include <string>

namespace engine {

/// Writes one line to the log, from any thread. Texts from outside (server, tables, players) are arguments, never the
/// format.
[[gnu::format(printf, 1, 2)]] void log(const char* format, ...);

/// A text made as by vprintf.
[[gnu::format(printf, 1, 0)]] std::string formatted(const char* format, std::va_list args);

/// Reports a programming error, names where it happened, and goes on: the caller then does the harmless thing.
///     if (!expect(count > 0, "MyListView::setGroup", "count > 0")) return;
/// Returns the condition.
bool expect(bool condition, const char* function, const char* broken);

/// Receives every log line and every broken expectation, besides the console. Tests and the tour use it.
void setLogListener(std::function<void(const std::string& line)> listener);
/// How many expectations were broken since the start.
int brokenExpectations();

}  // namespace engine
