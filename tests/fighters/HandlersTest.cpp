// The playback counts posts. This plays every row of the creator tables, so a new handler is in it by being listed.

#include <set>

#include "Field.h"
#include "scene/warscene/EventCreators.h"

namespace {

/// As they follow each other in a battle, since a handler may undo in one what it did in another.
constexpr WAR_ACTION_EVENT kBattleOrder[] = {
    WAR_EVENT_AWAIT,       WAR_EVENT_EMBATTLE,       WAR_EVENT_UPDATE,     WAR_EVENT_ADD_BUFF,
    WAR_EVENT_MOVE,        WAR_EVENT_MOVE_ANIMATION, WAR_EVENT_ATTACK,     WAR_EVENT_TEK_ATTACK,
    WAR_EVENT_THROW,       WAR_EVENT_TEK_THROW,      WAR_EVENT_MOVE_BACK,  WAR_EVENT_MOVE_ANIMATION_BACK,
    WAR_EVENT_MODIFY_BUFF, WAR_EVENT_RECIEVE_HIT,    WAR_EVENT_PROTECT,    WAR_EVENT_TEK_RECIEVE_HIT,
    WAR_EVENT_CRITICAL,    WAR_EVENT_MISS,           WAR_EVENT_BLOOD,      WAR_EVENT_PLAY_ACTION,
    WAR_EVENT_DEATH,       WAR_EVENT_RIGHT_NOW_LIVE, WAR_EVENT_XIA_ZHEN,   WAR_EVENT_SHANG_ZHEN,
    WAR_EVENT_REST,        WAR_EVENT_LIVE,           WAR_EVENT_RESET_LIVE,
};
/// The playback doesn't wait for these.
const std::set<WAR_ACTION_EVENT> kUnawaited{WAR_EVENT_AWAIT, WAR_EVENT_EMBATTLE, WAR_EVENT_UPDATE,
                                            WAR_EVENT_REST,  WAR_EVENT_LIVE,     WAR_EVENT_RESET_LIVE};

/// One exchange of blows. The buffs are those that handlers look for.
struct Round {
    // Handed on as the bare event data of most codes; in settle data it sets both the skill and
    // the critical flag.
    bool skill;
    int buff;
};
// 19 and 21 are each lifted by their negative in the round after, while 28 and 13 are not lifted
// before the last round, the one in which the resets are played.
constexpr Round kRounds[] = {{false, 19}, {true, -19}, {true, 21}, {false, -21}, {true, 28}, {false, 13}, {true, 0}};

// Gives each code the kind of data its handlers read; a code with needs of its own must get a case
// here, or it receives the plain skill flag.
EventData dataFor(WAR_ACTION_EVENT code, const Round& round) {
    switch (code) {
        case WAR_EVENT_SHANG_ZHEN:
            return 500;
        case WAR_EVENT_UPDATE:
        case WAR_EVENT_MODIFY_BUFF:
        case WAR_EVENT_BLOOD:
            return DO_SETTLE{.value = -100, .kind = round.buff, .critical = round.skill, .skill = round.skill};
        case WAR_EVENT_PLAY_ACTION:
            // Here the data is itself an action, and its 0.1 s must fit into the time that play()
            // steps through.
            return act::delay(0.1f);
        default:
            return round.skill;
    }
}

/// Who has a handler; the generic ones have no key.
struct Owner {
    std::string key;
    EventCreator create = nullptr;
    bool isGeneral = false;
};

// The list starts with one default Owner, which has no key and no creator, so the generic handlers
// get a full run of their own. Skill rows leave isGeneral false and so borrow the pictures of
// "guan_yu".
std::vector<Owner> owners() {
    std::vector<Owner> all(1);
    for (const auto& [key, create] : Event_Creator_By_General) all.push_back({key, create, true});
    for (const auto& [key, create] : Event_Creator_By_Skill) all.push_back({key, create});
    return all;
}

struct Case {
    const char* name;
    int speed;
    bool bare;  // without frames and bars
    // The enemy gets 17 - slot, so 4 faces 13 and 0 faces 17; the value has to stay within 0 to
    // 17.
    int slot;
};

class Handlers : public testing::TestWithParam<Case> {
protected:
    Fighter* add(const Owner& owner, int slot) {
        const std::string name = GetParam().bare ? "bare" : owner.isGeneral ? owner.key : "guan_yu";
        const int skill = codeOf(CodeMapCfgUtils::shareInstance()->getCodeMapInfo()->skillCodes, owner.key);
        // Loading would put pictures back into the frame cache that the bare cases have just
        // emptied.
        if (!GetParam().bare) {
            GeneralWarCreateFactory::addGeneralImage(name);
            GeneralWarCreateFactory::AddSkillRes(skill);
        }
        // Each fighter gets a new handler, so what one handler remembers can't reach the next
        // fighter. Null leaves him with the generic ones.
        const auto handler = owner.create ? owner.create() : nullptr;
        Fighter* fighter =
            field.place(Fighter::create({.resCode = name, .skillCode = skill, .slot = slot, .generalEvent = handler}));
        if (GetParam().bare) fighter->delBlood();
        return fighter;
    }

