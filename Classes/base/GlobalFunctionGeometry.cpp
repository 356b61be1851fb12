/*
 * Works out where nodes are and moves, scales or clips them, with some text and touch helpers
 * beside. The anchor and rectangle methods rest on one step: shifting a position by the share of
 * the node's size that lies between two anchors. Clipping takes a node out of its parent and hands
 * back a new node around it, which the caller has to add to the tree. The touch methods share one
 * static start point, so a move needs a began before it.
 */
#include <cmath>
#include <ctime>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "engine/action/Actions.h"
#include "engine/base/Log.h"
#include "engine/core/Director.h"
#include "engine/input/Touch.h"
#include "engine/node/Sprite.h"
#include "engine/ui/Scroll.h"

using engine::Node;
using engine::Rect;
using engine::Ref;
using engine::Size;
using engine::Vec2;

namespace {

Vec2 within(Size size, Vec2 share) { return {size.width * share.x, size.height * share.y}; }

// Draws each edge, the closing one too, as a strip that reaches width to both sides. For the edge
// from (0, 0) to (10, 0) and width 2, out is (0, -2) and the strip spans y from -2 to 2.
void addBorder(engine::Shapes& shapes, const std::vector<Vec2>& corners, float width, engine::Color color) {
    if (width <= 0) return;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const Vec2 a = corners[i];
        const Vec2 b = corners[(i + 1) % corners.size()];
        const float length = std::hypot(b.x - a.x, b.y - a.y);
        // Two equal neighbouring corners have no direction, and the next line would divide by
        // zero.
        if (length == 0) continue;
        const Vec2 out{(b.y - a.y) * width / length, (a.x - b.x) * width / length};
        shapes.addPolygon({a + out, b + out, b - out, a - out}, color);
    }
}

}  // namespace

Vec2 GlobalFunction::_posTouchPoint;

Vec2 GlobalFunction::getCenter(Node* node, bool usePosition) {
    return (usePosition ? node->position() : Vec2{}) + within(node->size(), {0.5f, 0.5f});
}

Vec2 GlobalFunction::getWorldPosition(Node* node) { return node->toWorld(within(node->size(), node->anchor())); }

// A node 100 by 40 with anchor (0.5, 0.5) at (200, 100) gives (150, 80) for the anchor (0, 0).
Vec2 GlobalFunction::getPositionByAnchor(Node* node, Vec2 position, Vec2 anchor) {
    return position + within(node->size(), anchor - node->anchor());
}

Vec2 GlobalFunction::getPositionByAnchor(Node* node, Vec2 anchor) {
    return getPositionByAnchor(node, node->position(), anchor);
}

Vec2 GlobalFunction::getWorldPositionByAnchor(Node* node, Vec2 anchor) {
    return getPositionByAnchor(node, getWorldPosition(node), anchor);
}

Rect GlobalFunction::getRect(Node* node) {
    const Vec2 origin = getPositionByAnchor(node, {0, 0});
    return {origin.x, origin.y, node->size().width, node->size().height};
}

Rect GlobalFunction::getRectByWorld(Node* node) {
    const Vec2 origin = getWorldPositionByAnchor(node, {0, 0});
    return {origin.x, origin.y, node->size().width, node->size().height};
}

engine::Shapes* GlobalFunction::getClipDrawNode_(Node* node, Ref<Node>& clipping, float, engine::Color, engine::Color) {
    const auto stencil = engine::Shapes::create();
    // Puts the stencil's origin at the node's position, so the polygon's points are measured from
    // there.
    stencil->setPosition(node->position());
    // The parent may hold the last reference, so this one keeps the node alive between detach and
    // addChild.
    const Ref<Node> kept = node;
    node->detach();
    clipping = engine::ClipNode::create(stencil, true);
    clipping->addChild(node);
    return stencil;
}

Ref<Node> GlobalFunction::clipNodeRect(Node* node, Rect rect, float borderWidth, engine::Color fill,
                                       engine::Color border) {
    // The rectangle is given from the node's lower left corner, the polygon from its anchor point.
    // For a 100 by 40 node anchored at its middle, (10, 10) becomes (-40, -10).
    const Vec2 origin = rect.origin() - within(node->size(), node->anchor());
    const Vec2 corners[] = {origin, origin + Vec2{rect.width, 0}, origin + Vec2{rect.width, rect.height},
                            origin + Vec2{0, rect.height}};
    return clipNodePolygon(node, corners, 4, borderWidth, fill, border);
}

Ref<Node> GlobalFunction::clipNodePolygon(Node* node, const Vec2* points, int count, float borderWidth,
                                          engine::Color fill, engine::Color border) {
    Ref<Node> clipping;
    engine::Shapes* hole = getClipDrawNode_(node, clipping, borderWidth, fill, border);
    const std::vector<Vec2> corners(points, points + count);
    hole->addPolygon(corners, fill);
    // The border goes into the same stencil, so the drawn shape reaches borderWidth beyond the
    // polygon.
    addBorder(*hole, corners, borderWidth, border);
    return clipping;
}

