#pragma once

#include <cstdint>
#include <string>

#include "uiCommon/modelwindow/UIModelLayer.h"

/// Writes a mail; one to the player himself is feedback for the makers. Stand-in: an empty window.
class CMailSendLayer : public UIModelLayer {
public:
    static engine::Ref<CMailSendLayer> create(std::uint64_t /*recipientId*/, const std::string& /*recipientName*/) {
        return built(&CMailSendLayer::init);
    }

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
