/*
 * Runs the game clock. The first getInstance registers timer for every second and a question for
 * the estates' silver every 300, and beginSchedule replays the time spent in the background
 * through the same timer with a larger step. countDown lowers a time, while grow also turns an
 * expired one into points. timer runs the checks that react to ended times before the loop that
 * lowers the remaining ones, and _refreshFuben starts the new day once fuben_time has run out.
 */
#include "data/CGameSchedule.h"

#include "base/News.h"
#include "data/DataService.h"
#include "engine/core/Director.h"
#include "engine/core/Scheduler.h"
#include "game/Game.h"
#include "tool/ChaptersInfoUtils.h"
#include "tool/GameRoleCfgUtils.h"
#include "tool/SystemCfgUtils.h"
#include "uiLogin/LoginService.h"
#include "uiLogin/sceneHome/achievement/CAchievementManager.h"

namespace {

constexpr int kEarnings = 300;  // seconds from one question for the estates' silver to the next

engine::Ref<CGameSchedule> instance;

bool isLoggedIn() { return store()->getGameRoleID() != 0; }

/// However long the game was away, the end of a day is still to be dealt with.
void countDown(int& time, float seconds) {
    // The floor stays one above kDayHandled, so counting alone can't produce the mark that
    // _refreshFuben sets when it has dealt with the day. Times at 0 or below are left alone.
    if (time > 0) time = std::max(time - static_cast<int>(seconds), GameRoleModule::kDayHandled + 1);
}

/// Counts down. The second after the countdown's end brings a point, up to the cap, and starts it again.
void grow(int& points, int most, int& time, const char* minutes, float seconds) {
    time = std::max(time, 0) - static_cast<int>(seconds);
    if (time >= 0) return;
    // With a period of 300, a time of 10 and 620 seconds gone, time is -610 and late is 609.
    // Points fall due after 11, 312 and 613 seconds, which is 1 + 609 / 301 = 3, and 300 - 609 %
    // 301 = 293 seconds remain.
    const int late = -time - 1, period = SystemCfgUtils::shareInstance()->getCfgIntValue(minutes) * 60;
    time = period - late % (period + 1);
    // Points already above the cap are not cut, and at the cap the countdown keeps running.
    if (points < most) points = std::min(most, points + 1 + late / (period + 1));
}

}  // namespace

CGameSchedule* CGameSchedule::getInstance() {
    if (!instance) {
        instance = engine::make<CGameSchedule>();
        engine::Director::instance().atShutdown(&CGameSchedule::reset);
    }
    return instance;
}

void CGameSchedule::reset() { instance = nullptr; }

CGameSchedule::CGameSchedule() {
    engine::Scheduler& scheduler = engine::Scheduler::instance();
    scheduler.every(this, &CGameSchedule::timer, 1);
    scheduler.every(this, &CGameSchedule::checkGetEstateSliver, kEarnings);
    engine::Notifications::instance().observe(this, &CGameSchedule::levelUp, news::kLordLevelUp);
}

void CGameSchedule::endSchedule() { backgroundTime_ = std::time(nullptr); }

void CGameSchedule::beginSchedule() {
    const std::time_t away = std::time(nullptr) - backgroundTime_;
    // 0 means the game never went to the background. The time isn't cleared here, so each call
    // needs an endSchedule before it, or the same stretch counts twice.
    if (backgroundTime_ == 0 || away < 1) return;
    timer(static_cast<float>(away));
    if (away >= kEarnings) checkGetEstateSliver(static_cast<float>(away));
}

void CGameSchedule::checkGetEstateSliver(float) {
    if (isLoggedIn()) game()->getEstateSiliver();
}

void CGameSchedule::timer(float seconds) {
    updateHouse(seconds);
    updateMobility(seconds);
    updateProtectTime(seconds);
    updateMenSheng(seconds);
    updateJinnang(seconds);
    updateFuben(seconds);
    // Last, so that what has just ended is dealt with in the next tick.
    for (int GameRoleModule::* time :
         {&GameRoleModule::tavern_time, &GameRoleModule::limit_reward_time, &GameRoleModule::black_market_time,
          &GameRoleModule::achievement_day_time, &GameRoleModule::fuben_time, &GameRoleModule::day_time}) {
        countDown(role()->*time, seconds);
    }
}

