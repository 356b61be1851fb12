/*
 * Events of the hidden field set the editing state and a countdown, and each visit copies the
 * typed text across when the cursor changes.
 */
#include "uiCommon/control/CursorTextField.h"

namespace {
constexpr int kBlink = 40;  // frames
}

void CursorTextField::clickText(engine::TextField*, engine::FieldEvent event) {
    countdown_ = kBlink;
    switch (event) {
        case engine::FieldEvent::Attached:
            editing_ = true;
            break;
        case engine::FieldEvent::Inserted:
        case engine::FieldEvent::Deleted:
            // Zero makes the next visit redraw at once, so a typed letter doesn't wait out the
            // blink.
            countdown_ = 0;
            break;
        case engine::FieldEvent::KeyboardHidden:
            editing_ = false;
            if (hasCursor_) showCursor(false);
            break;
        default:
            break;
    }
}

void CursorTextField::visit() {
    // Either field may be unset or already gone.
    if (!shown_ || !typed_) return;
    if (countdown_ == 0 && editing_) {
        showCursor(!hasCursor_);
        countdown_ = kBlink;
    }
    if (!editing_ && hasCursor_) showCursor(false);
    if (countdown_ > 0) --countdown_;
}

void CursorTextField::showCursor(bool shown) {
    hasCursor_ = shown;
    if (shown_ && typed_) shown_->setText(typed_->text() + (shown ? "|" : ""));
}
