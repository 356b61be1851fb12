/*
 * Handles the use and sale of props and brings the player's local data in line with the replies.
 * propUsed notes the code and count under the request number; revPropUsed looks them up by the
 * number of the reply, has applyProp carry out the effect, and then takes the props away. The
 * effect depends on the kind, which getPropType reads from a table of code ranges. What a pack
 * holds comes in the reply body and is handed out by grant, which addJiangli uses as well.
 */
#include <algorithm>
#include <ctime>
#include <limits>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "game/Booking.h"
#include "game/GameService.h"
#include "platform/PlatFormDataWatch.h"
#include "tool/PropsInfoUtils.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/achievement/CAchievementManager.h"

namespace {

enum PropKind { kBuffProp = 1, kEstateProp = 2, kPack = 3, kRestoring = 4, kProtecting = 5, kOther = -1 };

/// The first range that holds a code decides.
constexpr struct {
    // Both ends belong to the range, so a single code is written with the same number twice.
    int first, last;
    PropKind kind;
} kKinds[] = {
    {4001, 4054, kBuffProp},   {1101, 1101, kBuffProp},   {2001, 2004, kProtecting},
    {1005, 1010, kRestoring},  {2011, 2011, kEstateProp}, {2021, 2021, kEstateProp},
    {2031, 2031, kEstateProp}, {5001, 5001, kPack},       {std::numeric_limits<int>::min(), 1202, kPack},
};

constexpr int kGeneralPack = 5001;
constexpr int kPackedGeneral = 3003;
// Indexed by code minus 2001, so it needs one entry for each code in the kProtecting range.
// Widening that range without adding hours here would read past the end.
constexpr int kProtectedHours[] = {4, 8, 12, 24};  // by 2001 to 2004

void watchUse(int propCode, int count, const char* reason) {
    PlatFormDataWatch::consume(std::to_string(propCode), PropsInfoUtils::shareInstance()->getName(propCode), count,
                               reason);
}

/// Adds one item to what the player has. Generals don't come this way.
void grant(const AchievementReward::VecData& item) {
    DataService* store = DataService::getInstance();
    GameRoleModule* role = store->getGameRole();
    const auto raise = [&item](int& value) { value = limitedSum(value, item.count); };
    switch (item.type) {
        case AchievementReward::kProp:
            return store->addProp({.code = item.code, .count = item.count});
        case AchievementReward::kExp:
            return role->addExp(item.count);
        case AchievementReward::kSilver:
            return role->addSliver(item.count);
        case AchievementReward::kGold:
            return role->addGold(item.count);
        case AchievementReward::kPrestige:
            return raise(role->prestige);
        case AchievementReward::kMobility:
            return raise(role->mobility);
        // Types without a case, generals among them, are passed over without a message.
        default:
            return;
    }
}

}  // namespace

// The order of the table matters, since its last row takes in everything up to 1202. Code 1007
// meets the kRestoring row first, 1100 falls through to that last row and is a kPack, and 3003 is
// in no range and gives kOther.
int GameService::getPropType(int propCode) {
    for (const auto& [first, last, kind] : kKinds) {
        if (propCode >= first && propCode <= last) return kind;
    }
    return kOther;
}

int GameService::getHuoyueFen(int propCode) const {
    const PropsInfo* prop = PropsInfoUtils::shareInstance()->getcontent(propCode);
    // A prop without an entry in the configuration is worth 0 points.
    return prop ? prop->score : 0;
}

void GameService::addJiangli(const PROP_USED::DOWN_DATA& item) {
    grant(item);
    if (item.type == AchievementReward::kGold) GlobalFunction::showMsg(strFormat("金元宝+%d", item.count));
}

// --- Use ---

void GameService::buildingPropUsed(int propCode, int estateCode, const ReplyCallback& callback) {
    watchUse(propCode, 1, "房产道具使用");
    request(3106, callback, getGameRoleID(), propCode, estateCode);
    // The prop is taken away right after sending, whereas propUsed leaves that to revPropUsed.
    store()->delPropUse(propCode);
    store()->delProp(propCode, 1);
}

void GameService::propUsed(int propCode, int count, const ReplyCallback& callback) {
    watchUse(propCode, count, "");
    request(3109, callback, getGameRoleID(), propCode, count);
    store()->addPropUse(propCode);
    store()->modifyPropUse(propCode, getCurSequnce());
    // A request that was dropped has no number of its own.
    if (!net()->GetReconnectIng()) propUses_[getCurSequnce()] = {propCode, count};
}

