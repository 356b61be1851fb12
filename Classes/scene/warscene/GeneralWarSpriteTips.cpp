// The name of a skill across the screen. Both kinds lie on the fighter's parent and last twelve beats.

#include "base/AudioService.h"
#include "engine/ui/Text.h"
#include "scene/warscene/GeneralWarSprite.h"
#include "scene/warscene/ShakeAction.h"
#include "scene/warscene/WarGloableFun.h"

namespace {

// All lie on the same parent: the glow covers the strip, and the name covers both.
enum Z { kStripZ = 90, kGlowZ = 92, kTextZ = 93 };
// The ordinary strip uses them all: one unseen, one sliding in, ten at rest. The special one jumps
// away after eleven. A change to those actions has to fit this number, since `afterShowTeckTip`
// clears up by it.
constexpr int kBeats = 12;

engine::Ref<engine::Node> strip(float width) {
    const auto strip = engine::make<engine::NineSlice>();
    strip->setFrame(engine::SpriteFrame::load("skill_tong_yong_bk.png"));
    strip->setSize({width, strip->size().height});
    return strip;
}

/// The node is unseen for a while, and then goes on with these actions.
void appearAfter(engine::Node* node, float seconds, act::Actions then = {}) {
    // Hidden by opacity, not visibility, and back at full strength in one step, without a fade.
    node->setOpacity(0);
    node->run(act::sequence({act::delay(seconds), act::setOpacity(255), act::sequence(std::move(then))}));
}

}  // namespace

void GeneralWarSprite::showTeckTip(int skillCode) {
    // There is nothing to draw on without a parent, but the playback must still go on.
    if (!parent()) return playNext();
    // An ordinary tip runs at double speed: with a frame time of 0.1 it takes 0.6 seconds, a
    // special one 1.2.
    const float beat = frameTime() / (skillShow ? 1 : 2);
    if (skillShow) {
        ShowSpecielTeckTip(skillCode, beat);
    } else {
        showOrdinaryTip(skillCode, beat);
    }
    // The fighter himself runs the timer, so a single call-back ends either kind, whatever its
    // parts are doing.
    run(act::sequence({act::delay(kBeats * beat), act::call({this, &GeneralWarSprite::afterShowTeckTip})}));
}

void GeneralWarSprite::PlayTeckTaiCi() {
    AudioService::sharePlayMusic()->playEffectByType(("jn_tc_" + resName + ".mp3").c_str());
}

void GeneralWarSprite::afterShowTeckTip() {
    removeTip();
    playNext();
}

void GeneralWarSprite::removeTip() {
    // The special tip fills only the background; its plate and portrait are children of that and
    // go with it. Emptying each member first lets a second call find nothing.
    for (auto* part : {&tipBackground_, &tipNameHolder_, &tipGlow_}) {
        if (const auto node = std::exchange(*part, nullptr)) node->remove();
    }
}

// --- The ordinary one: a banner through the middle, from his side ---------------------------------------------------

void GeneralWarSprite::showOrdinaryTip(int skillCode, float beat) {
    constexpr float kOverhang = 100;
    const auto [width, height] = parent()->size();
    const float y = height / 2;
    tipBackground_ = strip(width * 3 / 2);
    tipBackground_->setAnchor({0, 0.5f});
    // The anchor is at the left edge. For a parent 1000 wide and `facing()` 1, a strip of 1500
    // starts at -1100, still unseen, and stops at -100, so it reaches to 1400 and covers the whole
    // width. At the end it is put at 2000, out of sight until `removeTip`.
    tipBackground_->setPosition(-facing() * (width + kOverhang), y);
    parent()->addChild(tipBackground_, kStripZ);
    appearAfter(tipBackground_, beat,
                {act::moveTo(beat, {-kOverhang, y}), act::delay(10 * beat), act::place({2 * width, y})});
    addTipGlow(beat);
    addTipText(skillCode, beat);
}

void GeneralWarSprite::addTipGlow(float beat) {
    const auto glow = engine::Sprite::create("tip_guang.png");
    glow->setAnchor({0, 0.5f});
    glow->setPosition(0, middleOf(parent()).y);
    glow->setFlippedX(!isLeftSide());
    parent()->addChild(glow, kGlowZ);
    // Visible for three beats, then scaled to nothing; the node itself stays until `removeTip`.
    appearAfter(glow, beat, {act::delay(3 * beat), act::setScale(0)});
    tipGlow_ = glow;
}

