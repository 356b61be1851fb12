#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattlePosition.h"

#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattleEffect.h"

using engine::Vec2;

namespace {

/// Whether the finger is on the node, or on so much of it: the middle of its width, from below up to that height.
bool isOn(const engine::Node* node, Vec2 finger, float width = 1, float height = 1) {
    if (!node) return false;
    const engine::Size size = node->size();
    const engine::Rect part{size.width * (1 - width) / 2, 0, size.width * width, size.height * height};
    return part.contains(node->toLocal(finger));
}

/// What one sees under the finger counts. A figure mostly fills a part of its box; beside that the grounds show, and
/// the rest of the box only counts where there is none. Who stands in front comes later in the list.
int cellAt(Vec2 finger, const std::vector<FormationCell>& cells) {
    int body = kNoSlot, ground = kNoSlot, box = kNoSlot;
    for (int i = 0; i < std::ssize(cells); ++i) {
        if (isOn(cells[i].figure, finger, 0.4f, 0.85f)) body = i;
        if (isOn(cells[i].ground, finger)) ground = i;
        if (isOn(cells[i].figure, finger)) box = i;
    }
    return body != kNoSlot ? body : ground != kNoSlot ? ground : box;
}

}  // namespace

void EmbattlePosition::setPositionType(POSITION_TYPE type) {
    if (!node) return;
    EmbattleEffect::removeEffect(node);
    if (type == POSITION_SELECTED) EmbattleEffect::selectEmbattle(node);
}

std::string EmbattlePosition::getPointResKeyName() const {
    static constexpr const char* kDepths[] = {"hou", "zhong", "qian"};
    return number >= 1 && number <= 9 ? kDepths[(number - 1) % 3] : "zhong";
}

int touchedGeneral(Vec2 finger, std::vector<FormationCell> cells) {
    for (FormationCell& cell : cells) {
        if (!cell.figure) cell.ground = nullptr;
    }
    return cellAt(finger, cells);
}

int landingCell(const engine::Touch& touch, int from, const std::vector<FormationCell>& cells) {
    return from != kNoSlot && isTap(touch) ? from : cellAt(touch.location, cells);
}

bool isTap(const engine::Touch& touch) { return touch.start.distance(touch.location) < 20; }
