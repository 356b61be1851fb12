#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "data/BarriaModule.h"
#include "data/BuffModule.h"
#include "data/EstateModule.h"
#include "data/GameRoleModule.h"
#include "data/GeneralBase.h"
#include "data/GeneralModule.h"
#include "data/MailModules.h"
#include "data/PropModule.h"
#include "data/RoleBaseModule.h"
#include "data/StoreModule.h"
#include "data/StreetModules.h"
#include "data/TopModule.h"
#include "data/VIPInfoModule.h"
#include "game/GameRecords.h"

struct MonsterItemCfgInfo;

/// Everything the client knows about the account that is logged in. Replies and pushes fill it, screens read it.
///
/// Lists are handed out live, and their records may be changed in place. The store owns the records: one that was taken
/// off its list can still be read until the next log-in, which starts with a new store.
class DataService {
public:
    static DataService* getInstance();
    /// Forgets the account. Fetch the store and all of its records again afterwards.
    static void reset();

    // --- Role ---

    void setSessionID(std::uint32_t id) { sessionId_ = id; }
    std::uint32_t getSessionID() const { return sessionId_; }
    void setGameRoleID(std::uint64_t id);
    std::uint64_t getGameRoleID() const { return gameRoleId_; }
    void setGameRole(const LOAD_GAME_ROLE::DOWN_DATA& data);
    GameRoleModule* getGameRole() { return &gameRole_; }
    void addRoleBase(const LOAD_ROLE_BASE::DOWN_DATA& data);
    std::vector<RoleBaseModule*>& getRoleBaseList() { return roleBases_; }
    std::vector<GeneralsHireModule*>& getHireGeneralsPlayList() { return hiredGenerals_; }

    // --- Generals ---

    /// Takes over the progress of a held general of the same code, unless that one has the higher grade.
    void addGeneral(const LOAD_GENERALS::DOWN_DATA& data, int tag = -1);
    void LoadGeneralToGeneral(const LOAD_GENERALS::DOWN_DATA& data, GeneralModule* out);
    void MonsterGeneralToGeneral(const MonsterItemCfgInfo& row, GeneralModule* out);
    std::vector<GeneralModule*>& getGeneralsList() { return generals_; }
    void sortGenerals();
    const GeneralBase* getGeneralsInfo(int code) const;
    int getTecCode(int code) const;
    std::string getGeneralName(int code) const;
    void initGeneralInfoList();
    /// Adds experience, which may raise the level. False when there is no such general.
    bool modifyGeneralExp(int code, int exp);
    void addBuyingGeneral(const LOAD_GENERALS::DOWN_DATA& data, int key);
    void delBuyingGeneral(int key);
    LOAD_GENERALS::DOWN_DATA* getBuyingGeneral(int key);
    static void swapGenrals(GeneralModule* to, const GeneralModule* from);

    // --- Props ---

    void addProp(const LOAD_PROP::DOWN_DATA& data);
    void delProp(int code, int amount);
    std::vector<PropModule*>& getPropList() { return props_; }
    void addPropUse(int code, std::int64_t estateId = 0);
    bool isPropUse(int code) const;
    void modifyPropUse(int code, int sequence);
    void delPropUse(int code);
    int getPropCode(int sequence) const;
    std::int64_t getEstateIdPropUse(int sequence) const;
    static int getEffectType(int code);
    static float getPropPercentage(int code);
    bool addPropSale(int code, int count, int price1, int price2, int sequence);
    void modifyPropSale(int code, int sequence);
    void delPropSale(int code);
    PropSale* getPropSaleInfo(int sequence);
    /// Grants what one prop of the code restores: stamina or military orders.
    void addJunlingOrTili(int code);
    void addProtectTime(int seconds);

    // --- Buffs and estates ---

    void addBuff(const LOAD_BUFF::DOWN_DATA& data);
    /// Adds uses to a buff in force, or replaces the one it excludes. Posts `news::kBuffsChanged`.
    void addOrIncBuff(const LOAD_BUFF::DOWN_DATA& data);
    void delBuff(int code);
    std::vector<BuffModule*>& getBuffList() { return buffs_; }
    bool isCanUse(int code) const;
    bool isExistRowGradeBuff(int code) const;
    void addEstate(const LOAD_ESTATE::DOWN_DATA& data, int tag = -1);
    void delEstate(int code);
    std::vector<EstateModule*>& getEstateList() { return estates_; }

    // --- Friends ---

    void addFriend(const LOAD_FRIENDS::DOWN_DATA& data);
    void deleFriend(std::uint64_t id);
    std::map<std::uint64_t, FriendsModule*>& getFriends() { return friends_; }
    void addNeedConfirmFriend(const LOAD_FRIENDS::DOWN_DATA& data);
    void deleNeedConfirmFriend(std::uint64_t id);
    std::map<std::uint64_t, FriendsModule*>& getNeedConfirmFriends() { return needConfirmFriends_; }
    void setReFriInfo(const FriendsModule& player) { recommended_.push_back(player); }
    std::vector<FriendsModule>& getReFriInfo() { return recommended_; }
    /// True when the list is empty afterwards.
    bool delReFriModule(std::uint64_t id);
    /// The player whose request is being answered; outlives the store.
    static void setFriendInfo(int kind, const FriendsModule& player);
    static const FriendsModule* getFriendInfo(int& kind);

