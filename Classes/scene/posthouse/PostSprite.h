#pragma once

#include <string>

#include "engine/node/Sprite.h"
#include "tool/PostHouseCfgUtils.h"

/// Whatever stands on the runner's course: the rider, and the items that the table names by their class.
class PostSprite : public engine::Sprite {
public:
    /// A cell of a screen's grid; -1 for none.
    struct MapIndex {
        int column = -1;
        int row = -1;
    };

    // --- Making one by the name of its class ---

    /// Takes the picture to show instead of the class's own, or an empty name.
    using CreateFunc = engine::Ref<PostSprite> (*)(const std::string& image);
    /// The first function of a name stays.
    static void insertCreateFunc(const std::string& className, CreateFunc create);
    /// Null for an unknown class and for a missing picture.
    static engine::Ref<PostSprite> createSprite(const std::string& className, const std::string& image = {});

    // --- Geometry ---

    /// The node's unscaled rectangle and its lower left corner, in the window or in its parent.
    static engine::Vec2 convertToLeftBottom(const engine::Node* node, bool world);
    static engine::Rect getRect(const engine::Node* node, bool world);
    static void setPositionOffset(engine::Node* node, float dx, float dy) {
        node->setPosition(node->position() + engine::Vec2{dx, dy});
    }
    /// What two overlapping rectangles share.
    static engine::Rect insideRect(engine::Rect a, engine::Rect b);
    /// The part that collides, in the window. It moves with the sprite.
    void setImpactRect(engine::Rect world);
    engine::Rect getImpactRect() const;
    /// Lifts an item by what its row of the table says.
    void fixPositionByOffset() { setPositionOffset(this, 0, row_.yoffset); }

    void setMapIndex(MapIndex index) { mapIndex_ = index; }
    MapIndex getMapIndex() const { return mapIndex_; }
    /// Where collected things fly to.
    void setUserNode(engine::Node* node) { userNode_ = node; }
    engine::Node* getUserNode() const { return userNode_.get(); }

    /// What a touch by the rider does. True when the item is used up.
    virtual bool effect() { return true; }

protected:
    /// The create function of a class.
    template <class T>
    static engine::Ref<PostSprite> createAs(const std::string& image) {
        const engine::Ref<PostSprite> sprite = engine::make<T>();
        return sprite->init() && (image.empty() || sprite->setPicture(image)) ? sprite : nullptr;
    }
    virtual bool init() { return true; }
    /// False when the table has no row of that class.
    bool takeRow(const char* className);
    const POST_CFG::ITEM& row() const { return row_; }

private:
    POST_CFG::ITEM row_;  // a copy: the table is read anew at the end of a run, while coins may still fly
    engine::WeakRef<engine::Node> userNode_;
    engine::Rect impact_;  // from the sprite's place in the window
    MapIndex mapIndex_;
};
