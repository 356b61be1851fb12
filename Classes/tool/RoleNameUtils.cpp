#include "tool/RoleNameUtils.h"

#include "game/NotBuilt.h"

RoleNameUtils* RoleNameUtils::shareInstance() {
    static RoleNameUtils instance;
    return &instance;
}

void RoleNameUtils::initConfigFile() {}

void RoleNameUtils::parseStr(std::vector<std::string>&, const std::string&) { notBuilt("parseStr"); }
