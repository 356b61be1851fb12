#pragma once

#include "game/RequestRecords.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

struct FullMessage;

/// The training ground, where the lords hold their tournament; also the base of its pages.
///
/// What `create` gives shows nothing. Once in the scene it asks how the tournament stands, then puts the page of that
/// phase in its own place, with its z and tag: sign-up, bracket or champion. The client keeps no clock of its own.
class TrainGround : public UIModelLayer {
public:
    static engine::Ref<TrainGround> create() { return built(&TrainGround::init); }
    /// See TrainGroundShared.h.
    static QueryArenaModule* getArenaModule();

    /// The role's first visit is explained.
    void checkNewGuide();
    /// False: only to be looked at.
    virtual void setAllBtnEnabled(bool enabled) { allBtnEnabled_ = enabled; }

protected:
    /// The silver in a fee or a price of the tournament's table.
    static int silverOf(const std::vector<AchievementReward::VecData>& needs);

private:
    bool init();
    void onEntered() override;
    void queryTrainGroundNetCallBack(engine::Node*, const FullMessage& reply);
    void showNewGuide();

    bool mustAsk_ = false;  // never a page
    bool allBtnEnabled_ = true;
};
