// What the player does before he presses start: the formation, tips, potions, and the guide through them.
#include "battle/Battle.h"
#include "scene/warscene/WarGloableFun.h"
#include "support/Clock.h"
#include "support/Worlds.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/GeneralAvatar.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/GeneralDetailTipsLayer.h"
#include "uiLogin/sceneHome/fuben/UIFubenMap.h"
#include "uiLogin/sceneHome/fuben/UIFubenSub.h"

using engine::Input;
using engine::Node;
using engine::Vec2;

namespace {

using Cells = std::array<int, 9>;
// A figure let go here leaves the formation, and a card let go here changes nothing.
constexpr Vec2 kBesideTheCells{1000, 500};

// Goes through the tree from the top, each node before its children, and gathers those that are a
// T.
template <class T>
void collect(Node* node, std::vector<T*>& found) {
    if (auto* one = dynamic_cast<T*>(node)) found.push_back(one);
    for (const auto& child : node->children()) collect(child.get(), found);
}

/// The player's hands on the formation of a battle.
struct Hands {
    // Searches the live scene at every call, because cards and figures come and go while the
    // formation is edited.
    template <class T>
    std::vector<T*> all() const {
        std::vector<T*> found;
        collect(battle.war.get(), found);
        return found;
    }
    Vec2 card(int general) const {
        for (const GeneralAvatar* one : all<GeneralAvatar>()) {
            if (one->getModule()->generalCode == general) return centreOf(one);
        }
        ADD_FAILURE() << "no card of " << general;
        return {};
    }
    Vec2 cell(int index) const { return battle.war->find("cell" + std::to_string(index))->position(); }
    Vec2 figure(int slot) const { return centreOf(battle.fighter(slot)); }
    // The node is what covers a cell that is not lit; it is hidden while the cell is lit, hence
    // the negation.
    bool isLit(int index) const { return !battle.war->find("cell" + std::to_string(index))->isVisible(); }

    void edit() {
        battle.stage.tap("\"换将\"");
        // Presses and drags are not taken until the editor has opened, as a test below shows.
        battle.stage.seconds(1.1);
    }
    /// The finger starts to the right, as it must to take a card out of the list, and stays down.
    void hold(Vec2 from, Vec2 to, int steps = 3) {
        // With three steps the finger goes 8, 16 and 24 to the right and then straight to the
        // goal, with a frame before each move. With 0 steps it leaps there at once.
        Input::instance().touchDown(1, from);
        for (int step = 1; step <= steps + 1; ++step) {
            battle.stage.frames(1);
            Input::instance().touchMove(1, step > steps ? to : from + Vec2{8.0f * step, 0});
        }
        battle.stage.frames(1);
    }
    void drop(Vec2 at) {
        Input::instance().touchUp(1, at);
        battle.stage.frames(2);
    }
    void carry(Vec2 from, Vec2 to) {
        hold(from, to);
        drop(to);
    }
    // Down and up at one point, without any move between them.
    void tap(Vec2 at) {
        Input::instance().touchDown(1, at);
        battle.stage.frames(1);
        drop(at);
    }

    Battle& battle;
};

struct Editing : BattleTest<>, Hands {
    // `BattleTest` stands first among the bases, so the battle is already built when `Hands` takes
    // its reference to it.
    Editing() : Hands{static_cast<Battle&>(*this)} {}

