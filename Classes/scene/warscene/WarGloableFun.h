#pragma once

#include <string>

/// Names and pictures that belong to the codes of generals and skills.
class WarGloableFun {
public:
    static WarGloableFun* getInstance();
    /// What a general's picture and sheet files are named with; "gong_sun_zhan" for an unknown one.
    std::string getGeneralResCode(int generalCode) const;
};
