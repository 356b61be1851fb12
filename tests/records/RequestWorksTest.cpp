/*
 * Fills the registry of network commands from the table of requests and checks which work a
 * command gets and how large its body is. The registry is one shared instance, so the test empties
 * it before and after.
 */
#include "net/work/RequestWorks.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"

TEST(RequestWorks, TheFirstWorkOfACommandStays) {
    MsgModule::reset();
    int refused = 0;
    for (const RequestRow& row : requestRows()) {
        // A result other than 0 means that the command was already taken and the new work was
        // turned away.
        if (MsgModule::getInstance()->regist(std::make_unique<RequestWork>(row)) != 0) ++refused;
    }
    EXPECT_EQ(refused, 2);
    // Registers the rows over a full registry, which must leave the first works in place.
    registRequestWorks();

    struct Case {
        int command, size;
    };
    for (auto [command, size] : {Case{3554, 20},
                                 {3108, 16},
                                 {6004, 320},
                                 {6005, 268},
                                 {1004, 97},
                                 {1002, 65},
                                 {3112, 72},
                                 {3113, 64},
                                 {1006, 1},
                                 {4004, 0},
                                 {0, 16}}) {
        EXPECT_EQ(MsgModule::getInstance()->getBodySize(command), size) << command;
    }
    const auto* work = dynamic_cast<const RequestWork*>(MsgModule::getInstance()->findIWork(3554));
    ASSERT_TRUE(work);
    EXPECT_STREQ(work->name(), "AttackChampionWork");

    EXPECT_EQ(MsgModule::getInstance()->findIWork(3509), nullptr);
    // 0 is also the size expected for 4004, so a size alone doesn't tell whether a command has a
    // work; findIWork does.
    EXPECT_EQ(MsgModule::getInstance()->getBodySize(3509), 0);
    MsgModule::reset();
    EXPECT_EQ(MsgModule::getInstance()->findIWork(3554), nullptr);
}
