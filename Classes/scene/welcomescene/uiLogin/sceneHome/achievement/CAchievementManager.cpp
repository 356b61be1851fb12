/*
 * Keeps the progress of achievements in an XML document and pays out their rewards. An element for
 * each role and code holds one child per step, whose `config` carries the attributes; the current
 * step is kept as `index` under step 0. Progress arrives by notification or direct call, is
 * measured against the config table and saved. checkGetReward sends a claim to the server, while
 * getReward hands out the items and marks the step. checkHaveCanComplete gathers the claimable
 * kinds as bits for haveCanComplete to read. The instance is made on first use and loads its file
 * before it listens for news.
 */
#include "scene/welcomescene/uiLogin/sceneHome/achievement/CAchievementManager.h"

#include <cstdlib>
#include <ctime>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "data/UserData.h"
#include "engine/base/Log.h"
#include "engine/core/Director.h"
#include "game/Game.h"
#include "platform/PlatFormDataWatch.h"
#include "scene/welcomescene/uiLogin/LoginService.h"
#include "tool/AchievementCfgUtils.h"
#include "tool/PropsInfoUtils.h"
#include "uiLogin/sceneHome/achievement/AchievementLayer.h"

using tinyxml2::XMLElement;
using tinyxml2::XMLNode;

namespace {

constexpr const char* kFile = "achievemetData.xml";
constexpr const char* kDay = "dayAchievementTime";
constexpr int kAllKinds = 0b111;

engine::Ref<CAchievementManager> instance;

const _AchievementCfg* configOf(int code) { return AchievementCfgUtils::getInstance()->getConfigInfo(code); }

// The daily kind gives 1, the next 2, the one after 4. An unknown kind gives 0, which
// resetUserDataXml takes as an error and haveCanComplete as nothing to claim.
int bitOf(int kind) { return kind >= kDailyTask && kind <= kActivity ? 1 << (kind - kDailyTask) : 0; }

// storedCodes gets the code back by cutting off the prefix of zone and role, so the two have to
// agree.
std::string nameOf(int code) { return getFormatStrByZone(std::to_string(code)); }

// With three rewards, steps 0 to 2 stay as they are, and both 3 and -1 become 2. Without rewards
// the step comes back unchanged, so callers must check for an empty list before they index with
// it.
int clampedStep(const _AchievementCfg& achievement, int step) {
    if (achievement.rewards.empty()) {
        engine::log("SAFE_INDEX 的 %s 没有值", "CAchievementManager.cpp");
        return step;
    }
    const int last = static_cast<int>(achievement.rewards.size()) - 1;
    return step < 0 || step > last ? last : step;
}

// Finds the child or makes it. The document owns new elements, so nobody has to free them.
XMLElement* childOf(XMLNode* parent, const std::string& name) {
    if (XMLElement* child = parent->FirstChildElement(name.c_str())) return child;
    return parent->InsertEndChild(parent->GetDocument()->NewElement(name.c_str()))->ToElement();
}

}  // namespace

CAchievementManager* CAchievementManager::getInstance() {
    if (!instance) {
        instance = engine::make<CAchievementManager>();
        instance->initManager_();
        // The manager is released while the engine shuts down, not left to the destruction of
        // static objects.
        engine::Director::instance().atShutdown(&CAchievementManager::destoryInstance);
    }
    return instance;
}

void CAchievementManager::destoryInstance() { instance = nullptr; }

void CAchievementManager::initManager_() {
    // The table's setting can demand a fresh start, and then the file isn't read at all.
    AchievementCfgUtils::getInstance()->isAutoClearUserXML() ? clearUserDataXml() : loadUserDataXml_();
    auto& notifications = engine::Notifications::instance();
    notifications.observe(this, &CAchievementManager::onEventCallBack_, news::kAchievement);
    notifications.observe(this, &CAchievementManager::onNetCallBackReConnect, news::kReconnected);
}

// --- The file ---

