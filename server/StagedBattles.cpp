/*
 * Builds battle reports whose course is written out here step by step; the rules supply only the
 * generals and their skills. Fighters are added first, and then the steps follow with their
 * second, actor and hits. Cells below 9 belong to the attackers on the left, those from 9 on to
 * the defenders. tutorial() and showcase() set the seconds by hand, while the two parades go
 * through Parade, which advances one second with each step. Negative values are losses, and a
 * negative buff takes that buff away again.
 */
#include "server/Battle.h"

namespace loopback {

namespace {

// A general that the rules do not know gets skill 0.
int skillOf(const Rules& rules, int general) {
    const auto* row = rules.general(general);
    return row ? row->skill : 0;
}

/// A general with that skill; enemies have codes and skills of their own, 5000 higher.
int master(const Rules& rules, int skill) {
    // Dividing by 5000 keeps the two sides apart: skill 1009 gives 0 and matches codes below 5000,
    // while 6009 gives 1 and matches codes from 5000 to 9999. The map is ordered, so the lowest
    // matching code wins.
    for (const auto& [code, general] : rules.generals())
        if (general.skill == skill && code / 5000 == skill / 5000) return code;
    return 0;
}

using Hits = std::vector<Report::Hit>;

/// The same outcome for all of them.
Hits each(std::initializer_list<int> cells, int value, int buff = 0) {
    Hits hits;
    for (const int cell : cells) hits.push_back({.cell = cell, .value = value, .buff = buff});
    return hits;
}

/// Adds what the step does to the buffs of its actor.
Hits with(Hits hits, int actor, int buff) {
    // The entry with target set to false stands for the actor himself, who is not among those hit.
    // The list is taken by value, so the result of each() can be passed straight in.
    hits.push_back({.cell = actor, .buff = buff, .target = false});
    return hits;
}

/// A staged report in which everybody uses his own skill, one step each second.
class Parade {
public:
    // Only a reference to the rules is kept, so they have to outlive the parade.
    Parade(const Rules& rules, const char* attackers, const char* defenders) : rules_(rules) {
        report_.attackerName = attackers;
        report_.defenderName = defenders;
        report_.stars = 2;
    }

    /// Puts the master of that skill into the cell, on the right side his enemy twin. Gives the cell.
    int enter(int cell, int skill) {
        // Callers give the skill as the left side numbers it: enter(0, 1009) looks for the master
        // of 1009, while enter(9, 1033) looks for the master of 6033.
        const int code = cell < 9 ? skill : skill + 5000;
        return enter(cell, master(rules_, code), code);
    }
    // Takes general and skill as they are, without the shift by 5000, for pairs that the lookup
    // would not give. Everybody starts with 3000 blood. The cell is returned so that the caller
    // can name the fighter by it.
    int enter(int cell, int general, int skill) {
        report_.add(cell, general, skill, 30, 3000);
        return cell;
    }

