// What the handlers of single generals and skills do in their own way.

#include "Field.h"
#include "scene/warscene/EventCreators.h"
#include "tool/tool_war/SpecialUtils.h"

namespace {

using engine::Vec2;

/// On the left a fighter with the handler under test, on the right his target, at the same height.
struct OwnHandlers : testing::Test {
    /// The dummy's lists, and: "xuli" f3 for 0.5 s, "jndj" f6, "jnsj" f7, "jian_yi" f8, no skill projectile.
    Fighter* with(const std::string& key, int slot = 0, const std::string& lists = kStance) {
        std::string file = Field::kDummy;
        // The lists go in front of the first <await>, and own.xml is written anew on each call, so
        // nothing carries over from the previous fighter.
        field.write("own.xml", file.insert(file.find("<await>"), lists));
        const auto* row = findRow(Event_Creator_By_General, &EventClassInfo::key, key);
        // Generals are searched first, so a key found in both tables gives the general's handler.
        // A key found in neither would leave row null for the line that builds him.
        if (!row) row = findRow(Event_Creator_By_Skill, &EventClassInfo::key, key);
        // Only one fighter under test stands on the field at a time, while the foe stays. Pointers
        // to the former fighter must not be used after this.
        if (he) he->remove();
        return he = field.place(Fighter::create({.resCode = "own", .slot = slot, .generalEvent = row->create()}));
    }
    ActionRef start(WAR_ACTION_EVENT code, const EventData& data = true) { return field.start(he, code, foe, data); }
    // Returns the seconds until the event has posted and takes that post, so a later takePosts()
    // counts only what came afterwards.
    float play(WAR_ACTION_EVENT code, const EventData& data = true) {
        start(code, data);
        return field.finish();
    }
    // Goes through WAR_EVENT_UPDATE, for which nobody waits, so there is no finish() here.
    void settle(const DO_SETTLE& change) { field.start(he, WAR_EVENT_UPDATE, nullptr, change); }
    /// What lies on the field at that depth.
    std::vector<engine::Node*> at(int z) const {
        std::vector<engine::Node*> found;
        for (engine::Node* node : field.ground->children()) {
            if (node->z() == z) found.push_back(node);
        }
        return found;
    }
    /// How large his only lasting buff is; -1 without it.
    float buffScale() const { return he->keepBuffs.size() == 1 ? he->keepBuffs[0].animSprite->scaleX() : -1; }

