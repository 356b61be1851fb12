#pragma once

#include <vector>

#include "data/StreetModules.h"
#include "engine/node/PanZoom.h"
#include "engine/node/TileMap.h"
#include "game/GameService.h"
#include "uiCommon/modelwindow/LayerRegTouchEven.h"
#include "uiLogin/sceneHome/street/CNPSprites.h"
#include "uiLogin/sceneHome/street/UserRoleSprite.h"

/// The board: one street with its houses, the flags of the player's estates, the event signs and the lord's piece.
///
/// The player drags and zooms it, and taps a house to look at it; while the piece walks it takes no touches and follows
/// him. The street comes from "map%d.json", in which each house is a sprite tagged with its code, an estate's flag
/// stands on the node tagged code + 1, and the tile map lies in the node tagged 9<street>10.
///
/// MapLayer.cpp has the street and the piece, MapLayerTouch.cpp the fingers and the camera.
class MapLayer : public LayerRegTouchesEven, public UserRoleListener {
public:
    /// Null for a street without roads or scene. A start that is off the road, or a heading across it, is put right, in
    /// the role as well.
    static engine::Ref<MapLayer> create(int street, int kind, int heading, int x, int y);
    /// The sheets that a street has, of four at most.
    static std::vector<std::string> sheetsOf(int street);

    // --- The piece ---

    UserRoleSprite* getUserRoleSprite() const { return piece_; }
    void addUserRoleListener(UserRoleListener* listener) { piece_->addUserRoleListener(listener); }
    /// See `UserRoleSprite::walk`.
    void walk(int steps, int heading, bool chosen);
    /// No touches until the next walk has ended.
    void setWalking(bool walking) { walking_ = walking; }
    /// The tile on which the last walk ended.
    engine::Vec2 getCurPos() const { return tile_; }
    /// Lets a window grow out of that tile, in 0.3 s; `done` comes that long after it began.
    void runEventAction(engine::Node* window, const engine::Callback<>& done, float doneAfter = 0.3f);

    // --- Houses ---

    /// The code when that estate is the player's, else -1.
    static int getOwnerBuildID(int code) { return isClickSelfBuild(code) ? code : -1; }
    static bool isClickSelfBuild(int code);
    /// The player's first estate, or 0.
    static int getFirstBuildID();
    /// Whether the lord stands before that house.
    bool isClickLocalBuild(int code) const;
    /// Raises or strikes the player's flag; `news::kEstateFlag` does so as well.
    void setBuildFlagNotification(int code, bool occupied);
    /// Asks who owns the estate before which the lord stands or will stand, and forgets the last answer.
    void searchEstate(int code, const ReplyCallback& done);
    /// The owner that tapped estates show; a copy is kept. Null: nobody.
    void setSearchResultModule(const OtherPlayerWithDiceModule* owner);
    /// The house whose picture is opaque at that point of the scene's root, or null. Its tag is its code.
    engine::Sprite* getClickBuild(engine::Vec2 point) const;
    /// `point` counts from the picture's lower left corner.
    static bool isClickTheRealSprite(const std::string& picture, engine::Vec2 point);
    /// Closes the street's pop-up.
    void hiddenNotification();

    // --- The view ---

    engine::TileMap* getTiledMap() const { return map_; }
    /// The middle of a tile in this layer.
    engine::Vec2 placeOf(engine::Vec2 tile) const;
    /// The tile under a point of the scaled map, or (-1, -1).
    engine::Vec2 getClickIndex(engine::Vec2 point) const;
    void repositionCenter(int x, int y);
    void repositionCenter(engine::Vec2 pointOfScaledMap);

    // --- What a street can be given ---

    void setWalkers(CNPSprites* walkers) { walkers_ = walkers; }
    /// An arrow on each road tile.
    void initArrow();
    /// Lights the road before the house tapped last, and puts it out.
    void roadTintTo();
    void roadTintBack();

private:
    bool init(int street, int kind, int heading, engine::Vec2 tile);
    bool addMapWithJsonFile();
    void setSpriteZorder();
    /// Raises the flags of all his estates.
    void initBuildSta();
    void initEvenIcon();
    bool initUserRole(int kind, int heading);
    /// A picture on the ground of a tile.
    engine::Node* addSign(const std::string& picture, engine::Vec2 tile);
    void raiseFlag(engine::Node* holder, int code);

    void onEnter() override;
    void onExit() override;
    void willThrowPos(const std::vector<engine::Vec2>& route) override;
    void leaveTiled(engine::Vec2 point) override { repositionCenter(point); }
    void endWalk(int x, int y, int heading) override;

    /// How far scaling about its middle has moved the layer's corner.
    engine::Vec2 getScaleZeroPos() const;
    /// Where the layer must lie to have that point of the scaled map in the middle of the window.
    engine::Vec2 centringOn(engine::Vec2 point) const;
    bool isResting() const;
    void onTouchesBegan(const engine::Touches& touches) override;
    void onTouchesMoved(const engine::Touches& touches) override;
    void onTouchesEnded(const engine::Touches& touches) override;
    void onTouchesCancelled(const engine::Touches& touches) override;
    void tap(engine::Vec2 location);
    void showPublicBuild(int code);
    void showEstate(int code);
    void callBackBuildSearch(int code, const FullMessage& reply);
    static void spriteTintTo(engine::Node* house);
    static void spriteTintBack(engine::Node* house);

    engine::Node* root_ = nullptr;  // of the scene file
    engine::TileMap* map_ = nullptr;
    UserRoleSprite* piece_ = nullptr;
    engine::Node* selected_ = nullptr;  // the house tapped last
    std::vector<engine::Node*> roadLights_;
    engine::Ref<engine::PanZoom> panZoom_;
    engine::Ref<CNPSprites> walkers_;
    OtherPlayerWithDiceModule owner_;
    engine::Vec2 tile_;
    int street_ = 0;
    int firstFinger_ = -1;
    bool mayBeTap_ = false;  // the touch under way began on the map, and is the only one
    bool walking_ = false;
};
