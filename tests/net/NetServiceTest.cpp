/*
 * Runs NetService against a Peer on the loopback address and checks what goes over the wire and
 * what reaches the callbacks. The peer records requests and answers on its own thread, while the
 * replies are handed out by the frames that Stage runs on the test's thread. A test therefore
 * waits for the requests, sends replies, and then runs frames. Timeouts are reached by moving the
 * clock with letPass, but sockets and threads need real time, which waitUntil, arrived and idle
 * give them. The Screen objects share one text, so its order is the order of the calls.
 */
#include "net/NetService.h"

#include <gtest/gtest.h>

#include <chrono>
#include <set>
#include <thread>

#include "data/DataService.h"
#include "engine/core/Director.h"
#include "net/Peer.h"
#include "net/work/RequestWorks.h"
#include "support/Clock.h"
#include "support/Stage.h"
#include "uiCommon/modelwindow/ReConnectLayer.h"
#include "uiCommon/modelwindow/WaitingLayer.h"

using namespace engine;

namespace {

/// Hears replies and writes them down.
struct Screen : Object {
    explicit Screen(std::string& heard, char name = 'A') : heard(heard), name(name) {}
    void onReply(Node*, const FullMessage& reply) {
        heard += name + std::to_string(reply.status) + " ";
        // Runs inside the callback, after the entry is written, so that a test can withdraw or add
        // requests while NetService is still handing out.
        if (then) then();
    }
    // A different method with the same effect, for showing that a withdrawal has to match the
    // method as well as the object.
    void onOther(Node*, const FullMessage& reply) { onReply(nullptr, reply); }
    std::function<void()> then;
    std::string& heard;
    char name;
};

/// The client with its main connection to a peer.
class NetServiceTest : public testing::Test {
protected:
    void SetUp() override {
        registRequestWorks();
        service = NetService::getInstance();
        ASSERT_TRUE(service->regist(MAIN_SERVICE, "127.0.0.1", peer.port()));
        // A connect can succeed before the peer's thread has accepted it. Until then the peer has
        // no client to send to.
        ASSERT_TRUE(stage.waitUntil([&] { return peer.connections() == 1; }));
    }
    void ask(Screen* screen, int command = 3008) {
        service->sendMsg(MAIN_SERVICE, command, {}, {screen, &Screen::onReply});
    }
    bool hears(const std::string& expected) {
        // On failure the text heard so far goes into the report, and the comma expression makes
        // the result false.
        return stage.waitUntil([&] { return heard == expected; }) || (ADD_FAILURE() << heard, false);
    }
    /// Waits, without a frame, until the client has all that the peer has sent.
    void arrived() {
        // TCP keeps the order, so once this answer is logged everything sent before it has been
        // read. The number goes up with each call, so the line of an earlier call can't be
        // mistaken for this one.
        peer.send(0, 1000, ++beats);  // an answer to a heartbeat is logged and nothing else
        const std::string line = "recv main heart beat[" + std::to_string(beats) + "]";
        // Sleeping instead of running frames leaves the messages waiting, so a test can count the
        // frames that hand them out. After 30000 rounds, at least 30 seconds, it gives up.
        for (int i = 0; i < 30000 && !stage.wasLogged(line); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        EXPECT_TRUE(stage.wasLogged(line));
    }
    /// Runs frames, also real time, for things that must not happen.
    void idle(int milliseconds) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(milliseconds);
        stage.waitUntil([&] { return std::chrono::steady_clock::now() > end; }, 60);
    }

    template <class Layer>
    static bool isShown() {
        // Looks at the direct children of the running scene and no deeper.
        for (const auto& child : Director::instance().scene()->children()) {
            if (dynamic_cast<Layer*>(&*child)) return true;
        }
        return false;
    }

    // Declared before the stage and so destroyed after it: the other end of the line is still
    // there while the stage is taken down.
    Peer peer;
    Stage stage;
    NetService* service = nullptr;
    int beats = 5000;
    std::string heard;
    // Declared after the text they hold a reference to.
    Ref<Screen> a = make<Screen>(heard, 'A'), b = make<Screen>(heard, 'B'), c = make<Screen>(heard, 'C');
};

// Two digits a byte. The unsigned loop variable keeps bytes from 0x80 up from being sign-extended.
std::string hex(const std::string& bytes) {
    std::string text;
    char digits[4];
    for (const unsigned char byte : bytes) {
        std::snprintf(digits, sizeof digits, "%02x", byte);
        text += digits;
    }
    return text;
}

}  // namespace

