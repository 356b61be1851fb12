/*
 * Estate panels, the opponent bar around them, the prop window and the event box are opened on a
 * street and checked by their texts, buttons and notices. Tests of pure display use a bare Stage
 * with estates added by hand; those where a prop or message must reach the server use a Session
 * and settle it before asking the server. Panels read the estates and props that game() holds, so
 * a test changes these and looks at the panel again. Windows pop in, so taps on them follow a
 * short wait.
 */
#include "Street.h"
#include "support/Finger.h"
#include "support/Replies.h"
#include "uiLogin/sceneHome/items/BuyThingLayer.h"
#include "uiLogin/sceneHome/street/EstateView.h"
#include "uiLogin/sceneHome/street/EventHouseLayer.h"
#include "uiLogin/sceneHome/street/EventMyHouseLayer.h"
#include "uiLogin/sceneHome/street/EventOtherHouseLayer.h"
#include "uiLogin/sceneHome/street/PromptMsgBox.h"
#include "uiLogin/sceneHome/street/PropDetailInfoLayerEx.h"

using engine::Director;
using engine::ImageView;
using engine::TextField;

namespace {

engine::Ref<EventMyHouseLayer> openOwn(Stage& stage) {
    return withBar(stage, EventMyHouseLayer::create(kLargeShop), nullptr);
}

int countNamed(const engine::Node* root, const std::string& name) {
    // The root counts too, so a bar that is itself the node asked about is found.
    int count = root->name() == name;
    for (const auto& child : root->children()) count += countNamed(child.get(), name);
    return count;
}

engine::Ref<PromptMsgBox> openEvent(int kind, bool buff) {
    const auto box = PromptMsgBox::create();
    box->showEvent(2031, kind, "props2031.png", "300", "捡到", "意外之财", "props2011.png", buff);
    openOnScene(box, 0);
    return box;
}

}  // namespace

TEST(Estates, ShowTollEarningsAndTimes) {
    Stage stage;
    enterStreet();
    const OtherPlayerWithDiceModule owner = opponent();
    // A new panel is built for each call, so changes to the role or the estates between calls show
    // up in the figures.
    const auto figures = [&](int code, bool mine) {
        const auto panel = EventHouseLayer::create(&owner, code, mine);
        std::string all;
        for (const char* name : {"jiaoNum", "shouYiNum", "timer", "protectTimeTxt", "ownTimeTxt"}) {
            all += textOf(panel, name) + " ";
        }
        return all;
    };
    role()->figure = 4;
    EXPECT_EQ(figures(kSmallShop, false), "300 4800 /8h 00:30:00 08:00:00 ");
    EXPECT_EQ(figures(kLargeShop, false), "500 5400 /6h 00:30:00 06:00:00 ");
    // With three estates of his own the visitor is asked four times the toll, 1200 instead of 300,
    // while the earnings stay at 4800.
    for (const int code : {kLargeShop, 9031, 9041}) game()->addEstate(estateAt(code));
    EXPECT_EQ(figures(kSmallShop, false), "1200 4800 /8h 00:30:00 08:00:00 ");
    role()->figure = 1;
    game()->getEstateModuleByCode(kLargeShop)->earnRate = 10;
    EXPECT_EQ(figures(kLargeShop, true), "1940 6210 /6h 00:20:34 1天01:00:00 ");

    const auto panel = openOwn(stage);
    EstateModule& estate = *game()->getEstateModuleByCode(kLargeShop);
    // Both countdowns are below zero; the open panel has to show zeros after one frame and no
    // negative time.
    estate.secondCountdown = estate.occupyTime = -148;  // the game was in the background
    stage.frames(1);
    EXPECT_EQ(show(textOf(panel, "protectTimeTxt"), textOf(panel, "ownTimeTxt")), "00:00:00 00:00:00");
    stage.tap("20,20");
    EXPECT_TRUE(panel->parent()) << "only its button closes it";
}

TEST(Estates, AGarrisonHasNoGaps) {
    Stage stage;
    enterStreet();
    const OtherPlayerWithDiceModule owner = opponent();
    const auto panel = EventOtherHouseLayer::create(&owner, kSmallShop);
    // The garrison fills the places from the first on, and the third place, with no general left
    // for it, is hidden.
    EXPECT_EQ(show(textOf(panel, "opposerInfo"), textOf(panel, "jiaoNum"), textOf(panel, "kuCunNum")),
              "孙尚香 140 5200");
    EXPECT_EQ(textOf(panel->find("wuJiang1"), "lv"), "21");
    EXPECT_EQ(textOf(panel->find("wuJiang2"), "lv"), "9");
    EXPECT_FALSE(panel->find("wuJiang3")->isVisible());
}

