/*
 * Builds window-sized nodes that can take touches or fill themselves with a colour. The touch
 * listener exists only while touch handling is on, and it forwards to virtual methods, so derived
 * classes override those instead of registering their own.
 */
#include "engine/node/Layer.h"

#include "engine/core/Director.h"
#include "engine/render/Renderer.h"

namespace engine {

Ref<Layer> Layer::create() { return make<Layer>(); }

Layer::Layer() {
    setIgnoresAnchor(true);
    setAnchor({0.5f, 0.5f});
    setSize(winSize());
}

void Layer::setTouchEnabled(bool enabled) {
    // The pointer doubles as the on/off state, so switching on twice doesn't register a second
    // listener.
    if (enabled == (touch_ != nullptr)) return;
    if (!enabled) {
        drop(touch_);
        touch_ = nullptr;
        return;
    }
    touch_ = make<TouchListener>();
    touch_->began = [this](const Touch& touch) { return onTouchBegan(touch); };
    touch_->moved = [this](const Touch& touch) { onTouchMoved(touch); };
    touch_->ended = [this](const Touch& touch) { onTouchEnded(touch); };
    touch_->cancelled = [this](const Touch& touch) { onTouchCancelled(touch); };
    touch_->swallow = true;
    listen(touch_);
}

Ref<ColorLayer> ColorLayer::create(Color color) { return create(color, winSize()); }

Ref<ColorLayer> ColorLayer::create(Color color, Size size) {
    auto layer = make<ColorLayer>();
    layer->setColor(color);
    // The alpha is also handed over as the node's opacity.
    layer->setOpacity(color.a);
    layer->setSize(size);
    return layer;
}

void ColorLayer::draw(Renderer& renderer, const Affine& world, Color color) {
    renderer.fill({0, 0, size().width, size().height}, world, color);
}

Ref<Scene> Scene::create() { return make<Scene>(); }

}  // namespace engine
