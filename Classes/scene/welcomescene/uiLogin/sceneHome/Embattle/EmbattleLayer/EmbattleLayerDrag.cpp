// The editor's generals under the finger: picking up, dropping, and the tips on a tap.

#include <algorithm>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "engine/core/Director.h"
#include "scene/warscene/GeneralWarCreateFactory.h"
#include "scene/warscene/WarGloableFun.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattleLayer.h"

namespace act = engine::act;
using engine::Ref;
using engine::Touch;
using engine::Vec2;

namespace {

// Below the tips, which lie at 99.
constexpr int kHandZ = 20;

int codeOf(const GeneralWarSprite* fighter) { return fighter->getGeneralModule()->generalCode; }
std::string resNameOf(int generalCode) { return WarGloableFun::getInstance()->getGeneralResCode(generalCode); }

// One pulse takes 2.4 seconds: 1.2 to fade down to 10 of 255, and 1.2 to come back.
Ref<engine::Action> wjSelectAction() {
    return act::forever(act::sequence({act::fadeTo(1.2f, 10), act::fadeTo(1.2f, 255)}));
}

/// He hangs above the finger, which then doesn't hide him.
void putOnFinger(engine::Node* fighter, Vec2 point) {
    // The fighter needs a parent already, for its coordinates. One of 100 by 120 is set 50 to the
    // left of the finger and 40 above it.
    const auto [width, height] = fighter->size();
    fighter->setPosition(fighter->parent()->toLocal(point) + Vec2{-width / 2, height / 2 - 20});
}

}  // namespace

// --- Under the finger ---

std::vector<FormationCell> EmbattleLayer::cells() const {
    // The index in the result is the cell number. A fighter in the hand is missing here, because
    // onTouchMoved has cleared his cell.
    std::vector<FormationCell> cells;
    for (const EmbattlePosition& cell : embattlePositions_) cells.push_back({cell.node, cell.general.get()});
    return cells;
}

int EmbattleLayer::origin() const { return moveGeneral_ ? moveGeneral_->slot : kNoSlot; }

GeneralWarSprite* EmbattleLayer::fighterAt(Vec2 point) const {
    const int cell = touchedGeneral(point, cells());
    return cell == kNoSlot ? nullptr : embattlePositions_[cell].general.get();
}

GeneralAvatar* EmbattleLayer::cardAt(Vec2 point) const {
    // A card that isn't in the scene can't be hit, wherever its box would lie.
    const auto card = std::ranges::find_if(avatars_, [&](auto* c) { return c->isEntered() && c->hits(point); });
    return card == avatars_.end() ? nullptr : *card;
}

void EmbattleLayer::setFocus(int cell) {
    // A finger moving within one cell calls this at every step; the effect isn't restarted then.
    if (cell == focusCell_) return;
    if (focusCell_ != kNoSlot) embattlePositions_[focusCell_].setPositionType(POSITION_NORMAL);
    focusCell_ = cell;
    if (cell != kNoSlot) embattlePositions_[cell].setPositionType(POSITION_SELECTED);
}

// --- Picking up ---

void EmbattleLayer::scrollViewMove(const Touch& touch) {
    GeneralAvatar* card = cardAt(touch.previous);  // a quick finger has left the card with its first step
    // Nothing is picked up while the hand is full, or from a grey card, whose general is already
    // on the field.
    if (moveGeneral_ || !card || card->GetSelectMode()) return;
    const auto fighter = GeneralWarCreateFactory::createGeneral(card->getModule(), kNoSlot);
    if (!fighter) return;
    // The link lets removeGerneral free the right card later.
    fighter->embattleAvatar = card;
    card->setSelectMode(true);
    takeInHand(fighter, touch.location);
    moveSelectFrame(card);
}

void EmbattleLayer::onTouchMoved(const Touch& touch) {
    if (curTab_ != kGeneralsTab) return;
    // The strong reference keeps him alive between detach and takeInHand, as the cell's is a weak
    // one.
    const Ref<GeneralWarSprite> touched = moveGeneral_ ? nullptr : fighterAt(touch.previous);
    if (touched) {
        // His code stays in the copy, and his slot still names this cell, so a cancelled drag can
        // bring him back.
        embattlePositions_[touched->slot].general = nullptr;
        touched->detach();
        takeInHand(touched, touch.location);
    }
    MoveGeneralEvent(touch);
}

