/*
 * Collects quads in design units, y up, and draws them in as few calls as it can. picture, fill
 * and triangle take four vertices each from `room`, which groups them into runs of equal texture,
 * paint and clip; `flush` has the runs arranged and sends them. Masks and groups change state that
 * runs don't record, so they flush first. A frame goes from begin to end into a texture of its
 * own, which show copies to the window. While `drawing_` is false nothing is queued, but clips and
 * masks are still counted so that their pairs match.
 */
#include "engine/render/Renderer.h"

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>

#include <algorithm>
#include <climits>
#include <cmath>
#include <cstddef>
#include <ranges>
#include <span>
#include <tuple>

#include "engine/base/Log.h"
#include "engine/core/Director.h"

namespace engine {
namespace {

constexpr int kMaxVertices = 65536;  // what 16-bit indices reach
constexpr int kMaxMasks = 8;         // one bit of the stencil buffer each

// Colours are premultiplied by their alpha, so that adding and covering quads share one blend function.
constexpr const char* kVertexShader = R"(
attribute vec2 place; attribute vec2 texel; attribute vec4 tint;
uniform vec4 view;  // scale, offset
varying vec2 at; varying lowp vec4 colour;
void main() { gl_Position = vec4(place * view.xy + view.zw, 0.0, 1.0); at = texel; colour = tint; })";
constexpr const char* kFragmentShader = R"(
precision mediump float;
uniform sampler2D picture; varying vec2 at; varying lowp vec4 colour;
void main() { gl_FragColor = texture2D(picture, at) * colour; })";
constexpr const char* kGrayShader = R"(
precision mediump float;
uniform sampler2D picture; varying vec2 at; varying lowp vec4 colour;
void main() {
    vec4 c = texture2D(picture, at) * colour;
    gl_FragColor = vec4(vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))), c.a);
})";

// A shader that doesn't compile isn't noticed here; it makes the link in `build` fail.
GLuint compile(GLenum kind, const char* source) {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    return shader;
}

Color premultiplied(Color c, Blend blend) {
    // Adding 127 rounds to the nearest: 255 at alpha 128 gives 32767 / 255 = 128.
    const auto times = [&](int v) { return static_cast<std::uint8_t>((v * c.a + 127) / 255); };
    // With alpha 0 the blend function leaves the background at full weight, so the colour is added
    // to it.
    return {times(c.r), times(c.g), times(c.b), blend == Blend::Add ? std::uint8_t{0} : c.a};
}

Rect cut(const Rect& a, const Rect& b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    // Rectangles that don't meet give a size of 0. A negative one would be an error for glScissor.
    return {x, y, std::max(0.0f, std::min(a.maxX(), b.maxX()) - x), std::max(0.0f, std::min(a.maxY(), b.maxY()) - y)};
}

/// Whether the quad with that corner and these two sides lies wholly beside the rectangle.
bool isOutside(const Rect& rect, Vec2 corner, Vec2 across, Vec2 up) {
    // Tests the box around the quad, so a turned quad near a corner may count as inside though it
    // shows nothing. That costs a quad but never loses one.
    const Vec2 middle = corner + (across + up) * 0.5f;
    const Vec2 reach = Vec2{std::abs(across.x) + std::abs(up.x), std::abs(across.y) + std::abs(up.y)} * 0.5f;
    return middle.x + reach.x < rect.x || middle.x - reach.x > rect.maxX() || middle.y + reach.y < rect.y ||
           middle.y - reach.y > rect.maxY();
}

