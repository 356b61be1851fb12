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
/// Coordinates are window points; colours and bitmaps have straight alpha. Without a graphics context (a headless test
/// that doesn't look) everything here does nothing, quickly.
class Renderer {
public:
    static Renderer& instance();

    /// Begins a picture of the given size in pixels: the design size is shown whole, scaled evenly, with black bars.
    /// A size of 0 draws nothing, as does a missing graphics context.
    void begin(int pixelWidth, int pixelHeight);
    void end();

    /// The part `source` (texture pixels) of a texture, drawn over `target` in local space.
    void picture(const Texture* texture, const Rect& source, const Rect& target, const Affine& world, Color color,
                 bool flipX = false, Blend blend = Blend::Normal, Paint paint = Paint::Normal);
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

    /// What is drawn between these calls appears as one picture with that opacity (a scene fading in). Groups
    /// don't nest.
    void beginGroup();
    void endGroup(float opacity);

    /// The last picture, for screenshots.
    Bitmap readBack() const;
    /// Of the last picture.
    int drawCalls() const { return drawCalls_; }
    /// Whether what is drawn now goes anywhere.
    bool isDrawing() const { return drawing_; }

    /// From pixels of the real window (y down) to window points, for input.
    Vec2 toDesign(Vec2 pixel) const;
    /// Real pixels per point.
    float pixelScale() const { return scale_; }
    /// The nearest window point that lies on the corner of a real pixel: text starts there.
    Vec2 snap(Vec2 point) const;

private:
    friend class Window;
    friend class Texture;
    struct Gl;
    /// Quads in a row that are drawn in one call.
    struct Run {
        unsigned texture;
        Paint paint;
        Rect clip;
        int first;
        int count;
    };
    Renderer();
    ~Renderer() = delete;
    /// Takes over the current graphics context; `close` gives it back.
    bool open();
    void close();
    /// Copies the last picture to the window.
    void show();
    /// Deletes a texture once nothing waits to be drawn with it.
    void discard(unsigned texture);
    /// Room for one quad in that state.
    Vertex* room(unsigned texture, Paint paint);
    void startRun(unsigned texture, Paint paint);
    void flush();
    void useMasks(unsigned writing);

    std::vector<Vertex> vertices_;
    std::vector<Run> runs_;
    std::vector<Rect> clips_;
    std::vector<bool> masks_;  // inverted?
    int used_ = 0;
    int drawCalls_ = 0;
    int width_ = 0;
    int height_ = 0;
    float scale_ = 1;
    Vec2 corner_;  // lower left corner of the design area, in pixels
    bool drawing_ = false;
    bool stateChanged_ = true;
    unsigned context_ = 0;  // counts the contexts; textures of an older one are gone
    Gl* gl_ = nullptr;
};

}  // namespace engine
