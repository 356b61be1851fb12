#include "game/GameService.h"
#include "game/NotBuilt.h"

void GameService::getMobiltPrice(const ReplyCallback& callback) { notBuilt("getMobiltPrice", callback); }
void GameService::getJunlingPrice(const ReplyCallback& callback) { notBuilt("getJunlingPrice", callback); }
LOAD_MOBILT_PRICE::DOWN_DATA GameService::revMobiltPrice(const FullMessage&) {
    notBuilt("revMobiltPrice");
    return {};
}
void GameService::buyMobilt(const ReplyCallback& callback, BUY_MOBILT::UP_DATA) { notBuilt("buyMobilt", callback); }
void GameService::buyJunling(const ReplyCallback& callback, BUY_MOBILT::UP_DATA) { notBuilt("buyJunling", callback); }
int GameService::revBuyMobilt(const FullMessage&) {
    notBuilt("revBuyMobilt");
    return {};
}
void GameService::getTopData(const ReplyCallback& callback) { notBuilt("getTopData", callback); }
TopModule* GameService::revGetTopData(const FullMessage&) {
    notBuilt("revGetTopData");
    return {};
}
void GameService::getStoreData(const ReplyCallback& callback) { notBuilt("getStoreData", callback); }
StoreModule* GameService::revGetStoreData(const FullMessage&) {
    notBuilt("revGetStoreData");
    return {};
}
CommodityDetails* GameService::getStoreData(int, int) const {
    notBuilt("getStoreData");
    return {};
}
int GameService::revGetBuyRecord(const FullMessage&) {
    notBuilt("revGetBuyRecord");
    return {};
}
void GameService::buyComminity(std::uint32_t, std::int8_t, std::int8_t, const ReplyCallback& callback) {
    notBuilt("buyComminity", callback);
}
int GameService::revBuyComminity(std::uint32_t, const FullMessage&, std::uint64_t&) {
    notBuilt("revBuyComminity");
    return {};
}
void GameService::getXilianFreeTime(const ReplyCallback& callback) { notBuilt("getXilianFreeTime", callback); }
std::int8_t GameService::revXilianFreeTime(const FullMessage&) {
    notBuilt("revXilianFreeTime");
    return {};
}
