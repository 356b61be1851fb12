/*
 * Reads what the seals need and do from three tables, and combines this with the player's record
 * to answer what can be unlocked or raised and how strong a formation is. The tables stay fixed
 * after loading, while levels, silver and formations are read from the role on each call, so
 * answers follow the record. Battle power goes through the getBattlePower overloads, which find
 * each general's seal and how many share its kind, and then sum _getBattlePower over the generals.
 * There the seal's effects are weakened, multiplied by its level and given to AttackFormula with
 * the general's own values.
 */
#include "tool/tool_war/MintMarkCfgUtils.h"

#include <algorithm>

#include "base/AttackFormula.h"
#include "base/Format.h"
#include "engine/base/Log.h"
#include "game/Game.h"
#include "tool/ChaptersInfoUtils.h"

using engine::expect;

namespace {

constexpr int kFirstMaterial = 4101;  // raises the first kind; the others follow

bool isKind(int type) { return type > mmt_none && type < mmt_count; }
// Guards the index into a cell's mint_mark, so a layer has to pass here before it is used there.
bool isLayer(int layer) { return layer == mmet_tian || layer == mmet_di; }
bool isFormation(int mode) { return mode == em_attack || mode == em_defence; }

/// The last one counts when a kind is there twice.
const MINT_MARK_DATA* findSeal(MintMarkType type) {
    const auto& seals = role()->mint_marks;
    const auto found =
        std::find_if(seals.rbegin(), seals.rend(), [type](const auto& seal) { return seal.type == type; });
    return found == seals.rend() ? nullptr : &*found;
}

// Any mode but em_attack reads the defence setting, so callers check the mode first. The stored
// number is cast unchecked; the callers' isLayer test catches a bad one.
MintMark_Embattle_Type layerInForce(EMBATTLE_MODE mode) {
    return static_cast<MintMark_Embattle_Type>(mode == em_attack ? role()->attack_use_mint_mark_type
                                                                 : role()->defence_use_mint_mark_type);
}

}  // namespace

MintMarkCfgUtils* MintMarkCfgUtils::getInstance() { return shared<MintMarkCfgUtils>(); }

// mint-mark.xml has to be read before markLv.xml, because the silver for a level is worked out
// from use_silver.
void MintMarkCfgUtils::_initConfigFile() {
    readRows("mint-mark_unlock.xml", [this](XmlRow row) {
        MintMarkUnLock unlock;
        for (XmlRow need : row) unlock.needs.push_back({need.number("type"), need.number("value")});
        unlocks_.emplace(getMintMarkType(row.text("type")), std::move(unlock));
    });
    bool settings = true;  // in the first row
    readRows("mint-mark.xml", [&](XmlRow row) {
        if (settings) {
            settings = false;
            cfg_.use_silver = row.number("use_silver");
            for (XmlRow less : row) cfg_.lessRates.push_back({less.number("num"), less.decimal("rate")});
            // Leaves only this call; the rows after it are then read as seals.
            return;
        }
        std::vector<MintMarkEffect> effects;
        for (XmlRow effect : row) {
            effects.push_back({static_cast<GENERAL_ATRRTIBUTE>(effect.number("type")), effect.number("data")});
        }
        cfg_.markEffects.emplace(getMintMarkType(row.text("type")), std::move(effects));
    });
    readRows("markLv.xml", [this](XmlRow row) {
        const int material = row.number("materialNum");
        // Silver is the material times the price of one piece: 10 pieces at 200 cost 2000. The key
        // is the level the seal has now, not the one it reaches.
        cfg_.levelUpNeeds.emplace(row.number("markLv"), MintMarkLevelUpNeed{material, material * cfg_.use_silver});
    });
}

MintMarkType MintMarkCfgUtils::getMintMarkType(const std::string& name) {
    // Only a single character can name a kind: "3" gives 3, while "12" or "" gives 0, fails the
    // check and ends up as kind 1. While loading, such a row is dropped if kind 1 is there
    // already, as emplace keeps the first.
    const int type = name.size() == 1 ? name[0] - '0' : 0;
    if (!expect(isKind(type), "MintMarkCfgUtils::getMintMarkType", "not find type by name!")) return MintMarkType(1);
    return static_cast<MintMarkType>(type);
}

