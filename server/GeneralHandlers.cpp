/*
 * Answers the requests that train, enlist and improve a role's generals. A handler reads its
 * request from call.in, checks it against the rules and the role's stock, and only then pays and
 * changes the general, so a refusal costs nothing. Refining takes two requests: refine() leaves a
 * skill waiting on the general, and adopt() puts it to use. The table at the end ties command
 * numbers to handlers.
 */
#include <algorithm>
#include <cmath>

#include "game/RequestRecords.h"
#include "server/Call.h"

namespace loopback {

namespace {

// The gain per item grows with the general's level, and each point costs 8 silver. At level 10 the
// three materials give 80, 340 and 1480, so two of 9001 bring 160 points for 1280 silver.
void train(Call& call) {
    static constexpr int kMaterials[] = {9001, 9002, 9003};
    Role& role = call.role();
    Book book = call.book();
    auto* general = book.general(call.in.readType<std::int32_t>());
    std::vector<GENERAL_TRAIN::UP_DATA_SUB> items;
    call.in.readList<std::uint8_t>(items);
    if (!general) return call.refuse();
    const int level = general->level;
    const int each[] = {3 * level + 50, 12 * level + 220, 48 * level + 1000};
    std::int64_t gain = 0;
    for (const auto& item : items) {
        if (item.count < 1 || book.props(item.propCode) < item.count) return call.refuse();
        for (int i = 0; i < 3; ++i)
            if (item.propCode == kMaterials[i]) gain += std::int64_t{item.count} * each[i];
    }
    // The bonus comes before the price, so it is paid for as well: 160 becomes 172 and costs 1376
    // silver.
    if (role.figure == 4) gain = static_cast<std::int64_t>(gain * 1.08);  // soldiers train better
    if (role.base.silver < gain * 8) return call.refuse();
    book.takeSilver(static_cast<int>(gain * 8));
    for (const auto& item : items) book.takeProp(item.propCode, item.count);
    book.raiseGeneral(*general, general->exp + gain, call.world.rules.roleLevel(role.base.level).generalLevel);
    book.countFreePoints(*general);
}

// A general's fragments are the prop with ten times his code: those of 3003 are 30030.
void enlist(Call& call) {
    GENERAL_ENLIST::UP_DATA request;
    call.in.readFields(request.generalCode, request.fragments, request.spare);
    Book book = call.book();
    const auto* row = call.world.rules.general(request.generalCode);
    if (!row || row->code >= 5000 || book.props(row->code * 10) < request.fragments) return call.refuse();
    book.takeProp(row->code * 10, request.fragments);
    LOAD_GENERALS::DOWN_DATA general;
    general.generalCode = row->code;
    general.assistSkillCode = 0;
    general.sortValue = static_cast<int>(call.world.now());
    book.addGeneral(general);
}

void spreadPoints(Call& call) {
    Book book = call.book();
    auto* general = book.general(call.in.readType<std::int32_t>());
    if (!general) return call.refuse();
    // The points sent replace the old ones and aren't added to them. They are tried on a copy, so
    // that a spread which leaves any value below 0 doesn't touch the general.
    auto changed = *general;
    call.in.readFields(changed.powerPoints, changed.healthPoints, changed.agilityPoints);
    book.countFreePoints(changed);
    if (std::min({changed.freePoints, changed.powerPoints, changed.healthPoints, changed.agilityPoints}) < 0)
        return call.refuse();
    *general = changed;
}

void breakThrough(Call& call) {
    GENERAL_BREAK::UP_DATA request;
    call.in.readFields(request.generalCode, request.fragments, request.spare);
    Book book = call.book();
    auto* general = book.general(request.generalCode);
    // Null for an unknown general, and when the rules have no rank above his; the check below
    // refuses both.
    const auto* next = general ? call.world.rules.rank(general->hierarchy + 1) : nullptr;
    const int fragment = next ? general->generalCode * 10 : 0;
    if (!next || book.props(fragment) < request.fragments || call.role().base.silver < next->silver)
        return call.refuse();
    book.takeProp(fragment, request.fragments);
    book.takeSilver(next->silver);
    ++general->hierarchy;
    book.countFreePoints(*general);
}

void raiseSkill(Call& call) {
    Book book = call.book();
    auto* general = book.general(call.in.readType<std::int32_t>());
    if (!general) return call.refuse();
    // The price goes by the level before the step, so it is worked out before the level rises:
    // level 4 takes 4 / 4 + 1 = 2 pieces of 9011 and 1556 silver.
    const int level = general->promoteLevel, material = level / 4 + 1;
    const int silver = static_cast<int>(std::pow(level, 1.48) * 200.0);
    if (level == general->level || book.props(9011) < material || call.role().base.silver < silver)
        return call.refuse();
    book.takeProp(9011, material);
    book.takeSilver(silver);
    ++general->promoteLevel;
}

int freeRefinings(Call& call) {
    // One is free even with the setting at 0, and the outer max keeps the result at 0 when more
    // were used than the setting allows.
    return std::max(0, std::max(1, call.world.rules.setting("free_refines")) - call.role().today.refinings);
}

void refine(Call& call) {
    Book book = call.book();
    auto* general = book.general(call.in.readType<std::int32_t>());
    const int skill = call.in.readType<std::int32_t>(), gold = call.in.readType<std::int32_t>();
    if (!general || !call.world.rules.skill(skill) || (gold == 0 && freeRefinings(call) < 1) ||
        call.role().base.gold < gold)
        return call.refuse();
    // Gold 0 asks for a free refining, and only those count against the free number.
    if (gold == 0) ++call.role().today.refinings;
    book.takeGold(gold);
    general->refineSkillCode = skill;
}

void adopt(Call& call) {
    auto* general = call.book().general(call.in.readType<std::int32_t>());
    if (!general || general->refineSkillCode <= 0) return call.refuse();
    general->assistSkillCode = general->refineSkillCode;
}

void countRefinings(Call& call) { call.out.writeType(static_cast<std::int8_t>(freeRefinings(call))); }

constexpr Row kRows[] = {
    {3016, countRefinings, 8}, {3101, train, 13, 0, 8, 12}, {3102, enlist, 20}, {3103, spreadPoints, 24},
    {3104, breakThrough, 20},  {3105, raiseSkill, 12},      {3116, refine, 20}, {3117, adopt, 12},
};

}  // namespace

std::span<const Row> generalRows() { return kRows; }

}  // namespace loopback
