// Many fights of the server, and reports that are spoilt. For a long run, perhaps in several processes:
//     FIGHTS=250 FIRST_FIGHT=750 build/test/tests/test_battle --gtest_filter='EveryReport.*'
#include <cstdlib>
#include <random>

#include "battle/Battle.h"
#include "data/ConfigUtils.h"
#include "scene/warscene/WarGloableFun.h"
#include "scene/warscene/WarSkills.h"

namespace {

// A variable that is set but holds no number gives 0, not the default; for FIGHTS that means no
// case is played.
int setting(const char* name, int otherwise) {
    const char* value = std::getenv(name);
    return value ? std::atoi(value) : otherwise;
}

/// What the steps add up to, by slot.
std::map<int, int> bloodAfter(const AttackRecord& report) {
    // Starts from the HP both sides bring along and applies the settlements in their order.
    // Cutting off at 0 happens at every step and not at the end: 100, then -150, then +30 leaves
    // 30, while a plain sum would be negative.
    std::map<int, int> blood;
    for (const auto* side : {&report.attackers, &report.defenders}) {
        for (const auto& one : *side) blood[one.position] = one.blood;
    }
    for (const auto& action : report.actions) {
        for (const auto& outcome : action.settlements) {
            blood[outcome.position] = std::max(0, blood[outcome.position] + outcome.value);
        }
    }
    return blood;
}

struct EveryReport : BattleTest<> {
    // Gives 0 to `limit` - 1, so `limit` must be at least 1.
    int upTo(int limit) { return static_cast<int>(random() % limit); }

    /// Each case has its own chances, so that it can be played alone.
    void forEachCase(int byDefault, const std::function<void(int)>& play) {
        const int first = setting("FIRST_FIGHT", 0);
        // FIRST_FIGHT=750 with FIGHTS=250 plays 750 to 999. It stops at the first failure, so the
        // number in the trace is the one to play again.
        for (int i = first; i < first + setting("FIGHTS", byDefault) && !HasFailure(); ++i) {
            SCOPED_TRACE("FIRST_FIGHT=" + std::to_string(i));
            // Seeded by the number of the case, not by the run. An additional draw anywhere in a
            // case shifts all draws after it and so changes what that number plays.
            random.seed(i);
            frameSeconds = std::array{0.05f, 0.11f, 0.3f}[upTo(3)];
            ConfigUtils::shareInstance()->setValue("war_play_speed", i % 2 ? "2" : "1");
            play(i);
            stage.sounds.clear();
            WarGloableFun::removeFile("");
        }
    }

    /// Opens a fight of up to nine generals, who are about as strong as the enemies: a stage, or every fifth time a
    /// rival.
    void openFight(int number) {
        const std::vector<std::uint64_t> lords = rivals();
        // Numbers 4, 9, 14 and so on meet the rivals 0, 1, 2 in turn, starting over at the end of
        // the list.
        const std::uint64_t rival = number % 5 == 4 ? lords[number / 5 % lords.size()] : 0;
        int code = 0;
        session.server.withRole([&](loopback::World& world, loopback::Role& lord) {
            const auto& stages = world.rules.data["stages"];
            // Taking off `number / 5` closes the gaps that the rivals' cases leave: 3 gives 3 and
            // 5 gives 4. The factor 37 then spreads neighbouring cases over the list of stages.
            const auto& row = stages[(number - number / 5) * 37 % stages.size()];
            code = row["code"].asInt();
            std::vector<int> codes;
            for (const auto& [general, values] : world.rules.generals()) {
                if (general < 5000) codes.push_back(general);
            }
            std::ranges::shuffle(codes, random);
            codes.resize(kSlotsPerSide);
            // Keeps 3 to 9 of the nine codes and empties the rest; the second shuffle spreads the
            // gaps over the cells.
            std::fill(codes.begin() + 3 + upTo(7), codes.end(), 0);
            std::ranges::shuffle(codes, random);
            lord.generals.clear();
            for (int cell = 0; cell < kSlotsPerSide; ++cell) {
                LOAD_GENERALS::DOWN_DATA general;
                general.generalCode = lord.attack.codes[cell] = codes[cell];
                // Up to 8 levels below the opponent but never below 1: against level 20 they get
                // 12 to 20, against level 3 they get 1 to 3.
                general.level =
                    std::max(1, (rival ? world.role(rival)->base.level : row["enemies"][0]["level"].asInt()) - upTo(9));
                general.promoteLevel = 1 + upTo(10);
                general.sortValue = 1;
                world.book(lord).addGeneral(general);
            }
            lord.base.military = 10;
            lord.stages.clear();
            // The server has its own source of chance, which needs the seed too if the case is to
            // repeat.
            world.random.seed(number);
        });
        // Comes after the changes above, because it reloads the session and so brings the new
        // generals to the client.
        setStars(code, 3);
        rival ? open(WAR_TYPE_SPAR, rival) : open(WAR_TYPE_STAGE, code);
    }

