/*
 * Builds an overlay that teaches one drag: a dimmed screen, a circle on the thing to drag, a
 * pulsing mark where it belongs, and a hand that loops between them. The caller gives the target
 * point first and the starting widget second, since the hand's route is worked out from where the
 * mark stands at that moment. The step advances either by a press on the circle, which runs the
 * handler, or through closeMe, which posts the news instead.
 */
#include "scene/NewbieGuide/EmbattleNewGuideLayer.h"

#include <cmath>

#include "base/News.h"
#include "engine/action/Actions.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "uiCommon/modelwindow/Screen.h"

using engine::Ref;
using engine::Widget;
namespace act = engine::act;

Ref<EmbattleNewGuideLayer> EmbattleNewGuideLayer::showGuidLayer(const std::string&, const Handler& onCircle) {
    const auto guide = built(&EmbattleNewGuideLayer::init);
    if (guide) guide->m_callback = onCircle;
    return guide;
}

bool EmbattleNewGuideLayer::init() {
    const Ref<Widget> layout = engine::loadLayout("guideArea.csb");
    if (!layout) return false;
    const auto dim = engine::ColorLayer::create({0, 0, 0, 100}, {2048, 2048});
    m_dimLayer = dim;
    addChild(dim);

    root_ = layout;
    hand_ = layout->find<Widget>("hand");
    portrait_ = layout->find<Widget>("duibaikuang");
    portrait_->setVisible(false);
    layout->find<engine::Text>("text")->setText("");
    circle_ = layout->find<engine::ImageView>("quan");
    circle_->setAnchor({0.5f, 0.5f});
    circle_->setPicture("v1_xishou_buzhen_quan.png");
    // The press isn't swallowed: it is the beginning of the drag that the hand has shown.
    const auto press = engine::make<engine::TouchListener>();
    press->began = [this](const engine::Touch& touch) {
        // A touch outside the circle is refused here, so it neither advances the step nor ends the
        // overlay.
        if (!circle_->hits(touch.location)) return false;
        clickQuan();
        return true;
    };
    circle_->setTouchEnabled(false);
    circle_->listen(press);
    addChild(layout);

    const auto mark = engine::ImageView::create("v1_xishou_buzhen_quan2.png");
    m_targetMark = mark;
    layout->addChild(mark);
    mark->run(act::forever(act::sequence({act::fadeTo(0.5f, 100), act::fadeTo(0.5f, 255)})));
    setTag(kTag);
    return true;
}

void EmbattleNewGuideLayer::setTargetPoint(engine::Node* node) {
    if (node) m_targetMark->setPosition(root_->toLocal(node->worldPosition()));
}

void EmbattleNewGuideLayer::setPos(Widget* widget, int) {
    if (!widget) return;
    const engine::Vec2 from = root_->toLocal(widget->worldPosition());
    const engine::Size circle = circle_->size();
    const engine::Vec2 start = from + engine::Vec2{circle.width / 4, -circle.height / 4};
    circle_->setPosition(from);
    hand_->setPosition(start);
    hand_->stopAllActions();
    // A card leaves its list only when it is pulled more to the right than down; a steeper drag scrolls the list.
    const engine::Vec2 end = m_targetMark->position();
    // From (100, 300) to (200, 100) the way is 200 down but 100 right, so the hand first goes
    // level to x 200 and then drops. A target to the left makes the right side negative and so
    // counts as steep.
    const bool steep = std::abs(end.y - from.y) > end.x - from.x;
    const auto there =
        steep ? act::sequence({act::moveTo(0.5f, {end.x, start.y}), act::moveTo(1.5f, end)}) : act::moveTo(2, end);
    hand_->run(act::forever(act::sequence({there, act::moveTo(2, start)})));
}

void EmbattleNewGuideLayer::setTargetLayer(engine::Layer*) {
    setTouchEnabled(true);
    // Without its listener the circle can no longer advance the step, so from here on closeMe has
    // to.
    circle_->dropListeners();
    for (Widget* widget : {root_.get(), hand_.get(), portrait_.get()}) {
        if (widget) widget->setTouchEnabled(false);
    }
    m_dimLayer->setVisible(false);
}

void EmbattleNewGuideLayer::closeMe() {
    NewGuideLayer::nextNewGuide();
    engine::notify(news::kGuideStep);
    remove();
}

void EmbattleNewGuideLayer::clickQuan() {
    NewGuideLayer::nextNewGuide();
    // The handler runs while the overlay, its sender, is still in place, and it already finds the
    // next step.
    m_callback(this, engine::TouchCode::Began);
    remove();
}
