#pragma once

#include <string>
#include <vector>

#include "engine/ui/Text.h"

namespace engine {

/// One run of a rich text: a text, an image or any node, with tag, colour and opacity.
struct RichElement : Object {
    enum class Kind { Text, Image, Custom, NewLine };
    Kind kind = Kind::Text;
    int tag = 0;
    Color color;       // with opacity
    std::string text;  // or the image's file
    TextStyle style;
    Ref<Node> node;  // custom
    static Ref<RichElement> ofText(int tag, Color color, std::string text, std::string font, float size);
    static Ref<RichElement> ofImage(int tag, Color color, std::string file);
    static Ref<RichElement> ofNode(int tag, Color color, Node* node);
};

/// Runs of text, images and nodes, wrapped by character at the control's width. What doesn't fit the rest of a line
/// starts the next; the height follows the lines, the width stays. Without a width only line breaks end a line. The
/// laid-out nodes are direct children.
class RichText : public Widget {
public:
    static Ref<RichText> create();
    RichText();

    virtual void append(RichElement* element);
    /// An index outside the list does nothing.
    virtual void insert(RichElement* element, int index);
    virtual void removeAt(int index);
    void removeElement(RichElement* element);
    void removeAllElements();
    int count() const { return static_cast<int>(elements_.size()); }
    /// Null outside the list.
    RichElement* at(int index) const { return index >= 0 && index < count() ? elements_[index].get() : nullptr; }
    /// Between lines; 0 at first.
    void setLineSpacing(float points);
    void setSize(Size size) override;
    /// Lays out now; otherwise it happens before the next drawing.
    virtual void format();
    /// The laid-out nodes, line by line, valid until the next layout.
    const std::vector<std::vector<Node*>>& lines() const { return lines_; }

protected:
    Ref<Widget> createClone() const override { return make<RichText>(); }
    void copyTo(Widget& copy) const override;
    void copyChildrenTo(Widget&) const override {}
    void beforeDraw() override;
    bool stale_ = false;

private:
    struct Typesetter;
    std::vector<Ref<RichElement>> elements_;
    std::vector<std::vector<Node*>> lines_;
    std::vector<Ref<Node>> laidOut_;
    float spacing_ = 0;
};

}  // namespace engine
