/*
 * Holds the seconds per unit of the fighting and settle animations and builds small effects from
 * numbered pictures and from scale and move actions. Both frame animations go through collect,
 * which loads pictures until a number is missing; they differ in the source, single files or the
 * frame cache. The passing effects end their action sequence with a callback that removes their
 * node, so the caller gets no pointer to them.
 */
#include "base/AudioService.h"
#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/ZOrder.h"
#include "engine/action/Actions.h"
#include "engine/io/Files.h"
#include "engine/node/Sprite.h"
#include "engine/render/Texture.h"
#include "scene/warscene/ShowNumberNode.h"
#include "uiCommon/control/myListView.h"

using engine::Node;
using engine::Ref;
using engine::Sprite;
using engine::Vec2;
namespace act = engine::act;

namespace {

// addRedPoitMark and removeRedPoitMark find the dot by this tag, so no other child of a marked
// node may use it.
constexpr int kRedDotTag = 100;

// In seconds; battles measure all their animations by them.
float fightingUnitTime = 1;
float settleUnitTime = 1;

// The factor is a speed: 2 gives 0.5 seconds a unit and 4 gives 0.25. Other values, 3 among them,
// give 0.
float unitTimeAt(int factor) {
    switch (factor) {
        case 1:
            return 1;
        case 2:
            return 0.5f;
        case 4:
            return 0.25f;
        default:
            return 0;
    }
}

// The format isn't a literal, so the compiler can't check it; it must take exactly one int.
std::string numbered(const char* format, int number) {
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wformat-nonliteral"
    return strFormat(format, number);
#pragma GCC diagnostic pop
}

/// The run of numbered pictures from `first` up to the first missing one.
template <class Load>
engine::Animation collect(const char* format, int first, float seconds, Load load) {
    engine::Animation animation;
    // Only a missing picture ends the run: with 1, 2 and 4 present and first 1, it holds 1 and 2.
    // A format without a number would go on forever once its picture exists.
    for (int i = first;; ++i) {
        const Ref<engine::SpriteFrame> frame = load(numbered(format, i));
        if (!frame) return animation;
        animation.frames.push_back({frame, seconds});
    }
}

}  // namespace

float GlobalFunction::getCurFightingUnitTime() { return fightingUnitTime; }
float GlobalFunction::getCurSettleUnitTime() { return settleUnitTime; }
void GlobalFunction::setCurFightingUnitTime(int factor) { fightingUnitTime = unitTimeAt(factor); }
void GlobalFunction::setCurSettleUnitTime(int factor) { settleUnitTime = unitTimeAt(factor); }

/// The visible area is the whole window on every screen, so nothing needs to grow.
float GlobalFunction::getFullScreenScale() { return 1; }

void GlobalFunction::clearTexture() {
    engine::FrameCache::instance().removeUnused();
    engine::TextureCache::instance().removeUnused();
}

Ref<Node> GlobalFunction::createScale9Sprite(engine::Size size, const char* file, float, float) {
    const auto picture = engine::NineSlice::create(file);
    picture->setSize(size);
    return picture;
}

void GlobalFunction::valueChangeAction(Node* node) {
    if (!node) return;
    // Stops a pulse still under way, and the node's other actions with it, so quick changes don't
    // pile up. The node ends at scale 1 whatever it had before.
    node->stopAllActions();
    node->run(act::sequence({act::scaleTo(0.1f, 1.2f), act::scaleTo(0.08f, 1)}));
}

void GlobalFunction::setGenerlFrame(int grade, engine::ImageView* frame, engine::ImageView* badge) {
    // getGeneralStar leaves star alone for a grade without a row, so -1 means nothing was found
    // and both pictures stay.
    int star = -1;
    int second = 0;
    getGeneralStar(grade, star, second);
    if (star < 0) return;
    const auto show = [](engine::ImageView* view, const std::string& file) {
        if (view && engine::Files::instance().exists(file)) view->setPicture(file);
    };
    show(frame, strFormat("v1_tongyong_touxiangkuang_%d.png", star));
    // The badge pictures count from 1: star 2 takes frame 2 and badge 03.
    show(badge, strFormat("v1_tongyong_dengjiyuan_0%d.png", star + 1));
}