Rect boundsOf(std::span<const Vertex> vertices) {
    // An empty span would give infinite bounds; each run that gets here has at least four
    // vertices.
    Vec2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
    for (const Vertex& vertex : vertices) {
        low = {std::min(low.x, vertex.x), std::min(low.y, vertex.y)};
        high = {std::max(high.x, vertex.x), std::max(high.y, vertex.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool overlap(const Rect& a, const Rect& b) {
    // Edges that only touch don't count, so neighbours side by side can share a layer.
    return a.x < b.maxX() && b.x < a.maxX() && a.y < b.maxY() && b.y < a.maxY();
}

}  // namespace

struct Renderer::Gl {
    struct Program {
        GLuint id = 0;
        GLint view = 0;
    };
    // flush uses the paint's number as the index, so the order here must follow the enum.
    Program programs[2];  // by Paint
    GLuint vertices = 0;
    GLuint indices = 0;
    GLuint white = 0;
    struct Target {
        GLuint buffer = 0;
        GLuint texture = 0;
    };
    Target frame;  // what is drawn into; it outlives the swap, for screenshots
    Target group;
    GLuint stencil = 0;  // of both
    int frameWidth = 0;
    int frameHeight = 0;
    // Textures given up during a frame. Queued runs may still name them, so they wait for `end`.
    std::vector<GLuint> discarded;

    /// A run on its way to the card.
    struct Placed {
        const Run* run;
        Rect covers;
        int layer;  // it covers runs of lower layers only, and those of its own layer that are drawn in one call with
                    // it
    };
    std::vector<Placed> placed;  // these are kept for their memory
    std::vector<Vertex> sorted;
    std::vector<Run> calls;

    // Two runs with equal state can share a call. The tuple holds references, so the run must
    // outlive it.
    static auto stateOf(const Run& run) {
        return std::tie(run.clip.x, run.clip.y, run.clip.width, run.clip.height, run.paint, run.texture);
    }

    /// Fills `sorted` and `calls` so that they give the same picture in fewer calls. What doesn't overlap may be drawn
    /// in any order: the frames of all rows of a list, then all their icons, then all their texts.
    void arrange(const std::vector<Run>& runs, const Vertex* vertices) {
        // Two rows of a frame A with an icon B on it come as A B A B. They get layers 0 1 0 1, are
        // sorted to A A B B and take two calls instead of four.
        placed.clear();
        for (const Run& run : runs) {
            Placed next{&run, boundsOf({vertices + run.first, vertices + run.first + run.count}), 0};
            for (const Placed& before : placed | std::views::reverse) {
                // A run on a lower layer can't raise this one any more. An overlapping run of
                // equal state may share the layer, since both end up in one call in their old
                // order; any other pushes this one a layer higher.
                if (before.layer < next.layer || !overlap(before.covers, next.covers)) continue;
                next.layer = before.layer + (stateOf(*before.run) != stateOf(run));
            }
            int shared = INT_MAX;  // the lowest layer from there on that has a call for it already
            // Moving up is allowed: whatever this run overlaps is on `next.layer` or below. It
            // saves a call when a higher layer has one of equal state.
            for (const Placed& before : placed) {
                if (before.layer < next.layer || before.layer >= shared) continue;
                if (stateOf(*before.run) == stateOf(run)) shared = before.layer;
            }
            if (shared != INT_MAX) next.layer = shared;
            placed.push_back(next);
        }
        // The sort isn't stable, so `first` comes last in the key to keep the order of painting
        // within a call.
        std::ranges::sort(placed, {}, [](const Placed& one) {
            return std::tuple_cat(std::tie(one.layer), stateOf(*one.run), std::tie(one.run->first));
        });
        sorted.clear();
        calls.clear();
        for (const Placed& one : placed) {
            const Run& run = *one.run;
            // Compares with the last call only, which also joins equal states across the border of
            // two layers.
            if (calls.empty() || stateOf(calls.back()) != stateOf(run)) {
                // `first` counts in `sorted` from here on, no longer in the vertices that came in.
                calls.push_back({run.texture, run.paint, run.clip, static_cast<int>(sorted.size()), 0});
            }
            calls.back().count += run.count;
            sorted.insert(sorted.end(), vertices + run.first, vertices + run.first + run.count);
        }
    }

    bool build(Program& program, const char* fragment) {
        program.id = glCreateProgram();
        const GLuint shaders[] = {compile(GL_VERTEX_SHADER, kVertexShader), compile(GL_FRAGMENT_SHADER, fragment)};
        for (GLuint shader : shaders) glAttachShader(program.id, shader);
        // Locations take effect at the link, so they are bound before it. flush feeds 0, 1 and 2
        // by number.
        glBindAttribLocation(program.id, 0, "place");
        glBindAttribLocation(program.id, 1, "texel");
        glBindAttribLocation(program.id, 2, "tint");
        glLinkProgram(program.id);
        // A shader that is still attached is only marked, and goes with the program.
        for (GLuint shader : shaders) glDeleteShader(shader);
        program.view = glGetUniformLocation(program.id, "view");
        GLint linked = 0;
        glGetProgramiv(program.id, GL_LINK_STATUS, &linked);
        return linked;
    }

    void setView(float scaleX, float scaleY, float x, float y) {
        // A uniform belongs to its program, so each one needs the new view.
        for (const Program& program : programs) {
            glUseProgram(program.id);
            glUniform4f(program.view, scaleX, scaleY, x, y);
        }
    }

    void resizeFrame(int width, int height) {
        if (width == frameWidth && height == frameHeight) return;
        frameWidth = width;
        frameHeight = height;
        glBindRenderbuffer(GL_RENDERBUFFER, stencil);
        // Both targets share this stencil, and all attachments of a framebuffer must be of one
        // size here, so the textures are resized with it.
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8_OES, width, height);
        attach(frame);
        if (group.buffer) attach(group);
    }

    /// Gives a target a texture as large as the frame.
    void attach(Target& target) {
        // A target that exists keeps its names and only gets new storage, whose content is
        // undefined until it is cleared.
        if (!target.buffer) {
            glGenFramebuffers(1, &target.buffer);
            glGenTextures(1, &target.texture);
        }
        glBindTexture(GL_TEXTURE_2D, target.texture);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, frameWidth, frameHeight, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
        // Textures whose sides aren't powers of two need clamping and no mipmaps in this version
        // of GL.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        glBindFramebuffer(GL_FRAMEBUFFER, target.buffer);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target.texture, 0);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, stencil);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, stencil);
    }
};

Renderer& Renderer::instance() {
    // Never destroyed: textures held by other statics reach it at the very end.
    static Renderer& renderer = *new Renderer;
    return renderer;
}

Renderer::Renderer() = default;

bool Renderer::open() {
    // Held locally until all is built, so a failure leaves `gl_` null.
    auto gl = std::make_unique<Gl>();
    if (!gl->build(gl->programs[0], kFragmentShader) || !gl->build(gl->programs[1], kGrayShader)) {
        log("the graphics driver refuses the shaders");
        return false;
    }
    std::vector<GLushort> indices;
    indices.reserve(kMaxVertices / 4 * 6);
    for (int i = 0; i < kMaxVertices; i += 4) {
        // Two triangles for corners in the order lower left, lower right, upper left, upper right;
        // whoever fills a quad must keep to it. The last index is 65532 + 3 = 65535, which just
        // fits.
        for (int corner : {0, 1, 2, 2, 1, 3}) indices.push_back(static_cast<GLushort>(i + corner));
    }
    glGenBuffers(1, &gl->vertices);
    glGenBuffers(1, &gl->indices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, gl->indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(GLushort)), indices.data(),
                 GL_STATIC_DRAW);
    const std::uint32_t white = 0xFFFFFFFF;
    glGenTextures(1, &gl->white);
    glBindTexture(GL_TEXTURE_2D, gl->white);
    // One white pixel lets plain colours use the same shader as pictures.
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, &white);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glGenRenderbuffers(1, &gl->stencil);
    // Sized once, since `room` hands out pointers into it.
    vertices_.resize(kMaxVertices);
    gl_ = gl.release();
    // Counted at open and at close, so a number kept from an earlier context no longer matches.
    ++context_;
    return true;
}

