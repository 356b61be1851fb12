/*
 * Wraps a Cairo image surface and its context in chainable drawing calls, and supplies the
 * repeatable random numbers and smooth noise that pictures are built from. A shape call replaces
 * the current path; fills and strokes paint that path and leave it in place, so their order
 * decides what covers what. Text becomes a path too, goes through the same fill and stroke, and
 * clears the path when done. The font file name is shared by the threads but the loaded face
 * belongs to one, so the file must be chosen before a thread first draws text.
 */
#include "Canvas.h"

#include <cairo-ft.h>

#include <stdexcept>

namespace art {

Dice::Dice(const std::string& seed) : state_(0xcbf29ce484222325u) {
    for (unsigned char c : seed) state_ = (state_ ^ c) * 0x100000001b3u;
}

std::uint32_t Dice::next() {
    state_ += 0x9e3779b97f4a7c15u;
    std::uint64_t z = (state_ ^ (state_ >> 30)) * 0xbf58476d1ce4e5b9u;
    z = (z ^ (z >> 27)) * 0x94d049bb133111ebu;
    return static_cast<std::uint32_t>(z >> 32);
}

// Hashes a grid point to a fixed value from 0 to 1, both included. Unsigned arithmetic lets
// negative coordinates wrap.
static double lattice(int x, int y, unsigned seed) {
    std::uint32_t h =
        static_cast<std::uint32_t>(x) * 374761393u + static_cast<std::uint32_t>(y) * 668265263u + seed * 69069u;
    h = (h ^ (h >> 13)) * 1274126177u;
    return ((h ^ (h >> 16)) & 0xffff) / 65535.0;
}

// Octave i counts half as much as the one before and is 2.03 times finer. Dividing by the summed
// weight (1.75 for three octaves) keeps the result in range, so at least one octave is needed.
double noise(double x, double y, int octaves, unsigned seed) {
    double sum = 0, weight = 0, amplitude = 1;
    for (int i = 0; i < octaves; ++i, amplitude /= 2, x *= 2.03, y *= 2.03) {
        int ix = static_cast<int>(std::floor(x)), iy = static_cast<int>(std::floor(y));
        double fx = x - ix, fy = y - iy;
        fx = fx * fx * (3 - 2 * fx);
        fy = fy * fy * (3 - 2 * fy);
        unsigned s = seed + static_cast<unsigned>(i) * 101;
        double top = lattice(ix, iy, s) * (1 - fx) + lattice(ix + 1, iy, s) * fx;
        double bottom = lattice(ix, iy + 1, s) * (1 - fx) + lattice(ix + 1, iy + 1, s) * fx;
        sum += amplitude * (top * (1 - fy) + bottom * fy);
        weight += amplitude;
    }
    return sum / weight;
}

static std::string fontFile;

void Canvas::useFont(const std::string& file) { fontFile = file; }

/// FreeType faces are not shared between threads.
static cairo_font_face_t* font() {
    struct Face {
        FT_Library library = nullptr;
        FT_Face face = nullptr;
        cairo_font_face_t* cairo = nullptr;
        Face() {
            if (FT_Init_FreeType(&library) || FT_New_Face(library, fontFile.c_str(), 0, &face))
                throw std::runtime_error("cannot read the font " + fontFile);
            cairo = cairo_ft_font_face_create_for_ft_face(face, FT_LOAD_NO_HINTING);
        }
    };
    thread_local Face* face = new Face;  // lives as long as its thread may draw
    return face->cairo;
}

Canvas::Canvas(int w, int h)
    : surface_(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, w, h)), width(w), height(h), cr(cairo_create(surface_)) {
    cairo_set_line_join(cr, CAIRO_LINE_JOIN_ROUND);
    cairo_set_line_cap(cr, CAIRO_LINE_CAP_ROUND);
}

Canvas::~Canvas() {
    cairo_destroy(cr);
    cairo_surface_destroy(surface_);
}

