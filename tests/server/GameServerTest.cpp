/*
 * Runs a real GameServer on a temporary folder and plays a client against it over sockets. The
 * tests reach it in three ways: a Peer speaks the game's protocol, run() gives the command lines
 * of the control port, and with() or withRole() look straight into the world. A restart destroys
 * the old server before it builds the new one, so what a test finds afterwards has come through
 * the folder. After each test the fixture demands an empty list of faults, so a test that provokes
 * some has to clear them itself.
 */
#include <gtest/gtest.h>
#include <sys/wait.h>

#include <atomic>
#include <chrono>
#include <filesystem>
#include <fstream>

#include "server/GameServer.h"
#include "support/Address.h"
#include "tests/server/Peer.h"

using loopback::GameServer;
using loopback::Switch;

namespace {

/// A server of its own address for each test, so that tests run side by side.
class Server : public testing::Test {
protected:
    void SetUp() override {
        // The process id keeps parallel test processes apart. Tests that run one after another in
        // the same process share the name, which is why the folder is emptied first.
        folder = std::filesystem::temp_directory_path() / ("gameserver." + std::to_string(getpid()));
        std::filesystem::remove_all(folder);
        options = serverOptions();
        options.data = folder;
        options.packages = folder / "packages";
        std::filesystem::create_directories(options.packages);
        restart();
    }
    void TearDown() override {
        // Faults are asked for while the server still exists, and the folder goes only after the
        // server has let go of it. A test must therefore leave a server behind, even if it took
        // the first one down.
        EXPECT_EQ(server->faults(), std::vector<std::string>());
        server.reset();
        std::filesystem::remove_all(folder);
    }
    void restart() {
        // Without this, make_unique would build the new server while the old one still held the
        // folder, and a second server on the same folder throws.
        server.reset();
        server = std::make_unique<GameServer>(options);
    }
    /// All that comes back on that port, to the end of the connection.
    std::string exchange(int port, const std::string& request) {
        Peer peer(options.address);
        peer.call(port);
        peer.write(request);
        return peer.take(1 << 20, 20000);
    }
    // A file that can't be opened reads as an empty string.
    std::string accountsFile() {
        std::ifstream in(folder / "accounts.json");
        return {std::istreambuf_iterator<char>(in), {}};
    }
    // The command names no lord; the tests count on its meaning the one who entered last. An
    // answer that isn't a number makes stoi throw and fails the test.
    int silver() { return std::stoi(server->run("get silver")); }
    int gold() { return std::stoi(server->run("get gold")); }

    std::filesystem::path folder;
    GameServer::Options options;
    std::unique_ptr<GameServer> server;
};

/// Tells him of a battle that only his mail names, and gives its id.
std::uint64_t sendRobbery(loopback::World& world, loopback::Role& to) {
    // The report has to be kept first, because the mail carries the id it gets.
    const auto battle = world.keepReport(loopback::showcase(world.rules));
    world.sendCombatMail(to, 0, "", loopback::kRobbery, 0, 0, false, battle);
    return battle;
}

/// What the loads bring, as one text, without what changes by the second: countdowns and the silver that estates earn.
std::string everything(Peer& peer) {
    std::string all;
    for (const int command : {3003, 3005, 3004, 3006, 3007, 3008, 3010, 3009, 6001, 3019, 3021}) {
        std::string body = peer.play(command).body;
        // Keeps bytes 0 to 47 and 64 to 83 of the 104. Among those left out is the countdown to
        // the next feast at 96.
        if (command == 3003) body = body.substr(0, 48) + body.substr(64, 20);
        // Keeps bytes 4 to 28; with one estate the body has 41.
        if (command == 3007) body = body.substr(4, 25);
        if (command == 3008) body = body.substr(4);
        all += std::to_string(command) + ":" + body + "\n";
    }
    return all;
}

}  // namespace

TEST_F(Server, LeadsFromTheVersionCheckToTheRole) {
    Peer peer(options.address);
    peer.call(options.loginPort);
    const auto code = peer.ask(1001, Peer::text("1.1.1.1.0.abcd", 32));
    ASSERT_EQ(code.body.size(), 4u);
    std::memcpy(peer.code.data(), code.body.data(), 4);

    auto zones = peer.ask(1010, Peer::text("newcomer", 46));
    ASSERT_EQ(zones.status, 1000);
    // One byte, three zones of 18 bytes and a closing byte make 56. The part from 55 on grows once
    // a zone has been chosen, as the second request for the zones shows.
    ASSERT_EQ(zones.body.size(), 1 + 3 * 18 + 1u);  // no last zone yet
    // The third zone starts at 1 + 2 * 18 = 37. Two bytes come before its name, whose four
    // characters take 12 bytes in UTF-8.
    EXPECT_EQ(zones.body.substr(1 + 2 * 18, 14), "\x01\x01桃园结义");

    const auto game = peer.ask(1006, "\x01");
    // The address fills the first 16 bytes and ends with a zero, the session follows at 16 and the
    // port at 20.
    ASSERT_EQ(game.body.size(), 24u);
    EXPECT_STREQ(game.body.c_str(), options.address.c_str());
    EXPECT_EQ(game.at<int>(20), options.gamePort);
    EXPECT_EQ(peer.ask(1010, Peer::text("newcomer", 46)).body.substr(55), "\x01\x01");

    // The session is what links the two ports: it comes from the login port and is shown to the
    // game port to ask for the account's roles.
    const auto session = game.at<std::uint32_t>(16);
    peer.call(options.gamePort);
    // An account without roles gets a single zero byte. It is built by count, since a plain
    // literal would end before that zero.
    EXPECT_EQ(peer.ask(3001, Peer::pack(session)).body, std::string(1, '\0'));
    const auto created = peer.ask(3002, Peer::text("赵子龙", 16) + "\x01\x04");
    ASSERT_EQ(created.status, 1000);
    const auto roles = peer.ask(3001, Peer::pack(session));
    // After the first byte come the id at 1, eight bytes long, and at 9 the 18 bytes that were
    // sent to create the role: 16 of name and two more.
    ASSERT_EQ(roles.body.size(), 93u);
    EXPECT_EQ(roles.body.substr(1, 8), created.body);
    EXPECT_EQ(roles.body.substr(9, 18), Peer::text("赵子龙", 16) + "\x01\x04");

    // Set by hand, because this test walks through the steps without enter(), and play() speaks
    // for this role.
    peer.roleId = created.at<std::uint64_t>(0);
    const auto role = peer.play(3003);
    ASSERT_EQ(role.body.size(), 104u);
    EXPECT_EQ(role.at<int>(44), 1);  // level
    EXPECT_GE(role.at<int>(32), 6);  // military orders for several fights
    const auto generals = peer.play(3005);
    EXPECT_EQ(generals.body.size(), 53u);
    EXPECT_EQ(generals.at<int>(1), 3003);
}

