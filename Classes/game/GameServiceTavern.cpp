#include "game/GameService.h"
#include "game/NotBuilt.h"

void GameService::loadTavernGeneral(const ReplyCallback& callback) { notBuilt("loadTavernGeneral", callback); }
bool GameService::revTavernGeneral(const FullMessage&, LoadTavernModule*) {
    notBuilt("revTavernGeneral");
    return {};
}
void GameService::querySiliverExchangeNum(const ReplyCallback& callback) {
    notBuilt("querySiliverExchangeNum", callback);
}
bool GameService::revSiliverExchangeNum(const FullMessage&, SiliverExchangeNumModule*) {
    notBuilt("revSiliverExchangeNum");
    return {};
}
void GameService::querySiliverExchange(int, int, const ReplyCallback& callback) {
    notBuilt("querySiliverExchange", callback);
}
bool GameService::revSiliverExchange(const FullMessage&, SiliverExchangeModule*) {
    notBuilt("revSiliverExchange");
    return {};
}
void GameService::buyTurntableNum(const ReplyCallback& callback) { notBuilt("buyTurntableNum", callback); }
bool GameService::revBuyTurntableNum(const FullMessage&, BuyTurntableModule*) {
    notBuilt("revBuyTurntableNum");
    return {};
}
void GameService::buyBlackMarketProp(BUY_BLACK_MARKET_PROP::UP_DATA, const ReplyCallback& callback) {
    notBuilt("buyBlackMarketProp", callback);
}
bool GameService::revBuyBlackMarketProp(const FullMessage&, BUY_BLACK_MARKET_PROP::DOWN_DATA*) {
    notBuilt("revBuyBlackMarketProp");
    return {};
}
