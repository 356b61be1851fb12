/*
 * Builds texts by printf rules or by plain replacement of "%d".
 */
#include "base/Format.h"

#include <cstdarg>

#include "engine/base/Log.h"

std::string strFormat(const char* format, ...) {
    std::va_list args;
    va_start(args, format);
    std::string text = engine::formatted(format, args);
    va_end(args);
    return text;
}

std::string fillNumbers(std::string text, const std::vector<int>& numbers) {
    std::size_t at = 0;
    for (int number : numbers) {
        at = text.find("%d", at);
        if (at == std::string::npos) break;
        const std::string digits = std::to_string(number);
        text.replace(at, 2, digits);
        // Goes on behind the inserted digits. Surplus numbers are dropped: "Lv %d" with 5 and 7
        // gives "Lv 5".
        at += digits.size();
    }
    return text;
}
