/*
 * Saves and loads the attack and defence formations, unlocks and levels seals, and handles stage
 * clearing, stage records and chapter rewards. A formation has nine cells, each with a general's
 * code and one seal type for each of two layers. embattleSetting writes it to the role before the
 * server answers, and a flag for each mode tells whether the outcome is still open.
 * revLoadEmbattle fills the role only once, so a later load cannot undo such changes. Seal replies
 * update mint_marks in the role and pass the items on to the achievement manager.
 */
#include <algorithm>

#include "base/GlobalFunction.h"
#include "base/ResultCode.h"
#include "engine/base/Log.h"
#include "game/Booking.h"
#include "game/GameService.h"
#include "uiLogin/sceneHome/achievement/CAchievementManager.h"

namespace {

using Seals = LOAD_EMBATTLE_WORK::DOWN_DATA::Seals;

bool isLayer(int type) { return type == mmet_tian || type == mmet_di; }

/// The layer of seals that the server named, or the first one.
int layerInForce(int type, const char* field) {
    if (isLayer(type)) return type;
    engine::log("Quelta-Warning: %s is error, but we fix it here", field);
    return mmet_tian;
}

/// Of seals of the same type the last one counts.
MINT_MARK_DATA* findSeal(GameRoleModule* role, int type) {
    // The result points into mint_marks itself, so writing through it changes the role. Do not
    // keep it across a push_back, which may move the elements.
    auto& seals = role->mint_marks;
    const auto found = std::find_if(seals.rbegin(), seals.rend(), [type](auto& seal) { return seal.type == type; });
    return found == seals.rend() ? nullptr : &*found;
}

// The size is tested first because embattleSetting then reads the cells by index without another
// check. mmt_none is accepted, since a cell may go without a seal, while mmt_count is already out
// of range. The codes of the generals are not tested.
bool canBeSaved(const std::vector<Embattle_Set>& cells) {
    const auto isSeal = [](MintMarkType type) { return type >= mmt_none && type < mmt_count; };
    return cells.size() == 9 && std::all_of(cells.begin(), cells.end(), [&](const Embattle_Set& cell) {
               return isSeal(cell.mint_mark[mmet_tian].type) && isSeal(cell.mint_mark[mmet_di].type);
           });
}

}  // namespace

// --- Formations ---

void GameService::embattleSetting(const std::vector<Embattle_Set>& cells, EMBATTLE_MODE mode,
                                  const ReplyCallback& callback) {
    // If this check or the one on the mode fails, the role stays unchanged, nothing is sent and
    // the callback does not run.
    if (!engine::expect(canBeSaved(cells), "GameService::embattleSetting", "nine cells with known seals")) return;
    const bool attack = mode == em_attack;
    if (!engine::expect(attack || mode == em_defence, "GameService::embattleSetting", "mode 1 or 2")) return;

    GameRoleModule* role = getGameRole();
    // These are references, so the loop below writes straight into the role's attack or defence
    // arrays.
    auto& codes = attack ? role->attack_code : role->defence_code;
    auto& tian = attack ? role->attack_tian : role->defence_tian;
    auto& di = attack ? role->attack_di : role->defence_di;
    // The layer in force is not part of the cells. It is read from the role, so a change of layer
    // has to be stored there before this call.
    const int layer = attack ? role->attack_use_mint_mark_type : role->defence_use_mint_mark_type;

    Seals tianSent, diSent;
    for (std::size_t i = 0; i < codes.size(); ++i) {
        codes[i] = cells[i].code;
        tian[i] = cells[i].mint_mark[mmet_tian].type;
        di[i] = cells[i].mint_mark[mmet_di].type;
        tianSent[i] = static_cast<std::int8_t>(tian[i]);
        diSent[i] = static_cast<std::int8_t>(di[i]);
        engine::log("%s embattle type: generl_code: %d tian_type: %d di_type: %d", attack ? "attack" : "defence",
                    codes[i], tian[i], di[i]);
    }
    const auto unanswered = attack ? &GameRoleModule::attack_unanswered : &GameRoleModule::defence_unanswered;
    // Set before the request goes out, so that onReply has the last word on the flag.
    role->*unanswered = true;
    // The callback and the chosen flag are captured by copy, because the reply can arrive after
    // this method has returned. The role is fetched again at that time.
    const auto onReply = [=, this](engine::Node* node, const FullMessage& reply) {
        // With a status up to kTimedOut it is still unknown whether the formation was saved, so
        // the flag stays set. Any higher status clears it, whether or not it means success.
        getGameRole()->*unanswered = reply.status <= ResultCode::kTimedOut;
        callback(node, reply);
    };
    // A layer in the role that is neither of the two known ones is sent as mmet_tian, the same
    // fallback that layerInForce uses on loading.
    request(3113, {callback.target(), onReply}, codes, getGameRoleID(), static_cast<std::int8_t>(mode),
            static_cast<std::int8_t>(isLayer(layer) ? layer : mmet_tian), tianSent, diSent);
}

