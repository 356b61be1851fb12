#pragma once

#include <string>

#include "scene/welcomescene/uiCommon/modelwindow/UIModelLayer.h"

/// The message box. Stand-in: only logs its text.
class UIMessgaeLayer : public UIModelLayer {
public:
    static engine::Ref<UIMessgaeLayer> create() { return engine::make<UIMessgaeLayer>(); }
    void setDetail(const std::string& text) { engine::log("UIMessgaeLayer: %s", text.c_str()); }
    void setQuerenText(const std::string&) {}
    void setNeedEndGame(bool) {}
};
