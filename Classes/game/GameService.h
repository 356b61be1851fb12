#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "data/DataService.h"
#include "game/BattleRecords.h"
#include "game/RequestRecords.h"
#include "net/Message.h"
#include "net/NetService.h"
#include "net/work/WorkRecords.h"
#include "tool/XmlUtils.h"

/// How much more the estates of one street earn because the player has several there.
struct earchUPInfo {
    std::uint32_t street = 0;
    int bonus = 0;
};

/// The gateway between the screens and the game server: an operation for each request, a parser for each reply.
///
/// A screen passes its callback and gets the reply a few frames later; it hands a good one to the parser, which changes
/// the data store and tells whether the reply succeeded. When the request couldn't even be sent, the callback runs with
/// status 998 before the operation returns, so the busy overlay is shown before and nothing important follows the call.
///
/// Some costs leave the store with the request, others after a good reply, and mostly the screen books them: see "Who
/// books a payment" in ARCHITECTURE.md.
///
/// Each group below has a source file of its own.
class GameService : public engine::Object, public XmlUtils {
public:
    static GameService* getInstance();
    /// Before each log-in: forgets what belongs to the last account. The last battle stays.
    static void reset();

    // --- What the player has ---

    std::uint64_t getGameRoleID() const { return store()->getGameRoleID(); }
    std::vector<RoleBaseModule*>& getRoleBaseList() const { return store()->getRoleBaseList(); }
    GameRoleModule* getGameRole() const { return store()->getGameRole(); }
    /// 12 while none is known.
    int getStreetID() const;
    std::vector<BuffModule*>& getBuffList() const { return store()->getBuffList(); }
    std::vector<GeneralModule*>& getGeneralsList() const { return store()->getGeneralsList(); }
    /// The last one with that code, or null.
    GeneralModule* getGeneral(int code) const;
    std::vector<PropModule*>& getPropList() const { return store()->getPropList(); }
    /// The first one with that code, or null.
    PropModule* getProp(int code) const;
    int getPropCnt(int code) const;
    /// Takes from the first entry of that code, which goes when nothing is left.
    void delProp(int code, int count);
    std::vector<BarriaModule*>& getBarrialList() const { return store()->getBarrialList(); }
    std::map<std::uint64_t, FriendsModule*>& getFriends() const { return store()->getFriends(); }
    std::map<std::uint64_t, FriendsModule*>& getNeedConfirmFriends() const { return store()->getNeedConfirmFriends(); }
    std::vector<GeneralsHireModule*>& getHireGeneralsPlays() const { return store()->getHireGeneralsPlayList(); }
    std::vector<SmsLoadFrEmailModule*>& getFriendEmails() const { return store()->getFriendEmails(); }
    std::vector<SmsLoadCombatEmailModule*>& getCombatEmails() const { return store()->getCombatEmails(); }
    std::vector<SmsLoadSysEmailModule*>& getSysEmails() const { return store()->getSysEmails(); }
    bool checkTongbi(int silver) const { return getGameRole()->getSliver() >= silver; }
    bool checkGold(int gold) const { return getGameRole()->getGold() >= gold; }

    void addGeneral(const LOAD_GENERALS::DOWN_DATA& general) { store()->addGeneral(general); }
    void addProp(const LOAD_PROP::DOWN_DATA& prop) { store()->addProp(prop); }
    void addBuff(const LOAD_BUFF::DOWN_DATA& buff) { store()->addBuff(buff); }
    void delBuff(int code) { store()->delBuff(code); }
    /// A general who is paid for but not yet confirmed, by the number of the request. The first one of a number stays.
    void addBuyingGeneral(const LOAD_GENERALS::DOWN_DATA& general, int sequence) {
        store()->addBuyingGeneral(general, sequence);
    }
    void delBuyingGeneral(int sequence) { store()->delBuyingGeneral(sequence); }
    LOAD_GENERALS::DOWN_DATA* getBuyingGeneral(int sequence) const { return store()->getBuyingGeneral(sequence); }

    // --- Requests in general ---

    /// The number of the request sent last; its reply carries the same.
    int getCurSequnce() const { return net()->getCurSequnce(); }
    /// Forgets the callback's oldest request, so that its reply is dropped.
    void removeMainServiceEvent(const ReplyCallback& callback) { net()->removeMainServiceEvent(callback); }
    /// When a request of this command isn't answered, the connection stays as it is.
    void setHandReconnectCommand(int command) { net()->setHandReconnectCommand(command); }
    /// For requests whose reply nobody needs.
    void unUseCallBack(engine::Node*, const FullMessage&) {}
    void SaveGuideStep(int step, const ReplyCallback& callback);

