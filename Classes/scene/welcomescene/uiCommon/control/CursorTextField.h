#pragma once

#include "engine/ui/Text.h"
#include "game/NotBuilt.h"

/// Shows what is typed into a hidden field, with a blinking cursor. Stand-in: only logs.
class CursorTextField {
public:
    virtual ~CursorTextField() = default;
    /// The field that the player sees.
    void setTextField(engine::TextField*) { notBuilt("CursorTextField::setTextField"); }
    /// The hidden one that takes the keyboard.
    void setTextFieldBack(engine::TextField*) { notBuilt("CursorTextField::setTextFieldBack"); }
    /// The window passes every event of the hidden field on.
    void clickText(engine::TextField*, engine::FieldEvent) { notBuilt("CursorTextField::clickText"); }
    /// The window calls it before each drawing.
    virtual void visit() {}
};
