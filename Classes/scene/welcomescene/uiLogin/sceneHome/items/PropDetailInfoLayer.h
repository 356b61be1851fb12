#pragma once

#include "data/PropModule.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// One entry of the bag, to be used or sold; a small picker asks how many. The bag hears of both by
/// `news::kPropsChanged`.
///
///     const auto detail = PropDetailInfoLayer::create();
///     detail->setPropInfo(entry, 0);
///     scene->addChild(detail);
class PropDetailInfoLayer : public UIModelLayer {
public:
    /// Empty until `setPropInfo`.
    static engine::Ref<PropDetailInfoLayer> create() { return engine::make<PropDetailInfoLayer>(); }
    /// The entry is one of the data store. `target` is only kept, for subclasses.
    virtual void setPropInfo(PropModule* entry, int target);
    static bool canUseInPack(int itemCode);

protected:
    PropModule* prop_ = nullptr;
    int target_ = 0;
    engine::Found<engine::Button> useButton_;
    engine::Found<engine::Button> sellButton_;

private:
    void showPicture();
    void showHeld(int count);

    void clickUse();
    void clickSale();
    /// Null without its layout.
    UIModelLayer* openPicker(const char* action, void (PropDetailInfoLayer::*confirm)());
    void closePicker();
    void clickAddBtn() { updateNumTxt(true); }
    void clickMinusBtn() { updateNumTxt(false); }
    void updateNumTxt(bool up);
    void showChosen();
    int chosenWorth() const;
    void clickUseOkBtn();
    void clickSellOkBtn();

    engine::WeakRef<UIModelLayer> picker_;
    int chosen_ = 1;
};
