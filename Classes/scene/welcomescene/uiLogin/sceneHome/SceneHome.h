#pragma once

#include "uiLogin/sceneHome/MainTopInfo.h"

/// The home screen: four buildings and a row of buttons open everything else. Stand-in: an empty scene.
class SceneHome : public MainTopInfo {
public:
    static engine::Ref<SceneHome> create() { return engine::make<SceneHome>(); }
    static engine::Ref<engine::Scene> scene() {
        auto scene = engine::Scene::create();
        scene->addChild(create());
        return scene;
    }
    /// Whether buildings and buttons take touches. The formation screen switches them on again when it leaves.
    void setButtonEnable(bool) { notBuilt("SceneHome::setButtonEnable"); }
};
