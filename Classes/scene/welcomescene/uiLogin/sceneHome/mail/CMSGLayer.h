#pragma once

#include "uiCommon/control/PagedLayerSwitcher.h"
#include "uiCommon/control/TabSwitch.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// The mail window: letters, battle reports and system mail, a tab each. There is one until log-out.
class CMSGLayer : public UIModelLayer, public TabSwitch {
public:
    static engine::Ref<CMSGLayer> create() { return cached("CMSGLayer", &CMSGLayer::init); }
    /// Null before it is built.
    static CMSGLayer* getThis() { return static_cast<CMSGLayer*>(markAsPrestrainLayer("CMSGLayer")); }
    /// Whether any tab wants attention; needs no window.
    static bool UnreadTesting();

    /// Goes back to the first tab, and has it filled anew.
    void updateData() override;

protected:
    void beforeDraw() override;

private:
    bool init();
    void initTableSwitch();
    void showTab(int index);
    void switchBotton(engine::Widget* button) { showTab(button->tag()); }
    void clickClearMail();

    engine::Ref<PagedLayerSwitcher> pages_;
};
