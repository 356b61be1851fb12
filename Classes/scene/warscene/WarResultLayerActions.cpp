// The buttons of the result screen, and how it comes and goes.
#include <cmath>

#include "base/AudioService.h"
#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "engine/action/Actions.h"
#include "engine/core/Director.h"
#include "engine/node/Sprite.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "scene/warscene/WarGloableFun.h"
#include "scene/warscene/WarResultLayer.h"
#include "uiCommon/control/TextEffect.h"
#include "uiLogin/sceneHome/fuben/BuyJunlingLayer.h"
#include "uiLogin/sceneHome/fuben/UIFubenMap.h"
#include "uiLogin/sceneHome/generals/GeneralItemWidget.h"
#include "uiLogin/sceneHome/player/LevelUpGift.h"
#include "uiLogin/sceneHome/street/StreetShared.h"
#include "uiLogin/sceneHome/street/TrainGround/worshipAndChallenge.h"

using engine::Node;
using engine::TouchCode;
using engine::Vec2;
using engine::Widget;
namespace act = engine::act;

namespace {

constexpr float kDropSeconds = 1;
constexpr float kStarSeconds = 0.4f;
constexpr float kRowSeconds = 0.2f;
constexpr float kTurnSeconds = 3.2f;  // of the lights behind a victory
constexpr const char* kFireworks = "yan_hua.plist";
constexpr int kFirstGeneral = 3003;
constexpr int kFirstUnguidedStage = 110103;

/// The widgets named with 1, 2 and so on, up to the first that is missing.
std::vector<Widget*> numbered(const Node* panel, const std::string& name) {
    // The count so far gives the next number, so a gap ends the row: with 1, 2 and 4 in the
    // layout, only 1 and 2 are found.
    std::vector<Widget*> widgets;
    while (Widget* next = panel->find<Widget>(name + std::to_string(widgets.size() + 1))) widgets.push_back(next);
    return widgets;
}

std::vector<Widget*> getVecWujiang(const Node* panel) { return numbered(panel, "wuJiang"); }

/// The spoils that close ranks when some are missing; none in a panel with two fixed ones.
std::vector<Widget*> getVecReward(const Node* panel) {
    std::vector<Widget*> widgets;
    for (const char* name : {"Money", "frameWeiwang", "frameBuilding"}) {
        if (Widget* fixed = panel->find<Widget>(name)) widgets.push_back(fixed);
    }
    // With two or more of these the panel's places are fixed, and the empty result makes centre
    // leave them alone.
    if (widgets.size() > 1) return {};
    for (Widget* slot : numbered(panel, "cailiao")) widgets.push_back(slot);
    return widgets;
}

// Needs at least one widget. Only the two ends count: at x 100 and 300 the middle is 200, wherever
// the others are.
Vec2 middleOf(const std::vector<Widget*>& row) { return (row.front()->position() + row.back()->position()) * 0.5f; }

void centre(const std::vector<Widget*>& row, Vec2 point) {
    if (!row.empty()) GlobalFunction::moveToCenter(row, point);
}

void offer(Widget* button, bool offered) {
    button->setVisible(offered);
    button->setTouchEnabled(offered);
}

}  // namespace

// --- Buttons ---

void WarResultLayer::createBtn() {
    // The order of the rows is the order of buttons_ and buttonHomes_, and arrangeButtons picks
    // its buttons by the same positions, so all of them must change together.
    const struct {
        const char* name;
        const char* label;
        void (WarResultLayer::*handler)(Widget*, TouchCode);
    } rows[] = {
        {"btn_OK", "huifang_0", &WarResultLayer::exitWar},
        {"btn_Replay", "huifang", &WarResultLayer::replayWar},
        {"btn_Refight", "zaizhan", &WarResultLayer::warAgain},
    };
    buttons_.clear();
    for (const auto& [name, label, handler] : rows) {
        const auto button = contentPanel_->find<Widget>(name);
        TextEffect::caption(button->find<engine::Text>(label), TextEffect::kBold);
        button->onTouch(this, handler);
        // Off until doShowBtnNode, so that nobody can leave while the screen is still being
        // revealed.
        offer(button, false);
        buttons_.push_back(button);
    }
    // Done once, at the first set-up that gets here, and before the lines below move anything;
    // later the layout no longer has its original places.
    if (buttonHomes_.empty()) rememberHomes();
    arrangeButtons();
    centre(getVecReward(contentPanel_), rewardRowCentre_);
    centre(getVecWujiang(contentPanel_), generalRowCentre_);
}