Canvas& Canvas::rect(double x, double y, double w, double h, double r) {
    cairo_new_path(cr);
    // A 10 by 4 box asked for radius 5 gets 2, so opposite corners cannot overlap.
    r = std::min({r, w / 2, h / 2});
    if (r <= 0) {
        cairo_rectangle(cr, x, y, w, h);
        return *this;
    }
    cairo_arc(cr, x + w - r, y + r, r, -M_PI / 2, 0);
    cairo_arc(cr, x + w - r, y + h - r, r, 0, M_PI / 2);
    cairo_arc(cr, x + r, y + h - r, r, M_PI / 2, M_PI);
    cairo_arc(cr, x + r, y + r, r, M_PI, M_PI * 1.5);
    cairo_close_path(cr);
    return *this;
}

Canvas& Canvas::plaque(double x, double y, double w, double h, double r) {
    cairo_new_path(cr);
    // Centred on the corner itself and run backwards, the arc bends into the box. The radius is
    // not limited here; callers keep it within half the shorter side.
    cairo_arc_negative(cr, x + w, y, r, M_PI, M_PI / 2);
    cairo_arc_negative(cr, x + w, y + h, r, -M_PI / 2, -M_PI);
    cairo_arc_negative(cr, x, y + h, r, 0, -M_PI / 2);
    cairo_arc_negative(cr, x, y, r, M_PI / 2, 0);
    cairo_close_path(cr);
    return *this;
}

Canvas& Canvas::oval(double x, double y, double rx, double ry) {
    cairo_new_path(cr);
    cairo_save(cr);
    cairo_translate(cr, x, y);
    // A zero scale would put the context into an error state and stop later drawing, hence the
    // minimum. The restore comes before any stroke, so the pen is not stretched with the oval.
    cairo_scale(cr, std::max(rx, 0.01), std::max(ry, 0.01));
    cairo_arc(cr, 0, 0, 1, 0, 2 * M_PI);
    cairo_close_path(cr);
    cairo_restore(cr);
    return *this;
}

Canvas& Canvas::poly(const std::vector<Point>& points, bool close) {
    cairo_new_path(cr);
    for (const Point& p : points) cairo_line_to(cr, p.x, p.y);
    if (close) cairo_close_path(cr);
    return *this;
}

Canvas& Canvas::curve(const std::vector<Point>& p, bool close) {
    cairo_new_path(cr);
    int n = static_cast<int>(p.size());
    // Closed curves wrap round for neighbours, open ones repeat their end points. The list must
    // hold at least one point.
    auto at = [&](int i) { return p[static_cast<std::size_t>(close ? (i + n) % n : std::clamp(i, 0, n - 1))]; };
    cairo_move_to(cr, p[0].x, p[0].y);
    for (int i = 0; i < (close ? n : n - 1); ++i) {
        Point a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
        // A Catmull-Rom segment from b to c as a Bézier curve, its handles a sixth of the
        // neighbours' distance away: for x at -6, 0, 6 and 12 they lie at 2 and 4.
        cairo_curve_to(cr, b.x + (c.x - a.x) / 6, b.y + (c.y - a.y) / 6, c.x - (d.x - b.x) / 6, c.y - (d.y - b.y) / 6,
                       c.x, c.y);
    }
    if (close) cairo_close_path(cr);
    return *this;
}

Canvas& Canvas::star(double x, double y, double outer, double inner, int points) {
    std::vector<Point> p;
    for (int i = 0; i < points * 2; ++i) {
        double r = i % 2 ? inner : outer, t = M_PI * i / points - M_PI / 2;
        p.push_back({x + r * std::cos(t), y + r * std::sin(t)});
    }
    return poly(p);
}

Canvas& Canvas::fill(Colour c) {
    cairo_set_source_rgba(cr, c.r, c.g, c.b, c.a);
    cairo_fill_preserve(cr);
    return *this;
}

static void stops(cairo_pattern_t* p, Colour a, Colour b) {
    cairo_pattern_add_color_stop_rgba(p, 0, a.r, a.g, a.b, a.a);
    cairo_pattern_add_color_stop_rgba(p, 1, b.r, b.g, b.b, b.a);
}