// --- The player's seals ---

int MintMarkCfgUtils::getMintMarkLevel(MintMarkType type) const {
    const MINT_MARK_DATA* seal = findSeal(type);
    return seal ? seal->level : 0;
}

float MintMarkCfgUtils::getMintMarkProgress(MintMarkType type) const {
    const MINT_MARK_DATA* seal = findSeal(type);
    return seal ? seal->progress : 0;
}

// Both pointers are usable only when this returns true. With a wrong layer `codes` is already set
// but `types` is not.
bool MintMarkCfgUtils::getEmbattleSetting(EMBATTLE_MODE mode, MintMark_Embattle_Type layer, const int*& codes,
                                          const int*& types) const {
    constexpr const char* kName = "MintMarkCfgUtils::getEmbattleSetting";
    if (!expect(isFormation(mode), kName, "error type!")) return false;
    const bool attack = mode == em_attack;
    codes = (attack ? role()->attack_code : role()->defence_code).data();
    if (!expect(isLayer(layer), kName, "error type")) return false;
    const auto& tian = attack ? role()->attack_tian : role()->defence_tian;
    const auto& di = attack ? role()->attack_di : role()->defence_di;
    types = (layer == mmet_tian ? tian : di).data();
    return true;
}

const MintMarkUnLock* MintMarkCfgUtils::getUnlockInfo(MintMarkType type) const {
    const MintMarkUnLock* unlock = findKey(unlocks_, type);
    expect(unlock, "MintMarkCfgUtils::getUnlockInfo", "not find unlock info by type!");
    return unlock;
}

// A kind without a row can't be unlocked, but one whose row lists no conditions can, since all_of
// holds for an empty list. Whether the seal is unlocked already isn't looked at.
bool MintMarkCfgUtils::canMintMarkUnlock(MintMarkType type) const {
    const MintMarkUnLock* unlock = getUnlockInfo(type);
    return unlock && std::ranges::all_of(unlock->needs, [this](const auto& need) { return _canMintMarkUnloc(&need); });
}

// The silver is only compared here, not spent. An unknown type counts as a condition that isn't
// met and so keeps the seal locked.
bool MintMarkCfgUtils::_canMintMarkUnloc(const MintMarkUnLockNeed* need) const {
    switch (need->type) {
        case 1:
            return role()->level >= need->value;
        case 2:
            return ChaptersInfoUtils::shareInstance()->isPass(need->value);
        case 3:
            return role()->getSliver() >= need->value;
    }
    return expect(false, "MintMarkCfgUtils::_canMintMarkUnloc", "error type!");
}

int MintMarkCfgUtils::getMintMarkCodeByType(MintMarkType type) {
    if (!expect(isKind(type), "MintMarkCfgUtils::getMintMarkCodeByType", "error type!")) return 0;
    // Kind 1 gives 4101 and kind 3 gives 4103, so the materials' codes must follow the order of
    // the kinds without gaps.
    return kFirstMaterial + type - 1;
}

// A locked seal has level 0 and is looked up under that key like any other. Without a row it
// returns false and leaves both outputs as they were.
bool MintMarkCfgUtils::getMintMarkLevelUpNeed(MintMarkType type, int& material, int& silver) const {
    const int level = getMintMarkLevel(type);
    const MintMarkLevelUpNeed* need = findKey(cfg_.levelUpNeeds, level);
    if (!need) {
        engine::log("Quelta-Warning: not find mint-mark level up need by key(level) %d", level);
        return false;
    }
    material = need->materialNum;
    silver = need->silver;
    return true;
}

// With a valid kind, false and nothing lacking means that there is no further level. If 10 pieces
// and 2000 silver are needed and the player has 4 and 5000, 6 pieces and 0 silver are lacking.
bool MintMarkCfgUtils::canMintMarkLevelUp(MintMarkType type, int& lackMaterial, int& lackSilver) const {
    const int code = getMintMarkCodeByType(type);
    if (code <= 0) return false;
    lackMaterial = lackSilver = 0;
    int material, silver;
    if (!getMintMarkLevelUpNeed(type, material, silver)) return false;  // the highest level
    lackMaterial = std::max(0, material - game()->getPropCnt(code));
    lackSilver = std::max(0, silver - role()->getSliver());
    return lackMaterial == 0 && lackSilver == 0;
}

