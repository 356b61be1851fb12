#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

class FriendItem;

/// Spar, write, delete. It stays a child of its row; a tap beside it only hides it.
class PopMenuLayer : public UIModelLayer {
public:
    static engine::Ref<PopMenuLayer> create(FriendItem* owner) { return built(&PopMenuLayer::init, owner); }
    void showMenu(bool show) { setVisible(show); }

protected:
    void onTouchEnded(const engine::Touch& touch) override;

private:
    bool init(FriendItem* owner);
    void touchDownLearnFromAction();
    void touchDownSendSmsAction();
    void touchDownDelFriendAction();

    FriendItem* owner_ = nullptr;  // its parent
};
