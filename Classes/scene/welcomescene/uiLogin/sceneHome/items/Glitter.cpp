/*
 * Runs at most one endless animation per parent. The sprite carries a fixed name, by which
 * `removeGlitter` finds it again, so no caller has to keep a pointer.
 */
#include "uiLogin/sceneHome/items/Glitter.h"

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/NumberedFiles.h"
#include "engine/action/Actions.h"
#include "engine/node/Sprite.h"

namespace {

constexpr const char* kName = "glitter";

}  // namespace

void createLayerAction(engine::Node* parent, const char* frameFormat, float secondsPerFrame, engine::Vec2 offset,
                       int z) {
    // Comes before the check of the frames: if they are missing, the old animation is gone all the
    // same. A null parent is tolerated here and caught below.
    removeGlitter(parent);
    const auto frames = GlobalFunction::CreateIntervalActionByPlist(frameFormat, 1, secondsPerFrame);
    if (!parent || !frames) return;
    const auto sprite = engine::Sprite::create();
    sprite->setName(kName);
    // In a parent of 200 by 100, an offset of {0, 10} gives {100, 60}.
    sprite->setPosition(engine::Vec2{parent->size().width / 2, parent->size().height / 2} + offset);
    sprite->run(engine::act::forever(frames));
    parent->addChild(sprite, z);
}

void removeGlitter(engine::Node* parent) {
    if (parent) parent->removeChild(kName);
}

void loadActionImg() {
    for (const std::string& sheet : numberedFiles("jiang_li_da_ting_%d.plist")) {
        engine::FrameCache::instance().addSheet(sheet);
    }
}
