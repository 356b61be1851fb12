/*
 * Supplies the visual effects around a fighter: what blows show on their target, ground shakes,
 * looping buff animations and marks over his head. Effects of blows are returned as actions for
 * the caller to run, whereas shakes, buffs and marks start at once. Buff sprites are listed by
 * code in `keepBuffs`, so that one code has one sprite. Durations are counted in frame times,
 * which keeps delays in step with the frames they belong to.
 */
#include <algorithm>

#include "scene/warscene/GeneralWarSprite.h"
#include "scene/warscene/ShakeAction.h"
#include "scene/warscene/WarGloableFun.h"
#include "scene/warscene/WarScene.h"
#include "scene/warscene/event/GenericEvents.h"
#include "tool/tool_war/SpecialUtils.h"

namespace {

constexpr int kBuffZ = 4;
constexpr int kMarkZ = 20;

using FindEffect = ActionRef (SpecialUtils::*)(const std::string& skillName, int& firstFrame) const;

// `find` chooses between the effect above and the one below the fighter, and also reports at which
// frame of the attack it begins. A first frame of 3 delays the effect by three frame times. The
// null is passed on when the skill has no such effect.
ActionRef attackEffect(FindEffect find, int skillCode, engine::Node* layer) {
    int firstFrame = 0;
    const ActionRef effect =
        (SpecialUtils::getNewInstance()->*find)(WarGloableFun::getSkillNameCode(skillCode), firstFrame);
    if (!effect) return nullptr;
    return act::sequence({act::delay(firstFrame * frameTime()), whileShowing(layer, effect)});
}

}  // namespace

// --- Blows ----------------------------------------------------------------------------------------------------------

ActionRef GeneralWarSprite::getPassiveAnimation() const {
    return WarGloableFun::CreateGeneralAction(this, WAR_EVENT_ATTACK_2);
}

ActionRef GeneralWarSprite::getTechnicalPassiveAnimation(int skillCode) const {
    const std::string skill = WarGloableFun::getSkillResCode(skillCode);
    // The skill's own effect comes first, then the skill hit frames from this fighter's file, and
    // last his ordinary blow.
    if (const ActionRef own = SpecialUtils::getNewInstance()->findSkillSJAnimation(skill, 0)) return own;
    return tecHitFrames_.empty() ? getPassiveAnimation() : getVecAction(tecHitFrames_, 1);
}

ActionRef GeneralWarSprite::DoTekSynGjShangEvent(int skillCode) {
    return attackEffect(&SpecialUtils::FindSkillShangAtkTeXiao, skillCode, upperEffectLayer);
}

ActionRef GeneralWarSprite::DoTekSynGjXiaEvent(int skillCode) {
    return attackEffect(&SpecialUtils::FindSkillXiaAtkTeXiao, skillCode, lowerEffectLayer);
}

void GeneralWarSprite::DoShaky() { shakeField(2 * frameTime(), 12); }

void GeneralWarSprite::shakeField(float seconds, float strength) {
    // Works only while he is a direct child of the battle scene; under another parent the cast
    // gives null.
    auto* battle = dynamic_cast<WarScene*>(parent());
    if (!battle) return;
    const ActionRef shake = ShakeAction::create(seconds, strength);
    // Runs on the scene, not on him, so stopping his actions, as `onExit` does, doesn't cancel the
    // shake. The lambda's copy of the reference keeps it alive until then.
    battle->run(act::call({battle, [battle, shake] { battle->notifyWarShaky(battle, shake); }}));
}

// --- Lasting buffs --------------------------------------------------------------------------------------------------

void GeneralWarSprite::AddKeepBuff(int buffCode, float scale) {
    auto buff = std::ranges::find(keepBuffs, buffCode, &KEEP_BUFF::buffCode);
    // A buff that is already shown skips this block, so its loop runs on without a restart.
    if (buff == keepBuffs.end()) {
        const auto sprite = addLayer(kBuffZ);
        sprite->setFlippedX(!isLeftSide());
        const std::string name = WarGloableFun::getKeepBuffResCode(buffCode);
        sprite->run(act::forever(SpecialUtils::getNewInstance()->findKeepBuffAnimation(name, 0)));
        // `insert` may move the list in memory, so the old iterator is replaced by the one it
        // returns.
        buff = keepBuffs.insert(buff, {sprite, buffCode});
    }
    buff->animSprite->setScale(scale);
    // The sprite is placed by its middle: at height 128 and scale 1.5 it is 192 high, and y 96
    // keeps its lower edge at 0.
    buff->animSprite->setY(size().height / 2 * scale);  // so that it grows from his feet
}

void GeneralWarSprite::RemoveKeepBuff(int buffCode) {
    const auto buff = std::ranges::find(keepBuffs, buffCode, &KEEP_BUFF::buffCode);
    if (buff == keepBuffs.end()) return;
    buff->animSprite->remove();
    keepBuffs.erase(buff);
}

void GeneralWarSprite::RemoveAllKeepBuff() {
    // The list is emptied before the first sprite goes, and the loop works on the old contents.
    for (const KEEP_BUFF& buff : std::exchange(keepBuffs, {})) buff.animSprite->remove();
}

// --- Marks ----------------------------------------------------------------------------------------------------------

void GeneralWarSprite::ShowTaoXin() { showMark("war_tao_xin.png"); }

void GeneralWarSprite::ShowJingTan() { showMark("war_jing_tan.png"); }

void GeneralWarSprite::showMark(const char* image) {
    const auto mark = engine::Sprite::create(image);
    mark->setPosition(size().width / 2, size().height);
    mark->setScale(0);
    addChild(mark, kMarkZ);
    const float frame = frameTime();
    // The mark springs up from nothing, overshoots to 0.6, settles at 0.5 and holds, seven frame
    // times altogether. The closing call gets the mark itself, removes it and posts, so the
    // playback waits for the whole show.
    mark->run(act::sequence({act::scaleTo(frame, 0.6f), act::scaleTo(frame, 0.5f), act::delay(5 * frame),
                             act::callWithNode({this, &GeneralWarSprite::EndPlayActionEvent})}));
}
