/*
 * Loads the game's rules from a JSON file and answers lookups in them. The constructor copies some
 * tables into typed containers and indexes others by number, while streets and economy are
 * searched in the JSON at each call. A file that can't be read, or that lacks generals, role
 * levels or ranks, ends in an exception, so a finished object has these three.
 */
#include "server/Rules.h"

#include <fstream>
#include <stdexcept>

namespace loopback {

std::string Rules::builtFile() { return SERVER_DATA; }

Rules::Rules(const std::string& file) {
    std::ifstream in(file);
    std::string errors;
    if (!in || !Json::parseFromStream(Json::CharReaderBuilder(), in, &data, &errors))
        throw std::runtime_error("cannot read the game's rules from " + file + " " + errors);

    for (const auto& r : data["generals"])
        generals_[r["code"].asInt()] = {r["code"].asInt(),    r["power"].asInt(),  r["health"].asInt(),
                                        r["agility"].asInt(), r["skill"].asInt(),  r["assist"].asInt(),
                                        r["res"].asString(),  r["name"].asString()};
    for (const auto& r : data["skills"]) {
        Skill& skill = skills_[r["code"].asInt()];
        // The empty list clears the effects, so if a code comes twice the later row replaces the
        // earlier one whole.
        skill = {r["kind"].asInt() == 1, r["chance"].asDouble(), r["chanceStep"].asDouble(), {}};
        for (const auto& e : r["effects"])
            skill.effects.push_back({e["code"].asString(), e["value"].asDouble(), e["step"].asDouble()});
    }
    for (const auto& r : data["roleLevels"])
        roleLevels_.push_back({r["exp"].asInt(), r["maxExp"].asInt(), r["maxTongbi"].asInt(), r["estateMax"].asInt(),
                               r["generalsLevMax"].asInt(), r["uplevelRewardCode"].asInt()});
    for (const auto& r : data["generalLevels"]) generalExp_.push_back(r["exp"].asInt());
    for (const auto& r : data["ranks"])
        ranks_.push_back({r["baseProperty"].asInt(), r["randomProperty"].asInt(), r["needVcurrency"].asInt(),
                          r["powerAdd"].asInt(), r["healthAdd"].asInt(), r["agilityAdd"].asInt()});
    if (generals_.empty() || roleLevels_.empty() || ranks_.empty())
        throw std::runtime_error("the rules in " + file + " are empty");

    const std::pair<const char*, const char*> keyed[] = {
        {"items", "code"}, {"stages", "code"}, {"achievements", "code"}, {"shop", "id"}, {"blackMarket", "no"}};
    // The index holds pointers into `data`, so the indexed tables must not be changed or replaced
    // once this has run.
    for (const auto& [table, key] : keyed)
        for (const auto& r : data[table]) rows_[table][r[key].asInt()] = &r;
}

// Level 1 is at index 0. Levels outside the table give 0.
int Rules::generalExp(int level) const {
    return level < 1 || level > int(generalExp_.size()) ? 0 : generalExp_[level - 1];
}

// Searches all streets in turn; 0 means that no estate lies on that tile.
int Rules::estateAt(int street, int x, int y) const {
    for (const auto& row : data["streets"])
        for (const auto& estate : row["estates"])
            if (row["no"].asInt() == street && estate["x"].asInt() == x && estate["y"].asInt() == y)
                return estate["code"].asInt();
    return 0;
}

// Goes from the estate's code to its type, and from there to the economy row of that type. An
// unknown estate gives the null value, which callers can test with isNull().
const Json::Value& Rules::economy(int estateCode) const {
    for (const auto& street : data["streets"])
        for (const auto& estate : street["estates"])
            for (const auto& kind : data["economy"])
                if (estate["code"].asInt() == estateCode && kind["estateType"] == estate["type"]) return kind;
    return Json::Value::nullSingleton();
}

// A null list has nothing to loop over and gives no items. The subtype is always 0.
Items Rules::items(const Json::Value& list) {
    Items found;
    for (const auto& r : list)
        found.push_back({std::int8_t(r["type"].asInt()), 0, r["code"].asInt(), r["count"].asInt()});
    return found;
}

// An unknown code gives the null value, but the table itself must have been indexed with at least
// one row, since at() throws for a missing name.
const Json::Value& Rules::row(const char* table, int code) const {
    const auto& rows = rows_.at(table);
    const auto it = rows.find(code);
    return it == rows.end() ? Json::Value::nullSingleton() : *it->second;
}

}  // namespace loopback
