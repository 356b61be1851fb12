#pragma once

#include "engine/node/Layer.h"
#include "engine/ui/Text.h"
#include "uiLogin/sceneHome/street/StreetBoard.h"

/// A heads-up display for the street: the lord with what he has, a panel that folds out of his portrait, and a tool
/// bar whose buttons its user binds. The street itself shows `MainTopInfo` and a tool bar of its own instead.
class UIPlayerInfo : public engine::Layer {
public:
    static engine::Ref<UIPlayerInfo> create() { return built(&UIPlayerInfo::init); }

    engine::Widget* getDiceBtn() const { return find<engine::Widget>("dice"); }
    engine::Widget* getDiceInfoPanel() const { return find<engine::Widget>("toolbar"); }
    static int getBuildCnt();

    /// The tool bar's three buttons.
    void setDiceBtnEnabel(bool enabled);
    void setDicePanelVisibel(bool visible) { getDiceInfoPanel()->setVisible(visible); }
    /// Both at once.
    void setToolBarVisibel(bool visible);
    /// The buff icons and their plus.
    void setExtbtnEnable(bool enabled);
    /// The portrait and the shop's button.
    void setClickEnabel(bool enabled);
    /// A widget and all that lies in it; null is the whole layout.
    void setCtrlVisibel(engine::Node* widget, bool visible);

    /// Shows the potions among the first three buffs. An icon that is shown stays.
    void updateBuff();
    /// A gain that rises and goes.
    void showNum(int value, NUMTYPE coin);
    /// For a button beside the stamina: says so when there is no need for more.
    void clickAddMobilt();

private:
    /// A text that is rewritten when its number has changed.
    struct Figure {
        engine::Found<engine::Text> text;
        int shown;
        bool takes(int value) { return std::exchange(shown, value) != value; }
    };

    bool init();
    void beforeDraw() override;
    void showExp();
    void showExtraInfo();
    void clickUpPlayerAva();
    void clickAddGold();
    void hiddenNotification();
    engine::ImageView* buffIcon(int index) const;

    engine::Found<engine::Widget> layout_;
    engine::Found<engine::Widget> extraInfo_;
    engine::Found<engine::Text> protection_;
    Figure silver_{{}, -1};
    Figure gold_{{}, -1};
    Figure stamina_{{}, 0};
    Figure level_{{}, 0};
    Figure exp_{{}, 0};
};
