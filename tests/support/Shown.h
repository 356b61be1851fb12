#pragma once

#include <algorithm>
#include <vector>

#include "engine/core/Director.h"

/// Everything of that class below a node that can be seen.
template <class T>
std::vector<T*> allShown(const engine::Node* node = engine::Director::instance().scene()) {
    std::vector<T*> found;
    for (const auto& child : node->children()) {
        if (!child->isVisible()) continue;
        if (auto* one = dynamic_cast<T*>(child.get())) found.push_back(one);
        std::ranges::copy(allShown<T>(child), std::back_inserter(found));
    }
    return found;
}
