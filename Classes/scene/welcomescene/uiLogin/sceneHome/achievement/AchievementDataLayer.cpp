/*
 * Shows achievements as list rows and carries a claim from the touch on a row's button to the
 * server's reply. The number of rows is fixed at construction, but a row isn't bound to an
 * achievement: a refresh sorts the achievements and writes them into the rows in order, leaving a
 * pointer in each button's user value. Touches and lookups go by that pointer. Progress is read
 * from and written to CAchievementManager. The daily tab adds one row on top for the timed reward,
 * and `firstRow_` keeps the shared code away from it.
 */
#include "uiLogin/sceneHome/achievement/AchievementDataLayer.h"

#include <algorithm>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "engine/action/Actions.h"
#include "engine/base/Log.h"
#include "game/Game.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/LoginService.h"
#include "uiLogin/sceneHome/achievement/AchievementLayer.h"
#include "uiLogin/sceneHome/achievement/CAchievementManager.h"
#include "uiLogin/sceneHome/player/LevelUpGift.h"

using engine::Button;
using engine::ImageView;
using engine::Text;
using engine::TouchCode;
using engine::Widget;

engine::Ref<Widget> AchievementDataLayer::pModelItem_;

namespace {

constexpr int kLimitClaimed = -86400;  // countdown until the role's record brings the next one

CAchievementManager* manager() { return CAchievementManager::getInstance(); }
const _LimitReward& limitReward() { return *AchievementCfgUtils::getInstance()->getLimitReward(); }
engine::Found<Button> buttonOf(const Widget* row) { return row->find<Button>("btn_cancel"); }

void setPictureAndTexts(Widget* row, const std::string& image, const std::string& title, const std::string& content) {
    row->find<ImageView>("avatar")->setPicture(image);
    row->find<Text>("jiangli")->setText(title);
    row->find<Text>("miaoshu")->setText(content);
}

}  // namespace

// --- Rows ---

AchievementDataLayer::AchievementDataLayer(_Achievemet_Type kind) : kind_(kind), list_(CMyListView::create()) {
    list_->setBounce(true);
    list_->setItemModel(pModelItem_);
    list_->MySetItemMargin(5);
    addChild(list_);
}

void AchievementDataLayer::setListViewSize(engine::Size size) {
    setSize(size);
    list_->setSize(size);
}

engine::Ref<Widget> AchievementDataLayer::addRow(const Widget::TouchHandler& onClaim) {
    if (!pModelItem_) return engine::make<Widget>();
    const auto row = pModelItem_->clone();
    buttonOf(row)->onTouch(onClaim);
    list_->MyPushBackCustonItem(row);
    return row;
}

void AchievementDataLayer::initListViewData() {
    // Only the count is used: the rows keep the model's content until updateListViewData puts
    // achievements into them.
    const auto count = AchievementCfgUtils::getInstance()->getVecConfigInfo(kind_).size();
    for (std::size_t i = 0; i < count; ++i) addRow({this, &AchievementDataLayer::clickGetReward});
}

void AchievementDataLayer::updateListViewData() {
    // `auto` makes a copy, so sorting leaves the order of the config table alone.
    auto achievements = AchievementCfgUtils::getInstance()->getVecConfigInfo(kind_);
    // Rank 0 can be claimed, 1 is unfinished, 2 is claimed at its current step. Ranks 2, 0, 1, 0
    // become 0, 0, 1, 2, and the stable sort keeps equal ones in table order.
    const auto rank = [](const _AchievementCfg* achievement) {
        const int step = manager()->getCurrentProgressIndex(achievement->code);
        return manager()->canComplete(achievement->code, step) ? 0 : manager()->isComplete(achievement->code, step) + 1;
    };
    std::stable_sort(achievements.begin(), achievements.end(),
                     [&](const auto* a, const auto* b) { return rank(a) < rank(b); });
    showRows({achievements.begin(), achievements.end()});
}