    static constexpr const char* kStance =
        R"(<jndj><f value="f6"/></jndj><jnsj><f value="f7" time="0.3"/></jnsj><jian_yi><f value="f8"/></jian_yi>)";
    // Must stay above foe, whose initialiser already places a dummy on it.
    Field field;
    Fighter* foe = field.dummy(11);
    Fighter* he = nullptr;
};

// --- Generals -------------------------------------------------------------------------------------------------------

TEST_F(OwnHandlers, DianWeiHurlsThreeSpinningHalberdsAndPostsAfterTheFirst) {
    std::string frames;
    // Fourteen frames of 0.1 s give a cast of 1.4 s, long enough for the last throw, 0.8 s after
    // the first at 0.3 s.
    for (int i = 0; i < 14; ++i) frames += R"(<f value="f5" time="0.1"/>)";
    // The turn is two full circles and 45 degrees more or less, depending on the side: 720 + 45 =
    // 765 and 720 - 45 = 675.
    for (const auto& [slot, turn] : {std::pair{6, 765}, {17, 675}}) {
        with("dian_wei", slot, "<technicalattack><a>" + frames + "</a></technicalattack>");
        EXPECT_FALSE(start(WAR_EVENT_MOVE));
        EXPECT_NEAR(play(WAR_EVENT_TEK_ATTACK), 0.3, kFewFrames);
        // The references keep a halberd alive after it has left the field. Its last place can then
        // still be read, and no new halberd can take its address and pass for one already seen.
        std::vector<engine::Ref<engine::Node>> halberds;
        std::vector<int> thrownAt;  // tenths of a second after the first
        for (int frame = 0; frame < 90; ++frame, field.frames(1)) {
            for (engine::Node* halberd : at(88)) {
                if (std::ranges::count(halberds, halberd, &engine::Ref<engine::Node>::get)) continue;
                halberds.push_back(halberd);
                // Six frames make a tenth of a second, and the 3 rounds to the nearest: frames 9
                // to 14 give 2, frames 45 to 50 give 8.
                thrownAt.push_back((frame + 3) / 6);
            }
        }
        ASSERT_EQ(thrownAt, (std::vector{0, 2, 8}));
        EXPECT_FLOAT_EQ(halberds[2]->rotation(), turn);
        EXPECT_TRUE(isAt(halberds[2], foe->position() + Vec2{32, 64}));
        // play() has taken the post of the first halberd; the other two must add none.
        EXPECT_EQ(field.takePosts(), 0);
        EXPECT_TRUE(he->idleBody->isShown());
    }
}

TEST_F(OwnHandlers, AMissingProjectileFliesUnseenForTheSameTime) {
    foe->setX(HERO_SRC_POINT[0].x + 2400.5f);  // ten strides
    // All three share 1.1 s; zhu_rong takes 0.4 s and zhou_yu 0.76 s on top. The lists in own.xml
    // hold no projectile, so only the timing can show that something flies.
    for (const auto& [general, seconds] :
         {std::pair{"dian_wei", 1.1}, {"zhu_rong", 1.1 + 0.4}, {"zhou_yu", 1.1 + 0.76}}) {
        with(general)->SetDefGeneral({foe->position()});
        EXPECT_NEAR(play(WAR_EVENT_TEK_ATTACK), seconds, kFewFrames) << general;
        field.seconds(1);
        EXPECT_TRUE(at(88).empty()) << general;
    }
}

TEST_F(OwnHandlers, ZhouYusFireLeapsFromTargetToTarget) {
    // Only one target lies far out, so a fire that gets beyond x = 4000 must have leapt to it.
    with("zhou_yu")->SetDefGeneral({{2000, 0}, {2000, 300}, {4000, 100}});
    start(WAR_EVENT_TEK_ATTACK);
    ASSERT_TRUE(field.waitUntil([&] { return !at(88).empty(); }));
    // Held by reference, since the loop below ends when the fire has lost its parent and its
    // position is read after that.
    const engine::Ref<engine::Node> fire = at(88)[0];
    bool reachedTheFarthest = false;
    // The fire aims 32 to the right of a target's position, so over the farthest one it reaches
    // 4032 and passes the limit.
    for (; fire->parent(); field.frames(1)) reachedTheFarthest |= fire->position().x > 4000;
    EXPECT_TRUE(reachedTheFarthest);
    // Which target comes last is left open; the fire just has to end on exactly one of them, with
    // the offset taken off again.
    EXPECT_EQ(std::ranges::count(he->defenderPositions, fire->position() - Vec2{32, 64}), 1);
    EXPECT_EQ(field.takeSounds(), Sounds{"jn_huo_yan.mp3"});
    EXPECT_EQ(field.takePosts(), 1);
}

TEST_F(OwnHandlers, LeapsReachTheirHeightAndEndBeforeTheTarget) {
    field.setSpeed(4);
    foe->setX(20000);
    for (const auto& [general, skill, height] : {std::tuple{"huang_gai", true, 200}, {"zhu_rong", false, 100}}) {
        with(general);
        // The second entry is there to show that it doesn't shift the landing point: he stops 128
        // + 30 before the first one.
        const ActionRef leap = he->run(he->DoSomeThing(WAR_EVENT_MOVE, {he}, {foe, foe}, skill));
        if (skill) {
            EXPECT_FLOAT_EQ(leap->duration(), 0.6f) << "as long at every speed";
        }
        float top = 0;
        // Asking for the posts on each frame also takes the one that ends the loop. The highest
        // point may fall between two frames, hence the tolerance of 2 below.
        for (; field.takePosts() == 0; field.frames(1)) top = std::max(top, he->position().y);
        EXPECT_NEAR(top - he->homePoint().y, height, 2);
        EXPECT_TRUE(isAt(he, foe->position() - Vec2{128 + 30, 0})) << "he leaves no room for the guard";
    }
}

TEST_F(OwnHandlers, LvMengVanishesAndComesOutOnHisTarget) {
    with("lv_meng");
    foe->setX(he->position().x + 128 + 480.5f);
    EXPECT_FALSE(start(WAR_EVENT_MOVE));
    EXPECT_FLOAT_EQ(start(WAR_EVENT_MOVE_ANIMATION)->duration(), 1.1f + 0.3f);
    // 1.25 s lies between the 1.1 s after which he is gone and the end at 1.4 s.
    field.seconds(1.25);
    EXPECT_FALSE(he->isVisible());
    field.finish();
    EXPECT_TRUE(he->isVisible() && !he->hpBar->isShown() && he->z() == foe->z() + 2);
    EXPECT_TRUE(isAt(he, foe->position()));
    // The way back takes no time, unlike the way there.
    EXPECT_LT(play(WAR_EVENT_MOVE_BACK), kFewFrames);
    EXPECT_TRUE(isAt(he, he->homePoint()));
}

TEST_F(OwnHandlers, GaoShunStandsFirmUntilTheHitAfterHisStanceWasLifted) {
    with("gao_shun");
    play(WAR_EVENT_MODIFY_BUFF, DO_SETTLE{.kind = 19});
    field.frames(3);
    // Frame 6 comes from the "jndj" list, 7 from "jnsj" and 8 from "jian_yi"; 0 and 4 are the
    // dummy's ordinary idle and hit pictures.
    EXPECT_EQ(field.frameOf(he->idleBody), 6);
    EXPECT_EQ(he->buffLayer->buffs().size(), 1);
    EXPECT_NEAR(play(WAR_EVENT_RECIEVE_HIT), 0.3, kFewFrames);
    EXPECT_EQ(field.frameOf(he->actionBody), 7);

    // Both hits are built while the stance is lifted; the second finds it ended.
    settle({.kind = -19});
    // Built but not yet run. A handler that chose its pictures while building would show the end
    // of the stance twice; the choice has to be made when the hit runs.
    const ActionRef second = he->DoSomeThing(WAR_EVENT_RECIEVE_HIT, {foe}, {he}, false);
    play(WAR_EVENT_RECIEVE_HIT);
    EXPECT_EQ(field.frameOf(he->actionBody), 8);
    EXPECT_EQ(field.frameOf(he->idleBody), 0);
    EXPECT_TRUE(he->buffLayer->buffs().empty() && field.wasPlayed("jn_xian_zhen.mp3"));
    he->actionBody->run(second);
    field.finish();
    EXPECT_EQ(field.frameOf(he->actionBody), 4);
}

TEST_F(OwnHandlers, ZuoCiThrowsFromAboveAndSomeSkillsFlyUnseen) {
    with("zuo_ci", 0, R"(<paoshewu_ji><f value="f9"/></paoshewu_ji>)");
    start(WAR_EVENT_THROW);
    EXPECT_TRUE(isAt(he->throwSprite, he->position() + Vec2{32 + 92.4f, 96}));
    EXPECT_EQ(field.frameOf(he->throwSprite), 9);
    // The skill throw still takes its time although the sprite has no picture, whereas that of
    // zhang_jiao below lasts 0 s.
    EXPECT_GT(start(WAR_EVENT_TEK_THROW)->duration(), 0);
    EXPECT_FALSE(he->throwSprite->frame());
    with("zhang_jiao");
    EXPECT_EQ(start(WAR_EVENT_TEK_THROW)->duration(), 0);
}

TEST_F(OwnHandlers, ZhouTaiAndCaoRenAreNotKnockedBack) {
    const struct {
        const char* general;
        WAR_ACTION_EVENT code;
        int frame;
        bool idlesAfterwards;
    } rows[] = {{"zhou_tai", WAR_EVENT_TEK_RECIEVE_HIT, 7, true},
                {"zhou_tai", WAR_EVENT_PROTECT, 7, true},
                {"cao_ren", WAR_EVENT_PROTECT, 3, false}};
    for (const auto& [general, code, frame, idlesAfterwards] : rows) {
        SCOPED_TRACE(general);
        const Vec2 rest = with(general)->actionBody->position();
        start(code);
        // Looks while the action is running, when a knock-back would have moved the body from its
        // resting place.
        field.seconds(0.2);
        EXPECT_EQ(field.frameOf(he->actionBody), frame);
        EXPECT_TRUE(isAt(he->actionBody, rest));
        field.finish();
        EXPECT_EQ(he->idleBody->isShown(), idlesAfterwards);
    }
}

TEST_F(OwnHandlers, ZhangJiaoStrikesNoPose) {
    // zuo_ci is the counterpart: without him the test would also pass if nobody struck a pose.
    for (const auto& [general, poses] : {std::pair{"zhang_jiao", false}, {"zuo_ci", true}}) {
        with(general)->PlayShangZhen(true);
        field.seconds(0.2);
        EXPECT_EQ(he->actionBody->isShown(), poses) << general;
    }
}

// --- Skills ---------------------------------------------------------------------------------------------------------

TEST_F(OwnHandlers, OneBarrierStandsUntilItsOwnerStrikesFallsRestsOrGoes) {
    with("gui_cai", 12);
    // The zero value at the end isn't played as an event but stands for the fighter's removal. It
    // has to come last, as no fighter is left after it.
    for (const WAR_ACTION_EVENT end : {WAR_EVENT_TEK_ATTACK, WAR_EVENT_REST, WAR_EVENT_DEATH, WAR_ACTION_EVENT{}}) {
        play(WAR_EVENT_ADD_BUFF);
        // The second cast must reuse or replace the first barrier, which the count of 1 shows.
        play(WAR_EVENT_ADD_BUFF);
        ASSERT_EQ(at(100).size(), 1);
        EXPECT_TRUE(isAt(at(100)[0], {852, 320}));
        if (!end) {
            he->remove();
        } else if (start(end)) {
            field.finish();
        }
        EXPECT_TRUE(at(100).empty()) << end;
    }
}

TEST_F(OwnHandlers, BarrierSweepAndStormEndWithoutTheirTableRows) {
    field.write("war_skill_config.xml", "<skills/>");
    // Makes sure that the emptied table is really in use; otherwise the rest would pass without
    // testing anything.
    ASSERT_FALSE(SpecialUtils::getNewInstance()->findSkillGJAnimation("gui_cai", 0, 1));
    with("gui_cai");
    play(WAR_EVENT_ADD_BUFF);
    with("yao_shu");
    play(WAR_EVENT_TEK_THROW);
    with("heng_sao");
    play(WAR_EVENT_TEK_ATTACK);
    ASSERT_EQ(at(100).size(), 1);
    EXPECT_TRUE(isAt(at(100)[0], he->getGeneralSrcPoint(10))) << "the middle of the target's column";
    // With no rows to give the effects a length they must be gone within three frames, which
    // leaves the two fighters.
    field.frames(3);
    EXPECT_EQ(field.ground->children().size(), 2);
}

TEST_F(OwnHandlers, EZhanLightsOneBuffAndOnlyOnTheWayToHisSkill) {
    with("e_zhan");
    // With false this is the way to an ordinary blow, which lights nothing; neither does the way
    // back, even from a skill.
    play(WAR_EVENT_MOVE_ANIMATION, false);
    play(WAR_EVENT_MOVE_ANIMATION_BACK);
    EXPECT_TRUE(he->keepBuffs.empty());
    for (int times = 0; times < 2; ++times) play(WAR_EVENT_MOVE_ANIMATION);
    EXPECT_EQ(buffScale(), 1);
    EXPECT_EQ(he->buffLayer->buffs().size(), 1);
}

TEST_F(OwnHandlers, RevengeAndFuryGrowWithWoundsAndStayWithinTheirSize) {
    // Fury is the lost share of the full strength: (1000 - 860) / 1000 = 0.14. Revenge grows
    // faster, to 0.4 for the same wound, and stops at 1. More strength than the maximum gives 0,
    // and so does a maximum of 0, where a plain division would fail.
    const struct {
        float maxHp, hp, revenge, fury;
    } rows[] = {{1000, 860, 0.4f, 0.14f}, {1000, 250, 1, 0.75f}, {1000, 1200, 0, 0}, {0, 0, 0, 0}};
    for (const auto& [maxHp, hp, revenge, fury] : rows) {
        for (const bool furious : {true, false}) {
            with(furious ? "kuang_bao" : "fu_chou");
            he->maxHp = he->markedHp = maxHp;
            he->curHp = hp;
            furious ? play(WAR_EVENT_MODIFY_BUFF, DO_SETTLE{.kind = 13}) : play(WAR_EVENT_RECIEVE_HIT);
            EXPECT_FLOAT_EQ(buffScale(), furious ? fury : revenge) << hp;
        }
    }
    // He is still the "fu_chou" fighter of the last row, with curHp 0, so against a mark of 1000
    // his revenge would be at its full size. The skill resets what it is measured from, and the
    // next hit gives 0.
    he->maxHp = he->markedHp = 1000;
    play(WAR_EVENT_TEK_ATTACK);
    EXPECT_EQ(buffScale(), -1);
    play(WAR_EVENT_RECIEVE_HIT);
    EXPECT_EQ(buffScale(), 0) << "the skill has spent his wounds";
}

TEST_F(OwnHandlers, WhoDodgesOrDiesGathersNoStrength) {
    for (const char* skill : {"fu_chou", "kuang_bao", "ku_rou"}) {
        with(skill);
        for (const DO_SETTLE& outcome : {DO_SETTLE{.miss = true}, {.value = -1}, {.dead = true}}) {
            settle(outcome);
            // A wound makes the hit last 1 s; after a miss or a death it lasts 0.5 s. The
            // settlement must come first, since the hit is built from it.
            EXPECT_FLOAT_EQ(he->DoSomeThing(WAR_EVENT_RECIEVE_HIT, {foe}, {he})->duration(), outcome.value ? 1 : 0.5)
                << skill;
        }
    }
}

TEST_F(OwnHandlers, KuRouCountsToThreeAndAnewWhenItsBuffEndsOrHeRises) {
    with("ku_rou");
    // The buff grows by a third with each hit, so times three and rounded it gives the count.
    const auto hit = [&] { return play(WAR_EVENT_RECIEVE_HIT), std::lround(buffScale() * 3); };
    // The braces guarantee evaluation from left to right, which the order of the hits relies on.
    EXPECT_EQ((std::vector{hit(), hit(), hit(), hit()}), (std::vector<long>{1, 2, 3, 1}));
    play(WAR_EVENT_MODIFY_BUFF, DO_SETTLE{.kind = -21});
    EXPECT_EQ(buffScale(), -1);
    EXPECT_EQ(hit(), 1);
    // Rising is not awaited, so it is only started. Without its reset the next hit would count 2.
    start(WAR_EVENT_LIVE);
    EXPECT_EQ(hit(), 1);
}

TEST_F(OwnHandlers, TheFormationFollowsItsBuffAndStrikesWithoutFramesGoToo) {
    // Three positions, so three strikes are expected below.
    with("ba_zhen", 12)->SetDefGeneral({{0, 0}, {100, 0}, {200, 0}});
    // The first half needs the pictures to be absent; AddSkillRes() brings them in only for the
    // second half.
    ASSERT_FALSE(engine::FrameCache::instance().frame("ba_zhen_sj_lan_1.png"));
    play(WAR_EVENT_TEK_THROW);
    EXPECT_EQ(at(50).size(), 3);
    field.frames(3);
    EXPECT_TRUE(at(50).empty());

    GeneralWarCreateFactory::AddSkillRes(1011);
    for (const auto& [buff, picture] : {std::pair{28, "ba_zhen_atk_bk.png"}, {29, "ba_zhen_def_bk.png"}}) {
        settle({.kind = buff});
        play(WAR_EVENT_TEK_ATTACK);
        // Still one after the second buff: the new formation takes the place of the old one. It
        // lies at slot 13, though he stands in 12.
        ASSERT_EQ(at(8).size(), 1);
        EXPECT_EQ(static_cast<engine::Sprite*>(at(8)[0])->frame(), engine::FrameCache::instance().frame(picture));
        EXPECT_TRUE(isAt(at(8)[0], he->getGeneralSrcPoint(13) + Vec2{64, 64}));
    }
    settle({.kind = -29});
    EXPECT_TRUE(at(8).empty());
}

TEST_F(OwnHandlers, AChargeGoesOnBeyondItsTarget) {
    const Vec2 home = with("ben_xi")->position();
    const struct {
        const char* what;
        bool runsUp;
        // The charge goes 500 further in x and keeps the slope of the run-up: -50 / 250 * 750 =
        // -150. With no distance in x there is no slope to keep, and he runs level.
        Vec2 target, end;  // from his home
    } rows[] = {
        {"on the line through it", true, {250, -50}, {750, -150}},
        {"straight below him", true, {0, -50}, {500, -50}},
        {"without a move step", false, {250, 0}, {0, 0}},
    };
    for (const auto& [what, runsUp, target, end] : rows) {
        SCOPED_TRACE(what);
        foe->setPosition(home + target);
        if (runsUp) play(WAR_EVENT_MOVE);
        EXPECT_NEAR(play(WAR_EVENT_TEK_ATTACK), 0.68, kFewFrames);
        // The post comes before the charge has ended, so its last stretch needs this extra time.
        field.seconds(0.2);
        EXPECT_TRUE(isAt(he, home + end));
        EXPECT_TRUE(at(5).empty());
        play(WAR_EVENT_MOVE_BACK);
        play(WAR_EVENT_MOVE_ANIMATION_BACK);
        EXPECT_TRUE(isAt(he, home)) << "the next record is built now";
    }
}

TEST_F(OwnHandlers, TheDarknessOfWuShengLeavesTheTwoInTheLight) {
    with("wu_sheng");
    EXPECT_NEAR(play(WAR_EVENT_MOVE), 0.5 + 0.03, kFewFrames);
    ASSERT_EQ(at(80).size(), 1);
    // The darkness lies at depth 80, and both fighters have to be above it to stay visible.
    EXPECT_TRUE(at(80)[0]->isShown() && foe->z() == 81 && he->z() == 83 && he->opacity() == 255);
    EXPECT_TRUE(isAt(he, foe->position() - Vec2{30, 0}));

    // The post of the way back builds his next skill, as the playback does.
    struct Playback : engine::Node {
        std::function<void()> next;
        void posted() {
            // Swaps in an empty function before the call, so the lambda runs for the first post
            // only and stays alive while it runs.
            std::exchange(next, [] {})();
        }
    };
    const auto playback = engine::make<Playback>();
    playback->next = [&] {
        // At the time of the post everything must already be put back, because the next skill
        // starts from within it.
        EXPECT_TRUE(at(80).empty() && foe->z() == 10 && isAt(he, he->homePoint()));
        start(WAR_EVENT_MOVE);
    };
    engine::Notifications::instance().observe(playback.get(), &Playback::posted, news::kWarPlayNext);
    play(WAR_EVENT_MOVE_BACK);
    // The ending of the first skill must not take away the darkness that the second one has just
    // brought up.
    EXPECT_TRUE(at(80).size() == 1 && foe->z() == 81);
}

TEST_F(OwnHandlers, WuShuangGrowsBeforeTheEnemysFrontWhereverHisTargetStands) {
    with("wu_shuang", 8);
    foe = field.dummy(15);
    play(WAR_EVENT_MOVE);
    // The place is reckoned from slot 11, though the target is now the dummy in 15: 128 + 58 + 30
    // = 216 before it.
    EXPECT_TRUE(isAt(he, he->getGeneralSrcPoint(11) - Vec2{128 + 58 + 30, 0}));
    EXPECT_EQ(he->scaleX(), 2);
    play(WAR_EVENT_MOVE_BACK);
    EXPECT_EQ(he->scaleX(), 1);
}

TEST_F(OwnHandlers, YiJiPausesHalfASecondAtEverySpeed) {
    field.setSpeed(4);
    with("yi_ji");
    // A pause divided by the speed would last only 0.125 s here.
    EXPECT_NEAR(play(WAR_EVENT_ADD_BUFF), 0.5, kFewFrames);
    EXPECT_TRUE(he->actionBody->parent());
}

}  // namespace
