/*
 * A new role is led through half an hour of server time and then through the stages of a
 * tournament. The server's clock is moved by hand, and session.reload() brings the client up to
 * date before the role is looked at.
 */
#include "street/Board.h"

// The server is given a house for him; all else comes with the time.
TEST(Newcomer, MeetsALordFindsTollsOnceHeHasAHouseAndSeesTheWholeTournament) {
    Session session;
    Stage& stage = session.stage;
    role()->guide_step = kGuideFinished;
    const auto wait = [&](int minutes) { session.server.with([=](auto& world) { world.advance(60 * minutes); }); };

    wait(15);
    session.reload();
    EXPECT_TRUE(game()->getCombatEmails().empty()) << "nobody passes by";
    // Tolls need a house, so the second quarter of an hour can bring what the first could not.
    session.server.withRole([](auto& world, auto& role) { world.book(role).winEstate(9011, 0); });
    wait(15);
    session.reload();
    role()->guide_step = kGuideFinished;
    // Silver is noted after the reload and before the board is built, because the toll is paid in
    // while the board is set up.
    const int silver = role()->sliver;
    Board board(stage, {10, 2, kEast, 1});
    EXPECT_GT(role()->sliver, silver) << "a lord has passed by";
    board.walk();
    stage.waitText("words", "江东地界");
    stage.waitText("PanelInfo/name", "江东小霸王");
    stage.seconds(3);  // the panel drops in
    stage.tap("btn_jiaoFei");

    // The minutes are waited one after another, so the four pages are opened 0, 5, 8 and 10
    // minutes after the walk.
    const std::pair<int, const char*> pages[] = {{0, "signup"}, {5, "player1"}, {3, "4qiang1"}, {2, "mobaiBtn"}};
    for (const auto& [minutes, button] : pages) {
        wait(minutes);
        const auto page = openTrainGround(stage);
        ASSERT_TRUE(page && page->find(button)) << button;
        EXPECT_TRUE(takesTouches(page, button)) << button;
        stage.tap("close");
    }
}
