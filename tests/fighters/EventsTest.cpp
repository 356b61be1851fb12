/*
 * Plays single war events on two fighters and checks what each leaves behind: position, depth,
 * frame, HP, buffs, sounds and posts. Field::start asks a fighter for the action and runs it on
 * the node the playback would use, then Field::finish steps frames until the action posts that the
 * next one may play. Posts and sounds pile up until they are taken, so a test that leaves some
 * behind disturbs its own next check. Rows of a table often run on the same fighter and build on
 * the state the row before left.
 */
#include "Field.h"

namespace {

using engine::Vec2;

/// Two fighters at the same height, face to face.
struct Events : testing::Test {
    Field field;
    Fighter* left = field.dummy(0);
    Fighter* right = field.dummy(11);

    /// Plays an event to its post.
    float play(Fighter* fighter, WAR_ACTION_EVENT code, Fighter* other = nullptr, const EventData& data = {}) {
        // The action may be null, in which case nothing is run and finish fails after 600 frames
        // without a post.
        field.start(fighter, code, other, data);
        return field.finish();
    }
    // Idle means that the standing body has replaced the acting one and that the HP bar, step bar
    // and buff row are back.
    static bool idles(const Fighter* fighter) {
        return fighter->idleBody->isShown() && !fighter->actionBody->isShown() && fighter->hpBar->isShown() &&
               fighter->stepBar->isShown() && fighter->buffLayer->isShown();
    }
};

// --- Running and striking -------------------------------------------------------------------------------------------

TEST_F(Events, ARunStopsShortOfTheTarget) {
    // The gap is measured from the target's position. Ten more points of the mover's offset widen
    // it by 4, and a second defender moves the stop from 128 to 192 before the offsets are added.
    // A mover from the right stops on the other side, so the sign turns.
    const struct {
        Fighter* mover;
        Fighters defenders;
        int moveOffset;  // the target's is 20
        float gap;
    } rows[] = {
        {left, {right}, 25, -128 - 34},
        {left, {right}, 35, -128 - 38},
        {left, {right, right}, 25, -192 - 34},
        {right, {left}, 25, 128 + 34},
    };
    for (const auto& [mover, defenders, moveOffset, gap] : rows) {
        SCOPED_TRACE(gap);
        Fighter* target = defenders[0];
        mover->moveOffset = moveOffset;
        target->moveOffset = 20;
        // The way is cut to whole pixels before it becomes a time. At speed 1 a run covers 240
        // pixels in 0.04 seconds, so 480 pixels take 0.08.
        const float way = std::abs(std::trunc(target->position().x + gap - mover->position().x));
        // Called directly because Field::start passes one opponent, while a row here needs two
        // defenders.
        const ActionRef run = mover->DoSomeThing(WAR_EVENT_MOVE, {mover}, defenders, false);
        EXPECT_FLOAT_EQ(run->duration(), way / 240 * 0.04f);
        mover->run(run);
        field.finish();
        EXPECT_TRUE(isAt(mover, target->position() + Vec2{gap, 0}));
        // While he is at the target he is drawn above the depth of 10 that both fighters have at
        // home.
        EXPECT_EQ(mover->z(), 12);
        EXPECT_FALSE(mover->hpBar->isShown());

        play(mover, WAR_EVENT_MOVE_BACK, target, false);
        EXPECT_TRUE(isAt(mover, mover->homePoint()));
        EXPECT_EQ(mover->z(), 10);
        EXPECT_TRUE(idles(mover));
    }
}

TEST_F(Events, ABlowLandsOnItsMainFrameAndEndsOnTheWayBack) {
    // The half pixel must be dropped: the way back counts as 480 pixels, which is the 0.08 seconds
    // in the last two rows.
    right->setPosition(left->position() + Vec2{128 + 480.5f, 0});
    field.setSpeed(2);
    const float running = 0.08f * 2 / 12;
    // The seconds are those of speed 1 and are halved below. The plain blow has frames of 0.1, 0.2
    // and 0.3 with main frame 1, so the attack lasts 0.1 and the way back starts with the other
    // 0.5. The skill has 0.4, 0.2 and 0.5, which gives 0.4 and 0.7. Moving back waits for the last
    // frame alone, 0.3 or 0.5, and then runs.
    const struct {
        WAR_ACTION_EVENT code;
        bool skill;
        float seconds;
        int lastFrame;
    } rows[] = {
        {WAR_EVENT_MOVE_ANIMATION, false, running, 1},
        {WAR_EVENT_ATTACK, false, 0.1f, 5},
        {WAR_EVENT_MOVE_ANIMATION_BACK, false, 0.5f + running, 2},
        {WAR_EVENT_TEK_ATTACK, true, 0.4f, 8},
        {WAR_EVENT_MOVE_ANIMATION_BACK, true, 0.7f + running, 2},
        {WAR_EVENT_MOVE_BACK, false, 0.3f + 0.08f, 2},
        {WAR_EVENT_MOVE_BACK, true, 0.5f + 0.08f, 2},
    };
    for (const auto& [code, skill, seconds, lastFrame] : rows) {
        SCOPED_TRACE(code);
        EXPECT_NEAR(field.start(left, code, right, skill)->duration(), seconds / 2, 1e-5);
        field.finish();
        // Moving back runs on the fighter himself, so his body still shows frame 2 from the row
        // before.
        EXPECT_EQ(field.frameOf(left->actionBody), lastFrame);
    }
}

TEST_F(Events, TheHealersSkillHasItsSound) {
    // The same general gets both skills, so the difference in sound comes from the skill.
    for (const auto& [skill, sounds] : {std::pair{1052, Sounds{}}, {1031, Sounds{"jn_xian_shu.mp3"}}}) {
        play(field.general(3004, 1, skill), WAR_EVENT_TEK_ATTACK, right);
        EXPECT_EQ(field.takeSounds(), sounds);
    }
}

TEST_F(Events, AProjectileFliesWithItsTipAhead) {
    // Less the 128 of the edge, the flight is 480 pixels across and 480 in height, which makes the
    // angle 45 degrees.
    right->setPosition(left->position() + Vec2{128 + 480, -480});
    const struct {
        Fighter* thrower;
        Fighter* target;
        WAR_ACTION_EVENT code;
        Vec2 hand, edge;
        int frame;
    } rows[] = {
        {left, right, WAR_EVENT_THROW, {32 + 92.4f, 32}, {-128, 0}, 9},
        {right, left, WAR_EVENT_TEK_THROW, {32 - 92.4f, 32}, {128, 0}, -1},  // he has no such list
    };
    for (const auto& [thrower, target, code, hand, edge, frame] : rows) {
        // The time comes from the horizontal way: 480 pixels at 240 per 0.04 seconds. The slanted
        // way of about 679 would take 0.11.
        EXPECT_NEAR(field.start(thrower, code, target)->duration(), 0.08f, 0.001f);
        const auto projectile = thrower->throwSprite;
        EXPECT_TRUE(isAt(projectile, thrower->position() + hand));
        EXPECT_EQ(field.frameOf(projectile), frame);
        EXPECT_EQ(projectile->isFlippedX(), thrower == right);
        // It is placed at once but stays hidden until the action has begun to run.
        EXPECT_FALSE(projectile->isShown());
        field.frames(2);
        EXPECT_TRUE(projectile->isShown() && projectile->parent() == field.ground);
        field.finish();
        EXPECT_TRUE(isAt(projectile, target->position() + edge + hand));
        // The same angle for both throwers: the one on the right flies the opposite way with a
        // mirrored picture, so the tip still leads.
        EXPECT_NEAR(projectile->rotation(), 45, 0.01);
        EXPECT_FALSE(projectile->parent());
    }
}

// --- Being struck ---------------------------------------------------------------------------------------------------

TEST_F(Events, AHitKnocksBackByWhoStrikesAndHow) {
    // A skill knocks back 30 pixels for each power level and 30 more, so power 2 gives 90; a plain
    // hit gives 30 whatever the power. Two attackers slow the knock down eightfold, one with his
    // plain hit and the other with his skill.
    const struct {
        const char* attacker;
        int power;
        WAR_ACTION_EVENT code;
        bool skill;
        float way, slowness;
    } rows[] = {
        {"dummy", 2, WAR_EVENT_RECIEVE_HIT, false, 30, 1},    {"dummy", 2, WAR_EVENT_TEK_RECIEVE_HIT, true, 90, 1},
        {"dummy", 1, WAR_EVENT_PROTECT, true, 60, 1},         {"dummy", 1, WAR_EVENT_PROTECT, false, 30, 1},
        {"sun_jian", 0, WAR_EVENT_RECIEVE_HIT, false, 30, 8}, {"sun_jian", 0, WAR_EVENT_TEK_RECIEVE_HIT, true, 30, 1},
        {"zhao_yun", 0, WAR_EVENT_RECIEVE_HIT, false, 30, 1}, {"zhao_yun", 0, WAR_EVENT_TEK_RECIEVE_HIT, true, 30, 8},
    };
    for (const auto& [attacker, power, code, skill, way, slowness] : rows) {
        SCOPED_TRACE(testing::Message() << attacker << ", event " << code);
        left->resName = attacker;
        left->powerLevel = power;
        // The knock itself takes 0.2 seconds times the slowness, and the remaining 0.3 do not
        // stretch: 0.5 in all for slowness 1, 1.9 for slowness 8.
        EXPECT_FLOAT_EQ(field.start(right, code, left, skill)->duration(), 0.2f * (slowness + 1.5f));
        // Just after the knock has ended and before he goes back, when the body is farthest from
        // its rest at 64, 64.
        field.seconds(0.2 * slowness + 0.05);
        EXPECT_TRUE(isAt(right->actionBody, {64 + way, 64}));
        EXPECT_TRUE(right->actionBody->isShown());
        field.finish();
        EXPECT_TRUE(isAt(right->actionBody, {64, 64}));
        EXPECT_TRUE(idles(right));
    }
}

TEST_F(Events, AHitSoundsOfTheWeaponOnTheArmour) {
    // Both dummies use the same file name. The second overwrites the file, which is harmless
    // because a fighter has read it by the time he is created.
    Fighter* spear = field.dummy(1, "<f wu_qi_type='qiang'/>");
    Fighter* armoured = field.dummy(10, "<f yi_fu_type='tie_jia'/>");
    armoured->SetAttackGeneral(spear);
    play(armoured, WAR_EVENT_RECIEVE_HIT, spear);
    // The attacker he was told about is gone before the second hit. The sound then names dao, the
    // weapon for a file that gives none.
    spear->remove();
    play(armoured, WAR_EVENT_RECIEVE_HIT, left);
    EXPECT_EQ(field.takeSounds(), (Sounds{"gj_qiang_tie_jia.mp3", "gj_dao_tie_jia.mp3"}));
}

// The rows run on one fighter, so HP carry over: 1000, 880, 800, 1000, 1500, 0. Kind 15 raises the
// bar's maximum by its 200 as well. His own HP may exceed that maximum, as 1500 does, while the
// bar stops at 1200. Neither goes below 0.
TEST_F(Events, HpChangeAtOnceAndTheirNumberFloatsUp) {
    const struct {
        DO_SETTLE settle;
        const char* sign;
        float hp, shown, maximum;
    } rows[] = {
        {{.value = -120}, "white_sub.png", 880, 880, 1000},
        {{.value = -80, .critical = true, .skill = true}, "yellow_sub.png", 800, 800, 1000},
        {{.value = 200, .kind = 15}, "green_add.png", 1000, 1000, 1200},
        {{.value = 500, .skill = true}, "green_add.png", 1500, 1200, 1200},
        {{.value = -9999}, "white_sub.png", 0, 0, 1200},
    };
    for (const auto& [settle, sign, hp, shown, maximum] : rows) {
        SCOPED_TRACE(settle.value);
        field.start(left, WAR_EVENT_BLOOD, nullptr, settle);
        field.frames(1);
        EXPECT_EQ(left->curHp, hp);
        EXPECT_EQ(left->hpBar->getValue(), shown);
        EXPECT_EQ(left->hpBar->getMaxValue(), maximum);
        // Held by a reference of its own because its position is read after the event is over.
        const engine::Ref<engine::Node> number = left->bloodNumber.get();
        const auto* first = static_cast<engine::Sprite*>(number->children()[0]);
        EXPECT_EQ(first->frame(), engine::FrameCache::instance().frame(sign).get());
        EXPECT_EQ(left->hitMarkSprite && left->hitMarkSprite->parent() == number, settle.critical);
        EXPECT_NEAR(field.finish(), 0.5f, kFewFrames);
        EXPECT_EQ(number->position().y, settle.critical ? 168 : 148);
        EXPECT_EQ(field.takeSounds(), settle.value > 0 ? Sounds{"jn_hui_xue.mp3"} : Sounds{});
    }
    // The gain of kind 15 went to the bar's maximum and not to his own.
    EXPECT_EQ(left->maxHp, 1000);

    field.start(left, WAR_EVENT_BLOOD, nullptr, DO_SETTLE{});
    // Waits by the clock, since finish would report a failure when an amount of 0 posts nothing.
    field.seconds(1);
    EXPECT_EQ(field.takePosts(), 0) << "0 HP";
}

// Three events are asked for in the same frame. The later two wait for their turn, and bloodNumber
// already points to the second number while the first is still floating.
TEST_F(Events, WhatFloatsOverOneFighterComesOneAfterTheOther) {
    field.start(left, WAR_EVENT_BLOOD, nullptr, DO_SETTLE{.value = -1});
    field.start(left, WAR_EVENT_BLOOD, nullptr, DO_SETTLE{.value = -2});
    field.start(left, WAR_EVENT_MISS);
    field.seconds(0.4);
    EXPECT_FALSE(left->bloodNumber->isShown());
    EXPECT_FALSE(left->missSprite->isShown());
    // The dodge sounds when it appears and not when it is asked for.
    EXPECT_EQ(field.takeSounds(), Sounds{});
    field.seconds(0.3);
    // After 0.7 seconds the first number has posted, and the other two are on screen without
    // having done so.
    EXPECT_EQ(field.takePosts(), 1);
    EXPECT_TRUE(left->bloodNumber->isShown() && left->missSprite->isShown());
    EXPECT_EQ(field.takeSounds(), Sounds{"shan_bi.mp3"});
    field.seconds(0.4);
    EXPECT_EQ(field.takePosts(), 2);
}

// --- Buffs ----------------------------------------------------------------------------------------------------------

TEST_F(Events, ABuffComesAndGoesWithTheSameTips) {
    // A negative kind takes the buff of that number away. The rows build on each other: 6 is
    // added, 7 joins it, then 6 goes and leaves one.
    const struct {
        int kind;
        std::size_t buffs;
        float tipEndsAt;
        Sounds sounds;
    } rows[] = {
        {6, 1, 188, {"buff_hjts.mp3", "war_buff_zheng_yi.mp3"}},
        {7, 2, 68, {"war_buff_jian_yi.mp3"}},
        {-6, 1, 188, {"buff_hjts.mp3", "war_buff_zheng_yi.mp3"}},
    };
    for (const auto& [kind, buffs, tipEndsAt, sounds] : rows) {
        SCOPED_TRACE(kind);
        field.start(left, WAR_EVENT_MODIFY_BUFF, nullptr, DO_SETTLE{.kind = kind});
        field.frames(1);
        ASSERT_EQ(left->floatLayer->children().size(), 1);
        const engine::Ref<engine::Node> tip = left->floatLayer->children()[0];
        EXPECT_NEAR(field.finish(), 0.5f, kFewFrames);
        EXPECT_TRUE(isAt(tip, {64, tipEndsAt}));
        EXPECT_EQ(left->buffLayer->buffs().size(), buffs);
        // The icon row and the list of lasting buffs have to stay in step.
        EXPECT_EQ(left->keepBuffs.size(), buffs);
        EXPECT_EQ(field.takeSounds(), sounds);
    }
}

// --- Falling, rising, coming and going ------------------------------------------------------------------------------

TEST_F(Events, TheDeadComeBackAsFarAsTheEventSays) {
    // Death hides him, and the four events undo different parts of it. RESET_LIVE and REST restore
    // HP but leave him dead, and REST is alone in keeping the buff icon and sending him home.
    const struct {
        WAR_ACTION_EVENT code;
        bool alive;
        float hp, maximum;
        std::size_t icons;
        bool home;
    } rows[] = {
        {WAR_EVENT_RIGHT_NOW_LIVE, true, 0, 1200, 0, false},
        {WAR_EVENT_LIVE, true, 1000, 1000, 0, false},
        {WAR_EVENT_RESET_LIVE, false, 1000, 1200, 0, false},
        {WAR_EVENT_REST, false, 1000, 1000, 1, true},
    };
    for (const auto& [code, alive, hp, maximum, icons, home] : rows) {
        SCOPED_TRACE(code);
        Fighter* fighter = field.dummy(4);
        // Away from home and with a maximum other than 1000, so that an event which resets either
        // can be told from one that does not.
        fighter->setPosition(1, 1);
        fighter->hpBar->setMaxValue(1200);
        play(fighter, WAR_EVENT_MODIFY_BUFF, nullptr, DO_SETTLE{.kind = 1});
        field.takeSounds();
        field.start(fighter, WAR_EVENT_DEATH);
        field.frames(1);
        EXPECT_TRUE(fighter->keepBuffs.empty());
        EXPECT_NEAR(field.finish(), 0.5f, kFewFrames);
        EXPECT_EQ(field.takeSounds(), Sounds{"zhen_wang.mp3"});
        EXPECT_TRUE(fighter->isDead && !fighter->isVisible());

        field.start(fighter, code);
        field.frames(3);
        // Drops whatever the event posted; a post left over would end the next row's finish too
        // early.
        field.takePosts();
        EXPECT_EQ(fighter->isDead, !alive);
        EXPECT_EQ(idles(fighter), alive);
        EXPECT_EQ(fighter->curHp, hp);
        EXPECT_EQ(fighter->hpBar->getValue(), hp);
        EXPECT_EQ(fighter->hpBar->getMaxValue(), maximum);
        EXPECT_EQ(fighter->buffLayer->buffs().size(), icons);
        EXPECT_EQ(fighter->position() == fighter->homePoint(), home);
    }
}

TEST_F(Events, AReinforcementWalksInWithHisHpInASecondAtEverySpeed) {
    field.setSpeed(4);
    // One second at speed 4, so this walk does not shrink with the speed.
    EXPECT_NEAR(play(right, WAR_EVENT_XIA_ZHEN), 1, kFewFrames);
    EXPECT_TRUE(isAt(right, right->homePoint() + Vec2{568, 0}));
    right->setVisible(false);
    right->delBlood();
    // A maximum of 0 must give an empty bar and not a division by zero.
    right->createBlood(0);
    EXPECT_EQ(right->hpBar->percent(), 0);

    // Without a frame to start from, the walking frame seen below can come from the event alone.
    right->actionBody->setFrame(nullptr);
    // The number passed as data becomes his HP.
    field.start(right, WAR_EVENT_SHANG_ZHEN, nullptr, 3000);
    field.seconds(0.5);
    EXPECT_TRUE(right->actionBody->isShown());
    EXPECT_EQ(field.frameOf(right->actionBody), 1);
    EXPECT_NEAR(field.finish(), 0.5f, kFewFrames);
    EXPECT_TRUE(isAt(right, right->homePoint()));
    EXPECT_TRUE(idles(right));
    // The walk repeats, so it has to be stopped on arrival or it would go on under the idle body.
    EXPECT_EQ(right->actionBody->runningActions(), 0);
    EXPECT_EQ(right->curHp, 3000);
    EXPECT_EQ(right->hpBar->percent(), 100);
    EXPECT_TRUE(field.driver.find("\"3000\""));
}

TEST_F(Events, HeRepeatsHisPoseUntilTheFightBeginsAndNotAfterIt) {
    // Stops at the first frame in which the acting body shows, so a later check starts in the
    // middle of that pose.
    const auto posesWithin = [&](int seconds) {
        for (int frame = 0; frame < seconds * 60; ++frame) {
            field.frames(1);
            if (left->actionBody->isShown()) return true;
        }
        return false;
    };
    left->PlayShangZhen(false);
    // With false he waits first: nothing for 3 seconds, then a pose within the next 6.
    EXPECT_FALSE(posesWithin(3));
    EXPECT_TRUE(posesWithin(6));
    EXPECT_EQ(field.frameOf(left->actionBody), 3);
    left->StopShangZhen();
    // The pose lasts 0.5 seconds; this lets one that is under way run out before the next check.
    field.seconds(0.6);
    left->PlayShangZhen(false);
    // After StopShangZhen a call with false starts nothing, while the call with true below poses
    // at once and repeats.
    EXPECT_FALSE(posesWithin(9));

    left->PlayShangZhen(true);
    EXPECT_TRUE(posesWithin(1));
    field.seconds(0.6);
    EXPECT_TRUE(idles(left));
    EXPECT_TRUE(posesWithin(9));
    // Counts from the start of the test: poses do not post, or they would push the playback on.
    EXPECT_EQ(field.takePosts(), 0);
}

}  // namespace
