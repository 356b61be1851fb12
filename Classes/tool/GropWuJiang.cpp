/*
 * Loads the list of number and code pairs in file order when the object is built.
 */
#include "tool/GropWuJiang.h"

GropWuJiang* GropWuJiang::shareInstance() { return shared<GropWuJiang>(); }

void GropWuJiang::initConfigFile() {
    readRows("GropWuJiang.xml",
             [this](XmlRow row) { generals_.push_back({.number = row.number("number"), .code = row.number("code")}); });
}
