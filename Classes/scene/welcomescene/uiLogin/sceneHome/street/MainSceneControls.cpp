/*
 * Builds and drives the controls that lie over the street: the tool bar, the buttons at a fork,
 * the sliding tips and the rising numbers. initToolBar finds the widgets and keeps pointers to
 * them, which updateToolBar then refreshes, so the bar has to be built first. The fork buttons
 * hang on the map itself and end in onClickBtn with a heading and the steps passed in. Tips wait
 * in a queue, from which showTipFromRight takes one at a time.
 */
#include "base/GlobalFunction.h"
#include "engine/core/Director.h"
#include "engine/ui/Layout.h"
#include "game/Game.h"
#include "scene/warscene/ShowNumberNode.h"
#include "uiCommon/control/TextEffect.h"
#include "uiLogin/sceneHome/street/MainScene.h"

using engine::ImageView;
using engine::Ref;
using engine::Text;
using engine::Vec2;
using engine::Widget;
namespace act = engine::act;

namespace {

constexpr int kToolBarZ = 91;
constexpr int kNumberZ = 94;
constexpr int kTipZ = 95;
constexpr int kCoverZ = 200;  // on the map

/// The buttons at a fork; each nudges the way it points.
constexpr struct Way {
    Heading heading;
    const char* name;
    const char* picture;
    Vec2 nudge;
} kWays[] = {
    {kSouth, "south", "sel_downLeft.png", {-5, -5}},
    {kNorth, "north", "sel_upRight.png", {5, 5}},
    {kWest, "west", "sel_upLeft.png", {-5, 5}},
    {kEast, "east", "sel_downRight.png", {5, -5}},
};

/// Darkens the map, and keeps touches from the bars that lie under it now.
Ref<engine::Node> createCover(engine::Size size) {
    const auto cover = engine::Panel::create();
    cover->setSize(size);
    cover->setFill({0, 0, 0, 150});
    cover->setTouchEnabled(true);
    return cover;
}

}  // namespace

// --- The tool bar ---

bool MainScene::initToolBar() {
    // If the layout is missing, nothing has been added or stored yet, so a false return leaves the
    // scene as it was.
    const Ref<Widget> bar = engine::loadLayout("streetControl.csb");
    if (!bar) return false;
    const auto die = DevilsBonesLayer::create(bar->find<ImageView>("dice"));
    die->addThrowListener(this);
    die_ = die;
    addChild(die, kToolBarZ);
    addChild(bar, kToolBarZ);
    onReleased(bar->find<Widget>("diceBar"), {this, &MainScene::clickDevBone});

    // Ties one slot of the bar to its member and its handler. The names "icon" and "number" recur
    // in each slot, so the search for them starts at the slot's own node.
    const auto bind = [&](PropButton& prop, const char* name, void (MainScene::*handler)()) {
        prop.icon = bar->find(name)->find<ImageView>("icon");
        prop.number = bar->find(name)->find<Text>("number");
        onReleased(prop.icon, {this, handler}, 1.2f);
    };
    bind(stay_, "daoJu1", &MainScene::clickStopBone);
    bind(remoteDice_, "daoJu2", &MainScene::clickControlDevilBones);
    stamina_ = bar->find<Text>("tiLi");
    TextEffect::textAddStroke(stamina_, {61, 32, 32}, TextEffect::kLight, 1);
    back_ = bar->find<Widget>("back");
    onReleased(back_, {this, &MainScene::clickbackBtn});
    return true;
}

// Rewrites a text when its value has changed, except the countdown, which is written on each call
// while stamina is 0.
void MainScene::updateToolBar() {
    for (PropButton* prop : {&remoteDice_, &stay_}) {
        const int count = game()->getPropCnt(prop->code);
        // The exchange stores the new count and yields the old one: going from 3 to 2 sets the
        // text once, and further calls with 2 leave it alone.
        if (std::exchange(prop->shown, count) != count) prop->number->setText(std::to_string(count));
    }
    const int stamina = role()->mobility;
    if (stamina == 0) {
        stamina_->setText(GlobalFunction::formatTime(role()->mobility_time));
    } else if (stamina != shownStamina_) {
        stamina_->setText(strFormat("体力：%d/%d", stamina, role()->mobility_max));
    }
    // Kept at 0 as well, so that the first point regained differs from it and replaces the
    // countdown with the count.
    shownStamina_ = stamina;
}

