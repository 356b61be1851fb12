/*
 * Turns the prop window into one whose only action is to use the prop at once. `setPropInfo` sets
 * up the buttons and keeps the kind of use, and `clickUse` later chooses the request and the
 * notification by that kind.
 */
#include "uiLogin/sceneHome/street/PropDetailInfoLayerEx.h"

#include "base/AudioService.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "game/Game.h"
#include "uiCommon/control/Forbidden.h"
#include "uiLogin/sceneHome/street/EstateView.h"
#include "uiLogin/sceneHome/street/StreetShared.h"

bool PropDetailInfoLayerEx::usePropsByPriority(const std::vector<int>& propCodes) {
    // The `::` reaches the free function; without it the method would call itself.
    return ::usePropsByPriority(propCodes);
}

void PropDetailInfoLayerEx::setPropInfo(PropModule* prop, int estateCode, engine::Notice kind) {
    setPropInfo(prop, estateCode);
    // Without a layout there are no buttons to set up, and `kind_` keeps its value.
    if (!layoutRoot()) return;
    kind_ = kind;
    setForbidden(sellButton_);
    setForbidden(useButton_, false);
    onReleased(useButton_, &PropDetailInfoLayerEx::clickUse);
    if (kind_ == news::kEstateProp) EstateView::closeWhenLost(this, estateCode);
}

void PropDetailInfoLayerEx::clickUse() {
    // Copied first, as the code is still needed after `remove()`.
    const int code = prop_->code;
    GlobalFunction::showMsg("使用成功");  // first, so that the word of a failed send replaces it
    if (kind_ == news::kEstateProp) {
        game()->buildingPropUsed(code, target_, {this, &PropDetailInfoLayerEx::NetCB_PropUsedFun});
        engine::notify(kind_, code);
    } else {
        // The reply goes to the game service rather than to this window, which is about to close.
        game()->propUsed(code, 1, {game(), &GameService::revPropUsed});
        engine::notify(kind_);
    }
    remove();
    for (const EstateView::Prop& prop : EstateView::kProps) {
        if (prop.code == code) AudioService::sharePlayMusic()->playEffectByType(prop.sound);
    }
}

void PropDetailInfoLayerEx::onExit() {
    // The window usually closes before the reply to an estate prop comes, so its callback is
    // withdrawn here and can't reach a window that is gone.
    game()->removeMainServiceEvent({this, &PropDetailInfoLayerEx::NetCB_PropUsedFun});
    PropDetailInfoLayer::onExit();
}
