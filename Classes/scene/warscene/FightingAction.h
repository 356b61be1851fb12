#pragma once

#include <vector>

#include "engine/node/Node.h"

/// One animation of a batch.
struct ActionItem {
    engine::WeakRef<engine::Node> node;  // who runs it
    engine::Ref<engine::Action> action;
    bool noWait = false;  // it posts nothing, and the batch may end before it does
};

/// Animations of the battle that start together. Each posts `news::kWarPlayNext` once; when all have, the next batch
/// may play.
class FightingAction {
public:
    /// An item without a node or without an action is logged and left out.
    void addAction(ActionItem item);
    /// Starts them all, in order. The batch may have ended right afterwards: when there is nothing to wait for.
    void playAction();
    /// One of them has posted.
    void subReference() { --pending_; }
    bool isEnd() const { return pending_ <= 0; }

private:
    std::vector<ActionItem> items_;
    int pending_ = 0;
};
