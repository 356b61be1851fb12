#pragma once

#include <gtest/gtest.h>

#include "engine/core/Director.h"
#include "engine/ui/Text.h"
#include "support/Session.h"
#include "uiCommon/modelwindow/UIModelLayer.h"
#include "uiCommon/modelwindow/WaitingLayer.h"

/// Opens a window as the home screen does: over the running scene, with its pop-in.
template <class Window>
engine::Ref<Window> open(Stage& stage) {
    const auto window = Window::create();
    openOnScene(window, kWindowZ);
    stage.seconds(0.6);
    return window;
}

/// How many children of that class the running scene has.
template <class Layer>
int countOf() {
    int count = 0;
    for (const auto& child : engine::Director::instance().scene()->children()) {
        count += dynamic_cast<Layer*>(child.get()) != nullptr;
    }
    return count;
}

inline std::string textOf(const engine::Node* window, const std::string& name) {
    return window->find<engine::Text>(name)->text();
}

/// Whether this is on the screen before long; messages stay for half a second only.
inline bool reads(Stage& stage, const std::string& text) {
    return stage.waitUntil([&] { return stage.driver.find("\"" + text + "\"") != nullptr; });
}