    // Plays one event to its end. Taking the posts also resets their count, so the check before
    // the steps and the one after them look at separate stretches of time.
    void play(Fighter* fighter, Fighter* enemy, WAR_ACTION_EVENT code, const Round& round, bool generic) {
        SCOPED_TRACE(testing::Message() << "event " << code << ", skill " << round.skill << ", buff " << round.buff);
        const bool awaited = !kUnawaited.contains(code);
        const ActionRef action = Field::start(fighter, code, enemy, dataFor(code, round));
        EXPECT_EQ(field.takePosts(), 0) << "posted while it was built";
        // Building nothing is allowed to a fighter's own handler, to the unawaited codes and to
        // WAR_EVENT_ADD_BUFF. Any other generic handler has to return an action.
        EXPECT_TRUE(action || !generic || !awaited || code == WAR_EVENT_ADD_BUFF);
        // Twelve steps of 0.5 s make 6 s; an awaited action that takes longer is counted as one
        // that didn't post.
        for (int i = 0; i < 12; ++i) engine::Director::instance().step(0.5f);
        EXPECT_EQ(field.takePosts(), action && awaited ? 1 : 0);
    }

    Field field;
};

TEST_P(Handlers, EachActionPostsOnceAndLeavesNothingBehind) {
    field.setSpeed(GetParam().speed);
    field.write("bare.xml", "<fighter/>");
    // Comes before the first add(), so that the bare fighters are built without any pictures at
    // all.
    if (GetParam().bare) engine::FrameCache::instance().removeAll();

    for (const Owner& owner : owners()) {
        SCOPED_TRACE(owner.key);
        Fighter* fighter = add(owner, GetParam().slot);
        Fighter* enemy = add({}, 17 - GetParam().slot);
        fighter->SetAttackGeneral(enemy);
        // Handlers that strike several targets read this list of positions instead of the attack
        // target.
        fighter->SetDefGeneral({enemy->position()});
        for (const Round& round : kRounds) {
            for (const WAR_ACTION_EVENT code : kBattleOrder) {
                // An empty code list marks a generic handler. at() throws for a code that isn't in
                // the map, so every entry of kBattleOrder needs a handler.
                const bool generic = fighter->eventMap.at(code)->codes.empty();
                const bool resets = code == WAR_EVENT_REST || code == WAR_EVENT_LIVE || code == WAR_EVENT_RESET_LIVE;
                // The three resets are played in the last round only, {true, 0}. Of the other
                // codes an owner plays just those he handles himself, and the first row, without a
                // creator, plays them all.
                if (resets ? &round == std::end(kRounds) - 1 : !generic || !owner.create) {
                    play(fighter, enemy, code, round, generic);
                }
            }
        }
        // The two are the fighters; an effect that outlived its action would be a third child.
        EXPECT_EQ(field.ground->children().size(), 2);
        EXPECT_EQ(fighter->floatLayer->children().size(), 0);
        EXPECT_EQ(fighter->pendingTexts, 0);
        EXPECT_TRUE(fighter->isVisible());
        EXPECT_TRUE(isAt(fighter, fighter->homePoint()));
        // Takes both fighters off, so that the count of children starts from nothing for the next
        // owner.
        field.ground->removeAllChildren();
    }
}

constexpr Case kCases[] = {
    {"Normal", 1, false, 4},    {"FourTimesAsFast", 4, false, 13},   {"Skipped", 0, false, 0},
    {"NormalBare", 1, true, 9}, {"FourTimesAsFastBare", 4, true, 8}, {"SkippedBare", 0, true, 17},
};
INSTANTIATE_TEST_SUITE_P(All, Handlers, testing::ValuesIn(kCases), [](const auto& info) { return info.param.name; });

TEST(HandlersWithoutFighters, BuildNothingOrStillPost) {
    Field field;
    // A copy, because the codes of the special handlers are appended to it below.
    std::vector<BaseEventInfo> all = Event_Creator_By_Base;
    for (const Owner& owner : owners()) {
        const auto handler = owner.create ? owner.create() : nullptr;
        if (!handler) continue;
        for (const WAR_ACTION_EVENT code : handler->codes) all.push_back({code, owner.create});
    }
    for (const auto& [code, create] : all) {
        const auto handler = create();
        // Both fighter lists are empty, so a handler has to check them before it takes the first
        // entry.
        const ActionRef action = handler->GetEventAction(code, {}, {}, dataFor(code, kRounds[0]));
        field.ground->run(action);
        field.frames(3);
        // Stricter than play(): of all codes only WAR_EVENT_EMBATTLE may build an action that
        // doesn't post, and the post has to come within three frames.
        EXPECT_EQ(field.takePosts(), action && code != WAR_EVENT_EMBATTLE ? 1 : 0) << code;
    }
}

}  // namespace
