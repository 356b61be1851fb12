/*
 * Holds the weighted fields of a reel and draws from them. Loading first collects the fields and
 * their total weight, then fills draws_ with repeated keys, so that a draw is one random index
 * followed by a lookup in fields_. Rewards are looked up by field key and number, and those of
 * field 0 are rewritten on request from the current game role.
 */
#include "tool/GropRandom.h"

#include "base/GlobalFunction.h"
#include "engine/base/Log.h"
#include "game/GameService.h"

GropRandom* GropRandom::getInstance() { return shared<GropRandom>(); }

void GropRandom::initConfigFile() {
    int total = 0;
    readRows("GropRandom.xml", [&](XmlRow row) {
        // The id is the number of fields kept so far, so ids run from 0 without gaps even when a
        // row is skipped.
        GROP_RAND_XML field{.id = getMaxRandSize(),
                            .discribe = row.text("discribe"),
                            .pic_name = row.text("pic_name"),
                            .random = row.number("random")};
        // Leaving before the field is stored keeps weightless rows out of both the total and the
        // numbering.
        if (field.random < 1) return;
        eachNumbered(row, "reward%d", [&](XmlRow reward) { initRewardData(reward, &field.vec_reward.emplace_back()); });
        total += field.random;
        fields_.emplace(field.id, std::move(field));
    });
    // This needs a second pass because the total is known only once the rows have been read.
    for (const auto& [key, field] : fields_) {
        // In single precision, which makes some weights one less.
        const float share = static_cast<float>(field.random) / 100.0f;
        // With a total of 200, a weight of 50 gives 200 * 0.5 = 100 entries. The proportions
        // between fields stay those of the weights, whatever the total.
        draws_.insert(draws_.end(), static_cast<int>(static_cast<float>(total) * share), key);
    }
}

const GROP_RAND_XML* GropRandom::getRandom() const {
    if (draws_.empty()) return nullptr;
    return getGropData(draws_[GlobalFunction::randomNumber(0, static_cast<int>(draws_.size()))]);
}

const GROP_RAND_XML* GropRandom::getGropData(int key) const {
    const GROP_RAND_XML* field = findKey(fields_, key);
    engine::expect(field, "GropRandom::getGropData", "not find data by type");
    return field;
}

const char* GropRandom::getPicName(int key) const {
    const GROP_RAND_XML* field = getGropData(key);
    return field ? field->pic_name.c_str() : nullptr;
}

std::vector<std::string> GropRandom::getPicName() const {
    std::vector<std::string> names;
    for (const auto& [key, field] : fields_) names.push_back(field.pic_name);
    return names;
}

std::vector<GROP_RAND_XML> GropRandom::getAllData() const {
    std::vector<GROP_RAND_XML> all;
    for (const auto& [key, field] : fields_) all.push_back(field);
    return all;
}

int GropRandom::getRandomProbility(int key) const {
    const GROP_RAND_XML* field = getGropData(key);
    return field ? field->random : 0;
}

const std::vector<AchievementReward::VecData>* GropRandom::getReward(int key, int number) {
    // The key is checked first because fields_[key] below would insert an empty field for an
    // unknown one.
    if (!getGropData(key)) return nullptr;
    auto& rewards = fields_[key].vec_reward;
    const bool inside = number >= 1 && number <= static_cast<int>(rewards.size());
    if (!engine::expect(inside, "GropRandom::getReward", "index is out of vec_reward range!")) return nullptr;
    // Number 1 is the element at index 0.
    auto& items = rewards[number - 1];
    if (key == 0) {
        // A fragment's code is ten times that of its general, as in
        // MysteryGiftCfgUtils::changeToSuipian.
        const int fragment = GameService::getInstance()->getGameRole()->tavern_grade * 10;
        // The stored items themselves change, so a pointer returned earlier for the same reward
        // shows the new code too. Their counts stay as loaded.
        for (auto& item : items) {
            item.type = 2;
            item.code = fragment;
        }
    }
    return &items;
}
