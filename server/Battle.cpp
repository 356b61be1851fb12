#include "server/Battle.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <set>

namespace loopback {

namespace {

enum Buff {
    kAttackUp = 1,
    kDefenseUp = 2,
    kSpeedUp = 3,
    kDodgeUp = 4,
    kCritUp = 5,
    kPoison = 7,
    kCharm = 8,
    kSlow = 9,
    kWeak = 10,
    kFury = 13,
    kStance = 19,
    kScourge = 21,
    kFormation = 28,
};

const std::map<std::string, Buff> kBuffOf = {{"attackUp", kAttackUp}, {"defenseUp", kDefenseUp}, {"speedUp", kSpeedUp},
                                             {"dodge", kDodgeUp},     {"critUp", kCritUp},       {"poison", kPoison},
                                             {"charm", kCharm},       {"slow", kSlow},           {"weaken", kWeak}};

enum class Aim { kOne, kAll, kLine, kColumn, kBack };

/// Whom an active skill strikes. Skills of enemies are 5000 higher.
Aim aimOf(int skill) {
    static const std::set<int> all = {1001, 1003, 1011, 1026, 1029, 1040, 1048};
    static const std::set<int> line = {1002, 1010, 1013, 1014, 1022, 1045};
    static const std::set<int> column = {1004, 1018, 1027, 1036};
    static const std::set<int> back = {1030, 1041};
    skill %= 5000;
    return all.contains(skill)      ? Aim::kAll
           : line.contains(skill)   ? Aim::kLine
           : column.contains(skill) ? Aim::kColumn
           : back.contains(skill)   ? Aim::kBack
                                    : Aim::kOne;
}

void derive(const Rules& rules, Fighter& f, int power, int health, int agility) {
    f.attack = power * rules.factor("attack_val");
    f.crit = power * rules.factor("crit_val");
    f.blood = health * rules.factor("blood_val");
    f.defense = health * rules.factor("defense_val");
    f.speed = agility * rules.factor("speed_val");
    f.dodge = agility * rules.factor("dodge_val");
}

/// A general's values by the rule that the client shows them with.
Fighter fighterOf(const Rules& rules, const LOAD_GENERALS::DOWN_DATA& general, int cell) {
    Fighter f;
    f.cell = cell;
    f.general = general.generalCode;
    f.level = general.level;
    f.skillLevel = std::max(1, general.promoteLevel);
    const auto* row = rules.general(general.generalCode);
    const auto* rank = rules.rank(general.hierarchy);
    if (!row || !rank) return f;
    f.skill = row->skill;
    const int points = general.level * rank->points;
    const int weight = std::max(1, row->power + row->health + row->agility);
    const auto share = [&](int base) { return static_cast<int>(float(points) * float(base) / float(weight) + 0.5); };
    const int power = share(row->power), health = share(row->health);
    derive(rules, f, row->power + power + general.powerPoints + rank->power,
           row->health + health + general.healthPoints + rank->health,
           row->agility + points - power - health + general.agilityPoints + rank->agility);
    return f;
}

/// The fight itself, turn by turn.
class Fight {
public:
    Fight(const Rules& rules, const Side& attackers, const Side& defenders, std::mt19937& random, double favour)
        : rules_(rules), random_(random) {
        add(attackers, 0, favour);
        add(defenders, 9, 1 / favour);
    }

