#pragma once

class MemWR;

/// The five kinds of seals: metal, wood, water, fire and earth. The tables call them "1" to "5".
enum MintMarkType : int {
    mmt_none = 0,
    mmt_jin = 1,
    mmt_mu = 2,
    mmt_shui = 3,
    mmt_huo = 4,
    mmt_tu = 5,
    mmt_count = 6,  // one past the last
};

/// The two layers of seals under a formation. One of them is in force.
enum MintMark_Embattle_Type : int {
    mmet_tian = 1,
    mmet_di = 2,
};

enum EMBATTLE_MODE : int {
    em_attack = 1,
    em_defence = 2,
};

/// What a seal raises, and what a general's battle power is made of.
enum GENERAL_ATRRTIBUTE : int {
    ga_crit = 1,
    ga_attack = 2,
    ga_defense = 3,
    ga_health = 4,
    ga_speed = 5,
    ga_power = 6,  // lifts attack and crit
    ga_dodge = 7,
    ga_agility = 8,  // lifts speed and dodge
};

/// One summand of a battle power.
struct BattleFormulaInfo {
    GENERAL_ATRRTIBUTE type;
    int value;
};

/// One seal of the player. 3 bytes on the wire.
struct MINT_MARK_DATA {
    signed char type = mmt_none;
    signed char level = 0;  // 0: still locked
    signed char progress = 0;

    void write(MemWR& out) const;
    bool read(MemWR& in);
};

/// One cell of a formation. A formation has nine of them.
struct Embattle_Set {
    struct Seal {
        int level = 0;
        MintMarkType type = mmt_none;
    };
    Seal mint_mark[3];  // by MintMark_Embattle_Type; the first isn't used
    int code = 0;       // the general's code, 0 or less for an empty cell
};