// --- Effects ---

const std::vector<MintMarkEffect>* MintMarkCfgUtils::getMintMarkEffect(MintMarkType type) const {
    const auto* effects = findKey(cfg_.markEffects, type);
    expect(effects, "MintMarkCfgUtils::getMintMarkEffect", "not find MintMarkEffect by type!");
    return effects;
}

std::vector<MintMarkEffect> MintMarkCfgUtils::getMintMarkEffectByWeaken(MintMarkType type, int count) const {
    const auto* found = getMintMarkEffect(type);
    if (!found) return {};
    // Stays 0, which is full strength, when no row has exactly this count; there is no falling
    // back to the nearest one. If several rows match, the last counts.
    float rate = 0;
    for (const MintMarkLessRate& less : cfg_.lessRates) {
        if (less.num == count) rate = less.rate;
    }
    // Works on a copy, so that the table itself isn't weakened. With a rate of 0.25 an effect of
    // 40 becomes 30.
    std::vector<MintMarkEffect> effects = *found;
    for (MintMarkEffect& effect : effects) {
        effect.data = truncated<int>(static_cast<float>(effect.data) * (1 - rate));
    }
    return effects;
}

std::string MintMarkCfgUtils::getStringByType(GENERAL_ATRRTIBUTE type) {
    static constexpr const char* kWords[] = {"暴击", "攻击", "防御", "生命", "速度"};
    const bool known = type >= ga_crit && type <= ga_speed;
    if (!expect(known, "MintMarkCfgUtils::getStringByType", "is error effect_type!")) return {};
    // The words must stand in the order of the enum from ga_crit to ga_speed, whose values have to
    // follow each other without gaps.
    return kWords[type - ga_crit];
}

// Changes the general in place by the amount as given. Neither the seal's level nor the weakening
// is applied here, so the caller has to work them in before.
void MintMarkCfgUtils::_addGeneralEffect(GeneralModule* general, MintMarkEffect effect) {
    switch (effect.type) {
        case ga_crit:
            general->crit += effect.data;
            break;
        case ga_attack:
            general->power += effect.data;
            break;
        case ga_defense:
            general->defense += effect.data;
            break;
        case ga_health:
            general->health += effect.data;
            break;
        case ga_speed:
            general->agility += effect.data;
            break;
        default:
            expect(false, "MintMarkCfgUtils::_addGeneralEffect", "is error effect_type!");
    }
    engine::log("_addGeneralPromote type: %d count: %d", effect.type, effect.data);
}

// --- Battle power ---

int MintMarkCfgUtils::_getBattlePower(const GeneralModule* general, MintMarkType type, int count) const {
    // The general himself stays unchanged; the seal's effects only join the list for the formula.
    // Weakening comes before the level: 40 weakened by 0.25 is 30, which at level 3 adds 90. A
    // locked seal has level 0 and so adds nothing.
    if (!expect(general, "MintMarkCfgUtils::_getBattlePower", "general is nil")) return 0;
    std::vector<BattleFormulaInfo> values{
        {ga_agility, general->agility}, {ga_power, general->power}, {ga_health, general->health}};
    if (type != mmt_none) {
        const int level = getMintMarkLevel(type);
        for (const MintMarkEffect& effect : getMintMarkEffectByWeaken(type, count)) {
            values.push_back({effect.type, effect.data * level});
        }
    }
    return AttackFormula::computeFirePower(&values, general->level);
}

int MintMarkCfgUtils::_getBattlePower(int generalCode, MintMarkType type, int count) const {
    if (generalCode <= 0) return 0;
    const GeneralModule* general = game()->getGeneral(generalCode);
    if (!general) {  // no mistake of ours: formation and generals come in two replies, and one may fail
        engine::log("not find general by code %d", generalCode);
        return 0;
    }
    return _getBattlePower(general, type, count);
}