void CGameSchedule::updateHouse(float seconds) {
    const std::vector<EstateModule*> estates = store()->getEstateList();  // observers may change it
    for (EstateModule* estate : estates) {
        if (estate->occupyTime >= 1) {
            if (estate->earnCountdown == 0) {
                GameRoleCfgInfo row;
                if (GameRoleCfgUtils::shareInstance()->getRoleInfo(role()->level, row) &&
                    role()->getSliver() > row.maxTongbi) {
                    // Cuts the silver down to the maximum of the role's level; nothing is added
                    // here.
                    role()->setSliver(row.maxTongbi);
                }
                estate->earnCountdown = 60;
            } else if (estate->earnCountdown <= 60) {
                countDown(estate->earnCountdown, seconds);
            }
            countDown(estate->occupyTime, seconds);
        } else if (estate->occupyTime == 0) {
            estate->earnCountdown = 0;
            const auto flag = engine::make<BuildFlag>();
            flag->buildingCode = estate->buildingCode;
            // The flag's occupied keeps its default, false. countDown doesn't move an occupyTime
            // of 0, so the notice goes out at each tick until something else changes it.
            engine::notify(news::kEstateFlag, flag.get());
        }
        countDown(estate->secondCountdown, seconds);
    }
}

void CGameSchedule::updateMobility(float seconds) {
    GameRoleModule& role = *::role();
    grow(role.mobility, role.mobility_max, role.mobility_time, "gamerole_mobility_time", seconds);
    grow(role.military, role.military_max, role.military_time, "gamerole_military_time", seconds);
}

void CGameSchedule::updateProtectTime(float) {}

void CGameSchedule::updateMenSheng(float seconds) { countDown(role()->protect_time, seconds); }

void CGameSchedule::updateJinnang(float seconds) {
    GameRoleModule* role = ::role();
    // Looks at the time before this tick lowers it: a time of 1 becomes 0 now, and the flag
    // follows one tick later.
    if (role->free_jinnang_time <= 0) role->free_jinnang_ready = 1;
    for (int* time : {&role->free_jinnang_time, &role->second_jinnang_time}) {
        if (*time <= 0) continue;
        countDown(*time, seconds);
        *time = std::max(0, *time);
    }
}

void CGameSchedule::updateFuben(float) {
    if (!isLoggedIn()) return;  // the clock may run on the login screen, where nobody would answer
    _refreshFuben();
    CAchievementManager::getInstance()->checkLoginOnNextDay(role()->achievement_day_time);
}

void CGameSchedule::_refreshFuben() {
    // Goes on only while fuben_time is above kDayHandled and not above 0, the range in which
    // countDown leaves a day that has ended.
    if (role()->fuben_time > 0 || role()->fuben_time <= GameRoleModule::kDayHandled) return;
    std::vector<SectionsInfo*> stages;
    for (ChaptersInfo& chapter : *ChaptersInfoUtils::shareInstance()->getData()) {
        for (PointInfo& point : chapter.points) {
            for (SectionsInfo& section : point.sections) {
                if (section.stars < 0) return;  // the next tick tries again
                stages.push_back(&section);
            }
        }
    }
    // Resetting waits until every stage has passed the check, so the return above leaves no
    // chapter half renewed.
    for (SectionsInfo* stage : stages) stage->attacksLeft = stage->attackMax;
    // Marks the day as handled; without it every tick would reset the attacks and send the
    // requests again.
    role()->fuben_time = GameRoleModule::kDayHandled;
    LoginService::getInstance()->LoadBarria();
    // What else comes anew with the day, and otherwise only with the login.
    role()->free_jinnang_count =
        static_cast<std::int8_t>(SystemCfgUtils::shareInstance()->getCfgIntValue("pt_free_max"));
    game()->getBuyRecord().clear();
    LoginService::getInstance()->LoadBuyRecord();  // the server's day began a little earlier
    game()->queryVipInfo({game(), &GameService::revQueryVipInfo});
}

void CGameSchedule::updateStoreTime(float seconds) {
    for (Commodity& tab : store()->getStoreData()->tabs) {
        for (CommodityDetails& offer : tab.details) countDown(offer.limitTime, seconds);
    }
}
