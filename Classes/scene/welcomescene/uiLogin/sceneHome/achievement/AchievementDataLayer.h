#pragma once

#include <string>
#include <vector>

#include "net/Message.h"
#include "tool/AchievementCfgUtils.h"
#include "uiCommon/control/myListView.h"

/// A tab of the achievement window: the achievements of one kind, a row each. What can be claimed stands first, what
/// was claimed last.
class AchievementDataLayer : public engine::Layer {
public:
    /// Fills a row's place by place from the manager's progress.
    virtual void updateListViewData();
    /// The same for the row of one achievement, which goes to the top when it can be claimed.
    void updateListViewItem(int code);
    void setListViewSize(engine::Size size);
    CMyListView* getListView() const { return list_; }
    /// The touch handler of the rows' buttons.
    void clickGetReward(engine::Widget* sender, engine::TouchCode code);

    /// What each row is a copy of; set before the tabs are made.
    static void setModelItem(engine::Widget* row) { pModelItem_ = row; }

    /// Stamps a widget on the screen: it falls from above.
    static void runGetRewardBtnAction(engine::Widget* stamp);
    /// The picture of a reward item, empty when it has none.
    static std::string _getRewardImageName(int type, int code);

protected:
    explicit AchievementDataLayer(_Achievemet_Type kind);
    /// A row for each achievement.
    void initListViewData();
    engine::Ref<engine::Widget> addRow(const engine::Widget::TouchHandler& onClaim);
    static void setItemInfo(engine::Widget* row, const _AchievementCfg& achievement);
    /// `justClaimed`: the server has said so this moment.
    static void setGetRewardButton(engine::Widget* row, int code, int step, bool justClaimed);

    int firstRow_ = 0;  // rows above are no achievements

private:
    void onGetAchievementRewardNetCallBack(int code, const FullMessage& reply);
    /// Fills the rows from the first on.
    void showRows(const std::vector<const _AchievementCfg*>& achievements);
    engine::Widget* rowOf(int code) const;
    static void setCanGetRewardButton(engine::Button* button, bool can);

    const _Achievemet_Type kind_;
    engine::Ref<CMyListView> list_;
    static engine::Ref<engine::Widget> pModelItem_;
};

/// The daily tasks, and above them the reward that can be had at certain hours.
class AchievementDayLayer : public AchievementDataLayer {
public:
    AchievementDayLayer();
    void updateListViewData() override;

protected:
    void onEnter() override;

private:
    void updateLimitRewardItem_(int countdown);
    void clickGetLimitReward(engine::Widget* sender, engine::TouchCode code);
    void onGetLimitReward(engine::Node*, const FullMessage& reply);
    engine::Ref<engine::Widget> limitRow_;
};

/// Achievements with several steps, claimed one after the other.
class AchievementChenjiuLayer : public AchievementDataLayer {
public:
    AchievementChenjiuLayer() : AchievementDataLayer(kAchievement) { initListViewData(); }
};

class AchievementActivityLayer : public AchievementDataLayer {
public:
    AchievementActivityLayer() : AchievementDataLayer(kActivity) { initListViewData(); }
};

/// The nearest widget above that has this name, or null.
engine::Widget* getParentByName(const engine::Node* widget, const std::string& name);
/// Shows the picture and the count of reward `index`, or hides both when there is none.
void setRewardImage(const std::vector<AchievementReward::VecData>& rewards, const engine::Widget* parent, int index,
                    const std::string& imageName, const std::string& textName);