    /// Fighters, their places and the grey cards all say so.
    void expectFormation(const Cells& wanted) {
        // Builds the formation from the figures on the field and compares the whole array, so a
        // cell that should be empty counts as much as a filled one.
        Cells standing{};
        for (Fighter* one : all<Fighter>()) {
            if (!one->isLeftSide()) continue;
            // A figure that was replaced but not removed is still in the tree, while its slot
            // already names another one.
            ASSERT_EQ(one, fighter(one->slot)) << one->resName << " is left over";
            standing[one->slot] = one->getGeneralModule()->generalCode;
            // While editing, the left side stands 378 to the right of its home. A figure at 762
            // therefore belongs to a home at 384, and this check fails once the editor has closed.
            EXPECT_LT(one->position().distance(one->homePoint() + Vec2{378, 0}), 2) << one->resName;
        }
        EXPECT_EQ(standing, wanted);
        for (const GeneralAvatar* one : all<GeneralAvatar>()) {
            EXPECT_EQ(one->GetSelectMode(), std::ranges::count(wanted, one->getModule()->generalCode) > 0);
        }
    }
    /// And so does the server, once the fight has begun.
    void expectSaved(const Cells& wanted) {
        // Pressing start is what sends the formation. Once the banner has gone, everybody must
        // also be back from the shifted place to his home.
        start();
        session.server.withRole([&](auto&, loopback::Role& lord) { EXPECT_EQ(lord.attack.codes, wanted); });
        playUntil([&] { return !stage.driver.find("banner"); });
        expectAllAtHome();
    }
    // Needs at least one tips layer in the scene, as the first of the list is taken without a
    // check.
    GeneralDetailTipsLayer* tips() const { return all<GeneralDetailTipsLayer>().front(); }
};

}  // namespace

TEST_F(Editing, GeneralsAreSetOutMovedSwappedReplacedAndTakenOff) {
    recruit({kGuanYu, kZhaoYun, kLiuBei});
    open();
    edit();
    EXPECT_FALSE(stage.driver.find("time"));
    carry(card(kGuanYu), cell(4));
    expectFormation({kZhangFei, 0, 0, 0, kGuanYu});
    EXPECT_TRUE(stage.wasPlayed("shang_zhen_guan_yu.mp3"));
    // This carry and the next two change nothing: the card of one who already stands, a card let
    // go beside the cells, and a figure put back on its own cell.
    carry(card(kGuanYu), cell(5));  // he stands already
    carry(card(kZhaoYun), kBesideTheCells);
    carry(figure(4), cell(4));
    expectFormation({kZhangFei, 0, 0, 0, kGuanYu});
    carry(figure(0), cell(2));
    expectFormation({0, 0, kZhangFei, 0, kGuanYu});
    // An occupied cell means a swap: Zhang Fei goes from 2 to 4 and Guan Yu from 4 to 2.
    carry(figure(2), cell(4));
    expectFormation({0, 0, kGuanYu, 0, kZhangFei});
    carry(card(kZhaoYun), cell(6));

    // A fourth general on a free cell is more than the lord may set out yet, so he gets a message
    // and the three stay.
    carry(card(kLiuBei), cell(8));
    EXPECT_NE(stage.driver.describe().find("可上阵第4个武将"), std::string::npos);
    expectFormation({0, 0, kGuanYu, 0, kZhangFei, 0, kZhaoYun});
    // On an occupied cell the same card is accepted, as it replaces Zhang Fei and the number stays
    // at three.
    carry(card(kLiuBei), cell(4));
    expectFormation({0, 0, kGuanYu, 0, kLiuBei, 0, kZhaoYun});
    // Taking Guan Yu off makes room, so the next card may go to a free cell.
    carry(figure(2), kBesideTheCells);
    carry(card(kZhangFei), cell(8));
    expectFormation({0, 0, 0, 0, kLiuBei, 0, kZhaoYun, 0, kZhangFei});
    // Nothing goes to the server during all these changes; one save follows with the start.
    EXPECT_EQ(sent(3113), 0u);
    expectSaved({0, 0, 0, 0, kLiuBei, 0, kZhaoYun, 0, kZhangFei});
}

TEST_F(Editing, HeLandsOnTheCellWhoseGroundOrFigureTheFingerIsOn) {
    Cells all{kZhangFei, kGuanYu, kZhaoYun, kLiuBei, 3005, 3006, 3007, 3008, 3009};
    // The first of the nine is left out of the list to recruit, as the lord has Zhang Fei from the
    // beginning.
    recruit({all.begin() + 1, all.end()}, all);
    open();
    edit();
    for (int to = 0; to < 9; ++to) {
        for (const bool onFigure : {false, true}) {
            SCOPED_TRACE(strFormat("%d, %s", to, onFigure ? "figure" : "ground"));
            // Comes from the cell before for the ground and from the one after for the figure: for
            // cell 0 that is 8 and then 1. It never equals the goal, so every round is a real
            // swap.
            const int from = (to + (onFigure ? 1 : 8)) % 9;
            const Vec2 aim =
                onFigure ? figure(to) : cell(to) + Vec2{15, -30};  // close to the head of who stands in front
            hold(figure(from), aim);
            // While he is held, the goal is lit and the eight others are not.
            for (int i = 0; i < 9; ++i) EXPECT_EQ(isLit(i), i == to) << i;
            drop(aim);
            // The expected formation is swapped along with the real one, and each round goes on
            // from where the last one ended.
            std::swap(all[from], all[to]);
            expectFormation(all);
        }
    }
}

