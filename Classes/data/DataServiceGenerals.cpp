/*
 * Holds the player's generals and the table of their base values, and turns server data or monster
 * rows into complete general records. initGeneralInfoList has to fill the table first, since
 * names, skills and computed stats are looked up there by code. addGeneral builds a record through
 * LoadGeneralToGeneral, then either appends it or merges it into one already held. Generals on
 * offer wait in a separate map as raw server data, under a key the caller chooses.
 */
#include <algorithm>
#include <tuple>

#include "base/AttackFormula.h"
#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "data/DataService.h"
#include "scene/warscene/WarGloableFun.h"
#include "tool/GeneralCfgUtils.h"
#include "tool/HierarchyCfgUtils.h"
#include "tool/MonsterCfgUtils.h"

namespace {

/// The best first; of equals the one won first.
bool ICmpMuls(const GeneralModule* a, const GeneralModule* b) {
    // Swapping a and b turns a key round: hierarchy, level and promoteLevel run from high to low,
    // sortValue from low to high. Hierarchy decides first, so hierarchy 5 at level 10 comes before
    // hierarchy 4 at level 60.
    return std::tie(b->hierarchy, b->level, a->sortValue, b->promoteLevel) <
           std::tie(a->hierarchy, a->level, b->sortValue, a->promoteLevel);
}

}  // namespace

// Overwrites the fields it knows and leaves the tag alone.
void DataService::LoadGeneralToGeneral(const LOAD_GENERALS::DOWN_DATA& data, GeneralModule* out) {
    out->generalCode = data.generalCode;
    out->level = data.level;
    out->hierarchy = static_cast<std::int8_t>(data.hierarchy);
    out->freePoints = data.freePoints;
    out->powerPoints = data.powerPoints;
    out->healthPoints = data.healthPoints;
    out->agilityPoints = data.agilityPoints;
    out->exp = data.exp;
    out->assistSkillCode = data.assistSkillCode;
    out->refineSkillCode = data.refineSkillCode;
    out->promoteLevel = data.promoteLevel;
    out->sortValue = data.sortValue;

    // Without a base entry the computed stats, name and description keep what the target held, and
    // tecCode below becomes -1.
    if (const GeneralBase* base = getGeneralsInfo(data.generalCode)) {
        // The three attributes come first because the values below are computed from them. A base
        // power of 50 with 12 points gives 62.
        out->power = limitedSum(base->power, data.powerPoints);
        out->health = limitedSum(base->health, data.healthPoints);
        out->agility = limitedSum(base->agility, data.agilityPoints);
        out->speed = AttackFormula::computeSpeedVal(out->agility);
        out->dodge = AttackFormula::computeDodge(out->agility);
        out->attack = AttackFormula::computeAttack(out->power);
        out->crit = AttackFormula::computeCrit(out->power);
        out->blood = AttackFormula::computeBlood(out->health, 1);
        out->defense = AttackFormula::computeDefense(out->health, 1);
        out->name = base->name;
        out->typeName = base->typeName;
        out->description = base->description;
        out->basePower = base->power;
        out->baseHealth = base->health;
        out->baseAgility = base->agility;
    }
    out->tecCode = getTecCode(data.generalCode);
    out->skillName = WarGloableFun::getInstance()->getSkillNameCode(out->tecCode);
}

void DataService::addGeneral(const LOAD_GENERALS::DOWN_DATA& data, int tag) {
    GeneralModule general;
    LoadGeneralToGeneral(data, &general);
    general.tag = tag;
    const GeneralBase* base = getGeneralsInfo(data.generalCode);
    // Code 0 means that no assist skill is set, so the general gets the default from the table.
    if (base && general.assistSkillCode == 0) general.assistSkillCode = base->defaultAssistSkill;

    // A held general of hierarchy 3 is merged with an incoming 4. A held 5 is not matched by an
    // incoming 4, which then becomes an entry of its own.
    const auto found = std::find_if(generals_.begin(), generals_.end(), [&general](const GeneralModule* held) {
        return held->generalCode == general.generalCode && held->hierarchy <= general.hierarchy;
    });
    if (found == generals_.end()) {
        generals_.push_back(own(std::move(general)));
        return;
    }
    GeneralModule* held = *found;
    // What the player has built up is carried over from the held record; hierarchy, sortValue and
    // tag come from the new one.
    general.level = held->level;
    general.exp = held->exp;
    general.assistSkillCode = held->assistSkillCode;
    general.refineSkillCode = held->refineSkillCode;
    general.promoteLevel = held->promoteLevel;
    general.freePoints = held->freePoints;
    general.powerPoints = held->powerPoints;
    general.healthPoints = held->healthPoints;
    general.agilityPoints = held->agilityPoints;
    *held = std::move(general);  // in place: open windows point to it
    // Moves the merged general to the end, where a new one would stand: A, B, C with A merged
    // becomes B, C, A. Only pointers move.
    std::rotate(found, found + 1, generals_.end());
}

