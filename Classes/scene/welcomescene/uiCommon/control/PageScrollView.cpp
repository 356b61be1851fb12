/*
 * Snaps a scrolled layer to whole pages and tells its delegate of taps, settled pages and
 * handed-over drags. A touch notes the offset at its start; its end compares that with the offset
 * reached, picks a page at most one away and scrolls there, and a timer as long as the scroll
 * reports the page. The extended view filters the moves before they scroll. The dots are a node of
 * their own, which the owner of both keeps in step.
 */
#include "uiCommon/control/PageScrollView.h"

#include <algorithm>
#include <cmath>

using engine::Node;
using engine::Size;
using engine::Touch;
using engine::Vec2;

namespace {

constexpr float kSnapSpeed = 2000;  // points a second
constexpr float kTap = 20;          // points that a tapping finger may wander
constexpr int kSwipe = 20;          // points that turn a page sideways

/// Whole pages of that length within an offset. Pages shorter than a point don't count.
int pagesIn(float offset, float length) {
    // The length is cut to whole points and the quotient towards zero, then the sign is dropped:
    // offset -700 at length 320 gives -2.19, so 2.
    const int whole = static_cast<int>(length);
    return whole < 1 ? 0 : std::abs(static_cast<int>(offset / static_cast<float>(whole)));
}

}  // namespace

// --- Pages ----------------------------------------------------------------------------------------------------------

bool PageScrollView::createContainer(PageScrollViewDelegate* delegate, int count, Size page) {
    pageCount_ = std::max(count, 0);
    pageSize_ = page;
    pages_ = delegate;
    setDelegate(delegate);
    auto container = engine::Layer::create();
    for (int i = 0; i < pageCount_; ++i) {
        auto node = Node::create();
        // The delegate fills the page before it has a position or a parent.
        if (delegate) delegate->scrollViewInitPage(node, i);
        const auto before = static_cast<float>(i);
        // Page 2 stands at y -600 if pages are 300 high, or at x 640 if they are 320 wide;
        // `scrollToPage` takes the opposite offsets, +600 and -640.
        node->setPosition(isVertical() ? Vec2{0, -before * page.height} : Vec2{before * page.width, 0});
        container->addChild(node, 0, i);
    }
    setContainer(container);
    setContentSize({static_cast<float>(pageCount_) * page.width, page.height});
    return true;
}

int PageScrollView::pageAt(Vec2 offset) const {
    return isVertical() ? pagesIn(offset.y, pageSize_.height) : pagesIn(offset.x, pageSize_.width);
}

int PageScrollView::columnPage() const { return pagesIn(offset().x, pageSize_.width); }

int PageScrollView::getCurPage() const { return pageAt(offset()); }

void PageScrollView::scrollToPage(int page) {
    // Drops a report still due from an earlier snap, which would come in the middle of this one.
    stopAllTimers();
    const auto before = static_cast<float>(page);
    const Vec2 target = isVertical() ? Vec2{0, pageSize_.height * before} : Vec2{-pageSize_.width * before, 0};
    // The speed is constant, so 500 points take a quarter of a second. The report below waits just
    // as long; a snap back to the page last reported sends none.
    const float seconds = target.distance(offset()) / kSnapSpeed;
    setOffsetInDuration(target, seconds);
    if (page != currentPage_) once(this, &PageScrollView::onScrollEnd, seconds);
}

void PageScrollView::scrollToNextPage() {
    // Counts from the offset now, so a call during a snap starts from the page being passed, not
    // from the one aimed at.
    if (getCurPage() < pageCount_ - 1) scrollToPage(getCurPage() + 1);
}

void PageScrollView::scrollToPrePage() {
    if (getCurPage() > 0) scrollToPage(getCurPage() - 1);
}

void PageScrollView::onScrollEnd(float) {
    currentPage_ = getCurPage();
    if (pages_) pages_->scrollViewScrollEnd(currentPage_);
}

void PageScrollView::adjustScrollView(Vec2 begin, Vec2 end) {
    // Negative means towards the next page in both directions. Sideways, from -320 to -350 on
    // pages 320 wide is -30, past the 20 points needed, so page 1 turns to 2. However long the
    // drag, it turns one page from where it began.
    const int way = static_cast<int>(isVertical() ? begin.y - end.y : end.x - begin.x);
    const int enough = isVertical() ? static_cast<int>(viewSize().height / 10) : kSwipe;
    const int turn = way < -enough ? 1 : way > enough ? -1 : 0;
    scrollToPage(std::clamp(pageAt(begin) + turn, 0, std::max(pageCount_ - 1, 0)));
}

bool PageScrollView::onTouchBegan(const Touch& touch) {
    // Read before the base class gets the touch, and kept only if that accepts it: a refused touch
    // leaves the start of a running drag alone.
    const Vec2 now = offset();
    if (!LayerScrollView::onTouchBegan(touch)) return false;
    beginOffset_ = now;
    return true;
}

