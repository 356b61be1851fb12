/*
 * Shows the store's item offers on a single page that is built once and then kept. updateData does
 * nothing while page_ is set; otherwise it has initTabPage build the page and openTabPage put it
 * in place, so a later call tries again if there were no offers.
 */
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
    page_ = initTabPage(kPropsTab);
    openTabPage(kPropsTab);
}

engine::Ref<engine::Layer> StoreLayer::initTabPage(const std::string& name) {
    const std::vector<CommodityDetails> offers = offersOf(name);
    if (offers.empty()) return nullptr;
    const auto content = find("content");
    const auto page = PropsLayer::createPagesLayer(this, offers, content->size());
    // The page is sized for "content" but hangs in "content2", so the distance between the two is
    // made up here: with x at 50 and 20, the page goes to 30.
    page->setX(content->position().x - find("content2")->position().x);
    return page;
}

void StoreLayer::openTabPage(const std::string& name) {
    if (!page_ || name != kPropsTab) return;
    const auto holder = find("content2");
    holder->removeAllChildren();
    holder->addChild(page_);
}
