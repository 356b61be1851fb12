#include "game/GameService.h"
#include "game/NotBuilt.h"

void GameService::applyAddFriend(std::uint64_t, const std::string&, const ReplyCallback& callback) {
    notBuilt("applyAddFriend", callback);
}
void GameService::confirmFriendVerify(std::uint64_t, std::int8_t, const ReplyCallback& callback) {
    notBuilt("confirmFriendVerify", callback);
}
void GameService::deleteFriend(std::uint64_t, const ReplyCallback& callback) { notBuilt("deleteFriend", callback); }
void GameService::queryRecommFriend(RECOMM_FRIEND_DATA::UP_DATA, const ReplyCallback& callback) {
    notBuilt("queryRecommFriend", callback);
}
int GameService::revRecommFriend(const FullMessage&) {
    notBuilt("revRecommFriend");
    return {};
}
void GameService::sendSms(const SmsSendModule&, const ReplyCallback& callback) { notBuilt("sendSms", callback); }
void GameService::feedBack(FEED_BACK_DATA::UP_DATA, const ReplyCallback& callback) { notBuilt("feedBack", callback); }
void GameService::delSms(std::uint64_t, std::uint64_t, std::int8_t, const ReplyCallback& callback) {
    notBuilt("delSms", callback);
}
void GameService::readSms(std::uint64_t, std::int8_t, const ReplyCallback& callback) { notBuilt("readSms", callback); }
void GameService::extractSmsAppendix(std::uint64_t, std::int8_t, const ReplyCallback& callback) {
    notBuilt("extractSmsAppendix", callback);
}
int GameService::revExtactSmsAppendix(std::vector<ExtractSmsAppendixModule>&, const FullMessage&) {
    notBuilt("revExtactSmsAppendix");
    return {};
}
int GameService::emailCallBack(engine::Node*, const FullMessage&) {
    notBuilt("emailCallBack");
    return {};
}
void GameService::recvAuthInfo(engine::Node*, const FullMessage&) { notBuilt("recvAuthInfo"); }
void GameService::recvSysEmail(engine::Node*, const FullMessage&) { notBuilt("recvSysEmail"); }
void GameService::recvCombatEmail(engine::Node*, const FullMessage&) { notBuilt("recvCombatEmail"); }
void GameService::recvFriendEmail(engine::Node*, const FullMessage&) { notBuilt("recvFriendEmail"); }
