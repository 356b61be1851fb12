/*
 * Keeps a list of elements and turns them into child nodes set out in lines. Changes to the list,
 * the spacing or the width only set stale_; beforeDraw() or a direct call then runs format(). That
 * feeds the elements in order to a Typesetter, which measures, splits and collects nodes per line,
 * and then places them from the top down. laidOut_ owns the placed nodes, lines_ holds plain
 * pointers to them, so both are renewed together.
 */
#include "engine/ui/RichText.h"

#include <algorithm>

namespace engine {
namespace {

constexpr float kTolerance = 1;  // a line may be this much wider than the control

/// Where each character of a UTF-8 text ends, in bytes.
std::vector<std::size_t> characterEnds(std::string_view text) {
    // A byte of the form 10xxxxxx continues a character, so an end is noted only where no such
    // byte follows. The bytes 61 C3 A9 give {1, 3}; an empty text gives nothing.
    std::vector<std::size_t> ends;
    for (std::size_t i = 1; i <= text.size(); ++i) {
        if (i == text.size() || (static_cast<unsigned char>(text[i]) & 0xC0) != 0x80) ends.push_back(i);
    }
    return ends;
}

Ref<RichElement> element(RichElement::Kind kind, int tag, Color color) {
    auto made = make<RichElement>();
    made->kind = kind;
    made->tag = tag;
    made->color = color;
    return made;
}

}  // namespace

Ref<RichElement> RichElement::ofText(int tag, Color color, std::string text, std::string font, float size) {
    auto made = element(Kind::Text, tag, color);
    made->text = std::move(text);
    made->style.font = std::move(font);
    made->style.size = size;
    return made;
}

Ref<RichElement> RichElement::ofImage(int tag, Color color, std::string file) {
    auto made = element(Kind::Image, tag, color);
    made->text = std::move(file);
    return made;
}

Ref<RichElement> RichElement::ofNode(int tag, Color color, Node* node) {
    auto made = element(Kind::Custom, tag, color);
    made->node = node;
    return made;
}

Ref<RichText> RichText::create() { return make<RichText>(); }

RichText::RichText() = default;

void RichText::append(RichElement* element) { insert(element, count()); }

void RichText::insert(RichElement* element, int index) {
    if (!element || index < 0 || index > count()) return;
    elements_.insert(elements_.begin() + index, element);
    stale_ = true;
}

void RichText::removeAt(int index) {
    if (index < 0 || index >= count()) return;
    elements_.erase(elements_.begin() + index);
    stale_ = true;
}

void RichText::removeElement(RichElement* element) {
    // Takes out each occurrence of the element. When none is found, a layout that was already
    // pending must stay pending, hence the old flag.
    stale_ = std::erase_if(elements_, [&](const auto& e) { return e.get() == element; }) > 0 || stale_;
}

void RichText::removeAllElements() {
    elements_.clear();
    stale_ = true;
}

void RichText::setLineSpacing(float points) {
    spacing_ = points;
    stale_ = true;
}

void RichText::setSize(Size size) {
    stale_ = stale_ || size.width != this->size().width;
    Widget::setSize(size);
}

/// Fills lines with nodes from left to right.
struct RichText::Typesetter {
    struct Line {
        std::vector<Ref<Node>> nodes;
        float width = 0;
        float height = 0;
    };
    float width;  // of the control, 0 for endless lines
    std::vector<Line> lines;

    float room() const {
        if (width <= 0) return 1e9f;
        return width + kTolerance - (lines.empty() ? 0 : lines.back().width);
    }
    bool lineIsEmpty() const { return lines.empty() || lines.back().nodes.empty(); }

    void put(Node* node, Size size) {
        // A node too wide for the rest of the line opens a new one, unless the line is still
        // empty: that would only leave a blank line behind. With width 100 and 60 used, room() is
        // 41, so a node of 50 moves down.
        if (lines.empty() || (size.width > room() && !lineIsEmpty())) lines.emplace_back();
        Line& line = lines.back();
        line.nodes.emplace_back(node);
        line.width += size.width;
        line.height = std::max(line.height, size.height);
    }

    void breakLine(float height) {
        if (lines.empty()) lines.emplace_back();
        // A line without nodes has nothing to give it a height, so it gets that of a space. Two
        // breaks in a row thus leave a blank line as high as the font.
        if (lines.back().nodes.empty()) lines.back().height = std::max(lines.back().height, height);
        lines.emplace_back();
    }