Ref<engine::Action> GlobalFunction::CreateIntervalAction(const char* fileFormat, int first, float secondsPerFrame) {
    return act::animate(
        collect(fileFormat, first, secondsPerFrame, [](const std::string& name) -> Ref<engine::SpriteFrame> {
            return engine::Files::instance().exists(name) ? engine::SpriteFrame::load(name) : nullptr;
        }));
}

// The frames must be in the frame cache beforehand. Gives null when not even the first is there.
Ref<engine::Action> GlobalFunction::CreateIntervalActionByPlist(const char* frameFormat, int first,
                                                                float secondsPerFrame) {
    const auto animation = collect(frameFormat, first, secondsPerFrame,
                                   [](const std::string& name) { return engine::FrameCache::instance().frame(name); });
    return animation.empty() ? nullptr : act::animate(animation);
}

bool GlobalFunction::isTouchEnded(engine::Widget* sender, engine::TouchCode code, float pressedScale,
                                  float normalScale) {
    if (!sender) return false;
    const bool ended = code == engine::TouchCode::Ended;
    // The pressed scale holds only while the widget is highlighted; Ended brings back the normal
    // scale even then.
    sender->setScale(!ended && sender->isHighlighted() ? pressedScale : normalScale);
    return ended;
}

void GlobalFunction::runIntervalAction(Node* parent, const char* fileFormat, Vec2 position) {
    const auto effect = Sprite::create();
    effect->setAnchor({0.5f, 0.5f});
    effect->setPosition(position);
    parent->addChild(effect, kMessageZ);
    effect->run(act::sequence({CreateIntervalAction(fileFormat, 1, 0.12f), act::callWithNode(&endIntervalAction)}));
}

void GlobalFunction::endIntervalAction(Node* node) { node->remove(); }

void GlobalFunction::showNum(Node* parent, Vec2 position, int number) {
    const auto layer = engine::Layer::create();
    const auto digits = ShowNumberNode::CreateShowNumberNode(number, WAR_BLOOD_YELLOW, false);
    digits->setPosition(position);
    layer->addChild(digits);
    parent->addChild(layer);
    layer->run(act::sequence({act::moveBy(1, {0, 80}), act::delay(0.5f), act::callWithNode(&doAffterShowNum)}));
    AudioService::sharePlayMusic()->playEffectByType("huo_bi_change.mp3");
}

void GlobalFunction::doAffterShowNum(Node* node) { node->remove(); }

Node* GlobalFunction::addRedPoitMark(Node* node, Vec2 position) {
    // A dot already there is given back as it is; the new position isn't applied.
    if (Node* dot = node->child(kRedDotTag)) return dot;
    const auto dot = Sprite::create("v1_home_btn_tips.png");
    dot->setName("redDot");
    dot->setAnchor({0.5f, 0.5f});
    // {-1, -1} stands for the default place, the corner at the node's full width and height.
    dot->setPosition(position == Vec2{-1, -1} ? Vec2{node->size().width, node->size().height} : position);
    node->addChild(dot, 0, kRedDotTag);
    return dot;
}

void GlobalFunction::removeRedPoitMark(Node* node) {
    if (node) node->removeChild(kRedDotTag);
}

Ref<Node> GlobalFunction::CreateGuanyuRun() {
    const auto rider = Sprite::create();
    rider->setScale(0.28f);
    rider->run(act::forever(CreateIntervalAction("guanyuRun%02d.png", 1, 0.12f)));
    return rider;
}

void GlobalFunction::addScrollBar(CMyListView* list) {
    const auto bar = engine::NineSlice::create("v1_navigation.png");
    const auto track = engine::NineSlice::create("v1_navigation_bg.png");
    // The track stands left of the list by the bar's width and 7 more: list x 100 and a bar 10
    // wide give 83.
    track->setPosition(list->position() + Vec2{-7 - bar->size().width, 0});
    list->setScrollBar(SCROLL_BAR_LEFT, bar, track, true, true);
    list->setScrollBarAction(nullptr, nullptr);
}