TEST_F(Editing, OnlyWhoeverTheFingerWentDownOnIsTaken) {
    recruit({kGuanYu, kZhaoYun}, {kZhangFei, 0, 0, 0, kGuanYu});
    open();
    edit();
    const Vec2 head = figure(0) + Vec2{0, 50};
    // A move of 2 is still a tap: he stays where he is and his tips open.
    hold(head, head + Vec2{2, 0}, 0);
    drop(head + Vec2{2, 0});
    expectFormation({kZhangFei, 0, 0, 0, kGuanYu});
    EXPECT_TRUE(tips()->isVisible());
    EXPECT_LE(tips()->boundingBox().maxX(), 1136);

    // A real drag closes the tips as soon as it begins.
    hold(figure(0), cell(8), 0);
    EXPECT_FALSE(tips()->isVisible());
    drop(cell(8));
    expectFormation({0, 0, 0, 0, kGuanYu, 0, 0, 0, kZhangFei});
    // Goes down on bare ground and only then reaches a figure, which must not be picked up on the
    // way.
    hold(kBesideTheCells, figure(4), 0);  // in one leap
    drop(figure(4));
    // Guan Yu stands already, so his card can't be taken, and this finger is not lifted before the
    // next carry begins. He has to stay on cell 4 through both.
    hold(card(kGuanYu), figure(4));
    carry(figure(4), kBesideTheCells);
    expectFormation({0, 0, 0, 0, kGuanYu, 0, 0, 0, kZhangFei});
}

TEST_F(Editing, WhoIsInTheHandGoesBackWhenTheFingersAreTakenAway) {
    recruit({kGuanYu});
    open();
    edit();
    // Both ways of holding somebody: a figure from the field and a card from the list.
    for (const Vec2 from : {figure(0), card(kGuanYu)}) {
        hold(from, cell(4));
        // The touches end without an up. The general goes back, the cell is no longer lit, and the
        // carry after the loop shows that the next drag works as usual.
        Input::instance().cancelTouches();
        stage.frames(1);
        expectFormation({kZhangFei});
        EXPECT_FALSE(isLit(4));
        EXPECT_FALSE(tips()->isVisible());
    }
    carry(card(kGuanYu), cell(4));
    expectSaved({kZhangFei, 0, 0, 0, kGuanYu});
}

TEST_F(Editing, AFormationThatDidntLoadIsAskedForAgain) {
    for (const bool reconnects : {false, true}) {
        // Has to be set before `recruit`, whose reload asks for the formation. That request uses
        // up the one refusal, and the battle gets its answer when it asks again.
        session.server.run("refuse 3021 x1");
        recruit({kGuanYu}, {0, kZhangFei});
        // The second round also changes the connection between the failed load and the battle.
        if (reconnects) engine::notify(news::kNetChange);
        open();
        edit();
        expectFormation({0, kZhangFei});
        carry(card(kGuanYu), cell(4));
        expectSaved({0, kZhangFei, 0, 0, kGuanYu});
        engine::notify(news::kExitWar, "0");
        comeBack();
    }
}

TEST_F(Editing, ASaveWithoutAnAnswerIsSentAgainButNotARefusedOne) {
    recruit({kGuanYu});
    open();
    edit();
    carry(card(kGuanYu), cell(4));
    // The first save gets no answer at all. After the reconnect a second press sends it again and
    // is refused; the start after that goes ahead without a third, so the count ends at 2.
    session.server.run("silent 3113 x1");
    stage.tap("btn_right");
    EXPECT_EQ(sent(3113), 1u);
    letPass(30001);
    EXPECT_TRUE(stage.waitUntil([&] { return stage.wasPosted(news::kReconnected); }));
    session.server.run("refuse 3113 1019 x1");
    stage.tap("btn_right");
    EXPECT_TRUE(reads(stage, "兑换码无效"));
    start();
    EXPECT_EQ(sent(3113), 2u);
}

