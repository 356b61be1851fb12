/*
 * Turns requests into bytes and reply bodies into records. Each `write` appends to the caller's
 * buffer; each `read` walks the body with its own MemWR in wire order, so reordering the fields
 * changes the protocol. A chain of && stops at the first failed read and keeps what came before.
 */
#include "net/work/WorkRecords.h"

#include "base/MemWR.h"

namespace {

bool readItems(MemWR& in, std::vector<AchievementReward::VecData>& items) { return in.readList<std::int8_t>(items); }

}  // namespace

void PUBLIC_BUILDING_REPORT::UP_DATA::write(MemWR& out) const {
    // The emptiness test comes first because `front()` needs an item. Three items announce 3 if
    // the first has count 5, and 0 if it has count 0. The signed byte can announce at most 127.
    const bool gaveSomething = !items.empty() && items.front().count != 0;
    const auto count = static_cast<std::int8_t>(gaveSomething ? items.size() : 0);
    out.writeFields(roleId, street, tileX, tileY, direction, count);
    out.writeVec(&items);
}

void SEVEN_GIFT::UP_DATA::write(MemWR& out) const { out.writeFields(roleId); }

bool SEVEN_GIFT::DOWN_DATA::read(const void* data, int length) {
    MemWR in(data, length);
    return readItems(in, items);
}

bool SYSTEM_NOTICE_WORK::DOWN_DATA::read(const void* data, int size) {
    MemWR in(data, size);
    // A negative length would become a huge size in `resize`. After the two numbers, a 13-byte
    // body has 5 bytes left: length 5 passes, 6 is refused before `text` is touched.
    if (!in.readType(&show_times) || !in.readType(&length) || length < 0 || length > in.getUnreadLength()) return false;
    text.resize(length);
    return in.readMem(text.data(), length);
}

void BUY_BLACK_MARKET_PROP::UP_DATA::write(MemWR& out) const { out.writeFields(roleId, no); }

bool BUY_BLACK_MARKET_PROP::DOWN_DATA::read(const void* data, int length) {
    MemWR in(data, length);
    return in.readType(&priceType) && in.readType(&price) && readItems(in, items);
}

void GET_LIMIT_REWARD::UP_DATA::write(MemWR& out) const { out.writeFields(roleId); }

bool GET_LIMIT_REWARD::DOWN_DATA::read(const void* data, int length) {
    MemWR in(data, length);
    return in.readType(&value) && readItems(in, items);
}

void LOAD_EMBATTLE_WORK::UP_DATA::write(MemWR& out) const { out.writeFields(roleId); }

bool LOAD_EMBATTLE_WORK::DOWN_DATA::read(const void* data, int length) {
    MemWR in(data, length);
    // Kept instead of returned at once, so that the seals are checked even when the body broke
    // off.
    const bool whole = in.readFields(attackCodes, defenceCodes) && in.readList<std::int8_t>(seals) &&
                       in.readFields(attack_use_mint_mark_type, attack_tian, attack_di, defence_use_mint_mark_type,
                                     defence_tian, defence_di);
    for (Seals* layer : {&attack_tian, &attack_di, &defence_tian, &defence_di}) {
        for (std::int8_t& seal : *layer) {
            // Valid seals run from `mmt_none` to `mmt_count - 1`.
            if (seal < mmt_none || seal >= mmt_count) seal = mmt_none;
        }
    }
    return whole;
}

void MINT_MARK_UNLOCK_WORK::UP_DATA::write(MemWR& out) const { out.writeFields(roleId, type); }

bool MINT_MARK_UNLOCK_WORK::DOWN_DATA::read(const void* data, int length) {
    MemWR in(data, length);
    return in.readType(&type) && readItems(in, items);
}

void MINT_MARK_LEVEL_UP_WORK::UP_DATA::write(MemWR& out) const { out.writeFields(roleId, type, level); }

bool MINT_MARK_LEVEL_UP_WORK::DOWN_DATA::read(const void* data, int length) {
    MemWR in(data, length);
    return in.readType(&type) && in.readType(&level) && in.readType(&progress) && readItems(in, items);
}

void ONE_KEY_CLEAR_FUBEN_WORK::UP_DATA::write(MemWR& out) const { out.writeFields(roleId, stageCode, times); }

bool ONE_KEY_CLEAR_FUBEN_WORK::DOWN_DATA::read(const void* data, int length) {
    MemWR in(data, length);
    std::int8_t count;
    if (!in.readType(&count)) return false;
    // A count of 0 or below gives no battles and still succeeds.
    for (int i = 0; i < count; ++i) {
        // Tested before `emplace_back`, so an early end adds no empty battle: count 3 with two
        // battles sent keeps two and answers false.
        if (in.getUnreadLength() == 0) return false;
        if (!readItems(in, battles.emplace_back())) return false;
    }
    return true;
}
