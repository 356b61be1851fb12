#pragma once

#include "game/GameService.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/MintMarkLayer.h"

/// One seal: unlocks it while it is locked, and raises its level afterwards. The server decides and names the price.
class MintMarkLevelUpLayer : public UIModelLayer {
public:
    static engine::Ref<MintMarkLevelUpLayer> create() { return built(&MintMarkLevelUpLayer::init); }

    /// Is refreshed after each success.
    void setTargetLayer(MintMarkLayer* layer) { targetLayer_ = layer; }
    /// Fills the window; a success flashes on the seal's icon.
    void setMintMarkInfo(const MintMark_SelectInfo& seal);

private:
    bool init();
    void _setUnlockInfo();
    void _setLevelUpInfo();
    void _setProgress();
    void clickUnlock();
    void UnlockNetCallBack(engine::Node*, const FullMessage& reply);
    void clickLevelUp();
    void LevelUpNetCallBack(engine::Node*, const FullMessage& reply);
    void showSuccess(const char* message);

    MintMark_SelectInfo seal_;
    engine::WeakRef<MintMarkLayer> targetLayer_;
};