    // The second is raised before it is used, so the first step plays in second 1.
    void attack(int actor, const Hits& hits) { report_.attack(++second_, actor, hits); }
    // The skill comes from what enter() stored for the actor, so he has to be in the report
    // already.
    void skill(int actor, const Hits& hits) { report_.skill(++second_, actor, report_.skillOf(actor), hits); }
    // The sign decides the kind of step: kStance starts the stance under the fighter's own skill,
    // and -kStance removes it under kEffectEnds.
    void buff(int cell, int change) {
        report_.effect(++second_, cell, change > 0 ? report_.skillOf(cell) : kEffectEnds,
                       {{.cell = cell, .buff = change}});
    }
    /// For steps of other kinds: the report, in the second of the last step.
    Report& report() { return report_; }
    int second() const { return second_; }

private:
    const Rules& rules_;
    Report report_;
    int second_ = 0;
};

}  // namespace

// A short fight that the attackers win: their losses stay below what they start with, while those
// of the five defenders add up to more than their blood. Changing a value can leave someone
// standing who is meant to fall.
Report tutorial(const Rules& rules) {
    Report report;
    report.attackerName = "刘备";
    report.defenderName = "张角";
    report.stars = 3;
    const int guanYu = 0, zhangFei = 1, zhaoYun = 2, strategist = 4;
    const int front = 9, middle = 10, rear = 11, sorcerer = 13, archer = 15;
    // zhaoYun starts with 0 blood because he is not in the fight yet; reinforce() brings him in at
    // second 10 with 3000.
    struct {
        int cell, general, blood;
    } const fighters[] = {{guanYu, 3001, 3000}, {zhangFei, 3003, 3200}, {strategist, 3005, 2000},
                          {zhaoYun, 3002, 0},   {front, 5101, 900},     {middle, 5102, 1400},
                          {rear, 5101, 900},    {sorcerer, 6103, 4200}, {archer, 5103, 700}};
    for (const auto& f : fighters) report.add(f.cell, f.general, skillOf(rules, f.general), 30, f.blood);

    report.attack(2, zhangFei, {{.cell = middle, .value = -520}});
    report.attack(3, front, {{.cell = guanYu, .miss = true}});
    report.attack(4, archer, {{.cell = zhangFei, .value = -180}});
    // The rear fighter has 900 blood, so 960 is enough to fell him with one blow.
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
    // The sorcerer has lost 720 and 890 of his 4200 by now, which leaves 2590, so these 2700 end
    // the fight.
    report.skill(20, guanYu, skillOf(rules, 3001), {{.cell = sorcerer, .value = -2700, .critical = true}});
    return report;
}

// Plays the different kinds of steps one after another, among them misses, guards, answers,
// poison, talismans, joint skills and reinforcement. The blood is chosen to suit the steps: the
// strategist's 500, for instance, is just what the last skill takes.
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
    // The foe is aimed at but loses nothing; the guard takes the 80 in his place.
    report.attack(3, striker, {{.cell = foe}, {.cell = guard, .value = -80, .guard = true}});
    report.attack(5, foe, {{.cell = striker, .miss = true}});
    report.attack(7, foe, {{.cell = striker, .value = -90}, {.cell = shield, .value = -40, .answer = 1006}});
    report.skill(9, striker, 1010, {{.cell = barrier, .value = -60, .critical = true, .answer = 6012}});
    report.skill(11, striker, 1010, {{.cell = foe, .value = -150, .buff = kPoison}, {.cell = stance, .value = -150}});
    // The poison laid on the foe in second 11 takes its 50 here and is lifted in the same step.
    report.effect(13, foe, 1008, {{.cell = foe, .value = -50, .buff = -kPoison}});
    report.effect(14, stance, 6033, {{.cell = stance, .buff = kStance}});
    report.jumpTalisman(16, priest, -1, striker);
    report.jumpTalisman(18, priest, striker, shield);
    report.joint(20, strategist, {striker, shield}, kAttackUp);
    // waiting was added with 0 blood and enters only now, with 900. His attack in second 28 has to
    // stay behind this step.
    report.reinforce(23, waiting, 900, priest);
    report.attack(25, foe, {{.cell = healer, .value = -300}});
    report.transferLife(26, healer, shield, 200);
    report.attack(28, waiting, {{.cell = dying, .value = -200}});  // his last wish plays before he falls
    report.skill(31, foe, 6009, {{.cell = strategist, .value = -500, .critical = true}});
    return report;
}

// Lets the fighters show their attacks and skills without anybody falling. huaXiong is hit
// hardest, with 120 + 110 + 330 + 290 + 400 = 1250 of his 3000, so everyone is still there when
// his turn comes.
Report generalsOnParade(const Rules& rules) {
    Parade p(rules, "名将东军", "名将西军");
    const int lvMeng = p.enter(0, 1030), huangGai = p.enter(5, 1020), caoRen = p.enter(2, 1006);
    const int dianWei = p.enter(1, 1025), zhouYu = p.enter(6, 1029), zuoCi = p.enter(8, 1027);
    // huaXiong and zhangJiao are entered with general and skill written out, so they do not go
    // through master().
    const int gaoShun = p.enter(9, 1033), huaXiong = p.enter(10, 6104, 6004), zhouTai = p.enter(11, 1023);
    const int zhuRong = p.enter(13, 1028), zhangJiao = p.enter(17, 6103, 6003);

    p.attack(lvMeng, each({huaXiong}, -120));
    p.skill(lvMeng, each({zhangJiao}, -480));
    p.attack(dianWei, each({gaoShun}, -150));
    p.skill(dianWei, each({zhouTai}, -520));
    p.attack(zhouYu, each({huaXiong}, -110));
    p.skill(zhouYu, each({huaXiong, gaoShun, zhouTai, zhuRong, zhangJiao}, -330));
    p.attack(zuoCi, each({gaoShun}, -130));
    p.skill(zuoCi, each({huaXiong, gaoShun, zhouTai}, -290));
    // The stance is wrapped around the next attack: it starts in second 9, huangGai strikes in
    // second 10, and it ends in second 11.
    p.buff(gaoShun, kStance);
    p.attack(huangGai, each({gaoShun}, -60));
    p.buff(gaoShun, -kStance);
    p.attack(caoRen, each({gaoShun}, -140));
    p.attack(zhuRong, each({huangGai}, -160, kScourge));
    p.skill(zhuRong, each({huangGai}, -450));
    p.attack(huaXiong, each({huangGai}, -170));
    // Lifts the kScourge that zhuRong's attack laid on huangGai. It goes through with() because he
    // is the actor here, not the one hit.
    p.skill(huangGai, with(each({huaXiong}, -400), huangGai, -kScourge));
    p.skill(huaXiong, each({caoRen, lvMeng}, -380));
    // Written out rather than made by each(), because the two hits differ: caoRen answers with his
    // shield skill and loses less.
    p.attack(zhangJiao, {{.cell = dianWei, .value = -70}, {.cell = caoRen, .value = -40, .answer = kSkillShield}});
    p.skill(zhangJiao, each({lvMeng, caoRen, dianWei, zhouYu, zuoCi}, -310));
    p.attack(dianWei, {{.cell = zhuRong}, {.cell = zhouTai, .value = -90, .guard = true}});
    return p.report();
}

