#include "tool/GropWuJiang.h"

GropWuJiang* GropWuJiang::shareInstance() {
    static GropWuJiang instance;
    return &instance;
}

void GropWuJiang::initConfigFile() {
    readRows("GropWuJiang.xml",
             [this](XmlRow row) { generals_.push_back({.number = row.number("number"), .code = row.number("code")}); });
}
