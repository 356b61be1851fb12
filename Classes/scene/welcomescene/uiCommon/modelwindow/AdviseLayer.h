#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// The window of the letter form.
class AdviseLayer : public UIModelLayer {
public:
    static engine::Ref<AdviseLayer> create() { return built(&AdviseLayer::init); }

private:
    bool init() {
        initJson("msg_send.csb");
        return true;
    }
};
