#pragma once

#include "data/GeneralModule.h"
#include "tool/XmlUtils.h"
#include "tool/tool_war/SealTypes.h"

/// A condition for unlocking a seal.
struct MintMarkUnLockNeed {
    int type = 0;  // 1 role level, 2 stage passed, 3 silver
    int value = 0;
};

struct MintMarkUnLock {
    std::vector<MintMarkUnLockNeed> needs;
};

struct MintMarkEffect {
    GENERAL_ATRRTIBUTE type{};
    int data = 0;  // for each level of the seal
};

/// Seals lose strength when several generals share their kind.
struct MintMarkLessRate {
    int num = 0;  // generals
    float rate = 0;
};

struct MintMarkLevelUpNeed {
    int materialNum = 0;
    int silver = 0;
};

struct MintMarkCfg {
    int use_silver = 0;  // for each piece of material
    std::vector<MintMarkLessRate> lessRates;
    std::map<MintMarkType, std::vector<MintMarkEffect>> markEffects;
    std::map<int, MintMarkLevelUpNeed> levelUpNeeds;  // by present level
};

/// The seals and what they do for a formation ("mint-mark.xml", "mint-mark_unlock.xml", "markLv.xml").
class MintMarkCfgUtils : public XmlUtils {
public:
    MintMarkCfgUtils() { _initConfigFile(); }
    static MintMarkCfgUtils* getInstance();
    static MintMarkType getMintMarkType(const std::string& name);

    // --- The player's seals ---

    /// 0: still locked.
    int getMintMarkLevel(MintMarkType type) const;
    bool isMintMarkUnlock(MintMarkType type) const { return getMintMarkLevel(type) > 0; }
    float getMintMarkProgress(MintMarkType type) const;
    /// Points at the nine generals of a formation and their seals in one layer, in the role's record.
    bool getEmbattleSetting(EMBATTLE_MODE mode, MintMark_Embattle_Type layer, const int*& codes,
                            const int*& types) const;

    const MintMarkUnLock* getUnlockInfo(MintMarkType type) const;
    bool canMintMarkUnlock(MintMarkType type) const;
    /// Whether one of the conditions holds.
    bool _canMintMarkUnloc(const MintMarkUnLockNeed* need) const;

    /// The material that raises the seal.
    static int getMintMarkCodeByType(MintMarkType type);
    bool getMintMarkLevelUpNeed(MintMarkType type, int& material, int& silver) const;
    /// Tells also what is missing.
    bool canMintMarkLevelUp(MintMarkType type, int& lackMaterial, int& lackSilver) const;

    const std::vector<MintMarkEffect>* getMintMarkEffect(MintMarkType type) const;
    /// As strong as they are when so many generals share the kind.
    std::vector<MintMarkEffect> getMintMarkEffectByWeaken(MintMarkType type, int count) const;
    static std::string getStringByType(GENERAL_ATRRTIBUTE type);
    static void _addGeneralEffect(GeneralModule* general, MintMarkEffect effect);

    // --- Battle power. `generalCount` receives the number of generals counted ---

    int _getBattlePower(const GeneralModule* general, MintMarkType type, int count) const;
    int _getBattlePower(int generalCode, MintMarkType type, int count) const;
    static int getUseGeneralCount(MintMark_Embattle_Type layer, const std::vector<Embattle_Set>* cells,
                                  MintMarkType type);
    /// Of a formation under edit, with the layer in force.
    int getBattlePower(EMBATTLE_MODE mode, const std::vector<Embattle_Set>* cells, int& generalCount) const;
    int getBattlePower(EMBATTLE_MODE mode, MintMark_Embattle_Type layer, const std::vector<Embattle_Set>* cells,
                       int& generalCount) const;
    /// Of the formation in the role's record.
    int getBattlePowerCurrent(EMBATTLE_MODE mode, int& generalCount) const;
    /// Of nine generals and their seals.
    int getBattlePower(MintMark_Embattle_Type layer, const int* codes, const int* types, int& generalCount) const;
    /// Of any generals; their seals stand in the cells, if there are any.
    int getBattlePower(const std::vector<GeneralModule>* generals, MintMark_Embattle_Type layer,
                       const std::vector<Embattle_Set>* cells) const;

private:
    void _initConfigFile();

    std::map<MintMarkType, MintMarkUnLock> unlocks_;
    MintMarkCfg cfg_;
};
