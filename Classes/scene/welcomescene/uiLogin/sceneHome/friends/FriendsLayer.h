#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// Friends, requests and recommended players. Stand-in: an empty window.
class FriendsLayer : public UIModelLayer {
public:
    static engine::Ref<FriendsLayer> create() { return built(&FriendsLayer::init); }
    /// Whether somebody asks to be a friend.
    static bool frendVerification() { return false; }

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
