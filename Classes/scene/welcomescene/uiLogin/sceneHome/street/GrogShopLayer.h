#pragma once

#include <array>
#include <vector>

#include "game/GameRecords.h"
#include "uiCommon/control/ScrollAction.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

struct FullMessage;

/// The tavern: ten bottles of a wine turn two, three or four reels, and a fifth can be bought. The more reels show the
/// same group, the greater its reward.
///
/// All is drawn when the wine is poured; the reels only reveal it. Each pour is granted and reported once: when its
/// last reel stops, or when the window leaves the scene before.
class GrogShopLayer : public UIModelLayer {
public:
    using Rewards = std::vector<AchievementReward::VecData>;

    static engine::Ref<GrogShopLayer> create() { return built(&GrogShopLayer::init); }
    /// See StreetShared.h.
    static void showReward(const Rewards& rewards);

    /// The role's first visit is explained.
    void checkNewGuide();
    /// False: only to be looked at.
    void setAllBtnEnabled(bool enabled);

private:
    static constexpr int kBottles = 10;  // of one pour

    struct Wine;
    static const std::array<Wine, 3> kWines;

    struct Reel {
        engine::Found<engine::Widget> window;
        engine::Ref<ScrollAction> scroller;  // null while it shows the question mark
        int result = 0;                      // the group it stops on
    };
    /// How many reels show a group.
    struct LunPanData {
        int id;
        int count;
    };

    bool init();
    void beforeDraw() override;
    void onExit() override;
    void updateTime();
    void showWines();
    /// Its button, and its number of bottles.
    void btnTesting(const Wine& wine);
    void txtTesting(const Wine& wine);
    void helpBtn();
    void showNewGuide();

    void pour(const Wine& wine);
    void clickZyqBtn();
    void clickHdBtn();
    void clickNerhBtn();
    /// Draws what these reels will show.
    void getData(const std::vector<int>& reels);
    Rewards convertTavernReward() const;
    /// Grants and reports the pour under way, which ends it. Gives what it brought.
    Rewards getTavernReward();
    void onUserPropsNetCallBack(engine::Node*, const FullMessage&) {}

    /// Stops all reels; they show question marks.
    void removeAllAction();
    void runAction(int reel);
    /// Gives the reel its strip of pictures.
    void initListView(int reel);
    void callScrollEventBack(engine::Node* first, ScrollAEventType event);
    /// One more reel has stopped.
    void endIntervalAction();
    void runLightsAction();
    void stopLightAction();

    void rouletteBtn();
    void lunpanBuyCallBack(engine::Widget*, engine::TouchCode code);
    static void goldCAllBakc(engine::Node*, const FullMessage& reply);
    void runFrameAction();
    void endFiveAction();

    std::array<Reel, 5> reels_;
    engine::Found<engine::Widget> buyButton_;
    engine::Found<engine::Text> time_;
    engine::WeakRef<engine::Node> lights_;
    bool boughtReel_ = false;

    const Wine* poured_ = nullptr;  // until its pour is reported
    std::vector<LunPanData> tally_;
    int turningReels_ = 0;
};