void Renderer::close() {
    delete gl_;  // what it names dies with the context
    gl_ = nullptr;
    ++context_;
}

void Renderer::begin(int pixelWidth, int pixelHeight) {
    const Size design = Director::kWindow;
    drawing_ = gl_ && pixelWidth > 0 && pixelHeight > 0;
    // Without a context the design size stands in, which gives scale 1 and no border, so toDesign
    // and snap still work.
    width_ = drawing_ ? pixelWidth : static_cast<int>(design.width);
    height_ = drawing_ ? pixelHeight : static_cast<int>(design.height);
    // The smaller ratio shows the whole design with borders around it. A design of 1000 x 500 on
    // 2000 x 1200 pixels gets scale 2 and the corner (0, 100).
    scale_ = std::min(width_ / design.width, height_ / design.height);
    corner_ = {std::round((width_ - design.width * scale_) / 2), std::round((height_ - design.height * scale_) / 2)};
    drawCalls_ = 0;
    // The bottom entry is the whole design. popClip never removes it, so there is a clip to read
    // at all times.
    clips_.assign(1, Rect{0, 0, design.width, design.height});
    masks_.clear();
    stateChanged_ = true;
    if (!drawing_) return;
    gl_->resizeFrame(width_, height_);
    glBindFramebuffer(GL_FRAMEBUFFER, gl_->frame.buffer);
    glViewport(0, 0, width_, height_);
    // glClear obeys the scissor and the stencil mask, so both are opened up before it.
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, 1);
    glStencilMask(0xFF);
    glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    glEnable(GL_SCISSOR_TEST);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    // Maps design units to the range -1 to 1. In the example above y 0 becomes 200 / 1200 - 1,
    // which is pixel row 100.
    gl_->setView(2 * scale_ / width_, 2 * scale_ / height_, 2 * corner_.x / width_ - 1, 2 * corner_.y / height_ - 1);
    useMasks(0);
}