    // --- Mail. Kinds: 0 system, 1 player, 2 battle report ---

    void addFriendEmail(const SMS_LOAD::UP_DATA& data, bool atHead);
    /// False when the report was known already.
    bool addCombatEmail(const SMS_LOAD::UP_DATA_COMBAT& data, bool atHead);
    void addSysEmail(const SMS_LOAD::UP_DATA_SYS& data, const std::vector<AchievementReward::VecData>& attachments,
                     bool atHead);
    std::vector<SmsLoadFrEmailModule*>& getFriendEmails() { return friendEmails_; }
    std::vector<SmsLoadCombatEmailModule*>& getCombatEmails() { return combatEmails_; }
    std::vector<SmsLoadSysEmailModule*>& getSysEmails() { return sysEmails_; }
    void deleEmail(std::uint64_t id, std::int8_t kind);
    void clearEmail(std::int8_t kind);

    // --- Dungeon ---

    void addBarrial(const LOAD_BARRIAL::BARRIAL_INFO& info);
    std::vector<BarriaModule*>& getBarrialList() { return barrials_; }
    void updateChallengeRewardStatus(const LOAD_BARRIAL::CHALLENGE_REWARD_STATUS& status);
    /// Row: chapter, from 0. Level: chest, 0 to 2.
    void updateChallengeRewardStatus(int row, int level, int value);
    bool isRewardIsReceived(int row, int level) const;
    /// All three of a chapter. This is asked every second, and leaves no line in the log.
    bool areRewardsReceived(int row) const;
    void addBarrialRecord(const QUERY_BARRIER_THROUGH_RECORDS::DOWN_DATA& data);
    void getBarrialRecordList(std::vector<BarrialRecordModule*>& out) const { out = barrialRecords_; }
    void resetBarrialRecord();

    // --- Shop, rankings, VIP, activities, street ---

    StoreModule* getStoreData() { return &store_; }
    std::map<int, BuyRecordSearchModule>& getBuyRecord() { return buyRecord_; }
    TopModule* getTopData() { return &top_; }
    void setVIPInfoModule(const VIPInfoModule& info) { vip_ = info; }
    void updateVipInfo(const VIPInfoModule& info) { vip_ = info; }
    VIPInfoModule* getVIPInfoModule() { return &vip_; }
    void addActivityInfo(const ActivityModule& activity) { activities_.push_back(own(activity)); }
    std::vector<ActivityModule*>& getActivityInfo() { return activities_; }
    void modifyOtherPlayWithDice(const OtherPlayerWithDiceModule& player) { otherPlayer_ = player; }
    OtherPlayerWithDiceModule* getOtherPlayWithDice() { return &otherPlayer_; }
    PBEventModule* getPBEvent() { return &pbEvent_; }
    EstateBuyUpperLimitModule* getEstateBuyUpperLimit() { return &estateLimit_; }

private:
    /// Keeps a record until the store goes.
    template <class T>
    T* own(T record) {
        auto kept = std::make_shared<T>(std::move(record));
        T* pointer = kept.get();
        records_.push_back(std::move(kept));
        return pointer;
    }

    /// False when a mail with that id is there already.
    template <class Mail>
    bool addMail(std::vector<Mail*>& mails, Mail mail, bool atHead);
    template <class Visitor>
    void withMails(std::int8_t kind, Visitor visit);

    std::vector<std::shared_ptr<void>> records_;
    std::uint32_t sessionId_ = 0;
    std::uint64_t gameRoleId_ = 0;
    GameRoleModule gameRole_;
    StoreModule store_;
    TopModule top_;
    PBEventModule pbEvent_;
    OtherPlayerWithDiceModule otherPlayer_;
    EstateBuyUpperLimitModule estateLimit_;
    std::vector<BarriaModule*> barrials_;
    std::vector<EstateModule*> estates_;
    std::vector<PropModule*> props_;
    std::vector<GeneralModule*> generals_;
    std::vector<BuffModule*> buffs_;
    std::vector<RoleBaseModule*> roleBases_;
    std::vector<BarrialRecordModule*> barrialRecords_;
    std::map<int, GeneralBase> generalInfos_;
    std::map<std::uint64_t, FriendsModule*> friends_;
    std::map<std::uint64_t, FriendsModule*> needConfirmFriends_;
    std::map<int, LOAD_GENERALS::DOWN_DATA> buyingGenerals_;
    std::map<int, BuyRecordSearchModule> buyRecord_;
    std::vector<GeneralsHireModule*> hiredGenerals_;
    std::vector<SmsLoadFrEmailModule*> friendEmails_;
    std::vector<SmsLoadCombatEmailModule*> combatEmails_;
    std::vector<SmsLoadSysEmailModule*> sysEmails_;
    std::vector<PropUse> propUses_;
    std::vector<PropSale> propSales_;
    std::vector<ActivityModule*> activities_;
    std::vector<FriendsModule> recommended_;
    VIPInfoModule vip_;
    std::array<std::array<int, 3>, 8> challengeRewards_{};
};
