/*
 * Splits the moves of a finger between scrolling the list and pulling an item out, which its
 * delegate then handles.
 */
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/MoveItemMyListView.h"

#include <cmath>

#include "base/GlobalFunction.h"

using engine::Touch;
using namespace MoveItemMyListViewSpace;

engine::Ref<MoveItemMyListView> MoveItemMyListView::create(MoveItemMyListViewDelegate* delegate) {
    auto list = engine::make<MoveItemMyListView>();
    list->SetDelegate(delegate);
    return list;
}

ListArea MoveItemMyListView::getArea(float x, float y) {
    static constexpr ListArea kByEighth[] = {AREA_RIGHT, AREA_UP,   AREA_UP,   AREA_LEFT,
                                             AREA_LEFT,  AREA_DOWN, AREA_DOWN, AREA_RIGHT};
    // Pi is a little short, so that an exact diagonal isn't cut to 44 degrees.
    const int degrees = static_cast<int>(std::atan2(double{y}, double{x}) * 180 / 3.1415926);
    // Adding 360 lifts negative angles into range: -30 becomes 330, eighth 7, right. A move of
    // (-5, 5) is 135 degrees, eighth 3, left.
    return kByEighth[(degrees + 360) % 360 / 45];
}

void MoveItemMyListView::touchBegan(const Touch& touch) {
    GlobalFunction::onTouchBegan(touch);
    CMyListView::touchBegan(touch);
}

void MoveItemMyListView::handleMoveLogic(const Touch& touch) {
    if (!GlobalFunction::onTouchMoved(touch)) return;
    if (itemOut_) return delegate_->scrollViewMoveIng(touch);
    if (getArea(touch.delta().x, touch.delta().y) != mode_) return CMyListView::handleMoveLogic(touch);
    // Set before the call, so that a delegate that clears it there has the last word.
    itemOut_ = true;
    delegate_->scrollViewMove(touch);
}

void MoveItemMyListView::touchEnded(const Touch& touch) {
    CMyListView::touchEnded(touch);
    // `itemOut_` isn't reset here; until the delegate clears it, moves keep going to
    // `scrollViewMoveIng`.
    delegate_->scrollViewMoveEnd(touch);
}

void MoveItemMyListView::touchCancelled(const Touch& touch) {
    CMyListView::touchEnded(touch);
    delegate_->scrollViewMoveCancelled(touch);
}
