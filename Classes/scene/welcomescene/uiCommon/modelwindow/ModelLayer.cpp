/*
 * Builds a window in code around a centred content area, `limit_`, which takes the border, title
 * and text. `init` adds it to the running scene hidden, and the setters can fill it before it is
 * shown. Both click handlers and a touch outside the area end in `_clickCloseButton`, which
 * removes the window and announces its tag.
 */
#include "uiCommon/modelwindow/ModelLayer.h"

#include "base/News.h"
#include "engine/core/Director.h"
#include "uiCommon/modelwindow/Screen.h"

using engine::ColorLayer;
using engine::Ref;
using engine::Size;
using engine::Text;

namespace {

constexpr engine::Color kDim{0, 0, 0, 170};

/// A label in the content area, made on first use.
Text& labelIn(engine::Layer& area, Ref<Text>& label, engine::Color color) {
    // `label` refers to the caller's member, so later calls reuse the same node. The colour
    // therefore counts only on the first call.
    if (!label) {
        label = Text::create();
        label->setColor(color);
        label->setAnchor({0, 0});
        label->setAlignment(engine::AlignX::Center);
        area.addChild(label);
    }
    return *label;
}

}  // namespace

Ref<ModelLayer> ModelLayer::create(Size size, const std::string& text) { return built(&ModelLayer::init, size, text); }

bool ModelLayer::init(Size size, const std::string&) {
    main_ = ColorLayer::create(kDim);
    main_->setVisible(false);
    addChild(main_);
    limit_ = centredLayer(size);
    addChild(limit_);
    setVisible(false);
    if (engine::Scene* scene = engine::Director::instance().scene()) scene->addChild(this);
    return true;
}

void ModelLayer::showMengLayer(bool shown) {
    // The old sheet goes first, so that repeated calls don't stack up and darken the view further.
    // Order -1 puts the new one behind the content.
    if (meng_) meng_->remove();
    meng_ = ColorLayer::create(kDim);
    meng_->setVisible(shown);
    addChild(meng_, -1);
}

void ModelLayer::setLimitLayerFrameBoder(const std::string& file) {
    const std::string name = file.empty() ? "frame_border.png" : file;
    // Loaded only to measure the picture. The outer 40 points on each side keep their size and the
    // middle stretches: a picture of 100 by 100 has a middle of 20 by 20, so it must be larger
    // than 80 each way.
    const auto picture = engine::Sprite::create(name);
    const Size whole = picture->size();
    const auto border = engine::NineSlice::create(name, {0, 0, whole.width, whole.height},
                                                  {40, 40, whole.width - 80, whole.height - 80});
    border->setSize(limit_->size());
    border->setAnchor({0, 0});
    limit_->addChild(border);
}

void ModelLayer::setTitle(const std::string& name, int mode) {
    const Size area = limit_->size();
    // A picture that can't be found shows by its missing frame, and the name is then written as
    // text. In an area 600 wide, a picture of 200 goes to x 200, or to x 65 with a mode other than
    // 0.
    if (const auto picture = engine::Sprite::create("title_" + name + ".png"); picture->frame()) {
        const Size size = picture->size();
        picture->setAnchor({0, 0});
        picture->setPosition(mode ? 65 : (area.width - size.width) / 2, area.height - size.height - 10);
        limit_->addChild(picture);
        return;
    }
    Text& title = labelIn(*limit_, title_, {233, 233, 233});
    title.setText(name);
    // Placed after `setText`, since the label's size depends on the text.
    title.setPosition((area.width - title.size().width) / 2, area.height - title.size().height - 5);
}

void ModelLayer::setString(const std::string& text) {
    Text& label = labelIn(*limit_, text_, {0, 0, 0});
    label.setText(text);
    label.setPosition(9, 9);
}

void ModelLayer::_clickCloseButton() {
    // Read before `remove()`, which may drop the last reference to this window.
    const int tag = this->tag();
    remove();
    engine::notify(news::kModelClosed, std::to_string(tag));
}

void ModelLayer::_clickComfirmButton() {
    if (isVisible()) _clickCloseButton();
}

bool ModelLayer::onTouchBegan(const engine::Touch& touch) {
    if (limit_->boundingBox().contains(toLocal(touch.location))) return false;
    _clickCloseButton();
    return true;
}
