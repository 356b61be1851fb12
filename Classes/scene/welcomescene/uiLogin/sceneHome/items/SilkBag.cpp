/*
 * Puts the picture of a bag on an image and starts an animation on it.
 */
#include "uiLogin/sceneHome/items/SilkBag.h"

#include "engine/render/Texture.h"
#include "uiLogin/sceneHome/items/Glitter.h"

void showOpenedBag(engine::ImageView* image, int bagKind) {
    // Any kind other than kAdvancedBag, kNoBag included, gets the second picture.
    image->setPicture(bagKind == kAdvancedBag ? "v1_shop_wujiang_tubiao_qilinjinnang.png"
                                              : "v1_shop_wujiang_tubiao_fengchujinnang.png");
    engine::FrameCache::instance().addSheet("jinnang_out.plist");
    createLayerAction(image, "jinnang_out%d.png", 0.05f, {0, image->size().height / 2 - 20});
}
