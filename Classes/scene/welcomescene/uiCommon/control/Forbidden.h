#pragma once

#include "engine/ui/Widget.h"

/// Puts the sign "禁" on a button, once however often it is called.
void markForbidden(engine::Widget* button);
/// A button that is only to be looked at is grey, with all that lies on it, and takes no touches.
void setUsable(engine::Widget* button, bool usable);
/// A forbidden button is dim, takes no touches and carries that sign.
void setForbidden(engine::Widget* button, bool forbidden = true);
