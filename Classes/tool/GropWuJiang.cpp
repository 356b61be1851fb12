#include "tool/GropWuJiang.h"

GropWuJiang* GropWuJiang::shareInstance() {
    static GropWuJiang instance;
    return &instance;
}

void GropWuJiang::initConfigFile() {}