    // --- Battles ---

    /// Attacks another player's estate. Type: 1 rob, 2 occupy. Nothing is sent, and nobody called, when the attack
    /// formation is empty; the same holds for `barrialFighting`.
    void playerFighting(std::uint64_t ownerId, std::int8_t type, int toll, int silver, int estateCode,
                        const ReplyCallback& callback);
    void LeiTaiFighting(std::uint64_t championId, int challengesLeft, const ReplyCallback& callback);
    void barrialFighting(int stageCode, const ReplyCallback& callback);
    void learnFromFriend(std::uint64_t friendId, const ReplyCallback& callback);
    void readFighting(std::uint64_t reportId, const ReplyCallback& callback);

    void revPlayerFighting(const FullMessage& reply);
    void revBarrialFighting(int stageCode, const FullMessage& reply);
    void recvLearnFromFriend(const FullMessage& reply);
    void recvProtectFighting(const FullMessage& reply);
    /// Books the rewards of the battle at hand.
    void updataFightingResult();
    /// A battle of the tutorial with its talk; 0 is the last one fought.
    void readLocalFightingRecord(int battleId);

    /// Parses a battle report; one that ends early leaves an empty record and gives false.
    bool analysAttackRecord(const std::vector<std::uint8_t>& report);
    void getAttackRecord(AttackRecord& out) const { out = attackRecord_; }
    void RecordTmpWarFile(const FullMessage& reply);
    /// Keeps a copy of the last report, because it couldn't be played.
    void RecordErrorWarFile();

    // --- Formations, seals, dungeon ---

    /// Nine cells. They are in the role's record before the server has answered.
    void embattleSetting(const std::vector<Embattle_Set>& cells, EMBATTLE_MODE mode, const ReplyCallback& callback);
    bool revEmbattleSetting(const FullMessage& reply);
    void loadEmbattle(const ReplyCallback& callback);
    bool revLoadEmbattle(const FullMessage& reply);
    void mintMarkUnlock(MINT_MARK_UNLOCK_WORK::UP_DATA request, const ReplyCallback& callback);
    bool revMintMarkUnLock(MINT_MARK_UNLOCK_WORK::DOWN_DATA& out, const FullMessage& reply);
    void mintMarkLevelup(MINT_MARK_LEVEL_UP_WORK::UP_DATA request, const ReplyCallback& callback);
    bool revMintMarkLevelup(MINT_MARK_LEVEL_UP_WORK::DOWN_DATA& out, const FullMessage& reply);
    void oneKeyClearFuben(ONE_KEY_CLEAR_FUBEN_WORK::UP_DATA request, const ReplyCallback& callback);
    bool revOneKeyClearFuben(ONE_KEY_CLEAR_FUBEN_WORK::DOWN_DATA& out, const FullMessage& reply);
    void buyFubenTimes(int stageCode, int price, const ReplyCallback& callback);
    void queryBarrialRecord(int stageCode, const ReplyCallback& callback);
    bool revQueryBarrialRecord(std::vector<BarrialRecordModule*>& out, const FullMessage& reply);
    void getChallengeReward(LOAD_CHALLENGE_REWARD::UP_DATA request, const ReplyCallback& callback);

    // --- Generals ---

    void generalTrain(GENERAL_TRAIN::UP_DATA request, const ReplyCallback& callback);
    bool revGeneralTrain(const FullMessage& reply);
    void recvGeneralsTrainInfo(engine::Node*, const FullMessage& reply);
    void enlistGeneral(GENERAL_ENLIST::UP_DATA request, const ReplyCallback& callback);
    /// The points that the player has given to the three attributes, all in all.
    void generalAttrModify(int generalCode, int power, int health, int agility, const ReplyCallback& callback);
    bool revGeneralAttrModify(int generalCode, const FullMessage& reply);
    void generalBreak(GENERAL_BREAK::UP_DATA request, const ReplyCallback& callback);
    bool revGeneralBreak(const FullMessage& reply);
    /// Raises the general's own skill.
    void generalLevelUp(int generalCode, const ReplyCallback& callback);
    bool revGeneralLevelUp(const FullMessage& reply);
    /// Refines the assist skill; `gold` is 0 for a free refining.
    void assistSkillUpdate(int generalCode, std::uint32_t refinedSkill, std::uint32_t gold,
                           const ReplyCallback& callback);
    int revAssistSkillUpdate(int generalCode, const FullMessage& reply);
    /// Adopts the refined skill.
    void assistSkillLearn(int generalCode, const ReplyCallback& callback);
    bool revAssistSkillLearn(int generalCode, const FullMessage& reply);
    void selectInitGenerals(int generalCode, const ReplyCallback& callback);
    void recvInitGeneralsInfo(engine::Node*, const FullMessage& reply);

