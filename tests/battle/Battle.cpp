/*
 * Carries out the steps of a battle test on both ends of the connection. Preparations change the
 * lord on the test server and then reload the session, so that the client learns of them. `push`
 * opens the scene, sets `war` and empties the list of posts that `playOut` and `posted` read
 * later. A test then usually goes through `start`, `playOut` and `choose`, and `comeBack` makes
 * sure that the scene is gone.
 */
#include "battle/Battle.h"

#include "base/GlobalFunction.h"
#include "data/ConfigUtils.h"
#include "uiLogin/sceneHome/street/TrainGround/TrainGroundShared.h"

Battle::Battle(Session& session) : session(session) {
    session.server.run("set guideStep 2803");
    // Set on the client as well as on the server, because no reload follows here that could bring
    // the step over.
    role()->guide_step = kGuideFinished;
    openFeatures();
    ConfigUtils::shareInstance()->setValue("war_play_speed", "1");
    GlobalFunction::setCurFightingUnitTime(1);
    GlobalFunction::setCurSettleUnitTime(1);
}

void Battle::recruit(const std::vector<int>& generals, const std::array<int, 9>& cells) {
    session.server.withRole([&](loopback::World& world, loopback::Role& lord) {
        for (const int code : generals) {
            LOAD_GENERALS::DOWN_DATA general;
            general.generalCode = code;
            // Any value above 0 does; a general with a sort value of 0 counts as not owned.
            general.sortValue = code;
            world.book(lord).addGeneral(general);
        }
        lord.attack.codes = cells;
    });
    session.reload();
}

void Battle::setStars(int lastStage, int stars) {
    session.server.run("clear " + std::to_string(lastStage) + " " + std::to_string(stars));
    session.reload();
}

void Battle::push(WAR_TYPE type, std::int64_t id, int a, int b, std::uint64_t c) {
    const auto scene = WarScene::scene(type, id, a, b, c);
    ASSERT_TRUE(scene);
    war = dynamic_cast<WarScene*>(scene->children()[0]);
    // Emptied before the scene is pushed, so that what it posts in its very first frame is kept.
    stage.posts.clear();
    engine::Director::instance().push(scene);
    stage.frames(1);
}

void Battle::open(WAR_TYPE type, std::int64_t id, int a, int b, std::uint64_t c) {
    push(type, id, a, b, c);
    stage.waitFor("btn_right");
}

void Battle::attackEstate(WAR_TYPE type) {
    int estate = 0;
    session.server.with([&](auto& world) { estate = world.rules.data["streets"][0]["estates"][0]["code"].asInt(); });
    session.server.run("give 2 1201 1");  // the order to occupy
    const auto* owner = game()->PaseSearchResult(
        session.ask([&](auto& done) { game()->searchOtherPlayerEstate(1, 1, estate, 1, 0, 2, done); }));
    ASSERT_TRUE(owner);
    open(type, owner->ownerId, owner->toll, owner->silver, estate);
}

void Battle::challengeChampion() {
    session.server.run("tournament champion");
    QueryArenaModule* arena = getArenaModule();
    // The answer has to be put into `arena` first, as the challenges left and the champion's id
    // are read from it below.
    game()->revBudokaiProgress(session.ask([](auto& done) { game()->queryBudokaiProgress(done); }), arena);
    open(WAR_TYPE_CHAMPION, 0, 0, arena->challengesLeft, arena->championId);
}

std::vector<std::uint64_t> Battle::rivals() {
    std::vector<std::uint64_t> ids;
    session.server.with([&](loopback::World& world) {
        for (const auto& [id, lord] : world.roles) {
            if (lord.bot) ids.push_back(id);
        }
    });
    return ids;
}

void Battle::prepare(const Report& report) {
    // A stage asks with 3201 and a replay with 3203; both get the report, so the caller need not
    // say which will come.
    for (const int command : {3201, 3203}) session.server.spoil(command, {.body = report.bytes(7), .times = 1});
}

void Battle::watch(const Report& report) {
    prepare(report);
    open(WAR_TYPE_REPLAY, 7);
}

void Battle::start() {
    stage.tap("\"开始战斗\"");
    stage.waitFor("banner");
}

bool Battle::playUntil(const std::function<bool()>& condition) {
    // At the usual 1/30 second a frame this is about 1333 seconds of battle.
    constexpr int kMostFrames = 40000;
    for (int frame = 0; frame < kMostFrames; ++frame) {
        if (condition()) return true;
        engine::runFrame(frameSeconds);
    }
    ADD_FAILURE() << "it hangs\n" << stage.driver.describe();
    return false;
}

bool Battle::playOut() {
    // Lives across the frames, so each post is looked at once. The posts must not be cleared while
    // this runs.
    std::size_t seen = 0;
    return playUntil([&] {
        for (; seen < stage.posts.size(); ++seen) {
            if (stage.posts[seen].notice == news::kExitWar) return true;
        }
        return result() != nullptr;
    });
}

void Battle::choose(engine::Notice notice) {
    ASSERT_TRUE(result());
    // Holds the screen while the notice is handled, since the battle may let go of it; it is then
    // removed by hand.
    const engine::Ref<engine::Node> screen = result();
    engine::notify(notice, "3");
    screen->remove();
}

void Battle::comeBack() {
    EXPECT_TRUE(stage.waitUntil([this] { return stage.scene() == opener; })) << stage.driver.describe();
    stage.frames(1);
    // `war` is a weak reference and turns null only when the last owner has let go.
    EXPECT_FALSE(war) << "somebody holds the battle";
}

Fighters Battle::fighters() const {
    Fighters all;
    // In rising order of slots, with the enemies after the player's side; `enemySlot` relies on
    // that when it takes the last one.
    for (int slot = 0; slot < 2 * kSlotsPerSide; ++slot) {
        if (Fighter* one = fighter(slot)) all.push_back(one);
    }
    return all;
}

std::size_t Battle::sent(int command) {
    // Lets the traffic come to rest first, so that a request still on its way is counted.
    session.settle();
    return session.server.frames(command).size();
}

void Battle::expectAllAtHome() const {
    for (const Fighter* one : fighters()) {
        SCOPED_TRACE(one->resName + " in slot " + std::to_string(one->slot));
        EXPECT_TRUE(one->idleBody->isShown() || one->actionBody->isShown());
        EXPECT_FALSE(one->isDead);
        EXPECT_LT(one->position().distance(one->homePoint()), 1.5f);
    }
}

Report duel(int enemySlot) {
    Report report;
    report.stars = 3;
    report.add(0, kZhangFei, 1017, 1, 1000);
    report.add(enemySlot, kTurban, 0, 1, 1000);
    return report;
}
