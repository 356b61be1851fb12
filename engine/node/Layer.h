#pragma once

#include "engine/node/Node.h"

namespace engine {

/// A node as large as the window whose position is its lower left corner; the anchor is only the pivot of scale and
/// rotation. Windows, scenes and bars derive from it.
class Layer : public Node {
public:
    static Ref<Layer> create();
    Layer();

    /// Switches the layer's own touch handling on; unless overridden it declines every touch.
    void setTouchEnabled(bool enabled);

protected:
    virtual bool onTouchBegan(const Touch&) { return false; }
    virtual void onTouchMoved(const Touch&) {}
    virtual void onTouchEnded(const Touch&) {}
    virtual void onTouchCancelled(const Touch&) {}

private:
    Ref<TouchListener> touch_;
};

/// A layer filled with one colour.
class ColorLayer : public Layer {
public:
    static Ref<ColorLayer> create(Color color);
    static Ref<ColorLayer> create(Color color, Size size);

protected:
    void draw(Renderer& renderer, const Affine& world, Color color) override;
};

/// What the director shows; one at a time. Scenes are told apart by their tag.
class Scene : public Layer {
public:
    static Ref<Scene> create();
};

}  // namespace engine