TEST_F(Editing, AFormationThatIsRefusedOnceMoreIsLeftAloneAndEndsTheBattle) {
    // One refusal for the reload and one for the battle's own request, so the formation is still
    // unknown when the battle opens.
    session.server.run("refuse 3021 x2");
    recruit({kGuanYu}, {0, kZhangFei});
    push(WAR_TYPE_STAGE, kFirstStage);
    stage.seconds(1);
    EXPECT_TRUE(reads(stage, "布阵信息加载失败")) << "there is time to read it";
    comeBack();
    EXPECT_EQ(posted(news::kExitWar), 1);
    // Neither a save nor a fight is sent, so the formation kept on the server is not overwritten
    // by an empty one.
    EXPECT_EQ(sent(3113) + sent(3201), 0u);
    // Both refusals are used up now, and Zhang Fei stands on cell 1 as the server had him all
    // along.
    open();
    EXPECT_TRUE(fighter(1));
}

TEST_F(Editing, ALordWhoseGeneralsNeverCameIsLetOut) {
    // Refuses the list of generals. The formation alone is no use without them, so a press on
    // start ends in leaving, and only once.
    session.server.run("refuse 3005 x1");
    session.reload();
    open();
    stage.tap("btn_right");
    stage.seconds(5);
    EXPECT_EQ(posted(news::kExitWar), 1);
}

TEST_F(Editing, NobodyFightsWithAnEmptyFormationAndThePicturesOfWhoLeftGo) {
    open();
    edit();
    // Read while he still stands there, since his figure is gone after the next line.
    const std::string frame = fighter(0)->GetAcionXmlConfig(WAR_EVENT_AWAIT)->front().value;
    carry(figure(0), kBesideTheCells);
    for (const char* button : {"btn_left", "btn_right"}) {
        stage.tap(button);
        EXPECT_TRUE(shows("空城计被识破了!快从左侧拖入武将，正面交锋吧!"));
        EXPECT_TRUE(shows("确认换将"));
        // Lets the first message pass, so that the second button has to bring its own.
        stage.seconds(3);
    }
    EXPECT_EQ(sent(3113) + sent(3201), 0u);

    engine::notify(news::kExitWar, "0");
    comeBack();
    // Leaving the battle keeps the pictures in the cache; `removeFile` is what lets go of them,
    // including those of a general who was taken off.
    EXPECT_TRUE(engine::FrameCache::instance().frame(frame));
    WarGloableFun::removeFile("");
    EXPECT_FALSE(engine::FrameCache::instance().frame(frame));
}

TEST_F(Editing, OpensWhileTheSidesStillSlideIn) {
    open();
    stage.seconds(0.2);
    // Pressed 0.2 seconds after the buttons show, in the middle of the slide. The place is checked
    // twice because a slide that went on would pull him away from 762 later.
    edit();
    EXPECT_EQ(fighter(0)->position().x, 762);
    stage.seconds(2);
    EXPECT_EQ(fighter(0)->position().x, 762);
}

TEST_F(Editing, NobodyIsPickedUpWhileItOpens) {
    open();
    stage.tap("btn_left");
    stage.seconds(0.3);
    // The finger goes down 0.3 seconds after the press and is lifted at about 0.6, both before the
    // editor is ready.
    hold(figure(0), cell(4));
    stage.seconds(0.3);
    drop(cell(4));
    stage.tap("btn_left");  // too early as well
    stage.seconds(0.5);
    // Also shows that the second press did not close the editor, since the figures are expected at
    // their shifted places.
    expectFormation({kZhangFei});
}