void CAchievementManager::loadUserDataXml_() {
    if (UserData::loadDocument(kFile, doc_)) return;
    engine::log("loadUserDataXml_ parse error! %d --> next step is clearUserDataXml", doc_.ErrorID());
    // A file that fails to load is replaced: clearing also saves the document.
    clearUserDataXml();
}

void CAchievementManager::saveUserDataXml_() { UserData::saveDocument(kFile, doc_); }

// Looks up without creating anything, so null means that nothing is stored for this step. The cast
// lets deleteUserDataXml remove the node it finds.
XMLElement* CAchievementManager::getUserDataNodeXml_(int code, int step) const {
    const XMLElement* achievement = doc_.FirstChildElement(nameOf(code).c_str());
    const XMLElement* node = achievement ? achievement->FirstChildElement(std::to_string(step).c_str()) : nullptr;
    return const_cast<XMLElement*>(node);
}

std::string CAchievementManager::getUserDataXml_(int code, int step, const char* attribute) const {
    const XMLElement* node = getUserDataNodeXml_(code, step);
    // The first child is the `config` element that setUserDataXml_ makes.
    return UserData::getAttribute(node ? node->FirstChildElement() : nullptr, attribute);
}

// Makes the missing levels on the way: progress 5 at step 1 of code 3001 goes to the element
// nameOf(3001), its child `1`, and that child's `config`. Only the document in memory changes;
// callers save it.
void CAchievementManager::setUserDataXml_(int code, int step, const char* attribute, const std::string& value) {
    XMLElement* node = childOf(childOf(&doc_, nameOf(code)), std::to_string(step));
    childOf(node, "config")->SetAttribute(attribute, value.c_str());
}

std::vector<int> CAchievementManager::storedCodes() const {
    const std::string prefix = GlobalFunction::getStringByZoneAndRoleId();
    std::vector<int> codes;
    for (const XMLElement* row = doc_.FirstChildElement(); row; row = row->NextSiblingElement()) {
        const std::string name = row->Name();
        // The document may hold several roles. Elements with another prefix yield 0, and codes
        // that the table doesn't know are left out, so callers may use configOf on the result
        // without a null check.
        const int code = name.starts_with(prefix) ? std::atoi(name.c_str() + prefix.size()) : 0;
        if (configOf(code)) codes.push_back(code);
    }
    return codes;
}

void CAchievementManager::deleteElement(int code) {
    if (XMLElement* achievement = doc_.FirstChildElement(nameOf(code).c_str())) {
        doc_.DeleteChild(achievement);
    } else {
        // Ordinary during a reset, which tries each achievement of a kind whether or not it has
        // stored progress.
        engine::log("deleteElement error reward_id %d", code);
    }
}

void CAchievementManager::deleteUserDataXml(int code, int step) {
    if (XMLElement* node = getUserDataNodeXml_(code, step)) {
        // Changes the document only; the file follows with the next save.
        node->Parent()->DeleteChild(node);
    } else {
        engine::log("deleteUserDataXml中pSecondEle为NULL reward_id %d index %d", code, step);
    }
}

void CAchievementManager::resetUserDataXml(int kind) {
    if (!bitOf(kind)) {
        engine::log("resetUserDataXml中传入了错误的type %d", kind);
        return;
    }
    const AchievementCfgUtils* table = AchievementCfgUtils::getInstance();
    // The timed reward has a record of its own in the table and is reset together with the daily
    // tasks.
    if (kind == kDailyTask) deleteElement(table->getLimitReward()->code);
    for (const _AchievementCfg* achievement : table->getVecConfigInfo(static_cast<_Achievemet_Type>(kind))) {
        deleteElement(achievement->code);
    }
    // One save after all deletions, instead of one for each.
    saveUserDataXml_();
}

void CAchievementManager::clearUserDataXml() {
    for (int kind : {kDailyTask, kAchievement, kActivity}) resetUserDataXml(kind);
}

// --- Progress ---

int CAchievementManager::getNeedProgress(int code, int step) const {
    const _AchievementCfg* achievement = configOf(code);
    // The fallback is 1 and not 0: with 0, an unknown achievement with no progress would already
    // pass canComplete.
    return achievement && !achievement->rewards.empty() ? achievement->rewards[clampedStep(*achievement, step)].needNum
                                                        : 1;
}

