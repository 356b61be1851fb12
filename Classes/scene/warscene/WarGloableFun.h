#pragma once

#include <string>
#include <vector>

#include "tool/tool_war/SealTypes.h"

/// Names and pictures that belong to the codes of generals and skills.
class WarGloableFun {
public:
    static WarGloableFun* getInstance();
    /// What a general's picture and sheet files are named with; "gong_sun_zhan" for an unknown one.
    std::string getGeneralResCode(int generalCode) const;
    /// The name that the player reads; empty for an unknown skill.
    std::string getSkillNameCode(int skillCode) const;

    // Sheets that a battle has loaded, by the name of the general, and that go when it is over.
    static void addRemoveFile(const std::string& name);
    static void eraseFile(const std::string& name);
    /// Drops all but one, and forgets them all.
    static void removeFile(const std::string& keptName);

    /// Puts these nine generals into a formation, without seals.
    static void resetEmbatSetting(const std::vector<int>& generalCodes, EMBATTLE_MODE mode);
};
