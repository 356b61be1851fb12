#pragma once

#include "tool/XmlUtils.h"

struct PropInClassInfo {
    int code = 0;
    bool usable = false;
};

struct PropClassInfo {
    std::string name;
    std::vector<PropInClassInfo> props;
};

/// The classes of props ("packClass.xml").
class PackClassUtils : public XmlUtils {
public:
    PackClassUtils() { initConfigFile(); }
    static PackClassUtils* shareInstance();
    /// The class's name, "" for a prop in none.
    std::string getPropClass(int code) const;

private:
    void initConfigFile();

    std::vector<PropClassInfo> classes_;
};