void GeneralWarSprite::addTipText(int skillCode, float beat) {
    tipNameHolder_ = engine::Sprite::create();
    tipNameHolder_->setSize({24, 24});
    tipNameHolder_->setAnchor({0, 0.5f});
    const auto text = engine::Text::create(WarGloableFun::getSkillNameCode(skillCode), 60);
    text->setColor({255, 127, 0});
    text->setPosition(middleOf(tipNameHolder_));
    tipNameHolder_->addChild(text);

    const auto [width, height] = parent()->size();
    // The way in is half the parent plus the text's width, so the name starts outside. For a width
    // of 1000, a text of 200 and `facing()` 1, it starts at -200 and reaches 500, the middle, in
    // one beat.
    const float wayIn = width / 2 + text->size().width;
    const auto onwards = [this](float seconds, float way) { return act::moveBy(seconds, {way * facing(), 0}); };
    tipNameHolder_->setPosition(width / 2 - wayIn * facing(), height / 2);
    parent()->addChild(tipNameHolder_, kTextZ);
    // His line is spoken when the name reaches the middle. The name then creeps 10 points in seven
    // beats and leaves within one.
    tipNameHolder_->run(
        act::sequence({act::delay(beat), onwards(beat, wayIn), act::call({this, &GeneralWarSprite::PlayTeckTaiCi}),
                       onwards(7 * beat, 10), onwards(beat, width)}));
}

// --- The special one: a strip along the top, with his portrait ------------------------------------------------------

void GeneralWarSprite::ShowSpecielTeckTip(int skillCode, float beat) {
    const auto [width, height] = parent()->size();
    tipBackground_ = strip(width);
    const float y = height - tipBackground_->size().height;
    // It waits one full width aside and jumps into place after a beat, with no slide. It leaves to
    // the right for both sides.
    addByCorner(parent(), tipBackground_, {-facing() * width, y}, kStripZ);
    tipBackground_->run(
        act::sequence({act::delay(beat), act::place({0, y}), act::delay(10 * beat), act::place({width, y})}));
    addTipPlate(skillCode, beat);
    addTipAvatar(beat);
}

void GeneralWarSprite::addTipPlate(int skillCode, float beat) {
    const engine::Size strip = tipBackground_->size();
    const auto plate = engine::Sprite::create("skill_name_bk_" + showBkType + ".png");
    const auto [width, height] = plate->size();
    plate->setAnchor({0, 0.5f});
    // The plate lies at the end away from his portrait: on the right for a fighter of the left
    // side, mirrored on the left for the other.
    plate->setPosition(isLeftSide() ? strip.width - width : 0, strip.height / 2);
    plate->setFlippedX(!isLeftSide());
    tipBackground_->addChild(plate);
    appearAfter(plate, 2 * beat);

    const auto name = engine::Sprite::create("skill_name_" + WarGloableFun::getSkillResCode(skillCode) + ".png");
    name->setPosition(width * (isLeftSide() ? 0.75f : 0.25f), height / 2);
    plate->addChild(name);
    // The name follows three beats after its plate and swells to 1.2 and back, done by beat seven.
    appearAfter(name, 5 * beat, {act::scaleTo(beat, 1.2f), act::scaleTo(beat, 1)});
}

void GeneralWarSprite::addTipAvatar(float beat) {
    const engine::Size strip = tipBackground_->size();
    const auto avatar = engine::Sprite::create("skill_avatar_" + resName + ".png");
    const auto [width, height] = avatar->size();
    // The tops line up, so a portrait taller than the strip hangs below it: 100 - 160 puts it at
    // -60.
    const float y = strip.height - height;
    avatar->setFlippedX(!isLeftSide());
    addByCorner(tipBackground_, avatar, {-facing() * width, y});
    // Unseen for three beats, he slides to his own end of the strip in the fourth, then speaks and
    // shakes for two.
    appearAfter(avatar, 3 * beat,
                {act::moveTo(beat, {isLeftSide() ? 0 : strip.width - width, y}),
                 act::call({this, &GeneralWarSprite::PlayTeckTaiCi}), ShakeAction::create(2 * beat, 5)});
}
