/*
 * Reads the achievement table once, when the object is built, and then answers from memory.
 * Ordinary rows become records in a map by code, with lists by type that point into that map. The
 * row of the limited reward is recognised by its title and read into a record of its own, with a
 * copy in the map. The XML document is dropped at the end, so whatever is needed later has to be
 * copied out during the reading.
 */
#include "tool/AchievementCfgUtils.h"

#include "base/Format.h"
#include "tool/SystemCfgUtils.h"

namespace {

// Must match the title in the table exactly; otherwise that row is read as an ordinary
// achievement.
constexpr const char* kLimitedTitle = "豪华大餐";

}  // namespace

AchievementCfgUtils* AchievementCfgUtils::getInstance() { return shared<AchievementCfgUtils>(); }

void AchievementCfgUtils::initConfigFile() {
    if (XmlUtils::initConfigFile("AchievementCfg.xml")) {
        autoClear_ = root().child("config").flag("isAutoClrearUserXMLAfterStartGame");
        for (XmlRow row = root().child("main"); row; row = row.next()) {
            row.text("title") == kLimitedTitle ? initLimiReward_(row) : readAchievement(row);
        }
    }
    deleDocXml();
}

void AchievementCfgUtils::readAchievement(XmlRow row) {
    _AchievementCfg record{.code = row.number("code"),
                           .type = static_cast<_Achievemet_Type>(row.number("type")),
                           .image = row.text("image"),
                           .title = row.text("title")};
    for (XmlRow step : row) {
        record.rewards.push_back({.needNum = step.number("needNum"), .content = step.text("content")});
        initRewardData(step, &record.rewards.back().items);
    }
    const _Achievemet_Type type = record.type;
    // The lists can hold plain pointers because the records of a std::map stay in place as others
    // are added. The type was taken out beforehand, since the record is moved away here. A second
    // row with the same code doesn't replace the first record.
    types_[type].push_back(&achievements_.emplace(record.code, std::move(record)).first->second);
}

void AchievementCfgUtils::initLimiReward_(XmlRow row) {
    const SystemCfgUtils* system = SystemCfgUtils::shareInstance();
    const int am = system->getCfgIntValue("time_reward_am");
    const int pm = system->getCfgIntValue("time_reward_pm");
    // The duration is in minutes and is cut to whole hours. With 11, 17 and 120, the text is
    // filled with 11, 13, 17 and 19.
    const int hours = system->getCfgIntValue("time_reward_continue") / 60;
    const XmlRow reward = row.child("reward");

    limitReward_.code = row.number("code");
    limitReward_.type = row.number("type");
    limitReward_.image = row.text("image");
    limitReward_.title = row.text("title");
    limitReward_.content = fillNumbers(reward.text("content"), {am, am + hours, pm, pm + hours});
    // These spans come from the row itself, while the hours in the text come from the system
    // table, so a change to one calls for a change to the other.
    for (XmlRow time = row.child("time"); time.name() == "time"; time = time.next()) {
        const std::string from = time.text("min");
        const std::string to = time.text("max");
        limitReward_.times.push_back({.minHour = static_cast<std::int8_t>(parseHour(from)),
                                      .minMinute = static_cast<std::int8_t>(parseSeconds(from)),
                                      .maxHour = static_cast<std::int8_t>(parseHour(to)),
                                      .maxMinute = static_cast<std::int8_t>(parseSeconds(to))});
    }
    initRewardData(reward, &limitReward_.items);

    // It can be looked up like an achievement, but stands in no list.
    achievements_.emplace(
        limitReward_.code,
        _AchievementCfg{.code = limitReward_.code,
                        .type = static_cast<_Achievemet_Type>(limitReward_.type),
                        .image = limitReward_.image,
                        .title = limitReward_.title,
                        .rewards = {{.needNum = 1, .content = limitReward_.content, .items = limitReward_.items}}});
}

std::vector<const _AchievementCfg*> AchievementCfgUtils::getVecConfigInfo(_Achievemet_Type type) const {
    const auto* list = findKey(types_, type);
    return list ? *list : std::vector<const _AchievementCfg*>();
}

// Integer division drops the digits and the multiplication puts zeros in their place: 12345 with 2
// digits becomes 123, then 12300. A number with no more digits than that becomes 0.
int AchievementCfgUtils::resetIntToZero_(int value, int digits) {
    for (int i = 0; i < digits; ++i) value /= 10;
    for (int i = 0; i < digits; ++i) value *= 10;
    return value;
}