void EmbattleLayer::MoveGeneralEvent(const Touch& touch) {
    if (moveGeneral_) putOnFinger(moveGeneral_.get(), touch.location);
    setFocus(landingCell(touch, origin(), cells()));
}

void EmbattleLayer::takeInHand(GeneralWarSprite* fighter, Vec2 point) {
    tipsLayer_->CloseTips();
    // This reference is weak too; addChild below makes the layer his owner, and gives putOnFinger
    // the parent it needs.
    moveGeneral_ = fighter;
    fighter->inCell = false;
    addChild(fighter, kHandZ);
    putOnFinger(fighter, point);
}

// --- Dropping ---

void EmbattleLayer::onTouchEnded(const Touch& touch) {
    if (embattlePositions_.empty()) return;
    // Dropping comes before the tips. A fighter from cell 4 moved by 12 counts as tapped, so he
    // goes back to cell 4 and clickShowTips finds him standing there.
    if (curTab_ == kGeneralsTab) letGo(landingCell(touch, origin(), cells()));
    clickShowTips(touch);
}

void EmbattleLayer::onTouchCancelled(const Touch&) {
    // A fighter from the grid returns to his cell; one from the list has no origin and is dropped
    // outside.
    if (!embattlePositions_.empty()) letGo(origin());
}

void EmbattleLayer::letGo(int cell) {
    setFocus(cell);
    if (moveGeneral_) cell == kNoSlot ? dropOutside() : dropOn(cell);
    owner_genarals_scrollview_->SetMoveItemState(false);
    setZhandouliText();
}

// A move within the grid can't fail, as the number of generals stays the same. One from the list
// is refused if the formation is full, and his card becomes free again.
void EmbattleLayer::dropOn(int cell) {
    if (moveGeneral_->slot != kNoSlot) {
        moveWithinGrid(moveGeneral_->slot, cell);
    } else if (!placeFromList(cell)) {
        removeGerneral(moveGeneral_);
        return GlobalFunction::showMsg(GlobalFunction::getNextEmbattleLv(maxGeneralCount_), this, 2);
    }
    addGeneral(moveGeneral_->embattleAvatar.get(), cell, true);
    // A new fighter stands on the cell by now and uses the same card. removeGerneral would free
    // that card, so the one in the hand is removed directly.
    std::exchange(moveGeneral_, nullptr)->remove();
}

/// Who stands on the cell he goes to takes the one he came from.
void EmbattleLayer::moveWithinGrid(int from, int to) {
    // Only the codes change places, the seals stay with their cells. If A goes from cell 0 to cell
    // 4 where B stands, cell 0 gets B's code and cell 4 gets A's.
    const int code = codeOf(moveGeneral_.get());
    if (GeneralWarSprite* other = embattlePositions_[to].general.get()) {
        shownSets()[from].code = codeOf(other);
        addGeneral(other->embattleAvatar.get(), from, true);
        other->remove();
    } else {
        shownSets()[from].code = 0;
        engine::log("Kongwei[%d][%d]----Target[%d][%d]", 0, from, to, code);
    }
    // Written last, because a fighter put back on his own cell has from equal to to, and the
    // branch above has just set that code to 0.
    shownSets()[to].code = code;
}

/// Makes room on the cell. False when it is empty and the formation is full.
bool EmbattleLayer::placeFromList(int cell) {
    auto& standing = embattlePositions_[cell].general;
    const auto fielded = std::ranges::count_if(embattlePositions_, [](const auto& c) { return bool(c.general); });
    // Replacing somebody doesn't raise the count. With a limit of 5 and 5 on the field, an empty
    // cell is refused and an occupied one accepted; nothing has changed yet on a refusal.
    if (!standing && fielded >= maxGeneralCount_) return false;

    // The copy is written before the old fighter goes, since removeGerneral looks there to see
    // whether his pictures are still needed.
    shownSets()[cell].code = codeOf(moveGeneral_.get());
    WarGloableFun::eraseFile(resNameOf(shownSets()[cell].code));  // he may have been taken off before
    removeGerneral(standing);
    moveGeneral_->embattleAvatar->embattleSound();
    return true;
}