TEST(Estates, APropIsUsedAtOnceAndAMissingOneIsOffered) {
    Session session;
    Stage& stage = session.stage;
    enterStreet(session, {kOwnLargeShop, "give 2 2031 2"});
    const auto panel = openOwn(stage);
    stage.tap("Button1");
    stage.seconds(0.4);
    EXPECT_FALSE(takesTouches(stage.scene(), "btn_sell"));
    stage.tap("btn_use");
    // This is checked before the session settles: flag and prop count change at once, without
    // waiting for the reply. The server is asked afterwards.
    EXPECT_EQ(show(game()->getEstateModuleByCode(kLargeShop)->flag, game()->getPropCnt(2031)), "5 1");
    EXPECT_TRUE(shows(panel->find("Button1")->find<ImageView>("icon"), "props2031.png"));
    EXPECT_FALSE(takesTouches(panel, "Button1"));
    EXPECT_TRUE(stage.wasPlayed("hu_wei_quan.mp3"));
    session.settle();
    EXPECT_NE(session.server.run("get estates").find("\"dogs\":5"), std::string::npos);

    // None of this prop was given, so the press leads to the purchase window and not to the prop
    // window.
    stage.tap("Button3");
    EXPECT_EQ(countOf<BuyThingLayer>(), 1);
}

TEST(Estates, OfTwoPropsPressedAtOnceOneIsUsed) {
    Session session;
    Stage& stage = session.stage;
    enterStreet(session, {kOwnLargeShop, "give 2 2031 1", "give 2 2011 1"});
    const auto panel = openOwn(stage);
    // Both buttons are held by different fingers before either is lifted, so each could still open
    // a window of its own.
    Finger dog(stage, "Button1", 7), bowl(stage, "Button2", 8);
    dog.lift(0);
    bowl.lift();
    stage.seconds(0.4);
    stage.tap("btn_use");
    // After the use no prop window may be left: a second one would have been lying under the
    // first.
    EXPECT_EQ(countOf<PropDetailInfoLayerEx>(), 0);
    // The first prop is used and its button is off, while the second prop is still there and can
    // be used later.
    EXPECT_EQ(show(takesTouches(panel, "Button1"), takesTouches(panel, "Button2")), "0 1");
    EXPECT_EQ(show(game()->getPropCnt(2031), game()->getPropCnt(2011)), "0 1");
}

TEST(Estates, NoPropsWhenTheTimeIsOverOrTheEstateIsGone) {
    Stage stage;
    enterStreet();
    EXPECT_FALSE(takesTouches(EventMyHouseLayer::create(kLargeShop), "Button2"));
    game()->addEstate(estateAt(kLargeShop));
    EXPECT_TRUE(takesTouches(EventMyHouseLayer::create(kLargeShop), "Button2"));
    // The estate is still owned, but with no time left its props can no longer be pressed.
    game()->getEstateModuleByCode(kLargeShop)->occupyTime = 0;
    EXPECT_FALSE(takesTouches(EventMyHouseLayer::create(kLargeShop), "Button2"));
}

TEST(Estates, DogsStopAt127) {
    EstateModule estate;
    // There is room for just 2 more before 127, the largest value of a signed byte, and the use
    // must stop there instead of wrapping round.
    estate.flag = 125;
    EstateView::kProps.front().use(estate);
    EXPECT_EQ(estate.flag, 127);
}

TEST(Estates, AClosedPropWindowWithdrawsOnlyItsOwnRequest) {
    Session session;
    enterStreet(session, {kOwnLargeShop, "give 2 2031 2", "hold 3106"});
    const auto detail = PropDetailInfoLayerEx::create();
    detail->setPropInfo(game()->getProp(2031), kLargeShop, news::kEstateProp);
    session.stage.show(detail);
    // This window is never shown. It serves as a second owner of a request of the same kind, and
    // the reference keeps it alive until the answer comes.
    const auto other = PropDetailInfoLayerEx::create();
    bool answered = false;
    game()->buildingPropUsed(2031, kLargeShop,
                             {other.get(), [&](engine::Node*, const FullMessage&) { answered = true; }});
    // Using the prop closes the shown window while reply 3106 is held back. Withdrawing by kind
    // instead of by owner would also drop the callback of the other window.
    session.stage.tap("btn_use");
    session.settle();
    session.server.run("release 3106");
    EXPECT_TRUE(session.stage.waitUntil([&] { return answered; }));
}

