/*
 * Takes screenshots of the street at chosen moments of play, from a first throw to whole maps with
 * flags. The fixture brings a session into the street with two kinds of props, and the tests then
 * drive it by taps, by walks or by news sent by hand. Where a picture depends on a reply or on a
 * node, the test waits for that first, and the seconds handed to a shot carry an animation to the
 * wanted point.
 */
#include "engine/input/Input.h"
#include "street/Board.h"

namespace {

struct StreetPictures : testing::Test {
    StreetPictures() { enterStreet(session, {"give 2 1001 3", "give 2 1002 12"}); }
    void shot(const std::string& name, double after = 0) {
        stage.seconds(after);
        stage.shot("street_" + name);
    }

    Session session{engine::Window::Mode::OffScreen};
    Stage& stage = session.stage;
};

}  // namespace

TEST_F(StreetPictures, AWalk) {
    Board board(stage, kOverFork);
    shot("entered", 0.1);
    stage.tap(kRemoteDice);
    shot("remote_dice");
    stage.tap("face3");
    shot("die", 0.9);
    stage.waitFor("east");
    shot("fork");
    stage.tap("east");
    shot("walking", 0.5);
    stage.waitFor("pic");
    session.settle();
    shot("event", 0.4);
}

TEST_F(StreetPictures, Estates) {
    game()->addEstate(estateAt(kLargeShop));
    game()->addEstate(estateAt(9031));
    game()->addBuff({2101, 3, AchievementReward::kBuff});
    store()->addCombatEmail({.id = 1, .silver = 780}, false);
    Board board(stage, kToLargeShop);
    shot("tolls", 0.4);
    board.walk();
    session.settle();
    shot("own_estate", 2.3);
    stage.tap("close");
    engine::notify(news::kEstateLost, std::string("9021"));
    role()->mobility = 0;
    // With no stamina left the bar counts down this time instead, and 754 seconds are 12:34.
    role()->mobility_time = 754;
    shot("flag_buff_tip", 1);
    engine::Input::instance().wheel({568, 320}, -20);
    shot("whole", 0.1);
}

TEST_F(StreetPictures, TheNextStreet) {
    role()->sex = 2;
    Board board(stage, kOverExit);
    board.cast(3);
    shot("between", 0.8);
    board.walkOn();
    stage.tap("east");
    board.walkOn();
    session.settle();
    shot("next", 0.1);
}

TEST_F(StreetPictures, EachStreetWithAllItsFlags) {
    Pedestrian::initImageFrameCash();
    for (const int street : {2, 3}) {
        const auto map = MapLayer::create(street, 4, kEast, 2, 7);
        stage.show(map);
        for (const BuildingInfo& house : *BuildingsUtils::shareInstance()->getBuildingInfo(street)) {
            // Codes up to 9000, such as 1302, stay without a flag.
            if (house.code > 9000) map->setBuildFlagNotification(house.code, true);
        }
        map->setScale(0.8f);
        map->setPosition(-392, -252);
        shot("board_" + std::to_string(street));
        map->remove();
    }
}

TEST_F(StreetPictures, AnotherLordsEstate) {
    Board board(stage, kToLargeShop);
    // Tapped before he has walked there, so the window is that of an estate he isn't visiting.
    board.tapAt(board.lookAt(kSmallShop));
    shot("estate_from_afar", 1.5);
    stage.tap("close");
    board.walk();
    session.settle();
    stage.waitFor("btn_daJie");
    shot("rob", 1.5);
}
