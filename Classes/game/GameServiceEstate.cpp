#include "game/GameService.h"
#include "game/NotBuilt.h"

std::vector<EstateModule*>& GameService::getEstateList() {
    notBuilt("getEstateList");
    static std::vector<EstateModule*> none;
    return none;
}
EstateModule* GameService::getEstateModuleByCode(int) {
    notBuilt("getEstateModuleByCode");
    return {};
}
int GameService::updateSameStreetEarnings_up() {
    notBuilt("updateSameStreetEarnings_up");
    return {};
}
int GameService::getStreetEarning_up(std::uint32_t) {
    notBuilt("getStreetEarning_up");
    return {};
}
void GameService::addEstate(const LOAD_ESTATE::DOWN_DATA&) { notBuilt("addEstate"); }
void GameService::buyEstate(int, std::int8_t, const ReplyCallback& callback) { notBuilt("buyEstate", callback); }
bool GameService::revBuyEstate(std::uint64_t&, const FullMessage&) {
    notBuilt("revBuyEstate");
    return {};
}
void GameService::EstateBuyUpperLimit(int, int, const ReplyCallback& callback) {
    notBuilt("EstateBuyUpperLimit", callback);
}
bool GameService::revEstateBuyUpperLimit(const FullMessage&) {
    notBuilt("revEstateBuyUpperLimit");
    return {};
}
void GameService::searchOtherPlayerEstate(int, int, int, int, int, int, const ReplyCallback& callback) {
    notBuilt("searchOtherPlayerEstate", callback);
}
OtherPlayerWithDiceModule* GameService::PaseSearchResult(const FullMessage&) {
    notBuilt("PaseSearchResult");
    return {};
}
void GameService::tollPay(std::uint32_t, int, bool, const ReplyCallback& callback) { notBuilt("tollPay", callback); }
bool GameService::revTollPay(const FullMessage&) {
    notBuilt("revTollPay");
    return {};
}
void GameService::setMessageForBuilding(ROLE_MESSAGE::UP_DATA, const ReplyCallback& callback) {
    notBuilt("setMessageForBuilding", callback);
}
void GameService::pbReport(PUBLIC_BUILDING_REPORT::UP_DATA, const ReplyCallback& callback) {
    notBuilt("pbReport", callback);
}
PBEventModule* GameService::pasePbReport(const FullMessage&) {
    notBuilt("pasePbReport");
    return {};
}
void GameService::getEstateSiliver() { notBuilt("getEstateSiliver"); }
bool GameService::revGetEstateSiliver(engine::Node*, const FullMessage&) {
    notBuilt("revGetEstateSiliver");
    return {};
}
void GameService::loadPubBuild(const ReplyCallback& callback, int) { notBuilt("loadPubBuild", callback); }
LoadPubBuildModule GameService::revPubBuild(const FullMessage&) {
    notBuilt("revPubBuild");
    return {};
}
void GameService::estateGains(const std::vector<std::uint64_t>&, const ReplyCallback& callback) {
    notBuilt("estateGains", callback);
}
bool GameService::revEstateGains(const FullMessage&) {
    notBuilt("revEstateGains");
    return {};
}