TEST_F(NetServiceTest, WritesFramesAsTheServerReadsThem) {
    MemWR nine;
    nine.writeMem("123456789", 9);
    service->sendMsg(MAIN_SERVICE, 3022, nine, {a.get(), &Screen::onReply});     // registered with 12 bytes
    service->sendMsg(MAIN_SERVICE, 3022, nine, {a.get(), &Screen::onReply}, 3);  // the sender knows better
    service->sendMsg(MAIN_SERVICE, 4005, {}, {a.get(), &Screen::onReply});
    ASSERT_TRUE(stage.waitUntil([&] { return peer.requests().size() == 3; }));
    const auto requests = peer.requests();
    // The nine bytes are filled up with three zeros to the registered 12. A length given with the
    // call wins over it and cuts the body to three bytes, and command 4005 without a body goes out
    // as one zero byte.
    EXPECT_EQ(hex(requests[0].body), "313233343536373839000000");
    EXPECT_EQ(hex(requests[1].body), "313233");
    EXPECT_EQ(hex(requests[2].body), "00");
    // Numbering starts at 2 in these tests; others below count on it.
    EXPECT_EQ(requests[0].header.sequence, 2u);
    EXPECT_EQ(requests[1].header.sequence, 3u);
    const std::uint8_t code[] = {0x11, 0x22, 0x33, 0x44};
    // The characters are packed with the first in the low byte: 0x64 is d, 0x63 is c, 0x34 is 4
    // and 0x31 is 1.
    EXPECT_EQ(NetService::md5Transform(3022, code), 0x31346364u);  // "dc41"
}

TEST_F(NetServiceTest, NumbersRequestsPerThread) {
    // These 9998 calls use up the numbers 2 to 9999. The next one gives 10000, the highest, and
    // the one after it starts over at 1.
    for (int i = 2; i < 10000; ++i) service->getSequnce();
    EXPECT_EQ(service->getSequnce(), 10000);
    EXPECT_EQ(service->getSequnce(), 1);
    std::set<int> other;
    std::thread thread([&] {
        // A round in which the current number isn't the one just taken is entered as -1. Both
        // threads count at the same time, so that a number shared between them would show up as
        // such a mismatch.
        for (int i = 0; i < 1000; ++i) other.insert(service->getSequnce() == service->getCurSequnce() ? i : -1);
    });
    bool own = true;
    for (int i = 0; i < 1000; ++i) own = service->getSequnce() == service->getCurSequnce() && own;
    // The set belongs to the other thread until this join, so it is read afterwards.
    thread.join();
    EXPECT_TRUE(own);
    EXPECT_FALSE(other.contains(-1));
}

TEST_F(NetServiceTest, BlocksForItsOwnReplyOnly) {
    std::string notices;
    service->registServerPush(
        6032, [&](Node*, const FullMessage& push) { notices.append(push.body.begin(), push.body.end()); });
    // Runs on the peer's thread, which is what lets it answer while the test's thread is blocked
    // in sendMsgAndWait. The push goes first, so the waiting call has to get past it to find its
    // reply.
    peer.onRequest([&](const Peer::Request& request) {
        peer.send(6032, 1000, 0, "notice");
        peer.send(request.header.command, 1000, request.header.sequence, "abcd");
    });
    const FullMessage reply = service->sendMsgAndWait(MAIN_SERVICE, 3001, {});
    EXPECT_EQ(reply.command, 3001);
    EXPECT_EQ(reply.bodyLength(), 4);
    // The push that came in during the wait is kept, and a frame hands it to its handler.
    stage.frames(1);
    EXPECT_EQ(notices, "notice");
}

TEST_F(NetServiceTest, HandsOutOneMessageAFrameInTheirOrder) {
    std::string pushes;
    service->registServerPush(6011, [&](Node*, const FullMessage&) { pushes += 'p'; });
    // The requests get the numbers 2 to 11 in turn, even ones for A and odd ones for B.
    for (int i = 0; i < 5; ++i) ask(a), ask(b);
    ASSERT_TRUE(stage.waitUntil([&] { return peer.requests().size() == 10; }));
    std::string together;
    for (const auto& request : peer.requests()) {
        // The status is 1000 plus the number, so the text heard shows which request was answered.
        together += Peer::frame(3008, 1000 + request.header.sequence, request.header.sequence);
        // The push bears the number 7, which B's next request is still waiting with. It has to
        // reach the push handler and leave that request open for B1007.
        if (request.header.sequence == 6) together += Peer::frame(6011, 1000, request.header.sequence + 1);
    }
    peer.send(together);
    // The result isn't checked here because the comparison below reports more.
    stage.waitUntil([&] { return heard.find("B1011") != std::string::npos; });
    EXPECT_EQ(heard, "A1002 B1003 A1004 B1005 A1006 B1007 A1008 B1009 A1010 B1011 ");
    EXPECT_EQ(pushes, "p");

    heard.clear();
    ask(a), ask(b);
    ASSERT_TRUE(stage.waitUntil([&] { return peer.requests().size() == 12; }));
    peer.send(Peer::frame(3008, 1, 12) + Peer::frame(3008, 2, 13));
    // Both replies are in before the first frame, so hearing one of them after it shows the limit
    // of one message a frame.
    arrived();
    stage.frames(1);
    EXPECT_EQ(heard, "A1 ");
    stage.frames(1);
    EXPECT_EQ(heard, "A1 B2 ");
}