TEST(OpponentBar, ServesOnePanelAfterAnother) {
    Stage stage;
    enterStreet();
    game()->addEstate(estateAt(kLargeShop));
    const auto first = openOwn(stage);
    // Another scene on top and back again makes the first panel leave and re-enter the stage
    // before the second one takes over the bar.
    Director::instance().push(engine::Scene::create());
    stage.frames(2);
    Director::instance().pop();
    stage.frames(2);
    const auto second = openOwn(stage);
    // The bar has moved: the old panel has lost it, and the scene holds it once and not twice.
    EXPECT_EQ(countNamed(first, "PanelInfo"), 0);
    EXPECT_EQ(countNamed(stage.scene(), "PanelInfo"), 1);
    EXPECT_EQ(countNamed(stage.scene(), "PanelList"), 1);
    EXPECT_TRUE(second->layoutRoot()->isVisible());
    EXPECT_EQ(second->layoutRoot()->position().y, 0);
    stage.tap("close");
    EXPECT_EQ(countNamed(stage.scene(), "PanelList"), 0);
}

TEST(OpponentBar, ShowsTheOwnerOnlyAfterTheSearch) {
    Stage stage;
    enterStreet();
    auto owner = std::make_unique<OtherPlayerWithDiceModule>(opponent());
    const auto screen = withBar(stage, EventRobLayer::create(), owner.get(), true);
    // The owner is destroyed before the search ends, so whatever appears later must come from the
    // screen's own copies.
    owner.reset();
    EXPECT_EQ(textOf(screen, "words"), "匹配中...");
    // The panel stays hidden behind the search text and appears together with the owner's words
    // and picture.
    EXPECT_FALSE(screen->layoutRoot()->isVisible());
    stage.seconds(4);
    EXPECT_EQ(textOf(screen, "words"), "此山是我开，此树是我栽。");
    EXPECT_TRUE(shows(screen->find<ImageView>("avatar"), "v1_woman.png"));
    EXPECT_TRUE(screen->layoutRoot()->isVisible());
    EXPECT_NEAR(EventTopLayer::create()->position().y, 465, 0.01);
}

TEST(OpponentBar, SendsTheMessageOnClosingAlsoAfterANewLogin) {
    Session session;
    Stage& stage = session.stage;
    enterStreet(session, {kOwnLargeShop});
    openOwn(stage);
    stage.tap("btnSubmit");
    stage.tap("txt5");
    // Choosing a phrase only fills the field; the message is sent when the panel closes.
    stage.tap("close");
    session.settle();
    EXPECT_EQ(game()->getRoleBaseList().front()->message, "内有恶犬，后果自负。");

    session.login();
    const auto field = openOwn(stage)->find<TextField>("inputArea");
    EXPECT_EQ(field->text(), "内有恶犬，后果自负。");
    // The field's own limit is switched off so that a text that is too long reaches the code that
    // sends it.
    field->setMaxLengthEnabled(false);
    const std::string fitting(61, 'a');
    // The Chinese character takes three bytes in UTF-8, which makes 64 bytes in all. The cut falls
    // inside it, so the whole character has to go and 61 bytes arrive.
    field->setText(fitting + "犬");
    stage.tap("close");
    session.settle();
    EXPECT_EQ(session.server.run("get message"), fitting) << "no half character";
}

TEST(EventBox, ShowsAnAmountOnlyForGifts) {
    Stage stage;
    enterStreet();
    // Kinds 1 and 2 show the amount, 4 and 5 the plain description. The frame changes elsewhere,
    // between 4 and 5.
    for (const int kind : {1, 2, 4, 5}) {
        const auto box = openEvent(kind, false);
        EXPECT_EQ(box->find("Panel")->isVisible(), kind <= 2);
        EXPECT_EQ(textOf(box, kind <= 2 ? "number" : "description2"), kind <= 2 ? "捡到 x 300" : "捡到");
        EXPECT_TRUE(
            shows(box->find<ImageView>("frameBg"), kind <= 4 ? "v1_eventstreet_2.png" : "v1_eventstreet_1.png"));
    }
}

TEST(EventBox, TellsOfABuffOnlyWhenATapBesideItClosesIt) {
    Stage stage;
    enterStreet();
    openEvent(3, true);
    stage.seconds(0.4);
    stage.tap("close");
    const auto box = openEvent(3, true);
    // No time has passed since the box was opened, so this tap must be ignored.
    stage.tap("20,20");
    EXPECT_TRUE(box->parent()) << "it was still popping in";
    // This also covers the first box, which was closed with its button and must have posted
    // nothing.
    EXPECT_FALSE(stage.wasPosted(news::kBuffEventClosed));
    stage.seconds(0.4);
    stage.tap("20,20");
    EXPECT_FALSE(box->parent());
    EXPECT_TRUE(stage.wasPosted(news::kBuffEventClosed));
}
