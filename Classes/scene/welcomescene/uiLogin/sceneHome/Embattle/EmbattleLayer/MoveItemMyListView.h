#pragma once

#include "uiCommon/control/myListView.h"

namespace MoveItemMyListViewSpace {
/// Where a finger moves: each is a quarter of the circle.
enum ListArea { AREA_RIGHT = 0, AREA_DOWN = 1, AREA_LEFT = 2, AREA_UP = 3 };
}  // namespace MoveItemMyListViewSpace

/// Takes the items that are pulled out of a `MoveItemMyListView`.
class MoveItemMyListViewDelegate {
public:
    /// The finger has begun to pull; the delegate looks for the item under it.
    virtual void scrollViewMove(const engine::Touch& touch) = 0;
    /// Each later move of it.
    virtual void scrollViewMoveIng(const engine::Touch& touch) = 0;
    /// A touch that began on the list is over, whether it pulled, scrolled or tapped.
    virtual void scrollViewMoveEnd(const engine::Touch& touch) = 0;
    /// The same for one that was taken away.
    virtual void scrollViewMoveCancelled(const engine::Touch& touch) = 0;

protected:
    ~MoveItemMyListViewDelegate() = default;
};

/// A list that a move in one direction doesn't scroll: it pulls an item out, also in the middle of a scroll.
class MoveItemMyListView : public CMyListView {
public:
    using ListArea = MoveItemMyListViewSpace::ListArea;

    /// The delegate is the screen that holds the list.
    static engine::Ref<MoveItemMyListView> create(MoveItemMyListViewDelegate* delegate);
    void SetDelegate(MoveItemMyListViewDelegate* delegate) { delegate_ = delegate; }
    /// The direction that pulls.
    void setMode(ListArea mode) { mode_ = mode; }
    static ListArea getArea(float x, float y);

    /// Whether an item is out. The list sets it; the delegate clears it after the drop.
    bool GetMoveItemState() const { return itemOut_; }
    void SetMoveItemState(bool out) { itemOut_ = out; }

protected:
    void touchBegan(const engine::Touch& touch) override;
    void handleMoveLogic(const engine::Touch& touch) override;
    void touchEnded(const engine::Touch& touch) override;
    void touchCancelled(const engine::Touch& touch) override;

private:
    MoveItemMyListViewDelegate* delegate_ = nullptr;
    ListArea mode_ = MoveItemMyListViewSpace::AREA_RIGHT;
    bool itemOut_ = false;
};
