/*
 * Runs the game's client services and a server in one program and compares their books. `SetUp`
 * logs in, creates a role and gives it a fixed state. After each deed of a test, `expectAgreement`
 * writes down what the client has booked, fills a new store from the server's replies and compares
 * the two texts. The new store stays in place, so the next deed starts from the server's numbers
 * and one difference doesn't drag others behind it.
 */
#include <gtest/gtest.h>

#include <map>
#include <sstream>

#include "data/BarriaModule.h"
#include "data/BuffModule.h"
#include "data/DataService.h"
#include "data/GameRoleModule.h"
#include "data/GeneralModule.h"
#include "data/PropModule.h"
#include "game/GameService.h"
#include "net/NetService.h"
#include "net/work/RequestWorks.h"
#include "server/GameServer.h"
#include "support/Stage.h"

using loopback::GameServer;

namespace {

// A new one is made for each request, so the reply to one can't pass for the reply to another.
struct Ear : engine::Object {
    void hear(engine::Node*, const FullMessage& message) {
        reply = message;
        heard = true;
    }
    FullMessage reply;
    bool heard = false;
};

/// The game's own services against the server. Both book a request by themselves and must come to the same.
class Agreement : public testing::Test {
protected:
    // Gives the same address at each call, which `SetUp` relies on. The process number sets the
    // last two parts, so that tests running side by side don't share a server: 1234 gives 1234 %
    // 250 + 1 = 235 and 4 % 250 + 1 = 5. Each part stays within 1 to 250.
    static GameServer::Options options() {
        GameServer::Options options;
        options.address =
            "127.78." + std::to_string(getpid() % 250 + 1) + "." + std::to_string(getpid() / 250 % 250 + 1);
        return options;
    }

    void SetUp() override {
        registRequestWorks();
        net = NetService::getInstance();
        ASSERT_TRUE(net->regist(LOGIN_SERVICE, options().address, 9001));
        ASSERT_TRUE(net->versionCheck());
        std::string account = "agreed", name = "守信";
        MemWR login, creation, session;
        login.writeFields(wire::text<46>(account));
        ask(login, 1010, LOGIN_SERVICE, 46);
        MemWR zone;
        zone.writeType<std::int8_t>(1);
        MemWR address = ask(zone, 1006, LOGIN_SERVICE).reader();
        std::uint32_t number;
        // Only the number behind the first field is needed: it opens the session with the main
        // service.
        address.readFields(wire::gap<16>, number);
        session.writeType(number);
        ASSERT_TRUE(net->regist(MAIN_SERVICE, options().address, 9002));
        net->unRegist(LOGIN_SERVICE);
        // Sent before the role is created and once more after it, when the session has a role to
        // find.
        ask(session, 3001);
        creation.writeFields(wire::text<16>(name), std::int8_t{1}, std::int8_t{4});
        // The id that each later request for the role's data carries.
        roleId = ask(creation, 3002).reader().readType<std::uint64_t>();
        ask(session, 3001);
        // A level that no fight of the test raises, so that no push comes in between.
        for (const char* line :
             {"set level 30", "set rewardedLevel 30", "set exp 0", "set silver 100000", "set gold 5000"})
            ASSERT_EQ(server.run(line), "ok");
    }
    // A fault on the server fails the test even if both sides agree.
    void TearDown() override { EXPECT_EQ(server.faults(), std::vector<std::string>()); }

    /// Sends, runs frames until the reply is there, and gives it.
    FullMessage ask(const MemWR& body, int command, SOCKET_SERVICE_TYPE type = MAIN_SERVICE, int length = 0) {
        return hear([&](const ReplyCallback& callback) { net->sendMsg(type, command, body, callback, length); });
    }
    FullMessage hear(const std::function<void(const ReplyCallback&)>& send) {
        const auto ear = engine::make<Ear>();
        send({ear.get(), &Ear::hear});
        // If no reply comes, this notes a failure and an empty message is returned, so errors in
        // reading it may follow from here.
        EXPECT_TRUE(stage.waitUntil([&] { return ear->heard; }));
        return ear->reply;
    }
    // `Record` has to be named by the caller, since it can't be deduced from a lambda. `countdown`
    // skips a 32-bit number ahead of the list, which here only the reply with the stages has.
    template <class Record>
    void load(int command, const std::function<void(const Record&)>& add, bool countdown = false) {
        MemWR id;
        id.writeType(roleId);
        MemWR in = ask(id, command).reader();
        if (countdown) in.readType<std::int32_t>();
        std::vector<Record> records;
        EXPECT_TRUE(in.readList<std::uint8_t>(records)) << command;
        for (const auto& record : records) add(record);
    }

