/*
 * Builds pop-up windows from layout files, plays their opening bounce and closes them by button or
 * by a tap beside the panel. initJson fills the weak members and the touch rectangle that
 * openModelLayer and onTouchEnded use later, so it has to run first. An open window hangs in its
 * parent, while windows cached by class name are also held by the map in this file and so outlive
 * remove(). clearPrestrainLayer empties that map, and a hook set with the first cached window
 * calls it when the engine shuts down.
 */
#include "uiCommon/modelwindow/UIModelLayer.h"

#include <cassert>
#include <map>

#include "engine/action/Actions.h"
#include "engine/core/Director.h"
#include "engine/core/Notifications.h"
#include "engine/input/Input.h"
#include "engine/ui/Layout.h"
#include "scene/NewbieGuide/NewGuideLayer.h"

using engine::Found;
using engine::Ref;
using engine::Touch;
using engine::Widget;

namespace {

std::map<std::string, Ref<UIModelLayer>> mapPrestainLayer_;

// Takes the position as the rectangle's corner, in the coordinates of the panel's parent.
// isTouchInLayerInside compares it with points local to the layer, so both have to share an
// origin.
engine::Rect rectOf(const Widget& panel) {
    return {panel.position().x, panel.position().y, panel.size().width, panel.size().height};
}

}  // namespace

bool UIModelLayer::init(engine::Color backdrop) {
    auto veil = engine::ColorLayer::create(backdrop);
    backdrop_ = veil;
    setAnchor({0.5f, 0.5f});
    setSwallTouch(true);
    addChild(veil, 0);
    return true;
}

void UIModelLayer::initJson(std::string_view layout, engine::Color backdrop, bool json) {
    // The qualified name bypasses virtual dispatch: an override of init(Color) in a subclass
    // doesn't run from here.
    UIModelLayer::init(backdrop);
    const Ref<engine::Node> tree = json ? engine::loadScene(layout) : Ref<engine::Node>(engine::loadLayout(layout));
    Ref<Widget> root = dynamic_cast<Widget*>(tree.get());
    // Covers a tree that failed to load as well as one whose top node is no widget. layout_ then
    // stays null, which is how loadLayout knows.
    if (!root) return;
    layout_ = root;

    auto panel = root->findFrom<Widget>("main");
    if (!panel) panel = root->findFrom<Widget>("Panel_Main");
    if (panel) touchRect_ = rectOf(*panel);

    auto close = root->findFrom<Widget>("close");
    if (!close) close = root->findFrom<Widget>("Button_Close");
    close_ = close.get();
    if (close) close->onTouch(this, &UIModelLayer::onClickClose);

    addChild(root, 1);
}

Ref<UIModelLayer> UIModelLayer::createDefault(std::string_view layout, std::string_view panel) {
    auto window = engine::make<UIModelLayer>();
    window->initJson(layout);
    if (Widget* root = window->layoutRoot()) {
        root->setTouchEnabled(false);
        // Replaces the rectangle initJson took from the layout; if the named panel isn't found,
        // that earlier one stays.
        if (const auto found = root->findFrom<Widget>(panel)) window->touchRect_ = rectOf(*found);
    }
    return window;
}

void UIModelLayer::openModelLayer() {
    if (swallowsTouches()) engine::Input::instance().cancelTouches();  // also for those without a listener of their own
    const Found<Widget> root = layout_ ? layout_->findFrom<Widget>("root") : nullptr;
    // Without a "root" widget nothing bounces and endOpenAction isn't called either.
    if (!root) return;
    namespace act = engine::act;
    root->setAnchor({0.5f, 0.5f});
    root->setPosition(engine::winSize().width / 2, engine::winSize().height / 2);
    root->setScale(root->scaleX(), 0.5f);
    // The height goes from 0.5 past full size to 1.1, back to 0.9 and settles at 1. The times add
    // up to 0.15 + 0.05 + 0.05 = 0.25 seconds, the value getShowTime returns, so change both
    // together.
    root->run(act::sequence({act::scaleTo(0.15f, 1, 1.1f), act::scaleTo(0.05f, 1, 0.9f), act::scaleTo(0.05f, 1, 1),
                             act::call({this, &UIModelLayer::endOpenAction})}));
}