// Monster stats are taken from the row as they are, with no formula and no base table. Fields
// without a counterpart there, such as experience and points, keep their values.
void DataService::MonsterGeneralToGeneral(const MonsterItemCfgInfo& row, GeneralModule* out) {
    out->generalCode = row.generalsCode;
    out->name = row.name;
    out->tecCode = row.fskillcode;
    out->skillName = WarGloableFun::getInstance()->getSkillNameCode(out->tecCode);
    out->assistSkillCode = row.sSkillCode;
    out->level = row.level;
    out->hierarchy = static_cast<std::int8_t>(row.hierarchy);
    out->power = row.power;
    out->health = row.health;
    out->agility = row.agility;
    out->attack = row.attack;
    out->crit = row.crit;
    out->blood = row.blood;
    out->defense = row.defense;
    out->speed = row.speed;
    out->dodge = row.dodge;
}

// Reorders the pointers in the live list, so indexes into it change while the records stay where
// they are. Generals equal in all four keys may come out in either order.
void DataService::sortGenerals() { std::sort(generals_.begin(), generals_.end(), ICmpMuls); }

// Null for an unknown code, and for every code until the table is loaded.
const GeneralBase* DataService::getGeneralsInfo(int code) const { return findKey(generalInfos_, code); }

int DataService::getTecCode(int code) const {
    const GeneralBase* base = getGeneralsInfo(code);
    return base ? base->skillCode : -1;
}

std::string DataService::getGeneralName(int code) const {
    const GeneralBase* base = getGeneralsInfo(code);
    return base ? base->name : "";
}

void DataService::initGeneralInfoList() {
    // Copies the table once. Later calls do nothing, so pointers from getGeneralsInfo stay valid.
    if (generalInfos_.empty()) generalInfos_ = *GeneralCfgUtils::shareInstance()->getGeneralCfgInfo();
}

bool DataService::modifyGeneralExp(int code, int exp) {
    const auto held = std::find_if(generals_.begin(), generals_.end(),
                                   [code](const GeneralModule* general) { return general->generalCode == code; });
    if (held == generals_.end()) return false;
    GeneralModule* general = *held;
    // The cap is one and a half times the role's level, with halves rounded up: role level 5 gives
    // 8, level 4 gives 6.
    const int highest = truncated<int>(gameRole_.level * 1.5 + 0.5);
    general->exp = limitedSum(general->exp, exp);
    GlobalFunction::computerLvWithExp(general->level, highest, general->exp);
    const HierarchyCfgInfo* rank = HierarchyCfgUtils::shareInstance()->getCurrentHierarchyCfgInfo(general->hierarchy);
    if (rank) {
        // Free points are worked out afresh from the level, so this must follow the level update.
        // At level 11 with a randomProperty of 3, 30 points are earned; with 20 already assigned,
        // 10 remain. Without a rank entry the old number stays.
        general->freePoints = truncated<int>((general->level - 1.0) * rank->randomProperty - general->healthPoints -
                                             general->powerPoints - general->agilityPoints);
    }
    return true;
}

void DataService::addBuyingGeneral(const LOAD_GENERALS::DOWN_DATA& data, int key) {
    // An offer already stored under the key is kept; to replace it, delete it first.
    buyingGenerals_.emplace(key, data);
}

void DataService::delBuyingGeneral(int key) { buyingGenerals_.erase(key); }

LOAD_GENERALS::DOWN_DATA* DataService::getBuyingGeneral(int key) { return findKey(buyingGenerals_, key); }

void DataService::swapGenrals(GeneralModule* to, const GeneralModule* from) {
    if (!to || !from) return;
    // Copies one way, so the source stays unchanged. The target's skill fields are put into the
    // copy before it overwrites them.
    GeneralModule copy = *from;
    copy.tecCode = to->tecCode;  // his own skill stays
    copy.skillName = to->skillName;
    *to = std::move(copy);
}