TEST_F(Server, RecordsFramesThatBreakTheProtocol) {
    Peer peer(options.address);
    peer.enter("careless", "马虎");
    // Sends one raw frame and waits for its answer, so that the server has dealt with it before
    // the faults are read. There must be exactly one, and it must contain the given words.
    // Forgetting it afterwards gives the next call a clean count and satisfies TearDown.
    const auto faulty = [&](const char* what, int command, std::uint32_t sign, int number, const std::string& body) {
        peer.write(command, sign, number, body);
        peer.next();
        const auto faults = server->faults();
        EXPECT_EQ(faults.size(), 1u) << what;
        EXPECT_NE((faults.empty() ? std::string() : faults[0]).find(what), std::string::npos) << what;
        server->forget();
    };
    const auto id = Peer::pack(peer.roleId);
    const auto sign = peer.signature(3003);
    // Raw frames carry a number of the test's choosing, so the count goes on from where the peer's
    // own requests stopped.
    int number = peer.sequence;
    // Dropping the first byte of the id leaves 7 of 8. The number still advances properly, so that
    // this frame has one fault and not two; the line for "follow" instead repeats the number
    // before it.
    faulty("7 bytes", 3003, sign, ++number, id.substr(1));
    faulty("signature", 3003, sign + 1, ++number, id);
    faulty("follow", 3003, sign, number, id);
    faulty("role 1 ", 3003, sign, ++number, Peer::pack(std::uint64_t{1}));
    // Neighbours may be swapped by two threads, and the count starts again at 1.
    peer.write(3003, sign, number + 2, id);
    // The higher number went out just before this one. Both are answered, and the list of faults
    // must stay empty.
    peer.write(3003, sign, number + 1, id);
    peer.next(), peer.next();
    peer.write(3003, sign, number + 3, id);
    peer.next();
    server->with([](auto& world) { (void)world; });
    EXPECT_TRUE(server->faults().empty());
}

TEST_F(Server, MisbehavesOnDemand) {
    Peer peer(options.address);
    peer.enter("victim", "倒霉鬼");
    struct Case {
        const char* line;
        int status;
        std::size_t size;
    };
    // The whole answer to 3003 has 104 bytes. A cut leaves 50 of them, while a split must still
    // deliver all: 10 + 6 + 50 are 66, and the other 38 come after them.
    for (const Case& one : std::initializer_list<Case>{{"refuse 3003 1014 x1", 1014, 0},
                                                       {"refuse 3003 1014 body x1", 1014, 104},
                                                       {"cut 3003 50 x1", 1000, 50},
                                                       {"oversize 3003 70000 x1", 1000, 70000},
                                                       {"split 3003 10,6,50 x1", 1000, 104},
                                                       {"delay 3003 0.1 x1", 1000, 104}}) {
        ASSERT_EQ(server->run(one.line), "ok");
        const auto answer = peer.play(3003);
        EXPECT_EQ(answer.status, one.status) << one.line;
        EXPECT_EQ(answer.body.size(), one.size) << one.line;
        // The x1 has been used up by the request before, so this one must be answered normally. It
        // also shows that odd lengths haven't put the stream out of step.
        EXPECT_EQ(peer.play(3003).body.size(), 104u) << "after " << one.line;
    }
    // A frame of command 7000 comes ahead of the proper answer.
    server->run("header 3003 x1");
    peer.send(3003, Peer::pack(peer.roleId));
    EXPECT_EQ(peer.next()->command, 7000);
    EXPECT_EQ(peer.next()->command, 3003);

    // The answer waits for the next one: nothing arrives until 3004 is asked, and then both come
    // in the order of the requests.
    server->run("join 3003 x1");
    peer.send(3003, Peer::pack(peer.roleId));
    EXPECT_FALSE(peer.next(100));
    peer.send(3004, Peer::pack(peer.roleId));
    EXPECT_EQ(peer.next()->command, 3003);
    EXPECT_EQ(peer.next()->command, 3004);

    // Unlike a joined answer, a held one lets later answers overtake it and comes only when it is
    // released.
    server->run("hold 3003 x1");
    peer.send(3003, Peer::pack(peer.roleId));
    EXPECT_EQ(peer.play(3004).status, 1000);
    server->run("release 3003");
    EXPECT_EQ(peer.next()->command, 3003);

    // This answer is dropped altogether, so the short wait must end with nothing.
    server->run("silent 3003 x1");
    peer.send(3003, Peer::pack(peer.roleId));
    EXPECT_FALSE(peer.next(100));
    // Comes last because it costs the connection; the peer reports that as status -1.
    server->run("close 3003 x1");
    EXPECT_EQ(peer.play(3003).status, -1);
}