    Report run() {
        double fastest = 1;
        for (const auto& [cell, f] : fighters_) fastest = std::max(fastest, f.speed);
        for (auto& [cell, f] : fighters_) f.next = pause(f, fastest) * 0.5 + cell * 0.01;
        while (left(0) && left(9) && report_.steps() < 120) {
            auto& actor = *std::min_element(fighters_.begin(), fighters_.end(), [&](auto& a, auto& b) {
                return (alive(a.first) ? a.second.next : 1e9) < (alive(b.first) ? b.second.next : 1e9);
            });
            second_ = static_cast<int>(actor.second.next);
            if (second_ > Report::kLastSecond) break;
            turn(actor.first, actor.second);
            actor.second.next += pause(actor.second, fastest);
        }
        int fallen = 0;
        for (const auto& [cell, f] : fighters_) fallen += cell < 9 && !alive(cell);
        report_.stars = left(9) || !left(0) ? 0 : fallen == 0 ? 3 : fallen == 1 ? 2 : 1;
        return std::move(report_);
    }

private:
    struct Unit : Fighter {
        double next = 0;
        std::set<int> buffs;
        int poison = 0;  // turns left
        int blows = 0;   // taken since the last scourge
        bool risen = false, mourned = false;
    };
    using Hits = std::vector<Report::Hit>;

    void add(const Side& side, int first, double favour) {
        for (const Fighter& fighter : side) {
            Unit unit{fighter};
            unit.attack *= favour;
            unit.defense *= favour;
            const int cell = first + fighter.cell;
            report_.add(cell, unit.general, unit.skill, unit.level, std::max(1, int(unit.blood)));
            fighters_[cell] = unit;
        }
    }

    double chance() { return std::uniform_real_distribution<>(0, 1)(random_); }
    bool alive(int cell) const { return report_.stands(cell); }
    std::vector<int> living(int first) const {
        std::vector<int> found;
        for (const auto& [cell, f] : fighters_)
            if (cell / 9 == first / 9 && alive(cell)) found.push_back(cell);
        return found;
    }
    bool left(int first) const { return !living(first).empty(); }
    /// Seconds between two turns: the fastest one acts every 4.
    static double pause(const Unit& f, double fastest) {
        const double speed =
            std::max(1.0, f.speed * (f.buffs.contains(kSpeedUp) ? 1.2 : 1) * (f.buffs.contains(kSlow) ? 0.8 : 1));
        return std::clamp(4 * fastest / speed, 3.0, 9.0);
    }

    double effect(const Unit& f, const char* code) const {
        if (const auto* skill = rules_.skill(f.skill))
            for (const auto& e : skill->effects)
                if (e.code == code) return e.value + e.step * f.skillLevel;
        return 0;
    }

    /// Adds a buff that he lacks, and says which for the report.
    int win(Unit& f, int buff) { return f.buffs.insert(buff).second ? buff : 0; }

    void turn(int cell, Unit& actor) {
        if (actor.poison > 0) {
            const int loss = std::min(report_.blood(cell) - 1, int(actor.blood * 0.05));
            const bool over = --actor.poison == 0;
            if (over) actor.buffs.erase(kPoison);
            if (loss > 0 || over)
                report_.effect(second_, cell, 1008, {{.cell = cell, .value = -loss, .buff = over ? -kPoison : 0}});
        }
        if (actor.buffs.erase(kCharm)) {  // he dreams this turn away
            report_.effect(second_, cell, 1002, {{.cell = cell, .buff = -kCharm}});
            return;
        }
        const auto* skill = rules_.skill(actor.skill);
        if (skill && chance() < skill->chance + skill->chanceStep * actor.skillLevel && cast(cell, actor, *skill))
            return;
        strike(cell, actor, {nearest(cell)}, 1, 0);
    }

