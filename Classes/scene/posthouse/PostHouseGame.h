#pragma once

#include <deque>

#include "game/GameService.h"
#include "scene/posthouse/PostHouseMap.h"
#include "scene/posthouse/SpritePlayer.h"
#include "uiCommon/control/ScrollAction.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// The post house's runner game, one run a window. The rider stays on the left while a chain of screens scrolls by; he
/// changes lane by a swipe or the buttons, collects coins, and runs until a stake or the finish. The metres pick a
/// reward, which is reported to the server and granted when that has accepted it.
class PostHouseGame : public UIModelLayer {
public:
    /// Null when the table has no bands or a screen no room for a stake.
    static engine::Ref<PostHouseGame> create() { return built(&PostHouseGame::init); }
    ~PostHouseGame() override;

    /// The entry window, which closes with the game when the reward is there.
    void setPostHouseNode(engine::Node* node) { postHouseNode_ = node; }

    // For the items; they go to the newest window.

    /// Counts only until the finish is placed.
    static void changeGameSilver(int delta);
    /// The rider stops or falls, then the reward is asked for. Once a run.
    static void EndGame();

protected:
    bool onTouchBegan(const engine::Touch&) override { return swipeArmed_ = true; }
    void onTouchMoved(const engine::Touch& touch) override;
    void onTouchEnded(const engine::Touch&) override {}

private:
    enum class State { Ready, Running, FinishPlaced, FinishReached, Ended, Rewarded };

    // --- The run (PostHouseGame.cpp) ---
    bool init();
    static void _initSpriteClass();
    PostHouseMap::Geometry readGeometry() const;
    void createScroller();
    void createPlayer();
    void updateGame();
    engine::Ref<engine::Node> newScreen();
    void _actionCallBackReady();

    void callScrollEventBack(engine::Node*, ScrollAEventType event);
    void scrolled();
    void nextScreen();
    void _checkFinish(engine::Node* screen);
    void _checkFinishEraseNode(engine::Node* screen);
    void _checkSpeed();
    void _setDurationOffset(float seconds);
    void checkImpacts();
    int meters() const;

    void clickUp() { changeLane(true); }
    void clickDown() { changeLane(false); }
    /// False while he can't.
    bool changeLane(bool up);

    // --- Its end (PostHouseGameEnd.cpp) ---
    void endRun();
    void _actionCallBackStop();
    void caculateReward();
    bool _checkSafeGameData() const;
    void sendReport();
    void netCallBackCaculateReward(engine::Node*, const FullMessage& reply);
    void checkEndGame();
    void BackToPostHouse(engine::Widget* sender, engine::TouchCode code);

    static engine::WeakRef<PostHouseGame> pThis_;

    struct {
        State state = State::Ready;
        int distance = 0;  // whole points that the screens have moved; negative
        int speedSteps = 0;
        int silver = 0;
        int silverChanges = 0;
        engine::WeakRef<engine::Node> finishSprite;
    } gameData_;
    PostHouseMap::Geometry geometry_;
    PostHouseMap map_;
    engine::Ref<engine::Widget> bgModel_;             // a screen without items, to be copied
    std::deque<engine::Ref<engine::Node>> prepared_;  // the screens to come
    engine::Ref<ScrollAction> scroll_;
    engine::Ref<SpritePlayer> sprPlayer_;
    engine::Found<engine::Text> lengthValue_;
    engine::Found<engine::Text> textGameSilver_;
    engine::WeakRef<engine::Node> postHouseNode_;
    bool swipeArmed_ = true;  // one lane for each touch

    POST_CFG::GAME_END::DISTANCE resultBand_;
    PUBLIC_BUILDING_REPORT::UP_DATA rewardUpData_;  // kept for a second try
    int retryCount_ = 0;                            // boxes shown for want of a reward
};
