/*
 * Checks how zones and the device's account reach LoginService: from the platform's JSON, from the
 * body of a 1010 reply, and through init(). The zone tests turn the state into one line of text
 * with zonesOf() and compare that. LoginService is one shared instance, so each reply meets what
 * the one before it left behind, and the order of the replies matters.
 */
#include "base/GlobalFunction.h"
#include "base/StartupService.h"
#include "login/LoginRoad.h"
#include "uiLogin/LoginService.h"

namespace {

// With an empty list only the last zone code is left, so "-1" means no zones and no last zone.
std::string zonesOf(const LoginService& login) {
    std::string text;
    for (const auto& zone : login.getZoneList()) {
        text += std::to_string(zone.code) + "/" + std::to_string(zone.status) + "/" + zone.name + " ";
    }
    return text + std::to_string(login.getLastZoneCode());
}

}  // namespace

TEST(Account, ReadsThePlatformsZones) {
    Stage stage;
    LoginService* login = LoginService::getInstance();
    // The cases build on each other: the replies without zones keep the list of the first. A code
    // is kept in eight bits, so "300" becomes 300 - 256 = 44, and names end after 16 characters. A
    // code that is no text with digits, such as 5 or "abc", reads as 0, and an entry that is no
    // object is skipped.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"zones":[{"code":"3","status":"2","name":"Alpha"}],"history":[{"code":"3"}],"token":"hidden"})",
         "3/2/Alpha 3"},
        {R"([1])", "3/2/Alpha 3"},
        {R"({"token":"x"})", "3/2/Alpha 3"},
        {R"({"zones":[1,{"code":5}],"history":[]})", "0/0/ -1"},
        {R"({"zones":[{"code":"300","name":"0123456789abcdefgh"},{"code":"abc"}],"history":7})",
         "44/0/0123456789abcdef 0/0/ -1"},
        {R"({"zones":"none","token":"hidden"})", "-1"},
    };
    for (const auto& [json, zones] : cases) {
        login->setServerStd(json);
        EXPECT_EQ(zonesOf(*login), zones) << json;
    }
    EXPECT_EQ(login->token(), "hidden");
    EXPECT_FALSE(stage.wasLogged("hidden"));
}

TEST_F(LoginRoad, ReadsTheServersZones) {
    ASSERT_TRUE(StartupService::getInstance()->start());
    LoginService* login = LoginService::getInstance();
    // A zone takes 18 bytes, with the code in byte 0 and the name from byte 2 on. 0xC8 is 200,
    // which reads as 200 - 256 = -56.
    std::vector<std::uint8_t> zone(18, 0);
    zone[0] = 0xC8;  // codes have a sign
    zone[2] = 'A';
    // The body holds exactly one zone whatever the count says, so a count of 2 makes the reader
    // take the bytes of the end for a second zone, and they are too few.
    const auto reply = [&](std::uint8_t count, std::vector<std::uint8_t> end, int status = 1000) {
        std::vector<std::uint8_t> body{count};
        body.insert(body.end(), zone.begin(), zone.end());
        body.insert(body.end(), end.begin(), end.end());
        answer(1010, body, status);
        login->LoginWithPlatForm({"player"});
        return zonesOf(*login);
    };
    EXPECT_EQ(reply(1, {1, 0xC8}), "-56/0/A -56");
    EXPECT_EQ(reply(1, {1}), "-56/0/A -1");        // promises a last zone
    EXPECT_EQ(reply(2, {1, 5, 6}), "-56/0/A -1");  // half a zone
    EXPECT_EQ(reply(1, {1, 7}), "-56/0/A 7");
    EXPECT_EQ(reply(0, {}, 1004), "-56/0/A 7");  // refused: all as before
}

TEST_F(LoginRoad, TheDeviceGetsAnAccountAndItsPasswordBack) {
    const auto password = [] { return GlobalFunction::getKeyChainValue("com.qqddrr.wwkk.password"); };
    ASSERT_TRUE(StartupService::getInstance()->start());
    LoginService* login = LoginService::getInstance();
    // The refusal carries a body as well, and its eight bytes must not be stored as a password.
    answer(1002, std::vector<std::uint8_t>(8, 'x'), 1002);
    EXPECT_FALSE(login->init());
    EXPECT_EQ(password(), "");

    server.behave();
    EXPECT_TRUE(login->init());
    const std::string first = password();
    EXPECT_EQ(first.size(), 16u);
    EXPECT_FALSE(stage.wasLogged(first));
    EXPECT_EQ(login->getZoneList().size(), 3u);

    // With a wrong password the server knows the device, refuses to register it again, and sends the right one.
    GlobalFunction::saveKeyChainValue("0123456789abcdef", "com.qqddrr.wwkk.password");
    server.forget();
    EXPECT_TRUE(login->init());
    EXPECT_EQ(password(), first);
    // The login 1004 fails with the wrong password, 1002 brings the right one, and a second 1004
    // uses it.
    EXPECT_EQ(requests(), (std::vector<int>{1004, 1002, 1004}));
}