    /// False when the skill has nothing to do now.
    bool cast(int cell, Unit& actor, const Rules::Skill& skill) {
        const int own = cell / 9 * 9, code = actor.skill % 5000;
        auto friends = living(own);
        if (code == 1039) {
            const auto has = std::find_if(friends.begin(), friends.end(),
                                          [&](int c) { return fighters_[c].buffs.contains(Report::kTalismanBuff); });
            const int from = has == friends.end() ? -1 : *has;
            std::erase(friends, from);
            if (friends.empty()) return false;
            const int to = *std::max_element(friends.begin(), friends.end(),
                                             [&](int a, int b) { return fighters_[a].attack < fighters_[b].attack; });
            if (from >= 0) fighters_[from].buffs.erase(Report::kTalismanBuff);
            fighters_[to].buffs.insert(Report::kTalismanBuff);
            report_.jumpTalisman(second_, cell, from, to);
            return true;
        }
        if (code == 1019 && friends.size() > 1 && !friends_fired(friends)) {
            std::erase(friends, cell);
            for (const int c : friends) fighters_[c].buffs.insert(kAttackUp);
            report_.joint(second_, cell, friends, kAttackUp);
            return true;
        }
        if (!skill.active) {  // stances and furies
            const int buff = code == 1033 ? kStance : code == 1016 ? kFury : 0;
            if (!buff || !win(actor, buff)) return false;
            report_.effect(second_, cell, actor.skill, {{.cell = cell, .buff = buff}});
            return true;
        }
        const double damage = effect(actor, "damage"), heal = effect(actor, "heal");
        if (damage > 0) {
            strike(cell, actor, aim(cell, aimOf(actor.skill)), damage, actor.skill);
            return true;
        }
        if (heal <= 0) return false;
        Hits hits;
        for (const int c : friends) {
            const int wound = int(fighters_[c].blood) - report_.blood(c);
            if (wound > 0) hits.push_back({.cell = c, .value = std::min(wound, int(actor.attack * heal))});
        }
        if (hits.empty()) return false;
        report_.effect(second_, cell, actor.skill, hits);
        return true;
    }

    bool friends_fired(const std::vector<int>& cells) {
        return std::all_of(cells.begin(), cells.end(), [&](int c) { return fighters_[c].buffs.contains(kAttackUp); });
    }

    /// The columns count from the centre on both sides, the rows run against each other.
    static int row(int cell) { return cell < 9 ? cell % 3 : 2 - cell % 3; }
    static int column(int cell) { return cell % 9 / 3; }

    int nearest(int cell) const {
        const auto enemies = living(cell < 9 ? 9 : 0);
        return *std::min_element(enemies.begin(), enemies.end(), [&](int a, int b) {
            const auto far = [&](int c) { return column(c) * 10 + std::abs(row(c) - row(cell)); };
            return far(a) < far(b);
        });
    }

    std::vector<int> aim(int cell, Aim aim) const {
        auto found = living(cell < 9 ? 9 : 0);
        int first = nearest(cell);
        if (aim == Aim::kBack)
            first = *std::max_element(found.begin(), found.end(), [](int a, int b) { return column(a) < column(b); });
        std::erase_if(found, [&](int c) {
            return c == first || aim == Aim::kOne || aim == Aim::kBack || (aim == Aim::kLine && row(c) != row(first)) ||
                   (aim == Aim::kColumn && column(c) != column(first));
        });
        found.insert(found.begin(), first);
        return found;
    }

