/*
 * Draws a formation's seals into the editor's cells and turns touches into changes of them.
 * `slots_` is the working copy of the layer on view: `initMintMark` fills it from the formation,
 * and `updateEmbattleSet` writes it back after a drop. A drag alters only the slots until then,
 * which lets `abortTouch` undo it by loading them again. A touch goes from Idle to OnIcon or
 * OnCell, perhaps on to Dragging, and ends in `_resetMoveInfo`.
 */
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/MintMarkLayer.h"

#include "base/GlobalFunction.h"
#include "engine/node/Sprite.h"
#include "game/Game.h"
#include "scene/warscene/GeneralWarSprite.h"
#include "tool/tool_war/MintMarkCfgUtils.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattleEffect.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattleLayer.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/MintMarkLevelUpLayer.h"

using engine::Sprite;
using engine::Text;
using engine::Touch;
using engine::Widget;

namespace {

constexpr MintMarkType kSeals[] = {mmt_jin, mmt_mu, mmt_shui, mmt_huo, mmt_tu};
// `panelOf` picks the name by `type - 1`, so this order must follow the enum's values, which start
// at 1 for the seals.
constexpr const char* kPanelNames[] = {"panelJin", "panelMu", "panelShui", "panelHuo", "panelTu"};
constexpr float kPressedScale = 1.2f;

const MintMarkCfgUtils& rules() { return *MintMarkCfgUtils::getInstance(); }

/// What the seal gives to the generals on it together; to one, while there is none.
std::string effectText(MintMarkType type, int generals) {
    const std::vector<MintMarkEffect> effects = rules().getMintMarkEffectByWeaken(type, generals);
    if (effects.empty()) return {};
    // With level 3, a value of 10 and two generals this is 3 * 10 * 2 = 60. With no general the
    // factor is 1 and the text shows 30.
    const int value = rules().getMintMarkLevel(type) * effects.front().data * std::max(1, generals);
    return strFormat("提升%s%d点", MintMarkCfgUtils::getStringByType(effects.front().type).c_str(), value);
}

}  // namespace

bool MintMarkLayer::init(EmbattleLayer* editor, Widget* panel) {
    UIModelLayer::init(kBackdrop);
    floatOnly();
    _nodeTarget = editor;
    // This reference keeps the panel alive between `detach` and `addChild`, while no parent holds
    // it.
    const engine::Ref<Widget> moved = panel;
    moved->detach();
    moved->setVisible(true);
    addChild(moved);
    onReleased("btnSky", &MintMarkLayer::clickTianDi, kPressedScale);
    return true;
}

void MintMarkLayer::setEmbattleSet(std::vector<Embattle_Set>* attack, std::vector<Embattle_Set>* defence) {
    attackSets_ = attack;
    defenceSets_ = defence;
}

std::string MintMarkLayer::getPngNameByMintMarkType(MintMarkType type) {
    const char* element = elementOfSeal(type);
    return element ? strFormat("v1_buzhen_keyin_%s.png", element) : "";
}

void MintMarkLayer::onEnter() {
    UIModelLayer::onEnter();
    updateUseMintMark();  // generals have moved meanwhile
}

void MintMarkLayer::onExit() {
    // Comes while the slots can still be redrawn: a seal lifted by an unfinished drag returns to
    // its cells.
    abortTouch();
    UIModelLayer::onExit();
}

// --- Formation and layer ---

int& MintMarkLayer::layerInUse() const {
    // A reference into the role's record, so that `changeMintMarkType` can assign through it.
    return mode_ == em_attack ? role()->attack_use_mint_mark_type : role()->defence_use_mint_mark_type;
}

void MintMarkLayer::changeEmbattleMode(EMBATTLE_MODE mode) {
    constexpr const char* kName = "MintMarkLayer::changeEmbattleMode";
    if (!engine::expect(mode == em_attack || mode == em_defence, kName, "unsupport embattle mode!")) return;
    if (!engine::expect(_pvecEmabttlePosition, kName, "pls check setEmbattlePosition")) return;
    if (!engine::expect(attackSets_, kName, "pls use setEmbattleSet first!")) return;
    mode_ = mode;
    changeMintMarkType(static_cast<MintMark_Embattle_Type>(layerInUse()));
}

void MintMarkLayer::clickTianDi() { changeMintMarkType(layer_ == mmet_tian ? mmet_di : mmet_tian); }

void MintMarkLayer::changeMintMarkType(MintMark_Embattle_Type layer) {
    // Must come before `layer_` changes. The preview is known by the first cell of its group, and
    // cell 8 comes first in a group on either layer, so an old preview could pass for a new one.
    _resetMoveInfo();  // of another finger
    layerInUse() = layer_ = layer;
    find<engine::Button>("btnSky")->setPictures(layer == mmet_tian ? "v1_buzhen_keyin_tian.png"
                                                                   : "v1_buzhen_keyin_di.png");
    // Loads the slots of the new layer; a seal that was lifted but not dropped is thereby back in
    // the formation's old layer, which was never written.
    initMintMark();
    updateUseMintMark();
}

