/*
 * Builds a battle report one step at a time and turns it into the bytes that are sent. Fighters
 * have to be added first, because each step looks up its actor and targets by cell. The public
 * step methods append an action through step(), then have its outcomes filled in, while blood_ and
 * inField_ follow the fight so that later steps are checked against its current state. A failed
 * check doesn't stop the building: need() keeps the first complaint. Cells stay 0 to 17 in here,
 * and only bytes() converts them.
 */
#include "server/Report.h"

#include <algorithm>
#include <cstdlib>

namespace loopback {

namespace {

enum StepType { kAttack = 1, kSkill = 2, kEffect = 3, kReinforcement = 4 };
// What becomes of a fighter in an outcome; 0 stands for none of these.
enum State { kDies = 1, kEnters = 2, kLeaves = 3 };

bool isCell(int cell) { return cell >= 0 && cell < 18; }

}  // namespace

// Later failures are dropped, since they often just follow from the first. The number is the count
// of steps stored at that moment, so a check made before step() appends shows one less than a
// check made after it.
void Report::need(bool condition, const char* what, int cell) {
    if (!condition && fault_.empty())
        fault_ = "step " + std::to_string(actions_.size()) + ": " + what + " " + std::to_string(cell);
}

void Report::add(int cell, int general, int skill, int level, int blood) {
    need(isCell(cell) && !known_[std::clamp(cell, 0, 17)], "two fighters in cell", cell);
    if (!isCell(cell)) return;
    RECORD::GeneralsRecord fighter;
    fighter.code = general;
    fighter.position = static_cast<std::uint8_t>(cell);
    fighter.blood = blood;
    fighter.skillCode = skill;
    fighter.level = level;
    // The integer division picks the side: cell 4 goes to list 0, cell 12 to list 1. The position
    // keeps the full cell number until bytes().
    fighters_[cell / 9].push_back(fighter);
    known_[cell] = true;
    inField_[cell] = blood > 0;
    blood_[cell] = blood;
    skill_[cell] = skill;
}

// The reference points into actions_, so a caller must finish filling the action before another
// step is appended, which may move the elements.
RECORD::ActionRecord& Report::step(int second, int type, int actor, int code) {
    need(isCell(actor) && known_[actor], "no actor in cell", actor);
    // bytes() writes the second as a signed byte, hence the limit of 127. Times may repeat but
    // never go back.
    need(second >= 0 && second <= 127 && (actions_.empty() || actions_.back().time <= float(second)), "time", second);
    // The count of steps is sent in one byte. The check comes before the append, so the 255th step
    // still passes.
    need(actions_.size() < 255, "too many steps", int(actions_.size()));
    RECORD::ActionRecord action;
    action.time = static_cast<float>(second);
    action.type = static_cast<std::int8_t>(type);
    action.position = static_cast<std::int8_t>(actor);
    action.code = code;
    return actions_.emplace_back(action);
}

// Applies the hits in their order and records an outcome for each. A hit on an unknown cell is
// noted as a fault and left out.
void Report::settle(RECORD::ActionRecord& to, const std::vector<Hit>& hits) {
    need(!hits.empty(), "no outcome for", to.position);
    for (const Hit& hit : hits) {
        if (!isCell(hit.cell) || !known_[hit.cell]) {
            need(false, "nobody in cell", hit.cell);
            continue;
        }
        // Checked before the blood changes, so the deadly hit itself passes, but a second hit on
        // the same fighter in this step doesn't.
        need(stands(hit.cell), "already fallen in cell", hit.cell);
        blood_[hit.cell] += hit.value;
        RECORD::SettlementRecord outcome;
        outcome.position = static_cast<std::uint8_t>(hit.cell);
        // With 40 blood and a value of -50 he is left at -10 and dies. The negative rest stays,
        // and inField_ stays true, which keeps a fallen fighter from being called in by
        // reinforce().
        outcome.state = blood_[hit.cell] <= 0 ? kDies : 0;
        outcome.miss = hit.miss;
        outcome.critical = hit.critical;
        outcome.kind = static_cast<std::int8_t>(hit.buff);
        outcome.value = hit.value;
        to.settlements.push_back(outcome);
    }
}

// Lists whom the actor strikes at, then lets settle() change the blood. Hits with target false
// skip the list but still get their outcome.
void Report::strike(RECORD::ActionRecord& to, const std::vector<Hit>& hits) {
    need(stands(to.position), "a fallen actor in cell", to.position);
    for (const Hit& hit : hits) {
        if (!hit.target) continue;
        // A guard steps in front of somebody, so another target has to be listed before him.
        need(!hit.guard || !to.defenders.empty(), "the first target is a guard in cell", hit.cell);
        // ownSkill() makes both sides comparable: 1006 and 6006 both count as the shield. Answers
        // other than the shield pass unchecked.
        need(ownSkill(hit.answer) != kSkillShield || ownSkill(skill_[hit.cell]) == kSkillShield, "no shield in cell",
             hit.cell);
        RECORD::RefenseRecord target;
        target.position = static_cast<std::uint8_t>(hit.cell);
        target.protect = hit.guard;
        target.code = hit.answer;
        to.defenders.push_back(target);
    }
    need(!to.defenders.empty(), "nobody to strike at for", to.position);
    settle(to, hits);
}

void Report::attack(int second, int actor, const std::vector<Hit>& hits) {
    strike(step(second, kAttack, actor, 0), hits);
}

void Report::charmedAttack(int second, int actor, const std::vector<Hit>& hits) {
    strike(step(second, kAttack, actor, kSkillStartle), hits);
}

// The single hit on himself carries no blood and no buff; it is there because settle() demands at
// least one outcome.
void Report::startle(int second, int actor) { effect(second, actor, kSkillStartle, {{.cell = actor}}); }

void Report::skill(int second, int actor, int code, const std::vector<Hit>& hits) {
    strike(step(second, kSkill, actor, code), hits);
}

void Report::effect(int second, int actor, int code, const std::vector<Hit>& hits) {
    need(code > 0, "an effect without a code", code);
    settle(step(second, kEffect, actor, code), hits);
}

void Report::reinforce(int second, int in, int blood, int out) {
    auto& action = step(second, kReinforcement, in, 0);
    // Known but not in the field means waiting. Somebody who left earlier can therefore come back,
    // with the blood given here.
    need(isCell(in) && known_[in] && !inField_[in] && blood > 0, "nobody waits in cell", in);
    if (out >= 0) {
        need(isCell(out) && stands(out), "nobody to leave in cell", out);
        RECORD::SettlementRecord leaves;
        leaves.position = static_cast<std::uint8_t>(out);
        leaves.state = kLeaves;
        action.settlements.push_back(leaves);
        inField_[out] = false;
    }
    RECORD::SettlementRecord enters;
    enters.position = static_cast<std::uint8_t>(in);
    enters.state = kEnters;
    enters.value = blood;
    action.settlements.push_back(enters);
    inField_[in] = true;
    blood_[in] = blood;
}

void Report::transferLife(int second, int fallen, int giver, int blood) {
    // Dividing and multiplying by 5000 keeps only the side's offset: a skill of 6031 gives 5000 +
    // 1031, one of 1031 gives 0 + 1031.
    auto& action = step(second, kEffect, fallen, skill_[fallen] / 5000 * 5000 + kSkillLifeTransfer);
    need(blood_[fallen] <= 0 && blood > 0, "nobody to raise in cell", fallen);
    // The giver must keep at least 1: with 100 blood he can give 99.
    need(stands(giver) && blood_[giver] > blood, "too little to give in cell", giver);
    RECORD::RefenseRecord target;
    target.position = static_cast<std::uint8_t>(giver);
    action.defenders.push_back(target);
    // The risen one comes first: the client takes from the others what he got.
    for (const int cell : {fallen, giver}) {
        // Written here and not through settle(), which would report the risen one as already
        // fallen.
        RECORD::SettlementRecord outcome;
        outcome.position = static_cast<std::uint8_t>(cell);
        outcome.value = cell == fallen ? blood : -blood;
        action.settlements.push_back(outcome);
    }
    blood_[fallen] = blood;
    blood_[giver] -= blood;
}

void Report::jumpTalisman(int second, int actor, int from, int to) {
    std::vector<Hit> hits;
    // The old holder loses the buff before the new one wins it. Both must still stand, as settle()
    // checks.
    if (from >= 0) hits.push_back({.cell = from, .buff = -kTalisman});
    hits.push_back({.cell = to, .buff = kTalisman});
    need(from != to, "the talisman stays in cell", to);
    effect(second, actor, skill_[actor] / 5000 * 5000 + kSkillTalisman, hits);
}

// Goes past strike(), so the step has no targets; the partners appear only as outcomes, in the
// order given.
void Report::joint(int second, int actor, const std::vector<int>& partners, int buff) {
    need(ownSkill(skill_[actor]) == kSkillLastWish, "no strategist in cell", actor);
    std::vector<Hit> hits;
    for (const int cell : partners) hits.push_back({.cell = cell, .buff = buff});
    settle(step(second, kSkill, actor, skill_[actor]), hits);
}

// The order of the writes is the format: key, names, stars, rewards, attackers, defenders, then
// the steps with their targets and outcomes. Each list of fighters, steps, targets or outcomes
// follows its count in one byte.
std::vector<std::uint8_t> Report::bytes(std::uint64_t key) const {
    // On the wire both sides count their cells from 0, and a byte says whose cell it is: 0 the defenders'.
    const auto cell = [](int position) { return static_cast<std::uint8_t>(position % 9); };
    // Cell 4 becomes cell 4 of side 1, cell 12 becomes cell 3 of side 0.
    const auto side = [](int position) { return static_cast<std::int8_t>(position < 9); };

    MemWR out;
    std::string names[] = {attackerName, defenderName};
    out.writeType(key);
    for (auto& name : names) out.writeFields(wire::text<16>(name), wire::gap<16>);
    out.writeType(static_cast<std::int8_t>(stars));
    out.writeList<std::uint8_t>(rewards);
    for (const auto& fighters : fighters_) {
        out.writeType(static_cast<std::uint8_t>(fighters.size()));
        // Taken by value, here and for targets and outcomes below, because the position is
        // rewritten for sending while the report keeps its own. A fighter needs no side: the list
        // he is in tells it.
        for (auto fighter : fighters) {
            fighter.position = cell(fighter.position);
            fighter.write(out);
        }
    }
    out.writeType(static_cast<std::uint8_t>(actions_.size()));
    for (const auto& action : actions_) {
        out.writeFields(static_cast<std::int8_t>(action.time), action.type, cell(action.position),
                        side(action.position), action.code);
        out.writeType(static_cast<std::uint8_t>(action.defenders.size()));
        for (auto target : action.defenders) {
            // The side has to be taken first; after the next line the position is below 9 for
            // everybody.
            target.side = side(target.position);
            target.position = cell(target.position);
            target.write(out);
        }
        out.writeType(static_cast<std::uint8_t>(action.settlements.size()));
        for (auto outcome : action.settlements) {
            outcome.side = side(outcome.position);
            outcome.position = cell(outcome.position);
            outcome.write(out);
        }
    }
    return {out.getMemData(), out.getMemData() + out.getWriteLength()};
}

}  // namespace loopback
