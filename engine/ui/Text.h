#pragma once

#include <memory>
#include <string>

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

/// A piece of text, in a layout or on its own. Its size is right at once after every change, also off screen.
class Text : public Widget {
public:
    static Ref<Text> create(std::string text = {}, float fontSize = 20, std::string font = "zhunyuan.ttf");
    Text();
    ~Text() override;

    const std::string& text() const { return text_; }
    void setText(std::string text);
    const TextStyle& style() const { return style_; }
    void setStyle(TextStyle style);
    void setFont(std::string font);
    const std::string& font() const { return style_.font; }
    void setFontSize(float size);
    float fontSize() const { return style_.size; }
    void setAlignment(AlignX x, AlignY y = AlignY::Top);
    void setArea(Size area);
    /// Whole width of the outline; 0 draws none, below 0 changes only the colour. Calling again replaces it.
    void setOutline(Color color, float width);
    void setShadow(Color color, Vec2 offset, float blur = 0);
    int lineCount() const;

    /// The size a text would have.
    static Size measure(const std::string& text, const TextStyle& style);

protected:
    Ref<Widget> createClone() const override { return make<Text>(); }
    void copyTo(Widget& copy) const override;
    void draw(Renderer& renderer, const Affine& world, Color color) override;

private:
    void layOutText();
    std::string text_;
    TextStyle style_;
    struct Lines;
    std::unique_ptr<Lines> lines_;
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
    const std::string& placeholder() const { return placeholder_; }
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
    bool isFocused() const { return focused_; }

protected:
    Ref<Widget> createClone() const override { return make<TextField>(); }
    void copyTo(Widget& copy) const override;
    void draw(Renderer& renderer, const Affine& world, Color color) override;
    void onTouchEnded(const Touch& touch) override;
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
    Ref<Text> shown_;
    int maxLength_ = 0;
    bool limited_ = false;
    bool password_ = false;
    bool open_ = false;
    bool focused_ = false;
};

}  // namespace engine
