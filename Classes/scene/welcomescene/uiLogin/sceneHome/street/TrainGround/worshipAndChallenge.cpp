/*
 * Shows the champion with his generals and lets the player worship or challenge him. Both buttons
 * go through mayApproach, which tests the shared arena record. Worship is a request whose reply
 * lowers the turns left and shows the reward; a challenge pushes a battle scene instead. When
 * news::kExitWar comes, closeFireScreen queries the tournament again and challengeCallBack redraws
 * the page from the renewed record.
 */
#include "uiLogin/sceneHome/street/TrainGround/worshipAndChallenge.h"

#include "base/AttackFormula.h"
#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "engine/core/Director.h"
#include "game/Game.h"
#include "scene/warscene/WarScene.h"
#include "tool/RichTextCfgUtils.h"
#include "uiCommon/control/Forbidden.h"
#include "uiCommon/control/MyRichText.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/street/StreetShared.h"
#include "uiLogin/sceneHome/street/TrainGround/TrainGroundShared.h"

using engine::Node;
using engine::Text;

namespace {

int firePowerOf(const std::vector<GUARD_GENERAL>& generals) {
    int sum = 0;
    for (const GUARD_GENERAL& general : generals) {
        // Empty cells carry code 0 and add nothing, so a list without generals gives 0.
        if (general.generalCode == 0) continue;
        sum = limitedSum(sum, AttackFormula::computeFirePower(general.healthPoints, general.powerPoints,
                                                              general.agilityPoints, general.level));
    }
    return sum;
}

}  // namespace

bool worshipAndChallenge::setWujiang(std::vector<GUARD_GENERAL>& generals, Node* root) {
    // The leading :: picks the free function; without it the name would resolve to this class's
    // own method, which would call itself without end.
    return ::setWujiang(generals, root);
}

bool worshipAndChallenge::setWujiang(const GUARD_GENERAL& general, Node* root, int slot) {
    return ::setWujiang(general, root, slot);
}

bool worshipAndChallenge::init() {
    if (!loadLayout("JiaoChang_tiaozhan.csb")) return false;
    for (const char* caption : {"jiangjin", "zhanli", "zhenrong"}) {
        TextEffect::enableOutlineShadowText(find<Text>(caption), {35, 10, 5}, TextEffect::kLight, 2, true, {0, 0, 0},
                                            {0, -2});
    }
    TextEffect::caption(find<Text>("name"), TextEffect::kBold);
    TextEffect::textAddStroke(find<Text>("lv"), {43, 16, 0}, TextEffect::kMedium, 2);
    onReleased("mobaiBtn", &worshipAndChallenge::clickWorship);
    onReleased("tiaozhanBtn", &worshipAndChallenge::clickChallenge);
    onReleased("btnHelp", &worshipAndChallenge::clickHelp, 1.2f);
    // The battle is pushed on top of this page's scene, so this news is how the page learns that
    // it must reload its data.
    engine::Notifications::instance().observe(this, &worshipAndChallenge::closeFireScreen, news::kExitWar);
    return true;
}

void worshipAndChallenge::updateData() {
    const QueryArenaModule& arena = *getArenaModule();
    find<Text>("jiangjinValue")->setText(std::to_string(arena.prize));
    find<Text>("zhanliValue")->setText(std::to_string(firePowerOf(arena.guardGenerals)));
    find<Text>("name")->setText(arena.championName);
    find<Text>("lv")->setText(std::to_string(arena.championLevel));
    find<engine::ImageView>("avatar")->setPicture(arena.championSex == 2 ? "v1_woman.png" : "v1_man.png");
    std::vector<GUARD_GENERAL> guards = arena.guardGenerals;  // the battle needs them in their cells
    setWujiang(guards, layoutRoot());
}

void worshipAndChallenge::setAllBtnEnabled(bool enabled) {
    // btnHelp isn't in the list, so the rules can be read even when the page is only to be looked
    // at.
    for (const char* button : {"mobaiBtn", "tiaozhanBtn"}) setUsable(find<engine::Widget>(button), enabled);
}

void worshipAndChallenge::clickHelp() {
    const auto help = createDefault("JiaoChang_GuiZe.csb", "msg_box");
    const auto view = help->find<engine::ScrollView>("gundong");
    const auto rules = RichTextCfgUtils::getInstance()->createRichTextByCfg("arenaHelp", view->innerSize());
    // The box isn't on the page yet, so leaving here shows nothing at all rather than a box
    // without its text.
    if (!rules) return;
    view->removeAllItems();
    view->setBounce(true);
    rules->setScrollTarget(view);
    view->addItem(rules);
    addChild(help, kOverlayZ);
    rules->updatePositionInScrollView();
}

bool worshipAndChallenge::mayApproach(const char* ownSelf, int turnsLeft, const char* usedUp) {
    const std::uint64_t champion = getArenaModule()->championId;
    const char* objection = nullptr;
    // The first test that applies gives the message: with champion id 0 and no turns left, the
    // player reads that there is no champion.
    if (champion == 0) {
        objection = "暂无擂主！";
    } else if (champion == game()->getGameRoleID()) {
        objection = ownSelf;
    } else if (turnsLeft < 1) {
        objection = usedUp;
    }
    if (objection) GlobalFunction::showMsg(objection);
    return !objection;
}

// --- Worship ---

void worshipAndChallenge::clickWorship() {
    // Sent along with the request, and still counts the turn now being used, as worshipCallBack
    // lowers the record only later.
    const std::int8_t left = getArenaModule()->worshipsLeft;
    if (!mayApproach("您不能膜拜自己！", left, "本日膜拜次数已用完！")) return;
    WaitingLayer::showLayer();
    game()->worshipChampion(left, {this, &worshipAndChallenge::worshipCallBack});
}

void worshipAndChallenge::worshipCallBack(Node*, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    if (!GlobalFunction::isMsgSuccess(reply.status)) return GlobalFunction::showMsg("膜拜失败");
    // Lowered after success alone, so a refused worship costs no turn in the shared record.
    --getArenaModule()->worshipsLeft;
    WorshipCHampionModule worship;
    game()->revWorshipChampion(reply, &worship);
    find<Text>("jiangjinValue")->setText(std::to_string(worship.prize));
    showRewardText(worship.items);
}

// --- Challenge ---

bool worshipAndChallenge::mayChallenge() {
    return mayApproach("您不能挑战自己！", getArenaModule()->challengesLeft, "每日挑战次数已用完！");
}

void worshipAndChallenge::clickChallenge() {
    const QueryArenaModule& arena = *getArenaModule();
    if (!mayChallenge()) return;
    WaitingLayer::showLayer();
    const auto battle = WarScene::scene(WAR_TYPE_CHAMPION, 0, 0, arena.challengesLeft, arena.championId);
    // With no battle pushed, challengeCallBack isn't due to follow, so the waiting layer is closed
    // here.
    if (!battle) return WaitingLayer::closeLyaer();
    engine::Director::instance().push(battle);
}

void worshipAndChallenge::closeFireScreen() {
    game()->queryBudokaiProgress({this, &worshipAndChallenge::challengeCallBack});
}

void worshipAndChallenge::challengeCallBack(Node*, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    // Must come before updateData, which draws from the record; the champion, his guards and the
    // prize may all be new.
    game()->revBudokaiProgress(reply, getArenaModule());
    updateData();
}
