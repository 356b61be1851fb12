/*
 * Shows messages in three ways: a strip that fades by itself, a lasting prompt text and a box with
 * an OK listener. The first two mark their node with a tag in the parent and treat a repeat in
 * opposite ways: a new strip replaces the old one, while a prompt already there stays and the new
 * text is dropped.
 */
#include <cmath>

#include "base/GlobalFunction.h"
#include "engine/action/Actions.h"
#include "engine/core/Director.h"
#include "engine/node/Sprite.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/modelwindow/UIMessgaeLayer.h"

using engine::Ref;
using engine::Text;

namespace {

constexpr int kToastTag = 51;
constexpr int kPromptTag = 101;

}  // namespace

void GlobalFunction::showMsg(const std::string& text, engine::Node* parent, float seconds, int zOrder, int) {
    if (!parent) parent = engine::Director::instance().scene();
    if (!parent) return;
    // A faded strip is still a child of the parent; it goes here, at the next message.
    parent->removeChild(kToastTag);

    const auto label = Text::create(text, 26);
    const auto strip = engine::NineSlice::create("v1_tips_line_bg.png", {0, 0, 38, 38}, {12, 12, 14, 14});
    const float width = std::trunc(label->size().width);
    // Text 500 wide gets a strip of 600, text 620 wide one of 670.
    strip->setSize({width >= 600 ? width + 50 : 600, label->size().height + 100});
    strip->setAnchor({0.5f, 0.5f});
    strip->setPosition(parent->size().width / 2, parent->size().height / 2);
    // The label is a child of the strip, so this is measured from the strip's corner, not the
    // parent's.
    label->setPosition(strip->size().width / 2, strip->size().height / 2);
    strip->addChild(label);
    parent->addChild(strip, zOrder, kToastTag);

    // Opacity isn't passed on, so each fades by itself.
    for (engine::Node* node : {static_cast<engine::Node*>(label), static_cast<engine::Node*>(strip)}) {
        node->run(engine::act::sequence({engine::act::delay(seconds), engine::act::fadeOut(0.5f)}));
    }
}

void GlobalFunction::addPromptMsg(engine::Node* parent, const char* text, engine::Vec2 position) {
    if (parent->child(kPromptTag)) return;
    const auto label = Text::create(text, 36, "Helvetica-Bold");
    label->setColor({255, 216, 172});
    TextEffect::textAddStroke(label, {46, 29, 12}, "STHeitiSC-Light", 3);
    TextEffect::caption(label, TextEffect::kBold);
    label->setPosition(position == engine::Vec2{-1, -1} ? getCenter(parent, true) : position);
    parent->addChild(label, 0, kPromptTag);
}

void GlobalFunction::createUML(const std::string& message, int zOrder,
                               const engine::Callback<engine::Widget*, engine::TouchCode>& onOk) {
    const auto box = UIMessgaeLayer::create();
    engine::Scene* scene = engine::Director::instance().scene();
    // Without a running scene the box is dropped and onOk isn't called.
    if (!box || !scene) return;
    box->setNeedEndGame(false);
    box->setDetail(message);
    box->addBtnTouchListener(onOk, UI_MESSAGE_LAYER_OK);
    scene->addChild(box, zOrder);
}

Ref<UIMessgaeLayer> UIMessgaeLayer::create() { return built(&UIMessgaeLayer::init); }
