#pragma once

#include <list>

#include "tool/XmlUtils.h"

/// One building of a street.
struct BuildingInfo {
    int code = 0;  // / 100 is its street, for estates
    std::string name;
    std::string png;
    int x = 0;  // tile
    int y = 0;
    std::string text;
    bool isCanclick = false;
};

struct StreetsBuilds {
    int street = 0;
    std::vector<BuildingInfo> buildings;
};

/// The buildings of the streets ("building%d.xml"). A street is loaded when it is first asked for, and then stays.
class BuildingsUtils : public XmlUtils {
public:
    static BuildingsUtils* shareInstance();
    bool checkLoadedInfo(int street) const { return findRow(streets_, &StreetsBuilds::street, street); }
    void initConfigFile(int street);
    /// Searches all streets that are loaded. Null when none has it.
    const BuildingInfo* getBuildingInfo(int street, int code);
    /// Null when there is no such street.
    const std::vector<BuildingInfo>* getBuildingInfo(int street);

private:
    /// Loads the street unless it was the last one asked for: a missing file is reported once, not at every look-up.
    void ask(int street);

    std::list<StreetsBuilds> streets_;
    int lastStreet_ = 0;
};
