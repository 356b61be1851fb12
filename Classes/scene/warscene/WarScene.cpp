#include "scene/warscene/WarScene.h"

#include "uiLogin/sceneHome/SceneHome.h"

engine::Ref<engine::Scene> WarScene::scene(WAR_TYPE, std::int64_t id, int, int, std::uint64_t) {
    return id == kTutorialId ? SceneHome::scene() : nullptr;
}

void WarScene::notifyWarShaky(engine::Node*, const engine::Ref<engine::Action>&) {}
