/*
 * Sends the requests of the arena tournament and decodes the progress and worship replies. The
 * progress reply begins with a state that selects one of two layouts, and the helpers chain their
 * reads so that decoding stops at the first field that fails. Both decoders check the status, then
 * the body, before they touch the caller's output.
 */
#include "base/GlobalFunction.h"
#include "engine/base/Log.h"
#include "game/Booking.h"
#include "game/GameService.h"
#include "uiLogin/sceneHome/achievement/CAchievementManager.h"

namespace {

// A finalist whose own fields fail is dropped, but one whose list of generals breaks off is still
// added before reading stops. After a short reply the list can therefore hold fewer than eight: if
// the generals of the fifth break off, it has five.
bool readFinalists(MemWR& in, std::vector<THE_FINAL_8>& finalists) {
    for (int i = 0; i < 8; ++i) {
        THE_FINAL_8 player;
        if (!player.read(in)) return false;
        const bool whole = in.readList<std::int8_t>(player.generals);
        engine::log("武将 %d 名字 %s", i, player.name.c_str());
        finalists.push_back(std::move(player));
        if (!whole) return false;
    }
    return true;
}

bool readTournament(MemWR& in, QueryArenaModule& out) {
    return in.readEach(out.signedUp, out.signUpTime, out.betTime, out.betOn) && readFinalists(in, out.finalEight) &&
           in.readVec(&out.finalFour, 4) && in.readVec(&out.finalTwo, 2) &&
           in.readEach(out.winnerId, out.finalReportId);
}

bool readChampion(MemWR& in, QueryArenaModule& out) {
    return in.readEach(out.challengesLeft, out.worshipsLeft, out.secondValue, out.prize, out.championId,
                       wire::text<16>(out.championName), out.championSex, out.secondByte, out.championLevel) &&
           in.readList<std::uint8_t>(out.guardGenerals);
}

}  // namespace

void GameService::applyBudokai(int fee, const ReplyCallback& callback) {
    // The fee leaves the local balance at once, without waiting for the reply.
    getGameRole()->subSliver(fee);
    request(3551, booking(callback), getGameRoleID(), fee);
}

void GameService::queryBudokaiProgress(const ReplyCallback& callback) { request(3552, callback, getGameRoleID()); }

void GameService::revBudokaiProgress(const FullMessage& reply, QueryArenaModule* out) {
    if (!GlobalFunction::isMsgSuccess(reply.status)) {
        GlobalFunction::showMsg("获取擂台进度失败!");
        return;
    }
    // Without a body the caller's module keeps its contents; with one it is cleared first, so no
    // values of an earlier state survive.
    if (!reply.hasBody()) return;
    *out = {};
    MemWR in = reply.reader();
    in.readFields(out->state);
    switch (out->state) {
        case 1:
            readTournament(in, *out);
            break;
        case 2:
            readChampion(in, *out);
            break;
        default:
            engine::log("错误的校场状态 %d", out->state);
    }
}

void GameService::betBudokai(std::uint64_t finalistId, int silver, const ReplyCallback& callback) {
    request(3553, booking(callback), getGameRoleID(), finalistId, silver);
}

void GameService::attackChampion(std::uint64_t championId, std::int8_t challengesLeft, const ReplyCallback& callback) {
    request(3554, callback, getGameRoleID(), championId, challengesLeft, wire::gap<3>);
}

void GameService::worshipChampion(std::int8_t worshipsLeft, const ReplyCallback& callback) {
    request(3555, booking(callback), getGameRoleID(), worshipsLeft, wire::gap<3>);
}

void GameService::revWorshipChampion(const FullMessage& reply, WorshipCHampionModule* out) {
    if (!GlobalFunction::isMsgSuccess(reply.status)) {
        GlobalFunction::showMsg("膜拜失败");
        return;
    }
    if (!reply.hasBody()) return;
    MemWR in = reply.reader();
    // The items follow the prize on the wire, so they are read only once the prize has been.
    if (in.readFields(out->prize)) in.readList<std::int8_t>(out->items);
    CAchievementManager::getInstance()->getRewardContent(out->items, "膜拜");
}
