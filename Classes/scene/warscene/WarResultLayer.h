#pragma once

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <vector>

#include "game/BattleRecords.h"
#include "scene/warscene/WarTypes.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// How a battle ended: title, stars, spoils and experience, revealed one after the other. One screen serves all battles
/// of a log-in; the battle scene fills it and then adds it:
///
///     const auto result = WarResultLayer::create();
///     result->remove();
///     result->setWarResultLayerInfo({}, report, type, id);
///     addChild(result, 200);
///
/// A button lets it fly off and posts `news::kWarAgain` with the stars as text, or `news::kWarReplay`, and removes it,
/// or `news::kExitWar`, and it goes with the battle's scene. After the tutorial battle it stays hidden, reveals the
/// first general, and posts `news::kExitWar` when the player has seen him.
class WarResultLayer : public UIModelLayer {
public:
    static engine::Ref<WarResultLayer> create() { return cached("WarResultLayer", &WarResultLayer::init); }

    /// The size is unused. The id of a dungeon fight is the stage's code.
    void setWarResultLayerInfo(engine::Size, const AttackRecord& report, WAR_TYPE type, std::int64_t fightingId);
    /// Whether it was filled for the tutorial battle.
    bool isFirstWar() const;
    void updateData() override;

protected:
    void onEntered() override;
    void onExit() override;
    /// A tap beside it never closes it.
    bool onTouchBegan(const engine::Touch&) override { return false; }

private:
    /// A label that tells the rewards of one type.
    struct RewardLine {
        int type;
        const char* label;
        const char* caption;   // the count follows
        bool revealed = true;  // false: there from the start
    };

    // What it shows.
    bool init();
    bool isWon() const { return resultReport_.stars >= 1; }
    /// 0 where the id is none.
    int stageCode() const;
    void loadLayer();
    void addFirstChapterBonus();
    void loadRoleAndGeneral();
    int getGeneralAddExp() const;
    void createStar();
    void fillValue();
    void FillQiangJieValue();
    void FillBaZhanValue();
    void FillFuBenValue();
    void FillFriendValue();
    void fillLines(std::initializer_list<RewardLine> lines);
    void revealLater(const char* label);
    void setWarReward(engine::Widget* slot, int code, int count);

    // Its buttons.
    void createBtn();
    void rememberHomes();
    void arrangeButtons();

    // How it comes; each step takes the second at which it starts and gives that of the next.
    float runBkAction();
    float runStarAction(float start);
    float runRewardNodeShowAction(float start);
    void runBtnNodeShowAction(float start);
    void StarEvent();
    void doShowBtnNode();

    // How it goes.
    void exitWar(engine::Widget*, engine::TouchCode code);
    void GoToExitWarEvent();
    void replayWar(engine::Widget*, engine::TouchCode code);
    void GoToRePlayWarEvent();
    void warAgain(engine::Widget*, engine::TouchCode code);
    void GoToWarAgainEvent();
    bool mayFightStageAgain() const;
    void leave(void (WarResultLayer::*then)());
    engine::Ref<engine::Action> GetOutLayerAction() const;

    // The tutorial.
    void showFirstWarResult();
    void showActionNotify();

    AttackRecord resultReport_;
    WAR_TYPE warType_{};
    std::int64_t fightingId_ = 0;
    std::optional<std::uint64_t> replayedReport_;  // its key, until the next set-up
    bool reportsGains_ = false;                    // to analytics: once for each fight
    bool leaving_ = false;

    engine::Found<engine::Widget> contentPanel_;
    std::vector<engine::Node*> starNodes_;  // these three are parts of the layout
    std::vector<engine::Node*> rewardRows_;
    std::vector<engine::Widget*> buttons_;
    std::vector<engine::Vec2> buttonHomes_;
    engine::Vec2 generalRowCentre_;
    engine::Vec2 rewardRowCentre_;
};
