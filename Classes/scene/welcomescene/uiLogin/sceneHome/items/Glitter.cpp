#include "uiLogin/sceneHome/items/Glitter.h"

#include "base/GlobalFunction.h"
#include "engine/action/Actions.h"

engine::Sprite* addGlitter(engine::Node* parent, const char* frameFormat, float secondsPerFrame, engine::Vec2 position,
                           int z) {
    const auto frames = GlobalFunction::CreateIntervalActionByPlist(frameFormat, 1, secondsPerFrame);
    if (!frames) return nullptr;
    const auto sprite = engine::Sprite::create();
    sprite->setPosition(position);
    sprite->run(engine::act::forever(frames));
    parent->addChild(sprite, z);
    return sprite;
}
