/*
 * Gives the battle's sounds, pictures and bars their shared helpers. Sounds take their pace from
 * the same unit time as the animations, and percentOf turns 50 of 200 into 25.
 */
#include "scene/warscene/WarTools.h"

#include <algorithm>

#include "base/AudioService.h"
#include "base/GlobalFunction.h"

float unitTime() { return GlobalFunction::getCurFightingUnitTime(); }

void playWarSound(const std::string& file) {
    AudioService::sharePlayMusic()->playEffectBySpeed(file.c_str(), unitTime());
}

void addByCorner(engine::Node* parent, engine::Node* child, engine::Vec2 corner, int z) {
    child->setAnchor({});
    child->setPosition(corner);
    parent->addChild(child, z);
}

float percentOf(float value, float maximum) { return maximum > 0 ? std::min(value * 100 / maximum, 100.0f) : 0; }
