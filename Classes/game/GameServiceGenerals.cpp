/*
 * Sends the player's requests about generals and writes what comes back into the general records
 * held by DataService. The request methods pass the role id along and return at once; the rev and
 * recv methods judge the reply later and find the record by its general code. Training is matched
 * by request number instead: generalTrain leaves that number in the general's tag, and
 * recvGeneralsTrainInfo clears it once the answer is in. A refined skill takes two steps, first
 * held as refineSkillCode and then made the assist skill by a second request.
 */
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "engine/base/Log.h"
#include "game/Booking.h"
#include "game/GameService.h"

namespace {

/// The first one with that code, or null.
GeneralModule* findGeneral(int code) {
    for (GeneralModule* general : DataService::getInstance()->getGeneralsList()) {
        if (general->generalCode == code) return general;
    }
    return nullptr;
}

}  // namespace

// --- Training ---

void GameService::generalTrain(GENERAL_TRAIN::UP_DATA data, const ReplyCallback& callback) {
    // The struct is a copy, so this replaces any role id the caller had filled in and leaves the
    // caller's own struct alone.
    data.roleId = getGameRoleID();
    requestRecord(3101, booking(callback), data);
    // Must follow the request, because the current number belongs to the request made last. An
    // unknown general code still sends the request but leaves no tag behind.
    if (GeneralModule* general = findGeneral(data.generalCode)) general->tag = getCurSequnce();
}

bool GameService::revGeneralTrain(const FullMessage& reply) { return GlobalFunction::isMsgSuccess(reply.status); }

// Clears the tag of each general that this reply answers; -1 means that no training is awaited.
// With tags 7, 9 and -1, a reply numbered 7 clears the first one only, while a reply numbered -1
// clears the first two.
void GameService::recvGeneralsTrainInfo(engine::Node*, const FullMessage& reply) {
    const bool succeeded = GlobalFunction::isMsgSuccess(reply.status);
    for (GeneralModule* general : getGeneralsList()) {
        // A failure without a number comes from a lost connection: no training will be answered.
        const bool awaited = general->tag != -1;
        if (!awaited || (reply.sequence != -1 && general->tag != reply.sequence)) continue;
        general->tag = -1;
        if (succeeded) continue;
        // The flag only chooses which message the player sees: a failed training, or a failed
        // attempt to finish it at once.
        if (general->trainFlag) {
            engine::log("训练失败 ========================= 训练失败");
            GlobalFunction::showMsg("训练失败");
        } else {
            engine::log("训练立即完成失败 ========================= 训练立即完成失败");
            GlobalFunction::showMsg("训练立即完成失败");
        }
    }
    // Sent once per successful reply, after the loop, so listeners find the tags already cleared.
    if (succeeded) engine::notify(news::kTrained);
}

// --- Recruiting, attributes, grade ---

void GameService::enlistGeneral(GENERAL_ENLIST::UP_DATA data, const ReplyCallback& callback) {
    data.roleId = getGameRoleID();
    requestRecord(3102, booking(callback), data);
}

void GameService::generalAttrModify(int generalCode, int power, int health, int agility,
                                    const ReplyCallback& callback) {
    request(3103, booking(callback), getGameRoleID(), generalCode, power, health, agility);
}

// Without a body there are no new values, and the status alone gives the result.
bool GameService::revGeneralAttrModify(int generalCode, const FullMessage& reply) {
    if (!reply.hasBody()) return GlobalFunction::isMsgSuccess(reply.status);
    if (GeneralModule* general = findGeneral(generalCode)) {
        // The fields are read in the order the message carries them, so this list can't be sorted
        // or extended at will.
        reply.reader().readFields(general->power, general->health, general->agility, general->attack, general->crit,
                                  general->blood, general->defense, general->speed, general->dodge, general->exp,
                                  general->assistSkillCode, general->refineSkillCode, general->basePower);
    }
    return true;
}

void GameService::generalBreak(GENERAL_BREAK::UP_DATA data, const ReplyCallback& callback) {
    data.roleId = getGameRoleID();
    requestRecord(3104, booking(callback), data);
}

bool GameService::revGeneralBreak(const FullMessage& reply) { return GlobalFunction::isMsgSuccess(reply.status); }

// --- Skills ---

void GameService::generalLevelUp(int generalCode, const ReplyCallback& callback) {
    request(3105, booking(callback), getGameRoleID(), generalCode);
}

bool GameService::revGeneralLevelUp(const FullMessage& reply) { return GlobalFunction::isMsgSuccess(reply.status); }

void GameService::assistSkillUpdate(int generalCode, std::uint32_t refinedSkill, std::uint32_t gold,
                                    const ReplyCallback& callback) {
    request(3116, callback, getGameRoleID(), generalCode, refinedSkill, gold);
}

int GameService::revAssistSkillUpdate(int generalCode, const FullMessage& reply) {
    std::int32_t skill;
    if (!reply.reader().readFields(skill)) return -1;
    // The new skill only waits here; assistSkillCode stays as it is until revAssistSkillLearn
    // takes it over.
    if (GeneralModule* general = findGeneral(generalCode)) general->refineSkillCode = skill;
    return skill;
}

void GameService::assistSkillLearn(int generalCode, const ReplyCallback& callback) {
    request(3117, callback, getGameRoleID(), generalCode);
}

bool GameService::revAssistSkillLearn(int generalCode, const FullMessage& reply) {
    if (!GlobalFunction::isMsgSuccess(reply.status)) return false;
    if (GeneralModule* general = findGeneral(generalCode)) {
        // Copy first, then clear: with assist skill 12 and refined skill 15 the general ends with
        // 15 and -1, where -1 means that no refined skill is waiting.
        general->assistSkillCode = general->refineSkillCode;
        general->refineSkillCode = -1;
    }
    return true;
}

// --- The first generals ---

void GameService::selectInitGenerals(int, const ReplyCallback&) { engine::log("selectInitGenerals unused function"); }

void GameService::recvInitGeneralsInfo(engine::Node*, const FullMessage&) {
    engine::log("recvInitGeneralsInfo unused function");
}
