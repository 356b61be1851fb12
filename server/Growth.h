#pragma once

#include <vector>

#include "server/Role.h"
#include "server/Rules.h"

namespace loopback {

/// The general with all that level and grade have brought him counted among his points, by the client's rule.
LOAD_GENERALS::DOWN_DATA withGrowth(const Rules& rules, LOAD_GENERALS::DOWN_DATA general);
/// Another lord's generals are sent so: the client works out the growth of the player's own only.
std::vector<LOAD_GENERALS::DOWN_DATA> withGrowth(const Rules& rules, std::vector<LOAD_GENERALS::DOWN_DATA> generals);

}  // namespace loopback
