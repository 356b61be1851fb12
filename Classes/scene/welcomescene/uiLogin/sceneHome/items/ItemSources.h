#pragma once

// Where the tables and the shop say that an item can be had; for both kinds of tips.

bool checkPropsWayByShop(int itemCode);
/// The black market.
bool checkPropsWayByHs(int itemCode);
/// The silk bags.
bool checkPropsWayByJn(int itemCode);
/// Any reward, not only those of the dungeon.
bool checkPropsWayByFb(int itemCode);
