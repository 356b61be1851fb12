#pragma once

#include <array>

#include "uiCommon/control/PagedLayerSwitcher.h"
#include "uiCommon/control/TabSwitch.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

struct GeneralModule;
class GeneralPropertiesLayer;
class GeneralTrainLayer;

/// One owned general: his card, and beside it his skills, his attribute points or his training. Arrows step through the
/// owned generals. The window watches him from frame to frame, so whoever changes him needn't tell it.
class GeneralInfoLayer : public UIModelLayer, public TabSwitch {
public:
    static engine::Ref<GeneralInfoLayer> create(GeneralModule* general);
    GeneralInfoLayer();
    ~GeneralInfoLayer() override;
    void endOpenAction() override;

protected:
    void onEntered() override;
    void beforeDraw() override;

private:
    enum Tab { kSkills, kAttributes, kTraining };

    bool init(GeneralModule* general);
    void initControl();
    void initSkill();

    void initGeneralInfo();
    void showLevel();
    void showGrade();
    void showOwnSkill();
    void initSkill2Info();
    void loadTips();
    void lvUpAction(int oldLevel);

    /// His present place among the owned generals.
    int place() const;
    void initArrowBtn();
    void arrowBtnEvent(int step);

    void initProXunliangUI();
    void switchBotton(engine::Widget* tab, engine::TouchCode code);
    void skillUpgrade(engine::Widget*, engine::TouchCode code);
    void skillSuccinct(engine::Widget*, engine::TouchCode code);

    void showGuidLayer();
    void clickGuide(engine::Widget*, engine::TouchCode) { remove(); }

    GeneralModule* general_ = nullptr;
    Tab tab_ = kSkills;
    engine::Ref<PagedLayerSwitcher> pages_;  // these three are made after the pop-in
    engine::Ref<GeneralPropertiesLayer> attributePage_;
    engine::Ref<GeneralTrainLayer> trainingPage_;
    std::array<engine::Vec2, 3> gainHomes_;  // where the floating texts start

    // What is on the screen; -1 before the first frame.
    int shownLevel_ = -1;
    int shownGrade_ = -1;
    int shownSkillLevel_ = -1;
    int shownAssistSkill_ = -1;
};