void PageScrollView::onTouchEnded(const Touch& touch) {
    LayerScrollView::onTouchEnded(touch);
    const Vec2 end = offset();
    // Read before the snap sets the offset going, so the delegate hears the page that lay there on
    // release.
    const int page = columnPage();
    adjustScrollView(beginOffset_, end);
    if (!pages_) return;
    // A short touch makes both calls even if the view moved a little. A longer one that left the
    // offset as it was makes only the first.
    if (touch.start.distance(touch.location) < kTap) {
        pages_->scrollViewClick(page);
        pages_->scrollViewClickEx(page, touch);
    } else if (beginOffset_ == end) {
        pages_->scrollViewClick(page);
    }
}

void PageScrollView::onTouchCancelled(const Touch& touch) {
    LayerScrollView::onTouchCancelled(touch);
    // A cancelled drag has to land on a page too, but counts as no click.
    adjustScrollView(beginOffset_, offset());
}

// --- Drags handed over ----------------------------------------------------------------------------------------------

bool PageScrollViewEx::createContainer(PageScrollViewDelegate* delegate, int count, Size page) {
    cells_ = delegate;
    handedOver_ = false;
    return PageScrollView::createContainer(delegate, count, page);
}

PAGA_SCROLLVIEW_SPACE::Area PageScrollViewEx::getArea(Vec2 start, Vec2 current) {
    using namespace PAGA_SCROLLVIEW_SPACE;
    const Vec2 way = current - start;
    // Adding 360 before the remainder keeps the angle in 0 to 359 and the index in 0 to 7: (-10,
    // -1) gives -174, then 186, sector 4, left. A finger that hasn't moved counts as going right.
    const int degrees = (static_cast<int>(std::atan2(way.y, way.x) * 180 / 3.1415926) + 360) % 360;
    static constexpr Area kSectors[] = {AREA_RIGHT, AREA_UP,   AREA_UP,   AREA_LEFT,
                                        AREA_LEFT,  AREA_DOWN, AREA_DOWN, AREA_RIGHT};
    return kSectors[degrees / 45];
}

bool PageScrollViewEx::onTouchBegan(const Touch& touch) {
    if (!isVisible() || !PageScrollView::onTouchBegan(touch)) return false;
    handedOver_ = false;
    return true;
}

void PageScrollViewEx::onTouchMoved(const Touch& touch) {
    if (handedOver_) return;
    // Measured from the start of the touch at each move until it first matches; from then on the
    // delegate has been told once and nothing scrolls. `AREA_NONE` matches no drag, so by default
    // they all scroll.
    if (getArea(touch.start, touch.location) != mode_) return PageScrollView::onTouchMoved(touch);
    handedOver_ = true;
    if (cells_) cells_->scrollViewMove(columnPage(), touch);
}

// --- Dots -----------------------------------------------------------------------------------------------------------

PageControl::PageControl() : fullDot_(engine::Sprite::create("full_dot.png")) {}

Size PageControl::sizeForNumberOfPages(int count) const {
    return {static_cast<float>(count) * fullDot_->size().width, fullDot_->size().height};
}

void PageControl::setNumberOfPages(int count) {
    if (count < 0 || count == count_) return;
    count_ = count;
    // Keeps the page if it is still there, else takes the last: index 4 becomes 2 when three pages
    // remain.
    current_ = std::clamp(current_, 0, std::max(count - 1, 0));
    // This takes the full dot off as well. `fullDot_` keeps it alive, and
    // `updateCurrentPageDisplay` adds it again as it then has no parent.
    removeAllChildren();
    setSize(sizeForNumberOfPages(count));
    for (int i = 0; i < count; ++i) {
        const auto dot = engine::Sprite::create("empty_dot.png");
        const Size s = dot->size();
        dot->setPosition(static_cast<float>(i) * s.width + s.width / 2, s.height / 2);
        addChild(dot, 1);
    }
    updateCurrentPageDisplay();
    updateVisibility();
}

void PageControl::setCurrentPage(int page) {
    if (page == current_ || page < 0 || page >= count_) return;
    current_ = page;
    updateCurrentPageDisplay();
}

void PageControl::setHidesForSinglePage(bool hides) {
    hidesForSinglePage_ = hides;
    updateVisibility();
}

void PageControl::updateCurrentPageDisplay() {
    const Size s = fullDot_->size();
    // Uses the full dot's own width, so it covers the right empty dot only if both pictures are
    // equally wide.
    fullDot_->setPosition(static_cast<float>(current_) * s.width + s.width / 2, s.height / 2);
    if (!fullDot_->parent()) addChild(fullDot_, 2);
}
