#pragma once

#include <utility>

#include "base/ZOrder.h"
#include "engine/node/Layer.h"
#include "engine/ui/Widget.h"

// Short forms that all screens share.

/// A new screen after its set-up, or null when that failed; for the static `create` of its class:
///     Ref<SettingLayer> SettingLayer::create() { return built(&SettingLayer::init); }
template <class T, class... Wanted, class... Given>
engine::Ref<T> built(bool (T::*init)(Wanted...), Given&&... given) {
    auto screen = engine::make<T>();
    return (screen.get()->*init)(std::forward<Given>(given)...) ? screen : nullptr;
}

/// Calls the handler when a finger is lifted on the widget. While pressed the widget
/// grows by `pressedScale`.
///     onReleased(find<Button>("create"), {this, &RoleSelectionLayer::clickCreateRole});
void onReleased(engine::Widget* widget, engine::Callback<engine::Widget*> handler, float pressedScale = 1);

/// An empty layer of that size in the middle of the window, on whole points.
engine::Ref<engine::Layer> centredLayer(engine::Size size);
