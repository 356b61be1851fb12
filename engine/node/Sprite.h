#pragma once

#include "engine/node/Node.h"
#include "engine/render/Picture.h"

namespace engine {

/// A node that shows a picture. Its size follows the untrimmed size of the frame shown, unless code set a size.
///
/// Where a picture is missing, this and the classes below are empty: something shows less, and still plays its part.
class Sprite : public Node {
public:
    static Ref<Sprite> create(std::string_view file);
    static Ref<Sprite> create(SpriteFrame* frame);
    /// From a loaded sheet.
    static Ref<Sprite> createWithFrame(std::string_view frameName);
    /// Empty, to be filled by an animation or `setPicture`.
    static Ref<Sprite> create();
    Sprite();

    /// A missing file keeps the old picture and gives false.
    bool setPicture(std::string_view file);
    void setFrame(SpriteFrame* frame);
    SpriteFrame* frame() const { return picture_.frame; }
    void setSize(Size size) override;
    /// Mirrors the node's own picture about its centre, not its children; survives a change of frame.
    void setFlippedX(bool flipped) { picture_.flippedX = flipped; }
    bool isFlippedX() const { return picture_.flippedX; }

protected:
    void draw(Renderer& renderer, const Affine& world, Color color) override;

private:
    Picture picture_;
    bool ownSize_ = false;
};

/// A picture whose corners keep their size while its edges and middle stretch to any size.
class NineSlice : public Node {
public:
    /// `source` is the part of the picture to use (empty: all of it); `middle` what stretches (empty: thirds). Odd
    /// rectangles are cut to what the picture has.
    static Ref<NineSlice> create(std::string_view file, Rect source = {}, Rect middle = {});
    static Ref<NineSlice> create(SpriteFrame* frame, Rect middle = {});
    NineSlice();
    void setFrame(SpriteFrame* frame, Rect source = {}, Rect middle = {});

protected:
    void draw(Renderer& renderer, const Affine& world, Color color) override;

private:
    Picture picture_;
};

/// A picture shown from the left up to a percentage of its width.
class ProgressBar : public Node {
public:
    static Ref<ProgressBar> create(Sprite* picture);
    ProgressBar();
    /// 0 to 100, clamped.
    float percent() const { return picture_.filled * 100; }
    void setPercent(float percent);

protected:
    void draw(Renderer& renderer, const Affine& world, Color color) override;

private:
    Picture picture_;
};

/// Plays a particle file: a line `particle`, then lines `key value`. Lengths are points, times seconds, angles degrees
/// counted anticlockwise from the right; "Var" is how far a value may lie on either side.
///
///     texture FILE     count N (alive at once)     emitRate N (a second; 0: all at once)     duration S (-1: endless)
///     life lifeVar     speed speedVar     angle angleVar     gravityX gravityY     spread X Y     spin
///     startSize endSize     startColor endColor RRGGBBAA     blend add|normal
///
/// Its random numbers are its own. A missing or broken file emits nothing.
class Particles : public Node {
public:
    static Ref<Particles> create(std::string_view file);
    ~Particles() override;
    Particles();
    bool isEmitting() const;

protected:
    void onEnter() override;
    void draw(Renderer& renderer, const Affine& world, Color color) override;

private:
    void tick(float seconds);
    struct State;
    std::unique_ptr<State> state_;
};

/// Draws its children only inside (or, inverted, outside) the shapes its stencil node draws.
class ClipNode : public Node {
public:
    static Ref<ClipNode> create(Node* stencil, bool inverted = false);

protected:
    void beginChildren(Renderer& renderer, const Affine& world) override;
    void endChildren(Renderer& renderer) override;

private:
    Ref<Node> stencil_;
    bool inverted_ = false;
};

/// Filled shapes in one colour each.
class Shapes : public Node {
public:
    static Ref<Shapes> create();
    void addPolygon(const std::vector<Vec2>& corners, Color color);

protected:
    void draw(Renderer& renderer, const Affine& world, Color color) override;

private:
    struct Triangle {
        Vec2 a, b, c;
        Color color;
    };
    std::vector<Triangle> triangles_;
};

}  // namespace engine
