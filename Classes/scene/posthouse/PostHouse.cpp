#include "scene/posthouse/PostHouse.h"

bool PostHouse::init() { return loadLayout("emptyWindow.csb"); }

void PostHouse::setAllBtnEnabled(bool) {}

void PostHouse::checkNewGuide() {}
