#pragma once

#include <json/json.h>

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "game/GameRecords.h"

namespace loopback {

using Item = AchievementReward::VecData;
using Items = std::vector<Item>;

/// What the game's tables say, as far as the server books with it. Written by the table generator.
class Rules {
public:
    /// Throws std::runtime_error when the file is missing or broken.
    explicit Rules(const std::string& file = builtFile());
    /// What the table generator wrote in this build.
    static std::string builtFile();

    struct General {
        int code = 0, power = 0, health = 0, agility = 0, skill = 0, assist = 0;
        std::string res, name;
    };
    struct RoleLevel {
        int mobilityExp = 0, nextExp = 0, maxSilver = 0, estates = 0, generalLevel = 0, reward = 0;
    };
    struct Rank {
        int points = 0, freePoints = 0, silver = 0, power = 0, health = 0, agility = 0;
    };
    struct Effect {
        std::string code;
        double value = 0, step = 0;
    };
    struct Skill {
        bool active = true;
        double chance = 0, chanceStep = 0;
        std::vector<Effect> effects;
    };

    const General* general(int code) const { return find(generals_, code); }
    const std::map<int, General>& generals() const { return generals_; }
    const Skill* skill(int code) const { return find(skills_, code); }
    const RoleLevel& roleLevel(int level) const { return at(roleLevels_, level - 1); }
    int generalExp(int level) const;
    /// Of a grade; grades above the last have none.
    const Rank* rank(int grade) const { return grade < 0 || grade >= int(ranks_.size()) ? nullptr : &ranks_[grade]; }
    int maxLevel() const { return system("role_level_max"); }

    int system(const char* key) const { return data["system"][key].asInt(); }
    double factor(const char* key) const { return data["system"][key].asDouble(); }
    int setting(const char* key) const { return data["settings"][key].asInt(); }

    const Json::Value& item(int code) const { return row("items", code); }
    const Json::Value& stage(int code) const { return row("stages", code); }
    const Json::Value& achievement(int code) const { return row("achievements", code); }
    const Json::Value& offer(int id) const { return row("shop", id); }
    /// The code of the estate before which that tile lies, or 0.
    int estateAt(int street, int x, int y) const;
    /// Hours and income of the estate of that code; null for one that no street has.
    const Json::Value& economy(int estateCode) const;
    const Json::Value& vip(int level) const { return data["vip"][Json::ArrayIndex(level)]; }
    Items reward(int code) const { return items(data["rewards"][std::to_string(code)]); }
    static Items items(const Json::Value& list);

    Json::Value data;

private:
    template <class T>
    static const T* find(const std::map<int, T>& all, int code) {
        const auto it = all.find(code);
        return it == all.end() ? nullptr : &it->second;
    }
    /// The row at that place; the last one behind the end.
    template <class T>
    static const T& at(const std::vector<T>& all, int index) {
        return all[index < 0 ? 0 : index >= int(all.size()) ? all.size() - 1 : index];
    }
    const Json::Value& row(const char* table, int code) const;

    std::map<int, General> generals_;
    std::map<int, Skill> skills_;
    std::vector<RoleLevel> roleLevels_;
    std::vector<int> generalExp_;
    std::vector<Rank> ranks_;
    std::map<std::string, std::map<int, const Json::Value*>> rows_;
};

}  // namespace loopback
