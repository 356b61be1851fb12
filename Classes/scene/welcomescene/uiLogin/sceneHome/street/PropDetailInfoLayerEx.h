#pragma once

#include <string>
#include <vector>

#include "uiLogin/sceneHome/items/PropDetailInfoLayer.h"

struct FullMessage;

/// A prop of the bag that is to be used at once, and can't be sold here. The window closes with the use and doesn't
/// wait for the server.
class PropDetailInfoLayerEx : public PropDetailInfoLayer {
public:
    // The kinds of use. Each is also the notification that follows it; the first tells the prop's code.
    static constexpr const char* kOnEstate = "useHousePro";
    static constexpr const char* kAsBuff = "userBuffRes";

    /// Empty until `setPropInfo`.
    static engine::Ref<PropDetailInfoLayerEx> create() { return engine::make<PropDetailInfoLayerEx>(); }
    /// See StreetShared.h.
    static bool usePropsByPriority(const std::vector<int>& propCodes);

    using PropDetailInfoLayer::setPropInfo;
    void setPropInfo(PropModule* prop, int estateCode, const std::string& kind);

private:
    void onExit() override;
    void clickUse();
    void NetCB_PropUsedFun(engine::Node*, const FullMessage&) {}

    std::string kind_;
};
