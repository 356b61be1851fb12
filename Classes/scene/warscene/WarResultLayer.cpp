// What the result screen shows. WarResultLayerActions.cpp has its buttons and how it comes and goes.
#include "scene/warscene/WarResultLayer.h"

#include <algorithm>
#include <ranges>

#include "base/AudioService.h"
#include "base/Format.h"
#include "engine/core/Director.h"
#include "game/Game.h"
#include "platform/PlatFormDataWatch.h"
#include "scene/warscene/WarScene.h"
#include "tool/AchievementCfgUtils.h"
#include "tool/ChaptersInfoUtils.h"
#include "tool/GeneralsTrainUtils.h"
#include "tool/PropsInfoUtils.h"
#include "uiCommon/control/ItemPicture.h"
#include "uiLogin/sceneHome/fuben/UIFubenMap.h"
#include "uiLogin/sceneHome/items/PropsTipsLayer.h"
#include "uiLogin/sceneHome/player/LevelUpGift.h"
#include "uiLogin/sceneHome/street/TrainGround/TrainGroundShared.h"

using engine::ImageView;
using engine::LoadingBar;
using engine::Text;
using engine::Widget;
namespace reward = AchievementReward;

namespace {

constexpr float kQuietMusic = 0.05f;
constexpr float kUsualMusic = 0.3f;
constexpr int kFirstChapterBonus = 1000;  // an achievement with a step for each stage
constexpr int kFirstEnemyCode = 5000;
constexpr int kGeneralSlots = 5;
constexpr int kMostStars = 3;
constexpr const char* kPrestigeFrame = "v1_cailiaodaoju_4.png";

constexpr struct {
    WAR_TYPE type;
    const char* won;
    const char* lost;
} kPanels[] = {
    {WAR_TYPE_ROB, "content_WinDefend", "content_LostOccupy"},
    {WAR_TYPE_MAIL_REPLAY_1, "content_WinDefend", "content_LostOccupy"},
    {WAR_TYPE_OCCUPY, "content_WinOccupy", "content_LostOccupy"},
    {WAR_TYPE_MAIL_REPLAY_2, "content_WinOccupy", "content_LostDefend"},  // never shown, so the layout lacks that panel
    {WAR_TYPE_STAGE, "content_WinInstance", "content_LostInstance"},
    {WAR_TYPE_REPLAY, "content_WinInstance", "content_LostInstance"},
    {WAR_TYPE_TUTORIAL, "content_WinInstance", "content_LostInstance"},
    {WAR_TYPE_CHAMPION, "content_WinInstance", "content_WinInstance"},
    {WAR_TYPE_SPAR, "content_WinChallenge", "content_LostInstance"},
};

/// The player's own among the attackers, with the level at which they fought.
std::vector<GUARD_GENERAL> ownGenerals(const AttackRecord& report) {
    std::vector<GUARD_GENERAL> generals;
    for (const RECORD::GeneralsRecord& fighter : report.attackers) {
        if (fighter.code == 0 || fighter.code >= kFirstEnemyCode) continue;
        GUARD_GENERAL& general = generals.emplace_back();
        general.generalCode = fighter.code;
        general.level = fighter.level;
        // The level comes from the report, but rank and experience are those he has now. For a
        // general who is no longer owned they keep their defaults.
        if (const GeneralModule* owned = game()->getGeneral(fighter.code)) {
            general.hierarchy = owned->hierarchy;
            general.exp = owned->exp;
        }
    }
    return generals;
}

// The full bar stands for the experience he has plus the amount that the training table gives for
// his level. With 300 and 700 the bar is 1000 long, so a gain of 100 sets the two bars to 30 and
// 40 percent. A total of 0 leaves both empty.
void showExperience(const Widget* slot, const GUARD_GENERAL& general, int gain) {
    const auto exp = static_cast<float>(general.exp);
    const float total = exp + GeneralsTrainUtils::shareInstance()->getGeneralsTrainInfo(general.level);
    const auto percent = [total](float amount) { return total > 0 ? amount / total * 100 : 0; };
    slot->find<LoadingBar>("expBefore")->setPercent(percent(exp));
    slot->find<LoadingBar>("expAfter")->setPercent(percent(exp + gain));
    slot->find<Text>("expWJValue")->setText(strFormat("%+d", gain));
}

}  // namespace

