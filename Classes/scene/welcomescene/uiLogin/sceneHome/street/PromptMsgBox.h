#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// Tells what happened on an event tile.
class PromptMsgBox : public UIModelLayer {
public:
    static engine::Ref<PromptMsgBox> create() { return built(&PromptMsgBox::init); }
    void checkNewGuide() {}
    void showEvent(int /*itemCode*/, int /*kind*/, const std::string& /*icon*/, const std::string& /*amount*/,
                   const std::string& /*detail*/, const std::string& /*name*/, const std::string& /*picture*/,
                   bool /*buffEvent*/) {}

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