void AchievementDataLayer::updateListViewItem(int code) {
    // The loop below ends only when it meets this code, so the row has to exist.
    if (!rowOf(code)) return;
    std::vector<const _AchievementCfg*> shown;  // down to its row
    for (int i = firstRow_; shown.empty() || shown.back()->code != code; ++i) {
        shown.push_back(buttonOf(list_->MyGetItem(i))->userValue<const _AchievementCfg*>(nullptr));
    }
    if (manager()->canComplete(code, manager()->getCurrentProgressIndex(code))) {
        // Rows A, B, C with C claimable become C, A, B. Rows further down aren't touched.
        std::rotate(shown.begin(), shown.end() - 1, shown.end());
    }
    showRows(shown);
}

void AchievementDataLayer::showRows(const std::vector<const _AchievementCfg*>& achievements) {
    int index = firstRow_;
    for (const _AchievementCfg* achievement : achievements) {
        Widget* row = list_->MyGetItem(index++);
        // Ends quietly when there are more achievements than rows.
        if (!row) return;
        // Goes first, because setGetRewardButton may read the achievement back from the button.
        setItemInfo(row, *achievement);
        setGetRewardButton(row, achievement->code, manager()->getCurrentProgressIndex(achievement->code), false);
    }
}

void AchievementDataLayer::setItemInfo(Widget* row, const _AchievementCfg& achievement) {
    const int code = achievement.code;
    const int step = manager()->getCurrentProgressIndex(code);
    // False for an achievement without rewards, where step 0 would already be out of range.
    const bool known = step < static_cast<int>(achievement.rewards.size());
    setPictureAndTexts(row, achievement.image, achievement.title, known ? achievement.rewards[step].content : "");
    // A chapter reward is shown as one thing to do. This concerns the label only: canComplete
    // still compares with the table's number.
    const int need = CAchievementManager::isChapterReward(code) ? 1 : manager()->getNeedProgress(code, step);
    row->find<Text>("Label_9")->setText(strFormat("%d/%d", manager()->getCompleteProgress(code, step), need));
    // Later touches and rowOf recognise the row by this pointer, so it must change together with
    // the texts.
    buttonOf(row)->setUserValue(&achievement);
}

// There are three outcomes. A claim with nothing after it shows the stamp picture and takes no
// touches, a claim with a further step rewrites the row for that step, and an open step gets the
// plain button, enabled when it can be claimed.
void AchievementDataLayer::setGetRewardButton(Widget* row, int code, int step, bool justClaimed) {
    const auto button = buttonOf(row);
    const auto progress = row->find<Text>("Label_9");
    // After a claim the current step may already be the next, unclaimed one, for which isComplete
    // is false. `justClaimed` still leads to the claimed branch then.
    const bool claimed = justClaimed || manager()->isComplete(code, step);
    // haveNextReward is false for daily tasks and activities, so they end here after a single
    // claim.
    if (claimed && !manager()->haveNextReward(code)) {
        button->setPictures("v1_chengjiu_lingqu.png");
        button->setTouchEnabled(false);
        button->find<Text>("cancel")->setVisible(false);
        progress->setVisible(false);
        // A plain refresh passes false and shows the picture without the animation.
        if (justClaimed) runGetRewardBtnAction(button);
        return;
    }
    if (claimed) {
        if (const auto* achievement = button->userValue<const _AchievementCfg*>(nullptr))
            setItemInfo(row, *achievement);
    }
    setCanGetRewardButton(button, manager()->canComplete(code, step));
    progress->setVisible(manager()->getNeedProgress(code, step) > 0);
}

// Rows are reused, so this also takes back the claimed look: a row that showed a finished
// achievement may hold an open one after sorting. Picture, touch and caption therefore are set on
// each call.
void AchievementDataLayer::setCanGetRewardButton(Button* button, bool can) {
    if (!button) return;
    button->setPictures("v1_tongyong_btn_normal.png");
    button->setTouchEnabled(can);
    const auto caption = button->find<Text>("cancel");
    caption->setVisible(true);
    caption->setText(can ? "领取" : "未完成");
    caption->setColor(can ? engine::Color{0, 0, 0} : engine::Color{156, 93, 20});
}