bool WarResultLayer::init() { return loadLayout("battleResult.csb"); }

// Forgets what the last fight left. The rows to reveal are only appended to while the screen is
// filled, and nothing else empties them, so without this the rows of an earlier fight would be
// revealed along with the new ones.
void WarResultLayer::updateData() {
    starNodes_.clear();
    buttons_.clear();
    rewardRows_.clear();
    resultReport_.rewards.clear();
}

bool WarResultLayer::isFirstWar() const {
    return warType_ == WAR_TYPE_TUTORIAL && fightingId_ == WarScene::kTutorialId;
}

// An id that doesn't fit an int becomes 0 instead of being cut short, since the cut number might
// happen to be the code of a real stage.
int WarResultLayer::stageCode() const { return std::in_range<int>(fightingId_) ? static_cast<int>(fightingId_) : 0; }

void WarResultLayer::setWarResultLayerInfo(engine::Size, const AttackRecord& report, WAR_TYPE type,
                                           std::int64_t fightingId) {
    fightingId_ = fightingId;
    resultReport_ = report;
    warType_ = type;
    // Reads the key of the replayed report and clears it in one go. If report 7 was replayed and
    // comes back, this is false and its spoils aren't reported twice; at the set-up after that no
    // key is left, so it is true again.
    reportsGains_ = std::exchange(replayedReport_, {}) != report.reportKey;
    leaving_ = false;
    setVisible(!isFirstWar());
    // The tutorial battle needs none of the panels, rows or buttons below, and the music keeps its
    // volume.
    if (isFirstWar()) return showFirstWarResult();

    // Lowered while the result is up; onExit brings it back.
    AudioService::sharePlayMusic()->setVolume(kQuietMusic);
    setCanTouchRect({0, 0, engine::winSize().width, engine::winSize().height});
    // The order counts: loadLayer chooses the panel that the later steps fill, and the bonus has
    // to be among the rewards before experience and spoils are read from them.
    loadLayer();
    addFirstChapterBonus();
    createStar();
    if (!contentPanel_) return;
    loadRoleAndGeneral();
    fillValue();
    createBtn();
}

void WarResultLayer::onExit() {
    UIModelLayer::onExit();
    AudioService::sharePlayMusic()->setVolume(kUsualMusic);
}

// --- Title, panel and stars ---

void WarResultLayer::loadLayer() {
    find("title_win")->setVisible(isWon());
    find("title_lost")->setVisible(!isWon());
    // All panels are hidden first, because the screen is reused and another one may still be
    // showing. Several types share a panel, so the chosen one is shown only after the loop; shown
    // inside it, a later row of the table would hide it again.
    for (const auto& [type, won, lost] : kPanels) {
        for (const char* name : {won, lost}) {
            if (const auto panel = find(name)) panel->setVisible(false);
        }
        if (type == warType_) contentPanel_ = find<Widget>(isWon() ? won : lost);
    }
    if (contentPanel_) contentPanel_->setVisible(true);
}

/// The first win of a stage of the first chapter brings gifts that the report doesn't list.
void WarResultLayer::addFirstChapterBonus() {
    // Only a won dungeon fight gets this far, and only one whose chapter still counts as newly
    // entered.
    if (!isWon() || warType_ != WAR_TYPE_STAGE || !UIFubenMap::isFirstEnterChapter(stageCode())) return;
    int chapter = 0, point = 0, stage = 0;
    if (!ChaptersInfoUtils::changeSecToIndex(stageCode(), chapter, point, stage) || chapter != 0) return;
    const _AchievementCfg* bonus = AchievementCfgUtils::getInstance()->getConfigInfo(kFirstChapterBonus);
    if (!engine::expect(bonus, "WarResultLayer::loadLayer", "not find reward by code!")) return;
    // The achievement holds one step for each stage, counted from 0, so stage 2 takes the third. A
    // stage beyond its steps brings nothing.
    if (stage < 0 || stage >= std::ssize(bonus->rewards)) return;
    // Added to this screen's own copy of the report, so that the steps after this one treat the
    // gifts like any other reward.
    std::ranges::copy(bonus->rewards[stage].items, std::back_inserter(resultReport_.rewards));
}

