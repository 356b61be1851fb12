#include "server/Battle.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <set>
#include <utility>

#include "base/Format.h"
#include "server/Growth.h"

namespace loopback {

namespace {

const std::map<std::string, Buff> kBuffOf = {
    {"attackUp", kAttackUp}, {"defenseUp", kDefenseUp}, {"speedUp", kSpeedUp}, {"dodge", kDodgeUp}};

enum class Aim { kOne, kAll, kLine, kColumn, kBack };

/// Whom an active skill strikes.
Aim aimOf(int skill) {
    static const std::set<int> all = {1001, 1003, 1011, 1026, 1029, 1040, 1048};
    static const std::set<int> line = {1002, 1010, 1013, 1014, 1022, 1045};
    static const std::set<int> column = {1004, 1018, 1027, 1036};
    static const std::set<int> back = {1030, 1041};
    skill = ownSkill(skill);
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

/// What a passive skill raises.
const std::map<std::string, double Fighter::*> kRaisedBy = {{"attackUp", &Fighter::attack},
                                                            {"defenseUp", &Fighter::defense},
                                                            {"speedUp", &Fighter::speed},
                                                            {"critUp", &Fighter::crit},
                                                            {"bloodUp", &Fighter::blood}};

/// A general's values by the rule that the client shows them with, and what his passive skill adds.
Fighter fighterOf(const Rules& rules, const LOAD_GENERALS::DOWN_DATA& general, int cell) {
    Fighter f;
    f.cell = cell;
    f.general = general.generalCode;
    f.level = general.level;
    f.skillLevel = std::max(1, general.promoteLevel);
    const auto* row = rules.general(general.generalCode);
    if (!row || !rules.rank(general.hierarchy)) return f;
    f.skill = row->skill;
    const auto grown = withGrowth(rules, general);
    derive(rules, f, row->power + grown.powerPoints, row->health + grown.healthPoints,
           row->agility + grown.agilityPoints);
    if (const auto* passive = rules.skill(general.assistSkillCode ? general.assistSkillCode : row->assist))
        for (const auto& effect : passive->effects)
            if (const auto raised = kRaisedBy.find(effect.code); raised != kRaisedBy.end())
                f.*raised->second *= 1 + effect.value;
    return f;
}

/// What the seals in their cells give them. Who shares one gets less of it, by the client's rule.
void addSeals(const Rules& rules, const Role& role, const std::array<std::int8_t, 9>& seals, Side& side) {
    static constexpr double Fighter::* kRaised[] = {&Fighter::crit, &Fighter::attack, &Fighter::defense,
                                                    &Fighter::blood, &Fighter::speed};  // from `ga_crit` on
    for (const auto& seal : role.seals) {
        const auto isOnIt = [&](const Fighter& f) { return seals[f.cell] == seal.type; };
        const auto sharers = Json::ArrayIndex(std::ranges::count_if(side, isOnIt));
        const float share = 1 - rules.data["sealLosses"][sharers].asFloat();
        for (const auto& effect : rules.data["seals"][Json::ArrayIndex(seal.type - 1)]["effects"]) {
            const int gain = seal.level * truncated<int>(effect[1].asFloat() * share);
            for (Fighter& f : side)
                if (isOnIt(f)) f.*kRaised[effect[0].asInt() - ga_crit] += gain;
        }
    }
}

/// Who of his stands on each cell.
std::vector<LOAD_GENERALS::DOWN_DATA> generalsOf(const Role& role, const Formation& formation) {
    std::vector<LOAD_GENERALS::DOWN_DATA> generals(formation.codes.size());
    for (std::size_t cell = 0; cell < generals.size(); ++cell)
        for (const auto& held : role.generals)
            if (formation.codes[cell] > 0 && held.generalCode == formation.codes[cell]) generals[cell] = held;
    return generals;
}

/// Who has set out no defence defends with his attack, or with one general.
Formation defenceOf(const Role& role) {
    for (const Formation* formation : {&role.defence, &role.attack})
        for (const auto& general : generalsOf(role, *formation))
            if (general.generalCode > 0) return *formation;
    Formation single;
    if (!role.generals.empty()) single.codes[4] = role.generals.front().generalCode;
    return single;
}

Side sealedSideOf(const Rules& rules, const Role& role, const Formation& formation) {
    Side side = sideOf(rules, generalsOf(role, formation));
    addSeals(rules, role, formation.use == 2 ? formation.di : formation.tian, side);
    return side;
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
    struct Lasting {
        int turns = 0;     // of his that it still lasts
        double share = 0;  // by which it raises or lowers
    };
    struct Unit : Fighter {
        double next = 0;
        std::map<int, Lasting> buffs;
        int blows = 0;  // taken since the last scourge
        int bloodAtRevenge = 0;
        bool startled = false, risen = false, mourned = false;

        bool has(int buff) const { return buffs.contains(buff); }
        double share(int buff) const { return has(buff) ? buffs.at(buff).share : 0; }
        bool knows(int code) const { return ownSkill(skill) == code; }
    };
    using Hits = std::vector<Report::Hit>;

    static constexpr int kForGood = 1000;  // turns
    static constexpr int kBlowsOfScourge = 3;

    void add(const Side& side, int first, double favour) {
        for (const Fighter& fighter : side) {
            Unit unit{fighter};
            unit.attack *= favour;
            unit.defense *= favour;
            const int cell = first + fighter.cell;
            report_.add(cell, unit.general, unit.skill, unit.level, std::max(1, int(unit.blood)));
            unit.bloodAtRevenge = report_.blood(cell);
            fighters_[cell] = unit;
        }
    }

    double chance() { return std::uniform_real_distribution<>(0, 1)(random_); }
    bool alive(int cell) const { return report_.stands(cell); }
    /// Who stands on the side of that cell.
    std::vector<int> living(int first) const {
        std::vector<int> found;
        for (const auto& [cell, f] : fighters_)
            if (cell / 9 == first / 9 && alive(cell)) found.push_back(cell);
        return found;
    }
    bool left(int first) const { return !living(first).empty(); }
    /// Seconds between two turns: the fastest one acts every 4.
    static double pause(const Unit& f, double fastest) {
        const double speed = std::max(1.0, f.speed * (1 + f.share(kSpeedUp)) * (1 - f.share(kSlow)));
        return std::clamp(4 * fastest / speed, 3.0, 9.0);
    }

    /// Whether his skill comes now, by the chance that the player reads.
    bool triggers(const Unit& f) {
        const auto* skill = rules_.skill(f.skill);
        return skill && chance() < skill->chance + skill->chanceStep * f.skillLevel;
    }

    double effect(const Unit& f, const char* code) const {
        if (const auto* skill = rules_.skill(f.skill))
            for (const auto& e : skill->effects)
                if (e.code == code) return e.value + e.step * f.skillLevel;
        return 0;
    }

    /// Adds a buff or lets it last longer. Gives it for the report when it is new, else 0.
    static int win(Unit& f, int buff, double share = 0, int turns = kForGood) {
        return f.buffs.insert_or_assign(buff, Lasting{turns, share}).second ? buff : 0;
    }

    int wound(int cell) const { return int(fighters_.at(cell).blood) - report_.blood(cell); }

    /// The share of its blood that a side has lost.
    double losses(int first) const {
        double all = 0, left = 0;
        for (const auto& [cell, f] : fighters_) {
            if (cell / 9 != first / 9) continue;
            all += f.blood;
            left += std::max(0, report_.blood(cell));
        }
        return 1 - left / std::max(1.0, all);
    }

    /// A formation works for all friends of its master.
    double ofFormation(int cell, Buff formation) const {
        double share = 0;
        for (const int c : living(cell)) share = std::max(share, fighters_.at(c).share(formation));
        return share;
    }

    void turn(int cell, Unit& actor) {
        if (actor.has(kPoison))
            if (const int loss = std::min(report_.blood(cell) - 1, int(actor.blood * actor.share(kPoison))); loss > 0)
                report_.effect(second_, cell, kSkillPoison, {{.cell = cell, .value = -loss}});
        if (std::exchange(actor.startled, false))
            report_.startle(second_, cell);
        else if (actor.has(kCharm))
            report_.charmedAttack(second_, cell, blow(cell, actor, {nearest(cell)}, 0.3));
        else if (!triggers(actor) || !cast(cell, actor))
            report_.attack(second_, cell, blow(cell, actor, {nearest(cell)}, 1));
        wearOff(cell, actor);
        do bury();
        while (scourge());
    }

    void wearOff(int cell, Unit& actor) {
        for (auto it = actor.buffs.begin(); it != actor.buffs.end();) {
            if (--it->second.turns > 0) {
                ++it;
                continue;
            }
            report_.effect(second_, cell, kEffectEnds, {{.cell = cell, .buff = -it->first}});
            it = actor.buffs.erase(it);
        }
    }

    /// False when the skill has nothing to do now.
    bool cast(int cell, Unit& actor) {
        if (actor.knows(kSkillTalisman)) return passTalisman(cell);
        if (actor.knows(kSkillBorrow)) return borrow(cell, actor);
        if (actor.knows(kSkillStance)) return takeStance(cell, actor);
        if (actor.knows(kSkillLastWish) && rally(cell)) return true;
        if (!rules_.skill(actor.skill)->active) return false;
        if (effect(actor, "damage") <= 0) return heal(cell, actor);
        if (actor.knows(kSkillFormation)) leaveWrongFormation(cell, actor);
        strike(cell, actor);
        return true;
    }

    bool passTalisman(int cell) {
        auto friends = living(cell);
        const auto has = std::ranges::find_if(friends, [&](int c) { return fighters_[c].has(kTalisman); });
        const int from = has == friends.end() ? -1 : *has;
        std::erase(friends, from);
        if (friends.empty()) return false;
        const int to = std::ranges::max(friends, {}, [&](int c) { return fighters_[c].attack; });
        if (from >= 0) fighters_[from].buffs.erase(kTalisman);
        win(fighters_[to], kTalisman, effect(fighters_[cell], "attackUp"));
        report_.jumpTalisman(second_, cell, from, to);
        return true;
    }

    /// Takes the skill of an enemy who strikes with his, and strikes with it at once: the client leaves the name of the
    /// next skill out.
    bool borrow(int cell, Unit& actor) {
        const auto enemies = living(otherSide(cell));
        const auto lender = std::ranges::find_if(
            enemies, [&](int c) { return effect(fighters_[c], "damage") > 0 && !fighters_[c].knows(kSkillBorrow); });
        if (lender == enemies.end()) return false;
        const int borrowed = fighters_[*lender].skill;
        const double half = effect(actor, "damage") / 2;
        report_.skill(second_, cell, actor.skill, blow(cell, actor, {*lender}, half));
        if (left(otherSide(cell)))
            report_.skill(second_, cell, borrowed, blow(cell, actor, aim(cell, aimOf(borrowed)), half));
        return true;
    }

    bool takeStance(int cell, Unit& actor) {
        if (actor.has(kStance)) return false;
        report_.effect(second_, cell, actor.skill,
                       {{.cell = cell, .buff = win(actor, kStance, effect(actor, "defenseUp"), 3)}});
        return true;
    }

    /// The strategist spurs his friends on, once.
    bool rally(int cell) {
        auto friends = living(cell);
        const double share = effect(fighters_[cell], "attackUp");
        std::erase_if(friends, [&](int c) { return c == cell || !win(fighters_[c], kAttackUp, share); });
        if (!friends.empty()) report_.joint(second_, cell, friends, kAttackUp);
        return !friends.empty();
    }

    bool heal(int cell, Unit& actor) {
        auto friends = living(cell);
        std::erase_if(friends, [&](int c) { return wound(c) <= 0; });
        if (friends.empty()) return false;
        // He turns to the first target, so that is somebody else where it can be.
        std::ranges::stable_sort(friends, {}, [&](int c) { return c == cell ? 0 : -wound(c); });
        Hits hits;
        for (const int c : friends) {
            const int gain = std::clamp(int(actor.attack * effect(actor, "heal")), 1, wound(c));
            const double share = effect(actor, "defenseUp");
            const int buff = share > 0 ? win(fighters_[c], kDefenseUp, share) : 0;
            hits.push_back({.cell = c, .value = gain, .buff = buff});
        }
        const int enemy = nearest(cell);
        if (const int buff = curse(actor, fighters_[enemy]))
            hits.push_back({.cell = enemy, .buff = buff, .target = false});
        report_.skill(second_, cell, actor.skill, hits);
        return true;
    }

    /// Who is behind defends.
    Buff formationFor(int cell) const {
        return losses(cell) > losses(otherSide(cell)) ? kDefenseFormation : kAttackFormation;
    }

    void leaveWrongFormation(int cell, Unit& actor) {
        const int wrong = formationFor(cell) == kAttackFormation ? kDefenseFormation : kAttackFormation;
        if (actor.buffs.erase(wrong)) report_.effect(second_, cell, kEffectEnds, {{.cell = cell, .buff = -wrong}});
    }

    /// One who has taken his third blow strikes back at once. False when nobody does.
    bool scourge() {
        for (auto& [cell, f] : fighters_) {
            if (f.blows < kBlowsOfScourge || !alive(cell) || !left(otherSide(cell))) continue;
            f.blows = 0;
            f.buffs.erase(kScourge);
            f.attack *= 1 + effect(f, "attackUp");
            Hits hits = blow(cell, f, {nearest(cell)}, 1);
            hits.push_back({.cell = cell, .buff = -kScourge, .target = false});
            report_.skill(second_, cell, f.skill, hits);
            return true;
        }
        return false;
    }

    static int otherSide(int cell) { return cell < 9 ? 9 : 0; }
    /// The columns count from the centre on both sides, the rows run against each other.
    static int row(int cell) { return cell < 9 ? cell % 3 : 2 - cell % 3; }
    static int column(int cell) { return cell % 9 / 3; }

    int nearest(int cell) const {
        const auto enemies = living(otherSide(cell));
        return *std::min_element(enemies.begin(), enemies.end(), [&](int a, int b) {
            const auto far = [&](int c) { return column(c) * 10 + std::abs(row(c) - row(cell)); };
            return far(a) < far(b);
        });
    }

    std::vector<int> aim(int cell, Aim aim) const {
        auto found = living(otherSide(cell));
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

    /// A skill that deals damage, with all that it does besides.
    void strike(int cell, Unit& actor) {
        double factor = effect(actor, "damage");
        if (const double share = effect(actor, "revenge"); share > 0) {
            const int lost = std::exchange(actor.bloodAtRevenge, report_.blood(cell)) - report_.blood(cell);
            factor += std::clamp(share * lost / (actor.attack * 1.5), 0.0, 1.0);
        }
        Hits hits = blow(cell, actor, aim(cell, aimOf(actor.skill)), factor);
        for (const auto& hit : Hits(hits))
            if (hit.value < 0 && survives(hit))
                if (const int buff = curse(actor, fighters_[hit.cell])) give(hits, hit.cell, buff);
        if (actor.knows(kSkillStartle) && !hits[0].miss) fighters_[hits[0].cell].startled = chance() < 0.5;

        if (const int gain = std::min(wound(cell), int(actor.attack * effect(actor, "heal"))); gain > 0)
            hits.push_back({.cell = cell, .value = gain, .target = false});
        if (actor.knows(kSkillFormation))
            give(hits, cell, win(actor, formationFor(cell), effect(actor, "attackUp"), 3));
        else
            for (const char* code : {"attackUp", "defenseUp", "speedUp", "dodge"})
                if (const double share = effect(actor, code); share > 0)
                    give(hits, cell, win(actor, kBuffOf.at(code), share));
        report_.skill(second_, cell, actor.skill, hits);
    }

    /// Lets a step show a buff, if any; an outcome has room for one.
    static void give(Hits& hits, int cell, int buff) {
        if (!buff) return;
        const auto room = std::ranges::find_if(hits, [&](auto& hit) { return hit.cell == cell && !hit.buff; });
        if (room != hits.end())
            room->buff = buff;
        else
            hits.push_back({.cell = cell, .buff = buff, .target = false});
    }

    bool survives(const Report::Hit& hit) const { return report_.blood(hit.cell) + hit.value > 0; }

    double powerOf(int cell, const Unit& f) const {
        const double fury = f.has(kFury) ? effect(f, "attackUp") * wound(cell) / f.blood : 0;
        return f.attack * (1 + fury) * (1 + f.share(kAttackUp)) * (1 + ofFormation(cell, kAttackFormation)) *
               (1 - f.share(kWeak)) * (1 + f.share(kTalisman));
    }

    double defenseOf(int cell, const Unit& f) const {
        return f.defense * (1 + f.share(kDefenseUp)) * (1 + ofFormation(cell, kDefenseFormation)) *
               (1 + f.share(kStance));
    }

    /// What a blow does to those it is aimed at, and how they answer.
    Hits blow(int cell, const Unit& actor, const std::vector<int>& targets, double factor) {
        Hits hits;
        const double power = powerOf(cell, actor) * factor, crit = actor.crit * (1 + actor.share(kCritUp));
        for (const int c : targets) {
            const Unit& target = fighters_[c];
            Report::Hit hit{.cell = c};
            double damage = std::max(power * 0.25, power * 1.5 - defenseOf(c, target)) * (0.9 + 0.2 * chance());
            hit.critical = chance() < std::min(0.35, crit / (crit + target.defense * 2 + 1));
            if (hit.critical) damage *= 1.5;
            hit.miss = !hit.critical &&
                       chance() < std::min(0.2, target.dodge * (1 + target.share(kDodgeUp)) / (actor.speed * 4 + 1));
            if (hit.miss) damage = 0;
            if (!hit.miss && target.knows(kSkillBarrier) && triggers(target)) {
                hit.answer = target.skill;
                damage *= 1 - std::min(0.9, effect(target, "absorb"));
            }
            hit.value = -int(damage);
            hits.push_back(hit);
        }
        if (hits.size() == 1 && !hits[0].miss && !hits[0].answer) protect(hits);
        for (auto& hit : hits)
            if (hit.value < 0 && survives(hit)) hit.buff = bear(fighters_[hit.cell]);
        return hits;
    }

    /// The buff that a wound brings to one who thrives on them.
    static int bear(Unit& target) {
        if (target.knows(kSkillFury)) {
            win(target, kFury);
            return kFury;  // every time: the client draws it as large as his wounds are
        }
        if (!target.knows(kSkillScourge)) return 0;
        ++target.blows;
        return win(target, kScourge);
    }

    int curse(const Unit& actor, Unit& target) {
        if (const double share = effect(actor, "poison"); share > 0) return win(target, kPoison, share, 2);
        if (chance() < effect(actor, "charm")) return win(target, kCharm, 0, 1);
        if (const double share = effect(actor, "slow"); share > 0) return win(target, kSlow, share);
        if (const double share = effect(actor, "weaken"); share > 0) return win(target, kWeak, share);
        return 0;
    }

    /// A friend steps in front of the only target, or raises his shield over him.
    void protect(Hits& hits) {
        const int target = hits[0].cell;
        for (const int c : living(target)) {
            const Unit& guard = fighters_[c];
            const double share = effect(guard, "guard");
            if (c == target || share <= 0 || !triggers(guard)) continue;
            Report::Hit taken{.cell = c, .value = int(hits[0].value * (1 - std::min(0.9, share)))};
            if (guard.knows(kSkillShield)) {
                taken.answer = guard.skill;
                taken.value /= 2;
                hits[0].value /= 2;
            } else {
                taken.guard = true;
                taken.critical = hits[0].critical;
                hits[0].critical = false;
                hits[0].value = 0;
            }
            hits.push_back(taken);
            return;
        }
    }

    /// Last wishes of those who fell.
    void bury() {
        for (auto& [cell, fallen] : fighters_) {
            if (alive(cell) || !left(cell)) continue;
            const auto friends = living(cell);
            if (fallen.knows(kSkillLifeTransfer) && !std::exchange(fallen.risen, true)) {
                const int giver = std::ranges::max(friends, {}, [&](int c) { return report_.blood(c); });
                const int blood = std::min(int(fallen.blood), report_.blood(giver)) / 2;
                fallen.buffs.clear();
                if (blood > 0) report_.transferLife(second_, cell, giver, blood);
            } else if (fallen.knows(kSkillLastWish) && !std::exchange(fallen.mourned, true)) {
                Hits hits;
                for (const int c : friends)
                    if (const int buff = win(fighters_[c], kCritUp, effect(fallen, "attackUp")))
                        hits.push_back({.cell = c, .buff = buff});
                if (!hits.empty()) report_.effect(second_, cell, fallen.skill, hits);
            }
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
    Side side = sealedSideOf(rules, role, formation);
    for (Fighter& f : side) {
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
    }
    return side;
}

Side sideOf(const Rules& rules, const std::vector<LOAD_GENERALS::DOWN_DATA>& generals) {
    Side side;
    for (std::size_t cell = 0; cell < generals.size() && cell < 9; ++cell)
        if (rules.general(generals[cell].generalCode)) side.push_back(fighterOf(rules, generals[cell], int(cell)));
    return side;
}

std::vector<LOAD_GENERALS::DOWN_DATA> garrisonOf(const Role& role) { return generalsOf(role, defenceOf(role)); }

Side sideOf(const Rules& rules, const Role& role) { return sealedSideOf(rules, role, defenceOf(role)); }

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
