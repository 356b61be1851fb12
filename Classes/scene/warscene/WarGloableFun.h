#pragma once

#include <string>
#include <vector>

#include "engine/action/Action.h"
#include "tool/tool_war/SealTypes.h"

class GeneralWarSprite;
struct ActionUinit;
enum WAR_ACTION_EVENT : int;

/// What the battle shares with other screens: the names and pictures that belong to codes, the sheets to release, and
/// the animations of the fighters' frame lists.
class WarGloableFun {
public:
    static WarGloableFun* getInstance();

    // --- Codes ---

    /// What a general's picture and sheet files are named with; "gong_sun_zhan" for an unknown one.
    static std::string getGeneralResCode(int generalCode);
    /// The same for a skill and for a lasting buff; "mu_you" for an unknown one.
    static std::string getSkillResCode(int skillCode);
    static std::string getKeepBuffResCode(int buffCode);
    /// The name that the player reads; empty for an unknown skill or general.
    static std::string getSkillNameCode(int skillCode);
    static std::string getGeneralNameValue(const std::string& resCode);
    /// No name, but the portrait file of a general or of his fragment.
    static std::string getGenralNameByCode(int code);
    /// 1 close combat, 2 from afar, 0 as the fighter always fights.
    static int GetSkillATKType(int skillCode);

    // --- May a stage be fought once more? False for an unknown one. ---

    /// It has attacks left today.
    static bool checkChaTime(int stageCode);
    /// The lord has the military orders for it.
    static bool checkJunling(int stageCode);

    // --- Sheets that a battle has loaded, by the name of the general, and that go when it is over ---

    static void addRemoveFile(const std::string& name);
    static void eraseFile(const std::string& name);
    /// Drops all but one, and forgets them all.
    static void removeFile(const std::string& keptName);
    /// Drops any sheet at once, with its picture.
    static void removeSheet(const std::string& sheet);

    /// Puts these nine generals into a formation, without seals.
    static void resetEmbatSetting(const std::vector<int>& generalCodes, EMBATTLE_MODE mode);

    // --- Frame animations. Frames that aren't loaded are left out; without any the action ends at once. Never null.
    // ---

    /// Each frame shows for its time multiplied by `timeScale`.
    static engine::Ref<engine::Action> CreateActionWithActionUinit(const std::vector<ActionUinit>& frames,
                                                                   float timeScale);
    static engine::Ref<engine::Action> CreateGeneralMoveAction(const GeneralWarSprite* fighter, WAR_ACTION_EVENT list,
                                                               float timeScale);
    /// These three play at the speed that the battle has now. A whole list:
    static engine::Ref<engine::Action> CreateGeneralAction(const GeneralWarSprite* fighter, WAR_ACTION_EVENT list,
                                                           bool = false);
    /// The ordinary blow before its main frame, or from there on.
    static engine::Ref<engine::Action> CreateMainFrameAction(const GeneralWarSprite* fighter, bool after);
    /// The skill's frames from one index up to, not including, another; as far as he has them.
    static engine::Ref<engine::Action> CreateMainFrameTekAction(int from, int to, const GeneralWarSprite* fighter);
};
