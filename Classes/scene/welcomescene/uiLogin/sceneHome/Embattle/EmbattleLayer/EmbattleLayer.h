#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"
#include "uiLogin/sceneHome/SceneHome.h"

/// The formations. Stand-in: an empty window.
class EmbattleLayer : public UIModelLayer {
public:
    static engine::Ref<EmbattleLayer> create() { return built(&EmbattleLayer::init); }

protected:
    void onExit() override {
        if (auto* home = dynamic_cast<SceneHome*>(parent())) home->setButtonEnable(true);
        UIModelLayer::onExit();
    }

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
