/*
 * Shows one finalist with his figures and generals, and places a silver bet on him. setPlayerInfo
 * copies the player and fills the page; the price buttons set tier_, and the bet button passes the
 * player's id and the tier to betPlayer. From there the steps are static and work on the shared
 * arena record, so the reply can be handled without the page.
 */
#include "uiLogin/sceneHome/street/TrainGround/BetLayer.h"

#include "base/GlobalFunction.h"
#include "game/Game.h"
#include "platform/PlatFormDataWatch.h"
#include "tool/ArenaCfgUtils.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/street/TrainGround/Budokai.h"
#include "uiLogin/sceneHome/street/TrainGround/TrainGroundShared.h"

using engine::Text;

namespace {

// Carries over just the code, level and grade, the fields that setWujiang reads to sort and draw a
// general.
std::vector<GUARD_GENERAL> guardsOf(const THE_FINAL_8& player) {
    std::vector<GUARD_GENERAL> guards;
    for (const PLAYER_GENERAL& general : player.generals) {
        GUARD_GENERAL& guard = guards.emplace_back();
        guard.generalCode = general.generalCode;
        guard.level = general.level;
        guard.hierarchy = general.hierarchy;
    }
    return guards;
}

/// Null when the bet is allowed.
const char* objectionTo(std::uint64_t playerId) {
    const QueryArenaModule& arena = *getArenaModule();
    // The first reason that applies is the one shown, so a closed betting time hides the others.
    if (arena.betTime < 1) return "投注时间已经截止";
    if (arena.betOn != 0) return "大侠已经投注过啦";
    if (Budokai::getTheFinal8Index(game()->getGameRoleID()) >= 0) return "8强玩家是不能参与投注的";
    // Neighbours in the final eight share a match, so halving the place gives its index: places 4
    // and 5 both give 2, and finalFour[2] tells whether that match is decided.
    const std::size_t match = Budokai::getTheFinal8Index(playerId) / 2;
    if (match < arena.finalFour.size() && arena.finalFour[match].winnerId != 0) return "4强结果已出, 不能再投注了";
    return nullptr;
}

}  // namespace

bool BetLayer::init() {
    if (!loadLayout("JiaoChang_bet.csb")) return false;
    tierButtons_ = {find<engine::Button>("betMoney1"), find<engine::Button>("betMoney1_1")};
    for (int tier = 0; const auto& button : tierButtons_) {
        const std::optional<int> price = priceOf(tier);
        button->find<Text>("money")->setText(price ? std::to_string(*price) : "");
        // The tag must be the index that priceOf was asked for, since clickBetSwitch copies it
        // into tier_ and betPlayer looks the price up again by it.
        button->setTag(tier++);
        onReleased(button.get(), &BetLayer::clickBetSwitch, 1.2f);
    }
    onReleased("betBtn", &BetLayer::clickBet, 1.2f);
    return true;
}

std::optional<int> BetLayer::priceOf(int tier) {
    const auto& tiers = ArenaCfgUtils::getInstance()->getBetInfo()->needs;
    // Also turns away kNoTier, which is -1. std::cmp_greater_equal compares the int with the
    // unsigned size by value, without a sign conversion.
    if (tier < 0 || std::cmp_greater_equal(tier, tiers.size())) return std::nullopt;
    return silverOf(tiers[tier].needs);
}

void BetLayer::setPlayerInfo(const THE_FINAL_8* player) {
    player_ = *player;
    updateData();
}

void BetLayer::updateData() {
    GlobalFunction::setHeadPic(find<engine::Widget>("avatar"), static_cast<std::int8_t>(player_.sex));
    find<Text>("name")->setText(player_.name);
    const std::pair<const char*, int> figures[] = {
        {"lv", player_.level},
        {"weiwangValue", player_.prestige},
        {"mingciValue", player_.rank},
        {"baqiangValue", player_.finalEightCount},
        {"siqiangValue", player_.finalFourCount},
        {"guanjunValue", player_.championCount},
    };
    for (const auto& [name, number] : figures) find<Text>(name)->setText(std::to_string(number));
    // A named local, because setWujiang takes the list by non-const reference and sorts it.
    std::vector<GUARD_GENERAL> guards = guardsOf(player_);
    setWujiang(guards, layoutRoot());
    clickBetSwitch(tierButtons_.front());
}

void BetLayer::clickBetSwitch(engine::Widget* sender) {
    // Without a player on the page tier_ stays as it was, so clickBet still asks for a price if
    // none was chosen before.
    if (player_.roleId == 0) return;
    tier_ = sender->tag();
    for (const auto& button : tierButtons_) {
        button->setPictures(button->tag() == tier_ ? "v1_leitai_dangci2.png" : "v1_leitai_dangci.png");
    }
}

void BetLayer::clickBet() {
    if (tier_ == kNoTier) return GlobalFunction::showMsg("请先选择一个下注金额");
    betPlayer(player_.roleId, tier_);
}

bool BetLayer::canBetPlayer(std::uint64_t playerId) {
    const char* objection = objectionTo(playerId);
    if (objection) GlobalFunction::showMsg(objection);
    return !objection;
}

void BetLayer::betPlayer(std::uint64_t playerId, int tier) {
    const std::optional<int> price = priceOf(tier);
    if (!price) return engine::log("is a error bet type %d", tier);
    if (!canBetPlayer(playerId)) return;
    if (!game()->checkTongbi(*price)) return GlobalFunction::showMsg("银币不足,无法下注的哦");
    WaitingLayer::showLayer();
    // The service hears the reply: the bet stands whether or not this page does.
    const auto onReply = [=](engine::Node*, const FullMessage& reply) { betNetCallBack(playerId, *price, reply); };
    game()->betBudokai(playerId, *price, {game(), onReply});
}

void BetLayer::betNetCallBack(std::uint64_t playerId, int price, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    if (!GlobalFunction::isMsgSuccess(reply.status)) return GlobalFunction::showMsg("投注失败");
    role()->subSliver(price);
    // From now on objectionTo refuses a second bet, as betOn is no longer 0.
    getArenaModule()->betOn = playerId;
    GlobalFunction::showMsg("投注成功");
    PlatFormDataWatch::onEvent("擂台投注人数");
}
