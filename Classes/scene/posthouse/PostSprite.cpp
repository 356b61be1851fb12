/*
 * Makes sprites from a class name through a registry of create functions, and works out the
 * rectangles used for placing and colliding. A class has to be registered before createSprite can
 * find it. The collision rectangle is kept relative to the sprite and turned back into window
 * coordinates on request.
 */
#include "scene/posthouse/PostSprite.h"

#include <algorithm>
#include <map>

using engine::Rect;
using engine::Vec2;

namespace {
std::map<std::string, PostSprite::CreateFunc> createFuncs;
}

void PostSprite::insertCreateFunc(const std::string& className, CreateFunc create) {
    createFuncs.try_emplace(className, create);
}

engine::Ref<PostSprite> PostSprite::createSprite(const std::string& className, const std::string& image) {
    const CreateFunc* create = findKey(createFuncs, className);
    return create ? (*create)(image) : nullptr;
}

bool PostSprite::takeRow(const char* className) {
    const POST_CFG::ITEM* row = PostHouseCfgUtils::getInstance()->getItemWithClassName(className);
    if (row) row_ = *row;
    return row;
}

Vec2 PostSprite::convertToLeftBottom(const Node* node, bool world) {
    const Vec2 at = world ? node->worldPosition() : node->position();
    return at - Vec2{node->anchor().x * node->size().width, node->anchor().y * node->size().height};
}

Rect PostSprite::getRect(const Node* node, bool world) {
    const Vec2 corner = convertToLeftBottom(node, world);
    return {corner.x, corner.y, node->size().width, node->size().height};
}

// Rectangles that don't overlap give a negative size: spans 0 to 10 and 20 to 30 yield x 20 and
// width -10.
Rect PostSprite::insideRect(Rect a, Rect b) {
    const float x = std::max(a.x, b.x);
    const float y = std::max(a.y, b.y);
    return {x, y, std::min(a.maxX(), b.maxX()) - x, std::min(a.maxY(), b.maxY()) - y};
}

void PostSprite::setImpactRect(Rect world) {
    // Only the offset is kept: a rectangle at 110 on a sprite at 100 stores 10, and reads 70 once
    // the sprite stands at 60.
    const Vec2 offset = world.origin() - worldPosition();
    impact_ = {offset.x, offset.y, world.width, world.height};
}

Rect PostSprite::getImpactRect() const {
    const Vec2 origin = worldPosition() + impact_.origin();
    return {origin.x, origin.y, impact_.width, impact_.height};
}
