#pragma once

#include "data/PropModule.h"
#include "engine/ui/Widget.h"

/// One cell of the bag: picture, frame and count of an item. A tap opens the item's details.
class PropItem : public engine::Widget {
public:
    static engine::Ref<PropItem> create();
    /// A filled cell that takes no touches.
    static engine::Ref<PropItem> createPrize(int itemCode, int count);
    /// The entry need not outlive the call.
    void setInfo(const PropModule& entry);
    /// Off, the cell is only a picture.
    void setTouchEnabled(bool enabled) override;

private:
    bool init();
    void clickCell(engine::Widget*, engine::TouchCode code);

    engine::Found<engine::Widget> touchArea_;
    int code_ = -1;
};
