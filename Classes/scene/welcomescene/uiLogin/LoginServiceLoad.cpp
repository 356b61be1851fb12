/*
 * Sends the requests that fill the data store, without waiting in between, and takes the replies
 * apart in the handlers given along with them. The role's id must be set beforehand, as it is the
 * body of the plain requests. Several lists can stand one behind another in a reply, so reading
 * ends at the first record that is cut off, while the whole ones before it are kept. Handlers of
 * the main loads end with a step for the loading bar, even on failure; the others work quietly in
 * the background.
 */
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "data/DataService.h"
#include "engine/base/Log.h"
#include "game/Booking.h"
#include "game/Game.h"
#include "net/NetService.h"
#include "tool/ChaptersInfoUtils.h"
#include "tool/GameRoleCfgUtils.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/LoginService.h"

namespace {

/// Whether the request succeeded; if not, the player reads why.
bool succeeded(const FullMessage& reply, const char* failure) {
    // The message is a side effect that some callers want by itself, which is why they ignore the
    // result.
    if (GlobalFunction::isMsgSuccess(reply.status)) return true;
    GlobalFunction::showMsg(failure);
    return false;
}

/// Tells the loading bar how one of its steps has ended.
void finishStep(bool done) { engine::notify(news::kLoadingStep, done ? 1 : -1); }

/// Hands each record of a list to `take`. False at the first that doesn't fit whole: what is left of the reply then is
/// a piece of that record, and nothing more may be read.
template <class Record, class Take>
bool readEach(MemWR& in, std::int64_t count, Take take) {
    // The same object is filled in each round, so `take` has to copy what it wants to keep. A
    // count of 0 or less reads nothing and is a success.
    for (Record record; count > 0; --count) {
        if (!record.read(in)) return false;
        take(record);
    }
    return true;
}

/// A list whose length stands in front in a byte.
template <class Record, class Take>
bool readEach(MemWR& in, Take take) {
    return readEach<Record>(in, in.readType<std::uint8_t>(), take);
}

void readDungeon(MemWR in) {
    // The time stands in front of the lists and goes straight into the role.
    if (!in.readFields(wire::as<std::int32_t>(role()->fuben_time))) return;
    const int stageCount = in.readType<std::uint8_t>();
    engine::log("revLoadBarria %d", stageCount);
    const auto addStage = [](const auto& stage) { store()->addBarrial(stage); };
    // If the third of three stages is cut off, two are stored and the chests are skipped: their
    // count would otherwise be read from the middle of a stage.
    if (!readEach<LOAD_BARRIAL::BARRIAL_INFO>(in, stageCount, addStage)) return;
    const int chestCount = in.readType<std::uint8_t>();
    engine::log("read challengeChest num=%d", chestCount);
    readEach<LOAD_BARRIAL::CHALLENGE_REWARD_STATUS>(
        in, chestCount, [](const auto& chests) { store()->updateChallengeRewardStatus(chests); });
}

}  // namespace

// --- Requests ---

bool LoginService::load() {
    // True says only that the requests have been started; how each one went is known in its
    // handler.
    const auto waitFor = [this](Handler handler) { return ReplyCallback(this, handler); };
    LoadGameRole();
    ask(3005, &LoginService::recLoadGenerals);
    ask(3004, &LoginService::revLoadBuff);
    ask(3006, &LoginService::revLoadProp);
    ask(3007, &LoginService::revLoadEstate);
    LoadBarria();
    LoadStore();
    LoadESevenDayPro();
    LoadGrogWuJiangAndTime();
    LoadBuyRecord();
    ask(3009, &LoginService::revLoadFrends);
    ask(6001, &LoginService::revLoadEmailList);
    game()->queryActivity(waitFor(&LoginService::revActiviInfo));
    game()->queryRecommFriend({game()->getGameRoleID()}, waitFor(&LoginService::reQueryReFriInfo));
    // The game service takes this reply itself, so there is no handler for it here.
    game()->queryVipInfo({game(), &GameService::revQueryVipInfo});
    game()->loadEmbattle(waitFor(&LoginService::revLoadEmbattleInfo));
    return true;
}

// Needs the role's id, which recLoadRoleBase or revCreateGameRole has set.
void LoginService::ask(int command, const ReplyCallback& callback) {
    MemWR body;
    body.writeType(game()->getGameRoleID());
    NetService::getInstance()->sendMsg(MAIN_SERVICE, command, body, callback);
}

void LoginService::LoadGameRole() {
    // Nothing is sent during a reconnect, and nobody would take the mark back.
    if (roleLoading_ || NetService::getInstance()->GetReconnectIng()) return;
    // Stays set until revLoadGameRole has the reply, so a second call meanwhile sends nothing.
    roleLoading_ = true;
    const auto again = [this] {
        // The mark must go first, or LoadGameRole would stop at the mark of its own earlier
        // request.
        roleLoading_ = false;
        LoadGameRole();
    };
    ask(3003, upToDate({this, &LoginService::revLoadGameRole}, again));
}

