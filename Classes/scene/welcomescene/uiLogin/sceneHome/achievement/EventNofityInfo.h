#pragma once

#include <string>

#include "engine/core/Notifications.h"

/// Something that counts for an achievement has happened:  `EventNofityInfo{"1006"}.post();`
struct EventNofityInfo {
    std::string key;  // the achievement's code
    int value = 1;
    bool add = true;  // false: the value is the new progress

    void post() const { engine::notify("event_notify_key", *this); }
};
