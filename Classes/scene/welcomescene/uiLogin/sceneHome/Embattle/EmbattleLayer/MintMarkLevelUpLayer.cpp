/*
 * Shows one seal in a window that has two faces, one to unlock it and one to raise its level.
 * `setMintMarkInfo` picks the face by asking the rules whether the seal is unlocked. A click
 * checks the conditions locally, puts up the waiting layer and sends the request; the callback
 * takes the layer down and reports the result. Both successes end in `showSuccess`, which leaves
 * the window on the level face.
 */
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/MintMarkLevelUpLayer.h"

#include <algorithm>

#include "base/GlobalFunction.h"
#include "game/Game.h"
#include "tool/ChaptersInfoUtils.h"
#include "tool/tool_war/MintMarkCfgUtils.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattleEffect.h"

using engine::Text;

namespace {

enum Need { kNeedLevel = 1, kNeedStage = 2, kNeedSilver = 3 };

const MintMarkCfgUtils& rules() { return *MintMarkCfgUtils::getInstance(); }

const char* getTileByType(MintMarkType type) {
    // Picked by `type - 1`, so the order follows the enum. `setMintMarkInfo` turns away types
    // without an element before they get here.
    static constexpr const char* kTitles[] = {"金之印", "木之印", "水之印", "火之印", "土之印"};
    return kTitles[type - 1];
}

/// The first one, which stands for the seal: its word, and its value for each level.
std::pair<std::string, int> _getEffect(MintMarkType type) {
    const auto* effects = rules().getMintMarkEffect(type);
    // Without an effect the result is an empty word and 0, which callers can print as they are.
    if (!effects || !engine::expect(!effects->empty(), "_getEffect", "out of vec_effect range!")) return {};
    return {MintMarkCfgUtils::getStringByType(effects->front().type), effects->front().data};
}

/// Silver has a field of its own.
std::string _getUnlockString(const MintMarkUnLockNeed& need) {
    if (need.type == kNeedLevel) return strFormat("角色等级%d级", need.value);
    if (need.type == kNeedStage) {
        int chapter = 0, point = 0, stage = 0;
        ChaptersInfoUtils::changeSecToIndex(need.value, chapter, point, stage);
        // The indexes count from 0: chapter 2 and stage 4 are shown as 3-5. The point isn't shown.
        return strFormat("通关副本%d-%d", chapter + 1, stage + 1);
    }
    engine::expect(need.type == kNeedSilver, "_getUnlockString", "unsupport type!");
    return {};
}

/// Takes the last rule for silver out of the list.
int takeSilver(std::vector<MintMarkUnLockNeed>& needs) {
    const auto rule = std::find_if(needs.rbegin(), needs.rend(), [](auto& need) { return need.type == kNeedSilver; });
    if (rule == needs.rend()) return 0;
    // Copied first, because `erase` invalidates the iterator.
    const int silver = rule->value;
    // The base of a reverse iterator lies one element further on, so it takes `next` to hit the
    // rule itself. With level, silver, stage, `rule.base()` is the stage and `next(rule).base()`
    // the silver.
    needs.erase(std::next(rule).base());
    return silver;
}

}  // namespace

bool MintMarkLevelUpLayer::init() {
    loadLayout("buzhen_jiefeng.csb");
    showMengLayer(false);
    return true;
}

void MintMarkLevelUpLayer::setMintMarkInfo(const MintMark_SelectInfo& seal) {
    if (!elementOfSeal(seal.type)) return;
    seal_ = seal;
    find<engine::ImageView>("bigIcon")->setPicture(MintMarkLayer::getPngNameByMintMarkType(seal.type));
    find<Text>("name")->setText(getTileByType(seal.type));
    const auto [word, value] = _getEffect(seal.type);
    find<Text>("text2")->setText(strFormat("%d点", value));
    find<Text>("text3")->setText(word);
    rules().isMintMarkUnlock(seal.type) ? _setLevelUpInfo() : _setUnlockInfo();
}

void MintMarkLevelUpLayer::_setUnlockInfo() {
    onReleased("btnJieFeng", &MintMarkLevelUpLayer::clickUnlock, 1.2f);
    // Searched from the button, whose label shares its name with the window's text for the
    // conditions.
    find("btnJieFeng")->find<Text>("jiefeng")->setText("解封");

    const MintMarkUnLock* unlock = rules().getUnlockInfo(seal_.type);
    // A copy, since `takeSilver` removes an entry. A seal without an unlock record gets an empty
    // list, and so a price of 0 and no conditions.
    std::vector<MintMarkUnLockNeed> needs = unlock ? unlock->needs : std::vector<MintMarkUnLockNeed>{};
    const auto price = find<Text>("yinbiValue");
    // Must run before the loop below, which would otherwise meet the silver as a condition. Needs
    // of level 20 and 5000 silver give the price "5000" and one condition, the level.
    price->setText(std::to_string(takeSilver(needs)));
    TextEffect::textAddStroke(price, {0, 0, 0, 191}, TextEffect::kLight, 2);
    std::string conditions;
    for (const MintMarkUnLockNeed& need : needs) conditions += _getUnlockString(need) + ";";
    find<Text>("jiefeng")->setText(conditions);
}