TEST_F(Server, ARefusalWithABodyHasNoEffect) {
    Peer peer(options.address);
    peer.enter("buyer", "买办");
    const int before = gold();
    server->run("refuse 3508 1009 body x1");
    // The body is as long as that of a successful turn of the wheel, yet no gold may be gone. The
    // same request without the refusal costs 100.
    EXPECT_EQ(peer.play(3508, 100).body.size(), 4u);
    EXPECT_EQ(gold(), before);
    EXPECT_EQ(peer.play(3508, 100).status, 1000);
    EXPECT_EQ(gold(), before - 100);

    // A refused creation leaves the account without a role.
    Peer newcomer(options.address);
    server->run("refuse 3002 1011 body x1");
    newcomer.enter("newcomer", "新人");
    EXPECT_NE(newcomer.roleId, 0u);
    // The refusal served once, so this entry can create the role, and the request that follows
    // proves that it exists.
    newcomer.enter("newcomer", "新人");
    EXPECT_EQ(newcomer.play(3003).status, 1000);

    // One whose answer was lost may be asked for again, until the lord has begun.
    const std::string again = Peer::text("故人", 16) + Peer::pack(std::int8_t{1}, std::int8_t{4});
    // The id stays the same while the new name replaces the old, so a repeated creation gives no
    // second role.
    EXPECT_EQ(newcomer.ask(3002, again).at<std::uint64_t>(0), newcomer.roleId);
    EXPECT_EQ(server->run("get name"), "故人");
    // A guide step counts as having begun; from then on the same request is refused with 1011.
    server->run("set guideStep 900");
    EXPECT_EQ(newcomer.ask(3002, again).status, 1011);
}

/// Plays through what the game offers; each line is one request and what it must do.
TEST_F(Server, BooksAnEveningAndKeepsItOverARestart) {
    Peer peer(options.address);
    peer.enter("lord", "刘玄德");
    for (const char* line :
         {"set silver 190000", "set gold 9000", "give 2 9002 50", "give 2 9011 20", "give 2 30010 200",
          "give 2 30030 200", "give 2 4001 5", "give 2 1203 1", "give 2 1003 1", "give 2 1204 9", "give 2 4101 50",
          "give 2 1201 2", "give 2 9012 10", "set military 400", "push level 5"})
        ASSERT_EQ(server->run(line), "ok");
    // Nine cells of four bytes make 36, with 3003 in the first. The role's id, two bytes and 18
    // zeros bring the request to 64 bytes.
    std::string formation =
        Peer::pack(3003) + std::string(32, '\0') + Peer::pack(peer.roleId) + "\x01\x01" + std::string(18, '\0');

    // Demands status 1000 and an exact body length, which is 0 unless given. A size of -1 skips
    // the length where it depends on the content. The answer is passed on, so that a later step
    // can use what it brought.
    const auto ok = [&](const char* what, const Peer::Answer& answer, int size = 0) {
        EXPECT_EQ(answer.status, 1000) << what;
        EXPECT_TRUE(size < 0 || int(answer.body.size()) == size) << what << ": " << answer.body.size();
        return answer;
    };
    ok("train", peer.play(3101, 3003, std::uint8_t{1}, 9002, 40));
    ok("recruit", peer.play(3102, 3001, 10, 0));
    ok("spread points", peer.play(3103, 3003, 1, 0, 0));
    ok("break through", peer.play(3104, 3003, 15, 0));
    ok("raise a skill", peer.play(3105, 3003));
    ok("refine", peer.play(3116, 3003, 4203, 0));
    ok("adopt", peer.play(3117, 3003));
    // Little-endian 0x0bb9 is 3001. Cell 2 starts at byte 2 * 4 = 8. This has to come after the
    // recruiting, which gave the lord that general.
    std::memcpy(formation.data() + 8, "\xb9\x0b\0\0", 4);  // 3001 in cell 2
    ok("formation", peer.ask(3113, formation));
    ok("use potions", peer.play(3109, 4001, 2));
    ok("open a pack", peer.play(3109, 1003, 1), 37);
    ok("sell", peer.play(3118, 4001, 1));
    ok("silk bag", peer.play(3504, std::uint8_t{1}, std::uint8_t{0}, std::uint8_t{1}, 1, 3002, 0));
    ok("wine", peer.play(3108, 9012, 10, std::uint8_t{1}, 5, 0, 300));
    ok("unlock a seal", peer.play(3022, 1), 14);
    const auto seal = ok("raise a seal", peer.play(3023, 0x0101), 28);
    EXPECT_EQ(seal.body.substr(0, 4), std::string("\x01\x01\x32\x02", 4));
    ok("buy", peer.play(3501, 1, std::uint8_t{2}, std::uint8_t{2}, std::uint16_t{0}), 9);
    ok("exchange", peer.play(3507, 3, 10));
    ok("black market", peer.play(3509, 1), 21);
    ok("wheel", peer.play(3508, 300), 4);
    ok("estate limit", peer.play(3107, 5, 50), 4);
    ok("feedback", peer.ask(6005, Peer::pack(peer.roleId) + std::string(260, 'a')));
    ok("day's gift", peer.play(3510), -1);
    ok("achievement", peer.play(3301, 2003, 1), -1);
    ok("code", peer.ask(3511, Peer::pack(peer.roleId) + Peer::text("QUELTA888888", 16)));
    server->run("push mail 贺礼 恭喜 5,0,777");
    server->withRole([&](auto&, auto& role) { EXPECT_EQ(role.systemMails.size(), 3u); });
    std::uint64_t mail = 0;
    // The newest mail stands first: the attachment fetched with this id is the 777 pushed just
    // above.
    server->withRole([&](auto&, auto& role) { mail = role.systemMails[0].mail.id; });
    const auto attachment = ok("attachment", peer.play(3506, mail, 0), 13);
    // One byte, then three numbers of four bytes: 5, 0 and 777, which is 0x0309 and so reads 09 03
    // in little-endian order.
    EXPECT_EQ(attachment.body, std::string("\x01\x05\0\0\0\0\0\0\0\x09\x03\0\0", 13));

    for (int stage = 110101; stage <= 110110; ++stage) {
        // Given anew before each fight, as the command settles just the next one. Byte 72 of the
        // report holds the stars.
        server->run("win");
        const auto report = ok("fight", peer.play(3201, stage), -1);
        EXPECT_GE(report.at<std::int8_t>(72), 1) << stage;
    }
    // A forced win is only known to bring at least one star, so the three that the sweep is to
    // find are set directly.
    server->withRole([](auto&, auto& role) { role.stages[0].stars = 3; });
    const auto swept = ok("sweep", peer.play(3205, 110101, 2), -1);
    EXPECT_EQ(swept.at<std::int8_t>(0), 2);
    ok("clears", peer.ask(3115, Peer::pack(110101)), 1 + 3 * 28);

    const auto search =
        ok("search an estate", peer.play(3110, 4, 2, 9011, std::uint8_t{1}, std::uint8_t{0}, std::uint16_t{2}),
           110 + 9 * 52);
    // The estate's id at 65 and the numbers at 97 and 101 come from the search and are handed back
    // as they were. Toll and occupation both need them, so the search has to come first.
    ok("toll", peer.play(3111, search.at<std::uint64_t>(65), 9011, search.at<int>(101), 0));
    server->run("win");
    ok("occupy", peer.play(3202, search.at<std::uint64_t>(65), 9011, 0x0202, search.at<int>(101), search.at<int>(97)),
       -1);
    // One estate of 36 bytes after five bytes shows that the occupation was booked.
    EXPECT_EQ(peer.play(3007).body.size(), 5 + 36u);
    ok("guard dog", peer.play(3106, 1201, 9011));
    ok("street event", peer.play(3114, std::uint8_t{2}, 4, 5, std::uint8_t{1}, std::uint8_t{1}, 5, 0, 300));
    // The commands move the tournament on step by step, and each request depends on the phase
    // before it: signing up comes before the betting opens, replays need matches that were played,
    // and worship needs a champion.
    server->run("tournament signup");
    EXPECT_EQ(ok("tournament", peer.play(3552), -1).at<std::int8_t>(0), 1);
    ok("sign up", peer.play(3551, 2000));
    server->run("tournament betting");
    const auto bracket = ok("bracket", peer.play(3552), -1);
    // The search starts behind the first 18 bytes, so that the id is found among the players.
    EXPECT_NE(bracket.body.find(Peer::pack(peer.roleId), 18), std::string::npos) << "who signed up plays";
    server->run("tournament semis");
    const auto semis = ok("semi-finals", peer.play(3552), -1);
    // The body ends with seven matches of 16 bytes, as a knockout of eight has 4 + 2 + 1. The
    // second half of each is the id of its battle, which the replay must repeat at its start.
    const auto matches = semis.body.substr(semis.body.size() - 7 * 16);
    EXPECT_EQ(ok("replay", peer.ask(3203, matches.substr(8, 8)), -1).body.substr(0, 8), matches.substr(8, 8));
    server->run("tournament champion");
    EXPECT_EQ(ok("champion", peer.play(3552), -1).at<std::int8_t>(0), 2);
    ok("worship", peer.play(3555, 3), 17);
    ok("guide", peer.play(3602, 1101));
    ok("rankings", peer.play(4001, 0, 0, 0), -1);
    ok("store", peer.ask(4002, Peer::pack(0)), -1);

    // Taken before hanging up, and compared with the same loads after the restart. Silver is
    // compared apart from them, with a margin, since it grows while the test runs.
    const auto before = everything(peer);
    const int silverBefore = silver();
    peer.hangUp();
    restart();
    peer.enter("lord", "");
    const auto after = everything(peer);
    EXPECT_TRUE(before == after) << "the next login must agree";
    EXPECT_NEAR(silver(), silverBefore, 20) << "an estate earns 20 a minute";
}