    void putText(const RichElement& element, const std::string& text) {
        const std::vector<std::size_t> ends = characterEnds(text);
        std::size_t from = 0;  // byte
        auto next = ends.begin();
        while (next != ends.end()) {
            // The most characters that fit; at least one on a line of its own.
            auto fits = [&](std::size_t end) {
                return Text::measure(text.substr(from, end - from), element.style).width <= room();
            };
            // Tries the whole rest first, then searches by halves for the first character end that
            // no longer fits, relying on the width growing with the text. With room for 26 points
            // and characters of 10, two go in.
            auto last = fits(text.size()) ? ends.end() : std::partition_point(next, ends.end(), fits);
            if (last == next) {
                // Not even one character fits. After other nodes it's tried again on a fresh line;
                // on an empty line it's taken although too wide, or the loop would never end.
                if (!lineIsEmpty()) {
                    lines.emplace_back();
                    continue;
                }
                ++last;
            }
            const std::size_t end = *(last - 1);
            auto run = Text::create();
            run->setStyle(element.style);
            run->setText(text.substr(from, end - from));
            run->setColor(element.color);
            run->setOpacity(element.color.a);
            put(run, run->size());
            from = end;
            next = last;
        }
    }

    void add(const RichElement& element) {
        switch (element.kind) {
            case RichElement::Kind::Text:
                for (std::size_t from = 0;;) {
                    const std::size_t end = element.text.find('\n', from);
                    putText(element, element.text.substr(from, end - from));
                    if (end == std::string::npos) break;
                    breakLine(Text::measure(" ", element.style).height);
                    from = end + 1;
                }
                break;
            case RichElement::Kind::Image: {
                auto image = ImageView::create(element.text);
                image->setColor(element.color);
                image->setOpacity(element.color.a);
                put(image, image->size());
                break;
            }
            case RichElement::Kind::Custom:
                if (element.node) put(element.node, element.node->size());
                break;
            case RichElement::Kind::NewLine:
                breakLine(Text::measure(" ", element.style).height);
                break;
        }
    }
};

void RichText::format() {
    stale_ = false;
    // The old nodes leave before the new layout adds any, since custom nodes are used again. One
    // that has moved to another parent meanwhile isn't detached from it.
    for (const auto& node : std::exchange(laidOut_, {})) {
        if (node->parent() == this) node->detach();  // what the caller gave keeps its actions
    }
    lines_.clear();

    Typesetter set{.width = size().width, .lines = {}};
    for (const auto& element : elements_) set.add(*element);
    if (!set.lines.empty() && set.lines.back().nodes.empty()) set.lines.pop_back();

    float height = set.lines.empty() ? 0 : spacing_ * static_cast<float>(set.lines.size() - 1);
    for (const auto& line : set.lines) height += line.height;
    Widget::setSize({size().width, height});

    float y = height;
    for (const auto& line : set.lines) {
        // Y points up, and y is the lower edge of the line. Heights 20 and 30 with spacing 5 give
        // 55 in all: the first line stands at 35, the second at 0.
        y -= line.height;
        float x = 0;
        auto& nodes = lines_.emplace_back();
        for (const auto& node : line.nodes) {
            const Size s = node->size();
            const Vec2 pivot = node->ignoresAnchor() ? Vec2{} : node->anchor();
            node->setPosition({x + pivot.x * s.width, y + pivot.y * s.height});
            x += s.width;
            addChild(node);
            nodes.push_back(node);
            laidOut_.push_back(node);
        }
        y -= spacing_;
    }
}

void RichText::copyTo(Widget& copy) const {
    Widget::copyTo(copy);
    auto& rich = static_cast<RichText&>(copy);
    rich.spacing_ = spacing_;
    rich.stale_ = true;
    // Elements other than custom ones are shared with the copy. A custom node can't be a child of
    // both, so it's cloned, and one that is no Widget is left out.
    for (const auto& element : elements_) {
        if (element->kind != RichElement::Kind::Custom) {
            rich.elements_.push_back(element);
        } else if (auto* widget = dynamic_cast<Widget*>(element->node.get())) {
            rich.elements_.push_back(RichElement::ofNode(element->tag, element->color, widget->clone()));
        }
    }
}

void RichText::beforeDraw() {
    Widget::beforeDraw();
    if (stale_) format();
}

}  // namespace engine
