#pragma once

#include <string>
#include <vector>

#include "base/News.h"
#include "engine/node/Layer.h"
#include "engine/ui/Widget.h"
#include "uiLogin/sceneHome/street/StreetListeners.h"

class MapLayer;

/// The die. It flies from its place on the tool bar over the street, and tells its listeners what it shows.
///
/// It is thrown by the player, or lands on the face that comes with `news::kFaceChosen`; the listeners can't refuse
/// that.
class DevilsBonesLayer : public engine::Layer {
public:
    /// `button` is the die at rest, which shows the last face.
    static engine::Ref<DevilsBonesLayer> create(engine::ImageView* button);
    /// "devilsbones4.png"
    static std::string faceOf(int value);
    /// Whether there is stamina for a turn; if not, the player is offered more.
    static bool checkMobility();

    /// That map takes no touches from a throw on.
    void setMapLayer(MapLayer* map);
    void addThrowListener(DevilsBonesListener* listener) { listeners_.push_back(listener); }
    void removeThrowListener(std::size_t index);
    void removeAllThrowListener() { listeners_.clear(); }

    void clickDevBone(engine::Widget* sender, engine::TouchCode code);
    void throwdice();
    bool isFinishThrow() const { return !flying_; }
    /// Plays a throw of that value.
    void handleRouteAction(int value);

private:
    bool init(engine::ImageView* button);
    void notifySeledDevil(const engine::Payload& face);
    void actionCallFunction(int value);

    engine::Found<engine::ImageView> button_;
    engine::WeakRef<engine::Node> flying_;
    engine::WeakRef<MapLayer> map_;
    std::vector<DevilsBonesListener*> listeners_;
    std::string face_;
    bool asking_ = false;  // the listeners, who may try to throw themselves
};
