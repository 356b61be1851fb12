#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// Tells what happened on an event tile. The street has applied it already.
class PromptMsgBox : public UIModelLayer {
public:
    static engine::Ref<PromptMsgBox> create() { return built(&PromptMsgBox::init); }

    /// The role's first event is explained.
    void checkNewGuide();
    /// Kinds 1 (money) and 2 (the prop `itemCode`) show icon, detail and amount, the others the detail alone; 3 and 4
    /// are good news, 5 and 6 bad. Without a picture the icon stays as it is, too. After a `buffEvent` a tap beside the
    /// box posts `news::kBuffEventClosed`.
    void showEvent(int itemCode, int kind, const std::string& icon, const std::string& amount,
                   const std::string& detail, const std::string& name, const std::string& picture, bool buffEvent);

private:
    bool init();
    void showNewGuide();
    void onTouchEnded(const engine::Touch& touch) override;

    bool buffEvent_ = false;
};