    void strike(int cell, Unit& actor, const std::vector<int>& targets, double factor, int skill) {
        Hits hits;
        const double power = actor.attack * factor *
                             (actor.buffs.contains(kAttackUp) || actor.buffs.contains(kFormation) ? 1.15 : 1) *
                             (actor.buffs.contains(kFury) ? 1.25 : 1) * (actor.buffs.contains(kWeak) ? 0.85 : 1) *
                             (actor.buffs.contains(Report::kTalismanBuff) ? 1.3 : 1);
        for (const int c : targets) {
            Unit& target = fighters_[c];
            Report::Hit hit{.cell = c};
            const double defense = target.defense * (target.buffs.contains(kDefenseUp) ? 1.2 : 1) *
                                   (target.buffs.contains(kStance) ? 1.4 : 1);
            double damage = std::max(power * 0.25, power * 1.5 - defense) * (0.9 + 0.2 * chance());
            hit.critical = chance() < std::min(0.35, actor.crit / (actor.crit + target.defense * 2 + 1));
            if (hit.critical) damage *= 1.5;
            hit.miss = !hit.critical && chance() < std::min(0.2, target.dodge / (actor.speed * 4 + 1));
            if (hit.miss) damage = 0;
            if (!hit.miss && target.skill % 5000 == 1012 && chance() < 0.4) {
                hit.answer = target.skill;  // a barrier
                damage *= 1 - std::min(0.9, effect(target, "absorb"));
            }
            hit.value = -int(damage);
            const bool survives = report_.blood(c) > int(damage);
            if (!hit.miss && skill && survives) hit.buff = curse(actor, target);
            if (!hit.miss && survives && target.skill % 5000 == 1020 && ++target.blows % 3 == 0) {
                target.attack *= 1 + effect(target, "attackUp");  // every third blow spurs him on
                if (const int buff = win(target, kScourge)) hit.buff = buff;
            }
            hits.push_back(hit);
        }
        if (hits.size() == 1 && !hits[0].miss && !hits[0].answer) protect(hits);
        if (skill) {
            // What the skill gives its owner.
            for (const char* code : {"attackUp", "defenseUp", "speedUp", "dodge"})
                if (effect(actor, code) > 0)
                    if (const int buff = win(actor, actor.skill % 5000 == 1011 ? kFormation : kBuffOf.at(code)))
                        hits.push_back({.cell = cell, .buff = buff, .target = false});
            report_.skill(second_, cell, skill, hits);
        } else {
            report_.attack(second_, cell, hits);
        }
        for (const auto& hit : hits) bury(hit.cell);
    }

    int curse(const Unit& actor, Unit& target) {
        for (const char* code : {"poison", "charm", "slow", "weaken"}) {
            const double value = effect(actor, code);
            if (value <= 0 || (kBuffOf.at(code) == kCharm && chance() > value)) continue;
            if (kBuffOf.at(code) == kPoison) target.poison = 2;
            return win(target, kBuffOf.at(code));
        }
        return 0;
    }

    /// A friend steps in front of the only target, or raises his shield over him.
    void protect(Hits& hits) {
        const int target = hits[0].cell;
        for (const int c : living(target / 9 * 9)) {
            const Unit& guard = fighters_[c];
            const double share = effect(guard, "guard");
            if (c == target || share <= 0 || chance() > 0.4) continue;
            Report::Hit taken{.cell = c, .value = int(hits[0].value * (1 - std::min(0.9, share)))};
            if (guard.skill % 5000 == 1006) {
                taken.answer = guard.skill;
                taken.value /= 2;
                hits[0].value /= 2;
            } else {
                taken.guard = true;
                taken.critical = hits[0].critical;
                hits[0].critical = false;
                hits[0].value = hits[0].buff = 0;
            }
            hits.push_back(taken);
            return;
        }
    }

    /// Last wishes of one who fell.
    void bury(int cell) {
        Unit& fallen = fighters_[cell];
        if (alive(cell)) return;
        const auto friends = living(cell / 9 * 9);
        if (friends.empty()) return;
        if (fallen.skill % 5000 == 1031 && !fallen.risen) {
            const int giver = *std::max_element(friends.begin(), friends.end(),
                                                [&](int a, int b) { return report_.blood(a) < report_.blood(b); });
            const int blood = std::min(int(fallen.blood), report_.blood(giver)) / 2;
            fallen.risen = true;
            if (blood > 0) report_.transferLife(second_, cell, giver, blood);
        } else if (fallen.skill % 5000 == 1019 && !fallen.mourned) {
            fallen.mourned = true;
            Hits hits;
            for (const int c : friends)
                if (const int buff = win(fighters_[c], kCritUp)) hits.push_back({.cell = c, .buff = buff});
            if (!hits.empty()) report_.effect(second_, cell, fallen.skill, hits);
        }
    }

