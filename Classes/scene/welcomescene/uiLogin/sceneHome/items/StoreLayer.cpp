#include "uiLogin/sceneHome/items/StoreLayer.h"

#include "uiLogin/sceneHome/items/Offer.h"
#include "uiLogin/sceneHome/items/PropsLayer.h"

bool StoreLayer::init() {
    if (!loadLayout("shop.csb")) return false;
    setCanTouchRect(layoutRoot()->boundingBox());  // only its button closes it
    return true;
}

void StoreLayer::updateData() {
    if (page_) return;
    const std::vector<CommodityDetails> offers = offersOf(kPropsTab);
    if (offers.empty()) return;
    const auto content = find("content");
    page_ = PropsLayer::createPagesLayer(this, offers, content->size());
    page_->setX(content->position().x - find("content2")->position().x);
    openTabPage(kPropsTab);
}

void StoreLayer::openTabPage(const std::string& name) {
    if (!page_ || name != kPropsTab) return;
    const auto holder = find("content2");
    holder->removeAllChildren();
    holder->addChild(page_);
}
