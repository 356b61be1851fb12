#pragma once

#include <string>
#include <vector>

#include "engine/ui/RichText.h"
#include "engine/ui/Scroll.h"

/// Rich text with gaps and named pieces, and a scroll view that fits itself to it. Give it its width before the first
/// line break.
class MyRichText : public engine::RichText {
public:
    static engine::Ref<MyRichText> create();

    void pushBackElement(engine::RichElement* element) { append(element); }
    /// An index outside the list does nothing, here and in `removeElement`.
    void insertElement(engine::RichElement* element, int index) { insert(element, index); }
    using RichText::removeElement;
    void removeElement(int index) { removeAt(index); }
    void clearElement() { removeAllElements(); }
    /// A gap as wide as the control is now: what follows starts a new line, that much lower.
    void pushBackReturn(float height, int tag) { insertReturn(count(), height, tag); }
    void insertReturn(int index, float height, int tag);
    /// A gap within the line.
    void pushBackSpace(float width, int tag);
    /// Null outside the list.
    engine::RichElement* getElement(int index) const { return at(index); }
    /// The last place where it stands, or -1.
    int getElementIndex(const engine::RichElement* element) const;

    /// Lays the text out. With a key of the rich-text table its nodes get the names of that entry's parts, from the
    /// last node backwards; line breaks get none, a part that goes over two lines uses up two.
    void formatText(const char* key = nullptr);
    /// The view that this text is put into; lines become as wide as its content.
    void setScrollTarget(engine::ScrollView* view);
    /// Lays the text out, makes the view's content as high as it, and shows the top.
    void updatePositionInScrollView();
    /// From the anchor to the middle of the text.
    engine::Vec2 getPositionByAnchor(engine::Vec2 anchor) const;
    /// Lays the text out and moves it so that its anchor lies there.
    void setPositionByAnchor(engine::Vec2 position, engine::Vec2 anchor);
    /// Line by line, valid until the next layout.
    const std::vector<std::vector<engine::Node*>>& getElementRender() const { return lines(); }
    engine::Node* getChildByName(const std::string& name) const { return child(name); }

protected:
    engine::Ref<engine::Widget> createClone() const override { return engine::make<MyRichText>(); }
    void copyTo(engine::Widget& copy) const override { RichText::copyTo(copy); }

private:
    void centreInScrollView();

    engine::WeakRef<engine::ScrollView> scrollView_;
};