// --- A fork ---

void MainScene::offerDirections(const RoadInfo& fork, int heading, int steps) {
    // The cover is the parent of the buttons, so they go when it goes. While it is there, its tag
    // also makes MapLayer::isResting refuse new touches.
    const auto cover = createCover(map_->size());
    map_->addChild(cover, kCoverZ, kMapCoverTag);
    const auto buildButton = [&](const char* name, const char* picture, Vec2 tile, std::vector<int> headings) {
        const auto button = engine::Button::create(picture);
        button->setName(name);
        button->setPosition(map_->placeOf(tile));
        cover->addChild(button);
        // The headings and steps are captured by value, because the button outlives this call. A
        // way's button holds one heading, the middle one holds all that were offered.
        onReleased(button, {this, [this, headings, steps](Widget*) {
                                const int pick = GlobalFunction::randomNumber(0, static_cast<int>(headings.size()));
                                onClickBtn(headings[static_cast<std::size_t>(pick)], steps);
                            }});
        return button;
    };
    std::vector<int> offered;
    for (const Way& way : kWays) {
        const auto link = linkOf(fork, way.heading);
        // Skips roads that do not exist and the way back: a piece that came northward is not
        // offered south.
        if (!link || way.heading == oppositeOf(heading)) continue;
        buildButton(way.name, way.picture, *link, {way.heading})->run(toAndFro(act::moveBy(0.3f, way.nudge)));
        offered.push_back(way.heading);
    }
    // Built after the loop, when the list of offered headings is complete.
    buildButton("anyWay", "close_dir.png", tileAt(fork.x, fork.y), offered);
}

// --- Tips and numbers ---

void MainScene::showTipFromRight() {
    if (tips_.empty()) return;
    // The panel is made for the first tip and used again for later ones. If its layout fails to
    // load, the tip stays queued and the next call tries again.
    if (!tipPanel_) {
        const Ref<Widget> panel = engine::loadLayout("streetTip.csb");
        if (!panel) return;
        panel->setPosition(size().width, size().height * 0.7f);
        addChild(panel, kTipZ);
        tipPanel_ = panel;
    }
    // A panel still in motion leaves the next tip in the queue. Nothing here continues by itself
    // afterwards, so the function has to be called again.
    if (tipPanel_->runningActions() > 0) return;
    const MsgInfo tip = std::move(tips_.front());
    tips_.pop_front();

    const bool hasIcon = !tip.icon.empty();
    tipPanel_->find("plain")->setVisible(!hasIcon);
    tipPanel_->find("withIcon")->setVisible(hasIcon);
    tipPanel_->find(hasIcon ? "withIcon" : "plain")->find<Text>("message")->setText(tip.message);
    tipPanel_->find<Text>("besideIcon")->setText(tip.besideIcon);
    if (hasIcon) tipPanel_->find<ImageView>("tipIcon")->setPicture(tip.icon);
    // The panel moves by its own width, in and back out, so it ends where it began and is ready
    // for the next tip after 6 s in all.
    const Vec2 way{tipPanel_->size().width, 0};
    tipPanel_->run(act::sequence({act::moveBy(0.5f, -way), act::delay(5), act::moveBy(0.5f, way)}));
}

// The number rises 65 points, stays for a second and removes itself, so no pointer to it is kept.
void MainScene::showNum(int amount, NUMTYPE coin) {
    const auto gain = createGain(ShowNumberNode::CreateShowNumberNode(amount, WAR_BLOOD_YELLOW, false), coin, size());
    addChild(gain, kNumberZ);
    gain->run(act::sequence({act::moveBy(0.3f, {0, 65}), act::delay(1), act::remove()}));
}

Ref<engine::Node> MainScene::createNumTipBk() {
    return GlobalFunction::createScale9Sprite({50, 50}, "v1_jiequcaozuo_xiaodiban_hong.png");
}

// The target is absolute: after 1.2 s the node slides to the point that lies `drop` below
// `position`, wherever it started.
Ref<engine::Action> MainScene::GetInLayerAction(Vec2 position, float drop) {
    return act::sequence({act::delay(1.2f), act::moveTo(0.3f, position - Vec2{0, drop})});
}
