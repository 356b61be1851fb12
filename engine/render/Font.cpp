/*
 * Finds fonts by name, measures characters and hands out glyph pictures, with outline or blur,
 * from shared texture pages. A glyph starts as FreeType's coverage, is grown and blurred, becomes
 * white RGBA and is copied to a page, where it is remembered by font, character and look. When the
 * pages are full or the newest is no longer current, the whole atlas is emptied and its age goes
 * up. Whoever keeps glyphs must therefore compare `atlasAge` and fetch them again after a change.
 * Without a usable font, widths are estimated and glyphs are empty.
 */
#include "engine/render/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H

#include <algorithm>
#include <cmath>
#include <map>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/io/Files.h"

namespace engine {
namespace {

constexpr const char* kPackagedFont = "zhunyuan.ttf";
constexpr int kPageSide = 1024;
// A page takes 1024 * 1024 * 4 bytes, so all of them together stay within 64 MiB.
constexpr std::size_t kMaxPages = 16;
constexpr std::size_t kKeptShapes = 600;

FT_Library library() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made)) log("no text: FreeType doesn't start");
        return made;
    }();
    return library;
}

struct GlyphKey {
    const void* font;
    char32_t character;
    GlyphLook look;
    bool operator==(const GlyphKey&) const = default;
};
struct GlyphHash {
    std::size_t operator()(const GlyphKey& key) const {
        std::size_t hash = std::hash<const void*>()(key.font) ^ key.character;
        for (float value : {key.look.size, key.look.outline, key.look.blur}) {
            // Multiplying between the values makes their order count, so that an outline of 2
            // without blur and a blur of 2 without outline normally hash apart.
            hash = hash * 0x9E3779B97F4A7C15u + std::hash<float>()(value);
        }
        return hash;
    }
};

/// All glyphs on screen: pages that fill in rows and grow in number.
class Atlas {
public:
    static Atlas& instance() {
        static Atlas atlas;
        return atlas;
    }

    // Checks the newest page before answering, so the number already counts a clearing that is
    // due. `find` calls it for this check alone.
    unsigned age() {
        if (!pages_.empty() && !pages_.back()->isCurrent()) clear();
        return age_;
    }

    const Glyph* find(const GlyphKey& key) {
        age();
        const auto found = glyphs_.find(key);
        return found != glyphs_.end() ? &found->second : nullptr;
    }

    // An empty picture, or one too large for a page, is remembered as an empty glyph and so isn't
    // made again. The reference holds until the atlas is cleared, as the map doesn't move its
    // entries when it grows.
    const Glyph& add(const GlyphKey& key, const Bitmap& picture, Vec2 offset) {
        Glyph glyph;
        if (!picture.empty() && place(picture.width, picture.height)) {
            pages_.back()->update(x_, y_, picture);
            glyph = {pages_.back(),
                     {static_cast<float>(x_), static_cast<float>(y_), static_cast<float>(picture.width),
                      static_cast<float>(picture.height)},
                     offset};
            // One pixel stays free to the right and above the next row, so that smooth sampling
            // doesn't pick up a neighbour.
            x_ += picture.width + 1;
            rowHeight_ = std::max(rowHeight_, picture.height + 1);
        }
        return glyphs_.insert_or_assign(key, glyph).first->second;
    }

private:
    /// Moves the free corner to where the picture fits.
    bool place(int width, int height) {
        if (width > kPageSide || height > kPageSide) return false;
        // At 1000 across, a picture 40 wide would end at 1040, so it opens a new row beyond the
        // tallest picture of this one.
        if (x_ + width > kPageSide) {
            x_ = 0;
            y_ += rowHeight_;
            rowHeight_ = 0;
        }
        if (!pages_.empty() && y_ + height <= kPageSide) return true;
        // Only the last page takes pictures. Where a seventeenth would be due, everything is
        // dropped instead, and glyphs handed out before are stale.
        if (pages_.size() == kMaxPages) clear();
        pages_.push_back(Texture::create({kPageSide, kPageSide, std::vector<std::uint8_t>(kPageSide * kPageSide * 4)}));
        x_ = y_ = rowHeight_ = 0;
        return pages_.back() != nullptr;
    }
    void clear() {
        glyphs_.clear();
        pages_.clear();
        ++age_;
    }

    std::unordered_map<GlyphKey, Glyph, GlyphHash> glyphs_;
    std::vector<Ref<Texture>> pages_;
    int x_ = 0;
    int y_ = 0;
    int rowHeight_ = 0;
    unsigned age_ = 1;
};

