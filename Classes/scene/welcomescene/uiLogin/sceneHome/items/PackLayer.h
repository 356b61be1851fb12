#pragma once

#include "base/News.h"
#include "engine/ui/Scroll.h"
#include "uiCommon/control/TabSwitch.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// The bag: props, fragments and materials, a tab for each. It fills once it has popped in, and anew on
/// `news::kPropsChanged`, whose text it shows.
class PackLayer : public UIModelLayer, public TabSwitch {
public:
    static engine::Ref<PackLayer> create(engine::Size = {}) { return built(&PackLayer::init); }

private:
    bool init();
    void onExit() override;
    void addUIData();
    void initControl();
    void switchBotton(engine::Widget* tab);
    void refreshPropInfo(const engine::Payload& message);
    void addLayerWithType(const std::string& type);

    engine::Found<engine::LayerSwitcher> switcher_;  // null until it is filled
    int tab_ = 0;
};