int CAchievementManager::getCurrentProgressIndex(int code) const {
    const _AchievementCfg* achievement = configOf(code);
    // The index lies under step 0 whichever step is current. Text without a number reads as 0, the
    // first step, and a stored index beyond the table is clamped to the last.
    return achievement ? clampedStep(*achievement, std::atoi(getUserDataXml_(code, 0, "index").c_str())) : 0;
}

// Takes the step as given, without clamping it as setCompleteProgress does.
int CAchievementManager::getCompleteProgress(int code, int step) const {
    return std::atoi(getUserDataXml_(code, step, "progress").c_str());
}

void CAchievementManager::setCompleteProgress(int code, int step, int value) {
    if (value < 0) {
        engine::log("setCompleteProgress中输入了无效的负值 %d", value);
        return;
    }
    const _AchievementCfg* achievement = configOf(code);
    if (!achievement) return;
    // Clamped before the comparison, so that the value compared belongs to the step that would be
    // written.
    step = clampedStep(*achievement, step);
    // The window posts the same totals again every 1.5 seconds, and without this test each round
    // would write the file.
    if (getCompleteProgress(code, step) == value) return;
    setUserDataXml_(code, step, "progress", std::to_string(value));
    saveUserDataXml_();
}

void CAchievementManager::addCompleteProgress(int code, int step, int value) {
    setCompleteProgress(code, step, limitedSum(value, getCompleteProgress(code, step)));
}

void CAchievementManager::raiseCompleteProgress(int code, int step, int value) {
    const _AchievementCfg* achievement = configOf(code);
    // Progress only goes up here: with 7 stored, 5 changes nothing and 9 is kept.
    if (!achievement || getCompleteProgress(code, clampedStep(*achievement, step)) >= value) return;
    setCompleteProgress(code, step, value);
}

void CAchievementManager::setCompleteIndex(int code, int step) {
    if (step < 0) {
        engine::log("setCompleteIndex中输入了无效的负值 %d", step);
        return;
    }
    const _AchievementCfg* achievement = configOf(code);
    if (!achievement || step == getCurrentProgressIndex(code)) return;
    // A step past the end is stored as the last one, which setComplete relies on after the final
    // claim. Saving is left to the caller.
    setUserDataXml_(code, 0, "index", std::to_string(clampedStep(*achievement, step)));
}

bool CAchievementManager::isComplete(int code, int step) const {
    return getUserDataXml_(code, step, "complete") == "true";
}

bool CAchievementManager::canComplete(int code, int step) const {
    // Turns false once the step is claimed, which keeps setComplete and getReward from acting
    // twice on it.
    return getCompleteProgress(code, step) >= getNeedProgress(code, step) && !isComplete(code, step);
}

void CAchievementManager::setComplete(int code, int step, bool claimed) {
    if (!canComplete(code, step)) return;
    setUserDataXml_(code, step, "complete", claimed ? "true" : "false");
    // Only achievements move on to the next step. Daily tasks and activities stay on the claimed
    // one, so their rows go on showing it as claimed.
    setCompleteIndex(code, isAchievementReward(code) ? step + 1 : step);
    saveUserDataXml_();
}

bool CAchievementManager::isAchievementReward(int code) {
    const _AchievementCfg* achievement = configOf(code);
    return achievement && achievement->type == kAchievement;
}

bool CAchievementManager::haveNextReward(int code) const {
    // Looks one step past the current one, clamped to the last. With three steps and index 2 that
    // is step 2 itself, so the answer stays true until this last step is claimed. An unknown code
    // stops at the first test, before configOf is dereferenced.
    return isAchievementReward(code) &&
           !isComplete(code, clampedStep(*configOf(code), getCurrentProgressIndex(code) + 1));
}