// Applies a use at most once per request number. A reply whose number isn't noted changes nothing
// and returns false.
bool GameService::revPropUsed(engine::Node*, const FullMessage& reply) {
    if (!GlobalFunction::isMsgSuccess(reply.status)) {
        GlobalFunction::showMsg("道具使用失败");
        WaitingLayer::closeLyaer();
        return false;
    }
    const auto found = propUses_.find(reply.sequence);
    if (found == propUses_.end()) return false;
    const auto [code, count] = found->second;
    // Erased before the effect is applied, so a second reply with the same number finds nothing.
    // The code and count were copied out above and stay valid.
    propUses_.erase(found);

    applyProp(code, count, reply);
    store()->delPropUse(code);
    store()->delProp(code, count);
    engine::notify(news::kPropsChanged, "使用成功");
    return true;
}

void GameService::applyProp(int code, int count, const FullMessage& reply) {
    GameRoleModule* role = getGameRole();
    // The points are multiplied as double, because the product could overflow an int. A negative
    // score counts as 0: activity 10, score 5 and count 3 give 25, while a score of -5 leaves 10.
    role->activity = truncated<int>(role->activity + double(std::max(getHuoyueFen(code), 0)) * count);
    switch (getPropType(code)) {
        case kBuffProp:
            // Each prop adds 3 to the count of the buff, so two of them pass 6.
            return store()->addOrIncBuff({.code = code, .count = truncated<std::int8_t>(3.0 * count), .kind = 1});
        case kRestoring:
            for (int i = 0; i < count; ++i) store()->addJunlingOrTili(code);
            return;
        case kProtecting:
            // Seconds of protection: two props of code 2003 use index 2, 12 hours, and give 3600 *
            // 12 * 2 = 86400.
            return store()->addProtectTime(truncated<int>(3600.0 * kProtectedHours[code - 2001] * count));
        case kPack: {
            if (code == kGeneralPack) {
                // A player who already has this general gets nothing in its place, yet revPropUsed
                // still takes the pack away.
                if (getGeneral(kPackedGeneral)) return;
                return addGeneral({.generalCode = kPackedGeneral,
                                   .assistSkillCode = 0,  // the general's own
                                   .promoteLevel = 5,
                                   .sortValue = static_cast<std::int32_t>(std::time(nullptr))});
            }
            std::vector<AchievementReward::VecData> items;
            // Without a body the list stays empty and nothing is granted.
            if (reply.hasBody()) reply.reader().readList<std::int8_t>(items);
            for (const auto& item : items) grant(item);
            return;
        }
        // The other kinds have no effect here beyond the activity points added above.
        default:
            return;
    }
}

// --- Sale, tavern, silk bags ---

void GameService::saleProp(int propCode, int count, const ReplyCallback& callback) {
    request(3118, callback, getGameRoleID(), propCode, count);
}

bool GameService::recvSalePropInfo(engine::Node*, const FullMessage&) { return false; }

// Writes the items last to first, so a, b, c go out as c, b, a. Each one is also passed to the
// achievement manager while the body is built, before any reply. The count is a signed byte, which
// holds up to 127 items.
void GameService::usePropsToGetReward(int propCode, std::uint32_t used,
                                      const std::vector<AchievementReward::VecData>& items,
                                      const ReplyCallback& callback) {
    MemWR body;
    const auto count = static_cast<std::int8_t>(items.size());
    body.writeFields(getGameRoleID(), propCode, used, count);
    for (int i = count - 1; i >= 0; --i) {
        const auto& item = items[i];
        item.write(body);
        CAchievementManager::getInstance()->getRewarContent(item.code, item.type, item.count, item.subType, "使用道具");
    }
    net()->sendMsg(MAIN_SERVICE, 3108, body, booking(callback), body.getWriteLength());
}

void GameService::openJinnang(const ReplyCallback& callback, OPEN_JINNANG::UP_DATA data) {
    data.roleId = getGameRoleID();
    requestRecord(3504, booking(callback), data);
}

bool GameService::recvopenjinnang(const FullMessage& reply) { return GlobalFunction::isMsgSuccess(reply.status); }
