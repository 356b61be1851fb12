/*
 * Loads the VIP record, claims VIP gifts, and handles pushed payments and system notices. A
 * payment push starts a new VIP query, whose reply is stored and then announced to listeners.
 */
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "game/Booking.h"
#include "game/GameService.h"
#include "uiLogin/NoticeLayer.h"

void GameService::queryVipInfo(const ReplyCallback& callback) { request(3019, callback, getGameRoleID()); }

void GameService::revQueryVipInfo(engine::Node*, const FullMessage& reply) {
    VIPInfoModule info;
    MemWR in = reply.reader();
    if (GlobalFunction::isMsgSuccess(reply.status) && reply.hasBody() && info.read(in)) {
        // The gift list lies behind the fixed fields, so it can only be read after they were.
        in.readList<std::int8_t>(info.levelGifts);
        store()->setVIPInfoModule(info);
    }
    // Sent after a failed reply too. Listeners then find the former record in the store.
    engine::notify(news::kVipLoaded);
}

void GameService::receiveVipRes(GET_VIP_JIANGLI::UP_DATA claim, const ReplyCallback& callback) {
    claim.roleId = getGameRoleID();
    requestRecord(3020, booking(callback), claim);
}

void GameService::recvPayResult(engine::Node*, const FullMessage& push) {
    // An offer's badge goes with its first purchase.
    request(3010, {this, [this](engine::Node*, const FullMessage& reply) { revGetBuyRecord(reply); }}, getGameRoleID());
    // Both queries go out before the result is examined, so a failed payment refreshes the data as
    // well.
    queryVipInfo({this, &GameService::revQueryVipInfo});
    if (push.status != 1000 || !push.hasBody()) return;
    MemWR in = push.reader();
    // The first byte is the result: 0 means failure and grants nothing. Otherwise a counted list
    // of items follows.
    if (in.readType<std::int8_t>() == 0) {
        GlobalFunction::showMsg("付费失败");
        return;
    }
    std::vector<AchievementReward::VecData> items;
    in.readList<std::int8_t>(items);
    for (const auto& item : items) addJiangli(item);
}

bool GameService::revSystemNoticePush(engine::Node*, const FullMessage& push) {
    if (!GlobalFunction::isMsgSuccess(push.status) || !push.hasBody()) return false;
    SYSTEM_NOTICE_WORK::DOWN_DATA notice;
    if (!notice.read(push.body.data(), push.bodyLength())) return false;
    NoticeLayer::getInstance()->pushSystemNotice(notice);
    return true;
}
