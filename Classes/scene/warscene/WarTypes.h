#pragma once

#include <string>

#include "engine/node/Sprite.h"

// The words that the battle scene, its fighters and their events have in common.

namespace engine {
class ImageView;
class Text;
class Widget;
}  // namespace engine
class GeneralWarSprite;

// --- The battle -----------------------------------------------------------------------------------------------------

/// What a battle is about. 5 to 8 are replays: their report is loaded, not fought.
enum WAR_TYPE : int {
    WAR_TYPE_ROB = 1,            // another player's estate
    WAR_TYPE_OCCUPY = 2,         // the same
    WAR_TYPE_STAGE = 3,          // of a dungeon
    WAR_TYPE_SPAR = 4,           // with a friend
    WAR_TYPE_MAIL_REPLAY_2 = 5,  // from a combat mail of kind 2
    WAR_TYPE_MAIL_REPLAY_1 = 6,  // from one of kind 1
    WAR_TYPE_REPLAY = 7,         // of a stage's clearer or of the tournament
    WAR_TYPE_TUTORIAL = 8,
    WAR_TYPE_CHAMPION = 9,  // of the tournament
};

/// What the next press of the battle's left button does; also the speed to play at.
enum CHANGE_GENERAL_MODE : int {
    MODE_SPEED_X1 = 1,
    MODE_SPEED_X2 = 2,
    MODE_CHANGE = 3,   // opens the formation
    MODE_CONFIRM = 4,  // closes it
    MODE_SKIP = 6,     // a speed only: all at once
};

/// Slots 0 to 8 are the left, attacking side, 9 to 17 the right one.
constexpr int kSlotsPerSide = 9;
constexpr int kNoSlot = -1;  // also off the formation's nine cells

/// Where the fighters of the left side stand: their lower left corners, by slot.
inline constexpr engine::Vec2 HERO_SRC_POINT[kSlotsPerSide] = {
    {384.1459f, 389.77554f},  {359.77933f, 316.6774f}, {339.8434f, 236.93323f},
    {256.7773f, 389.77554f},  {232.41074f, 316.6774f}, {194.75426f, 236.93323f},
    {130.51587f, 389.77554f}, {102.82681f, 316.6774f}, {48.5569f, 236.93323f},
};

enum WAR_POSITION_TYPE : int {
    WAR_POSITION_HIDDEN = 0,
    WAR_POSITION_NORMAL = 1,
    WAR_POSITION_PRESSED = 2,  // under the finger
};

/// A cell of the formation that the player edits before the fight.
struct WarPosition {
    engine::Ref<engine::Sprite> normal;
    engine::Ref<engine::Sprite> pressed;
    engine::WeakRef<GeneralWarSprite> fighter;  // who stands on it

    void setPositionType(WAR_POSITION_TYPE type) {
        normal->setVisible(type == WAR_POSITION_NORMAL);
        pressed->setVisible(type == WAR_POSITION_PRESSED);
    }
};

/// The widgets of a potion slot.
struct Fight_drug {
    engine::Found<engine::ImageView> iconImage;
    engine::Found<engine::Text> numberText;
    engine::Found<engine::Widget> textBack;
    engine::Found<engine::Text> effectText;
    engine::Found<engine::Text> durationText;
};

/// A line that somebody speaks in a scripted battle.
struct GUAID_TALK_INFO {
    std::string resCode;      // names his portrait
    std::string generalName;  // empty: the sentry
    std::string talkText;
    bool leftSide = false;
};

// --- The fighters ---------------------------------------------------------------------------------------------------

/// What a fighter is asked to play. The same numbers choose his frame lists, named here in quotes.
enum WAR_ACTION_EVENT : int {
    WAR_EVENT_AWAIT = 1,                // "await": the idle loop
    WAR_EVENT_JNDJ = 2,                 // "jndj": a frame list only
    WAR_EVENT_EMBATTLE = 3,             // "buzhen": the pose before the fight
    WAR_EVENT_SHANG_ZHEN = 4,           // walks onto the field
    WAR_EVENT_XIA_ZHEN = 5,             // walks off it
    WAR_EVENT_MOVE = 6,                 // "move": the way to the target
    WAR_EVENT_MOVE_BACK = 7,            // "back": the way home
    WAR_EVENT_MOVE_ANIMATION = 8,       // the frames of the way there
    WAR_EVENT_MOVE_ANIMATION_BACK = 9,  // the rest of the blow, then the frames of the way home
    WAR_EVENT_UPDATE = 10,              // tells of a settlement before it is played
    WAR_EVENT_ATTACK = 11,              // "commonattack"
    WAR_EVENT_TEK_ATTACK = 12,          // "technicalattack": with his skill
    WAR_EVENT_THROW = 13,               // "paoshewu_pu": a projectile
    WAR_EVENT_TEK_THROW = 14,           // "paoshewu_ji"
    WAR_EVENT_RECIEVE_HIT = 15,         // "underfire"
    WAR_EVENT_TEK_RECIEVE_HIT = 16,     // "jnsj"
    WAR_EVENT_ATTACK_2 = 17,            // a frame list only: what his ordinary blow shows on its target
    WAR_EVENT_ADD_BUFF = 18,            // "xuli": gathers strength
    WAR_EVENT_JIAN_YI = 19,             // "jian_yi": a frame list only
    WAR_EVENT_MODIFY_BUFF = 20,
    WAR_EVENT_MISS = 21,
    WAR_EVENT_CRITICAL = 22,
    WAR_EVENT_BLOOD = 23,           // his HP change
    WAR_EVENT_RIGHT_NOW_LIVE = 24,  // rises with the HP he has
    WAR_EVENT_LIVE = 25,            // rises with full HP
    WAR_EVENT_RESET_LIVE = 26,      // full HP, dead or alive
    WAR_EVENT_DEATH = 27,
    WAR_EVENT_REST = 28,         // full HP, back on his place
    WAR_EVENT_PROTECT = 29,      // "underfire": takes a blow for another
    WAR_EVENT_PLAY_ACTION = 30,  // an effect over him
};

/// One frame of a fighter's animation.
struct ActionUinit {
    std::string value;  // its name in the frame cache
    float time = 0;     // seconds at normal speed
};

/// Where a fighter's two blows land: the index of the main frame, and seconds at normal speed.
struct AttackTimeInfo {
    int commonMainFrame = 0;
    int tecMainFrame = 0;
    float commonTimeToMain = 0;  // the main frame included
    float tecTimeToMain = 0;
    float commonTotalTime = 0;
    float tecTotalTime = 0;
};

/// A lasting buff that shows on a fighter.
struct KEEP_BUFF {
    engine::Ref<engine::Sprite> animSprite;
    int buffCode = 0;
};

/// What decides the sounds of a tip that floats over a fighter.
struct TIP_SOUND {
    bool isGain = false;
    std::string tipName;
};

/// What a record of the report does to one fighter.
struct DO_SETTLE {
    int value = 0;  // HP: above 0 heals
    int kind = 0;   // above 0 adds that buff, below 0 takes it away
    bool critical = false;
    bool skill = false;  // the record is a skill attack
    bool miss = false;
    bool dead = false;
};

/// A stance that a buff gives.
enum BUFFER_STATE : int {
    BUFFER_NONE = 0,
    BUFFER_OFF = 1,  // lifted; the next hit ends it
    BUFFER_ON = 2,
};
