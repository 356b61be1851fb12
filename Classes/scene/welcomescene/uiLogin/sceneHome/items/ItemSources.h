#pragma once

// Where the tables and the shop say that an item can be had; for both kinds of tips.

bool isSoldInStore(int itemCode);
bool isSoldInBlackMarket(int itemCode);
bool isInSilkBag(int itemCode);
/// Any reward, not only those of the dungeon.
bool isInReward(int itemCode);
