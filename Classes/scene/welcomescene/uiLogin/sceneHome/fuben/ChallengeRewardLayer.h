#pragma once

#include "net/Message.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

class UIFuben;
class UIFubenMap;

/// The three chests that the stars of a chapter earn. Chapters and chests count from 0.
class ChallengeRewardLayer : public UIModelLayer {
public:
    static constexpr int kChests = 3;
    static constexpr int kStarsPerChest = 18;
    enum Status { kNotEarned = -1, kClaimable = 0, kReceived = 1 };

    /// For the chapter that the map shows; null when that has no chests.
    static engine::Ref<ChallengeRewardLayer> create(UIFubenMap* map, UIFuben* window);
    static Status checkRewardStatus(int chapter, int chest, int stars);
    static bool hasClaimable(int chapter, int stars);

protected:
    void onExit() override;

private:
    bool init(int chapter, UIFuben* window);
    void initByChapter();
    void updateReceiveBtnStatus(int chest, Status status);
    engine::Found<engine::Widget> rowOf(int chest) const;
    void clickReceiveBtn(engine::Widget* button);
    void revChallengeReward(int chest, const FullMessage& reply);

    engine::WeakRef<UIFuben> window_;
    int chapter_ = 0;
};