void AchievementDataLayer::runGetRewardBtnAction(Widget* stamp) {
    if (!stamp || !stamp->isEntered()) return;
    // Jumps to 2.5 times the size and shrinks back to 1 within 0.2 seconds.
    stamp->setScale(2.5f);
    stamp->run(engine::act::ease(engine::act::scaleTo(0.2f, 1), engine::Ease::In));
}

// Searches row by row, since sorting moves achievements about, and stops where the list has no
// more rows. It starts at `firstRow_` because the button above it, on the daily tab, holds a
// _LimitReward instead.
Widget* AchievementDataLayer::rowOf(int code) const {
    for (int i = firstRow_; Widget* row = list_->MyGetItem(i); ++i) {
        const auto* achievement = buttonOf(row)->userValue<const _AchievementCfg*>(nullptr);
        if (achievement && achievement->code == code) return row;
    }
    return nullptr;
}

// --- Claims ---

void AchievementDataLayer::clickGetReward(Widget* sender, TouchCode touch) {
    if (!GlobalFunction::isTouchEnded(sender, touch)) return;
    const auto* achievement = sender->userValue<const _AchievementCfg*>(nullptr);
    if (!achievement) {
        engine::log("clickGetReward中获取 pCfg数据失败");
        return;
    }
    const int code = achievement->code;
    const int step = manager()->getCurrentProgressIndex(code);
    // Checked here as well as by the button's state, since the newbie guide calls this handler too
    // and progress may have changed since the row was filled.
    if (!manager()->canComplete(code, step)) {
        GlobalFunction::showMsg("当前奖励还没有完成");
        return;
    }
    // Stays up until the reply handler closes it.
    WaitingLayer::showLayer();
    // What was done beyond this step counts for the next one.
    if (manager()->haveNextReward(code)) {
        // With 12 done where 10 were needed, the next step starts at 12. On the last step, step +
        // 1 is clamped back to the same step and the write changes nothing.
        manager()->setCompleteProgress(code, step + 1, manager()->getCompleteProgress(code, step));
    }
    // The code is captured and not the row, because the achievement may stand in another row by
    // the time the reply comes.
    manager()->checkGetReward(code, {this, [this, code](engine::Node*, const FullMessage& reply) {
                                         onGetAchievementRewardNetCallBack(code, reply);
                                     }});
}

void AchievementDataLayer::onGetAchievementRewardNetCallBack(int code, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    // Takes in the reply before the progress is read again below.
    game()->revRewardByTimes(reply);
    if (!GlobalFunction::isMsgSuccess(reply.status)) {
        GlobalFunction::showMsg("领取奖励失败");
        return;
    }
    AchievementLayer::NotifyUpdateProgress();
    AchievementLayer* window = AchievementLayer::getThis();
    // Sorts the achievements tab anew, whichever tab the claim came from, so the row must be
    // looked up after this.
    if (window) window->updateLayer(kAchievement);
    if (Widget* row = rowOf(code)) {
        setGetRewardButton(row, code, manager()->getCurrentProgressIndex(code), true);
    }
    if (window) window->updateRedPrompt();
    GlobalFunction::showMsg("领取奖励成功");
    // Skipped when the tab has left the screen in the meantime.
    if (isEntered()) LevelUpGift::showLevelUpLayer();
}

// --- The reward of certain hours ---

AchievementDayLayer::AchievementDayLayer() : AchievementDataLayer(kDailyTask) {
    // Added before initListViewData so that it becomes row 0. With `firstRow_` at 1, sorting,
    // filling and lookups begin below it.
    limitRow_ = addRow({this, &AchievementDayLayer::clickGetLimitReward});
    firstRow_ = 1;
    const _LimitReward& reward = limitReward();
    setPictureAndTexts(limitRow_, reward.image, reward.title, reward.content);
    limitRow_->find<Text>("Label_9")->setText("");
    buttonOf(limitRow_)->setUserValue(&reward);
    initListViewData();
}

void AchievementDayLayer::onEnter() {
    AchievementDataLayer::onEnter();
    // The tab can enter many times a day; the manager resets the daily tasks once for each day
    // that runs out.
    manager()->checkLoginOnNextDay(role()->achievement_day_time);
}

