#pragma once

#include "tool/XmlUtils.h"

enum _Achievemet_Type : int {
    kDailyTask = 1,
    kAchievement = 2,
    kActivity = 3,
};

/// One step of an achievement.
struct _AchivementReward {
    int needNum = 0;  // progress that completes it
    std::string content;
    std::vector<AchievementReward::VecData> items;
};

struct _AchievementCfg {
    int code = 0;
    _Achievemet_Type type{};
    std::string image;
    std::string title;
    std::vector<_AchivementReward> rewards;
};

/// When the limited reward can be claimed.
struct _LimitTime {
    std::int8_t minHour = 0;
    std::int8_t minMinute = 0;
    std::int8_t maxHour = 0;
    std::int8_t maxMinute = 0;
};

/// A reward that can be claimed at certain times of the day.
struct _LimitReward {
    int code = 0;
    int type = 0;
    std::string image;
    std::string title;
    std::string content;
    std::vector<_LimitTime> times;
    std::vector<AchievementReward::VecData> items;
};

/// Achievements, daily tasks and activities ("AchievementCfg.xml").
class AchievementCfgUtils : public XmlUtils {
public:
    AchievementCfgUtils() { initConfigFile(); }
    static AchievementCfgUtils* getInstance();
    /// Null for a code that the table lacks.
    const _AchievementCfg* getConfigInfo(int code) const { return findKey(achievements_, code); }
    std::vector<const _AchievementCfg*> getVecConfigInfo(_Achievemet_Type type) const;
    /// Whether a start of the game wipes all progress.
    bool isAutoClearUserXML() const { return autoClear_; }
    const _LimitReward* getLimitReward() const { return &limitReward_; }
    const std::map<int, _AchievementCfg>* getUtils() const { return &achievements_; }
    /// The number with its lowest digits set to 0.
    static int resetIntToZero_(int value, int digits);

private:
    void initConfigFile();
    void readAchievement(XmlRow row);
    void initLimiReward_(XmlRow row);

    bool autoClear_ = false;
    std::map<int, _AchievementCfg> achievements_;
    std::map<_Achievemet_Type, std::vector<const _AchievementCfg*>> types_;  // in the table's order
    _LimitReward limitReward_;
};