TEST_F(Editing, ASecondFingerPressesNoButton) {
    open();
    edit();
    // While a figure is in the hand neither button may react, and the drop afterwards still
    // counts.
    hold(figure(0), cell(4));
    stage.tap("btn_right");
    stage.tap("btn_left");
    EXPECT_EQ(sent(3113) + sent(3201), 0u);
    drop(cell(4));
    expectFormation({0, 0, 0, 0, kZhangFei});
}

TEST_F(Editing, MoreThanTheLevelAllowsMayStillMove) {
    // Four stand here, although a lord of the first level may only set out three. The limit holds
    // for adding, not for moving or saving those who are there.
    recruit({kGuanYu, kZhaoYun, kLiuBei}, {kZhangFei, 0, kGuanYu, 0, 0, 0, kZhaoYun, 0, kLiuBei});
    open();
    edit();
    carry(figure(0), cell(4));
    expectFormation({0, 0, kGuanYu, 0, kZhangFei, 0, kZhaoYun, 0, kLiuBei});
    expectSaved({0, 0, kGuanYu, 0, kZhangFei, 0, kZhaoYun, 0, kLiuBei});
}

TEST_F(Editing, WhatAFightHasRaisedCountsInTheNext) {
    recruit({kGuanYu, kZhaoYun, kLiuBei}, {kZhangFei, kGuanYu, kZhaoYun});
    setStars(kFirstStage, 3);
    open();
    start();
    stage.tap("\"跳过战斗\"");
    while (role()->level < 5) role()->addExp(100);
    // The lord's level and the general's experience are raised by hand while the result shows, in
    // place of what a fight would bring.
    store()->modifyGeneralExp(kZhangFei, 10'000'000);
    choose(news::kWarAgain);
    edit();
    // A fourth general is accepted now, so the limit is read anew for the next round; his level on
    // card and tips must be the new one too.
    carry(card(kLiuBei), cell(8));
    expectFormation({kZhangFei, kGuanYu, kZhaoYun, 0, 0, 0, 0, 0, kLiuBei});
    const int level = game()->getGeneral(kZhangFei)->level;
    EXPECT_GT(level, 1);
    EXPECT_TRUE(shows(std::to_string(level)));
    tap(figure(0));
    EXPECT_TRUE(shows("Lv." + std::to_string(level)));
}

TEST_F(Editing, ATapShowsWhoHeIsUntilTheFightBegins) {
    open();
    // Waits until the sides have slid in, so that the places of the figures are final.
    stage.seconds(2);
    const Fighter* enemy = fighters().back();
    tap(figure(0));
    EXPECT_TRUE(shows("张飞"));
    // The tips open to the right of one's own figure and to the left of an enemy, so they don't
    // cover the one who was tapped.
    EXPECT_EQ(tips()->position().x, fighter(0)->boundingBox().maxX());
    tap({20, 620});
    EXPECT_FALSE(tips()->isVisible());
    tap(centreOf(enemy));
    EXPECT_TRUE(tips()->isVisible());
    EXPECT_LE(tips()->boundingBox().maxX(), centreOf(enemy).x);
    edit();
    EXPECT_FALSE(tips()->isVisible());
    tap(card(kZhangFei));
    EXPECT_TRUE(shows("张飞"));
    start();
    stage.seconds(1);
    tap(figure(0));
    EXPECT_FALSE(tips()->isVisible());
}

namespace {

void followGuideToTheDrag(Battle& battle) {
    // The constructor of `Battle` has ended the guide, so it is set back here. The map is built
    // anew at an earlier step, and the step of the battle is set just before opening.
    role()->guide_step = kGuideSilkBags;
    NewGuideLayer::clearGuideInfoMap();
    NewGuideLayer::initNewGuideInfoMap();
    role()->guide_step = kGuideChangeGenerals;
    battle.open();
    battle.stage.tap("quan");
    battle.stage.waitFor("duibaikuang");
    battle.stage.tap("568,500");
}

}  // namespace

TEST_F(Editing, AQuickFingerTakesTheCardThatItWentDownOn) {
    recruit({kGuanYu}, {kGuanYu});
    open();
    edit();
    Input::instance().touchDown(1, card(kZhangFei));
    // Down and move fall into the same frame, so the finger is already over the cell when the
    // scene next looks. The card under the first touch has to count.
    Input::instance().touchMove(1, cell(4));
    stage.frames(1);
    drop(cell(4));
    start();
    EXPECT_EQ(role()->attack_code[4], kZhangFei);
}