void AchievementDayLayer::updateListViewData() {
    AchievementDataLayer::updateListViewData();
    updateLimitRewardItem_(role()->limit_reward_time);
}

void AchievementDayLayer::updateLimitRewardItem_(int countdown) {
    // Once claimed, the row keeps its look until a new countdown arrives.
    if (countdown <= kLimitClaimed) return;
    const int code = limitReward().code;
    const int step = manager()->getLimitTimeIndex();
    if (!manager()->isComplete(code, step)) {
        const TimeParts time = GlobalFunction::formatTimeEx(std::max(countdown, 0));
        const bool ready = countdown < 1;
        // Days are folded into hours: 1 day, 2 hours and 5 minutes reads as 26 hours and 5
        // minutes.
        limitRow_->find<Text>("Label_9")->setText(
            ready ? "" : strFormat("倒计时%d小时 %d分钟", time.days * 24 + time.hours, time.minutes));
        // The bool is stored as progress 1 or 0, which canComplete then measures when the button
        // is set below.
        manager()->setCompleteProgress(code, step, ready);
    }
    setGetRewardButton(limitRow_, code, step, false);
}

void AchievementDayLayer::clickGetLimitReward(Widget* sender, TouchCode touch) {
    if (!GlobalFunction::isTouchEnded(sender, touch)) return;
    const auto* reward = sender->userValue<const _LimitReward*>(nullptr);
    if (!reward) {
        engine::log("clickGetLimitReward中获取 pLimitReward数据失败");
        return;
    }
    WaitingLayer::showLayer();
    // Set before the reply, so a refresh in between leaves the row alone in
    // updateLimitRewardItem_.
    role()->limit_reward_time = kLimitClaimed;
    manager()->resetCompleteProgress(reward->code);
    game()->getLimitReward({}, {this, &AchievementDayLayer::onGetLimitReward});
    LoginService::getInstance()->LoadGameRole();  // brings the next countdown, and what the reward holds
}

void AchievementDayLayer::onGetLimitReward(engine::Node*, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    GET_LIMIT_REWARD::DOWN_DATA items;
    if (!game()->revGetLimitReward(reply, &items)) {
        GlobalFunction::showMsg("领取限时奖励失败");
        return;
    }
    AchievementLayer::NotifyUpdateProgress();
    setGetRewardButton(limitRow_, limitReward().code, manager()->getLimitTimeIndex(), true);
    GlobalFunction::showMsg("领取成功");
    if (isEntered()) LevelUpGift::showLevelUpLayer();
}

// --- Helpers of reward lists ---

std::string AchievementDataLayer::_getRewardImageName(int type, int code) {
    // Props have pictures of their own, found by code. Experience, silver and gold share one for
    // each type, and the code plays no part.
    switch (type) {
        case AchievementReward::kProp:
            return GlobalFunction::getPropsImageName(code);
        case AchievementReward::kExp:
            return "build_prop_add.png";
        case AchievementReward::kSilver:
            return "v1_shop_wujiang_xiaoyinbi.png";
        case AchievementReward::kGold:
            return "v1_shop_caibao.png";
        default:
            return {};
    }
}

Widget* getParentByName(const engine::Node* widget, const std::string& name) {
    // The search begins at the parent, so a widget never finds itself, and it ends at the first
    // ancestor that isn't a Widget.
    auto* parent = dynamic_cast<Widget*>(widget->parent());
    while (parent && parent->name() != name) parent = dynamic_cast<Widget*>(parent->parent());
    return parent;
}

void setRewardImage(const std::vector<AchievementReward::VecData>& rewards, const Widget* parent, int index,
                    const std::string& imageName, const std::string& textName) {
    const auto image = parent->find<ImageView>(imageName);
    const auto text = parent->find<Text>(textName);
    // Any index is allowed, so fixed places can be filled in a loop: with two rewards, index 2
    // hides its place.
    const bool filled = index >= 0 && index < static_cast<int>(rewards.size());
    image->setVisible(filled);
    text->setVisible(filled);
    if (!filled) return;
    image->setPicture(AchievementDataLayer::_getRewardImageName(rewards[index].type, rewards[index].code));
    text->setText(strFormat("X%d", rewards[index].count));
}
