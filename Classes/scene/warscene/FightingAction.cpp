#include "scene/warscene/FightingAction.h"

void FightingAction::addAction(ActionItem item) {
    if (!item.node || !item.action) return engine::log("player or atcion is NULL");
    items_.push_back(std::move(item));
    ++pending_;
}

void FightingAction::playAction() {
    for (const auto& [node, action, noWait] : items_) {
        // What is running already would post twice, and a node that has left the field never.
        const bool starts = !action->target() && node && node->isEntered();
        if (starts) node->run(action);
        if (!starts || noWait) subReference();
    }
}
