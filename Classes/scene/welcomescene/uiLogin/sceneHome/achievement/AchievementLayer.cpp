/*
 * Builds the achievement window and decides which tab is open, which tabs carry a red dot and
 * where the newbie guide points. init creates the tabs once their row model is loaded, and
 * updateData refills them and opens the requested one. NotifyUpdateProgress posts totals as
 * notifications, which CAchievementManager stores as progress, so it runs before rows and dots are
 * worked out from that progress.
 */
#include "uiLogin/sceneHome/achievement/AchievementLayer.h"

#include <algorithm>
#include <ranges>

#include "base/GlobalFunction.h"
#include "base/News.h"
#include "engine/base/Log.h"
#include "engine/ui/Layout.h"
#include "game/Game.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "uiLogin/sceneHome/achievement/CAchievementManager.h"
#include "uiLogin/sceneHome/fuben/Chapters.h"

using engine::TouchCode;
using engine::Widget;

namespace {

// The order counts: a tab's place here is its index in `tabs_`, and its kind less one.
constexpr TabSwitch::Tab kTabs[] = {
    {"tab1", "v1_chengjiu_meiri_normal.png", "v1_chengjiu_meiri_press.png"},
    {"tab2", "v1_chengjiu_chengjiu_normal.png", "v1_chengjiu_chengjiu_press.png"},
    {"tab3", "v1_chengjiu_huodong_normal.png", "v1_chengjiu_huodong_press.png"},
};

}  // namespace

// -1 means that no tab was asked for.
int AchievementLayer::typeAchievement_ = -1;

bool AchievementLayer::init() {
    if (!loadLayout("achievement.csb")) return false;
    initTabSwitch();
    initPageManager();
    engine::Notifications::instance().observe(this, &AchievementLayer::showGuideLayer, news::kGuideStep);
    return true;
}

void AchievementLayer::initTabSwitch() {
    initTabs(this, kTabs, {this, [this](Widget* tab) { openTab(tab->tag()); }});
}

void AchievementLayer::initPageManager() {
    AchievementDataLayer::setModelItem(engine::loadLayout("achievement_item.csb"));
    tabs_ = {engine::make<AchievementDayLayer>(), engine::make<AchievementChenjiuLayer>(),
             engine::make<AchievementActivityLayer>()};
    // The rows were cloned in the tabs' constructors, so the model can go once all three exist.
    AchievementDataLayer::setModelItem(nullptr);

    const auto content = find<Widget>("content");
    pages_ = engine::LayerSwitcher::create();
    content->addChild(pages_);
    for (const auto& tab : tabs_) {
        tab->setListViewSize(content->size());
        tab->getListView()->setTransitionImage(find("up"), find("down"));
        pages_->addLayer(tab);
    }
}

void AchievementLayer::updateData() {
    NotifyUpdateProgress();
    for (const auto& tab : tabs_) tab->updateListViewData();
    openTab(0);
    every(this, &AchievementLayer::updateRedPrompt, 1.5f);
    updateRedPrompt();
    // Kinds count from 1 and tabs from 0, so 2 opens index 1. Anything else but -1 is logged and
    // leaves the first tab open.
    if (typeAchievement_ >= 1 && typeAchievement_ <= 3) {
        openTab(typeAchievement_ - 1);
    } else if (typeAchievement_ != -1) {
        engine::log("un support type !");
    }
    // The wish holds for one opening only.
    typeAchievement_ = -1;
}

void AchievementLayer::switchButton(Widget* sender, TouchCode code) {
    if (code == TouchCode::Ended) openTab(sender->tag());
}

void AchievementLayer::openTab(int index) {
    TabSwitch::switchTab(index);
    pages_->switchTo(index);
    for (const char* hint : {"up", "down"}) {  // of the list that was left
        find(hint)->stopAllActions();
        find(hint)->setOpacity(0);
    }
}

void AchievementLayer::NotifyUpdateProgress() {
    const auto chapters = std::views::iota(0, chapterCount());
    const auto cleared = std::ranges::count_if(chapters, isChapterCleared);
    // all_of is true for an empty range, so without the first test a game with no chapters would
    // count as having all chests taken.
    const bool allChests =
        cleared > 0 && std::ranges::all_of(chapters, [](int chapter) { return store()->areRewardsReceived(chapter); });
    const std::pair<const char*, std::size_t> counts[] = {
        {"3001", game()->getGeneralsList().size()},
        {"3002", cleared},
        {"3003", game()->getFriends().size()},
        {"3302", allChests},
    };
    // `false` replaces the stored progress instead of adding to it. These are totals, so posting
    // them again doesn't count anything twice.
    for (const auto& [key, count] : counts) EventNofityInfo{key, static_cast<int>(count), false}.post();
}

void AchievementLayer::updateRedPrompt() {
    CAchievementManager* manager = CAchievementManager::getInstance();
    // Works out the flags that haveCanComplete reads below, so it has to come first.
    manager->checkHaveCanComplete();
    for (std::size_t i = 0; i < std::size(kTabs); ++i) {
        Widget* button = &*find<Widget>(kTabs[i].button);
        if (manager->haveCanComplete(static_cast<int>(i) + 1)) {
            GlobalFunction::addRedPoitMark(button, {button->size().width - 10, button->size().height - 10});
        } else {
            GlobalFunction::removeRedPoitMark(button);
        }
    }
}

void AchievementLayer::showGuideLayer() {
    const int step = role()->guide_step;
    // Stays empty, like the handler, for a step that isn't about this window, and is passed on
    // that way.
    engine::Found<Widget> target;
    Widget::TouchHandler onPress;
    if (step == kGuideClaimAchievement) {
        AchievementDataLayer* tab = tabs_[1];
        // Brings the rows to their places before the guide points at a button in one of them.
        tab->getListView()->layoutNow();
        const Widget* row = tab->getListView()->MyGetItem(0);
        if (row) target = row->find<Widget>("btn_cancel");
        onPress = {tab, &AchievementDataLayer::clickGetReward};
    } else if (step == kGuideDailyTasks) {
        target = find<Widget>("tab1");
        onPress = {this, &AchievementLayer::switchButton};
    } else if (step == kGuideLeaveAchievements) {
        target = find<Widget>("close");
        onPress = {this, &AchievementLayer::onClickClose};
    }
    NewGuideLayer::pointAt(target, "AchievementLayer", onPress);
}
