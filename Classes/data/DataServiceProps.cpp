/*
 * Keeps props, props in use, props on sale, buffs and estates. A use or sale is first stored by
 * code, then given a sequence by its modify method, and from then on can be looked up by that
 * sequence. Buff rules rest on the number scheme that groupOf decodes, which also yields a prop's
 * effect type and percentage. Uses and sales are held by value, while the other lists point to
 * records the store owns.
 */
#include <algorithm>

#include "base/Format.h"
#include "base/News.h"
#include "data/DataService.h"
#include "game/GameService.h"
#include "tool/BuildingsUtils.h"
#include "tool/RoadUtils.h"

namespace {

/// Buff codes, which are those of their props as well: six groups, each with four grades.
constexpr int kGrades = 4;
// The tens of the offset give the group, the units the grade. 4012 has offset 11, so group 1 and
// second grade; 4005 has offset 4, which is past the four grades, and 4061 lies past the last
// group. Both give -1.
int groupOf(int code) {
    const int offset = code - 4001;
    return offset >= 0 && offset < 60 && offset % 10 < kGrades ? offset / 10 : -1;
}

/// The buff that can't be in force together with this one, 0 for none.
int rivalOf(int code) {
    // Only the first code of a group appears here, so 4002 or 4012 has no rival.
    constexpr int kPairs[][2] = {{4001, 4021}, {4011, 4041}, {4031, 4051}};
    for (const auto& [a, b] : kPairs) {
        if (code == a) return b;
        if (code == b) return a;
    }
    return 0;
}

// The item must be null or point into this very list, because its index is worked out from its
// distance to the start.
template <class T>
void eraseFirst(std::vector<T>& list, T* item) {
    if (item) list.erase(list.begin() + (item - list.data()));
}

}  // namespace

// --- Props ---

void DataService::addProp(const LOAD_PROP::DOWN_DATA& data) {
    for (PropModule* prop : props_) {
        if (prop->code != data.code) continue;
        // One entry per code: a further delivery only raises the count, and the id, type and extra
        // of the first stay.
        prop->count = limitedSum(prop->count, data.count);
        return;
    }
    props_.push_back(own(PropModule{.id = static_cast<std::int32_t>(data.id),
                                    .code = data.code,
                                    .count = data.count,
                                    .type = data.type,
                                    .extra = data.extra}));
}

void DataService::delProp(int code, int amount) {
    const auto prop = std::find_if(props_.begin(), props_.end(), [code](auto* held) { return held->code == code; });
    if (prop == props_.end()) return;
    // Refers into the record, not the list, so anyone still holding the prop sees the new count,
    // even 0 after its removal.
    int& count = (*prop)->count;
    // Taking 3 of 5 leaves 2; taking 5 or 9 leaves 0 and removes the prop. The amount becomes a
    // double before the minus sign, so negating it can't overflow.
    count = count > amount ? limitedSum(count, -double(amount)) : 0;
    if (count == 0) props_.erase(prop);
}

void DataService::addPropUse(int code, std::int64_t estateId) {
    // A code can be in use once at a time; a second call is ignored, and its estate with it.
    if (!isPropUse(code)) propUses_.push_back({.code = code, .estateId = estateId});
}

bool DataService::isPropUse(int code) const { return findRow(propUses_, &PropUse::code, code); }

// Completes a use begun by addPropUse. An unknown code changes nothing.
void DataService::modifyPropUse(int code, int sequence) {
    PropUse* use = findRow(propUses_, &PropUse::code, code);
    if (!use) return;
    use->effectType = getEffectType(code);
    use->percentage = getPropPercentage(code);
    use->sequence = sequence;
}

void DataService::delPropUse(int code) { eraseFirst(propUses_, findRow(propUses_, &PropUse::code, code)); }

int DataService::getPropCode(int sequence) const {
    const PropUse* use = findRow(propUses_, &PropUse::sequence, sequence);
    return use ? use->code : -1;
}

std::int64_t DataService::getEstateIdPropUse(int sequence) const {
    const PropUse* use = findRow(propUses_, &PropUse::sequence, sequence);
    return use ? use->estateId : -1;
}

int DataService::getEffectType(int code) {
    const int group = groupOf(code);
    // Groups count from 0, effect types from 1: code 4012 gives 2.
    return group < 0 ? -1 : group + 1;
}

float DataService::getPropPercentage(int code) {
    constexpr float kPercentages[kGrades] = {0.05f, 0.08f, 0.15f, 0.2f};
    // The group check keeps the index within 0 to 3. Code 4013 has offset 12, so index 2 and 0.15.
    return groupOf(code) < 0 ? 0 : kPercentages[(code - 4001) % 10];
}

