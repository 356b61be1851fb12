#pragma once

#include "engine/ui/Text.h"

/// Shows what is typed into a hidden field, with a blinking cursor. A window derives from it.
class CursorTextField {
public:
    virtual ~CursorTextField() = default;
    /// The field that the player sees.
    void setTextField(engine::TextField* field) { shown_ = field; }
    /// The hidden one that takes the keyboard.
    void setTextFieldBack(engine::TextField* field) { typed_ = field; }
    /// The window passes every event of the hidden field on.
    void clickText(engine::TextField* sender, engine::FieldEvent event);
    /// The window calls it before each drawing.
    virtual void visit();

private:
    void showCursor(bool shown);

    engine::WeakRef<engine::TextField> shown_;
    engine::WeakRef<engine::TextField> typed_;
    int countdown_ = 0;  // frames until the cursor changes
    bool hasCursor_ = false;
    bool editing_ = false;
};