void WarResultLayer::createStar() {
    for (int star = 1; star <= kMostStars; ++star) {
        // With 2 stars, the first two pictures are lit and the third is dark.
        const bool earned = resultReport_.stars >= star;
        find<ImageView>(strFormat("star%d", star))
            ->setPicture(earned ? "v1_zhandou_shengli_dianliang.png" : "v1_zhandou_shengli_buliang.png");
    }
    find("flashlight")->setVisible(false);
    find("flashlightFast")->setVisible(false);
    starNodes_ = LevelUpGift::findStars(this, "shiningStar%d");
    for (engine::Node* star : starNodes_) star->setVisible(false);  // those of an earlier win as well
    if (!isWon()) starNodes_.clear();
}

// --- Experience ---

void WarResultLayer::loadRoleAndGeneral() {
    contentPanel_->find<Text>("lvValue")->setText(std::to_string(role()->level));
    contentPanel_->find<Text>("expValue")->setText(strFormat("+%d", role()->battle_exp));

    std::vector<GUARD_GENERAL> generals = ownGenerals(resultReport_);
    setWujiang(generals, contentPanel_);  // sorts them, and hides the slots that stay empty
    // This has to follow setWujiang, as slot 1 belongs to the first general in sorted order.
    // Generals beyond the fifth have no slot, and each one shown gets the same gain.
    for (int i = 0; i < kGeneralSlots && i < std::ssize(generals); ++i) {
        showExperience(contentPanel_->find<Widget>(strFormat("wuJiang%d", i + 1)), generals[i], getGeneralAddExp());
    }
}

int WarResultLayer::getGeneralAddExp() const {
    // Searched from the back, so the last entry counts: with 50 and then 80 in the list, the gain
    // is 80.
    for (const REWARD::RewardDetail& item : resultReport_.rewards | std::views::reverse) {
        if (item.type == reward::kGeneralExp) return item.count;
    }
    return 0;
}

// --- Spoils ---

void WarResultLayer::fillValue() {
    // A replay from the mail is filled like the kind of fight it repeats. Stage, replay, tutorial
    // and champion battles take the default.
    switch (warType_) {
        case WAR_TYPE_ROB:
        case WAR_TYPE_MAIL_REPLAY_1:
            return FillQiangJieValue();
        case WAR_TYPE_OCCUPY:
        case WAR_TYPE_MAIL_REPLAY_2:
            return FillBaZhanValue();
        case WAR_TYPE_SPAR:
            return FillFriendValue();
        default:
            return FillFuBenValue();
    }
}

void WarResultLayer::FillQiangJieValue() {
    if (!isWon()) {
        // These captions have no plus, so that a count of -5 reads with its own sign.
        return fillLines(
            {{reward::kPrestige, "Label_WeiWangValue", "威望 "}, {reward::kSilver, "Label_Money", "过路费 "}});
    }
    contentPanel_->find<ImageView>("frameWeiwang")->setPicture(kPrestigeFrame);
    fillLines({{reward::kPrestige, "Label_WeiWangValue", "威望 +"}, {reward::kSilver, "Label_Money", "抢劫金额 +"}});
}