void CAchievementManager::checkProgress(int code) {
    const int step = getCurrentProgressIndex(code);
    if (step == 0) return;  // there is no step before
    // Lifts progress that lags behind the index. With needs of 10, 20 and 30, index 2 unclaimed
    // and no progress, `need` is 20: steps 1 and 2 are both set to 20, and the last shows 20 of
    // 30.
    const int need = getNeedProgress(code, isComplete(code, step) ? step : step - 1);
    if (getCompleteProgress(code, step) >= need) return;
    setCompleteProgress(code, step - 1, need);
    setCompleteProgress(code, step, need);
}

std::vector<AchievementInfo> CAchievementManager::getHaveProgressReward() const {
    std::vector<AchievementInfo> list;
    for (int code : storedCodes()) {
        const int step = getCurrentProgressIndex(code);
        list.push_back({code, step, getCompleteProgress(code, step)});
    }
    return list;
}

void CAchievementManager::onEventCallBack_(const engine::Payload& payload) {
    const auto* event = payload.as<EventNofityInfo>();
    if (!event) return;
    const int code = std::atoi(event->key.c_str());
    const int step = getCurrentProgressIndex(code);
    // An event either adds to the current step's progress or replaces it. An unknown code gets
    // step 0 and is then dropped by the setter.
    event->add ? addCompleteProgress(code, step, event->value) : setCompleteProgress(code, step, event->value);
}

// --- Claims and the server ---

void CAchievementManager::checkGetReward(int code, const ReplyCallback& callback) {
    // Gives nothing out by itself: the current step goes to the server as `times`, and the reply
    // to the caller.
    AchievementReward::UP_DATA claim{.code = code, .times = getCurrentProgressIndex(code)};
    game()->getRewardByTimes(claim, callback);
}

void CAchievementManager::getReward(int code, int step) {
    const _AchievementCfg* achievement = configOf(code);
    // The payout below depends on canComplete, so a second call for a claimed step gives nothing.
    if (!achievement || achievement->rewards.empty() || !canComplete(code, step)) return;
    getRewardContent(achievement->rewards[clampedStep(*achievement, step)].items, "成就");
    setComplete(code, step, true);
    checkHaveCanComplete();
}

bool CAchievementManager::checkHaveCanComplete() {
    // The totals posted here become progress through onEventCallBack_, so this precedes the check.
    AchievementLayer::NotifyUpdateProgress();
    claimable_ = 0;
    for (int code : storedCodes()) {
        if (canComplete(code, getCurrentProgressIndex(code))) claimable_ |= bitOf(configOf(code)->type);
    }
    // True only when all three kinds have something to claim: bits 1 and 4 make 5, which isn't 7.
    // For a single kind, ask haveCanComplete.
    return claimable_ == kAllKinds;
}

bool CAchievementManager::haveCanComplete(int kind) const { return (claimable_ & bitOf(kind)) != 0; }

bool CAchievementManager::checkLoginOnNextDay(int secondsLeft) {
    // Acts only between 0 and kDayHandled: above 0 the day isn't over, and at kDayHandled or below
    // it was dealt with.
    if (secondsLeft > 0 || secondsLeft <= GameRoleModule::kDayHandled) return false;
    engine::log("need reset achivement_day remain_time %d", secondsLeft);
    resetUserDataXml(kDailyTask);
    // Makes the next call return early, so the tasks aren't reset again each time the daily tab
    // enters.
    role()->achievement_day_time = GameRoleModule::kDayHandled;
    updateAchievement();
    return true;
}

void CAchievementManager::checkDayAchievementTime(int dayStamp) {
    UserData* values = UserData::shareUserData();
    const std::string element = GlobalFunction::getStringByZoneAndRoleId();
    const int known = values->intUserData(element.c_str(), kDay, 0);
    // Any different stamp resets the tasks, not just a later one. A role with nothing stored reads
    // 0, so its first stamp other than 0 does so too.
    if (known != dayStamp) {
        engine::log("need reset achievement_day old_time %d time %d", known, dayStamp);
        resetUserDataXml(kDailyTask);
    }
    values->setUserData(element.c_str(), kDay, dayStamp);
}

