#pragma once

#include <string>

struct PropsInfo {
    int code = 0;
    std::string name;
    int quality = 0;
};

/// The items ("resConfig.xml").
class PropsInfoUtils {
public:
    static PropsInfoUtils* shareInstance();
    /// Null for a code that the table lacks.
    const PropsInfo* getcontent(int code) const;
};