void EmbattleLayer::dropOutside() {
    // The cell is emptied first for the same reason: his own entry would keep his pictures loaded.
    if (moveGeneral_->slot != kNoSlot) shownSets()[moveGeneral_->slot].code = 0;
    removeGerneral(moveGeneral_);
}

void EmbattleLayer::addGeneral(GeneralAvatar* card, int cell, bool strikesPose) {
    card->setSelectMode(true);
    const auto fighter = GeneralWarCreateFactory::createGeneral(card->getModule(), cell);
    EmbattlePosition& position = embattlePositions_[cell];
    position.general = fighter;
    if (!fighter) return;
    fighter->embattleAvatar = card;
    fighter->inCell = true;
    // The cell's node owns him from here on; the cell's own reference is weak.
    position.node->addChild(fighter, getEmbattleZorder(cell));
    setGeneralPoint(fighter, position.node);
    fighter->PlayShangZhen(strikesPose);
}

void EmbattleLayer::removeGerneral(engine::WeakRef<GeneralWarSprite>& fighter) {
    // The caller's reference is emptied at once, while the strong one here keeps him alive for the
    // last line, which still reads his code.
    const Ref<GeneralWarSprite> gone = std::exchange(fighter, nullptr).get();
    if (!gone) return;
    gone->embattleAvatar->setSelectMode(false);
    gone->remove();
    removetextrueTmpfile(resNameOf(codeOf(gone)));
}

/// The pictures of the one taken off last stay, as he is the likeliest to come back.
void EmbattleLayer::removetextrueTmpfile(const std::string& resName) const {
    // Both copies are asked, as the formation not on view needs its pictures after a switch.
    if (isShangZhen(attackSets_, resName) || isShangZhen(defenceSets_, resName)) return;
    WarGloableFun::removeFile(resName);
    GeneralWarCreateFactory::RemoveGeneralImage(resName);
}

bool EmbattleLayer::isShangZhen(const Sets& sets, const std::string& resName) const {
    // Picture names are compared, not codes, so the pictures stay if another general on the field
    // uses the same ones.
    return std::ranges::any_of(sets, [&](const auto& c) { return cardOf(c.code) && resNameOf(c.code) == resName; });
}

// --- Tips ---

void EmbattleLayer::clickShowTips(const Touch& touch) {
    // A tap on the open tips leaves them as they are; a tap elsewhere or a drag closes them.
    if (isTap(touch) && tipsLayer_->boundingBox().contains(touch.location)) return;
    tipsLayer_->CloseTips();
    if (!isTap(touch)) return;
    if (GeneralAvatar* card = cardAt(touch.location)) {
        showTips(card);
        moveSelectFrame(card);
    } else if (const GeneralWarSprite* fighter = fighterAt(touch.location)) {
        showTips(fighter);
    }
}

void EmbattleLayer::showTips(const GeneralAvatar* card) {
    tipsLayer_->ShowTips(card->getModule());
    const Vec2 corner = card->toWorld({card->size().width + 10, card->size().height + 10});
    // The top of the tips lies level with the corner unless they would go below the window: a
    // corner at 150 and tips 200 high give 0, not -50.
    tipsLayer_->setPosition(corner.x, std::max(0.0f, corner.y - tipsLayer_->size().height));
}

void EmbattleLayer::showTips(const GeneralWarSprite* fighter) {
    tipsLayer_->ShowTips(fighter->getGeneralModule());
    const Vec2 corner = fighter->toWorld({fighter->size().width, fighter->size().height});
    const auto [width, height] = tipsLayer_->size();
    // Kept inside the right edge as well: in a window 960 wide, tips of 300 start at 660 at most.
    tipsLayer_->setPosition(std::min(corner.x, engine::winSize().width - width), std::max(0.0f, corner.y - height));
}

void EmbattleLayer::moveSelectFrame(GeneralAvatar* card) {
    // The frame is a child of its card, so the old one is removed before another card gets one.
    if (selectFrame_) selectFrame_->remove();
    const auto frame = engine::ImageView::create("wujiang_select.png");
    frame->setAnchor({0, 0});
    frame->setPosition(-10, -10);
    frame->run(wjSelectAction());
    card->addChild(frame);
    selectFrame_ = frame.get();
}
