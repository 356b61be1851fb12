/*
 * Shows a small box with an item's name and the ways to get it while a finger rests on an icon.
 * showWhileHeld puts a touch handler on the icon that adds the box to the running scene when the
 * touch begins; onTouchEvent takes it away when the touch ends or leaves the icon. No pointer to
 * the box is kept: the two find each other by the node name kName. The box is sized in init, but
 * is moved onto the screen in onEnter, when its place in the scene is known.
 */
#include "uiLogin/sceneHome/items/PropsTipsLayer.h"

#include <algorithm>

#include "base/Format.h"
#include "engine/core/Director.h"
#include "tool/PropsInfoUtils.h"
#include "uiLogin/sceneHome/items/ItemSources.h"

using engine::Text;
using engine::TouchCode;
using engine::Widget;

namespace {

constexpr const char* kName = "PropsTipsLayer";
constexpr int kLines = 5;
constexpr float kLineHeight = 30;

constexpr struct {
    bool (*gives)(int itemCode);
    const char* text;
} kWays[] = {
    {checkPropsWayByShop, "商城购买;"},
    {checkPropsWayByJn, "锦囊开启;"},
    {checkPropsWayByHs, "黑市购买;"},
    {checkPropsWayByFb, "副本掉落;"},
};

}  // namespace

void PropsTipsLayer::showWhileHeld(Widget* icon, int itemCode, int z) {
    if (!engine::expect(icon, "showWhileHeld", "there is an icon")) return;
    icon->setTouchEnabled(true);
    icon->onTouch([itemCode, z](Widget* sender, TouchCode code) {
        onTouchEvent(sender, code);
        if (code != TouchCode::Began || !sender->isHighlighted()) return;
        if (const auto tips = create(itemCode)) {
            // The position is set before addChild, because onEnter starts from it when it fits the
            // box to the screen.
            tips->setPosition(sender->worldPosition());
            engine::Director::instance().scene()->addChild(tips, z);
        }
    });
}

bool PropsTipsLayer::onTouchEvent(Widget* sender, TouchCode code) {
    const engine::Scene* scene = engine::Director::instance().scene();
    engine::Node* tips = scene ? scene->child(kName) : nullptr;
    // While the icon is highlighted the finger is still on it, so anything but the end of the
    // touch leaves the box open. The result tells whether a box was closed.
    if (!tips || !sender || (code != TouchCode::Ended && sender->isHighlighted())) return false;
    tips->remove();
    return true;
}

bool PropsTipsLayer::init(int itemCode) {
    const PropsInfo* item = PropsInfoUtils::shareInstance()->getcontent(itemCode);
    if (!item || !loadLayout("tips_daoju.csb")) return false;
    // With the anchor at the middle of the lower edge the box stands above its position; the
    // limits in onEnter count on that.
    layoutRoot()->setAnchor({0.5f, 0});
    floatOnly();
    setName(kName);
    find<Text>("daoJuName")->setText(item->name);
    initInfo(itemCode);
    return true;
}

void PropsTipsLayer::initInfo(int itemCode) {
    int ways = 0;
    for (const auto& [gives, text] : kWays) {
        // ways goes up only for a source that applies, so the lines fill without gaps: an item
        // from the first and last source uses way1 and way2.
        if (gives(itemCode)) find<Text>(strFormat("way%d", ++ways))->setText(text);
    }
    for (int line = 1; line <= kLines; ++line) find(strFormat("way%d", line))->setVisible(line <= ways);

    // The layout is drawn for one way; its lines hang from the top.
    const float growth = kLineHeight * static_cast<float>(ways - 1);
    // Three ways give a growth of 60 and one way gives 0; with none it is -30, and the box shrinks
    // by a line.
    const engine::Size size = layoutRoot()->size();
    layoutRoot()->setSize({size.width, size.height + growth});
    find("lines")->setY(growth);
}

void PropsTipsLayer::onEnter() {
    UIModelLayer::onEnter();
    const engine::Size box = layoutRoot()->size();
    const engine::Size screen = engine::winSize();
    const engine::Vec2 wanted = layoutRoot()->worldPosition();
    // The box is kept half its width from either side and its full height below the top. On a
    // screen 960 wide, a box of 200 wanted at x = 40 moves to 100, and one at 950 to 860. The box
    // must not be wider than the screen, as clamp needs its lower limit to be no greater than its
    // upper one.
    layoutRoot()->setPosition(toLocal({std::clamp(wanted.x, box.width / 2, screen.width - box.width / 2),
                                       std::min(wanted.y, screen.height - box.height)}));
    // The touch area is taken after the move, or it would lie where the box was first put.
    setCanTouchRect(layoutRoot()->boundingBox());
}

/// The base would only close it for touches above and to the right of its position.
void PropsTipsLayer::onTouchEnded(const engine::Touch& touch) {
    if (!isTouchInLayerInside(touch)) remove();
}