TEST_F(NetServiceTest, CallsNobodyWhoIsGoneOrHasWithdrawn) {
    // Numbered 2 for A, 3 and 4 for B, 5 and 6 for C.
    ask(a), ask(b), ask(b), ask(c), ask(c);
    service->removeMainServiceEvent({b.get(), &Screen::onReply});  // the first of B's, though A's is older
    service->removeMainServiceEvent({b.get(), &Screen::onOther});  // B doesn't wait with that one
    service->removeMainServiceAllEvent(c.get());
    // Lets go of A while its request is open. The request must not keep A alive or call it
    // afterwards.
    a = nullptr;
    ASSERT_TRUE(stage.waitUntil([&] { return peer.requests().size() == 5; }));
    // The number is sent back as the status, so B4 proves that B's first request, number 3, was
    // the one withdrawn.
    for (const auto& request : peer.requests()) peer.send(3008, request.header.sequence, request.header.sequence);
    arrived();
    // One frame more than there are replies.
    stage.frames(6);
    EXPECT_EQ(heard, "B4 ");
}

TEST_F(NetServiceTest, ClosesTheBusyOverlayOfAScreenThatHasGone) {
    WaitingLayer::showLayer();
    ask(a);
    a = nullptr;
    ask(b);
    service->sendMsg(MAIN_SERVICE, 3008, {}, {});  // nobody waits for this one
    ASSERT_TRUE(stage.waitUntil([&] { return peer.requests().size() == 3; }));
    // Answers the request at that index, in the order of asking, and tells whether the overlay is
    // still up.
    const auto answer = [&](std::size_t request) {
        const auto sequence = peer.requests()[request].header.sequence;
        peer.send(3008, 1000, sequence);
        arrived();
        stage.frames(2);
        return isShown<WaitingLayer>();
    };
    // The request without a callback leaves the overlay alone. The reply meant for A closes it,
    // since A can no longer do so itself.
    EXPECT_TRUE(answer(2));
    EXPECT_FALSE(answer(0));
    b = nullptr;
    // B asked before this overlay was put up, so the reply to B, who is gone by then, must not
    // close it.
    WaitingLayer::showLayer();  // another screen's
    EXPECT_TRUE(answer(1));
}

TEST_F(NetServiceTest, FailsAllRequestsInOrderAndIsAdmittedAgainAfterSilence) {
    DataService::getInstance()->setSessionID(0x01020304);
    // Only command 3001 is answered. The silence about the others is what makes them time out, and
    // the answer lets the new connection be admitted.
    peer.onRequest([&](const Peer::Request& request) {
        if (request.header.command == 3001) peer.send(3001, 1000, request.header.sequence);
    });
    ask(a), ask(b), ask(c);
    // A is told first and withdraws B's request during the round of failures, so B must be left
    // out although it was overdue as well.
    a->then = [&] { service->removeMainServiceAllEvent(b.get()); };
    c->then = [&] { ask(b); };  // filed too late to be heard
    // After 25000 ms nobody is given up yet. With the next 5001 the wait is 30001 ms, and one
    // frame fails all that are left, unlike replies, which take a frame each.
    letPass(25000);
    stage.frames(2);
    EXPECT_EQ(heard, "");
    letPass(5001);
    stage.frames(1);
    EXPECT_EQ(heard, "A999 C999 ");
    EXPECT_TRUE(stage.waitUntil([&] { return stage.wasPosted(news::kReconnected); }));
    EXPECT_EQ(peer.connections(), 2);
    // The last request is the admission on the second connection. It carries the session ID with
    // the low byte first, so 0x01020304 goes out as 04030201.
    EXPECT_EQ(hex(peer.requests().back().body), "04030201");
    EXPECT_EQ(heard, "A999 C999 ");
}

