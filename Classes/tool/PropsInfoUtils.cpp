#include "tool/PropsInfoUtils.h"

PropsInfoUtils* PropsInfoUtils::shareInstance() {
    static PropsInfoUtils instance;
    return &instance;
}

void PropsInfoUtils::initConfigFile() {}

const PropsInfo* PropsInfoUtils::getcontent(int code) const { return findRow(props_, &PropsInfo::code, code); }

std::string PropsInfoUtils::getName(int code) const {
    const PropsInfo* prop = getcontent(code);
    return prop ? prop->name : "";
}