void Renderer::end() {
    if (!drawing_) return;
    // Before the deletion, because queued runs may use the discarded textures.
    flush();
    drawing_ = false;
    if (!gl_->discarded.empty()) {
        glDeleteTextures(static_cast<GLsizei>(gl_->discarded.size()), gl_->discarded.data());
        gl_->discarded.clear();
    }
    glFlush();  // off screen no swap does it
}

void Renderer::show() {
    if (!gl_) return;
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_STENCIL_TEST);
    glDisable(GL_BLEND);
    // The corners below run from 0 to 1, which this view spreads over the whole window. begin sets
    // this and the other state anew.
    gl_->setView(2, 2, -1, -1);
    drawing_ = true;
    // startRun needs a clip to read; with the scissor test off, an empty one hides nothing.
    clips_.assign(1, {});
    stateChanged_ = true;
    const Vertex corners[4] = {{0, 0, 0, 0, {}}, {1, 0, 1, 0, {}}, {0, 1, 0, 1, {}}, {1, 1, 1, 1, {}}};
    std::copy_n(corners, 4, room(gl_->frame.texture, Paint::Normal));
    const int drawCalls = drawCalls_;
    flush();
    // The copy to the window isn't counted.
    drawCalls_ = drawCalls;
    drawing_ = false;
}

void Renderer::discard(unsigned texture) {
    if (drawing_) {
        gl_->discarded.push_back(texture);
    } else if (gl_) {
        // Without a context there is nothing to delete, as the name went with it.
        glDeleteTextures(1, &texture);
    }
}

void Renderer::startRun(unsigned texture, Paint paint) {
    stateChanged_ = false;
    const Rect& clip = clips_.back();
    if (!runs_.empty()) {
        const Run& last = runs_.back();
        // The clip may have been pushed and popped with nothing drawn in between; then the last
        // run simply goes on.
        if (last.texture == texture && last.paint == paint && last.clip == clip) return;
    }
    runs_.push_back({texture, paint, clip, used_, 0});
}

