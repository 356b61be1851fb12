#pragma once

#include <string>
#include <vector>

#include "base/News.h"
#include "uiLogin/sceneHome/items/PropDetailInfoLayer.h"

struct FullMessage;

/// A prop of the bag that is to be used at once, and can't be sold here. The window closes with the use and doesn't
/// wait for the server.
class PropDetailInfoLayerEx : public PropDetailInfoLayer {
public:
    /// Empty until `setPropInfo`.
    static engine::Ref<PropDetailInfoLayerEx> create() { return engine::make<PropDetailInfoLayerEx>(); }
    /// See StreetShared.h.
    static bool usePropsByPriority(const std::vector<int>& propCodes);

    using PropDetailInfoLayer::setPropInfo;
    /// The kind of use is the notification that follows it: `news::kEstateProp` or `news::kBuffProp`.
    void setPropInfo(PropModule* prop, int estateCode, engine::Notice kind);

private:
    void onExit() override;
    void clickUse();
    void NetCB_PropUsedFun(engine::Node*, const FullMessage&) {}

    engine::Notice kind_ = news::kBuffProp;
};