void CAchievementManager::updateAchievement() {
    game()->searchAchievement({this, &CAchievementManager::onUpdateAchievementCallBack_});
}

void CAchievementManager::onUpdateAchievementCallBack_(engine::Node*, const FullMessage& reply) {
    game()->revAchievement(reply);
    AchievementLayer::create();  // shows it
}

void CAchievementManager::onNetCallBackReConnect() {
    LoginService* login = LoginService::getInstance();
    login->LoadGameRole();
    login->LoadBarria();
    login->LoadESevenDayPro();
    login->LoadGrogWuJiangAndTime();
    updateAchievement();
}

// The argument is ignored, since there is one timed reward for each role.
int CAchievementManager::getLimitCountDown(int) const { return role()->limit_reward_time; }

int CAchievementManager::getLimitTimeIndex(int) const {
    return getCurrentProgressIndex(AchievementCfgUtils::getInstance()->getLimitReward()->code);
}

// --- Reward items ---

void CAchievementManager::getRewarContent(int code, int type, int count, int subType, const std::string& source) {
    using namespace AchievementReward;
    // The type decides which arguments count: a general uses the code and `subType`, a prop the
    // code and count, the others below just the count.
    switch (type) {
        case kGeneral:
            // Adds one general per call, whatever the count.
            game()->addGeneral({.generalCode = code,
                                .hierarchy = subType,
                                .sortValue = static_cast<std::int32_t>(std::time(nullptr))});
            break;
        case kProp: {
            const PropsInfo* prop = PropsInfoUtils::shareInstance()->getcontent(code);
            if (!prop) {
                engine::log("获取商品失败 无效奖励编码 %d", code);
                // Returns instead of breaking, so the log line at the end doesn't report a prop
                // that wasn't given.
                return;
            }
            game()->addProp({.code = code, .count = count, .extra = prop->salePrice});
            PlatFormDataWatch::get(prop->name, prop->type, count, source);
            break;
        }
        case kExp:
            role()->addExp(count);
            break;
        case kSilver:
            role()->addSliver(count);
            break;
        case kGold:
            role()->addGold(count);
            break;
        case kPrestige:
            role()->prestige = limitedSum(role()->prestige, count);
            break;
        case kMobility:
            role()->mobility = limitedSum(role()->mobility, count);
            break;
        case kMilitary:
            role()->addMilitary(count);
            break;
        case kGeneralExp:
        case kBuff:
            // Nothing is added for these two, though the log line below is still written.
            break;
        default:
            engine::log("getRewarContent有无效的奖励类型 %d", type);
    }
    engine::log("领取到了 code:%d type:%d count:%d 的奖励", code, type, count);
}

void CAchievementManager::getRewardContent(const std::vector<AchievementReward::VecData>& items,
                                           const std::string& source) {
    for (const auto& item : items) getRewarContent(item.code, item.type, item.count, item.subType, source);
}

void CAchievementManager::removeContent(int code, int type, int count) {
    using namespace AchievementReward;
    switch (type) {
        case kProp:
            game()->delProp(code, count);
            break;
        case kExp:
            role()->subExp(count);
            break;
        case kSilver:
            role()->subSliver(count);
            break;
        case kGold:
            role()->subGold(count);
            break;
        case kPrestige:
            // Negated as a double, because the lowest int has no positive counterpart and negating
            // it as an int would overflow.
            role()->prestige = limitedSum(role()->prestige, -double(count));
            break;
        case kMobility:
            role()->subMobility(count);
            break;
        case kMilitary:
            role()->subMilitary(count);
            break;
        case kGeneral:
        case kGeneralExp:
        case kBuff:
            // Skipped without a log entry: a general that was given stays with the role.
            break;
        default:
            engine::log("removeContent有无效的奖励类型 %d", type);
    }
}

void CAchievementManager::removeContent(const std::vector<AchievementReward::VecData>& items) {
    // Goes from the last item to the first, the reverse of getRewardContent.
    for (auto item = items.rbegin(); item != items.rend(); ++item) removeContent(item->code, item->type, item->count);
}
