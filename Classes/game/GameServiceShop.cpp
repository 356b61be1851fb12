/*
 * Buys stamina, orders and shop goods, and loads the prices, rankings, shop tabs and purchase
 * records they go with. Rankings and shop tabs are held in the store between calls, and their
 * requests carry marks or a stamp from the last reply. New data is read into a separate object
 * first and replaces the held one only when all of it could be read, so a cut reply leaves the old
 * data in place.
 */
#include <ctime>

#include "base/GlobalFunction.h"
#include "game/Booking.h"
#include "game/GameService.h"

namespace {

/// The number that a good reply starts with, 0 without one.
template <class Number>
Number firstNumber(const FullMessage& reply) {
    // Starts at zero, so a failed reply and one that really carries 0 look the same to the caller.
    Number number{};
    if (GlobalFunction::isMsgSuccess(reply.status) && reply.hasBody()) reply.reader().readFields(number);
    return number;
}

/// Where the list of a kind keeps its mark in the next request; -1: it has none.
int markOf(int kind) { return kind == 1 ? 0 : kind == 3 ? 1 : kind == 4 ? 2 : -1; }

bool readRankings(MemWR& in, TopModule& top) {
    std::uint8_t count;
    if (!in.readType(&count)) return false;
    // With a count of 0 nothing else follows, not even the player's own ranks, and the held lists
    // stay.
    if (count == 0) return true;
    if (!in.readFields(top.ownRanks[0], top.ownRanks[2], top.ownRanks[3])) return false;
    for (; count > 0; --count) {
        TopInfo list;
        std::int32_t mark;
        if (!in.readFields(list.kind, mark) || !in.readList<std::int32_t>(list.rows)) return false;
        // Sent back by the next getTopData. Kinds 1, 3 and 4 use places 0, 1 and 2; the mark of
        // another kind, such as 2, is read but not kept.
        if (const int at = markOf(list.kind); at >= 0) top.request.marks[at] = mark;
        // Comes before the new list is added, so that it can't touch that list.
        top.reset(list.kind);
        top.lists.push_back(std::move(list));
    }
    return true;
}

// Fills the tab in place, so a cut body leaves it half filled. The caller has to drop it when this
// returns false.
bool readTab(MemWR& in, Commodity& tab) {
    std::uint8_t count;
    if (!in.readFields(wire::text<31>(tab.name), wire::gap<1>, count)) return false;
    for (; count > 0; --count) {
        CommodityDetails& offer = tab.details.emplace_back();
        if (!offer.read(in) || !in.readList<std::uint8_t>(offer.payments)) return false;
    }
    return true;
}

}  // namespace

// --- Stamina, orders, refinings ---

void GameService::getMobiltPrice(const ReplyCallback& callback) { request(3013, callback, getGameRoleID()); }
void GameService::getJunlingPrice(const ReplyCallback& callback) { request(3014, callback, getGameRoleID()); }

// A failed or empty reply gives a default price object, not an error.
LOAD_MOBILT_PRICE::DOWN_DATA GameService::revMobiltPrice(const FullMessage& reply) {
    LOAD_MOBILT_PRICE::DOWN_DATA price;
    if (GlobalFunction::isMsgSuccess(reply.status) && reply.hasBody()) {
        MemWR in = reply.reader();
        price.read(in);
    }
    return price;
}

void GameService::buyMobilt(const ReplyCallback& callback, BUY_MOBILT::UP_DATA purchase) {
    purchase.roleId = getGameRoleID();
    requestRecord(3502, booking(callback), purchase);
}

void GameService::buyJunling(const ReplyCallback& callback, BUY_MOBILT::UP_DATA purchase) {
    purchase.roleId = getGameRoleID();
    requestRecord(3503, booking(callback), purchase);
}

int GameService::revBuyMobilt(const FullMessage& reply) { return firstNumber<std::int32_t>(reply); }

void GameService::getXilianFreeTime(const ReplyCallback& callback) { request(3016, callback, getGameRoleID()); }
std::int8_t GameService::revXilianFreeTime(const FullMessage& reply) { return firstNumber<std::int8_t>(reply); }

// --- Rankings ---

