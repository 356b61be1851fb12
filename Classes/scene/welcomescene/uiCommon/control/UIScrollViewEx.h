#pragma once

#include "engine/ui/Scroll.h"

/// Moves the content of any scroll view from outside.
struct UIScrollViewEx {
    static void moveChildren(engine::ScrollView* view, float dx, float dy) {
        if (view) view->setInnerPosition(view->innerPosition() + engine::Vec2{dx, dy});
    }
};
