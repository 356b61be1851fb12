#include "tool/tool_war/MintMarkCfgUtils.h"

#include "game/NotBuilt.h"

MintMarkCfgUtils* MintMarkCfgUtils::getInstance() {
    static MintMarkCfgUtils instance;
    return &instance;
}

void MintMarkCfgUtils::_initConfigFile() {}

MintMarkType MintMarkCfgUtils::getMintMarkType(const std::string&) {
    notBuilt("getMintMarkType");
    return MintMarkType(1);
}
int MintMarkCfgUtils::getMintMarkLevel(MintMarkType) const {
    notBuilt("getMintMarkLevel");
    return 0;
}
float MintMarkCfgUtils::getMintMarkProgress(MintMarkType) const {
    notBuilt("getMintMarkProgress");
    return 0;
}
bool MintMarkCfgUtils::getEmbattleSetting(EMBATTLE_MODE, MintMark_Embattle_Type, const int*&, const int*&) const {
    notBuilt("getEmbattleSetting");
    return false;
}
const MintMarkUnLock* MintMarkCfgUtils::getUnlockInfo(MintMarkType type) const { return findKey(unlocks_, type); }
bool MintMarkCfgUtils::canMintMarkUnlock(MintMarkType) const {
    notBuilt("canMintMarkUnlock");
    return false;
}
bool MintMarkCfgUtils::_canMintMarkUnloc(const MintMarkUnLockNeed*) const {
    notBuilt("_canMintMarkUnloc");
    return false;
}
int MintMarkCfgUtils::getMintMarkCodeByType(MintMarkType) {
    notBuilt("getMintMarkCodeByType");
    return 0;
}
bool MintMarkCfgUtils::getMintMarkLevelUpNeed(MintMarkType, int&, int&) const {
    notBuilt("getMintMarkLevelUpNeed");
    return false;
}
bool MintMarkCfgUtils::canMintMarkLevelUp(MintMarkType, int&, int&) const {
    notBuilt("canMintMarkLevelUp");
    return false;
}
const std::vector<MintMarkEffect>* MintMarkCfgUtils::getMintMarkEffect(MintMarkType type) const {
    return findKey(cfg_.markEffects, type);
}
std::vector<MintMarkEffect> MintMarkCfgUtils::getMintMarkEffectByWeaken(MintMarkType, int) const {
    notBuilt("getMintMarkEffectByWeaken");
    return {};
}
std::string MintMarkCfgUtils::getStringByType(GENERAL_ATRRTIBUTE) {
    notBuilt("getStringByType");
    return {};
}
void MintMarkCfgUtils::_addGeneralEffect(GeneralModule*, MintMarkEffect) { notBuilt("_addGeneralEffect"); }
int MintMarkCfgUtils::_getBattlePower(const GeneralModule*, MintMarkType, int) const {
    notBuilt("_getBattlePower");
    return 0;
}
int MintMarkCfgUtils::_getBattlePower(int, MintMarkType, int) const {
    notBuilt("_getBattlePower");
    return 0;
}
int MintMarkCfgUtils::getUseGeneralCount(MintMark_Embattle_Type, const std::vector<Embattle_Set>*, MintMarkType) {
    notBuilt("getUseGeneralCount");
    return 0;
}
int MintMarkCfgUtils::getBattlePower(EMBATTLE_MODE, const std::vector<Embattle_Set>*, int&) const {
    notBuilt("getBattlePower");
    return 0;
}
int MintMarkCfgUtils::getBattlePower(EMBATTLE_MODE, MintMark_Embattle_Type, const std::vector<Embattle_Set>*,
                                     int&) const {
    notBuilt("getBattlePower");
    return 0;
}
int MintMarkCfgUtils::getBattlePowerCurrent(EMBATTLE_MODE, int&) const {
    notBuilt("getBattlePowerCurrent");
    return 0;
}
int MintMarkCfgUtils::getBattlePower(MintMark_Embattle_Type, const int*, const int*, int&) const {
    notBuilt("getBattlePower");
    return 0;
}
int MintMarkCfgUtils::getBattlePower(const std::vector<GeneralModule>*, MintMark_Embattle_Type,
                                     const std::vector<Embattle_Set>*) const {
    notBuilt("getBattlePower");
    return 0;
}
