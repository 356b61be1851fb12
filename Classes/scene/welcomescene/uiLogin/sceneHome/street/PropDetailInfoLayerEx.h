#pragma once

#include <string>

#include "game/NotBuilt.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

struct PropModule;

/// Shows a prop of the bag and uses it. Stand-in: an empty window.
class PropDetailInfoLayerEx : public UIModelLayer {
public:
    static engine::Ref<PropDetailInfoLayerEx> create() { return built(&PropDetailInfoLayerEx::init); }
    /// `notification` is posted with the prop when the player uses it.
    void setPropInfo(PropModule*, int, const std::string& /*notification*/) {
        notBuilt("PropDetailInfoLayerEx::setPropInfo");
    }

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
