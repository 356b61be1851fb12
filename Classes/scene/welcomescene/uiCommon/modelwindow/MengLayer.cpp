/*
 * Builds a see-through black sheet, sized from the window once, at creation.
 */
#include "uiCommon/modelwindow/MengLayer.h"

#include "engine/core/Director.h"
#include "uiCommon/modelwindow/Screen.h"

engine::Ref<MengLayer> MengLayer::create() { return built(&MengLayer::init); }

bool MengLayer::init() {
    setSize({engine::winSize().width + 200, engine::winSize().height + 200});
    setAnchor({0, 0});
    dim_ = engine::ColorLayer::create({0, 0, 0, 170}, size());
    dim_->setAnchor({0, 0});
    // Half of the extra 200 lies on each side: a window 960 wide is covered from -100 to 1060.
    dim_->setPosition(-100, -100);
    addChild(dim_, 0);
    return true;
}