TEST_F(Server, AReportStaysAsLongAsAListOrAMailNamesIt) {
    Peer peer(options.address);
    peer.enter("lord", "主公");
    std::uint64_t rival = 0, mailed = 0;
    server->withRole([&](auto& world, auto& role) {
        // The three reports differ in who names them: a mail names this one, the stage names the
        // cleared one, and only the list of recent fights names the sparring.
        rival = world.rivals()[0]->id;
        mailed = sendRobbery(world, role);
    });
    server->run("win");
    const auto cleared = peer.play(3201, 110101).at<std::uint64_t>(0);
    const auto sparred = peer.play(3404, rival).at<std::uint64_t>(0);
    // Enough further fights to push the first sparring out of its list. If that list were to hold
    // more than 200, the last check would need a longer loop.
    for (int i = 0; i < 200; ++i) peer.play(3404, rival);
    EXPECT_EQ(peer.ask(3203, Peer::pack(cleared)).status, 1000);
    EXPECT_EQ(peer.ask(3203, Peer::pack(mailed)).status, 1000);
    EXPECT_NE(peer.ask(3203, Peer::pack(sparred)).status, 1000);
}

TEST_F(Server, PushesHaveTheirLayouts) {
    Peer peer(options.address);
    peer.enter("listener", "顺风耳");
    struct Case {
        const char* line;
        int command;
        std::size_t size;
        std::string start;
    };
    const std::string item("\x05\0\0\0\0\0\0\0\x64\0\0\0", 12);
    // An attachment adds 13 bytes to the 324 of a mail, one and then 12 for the item. The notice
    // is its kind, the length 8 and the eight characters of its text, 16 bytes in all. Level 2
    // comes with three items of 12 bytes after the first five.
    for (const Case& one : std::initializer_list<Case>{
             {"push mail a b 5,0,100", 6011, 324 + 13, ""},
             {"push letter 洛阳富商 a b", 6013, 324, ""},
             {"push report 1 -500 -3", 6012, 60, ""},
             {"push friend 洛阳富商", 6021, 32, std::string("\x01\0\0\0", 4)},
             {"push payfailed", 6031, 1, std::string(1, '\0')},
             {"push notice 2 <a>b</a>", 6032, 16, std::string("\x02\0\0\0\x08\0\0\0<a>b</a>", 16)},
             {"push elsewhere", 0, 0, ""},
             {"push level 2", 6020, 5 + 3 * 12, std::string("\x02\0\0\0\x03", 5)}}) {
        ASSERT_EQ(server->run(one.line), "ok") << one.line;
        const auto push = peer.next();
        ASSERT_TRUE(push) << one.line;
        EXPECT_EQ(push->command, one.command) << one.line;
        // The push for a login elsewhere is the one case without a command; it is known by its
        // status 1024.
        EXPECT_EQ(push->status, one.command ? 1000 : 1024) << one.line;
        EXPECT_EQ(push->body.size(), one.size) << one.line;
        EXPECT_EQ(push->body.substr(0, one.start.size()), one.start) << one.line;
    }
}

