#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "engine/render/Texture.h"

namespace engine {

/// A character's picture on a page of the glyph atlas.
struct Glyph {
    const Texture* page = nullptr;  // null for a blank
    Rect source;                    // pixels, y down
    Vec2 offset;                    // from the pen to its lower left corner, in pixels
};

/// How a glyph is drawn, in real pixels.
struct GlyphLook {
    float size = 0;
    float outline = 0;  // how far the shape grows on all sides
    float blur = 0;
    bool operator==(const GlyphLook&) const = default;
};

/// A font file: measures without a graphics context, and draws glyphs into the atlas when they are first shown.
class Font {
public:
    /// By file or system name. What the package doesn't have gives its Chinese font.
    static Font& named(std::string_view name);

    /// Whole points, so that letters stand on whole pixels.
    float advance(char32_t character, float size);
    float lineHeight(float size) const;
    float ascent(float size) const;

    /// Stays good until `atlasAge` changes.
    const Glyph& glyph(char32_t character, const GlyphLook& look);
    /// Grows when the atlas is emptied: when it is full, or the window is a new one.
    static unsigned atlasAge();

    explicit Font(const std::string& file);
    ~Font();

private:
    struct Face;
    std::unique_ptr<Face> face_;
};

}  // namespace engine
