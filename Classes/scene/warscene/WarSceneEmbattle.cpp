#include <algorithm>
#include <cmath>
#include <ranges>

#include "base/GlobalFunction.h"
#include "engine/core/Director.h"
#include "game/Game.h"
#include "scene/NewbieGuide/EmbattleNewGuideLayer.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "scene/warscene/GeneralWarCreateFactory.h"
#include "scene/warscene/GeneralWarSprite.h"
#include "scene/warscene/WarScene.h"
#include "tool/GameRoleCfgUtils.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/GeneralAvatar.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/GeneralDetailTipsLayer.h"

using engine::Node;
using engine::Ref;
using engine::Touch;
using engine::Vec2;
namespace act = engine::act;

namespace {

constexpr float kSlideSeconds = 1;
constexpr float kPanelOpenY = 100;
constexpr int kFromListZ = 90;
constexpr int kFromCellZ = 20;

int codeOf(const GeneralWarSprite* fighter) { return fighter->getGeneralModule()->generalCode; }

/// How many generals the lord's level lets into a formation. He may rise between two fights.
int maxLineup() {
    GameRoleCfgInfo level;
    GameRoleCfgUtils::shareInstance()->getRoleInfo(role()->level, level);
    return level.lineupMax >= 1 && level.lineupMax <= kSlotsPerSide ? level.lineupMax : kSlotsPerSide;
}

/// An overlay of the guide while the player must follow it, or null.
Node* forcedGuide(int tag) {
    return NewGuideLayer::isForcibleNewGuide() ? engine::Director::instance().scene()->child(tag) : nullptr;
}

}  // namespace

// --- The left button ---

bool WarScene::ignoresButtons() const {
    return dragFighter_ || state_ >= State::Leaving || forcedGuide(EmbattleNewGuideLayer::kTag);
}

void WarScene::changeEmbattle(engine::Widget*, engine::TouchCode code) {
    if (code != engine::TouchCode::Ended || ignoresButtons()) return;
    tipsLayer_->CloseTips();
    if (leftButtonMode_ == MODE_CHANGE) return changeEvent();
    if (leftButtonMode_ == MODE_CONFIRM) return confirmEvent();
    switchSpeed(leftButtonMode_);
}

void WarScene::showLeftButton(CHANGE_GENERAL_MODE mode) {
    // It tells the speed that is on, not the one that a press gives.
    static constexpr const char* kLabels[] = {"速度X2", "速度X1", "换将", "确认换将"};
    leftButtonMode_ = mode;
    leftButtonLabel_->setText(kLabels[mode - MODE_SPEED_X1]);
}

void WarScene::changeEvent() {
    // Without a stored speed the button stays as it is during the fight.
    if (embattleIng_ || state_ != State::Preparing) return;
    endEntrance(true);
    slideFormation(true);
}

void WarScene::confirmEvent() {
    if (!refusesEmptyFormation() && !embattleIng_) slideFormation(false);
}

bool WarScene::refusesEmptyFormation() {
    if (!attackFighters_.empty()) return false;
    toast("空城计被识破了!快从左侧拖入武将，正面交锋吧!");
    // The login goes on when the generals don't come. Then there is nobody to drag in, and no other way out of here.
    if (generalAvatars_.empty()) BeginQuitEvent();
    return true;
}

/// The enemy makes room, the own side moves onto the cells and the cards come down; or all go back.
void WarScene::slideFormation(bool open) {
    const auto slide = [open](Node* node, Vec2 to) {
        node->run(act::ease(act::moveTo(kSlideSeconds, to), open ? engine::Ease::BackOut : engine::Ease::BackIn));
    };
    const Vec2 third{std::trunc(size().width / 3) * (open ? 1.0f : -1.0f), 0};
    for (const auto& fighter : attackFighters_) slide(fighter, wholePoint(fighter->position()) + third);
    for (const auto& fighter : defendFighters_) slide(fighter, wholePoint(fighter->position()) + third * 3);
    slide(leftPanel_, {leftPanel_->position().x, open ? kPanelOpenY : kPanelShutY});
    for (WarPosition& cell : attackCells_) cell.setPositionType(open ? WAR_POSITION_NORMAL : WAR_POSITION_HIDDEN);
    clockText_->parent()->setVisible(!open);
    showLeftButton(open ? MODE_CONFIRM : MODE_CHANGE);
    open ? EndPromptStartWar() : BeginPromptStartWar();
    embattleIng_ = true;
    run(act::sequence({act::delay(kSlideSeconds), act::call({this, &WarScene::EndEmbattleIngEvent})}));
}