TEST_F(NetServiceTest, HandsOutWhatCameDuringALongPauseBeforeAnybodyHasWaitedInVain) {
    service->registServerPush(6011, [&](Node*, const FullMessage&) { heard += "push "; });
    ask(a), ask(b), ask(c);
    ASSERT_TRUE(stage.waitUntil([&] { return peer.requests().size() == 3; }));
    peer.send(6011, 1000, 0);
    // B and C are answered, A at index 0 is not.
    for (const int answered : {1, 2}) peer.send(3008, 1000, peer.requests()[answered].header.sequence);
    arrived();
    // All three requests are now older than the time limit, but the three waiting messages go
    // first, one a frame. The fourth frame finds nothing more to hand out and fails A alone.
    letPass(40000);
    stage.frames(3);
    EXPECT_EQ(heard, "push B1000 C1000 ");
    stage.frames(1);
    EXPECT_EQ(heard, "push B1000 C1000 A999 ");
}

TEST(ReplyTime, CountsOnWhenTheClockWraps) {
    // It is 100 steps from 2147483548 over the largest 32-bit value to the smallest, and 100 more
    // to -2147483548.
    EXPECT_EQ(passedBetween(2147483548, -2147483548), 200);
    EXPECT_EQ(passedBetween(1000, 900), 100);  // set back
}

TEST_F(NetServiceTest, LeavesTheConnectionWhenRoleCreationIsNotAnswered) {
    // When a request with this command runs out of time, its sender is told but no reconnect
    // starts.
    service->setHandReconnectCommand(3002);
    ask(a, 3002), ask(b);
    letPass(30001);
    // B is overdue too and would fail along with A, so it is withdrawn. C asks after the pause,
    // and its waiting time starts there.
    service->removeMainServiceAllEvent(b.get());
    ask(c);
    stage.frames(1);
    EXPECT_EQ(heard, "A999 ");
    // Real time in which a reconnect would reach the peer and raise its count.
    idle(50);
    EXPECT_EQ(peer.connections(), 1);
    // C's request has stayed open on the old connection and now fails by its own time.
    letPass(30001);
    stage.frames(1);
    EXPECT_EQ(heard, "A999 C999 ");
}

TEST_F(NetServiceTest, RestartsWhenTheNetworkChangesAndDropsRequestsMeanwhile) {
    peer.onRequest(
        [&](const Peer::Request& request) { peer.send(request.header.command, 1000, request.header.sequence); });
    notify(news::kNetChange);
    stage.frames(1);
    WaitingLayer::showLayer();
    // Sent while the reconnect is under way, so it is dropped: A hears neither a reply nor a
    // failure, though the peer would answer it.
    ask(a);
    EXPECT_TRUE(isShown<WaitingLayer>());
    EXPECT_TRUE(stage.waitUntil([&] { return stage.wasPosted(news::kReconnected); }));
    EXPECT_FALSE(service->GetReconnectIng());
    EXPECT_FALSE(isShown<WaitingLayer>());  // nobody else would close it
    EXPECT_EQ(heard, "");
    // Requests work again as soon as the reconnect has been posted.
    ask(b);
    EXPECT_TRUE(hears("B1000 "));
}

TEST_F(NetServiceTest, OffersToStartAgainWhenTheServerRefuses) {
    // Any status but 1000 would do as a refusal only if the client treats it so; here 1007 is the
    // one tried.
    peer.onRequest([&](const Peer::Request& request) {
        if (request.header.command == 3001) peer.send(3001, 1007, request.header.sequence);
    });
    ask(a);
    letPass(30001);
    EXPECT_TRUE(stage.waitUntil([&] { return isShown<ReConnectLayer>(); }));
    EXPECT_FALSE(isShown<WaitingLayer>());
    // A's request and two admissions.
    EXPECT_EQ(peer.requests().size(), 3u);  // it tried twice
    stage.tap("ok");
    EXPECT_TRUE(stage.waitUntil([&] { return stage.wasPosted(news::kSessionEnds); }));
    EXPECT_FALSE(service->isOpen(MAIN_SERVICE));
}

TEST_F(NetServiceTest, TellsTheSenderAtOnceWhenThereIsNoConnection) {
    service->unRegist(MAIN_SERVICE);
    ask(a);
    // The failure is reported from within sendMsg, with no frame run in between. The blocking call
    // returns the same status instead of waiting.
    EXPECT_EQ(heard, "A998 ");
    EXPECT_EQ(service->sendMsgAndWait(MAIN_SERVICE, 3001, {}).status, 998);
}

