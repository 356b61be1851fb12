/*
 * Builds a purchase question from a layout inside a centred area over a dark sheet. `init` also
 * adds the box to the running scene, still hidden, so the caller only has to fill in the confirm
 * text and show it. A touch outside the area goes through `closeModel`, while the click handlers
 * remove the box directly and leave the texture cache alone.
 */
#include "uiCommon/modelwindow/MessageBoxEx.h"

#include "engine/core/Director.h"
#include "engine/render/Texture.h"
#include "engine/ui/Layout.h"
#include "uiCommon/modelwindow/Screen.h"

using engine::Widget;

engine::Ref<MessageBoxEx> MessageBoxEx::create(const std::string& first, const std::string& message,
                                               engine::Size size) {
    return built(&MessageBoxEx::init, first, message, size);
}

bool MessageBoxEx::init(const std::string&, const std::string& message, engine::Size size) {
    const auto dim = engine::ColorLayer::create({0, 0, 0, 170});
    addChild(dim);
    limit_ = centredLayer(size);
    dim->addChild(limit_);

    const auto panel = Widget::create();
    panel->setAnchor({0, 0});
    if (const auto layout = engine::loadLayout("ShopBuyConfirm.csb")) panel->addChild(layout);
    limit_->addChild(panel);
    // The layout's own buttons are hidden and disabled here.
    for (const char* name : {"TextButton_Confirm", "Button_PopoutClose"}) {
        const auto button = panel->find<Widget>(name);
        button->setEnabled(false);
        button->setVisible(false);
    }
    confirmLabel_ = panel->find<engine::Text>("Label_Confirm");
    panel->find<engine::Text>("Label_Confirm_0")->setText(message);

    setVisible(false);
    // The scene now holds the box. With no running scene, only the returned reference does.
    if (engine::Scene* scene = engine::Director::instance().scene()) scene->addChild(this);
    return true;
}

void MessageBoxEx::closeModel() {
    if (!isVisible()) return;
    remove();
    engine::TextureCache::instance().removeAll();
}

bool MessageBoxEx::onTouchBegan(const engine::Touch& touch) {
    // A touch inside the area is not claimed, so it stays free for other listeners; one outside
    // closes the box and is claimed.
    if (limit_->boundingBox().contains(toLocal(touch.location))) return false;
    closeModel();
    return true;
}
