#pragma once

#include <vector>

#include "engine/node/Node.h"
#include "game/RequestRecords.h"

// What the pages of the training ground share with the battle and the dungeon.

/// How the tournament stood at the last reply; never null. It outlives the pages: the battle against the champion takes
/// his generals from it.
QueryArenaModule* getArenaModule();

/// Fills the slots "wuJiang1" to "wuJiang5" below `root` and hides those left over. Sorts the list, highest grade first
/// and empty entries last, so that entry k is the one in slot k + 1.
bool setWujiang(std::vector<GUARD_GENERAL>& generals, engine::Node* root);
/// Shows one general in the slot of that index (from 0): its images "frame" and "icon", its text "lv", and the code as
/// the slot's tag. False when there is no such slot, or when a soldier's portrait had to stand in for his own.
bool setWujiang(const GUARD_GENERAL& general, engine::Node* root, int slot);