    const Rules& rules_;
    std::mt19937& random_;
    std::map<int, Unit> fighters_;
    Report report_;
    int second_ = 0;
};

}  // namespace

Side sideOf(const Rules& rules, const Role& role, const Formation& formation) {
    Side side;
    const auto& seals = formation.use == 2 ? formation.di : formation.tian;
    for (int cell = 0; cell < 9; ++cell) {
        const auto general = std::find_if(role.generals.rbegin(), role.generals.rend(),
                                          [&](auto& g) { return g.generalCode == formation.codes[cell]; });
        if (formation.codes[cell] <= 0 || general == role.generals.rend()) continue;
        Fighter f = fighterOf(rules, *general, cell);
        int level = 0;
        for (const auto& seal : role.seals)
            if (seal.type == seals[cell]) level = seal.level;
        for (const auto& seal : rules.data["seals"]) {
            if (seal["type"].asInt() != seals[cell]) continue;
            for (const auto& effect : seal["effects"]) {
                const double value = effect[1].asDouble() * level;
                switch (effect[0].asInt()) {
                    case ga_crit:
                        f.crit += value;
                        break;
                    case ga_attack:
                        f.attack += value;
                        break;
                    case ga_defense:
                        f.defense += value;
                        break;
                    case ga_health:
                        f.blood += value;
                        break;
                    case ga_speed:
                        f.speed += value;
                        break;
                }
            }
        }
        for (const auto& buff : role.buffs) {
            if (buff.count <= 0 || buff.kind != 1) continue;
            double value = 0;
            for (const auto& row : rules.data["effects"])
                if (row["code"].asInt() == buff.code) value = 1 + row["value"].asDouble() / 100;
            if (value <= 0) continue;
            double* const raised[] = {&f.attack, &f.defense, &f.crit, &f.speed, &f.blood, &f.dodge};
            for (int i = 0; i < 6; ++i)
                if (buff.code == 1101 || buff.code / 10 == 400 + i) *raised[i] *= value;
        }
        side.push_back(f);
    }
    return side;
}

Side sideOf(const Rules& rules, const std::vector<LOAD_GENERALS::DOWN_DATA>& generals) {
    Side side;
    for (std::size_t cell = 0; cell < generals.size() && cell < 9; ++cell)
        if (rules.general(generals[cell].generalCode)) side.push_back(fighterOf(rules, generals[cell], int(cell)));
    return side;
}

std::vector<LOAD_GENERALS::DOWN_DATA> garrisonOf(const Role& role) {
    std::vector<LOAD_GENERALS::DOWN_DATA> generals(9);
    for (const Formation* formation : {&role.defence, &role.attack}) {
        int placed = 0;
        for (std::size_t cell = 0; cell < 9; ++cell)
            for (const auto& held : role.generals)
                if (formation->codes[cell] > 0 && held.generalCode == formation->codes[cell] && placed < 5 &&
                    !generals[cell].generalCode) {
                    generals[cell] = held;
                    ++placed;
                }
        if (placed) return generals;
    }
    if (!role.generals.empty()) generals[4] = role.generals.front();
    return generals;
}

Side sideOf(const Json::Value& stage) {
    Side side;
    for (const auto& enemy : stage["enemies"]) {
        Fighter f;
        f.cell = enemy["postion"].asInt() - 1;
        f.general = enemy["generalsCode"].asInt();
        f.skill = enemy["fskillcode"].asInt();
        f.level = enemy["level"].asInt();
        f.attack = enemy["attack"].asInt();
        f.crit = enemy["crit"].asInt();
        f.blood = enemy["blood"].asInt();
        f.defense = enemy["defense"].asInt();
        f.speed = enemy["speed"].asInt();
        f.dodge = enemy["dodge"].asInt();
        side.push_back(f);
    }
    return side;
}

Report fight(const Rules& rules, const Side& attackers, const Side& defenders, std::mt19937& random, Outcome wanted) {
    double favour = 1;
    for (;;) {
        Report report = Fight(rules, attackers, defenders, random, favour).run();
        const bool won = report.stars > 0;
        if (wanted == Outcome::kOpen || won == (wanted == Outcome::kWin) || favour > 1e6 || favour < 1e-6)
            return report;
        favour *= wanted == Outcome::kWin ? 3 : 1 / 3.0;
    }
}

}  // namespace loopback
