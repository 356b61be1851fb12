#pragma once

#include "base/GlobalFunction.h"

/// Buys one thing of the shop. Stand-in: the shop has nothing.
class BuyThingLayer {
public:
    static void BuyPropWithCode(int /*propCode*/) { GlobalFunction::showMsg("商城中无此道具!"); }
};
