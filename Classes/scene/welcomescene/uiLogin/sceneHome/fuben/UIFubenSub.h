#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/ChaptersInfo.h"
#include "net/Message.h"
#include "net/work/WorkRecords.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// One stage of the dungeon: who holds it, what it costs and drops. From here the player fights it, sweeps it, buys
/// more attacks, or watches how others have won it.
class UIFubenSub : public UIModelLayer {
public:
    using Rewards = std::vector<AchievementReward::VecData>;

    /// The stage is one of the chapter table.
    static engine::Ref<UIFubenSub> create(SectionsInfo* stage);
    void updateData() override;

    /// Whether the dungeon fight that runs, or ran last, began at this window's button. It stays set until the dungeon
    /// is closed or a replay starts.
    static bool isEnterWithClick() { return enterWithClick_; }
    static void setEnterWithClick(bool entered) { enterWithClick_ = entered; }

    // --- The glow behind the chosen flag of the map; there is one at most ---

    static void runSelectFlagAction(engine::Widget* flag);
    static void endSelectFlagAction(engine::Widget* flag);
    static void endSelectFlagAction() { endSelectFlagAction(pFlagAction_.get()); }
    static void resumeSelectFlagAction();
    static void resetUIFubenSub();

    /// Shows things of the bag in the four slots "trophy1" ... below `root`, each code once. A held slot tells more.
    static void setProps(Rewards entries, engine::Widget* root);
    static void selectRepeatReward(Rewards* entries);

protected:
    void onEntered() override;
    void beforeDraw() override;

private:
    /// Somebody who has cleared the stage.
    struct GuoguanJilu {
        std::string name;
        std::uint64_t fightId = 0;
    };

    bool setLayerValue(SectionsInfo* stage);
    void _initTargets();
    void _initTextEffet();
    void _updateData();
    void _updateFallProps();
    void _updateMonsters();
    void _updateBattlePower();
    void _updateGeneralIcon();
    void clickEnterWar(engine::Widget* sender, engine::TouchCode code);
    void updateOpenWarScene();
    void clickChallengeTarget(engine::Widget* sender, engine::TouchCode code);
    void clickReset();

    // Sweeping: UIFubenSubSweep.cpp
    void clickOneKeyClearOnce() { OneKeyClearFuben(1); }
    void clickOneKeyClearAll() { OneKeyClearFuben(-1); }
    /// -1: as often as allowed.
    void OneKeyClearFuben(int count);
    void OneKeyClearFubenCallBack(int sweeps, const FullMessage& reply);
    void showOneKeyClearFubenReward(const ONE_KEY_CLEAR_FUBEN_WORK::DOWN_DATA& sweep);

    // Recent clearers: UIFubenSubClearers.cpp
    void clickRecentlyClear();
    void initGuog();
    void callBackQueryEvent(engine::Node*, const FullMessage& reply);
    void initCurGuog();
    void openRecentlyClearList(bool open);
    /// Puts the window back where it stood, without a slide.
    void resetRecentlyClearList();
    engine::Vec2 _getBeyondScreenOffset() const;
    void _onMoveRootCallBack();
    /// Shows the rows that have a clearer, or none.
    void setGuoguanItemTouchEnabled(bool enabled);
    void clickGuoGuanItem(engine::Widget* row, engine::TouchCode code);
    std::uint64_t getFightID(int rowTag) const;
    engine::Found<engine::Widget> clearerRow(int index) const;

    static inline engine::WeakRef<engine::Widget> pFlagAction_;
    static inline engine::WeakRef<engine::Widget> targetFlagAction_;
    static inline bool enterWithClick_ = false;

    SectionsInfo* stage_ = nullptr;
    engine::Vec2 home_;  // of the layout, before any slide
    int shownOrders_ = -1;
    std::vector<GuoguanJilu> clearers_;
    bool clearersRequested_ = false;
    bool recentOpen_ = false;
};