    // --- Props ---

    void buildingPropUsed(int propCode, int estateCode, const ReplyCallback& callback);
    /// Reports what the player won with props. The items are granted at once.
    void usePropsToGetReward(int propCode, std::uint32_t used, const std::vector<AchievementReward::VecData>& items,
                             const ReplyCallback& callback);
    /// Pass `revPropUsed` of this service: it applies the effect and posts `news::kPropsChanged`.
    void propUsed(int propCode, int count, const ReplyCallback& callback);
    bool revPropUsed(engine::Node*, const FullMessage& reply);
    void saleProp(int propCode, int count, const ReplyCallback& callback);
    bool recvSalePropInfo(engine::Node*, const FullMessage& reply);
    void openJinnang(const ReplyCallback& callback, OPEN_JINNANG::UP_DATA request);
    bool recvopenjinnang(const FullMessage& reply);
    /// 1 buff, 2 for estates, 3 reward pack, 4 stamina or orders, 5 protection, -1 none of these.
    static int getPropType(int propCode);
    /// The activity points that using it brings.
    int getHuoyueFen(int propCode) const;
    /// Grants one item.
    void addJiangli(const PROP_USED::DOWN_DATA& item);

    // --- Estates and street ---

    std::vector<EstateModule*>& getEstateList();
    EstateModule* getEstateModuleByCode(int code);
    /// Works out every estate's street bonus anew and gives the number of estates.
    int updateSameStreetEarnings_up();
    int getStreetEarning_up(std::uint32_t street);
    /// Marks it with the number of the request sent last.
    void addEstate(const LOAD_ESTATE::DOWN_DATA& estate);
    void delEstate(int code);
    void buyEstate(int code, std::int8_t kind, const ReplyCallback& callback);
    bool revBuyEstate(std::uint64_t& estateId, const FullMessage& reply);
    void EstateBuyUpperLimit(int allowed, int price, const ReplyCallback& callback);
    bool revEstateBuyUpperLimit(const FullMessage& reply);
    EstateBuyUpperLimitModule* getEstateBuyUpperLimitModule() const { return store()->getEstateBuyUpperLimit(); }
    void searchOtherPlayerEstate(int tileX, int tileY, int buildingCode, int direction, int firstVisit, int street,
                                 const ReplyCallback& callback);
    /// The owner found, or null.
    OtherPlayerWithDiceModule* PaseSearchResult(const FullMessage& reply);
    OtherPlayerWithDiceModule* getOtherPlayerData() const { return store()->getOtherPlayWithDice(); }
    /// To the owner found last. `forcedByDog`: a guard dog stopped the attack.
    void tollPay(std::uint32_t toll, int estateCode, bool forcedByDog, const ReplyCallback& callback);
    bool revTollPay(const FullMessage& reply);
    void setMessageForBuilding(ROLE_MESSAGE::UP_DATA request, const ReplyCallback& callback);
    void pbReport(PUBLIC_BUILDING_REPORT::UP_DATA request, const ReplyCallback& callback);
    PBEventModule* pasePbReport(const FullMessage& reply);
    void getEstateSiliver();
    bool revGetEstateSiliver(engine::Node*, const FullMessage& reply);
    void loadPubBuild(const ReplyCallback& callback, int value);
    LoadPubBuildModule revPubBuild(const FullMessage& reply);
    void estateGains(const std::vector<std::uint64_t>& estateIds, const ReplyCallback& callback);
    bool revEstateGains(const FullMessage& reply);

    // --- Training ground ---

    void applyBudokai(int fee, const ReplyCallback& callback);
    void queryBudokaiProgress(const ReplyCallback& callback);
    void revBudokaiProgress(const FullMessage& reply, QueryArenaModule* out);
    void betBudokai(std::uint64_t finalistId, int silver, const ReplyCallback& callback);
    void attackChampion(std::uint64_t championId, std::int8_t challengesLeft, const ReplyCallback& callback);
    void worshipChampion(std::int8_t worshipsLeft, const ReplyCallback& callback);
    void revWorshipChampion(const FullMessage& reply, WorshipCHampionModule* out);

    // --- Tavern, exchange, black market ---

