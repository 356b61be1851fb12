/*
 * Street windows are brought into chosen states and saved as pictures, both with ordinary values
 * and with the longest names and largest amounts. StreetStage draws off screen and puts a town
 * behind the windows; shot() leaves the window open for the next picture, and lastShot() clears
 * the scene for the next window. The waits pick moments within animations, so their order and
 * lengths decide what a picture shows. The tavern uses a Session, while the others fill the game
 * data directly.
 */
#include "Street.h"
#include "tool/EventUtils.h"
#include "uiLogin/sceneHome/street/BlackMarketLayer.h"
#include "uiLogin/sceneHome/street/EventHouseLayer.h"
#include "uiLogin/sceneHome/street/EventMyHouseLayer.h"
#include "uiLogin/sceneHome/street/EventOtherHouseLayer.h"
#include "uiLogin/sceneHome/street/GrogShopLayer.h"
#include "uiLogin/sceneHome/street/PromptMsgBox.h"
#include "uiLogin/sceneHome/street/TrainGround/ApplyBudokai.h"
#include "uiLogin/sceneHome/street/TrainGround/Budokai.h"
#include "uiLogin/sceneHome/street/TrainGround/worshipAndChallenge.h"

namespace {

struct StreetStage : Stage {
    // The off-screen window must exist before the street is entered, and the scene is cleared last
    // so that the first picture starts with nothing but the town.
    StreetStage() : Stage(engine::Window::Mode::OffScreen) {
        enterStreet();
        clear();
    }
    void clear() {
        scene()->removeAllChildren();
        const auto town = engine::Sprite::create("v1_login_bg.png");
        town->setAnchor({0, 0});
        // Order -1 keeps the town behind windows that are added later.
        show(town, -1);
    }
    void lastShot(const std::string& name) {
        shot(name);
        clear();
    }
};

// Every text and number here is meant to strain the layout: 20 characters of message, nine-digit
// amounts and six generals of level 100.
OtherPlayerWithDiceModule mightyOpponent() {
    OtherPlayerWithDiceModule owner = opponent();
    owner.ownerName = "LongestName0123";
    owner.message = "一二三四五六七八九十一二三四五六七八九十一";
    owner.level = 100;
    owner.silver = owner.toll = 999999999;
    owner.generals.assign(6, {.generalCode = 1002, .level = 100, .hierarchy = 9});
    return owner;
}

}  // namespace

TEST(Estates, Pictures) {
    StreetStage stage;
    game()->addEstate(estateAt(kLargeShop));
    game()->getEstateModuleByCode(kLargeShop)->earnRate = 10;
    game()->addProp({.code = 2031, .count = 2});
    const auto own = withBar(stage, EventMyHouseLayer::create(kLargeShop), nullptr);
    stage.shot("estate_own");
    own->playYinbiAct(8300);
    // The first half second catches the coins in flight, and the 1.5 seconds after it let them
    // finish before the phrases are opened.
    stage.seconds(0.5);
    stage.shot("estate_own_collecting");
    stage.seconds(1.5);
    stage.tap("btnSubmit");
    stage.tap("txt2");
    stage.shot("estate_own_phrases");
    stage.tap("btnSubmit");
    stage.tap("Button1");
    stage.seconds(0.4);
    stage.lastShot("estate_own_prop");

    // The panels are given pointers to these two, so they are named variables that outlast the
    // pictures and not temporaries.
    const OtherPlayerWithDiceModule owner = opponent(), mighty = mightyOpponent();
    withBar(stage, EventHouseLayer::create(&owner, kSmallShop, false), &owner);
    stage.lastShot("estate_remote");
    withBar(stage, EventOtherHouseLayer::create(&mighty, kLargeShop), &mighty);
    stage.lastShot("estate_other_largest");
}

TEST(RobScreen, Pictures) {
    StreetStage stage;
    const OtherPlayerWithDiceModule owner = opponent(), mighty = mightyOpponent();
    const auto screen = EventRobLayer::create();
    screen->initLayerValue(&owner, "", "", "", kSmallShop);
    withBar(stage, screen, &owner, true);
    // The pictures are taken about 0.5, 1.1 and 3.1 seconds after opening: still searching, just
    // matched, and with the panel in place.
    stage.seconds(0.5);
    stage.shot("rob_matching");
    stage.seconds(0.6);
    stage.shot("rob_matched");
    stage.seconds(2);
    stage.lastShot("rob_screen");

    // With this buff the robbery is barred. The bar is added without the search, so the picture
    // can be taken at once.
    game()->addBuff({.code = 2301, .count = 2, .kind = 9});
    const auto barred = EventRobLayer::create();
    barred->initLayerValue(&mighty, "", "", "", kLargeShop);
    withBar(stage, barred, &mighty);
    stage.lastShot("rob_barred_largest");
}

