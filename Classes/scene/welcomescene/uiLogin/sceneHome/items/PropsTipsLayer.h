#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// Names an item and the ways to get it, for as long as a finger rests on its picture.
class PropsTipsLayer : public UIModelLayer {
public:
    /// Makes the widget take touches and show the tips of that item while it is held. A widget that is filled anew is
    /// simply told again.
    ///     PropsTipsLayer::showWhileHeld(slot->find<Widget>("frame"), reward.code);
    static void showWhileHeld(engine::Widget* icon, int itemCode, int z = kMessageZ);

    /// Null for a code that the item table lacks. It stands above its position, and keeps within the screen.
    static engine::Ref<PropsTipsLayer> create(int itemCode) { return built(&PropsTipsLayer::init, itemCode); }
    /// Removes the tips when the finger was lifted or has left the sender, and tells whether it did.
    static bool onTouchEvent(engine::Widget* sender, engine::TouchCode code);

private:
    bool init(int itemCode);
    void initInfo(int itemCode);
    void onEnter() override;
    void onTouchEnded(const engine::Touch& touch) override;
};