    void expectTheReportsBlood() {
        AttackRecord report;
        game()->getAttackRecord(report);
        EXPECT_NE(unitTime(), 0) << "it was broken off";
        for (const auto& [slot, blood] : bloodAfter(report)) {
            const Fighter* one = fighter(slot);
            ASSERT_TRUE(one && one->hpBar) << slot;
            SCOPED_TRACE(one->resName + " in slot " + std::to_string(slot));
            EXPECT_EQ(one->curHp, blood);
            // One who rose again has a bar of the HP that he rose with, and may be healed beyond it.
            const bool rose = isEither(one->skillId, kLifeTransfer);
            // With 80 HP and a bar made for 50, the bar of one who rose again shows 50.
            EXPECT_EQ(one->hpBar->getValue(), rose ? std::min<float>(blood, one->hpBar->getMaxValue()) : blood);
            EXPECT_EQ(one->isDead, blood == 0);
        }
    }

    void skip() { war->find<engine::Widget>("btn_right")->sendTouch(engine::TouchCode::Ended); }
    // Stops early when the result shows. A count of 0 plays no frame, as the condition is asked
    // before each one.
    void playFrames(int count) {
        playUntil([&] { return result() || count-- == 0; });
    }

    std::mt19937 random;
};

}  // namespace

TEST_F(EveryReport, PlaysToItsEndOnce) {
    forEachCase(6, [&](int number) {
        openFight(number);
        // Taken before the fight starts, as the measure for what may be left on the field at the
        // end.
        const std::size_t onTheField = war->children().size();
        start();
        // Every third case is skipped somewhere in its first 400 frames and then watched again
        // after 0 to 9 more frames, so that the checks below see the replay.
        if (number % 3 == 2) {
            playFrames(upTo(400));
            skip();
            for (int frame = upTo(10); frame > 0; --frame) engine::runFrame(frameSeconds);
            choose(news::kWarReplay);
        }
        ASSERT_TRUE(playOut());
        expectTheReportsBlood();

        choose(news::kWarAgain);
        stage.posts.clear();
        // Three seconds of the new round, about 60 frames at 0.05 or 10 at 0.3. A late call from
        // the finished fight would show here as a result or a post.
        playFrames(static_cast<int>(3 / frameSeconds));
        EXPECT_FALSE(result()) << "it has ended twice";
        EXPECT_EQ(posted(news::kWarPlayNext), 0);
        expectAllAtHome();
        const std::size_t lateComers = number % 5 == 4 ? kSlotsPerSide : 0;  // a rival's generals
        EXPECT_LE(war->children().size(), onTheField + lateComers) << "something was left on the field";
        engine::notify(news::kExitWar, "0");
        comeBack();
    });
}

TEST_F(EveryReport, EndsOrIsRefusedWhenItIsCutOrGarbled) {
    forEachCase(8, [&](int number) {
        loopback::Bytes bytes;
        // Copied, so the damage below does not reach the report that the server keeps.
        session.server.with([&](loopback::World& world) { bytes = *world.report(1 + number % 3); });
        // Cases 7, 15 and so on are cut to between 1 byte and one less than the whole. The others
        // get 1 to 30 bytes overwritten, four in five of them with 0 to 4 and the rest with any
        // value.
        if (number % 8 == 7) {
            bytes.resize(1 + upTo(bytes.size() - 1));
        } else {
            // Small numbers are slots, types and states, and keep most reports readable.
            for (int i = 1 + upTo(30); i > 0; --i) bytes[upTo(bytes.size())] = upTo(5) ? upTo(5) : upTo(256);
        }
        frameSeconds = 0.3f;
        session.server.spoil(3203, {.body = bytes, .times = 1});
        push(WAR_TYPE_REPLAY, 7);
        // Being refused, which closes the battle, is as good as getting to the buttons.
        ASSERT_TRUE(stage.waitUntil([&] { return !war || stage.driver.find("btn_right"); }));
        playUntil([&] {
            if (!war) return true;
            // A conversation waits for a tap and would otherwise hold up the battle until the
            // frames run out.
            if (std::ranges::any_of(war->children(), [](const auto& child) { return child->find("talk"); })) {
                stage.tap("568,400");
            }
            // Only the end of the scene counts here, so the replay has to leave by itself, and
            // with exactly one notice.
            return false;
        });
        EXPECT_EQ(posted(news::kExitWar), 1);
    });
}