TEST_F(NetServiceTest, NoticesAClosedPeerByItsHeartbeat) {
    // So many frames bring exactly one heartbeat: command 0, the first number and no body.
    stage.frames(3000);
    ASSERT_TRUE(stage.waitUntil([&] { return peer.requests().size() == 1; }));
    EXPECT_EQ(peer.requests()[0].header.command, 0u);
    EXPECT_EQ(peer.requests()[0].header.sequence, 2u);
    EXPECT_EQ(peer.requests()[0].body, "");
    peer.hangUp();
    // The first write after the other end has closed can still succeed, and a later one fails once
    // the reset has come back. Hence several heartbeats, with real time between them.
    for (int i = 0; i < 50 && service->isOpen(MAIN_SERVICE); ++i) {
        stage.frames(3000);
        idle(20);
    }
    EXPECT_FALSE(service->isOpen(MAIN_SERVICE));
}

TEST_F(NetServiceTest, GivesUpOnAPeerThatStopsReading) {
    peer.stopReading();
    const auto start = std::chrono::steady_clock::now();
    // The empty body is filled up to 8388608 bytes, more than the socket buffers are expected to
    // take, so the sending blocks.
    service->sendMsg(MAIN_SERVICE, 3008, {}, {a.get(), &Screen::onReply}, 8 << 20);
    const std::chrono::duration<double> took = std::chrono::steady_clock::now() - start;
    EXPECT_EQ(heard, "A998 ");
    // Measured in real time, because the wait is in the socket and letPass has no hold on it. The
    // sender is told before sendMsg returns.
    EXPECT_GT(took.count(), 9);
    EXPECT_LT(took.count(), 15);
}

TEST_F(NetServiceTest, ReadsEveryConnectionWhole) {
    service->unRegist(MAIN_SERVICE);
    for (int i = 0; i < 200; ++i) {
        ASSERT_TRUE(service->regist(MAIN_SERVICE, "localhost", peer.port()));
        // SetUp made the first connection, so round 0 waits for the second. The peer counts after
        // it has taken the new client, so what it sends next goes there.
        ASSERT_TRUE(stage.waitUntil([&] { return peer.connections() == 2 + i; }));
        ask(a);
        // Still the number of the request just sent, as this thread has taken no other. The peer
        // can thus answer without waiting to read the request.
        const int sequence = service->getCurSequnce();
        peer.send(3008, i, sequence, "whole");
        ASSERT_TRUE(hears("A" + std::to_string(i) + " "));
        heard.clear();
        service->unRegist(MAIN_SERVICE);
    }
    ASSERT_TRUE(service->regist(MAIN_SERVICE, "127.0.0.1", peer.port()));
    // A second regist for a service that is open fails and closes the first connection as well.
    EXPECT_FALSE(service->regist(MAIN_SERVICE, "127.0.0.1", peer.port()));
    EXPECT_FALSE(service->isOpen(MAIN_SERVICE));
}

TEST_F(NetServiceTest, TakesNothingAlongIntoTheNextLogin) {
    int mails = 0;
    service->registServerPush(6011, [&](Node*, const FullMessage&) { ++mails; });
    // The rounds take turns: a plain log-out, one during a reconnect after a network change, and
    // one during a reconnect after silence.
    for (int round = 0; round < 30; ++round) {
        ask(a), ask(b);
        if (round % 3 == 1) notify(news::kNetChange), stage.frames(1);  // a reconnect is under way
        if (round % 3 == 2) letPass(30001), stage.frames(1);            // one after silence
        // Twenty pushes at one a frame leave some undelivered when the log-out comes.
        for (int i = 0; i < 20; ++i) peer.send(6011, 1000, 0);
        service->DodingLogout();
        Director::instance().replace(Scene::create());  // the splash would look for a server
        EXPECT_FALSE(service->isOpen(MAIN_SERVICE));
        // What was heard up to the log-out doesn't count. From here on anything that turns up is
        // left over from the old login.
        heard.clear();
        mails = 0;
        stage.posts.clear();
        idle(20);
        ASSERT_TRUE(service->regist(MAIN_SERVICE, "127.0.0.1", peer.port()));
        // Once more with the new connection open, where a leftover reply, push or reconnect could
        // still come through.
        idle(20);
        EXPECT_EQ(heard, "");
        EXPECT_EQ(mails, 0);
        EXPECT_FALSE(stage.wasPosted(news::kReconnected));
        EXPECT_FALSE(service->GetReconnectIng());
    }
}
