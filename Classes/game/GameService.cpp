/*
 * Holds the one service object and the lookups in the player's generals and props. The lists
 * themselves live in the data store, so a change made here is seen by every screen. What the
 * service keeps for itself belongs to one account, and `reset` has to empty it before the next
 * log-in.
 */
#include "game/GameService.h"

#include <algorithm>

#include "base/Format.h"

GameService* GameService::getInstance() {
    static const auto instance = engine::make<GameService>();
    return instance;
}

void GameService::reset() {
    GameService* service = getInstance();
    // Empty means that the bonuses are worked out anew.
    service->streetEarnings_.clear();
    service->propUses_.clear();
    service->rewardClaims_.clear();
}

int GameService::getStreetID() const {
    const int street = getGameRole()->street_id;
    return street > 0 ? street : 12;
}

GeneralModule* GameService::getGeneral(int code) const {
    const auto& generals = getGeneralsList();
    const auto found = std::find_if(generals.rbegin(), generals.rend(),
                                    [code](const GeneralModule* general) { return general->generalCode == code; });
    return found == generals.rend() ? nullptr : *found;
}

PropModule* GameService::getProp(int code) const {
    for (PropModule* prop : getPropList()) {
        if (prop->code == code) return prop;
    }
    return nullptr;
}

int GameService::getPropCnt(int code) const {
    int count = 0;
    for (const PropModule* prop : getPropList()) {
        if (prop->code == code) count += prop->count;
    }
    return count;
}

// With 5 in the entry, taking 3 leaves 2, while taking 5 or more removes it. Entries with a
// negative count are passed over.
void GameService::delProp(int code, int count) {
    auto& props = getPropList();
    const auto found = std::find_if(props.begin(), props.end(),
                                    [code](const PropModule* prop) { return prop->code == code && prop->count >= 0; });
    if (found == props.end()) return;
    (*found)->count = limitedSum((*found)->count, -double(count));
    if ((*found)->count <= 0) props.erase(found);
}

void GameService::SaveGuideStep(int step, const ReplyCallback& callback) {
    request(3602, callback, getGameRoleID(), step);
}
