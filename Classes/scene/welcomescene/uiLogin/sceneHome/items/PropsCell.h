#pragma once

#include "data/StoreModule.h"
#include "engine/ui/Widget.h"

/// One offer of the store: item, price, and a badge when it is discounted or limited. A tap opens its purchase.
class PropsCell : public engine::Widget {
public:
    static constexpr const char* kLayout = "shop_daoju_item.csb";
    static engine::Ref<PropsCell> create();
    /// Keeps a copy.
    void setInfo(const CommodityDetails& offer);

private:
    bool init();
    void setImageWithBuyType(int buyType);
    void onEnter() override;
    void clickCell(engine::Widget*, engine::TouchCode code);

    CommodityDetails offer_;
};
