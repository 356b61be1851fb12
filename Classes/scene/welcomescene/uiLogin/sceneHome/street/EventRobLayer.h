#pragma once

#include "data/StreetModules.h"
#include "scene/warscene/WarTypes.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

struct FullMessage;

/// The lord has stopped on another player's estate: he pays the toll, robs it, or occupies it. The last two are
/// battles, unless a guard dog is there. Each of the three closes the screen; a tap beside it doesn't.
class EventRobLayer : public UIModelLayer {
public:
    static engine::Ref<EventRobLayer> create() { return built(&EventRobLayer::init); }

    /// The first three visits explain robbing, occupying and the toll.
    void checkNewGuide();
    /// Keeps a copy of the opponent. The three texts aren't shown.
    void initLayerValue(const OtherPlayerWithDiceModule* opponent, const std::string& name, const std::string& title,
                        const std::string& picture, int estateCode);

private:
    bool init();
    /// Decides what the buttons do; again after each purchase in the shop.
    void btnEvent();
    void initPanelGeneral(engine::Node* list);
    void clickGeneralImg(engine::Widget* sender, engine::TouchCode code);
    void showNewGuide();

    void clickJiaoQian();
    void payToll(bool forcedByDog);
    void clickDajie();
    void clickBazhan();
    /// Warns a player who is about to lose his protection.
    void showMsgBox(WAR_TYPE type);
    void clickFire(WAR_TYPE type);

    /// How many estates the player may hold.
    static int countBuildMax();
    void buyBuildMax();
    void clickOKBtn(engine::Widget* sender, engine::TouchCode code);
    void buyEstateCallBack(engine::Node*, const FullMessage& reply);

    engine::Found<engine::Widget> robButton_;
    engine::Found<engine::Widget> occupyButton_;
    OtherPlayerWithDiceModule opponent_;
    int estateCode_ = 0;
    bool freeOccupation_ = false;
};