TEST_F(Server, PlayersMeet) {
    Peer a(options.address), b(options.address);
    a.enter("first", "甲");
    b.enter("second", "乙");
    const auto name = [](const char* text) { return Peer::text(text, 16); };
    // Three outcomes of asking for a friend: 1010 for a name nobody has, 1000 for a first request,
    // and 1017 for asking the same player again.
    EXPECT_EQ(a.ask(3401, Peer::pack(a.roleId) + name("无此人")).status, 1010);
    EXPECT_EQ(a.ask(3401, Peer::pack(a.roleId) + name("乙")).status, 1000);
    EXPECT_EQ(a.ask(3401, Peer::pack(a.roleId) + name("乙")).status, 1017);
    EXPECT_EQ(b.next()->body.at(0), 1);
    // The 1 accepts. The first byte of the answer goes from 1, asked, to 2, friends, and the one
    // who asked is pushed the same 2.
    EXPECT_EQ(b.play(3402, a.roleId, 1).body.at(0), 2);
    EXPECT_EQ(a.next()->body.at(0), 2);
    EXPECT_EQ(a.play(3009).body.size(), 2 + 2 * 28u) << "the friend, and the neighbour who asks every new lord";

    // A letter carries the sender's id and name, the receiver's id, then a title of 32 bytes and a
    // text of 256.
    a.ask(6004, Peer::pack(a.roleId) + name("甲") + Peer::pack(b.roleId) + Peer::text("你好", 32) +
                    Peer::text("改日一战", 256));
    EXPECT_EQ(b.next()->command, 6013);
    EXPECT_GT(a.play(3404, b.roleId).body.size(), 75u);

    // The same account from another device puts the first one out.
    Peer again(options.address);
    again.enter("first", "");
    const auto out = a.next();
    ASSERT_TRUE(out);
    EXPECT_EQ(out->command, 0);
    EXPECT_EQ(out->status, 1024);
}

TEST_F(Server, ServesTheWeb) {
    std::ofstream(folder / "packages/one.zip") << "first";
    server->run("package 1.1 one.zip");
    // Sets the answer for one update check only: the first request below gets this text and the
    // second gets the real offer.
    server->run("update {\"C\":\"001\"}");
    const auto ask = [&](const std::string& request, const std::string& body) {
        // The length is sent even when the body is empty, so one helper serves both GET and POST.
        const std::string all = exchange(options.httpPort, request + " HTTP/1.1\r\nHost: x\r\nContent-Length: " +
                                                               std::to_string(body.size()) + "\r\n\r\n" + body);
        // The body starts four characters after the beginning of the blank line that ends the
        // headers.
        return all.substr(all.find("\r\n\r\n") + 4);
    };
    EXPECT_EQ(ask("POST /game_manager/s/u.a", "V=1.0&P=x&O=2"), "{\"C\":\"001\"}");
    const auto offer = ask("POST /game_manager/s/u.a", "V=1.0&P=x&O=2");
    EXPECT_NE(offer.find("\"002\""), std::string::npos) << offer;
    EXPECT_NE(offer.find("/packages/one.zip"), std::string::npos) << offer;
    EXPECT_EQ(ask("GET /game_manager/s/v.a?V=1.0&P=x&O=2", ""), "1.1");
    EXPECT_EQ(ask("GET /packages/one.zip", ""), "first");
    // A client that already has 1.1 is offered nothing and gets 000, where 1.0 got 002.
    EXPECT_NE(ask("POST /game_manager/s/u.a", "V=1.1&P=x&O=2").find("\"000\""), std::string::npos);
    // The name in the query is what the list of crashes shows afterwards, followed by a space.
    ask("POST /dumpfile?name=7.2026-01-01", "signal");
    EXPECT_EQ(server->run("crashes"), "7.2026-01-01 ");
}

TEST_F(Server, LeavesAccountsThatItCannotReadAsTheyAre) {
    Peer(options.address).enter("keeper", "守成");
    // Stopping saves the accounts, so the copy taken next is complete. The server is then
    // released, because each attempt below opens the same folder.
    server->stop();
    const std::string good = accountsFile();
    server.reset();
    // A missing comma, a bracket too many, an object without content and an empty file: the start
    // must fail for each, and the file must keep its bytes so that it can still be mended by hand.
    for (const std::string& bad :
         {std::string(good).erase(good.find(','), 1), good + "}", std::string("{}"), std::string()}) {
        std::ofstream(folder / "accounts.json") << bad;
        EXPECT_THROW(GameServer{options}, std::runtime_error);
        EXPECT_TRUE(accountsFile() == bad);
    }
    // With the good text back the lord is there again, so the failed starts have damaged nothing
    // else either.
    std::ofstream(folder / "accounts.json") << good;
    restart();
    server->with([](auto& world) { EXPECT_TRUE(world.role("守成")); });
}

