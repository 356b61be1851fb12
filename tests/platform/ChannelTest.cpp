/*
 * Checks the layer between the game and the channel SDK by reading the list of calls that the SDK
 * records. The fixture starts the SDK, runs one frame and then empties that list, so a test counts
 * just what it causes itself. Answers and retries arrive as frames run, which is why the tests
 * step the stage between an action and its check.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "platform/GameSdk.h"
#include "platform/PlatFormSdk.h"
#include "platform/VEXASdk.h"
#include "support/Stage.h"

using vexagamesdk::CVEXAGameSdk;

namespace {

class Channel : public testing::Test {
protected:
    void SetUp() override {
        VEXASdk::start();
        stage.frames(1);
        CVEXAGameSdk::calls.clear();
    }
    long called(const std::string& call) {
        return std::count(CVEXAGameSdk::calls.begin(), CVEXAGameSdk::calls.end(), call);
    }
    Stage stage;
};

}  // namespace

TEST_F(Channel, HandsOrdersAndRolesOver) {
    PlatFormSdk* sdk = PlatFormSdk::getInstance();
    VEXASdk::notify_url = "http://pay.example.org:9100/recharge_vexa";
    // The order number 77 travels twice, inside the '#'-separated extra text and as the last
    // argument, while the description of the goods isn't handed over.
    sdk->exchangeGoods(6, 77, "花费6RMB购买60金元宝", 1002, 3, "Liu", 12);
    // The quote in the name must come out escaped, or the JSON would break. The zone stays a
    // number while the other numbers become strings, and its name gets the prefix "3区 ".
    sdk->submitLoginGameRoleData(1002, "Li\"u", 12, 3, "Alpha");
    EXPECT_EQ(CVEXAGameSdk::calls,
              (std::vector<std::string>{"pay(true, 6, 0, 1002, Liu, 12, zone=3#userid=1002#orderid=77, "
                                        "http://pay.example.org:9100/recharge_vexa, 77)",
                                        "submitExtendData(loginGameRole, {\"roleId\":\"1002\",\"roleName\":\"Li\\\"u\","
                                        "\"roleLevel\":\"12\",\"zoneId\":3,\"zoneName\":\"3区 Alpha\"})"}));
}

TEST_F(Channel, OpensTheLoginAgainWithoutASession) {
    CVEXAGameSdk::nextSid = "";
    PlatFormSdk::getInstance()->login();
    stage.frames(1);
    EXPECT_EQ(called("login()"), 1);  // never inside the callback
    stage.frames(2);
    EXPECT_EQ(called("login()"), 2);
    CVEXAGameSdk::nextSid = "session-of-the-player";
    stage.frames(4);
    EXPECT_FALSE(stage.wasLogged("session-of-the-player"));
}

TEST_F(Channel, LogsOutOnce) {
    PlatFormSdk::getInstance()->logout();
    stage.frames(5);
    EXPECT_EQ(called("logout()"), 2);  // ours, and the callback's, which isn't answered
    EXPECT_EQ(std::count_if(stage.posts.begin(), stage.posts.end(),
                            [](const Stage::Post& post) { return post.notice == news::kLogOut; }),
              1);
}

TEST_F(Channel, GivesUpStartingAfterTenFailures) {
    // The counter is static, so attempts made by earlier starts would otherwise shorten this run.
    VEXASdk::s_initRetryTimes = 0;
    CVEXAGameSdk::answerNext("initSDK", -1);
    VEXASdk::initSdk();
    for (int i = 0; i < 12; ++i) {
        CVEXAGameSdk::answerNext("initSDK", -1);
        stage.frames(1);
    }
    // The loop leaves a failure waiting that no call has used up. Success replaces it for
    // whichever test starts the SDK next.
    CVEXAGameSdk::answerNext("initSDK", 0);
    EXPECT_EQ(VEXASdk::s_initRetryTimes, 10);
    // The direct initSdk call and nine retries make ten. The remaining frames of the loop must add
    // none.
    EXPECT_EQ(CVEXAGameSdk::calls.size(), 10u);
}
