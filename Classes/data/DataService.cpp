/*
 * Builds the one account store on first request, destroys it on reset, and fills its role and
 * dungeon parts from server replies. Role data arrives in steps that setGameRole joins: it reads
 * the id kept by setGameRoleID and the first record kept by addRoleBase, so both have to come
 * earlier. Chest states sit in a table of 8 rows by 3 levels, which one bounds-checked setter
 * writes and two queries read.
 */
#include "data/DataService.h"

#include "base/Format.h"
#include "engine/base/Log.h"
#include "engine/core/Director.h"
#include "tool/GameRoleCfgUtils.h"
#include "tool/SystemCfgUtils.h"

namespace {
// A static inside a function is built on the first call, so the holder is ready whenever the store
// is first asked for.
std::unique_ptr<DataService>& instance() {
    static std::unique_ptr<DataService> store;
    return store;
}
}  // namespace

DataService* DataService::getInstance() {
    // Also true after a reset, so the result is never null, but a pointer kept from before the
    // reset dangles.
    if (!instance()) {
        instance() = std::make_unique<DataService>();
        engine::Director::instance().atShutdown(&DataService::reset);
    }
    return instance().get();
}

void DataService::reset() { instance().reset(); }

// --- Role ---

void DataService::setGameRoleID(std::uint64_t id) {
    gameRoleId_ = id;
    gameRole_.role_id = static_cast<std::int64_t>(id);
    // The clock may have run on the login screen for hours. Only the server knows when this role's days end.
    gameRole_.achievement_day_time = gameRole_.fuben_time = GameRoleModule::kDayHandled;
}

void DataService::addRoleBase(const LOAD_ROLE_BASE::DOWN_DATA& data) {
    engine::log("load Base Role Name = %s", data.name.c_str());
    roleBases_.push_back(own(RoleBaseModule{.roleId = static_cast<std::int64_t>(data.roleId),
                                            .name = data.name,
                                            .sex = data.sex,
                                            .figure = data.figure,
                                            .kindC = data.kindC,
                                            .message = data.message}));
}

void DataService::setGameRole(const LOAD_GAME_ROLE::DOWN_DATA& data) {
    GameRoleModule& role = gameRole_;
    role.role_id = static_cast<std::int64_t>(gameRoleId_);
    // With no role record yet, name, sex and figure keep what they held.
    if (!roleBases_.empty()) {
        role.name = roleBases_.front()->name;
        role.sex = roleBases_.front()->sex;
        role.figure = roleBases_.front()->figure;
    }
    role.street_id = 2;  // every log-in starts on the second street, wherever the server left the role
    role.tile_x = data.tileX;
    role.tile_y = data.tileY;
    role.direction = data.direction;

    role.prestige = data.prestige;
    role.activity = data.activity;
    role.rob_score = data.robScore;
    role.mobility = data.mobility;
    role.setMilitary(data.military);
    role.setSliver(data.silver);
    role.setGold(data.gold);
    role.spare_value = data.spareValue;
    role.estate_limit = data.estateLimit;
    role.guide_step = data.guideStep;
    role.free_jinnang_count = data.freeJinnangCount;
    role.turntable_count = data.turntableCount;

    const SystemCfgUtils* system = SystemCfgUtils::shareInstance();
    role.mobility_max = system->getCfgIntValue("gamerole_mobility_max");
    role.military_max = system->getCfgIntValue("gamerole_military_max");

    role.mobility_time = data.mobilityTime;
    role.military_time = data.militaryTime;
    role.protect_time = data.protectTime;
    role.free_jinnang_time = data.freeJinnangTime;
    role.second_jinnang_time = data.secondJinnangTime;
    role.black_market_time = data.blackMarketTime;
    role.limit_reward_time = data.limitRewardTime;

    // At least 1, even for a reply of 0. The level is set before the experience because addExp
    // below may raise it, and a later assignment would undo that. A reply of 1000 over 200 already
    // held is passed on as a gain of 800.
    role.level = role.gift_level = std::max<int>(1, data.level);
    GameRoleCfgInfo row;
    // With no table row for this level, max_exp keeps its old value.
    if (GameRoleCfgUtils::shareInstance()->getRoleInfo(role.level, row)) role.max_exp = row.maxExp;
    // As a gain, so that it may still raise the level.
    role.addExp(truncated<int>(double(static_cast<std::int32_t>(data.exp)) - role.getExp()));
}

// --- Dungeon ---

void DataService::addBarrial(const LOAD_BARRIAL::BARRIAL_INFO& info) {
    barrials_.push_back(own(BarriaModule{info.code, info.state, info.stars, info.attackCount}));
}

void DataService::updateChallengeRewardStatus(const LOAD_BARRIAL::CHALLENGE_REWARD_STATUS& status) {
    engine::log("====addChallengeReward===chapter_%d,l1_%d,l2_%d,l3_%d", status.chapter, status.levels[0],
                status.levels[1], status.levels[2]);
    for (int level = 0; level < 3; ++level) {
        // The reply counts chapters from 1, the table from 0: chapter 3 goes to row 2. Chapter 0
        // would give row -1, which the overload below ignores.
        updateChallengeRewardStatus(status.chapter - 1, level, status.levels[level]);
    }
}

void DataService::updateChallengeRewardStatus(int row, int level, int value) {
    if (row >= 0 && row < 8 && level >= 0 && level < 3) challengeRewards_[row][level] = value;
}

bool DataService::isRewardIsReceived(int row, int level) const {
    engine::log("DataService::getChallengeReward chapter_%d", row);
    // The range checks come first, so the table is never read out of bounds; a value other than 1
    // counts as not received.
    return row >= 0 && row < 8 && level >= 0 && level < 3 && challengeRewards_[row][level] == 1;
}

bool DataService::areRewardsReceived(int row) const {
    // Compares the whole row at once: {1, 1, 0} gives false.
    return row >= 0 && row < 8 && challengeRewards_[row] == std::array{1, 1, 1};
}

void DataService::addBarrialRecord(const QUERY_BARRIER_THROUGH_RECORDS::DOWN_DATA& data) {
    barrialRecords_.push_back(own(BarrialRecordModule{data.name, data.valueA, data.valueB, data.valueC, data.fightId}));
}

// Drops the pointers only. The records stay in records_, so a list copied out earlier remains
// readable until the store goes.
void DataService::resetBarrialRecord() { barrialRecords_.clear(); }
