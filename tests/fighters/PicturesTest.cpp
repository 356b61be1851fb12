/*
 * Draws fighters, battle events and loose widgets on an offscreen battlefield and saves named
 * pictures of them. A test starts events on its fighters, then moves time on by a fixed amount, so
 * the waits decide which moment of an animation is caught. Nothing here asserts; the pictures are
 * the result. Steps build on each other, because fighters keep their wounds, buffs and places from
 * one picture to the next.
 */
#include "Field.h"
#include "scene/warscene/GeneralWarAvantar.h"
#include "scene/warscene/RewardSprite.h"

namespace {

struct Painted : Field {
    Painted() : Field(engine::Window::Mode::OffScreen) {
        addByCorner(ground, engine::Sprite::create("warmap_bk_1.jpg"), {});
    }
    /// Takes a picture that long after now, and lets what is playing end.
    void shotAfter(double wait, const std::string& name) {
        // The wait counts from the events started just before the call. The 1.5 s after the
        // picture then keep them out of the next one, so steps that must overlap need seconds and
        // shot instead.
        seconds(wait);
        shot("fighters_" + name);
        seconds(1.5);
    }
};

TEST(FullField, Pictures) {
    constexpr int kGenerals[] = {3001, 3003, 3002, 3007, 3004, 3008, 3006, 3005, 1002,
                                 1001, 2003, 2004, 2007, 2001, 4004, 2008, 1003, 4010};
    constexpr int kBuffs[] = {1, 7, 2, 8, 21, 39, 13};
    Painted field;
    Fighters all;
    for (int slot = 0; slot < 18; ++slot) all.push_back(field.general(kGenerals[slot], slot));
    field.shotAfter(0.1, "field");

    for (Fighter* fighter : all) {
        const int slot = fighter->slot;
        fighter->delBlood();
        fighter->createBlood(slot % 2 ? 999999 : 1800);
        fighter->AddSpeedStep(1 + slot);
        // The loss grows with the slot: nothing for slot 0, half of maxHp for slot 9 and 17/18 for
        // slot 17, so it stays below the whole.
        field.start(fighter, WAR_EVENT_BLOOD, nullptr, DO_SETTLE{.value = int(-fighter->maxHp * slot / 18)});
        // Slot 0 takes six buffs, the others slot % 4. Kinds are read from kBuffs starting at the
        // slot and wrapping after seven: slot 6 takes entries 6 and 0, which are 13 and 1.
        for (int i = 0; i < (slot == 0 ? 6 : slot % 4); ++i) {
            field.start(fighter, WAR_EVENT_MODIFY_BUFF, nullptr, DO_SETTLE{.kind = kBuffs[(slot + i) % 7]});
        }
    }
    field.shotAfter(4, "field_buffs");
}

TEST(GenericEvents, Pictures) {
    Painted field;
    Fighter* sword = field.general(3001, 1, 1009);
    Fighter* bow = field.general(3006, 8, 1034);
    Fighter* spear = field.general(1001, 10, 1001);
    Fighter* guard = field.general(4005, 15, 1023);
    Fighter* mage = field.general(2009, 17, 1022);

    field.start(sword, WAR_EVENT_EMBATTLE, nullptr, true);
    sword->StopShangZhen();
    bow->ShowTaoXin();
    spear->ShowJingTan();
    field.shotAfter(0.25, "pose_and_marks");
    sword->StopShangZhen();

    field.start(sword, WAR_EVENT_MOVE, spear, false);
    field.start(sword, WAR_EVENT_MOVE_ANIMATION, spear, false);
    field.seconds(0.2);
    field.start(sword, WAR_EVENT_ATTACK, spear);
    field.shotAfter(0.15, "attack");
    // No time passes between these five, so 0.07 s later one picture holds the blow, the loss and
    // the way back together. The reaction spear plays is the one that sword names.
    field.start(spear, WAR_EVENT_RECIEVE_HIT, sword, false);
    spear->passiveLayer->run(spear->doPassiveAnimation(sword->getPassiveAnimation()));
    field.start(spear, WAR_EVENT_BLOOD, nullptr, DO_SETTLE{.value = -128});
    field.start(sword, WAR_EVENT_MOVE_BACK, spear, false);
    field.start(sword, WAR_EVENT_MOVE_ANIMATION_BACK, spear, false);
    field.shotAfter(0.07, "hit");

    field.start(bow, WAR_EVENT_THROW, mage, false);
    field.shotAfter(0.06, "throw");

    field.start(sword, WAR_EVENT_BLOOD, nullptr, DO_SETTLE{.value = -365, .skill = true});
    field.start(bow, WAR_EVENT_BLOOD, nullptr, DO_SETTLE{.value = 240});
    field.start(spear, WAR_EVENT_BLOOD, nullptr, DO_SETTLE{.value = -512, .critical = true});
    field.start(mage, WAR_EVENT_MISS);
    field.shotAfter(0.1, "numbers");

    field.start(sword, WAR_EVENT_MODIFY_BUFF, nullptr, DO_SETTLE{.kind = 1});
    field.start(mage, WAR_EVENT_MODIFY_BUFF, nullptr, DO_SETTLE{.kind = 7});
    // The effect is looked up through sword, who was created with skill 1009, but it plays on bow.
    field.start(bow, WAR_EVENT_PLAY_ACTION, nullptr, sword->getTechnicalPassiveAnimation(1009));
    guard->run(guard->doProtectRun(spear, false));
    field.shotAfter(0.2, "buffs_effect_guard");

    for (Fighter* fighter : {bow, mage, sword, spear}) {
        fighter->showTeckTip(fighter->skillId);
        field.shotAfter(fighter->skillShow ? 0.7 : 0.13, "tip_" + fighter->resName);
    }

    field.start(spear, WAR_EVENT_DEATH);
    field.start(mage, WAR_EVENT_XIA_ZHEN);
    bow->setX(-300);
    field.start(bow, WAR_EVENT_SHANG_ZHEN, nullptr, 3000);
    field.seconds(0.3);
    // Taken without shotAfter, whose 1.5 s would run past the next moment wanted: 0.6 s later,
    // about 0.9 s into the death and the entrance.
    field.shot("fighters_dying_leaving");
    field.shotAfter(0.6, "dead_entering");
    field.start(spear, WAR_EVENT_LIVE);
    field.shotAfter(0.3, "revived");
}

TEST(SpareWidgets, Pictures) {
    Painted field;
    const auto fallen = GeneralWarAvantar::create(3005, "诸葛亮");
    const auto march = Bar::createBar(200, "atk_blood_progress.png", "v1_home_btn_tips.png");
    const engine::Ref<engine::Node> widgets[] = {GeneralWarAvantar::create(3001, "关羽"), fallen,
                                                 RewardSprite::create("suodeyinbi.png", "银币", 1200), march};
    float x = 100;
    // Advances x before each use, so the four stand at 280, 460, 640 and 820.
    for (const auto& widget : widgets) addByCorner(field.ground, widget, {x += 180, 250});
    fallen->doDead();
    march->setValue(130);
    field.shotAfter(1, "widgets");
}

}  // namespace