bool DataService::addPropSale(int code, int count, int price1, int price2, int sequence) {
    // Sales are not checked for duplicates, unlike uses.
    propSales_.push_back({code, count, price1, price2, sequence});
    return true;
}

void DataService::modifyPropSale(int code, int sequence) {
    if (PropSale* sale = findRow(propSales_, &PropSale::code, code)) sale->sequence = sequence;
}

void DataService::delPropSale(int code) { eraseFirst(propSales_, findRow(propSales_, &PropSale::code, code)); }

// Points into the list itself, so it must not be kept across adding or deleting a sale.
PropSale* DataService::getPropSaleInfo(int sequence) { return findRow(propSales_, &PropSale::sequence, sequence); }

void DataService::addJunlingOrTili(int code) {
    constexpr int kStamina[] = {1, 5, 20};
    constexpr int kOrders[] = {1, 5, 12};
    // The code picks the amount by its place in the range: 1006 gives 5 stamina, 1010 gives 12
    // orders. Codes outside both ranges do nothing.
    if (code >= 1005 && code <= 1007) gameRole_.mobility = limitedSum(gameRole_.mobility, kStamina[code - 1005]);
    if (code >= 1008 && code <= 1010) gameRole_.addMilitary(kOrders[code - 1008]);
}

void DataService::addProtectTime(int seconds) {
    // A negative remainder is raised to 0 first, so that it doesn't eat into the grant: -30 plus
    // 600 gives 600.
    gameRole_.protect_time = limitedSum(std::max(gameRole_.protect_time, 0), seconds);
}

// --- Buffs ---

void DataService::addBuff(const LOAD_BUFF::DOWN_DATA& data) {
    buffs_.push_back(own(BuffModule{data.code, data.count, data.kind}));
}

// Only codes that have a rival are looked up; others are appended as new entries. For the same
// code the counts add up, so 3 and 2 become 5. A rival's record is rewritten in place and keeps
// its position in the list.
void DataService::addOrIncBuff(const LOAD_BUFF::DOWN_DATA& data) {
    const int rival = rivalOf(data.code);
    const auto held = std::find_if(buffs_.begin(), buffs_.end(), [&](const BuffModule* buff) {
        return rival != 0 && (buff->code == data.code || buff->code == rival);
    });
    if (held == buffs_.end()) {
        addBuff(data);
    } else if ((*held)->code == data.code) {
        (*held)->count = truncated<std::int8_t>((*held)->count + data.count);
    } else {
        (*held)->code = data.code;
        (*held)->count = data.count;
    }
    // Sent after the change, so listeners that read the list find the new state.
    engine::notify(news::kBuffsChanged);
}

void DataService::delBuff(int code) {
    std::erase_if(buffs_, [code](const BuffModule* buff) { return buff->code == code; });
}

bool DataService::isCanUse(int code) const {
    const int group = groupOf(code);
    if (group < 0) return true;
    for (const BuffModule* buff : buffs_) {
        // Within a group the first buff found decides. With 4012 in force, 4011 is refused while
        // 4012 and 4013 may be used; other groups don't matter.
        if (groupOf(buff->code) == group) return code >= buff->code;
    }
    return true;
}

bool DataService::isExistRowGradeBuff(int code) const {
    return groupOf(code) >= 0 &&
           std::any_of(buffs_.begin(), buffs_.end(), [code](const BuffModule* buff) { return buff->code <= code; });
}

// --- Estates ---

void DataService::addEstate(const LOAD_ESTATE::DOWN_DATA& data, int tag) {
    EstateModule estate;
    estate.estateId = data.estateId;
    estate.buildingCode = data.buildingCode;
    estate.earnCountdown = data.earnCountdown;
    estate.tag = tag;
    estate.earnRate = data.earnRate;
    estate.valueB = data.valueB;
    estate.flag = data.flag;
    estate.secondCountdown = data.secondCountdown;
    estate.occupyTime = data.occupyTime == -1 ? 1800 : data.occupyTime;

    // The tables are searched by street and code, and the street is the one GameService reports at
    // this moment, so it must be right before estates are added.
    const int street = GameService::getInstance()->getStreetID();
    if (const RoadInfo* tile = RoadUtils::shareInstance()->getBuildInfo(street, data.buildingCode)) {
        estate.estateType = tile->buildType;
    }
    if (const BuildingInfo* building = BuildingsUtils::shareInstance()->getBuildingInfo(street, data.buildingCode)) {
        // The table's own code replaces the one from the server, and delEstate compares with this
        // stored code. The position stays at its default when no building is found.
        estate.buildingCode = building->code;
        estate.positionX = building->x;
        estate.positionY = building->y;
    }
    estates_.push_back(own(std::move(estate)));
}

void DataService::delEstate(int code) {
    std::erase_if(estates_, [code](const EstateModule* estate) { return estate->buildingCode == code; });
}