void WarResultLayer::rememberHomes() {
    // Measured on the panel of a won dungeon fight, whatever this fight was, because all others
    // are arranged after it.
    const auto panel = find("content_WinInstance");
    for (const Widget* button : buttons_) buttonHomes_.push_back(panel->find(button->name())->position());
    generalRowCentre_ = middleOf(getVecWujiang(panel));
    rewardRowCentre_ = middleOf(getVecReward(panel));
}

/// Drops the buttons that make no sense after this type of battle. The others keep their new places until a dungeon
/// fight brings them home.
void WarResultLayer::arrangeButtons() {
    enum { kExit, kReplay, kAgain };
    switch (warType_) {
        case WAR_TYPE_STAGE:
            for (std::size_t i = 0; i < buttons_.size(); ++i) buttons_[i]->setPosition(buttonHomes_[i]);
            break;
        case WAR_TYPE_CHAMPION:
            break;
        case WAR_TYPE_SPAR:
        case WAR_TYPE_TUTORIAL:
            buttons_[kExit]->setX(contentPanel_->size().width / 2);
            // The dropped buttons stay hidden, as createBtn has switched them off and only those
            // left in the list are offered later.
            buttons_.resize(kExit + 1);
            break;
        default:
            // Replay moves to the place of the button that is dropped, so the row has no gap at
            // its end.
            buttons_[kReplay]->setPosition(buttons_[kAgain]->position());
            buttons_.resize(kReplay + 1);
    }
}

// --- Coming ---

void WarResultLayer::onEntered() {
    UIModelLayer::onEntered();
    // Runs from the inside out, each step handing on its end time. The background takes 1 second,
    // the stars start then and end at 1.4, two rows appear at 1.6 and 1.8, and the buttons at 2.0.
    if (!isFirstWar()) runBtnNodeShowAction(runRewardNodeShowAction(runStarAction(runBkAction())));
}

float WarResultLayer::runBkAction() {
    Widget* root = layoutRoot();
    // Starts one screen height up, so that the move to 0 lets it drop in from above.
    root->setY(size().height);
    root->run(act::ease(act::moveTo(kDropSeconds, {std::trunc(root->position().x), 0}), engine::Ease::ElasticOut));
    AudioService::sharePlayMusic()->playEffectByType(isWon() ? "zhan_dou_win.mp3" : "zhan_dou_lose.mp3");
    return kDropSeconds;
}

float WarResultLayer::runStarAction(float start) {
    find("title_win")->removeChild(kFireworks);  // of the last victory
    run(act::sequence({act::delay(start), act::call({this, &WarResultLayer::StarEvent})}));
    return start + kStarSeconds;
}

void WarResultLayer::StarEvent() {
    if (!isWon()) return;
    LevelUpGift::runStarAction(starNodes_);
    for (const char* name : {"flashlight", "flashlightFast"}) {
        find(name)->setVisible(true);
        find(name)->run(act::forever(act::rotateBy(kTurnSeconds, 360)));
    }
    const auto fireworks = engine::Particles::create(kFireworks);
    const auto title = find("title_win");
    fireworks->setName(kFireworks);
    fireworks->setPosition(GlobalFunction::getCenter(title, false));
    title->addChild(fireworks, 101);
}

float WarResultLayer::runRewardNodeShowAction(float start) {
    float at = start + kRowSeconds;
    for (Node* row : rewardRows_) {
        // Hidden only now, when the moment of its return is already set; the filling code left it
        // visible.
        row->setVisible(false);
        row->run(act::sequence({act::delay(at), act::show()}));
        at += kRowSeconds;
    }
    return at;
}

void WarResultLayer::runBtnNodeShowAction(float start) {
    for (Widget* button : buttons_) offer(button, false);
    run(act::sequence({act::delay(start), act::call({this, &WarResultLayer::doShowBtnNode})}));
}

void WarResultLayer::doShowBtnNode() {
    LevelUpGift::showLevelUpLayer();
    for (Widget* button : buttons_) offer(button, true);
    // Only tutorial fights with an id below 110103 get the guide: 110102 has it, 110103 hasn't.
    // The last check is needed because back() must not be called on an empty list.
    if (warType_ != WAR_TYPE_TUTORIAL || fightingId_ >= kFirstUnguidedStage || buttons_.empty()) return;
    const auto guide = NewGuideLayer::showGuidLayer("WarResultLayer", this, {this, &WarResultLayer::exitWar});
    // After a tutorial fight the exit button is the only one left, so the last one is the one the
    // guide has to point at.
    if (guide) guide->setPos(buttons_.back());
}

