#pragma once

#include "tool/XmlUtils.h"

struct streetNOInfo {
    int no = 0;
    std::string name;
};

/// The names of the streets ("streetINfo.xml").
class StreetNOInfoUtils : public XmlUtils {
public:
    StreetNOInfoUtils() { initConfigFile(); }
    static StreetNOInfoUtils* shareInstance();
    /// "" for a street that the table lacks. An estate's street is its code / 100.
    std::string getName(int no) const;

private:
    void initConfigFile();

    std::vector<streetNOInfo> streets_;
};
