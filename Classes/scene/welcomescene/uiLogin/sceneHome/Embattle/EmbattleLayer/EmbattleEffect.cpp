/*
 * Builds the formation editor's effects as sprites and hangs them on the node that is passed in;
 * no list of them is kept. Highlight, picture and flash carry one shared name, by which
 * removeEffect finds them again. The frames come from sheets, so addPlist has to run before an
 * effect is started and removePlist after the last one is gone.
 */
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattleEffect.h"

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/NumberedFiles.h"
#include "engine/action/Actions.h"
#include "engine/node/Sprite.h"

namespace act = engine::act;
using engine::Node;
using engine::Ref;
using engine::Sprite;

namespace {

constexpr const char* kEffectName = "embattle_effect";
constexpr float kFrameSeconds = 0.12f;

// Adding and removing both use this list, so what is loaded is also what is released.
std::vector<std::string> sheets() { return numberedFiles("bu_zhen_ke_yin_%d.plist"); }

Ref<engine::Action> frames(const std::string& format) {
    return GlobalFunction::CreateIntervalActionByPlist(format.c_str(), 1, kFrameSeconds);
}

Ref<Sprite> effectSprite() {
    auto sprite = Sprite::create();
    sprite->setName(kEffectName);
    return sprite;
}

Ref<Sprite> _createActionSprite(const std::string& format) {
    auto sprite = effectSprite();
    sprite->run(act::forever(frames(format)));
    return sprite;
}

}  // namespace

const char* elementOfSeal(MintMarkType type) {
    static constexpr const char* kElements[] = {"jin", "mu", "shui", "huo", "tu"};
    // The type is used as an index less one, so a value of 4 picks entry 3, "huo". The check keeps
    // the index inside the table.
    if (!engine::expect(type > mmt_none && type < mmt_count, "elementOfSeal", "unsupport type!")) return nullptr;
    return kElements[type - 1];
}

EmbattleEffect* EmbattleEffect::getInstance() {
    static EmbattleEffect instance;
    return &instance;
}

void EmbattleEffect::addPlist() {
    for (const std::string& sheet : sheets()) engine::FrameCache::instance().addSheet(sheet);
}

void EmbattleEffect::removePlist() {
    for (const std::string& sheet : sheets()) engine::FrameCache::instance().removeSheet(sheet);
}

void EmbattleEffect::selectEmbattle(Node* cell) {
    const auto highlight = _createActionSprite("zhen_xing_wj_%d.png");
    // Ten units left of the centre: a cell centred at (50, 40) gets its highlight at (40, 40).
    highlight->setPosition(GlobalFunction::getCenter(cell, false) - engine::Vec2{10, 0});
    cell->addChild(highlight, cell->z());
}

void EmbattleEffect::restStateMintMark(Node* node, MintMarkType type) {
    const char* element = elementOfSeal(type);
    if (!element) return;
    // This outer sprite gets no name, which is why removeEffect leaves the glow alone.
    const auto both = Sprite::create();
    for (const int layer : {1, 2}) {
        // The frame number's "%d" is added after formatting, or strFormat would take it for an
        // argument. Layer 2 of "huo" gives zhen_xing_huo_2_%d.png.
        both->addChild(_createActionSprite(strFormat("zhen_xing_%s_%d_", element, layer) + "%d.png"));
    }
    node->addChild(both);
}

void EmbattleEffect::selectMintMark(Node* node, MintMarkType type) {
    const char* element = elementOfSeal(type);
    if (!element) return;
    const auto picture = effectSprite();
    picture->setPicture(strFormat("keyin_move_%s.png", element));
    node->addChild(picture);
}

void EmbattleEffect::unlockAndLevelupMintMark(Node* icon) {
    const auto flash = effectSprite();
    flash->setPosition(icon->position());
    // The frames play once here, without forever, so the sequence reaches the removal.
    flash->run(act::sequence({frames("zhen_xing_sj_%d.png"), act::remove()}));
    icon->addChild(flash);
}

void EmbattleEffect::removeEffect(Node* node) {
    if (Node* effect = node->child(kEffectName)) effect->remove();
}