void LoginService::LoadBarria() { ask(3008, &LoginService::revLoadBarria); }

void LoginService::LoadBuyRecord() { ask(3010, &LoginService::revLoadBuyRecord); }

void LoginService::LoadStore() {
    // The body is a 32-bit 0 here and not the role's id, so this doesn't go through `ask`.
    MemWR body;
    body.writeType(std::int32_t{0});
    NetService::getInstance()->sendMsg(MAIN_SERVICE, 4002, body, {this, &LoginService::revLoadStore});
}

void LoginService::LoadESevenDayPro() { game()->intoSevenGift({this, &LoginService::revSevenDayCallBack}); }

void LoginService::LoadGrogWuJiangAndTime() { game()->loadTavernGeneral({this, &LoginService::revGrogCallBack}); }

// --- Replies that fill the loading bar. A refusal with a body counts as done. ---

void LoginService::revLoadGameRole(engine::Node*, const FullMessage& reply) {
    // Cleared before the status is looked at, so the record can be asked for again after a failure
    // too.
    roleLoading_ = false;
    // Here the status alone decides: a refusal is a failed step even with a body, unlike with the
    // lists that follow.
    const bool done = succeeded(reply, "角色信息加载失败");
    MemWR in = reply.reader();
    LOAD_GAME_ROLE::DOWN_DATA record;
    if (done && reply.hasBody() && record.read(in)) {
        // What the player has seen of the guide and of his levels stays: the server isn't told.
        const auto [guideStep, giftLevel] = std::pair(role()->guide_step, role()->gift_level);
        // This replaces the whole record, hence the two values taken out above.
        store()->setGameRole(record);
        // The exchange gives the old mark, which is false for the first record of a login: that
        // one counts as sent. With guide step 5 here and 3 from the server, the first load gives 3
        // and a later one keeps 5.
        if (std::exchange(roleLoaded_, true)) {
            role()->guide_step = guideStep;
            role()->gift_level = giftLevel;
        }
    }
    finishStep(done);
}

void LoginService::recLoadGenerals(engine::Node*, const FullMessage& reply) {
    // The status is asked first so that the player sees the message even when the body then makes
    // the step count as done. The other way round, a body would skip the message.
    const bool done = succeeded(reply, "武将信息加载失败") || reply.hasBody();
    if (reply.hasBody()) {
        MemWR in = reply.reader();
        readEach<LOAD_GENERALS::DOWN_DATA>(in, [](const auto& general) { store()->addGeneral(general); });
        // Sorted once after the list, which also covers the generals read before a record that was
        // cut off.
        store()->sortGenerals();
    }
    finishStep(done);
}

void LoginService::revLoadBuff(engine::Node*, const FullMessage& reply) {
    const bool done = succeeded(reply, "BUFF信息加载失败") || reply.hasBody();
    MemWR in = reply.reader();
    // The count is read only when there is a body to read it from.
    if (reply.hasBody()) readEach<LOAD_BUFF::DOWN_DATA>(in, [](const auto& buff) { store()->addBuff(buff); });
    finishStep(done);
}

void LoginService::revLoadProp(engine::Node*, const FullMessage& reply) {
    const bool done = succeeded(reply, "道具信息加载失败") || reply.hasBody();
    MemWR in = reply.reader();
    if (reply.hasBody()) readEach<LOAD_PROP::DOWN_DATA>(in, [](const auto& prop) { store()->addProp(prop); });
    finishStep(done);
}

void LoginService::revLoadEstate(engine::Node*, const FullMessage& reply) {
    const bool done = succeeded(reply, "房产信息加载失败") || reply.hasBody();
    if (reply.hasBody()) {
        MemWR in = reply.reader();
        // The amount stands in front of the list, so it has to be read before the estates.
        role()->addSliver(in.readType<std::int32_t>());  // earned since the last visit
        GameRoleCfgInfo level;
        // The limit belongs to the role's level, so the role's record should be in the store by
        // now. With a maximum of 1000, a sum of 1200 comes down to 1000; for a level without an
        // entry nothing is cut.
        if (GameRoleCfgUtils::shareInstance()->getRoleInfo(role()->level, level) &&
            role()->getSliver() > level.maxTongbi) {
            role()->setSliver(level.maxTongbi);
        }
        readEach<LOAD_ESTATE::DOWN_DATA>(in, [](const auto& estate) { store()->addEstate(estate); });
    }
    finishStep(done);
}

