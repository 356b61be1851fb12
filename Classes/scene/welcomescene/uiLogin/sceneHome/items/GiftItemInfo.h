#pragma once

#include <string>

/// One prize of a silk bag, or an entry of the table of prizes. Without a code it is no prize.
struct GiftItemInfo {
    std::string type;  // "general" or "prop"
    int code = 0;
    int count = 0;           // of a general: his grade
    bool converted = false;  // turned from a general into his fragments, or back
};
