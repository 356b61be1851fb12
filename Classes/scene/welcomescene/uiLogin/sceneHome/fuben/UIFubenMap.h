#pragma once

#include <array>
#include <vector>

#include "data/ChaptersInfo.h"
#include "engine/action/Actions.h"
#include "engine/core/Notifications.h"
#include "engine/ui/Scroll.h"
#include "engine/ui/Text.h"

class UIFuben;

/// One chapter in the dungeon window: a flag for each stage that the player has reached, and a flame on the next one to
/// win. It also books what a fight that began here has cost and brought.
///
/// Chapters and stages count from 0.
class UIFubenMap : public engine::Widget {
public:
    static constexpr int kSweepTicket = 1204;

    /// The window keeps the map for its whole life.
    static engine::Ref<UIFubenMap> create(UIFuben* window);

    /// Shows a chapter; one without a layout leaves the map as it is.
    void initJson(int chapter);
    void initPre() { initJson(chapter_ - 1); }
    void initNext() { initJson(chapter_ + 1); }
    /// Scrolls to a stage of the chapter and points at its flag.
    void openSection(int section);
    /// Puts the flame on the next stage to win.
    void updateLastChapterStd();
    void setPreNextBtn();
    /// Shows what the last first win has brought, unless that was done already: the next chapter, or a lesson of the
    /// guide.
    void answerFirstWin();

    int getCurMapIndex() const { return chapter_; }
    /// The stage whose flag was tapped last.
    int getPreAttackIndex() const { return attacked_; }
    int getChapterStarNum() const { return getChapterStarNum(chapter_); }
    static int getChapterStarNum(int chapter);

    /// The first chapter whose last stage has no star, or else the first one.
    static int getLastMapIndex();
    /// Whether the stage tapped last had no star then. The argument is unused.
    static bool isFirstEnterChapter(int = 0) { return isFirstAttack_; }
    static void setFirstEnterChapter(bool first) { isFirstAttack_ = first; }
    /// Attacks left today.
    static int getCanAttackNum(int stageCode, bool* threeStars);
    /// How many sweeps the attacks, the orders and the tickets allow; the rest is for the caller's messages.
    static int getOneKeyClearFubenNum(int stageCode, bool& threeStars, int& attacksLeft, int& tickets, int& orders);

    ~UIFubenMap() override;

protected:
    void onEnter() override;

private:
    struct PassFlgInfo {
        engine::Found<engine::Widget> place;  // in the chapter's layout
        engine::Found<engine::Widget> widget;
        engine::Found<engine::ImageView> flag;
        engine::Found<engine::Text> number;
        std::array<engine::Found<engine::ImageView>, 3> stars;
    };

    bool init(UIFuben* window);
    void addSection();
    void initSection(int section);
    void updateChapter();
    void setChapterTitle();
    void updateJunlingNum();
    /// Null outside the chapter.
    const PassFlgInfo* flagOf(int section) const;
    void scrollTo(int section);
    void clickFlag(engine::Widget* flag, engine::TouchCode code);

    /// Gets the stars of the fight as a text.
    void lessenMilitary(const engine::Payload& stars);
    void closeFireScreenNotification();
    void showNewGuideFuben_(int stageCode);

    static inline bool isFirstAttack_ = false;

    UIFuben* window_ = nullptr;
    engine::Found<engine::Widget> layout_;
    engine::Found<engine::ScrollView> road_;
    std::vector<PassFlgInfo> flags_;
    engine::Animation flameFrames_;
    engine::WeakRef<engine::Node> flame_;
    int chapter_ = 0;
    int attacked_ = 0;
    int reached_ = 0;         // the first stage without a star, or the last
    bool pointedAt_ = false;  // `openSection` has chosen the view for the next entry
    int wonStage_ = 0;        // the code of a stage that may have opened a feature, until that was looked at
    int shownOrders_ = -10086;
};
