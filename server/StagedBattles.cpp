#include "server/Battle.h"

namespace loopback {

namespace {

constexpr int kAttackUp = 1, kPoison = 7;

int skillOf(const Rules& rules, int general) {
    const auto* row = rules.general(general);
    return row ? row->skill : 0;
}

/// A general with that skill; enemies have codes and skills of their own, 5000 higher.
int master(const Rules& rules, int skill) {
    for (const auto& [code, general] : rules.generals())
        if (general.skill == skill && code / 5000 == skill / 5000) return code;
    return 0;
}

}  // namespace

Report tutorial(const Rules& rules) {
    Report report;
    report.attackerName = "刘备";
    report.defenderName = "张角";
    report.stars = 3;
    const int guanYu = 0, zhangFei = 1, zhaoYun = 2, strategist = 4;
    const int front = 9, middle = 10, rear = 11, sorcerer = 13, archer = 15;
    struct {
        int cell, general, blood;
    } const fighters[] = {{guanYu, 3001, 3000}, {zhangFei, 3003, 3200}, {strategist, 3005, 2000},
                          {zhaoYun, 3002, 0},   {front, 5101, 900},     {middle, 5102, 1400},
                          {rear, 5101, 900},    {sorcerer, 6103, 4200}, {archer, 5103, 700}};
    for (const auto& f : fighters) report.add(f.cell, f.general, skillOf(rules, f.general), 30, f.blood);

    report.attack(2, zhangFei, {{.cell = middle, .value = -520}});
    report.attack(3, front, {{.cell = guanYu, .miss = true}});
    report.attack(4, archer, {{.cell = zhangFei, .value = -180}});
    report.skill(5, guanYu, skillOf(rules, 3001), {{.cell = rear, .value = -960, .critical = true}});
    report.skill(
        7, sorcerer, skillOf(rules, 6103),
        {{.cell = guanYu, .value = -850}, {.cell = zhangFei, .value = -900}, {.cell = strategist, .value = -780}});
    report.attack(9, middle, {{.cell = zhangFei, .value = -310}});
    report.reinforce(10, zhaoYun, 3000);
    report.skill(12, strategist, skillOf(rules, 3005),
                 {{.cell = front, .value = -640},
                  {.cell = middle, .value = -610},
                  {.cell = sorcerer, .value = -720},
                  {.cell = archer, .value = -590},
                  {.cell = zhaoYun, .buff = kAttackUp, .target = false}});
    report.skill(14, zhaoYun, skillOf(rules, 3002), {{.cell = front, .value = -820}, {.cell = archer, .value = -760}});
    report.skill(16, zhangFei, skillOf(rules, 3003), {{.cell = middle, .value = -700, .critical = true}});
    report.attack(17, sorcerer, {{.cell = zhaoYun, .value = -420}});
    report.attack(18, zhaoYun, {{.cell = sorcerer, .value = -890}});
    report.skill(20, guanYu, skillOf(rules, 3001), {{.cell = sorcerer, .value = -2700, .critical = true}});
    return report;
}

Report showcase(const Rules& rules) {
    Report report;
    report.attackerName = "演武东军";
    report.defenderName = "演武西军";
    report.stars = 1;
    const int striker = 0, shield = 1, waiting = 2, strategist = 3, healer = 4, priest = 5;
    const int foe = 9, guard = 10, barrier = 12, stance = 13, dying = 14;
    struct {
        int cell, skill, blood;
    } const fighters[] = {{striker, 1010, 1000}, {shield, 1006, 1000}, {waiting, 1017, 0}, {strategist, 1019, 500},
                          {healer, 1031, 300},   {priest, 1039, 800},  {foe, 6009, 1000},  {guard, 6023, 1000},
                          {barrier, 6012, 900},  {stance, 6033, 1200}, {dying, 6019, 200}};
    for (const auto& f : fighters) report.add(f.cell, master(rules, f.skill), f.skill, 20, f.blood);

    report.attack(1, striker, {{.cell = foe, .value = -100}});
    report.attack(3, striker, {{.cell = foe}, {.cell = guard, .value = -80, .guard = true}});
    report.attack(5, foe, {{.cell = striker, .miss = true}});
    report.attack(7, foe, {{.cell = striker, .value = -90}, {.cell = shield, .value = -40, .answer = 1006}});
    report.skill(9, striker, 1010, {{.cell = barrier, .value = -60, .critical = true, .answer = 6012}});
    report.skill(11, striker, 1010, {{.cell = foe, .value = -150, .buff = kPoison}, {.cell = stance, .value = -150}});
    report.effect(13, foe, 1008, {{.cell = foe, .value = -50, .buff = -kPoison}});
    report.effect(14, stance, 6033, {{.cell = stance, .buff = 19}});
    report.jumpTalisman(16, priest, -1, striker);
    report.jumpTalisman(18, priest, striker, shield);
    report.joint(20, strategist, {striker, shield}, kAttackUp);
    report.reinforce(23, waiting, 900, priest);
    report.attack(25, foe, {{.cell = healer, .value = -300}});
    report.transferLife(26, healer, shield, 200);
    report.attack(28, waiting, {{.cell = dying, .value = -200}});  // his last wish plays before he falls
    report.skill(31, foe, 6009, {{.cell = strategist, .value = -500, .critical = true}});
    return report;
}

}  // namespace loopback
