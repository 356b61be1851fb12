#include "tool/PackClassUtils.h"

PackClassUtils* PackClassUtils::shareInstance() {
    static PackClassUtils instance;
    return &instance;
}

void PackClassUtils::initConfigFile() {}

std::string PackClassUtils::getPropClass(int code) const {
    for (const PropClassInfo& propClass : classes_) {
        if (findRow(propClass.props, &PropInClassInfo::code, code)) return propClass.name;
    }
    return {};
}
