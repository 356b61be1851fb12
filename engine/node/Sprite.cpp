/*
 * Nodes that draw a picture or triangles, and one that masks its children. `Sprite`, `NineSlice`
 * and `ProgressBar` each keep a `Picture` whose fields say how it is shown; their setters change
 * only those fields and the node's size, and `draw` hands the picture the size of that moment.
 * `ClipNode` works in a pair of hooks: the mask is made before the children are drawn and dropped
 * after them.
 */
#include "engine/node/Sprite.h"

#include <algorithm>

namespace engine {
namespace {

Paint paintOf(const Node& node) { return node.isGray() ? Paint::Gray : Paint::Normal; }

}  // namespace

// --- Sprite --------------------------------------------------------------------------------------------------------

Ref<Sprite> Sprite::create() { return make<Sprite>(); }

Ref<Sprite> Sprite::create(SpriteFrame* frame) {
    Ref<Sprite> sprite = make<Sprite>();
    sprite->setFrame(frame);
    return sprite;
}

// A file that gives no frame still makes a sprite, without a picture, so callers get a node to
// place and fill later.
Ref<Sprite> Sprite::create(std::string_view file) { return create(SpriteFrame::load(file)); }
Ref<Sprite> Sprite::createWithFrame(std::string_view frameName) {
    return create(FrameCache::instance().frame(frameName));
}

Sprite::Sprite() { setAnchor({0.5f, 0.5f}); }

bool Sprite::setPicture(std::string_view file) {
    const Ref<SpriteFrame> frame = SpriteFrame::load(file);
    if (frame) setFrame(frame);
    return frame;
}

void Sprite::setFrame(SpriteFrame* frame) {
    picture_.frame = frame;
    // Calls the base version: our own `setSize` would mark the size as set by code, and later
    // frames would no longer change it. A null frame leaves the size as it was.
    if (frame && !ownSize_) Node::setSize(frame->size);
}

void Sprite::setSize(Size size) {
    ownSize_ = true;
    Node::setSize(size);
}

void Sprite::draw(Renderer& renderer, const Affine& world, Color color) {
    picture_.draw(renderer, world, size(), anchor(), false, color, paintOf(*this));
}

// --- NineSlice -----------------------------------------------------------------------------------------------------

Ref<NineSlice> NineSlice::create(std::string_view file, Rect source, Rect middle) {
    Ref<NineSlice> made = make<NineSlice>();
    made->setFrame(SpriteFrame::load(file), source, middle);
    return made;
}

Ref<NineSlice> NineSlice::create(SpriteFrame* frame, Rect middle) {
    Ref<NineSlice> made = make<NineSlice>();
    made->setFrame(frame, {}, middle);
    return made;
}

NineSlice::NineSlice() {
    setAnchor({0.5f, 0.5f});
    picture_.sliced = true;
}

void NineSlice::setFrame(SpriteFrame* frame, Rect source, Rect middle) {
    picture_.frame = frame;
    picture_.source = source;
    picture_.middle = middle;
    // Comes after the three fields, from which the picture works out its size. A node that already
    // has a size keeps it when the frame changes.
    if (size() == Size{}) setSize(picture_.size());
}

void NineSlice::draw(Renderer& renderer, const Affine& world, Color color) {
    picture_.draw(renderer, world, size(), {}, true, color, paintOf(*this));
}

// --- ProgressBar ---------------------------------------------------------------------------------------------------

Ref<ProgressBar> ProgressBar::create(Sprite* picture) {
    Ref<ProgressBar> bar = make<ProgressBar>();
    // Only the frame is taken over. The sprite isn't kept, and its own size and flip don't count
    // for the bar.
    if (picture) bar->picture_.frame = picture->frame();
    bar->setSize(bar->picture_.size());
    return bar;
}

ProgressBar::ProgressBar() {
    setAnchor({0.5f, 0.5f});
    picture_.filled = 0;
}

// 150 becomes 1, and a negative number 0. NaN gives 0 as well, because no comparison with it
// holds.
void ProgressBar::setPercent(float percent) { picture_.filled = percent > 0 ? std::min(percent, 100.0f) / 100 : 0; }

void ProgressBar::draw(Renderer& renderer, const Affine& world, Color color) {
    picture_.draw(renderer, world, size(), {}, true, color, paintOf(*this));
}

// --- ClipNode and Shapes -------------------------------------------------------------------------------------------

Ref<ClipNode> ClipNode::create(Node* stencil, bool inverted) {
    Ref<ClipNode> made = make<ClipNode>();
    made->inverted_ = inverted;
    if (stencil) {
        // A hidden child: it enters and leaves with this node, and shows only in the mask.
        made->addChild(stencil);
        stencil->setVisible(false);
        made->stencil_ = stencil;
    }
    return made;
}

// The stencil is visible just for its own visit, between the start and the end of the mask. Left
// visible, it would also be drawn as an ordinary child.
void ClipNode::beginChildren(Renderer& renderer, const Affine& world) {
    renderer.beginMask();
    if (stencil_) {
        stencil_->setVisible(true);
        stencil_->visit(renderer, world, {});
        stencil_->setVisible(false);
    }
    renderer.endMask(inverted_);
}

void ClipNode::endChildren(Renderer& renderer) { renderer.dropMask(); }

Ref<Shapes> Shapes::create() { return make<Shapes>(); }

// Each triangle shares the first corner: corners 0 to 3 give 0 1 2 and 0 2 3. Fewer than three
// corners add nothing.
void Shapes::addPolygon(const std::vector<Vec2>& corners, Color color) {
    // A fan: polygons are convex here.
    for (std::size_t i = 2; i < corners.size(); ++i)
        triangles_.push_back({corners[0], corners[i - 1], corners[i], color});
}

void Shapes::draw(Renderer& renderer, const Affine& world, Color color) {
    for (const Triangle& t : triangles_) {
        Color c = t.color;
        // The node's colour only fades a shape, its red, green and blue are not used: an alpha of
        // 200 under a node's 128 becomes 100.
        c.a = static_cast<std::uint8_t>(c.a * color.a / 255);
        renderer.triangle(t.a, t.b, t.c, world, c);
    }
}

}  // namespace engine