void WarScene::EndEmbattleIngEvent() {
    embattleIng_ = false;
    if (Node* guide = forcedGuide(NewGuideLayer::kTag)) guide->setVisible(true);
}

// --- Dragging ---

void WarScene::scrollViewMove(const Touch& touch) {
    GeneralAvatar* card = cardAt(touch.previous);  // a quick finger has left the card with its first step
    if (!mayPickUp() || !card || card->GetSelectMode()) return;
    dragFighter_ = addFighter(*card->getModule(), kNoSlot);
    if (!dragFighter_) return;
    tipsLayer_->CloseTips();
    InitEmbattleGeneral(dragFighter_, card);
    dragFighter_->setZ(kFromListZ);
    holdAt(toLocal(touch.location), 20);
}

void WarScene::onTouchMoved(const Touch& touch) {
    const int cell = mayPickUp() ? touchedGeneral(touch.previous, cells()) : kNoSlot;
    if (cell != kNoSlot) {
        tipsLayer_->CloseTips();
        dragFighter_ = std::exchange(attackCells_[cell].fighter, nullptr).get();
        dragFighter_->setZ(kFromCellZ);
    }
    MoveGeneralEvent(touch);
}

/// The hand follows the finger, and the cell where it would let go lights up.
void WarScene::MoveGeneralEvent(const Touch& touch) {
    if (!isEditing()) return;
    if (dragFighter_) holdAt(toLocal(touch.location), 40);
    hover(landingCell(touch, origin(), cells()));
}

/// He hangs above the finger, where it doesn't hide him.
void WarScene::holdAt(Vec2 point, float lower) {
    const engine::Size size = dragFighter_->size();
    dragFighter_->setPosition(point + Vec2{-size.width / 2, size.height / 2 - lower});
}

void WarScene::hover(int cell) {
    for (int i = 0; i < kSlotsPerSide; ++i) {
        attackCells_[i].setPositionType(i == cell ? WAR_POSITION_PRESSED : WAR_POSITION_NORMAL);
    }
}

std::vector<FormationCell> WarScene::cells() const {
    std::vector<FormationCell> cells;
    for (const WarPosition& cell : attackCells_) {
        cells.push_back({isEditing() ? cell.normal.get() : nullptr, cell.fighter.get()});
    }
    return cells;
}

/// Where the hand came from; `kNoSlot` for the list, or an empty hand.
int WarScene::origin() const { return dragFighter_ ? dragFighter_->slot : kNoSlot; }

/// Cards that are scrolled out of the list don't count.
GeneralAvatar* WarScene::cardAt(Vec2 world) const {
    const auto card = std::ranges::find_if(generalAvatars_, [world](const auto& one) { return one->hits(world); });
    return card != generalAvatars_.end() ? card->get() : nullptr;
}

// --- Dropping ---

void WarScene::onTouchEnded(const Touch& touch) {
    letGo(landingCell(touch, origin(), cells()));
    clickShowTips(touch);
}

/// Puts down whom the hand holds, if anybody; `kNoSlot` is off the cells.
void WarScene::letGo(int cell) {
    generalListView_->SetMoveItemState(false);
    if (!isEditing()) return;
    hover(cell);
    const Ref<GeneralWarSprite> fighter = std::exchange(dragFighter_, nullptr);
    if (!fighter) return;
    if (cell == kNoSlot) {
        if (fighter->slot != kNoSlot) attackEmbattle_[fighter->slot].code = 0;
        removeGerneral(fighter, false);
    } else if (fighter->slot == kNoSlot) {
        deployFighter(fighter, cell);
    } else {
        moveFighter(fighter, cell);
    }
}

/// From one cell to another; who stands there takes his old one.
void WarScene::moveFighter(GeneralWarSprite* fighter, int cell) {
    attackEmbattle_[fighter->slot].code = 0;
    if (GeneralWarSprite* other = attackCells_[cell].fighter.get()) place(other, fighter->slot);
    place(fighter, cell);
}

/// From the list; who stands on the cell goes back there.
void WarScene::deployFighter(GeneralWarSprite* fighter, int cell) {
    GeneralWarSprite* replaced = attackCells_[cell].fighter.get();
    if (!replaced && std::ssize(attackFighters_) >= maxLineup()) {
        removeGerneral(fighter, true);
        return toast(GlobalFunction::getNextEmbattleLv(maxLineup()));
    }
    const bool joins = !replaced;
    if (replaced) removeGerneral(replaced, true);
    fighter->embattleAvatar->embattleSound();
    fighter->PlayShangZhen(true);
    attackFighters_.emplace_back(fighter);
    place(fighter, cell);
    auto* guide = static_cast<EmbattleNewGuideLayer*>(forcedGuide(EmbattleNewGuideLayer::kTag));
    if (guide && joins) guide->closeMe();
}

