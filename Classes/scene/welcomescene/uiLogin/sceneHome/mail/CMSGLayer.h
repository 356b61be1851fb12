#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// The mails: from the system, from players, and battle reports. Stand-in: an empty window.
class CMSGLayer : public UIModelLayer {
public:
    static engine::Ref<CMSGLayer> create() { return cached("CMSGLayer", &CMSGLayer::init); }
    /// Whether there are unread ones.
    static bool UnreadTesting() { return false; }

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
