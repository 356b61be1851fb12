/*
 * Turns the wish to tap, drag or wait into input on the stage, and ends the story with Stuck where
 * that fails. Named targets go through the driver. Nodes are first scrolled into view within their
 * list and then tapped at their world coordinates. Drags go straight to the engine's input, with
 * frames run between the points so that the game sees the finger travel.
 */
#include "life/Hands.h"

#include "base/Format.h"
#include "engine/input/Input.h"
#include "engine/ui/Scroll.h"
#include "game/Game.h"

using engine::Node;
using engine::Vec2;

namespace {

Vec2 middleOf(const Node* node) { return node->toWorld({node->size().width / 2, node->size().height / 2}); }

const engine::ScrollView* listOf(const Node* node) {
    for (node = node->parent(); node; node = node->parent()) {
        if (const auto* list = dynamic_cast<const engine::ScrollView*>(node)) return list;
    }
    return nullptr;
}

}  // namespace

void Hands::giveUp(const std::string& why) { throw Stuck(why + "\n" + stage_.driver.describe()); }

void Hands::require(bool done) {
    if (!done) giveUp(stage_.driver.error());
}

void Hands::settle() {
    // Replies come in the order of their requests, a push behind the replies that went out together with its cause.
    for (int round = 0; round < 2; ++round) {
        // Shared with the callback, which may outlive this round if giveUp() throws before the
        // reply comes.
        const auto heard = std::make_shared<bool>();
        game()->getXilianFreeTime([heard](Node*, const FullMessage&) { *heard = true; });
        if (!stage_.waitUntil([&] { return *heard; })) giveUp("the server is silent");
    }
}

bool Hands::tryTap(const std::string& target) {
    if (!sees(target)) return false;
    // Without a timeout the driver judges the screen as it is now; the old patience is put back
    // for later taps.
    const double patience = std::exchange(stage_.driver.timeout, 0);
    const bool tapped = stage_.driver.tap(target);
    stage_.driver.timeout = patience;
    return tapped;
}

void Hands::tap(const Node* node) {
    if (!node) giveUp("what he wants to tap isn't there");
    scrollTo(node);
    const Vec2 at = middleOf(node);
    tap(strFormat("%g,%g", at.x, at.y));
}

void Hands::pull(const Node* from, const Node* to) {
    // The goal isn't scrolled to, so it must be in view already. Both middles are taken after
    // this, since scrolling moves the card.
    scrollTo(from);
    const Vec2 start = middleOf(from), end = middleOf(to);
    slide({start, start + Vec2{12, 0}, start + Vec2{24, 0}, (start + end) * 0.5f, end});
}

void Hands::scrollTo(const Node* node) {
    constexpr float kRim = 40;
    const engine::ScrollView* list = listOf(node);
    for (int drags = 0; list; ++drags) {
        if (!stage_.waitUntil([list] { return !list->isScrolling(); })) giveUp("a list never rests");
        const Vec2 middle = middleOf(list), off = middle - middleOf(node);
        const Vec2 reach{list->size().width / 2 - kRim, list->size().height / 2 - kRim};
        const auto needed = [](float way, float most) { return std::abs(way) > most ? std::copysign(most, way) : 0; };
        // In a list 400 high reach.y is 160: a node up to 180 from the middle is left alone, one
        // 300 away asks for a drag of 160, which keeps the finger 40 inside the rim.
        const Vec2 way{needed(off.x, reach.x + kRim / 2), needed(off.y, reach.y + kRim / 2)};
        if (way == Vec2{}) return;
        if (drags > 40) giveUp(node->name() + " can't be scrolled to");
        std::vector<Vec2> points;
        for (int i = 0; i <= 20; ++i) points.push_back(middle + way * (std::min(i, 8) / 8.0f));  // it rests at the end
        slide(points);
    }
}

void Hands::slide(const std::vector<Vec2>& way) {
    engine::Input& input = engine::Input::instance();
    input.touchDown(0, way.front());
    for (const Vec2 point : way) {
        stage_.frames(1);
        input.touchMove(0, point);
    }
    stage_.frames(1);
    input.touchUp(0, way.back());
    stage_.frames(2);
}
