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
