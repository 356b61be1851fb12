#pragma once

#include "base/GlobalFunction.h"

/// Shows or removes the red dot in the upper right corner of a widget, which may be null; fit to be called every frame.
/// Gives the dot while it is shown, for those who want it elsewhere.
inline engine::Node* showRedDot(engine::Node* widget, bool shown, float scale = 0.7f, engine::Vec2 anchor = {1, 1}) {
    if (!widget || !shown) {
        GlobalFunction::removeRedPoitMark(widget);
        return nullptr;
    }
    engine::Node* dot = GlobalFunction::addRedPoitMark(widget, {-1, -1});
    if (!dot) return nullptr;
    dot->setAnchor(anchor);
    dot->setScale(scale);
    return dot;
}