TEST_F(Editing, TheGuideSkipsTheDragWhenNobodyIsLeftToJoin) {
    recruit({kGuanYu}, {kGuanYu, kZhangFei});
    followGuideToTheDrag(*this);
    // Both generals stand already, so there is no card to drag, and the guide goes straight to the
    // step after the drag.
    EXPECT_EQ(role()->guide_step, kGuideGeneralsChosen);
}

TEST_F(Editing, TheGuideLeadsFromTheLeftButtonToTheFight) {
    recruit({kGuanYu}, {kGuanYu});
    followGuideToTheDrag(*this);
    ASSERT_EQ(role()->guide_step, kGuideDragGeneral);
    // Until the drag is done both buttons are dead, which the label that still asks to confirm
    // shows.
    for (const char* button : {"btn_left", "btn_right"}) stage.tap(button);
    EXPECT_TRUE(shows("确认换将"));
    carry(card(kZhangFei), cell(4));
    // The first tap on the guide's mark closes the editor, the second one starts the fight.
    stage.tap("quan");
    EXPECT_TRUE(shows("换将"));
    stage.tap("quan");
    stage.waitFor("banner");
    EXPECT_EQ(role()->guide_step, kGuideFree);
    EXPECT_EQ(role()->attack_code[4], kZhangFei);
}

// --- Potions ---

namespace {

void openWithPotion(Battle& battle) {
    battle.session.server.run("give 2 4041 2");
    battle.session.server.run("give 2 4001 1");
    // Comes after the gifts, as it reloads the session and so shows them to the client.
    battle.setStars(110111, 3);
    battle.open();
}

}  // namespace

TEST_F(Editing, APotionLightsItsSlotAndWearsOff) {
    openWithPotion(*this);
    const auto slot = war->find("item2");
    EXPECT_TRUE(slot->find("icon")->isGray());
    stage.tap("item2/icon");
    stage.waitText("item_back2/text1_3", "血量");
    stage.waitText("item_back2/number", "2");
    // Pressed with no potion chosen, which gives a hint and uses nothing up.
    stage.tap("Button_45");
    EXPECT_TRUE(shows("主公先挑一个呗"));
    stage.tap("item_back2");
    stage.tap("Button_45");
    stage.waitText("item2/text1", "血量+10%");
    stage.waitText("item2/text2", "持续3场");
    EXPECT_FALSE(slot->find("icon")->isGray());
    EXPECT_FALSE(stage.driver.find("item1/text1"));
    // Two were given, one is drunk.
    EXPECT_EQ(game()->getPropCnt(4041), 1);

    start();
    // During the fight a tap on the slot no longer opens the choice.
    stage.tap("item2/icon");
    EXPECT_FALSE(stage.driver.find("Button_45"));
    stage.tap("\"跳过战斗\"");
    choose(news::kWarAgain);
    // One fight has passed, so three become two.
    stage.waitText("item2/text2", "持续2场");
}

TEST_F(Editing, APotionThatIsMissingIsBoughtFirst) {
    // The potion is not given by `openWithPotion`, so he needs gold to buy it; after the purchase
    // it still has to be chosen and drunk.
    session.server.run("set gold 888");
    openWithPotion(*this);
    stage.tap("item3/icon");
    stage.tap("item_back1");
    stage.tap("btn_buy");
    stage.waitText("item_back1/number", "1");
    stage.tap("item_back1");
    stage.tap("Button_45");
    stage.waitText("item3/text1", "速度+10%");
}

TEST_F(Editing, TheGuideShowsHowToDrink) {
    session.server.run("give 2 4001 1");
    setStars(110111, 3);
    NewGuideLayer::clearGuideInfoMap();
    NewGuideLayer::initNewGuideInfoMap();
    role()->guide_step = kGuidePotions;
    open();
    for (int page = 0; page < 2; ++page) stage.tap("568,500");
    // One tap on the guide's mark for each step that is left.
    for (int step = kGuidePotions; step < kGuideFinished; ++step) stage.tap("quan");
    stage.waitText("item1/text1", "攻击+10%");
    EXPECT_EQ(role()->guide_step, kGuideFinished);
}