    void loadTavernGeneral(const ReplyCallback& callback);
    bool revTavernGeneral(const FullMessage& reply, LoadTavernModule* out);
    void querySiliverExchangeNum(const ReplyCallback& callback);
    bool revSiliverExchangeNum(const FullMessage& reply, SiliverExchangeNumModule* out);
    void querySiliverExchange(int exchangesLeft, int price, const ReplyCallback& callback);
    bool revSiliverExchange(const FullMessage& reply, SiliverExchangeModule* out);
    void buyTurntableNum(const ReplyCallback& callback);
    bool revBuyTurntableNum(const FullMessage& reply, BuyTurntableModule* out);
    void buyBlackMarketProp(BUY_BLACK_MARKET_PROP::UP_DATA request, const ReplyCallback& callback);
    bool revBuyBlackMarketProp(const FullMessage& reply, BUY_BLACK_MARKET_PROP::DOWN_DATA* out);
    void reportTavernReawrd(const REPORT_TAVERN_REWARD::UP_DATA&, const ReplyCallback&) {}

    // --- Shop, rankings, stamina and orders ---

    void getMobiltPrice(const ReplyCallback& callback);
    void getJunlingPrice(const ReplyCallback& callback);
    LOAD_MOBILT_PRICE::DOWN_DATA revMobiltPrice(const FullMessage& reply);
    LOAD_MOBILT_PRICE::DOWN_DATA revJunlingPrice(const FullMessage& reply) { return revMobiltPrice(reply); }
    void buyMobilt(const ReplyCallback& callback, BUY_MOBILT::UP_DATA request);
    void buyJunling(const ReplyCallback& callback, BUY_MOBILT::UP_DATA request);
    /// What was bought; the caller adds it.
    int revBuyMobilt(const FullMessage& reply);
    int revBuyJunling(const FullMessage& reply) { return revBuyMobilt(reply); }
    void getTopData(const ReplyCallback& callback);
    TopModule* revGetTopData(const FullMessage& reply);
    void getStoreData(const ReplyCallback& callback);
    StoreModule* revGetStoreData(const FullMessage& reply);
    StoreModule* getStoreData() const { return store()->getStoreData(); }
    /// The first offer of that item in shops of that kind, or null.
    CommodityDetails* getStoreData(int itemCode, int shopKind) const;
    int revGetBuyRecord(const FullMessage& reply);
    std::map<int, BuyRecordSearchModule>& getBuyRecord() const { return store()->getBuyRecord(); }
    void buyComminity(std::uint32_t commodityId, std::int8_t count, std::int8_t currency,
                      const ReplyCallback& callback);
    /// 1 bought, 0 failed, -1 refused. May ask the server once more and wait for it.
    int revBuyComminity(std::uint32_t commodityId, const FullMessage& reply, std::uint64_t& orderNumber);
    void getXilianFreeTime(const ReplyCallback& callback);
    std::int8_t revXilianFreeTime(const FullMessage& reply);

    // --- Friends and mail. Mail kinds: 0 system, 1 player, 2 battle report ---

    /// The player is found by name; the id is one's own.
    void applyAddFriend(std::uint64_t roleId, const std::string& name, const ReplyCallback& callback);
    /// Answer: 1 agree, 0 refuse.
    void confirmFriendVerify(std::uint64_t requesterId, std::int8_t answer, const ReplyCallback& callback);
    void deleteFriend(std::uint64_t friendId, const ReplyCallback& callback);
    void queryRecommFriend(RECOMM_FRIEND_DATA::UP_DATA request, const ReplyCallback& callback);
    int revRecommFriend(const FullMessage& reply);
    std::vector<FriendsModule>& getReFriModule() const { return store()->getReFriInfo(); }
    /// True when nobody is left to recommend.
    bool delReFriModule(std::uint64_t roleId) { return store()->delReFriModule(roleId); }
    void sendSms(const SmsSendModule& mail, const ReplyCallback& callback);
    void feedBack(FEED_BACK_DATA::UP_DATA request, const ReplyCallback& callback);
    /// Mail 0 is all of the kind. They are gone from the store at once.
    void delSms(std::uint64_t roleId, std::uint64_t mailId, std::int8_t kind, const ReplyCallback& callback);
    void readSms(std::uint64_t mailId, std::int8_t kind, const ReplyCallback& callback);
    void extractSmsAppendix(std::uint64_t mailId, std::int8_t kind, const ReplyCallback& callback);
    int revExtactSmsAppendix(std::vector<ExtractSmsAppendixModule>& attachments, const FullMessage& reply);
    int emailCallBack(engine::Node*, const FullMessage& reply);