// Fills all 18 cells, nine on each side, so that skills which strike the whole enemy side can be
// shown.
Report skillsOnParade(const Rules& rules) {
    Parade p(rules, "绝技东军", "绝技西军");
    const int guanYu = p.enter(0, 1009), lvBu = p.enter(1, 1001), maChao = p.enter(2, 1013);
    const int zhangFei = p.enter(3, 1017), zhaoYun = p.enter(4, 1010), xiaHouDun = p.enter(5, 1015);
    const int siMaYi = p.enter(6, 1012), zhuGeLiang = p.enter(7, 1011), xiaoQiao = p.enter(8, 1026);
    // These five name general and skill separately; the four after them are found through their
    // skill, so caoCao with 1005 gets the master of 6005.
    const int xuChu = p.enter(9, 7104, 6016), yanLiang = p.enter(10, 6110, 6014), yuJin = p.enter(11, 7112, 6024);
    const int mengHuo = p.enter(12, 6113, 6008), zhangBao = p.enter(13, 5105, 6003), caoCao = p.enter(14, 1005);
    const int zhenJi = p.enter(15, 1022), xunYu = p.enter(16, 1021), diaoChan = p.enter(17, 1002);
    const auto allEnemies = [&](int value, int buff = 0) {
        return each({yanLiang, xuChu, yuJin, mengHuo, zhangBao, caoCao, zhenJi, xunYu, diaoChan}, value, buff);
    };
    // Has to be a reference: the steps added directly below belong in the same report as those
    // added through the parade.
    Report& report = p.report();

    p.attack(guanYu, {{.cell = yanLiang}, {.cell = yuJin, .value = -90, .guard = true}});
    p.skill(guanYu, {{.cell = xuChu, .value = -1100, .buff = kFury, .critical = true}});
    p.attack(lvBu, each({xuChu}, -300, kFury));
    p.skill(lvBu, allEnemies(-260));
    p.attack(maChao, each({yanLiang}, -140));
    p.skill(maChao, each({xuChu, mengHuo, zhenJi}, -280));
    p.skill(yanLiang, each({maChao, xiaHouDun, xiaoQiao}, -840));
    p.skill(zhangFei, with(each({yuJin}, -460), zhangFei, kDefenseUp));
    p.skill(mengHuo, each({xiaHouDun}, -500, kPoison));
    p.skill(xiaHouDun, each({mengHuo}, -610));
    p.skill(zhaoYun, with(each({yanLiang, zhangBao, xunYu}, -330), zhaoYun, kDodgeUp));
    p.attack(zhenJi, {{.cell = siMaYi, .value = -50, .answer = kSkillBarrier}});
    p.skill(zhenJi, each({lvBu, zhaoYun, zhuGeLiang}, -300));
    p.skill(siMaYi, each({caoCao}, -240));
    p.skill(zhangBao, each({lvBu, guanYu, maChao, zhangFei, xiaHouDun, zhaoYun, siMaYi, zhuGeLiang, xiaoQiao}, -270));
    p.skill(diaoChan, {{.cell = guanYu, .value = -210, .buff = kCharm}, {.cell = zhangFei, .value = -200}});
    // Plays in the same second as diaoChan's skill, which has just charmed guanYu. The next step
    // lifts the charm.
    report.charmedAttack(p.second(), guanYu, each({yuJin}, -40));
    p.buff(guanYu, -kCharm);
    // A positive value gives blood back; xunYu is in his own list and heals himself too.
    p.skill(xunYu, each({mengHuo, xuChu, yanLiang, yuJin, xunYu}, 250, kDefenseUp));
    p.attack(zhuGeLiang, each({caoCao}, -120));
    p.skill(zhuGeLiang, with(allEnemies(-200), zhuGeLiang, kAttackFormation));
    p.skill(xiaoQiao, allEnemies(-180, kSlow));
    // The attack formation ends before the next skill sets up the defence formation, so the two
    // never stand together.
    p.buff(zhuGeLiang, -kAttackFormation);
    p.skill(zhuGeLiang, with(allEnemies(-150), zhuGeLiang, kDefenseFormation));
    p.skill(caoCao, each({zhaoYun}, -190));
    // caoCao strikes zhaoYun and then, within the same second, uses zhaoYun's skill. The skill
    // number is therefore zhaoYun's, although caoCao is the actor.
    report.skill(p.second(), caoCao, report.skillOf(zhaoYun), each({lvBu, zhaoYun, zhuGeLiang}, -190));
    report.startle(p.second(), maChao);
    // The loss is read from the report, so it follows the blood recorded there for zhuGeLiang
    // instead of a number kept by hand. xuChu still stands to strike: 1940 lost, 250 healed and
    // 530 lost again make 2220 of his 3000.
    p.attack(xuChu, each({zhuGeLiang}, -report.blood(zhuGeLiang)));
    return report;
}

}  // namespace loopback
