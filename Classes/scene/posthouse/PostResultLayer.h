#pragma once

#include "tool/PostHouseCfgUtils.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// Shows what a run at the post house has brought; it grants nothing.
class PostResultLayer : public UIModelLayer {
public:
    static engine::Ref<PostResultLayer> create() { return built(&PostResultLayer::init); }

    /// The first reward is what the metres earned, the last one the coins; up to three between them show as goods.
    void setResultInfo(const POST_CFG::GAME_END::DISTANCE& band);

private:
    bool init() {
        loadLayout("yizhanRunningResult.csb");
        return true;
    }
};
