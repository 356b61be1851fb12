#pragma once

#include <vector>

#include "uiLogin/sceneHome/MainTopInfo.h"

struct FullMessage;

/// The home screen. Four buildings and a row of buttons open everything else, as windows above it; red dots tell where
/// there is something to do.
class SceneHome : public MainTopInfo {
public:
    static engine::Ref<engine::Scene> scene();
    static engine::Ref<SceneHome> create();

    /// What can be pressed, by number. The title of a building has the number after the building's.
    enum Item {
        kStreet = 0,
        kDungeon = 2,
        kFormation = 4,
        kGenerals = 6,
        kBag = 8,
        kStore,
        kRankings,
        kFriends,
        kMail,
        kSettings,
        kAchievements,
    };
    /// Opens the screen of an item, unless a window is open. Titles have none.
    void clickItem(int item);
    /// Whether buildings and buttons take touches. The formation screen switches them on again when it leaves.
    void setButtonEnable(bool enabled);
    /// Points at what the guide's step wants pressed here.
    void showGuidLayer();

    /// Gives the role a general out of a silk bag that the game itself opened.
    void openJinnang(int generalCode, int paid, int subType);
    /// Opens the street in place of whatever asked for it. A timer that runs once.
    void updateTime(float);

    // For a question whether the player wants the guide.
    void clickGuide(engine::Widget* sender, engine::TouchCode code);
    void clickSkipNewGuide(engine::Widget* sender, engine::TouchCode code);
    void clickNoSkipNewGuide(engine::Widget* sender, engine::TouchCode code);

protected:
    void onEnter() override;
    void onEntered() override;

private:
    using Press = void (SceneHome::*)(engine::Widget*, engine::TouchCode);

    bool init();
    void initBtnControl(const engine::Node& home);
    void registerPushes();
    void keyReleased(engine::Key key);
    void gotoFubenMap() { showGuidLayer(); }
    void openJinnangCB(engine::Node*, const FullMessage&) {}

    // --- Presses ---

    void clickBuildFuben(engine::Widget* w, engine::TouchCode code) { pressBuilding(kDungeon, w, code); }
    void clickBuildFubenTxt(engine::Widget* w, engine::TouchCode code) { pressBuilding(kDungeon, w, code); }
    void clickBuildWujiang(engine::Widget* w, engine::TouchCode code) { pressBuilding(kGenerals, w, code); }
    void clickBuildWujiangTxt(engine::Widget* w, engine::TouchCode code) { pressBuilding(kGenerals, w, code); }
    void clickBuildZhenxin(engine::Widget* w, engine::TouchCode code) { pressBuilding(kFormation, w, code); }
    void clickBuildZhenxinTxt(engine::Widget* w, engine::TouchCode code) { pressBuilding(kFormation, w, code); }
    void clickBuildJiequ(engine::Widget* w, engine::TouchCode code) { pressBuilding(kStreet, w, code); }
    void clickBuildJiequTxt(engine::Widget* w, engine::TouchCode code) { pressBuilding(kStreet, w, code); }
    void clickPack(engine::Widget*, engine::TouchCode code) { pressButton(kBag, code); }
    void clickShop(engine::Widget*, engine::TouchCode code) { pressButton(kStore, code); }
    void clickRankList(engine::Widget*, engine::TouchCode code) { pressButton(kRankings, code); }
    void clickFriends(engine::Widget*, engine::TouchCode code) { pressButton(kFriends, code); }
    void clickMsg(engine::Widget*, engine::TouchCode code) { pressButton(kMail, code); }
    void clickSetting(engine::Widget*, engine::TouchCode code) { pressButton(kSettings, code); }
    void clickChengjiu(engine::Widget*, engine::TouchCode code) { pressButton(kAchievements, code); }
    /// The building grows and its title lights up, whichever of them is pressed.
    void pressBuilding(int item, engine::Widget* pressed, engine::TouchCode code);
    void pressButton(int item, engine::TouchCode code) {
        if (code == engine::TouchCode::Ended) clickItem(item);
    }

    // --- Red dots, once a second ---

    void updateRedPromit(float);
    void updateRedTips(int item);

    /// How many there are, on a spot. The home screen has none: its red dots are enough.
    struct CountTip {
        engine::WeakRef<engine::Node> back;
        engine::WeakRef<engine::Text> label;
        int count = 0;

        void show(std::size_t number);
    };
    static engine::Ref<engine::Node> createNumTipBk();
    void showFrToolTip();
    void showMsgToolTip();

    CountTip friendTip_;
    CountTip msgTip_;

    std::vector<engine::Widget*> m_vecButtons;  // by item; parts of the layout
};