void WarResultLayer::FillBaZhanValue() {
    if (!isWon()) {
        return fillLines(
            {{reward::kPrestige, "Label_WeiWangValue", "威望 "}, {reward::kSilver, "Label_Money", "过路费 ", false}});
    }
    contentPanel_->find<ImageView>("frameBuilding")->setPicture("v1_cailiaodaoju_5.png");
    revealLater("Label_BuildingText");
    contentPanel_->find<ImageView>("frameWeiwang")->setPicture(kPrestigeFrame);
    const auto& rewards = resultReport_.rewards;
    const auto prestige = std::ranges::find(rewards, reward::kPrestige, &REWARD::RewardDetail::type);
    // Without prestige in the report the line says +0 and isn't put on the list of rows to reveal,
    // so it has no moment of its own. The building's row is on that list after every win.
    const bool gained = prestige != rewards.end();
    contentPanel_->find<Text>("Label_WeiWangValue")->setText(strFormat("威望 +%d", gained ? prestige->count : 0));
    if (gained) revealLater("Label_WeiWangValue");
}

void WarResultLayer::FillFuBenValue() {
    // A lost fight has no spoils to fill in, except that a champion fight uses the winner's panel
    // either way and so needs its values.
    if (!isWon() && warType_ != WAR_TYPE_CHAMPION) return;
    int silver = 0;
    REWARD::RewardDetail first{.count = 0}, last{.count = 0};
    bool hasProp = false;
    for (const REWARD::RewardDetail& item : resultReport_.rewards) {
        // Several silver entries are added up into the one line.
        if (item.type == reward::kSilver) silver = limitedSum(silver, item.count);
        // The first prop goes to the first slot and each later one overwrites the second, so of A,
        // B and C the screen shows A and C.
        if (item.type == reward::kProp) (std::exchange(hasProp, true) ? last : first) = item;
    }
    contentPanel_->find<Text>("Label_Money")->setText(strFormat("+%d", silver));
    revealLater("Label_Money");
    contentPanel_->find<ImageView>("guoLuFei")->setPicture("suodeyinbi.png");
    setWarReward(contentPanel_->find<Widget>("cailiao1"), first.code, first.count);
    setWarReward(contentPanel_->find<Widget>("cailiao2"), last.code, last.count);
}

void WarResultLayer::FillFriendValue() {
    if (isWon()) contentPanel_->find<Text>("text2")->setText(resultReport_.defenderName + " 完全不是你的对手！");
}

void WarResultLayer::fillLines(std::initializer_list<RewardLine> lines) {
    const auto write = [this](const RewardLine& line, int count) {
        const auto label = contentPanel_->find<Text>(line.label);
        label->setText(line.caption + std::to_string(count));
        label->parent()->setVisible(true);
    };
    // Every line starts at 0 with its row visible. One that gets no reward stays like that, and
    // where a type has several entries, the last count stands.
    for (const RewardLine& line : lines) write(line, 0);  // nothing stays of an earlier fight
    for (const REWARD::RewardDetail& item : resultReport_.rewards) {
        for (const RewardLine& line : lines) {
            if (line.type != item.type) continue;
            write(line, item.count);
            if (line.revealed) revealLater(line.label);
        }
    }
}

// Takes the label's parent, so that the whole row appears and not just its text. The order of
// these calls is the order in which the rows come up.
void WarResultLayer::revealLater(const char* label) { rewardRows_.push_back(contentPanel_->find(label)->parent()); }

void WarResultLayer::setWarReward(Widget* slot, int code, int count) {
    // Codes below 1 stand for no item: the slot is hidden and must stay off the list of rows, or
    // the reveal would show it empty.
    slot->setVisible(code >= 1);
    if (code < 1) return;
    const auto icon = slot->find<ImageView>("icon");
    showItem(code, icon, slot->find<ImageView>("framecailiao"));
    PropsTipsLayer::showWhileHeld(icon, code);

    const PropsInfoUtils& props = *PropsInfoUtils::shareInstance();
    slot->find<Text>("cailiao_name")->setText(strFormat("%s +%d", props.getName(code).c_str(), count));
    rewardRows_.push_back(slot);
    const PropsInfo* prop = props.getcontent(code);
    // A fight that was only watched again brings nothing new, so its props aren't counted.
    if (prop && reportsGains_) PlatFormDataWatch::get(prop->name, prop->type, count, "副本掉落");
}
