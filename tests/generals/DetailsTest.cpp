/*
 * Opens a general's window on a simulated stage, taps it as a player would and checks texts, red
 * dots and the shared model. Several cases write straight into `general()` and then let frames or
 * seconds run, because the window picks such changes up as time passes. One case follows the guide
 * through its lessons, starting at the list. The last works without the fixture: it empties one
 * table at a time, rebuilds the shared readers, fills the role by hand and presses the buttons
 * directly.
 */
#include "Lord.h"
#include "support/Table.h"
#include "tool/GameRoleCfgUtils.h"
#include "tool/GeneralCfgUtils.h"
#include "tool/GeneralsSkillUtils.h"
#include "tool/GeneralsTrainUtils.h"
#include "tool/HierarchyCfgUtils.h"
#include "tool/PropsInfoUtils.h"

namespace {

using GeneralDetails = Lord;

TEST_F(GeneralDetails, ArrowsStepThroughTheOwnedGenerals) {
    const auto window = openDetails(stage);
    EXPECT_EQ(text("wjname") + text("lv") + text("skill1Name") + text("skill1Lv"), "张飞6恶战Lv.1");
    EXPECT_FALSE(shows("arrowLeft"));
    EXPECT_TRUE(hasRedDot(window->find("tab2")) && hasRedDot(window->find("tab3")));

    // Even i taps right and odd i left: five steps right and four back, so one in all, from 张飞 to
    // 赵云. The detour shows that the arrow's animation doesn't pile up, hence the single running
    // action below.
    for (int i = 0; i < 9; ++i) stage.tap(i % 2 ? "arrowLeft" : "arrowRight");
    EXPECT_EQ(text("wjname") + text("lv") + text("skill1Name") + text("skill1GaiLv"), "赵云1神枪触发概率：36%");
    EXPECT_FALSE(shows("arrowRight"));
    EXPECT_EQ(window->find("arrowLeft")->runningActions(), 1);
    EXPECT_FALSE(hasRedDot(window->find("tab2")) || hasRedDot(window->find("tab3")));
    EXPECT_FALSE(shows("tiLi")) << "another general's level is no level-up";

    // Received again, a general moves to the end of the list.
    stage.tap("arrowLeft");
    game()->addGeneral({.generalCode = kZhangFei, .sortValue = 1});
    // He was first and is now last, so the step to the right lands on him again, with nobody
    // beyond.
    stage.tap("arrowRight");
    EXPECT_EQ(text("wjname"), "张飞");
    EXPECT_FALSE(shows("arrowRight"));

    stage.tap("568,8");
    EXPECT_EQ(countOf<GeneralInfoLayer>(), 0);
}

TEST_F(GeneralDetails, APassiveSkillKeepsItsPictureOnceTheTrainingPageWasOpen) {
    const auto window = openDetails(stage);
    stage.tap("tab3");
    for (const auto& [skill, picture] : {std::pair{4403, "skill203.png"}, {4501, "skill201.png"}}) {
        general().assistSkillCode = skill;
        stage.frames(1);
        EXPECT_EQ(window->find("skill")->find("skill2Icon")->find<engine::ImageView>("icon")->frame()->texture,
                  engine::SpriteFrame::load(picture)->texture);
    }
}

TEST_F(GeneralDetails, AFingerThatIsDownWhileItsPagesComeStillPresses) {
    openOnScene(GeneralInfoLayer::create(&general()));
    stage.seconds(0.2);
    hold("tab3");
    stage.seconds(0.2);
    lift();
    EXPECT_TRUE(shows("btnTraining"));
}

TEST_F(GeneralDetails, GainsFloatUpOneAfterTheOtherAndStartAnewWithTheNextLevel) {
    const auto window = openDetails(stage);
    const float home = window->find("tiLi")->position().y;
    ++general().level;  // 12 points more, shared 13 : 14 : 7
    stage.seconds(1);
    // The bases add up to 34: 12 * 13 / 34 = 4.6 gives 5, 12 * 14 / 34 = 4.9 gives 5, and agility
    // gets the remaining 2, so rounding loses no point.
    EXPECT_EQ(text("tiLi") + textOf(window, "liliang") + textOf(window, "minjie"), "体力+5力量+5敏捷+2");
    EXPECT_FALSE(shows("liliang"));
    EXPECT_EQ(general().freePoints, 12);

    // This level comes while the first gains still float. Stamina showing near 120 above its home
    // a second later proves a restart: the old run would be two seconds old and at power by then.
    ++general().level;
    stage.seconds(1);
    ASSERT_TRUE(shows("tiLi"));
    EXPECT_NEAR(window->find("tiLi")->position().y, home + 120, 8);
    stage.seconds(1);
    EXPECT_TRUE(shows("liliang") && !shows("tiLi") && !shows("minjie"));
    stage.seconds(3);
    EXPECT_FALSE(shows("minjie"));

    ++general().level;
    stage.seconds(1);
    stage.tap("arrowRight");
    stage.seconds(1);
    EXPECT_FALSE(shows("tiLi") || shows("liliang")) << "the next general hasn't gained them";
}

TEST_F(GeneralDetails, WithoutBaseValuesAgilityTakesAllTheGrowth) {
    const auto window = openDetails(stage);
    general().baseHealth = general().basePower = general().baseAgility = 0;
    ++general().level;
    stage.frames(2);
    // With no bases there are no shares to reckon with: stamina and power get 0, and agility,
    // which takes what is left, gets all 12.
    EXPECT_EQ(textOf(window, "tiLi") + textOf(window, "liliang") + textOf(window, "minjie"), "体力+0力量+0敏捷+12");
}

TEST_F(GeneralDetails, LockedFeaturesOnlySaySo) {
    session.server.run("clear 110112 0");
    session.reload();
    openDetails(stage);
    stage.tap("btnUpgrade");
    EXPECT_TRUE(reads(stage, "通关1-6后开启技能升级"));
    stage.tap("btnXiLian");
    EXPECT_TRUE(reads(stage, "通关1-8后开启技能洗炼"));
    stage.tap("tab3");
    stage.tap("btnTupo");
    EXPECT_TRUE(reads(stage, "通关1-10后开启武将突破"));
    EXPECT_EQ(general().hierarchy, 0);
}

/// The guide's four lessons in these windows; he taps whatever it shows.
TEST_F(GeneralDetails, TheGuideTeachesTrainingPointsSkillsAndBreakThrough) {
    NewGuideLayer::initNewGuideInfoMap();
    // Plays one lesson: taps the ring `quan`, or the middle of the screen when no ring is shown,
    // until the step reaches `end`. `HasFailure` leaves the loop after a failed check, since the
    // step might then never get there.
    const auto follow = [&](int first, int end) {
        role()->guide_step = first;
        openList(stage);
        while (role()->guide_step < end && !HasFailure()) {
            stage.waitUntil([&] { return stage.scene()->child(NewGuideLayer::kTag) != nullptr; });
            stage.seconds(0.5);
            stage.tap(shows("quan") ? "quan" : "568,320");
        }
        EXPECT_FALSE(stage.scene()->child(NewGuideLayer::kTag)) << "after " << end;
        stage.scene()->removeAllChildren();
    };
    follow(1103, 1111);
    const GeneralModule& pupil = general(kZhaoYun);
    EXPECT_GT(pupil.level, 1);
    EXPECT_EQ(pupil.freePoints, 0);
    EXPECT_GT(pupil.powerPoints, 0);

    general(kZhaoYun).level = 1;  // so that 张飞 is where he was
    follow(1603, 1606);
    EXPECT_EQ(general().promoteLevel, 2);
    follow(1703, 1707);
    EXPECT_EQ(general().assistSkillCode, general().refineSkillCode);
    follow(1803, 1806);
    EXPECT_EQ(general().hierarchy, 1);

    // The 500 fragments rule out a shortage as the cause; the lesson has to come to its end
    // without a break-through.
    general().hierarchy = 6;
    game()->addProp({.code = 30030, .count = 500});
    follow(1803, 1806);
    EXPECT_EQ(general().hierarchy, 6) << "there is no higher one";
}

/// The shared readers outlive a stage.
void readTablesAgain() {
    // Rebuilds each reader in place, one after the other, so pointers from `shareInstance` keep
    // their address. Call it while the stage whose tables should be read is alive.
    const auto read = [](auto*... readers) { ((std::destroy_at(readers), std::construct_at(readers)), ...); };
    read(HierarchyCfgUtils::shareInstance(), GeneralsSkillUtils::shareInstance(), GeneralCfgUtils::shareInstance(),
         GeneralsTrainUtils::shareInstance(), GameRoleCfgUtils::shareInstance(), PropsInfoUtils::shareInstance());
}

/// Whatever table is empty: every window opens, every button can be pressed, and what lacks its row costs nothing.
TEST(GeneralScreens, StandEmptyTables) {
    // The last four fields are the expected outcome: skill level, grade, whether gold was spent
    // and whether a material was picked. Without skill.xml, for instance, the skill stays at 1 and
    // the gold at 888, while the break-through still gives grade 1.
    const struct {
        const char* table;
        int skillLevel, grade;
        bool refined, trained;
    } cases[] = {
        {"hierarchyCfg.xml", 2, 0, true, true}, {"skill.xml", 1, 1, false, true},
        {"general.xml", 1, 1, true, true},      {"generalsCfg.xml", 2, 1, true, true},
        {"gameRoleCfg.xml", 2, 1, true, false}, {"resConfig.xml", 2, 1, true, true},
    };
    for (const auto& [table, skillLevel, grade, refined, trained] : cases) {
        SCOPED_TRACE(table);
        Tables stage{{table, "<t/>"}};
        readTablesAgain();
        fillRole();
        openFeatures();
        store()->initGeneralInfoList();
        game()->addGeneral({.generalCode = kZhangFei, .level = 6, .sortValue = 1});
        for (const int code : {9001, 9011, 30030, 30050}) game()->addProp({.code = code, .count = 20});
        // Nobody is connected, so no finger would get past the dialog that says so.
        const auto press = [&](std::initializer_list<const char*> names) {
            for (const char* name : names) {
                // The Ref keeps the button alive through both touches, even if the first changes
                // the window. ASSERT_TRUE leaves just this lambda, so the checks further down
                // still run.
                const engine::Ref<engine::Widget> button = dynamic_cast<engine::Widget*>(stage.driver.find(name));
                ASSERT_TRUE(button) << name;
                button->sendTouch(engine::TouchCode::Began);
                button->sendTouch(engine::TouchCode::Ended);
                stage.frames(2);
            }
        };
        openList(stage);
        stage.tap("close");
        openDetails(stage);
        // The order matters: a button has to be on the screen before it can be found, and `tab3`
        // stays open at the end so that `use` can be read.
        press({"btnUpgrade", "btn_upgrade", "btnXiLian", "btn_xilian", "btn_tihuan", "tab2", "btnAdd", "1key", "tab3",
               "cailiao1/icon", "btnTupo"});
        EXPECT_EQ(general().promoteLevel, skillLevel);
        EXPECT_EQ(general().hierarchy, grade);
        EXPECT_EQ(role()->gold != 888, refined);
        EXPECT_EQ(engine::Driver::textOf(stage.driver.find("use")), trained ? "1" : "0");
    }
    // The loop leaves the readers with one table empty. Reading again under a plain stage keeps
    // that from later tests.
    Stage packed;
    readTablesAgain();
}

}  // namespace