TEST_F(Server, NewLordsJoinAWorldThatWasStoredWithoutThem) {
    std::string strongest;
    server->with([&](auto& world) {
        strongest = world.rivals().back()->name;
        // The restart stores a world that lacks this lord, as if the table had gained him since.
        // He must come back under the same name and in the same place at the end.
        world.roles.erase(world.rivals().back()->id);
    });
    restart();
    server->with([&](auto& world) {
        EXPECT_EQ(world.rivals().size(), world.rules.data["rivals"].size());
        EXPECT_EQ(world.rivals().back()->name, strongest);
    });
}

TEST_F(Server, SaysThatItCannotSaveAndTriesAgain) {
    Peer(options.address).enter("keeper", "守成");
    const auto accounts = folder / "accounts.json";
    server->with([&](auto& world) {
        // The file has to go first, as a folder can't be made in its place otherwise. A folder
        // with something in it can be neither written as a file nor replaced by one.
        std::filesystem::remove(accounts);
        std::filesystem::create_directories(accounts / "in the way");
        world.role("守成")->base.gold = 471147;
    });
    EXPECT_TRUE(server->run("save").starts_with("error"));
    // A failed stop reports false and keeps the world, so once the way is clear a second stop can
    // still write the changed gold.
    EXPECT_FALSE(server->stop());
    std::filesystem::remove_all(accounts);
    EXPECT_TRUE(server->stop());
    EXPECT_NE(accountsFile().find("471147"), std::string::npos);
}

TEST_F(Server, RemovesWhatSavesOfADeadServerHaveLeft) {
    const pid_t dead = fork();
    // _exit skips the cleanup that the child has inherited from the test program, which would
    // otherwise run twice.
    if (dead == 0) _exit(0);
    // Until it has been waited for, an ended child still occupies its process id and could pass
    // for alive.
    waitpid(dead, nullptr, 0);
    const auto left = [&](pid_t process) { return "7.atk." + std::to_string(process) + "-1.new"; };
    // Both names have the form of a half-written save and differ only in the process: one is gone,
    // and the parent of this test is still running.
    for (const pid_t process : {dead, getppid()}) std::ofstream(folder / "reports" / left(process)) << "half";
    restart();
    EXPECT_FALSE(exists(folder / "reports" / left(dead)));
    EXPECT_TRUE(exists(folder / "reports" / left(getppid()))) << "somebody may be writing it";
}

TEST_F(Server, TakesOverThePlayersOfAnotherFolder) {
    const auto home = options.data;
    options.data = folder / "other";
    restart();
    Peer peer(options.address);
    const auto enterRobbed = [&](const char* account, const char* name) {
        peer.enter(account, name);
        server->withRole([](auto& world, auto& role) { sendRobbery(world, role); });
    };
    enterRobbed("lord", "外乡人");
    // Has to come before the guest enters, since the command goes to the lord who entered last.
    server->run("set gold 4711");
    enterRobbed("guest", "远客");
    peer.hangUp();
    options.data = home;
    restart();
    enterRobbed("lord", "本地人");

    const std::string adopt = "adopt " + (folder / "other").string();
    // The account "lord" already has someone in zone 1 here, so the newcomer moves to zone 2 and
    // is named. The guest finds zone 1 free and isn't mentioned.
    EXPECT_EQ(server->run(adopt), "外乡人 waits in zone 2. ");
    EXPECT_TRUE(server->run(adopt).starts_with("error")) << "they have moved already";
    // Reads the folder again, so the checks below see what was stored and not just what was in
    // memory.
    restart();
    for (const auto& [account, zone, name] :
         {std::tuple{"lord", 1, "本地人"}, {"lord", 2, "外乡人"}, {"guest", 1, "远客"}}) {
        peer.enter(account, "", options.loginPort, zone);
        std::uint64_t battle = 0;
        server->withRole([&, name = name](auto& world, auto& role) {
            EXPECT_EQ(role.name, name);
            EXPECT_TRUE(world.role(role.playerMails.front().senderId)) << "whom he knows is here, too";
            battle = role.combatMails.back().battleRecordId;
        });
        // The id in the mail must lead to a report that starts with that same id, for the lords
        // who moved as well as for the one who was here.
        EXPECT_EQ(peer.ask(3203, Peer::pack(battle)).at<std::uint64_t>(0), battle);
        // Holds in both directions: the lord in zone 2 has brought his 4711, and neither of the
        // others has that amount.
        EXPECT_EQ(gold() == 4711, zone == 2);
    }
}

TEST_F(Server, LeavesAFolderWhoseLordsDontAllFindAnOpenZone) {
    const std::filesystem::path home = options.data, other = folder / "other";
    Peer peer(options.address);
    // Starts a server on that folder and gives the account "lord" one role per name, in zones 1, 2
    // and so on, plus a guest called after the last of them.
    const auto fill = [&](const std::filesystem::path& data, const std::vector<std::string>& names) {
        options.data = data;
        restart();
        for (int zone = 1; const auto& name : names) peer.enter("lord", name, options.loginPort, zone++);
        peer.enter("guest", "guest of " + names.back());
    };
    fill(other, {"third"});
    // Filled last, so that the server left running is the one on this folder. Its lord now has
    // roles in zones 1 and 2, which leaves no open zone for "third".
    fill(home, {"first", "second"});
    const std::string answer = server->run("adopt " + other.string());
    EXPECT_TRUE(answer.starts_with("error: third ")) << answer;
    EXPECT_TRUE(exists(other / "accounts.json"));
    // The guest could have moved by himself, but one lord without a place keeps the whole folder
    // where it is.
    server->with([](auto& world) { EXPECT_FALSE(world.role("guest of third")); });
}

TEST_F(Server, HasItsFolderForItself) {
    auto second = options;
    // With ports of its own, the second server can only fail over the folder, which its message
    // must name.
    for (int* port : {&second.loginPort, &second.gamePort, &second.httpPort, &second.controlPort}) *port += 10;
    try {
        GameServer{second};
        ADD_FAILURE() << "two servers would overwrite each other's lords";
    } catch (const std::runtime_error& error) {
        EXPECT_NE(std::string(error.what()).find(folder), std::string::npos) << error.what();
    }
    server.reset();
    EXPECT_NO_THROW(GameServer{second});
    // TearDown asks the server for its faults, so there has to be one again.
    restart();
}

