/*
 * Sends requests to the local web server and checks the answers that reach the callbacks. These
 * run while runUntil() steps the director, and they write into variables of the test, which the
 * wait looks at. A failed request also calls back, with an empty text, so tests that expect one
 * count answers or use an optional.
 */
#include "Sandbox.h"
#include "WebServer.h"
#include "engine/io/Http.h"

using engine::Http;

struct HttpTest : Sandbox {
    WebServer server;
    // Runs before the server and the folder go, so no request is left to use them.
    ~HttpTest() override { Http::instance().stop(); }
};

TEST_F(HttpTest, PostsTheRawBodyAndAnswersOnTheMainThread) {
    server.set("/u.a", {.body = "{\"C\":\"000\"}"});
    std::string answer;
    Http::instance().post(server.address("/u.a"), "V=1 &%P=x", [&](const std::string& body) {
        EXPECT_TRUE(engine::Director::instance().isMainThread());
        answer = body;
    });
    EXPECT_TRUE(runUntil([&] { return !answer.empty(); }));
    EXPECT_EQ(answer, "{\"C\":\"000\"}");
    // The server notes method, path and body, so this shows that the characters & and % went out
    // unchanged.
    EXPECT_EQ(server.requests(), std::vector<std::string>{"POST /u.a V=1 &%P=x"});
}

TEST_F(HttpTest, ThisMachineIsReachedWithoutTheProxy) {
    // The proxy named here isn't one that runs, and no_proxy lists only another host. A client
    // that followed these settings alone would get no "x".
    setenv("http_proxy", "http://127.0.0.1:1", 1);
    setenv("no_proxy", "example.org", 1);
    server.set("/a", {.body = "x"});
    // Tells an empty answer from one that hasn't come yet.
    std::optional<std::string> answer;
    Http::instance().get(server.address("/a"), [&](const std::string& body) { answer = body; });
    EXPECT_TRUE(runUntil([&] { return answer.has_value(); }));
    EXPECT_EQ(answer, "x");
}

TEST_F(HttpTest, EveryFailureIsAnEmptyAnswerInOrder) {
    write("secret", "x");
    // Four bytes come where eight were promised. Half a text must not pass for an answer.
    server.set("/cut", {.body = "half", .promised = 8});
    server.set("/huge", {.body = std::string(2 << 20, 'x')});
    // The file exists, so only the refusal to follow this redirect keeps its content out.
    server.set("/away", {.status = 302, .location = "file://" + folder + "secret"});
    const std::vector<std::string> addresses{server.address("/none"),       server.address("/cut"),
                                             server.address("/away"),       "http://127.0.0.1:1/",
                                             "file://" + folder + "secret", "",
                                             server.address("/huge")};
    std::vector<std::string> answers;
    for (const auto& address : addresses) {
        Http::instance().get(address, [&](const std::string& body) { answers.push_back(body); });
    }
    EXPECT_TRUE(runUntil([&] { return answers.size() == addresses.size(); }));
    for (std::size_t i = 0; i < answers.size(); ++i) EXPECT_EQ(answers[i].size(), 0u) << addresses[i];
}

TEST_F(HttpTest, AnAnswerForADeadTargetIsDroppedAndStoppingDoesNotWait) {
    server.set("/a", {.body = "x"});
    server.set("/silent", {.silent = true});
    bool called = false, last = false;
    auto owner = engine::make<engine::Object>();
    // The callback is tied to the owner, which dies before any frame could deliver the answer.
    Http::instance().get(server.address("/a"), {owner.get(), [&](const std::string&) { called = true; }});
    owner = nullptr;
    // The dropped request can't report anything, so the wait rests on this later one.
    Http::instance().get(server.address("/a"), [&](const std::string&) { last = true; });
    EXPECT_TRUE(runUntil([&] { return last; }));
    EXPECT_FALSE(called);

    Http::instance().get(server.address("/silent"), [&](const std::string&) { called = true; });
    // The two earlier requests count as well, so the third shows that the silent one has reached
    // the server.
    EXPECT_TRUE(runUntil([&] { return server.requests().size() == 3; }));
    const auto start = std::chrono::steady_clock::now();
    Http::instance().stop();
    // The server would never have answered, so stopping must break the request off.
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(8));
    EXPECT_FALSE(called);
}
