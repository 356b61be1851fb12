#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

class UIFubenMap;

/// The dungeon: the map of one chapter, and around it the military orders, the stars, their chest and the arrows to the
/// other chapters. There is one until log-out. Only its close button closes it.
///
/// Chapters and stages count from 0 unless a number is asked for.
class UIFuben : public UIModelLayer {
public:
    static engine::Ref<UIFuben> create() { return cached("UIFuben", &UIFuben::init); }
    /// Opens the window on the running scene and points at that stage.
    static void openFubenSection(int stageCode);
    static void openFubenSection(int chapterNumber, int stageNumber, int groupNumber);

    // --- How far the player is ---

    /// The first chapter whose last stage has no star, or else the last one.
    static int findLastChapter();
    /// The first stage of a chapter without a star, or else its last one.
    static int findLastSection(int chapter);
    static void findLastChapterAndSection(int* chapter, int* section);
    static int countFubenStar(int chapter);

    void setChallengeStarCount(int stars);
    /// The chest is closed while there is something in it to claim.
    void updateStarBox();
    void updateData() override;
    void endOpenAction() override;
    void clickClose(engine::Widget* sender, engine::TouchCode code);

protected:
    void onEnter() override;
    void onExit() override;
    void beforeDraw() override;

private:
    bool init();
    void clickPreBtn();
    void clickNextBtn();
    void clickStarBox();
    void showNewGuideLayer();

    UIFubenMap* map_ = nullptr;  // a child, from the set-up on
    engine::Found<engine::Text> orders_;
    int shownOrders_ = -1;
    bool wasShown_ = false;
};