TEST_F(Server, AnswersEachCommandInOneLine) {
    std::filesystem::create_directories(folder / "other");
    // Text that can't be parsed as JSON, to get an error message from the parser. Such messages
    // may run over several lines, and a line break left in the answer would make the second answer
    // read below something other than ok.
    std::ofstream(folder / "other/accounts.json") << "{]";
    Peer line(options.address);
    line.call(options.controlPort);
    line.write("adopt " + (folder / "other").string() + "\nsave\n");
    const auto answer = [&line] {
        std::string text;
        // Reads byte by byte up to the line break, because a larger read could swallow part of the
        // next answer. It also ends when nothing more comes.
        for (std::string byte; !text.ends_with('\n') && !(byte = line.take(1, 20000)).empty();) text += byte;
        return text;
    };
    EXPECT_TRUE(answer().starts_with("error"));
    EXPECT_EQ(answer(), "ok\n");
}

TEST_F(Server, EndsWithItsLastConnection) {
    std::atomic<bool> alone = false;
    // Set before the restart, because a server gets its options when it is built. The flag is
    // atomic since the server may call from another thread.
    options.whenAlone = [&] { alone = true; };
    restart();
    Peer line(options.address), player(options.address);
    line.call(options.controlPort);
    player.enter("player", "甲");
    player.hangUp();
    // The player has gone but the control line is still open, and it counts as a connection, so
    // the callback must not come in this time.
    usleep(300000);
    EXPECT_FALSE(alone);
    line.hangUp();
    // Waits up to 400 * 50 ms = 20 seconds, and ends as soon as the flag is set.
    for (int i = 0; i < 400 && !alone; ++i) usleep(50000);
    EXPECT_TRUE(alone);
    // The callback refers to a local variable that ends with this body, while the server object
    // lives until TearDown.
    server->stop();
}

TEST_F(Server, RefusesOddRequestsAndGoesOn) {
    std::ofstream(folder / "packages/gone.zip") << "x";
    EXPECT_EQ(server->run("package 1.1 gone.zip"), "ok");
    // The package is announced while its file exists and removed afterwards, so the server meets a
    // missing file when it is asked about versions.
    std::filesystem::remove(folder / "packages/gone.zip");
    for (const char* request :
         {"GET /game_manager/s/v.a HTTP/1.1\r\n\r\n", "POST /game_manager/s/u.a HTTP/1.1\r\nContent-Length: x\r\n\r\n",
          "POST /game_manager/s/u.a HTTP/1.1\r\nContent-Length: 5\r\n\r\nV=1.0"}) {
        EXPECT_TRUE(exchange(options.httpPort, request).starts_with("HTTP/1.1 40")) << request;
    }
    Peer peer(options.address);
    peer.call(options.gamePort);
    // A request of the login port, sent to the game port without any login, is answered with 1008.
    EXPECT_EQ(peer.ask(1006, "\x01").status, 1008);
    // A new player can still enter, so none of the odd requests has brought the server down.
    Peer(options.address).enter("patient", "耐心");
    EXPECT_TRUE(server->run("set gold " + std::string(5000, '[')).starts_with("error"));
}

TEST_F(Server, HandsOutNothingButPackagesAndObeysNoBrowser) {
    std::ofstream(folder / "secret") << "x";
    std::filesystem::create_symlink(folder / "secret", folder / "packages/link.zip");
    // Five names that must be turned away: an absolute path, one that climbs out of the folder, a
    // link that leads out of it, a file that doesn't exist and an empty name.
    for (const std::string& file :
         std::vector<std::string>{folder / "secret", "../secret", "link.zip", "none.zip", ""}) {
        EXPECT_TRUE(server->run("package 9 " + file).starts_with("error")) << file;
    }
    Peer(options.address).enter("rich", "富翁");
    const int before = gold();
    // The control port reads lines, so the last line of this body would be a valid command. It
    // must neither be carried out nor answered.
    EXPECT_EQ(exchange(options.controlPort, "POST / HTTP/1.1\r\nHost: x\r\n\r\nset gold 1\n"), "");
    EXPECT_EQ(gold(), before);
}

TEST_F(Server, FeastsDaysAndRegenerationFollowTheClock) {
    Peer peer(options.address);
    peer.enter("guest of honour", "食客");
    // To noon of the next day in China, where the first feast is laid.
    server->with([](auto& world) {
        // The seconds left of the Chinese day, eight hours ahead of UTC, plus twelve hours. At
        // 20:00 there this is 14400 + 43200 = 57600 seconds, which ends at noon tomorrow.
        const auto noon = 86400 - (world.now() + 8 * 3600) % 86400 + 12 * 3600;
        world.advance(noon + 60);
    });
    // Zero at 96 means that a feast is being served now; otherwise the seconds until the next one
    // stand there.
    EXPECT_EQ(peer.play(3003).at<int>(96), 0);
    server->run("set mobility 0");
    const auto feast = peer.play(3300);
    EXPECT_EQ(feast.body.size(), 5 + 2 * 12u);
    EXPECT_EQ(peer.play(3003).at<int>(28), 30);
    // The clock stands a minute past noon, so six hours less 60 seconds remain until 18:00. The
    // margin of 30 allows for the time the test itself takes.
    EXPECT_NEAR(peer.play(3003).at<int>(96), 6 * 3600 - 60, 30) << "the evening's feast is next";
    EXPECT_EQ(peer.play(3300).status, 1009);

    // A point every N minutes and a second.
    server->run("set mobilityTime 360");
    // At 361 seconds a point, 3610 seconds bring ten, from 30 to 40.
    server->run("advance 3610");
    EXPECT_EQ(peer.play(3003).at<int>(28), 40);
    // A gift a day.
    EXPECT_EQ(peer.play(3510).status, 1000);
    EXPECT_EQ(peer.play(3510).status, 1009);
    // A whole day later the date in China has changed whatever the hour, so the gift can be had
    // again.
    server->run("advance 86400");
    EXPECT_EQ(peer.play(3018).body.substr(4, 2), std::string("\x01\0", 2));
    EXPECT_EQ(peer.play(3510).status, 1000);
}