inline Vertex* Renderer::room(unsigned texture, Paint paint) {
    // Vertices come in fours and the limit is a multiple of 4, so equality can't be jumped over.
    if (used_ == kMaxVertices) flush();
    // `runs_` is empty only while `stateChanged_` is set, so that flag must be tested before
    // back() is called. The caller must fill all four vertices before it asks for more room.
    if (stateChanged_ || runs_.back().texture != texture || runs_.back().paint != paint) startRun(texture, paint);
    Vertex* room = vertices_.data() + used_;
    used_ += 4;
    runs_.back().count += 4;
    return room;
}

void Renderer::flush() {
    if (used_ > 0) {
        gl_->arrange(runs_, vertices_.data());
        glBindBuffer(GL_ARRAY_BUFFER, gl_->vertices);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, gl_->indices);
        // The runs cover all used vertices, so `sorted` holds just as many.
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(used_ * sizeof(Vertex)), gl_->sorted.data(),
                     GL_STREAM_DRAW);
        // While a buffer is bound, GL takes these pointers as byte offsets into it.
        const auto member = [](std::size_t offset) { return reinterpret_cast<const void*>(offset); };
        glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), member(offsetof(Vertex, x)));
        glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), member(offsetof(Vertex, u)));
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), member(offsetof(Vertex, color)));
        for (GLuint i = 0; i < 3; ++i) glEnableVertexAttribArray(i);
        // Null at first, so the first call sets everything: other code may have changed the
        // program or scissor since the last flush.
        const Run* last = nullptr;  // a driver checks all its state anew after each call, needless or not
        for (const Run& run : gl_->calls) {
            // Both edges are rounded and the size is their difference, so clips side by side meet
            // without a gap. At scale 1.5 without a border, a clip from 1 to 2 covers pixels 2 to
            // 3, and one from 2 to 3 covers 3 to 5.
            const float left = std::round(corner_.x + run.clip.x * scale_),
                        bottom = std::round(corner_.y + run.clip.y * scale_);
            if (!last || last->clip != run.clip)
                glScissor(static_cast<GLint>(left), static_cast<GLint>(bottom),
                          static_cast<GLsizei>(std::round(corner_.x + run.clip.maxX() * scale_) - left),
                          static_cast<GLsizei>(std::round(corner_.y + run.clip.maxY() * scale_) - bottom));
            if (!last || last->paint != run.paint) glUseProgram(gl_->programs[static_cast<int>(run.paint)].id);
            last = &run;
            glBindTexture(GL_TEXTURE_2D, run.texture);
            // Four vertices make six indices: a run that starts at vertex 8 starts at index 12,
            // byte 24.
            glDrawElements(GL_TRIANGLES, run.count / 4 * 6, GL_UNSIGNED_SHORT,
                           member(static_cast<std::size_t>(run.first / 4 * 6) * sizeof(GLushort)));
            ++drawCalls_;
        }
    }
    used_ = 0;
    runs_.clear();
    stateChanged_ = true;
}

void Renderer::picture(const Texture* texture, const Rect& source, const Rect& target, const Affine& world, Color color,
                       bool flipX, Blend blend, Paint paint) {
    if (!drawing_ || color.a == 0) return;
    const float perX = 1.0f / static_cast<float>(texture->width()), perY = 1.0f / static_cast<float>(texture->height());
    float left = source.x * perX, right = source.maxX() * perX;
    float top = source.y * perY, bottom = source.maxY() * perY;
    if (flipX) std::swap(left, right);
    const Vec2 corner = world(target.origin());
    // The target's sides as vectors without the translation, so turning and skewing carry over to
    // all four corners.
    const Vec2 across{world.a * target.width, world.b * target.width};
    const Vec2 up{world.c * target.height, world.d * target.height};
    // Most rows of a long list are clipped away, and each would cost a few draw calls.
    if (isOutside(clips_.back(), corner, across, up)) return;
    const Color tint = premultiplied(color, blend);
    Vertex* v = room(texture->handle(), paint);
    // Texture rows count down while places count up, so the lower corners take `bottom`.
    v[0] = {corner.x, corner.y, left, bottom, tint};
    v[1] = {corner.x + across.x, corner.y + across.y, right, bottom, tint};
    v[2] = {corner.x + up.x, corner.y + up.y, left, top, tint};
    v[3] = {corner.x + across.x + up.x, corner.y + across.y + up.y, right, top, tint};
}

