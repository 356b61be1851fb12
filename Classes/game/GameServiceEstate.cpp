/*
 * Manages the player's estates with their street bonuses, and the searches, tolls and building
 * requests around them. Bonuses are cached per street in streetEarnings_; adding or removing an
 * estate clears the cache, and getEstateList recomputes it when it finds it empty. Code that reads
 * streetBonus should therefore get its estates through getEstateList and not straight from the
 * store. Operations without a server command answer their callback with a status of their own.
 */
#include "base/GlobalFunction.h"
#include "engine/base/Log.h"
#include "game/Booking.h"
#include "game/GameService.h"

namespace {

// The last two digits number the building within its street: code 1203 lies in street 12.
std::uint32_t streetOf(const EstateModule& estate) { return static_cast<std::uint32_t>(estate.buildingCode / 100); }

/// For requests that the server has no command for.
void cannotSend(const char* operation, const ReplyCallback& callback) {
    engine::log("%s: there is no such request", operation);
    // The callback runs before the calling method returns, with no node and status 998, so callers
    // must be ready for an immediate answer.
    callback(nullptr, {.status = 998});
}

}  // namespace

// --- The player's own estates ---

std::vector<EstateModule*>& GameService::getEstateList() {
    if (streetEarnings_.empty()) updateSameStreetEarnings_up();
    return store()->getEstateList();
}

// Returns null if the player does not own the building. The search goes through getEstateList, so
// the bonus of the estate it finds has had its chance to be refreshed.
EstateModule* GameService::getEstateModuleByCode(int code) {
    for (EstateModule* estate : getEstateList()) {
        if (estate->buildingCode == code) return estate;
    }
    return nullptr;
}

int GameService::updateSameStreetEarnings_up() {
    streetEarnings_.clear();
    // The list must come from the store: getEstateList of this class would find the cache just
    // cleared and call this method again without end.
    const auto& estates = store()->getEstateList();
    for (EstateModule* estate : estates) estate->streetBonus = getStreetEarning_up(streetOf(*estate));
    return static_cast<int>(estates.size());
}

int GameService::getStreetEarning_up(std::uint32_t street) {
    // Only the first estate of a street pays for the count below; the others in that street find
    // the bonus here.
    for (const earchUPInfo& known : streetEarnings_) {
        if (known.street == street) return known.bonus;
    }
    constexpr int kBonuses[] = {1, 1, 20, 50, 100, 200, 300};  // by the number of estates; more bring nothing
    std::size_t count = 0;
    for (const EstateModule* estate : store()->getEstateList()) count += streetOf(*estate) == street;
    // Three estates in a street give 50 and six give 300. A seventh is past the end of the table,
    // so the bonus falls back to 1.
    const int bonus = count < std::size(kBonuses) ? kBonuses[count] : 1;
    streetEarnings_.push_back({street, bonus});
    return bonus;
}

void GameService::addEstate(const LOAD_ESTATE::DOWN_DATA& estate) {
    store()->addEstate(estate, getCurSequnce());
    // One more estate can change the bonus of all the others in its street, so the cached values
    // no longer hold.
    streetEarnings_.clear();
}

void GameService::delEstate(int code) {
    store()->delEstate(code);
    streetEarnings_.clear();
}

void GameService::buyEstate(int, std::int8_t, const ReplyCallback& callback) { cannotSend("buyEstate", callback); }

bool GameService::revBuyEstate(std::uint64_t& estateId, const FullMessage& reply) {
    // A reply that carries the estate id counts as success whatever its status. Without an id the
    // status decides, so true does not promise that estateId was filled.
    return reply.reader().readFields(estateId) || GlobalFunction::isMsgSuccess(reply.status);
}

void GameService::EstateBuyUpperLimit(int allowed, int price, const ReplyCallback& callback) {
    request(3107, booking(callback), getGameRoleID(), allowed, price);
}

bool GameService::revEstateBuyUpperLimit(const FullMessage& reply) {
    if (!GlobalFunction::isMsgSuccess(reply.status)) return false;
    // The new limit is optional: without a body the old one stays and the purchase still counts as
    // done.
    if (reply.hasBody()) reply.reader().readFields(getEstateBuyUpperLimitModule()->limit);
    return true;
}