Canvas& Canvas::fill(Colour top, Colour bottom) {
    double x1, y1, x2, y2;
    cairo_path_extents(cr, &x1, &y1, &x2, &y2);
    cairo_pattern_t* p = cairo_pattern_create_linear(0, y1, 0, y2);
    stops(p, top, bottom);
    cairo_set_source(cr, p);
    cairo_fill_preserve(cr);
    cairo_pattern_destroy(p);
    return *this;
}

Canvas& Canvas::glow(Colour inner, Colour outer, double fx, double fy, double reach) {
    double x1, y1, x2, y2;
    cairo_path_extents(cr, &x1, &y1, &x2, &y2);
    double w = std::max(x2 - x1, 0.1), h = std::max(y2 - y1, 0.1);
    cairo_pattern_t* p = cairo_pattern_create_radial(fx, fy, 0, fx, fy, reach);
    cairo_matrix_t m;
    // Maps the path's box to the unit square, so the circular gradient becomes an ellipse fitting
    // the box: with x from 20 to 60, x = 40 maps to 0.5.
    cairo_matrix_init(&m, 1 / w, 0, 0, 1 / h, -x1 / w, -y1 / h);
    cairo_pattern_set_matrix(p, &m);
    stops(p, inner, outer);
    cairo_set_source(cr, p);
    cairo_fill_preserve(cr);
    cairo_pattern_destroy(p);
    return *this;
}

Canvas& Canvas::stroke(Colour c, double w) {
    cairo_set_source_rgba(cr, c.r, c.g, c.b, c.a);
    cairo_set_line_width(cr, w);
    cairo_stroke_preserve(cr);
    return *this;
}

Canvas& Canvas::halo(Colour c, double reach) {
    int steps = std::clamp(static_cast<int>(reach), 3, 14);
    // Widest and faintest first, so opacity builds up towards the path. Reach 5 gives widths from
    // 10 down to 2, with factors from 0.064 up to 0.32.
    for (int i = steps; i > 0; --i) stroke(fade(c, 1.6 / steps * (1 - (i - 1.0) / steps)), 2 * reach * i / steps);
    return *this;
}

void Canvas::text(const std::string& s, double x, double y, double size, Colour c, Colour edge, double edgeWidth,
                  double room) {
    if (s.empty()) return;
    cairo_set_font_face(cr, font());
    cairo_set_font_size(cr, size);
    cairo_text_extents_t e;
    cairo_text_extents(cr, s.c_str(), &e);
    if (room > 0 && e.width > room) {
        size *= room / e.width;
        cairo_set_font_size(cr, size);
        cairo_text_extents(cr, s.c_str(), &e);
    }
    cairo_new_path(cr);
    // Centres the ink rather than the advance width, and sets the baseline from the size alone so
    // that different strings line up.
    cairo_move_to(cr, x - e.width / 2 - e.x_bearing, y + size * 0.36);
    cairo_text_path(cr, s.c_str());
    // A stroke lies half inside the outline and the fill then covers that half, so double width
    // leaves edgeWidth showing.
    if (edgeWidth > 0) stroke(edge, edgeWidth * 2);
    fill(c);
    cairo_new_path(cr);
}

void Canvas::column(const std::string& s, double x, double top, double size, Colour c, Colour edge, double edgeWidth) {
    for (std::size_t i = 0; i < s.size();) {
        // Takes a whole UTF-8 character: bytes of the form 10xxxxxx continue the one before, so 驿
        // counts as three.
        std::size_t n = 1;
        while (i + n < s.size() && (s[i + n] & 0xC0) == 0x80) ++n;
        text(s.substr(i, n), x, top + size * 0.5, size, c, edge, edgeWidth);
        top += size * 1.04;
        i += n;
    }
}

void Canvas::paint(const Canvas& other, double x, double y, double alpha) {
    cairo_set_source_surface(cr, other.surface_, x, y);
    cairo_paint_with_alpha(cr, alpha);
}

}  // namespace art