    /// A store filled by a new login, as text.
    std::string freshStore() {
        // Both services go together, so that nothing booked by the client is left. Pointers taken
        // from them earlier shouldn't be used after this, which is why the tests call `game()`
        // anew each time.
        DataService::reset();
        GameService::reset();
        DataService* store = DataService::getInstance();
        store->initGeneralInfoList();
        store->setGameRoleID(roleId);
        MemWR id;
        id.writeType(roleId);
        MemWR in = ask(id, 3003).reader();
        LOAD_GAME_ROLE::DOWN_DATA role;
        EXPECT_TRUE(role.read(in));
        store->setGameRole(role);
        load<LOAD_GENERALS::DOWN_DATA>(3005, [&](auto& r) { store->addGeneral(r); });
        load<LOAD_BUFF::DOWN_DATA>(3004, [&](auto& r) { store->addBuff(r); });
        load<LOAD_PROP::DOWN_DATA>(3006, [&](auto& r) { store->addProp(r); });
        load<LOAD_BARRIAL::BARRIAL_INFO>(
            3008, [&](auto& r) { store->addBarrial(r); }, true);
        game()->revLoadEmbattle(ask(id, 3021));
        return held();
    }

    /// What the store holds now, in any order of its lists.
    std::string held() {
        const GameRoleModule& role = *game()->getGameRole();
        std::ostringstream all;
        // Protection is compared in steps of 60: 61 and 119 are the same here, 119 and 120 are
        // not.
        all << "role " << role.level << " exp " << role.getExp() << " silver " << role.getSliver() << " gold "
            << role.getGold() << " prestige " << role.prestige << " activity " << role.activity << " stamina "
            << role.mobility << " orders " << role.getMilitary() << " protected " << role.protect_time / 60 << "\n";
        // Sorted by key, so the order of the lists doesn't matter. The offsets keep the kinds
        // apart when codes are alike: prop 4001 gets 104001 and buff 4001 gets 204001, while stage
        // 110101 gets 410101. Of two entries with the same key only the later is shown.
        std::map<int, std::string> lines;
        for (const auto* g : game()->getGeneralsList()) {
            std::ostringstream line;
            line << "general " << g->generalCode << " level " << g->level << " exp " << g->exp << " grade "
                 << int(g->hierarchy) << " points " << g->freePoints << " " << g->powerPoints << " skills "
                 << g->promoteLevel << " " << g->assistSkillCode << " " << g->refineSkillCode;
            lines[g->generalCode] = line.str();
        }
        for (const auto* p : game()->getPropList())
            lines[100000 + p->code] = "prop " + std::to_string(p->code) + " x" + std::to_string(p->count);
        for (const auto* b : game()->getBuffList())
            lines[200000 + b->code] = "buff " + std::to_string(b->code) + " x" + std::to_string(b->count);
        for (const auto* s : game()->getBarrialList())
            lines[300000 + s->code] = "stage " + std::to_string(s->code) + " stars " + std::to_string(s->stars);
        for (const auto& seal : role.mint_marks)
            lines[900000 + seal.type] = "seal " + std::to_string(seal.type) + " " + std::to_string(seal.level) + " " +
                                        std::to_string(seal.progress);
        for (const auto& [key, line] : lines) all << line << "\n";
        return all.str();
    }
    GameService* game() { return GameService::getInstance(); }

    void expectAgreement(const char* after) {
        // Has to come first, as `freshStore` throws away what the client has booked.
        const std::string client = held();
        EXPECT_EQ(client, freshStore()) << "after " << after;
    }

    // Declared ahead of the stage, so it is up before the stage and goes down after it.
    GameServer server{options()};
    Stage stage;
    NetService* net = nullptr;
    std::uint64_t roleId = 0;
};

}  // namespace

