#pragma once

#include "uiCommon/control/ThumbSlider.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

struct GeneralModule;

/// The page on which the player spreads a general's points over stamina, power and agility: one by one, by a slider
/// that moves them for as long as it is held off its middle, or all at once as recommended. The general changes at
/// once; the server hears of it when the page leaves the screen or turns to another general.
class GeneralPropertiesLayer : public UIModelLayer {
public:
    static engine::Ref<GeneralPropertiesLayer> create() { return built(&GeneralPropertiesLayer::init); }

    /// Shows a general; he counts as unchanged then.
    void initInfo(GeneralModule* general);
    /// Works his free points, totals and battle values out anew; he counts as changed then.
    void updateGeneralPro();
    /// Tells the server his points if he counts as changed.
    void subGeneralAttrModify();

protected:
    void onEntered() override;
    void onExit() override;
    /// It is a page: a tap beside it is the window's business.
    bool onTouchBegan(const engine::Touch&) override { return false; }

private:
    bool init();
    void initRow(int row);
    engine::Found<engine::Node> panelOf(int row) const;
    void showValues();
    void setProValue(int row);
    void addBtnDisabled();

    /// Gives the row as many of these points as are free, or takes back as many as it has when below 0.
    void movePoints(int row, int points);
    void minusEvent(engine::Widget* button, engine::TouchCode code);
    void addEvent(engine::Widget* button, engine::TouchCode code);
    void moveSlider(ThumbSlider* slider);
    void endSlider(ThumbSlider* slider);
    void doReLoadPoint();
    void clickaddAllPoint(engine::Widget*, engine::TouchCode code);

    GeneralModule* general_ = nullptr;
    bool changed_ = false;
    engine::WeakRef<ThumbSlider> dragged_;
};