void MintMarkLevelUpLayer::_setLevelUpInfo() {
    onReleased("btnJieFeng", &MintMarkLevelUpLayer::clickLevelUp, 1.2f);
    find("btnJieFeng")->find<Text>("jiefeng")->setText("升级");
    // After an unlock the window still shows the conditions and the price, which mean nothing for
    // a level.
    for (const char* name : {"jiefeng", "yinbiValue", "yinbi"}) find(name)->setVisible(false);

    _setProgress();
    const int level = rules().getMintMarkLevel(seal_.type);
    const auto [word, value] = _getEffect(seal_.type);
    find<Text>("keyinLv")->setText(strFormat("LV.%d", level));
    // The value per level times the level: 10 at level 3 shows 30. Generals on the seal play no
    // part here, unlike in the panels of `MintMarkLayer`.
    find<Text>("content")->setText(word + std::to_string(value * level));
}

void MintMarkLevelUpLayer::_setProgress() {
    const float progress = rules().getMintMarkProgress(seal_.type);
    find("panelBar")->setVisible(true);
    find<engine::LoadingBar>("ProgressBar")->setPercent(progress);
    // The cast cuts the fraction off, so 66.7 reads as 66 of 100.
    find<Text>("valueLeft")->setText(std::to_string(static_cast<int>(progress)));
    find<Text>("valueRight")->setText("100");
}

void MintMarkLevelUpLayer::clickUnlock() {
    if (!rules().canMintMarkUnlock(seal_.type)) return GlobalFunction::showMsg("尚未满足解锁条件");
    WaitingLayer::showLayer();
    game()->mintMarkUnlock({.type = static_cast<std::int8_t>(seal_.type)},
                           {this, &MintMarkLevelUpLayer::UnlockNetCallBack});
}

void MintMarkLevelUpLayer::UnlockNetCallBack(Node*, const FullMessage& reply) {
    // Comes before the reply is judged, so that a failure doesn't leave the waiting layer up.
    WaitingLayer::closeLyaer();
    MINT_MARK_UNLOCK_WORK::DOWN_DATA data;
    if (!reply.hasBody() || !game()->revMintMarkUnLock(data, reply)) return GlobalFunction::showMsg("解锁刻印失败");
    showSuccess("解锁刻印成功");
}

void MintMarkLevelUpLayer::clickLevelUp() {
    int lackMaterial = 0, lackSilver = 0;
    // Fills both amounts, from which the message is chosen: 2 and 0 report the material, 0 and 500
    // the silver, 2 and 500 both.
    if (!rules().canMintMarkLevelUp(seal_.type, lackMaterial, lackSilver)) {
        // At the last level nothing is lacking, and yet no material will do.
        return GlobalFunction::showMsg(lackSilver == 0     ? "材料不足"
                                       : lackMaterial == 0 ? "银币不足"
                                                           : "没有材料和银币");
    }
    WaitingLayer::showLayer();
    game()->mintMarkLevelup({.type = static_cast<std::int8_t>(seal_.type),
                             .level = static_cast<std::int8_t>(rules().getMintMarkLevel(seal_.type))},
                            {this, &MintMarkLevelUpLayer::LevelUpNetCallBack});
}

void MintMarkLevelUpLayer::LevelUpNetCallBack(Node*, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    MINT_MARK_LEVEL_UP_WORK::DOWN_DATA data;
    if (!game()->revMintMarkLevelup(data, reply)) return GlobalFunction::showMsg("刻印升级失败");
    showSuccess("刻印升级啦");
}

void MintMarkLevelUpLayer::showSuccess(const char* message) {
    GlobalFunction::showMsg(message);
    // The reply comes later than the click, and the icon and the seals tab are held weakly, so
    // each is checked before use.
    if (seal_.node) EmbattleEffect::unlockAndLevelupMintMark(seal_.node.get());
    if (targetLayer_) targetLayer_->updateUseMintMark();
    // Reads the level and progress again, and after an unlock also switches the button to
    // `clickLevelUp`.
    _setLevelUpInfo();
}
