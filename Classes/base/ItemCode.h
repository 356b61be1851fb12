#pragma once

// The code of a fragment is that of its general and one more digit.

constexpr bool isFragment(int itemCode) { return itemCode >= 10000; }
constexpr int generalOfFragment(int itemCode) { return itemCode / 10; }
constexpr int fragmentOfGeneral(int generalCode) { return generalCode * 10; }