void LoginService::revLoadBarria(engine::Node*, const FullMessage& reply) {
    const bool done = succeeded(reply, "副本信息加载失败") || reply.hasBody();
    // A reference to the store's own list, so clearing it empties the store, and readDungeon fills
    // the same list again.
    auto& stages = store()->getBarrialList();
    // A reload that fails leaves what is there.
    if (done || stages.empty()) {
        stages.clear();
        if (reply.hasBody()) readDungeon(reply.reader());
        // Comes after the stages have been read, and runs for an empty list as well.
        ChaptersInfoUtils::shareInstance()->setSerInfo();
    }
    finishStep(done);
}

void LoginService::revLoadStore(engine::Node*, const FullMessage& reply) {
    const bool done = succeeded(reply, "商城信息加载失败");
    // The reply is passed on whatever its status; the step depends on the status alone.
    game()->revGetStoreData(reply);
    finishStep(done);
}

void LoginService::revSevenDayCallBack(engine::Node*, const FullMessage& reply) {
    // Called for its message only. The step below goes by the body: a success without one is -1, a
    // refusal with one is 1.
    succeeded(reply, "七天好礼数据加载失败");
    SevenDaysModule gifts;
    // The role changes only if the body could be read; otherwise its earlier gift days stay.
    if (reply.hasBody() && game()->revSevenDay(reply, &gifts)) {
        role()->day_time = gifts.nextDayTime;
        role()->seven_day = gifts.dayIndex;
        role()->seven_day_flag = gifts.taken != 0;
    }
    finishStep(reply.hasBody());
}

void LoginService::revGrogCallBack(engine::Node*, const FullMessage& reply) {
    succeeded(reply, "酒馆数据加载失败");
    LoadTavernModule tavern;
    // As with the gift days, an unreadable body leaves the role's tavern values alone.
    if (reply.hasBody() && game()->revTavernGeneral(reply, &tavern)) {
        role()->tavern_time = tavern.refreshTime;
        role()->tavern_grade = tavern.generalCode;
    }
    finishStep(reply.hasBody());
}

// --- Replies that arrive in the background ---

void LoginService::revLoadBuyRecord(engine::Node*, const FullMessage& reply) {
    // Sends no step, so the loading bar doesn't learn of this reply.
    if (succeeded(reply, "商城信息加载失败")) game()->revGetBuyRecord(reply);
}

void LoginService::revLoadFrends(engine::Node*, const FullMessage& reply) {
    succeeded(reply, "好友信息加载失败");
    if (!reply.hasBody()) return;
    MemWR in = reply.reader();
    // Two lists share the body, friends and then those still to be confirmed. The second can be
    // found only if the first was whole.
    if (!readEach<LOAD_FRIENDS::DOWN_DATA>(in, [](const auto& one) { store()->addFriend(one); })) return;
    readEach<LOAD_FRIENDS::DOWN_DATA>(in, [](const auto& one) { store()->addNeedConfirmFriend(one); });
}

void LoginService::revLoadEmailList(engine::Node*, const FullMessage& reply) {
    succeeded(reply, "消息数据加载失败");
    if (!reply.hasBody()) return;
    MemWR in = reply.reader();
    SMS_LOAD::UP_DATA_SYS mail;
    // A loop of its own, because each system mail is followed by a list of attachments with its
    // own length, which readEach doesn't know. The attachments start empty for each mail.
    for (int left = in.readType<std::int32_t>(); left > 0; --left) {
        std::vector<AchievementReward::VecData> attachments;
        if (!mail.read(in) || !in.readList<std::int8_t>(attachments)) return;
        store()->addSysEmail(mail, attachments, false);
    }
    const auto addLetter = [](const auto& letter) { store()->addFriendEmail(letter, false); };
    // The counts in this reply have 32 bits, unlike the single byte in front of the other lists.
    // Player letters come before combat reports, and a letter cut off ends the reading.
    if (!readEach<SMS_LOAD::UP_DATA>(in, in.readType<std::int32_t>(), addLetter)) return;
    readEach<SMS_LOAD::UP_DATA_COMBAT>(in, in.readType<std::int32_t>(),
                                       [](const auto& report) { store()->addCombatEmail(report, false); });
}

void LoginService::revActiviInfo(engine::Node*, const FullMessage& reply) { game()->revQueryActivity(reply); }

void LoginService::reQueryReFriInfo(engine::Node*, const FullMessage& reply) {
    // The message is the text that belongs to the status, not a fixed one.
    if (succeeded(reply, GlobalFunction::getMsgCode(reply.status).c_str())) {
        game()->revRecommFriend(reply);
    } else {
        WaitingLayer::closeLyaer();
    }
}

void LoginService::revLoadEmbattleInfo(engine::Node*, const FullMessage& reply) {
    // What the guide has saved meanwhile is newer, and the whole is asked for again.
    const bool asLoaded = role()->attack_code == GameRoleModule::Cells{};
    // Compared when the reply arrives, not when it was asked for. The status stands first, so a
    // failure is reported even if the formation has changed meanwhile.
    if (succeeded(reply, "布阵信息加载失败") && asLoaded) game()->revLoadEmbattle(reply);
}
