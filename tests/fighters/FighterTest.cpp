/*
 * Checks how a fighter is built and what the playback asks of him directly. The tests follow his
 * making: codes become resource names, his file becomes frame lists and blow times, the factory
 * adds sheets and event handlers, and his slot gives him place and depth. After that come the
 * steps he runs himself, which have to post once and leave nothing behind. Code tables, frames,
 * search paths and the fight speed live in shared objects, so the order of setup within a test
 * matters.
 */
#include "Field.h"
#include "engine/io/Files.h"
#include "scene/warscene/EventCreators.h"
#include "scene/warscene/ShakeAction.h"
#include "scene/warscene/WarGloableFun.h"
#include "support/Player.h"
#include "tool/ChaptersInfoUtils.h"
#include "tool/tool_war/SpecialUtils.h"

namespace {

// --- Codes ----------------------------------------------------------------------------------------------------------

TEST(WarCodes, GiveNamesOrTheirFallbacks) {
    // Skills and lasting buffs have separate tables: 7 is unknown as a skill and falls back to
    // mu_you, but is known as a buff, and 1009 is the reverse. An unknown name gives an empty
    // text, an unknown general a default picture. 10120 finds the picture of 1012.
    Stage stage;
    const std::pair<std::string, std::string> rows[] = {
        {WarGloableFun::getSkillResCode(1009), "wu_sheng"},
        {WarGloableFun::getSkillResCode(7), "mu_you"},
        {WarGloableFun::getKeepBuffResCode(7), "zhong_du"},
        {WarGloableFun::getKeepBuffResCode(1009), "mu_you"},
        {WarGloableFun::getGeneralNameValue("guan_yu"), "关羽"},
        {WarGloableFun::getGeneralNameValue("nobody"), ""},
        {WarGloableFun::getGenralNameByCode(1012), "avatar_hua_tuo.png"},
        {WarGloableFun::getGenralNameByCode(10120), "avatar_hua_tuo.png"},
        {WarGloableFun::getGenralNameByCode(9998), "avatar_gong_sun_zhan.png"},
    };
    for (const auto& [given, expected] : rows) EXPECT_EQ(given, expected);
}

TEST(WarCodes, AStageIsFoughtAgainOnlyWithAttacksAndOrdersLeft) {
    Stage stage;
    fillRole();
    SectionsInfo* first = ChaptersInfoUtils::shareInstance()->getSectionInfo(110101);
    // With 0 to spare there is no attack left and one order too few; with 1 there is one attack
    // and exactly the orders needed. So having just enough counts as enough.
    for (const int spare : {0, 1}) {
        first->attacksLeft = spare;
        role()->military = first->needMilitary - 1 + spare;
        EXPECT_EQ(WarGloableFun::checkChaTime(110101), spare == 1);
        EXPECT_EQ(WarGloableFun::checkJunling(110101), spare == 1);
    }
    // An unknown stage counts as one that cannot be fought.
    EXPECT_FALSE(WarGloableFun::checkChaTime(990101));
    EXPECT_FALSE(WarGloableFun::checkJunling(990101));
}

// --- His file -------------------------------------------------------------------------------------------------------

TEST(FighterFile, EmptyListsAreFilledFromOthers) {
    Field field;
    // Of the two await lists the first one counts. The time of 0 stands for the default of 0.12
    // seconds, and the hit without a time gets 0.08. A list that borrows from another takes over
    // its times too.
    const Fighter* fighter = field.dummy(0, R"(<f attack="2" show_bk_type="wei">
        <await><f value="idle" time="0"/></await> <await><f value="second"/></await>
        <underfire><f value="hit"/></underfire> <buzhen><f value="pose" time="0.3"/></buzhen></f>)");
    const struct {
        WAR_ACTION_EVENT code;
        const char* frame;
        float time;
    } rows[] = {
        {WAR_EVENT_AWAIT, "idle", 0.12f},          {WAR_EVENT_MOVE_BACK, "idle", 0.12f},
        {WAR_EVENT_JNDJ, "idle", 0.12f},           {WAR_EVENT_JIAN_YI, "idle", 0.12f},
        {WAR_EVENT_ADD_BUFF, "pose", 0.3f},        {WAR_EVENT_PROTECT, "hit", 0.08f},
        {WAR_EVENT_TEK_RECIEVE_HIT, "hit", 0.08f},
    };
    for (const auto& [code, frame, time] : rows) {
        const FrameList& list = *fighter->GetAcionXmlConfig(code);
        ASSERT_EQ(list.size(), 1) << code;
        EXPECT_EQ(list[0].value, frame) << code;
        EXPECT_EQ(list[0].time, time) << code;
    }
    // A throw has a list that may be empty, while death has none at all, so callers must check the
    // pointer before the size.
    EXPECT_TRUE(fighter->GetAcionXmlConfig(WAR_EVENT_THROW)->empty());
    EXPECT_FALSE(fighter->GetAcionXmlConfig(WAR_EVENT_DEATH));
    // The attack and show_bk_type written in the file do not show up in these two.
    EXPECT_FALSE(fighter->IsFarawayAttack());
    EXPECT_EQ(fighter->showBkType, "");
}

// The blow has frames of 0.1, 0.2 and 0.3 seconds. A written main frame below 1 becomes 3, the
// number of frames, while 9 is kept although it lies past the end.
TEST(FighterFile, TheMainFrameSplitsABlow) {
    Field field;
    const struct {
        // The time to the main frame adds up the frames up to and including that index: for 1 it
        // is 0.1 + 0.2 = 0.3. The common blow uses the corrected number, the skill the written
        // one, so a written 0 gives 0.6 for the first and 0.1 for the second.
        int written, main;
        float commonToMain, tecToMain, before;
    } rows[] = {{1, 1, 0.3f, 0.3f, 0.1f}, {0, 3, 0.6f, 0.1f, 0.6f}, {-1, 3, 0.6f, 0, 0.6f}, {9, 9, 0.6f, 0.6f, 0.6f}};
    for (const auto& [written, main, commonToMain, tecToMain, before] : rows) {
        SCOPED_TRACE(written);
        const std::string blow = " main='" + std::to_string(written) +
                                 "'><a><f value='f1' time='.1'/><f value='f2' time='.2'/><f value='f3' time='.3'/></a>";
        const Fighter* fighter = field.dummy(0, "<f><commonattack" + blow + "</commonattack><technicalattack" + blow +
                                                    "<b power='2'/></technicalattack></f>");
        const AttackTimeInfo& time = *fighter->GetMainFrameInfo();
        EXPECT_EQ(time.commonMainFrame, main);
        EXPECT_EQ(time.tecMainFrame, main);
        EXPECT_FLOAT_EQ(time.commonTimeToMain, commonToMain);
        EXPECT_FLOAT_EQ(time.tecTimeToMain, tecToMain);
        EXPECT_FLOAT_EQ(time.tecTotalTime, 0.6f);
        EXPECT_EQ(fighter->GetPowerLevel(), 2);
        // The action with false plays the frames before the main one, and the action with true
        // plays the rest, so together they last 0.6. With main frame 9 the first takes the whole
        // blow and the second is empty.
        EXPECT_FLOAT_EQ(WarGloableFun::CreateMainFrameAction(fighter, false)->duration(), before);
        EXPECT_NEAR(WarGloableFun::CreateMainFrameAction(fighter, true)->duration(), 0.6f - before, 1e-6);
        // The start of 3 lies beyond the end of 1, which gives an action of no length.
        EXPECT_EQ(WarGloableFun::CreateMainFrameTekAction(3, 1, fighter)->duration(), 0);
    }
}

TEST(FighterFile, ASkillsHitPictureFallsBackToHisOwn) {
    Field field;
    // The second frame is not loaded. It is left out and adds no time, so this picture lasts 1
    // second at speed 1.
    const std::string common =
        "<f><commonattack><a/><b><f value='f1' time='1'/><f value='unloaded'/></b></commonattack>";
    const Fighter* plain = field.dummy(0, common + "</f>");
    const Fighter* rich =
        field.dummy(1, common + "<technicalattack><a/><b><f value='f2' time='2'/></b></technicalattack></f>");
    field.setSpeed(2);
    // Skill 7 has no picture of its own. The plain fighter has none for skills either and uses the
    // common one: 1 second, halved by the speed.
    EXPECT_EQ(plain->getTechnicalPassiveAnimation(7)->duration(), 0.5f);
    EXPECT_EQ(rich->getTechnicalPassiveAnimation(7)->duration(), 1);
    // From here on skill 1009 has its own picture, which goes before the one in his file.
    GeneralWarCreateFactory::AddSkillRes(1009);
    const float skillsOwn = SpecialUtils::getNewInstance()->findSkillSJAnimation("wu_sheng", 0)->duration();
    EXPECT_GT(skillsOwn, 0);
    EXPECT_EQ(rich->getTechnicalPassiveAnimation(1009)->duration(), skillsOwn);
}

// --- The factory ----------------------------------------------------------------------------------------------------

TEST(FighterFactory, AGeneralWithoutSheetsGetsTheDefaultLookAndKeepsHisCode) {
    Field field;
    // His sheets are there, so the test takes them away: only his file and a second sheet stay within reach.
    engine::Files& files = engine::Files::instance();
    // Has to come before the search paths shrink, while the game's own files can still be found.
    // The same goes for the paths of the files copied below.
    WarGloableFun::getGeneralResCode(3001);
    for (const char* file : {"guan_yu.xml", "gong_sun_zhan.xml", "gong_sun_zhan_0.plist", "gong_sun_zhan_0.png"}) {
        std::filesystem::copy(files.fullPath(file), field.folder() + "res");
    }
    // A second sheet without a first. It must not be loaded, as the last check shows, nor count as
    // his look.
    std::filesystem::copy(files.fullPath("guan_yu_0.plist"), field.folder() + "res/guan_yu_1.plist");
    files.setSearchPaths({field.folder() + "res"});

    GeneralModule record{.generalCode = 3001};
    const auto fighter = GeneralWarCreateFactory::createGeneral(&record, kNoSlot);
    ASSERT_TRUE(fighter);
    EXPECT_EQ(fighter->resName, "gong_sun_zhan");
    EXPECT_TRUE(fighter->idleBody->frame());
    EXPECT_EQ(fighter->idleBody->scale(), 1.5f);
    // The default look is borrowed: neither the caller's record nor the fighter's own may end up
    // with the other general's code.
    EXPECT_EQ(record.generalCode, 3001);
    EXPECT_EQ(fighter->getGeneralModule()->generalCode, 3001);
    EXPECT_FALSE(engine::FrameCache::instance().hasSheet("guan_yu_1.plist"));
}

TEST(FighterFactory, ABrokenFileGivesNoFighter) {
    Field field;
    const GeneralModule record{.generalCode = 3001};
    // Empty, not closed, and well formed but without a root element.
    for (const char* text : {"", "<fighter>", "<!-- nothing -->"}) {
        field.write("guan_yu.xml", text);
        EXPECT_FALSE(GeneralWarCreateFactory::createGeneral(&record, 0)) << text;
        // Giving up halfway must not leave another pixel format behind for textures loaded later.
        EXPECT_EQ(engine::Texture::defaultFormat(), engine::PixelFormat::RGBA8888);
    }
}

TEST(FighterFactory, EveryRowOfTheCreatorTablesReachesItsFighters) {
    Field field;
    const CodeMapCfgInfo& codes = *CodeMapCfgUtils::shareInstance()->getCodeMapInfo();
    // Handlers are children of the fighter. A new one is made from the row and its dynamic type
    // compared with theirs, so the test needs no list of classes.
    const auto hasHandler = [](const Fighter* fighter, const EventClassInfo& row) {
        const auto model = row.create();
        return std::ranges::any_of(fighter->children(), [&](auto& child) { return typeid(*child) == typeid(*model); });
    };
    for (const EventClassInfo& row : Event_Creator_By_General) {
        // The tables are keyed by resource name, so codeOf searches the code map backwards for a
        // code that leads to it.
        EXPECT_TRUE(hasHandler(field.general(codeOf(codes.generalCodes, row.key), 0), row)) << row.key;
    }
    for (const EventClassInfo& row : Event_Creator_By_Skill) {
        EXPECT_TRUE(hasHandler(field.general(3004, 0, codeOf(codes.skillCodes, row.key)), row)) << row.key;
    }
}

TEST(FighterEvents, TheGeneralsHandlerGoesBeforeTheSkillsAndThatBeforeTheGenericOnes) {
    // Answers with the same action object each time, so comparing pointers tells which handler was
    // asked.
    struct Claims : IActionEvent {
        explicit Claims(std::vector<WAR_ACTION_EVENT> codes) : IActionEvent(std::move(codes)) {}
        ActionRef GetEventAction(WAR_ACTION_EVENT, const Fighters&, const Fighters&, const EventData&) override {
            return answer;
        }
        const ActionRef answer = act::delay(1);
    };
    Field field;
    // Both claim the skill attack, which the general's handler must win. Death is claimed by the
    // skill's handler, which must win over the generic one.
    const auto generals = engine::make<Claims>(std::vector{WAR_EVENT_ATTACK, WAR_EVENT_TEK_ATTACK});
    const auto skills = engine::make<Claims>(std::vector{WAR_EVENT_TEK_ATTACK, WAR_EVENT_DEATH});
    const auto fighter = Fighter::create({.resCode = "liu_bei", .generalEvent = generals, .skillEvent = skills});
    EXPECT_EQ(fighter->DoSomeThing(WAR_EVENT_TEK_ATTACK, {}, {}), generals->answer);
    EXPECT_EQ(fighter->DoSomeThing(WAR_EVENT_DEATH, {}, {}), skills->answer);
    // Neither of the two claims a dodge, so a generic handler answers. For the code below nobody
    // does, and the result is null.
    EXPECT_TRUE(fighter->DoSomeThing(WAR_EVENT_MISS, {}, {}));
    EXPECT_FALSE(fighter->DoSomeThing(WAR_EVENT_JNDJ, {}, {}));
}

// --- Places ---------------------------------------------------------------------------------------------------------

TEST(FighterPlaces, TheRightSideIsTheMirrorImageCountedFromTheBottom) {
    Field field;
    // Three rows on the field share height and depth across the sides: 0 with 17, 4 with 13, 8
    // with 9. The smaller the y, the greater the depth, so fighters lower down cover those behind.
    // A slot out of range gives the origin and depth 0.
    const struct {
        int slot;
        engine::Vec2 point;
        int z;
    } rows[] = {
        {0, {384.1459f, 389.77554f}, 10},
        {4, {232.41074f, 316.6774f}, 20},
        {8, {48.5569f, 236.93323f}, 30},
        {9, {668.1566f, 236.93323f}, 30},
        {13, {775.58923f, 316.6774f}, 20},
        {17, {877.48413f, 389.77554f}, 10},
        {kNoSlot, {}, 0},
        {18, {}, 0},
    };
    for (const auto& [slot, point, z] : rows) {
        SCOPED_TRACE(slot);
        const Fighter* fighter = field.dummy(slot);
        EXPECT_TRUE(isAt(fighter, point));
        EXPECT_EQ(fighter->z(), z);
        // The side depends on the number alone, so slot 18 is mirrored although it has no place.
        EXPECT_EQ(fighter->idleBody->isFlippedX(), slot >= 9);
        EXPECT_EQ(fighter->actionBody->isFlippedX(), slot >= 9);
    }

    Fighter* dragged = field.dummy(kNoSlot);
    // Puts him at x 194.75 + 378 = 572.75 while his home point stays the entry in the table, so
    // the two must not be taken for one another.
    dragged->setGeneralPoint(5);
    EXPECT_TRUE(isAt(dragged, {194.75426f + 378, 236.93323f}));
    EXPECT_EQ(dragged->z(), 30);
    EXPECT_EQ(dragged->homePoint(), HERO_SRC_POINT[5]);
}

// --- What the playback asks of him directly -------------------------------------------------------------------------

TEST(FighterSteps, EachEndsWithOnePostInItsTime) {
    const struct {
        const char* name;
        std::function<void(Fighter*, Fighter*)> start;
        // The heart, for example, takes 0.56 seconds at speed 1 and 0.14 at speed 4, while the
        // dodge keeps its 0.4 even in a skip.
        float scaled, fixed;  // seconds that shrink with the speed, and that don't
    } rows[] = {
        {"await", [](Fighter* f, Fighter*) { f->run(f->doAwait()); }, 0, 0},
        {"pause", [](Fighter* f, Fighter*) { f->run(f->PlayDelayTime()); }, 0.24f, 0},
        {"dodge", [](Fighter* f, Fighter*) { f->run(f->dodge()); }, 0, 0.4f},
        {"guard", [](Fighter* f, Fighter* ally) { f->run(f->doProtectRun(ally, true)); }, 0, 0.04f},
        {"shield", [](Fighter* f, Fighter*) { f->run(f->doEndProtect()); }, 0, 0},
        {"struck", [](Fighter* f, Fighter*) { f->passiveLayer->run(f->doPassiveAnimation(act::delay(1))); }, 0, 1},
        {"heart", [](Fighter* f, Fighter*) { f->ShowTaoXin(); }, 0.56f, 0},
        {"surprise", [](Fighter* f, Fighter*) { f->ShowJingTan(); }, 0.56f, 0},
        {"step bar", [](Fighter* f, Fighter*) { f->EndUpdateSpeedStep(); }, 0, 0},
        {"tip", [](Fighter* f, Fighter*) { f->showTeckTip(1009); }, 0.48f, 0},
        {"special tip", [](Fighter* f, Fighter*) { f->skillShow = true, f->showTeckTip(7); }, 0.96f, 0},
    };
    Field field;
    Fighter* fighter = field.dummy(8);
    Fighter* ally = field.dummy(0);
    // Counted before the first step, so that a node left behind by one of them shows up in the
    // check below.
    const std::size_t layers = fighter->children().size();
    for (const int speed : {1, 4, 0}) {
        field.setSpeed(speed);
        for (const auto& [name, start, scaled, fixed] : rows) {
            SCOPED_TRACE(testing::Message() << name << " at speed " << speed);
            // The special tip sets this flag, and it would make the ordinary tip in the next round
            // twice as long.
            fighter->skillShow = false;
            start(fighter, ally);
            EXPECT_NEAR(field.finish(), scaled * unitTime() + fixed, kFewFrames);
            // Time for a second post to arrive. One too many would make the playback skip ahead.
            field.seconds(0.3);
            EXPECT_EQ(field.takePosts(), 0);
            // The two fighters and nothing else: hearts, marks and tips that were put on the
            // ground have to be gone.
            EXPECT_EQ(field.ground->children().size(), 2);
            EXPECT_EQ(fighter->children().size(), layers);
            EXPECT_FALSE(fighter->passiveLayer->isVisible());
            EXPECT_TRUE(isAt(fighter, fighter->homePoint()));
        }
    }
}

TEST(FighterSteps, AGuardRunsInFrontOfHisAlly) {
    Field field;
    Fighter* guard = field.dummy(17);
    Fighter* ally = field.dummy(9);
    guard->run(guard->doProtectRun(ally, false));
    field.finish();
    // 64 pixels to the left of the ally, which for the right side is towards the enemy.
    EXPECT_TRUE(isAt(guard, ally->position() - engine::Vec2{64, 0}));
    // One more than the ally's depth of 30, so he covers the ally until the way back restores his
    // own 10.
    EXPECT_EQ(guard->z(), 31);
    EXPECT_EQ(field.takeSounds(), Sounds{"jn_shou_hu.mp3"});
    guard->run(guard->doProtectRun(ally, true));
    field.finish();
    EXPECT_EQ(guard->z(), 10);
}

TEST(FighterSteps, BothKindsOfSkillTipComeWithHisBattleCry) {
    Field field;
    Fighter* special = field.general(3001, 0);
    Fighter* ordinary = field.general(1004, 9);
    special->showTeckTip(1009);
    field.seconds(0.5);
    EXPECT_FALSE(field.driver.find("\"武圣\"")) << "its name is a picture";
    field.finish();
    ordinary->showTeckTip(1004);
    // Checked while the tip is still showing, because he is removed in the middle of it below.
    field.seconds(0.2);
    const engine::Node* name = field.driver.find("\"横扫\"");
    ASSERT_TRUE(name);
    EXPECT_NEAR(name->worldPosition().x, 568, 15);
    EXPECT_EQ(field.takeSounds(), (Sounds{"jn_tc_guan_yu.mp3", "jn_tc_hua_xiong.mp3"}));

    ordinary->remove();
    // The tip hangs on the ground and not on him, so it has to be removed along with him; the
    // other fighter is the child that remains.
    EXPECT_EQ(field.ground->children().size(), 1) << "his tip goes with him";
}

TEST(FighterSteps, ALastingBuffShowsOnceAndGrowsFromHisFeet) {
    Field field;
    Fighter* fighter = field.dummy(9);
    fighter->AddKeepBuff(7, 1.5f);
    const auto poison = fighter->keepBuffs.at(0).animSprite;
    EXPECT_EQ(poison->scale(), 1.5f);
    // The height is 64 times the scale, so the lower edge stays at his feet: 96 for 1.5 and 32 for
    // 0.5.
    EXPECT_TRUE(isAt(poison, {64, 96}));
    fighter->AddKeepBuff(8, 1);
    // The second call for the same buff changes the sprite that is there and adds none, so the
    // list holds two.
    fighter->AddKeepBuff(7, 0.5f);
    field.frames(2);
    EXPECT_EQ(fighter->keepBuffs.size(), 2);
    EXPECT_TRUE(isAt(poison, {64, 32}));
    EXPECT_TRUE(poison->frame() && poison->isFlippedX());

    fighter->RemoveKeepBuff(7);
    // Removing a buff he no longer has does nothing and leaves the other one alone.
    fighter->RemoveKeepBuff(7);
    EXPECT_FALSE(poison->parent());
    EXPECT_EQ(fighter->keepBuffs.at(0).buffCode, 8);
}

TEST(FighterSteps, AnAttackEffectShowsItsLayerFromItsFirstFrameOn) {
    Field field;
    Fighter* fighter = field.dummy(0);
    // Has to be written before InitSkillAtkTeXiaoInfo reads it. The code is the name of skill
    // 1009, and the file describes its upper effect alone.
    field.write("skill_atk_te_xiao_config.xml", "<t><s code='武圣' res='x' shang_num='30' shang_begin='5'/></t>");
    for (int i = 1; i <= 30; ++i) {
        engine::FrameCache::instance().addFrame(strFormat("x_shang_gj_%d.png", i), engine::make<engine::SpriteFrame>());
    }
    SpecialUtils::getNewInstance()->InitSkillAtkTeXiaoInfo();
    // Without a lower effect in the file there is no action, so a caller must check before running
    // it.
    EXPECT_FALSE(fighter->DoTekSynGjXiaEvent(1009));
    fighter->upperEffectLayer->run(fighter->DoTekSynGjShangEvent(1009));
    // The times add up to 0.35, 0.5 and 0.7 seconds: still waiting for the first frame, playing,
    // and over.
    for (const auto& [seconds, shown] : {std::pair{0.35, false}, {0.15, true}, {0.2, false}}) {
        field.seconds(seconds);
        EXPECT_EQ(fighter->upperEffectLayer->isVisible(), shown);
    }
    // The effect accompanies a blow that posts for itself.
    EXPECT_EQ(field.takePosts(), 0);
}

TEST(Shake, ASecondOneEndsTheFirstAndTheNodeComesToRestInItsPlace) {
    Field field;
    field.ground->setPosition(10, 20);
    field.ground->run(act::sequence({ShakeAction::create(1, 100), act::call(Fighter::playNext)}));
    field.seconds(0.5);
    const engine::Vec2 offset = field.ground->position() - engine::Vec2{10, 20};
    EXPECT_GT(offset.length(), 0);
    // Halfway through, the node is off its place, but by no more than half the strength of 100 on
    // either axis.
    EXPECT_LE(std::max(std::abs(offset.x), std::abs(offset.y)), 50);

    // Starts while the node is displaced. It must take over the resting place of the first shake,
    // or the node would settle wherever it happened to be.
    field.ground->run(ShakeAction::create(0.1f, 12));
    field.seconds(0.2);
    EXPECT_TRUE(isAt(field.ground, {10, 20}));
    // Only 0.7 seconds have passed, so the first shake of 1 second was cut short, and the call
    // that follows it in the sequence still came, once.
    EXPECT_EQ(field.takePosts(), 1);
}

}  // namespace
