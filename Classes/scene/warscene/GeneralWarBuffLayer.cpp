/*
 * Keeps a list of buff icons and lays them out on a small grid. The position in the list is the
 * cell, so adding appends and removing shifts the later icons forward. Animations take their time
 * from the battle's unit time, and they may be cut short when an icon has to change its cell.
 */
#include "scene/warscene/GeneralWarBuffLayer.h"

#include <algorithm>

#include "engine/action/Actions.h"
#include "scene/warscene/WarGloableFun.h"
#include "scene/warscene/WarTools.h"

namespace act = engine::act;

namespace {

constexpr float kCell = 30;
constexpr std::size_t kColumns = 3;
constexpr std::size_t kRows = 2;

float stepSeconds() { return 0.15f * unitTime(); }

engine::Ref<engine::Action> pulse() {
    return act::sequence({act::scaleTo(stepSeconds(), 1.5f), act::scaleTo(stepSeconds(), 1)});
}

}  // namespace

engine::Ref<GeneralWarBuffLayer> GeneralWarBuffLayer::create() {
    const auto layer = engine::make<GeneralWarBuffLayer>();
    layer->initLayer();
    return layer;
}

void GeneralWarBuffLayer::initLayer() { setSize({kColumns * kCell, kCell}); }

// Index 4 gives column 1, row 1, thus (30, 30); from index 6 on the result is (0, 0).
engine::Vec2 GeneralWarBuffLayer::getIndexPoint(std::size_t index) {
    if (index >= kColumns * kRows) return {};
    return engine::Vec2{static_cast<float>(index % kColumns), static_cast<float>(index / kColumns)} * kCell;
}

void GeneralWarBuffLayer::AddBuffer(int buffCode) {
    if (const auto shown = std::ranges::find(buffs_, buffCode, &BUFFER_STR::buffCode); shown != buffs_.end()) {
        shown->icon->run(pulse());
        return;
    }
    const auto icon = engine::Sprite::create("buff_icon_" + WarGloableFun::getKeepBuffResCode(buffCode) + ".png");
    // Leaving before the icon is listed keeps its cell free for the next buff.
    if (!icon->frame()) return;
    // Taken before the icon is appended, when the size still equals its coming index.
    const engine::Vec2 cell = getIndexPoint(buffs_.size());
    buffs_.push_back({icon, buffCode});
    addByCorner(this, icon, cell);
    icon->run(
        act::sequence({act::moveTo(stepSeconds(), {cell.x, cell.y + 4}), pulse(), act::moveTo(stepSeconds(), cell)}));
}

void GeneralWarBuffLayer::RemoveBuffer(int buffCode) {
    auto gap = std::ranges::find(buffs_, buffCode, &BUFFER_STR::buffCode);
    if (gap == buffs_.end()) return;
    gap->icon->remove();
    // `erase` returns the first icon behind the gap, and its new index is its new cell. With four
    // icons, removing index 1 moves those at 2 and 3 to cells 1 and 2.
    for (gap = buffs_.erase(gap); gap != buffs_.end(); ++gap) {
        gap->icon->stopAllActions();  // its opening would lead it back to the old cell
        gap->icon->setScale(1);
        gap->icon->setPosition(getIndexPoint(gap - buffs_.begin()));
    }
}

void GeneralWarBuffLayer::removeAllBuffer() {
    for (const BUFFER_STR& buff : std::exchange(buffs_, {})) buff.icon->remove();
}
