#pragma once

#include <string>

#include "engine/node/Sprite.h"
#include "engine/ui/Text.h"
#include "uiCommon/modelwindow/LayerRegTouchEven.h"

/// A window whose frame, title and text are made by code instead of a layout. Each new one joins the running scene
/// hidden; `setVisible` shows it. A touch beside its content closes it.
class ModelLayer : public LayerRegTouchEven {
public:
    /// The text is unused; see `setString`.
    static engine::Ref<ModelLayer> create(engine::Size size, const std::string& text);

    virtual engine::ColorLayer* getMainLayer() const { return main_; }
    /// The area in the middle that holds the content.
    virtual engine::Layer* getLimitLayer() const { return limit_; }
    /// Darkens what lies behind.
    void showMengLayer(bool shown);
    /// A frame around the content; empty: the usual one.
    virtual void setLimitLayerFrameBoder(const std::string& file);
    /// The picture "title_NAME.png", to the left with a mode other than 0, or the name itself when there is none.
    virtual void setTitle(const std::string& name, int mode);
    virtual void setString(const std::string& text);

    /// Closes the window and tells its tag in `news::kModelClosed`.
    void _clickCloseButton();
    void _clickCloseTarget(engine::Widget*, engine::TouchCode) { _clickCloseButton(); }
    /// The same unless it is hidden.
    void _clickComfirmButton();

protected:
    virtual bool init(engine::Size size, const std::string& text);
    bool onTouchBegan(const engine::Touch& touch) override;

private:
    engine::Ref<engine::ColorLayer> main_;
    engine::Ref<engine::ColorLayer> meng_;
    engine::Ref<engine::Layer> limit_;
    engine::Ref<engine::Text> title_;
    engine::Ref<engine::Text> text_;
};