int MintMarkCfgUtils::getUseGeneralCount(MintMark_Embattle_Type layer, const std::vector<Embattle_Set>* cells,
                                         MintMarkType type) {
    constexpr const char* kName = "MintMarkCfgUtils::getUseGeneralCount";
    // Comes before the check of the cells, because getBattlePower for a list of generals passes
    // null cells together with mmt_none.
    if (type == mmt_none) return 0;
    if (!expect(cells, kName, "pvec_embattle_set is nil")) return 0;
    if (!expect(isLayer(layer), kName, "m_e_type is error!")) return 0;
    // Empty cells may still carry a seal, so only those with a general count.
    return static_cast<int>(std::ranges::count_if(
        *cells, [&](const Embattle_Set& cell) { return cell.code > 0 && cell.mint_mark[layer].type == type; }));
}

int MintMarkCfgUtils::getBattlePower(EMBATTLE_MODE mode, const std::vector<Embattle_Set>* cells,
                                     int& generalCount) const {
    if (!expect(isFormation(mode), "MintMarkCfgUtils::getBattlePower", "error type!")) return 0;
    return getBattlePower(mode, layerInForce(mode), cells, generalCount);
}

// The power depends on the layer and the cells alone, not on the mode. Sharing is counted over the
// whole formation, so three generals with one kind are each weakened by the rate for three.
int MintMarkCfgUtils::getBattlePower(EMBATTLE_MODE, MintMark_Embattle_Type layer,
                                     const std::vector<Embattle_Set>* cells, int& generalCount) const {
    if (!expect(isLayer(layer), "MintMarkCfgUtils::getBattlePower", "error type")) return 0;
    generalCount = 0;
    int power = 0;
    for (const Embattle_Set& cell : *cells) {
        if (cell.code <= 0) continue;
        const MintMarkType type = cell.mint_mark[layer].type;
        power += _getBattlePower(cell.code, type, getUseGeneralCount(layer, cells, type));
        // Counts an occupied cell even if its general isn't found and adds 0 to the power.
        ++generalCount;
    }
    return power;
}

int MintMarkCfgUtils::getBattlePowerCurrent(EMBATTLE_MODE mode, int& generalCount) const {
    const bool known = expect(isFormation(mode), "MintMarkCfgUtils::getBattlePowerCurrent", "error type!");
    // With a wrong mode the layer is only a filler: getEmbattleSetting then refuses the mode, and
    // the unset pointers are never read.
    const MintMark_Embattle_Type layer = known ? layerInForce(mode) : mmet_tian;
    const int* codes;
    const int* types;
    return getEmbattleSetting(mode, layer, codes, types) ? getBattlePower(layer, codes, types, generalCount) : 0;
}

int MintMarkCfgUtils::getBattlePower(MintMark_Embattle_Type layer, const int* codes, const int* types,
                                     int& generalCount) const {
    if (!expect(isLayer(layer), "MintMarkCfgUtils::getBattlePower", "error type")) return 0;
    generalCount = 0;
    int power = 0;
    std::vector<Embattle_Set> taken;  // each general shares his seal with those before him only
    // Both arrays must hold nine entries; a code below 1 marks an empty place.
    for (int i = 0; i < 9; ++i) {
        if (codes[i] < 1) continue;
        const auto type = static_cast<MintMarkType>(types[i]);
        // The general has to be in the list before the count, so that he is counted himself. Of
        // three with one kind the first is rated with 1, the second with 2 and the third with 3.
        // The reference holds only until the next emplace_back, so it mustn't be kept beyond this
        // round.
        Embattle_Set& cell = taken.emplace_back(Embattle_Set{.code = codes[i]});
        cell.mint_mark[layer].type = type;
        power += _getBattlePower(codes[i], type, getUseGeneralCount(layer, &taken, type));
        ++generalCount;
    }
    return power;
}

int MintMarkCfgUtils::getBattlePower(const std::vector<GeneralModule>* generals, MintMark_Embattle_Type layer,
                                     const std::vector<Embattle_Set>* cells) const {
    if (!expect(isLayer(layer), "MintMarkCfgUtils::getBattlePower", "mint_mark_embattle_type is error!")) return 0;
    int power = 0;
    for (std::size_t i = 0; i < generals->size(); ++i) {
        // Generals and cells are paired by position, not by code, so both lists must have the same
        // order. A general beyond the last cell counts without a seal.
        const MintMarkType type = cells && i < cells->size() ? (*cells)[i].mint_mark[layer].type : mmt_none;
        power += _getBattlePower(&(*generals)[i], type, getUseGeneralCount(layer, cells, type));
    }
    return power;
}
