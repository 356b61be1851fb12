#pragma once

#include "engine/node/Layer.h"
#include "engine/ui/Widget.h"

/// A layer that takes single touches while it is on screen. Subclasses override the touch hooks of `engine::Layer`; the
/// ones here claim every touch and do nothing with it.
class LayerRegTouchEven : public engine::Layer {
public:
    /// Whether claimed touches are hidden from what lies below; such a layer also takes the fingers that are down when
    /// it enters the scene, which is when this is read.
    void setSwallTouch(bool swallow) { swallow_ = swallow; }
    bool swallowsTouches() const { return swallow_; }

protected:
    bool onTouchBegan(const engine::Touch&) override { return true; }
    void onEnter() override;
    /// Drops all listeners of the layer, those that a subclass added as well.
    void onExit() override;

private:
    bool swallow_ = false;
};

/// A layer that takes all fingers at once while it is on screen.
class LayerRegTouchesEven : public engine::Layer {
protected:
    virtual void onTouchesBegan(const engine::Touches&) {}
    virtual void onTouchesMoved(const engine::Touches&) {}
    virtual void onTouchesEnded(const engine::Touches&) {}
    virtual void onTouchesCancelled(const engine::Touches& touches) { onTouchesEnded(touches); }
    void onEnter() override;
    void onExit() override;
};

/// The same as `LayerRegTouchEven` for screens made on a panel. It never hides a touch from what lies below.
class LayoutRegTouchEven : public engine::Panel {
protected:
    bool onTouchBegan(const engine::Touch&) override { return true; }
    void onTouchMoved(const engine::Touch&) override {}
    void onTouchEnded(const engine::Touch&) override {}
    void onEnter() override;
    void onExit() override;
};