/// Lets a shape reach `radius` pixels further on all sides. (Stroking its curves takes ten times as long.)
void grow(std::vector<std::uint8_t>& coverage, int width, int height, float radius) {
    // Read from a copy, or pixels that have just grown would grow again.
    const std::vector<std::uint8_t> shape = coverage;
    const int reach = static_cast<int>(std::ceil(radius));
    for (int dy = -reach; dy <= reach; ++dy) {
        for (int dx = -reach; dx <= reach; ++dx) {
            // A round brush with a soft edge.
            const float weight = radius + 1 - std::hypot(static_cast<float>(dx), static_cast<float>(dy));
            if (weight <= 0) continue;
            // In 256ths, so that full weight leaves a value unchanged after the shift. With a
            // radius of 2, the pixel at (1, 2) is 2.24 away, weighs 0.76 and gets a share of 195.
            const int share = static_cast<int>(std::min(weight, 1.0f) * 256);
            // These limits, and those of the rows below, keep the source pixel inside the picture.
            const int left = std::max(0, -dx), right = std::min(width, width - dx);
            for (int y = std::max(0, -dy); y < std::min(height, height - dy); ++y) {
                const std::uint8_t* from = &shape[static_cast<std::size_t>((y + dy) * width)];
                std::uint8_t* to = &coverage[static_cast<std::size_t>(y * width)];
                for (int x = left; x < right; ++x) {
                    to[x] = std::max(to[x], static_cast<std::uint8_t>(from[x + dx] * share >> 8));
                }
            }
        }
    }
}

/// Spreads coverage over `radius` pixels: two passes of a running mean, near enough to a soft brush.
void blur(std::vector<std::uint8_t>& coverage, int width, int height, int radius) {
    std::vector<std::uint8_t> line(static_cast<std::size_t>(std::max(width, height)));
    // Averages one row or column; `stride` is the step between its pixels. What lies outside
    // counts as 0, so a shape needs an empty margin to fade into.
    const auto mean = [&](std::uint8_t* first, int count, int stride) {
        int sum = 0;
        // Starts before the first pixel to fill the window. Each step adds the pixel that enters
        // and takes away the one that leaves, so the work doesn't grow with the radius. With
        // radius 2, a lone 255 becomes 51 on five pixels.
        for (int i = -radius; i < count; ++i) {
            if (i + radius < count) sum += first[(i + radius) * stride];
            if (i - radius - 1 >= 0) sum -= first[(i - radius - 1) * stride];
            if (i >= 0) line[static_cast<std::size_t>(i)] = static_cast<std::uint8_t>(sum / (2 * radius + 1));
        }
        // Written back only now, because the sum still had to subtract the old values.
        for (int i = 0; i < count; ++i) first[i * stride] = line[static_cast<std::size_t>(i)];
    };
    for (int pass = 0; pass < 2; ++pass) {
        for (int y = 0; y < height; ++y) mean(&coverage[static_cast<std::size_t>(y) * width], width, 1);
        for (int x = 0; x < width; ++x) mean(&coverage[static_cast<std::size_t>(x)], height, width);
    }
}

}  // namespace

struct Font::Face {
    struct Measure {
        unsigned glyph = 0;
        float advance = 1;  // per point of size
    };
    /// A character as the font draws it.
    struct Shape {
        int columns = 0, rows = 0;
        int left = 0, top = 0;  // from the pen
        std::vector<std::uint8_t> coverage;
    };
    FT_Face face = nullptr;
    std::unordered_map<char32_t, Measure> measures;
    std::map<std::pair<char32_t, float>, Shape> shapes;  // the latest: shadow, outline and letter are made of one

    const Shape& shape(char32_t c, float size) {
        // Drops all shapes at once when there are too many. A returned reference holds until then,
        // since a map leaves its entries in place.
        if (shapes.size() > kKeptShapes) shapes.clear();
        const auto [entry, fresh] = shapes.try_emplace({c, size});
        Shape& shape = entry->second;
        // The size goes in as 64ths of a point, 12.5 as 800, and at 72 dots an inch a point is a
        // pixel. A failure leaves the empty shape in the map, so it isn't tried again.
        if (!fresh || !face || FT_Set_Char_Size(face, 0, std::lround(std::clamp(size, 1.0f, 512.0f) * 64), 72, 72) ||
            FT_Load_Glyph(face, measure(c).glyph, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT | FT_LOAD_RENDER)) {
            return shape;
        }
        const FT_Bitmap& bitmap = face->glyph->bitmap;
        shape = {static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows), face->glyph->bitmap_left,
                 face->glyph->bitmap_top};
        for (int y = 0; y < shape.rows; ++y) {
            // FreeType's rows may be longer than the picture is wide; `pitch` steps over the rest,
            // and the copy is packed tight.
            const std::uint8_t* row = bitmap.buffer + y * bitmap.pitch;
            shape.coverage.insert(shape.coverage.end(), row, row + shape.columns);
        }
        return shape;
    }

    const Measure& measure(char32_t c) {
        const auto [entry, fresh] = measures.try_emplace(c);
        Measure& measure = entry->second;
        if (!fresh) return measure;
        if (!face) {
            measure.advance = c < 0x2E80 ? 0.5f : 1;  // layouts stay sensible without a font
            return measure;
        }
        measure.glyph = FT_Get_Char_Index(face, c);
        if (!measure.glyph && c == U'⭐') measure.glyph = FT_Get_Char_Index(face, U'★');  // text fonts have no emoji
        FT_Fixed units = 0;
        // Unscaled, the advance comes in font units: 1024 of 2048 to the em is 0.5 for each point
        // of size. If it fails, the default of 1 stays.
        if (!FT_Get_Advance(face, measure.glyph, FT_LOAD_NO_SCALE, &units)) {
            measure.advance = static_cast<float>(units) / static_cast<float>(face->units_per_EM);
        }
        return measure;
    }
};

