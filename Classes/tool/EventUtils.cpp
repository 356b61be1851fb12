#include "tool/EventUtils.h"

#include "game/NotBuilt.h"

EventUtils* EventUtils::shareInstance() {
    static EventUtils instance;
    return &instance;
}

void EventUtils::initConfigFile() {}

const SubEvenInfo* EventUtils::getcontent(int) {
    notBuilt("getcontent");
    return nullptr;
}
const SubEvenInfo* EventUtils::getEvenInfo(int) const {
    notBuilt("getEvenInfo");
    return nullptr;
}
