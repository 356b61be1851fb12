/*
 * Spends, sells and hands out props. A handler checks the stock through the Book, applies the
 * effect to the role, a general or an estate, and takes the props away. What a prop does is
 * decided by its code. Some effects show only later, such as the flag and valueB of an estate,
 * which count when a lord visits. Silk bags are opened for a price or as a free draw, which
 * restarts a timer.
 */
#include <algorithm>

#include "game/RequestRecords.h"
#include "server/Call.h"

namespace loopback {

namespace {

constexpr int kStayProp = 1002;

bool isPotion(int code) { return code == 1101 || (code >= 4001 && code <= 4054); }

void useProp(Call& call) {
    const int code = call.in.readType<std::int32_t>(), count = call.in.readType<std::int32_t>();
    Role& role = call.role();
    Book book = call.book();
    if (count < 1 || !call.world.rules.item(code) || book.props(code) < count) return call.refuse();
    // Multiplied as double, here and below, since the product may not fit an int.
    add(role.base.activity, call.world.rules.item(code)["score"].asDouble() * count);
    static constexpr int kMobility[] = {1, 5, 20}, kMilitary[] = {1, 5, 12}, kProtection[] = {4, 8, 12, 24};
    if (isPotion(code)) {
        // Only the first 100 count toward the buff: 5 give 15, and 200 give 300.
        book.addBuff(code, 3 * std::min(count, 100));
    } else if (code >= 2001 && code <= 2004) {
        // The code's distance from the start of its range is the index: 2003 gives 12 hours, or
        // 43200 seconds, apiece.
        add(role.base.protectTime, kProtection[code - 2001] * 3600.0 * count);
    } else if (code >= 1005 && code <= 1007) {
        add(role.base.mobility, double(kMobility[code - 1005]) * count);
    } else if (code >= 1008 && code <= 1010) {
        add(role.base.military, double(kMilitary[code - 1008]) * count);
    } else if (code == 5001) {
        // A role that has general 3003 already doesn't get him again, but the prop is used up all
        // the same.
        if (!book.general(3003)) {
            LOAD_GENERALS::DOWN_DATA general;
            general.generalCode = 3003;
            general.assistSkillCode = 0;
            general.promoteLevel = 5;
            general.sortValue = static_cast<int>(call.world.now());
            book.addGeneral(general);
        }
    } else if (code <= 1202) {
        // A pack: its content goes out with the reply; the street's props have none.
        Items items = call.world.rules.reward(code);
        for (Item& item : items) item.count = truncated<int>(double(item.count) * count);
        call.out.writeList<std::int8_t>(items);
        book.grant(items);
    }
    // 1002 also lies in the range of the packs, so it has been through the branch above and its
    // reply carries a list.
    if (code == kStayProp) role.stays = true;
    book.takeProp(code, count);
}

void usePropOnEstate(Call& call) {
    const int code = call.in.readType<std::int32_t>();
    Book book = call.book();
    auto* estate = book.estate(call.in.readType<std::int32_t>());
    // takeProp() comes second, so an unknown estate costs no prop.
    if (!estate || !book.takeProp(code, 1)) return call.refuse();
    // The field is an int8, so 125 + 5 has to stop at 127 or it would turn negative.
    // World::visit() takes one off for each attacker seen off.
    if (code == 2031) estate->flag = static_cast<std::int8_t>(std::min(estate->flag + 5, 127));
    if (code == 2011) estate->earnRate += 10;
    // World::defendersOf() reads it as a percentage on the defence.
    if (code == 2021) estate->valueB += 10;
}

void sellProp(Call& call) {
    const int code = call.in.readType<std::int32_t>(), count = call.in.readType<std::int32_t>();
    Book book = call.book();
    if (count < 1 || book.props(code) < count) return call.refuse();
    book.takeProp(code, count);
    add(call.role().base.silver, call.world.rules.item(code)["salePrice"].asDouble() * count);
}

/// Bottles for the tavern's reels; what they gave was drawn by the client.
void drink(Call& call) {
    const int code = call.in.readType<std::int32_t>();
    const int count = static_cast<int>(call.in.readType<std::uint32_t>());
    Items items;
    call.in.readList<std::int8_t>(items);
    Book book = call.book();
    if (book.props(code) < count) return call.refuse();
    book.takeProp(code, count);
    book.grant(items);
}

/// What a general is worth in fragments when he is owned already.
int fragmentsOf(int grade) { return grade == 1 ? 12 : grade == 2 ? 25 : grade == 6 ? 50 : 5; }

void openSilkBags(Call& call) {
    OPEN_JINNANG::UP_DATA request;
    call.in.readFields(request.kind, request.paid);
    call.in.readList<std::int8_t>(request.items);
    const Rules& rules = call.world.rules;
    auto& base = call.role().base;
    Book book = call.book();
    // 2 and 10 are the advanced bags, which cost gold where the others cost silver; from 9 on the
    // price is that for ten.
    const bool advanced = request.kind == 2 || request.kind == 10, ten = request.kind >= 9;
    if (request.paid) {
        const int price = rules.system(advanced ? (ten ? "ten_gj_kit_price" : "gj_kit_price")
                                                : (ten ? "ten_pt_kit_price" : "pt_kit_price"));
        if ((advanced ? base.gold : base.silver) < price) return call.refuse();
        advanced ? book.takeGold(price) : book.takeSilver(price);
    } else if (advanced ? base.secondJinnangTime > 60 : base.freeJinnangCount < 1) {
        call.client.roleLoaded = false;  // he is about to load it
        return call.refuse();
    } else if (advanced) {
        // The advanced bag is free once its timer stands at 60 or less; a free draw starts it
        // anew. The plain one goes by a count instead.
        base.secondJinnangTime = rules.system("gj_free_time") * 60;
    } else {
        --base.freeJinnangCount;
        base.freeJinnangTime = rules.system("pt_free_time") * 60;
    }
    for (const Item& item : request.items) {
        if (item.type != AchievementReward::kGeneral) {
            book.addProp(item.code, item.count);
            continue;
        }
        const auto* held = book.general(item.code);
        // For a general the item's count is his grade. One held at that grade or above turns into
        // fragments: 3003 at grade 2 gives 25 of prop 30030.
        if (held && held->hierarchy >= item.count) {
            book.addProp(item.code * 10, fragmentsOf(item.count));
            continue;
        }
        LOAD_GENERALS::DOWN_DATA general;
        general.generalCode = item.code;
        general.hierarchy = item.count;
        general.assistSkillCode = 0;
        general.sortValue = static_cast<int>(call.world.now());
        book.addGeneral(general);
    }
}

constexpr Row kRows[] = {
    {3106, usePropOnEstate, 16}, {3108, drink, 17, 0, 12, 16},        {3109, useProp, 16},
    {3118, sellProp, 16},        {3504, openSilkBags, 11, 0, 12, 10},
};

}  // namespace

std::span<const Row> propRows() { return kRows; }

}  // namespace loopback