// --- Every press that sends ---

namespace {

void pressStart(Session& session) { session.stage.tap("btn_right"); }

/// As on a stage that he has chosen on the map and never won.
void startFirstTry(Session& session) {
    // These flags are static, so they are set back after the press and don't reach the tests that
    // follow.
    UIFubenMap::setFirstEnterChapter(true);
    UIFubenSub::setEnterWithClick(true);
    pressStart(session);
    UIFubenMap::setFirstEnterChapter(false);
    UIFubenSub::setEnterWithClick(false);
}

// Describes one kind of fight for the common tests. All kinds share the press and the texts; they
// differ in the command and in how the battle is opened.
Press fight(const char* name, int command, std::function<void(Battle&)> open) {
    return {.name = name,
            .command = command,
            .press = pressStart,
            .answered = "跳过战斗",
            .refused = "兑换码无效，正在退出战斗",
            .silent = "连接超时，正在退出战斗",
            .closed = "数据发送失败，正在退出战斗",
            .leave = nullptr,
            .prepare = [open](Session& session) {
                // Lives only during the preparation. The scene stays open after it, and the press
                // needs nothing but the session.
                Battle battle(session);
                open(battle);
            }};
}

// The potion has to stay last, because the books test below takes the last entry. For the gift of
// the first chapter a refusal shows the same text as an answer: the fight goes on without the
// gift.
const Press kPresses[] = {
    fight("a stage", 3201, [](Battle& battle) { battle.open(); }),
    fight("a robbery", 3202, [](Battle& battle) { battle.attackEstate(WAR_TYPE_ROB); }),
    fight("an occupation", 3202, [](Battle& battle) { battle.attackEstate(WAR_TYPE_OCCUPY); }),
    fight("a spar", 3404, [](Battle& battle) { battle.open(WAR_TYPE_SPAR, battle.rivals().front()); }),
    fight("the champion", 3554, [](Battle& battle) { battle.challengeChampion(); }),
    {"the gift of the first chapter", 3301, startFirstTry, "跳过战斗", "跳过战斗", nullptr,
     "数据发送失败，正在退出战斗", nullptr, [](Session& session) { Battle(session).open(); }},
    {"a replay", 3203,
     [](Session& session) {
         // Opening the scene is itself what sends the request, so this row needs no preparation.
         engine::Director::instance().push(WarScene::scene(WAR_TYPE_REPLAY, loopback::World::kShowcase));
         session.stage.frames(5);
     },
     "跳过战斗", "兑换码无效，正在退出战斗", "连接超时，正在退出战斗", "数据发送失败，正在退出战斗", nullptr},
    {"a changed formation", 3113, pressStart, "跳过战斗", "兑换码无效", "连接超时", "数据发送失败", nullptr,
     [](Session& session) {
         Battle battle(session);
         Hands hands{battle};
         battle.open();
         hands.edit();
         // Moves Zhang Fei from 0 to 4. Without a change the start would have no formation to
         // save.
         hands.carry(hands.figure(0), hands.cell(4));
     }},
    {"a potion", 3109, [](Session& session) { session.stage.tap("Button_45"); }, "攻击+10%", nullptr, nullptr, nullptr,
     nullptr,
     [](Session& session) {
         // Leaves a potion chosen but not drunk, so that the press on the button is the one that
         // sends.
         Battle battle(session);
         openWithPotion(battle);
         session.stage.tap("item1/icon");
         session.stage.tap("item_back1");
     }},
};

}  // namespace

// Runs each row of the table as a test of its own, named after the row.
INSTANTIATE_TEST_SUITE_P(Battle, WorldsTest, testing::ValuesIn(kPresses), WorldsTest::nameOf);
// The potion; what a fight brings is booked with its result.
INSTANTIATE_TEST_SUITE_P(Battle, BooksTest, testing::Values(*std::rbegin(kPresses)), BooksTest::nameOf);
