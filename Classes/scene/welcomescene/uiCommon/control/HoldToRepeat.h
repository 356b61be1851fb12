#pragma once

#include "engine/ui/Widget.h"

// One step at once and one every tenth of a second. A repeat belongs to its widget: it ends when that leaves the
// screen.

/// Makes the widget step for as long as a finger holds it.
///     repeatWhileHeld(find<Widget>("jia"), {this, [this] { updateNumTxt(true); }});
void repeatWhileHeld(engine::Widget* widget, engine::Callback<> step);

/// For touch handlers that do more than stepping. A new repeat replaces the widget's last one; a step may stop it.
void startRepeat(engine::Widget* widget, engine::Callback<> step);
void stopRepeat(engine::Widget* widget);
