#pragma once

#include <string>

#include "engine/node/Layer.h"
#include "engine/ui/Text.h"

/// Asks whether to buy something. Each new one joins the running scene hidden; `setVisible` shows it, and
/// `setTouchEnabled` lets a tap beside it close it.
class MessageBoxEx : public engine::Layer {
public:
    /// The first text is unused.
    static engine::Ref<MessageBoxEx> create(const std::string& first, const std::string& message, engine::Size size);

    void setConfirmText(const std::string& text) { confirmLabel_->setText(text); }
    /// Also drops every picture kept in memory. Does nothing while the box is hidden.
    virtual void closeModel();
    /// The area in the middle that holds the content.
    virtual engine::Layer* getLimitLayer() const { return limit_; }

    // Touch handlers; each closes the box at any touch event.
    void _clickCloseButton(engine::Widget*, engine::TouchCode) { remove(); }
    void _clickCloseTarget(engine::Widget*, engine::TouchCode) { remove(); }
    void _clickComfirmButton(engine::Widget*, engine::TouchCode) { remove(); }

protected:
    virtual bool init(const std::string& first, const std::string& message, engine::Size size);
    bool onTouchBegan(const engine::Touch& touch) override;

private:
    engine::Ref<engine::Layer> limit_;
    engine::Found<engine::Text> confirmLabel_;
};