void Renderer::fill(const Rect& rect, const Affine& world, Color color) {
    if (!drawing_ || color.a == 0) return;
    const Vec2 corners[4] = {
        {rect.x, rect.y}, {rect.maxX(), rect.y}, {rect.x, rect.maxY()}, {rect.maxX(), rect.maxY()}};
    const Color tint = premultiplied(color, Blend::Normal);
    Vertex* v = room(gl_->white, Paint::Normal);
    for (Vec2 corner : corners) {
        const Vec2 p = world(corner);
        *v++ = {p.x, p.y, 0, 0, tint};
    }
}

void Renderer::triangle(Vec2 a, Vec2 b, Vec2 c, const Affine& world, Color color) {
    if (!drawing_) return;
    const Color tint = premultiplied(color, Blend::Normal);
    Vertex* v = room(gl_->white, Paint::Normal);
    // The third corner is given twice, which makes the quad's second triangle empty.
    for (Vec2 corner : {a, b, c, c}) {
        const Vec2 p = world(corner);
        *v++ = {p.x, p.y, 0, 0, tint};
    }
}

void Renderer::pushClip(const Rect& window) {
    if (clips_.empty()) clips_.push_back(window);  // nothing was begun
    // An inner clip can narrow the outer one but not widen it. No flush is needed, since each run
    // carries its clip.
    clips_.push_back(cut(clips_.back(), window));
    stateChanged_ = true;
}

void Renderer::popClip() {
    if (!expect(clips_.size() > 1, "Renderer::popClip", "a clip was pushed")) return;
    clips_.pop_back();
    stateChanged_ = true;
}

// Mask number n is bit n of the stencil buffer. `writing` is the bit being drawn, or 0.
void Renderer::useMasks(unsigned writing) {
    // A plain mask wants its bit set, an inverted one wants it clear. With a plain mask 0 and an
    // inverted mask 1, tested is 3 and wanted is 1.
    unsigned tested = 0, wanted = 0;
    for (std::size_t i = 0; i < masks_.size() && i < kMaxMasks; ++i) {
        // The bit being drawn isn't tested, but the older ones are, so a new mask stays within
        // those around it.
        if (writing == 1u << i) continue;
        tested |= 1u << i;
        if (!masks_[i]) wanted |= 1u << i;
    }
    (tested || writing) ? glEnable(GL_STENCIL_TEST) : glDisable(GL_STENCIL_TEST);
    // The test ignores `writing`, which lies outside `tested`; it is in the reference because
    // GL_REPLACE stores that value, limited to this bit by the stencil mask.
    glStencilFunc(GL_EQUAL, static_cast<GLint>(wanted | writing), tested);
    glStencilMask(writing);
    glStencilOp(GL_KEEP, GL_KEEP, writing ? GL_REPLACE : GL_KEEP);
    const GLboolean colours = writing ? GL_FALSE : GL_TRUE;
    glColorMask(colours, colours, colours, colours);
}

void Renderer::beginMask() {
    // Counted even when nothing is drawn or all bits are taken, so that endMask and dropMask find
    // their entry.
    masks_.push_back(false);
    if (!drawing_ || masks_.size() > kMaxMasks) return;
    // What is queued still belongs under the old stencil state. From here on the quads' area
    // counts, not their alpha, as the shaders discard no pixel.
    flush();
    useMasks(1u << (masks_.size() - 1));
}

void Renderer::endMask(bool inverted) {
    if (!expect(!masks_.empty(), "Renderer::endMask", "a mask was begun")) return;
    masks_.back() = inverted;
    if (!drawing_) return;
    // Writes the mask's shape while colours are still off; useMasks then turns them on and starts
    // testing.
    flush();
    useMasks(0);
}

