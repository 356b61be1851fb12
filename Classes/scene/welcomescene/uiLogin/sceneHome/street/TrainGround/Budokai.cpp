/*
 * Draws the tournament bracket from the shared arena record and answers touches on it.
 * _initPlayers fills the eight places, then the winners of the later rounds and the champion, each
 * through showPlace, which looks the role up among the final eight and hangs a copy of him on the
 * button. clickReplay reads that copy: a touch on one of the eight opens BetLayer, while a later
 * place replays its match through WarScene.
 */
#include "uiLogin/sceneHome/street/TrainGround/Budokai.h"

#include <algorithm>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "engine/core/Director.h"
#include "scene/warscene/WarScene.h"
#include "uiCommon/control/Forbidden.h"
#include "uiLogin/sceneHome/street/TrainGround/BetLayer.h"

using engine::Text;
using engine::TouchCode;
using engine::Widget;

namespace {

/// What hangs on a place of the bracket.
struct BudokaiButtonData : engine::Object {
    BudokaiButtonData(THE_FINAL_8 player, std::uint64_t reportId) : player(std::move(player)), reportId(reportId) {}
    THE_FINAL_8 player;
    std::uint64_t reportId;  // the match that brought him here; 0 after a bye
};

void replay(std::uint64_t reportId) {
    if (reportId == 0) return GlobalFunction::showMsg("轮空, 直接晋级啦");
    if (const auto battle = WarScene::scene(WAR_TYPE_REPLAY, reportId)) engine::Director::instance().push(battle);
}

}  // namespace

int Budokai::getTheFinal8Index(std::uint64_t roleId) {
    const auto& eight = getArenaModule()->finalEight;
    // The order of finalEight carries meaning: BetLayer halves this index to find the player's
    // match.
    const auto found = std::ranges::find(eight, roleId, &THE_FINAL_8::roleId);
    return found == eight.end() ? -1 : static_cast<int>(found - eight.begin());
}

const THE_FINAL_8* Budokai::_getPlayerTheFinal8Info(std::uint64_t roleId) {
    // Id 0 marks a place without a player, so it is not searched for, even if an entry of the
    // eight holds 0 itself.
    const int index = roleId == 0 ? -1 : getTheFinal8Index(roleId);
    return index < 0 ? nullptr : &getArenaModule()->finalEight[index];
}

bool Budokai::init() {
    if (!loadLayout("JiaoChang_view.csb")) return false;
    onReleased("rules", &Budokai::clickRule, 1.2f);
    for (int i = 0; auto& button : finalEight_) button = find<Widget>(strFormat("player%d", ++i));
    return true;
}

void Budokai::setAllBtnEnabled(bool enabled) {
    for (const auto& button : finalEight_) setUsable(button, enabled);
}

void Budokai::_initPlayers() {
    const QueryArenaModule& arena = *getArenaModule();
    for (std::size_t i = 0; i < finalEight_.size(); ++i) {
        // Report id 0, since no match leads here; clickReplay takes the bet branch for these
        // places and doesn't read it.
        showPlace(*finalEight_[i], i < arena.finalEight.size() ? arena.finalEight[i].roleId : 0, 0);
    }
    showWinners("4qiang", 4, arena.finalFour);
    showWinners("2qiang", 2, arena.finalTwo);
    if (showPlace(*find<Widget>("boss"), arena.winnerId, arena.finalReportId)) _checkPlayerAfterChampion();
}

void Budokai::showWinners(const char* group, int places, const std::vector<THE_FINAL_4>& matches) {
    for (int i = 0; i < places; ++i) {
        // A missing match becomes a default one, so that the remaining places of the layout still
        // go through showPlace.
        const THE_FINAL_4 match = std::cmp_less(i, matches.size()) ? matches[i] : THE_FINAL_4{};
        showPlace(*find<Widget>(strFormat("%s%d", group, i + 1)), match.winnerId, match.reportId);
    }
}

bool Budokai::showPlace(Widget& button, std::uint64_t roleId, std::uint64_t reportId) {
    const THE_FINAL_8* player = _getPlayerTheFinal8Info(roleId);
    button.setTouchEnabled(player != nullptr);
    if (!player) return false;
    // Set before the touch handler, as clickReplay uses it without a null test.
    // _checkPlayerAfterChampion takes its absence as the sign of an empty place.
    button.setUserObject(engine::make<BudokaiButtonData>(*player, reportId));
    button.find<Text>("name")->setText(player->name);
    button.onTouch(this, &Budokai::clickReplay);
    return true;
}

void Budokai::_checkPlayerAfterChampion() {
    for (const auto& button : finalEight_) {
        if (!button->userObject()) button->find<Text>("name")->setText("轮空");
    }
}

bool Budokai::_isClickTheFinal8(const Widget* button) const {
    return std::ranges::any_of(finalEight_, [button](const auto& one) { return one.get() == button; });
}

void Budokai::clickReplay(Widget* sender, TouchCode code) {
    const auto* place = sender->userObject<BudokaiButtonData>();
    const bool ended = GlobalFunction::isTouchEnded(sender, code, 1.1f);
    if (!_isClickTheFinal8(sender)) {
        // Reads as the replay word just while the button is held and highlighted; the other events
        // put the player's name back.
        sender->find<Text>("name")->setText(!ended && sender->isHighlighted() ? "回放" : place->player.name);
        if (ended) replay(place->reportId);
    } else if (const auto bet = ended ? BetLayer::create() : nullptr) {
        bet->setPlayerInfo(&place->player);
        addChild(bet, kOverlayZ);
    }
}

void Budokai::clickRule() { addChild(createDefault("JiaoChang_GuiZe.csb", "msg_box"), kOverlayZ); }
