#pragma once

#include "engine/node/Sprite.h"
#include "engine/ui/Scroll.h"

/// Builds the pages of a paged view and hears what happens to them.
class PageScrollViewDelegate : public engine::ScrollDelegate {
public:
    virtual bool scrollViewInitPage(engine::Node* /*page*/, int /*index*/) { return true; }
    virtual void scrollViewClick(int /*page*/) {}
    virtual void scrollViewClickEx(int /*page*/, const engine::Touch&) {}
    virtual void scrollViewScrollEnd(int /*page*/) {}
    virtual void scrollViewMove(int /*page*/, const engine::Touch&) {}
};

/// A view on pages, side by side or one below the other, that snaps to one of them. Give it its view size and direction
/// first, then its pages.
class PageScrollView : public engine::LayerScrollView {
public:
    static engine::Ref<PageScrollView> create() { return engine::make<PageScrollView>(); }
    /// The delegate fills `count` pages, at once. It isn't held: it outlives the view.
    virtual bool createContainer(PageScrollViewDelegate* delegate, int count, engine::Size page);
    void scrollToPage(int page);
    void scrollToNextPage();
    void scrollToPrePage();
    /// The one under the current offset.
    int getCurPage() const;

protected:
    bool onTouchBegan(const engine::Touch& touch) override;
    void onTouchEnded(const engine::Touch& touch) override;
    void onTouchCancelled(const engine::Touch& touch) override;
    virtual void onScrollEnd(float);
    /// The page whose column holds the left edge of the view.
    int columnPage() const;

private:
    bool isVertical() const { return direction() == engine::Direction::Vertical; }
    int pageAt(engine::Vec2 offset) const;
    /// Snaps after a drag between these offsets.
    void adjustScrollView(engine::Vec2 begin, engine::Vec2 end);

    PageScrollViewDelegate* pages_ = nullptr;
    int pageCount_ = 0;
    int currentPage_ = 0;  // the last one that the delegate was told
    engine::Vec2 beginOffset_;
    engine::Size pageSize_;
};

namespace PAGA_SCROLLVIEW_SPACE {
/// The way a finger goes.
enum Area { AREA_RIGHT = 0, AREA_DOWN = 1, AREA_LEFT = 2, AREA_UP = 3, AREA_NONE = 4 };
}  // namespace PAGA_SCROLLVIEW_SPACE

/// Hands drags of one direction over to its delegate instead of scrolling.
class PageScrollViewEx : public PageScrollView {
public:
    static engine::Ref<PageScrollViewEx> create() { return engine::make<PageScrollViewEx>(); }
    bool createContainer(PageScrollViewDelegate* delegate, int count, engine::Size page) override;
    void setMode(PAGA_SCROLLVIEW_SPACE::Area mode) { mode_ = mode; }
    static PAGA_SCROLLVIEW_SPACE::Area getArea(engine::Vec2 start, engine::Vec2 current);

protected:
    bool onTouchBegan(const engine::Touch& touch) override;
    void onTouchMoved(const engine::Touch& touch) override;

private:
    bool handedOver_ = false;  // this drag is the delegate's
    PageScrollViewDelegate* cells_ = nullptr;
    PAGA_SCROLLVIEW_SPACE::Area mode_ = PAGA_SCROLLVIEW_SPACE::AREA_NONE;
};

/// The dots below a paged view.
class PageControl : public engine::Node {
public:
    static engine::Ref<PageControl> create() { return engine::make<PageControl>(); }
    PageControl();
    void setNumberOfPages(int count);
    /// A page that isn't there changes nothing.
    void setCurrentPage(int page);
    int getCurrentPage() const { return current_; }
    void setHidesForSinglePage(bool hides);
    engine::Size sizeForNumberOfPages(int count) const;

private:
    void updateCurrentPageDisplay();
    void updateVisibility() { setVisible(!hidesForSinglePage_ || count_ != 1); }

    int current_ = 0;
    int count_ = 0;
    bool hidesForSinglePage_ = false;
    engine::Ref<engine::Sprite> fullDot_;
};
