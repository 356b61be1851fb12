#pragma once

#include <string>
#include <vector>

#include "engine/ui/RichText.h"
#include "engine/ui/Scroll.h"
#include "game/NotBuilt.h"

/// Rich text with gaps, named pieces and a scroll view that fits itself to it. Stand-in: no names, no scroll view.
class MyRichText : public engine::RichText {
public:
    static engine::Ref<MyRichText> create() { return engine::make<MyRichText>(); }

    void pushBackElement(engine::RichElement* element) { append(element); }
    void insertElement(engine::RichElement* element, int index) { insert(element, index); }
    void clearElement() { removeAllElements(); }
    /// A gap over the whole width.
    void pushBackReturn(float /*height*/, int /*tag*/) { notBuilt("MyRichText::pushBackReturn"); }
    void insertReturn(int /*index*/, float /*height*/, int /*tag*/) { notBuilt("MyRichText::insertReturn"); }
    void pushBackSpace(float /*width*/, int /*tag*/) { notBuilt("MyRichText::pushBackSpace"); }
    /// Null outside the list.
    engine::RichElement* getElement(int) const { return nullptr; }
    int getElementIndex(const engine::RichElement*) const { return -1; }

    /// Lays the text out; with a key of the rich-text table the pieces get the names of that entry.
    void formatText(const char* /*key*/ = nullptr) { format(); }
    /// The view that shows this text.
    void setScrollTarget(engine::ScrollView*) { notBuilt("MyRichText::setScrollTarget"); }
    /// Lays the text out, makes the view's content as high as it, and shows the top.
    void updatePositionInScrollView() { format(); }
    engine::Vec2 getPositionByAnchor(engine::Vec2 anchor) const {
        return {(0.5f - anchor.x) * size().width, (0.5f - anchor.y) * size().height};
    }
    void setPositionByAnchor(engine::Vec2 position, engine::Vec2 anchor) {
        formatText();
        setPosition(getPositionByAnchor(anchor) + position);
    }
    /// Line by line, valid until the next layout.
    const std::vector<std::vector<engine::Node*>>& getElementRender() const { return lines(); }
    engine::Node* getChildByName(const std::string& name) const { return child(name); }
};
