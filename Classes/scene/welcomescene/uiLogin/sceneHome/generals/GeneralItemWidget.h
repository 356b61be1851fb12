#pragma once

#include "base/News.h"
#include "engine/ui/Widget.h"
#include "net/Message.h"

struct AllGeneralCfgInfo;
struct GeneralModule;

/// One card of the generals list. That of an owned general follows him from frame to frame and opens his details. That
/// of one who is still in fragments tells where to find more, or recruits him, and then turns into his owned card.
class GeneralItemWidget : public engine::Widget {
public:
    static constexpr const char* kLayout = "wujiang_list_item.csb";

    /// A blank card, to be filled by one of the next two.
    static engine::Ref<GeneralItemWidget> create();
    void initGeneralCard(GeneralModule* general);
    void initGeneralZhaomu(const AllGeneralCfgInfo* row);

    /// Null while he is in fragments.
    GeneralModule* getGeneralModule() const { return general_; }
    /// Whether the card offers to recruit him.
    bool canZhaomu() const;

    // The touch handlers of the card and of its button "btnZhaomu"; the guide calls them too.
    void clickGeneral(engine::Widget*, engine::TouchCode code);
    void zhaomuTouchEnabled(engine::Widget*, engine::TouchCode code);

    /// Reveals a general whom the player has gained, on the running scene. Closing the reveal posts
    /// `news::kPrizeShown`.
    static void bofangDonghua(int generalCode, int grade, int z);

protected:
    void beforeDraw() override;
    void onExit() override;

private:
    bool init();
    void showFragments(int needed);
    void isTips();
    void updateTip(const engine::Payload& generalCode);
    void loadGeneralShuxing();
    void showFragmentSources();
    void enlistCallback(engine::Node*, const FullMessage& reply);

    GeneralModule* general_ = nullptr;
    const AllGeneralCfgInfo* row_ = nullptr;  // of a card that began with fragments
    int fragments_ = 0;
    engine::Found<engine::Widget> layout_;
    int shownLevel_ = 0;
    int shownGrade_ = -1;
    int shownAssistSkill_ = 0;
};
