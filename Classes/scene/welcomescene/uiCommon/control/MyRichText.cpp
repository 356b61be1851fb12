/*
 * Rich text is extended here with gaps, named nodes and placement in a scroll view. Naming and
 * placing both start by formatting, because the lines and the size are taken from the laid-out
 * text.
 */
#include "uiCommon/control/MyRichText.h"

#include "engine/base/Log.h"
#include "tool/RichTextCfgUtils.h"

namespace {

constexpr int kReturnTag = 44961;  // a line break's node, which takes no name

engine::Ref<engine::RichElement> gap(engine::Size size, int elementTag, int nodeTag) {
    auto node = engine::Widget::create();  // a plain node would be missing in copies
    node->setSize(size);
    node->setTag(nodeTag);
    return engine::RichElement::ofNode(elementTag, {255, 255, 255, 0}, node);
}

}  // namespace

engine::Ref<MyRichText> MyRichText::create() { return engine::make<MyRichText>(); }

void MyRichText::insertReturn(int index, float height, int tag) {
    // The gap is as wide as the text is at this moment, so the width must be set before breaks are
    // inserted.
    insertElement(gap({size().width, height}, tag, kReturnTag), index);
}

void MyRichText::pushBackSpace(float width, int tag) { pushBackElement(gap({width, 0}, tag, engine::kNoTag)); }

int MyRichText::getElementIndex(const engine::RichElement* element) const {
    // Searches from the end; an unknown element or an empty text gives -1.
    int index = count() - 1;
    while (index >= 0 && at(index) != element) --index;
    return index;
}

void MyRichText::formatText(const char* key) {
    format();
    if (!key) return;
    const RICH_TEXT_INFO* info = RichTextCfgUtils::getInstance()->getRichText(key);
    if (!info) {
        engine::log("Quelta-Warning: not find cfg info by key %s", key);
        return;
    }
    // Names are read forwards while lines and nodes are walked backwards: the first name goes to
    // the last node of the last line.
    auto part = info->vectorContent.begin();
    for (auto line = lines().rbegin(); line != lines().rend(); ++line) {
        for (auto node = line->rbegin(); node != line->rend(); ++node) {
            if ((*node)->tag() == kReturnTag) continue;
            // With three nodes and two names, two nodes are named and the third ends the work.
            const bool inside = part != info->vectorContent.end();
            if (!engine::expect(inside, "MyRichText::formatText", "out of info->vectorContent range!")) return;
            (*node)->setName((part++)->name);
        }
    }
}

void MyRichText::setScrollTarget(engine::ScrollView* view) {
    scrollView_ = view;
    if (!view) return;
    setSize(view->innerSize());
    centreInScrollView();
}

void MyRichText::updatePositionInScrollView() {
    engine::ScrollView* view = scrollView_.get();
    if (!view) return;
    formatText();
    // The view takes the formatted size first, since centring reads the inner size back.
    view->setInnerSize(size());
    centreInScrollView();
    view->jumpToTop();
}

void MyRichText::centreInScrollView() {
    // Callers have made sure that there is a view.
    const engine::Size inner = scrollView_->innerSize();
    setPosition(inner.width / 2, inner.height / 2);
}

engine::Vec2 MyRichText::getPositionByAnchor(engine::Vec2 anchor) const {
    // The offset from the anchor to the middle: for a text of 200 by 100 and anchor 0, 1 it is
    // 100, -50.
    return {(0.5f - anchor.x) * size().width, (0.5f - anchor.y) * size().height};
}

void MyRichText::setPositionByAnchor(engine::Vec2 position, engine::Vec2 anchor) {
    formatText();
    setPosition(getPositionByAnchor(anchor) + position);
}
