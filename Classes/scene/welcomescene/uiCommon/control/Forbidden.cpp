/*
 * Buttons are blocked in two ways, by greying the whole tree of nodes or by dimming the button and
 * adding a sign.
 */
#include "uiCommon/control/Forbidden.h"

namespace {

// The sign is found again by this tag, both to avoid a second one and to remove it.
constexpr int kSignTag = 99;

void setGray(engine::Node* node, bool gray) {
    node->setGray(gray);
    // Goes down through all levels, so that icons and labels turn grey too.
    for (const auto& child : node->children()) setGray(child, gray);
}

}  // namespace

void setUsable(engine::Widget* button, bool usable) {
    if (!button) return;
    button->setTouchEnabled(usable);
    setGray(button, !usable);
}

void markForbidden(engine::Widget* button) {
    if (!button || button->child(kSignTag)) return;
    const auto sign = engine::ImageView::create("v1_shijian_dajie_btn_jinzhi.png");
    sign->setPosition(button->size().width / 2, button->size().height / 2);
    button->addChild(sign, 0, kSignTag);
}

void setForbidden(engine::Widget* button, bool forbidden) {
    if (!button) return;
    button->setTouchEnabled(!forbidden);
    button->setBright(!forbidden);
    if (forbidden) {
        markForbidden(button);
    } else {
        button->removeChild(kSignTag);
    }
}