TEST(EventBox, Pictures) {
    StreetStage stage;
    for (const int kind : {1, 2, 3, 6}) {
        // Contents come from the game's own event table, unlike the fixed texts in the tests of
        // the box.
        const SubEvenInfo* event = EventUtils::shareInstance()->getcontent(kind);
        const auto box = PromptMsgBox::create();
        box->showEvent(event->buffcode, kind, event->propFile, std::to_string(event->num), event->content, event->name,
                       event->title, false);
        stage.show(box);
        stage.lastShot("event_kind_" + std::to_string(kind));
    }
}

TEST(TavernWindow, Pictures) {
    Session session(engine::Window::Mode::OffScreen);
    Stage& stage = session.stage;
    enterStreet(session, {"give 2 9013 99999", "give 2 9014 20"});
    // All buttons are off for the view from afar, yet the window can still be closed.
    open<GrogShopLayer>(stage)->setAllBtnEnabled(false);
    stage.shot("tavern_from_afar");
    stage.tap("close");
    open<GrogShopLayer>(stage);
    stage.shot("tavern");
    stage.tap("btn_help");
    stage.seconds(0.4);
    stage.shot("tavern_help");
    stage.tap("close");
    stage.tap("btn_lunpan");
    stage.tap("ok");
    // This catches the unlocking halfway; the three seconds after the picture let it end before
    // the wheel is started.
    stage.seconds(1.1);
    stage.shot("tavern_unlocking");
    stage.seconds(3);
    stage.tap("btn_nverhong");
    // From here the wheel is seen after 0.5, 2.7 and 6.7 seconds: turning, with the reward, and at
    // rest.
    stage.seconds(0.5);
    stage.shot("tavern_turning");
    stage.seconds(2.2);
    stage.shot("tavern_reward");
    stage.seconds(4);
    stage.shot("tavern_stopped");
}

TEST(BlackMarket, Pictures) {
    StreetStage stage;
    game()->addProp({.code = 1203, .count = 12});
    open<BlackMarketLayer>(stage);
    stage.shot("market");
    stage.tap("close");
    open<BlackMarketLayer>(stage)->setAllBtnEnabled(false);
    stage.lastShot("market_from_afar");
    BlackMarketCfgUtils* table = BlackMarketCfgUtils::shareInstance();
    table->loadSix();
    // The offers are changed in a copy and saved, because a newly opened window takes the saved
    // ones. Slots 0 and 3 become sold, and slot 1 gets the widest prices.
    std::vector<BLACK_MARKET> six = *table->getSix();
    six[0].used = six[3].used = 'n';
    six[0].discount = six[1].discount = 5;
    six[1].silver = six[1].gold = 999999;
    table->saveSix(&six);
    game()->delProp(1203, 12);
    open<BlackMarketLayer>(stage);
    stage.shot("market_sold");
    // Item 3 is slot 2, which was left on sale, so the press opens the question.
    stage.tap("item3");
    stage.shot("market_question");
}

TEST(TrainGround, Pictures) {
    StreetStage stage;
    // This refers to the shared module that the pages read. Assigning a whole new value also
    // resets the fields that are not named.
    QueryArenaModule& arena = *TrainGround::getArenaModule();
    arena = {.state = 1, .signUpTime = 60};
    showPage<ApplyBudokai>(stage);
    stage.shot("arena_sign_up");
    stage.tap("guizeBtn");
    stage.lastShot("arena_sign_up_help");
    arena.signedUp = 1;
    showPage<ApplyBudokai>(stage)->setAllBtnEnabled(false);
    stage.lastShot("arena_signed_up_view_only");

    arena = bracket(0);
    showPage<Budokai>(stage);
    stage.shot("arena_betting");
    stage.tap("player4");
    stage.lastShot("arena_bet");
    arena = bracket(3);
    showPage<Budokai>(stage);
    stage.shot("arena_decided");
    stage.tap("rules");
    stage.lastShot("arena_rules");

    arena = {.state = 2, .prize = 999999999, .championId = 9, .championName = "诸葛孔明公", .championLevel = 100};
    for (const int code : {1001, 1002, 2001, 2002, 4001}) {
        GUARD_GENERAL& guard = arena.guardGenerals.emplace_back();
        guard.generalCode = code;
        guard.level = guard.powerPoints = guard.healthPoints = 100;
        // The remainders 0, 1, 6, 0 and 4 give the guards different grades in one picture.
        guard.hierarchy = code % 7;
    }
    showPage<worshipAndChallenge>(stage);
    stage.shot("arena_champion");
    stage.tap("btnHelp");
    stage.lastShot("arena_champion_help");
    showPage<worshipAndChallenge>(stage)->setAllBtnEnabled(false);
    stage.lastShot("arena_champion_from_afar");
    // With the state alone, the champion's name and the guards from above are gone, which gives
    // the page without a champion.
    arena = {.state = 2};
    showPage<worshipAndChallenge>(stage);
    stage.shot("arena_no_champion");
}
