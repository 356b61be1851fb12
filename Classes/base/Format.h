#pragma once

#include <limits>
#include <string>

/// A text made as by printf.
[[gnu::format(printf, 1, 2)]] std::string strFormat(const char* format, ...);

/// Cuts the fraction off. What is too large or too small gives the end of the range, no number at all gives its start.
template <class Int>
Int truncated(double value) {
    using Limits = std::numeric_limits<Int>;
    if (!(value > static_cast<double>(Limits::min()))) return Limits::min();
    if (value >= static_cast<double>(Limits::max())) return Limits::max();
    return static_cast<Int>(value);
}

/// A sum of amounts that come from the server, too: it stops at the ends of the range.
inline int limitedSum(double a, double b) { return truncated<int>(a + b); }