void Renderer::dropMask() {
    if (!expect(!masks_.empty(), "Renderer::dropMask", "a mask was begun")) return;
    const std::size_t bit = masks_.size() - 1;
    masks_.pop_back();
    if (!drawing_) return;
    // The queued quads need the bit, so they are drawn before it is cleared.
    flush();
    if (bit < kMaxMasks) {
        // Clears this bit alone, over the whole frame, or the next mask to get it would begin with
        // the old shape.
        glStencilMask(1u << bit);
        glDisable(GL_SCISSOR_TEST);
        glClear(GL_STENCIL_BUFFER_BIT);
        glEnable(GL_SCISSOR_TEST);
    }
    useMasks(0);
}

void Renderer::beginGroup() {
    if (!drawing_) return;
    flush();
    if (!gl_->group.buffer) gl_->attach(gl_->group);
    // One group at a time: endGroup goes back to the frame, not to an outer group. Only colour is
    // cleared below, because the stencil is shared and the masks in force must hold here too.
    glBindFramebuffer(GL_FRAMEBUFFER, gl_->group.buffer);
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    glEnable(GL_SCISSOR_TEST);
}

void Renderer::endGroup(float opacity) {
    if (!drawing_) return;
    flush();
    glBindFramebuffer(GL_FRAMEBUFFER, gl_->frame.buffer);
    // The group is blended as one picture, so overlapping parts don't show through each other. An
    // opacity of 0.5 gives 127.
    const auto share = static_cast<std::uint8_t>(std::clamp(opacity, 0.0f, 1.0f) * 255);
    // The texture covers the borders as well, so the quad does too: with scale 2, corner (0, 100)
    // and 1200 pixels it reaches from y -50 to 550.
    const float left = -corner_.x / scale_, bottom = -corner_.y / scale_;
    const float right = left + static_cast<float>(width_) / scale_, top = bottom + static_cast<float>(height_) / scale_;
    const Color tint{share, share, share, share};  // the group is premultiplied already
    const Vertex corners[4] = {
        {left, bottom, 0, 0, tint}, {right, bottom, 1, 0, tint}, {left, top, 0, 1, tint}, {right, top, 1, 1, tint}};
    std::copy_n(corners, 4, room(gl_->group.texture, Paint::Normal));
    flush();
}

Bitmap Renderer::readBack() const {
    if (!gl_ || !gl_->frameWidth) return {};
    Bitmap bitmap{gl_->frameWidth, gl_->frameHeight, {}};
    const std::size_t row = static_cast<std::size_t>(bitmap.width) * 4;
    bitmap.rgba.resize(row * static_cast<std::size_t>(bitmap.height));
    glBindFramebuffer(GL_FRAMEBUFFER, gl_->frame.buffer);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, bitmap.width, bitmap.height, GL_RGBA, GL_UNSIGNED_BYTE, bitmap.rgba.data());
    // GL gives the lowest row first, so rows are swapped from both ends. An odd middle row stays
    // in place.
    for (std::size_t top = 0, bottom = static_cast<std::size_t>(bitmap.height) - 1; top < bottom; ++top, --bottom) {
        std::swap_ranges(&bitmap.rgba[top * row], &bitmap.rgba[top * row] + row, &bitmap.rgba[bottom * row]);
    }
    // Makes the picture opaque whatever alpha the blending left.
    for (std::size_t i = 3; i < bitmap.rgba.size(); i += 4) bitmap.rgba[i] = 255;
    return bitmap;
}

Vec2 Renderer::toDesign(Vec2 pixel) const {
    // Pixels count down from the top. With 1200 rows, scale 2 and corner (0, 100), pixel (400,
    // 300) is (200, 400).
    return {(pixel.x - corner_.x) / scale_, (static_cast<float>(height_) - pixel.y - corner_.y) / scale_};
}

Vec2 Renderer::snap(Vec2 point) const {
    // The border is left out because it is a whole number of pixels. At scale 1.5, 3 becomes 4.5,
    // then 5, and comes back as 3.33.
    return {std::round(point.x * scale_) / scale_, std::round(point.y * scale_) / scale_};
}

}  // namespace engine
