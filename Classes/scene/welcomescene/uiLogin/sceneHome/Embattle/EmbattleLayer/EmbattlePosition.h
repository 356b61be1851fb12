#pragma once

#include <string>
#include <vector>

#include "engine/ui/Widget.h"
#include "scene/warscene/WarTypes.h"

enum POSITION_TYPE { POSITION_NORMAL = 1, POSITION_SELECTED = 2 };

/// One of the nine cells of the formation editor's grid.
struct EmbattlePosition {
    engine::Found<engine::Widget> node;         // in the editor's layout
    engine::WeakRef<GeneralWarSprite> general;  // who stands on it
    int number = 0;                             // 1 to 9

    /// Switches the cell's highlight on or off.
    void setPositionType(POSITION_TYPE type);
    /// Its depth: "hou" (back), "zhong" (middle) or "qian" (front).
    std::string getPointResKeyName() const;
};

// --- What a finger means, here and in the battle's formation. Both answer with an index, or `kNoSlot`. ---

/// A cell as the finger finds it. Either part may be null, and then isn't touched.
struct FormationCell {
    const engine::Node* ground = nullptr;
    const engine::Node* figure = nullptr;  // who stands on it
};

/// The cell whose general is touched, by his figure or by the ground below him.
int touchedGeneral(engine::Vec2 finger, std::vector<FormationCell> cells);

/// Where the general in the hand would land. `from` is the cell he came from, `kNoSlot` for a card: a tap leaves him
/// there.
int landingCell(const engine::Touch& touch, int from, const std::vector<FormationCell>& cells);

/// Whether the finger is where it went down, but for a tremble.
bool isTap(const engine::Touch& touch);