TEST_F(Server, AWrongClockStopsAndTakesNothingOnceItIsRight) {
    constexpr int kYear = 31536000;
    Peer peer(options.address);
    peer.enter("guest", "赵子龙");
    server->run("push pay 20");
    // The clock is off by a year ahead or thirty years back, and is put right either under the
    // running server or by a restart, which starts without the shift.
    for (const auto& [wrong, whileTheServerRuns] :
         {std::pair{kYear, true}, {kYear, false}, {-30 * kYear, true}, {-30 * kYear, false}}) {
        SCOPED_TRACE(std::to_string(wrong) + (whileTheServerRuns ? " while the server runs" : ""));
        peer.enter("guest", "赵子龙");
        server->run("advance " + std::to_string(wrong));
        if (whileTheServerRuns) {
            server->run("advance " + std::to_string(-wrong));
        } else {
            restart();
            peer.enter("guest", "赵子龙");
        }
        // Reads the tournament's phase and the number of combat mails, which grows when an estate
        // is visited. If either stood still, its next time would still be set by the wrong clock.
        const auto look = [&] {
            std::pair<int, std::size_t> seen;
            server->withRole(
                [&](auto& world, auto& role) { seen = {world.tournament.phase, role.combatMails.size()}; });
            return seen;
        };
        // Gives him an estate, as there has to be one for visitors to come to.
        server->withRole([](auto& world, auto& role) { world.book(role).winEstate(9011, 0); });
        const auto [phase, visits] = look();
        server->run("advance 400");
        EXPECT_NE(look().first, phase);
        server->run("advance " + std::to_string(loopback::World::kVisitSeconds));
        EXPECT_GT(look().second, visits);
        // After all the shifts the card must still show its full 30 days, neither used up by a
        // year ahead nor lengthened by the years back.
        EXPECT_EQ(peer.play(3019).at<int>(24), 30) << "days of the month card";
    }
}

/// The lists are tuned for this: who follows the guide and does nothing else isn't stuck on his first ten stages, and
/// has what each guided step asks for.
TEST_F(Server, NewcomersGetThroughTheirFirstTenStages) {
    constexpr int kPlayers = 20;
    int lost = 0;
    for (int player = 1; player <= kPlayers; ++player) {
        Peer peer(options.address);
        peer.enter("newcomer" + std::to_string(player), "新人" + std::to_string(player));
        server->withRole([](auto& world, auto& role) {  // what his first two silk bags bring
            for (const int code : {3002, 3005}) {
                LOAD_GENERALS::DOWN_DATA general;
                general.generalCode = code;
                world.book(role).addGeneral(general);
            }
            // Nine cells, with 3003 in cell 1, 3002 in cell 2 and 3005 in cell 8. The two added
            // generals are booked first, so that the formation names only generals he has.
            role.attack.codes = {0, 3003, 3002, 0, 0, 0, 0, 0, 3005};
        });
        // Puts a question to the rules and the lord's book inside withRole and carries just a
        // number out, so nothing of the world is held on to afterwards.
        const auto ask = [&](auto question) {
            int answer = 0;
            server->withRole([&](auto& world, auto& role) { answer = question(world.rules, world.book(role)); });
            return answer;
        };
        const auto props = [&](int code) { return ask([=](auto&, auto book) { return book.props(code); }); };
        const auto level = [&] { return ask([](auto&, auto book) { return book.general(3003)->level; }); };
        const auto price = [&](int grade) {
            return ask([=](auto& rules, auto) { return rules.data["ranks"][grade]["needPatch"].asInt(); });
        };

        for (int stage = 1; stage <= 10; ++stage) {
            SCOPED_TRACE(stage);
            // He tries again until he wins. The loop can't run forever, because a fight without
            // orders is refused and the assertion then ends the test.
            while (true) {
                const auto report = peer.play(3201, 110100 + stage);
                ASSERT_EQ(report.status, 1000) << "no orders left";
                if (report.at<std::int8_t>(72) > 0) break;
                ++lost;
            }
            // Collects the reward for the stage at once, because the checks and purchases that
            // follow have to be paid from such rewards.
            EXPECT_EQ(peer.play(3301, 1000, stage).status, 1000);
            if (stage == 1) {  // the guide trains with all there is
                ASSERT_GT(props(9002), 0);
                EXPECT_EQ(peer.play(3101, 3003, std::uint8_t{1}, 9002, props(9002)).status, 1000);
            } else if (stage == 3) {
                // Nothing was given to him for this, so the rewards of three stages must cover the
                // price in the table of ranks.
                EXPECT_EQ(peer.play(3102, 3001, price(0), 0).status, 1000);
            } else if (stage == 5) {  // the street opens: wine for the tavern, a remote die, an order to occupy with
                EXPECT_GE(props(9014), 10);
                EXPECT_GE(props(1001), 1);
                EXPECT_GE(props(1201), 1);
            } else if (stage == 6) {
                EXPECT_EQ(peer.play(3105, 3003).status, 1000);
            } else if (stage == 10) {
                // The level is checked before the break through, so that a failure tells whether
                // training or patches fell short.
                EXPECT_GE(level(), 5);
                EXPECT_EQ(peer.play(3104, 3003, price(1), 0).status, 1000);
                EXPECT_GE(props(4001), 1);
            }
        }
    }
    // Twenty players with ten stages each may lose ten fights between them, one for every two
    // players.
    EXPECT_LE(lost, kPlayers / 2);
}
