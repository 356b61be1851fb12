#pragma once

#include <optional>

#include "engine/node/Layer.h"
#include "engine/node/TileMap.h"
#include "tool/RoadUtils.h"
#include "uiCommon/modelwindow/UIModelLayer.h"
#include "uiLogin/sceneHome/street/StreetListeners.h"

class EventTopLayer;

// What the street's scene, its map and the lord's piece agree on.

// --- Tags ---

/// On the running scene: a window is open, and the board rests.
constexpr int kStreetWindowTag = 101;
/// On the map: something covers it, and no touch begins.
constexpr int kMapCoverTag = 100;
/// On the street: a pop-up that every tap on the map closes.
constexpr int kStreetPopUpTag = 99;

// --- Codes ---

enum PublicBuilding : int { kTavern = 1101, kTrainGround = 1102, kPostHouse = 1104, kBlackMarket = 1302 };
constexpr bool isPublicBuilding(int code) { return code >= 1001 && code <= 8999; }

constexpr int kRemoteDiceProp = 1001;
constexpr int kStayProp = 1002;

// --- Tiles ---

/// The lord takes this long for a tile, and the camera with him.
constexpr float kSecondsPerTile = 0.4f;

inline engine::Vec2 tileAt(int x, int y) { return {static_cast<float>(x), static_cast<float>(y)}; }
/// The next tile that way, if a road goes there.
std::optional<engine::Vec2> linkOf(const RoadInfo& tile, int heading);
int oppositeOf(int heading);
/// The middle of a tile, on the map at that scale.
engine::Vec2 centreOf(const engine::TileMap& map, engine::Vec2 tile, float scale = 1);
/// Where a figure is placed that stands on the tile.
engine::Vec2 footOf(const engine::TileMap& map, engine::Vec2 tile);
/// The z of a house or a figure on that tile: the nearer the viewer, the higher, and all above the ground.
constexpr int getBuildingZorder(int x, int y) { return 100 * x + y + 2; }

// --- Pieces ---

/// Hides an estate's panel and hangs the owner's bar on it, whose `initMateInfo` lets the panel drop in.
EventTopLayer* addOwnerBar(UIModelLayer* panel);
/// The action and its reverse, for ever.
engine::Ref<engine::Action> toAndFro(const engine::Ref<engine::Action>& away);
/// The lord says one of two things, by his sex.
void playLordVoice(const char* man, const char* woman);

enum NUMTYPE { kSilverGain = 1, kGoldGain = 2 };
/// A layer of that size with the number, and its coin before it, in the upper middle.
engine::Ref<engine::Layer> createGain(engine::Node* number, NUMTYPE coin, engine::Size size);
