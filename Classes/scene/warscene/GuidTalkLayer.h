#pragma once

#include "scene/warscene/WarTypes.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// A line that somebody speaks in a scripted battle. It takes every touch; after half a second a tap anywhere closes it
/// and posts `news::kWarTalkNext`.
class GuidTalkLayer : public UIModelLayer {
public:
    /// It copies what it shows.
    static engine::Ref<GuidTalkLayer> create(const GUAID_TALK_INFO* info) { return built(&GuidTalkLayer::init, info); }

protected:
    bool onTouchBegan(const engine::Touch&) override { return true; }
    void onTouchEnded(const engine::Touch&) override;

private:
    bool init(const GUAID_TALK_INFO* info);
    void SetCanCloseLayer() { canClose_ = true; }

    bool canClose_ = false;
};