void UIModelLayer::showMengLayer(bool shown) {
    if (backdrop_) backdrop_->setVisible(shown);
}

void UIModelLayer::floatOnly() {
    showMengLayer(false);
    setSwallTouch(false);
}

bool UIModelLayer::isTouchInLayerInside(const Touch& touch) const {
    return touchRect_.contains(toLocal(touch.location));
}

bool UIModelLayer::isTouchInVisible(const Touch& touch) const {
    return engine::Rect{0, 0, engine::winSize().width, engine::winSize().height}.contains(toLocal(touch.location));
}

bool UIModelLayer::checkContain(engine::Vec2 point, const engine::Node* node) const {
    return node && !node->children().empty() && touchRect_.contains(point);
}

bool UIModelLayer::onTouchBegan(const Touch&) { return isVisible() && scaleX() == 1 && scaleY() == 1; }

void UIModelLayer::onTouchEnded(const Touch& touch) {
    if (!isTouchInLayerInside(touch) && isTouchInVisible(touch)) remove();
}

void UIModelLayer::onClickClose(Widget*, engine::TouchCode code) {
    if (code == engine::TouchCode::Ended) remove();
}

void UIModelLayer::endIntervalAction() {
    if (layout_) layout_->findFrom<Widget>("root")->setScale(1);
    remove();
}

void UIModelLayer::giveWayTo(engine::Scene* scene) {
    engine::Input::instance().cancelTouches();  // another finger may be on a button of this one
    engine::Director::instance().push(scene);
    // The captured Ref keeps the window alive until the main loop gets to this call, even if its
    // parent lets go of it earlier.
    engine::Director::instance().runOnMain([self = Ref<UIModelLayer>(this)] { self->remove(); });
}

UIModelLayer* UIModelLayer::markAsPrestrainLayer(const std::string& className) {
    if (className.empty()) {
        assert(!"class name is nil!");
        return nullptr;
    }
    // Only looks up and marks nothing. The map keeps ownership, so a caller that needs the window
    // past a clearPrestrainLayer must hold a Ref.
    const auto found = mapPrestainLayer_.find(className);
    return found == mapPrestainLayer_.end() ? nullptr : found->second.get();
}

void UIModelLayer::insertPrestrainLayer(const std::string& className, UIModelLayer* window) {
    if (!window) {
        assert(!"layer name is nil!");
        return;
    }
    static bool endsWithEngine = false;
    if (!endsWithEngine) {
        endsWithEngine = true;
        engine::Director::instance().atShutdown([] {
            // Reset so that the next insert after a shutdown registers the hook again.
            endsWithEngine = false;
            clearPrestrainLayer();
        });
    }
    mapPrestainLayer_.try_emplace(className, window);
}

void UIModelLayer::clearPrestrainLayer() {
    // The map is emptied before the first window is removed, so code that runs during the removal
    // finds no half-ended windows in the cache, and whatever it inserts isn't touched by this
    // loop.
    for (auto& [name, window] : std::exchange(mapPrestainLayer_, {})) {
        engine::Notifications::instance().removeAll(window);
        window->remove();
        window = nullptr;  // now, in the order of the names
    }
    NewGuideLayer::clearGuideInfoMap();
}

void openOnScene(UIModelLayer* window, int z, int tag) {
    engine::Scene* scene = engine::Director::instance().scene();
    if (!window || !scene) return;
    window->detach();  // a cached one may still hang in a scene that was left
    scene->addChild(window, z, tag == engine::kNoTag ? window->tag() : tag);
    window->openModelLayer();
}
