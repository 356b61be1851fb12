/*
 * Requests fights and turns their reports into attackRecord_, the one record that all of these
 * methods share. The reply handlers go through takeReport, which saves the raw body before
 * decoding it, so RecordErrorWarFile can still keep a report that failed to decode. Rewards are
 * booked only for player and stage fights, and only after a complete decode.
 * readLocalFightingRecord fills the same record from a file instead of a reply.
 */
#include <algorithm>
#include <ctime>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "data/ConfigUtils.h"
#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include "game/GameService.h"
#include "tool/ChaptersInfoUtils.h"
#include "tool/RoadUtils.h"

namespace {

/// The last report of a fight, in the writable folder.
constexpr const char* kLastReport = "war_tmp_.data";

// The result of the read is not checked here; callers take an empty vector to mean that there is
// no report.
std::vector<std::uint8_t> lastReport() {
    const engine::Files& files = engine::Files::instance();
    std::vector<std::uint8_t> report;
    files.readRaw(files.writablePath() + kLastReport, report);
    return report;
}

// A cell with a code of 0 or less holds no general, and a single filled cell is enough to fight.
bool hasAttackers(const GameRoleModule& role) {
    return std::any_of(role.attack_code.begin(), role.attack_code.end(), [](int code) { return code > 0; });
}

}  // namespace

// --- Requests ---

void GameService::playerFighting(std::uint64_t ownerId, std::int8_t type, int toll, int silver, int estateCode,
                                 const ReplyCallback& callback) {
    // With an empty formation nothing is sent and the callback does not run. The record is reset
    // so that the previous fight is not taken for this one.
    if (!hasAttackers(*getGameRole())) return attackRecord_.reset();
    const RoadInfo* tile = RoadUtils::shareInstance()->getBuildInfo(getStreetID(), estateCode);
    // An estate code without a tile on the current street is sent with building type 0.
    const auto buildType = static_cast<std::uint8_t>(tile ? tile->buildType : 0);
    request(3202, callback, getGameRoleID(), ownerId, estateCode, buildType, type, wire::gap<2>, toll, silver);
}

// Uses the same command and layout as attackChampion, but takes the count as an int and narrows it
// to one byte.
void GameService::LeiTaiFighting(std::uint64_t championId, int challengesLeft, const ReplyCallback& callback) {
    request(3554, callback, getGameRoleID(), championId, static_cast<std::int8_t>(challengesLeft), wire::gap<3>);
}

void GameService::barrialFighting(int stageCode, const ReplyCallback& callback) {
    if (!hasAttackers(*getGameRole())) return attackRecord_.reset();
    request(3201, callback, getGameRoleID(), stageCode);
}

void GameService::learnFromFriend(std::uint64_t friendId, const ReplyCallback& callback) {
    request(3404, callback, getGameRoleID(), friendId);
}

void GameService::readFighting(std::uint64_t reportId, const ReplyCallback& callback) {
    request(3203, callback, reportId);
}

// --- Replies ---

bool GameService::takeReport(const FullMessage& reply) {
    // A reply without a body leaves the saved file as it was, while the decoding below still
    // resets the record.
    RecordTmpWarFile(reply);
    return analysAttackRecord(reply.body);
}

void GameService::revPlayerFighting(const FullMessage& reply) {
    if (takeReport(reply)) updataFightingResult();
}

void GameService::revBarrialFighting(int stageCode, const FullMessage& reply) {
    // When the report cannot be decoded, no rewards, buff uses or stars are booked.
    if (!takeReport(reply)) return;
    updataFightingResult();

    auto& buffs = getBuffList();
    for (BuffModule* buff : buffs) {
        // Each decoded stage fight uses up one count, whatever its stars. The test for 0 keeps a
        // spent buff from being counted past zero, where the removal below would miss it.
        if (buff->kind == 1 && buff->count != 0) --buff->count;
    }
    // Removal is a separate pass because erasing inside the loop above would invalidate its
    // iterators.
    std::erase_if(buffs, [](const BuffModule* buff) { return buff->kind == 1 && buff->count == 0; });

    bool known = false;
    for (BarriaModule* stage : getBarrialList()) {
        if (stage->code != stageCode) continue;
        // The best result stays: a stage with 3 stars that is now finished with 2 keeps 3.
        stage->stars = std::max(stage->stars, attackRecord_.stars);
        known = true;
    }
    if (known) return;
    // A stage fought for the first time is added with the attack limit from the configuration, or
    // with 0 if the stage is unknown there or its limit is negative.
    const SectionsInfo* stage = ChaptersInfoUtils::shareInstance()->getSectionInfo(stageCode);
    store()->addBarrial(
        {.code = stageCode, .stars = attackRecord_.stars, .attackCount = stage ? std::max(stage->attackMax, 0) : 0});
}