Font::Font(const std::string& file) : face_(std::make_unique<Face>()) {
    if (file.empty()) return;
    // By its path: FreeType maps the file, of which only the glyphs in use get into memory.
    if (FT_New_Face(library(), Files::instance().fullPath(file).c_str(), 0, &face_->face) ||
        !FT_IS_SCALABLE(face_->face) || !face_->face->units_per_EM) {
        log("%s: not a font", file.c_str());
        // A null face is the mark of an unusable font, which `named` and the measuring methods
        // test for.
        face_->face = nullptr;
    }
}

Font::~Font() = default;  // the process ends

// Tries the name itself, then the same under fonts/, then the packaged font in both places.
// `files` has one font for each full path, so names that lead to one file share its glyphs;
// `names` remembers where a name led, a fallback included.
Font& Font::named(std::string_view name) {
    static std::map<std::string, std::unique_ptr<Font>, std::less<>> files;
    static std::map<std::string, Font*, std::less<>> names;
    static Font none{""};
    if (const auto known = names.find(name); known != names.end()) return *known->second;
    const Files& search = Files::instance();
    for (const std::string& tried : {std::string(name), "fonts/" + std::string(name), std::string(kPackagedFont),
                                     std::string("fonts/") + kPackagedFont}) {
        // An empty name would turn into "fonts/", a folder, and is passed over in both forms.
        if (tried.empty() || tried.back() == '/' || !search.exists(tried)) continue;
        std::unique_ptr<Font>& font = files[search.fullPath(tried)];
        if (!font) font = std::make_unique<Font>(tried);
        // An unusable file stays in `files` without a face, so it isn't opened again, and the
        // search goes on.
        if (!font->face_->face) continue;
        names.emplace(name, font.get());
        return *font;
    }
    static bool said = false;
    if (!std::exchange(said, true)) log("no font: \"%s\" is missing", kPackagedFont);
    return none;
}

float Font::advance(char32_t character, float size) { return std::round(face_->measure(character).advance * size); }

float Font::ascent(float size) const {
    const FT_Face face = face_->face;
    return face ? std::round(size * static_cast<float>(face->ascender) / face->units_per_EM) : size;
}

float Font::lineHeight(float size) const {
    const FT_Face face = face_->face;
    // FreeType's descender is negative below the baseline, hence the minus. At size 20 with 880
    // and -120 of 1000 units, 17.6 and 2.4 round to 18 and 2, a line of 20.
    return face ? ascent(size) + std::round(size * static_cast<float>(-face->descender) / face->units_per_EM) : size;
}

const Glyph& Font::glyph(char32_t character, const GlyphLook& look) {
    const GlyphKey key{this, character, look};
    if (const Glyph* known = Atlas::instance().find(key)) return *known;
    const auto& [columns, rows, left, top, shape] = face_->shape(character, look.size);
    // A space, or a character that couldn't be drawn, is remembered as an empty glyph.
    if (shape.empty()) return Atlas::instance().add(key, {}, {});
    const int soft = static_cast<int>(std::lround(look.blur / 2));  // of one pass; two reach twice as far
    // The margin that outline and blur need on each side, or they would be cut off: blur 4 and
    // outline 1.5 give 2 * 2 + 2, which is 6.
    const int rim = 2 * soft + static_cast<int>(std::ceil(look.outline));
    const int width = columns + 2 * rim, height = rows + 2 * rim;
    std::vector<std::uint8_t> coverage(static_cast<std::size_t>(width) * height);
    for (int y = 0; y < rows; ++y) std::copy_n(&shape[y * columns], columns, &coverage[(y + rim) * width + rim]);
    // Growing comes first, so that the blur softens the edge of the outline as well.
    if (look.outline > 0) grow(coverage, width, height, look.outline);
    if (soft > 0) blur(coverage, width, height, soft);
    // White throughout with the shape in alpha alone, so one picture can serve text of any colour.
    Bitmap picture{width, height, std::vector<std::uint8_t>(coverage.size() * 4, 255)};
    for (std::size_t i = 0; i < coverage.size(); ++i) picture.rgba[i * 4 + 3] = coverage[i];
    // The offset leads from the pen to the lower left corner, margin included: top 10, 12 rows and
    // a rim of 6 give -8.
    return Atlas::instance().add(key, picture, {static_cast<float>(left - rim), static_cast<float>(top - rows - rim)});
}

unsigned Font::atlasAge() { return Atlas::instance().age(); }

}  // namespace engine