// --- The five panels ---

engine::Found<Widget> MintMarkLayer::panelOf(MintMarkType type) const { return find<Widget>(kPanelNames[type - 1]); }

int MintMarkLayer::getUseMintMarkCount(MintMarkType type) const {
    int count = 0;
    for (const EmbattlePosition& cell : *_pvecEmabttlePosition) {
        // Adds 1 only where the seal and a general share the cell. The preview lies in slots of
        // its own and doesn't count.
        count += slots_[cell.number - 1].type == type && cell.general;
    }
    return count;
}

void MintMarkLayer::updateUseMintMark() {
    for (const MintMarkType type : kSeals) showPanel(type);
    _nodeTarget->setZhandouliText();
}

void MintMarkLayer::showPanel(MintMarkType type) {
    const auto panel = panelOf(type);
    const int generals = getUseMintMarkCount(type);
    for (int k = 1; k <= 3; ++k) {
        // With two generals on the seal, icons 1 and 2 show its element and icon 3 the unknown
        // one.
        const char* element = k <= generals ? elementOfSeal(type) : "unknow";
        panel->find<engine::ImageView>(strFormat("icon%d", k))
            ->setPicture(strFormat("v1_buzhen_keyin_%s_smallicon.png", element));
    }
    const bool unlocked = rules().isMintMarkUnlock(type);
    const auto status = panel->find<Text>("Status");
    status->setText(unlocked ? effectText(type, generals) : "未解锁");
    status->setColor(unlocked ? engine::Color{41, 14, 6} : engine::Color{224, 0, 0});
    const auto level = panel->find<Text>("lv");
    level->setVisible(unlocked);
    level->setText(std::to_string(rules().getMintMarkLevel(type)));
}

// --- Seals in the cells ---

void MintMarkLayer::fillSlot(Slot& slot, MintMarkType type, int cell) {
    // The old sprite has to go before the slot is overwritten, since the slot holds the only
    // handle to it here.
    if (slot.sprite) slot.sprite->remove();
    slot = {type};
    // `cell` is read only when there is a seal to draw, so emptying a slot works with `kNoSlot`
    // too.
    if (type != mmt_none) slot.sprite = _createMintMarkInEmbattle(type, cell);
}

engine::Node* MintMarkLayer::_createMintMarkInEmbattle(MintMarkType type, int cell) const {
    Widget* node = (*_pvecEmabttlePosition)[cell].node;
    const auto sprite = Sprite::create();
    sprite->setPosition(GlobalFunction::getCenter(node, false));
    EmbattleEffect::restStateMintMark(sprite, type);
    node->addChild(sprite, EmbattleLayer::getEmbattleZorder(cell) - 4);
    return sprite;
}

void MintMarkLayer::initMintMark() {
    for (int cell = 0; cell < EmbattleLayer::kCells; ++cell) {
        fillSlot(slots_[cell], shownSets()[cell].mint_mark[layer_].type, cell);
    }
}

void MintMarkLayer::updateEmbattleSet() {
    // Writes the layer on view alone; the formation's other layer keeps its seals.
    for (int cell = 0; cell < EmbattleLayer::kCells; ++cell) {
        shownSets()[cell].mint_mark[layer_].type = slots_[cell].type;
    }
}

MintMarkLayer::Group MintMarkLayer::_getEmbattleIndex(int cell) const {
    const int line = cell / 3 * 3;
    const int depth = cell % 3;
    return layer_ == mmet_tian ? Group{line + 2, line + 1, line} : Group{depth + 6, depth + 3, depth};
}

// --- Touches ---

MintMark_SelectInfo MintMarkLayer::getTargetByTouch(const Touch& touch) const {
    for (const MintMarkType type : kSeals) {
        Node* icon = &*panelOf(type)->find("bigIcon");
        if (GlobalFunction::getRectByWorld(icon).contains(touch.location)) return {type, icon};
    }
    return {};
}

int MintMarkLayer::getEmbattlePositionByTouch(const Touch& touch) const {
    // Runs backwards, so where the boxes of two cells overlap, the one with the higher index wins.
    for (int cell = EmbattleLayer::kCells - 1; cell >= 0; --cell) {
        if (GlobalFunction::getRectByWorld((*_pvecEmabttlePosition)[cell].node).contains(touch.location)) return cell;
    }
    return kNoSlot;
}

bool MintMarkLayer::onTouchBegan(const Touch& touch) {
    // One finger at a time: a second touch is refused until the first has ended, since both would
    // share `picked_` and the state.
    if (state_ != TouchState::Idle) return false;
    GlobalFunction::onTouchBegan(touch);
    picked_ = getTargetByTouch(touch);
    touchedCell_ = getEmbattlePositionByTouch(touch);
    // An icon goes before a cell. If neither is hit, the state stays Idle and the touch isn't
    // claimed.
    if (picked_.node) {
        picked_.node->setScale(kPressedScale);
        state_ = TouchState::OnIcon;
    } else if (touchedCell_ != kNoSlot) {
        state_ = TouchState::OnCell;
    }
    return state_ != TouchState::Idle;
}