void GlobalFunction::addGray(Node* node) { node->setGray(true); }
void GlobalFunction::removeGray(Node* node) { node->setGray(false); }

void GlobalFunction::string_replace(std::string& text, const std::string& from, const std::string& to) {
    // An empty text is found at every place, so the loop would never end.
    if (from.empty()) return;
    // The search goes on behind the inserted text, so replacing a with aa comes to an end.
    for (std::size_t at = text.find(from); at != std::string::npos; at = text.find(from, at + to.size())) {
        text.replace(at, from.size(), to);
    }
}

std::vector<std::string> GlobalFunction::splitEx(const std::string& text, const std::string& separator) {
    std::vector<std::string> pieces;
    std::size_t start = 0;
    if (!separator.empty()) {
        for (std::size_t end; (end = text.find(separator, start)) != std::string::npos; start = end + separator.size())
            pieces.push_back(text.substr(start, end - start));
    }
    // Only a last empty piece is dropped: "a,,b," gives a, an empty piece and b. An empty
    // separator gives the whole text as one piece.
    if (start < text.size()) pieces.push_back(text.substr(start));
    return pieces;
}

void GlobalFunction::scrollToCenter(engine::ScrollView* view, Node* target) {
    constexpr const char* kName = "GlobalFunction::scrollToCenter";
    if (!engine::expect(view && target, kName, "scroll_view or target can't be nil")) return;
    const Size screen = engine::winSize();  // not the view's
    const Size content = view->innerSize();
    const Vec2 inner = view->innerPosition();
    const Vec2 at = target->position();
    if (view->direction() == engine::Direction::Horizontal) {
        if (at.x <= screen.width / 2) {
            view->setInnerPosition({0, 0});
        } else if (at.x >= content.width - screen.width / 2) {
            view->setInnerPosition({screen.width - content.width, inner.y});
        } else {
            view->setInnerPosition({screen.width / 2 - at.x - target->size().width / 2, inner.y});
        }
    } else if (view->direction() == engine::Direction::Vertical) {
        if (at.y <= screen.height / 2) {
            view->setInnerPosition({0, 0});
        } else if (at.y >= content.height - screen.height / 2) {
            view->setInnerPosition({inner.x, screen.height - content.height});
        } else {
            view->setInnerPosition({inner.x, screen.height / 2 - at.y - target->size().height / 2});
        }
    } else {
        engine::expect(false, kName, "not support scroll dir");
    }
}

void GlobalFunction::moveToCenter(const std::vector<engine::Widget*>& widgets, Vec2 centre) {
    if (widgets.empty()) {
        engine::log("Quelta-Warning: vecWidget is empty!");
        return;
    }
    float middle = getCenter(widgets[0], true).x;
    if (widgets.size() > 1) {
        // The row ends before the first hidden one.
        std::size_t visible = 0;
        while (visible < widgets.size() && widgets[visible]->isVisible()) ++visible;
        if (visible == 0) {
            engine::log("not find any visible widget!");
            return;
        }
        middle = (widgets[0]->position().x + widgets[visible - 1]->position().x) / 2;
    }
    // All widgets, hidden ones too, move by the same amount, so the gaps stay. Visible ones at 100
    // and 200 have their middle at 150; for a centre at 400 everything moves by 250.
    for (engine::Widget* widget : widgets) widget->setX(widget->position().x + centre.x - middle);
}

void GlobalFunction::setScale(Node* node, float width, float height) {
    const auto scale = [](float wanted, float is, const char* side) {
        // Dividing needs a size above zero; otherwise that side keeps scale 1. Each side is scaled
        // by itself: 200 to 100 wide gives 0.5.
        if (wanted > 0 && is > 0) return wanted / is;
        engine::log("Quellta-Warning: setScaleEx %s <= 0!", side);
        return 1.0f;
    };
    const float x = scale(width, node->size().width, "width");
    node->setScale(x, scale(height, node->size().height, "height"));
}

Ref<engine::Action> GlobalFunction::GetInLayerAction(Vec2 position, int drop) {
    namespace act = engine::act;
    // Comes to rest at drop below position; the last two moves are a bounce that cancels out.
    return act::sequence({act::delay(0.5f), act::moveTo(0.3f, position - Vec2{0, static_cast<float>(drop)}),
                          act::moveBy(0.1f, {0, -20}), act::moveBy(0.1f, {0, 20})});
}

void GlobalFunction::logNow() {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    engine::log("%s", strFormat("now:%d:%02d:%02d", local.tm_hour, local.tm_min, local.tm_sec).c_str());
}

bool GlobalFunction::onTouchBegan(const engine::Touch& touch) {
    _posTouchPoint = touch.location;
    return true;
}

bool GlobalFunction::onTouchMoved(const engine::Touch& touch) {
    // Measured from where the touch began, not from the last move, so small steps add up to the
    // distance of 1.
    const Vec2 way = touch.location - _posTouchPoint;
    return std::abs(way.x) >= 1 || std::abs(way.y) >= 1;
}
