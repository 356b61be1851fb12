/*
 * Breaks text into lines, finds the glyphs for it and draws it, both for a plain label and for an
 * input field. Each of the two holds a `TextBlock`: a change of text or style runs `layOut`, which
 * places the letters in points, and `draw` later calls `findGlyphs` when the font atlas or the
 * pixel scale has changed. The block doesn't keep the style, so `draw` must get the one that
 * `layOut` was given. The field adds the keyboard: `openInput` registers callbacks that lead to
 * `type`, `erase` and `closeInput`, which report to the handler.
 */
#include "engine/ui/Text.h"

#include <algorithm>
#include <cmath>
#include <string_view>

#include "engine/app/Application.h"
#include "engine/base/Utf8.h"
#include "engine/core/Director.h"
#include "engine/input/Input.h"
#include "engine/render/Font.h"

namespace engine {
namespace {

/// Draws nothing and takes no room: variation selectors, joiners, and what a field of fixed length has left of its last
/// character.
bool isInvisible(char32_t c) {
    // `layOut` skips these without touching `before`, so a joiner inside a word opens no place for
    // a break.
    return (c >= 0xFE00 && c <= 0xFE0F) || (c >= 0xE0100 && c <= 0xE01EF) || (c >= 0x200B && c <= 0x200D) ||
           c == 0xFEFF || c == 0xFFFD;
}

/// Belongs to a word that is better kept whole.
bool isWord(char32_t c) { return c > ' ' && c < 0x2E80; }
/// Never starts a line.
bool closes(char32_t c) {
    // `layOut` marks no break before these, so at the edge such a sign takes the character before
    // it along to the next line, unless that one begins the line itself.
    return std::u32string_view(U"，。、！？；：）》」』】”’…").find(c) != std::u32string_view::npos;
}

// Only the centred case is rounded down: a room of 15 gives 7, one of -3 gives -2.
float aligned(AlignX align, float room) {
    return align == AlignX::Left ? 0 : align == AlignX::Right ? room : std::floor(room / 2);
}

/// Whether a block of that size, with a rim around it, reaches into the window.
bool isNearWindow(Size size, float rim, const Affine& world) {
    // The bounds of the transformed block are compared, so a turned block may count as near
    // although its letters are outside. Touching the edge counts as well.
    const Rect box = world.bounds({-rim, -rim, size.width + 2 * rim, size.height + 2 * rim});
    return box.maxX() >= 0 && box.x <= Director::kWindow.width && box.maxY() >= 0 && box.y <= Director::kWindow.height;
}

}  // namespace

// --- TextBlock -----------------------------------------------------------------------------------------------------

void TextBlock::layOut(const std::string& text, const TextStyle& style) {
    // `end` is an index into `letters_` and the next line starts there, so the lines cover all
    // letters without a gap, overhanging blanks included.
    struct Line {
        std::size_t end = 0;  // behind its last letter
        float width = 0;
    };
    Font& font = Font::named(style.font);
    // Half a point of tolerance keeps rounding from wrapping a text that just fits its area.
    // Without a width nothing wraps.
    const float limit = style.area.width > 0 ? style.area.width + 0.5f : INFINITY;
    std::vector<Line> lines;
    letters_.clear();
    // Makes `draw` look up the glyphs again; this relies on `Font::atlasAge()` never being 0.
    atlasAge_ = 0;

    std::size_t start = 0;  // of the line
    std::size_t word = 0;   // where the line may break
    float x = 0;
    const auto endLine = [&](std::size_t end, bool wrapped) {
        // The width ends at the last letter that isn't an overhanging blank, so blanks at a wrap
        // don't shift centred or right-aligned lines. At a line end in the text they do count.
        std::size_t last = end;
        while (wrapped && last > start && letters_[last - 1].character == ' ') --last;  // blanks hang over the edge
        const Letter* letter = last > start ? &letters_[last - 1] : nullptr;
        lines.push_back({end, letter ? letter->pen.x + font.advance(letter->character, style.size) : 0});
        start = word = end;
    };
    char32_t before = 0;
    for (std::size_t at = 0; at < text.size();) {
        char32_t c = nextCharacter(text, at);
        if (isInvisible(c)) continue;
        if (c == '\r') {
            if (at < text.size() && text[at] == '\n') ++at;
            c = '\n';
        }
        if (c == '\n') {
            endLine(letters_.size(), false);
            x = 0;
            before = 0;
            continue;
        }
        if (c == '\t') c = ' ';
        const float advance = font.advance(c, style.size);
        // A break may come before this character unless both it and the one before belong to a
        // word. `before` is 0 at the start of a line, which is no word either.
        if ((!isWord(c) || !isWord(before)) && !closes(c)) word = letters_.size();
        // With letters 10 wide and an area of 100, "aaaa bbbbbb" reaches 110 at its sixth b. The
        // line ends behind the blank with width 40, the five b's move left by 50, and the sixth
        // follows at x = 50. A word longer than the line is split before the current letter.
        // Asking for a letter on the line already keeps an area narrower than one letter from
        // making empty lines.
        if (x + advance > limit && letters_.size() > start && c != ' ') {
            const std::size_t rest = word > start ? word : letters_.size();
            const float shift = rest < letters_.size() ? letters_[rest].pen.x : x;
            endLine(rest, true);
            for (std::size_t i = rest; i < letters_.size(); ++i) letters_[i].pen.x -= shift;
            x -= shift;
        }
        letters_.push_back({c, {x, 0}});
        x += advance;
        before = c;
    }
    // An empty text has no lines and height 0, while "a\n" has two lines, the second one empty.
    if (!text.empty()) endLine(letters_.size(), false);

    lines_ = static_cast<int>(lines.size());
    const float lineHeight = font.lineHeight(style.size);
    const Size needed{lines.empty() ? 0
                                    : std::max_element(lines.begin(), lines.end(),
                                                       [](const Line& a, const Line& b) { return a.width < b.width; })
                                          ->width,
                      lineHeight * static_cast<float>(lines_)};
    size_ = {style.area.width > 0 ? style.area.width : needed.width,
             style.area.height > 0 ? style.area.height : needed.height};
    // Negative when the lines are higher than the area: they then run out below with `Top`, above
    // with `Bottom` and on both sides when centred.
    const float spare = size_.height - needed.height;
    float y = size_.height - font.ascent(style.size) -
              (style.alignY == AlignY::Top      ? 0
               : style.alignY == AlignY::Bottom ? spare
                                                : std::floor(spare / 2));
    std::size_t i = 0;
    for (const Line& line : lines) {
        const float shift = aligned(style.alignX, size_.width - line.width);
        for (; i < line.end; ++i) letters_[i].pen = {letters_[i].pen.x + shift, y};
        y -= lineHeight;
    }
}

void TextBlock::findGlyphs(const TextStyle& style, float pixelScale) {
    Font& font = Font::named(style.font);
    // Emptying the atlas half way would leave pieces of the old one: then once more.
    for (int attempt = 0; attempt < 2 && atlasAge_ != Font::atlasAge(); ++attempt) {
        // Noted before the lookups, because `font.glyph` may empty the atlas: the ages then differ
        // and the loop runs again. If that happens in the second round too, the next `draw` tries
        // once more.
        atlasAge_ = Font::atlasAge();
        pieces_.clear();
        const auto add = [&](const GlyphLook& look, Vec2 shift) {
            for (const Letter& letter : letters_) {
                const Glyph& glyph = font.glyph(letter.character, look);
                if (!glyph.page) continue;
                // Pens are rounded in pixels and then turned back into points: at scale 2 a pen at
                // 10.3 becomes 20.6, then 21, then 10.5.
                const Vec2 pen = (letter.pen + shift) * pixelScale;
                pieces_.push_back({glyph.page,
                                   glyph.source,
                                   {(std::round(pen.x) + glyph.offset.x) / pixelScale,
                                    (std::round(pen.y) + glyph.offset.y) / pixelScale, glyph.source.width / pixelScale,
                                    glyph.source.height / pixelScale}});
            }
        };
        const float size = style.size * pixelScale, outline = std::max(0.0f, style.outlineWidth) * pixelScale;
        // Pieces are drawn in this order, so the shadow lies under the outline and the outline
        // under the letters. `outlinesAt_` and `lettersAt_` mark where each group starts, and
        // `draw` picks the colour by them.
        if (style.hasShadow) add({size, outline, style.shadowBlur * pixelScale}, style.shadowOffset);
        outlinesAt_ = pieces_.size();
        if (outline > 0) add({size, outline, 0}, {});
        lettersAt_ = pieces_.size();
        add({size, 0, 0}, {});
    }
    pixelScale_ = pixelScale;
}

void TextBlock::draw(Renderer& renderer, const Affine& world, const TextStyle& style, Color color) {
    if (!renderer.isDrawing() || color.a == 0 || letters_.empty()) return;
    // The glyphs of a long list are made as its rows scroll in. Lines may overflow an area.
    const float written = std::max(letters_.front().pen.y, 0.0f) - std::min(letters_.back().pen.y, 0.0f);
    if (!isNearWindow(size_, written + style.size + style.outlineWidth + style.shadowBlur, world)) return;
    if (pixelScale_ != renderer.pixelScale()) atlasAge_ = 0;
    if (atlasAge_ != Font::atlasAge()) findGlyphs(style, renderer.pixelScale());
    Affine place = world;
    // The pieces lie on whole pixels counted from the block's corner, so the corner has to be
    // snapped as well. This makes sense only without scaling or turning.
    if (world.a == 1 && world.d == 1 && world.b == 0 && world.c == 0) {
        const Vec2 corner = renderer.snap({world.tx, world.ty});
        place.tx = corner.x;
        place.ty = corner.y;
    }
    const auto faded = [&](Color c) {
        // The product is computed as an int, so it can't overflow: 128 * 128 / 255 gives 64.
        c.a = static_cast<std::uint8_t>(c.a * color.a / 255);
        return c;
    };
    const Color shadow = faded(style.shadow), outline = faded(style.outline);
    for (std::size_t i = 0; i < pieces_.size(); ++i) {
        const Piece& piece = pieces_[i];
        renderer.picture(piece.page, piece.source, piece.target, place,
                         i < outlinesAt_  ? shadow
                         : i < lettersAt_ ? outline
                                          : color);
    }
}

// --- Text ----------------------------------------------------------------------------------------------------------

Ref<Text> Text::create(std::string text, float fontSize, std::string font) {
    Ref<Text> made = make<Text>();
    made->text_ = std::move(text);
    made->style_.size = fontSize;
    made->style_.font = std::move(font);
    made->layOutText();
    return made;
}

Text::Text() { setAnchor({0.5f, 0.5f}); }

void Text::layOutText() {
    block_.layOut(text_, style_);
    // Names `Node`'s version, so no override of `setSize` runs for a size that comes from the
    // text.
    Node::setSize(block_.size());
}

void Text::setText(std::string text) {
    if (text == text_) return;
    text_ = std::move(text);
    layOutText();
}

void Text::setStyle(TextStyle style) {
    if (style == style_) return;
    style_ = std::move(style);
    layOutText();
}

template <class Change>
void Text::restyle(Change change) {
    // Works on a copy, because `setStyle` compares with the old `style_` and does nothing when
    // they are equal.
    TextStyle style = style_;
    change(style);
    setStyle(std::move(style));
}

void Text::setFont(std::string font) {
    restyle([&](TextStyle& style) { style.font = std::move(font); });
}

void Text::setAlignment(AlignX x, AlignY y) {
    restyle([&](TextStyle& style) {
        style.alignX = x;
        style.alignY = y;
    });
}

void Text::setArea(Size area) {
    restyle([&](TextStyle& style) { style.area = area; });
}

void Text::setOutline(Color color, float width) {
    restyle([&](TextStyle& style) {
        style.outline = color;
        // A negative width changes the colour and keeps the width. Fractions are cut off, so 2.7
        // becomes 2 and 0.9 means no outline.
        if (width >= 0) style.outlineWidth = std::trunc(width);
    });
}

void Text::setShadow(Color color, Vec2 offset, float blur) {
    restyle([&](TextStyle& style) {
        // Stays on from here; `setStyle` with `hasShadow` false takes the shadow away.
        style.hasShadow = true;
        style.shadow = color;
        style.shadowOffset = offset;
        style.shadowBlur = std::clamp(blur, 0.0f, 32.0f);
    });
}

Size Text::measure(const std::string& text, const TextStyle& style) {
    // Runs the same layout as a label would, so the size agrees with that of a `Text` of this
    // style.
    TextBlock block;
    block.layOut(text, style);
    return block.size();
}

void Text::copyTo(Widget& copy) const {
    Widget::copyTo(copy);
    // Unchecked cast: `copy` must be a `Text`. The block isn't copied but laid out anew.
    auto& text = static_cast<Text&>(copy);
    text.text_ = text_;
    text.style_ = style_;
    text.layOutText();
}

void Text::draw(Renderer& renderer, const Affine& world, Color color) { block_.draw(renderer, world, style_, color); }

// --- TextField -----------------------------------------------------------------------------------------------------

Ref<TextField> TextField::create(std::string placeholder, float fontSize) {
    Ref<TextField> field = make<TextField>();
    field->placeholder_ = std::move(placeholder);
    field->style_.size = fontSize;
    field->refresh();
    return field;
}

TextField::TextField() {
    setAnchor({0.5f, 0.5f});
    setTouchEnabled(true);
}

void TextField::refresh() {
    std::string shown = text_.empty() ? placeholder_ : text_;
    if (password_ && !text_.empty()) {
        shown.clear();
        // One dot for each character, not each byte. The placeholder is never masked.
        for (int i = countCharacters(text_); i > 0; --i) shown += "●";
    }
    block_.layOut(shown, style_);
    fit(block_.size());
}

void TextField::setText(std::string text) {
    // Cut before the comparison, so a longer text that is cut to the present one changes nothing.
    // No event is sent from here.
    if (limited_) text = firstCharacters(text, maxLength_);
    if (text == text_) return;
    text_ = std::move(text);
    refresh();
}

void TextField::setPlaceholder(std::string text) {
    placeholder_ = std::move(text);
    refresh();
}

void TextField::setStyle(TextStyle style) {
    style_ = std::move(style);
    refresh();
}

void TextField::setPassword(bool hidden) {
    password_ = hidden;
    refresh();
}

// The handler may close or release the field. `openInput` and `closeInput` therefore hold a
// reference to it, while `type` and `erase` send as their last step.
void TextField::send(FieldEvent event) { handler_(this, event); }

void TextField::openInput() {
    if (open_ || !isEntered()) return;
    const Ref<TextField> keep = this;
    // Set before any call to the outside, so that a nested `openInput` returns at once. The
    // callbacks hold a bare `this`, which is why the field must be in the tree: `onExit` closes
    // the input again.
    open_ = true;
    Input::instance().setKeyboardTarget(
        this, [this](const std::string& typed) { type(typed); },
        [this](Key key) {
            if (key == Key::Backspace) erase();
            if (key == Key::Enter || key == Key::Back) closeInput();
        });
    Window::instance().showKeyboard(true, worldTransform().bounds({0, 0, size().width, size().height}));
    send(FieldEvent::KeyboardShows);
    // The handler may have closed the input during `KeyboardShows`; `Attached` would then come
    // after `Detached`.
    if (open_) send(FieldEvent::Attached);
}

void TextField::closeInput() {
    if (!open_) return;
    const Ref<TextField> keep = this;
    open_ = false;
    // Another field may have taken the keyboard meanwhile; it must keep it.
    if (Input::instance().keyboardTarget() == this) {
        Input::instance().setKeyboardTarget(nullptr, nullptr, nullptr);
        Window::instance().showKeyboard(false);
    }
    send(FieldEvent::Detached);
    send(FieldEvent::KeyboardHidden);
}

void TextField::type(const std::string& typed) {
    // Line ends come with pasted text; a field has one line.
    std::string insertion;
    // The cast matters where `char` is signed: the bytes of a multi-byte character would be
    // negative and get dropped as control characters.
    std::copy_if(typed.begin(), typed.end(), std::back_inserter(insertion),
                 [](char c) { return static_cast<unsigned char>(c) >= ' ' && c != 0x7F; });
    // With a limit of 5 and four characters present, "abc" adds just "a". The lower bound of 0
    // covers a text that is already longer than the limit.
    if (limited_) insertion = firstCharacters(insertion, std::max(0, maxLength_ - countCharacters(text_)));
    if (insertion.empty()) return;
    text_ += insertion;
    refresh();
    send(FieldEvent::Inserted);
}

void TextField::erase() {
    if (text_.empty()) return;
    // Takes off a whole character, however many bytes it has.
    text_ = firstCharacters(text_, countCharacters(text_) - 1);
    refresh();
    send(FieldEvent::Deleted);
}

void TextField::onExit() {
    // Comes first, so the handler hears `Detached` and `KeyboardHidden` before `Widget::onExit`
    // runs.
    closeInput();
    Widget::onExit();
}

void TextField::copyTo(Widget& copy) const {
    Widget::copyTo(copy);
    auto& field = static_cast<TextField&>(copy);
    // `handler_` and `open_` are left out: the copy doesn't take over the keyboard session.
    field.text_ = text_;
    field.placeholder_ = placeholder_;
    field.style_ = style_;
    field.maxLength_ = maxLength_;
    field.limited_ = limited_;
    field.password_ = password_;
    field.refresh();
}

void TextField::draw(Renderer& renderer, const Affine& world, Color color) {
    if (color.a == 0) return;
    const Size room = size(), text = block_.size();
    // What doesn't fit is pushed out on the left, so that the end, where the player types, stays in view.
    const float spare = room.width - text.width;
    // In a room of 100, a text of 130 starts at -30 and shows its last 100 points. A placeholder
    // that is too long starts at 0 and loses its end instead.
    const Vec2 corner{spare < 0 && !text_.empty() ? spare : aligned(style_.alignX, std::max(0.0f, spare)),
                      std::floor((room.height - text.height) / 2)};
    const Affine place = world * Affine{1, 0, 0, 1, corner.x, corner.y};
    if (spare < 0) renderer.pushClip(world.bounds({0, 0, room.width, room.height}));
    Color look = color;
    if (text_.empty()) look.a = static_cast<std::uint8_t>(look.a * 3 / 5);
    block_.draw(renderer, place, style_, look);
    if (spare < 0) renderer.popClip();
    // The cursor shows for 30 frames and hides for 30. It is drawn after the clip is gone, because
    // behind an overflowing text it stands just past the field's right edge.
    if (open_ && Director::instance().frame() / 30 % 2 == 0) {
        const float x = text_.empty() ? 0 : text.width;
        // An empty text without a placeholder has height 0, so the font size gives the cursor its
        // least height.
        renderer.fill({x, 0, 2, std::max(text.height, style_.size)}, place, color);
    }
}

}  // namespace engine
