#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattlePosition.h"

#include <cmath>
#include <limits>

#include "scene/warscene/WarTools.h"
#include "scene/warscene/WarTypes.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattleEffect.h"

using engine::Vec2;

namespace {

/// A figure stands mostly over the cell behind his own. So the nearest counts of what lies under the finger: the middle
/// of a ground, or a figure all along its height.
int cellAt(Vec2 finger, const std::vector<FormationCell>& cells) {
    int nearest = kNoSlot;
    float least = std::numeric_limits<float>::max();
    for (int i = 0; i < std::ssize(cells); ++i) {
        for (const engine::Node* part : {cells[i].ground, cells[i].figure}) {
            if (!part) continue;
            const Vec2 middle = middleOf(part);
            const Vec2 way = part->toLocal(finger) - middle;
            if (std::abs(way.x) > middle.x || std::abs(way.y) > middle.y) continue;
            const float distance = part == cells[i].figure ? std::abs(way.x) : way.length();
            if (distance >= least) continue;
            least = distance;
            nearest = i;
        }
    }
    return nearest;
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
