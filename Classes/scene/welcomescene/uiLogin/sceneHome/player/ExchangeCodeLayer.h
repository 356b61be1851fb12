#pragma once

#include <string>

#include "engine/ui/Text.h"
#include "net/Message.h"
#include "uiCommon/control/EditBoxCreate.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// Takes a gift code. The gift itself comes by mail.
class ExchangeCodeLayer : public UIModelLayer, public EditBoxCreate {
public:
    static engine::Ref<ExchangeCodeLayer> create() { return built(&ExchangeCodeLayer::init); }

private:
    bool init();
    void touchDownAction();
    void result(engine::Node*, const FullMessage& reply);

    engine::Found<engine::TextField> input_;
    // What the server said last. The same code isn't sent twice.
    std::string lastCode_;
    int lastStatus_ = 0;
};
