#pragma once

#include <string>
#include <vector>

#include "engine/ui/Widget.h"

namespace engine {

enum class AlignX { Left = 0, Center = 1, Right = 2 };
enum class AlignY { Top = 0, Center = 1, Bottom = 2 };

/// How a text looks. Fonts go by file or system name; unknown names give the packaged Chinese font.
struct TextStyle {
    std::string font = "zhunyuan.ttf";
    float size = 20;
    AlignX alignX = AlignX::Left;
    AlignY alignY = AlignY::Top;
    Size area;  // the text wraps in it; 0 wide: no wrapping, 0 high: as high as the text
    Color outline;
    float outlineWidth = 0;
    Color shadow;
    Vec2 shadowOffset;
    float shadowBlur = 0;
    bool hasShadow = false;
    bool operator==(const TextStyle&) const = default;
};

/// A text laid out in lines, ready to be drawn; what `Text` and `TextField` share.
class TextBlock {
public:
    /// Breaks the text into lines. Chinese may break anywhere, other words only when they don't fit a line.
    void layOut(const std::string& text, const TextStyle& style);
    /// The style's area, or as large as the text.
    Size size() const { return size_; }
    int lineCount() const { return lines_; }
    /// Its lower left corner is the origin of `world`.
    void draw(Renderer& renderer, const Affine& world, const TextStyle& style, Color color);

private:
    struct Letter {
        char32_t character;
        Vec2 pen;  // from the lower left corner
    };
    struct Piece {  // a glyph's picture and its place
        const Texture* page;
        Rect source;
        Rect target;
    };
    void findGlyphs(const TextStyle& style, float pixelScale);

    std::vector<Letter> letters_;
    std::vector<Piece> pieces_;  // shadows, outlines, letters
    std::size_t outlinesAt_ = 0;
    std::size_t lettersAt_ = 0;
    Size size_;
    int lines_ = 0;
    float pixelScale_ = 0;  // that of the pieces
    unsigned atlasAge_ = 0;
};

/// A piece of text, in a layout or on its own. Its size is right at once after every change, also off screen.
class Text : public Widget {
public:
    static Ref<Text> create(std::string text = {}, float fontSize = 20, std::string font = "zhunyuan.ttf");
    Text();

    const std::string& text() const { return text_; }
    void setText(std::string text);
    const TextStyle& style() const { return style_; }
    void setStyle(TextStyle style);
    void setFont(std::string font);
    const std::string& font() const { return style_.font; }
    float fontSize() const { return style_.size; }
    void setAlignment(AlignX x, AlignY y = AlignY::Top);
    void setArea(Size area);
    /// The same as `setArea`: the size of a text is its area, or what it needs.
    void setSize(Size size) override { setArea(size); }
    /// How far the outline reaches, in whole points; 0 draws none, below 0 changes only the colour. Calling again
    /// replaces it.
    void setOutline(Color color, float width);
    void setShadow(Color color, Vec2 offset, float blur = 0);
    int lineCount() const { return block_.lineCount(); }

    /// The size a text would have.
    static Size measure(const std::string& text, const TextStyle& style);

protected:
    Ref<Widget> createClone() const override { return make<Text>(); }
    void copyTo(Widget& copy) const override;
    void draw(Renderer& renderer, const Affine& world, Color color) override;

private:
    void layOutText();
    /// Changes a copy of the style and takes it over.
    template <class Change>
    void restyle(Change change);
    std::string text_;
    TextStyle style_;
    TextBlock block_;
};

/// What a text field reports. The numbers are fixed.
enum class FieldEvent {
    Attached = 0,
    Detached = 1,
    Inserted = 2,
    Deleted = 3,
    KeyboardShows = 4,   // before Attached
    KeyboardHidden = 5,  // after Detached
};

/// A line that the player types into. A tap opens input, also at opacity 0; Enter, a tap elsewhere or leaving the scene
/// ends it. Text set by code sends no event.
class TextField : public Widget {
public:
    static Ref<TextField> create(std::string placeholder = {}, float fontSize = 20);
    TextField();

    using EventHandler = Callback<TextField*, FieldEvent>;
    void onEvent(EventHandler handler) { handler_ = std::move(handler); }
    template <class T, class Member>
    void onEvent(T* target, Member member) {
        onEvent(EventHandler(target, member));
    }

    const std::string& text() const { return text_; }
    void setText(std::string text);
    void setPlaceholder(std::string text);
    void setStyle(TextStyle style);
    const TextStyle& style() const { return style_; }
    /// In characters; counts only while the limit is switched on.
    void setMaxLength(int characters) { maxLength_ = characters; }
    int maxLength() const { return maxLength_; }
    void setMaxLengthEnabled(bool enabled) { limited_ = enabled; }
    bool isMaxLengthEnabled() const { return limited_; }
    void setPassword(bool hidden);

    /// Opens and ends input as a tap would.
    void openInput();
    void closeInput();
    bool isOpen() const { return open_; }
    /// Only marks the field.
    void setFocused(bool focused) { focused_ = focused; }

protected:
    Ref<Widget> createClone() const override { return make<TextField>(); }
    void copyTo(Widget& copy) const override;
    void draw(Renderer& renderer, const Affine& world, Color color) override;
    void onReleased() override { openInput(); }
    void onExit() override;

private:
    void refresh();
    void type(const std::string& typed);
    void erase();
    void send(FieldEvent event);
    EventHandler handler_;
    std::string text_;
    std::string placeholder_;
    TextStyle style_;
    TextBlock block_;  // the text, or the placeholder
    int maxLength_ = 0;
    bool limited_ = false;
    bool password_ = false;
    bool open_ = false;
    bool focused_ = false;
};

}  // namespace engine