void GameService::getTopData(const ReplyCallback& callback) {
    // A reference to the held query, so the marks left by the last reply go out with it.
    LOAD_TOP::UP_DATA& query = store()->getTopData()->request;
    query.roleId = getGameRoleID();
    requestRecord(4001, callback, query);
}

TopModule* GameService::revGetTopData(const FullMessage& reply) {
    if (!GlobalFunction::isMsgSuccess(reply.status)) return nullptr;
    TopModule* held = store()->getTopData();
    if (reply.hasBody()) {
        // Starts from a copy of the held rankings, because a reply may bring only some of the
        // lists.
        TopModule fresh = *held;
        MemWR in = reply.reader();
        if (readRankings(in, fresh)) *held = std::move(fresh);
    }
    return held;
}

// --- Shop ---

void GameService::getStoreData(const ReplyCallback& callback) { request(4002, callback, getStoreData()->stamp); }

// Returns null only for a bad status; otherwise the held shop, whether or not this reply changed
// it.
StoreModule* GameService::revGetStoreData(const FullMessage& reply) {
    if (!GlobalFunction::isMsgSuccess(reply.status)) return nullptr;
    StoreModule* held = getStoreData();
    if (!reply.hasBody()) return held;

    MemWR in = reply.reader();
    StoreModule fresh;
    std::uint8_t count;
    if (!in.readFields(count, fresh.stamp) || count == 0) return held;
    // Decides whether the reply is news. With stamp 5 held, a reply with 5 is skipped and one with
    // 6 is read. Stamp 0 is accepted only while no tabs are held.
    if (fresh.stamp == 0 ? !held->tabs.empty() : fresh.stamp == held->stamp) return held;
    for (; count > 0; --count) {
        if (!readTab(in, fresh.tabs.emplace_back())) return held;
    }
    fresh.loadedAt = std::time(nullptr);
    *held = std::move(fresh);
    return held;
}

// The pointer leads into the held tabs and is valid until revGetStoreData replaces them, so it
// shouldn't be kept across a reload.
CommodityDetails* GameService::getStoreData(int itemCode, int shopKind) const {
    for (Commodity& tab : getStoreData()->tabs) {
        for (CommodityDetails& offer : tab.details) {
            if (offer.itemCode == itemCode && offer.shopKind == shopKind) return &offer;
        }
    }
    return nullptr;
}

int GameService::revGetBuyRecord(const FullMessage& reply) {
    if (!GlobalFunction::isMsgSuccess(reply.status) || !reply.hasBody()) return 0;
    MemWR in = reply.reader();
    const int count = in.readType<std::uint8_t>();
    // Each record takes 8 bytes, so a count of 3 needs 24. If fewer are left, no record is taken
    // at all.
    if (in.getUnreadLength() < count * 8) return 0;
    for (int i = 0; i < count; ++i) {
        BuyRecordSearchModule record;
        in.readFields(record.id, record.count);
        // An id that is already recorded keeps its old entry, but still counts in the returned
        // number.
        getBuyRecord().try_emplace(record.id, record);
    }
    return count;
}

void GameService::buyComminity(std::uint32_t commodityId, std::int8_t count, std::int8_t currency,
                               const ReplyCallback& callback) {
    request(3501, booking(callback), getGameRoleID(), commodityId, count, currency, wire::gap<2>);
}

// Returns 0 for a failure, -1 when the server answers with state -1, and 1 for a purchase that
// needs no further step. Only state 1 leads to a second message, whose status then decides between
// 1 and 0. Without a body the state stays 0, the result is 1, and orderNumber keeps the caller's
// value.
int GameService::revBuyComminity(std::uint32_t commodityId, const FullMessage& reply, std::uint64_t& orderNumber) {
    if (!GlobalFunction::isMsgSuccess(reply.status)) return 0;
    std::int8_t state = 0;
    if (reply.hasBody()) reply.reader().readFields(orderNumber, state);
    if (state == -1) return -1;
    if (state != 1) return 1;

    MemWR confirmation;
    confirmation.writeFields(getGameRoleID(), commodityId, wire::gap<32>);
    // This one is waited for on the spot, since its status is the return value.
    const FullMessage confirmed =
        net()->sendMsgAndWait(MAIN_SERVICE, 3532, confirmation, confirmation.getWriteLength());
    return GlobalFunction::isMsgSuccess(confirmed.status);
}
