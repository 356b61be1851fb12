#pragma once

#include "engine/core/Director.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// The street, a board game. Stand-in: an empty window.
class MainScene : public UIModelLayer {
public:
    /// Shows itself.
    static void create() {
        const auto street = built(&MainScene::init);
        engine::Scene* scene = engine::Director::instance().scene();
        if (street && scene) scene->addChild(street, 93);
    }

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
