/*
 * Shows a general's portrait inside a frame, with the name hanging below and a cross for the
 * fallen. The label and the cross are made once, while the portrait node is replaced whenever
 * another general is shown. Death and recovery both run as actions on the portrait, not on the
 * frame, so recovery can cancel a death that is still blinking.
 */
#include "scene/warscene/GeneralWarAvantar.h"

#include "base/GlobalFunction.h"
#include "engine/action/Actions.h"
#include "engine/ui/Text.h"
#include "scene/warscene/WarGloableFun.h"
#include "scene/warscene/WarTools.h"

namespace act = engine::act;

namespace {
constexpr engine::Size kPortraitSize{80, 80};
constexpr int kCrossZ = 10;
}  // namespace

engine::Ref<GeneralWarAvantar> GeneralWarAvantar::create(int generalCode, const std::string& name, int) {
    const auto avatar = engine::make<GeneralWarAvantar>();
    if (!avatar->setPicture("general_avanter_normal.png")) return nullptr;
    avatar->initAvatar(generalCode, name);
    return avatar;
}

void GeneralWarAvantar::initAvatar(int generalCode, const std::string& name) {
    const auto label = engine::Text::create(name, 20);
    label->setAnchor({0.5f, 0});
    // The anchor is the middle of the lower edge, so a label 24 high spans y -24 to 0 and touches
    // the frame from below.
    label->setPosition(size().width / 2, -label->size().height);
    addChild(label);
    nameLabel_ = label;

    const auto cross = engine::Sprite::create("dead_fork.png");
    cross->setPosition(middleOf(this));
    cross->setVisible(false);
    addChild(cross, kCrossZ);
    cross_ = cross;
    // Comes last because it writes to the name label, which has to exist by then.
    resetAvantar(generalCode, name);
}

void GeneralWarAvantar::resetAvantar(int generalCode, const std::string& name) {
    // Empty on the first call, the one from `initAvatar`.
    if (portrait_) portrait_->remove();
    const auto portrait = engine::make<engine::NineSlice>();
    portrait->setFrame(engine::SpriteFrame::load(WarGloableFun::getGenralNameByCode(generalCode)));
    portrait->setSize(kPortraitSize);
    portrait->setPosition(middleOf(this));
    addChild(portrait);
    portrait_ = portrait;
    nameLabel_->setText(name);
}

void GeneralWarAvantar::doDead() {
    portrait_->run(act::sequence(
        {act::blink(GlobalFunction::getCurSettleUnitTime() / 2, 3), act::call({this, &GeneralWarAvantar::doVisible})}));
}

void GeneralWarAvantar::reset() {
    // Must come first: a blink still under way would otherwise end in `doVisible` and bring the
    // cross back after it was hidden.
    portrait_->stopAllActions();
    portrait_->run(act::call({this, &GeneralWarAvantar::doShow}));
}
