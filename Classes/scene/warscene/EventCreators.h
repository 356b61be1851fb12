#pragma once

#include <string>
#include <vector>

#include "scene/warscene/IActionEvent.h"

// Who gets which handler. An event goes to a fighter's general's handler when that claims it, else to his skill's, else
// to the generic one.

using EventCreator = engine::Ref<IActionEvent> (*)();

struct BaseEventInfo {
    WAR_ACTION_EVENT code;
    EventCreator create;
};

struct EventClassInfo {
    std::string key;  // the resource code of a general or of a skill
    EventCreator create;
};

extern const std::vector<BaseEventInfo> Event_Creator_By_Base;
extern const std::vector<EventClassInfo> Event_Creator_By_General;
extern const std::vector<EventClassInfo> Event_Creator_By_Skill;