TEST_F(Agreement, OnFights) {
    server.run("give 2 4001 3");
    // What a command changes on the server is unknown to the client until it loads again.
    freshStore();
    game()->propUsed(4001, 1, {game(), &GameService::revPropUsed});
    // The service takes this reply itself, so the test watches the store. The buff has to be there
    // before the first fight, or the fights wouldn't show whether both sides count it alike.
    ASSERT_TRUE(stage.waitUntil([&] { return !game()->getBuffList().empty(); }));
    for (const char* outcome : {"win", "lose", "win"}) {
        server.run(outcome);
        // `hear` returns the reply first, and `revBarrialFighting` then books it in the client's
        // store.
        game()->revBarrialFighting(110101, hear([&](auto& callback) { game()->barrialFighting(110101, callback); }));
        // The chapter map takes the orders and gives the role's experience.
        const auto& stageRow = [&]() -> const Json::Value& {
            static const loopback::Rules rules(SERVER_DATA);
            return rules.stage(110101);
        }();
        // Booked after a defeat as well as after a victory. The numbers come from the server's own
        // rules, so a change of the data needs no change here.
        game()->getGameRole()->subMilitary(stageRow["needMilitary"].asInt());
        game()->getGameRole()->addExp(stageRow["gameroleExp"].asInt());
        expectAgreement(outcome);
    }
}

TEST_F(Agreement, OnProps) {
    // Some stacks are used up and others only in part: of 4001 nine become seven and then four,
    // while all three of 1006 go.
    for (const char* line : {"give 2 4001 9", "give 2 4021 2", "give 2 1006 3", "give 2 1009 2", "give 2 2002 2",
                             "give 2 1003 1", "give 2 5001 1", "give 2 9012 10", "set mobility 10", "set military 5"})
        server.run(line);
    freshStore();
    struct Use {
        int code, count;
    };
    for (const Use use : {Use{4001, 2}, {4021, 1}, {4001, 3}, {1006, 3}, {1009, 2}, {2002, 2}, {1003, 1}, {5001, 1}}) {
        const int before = game()->getPropCnt(use.code);
        game()->propUsed(use.code, use.count, {game(), &GameService::revPropUsed});
        // The count has to fall by exactly what was used; a deed that is refused runs into the
        // time limit and ends the test.
        ASSERT_TRUE(stage.waitUntil([&] { return game()->getPropCnt(use.code) == before - use.count; })) << use.code;
        expectAgreement(("using " + std::to_string(use.code)).c_str());
    }
    // The tavern takes the bottles itself.
    game()->delProp(9012, 10);
    // The reply is only waited for and then dropped.
    hear([&](auto& callback) {
        game()->usePropsToGetReward(9012, 10, {{2, 0, 30010, 5}, {5, 0, 0, 300}, {3, 0, 0, 20}}, callback);
    });
    expectAgreement("a drink");
}

TEST_F(Agreement, OnSealsAndSweeps) {
    for (const char* line : {"give 2 4101 20", "give 2 1204 5", "win"}) server.run(line);
    freshStore();
    // This reply isn't booked. The won stage reaches the client with the next `freshStore`,
    // together with its stars.
    hear([&](auto& callback) { game()->barrialFighting(110101, callback); });
    // Needs the victory above, without which the role might have no stage to change.
    server.withRole([](auto&, auto& role) { role.stages[0].stars = 3; });
    freshStore();

    MINT_MARK_UNLOCK_WORK::DOWN_DATA unlocked;
    EXPECT_TRUE(game()->revMintMarkUnLock(
        unlocked, hear([&](auto& callback) { game()->mintMarkUnlock({.type = 1}, callback); })));
    expectAgreement("unlocking a seal");
    // The second time starts from a seal that has been raised and loaded again.
    for (int i = 0; i < 2; ++i) {
        MINT_MARK_LEVEL_UP_WORK::DOWN_DATA raised;
        EXPECT_TRUE(game()->revMintMarkLevelup(
            raised, hear([&](auto& callback) { game()->mintMarkLevelup({.type = 1, .level = 1}, callback); })));
        expectAgreement("raising a seal");
    }

    ONE_KEY_CLEAR_FUBEN_WORK::DOWN_DATA swept;
    EXPECT_TRUE(game()->revOneKeyClearFuben(
        swept, hear([&](auto& callback) { game()->oneKeyClearFuben({.stageCode = 110101, .times = 2}, callback); })));
    // This and the next line belong to the two sweeps ordered above and have to change with
    // `times`. Three of the five props 1204 are left.
    game()->getGameRole()->subMilitary(2);  // as the stage's pop-up does
    game()->delProp(1204, 2);
    expectAgreement("a sweep");
}
