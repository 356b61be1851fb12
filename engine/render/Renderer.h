#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Affine.h"
#include "engine/render/Texture.h"

namespace engine {

class Scene;

struct Vertex {
    float x, y;
    float u, v;
    Color color;
};

enum class Blend : std::uint8_t { Normal, Add };
enum class Paint : std::uint8_t { Normal, Gray };

/// Collects quads and submits them in as few draw calls as textures and states allow.
///
/// Coordinates are window points; textures are straight RGBA. Without a graphics context (a headless test that doesn't
/// look) everything here does nothing, quickly.
class Renderer {
public:
    static Renderer& instance();

    /// Begins a picture of the given size in pixels: the design size is shown whole, scaled evenly, with black bars.
    void begin(int pixelWidth, int pixelHeight);
    void end();

    /// Corners in the order lower left, lower right, upper left, upper right.
    void quad(const Texture* texture, const Vertex corners[4], Blend blend = Blend::Normal,
              Paint paint = Paint::Normal);
    /// The part `source` (texture pixels) of a texture, drawn over `target` in local space.
    void picture(const Texture* texture, const Rect& source, const Rect& target, const Affine& world, Color color,
                 bool flipX = false, bool flipY = false, Blend blend = Blend::Normal, Paint paint = Paint::Normal);
    /// A filled rectangle or triangle in one colour.
    void fill(const Rect& rect, const Affine& world, Color color);
    void triangle(Vec2 a, Vec2 b, Vec2 c, const Affine& world, Color color);

    /// Only what lies in this rectangle (window points, upright) and in those pushed before is drawn.
    void pushClip(const Rect& window);
    void popClip();
    /// Between these calls shapes are drawn into a mask; afterwards only what lies in it, or outside it, is drawn.
    void beginMask();
    void endMask(bool inverted);
    void dropMask();

    /// What is drawn between these calls appears as one picture with that opacity (a scene fading in).
    void beginGroup();
    void endGroup(float opacity);

    /// The last picture, for screenshots.
    Bitmap readBack() const;
    int drawCalls() const { return drawCalls_; }
    bool available() const { return available_; }

    /// From pixels of the real window to window points, for input.
    Vec2 toDesign(Vec2 pixel) const;

private:
    friend class Window;
    struct Run {
        const Texture* texture;
        Blend blend;
        Paint paint;
    };
    void flush();
    bool open();
    void close();
    void applyClip();

    std::vector<Vertex> vertices_;
    std::vector<Rect> clips_;
    Run run_{};
    int drawCalls_ = 0;
    int width_ = 0;
    int height_ = 0;
    int maskDepth_ = 0;
    bool available_ = false;
    struct Gl;
    Gl* gl_ = nullptr;
};

}  // namespace engine
