#include "uiLogin/sceneHome/street/PropDetailInfoLayerEx.h"

#include "base/AudioService.h"
#include "base/GlobalFunction.h"
#include "engine/core/Notifications.h"
#include "game/Game.h"
#include "uiCommon/control/Forbidden.h"
#include "uiLogin/sceneHome/street/EstateView.h"
#include "uiLogin/sceneHome/street/StreetShared.h"

bool PropDetailInfoLayerEx::usePropsByPriority(const std::vector<int>& propCodes) {
    return ::usePropsByPriority(propCodes);
}

void PropDetailInfoLayerEx::setPropInfo(PropModule* prop, int estateCode, const std::string& kind) {
    setPropInfo(prop, estateCode);
    if (!layoutRoot()) return;
    kind_ = kind;
    setForbidden(sellButton_);
    setForbidden(useButton_, false);
    onReleased(useButton_, &PropDetailInfoLayerEx::clickUse);
    if (kind_ == kOnEstate) EstateView::closeWhenLost(this, estateCode);
}

void PropDetailInfoLayerEx::clickUse() {
    const int code = prop_->code;
    GlobalFunction::showMsg("使用成功");  // first, so that the word of a failed send replaces it
    if (kind_ == kOnEstate) {
        game()->buildingPropUsed(code, target_, {this, &PropDetailInfoLayerEx::NetCB_PropUsedFun});
        engine::notify(kOnEstate, code);
    } else if (kind_ == kAsBuff) {
        game()->propUsed(code, 1, {game(), &GameService::revPropUsed});
        engine::notify(kAsBuff);
    }
    remove();
    for (const EstateView::Prop& prop : EstateView::kProps) {
        if (prop.code == code) AudioService::sharePlayMusic()->playEffectByType(prop.sound);
    }
}

void PropDetailInfoLayerEx::onExit() {
    game()->removeMainServiceEvent({this, &PropDetailInfoLayerEx::NetCB_PropUsedFun});
    PropDetailInfoLayer::onExit();
}
