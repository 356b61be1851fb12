/*
 * Shows one window for each step from the role's gift_level up to its level. A window describes
 * the step after gift_level and raises that number by one when it leaves the scene; the touch that
 * closes it then opens the next if a step is left. With gift_level 3 and level 5 the player sees 3
 * to 4, then 4 to 5. The twinkling stars are offered to other windows as well.
 */
#include "uiLogin/sceneHome/player/LevelUpGift.h"

#include <algorithm>

#include "base/Format.h"
#include "base/ZOrder.h"
#include "engine/action/Actions.h"
#include "engine/base/Log.h"
#include "engine/core/Director.h"
#include "game/Game.h"
#include "tool/GameRoleCfgUtils.h"
#include "tool/ReWardCfgUtils.h"
#include "tool/SystemCfgUtils.h"
#include "uiCommon/control/ItemPicture.h"
#include "uiLogin/sceneHome/street/UnLock.h"

using engine::ImageView;
using engine::Node;
using engine::Text;
using engine::Widget;

engine::WeakRef<LevelUpGift> LevelUpGift::shown_;

namespace {

// The layout's slots are award1 to award3; a fourth reward would not be shown.
constexpr int kRewardSlots = 3;

void logLevels() { engine::log("上一次升级时等级%d，本次等级%d", role()->gift_level, role()->level); }

}  // namespace

bool LevelUpGift::isDue() { return role()->gift_level < role()->level; }

void LevelUpGift::showLevelUpLayer() {
    // A window that still exists but has left its parent doesn't count as open.
    if (!isDue() || (shown_ && shown_->parent())) return;
    open();
    logLevels();
    // The level being congratulated on; gift_level itself rises only when the window exits.
    UnLock::checkLevelUp(role()->gift_level + 1);
}

void LevelUpGift::open() {
    const auto window = create();
    engine::Scene* scene = engine::Director::instance().scene();
    if (!window || !scene) return;
    shown_ = window;
    scene->addChild(window, kOverlayZ);
    window->openModelLayer();
}

bool LevelUpGift::init() {
    if (!loadLayout("playerUpgrade.csb")) return false;
    upDateJson();
    return true;
}

void LevelUpGift::upDateJson() {
    const int level = std::max(role()->gift_level, 1);
    // The highest level has no next one to compare with, so the texts of the layout stay as they
    // are.
    if (level == SystemCfgUtils::shareInstance()->getCfgIntValue("role_level_max")) return;

    GameRoleCfgInfo before, after;
    GameRoleCfgUtils::shareInstance()->getRoleInfo(level, before);
    GameRoleCfgUtils::shareInstance()->getRoleInfo(level + 1, after);
    const struct {
        const char* name;
        int number;
    } texts[] = {
        {"lvBefore", level},
        {"lvAfter", level + 1},
        {"lvLimitBefore", before.generalsLevMax},
        {"lvLimitAfter", after.generalsLevMax},
        {"lvBuildingBefore", before.estateMax},
        {"lvBuildingAfter", after.estateMax},
        {"WJBefore", before.lineupMax},
        {"WJAfter", after.lineupMax},
    };
    for (const auto& [name, number] : texts) find<Text>(name)->setText(std::to_string(number));
    // The gifts belong to the level reached, not to the one left behind.
    showRewards(after.uplevelRewardCode);
    runStarAction(findStars(this, "shiningStar%d"));
}

void LevelUpGift::showRewards(int rewardCode) {
    std::vector<Zhanlipin> rewards;
    ReWardCfgUtils::shareInstance()->getRewardByCfg(rewardCode, rewards);
    for (int i = 0; i < kRewardSlots; ++i) {
        const auto slot = find<Widget>(strFormat("award%d", i + 1));
        const bool filled = i < static_cast<int>(rewards.size());
        slot->setVisible(filled);
        if (!filled) continue;
        showReward(rewards[i], slot->find<ImageView>("icon"), slot->find<ImageView>("frame"));
        slot->find<Text>("count")->setText(std::to_string(rewards[i].detailNum));
    }
}

std::vector<Node*> LevelUpGift::findStars(const Node* layout, const char* nameFormat) {
    // The size of the list gives the next number to look for, so the search ends at the first gap:
    // with stars 1, 2 and 4 it finds two.
    std::vector<Node*> stars;
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wformat-nonliteral"
    while (Node* star = layout->find(strFormat(nameFormat, static_cast<int>(stars.size()) + 1))) stars.push_back(star);
#pragma GCC diagnostic pop
    return stars;
}

void LevelUpGift::runStarAction(const std::vector<Node*>& stars) {
    // Time for one fade, in or out: 0.45 s for the first star, 0.6 for the second, 0.75 for the
    // third. They drift apart and don't blink in step.
    float seconds = 0.45f;
    for (Node* star : stars) {
        // Stars may be started again by a redraw; without this a second endless fade would run
        // against the first.
        star->stopAllActions();
        star->setVisible(true);
        star->setOpacity(0);
        namespace act = engine::act;
        star->run(act::forever(act::sequence({act::fadeTo(seconds, 255), act::fadeTo(seconds, 20)})));
        seconds += 0.15f;
    }
}

void LevelUpGift::levelAdd() {
    ++role()->gift_level;
    logLevels();
}

void LevelUpGift::onTouchEnded(const engine::Touch&) {
    // Must come first: leaving the scene runs onExit(), which raises gift_level, and only then
    // does isDue() ask about the next level. What follows uses static members alone, as the window
    // may be gone.
    remove();
    shown_ = nullptr;
    if (isDue()) open();
}

/// A scene pushed over the window makes it exit as well, hence the mark.
void LevelUpGift::onExit() {
    if (!told_) levelAdd();
    told_ = true;
    UIModelLayer::onExit();
}