    void registApplyFriendVerify(const ReplyCallback& callback) { net()->registServerPush(6021, callback); }
    void registSysEmailPush(const ReplyCallback& callback) { net()->registServerPush(6011, callback); }
    void registCombatEmailPush(const ReplyCallback& callback) { net()->registServerPush(6012, callback); }
    void registFriendEmailPush(const ReplyCallback& callback) { net()->registServerPush(6013, callback); }
    void recvAuthInfo(engine::Node*, const FullMessage& message);
    void recvSysEmail(engine::Node*, const FullMessage& push);
    void recvCombatEmail(engine::Node*, const FullMessage& push);
    void recvFriendEmail(engine::Node*, const FullMessage& push);

    // --- Achievements, gifts, activities ---

    void searchAchievement(const ReplyCallback& callback);
    void revAchievement(const FullMessage& reply);
    /// Raises the caller's count, also when the claim fails.
    void getRewardByTimes(AchievementReward::UP_DATA& claim, const ReplyCallback& callback);
    void revRewardByTimes(const FullMessage& reply);
    void defaultGetRewardByTimesCallBack(engine::Node*, const FullMessage& reply) { revRewardByTimes(reply); }
    void getAchievementReward(int code, const ReplyCallback& callback);
    void commiteAchievement(const ReplyCallback& callback);
    void getLimitReward(GET_LIMIT_REWARD::UP_DATA request, const ReplyCallback& callback);
    bool revGetLimitReward(const FullMessage& reply, GET_LIMIT_REWARD::DOWN_DATA* out);
    void getSevenGifts(const ReplyCallback& callback);
    bool revSevenGifts(const FullMessage& reply, SEVEN_GIFT::DOWN_DATA* out);
    void intoSevenGift(const ReplyCallback& callback);
    bool revSevenDay(const FullMessage& reply, SevenDaysModule* out);
    void ExchangeCode(EXCHANGE_CODE::UP_DATA request, const ReplyCallback& callback);
    void queryActivity(const ReplyCallback& callback);
    void revQueryActivity(const FullMessage& reply);
    std::vector<ActivityModule*>& getActivityInfo() const { return store()->getActivityInfo(); }
    ActivityModule* getActivityModuleInfo(int id) const;
    /// How many times everything is given; 1 without such an activity.
    int getActivityMulInfo() const;
    void registLevelUpRewardPush(const ReplyCallback& callback) { net()->registServerPush(6020, callback); }
    void recvLevelUpReward(engine::Node*, const FullMessage& push);

    // --- VIP, payments, notices ---

    void queryVipInfo(const ReplyCallback& callback);
    /// Posts `news::kVipLoaded`, whatever the reply.
    void revQueryVipInfo(engine::Node*, const FullMessage& reply);
    VIPInfoModule* getVipInfo() const { return store()->getVIPInfoModule(); }
    void updateVipInfo(const VIPInfoModule& info) { store()->updateVipInfo(info); }
    /// The reply is a SEVEN_GIFT::DOWN_DATA.
    void receiveVipRes(GET_VIP_JIANGLI::UP_DATA request, const ReplyCallback& callback);
    void registPayResult(const ReplyCallback& callback) { net()->registServerPush(6031, callback); }
    void recvPayResult(engine::Node*, const FullMessage& push);
    void registSystemNoticePush(const ReplyCallback& callback) { net()->registServerPush(6032, callback); }
    bool revSystemNoticePush(engine::Node*, const FullMessage& push);

private:
    friend engine::Ref<GameService> engine::make<GameService>();
    GameService() = default;

    static DataService* store() { return DataService::getInstance(); }
    static NetService* net() { return NetService::getInstance(); }

    /// A use of props that the server hasn't answered.
    struct PropUseRequest {
        int code = 0;
        int count = 0;
    };

    /// Sends the fields, in wire order, as the command's body.
    template <class... Fields>
    static void request(int command, const ReplyCallback& callback, const Fields&... fields) {
        MemWR body;
        body.writeFields(fields...);
        net()->sendMsg(MAIN_SERVICE, command, body, callback, body.getWriteLength());
    }
    /// The same with a record that writes itself.
    template <class Record>
    static void requestRecord(int command, const ReplyCallback& callback, const Record& record) {
        MemWR body;
        record.write(body);
        net()->sendMsg(MAIN_SERVICE, command, body, callback, body.getWriteLength());
    }

    /// Saves and parses the report of a fight. False when there is none that could be played.
    bool takeReport(const FullMessage& reply);
    void applyProp(int code, int count, const FullMessage& reply);

    AttackRecord attackRecord_;
    std::vector<earchUPInfo> streetEarnings_;                 // empty: to be worked out
    std::map<int, PropUseRequest> propUses_;                  // by request number
    std::map<int, AchievementReward::UP_DATA> rewardClaims_;  // by request number
};
