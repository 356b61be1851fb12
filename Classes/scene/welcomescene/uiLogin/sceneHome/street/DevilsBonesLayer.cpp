/*
 * Decides what the die shows, plays its flight and then reports the value. A throw by the player
 * first asks the listeners, while a chosen face goes straight to handleRouteAction; from there
 * both take the same path, which ends in actionCallFunction. The weak reference to the flying die
 * tells whether a throw is still under way.
 */
#include "uiLogin/sceneHome/street/DevilsBonesLayer.h"

#include <algorithm>

#include "base/AudioService.h"
#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "engine/action/Actions.h"
#include "engine/core/Director.h"
#include "game/Game.h"
#include "platform/PlatFormDataWatch.h"
#include "uiLogin/sceneHome/achievement/EventNofityInfo.h"
#include "uiLogin/sceneHome/items/CBuyMobiltLayer.h"
#include "uiLogin/sceneHome/street/MapLayer.h"
#include "uiLogin/sceneHome/street/StreetShared.h"

using engine::TouchCode;
namespace act = engine::act;

namespace {

constexpr int kFaces = 6;

void playVoiceEffect() { AudioService::sharePlayMusic()->playEffectByType("tou_zi_tou_zhi.mp3"); }

/// A jump to the middle of the window, a roll over it, and time to read the face.
engine::Ref<engine::Action> flightOf(float dieWidth) {
    const auto [width, height] = engine::winSize();
    // The steps last 0.5, 0.3 and 0.4 seconds, so listeners hear of the value about 1.2 seconds
    // after the start.
    return act::sequence({
        act::together({act::jumpTo(0.5f, {width / 2 - dieWidth, height / 4}, height / 2), act::rotateBy(0.5f, 360),
                       act::scaleTo(0.5f, 1), act::sequence({act::delay(0.1f), act::call(&playVoiceEffect)})}),
        act::together({act::moveTo(0.3f, {width / 2 + dieWidth, height / 4}), act::rotateBy(0.3f, 360)}),
        act::delay(0.4f),
    });
}

}  // namespace

engine::Ref<DevilsBonesLayer> DevilsBonesLayer::create(engine::ImageView* button) {
    return built(&DevilsBonesLayer::init, button);
}

bool DevilsBonesLayer::init(engine::ImageView* button) {
    button_ = button;
    engine::Notifications::instance().observe(this, &DevilsBonesLayer::notifySeledDevil, news::kFaceChosen);
    return true;
}

std::string DevilsBonesLayer::faceOf(int value) { return strFormat("devilsbones%d.png", value); }

bool DevilsBonesLayer::checkMobility() {
    if (role()->mobility >= 1) return true;
    // The answer is false even when a prop serves here, so the caller doesn't throw this time; it
    // merely spares the player the offer.
    if (usePropsByPriority({1005, 1006, 1007})) return false;
    if (const auto offer = CBuyMobiltLayer::create()) engine::Director::instance().scene()->addChild(offer);
    return false;
}

void DevilsBonesLayer::setMapLayer(MapLayer* map) { map_ = map; }

// The listeners behind it move down by one, so indexes kept from before no longer fit. An index
// past the end does nothing.
void DevilsBonesLayer::removeThrowListener(std::size_t index) {
    if (index < listeners_.size()) listeners_.erase(listeners_.begin() + static_cast<std::ptrdiff_t>(index));
}

void DevilsBonesLayer::clickDevBone(engine::Widget*, TouchCode code) {
    // Without this a finger that moves would shrink the button. A cancelled touch restores the
    // size and throws nothing.
    if (code == TouchCode::Moved) return;
    button_->setScale(code == TouchCode::Began ? 1.1f : 1);
    if (code == TouchCode::Ended) throwdice();
}

void DevilsBonesLayer::throwdice() {
    // A listener may call this while it is being asked; asking_ stops that from starting a second
    // round of questions.
    if (asking_ || !isFinishThrow()) return;
    const int value = GlobalFunction::randomNumber(1, kFaces + 1);
    asking_ = true;
    // The copy lets a listener add or remove entries meanwhile. The first refusal ends the asking,
    // so those after it aren't asked.
    const bool allowed = std::ranges::all_of(std::vector(listeners_), &DevilsBonesListener::onBeforeThrow);
    asking_ = false;
    if (!allowed) return;
    button_->setVisible(false);
    handleRouteAction(value);
    PlatFormDataWatch::onEvent("投掷骰子");
}

void DevilsBonesLayer::notifySeledDevil(const engine::Payload& face) {
    if (!face.empty()) handleRouteAction(face.number());
}

void DevilsBonesLayer::handleRouteAction(int value) {
    kDeedThrow.post();
    if (map_) map_->setWalking(true);
    // Any other value keeps the last picture, yet is still handed to the listeners.
    if (value >= 1 && value <= kFaces) face_ = faceOf(value);
    button_->setScale(1);
    // After throwdice the button is hidden, so the result doesn't show before the die has landed.
    button_->setPicture(face_);

    const auto die = engine::ImageView::create(face_);
    die->setScale(0.8f);
    die->setPosition(button_->position() + engine::Vec2{100, 100});
    addChild(die);
    die->run(
        act::sequence({flightOf(die->size().width), act::call({this, [this, value] { actionCallFunction(value); }})}));
    flying_ = die;
}

void DevilsBonesLayer::actionCallFunction(int value) {
    button_->setVisible(true);
    if (flying_) flying_->remove();
    // Cleared before the listeners are told, so that isFinishThrow is already true for one who
    // wants to throw again.
    flying_ = nullptr;
    for (DevilsBonesListener* listener : std::vector(listeners_)) listener->onAfterThrow(value);
}
