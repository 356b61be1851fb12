#include "game/GameService.h"
#include "game/NotBuilt.h"

void GameService::applyBudokai(int, const ReplyCallback& callback) { notBuilt("applyBudokai", callback); }
void GameService::queryBudokaiProgress(const ReplyCallback& callback) { notBuilt("queryBudokaiProgress", callback); }
void GameService::revBudokaiProgress(const FullMessage&, QueryArenaModule*) { notBuilt("revBudokaiProgress"); }
void GameService::betBudokai(std::uint64_t, int, const ReplyCallback& callback) { notBuilt("betBudokai", callback); }
void GameService::attackChampion(std::uint64_t, std::int8_t, const ReplyCallback& callback) {
    notBuilt("attackChampion", callback);
}
void GameService::worshipChampion(std::int8_t, const ReplyCallback& callback) { notBuilt("worshipChampion", callback); }
void GameService::revWorshipChampion(const FullMessage&, WorshipCHampionModule*) { notBuilt("revWorshipChampion"); }