bool GameService::revEmbattleSetting(const FullMessage& reply) { return GlobalFunction::isMsgSuccess(reply.status); }

void GameService::loadEmbattle(const ReplyCallback& callback) { request(3021, callback, getGameRoleID()); }

bool GameService::revLoadEmbattle(const FullMessage& reply) {
    LOAD_EMBATTLE_WORK::DOWN_DATA data;
    // The whole body must decode before the role is touched, so a broken reply leaves neither a
    // half-filled formation nor the loaded flag, and loading can be tried again.
    if (!GlobalFunction::isMsgSuccess(reply.status) || !data.read(reply.body.data(), reply.bodyLength())) return false;
    GameRoleModule* role = getGameRole();
    // std::exchange sets the flag and returns its old value: the first good reply sees false and
    // goes on to copy, later ones see true and stop here, still reporting success.
    if (std::exchange(role->formation_loaded, true)) return true;  // a late one: he may have changed his since
    role->mint_marks = data.seals;
    role->attack_use_mint_mark_type = layerInForce(data.attack_use_mint_mark_type, "attack_use_mint_mark_type");
    role->defence_use_mint_mark_type = layerInForce(data.defence_use_mint_mark_type, "defence_use_mint_mark_type");
    role->attack_code = data.attackCodes;
    role->defence_code = data.defenceCodes;
    // The wire cells and the role's cells are different array types, so they cannot be assigned
    // directly. The copy writes as many cells as the source has, so the target must be at least as
    // large.
    const auto widen = [](const Seals& from, GameRoleModule::Cells& to) {
        std::copy(from.begin(), from.end(), to.begin());
    };
    widen(data.attack_tian, role->attack_tian);
    widen(data.attack_di, role->attack_di);
    widen(data.defence_tian, role->defence_tian);
    widen(data.defence_di, role->defence_di);
    return true;
}

// --- Seals ---

void GameService::mintMarkUnlock(MINT_MARK_UNLOCK_WORK::UP_DATA data, const ReplyCallback& callback) {
    request(3022, booking(callback), getGameRoleID(), data.type, wire::gap<3>);
}

bool GameService::revMintMarkUnLock(MINT_MARK_UNLOCK_WORK::DOWN_DATA& out, const FullMessage& reply) {
    if (!GlobalFunction::isMsgSuccess(reply.status)) return false;
    // Cleared first so that fields which a short body does not reach hold no values from the
    // caller's earlier use.
    out = {};
    out.read(reply.body.data(), reply.bodyLength());
    // A seal that is already listed is set to level 1, otherwise a new entry is added. The range
    // test on the new type keeps a reply without a usable type from adding an entry.
    if (MINT_MARK_DATA* seal = findSeal(getGameRole(), out.type)) {
        seal->level = 1;
    } else if (out.type > mmt_none && out.type < mmt_count) {
        getGameRole()->mint_marks.push_back({.type = out.type, .level = 1});
    }
    CAchievementManager::getInstance()->removeContent(out.items);
    return true;
}