void WarScene::place(GeneralWarSprite* fighter, int cell) {
    fighter->setGeneralPoint(cell);
    attackCells_[cell].fighter = fighter;
    attackEmbattle_[cell].code = codeOf(fighter);
}

/// His sheets are handed in for release now, or when the scene leaves.
void WarScene::removeGerneral(Ref<GeneralWarSprite> fighter, bool now) {
    std::erase(attackFighters_, fighter);
    fighter->embattleAvatar->setSelectMode(false);
    fighter->remove();
    const auto isTwin = [&](const auto& enemy) { return codeOf(enemy) == codeOf(fighter); };
    if (!now) {
        skillResNames_.insert(fighter->resName);
    } else if (std::ranges::none_of(defendFighters_, isTwin)) {
        GeneralWarCreateFactory::RemoveGeneralImage(fighter->resName);
    }
}

// --- Tips ---

void WarScene::clickShowTips(const Touch& touch) {
    if (!tipsLayer_) return;  // a touch before the first tick
    if (!isTap(touch)) return tipsLayer_->CloseTips();
    if (hasBegun() || !generalListView_) return;
    if (tipsLayer_->isVisible() && tipsLayer_->boundingBox().contains(touch.location)) return;
    tipsLayer_->CloseTips();

    if (const GeneralAvatar* card = cardAt(touch.location)) {
        const Vec2 corner = card->toWorld({card->size().width, card->size().height});
        return showTips(card->getModule(), corner + Vec2{10, 10}, false);
    }
    std::vector<FormationCell> touchable = cells();
    // Their front row has the first slots.
    for (const auto& enemy : defendFighters_ | std::views::reverse) touchable.push_back({nullptr, enemy});
    const int slot = touchedGeneral(touch.location, touchable);
    if (slot == kNoSlot) return;
    const bool isEnemy = slot >= kSlotsPerSide;
    const auto* fighter = static_cast<const GeneralWarSprite*>(touchable[slot].figure);
    const engine::Rect box = fighter->boundingBox();
    showTips(fighter->getGeneralModule(), {isEnemy ? box.minX() : box.maxX(), box.maxY()}, isEnemy);
}

/// The note hangs from that corner, but never leaves the window.
void WarScene::showTips(const GeneralModule* general, Vec2 topCorner, bool toTheLeft) {
    tipsLayer_->ShowTips(general);
    const auto [width, height] = tipsLayer_->size();
    const float x = toTheLeft ? topCorner.x - width : std::min(topCorner.x, size().width - width);
    tipsLayer_->setPosition(x, std::max(0.0f, topCorner.y - height));
}

// --- The guide ---

void WarScene::showNewGuideLayer() {
    if (!leftButton_) return;  // it is asked again when the sides are in
    const int step = role()->guide_step;
    if (step == kGuideDragGeneral) return showDragGuide();
    const struct {
        int step;
        Node* widget;
        void (WarScene::*press)(engine::Widget*, engine::TouchCode);
        bool afterSlide;  // it comes with a press on the left button, and waits until all stand still
    } rows[] = {
        {kGuideChangeGenerals, leftButton_, &WarScene::changeEmbattle, false},
        {kGuideFormation, nullptr, nullptr, true},
        {kGuideGeneralsChosen, leftButton_, &WarScene::changeEmbattle, false},
        {kGuideStartFight, startButton_, &WarScene::clickStartBtn, true},
        {kGuidePotions, drugs_.front().iconImage, &WarScene::clickDrug, false},
    };
    for (const auto& row : rows) {
        if (row.step != step) continue;
        const auto press = row.press ? engine::Widget::TouchHandler(this, row.press) : nullptr;
        const auto guide = NewGuideLayer::showGuidLayer("WarScene", this, press);
        if (!guide) return;
        guide->setNewGuideInfo(step);
        guide->setVisible(!row.afterSlide);
        guide->setPos(row.widget);
    }
}

void WarScene::showDragGuide() {
    constexpr int kFirstGeneral = 3003;
    constexpr int kMiddleCell = 4;
    const auto guide = EmbattleNewGuideLayer::showGuidLayer("WarScene");
    if (!guide) return;
    parent()->addChild(guide, kMessageZ);
    guide->setTargetPoint(attackCells_[kMiddleCell].normal);
    guide->setPos(cardOf(kFirstGeneral));
    guide->setTargetLayer(this);
    // The buttons wait for a general to join; if none can, there is nothing to teach.
    if (std::ssize(attackFighters_) >= std::min<int>(maxLineup(), std::ssize(generalAvatars_))) guide->closeMe();
}
