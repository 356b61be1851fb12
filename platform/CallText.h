#pragma once

#include <sstream>
#include <string>

/// A call as text, "name(arguments)", for the records that the SDK stand-ins keep.
template <class... Arguments>
std::string callText(const char* name, const Arguments&... arguments) {
    std::ostringstream call;
    call << std::boolalpha << name << "(";
    [[maybe_unused]] const char* separator = "";
    ((call << separator << arguments, separator = ", "), ...);
    call << ")";
    return call.str();
}