// --- Going ---

/// The first press decides.
void WarResultLayer::leave(void (WarResultLayer::*then)()) {
    // The flag stays set until the next set-up, so a second press during the flight neither starts
    // another flight nor posts a second message.
    if (std::exchange(leaving_, true)) return;
    layoutRoot()->run(act::sequence({GetOutLayerAction(), act::call({this, then})}));
}

/// A dip, a hop, a deeper dip, and off through the top.
engine::Ref<engine::Action> WarResultLayer::GetOutLayerAction() const {
    const Vec2 home = layoutRoot()->position();
    const auto move = [home](float seconds, float height) { return act::moveTo(seconds, home + Vec2{0, height}); };
    // Each height is measured from the starting place, not from the step before, so the hop rises
    // from -50 to 100. The steps take about 1.87 seconds together, and only then does the chosen
    // message go out.
    return act::sequence({move(0.25f, -50), move(0.2f, 100), move(1.0f / 6, -200), move(1.25f, 6 * size().height)});
}

void WarResultLayer::exitWar(Widget*, TouchCode code) {
    if (code == TouchCode::Ended) leave(&WarResultLayer::GoToExitWarEvent);
}

void WarResultLayer::GoToExitWarEvent() {
    // It stays until the battle's scene goes, or the field would show in full light for a frame.
    engine::notify(news::kExitWar, std::to_string(resultReport_.stars));
}

void WarResultLayer::replayWar(Widget*, TouchCode code) {
    if (code == TouchCode::Ended) leave(&WarResultLayer::GoToRePlayWarEvent);
}

void WarResultLayer::GoToRePlayWarEvent() {
    // Stored before the message goes out, because whoever answers it may fill this screen again,
    // and the set-up compares this key.
    replayedReport_ = resultReport_.reportKey;
    engine::notify(news::kWarReplay);
    remove();
}

void WarResultLayer::warAgain(Widget*, TouchCode code) {
    // leave() would stop a second press as well, but the checks below can open windows and show
    // messages, so they mustn't run again while the screen is going.
    if (code != TouchCode::Ended || leaving_) return;
    if (isWon()) UIFubenMap::setFirstEnterChapter(false);
    const bool may = warType_ == WAR_TYPE_CHAMPION ? worshipAndChallenge::mayChallenge() : mayFightStageAgain();
    if (may) leave(&WarResultLayer::GoToWarAgainEvent);
}

/// Otherwise it tells the player what is missing.
bool WarResultLayer::mayFightStageAgain() const {
    // The military orders are checked first, so when both are lacking the player hears about them
    // and not about the attacks.
    if (!WarGloableFun::checkJunling(stageCode())) {
        // Whether props are at hand or the shop layer opens, this press doesn't start the fight;
        // the player has to press again.
        if (usePropsByPriority({1008, 1009, 1010})) return false;
        if (const auto offer = BuyJunlingLayer::create()) engine::Director::instance().scene()->addChild(offer);
        return false;
    }
    if (!WarGloableFun::checkChaTime(stageCode())) {
        GlobalFunction::showMsg("当前关卡今天的攻打次数已使用完毕。");
        return false;
    }
    return true;
}

void WarResultLayer::GoToWarAgainEvent() {
    engine::notify(news::kWarAgain, std::to_string(resultReport_.stars));
    remove();
}

// --- After the tutorial battle ---

void WarResultLayer::showFirstWarResult() {
    // The layer is hidden but still takes part: it waits for the message that the prize was shown,
    // and showActionNotify then ends the battle.
    GeneralItemWidget::bofangDonghua(kFirstGeneral, 0, kTopZ);
    engine::Notifications::instance().observe(this, &WarResultLayer::showActionNotify, news::kPrizeShown);
}

void WarResultLayer::showActionNotify() {
    // Stops listening first, so that a prize shown later can't end another battle.
    engine::Notifications::instance().remove(this, news::kPrizeShown);
    // The receiver expects the stars as text, as GoToExitWarEvent sends them; here they are fixed
    // at 3, whatever the report says.
    engine::notify(news::kExitWar, "3");
}
