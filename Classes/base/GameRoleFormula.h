#pragma once

/// Fixed curves for levels, streets and training. The game itself goes by the tables.
class GameRoleFormula {
public:
    /// Experience that completes a role's level.
    static unsigned computeRoleExp(unsigned level);
    /// Spends `count` points of stamina: adds their experience and raises the level. Always 0.
    static int expendMobility(unsigned& level, unsigned long long& exp, unsigned char count);
    static int getStreedRich(int n);
    static int computeProfitRate(int code, int n, unsigned count);
    /// Settles a training in steps of five minutes. `mode` is its rate, 0 once it has ended; times are in seconds since
    /// 1970. -1 when no training runs or the money doesn't last, which ends it.
    static int computeTrainExpAndMoney(signed char& mode, int& endTime, unsigned& level, int& lastTime,
                                       unsigned long long& exp, unsigned& money);
    /// Experience that completes a general's level.
    static unsigned computeGeneralsExp(unsigned level);
    static void computerGeneralsExp_SpeadGod_PerMin(unsigned level, unsigned& goldPerMinute,
                                                    unsigned long long& expPerMinute);
    static int computerPointWithLevel(unsigned level);
};