// Here and in recvProtectFighting the report is only saved and decoded; its rewards are not
// booked.
void GameService::recvLearnFromFriend(const FullMessage& reply) { takeReport(reply); }

void GameService::recvProtectFighting(const FullMessage& reply) { takeReport(reply); }

void GameService::updataFightingResult() {
    GameRoleModule* role = getGameRole();
    for (const auto& [type, subType, code, count] : attackRecord_.rewards) {
        switch (type) {
            case AchievementReward::kGeneral:
                addGeneral({.generalCode = code, .sortValue = static_cast<std::int32_t>(std::time(nullptr))});
                break;
            case AchievementReward::kProp:
                addProp({.code = code, .count = count});
                break;
            case AchievementReward::kGeneralExp:
                // Every general now in the attack formation gets the full amount, not a share: a
                // count of 100 with three generals gives 100 to each.
                for (const int general : role->attack_code) {
                    if (general > 0) store()->modifyGeneralExp(general, count);
                }
                break;
            case AchievementReward::kSilver:
                role->addSliver(count);
                break;
            case AchievementReward::kGold:
                role->addGold(count);
                break;
            case AchievementReward::kPrestige:
                // Prestige stops at zero, so 30 with a count of -50 becomes 0.
                role->prestige = std::max(0, limitedSum(role->prestige, count));
                break;
            default:  // experience, stamina and orders come in other ways
                break;
        }
    }
}

// --- The record ---

bool GameService::analysAttackRecord(const std::vector<std::uint8_t>& report) {
    // Resetting first means that an empty report leaves an empty record, not that of the previous
    // fight.
    attackRecord_.reset();
    if (report.empty()) return false;
    MemWR in(report.data(), static_cast<int>(report.size()));
    if (!attackRecord_.read(in)) {
        engine::log("battle report of %d bytes ends early", static_cast<int>(report.size()));
        // The failed read may have filled part of the record, which must not be shown or booked.
        attackRecord_.reset();
        return false;
    }
    attackRecord_.addTimeStamps();
    return true;
}

void GameService::readLocalFightingRecord(int battleId) {
    attackRecord_.reset();
    // Battle 0 stands for the last saved report, and the method ends here even if that fails to
    // decode. Without a saved report, 0 is looked up in the table like any other id.
    if (const auto report = lastReport(); battleId == 0 && !report.empty()) {
        analysAttackRecord(report);
        return;
    }
    if (!initConfigFile("battle_talk.xml")) return;
    for (XmlRow battle : root()) {
        if (battle.text("code") != std::to_string(battleId)) continue;
        if (analysAttackRecord(engine::Files::instance().readData(battle.text("file_name") + ".atk"))) {
            for (XmlRow talk : battle) {
                // Spoken lines from the table become actions of the record, with side 0 for the
                // enemy and 1 for the player's own.
                auto& line = attackRecord_.actions.emplace_back();
                line.time = talk.decimal("time");
                line.type = 8;
                line.side = talk.flag("isEnemy") ? 0 : 1;
                line.speaker = talk.text("name");
                line.line = talk.text();
            }
            // The spoken lines were appended behind the actions of the fight, so the list has to
            // be sorted again to mix them in.
            attackRecord_.sortActions();
        }
        break;
    }
    // Counterpart of initConfigFile; the loop leaves by break rather than return so that this runs
    // after a match too.
    deleDocXml();
}

void GameService::RecordTmpWarFile(const FullMessage& reply) {
    if (reply.hasBody()) ConfigUtils::saveFileForByteData(reply.body.data(), kLastReport, reply.bodyLength());
}

// Copies the last report to a name of its own, since the next fight overwrites the shared file.
void GameService::RecordErrorWarFile() {
    const auto report = lastReport();
    if (report.empty()) return;
    const std::string name = strFormat("error_war_%ld.data", static_cast<long>(GlobalFunction::getCurrentTime()));
    ConfigUtils::saveFileForByteData(report.data(), name, static_cast<int>(report.size()));
}