void GameService::getEstateSiliver() {
    request(3505, upToDate({this, &GameService::revGetEstateSiliver}, [this] { getEstateSiliver(); }), getGameRoleID());
}

bool GameService::revGetEstateSiliver(engine::Node*, const FullMessage& reply) {
    if (!GlobalFunction::isMsgSuccess(reply.status)) {
        engine::log("收取房产银币失败了！！！！！！！");
        return false;
    }
    int silver;
    // The value replaces the local balance and is not added to it. A reply without it leaves the
    // balance alone and is still a success.
    if (reply.hasBody() && reply.reader().readFields(silver)) getGameRole()->setSliver(silver);
    return true;
}

void GameService::estateGains(const std::vector<std::uint64_t>&, const ReplyCallback& callback) {
    cannotSend("estateGains", callback);
}
bool GameService::revEstateGains(const FullMessage&) { return false; }

// --- Those of others ---

void GameService::searchOtherPlayerEstate(int tileX, int tileY, int buildingCode, int direction, int firstVisit,
                                          int street, const ReplyCallback& callback) {
    using wire::as;
    // The three one-byte values and the gap of one fill four bytes, so the order and widths here
    // must stay together.
    request(3110, callback, getGameRoleID(), tileX, tileY, buildingCode, as<std::int8_t>(direction),
            as<std::int8_t>(firstVisit), as<std::int8_t>(street), wire::gap<1>);
}

OtherPlayerWithDiceModule* GameService::PaseSearchResult(const FullMessage& reply) {
    if (!reply.hasBody()) {
        engine::log("body can't be nil!");
        return nullptr;
    }
    MemWR in = reply.reader();
    OtherPlayerWithDiceModule owner;
    in.readFields(owner.result);
    // Only result 2 means that somebody holds the estate, and only then do the owner's data follow
    // in the body.
    owner.held = owner.result == 2;
    if (owner.held && owner.read(in)) in.readList<std::uint8_t>(owner.generals);
    // The store is updated even when nobody holds the estate. The caller gets the store's module,
    // not this local one, and null only for a reply without a body.
    store()->modifyOtherPlayWithDice(owner);
    return store()->getOtherPlayWithDice();
}

void GameService::tollPay(std::uint32_t toll, int estateCode, bool forcedByDog, const ReplyCallback& callback) {
    // The owner is not a parameter but comes from getOtherPlayerData, which must describe the
    // owner of this estate when the call is made.
    request(3111, callback, getGameRoleID(), getOtherPlayerData()->ownerId, estateCode, toll, forcedByDog,
            wire::gap<3>);
}

bool GameService::revTollPay(const FullMessage& reply) {
    // Any body counts as a paid toll, even if the status does not report success.
    return reply.hasBody() || GlobalFunction::isMsgSuccess(reply.status);
}

// --- Buildings and events ---

void GameService::setMessageForBuilding(ROLE_MESSAGE::UP_DATA message, const ReplyCallback& callback) {
    // The message is a copy, so the role id is set here without touching the caller's data and
    // replaces whatever was in it. pbReport does the same.
    message.roleId = getGameRoleID();
    requestRecord(3112, booking(callback), message);
}

void GameService::pbReport(PUBLIC_BUILDING_REPORT::UP_DATA report, const ReplyCallback& callback) {
    report.roleId = getGameRoleID();
    requestRecord(3114, booking(callback), report);
}

PBEventModule* GameService::pasePbReport(const FullMessage&) { return store()->getPBEvent(); }

void GameService::loadPubBuild(const ReplyCallback& callback, int value) { request(4003, callback, value); }

LoadPubBuildModule GameService::revPubBuild(const FullMessage& reply) {
    LoadPubBuildModule buildings;
    if (GlobalFunction::isMsgSuccess(reply.status) && reply.hasBody()) {
        MemWR in = reply.reader();
        // The second list starts where the first ends, so it is read only if the first was
        // complete. On failure the caller gets empty lists, not an error.
        if (in.readList<std::uint8_t>(buildings.first)) in.readList<std::uint8_t>(buildings.second);
    }
    return buildings;
}