void MintMarkLayer::onTouchMoved(const Touch& touch) {
    if (state_ == TouchState::Idle || !GlobalFunction::onTouchMoved(touch)) return;
    // `pickUp` runs only until the drag has begun. On an empty group it fails, the state stays
    // OnCell and nothing is dragged.
    if (state_ != TouchState::OnCell || pickUp()) drag(touch);
}

/// Lifts the seal off the group that was touched; false when none lies there.
bool MintMarkLayer::pickUp() {
    const Group group = _getEmbattleIndex(touchedCell_);
    // One cell speaks for the group, because seals are laid and lifted by whole groups of three.
    picked_.type = slots_[group.front()].type;
    if (picked_.type == mmt_none) return false;
    for (const int cell : group) fillSlot(slots_[cell], mmt_none, cell);
    return true;
}

void MintMarkLayer::drag(const Touch& touch) {
    // True on the first call of a drag only, which creates the moving icon and gives the pressed
    // one its normal size back.
    if (std::exchange(state_, TouchState::Dragging) != TouchState::Dragging) {
        const auto icon = Sprite::create();
        icon->setScale(kPressedScale);
        EmbattleEffect::selectMintMark(icon, picked_.type);
        _nodeTarget->addChild(icon, kOverlayZ);
        _sprMoveIcon = icon;
        if (picked_.node) picked_.node->setScale(1);
    }
    showPreview(getEmbattlePositionByTouch(touch));
    _sprMoveIcon->setPosition(_nodeTarget->toLocal(touch.location));
}

void MintMarkLayer::showPreview(int cell) {
    const Group group = cell == kNoSlot ? Group{kNoSlot, kNoSlot, kNoSlot} : _getEmbattleIndex(cell);
    // Moves within one group end here, so the three preview sprites are rebuilt only when the
    // finger enters another group or leaves the grid.
    if (std::exchange(previewCell_, group.front()) == group.front()) return;
    for (std::size_t i = 0; i < group.size(); ++i) {
        fillSlot(_vecMintMarkShow[i], cell == kNoSlot ? mmt_none : picked_.type, group[i]);
    }
}

bool MintMarkLayer::_haveShowMintMark(int cell) const {
    return previewCell_ != kNoSlot && std::ranges::count(_getEmbattleIndex(previewCell_), cell) > 0;
}

void MintMarkLayer::onTouchEnded(const Touch& touch) {
    // Still OnIcon means that no drag began, so it was a tap. The window needs `picked_`, which
    // `_resetMoveInfo` clears afterwards.
    if (state_ == TouchState::OnIcon) openSealWindow();
    if (state_ == TouchState::Dragging) drop(touch);
    _resetMoveInfo();
}

/// Off the grid, a seal that was lifted from it is gone, and one from the list changes nothing.
void MintMarkLayer::drop(const Touch& touch) {
    if (!rules().isMintMarkUnlock(picked_.type)) {
        GlobalFunction::showMsg("刻印尚未解锁, 请点击刻印图标解锁~");
        // Reloads the slots, as the formation hasn't been written yet.
        return abortTouch();
    }
    if (getEmbattlePositionByTouch(touch) != kNoSlot) {
        // Takes the seal off wherever it lay, so that it covers one group at most. Moving it from
        // cells 0 to 2 to cells 3 to 5 empties the first three before the others are filled.
        for (Slot& slot : slots_) {
            if (slot.type == picked_.type) fillSlot(slot, mmt_none, kNoSlot);
        }
        _setMintMarkInEmbattle();
    }
    updateEmbattleSet();
    updateUseMintMark();
}

void MintMarkLayer::_setMintMarkInEmbattle() {
    if (previewCell_ == kNoSlot) return;
    // `fillSlot` replaces whatever other seal lay in these cells.
    for (const int cell : _getEmbattleIndex(previewCell_)) fillSlot(slots_[cell], picked_.type, cell);
}

void MintMarkLayer::openSealWindow() {
    const auto window = MintMarkLevelUpLayer::create();
    window->setTargetLayer(this);
    window->setName("MintMarkLevelUpLayer");
    window->setMintMarkInfo(picked_);
    _nodeTarget->addChild(window, kOverlayZ);
}

void MintMarkLayer::_resetMoveInfo() {
    // Goes through the preview's own slots, so the seals of the formation stay as they are.
    showPreview(kNoSlot);
    if (_sprMoveIcon) _sprMoveIcon->remove();
    if (picked_.node) picked_.node->setScale(1);
    picked_ = {};
    state_ = TouchState::Idle;
}

void MintMarkLayer::abortTouch() {
    // Has to be checked before the reset, which sets the state to Idle. Without a drag the slots
    // are unchanged and need no reload.
    if (state_ == TouchState::Dragging) initMintMark();
    _resetMoveInfo();
}