void GameService::mintMarkLevelup(MINT_MARK_LEVEL_UP_WORK::UP_DATA data, const ReplyCallback& callback) {
    request(3023, booking(callback), getGameRoleID(), data.type, data.level, wire::gap<2>);
}

bool GameService::revMintMarkLevelup(MINT_MARK_LEVEL_UP_WORK::DOWN_DATA& out, const FullMessage& reply) {
    if (!GlobalFunction::isMsgSuccess(reply.status)) return false;
    if (!reply.hasBody()) {
        engine::log("Quelta-Warning: revMintMarkLevelup body is nil!");
        return false;
    }
    // The result of the read below is not checked, so the length is. A body of two bytes would
    // otherwise overwrite the seal's progress with the blank value in out.
    if (reply.bodyLength() < 3) return false;  // type, level and progress
    out = {};
    out.read(reply.body.data(), reply.bodyLength());
    // A type that the role does not have changes no seal and adds none, but the items below are
    // still removed.
    if (MINT_MARK_DATA* seal = findSeal(getGameRole(), out.type)) {
        seal->level = out.level;
        seal->progress = out.progress;
        engine::log("Quelta: mint mark level up atfer,  level = %d, progress = %d", out.level, out.progress);
    }
    CAchievementManager::getInstance()->removeContent(out.items);
    return true;
}

// --- Dungeon ---

void GameService::oneKeyClearFuben(ONE_KEY_CLEAR_FUBEN_WORK::UP_DATA data, const ReplyCallback& callback) {
    // The role id goes into this method's own copy of the data, so callers need not set it.
    data.roleId = getGameRoleID();
    requestRecord(3205, booking(callback), data);
}

bool GameService::revOneKeyClearFuben(ONE_KEY_CLEAR_FUBEN_WORK::DOWN_DATA& out, const FullMessage& reply) {
    if (!GlobalFunction::isMsgSuccess(reply.status) || !reply.hasBody()) return false;
    out = {};
    out.read(reply.body.data(), reply.bodyLength());
    // Rewards are handed over from the last battle to the first: with three battles the order is
    // third, second, first.
    for (auto battle = out.battles.rbegin(); battle != out.battles.rend(); ++battle) {
        CAchievementManager::getInstance()->getRewardContent(*battle, "副本掉落");
    }
    return true;
}

void GameService::buyFubenTimes(int stageCode, int price, const ReplyCallback& callback) {
    request(3200, booking(callback), getGameRoleID(), stageCode, price);
}

void GameService::queryBarrialRecord(int stageCode, const ReplyCallback& callback) {
    // revQueryBarrialRecord only adds to the store, so without this reset the records of the stage
    // asked for earlier would appear among the new ones.
    store()->resetBarrialRecord();
    request(3115, callback, stageCode);
}

bool GameService::revQueryBarrialRecord(std::vector<BarrialRecordModule*>& out, const FullMessage& reply) {
    if (reply.hasBody()) {
        std::vector<QUERY_BARRIER_THROUGH_RECORDS::DOWN_DATA> records;
        reply.reader().readList<std::int8_t>(records);
        // Records are stored even if the status reports a failure, as it is looked at only for the
        // return value. The output is then filled from the store, not from the local list.
        for (const auto& record : records) store()->addBarrialRecord(record);
        store()->getBarrialRecordList(out);
    }
    return GlobalFunction::isMsgSuccess(reply.status);
}

void GameService::getChallengeReward(LOAD_CHALLENGE_REWARD::UP_DATA data, const ReplyCallback& callback) {
    engine::log("getChallengeReward request param: chapter=%d, type=%d", data.chapter, data.chest);
    // Overwrites any role id the caller set, in the copy only.
    data.roleId = getGameRoleID();
    requestRecord(3204, booking(callback), data);
}
