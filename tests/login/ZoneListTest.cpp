/*
 * Checks that the login screen and AreaLayer agree with LoginService on the zone last picked, and
 * how the list is laid out in rows.
 */
#include <gtest/gtest.h>

#include "support/Stage.h"
#include "uiLogin/AreaLayer.h"
#include "uiLogin/LoginLayer.h"

TEST(ZoneList, TellsTheLoginScreenWhatWasPicked) {
    Stage stage;
    LoginService* login = LoginService::getInstance();
    login->setServerStd(R"({"zones":[{"code":"5"},{"code":"6"},{"code":"7"},{"code":"8"},{"code":"9"}],
                            "history":[{"code":"6"}]})");
    const auto screen = LoginLayer::create();
    stage.show(screen);
    const auto open = [&] { stage.show(AreaLayer::create(screen)); };
    open();
    stage.tap("lastServer");  // only closes
    EXPECT_EQ(login->getLastZoneCode(), 6);
    open();
    // The third server of the list has code 7.
    stage.tap("server#3");
    EXPECT_EQ(login->getLastZoneCode(), 7);
    EXPECT_FALSE(stage.driver.find("lastServer"));
    screen->changeZone(4);  // none of the list: its last one
    EXPECT_EQ(login->getLastZoneCode(), 9);

    struct : engine::TableView {
        engine::Ref<engine::Node> spareCell() override { return nullptr; }
    } table;
    const auto list = AreaLayer::create(screen);
    // Two zones share a row, so five zones need three rows and the last one holds a single child.
    // With no spare cell to reuse, the list has to build its own.
    EXPECT_EQ(list->cellCount(table), 3);
    EXPECT_EQ(list->cell(table, 0)->children().size(), 2u);
    EXPECT_EQ(list->cell(table, 2)->children().size(), 1u);
}
