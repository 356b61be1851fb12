#pragma once

#include <limits>
#include <string>
#include <vector>

/// A text made as by printf.
[[gnu::format(printf, 1, 2)]] std::string strFormat(const char* format, ...);

/// Puts the numbers in place of the "%d"s, as far as there are any. Other percent signs stay, so the text may come from
/// a table.
std::string fillNumbers(std::string text, const std::vector<int>& numbers);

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
