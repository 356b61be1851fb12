#pragma once

#include "engine/ui/Scroll.h"
#include "game/NotBuilt.h"

/// Builds the pages of a paged view and hears what happens to them.
class PageScrollViewDelegate : public engine::ScrollDelegate {
public:
    virtual bool scrollViewInitPage(engine::Node* /*page*/, int /*index*/) { return true; }
    virtual void scrollViewClick(int /*page*/) {}
    virtual void scrollViewClickEx(int /*page*/, const engine::Touch&) {}
    virtual void scrollViewScrollEnd(int /*page*/) {}
    virtual void scrollViewMove(int /*page*/, const engine::Touch&) {}
};

/// A view on pages that snaps to one of them. Stand-in: no pages.
class PageScrollView : public engine::LayerScrollView {
public:
    /// The delegate fills `count` pages.
    virtual bool createContainer(PageScrollViewDelegate*, int /*count*/, engine::Size /*page*/) {
        notBuilt("PageScrollView::createContainer");
        return true;
    }
    void scrollToPage(int) { notBuilt("PageScrollView::scrollToPage"); }
    void scrollToNextPage() {}
    void scrollToPrePage() {}
    int getCurPage() const { return 0; }
};

namespace PAGA_SCROLLVIEW_SPACE {
/// The way a finger goes.
enum Area { AREA_RIGHT = 0, AREA_DOWN = 1, AREA_LEFT = 2, AREA_UP = 3, AREA_NONE = 4 };
}  // namespace PAGA_SCROLLVIEW_SPACE

/// Hands drags of one direction over to its delegate instead of scrolling.
class PageScrollViewEx : public PageScrollView {
public:
    static engine::Ref<PageScrollViewEx> create() { return engine::make<PageScrollViewEx>(); }
    void setMode(PAGA_SCROLLVIEW_SPACE::Area) { notBuilt("PageScrollViewEx::setMode"); }
};

/// The dots below a paged view.
class PageControl : public engine::Node {
public:
    static engine::Ref<PageControl> create() { return engine::make<PageControl>(); }
    void setNumberOfPages(int) { notBuilt("PageControl::setNumberOfPages"); }
    void setCurrentPage(int) {}
    int getCurrentPage() const { return 0; }
    void setHidesForSinglePage(bool) {}
};
