/*
 * Runs the window of the two silk bags, which open singly or ten at a time, free or paid. The
 * prizes are drawn here from the tables before the server is asked; `send` passes them on, and
 * `openJinnangCB` books the price and grants them only after a success. `clickOpenJinnang` also
 * serves the newcomer's guide, which fixes the prize. `repeatLesson` sets the guide back when a
 * guided draw comes to nothing on screen, and `closeJinnagActLayer` points at the next button.
 */
#include "uiLogin/sceneHome/items/JinnangLayer.h"

#include <ctime>

#include "base/AudioService.h"
#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "base/ResultCode.h"
#include "engine/core/Director.h"
#include "platform/PlatFormDataWatch.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "tool/MysteryGiftCfgUtils.h"
#include "tool/PropsInfoUtils.h"
#include "tool/SystemCfgUtils.h"
#include "uiCommon/control/RedDot.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/LoginService.h"
#include "uiLogin/sceneHome/generals/GeneralItemWidget.h"
#include "uiLogin/sceneHome/generals/GeneralShared.h"
#include "uiLogin/sceneHome/items/GiftGeneralLayer.h"
#include "uiLogin/sceneHome/items/KitTenOpen.h"

using engine::Text;
using engine::Widget;
using Kits = MysteryGiftCfgUtils;

namespace {

constexpr const char* kName = "JinnangLayer";
constexpr int kRevealTag = 111;
constexpr int kMostDraws = 1000;  // for one place of ten, before the table counts as hopeless

/// What differs between the two bags. Prices and minutes are names of system values.
struct BagRules {
    const char* price;
    const char* tenPrice;
    const char* freeMinutes;
    // What the request names as its kind for ten at once; a single opening sends the kind of the
    // bag itself.
    int tenDrawType;
    const char* coin;
    const char* tooPoor;
};
constexpr BagRules kOrdinary{"pt_kit_price", "ten_pt_kit_price", "pt_free_time", 9, "银币", "银币不足"};
constexpr BagRules kAdvanced{"gj_kit_price", "ten_gj_kit_price", "gj_free_time", 10, "金元宝", "金元宝币不足"};

// Any kind but the advanced one gets the ordinary rules.
const BagRules& rulesOf(int bagKind) { return bagKind == kAdvancedBag ? kAdvanced : kOrdinary; }
int systemValue(const char* name) { return SystemCfgUtils::shareInstance()->getCfgIntValue(name); }

// The generals whom the guide has a newcomer draw.
const GiftItemInfo kFirstGeneral{.type = "general", .code = 3002, .count = 0};
const GiftItemInfo kSecondGeneral{.type = "general", .code = 3005, .count = 1};

/// The press has ended the step of its bag by now.
const GiftItemInfo* guidedPrize() {
    // While the guide stands at the advanced bag, the button just pressed was thus the ordinary
    // one, which gives 3002. Once it stands at leaving, the advanced bag was pressed, which gives
    // 3005. At any other step the result is null and the draw is a normal one.
    if (NewGuideLayer::isThisStep(kGuideAdvancedBag)) return &kFirstGeneral;
    return NewGuideLayer::isThisStep(kGuideLeaveBags) ? &kSecondGeneral : nullptr;
}

bool isOwned(const GiftItemInfo& general) { return Kits::hasThisGeneraly(general.code, general.count); }

/// A general whom the player has at that grade becomes fragments.
GiftItemInfo asReceived(const GiftItemInfo& prize) {
    // Fragments are no general any more, so a prize that has been through here once comes out
    // unchanged the second time. `openJinnangCB` relies on that, as the first of ten is converted
    // before it is sent.
    return isGeneral(prize) && isOwned(prize) ? Kits::changeToSuipian(prize.code, prize.count) : prize;
}

bool hasFreeOpening(int bagKind) {
    const GameRoleModule& player = *role();
    // The advanced bag depends on its timer alone. The ordinary one also needs a free opening left
    // for today, so an expired timer is not enough.
    if (bagKind == kAdvancedBag) return player.second_jinnang_time == 0;
    return player.free_jinnang_count > 0 && player.free_jinnang_time == 0;
}

void useFreeOpening(int bagKind) {
    GameRoleModule& player = *role();
    // The table counts in minutes, the player's timers in seconds: 10 becomes 600.
    const int pause = systemValue(rulesOf(bagKind).freeMinutes) * 60;
    if (bagKind == kAdvancedBag) {
        player.second_jinnang_time = pause;
        return;
    }
    --player.free_jinnang_count;
    player.free_jinnang_time = pause;
    player.free_jinnang_ready = 0;
}

/// A prize that is no general who is among them already; none when the table gives no such prize.
GiftItemInfo drawAnother(int bagKind, const std::vector<GiftItemInfo>& prizes) {
    // The limit keeps a table without a usable prize from hanging the game. Props may repeat among
    // the ten; only a general already drawn is refused.
    for (int draws = 0; draws < kMostDraws; ++draws) {
        const GiftItemInfo prize = Kits::shareInstance()->unpackGift(bagKind);
        if (prize.code != 0 && !(isGeneral(prize) && findRow(prizes, &GiftItemInfo::code, prize.code))) return prize;
    }
    return {};
}

/// Ten prizes, the first a general for certain; or none at all.
std::vector<GiftItemInfo> openJnRandom(int bagKind) {
    std::vector prizes{asReceived(Kits::shareInstance()->unpackGeneralGift(bagKind))};
    // The code of the newest prize is checked before the number of prizes, so the tenth is tested
    // too before the list is returned. A single prize without a code discards the whole draw, and
    // the caller then sends nothing.
    while (prizes.back().code != 0) {
        if (prizes.size() == KitTenOpen::kPlaces) return prizes;
        prizes.push_back(drawAnother(bagKind, prizes));
    }
    return {};
}

OPEN_JINNANG::UP_DATA_SUB entryOf(const GiftItemInfo& prize) {
    if (!isGeneral(prize)) return {.type = AchievementReward::kProp, .code = prize.code, .count = prize.count};
    // The grade travels twice, as subtype and as count. The subtype is a single signed byte, so
    // grades must stay below 128.
    return {.type = AchievementReward::kGeneral,
            .subType = static_cast<std::int8_t>(prize.count),
            .code = prize.code,
            .count = prize.count};
}

void showPrizes(const std::vector<GiftItemInfo>& prizes, int bagKind) {
    if (prizes.size() == 1) {
        const GiftItemInfo& prize = prizes.front();
        // The reveal shows a card, so fragments are turned back into their general for display
        // only; what is granted stays as it was.
        const GiftItemInfo shown = prize.converted ? Kits::changeToGen(prize.code, prize.count) : prize;
        GiftGeneralLayer::reveal(shown, bagKind, kMessageZ, kRevealTag);
    } else if (const auto board = KitTenOpen::create(prizes, bagKind)) {
        engine::Director::instance().scene()->addChild(board, kMessageZ, kRevealTag);
    }
}

void addWitchData(int bagKind, const char* reason, int count, int price) {
    PlatFormDataWatch::buy("锦囊", reason, count, price, rulesOf(bagKind).coin);
}

void addPropWatch(int code, int count) {
    const PropsInfo* item = PropsInfoUtils::shareInstance()->getcontent(code);
    if (item) PlatFormDataWatch::get(item->name, item->type, count, "开启锦囊获得");
}

void grant(const GiftItemInfo& prize) {
    if (isGeneral(prize)) {
        // A general's `count` is his grade here as well; exactly one of him is added.
        game()->addGeneral({.generalCode = prize.code,
                            .hierarchy = prize.count,
                            .assistSkillCode = 0,  // which gives him his own
                            .sortValue = static_cast<std::int32_t>(std::time(nullptr))});
        // Needed only for the statistics: without the entry he is still added, just not reported.
        const GeneralBase* general = store()->getGeneralsInfo(prize.code);
        if (general) PlatFormDataWatch::get(general->name, "武将", 1, "抽卡");
        return;
    }
    game()->addProp({.code = prize.code, .count = prize.count});
    addPropWatch(prize.code, prize.count);
}

}  // namespace

bool JinnangLayer::init() {
    if (!loadLayout("shop_wujiang.csb")) return false;
    layoutRoot()->setTouchEnabled(true);
    initBag(kOrdinaryBag);
    initBag(kAdvancedBag);
    for (const char* name : {"text", "text2"}) TextEffect::caption(find<Text>(name), TextEffect::kBold);
    updataSta();

    auto& notifications = engine::Notifications::instance();
    notifications.observe(this, &JinnangLayer::updateGuide, news::kGuideStep);
    notifications.observe(this, &JinnangLayer::closeJinnagActLayer, news::kGiftCloses);
    engine::SpriteFrame::load(kRevealLight);  // now, so that the reveal won't stutter
    readAhead("jinnang_out.png");
    return true;
}

// Wires up one bag's panel. Both of its buttons carry the kind of the bag as their tag, which is
// how the two press handlers, shared by both bags, know which one is meant.
void JinnangLayer::initBag(int bagKind) {
    const auto panel = find(strFormat("bag%d", bagKind));
    const auto initButton = [&](const char* name, void (JinnangLayer::*press)(Widget*)) {
        const auto button = panel->find<Widget>(name);
        button->setTag(bagKind);
        onReleased(button, press);
        TextEffect::caption(button->find<Text>("open"), TextEffect::kBold);
        return button;
    };
    JinnangInfo& info = bag(bagKind);
    // Only the button for a single opening is remembered, since the red dot and the guide's
    // pointer need it later.
    info = {.free = panel->find<Widget>("free"),
            .goldNum = panel->find<Text>("goldNum"),
            .freeStatu = panel->find<Text>("freeStatu"),
            .open = initButton("btn_open", &JinnangLayer::clickOpenJinnang)};
    initButton("btn_open_10", &JinnangLayer::clickOpenTenJinnang);
    TextEffect::caption(info.freeStatu);
    info.goldNum->setText(std::to_string(systemValue(rulesOf(bagKind).price)));
    panel->find<Text>("goldNum_10")->setText(std::to_string(systemValue(rulesOf(bagKind).tenPrice)));
}

/// Without the listener of other windows: no tap beside it closes it.
void JinnangLayer::onEnter() { engine::Layer::onEnter(); }

// --- The labels -----------------------------------------------------------------------------------------------------

void JinnangLayer::JinnangInfo::show(bool isFree, const std::string& status) const {
    // The price and the mark for a free opening take turns in being visible; the red dot goes with
    // the latter.
    free->setVisible(isFree);
    goldNum->setVisible(!isFree);
    freeStatu->setText(status);
    showRedDot(open, isFree);
}

void JinnangLayer::updataSta() {
    const auto freeIn = [](int seconds) { return GlobalFunction::formatTime(seconds) + "后免费"; };
    const auto freeNow = [](int left, int most) { return strFormat("免费次数:%d/%d", left, most); };
    const GameRoleModule& player = *role();

    // The order matters: with no free openings left today the timer is of no interest, so it is
    // looked at only after the count. "Free" also requires the ready flag, which `useFreeOpening`
    // clears; without it the labels stay as they are.
    if (player.free_jinnang_count < 1) {
        bag(kOrdinaryBag).show(false, "今日免费次数已用完");
    } else if (player.free_jinnang_time >= 1) {
        bag(kOrdinaryBag).show(false, freeIn(player.free_jinnang_time));
    } else if (player.free_jinnang_ready) {
        bag(kOrdinaryBag).show(true, freeNow(player.free_jinnang_count, systemValue("pt_free_max")));
    }

    // Only 0 means free. A negative value matches neither branch and leaves the labels alone, just
    // as `hasFreeOpening` doesn't count it as free.
    if (player.second_jinnang_time >= 1) {
        bag(kAdvancedBag).show(false, freeIn(player.second_jinnang_time));
    } else if (player.second_jinnang_time == 0) {
        bag(kAdvancedBag).show(true, freeNow(1, 1));
    }
}

// --- Opening --------------------------------------------------------------------------------------------------------

void JinnangLayer::clickOpenJinnang(Widget* button) {
    const int bagKind = button->tag();
    // Only a report to the statistics; no general is added here.
    if (NewGuideLayer::isThisStep(kGuideAdvancedBag)) {
        for (const char* name : {"赵云", "诸葛亮", "张飞"}) PlatFormDataWatch::get(name, "武将", 1, "创建角色系统赠送");
    }
    const GiftItemInfo* guided = guidedPrize();
    // A guide that was broken off starts anew; what it gave the first time is only shown again.
    if (guided && isOwned(*guided)) return GeneralItemWidget::bofangDonghua(guided->code, guided->count, kTopZ);

    GiftItemInfo drawn = guided ? *guided : Kits::shareInstance()->unpackGift(bagKind);
    // The table gave nothing, so the player is not charged either.
    if (drawn.code == 0) return;
    // Holds outside the guide too: as long as the player lacks the first general, an ordinary bag
    // gives him and the draw is dropped.
    if (bagKind == kOrdinaryBag && !isOwned(kFirstGeneral)) drawn = kFirstGeneral;

    // A free opening is used whenever there is one. From here on a price of 0 stands for "free":
    // `openJinnangCB` gets no other sign of it, so the price in the table must be above 0.
    const bool paid = !hasFreeOpening(bagKind);
    const int price = paid ? systemValue(rulesOf(bagKind).price) : 0;
    if (paid && !canPay(bagKind, price)) return;
    engine::notify(news::kSilkBagOpened);
    addWitchData(bagKind, "开启锦囊花费", 1, price);
    send(bagKind, bagKind, paid, price, {drawn});
}

void JinnangLayer::clickOpenTenJinnang(Widget* button) {
    const int bagKind = button->tag();
    const BagRules& rules = rulesOf(bagKind);
    const int price = systemValue(rules.tenPrice);
    // Ten at once are always paid for, even while a free opening is waiting. The check comes
    // first, so nothing is drawn for a player who can't pay.
    if (!canPay(bagKind, price)) return;
    const std::vector<GiftItemInfo> prizes = openJnRandom(bagKind);
    if (prizes.empty()) return;
    addWitchData(bagKind, "开启锦囊10连抽", KitTenOpen::kPlaces, price);
    send(bagKind, rules.tenDrawType, true, price, prizes);
}

// Gold pays for the advanced bag, silver for the ordinary one. This only checks and tells the
// player; the money is taken in `openJinnangCB`.
bool JinnangLayer::canPay(int bagKind, int price) {
    const bool enough = bagKind == kAdvancedBag ? game()->checkGold(price) : game()->checkTongbi(price);
    if (!enough) GlobalFunction::showMsg(rulesOf(bagKind).tooPoor);
    return enough;
}

void JinnangLayer::send(int bagKind, int drawType, bool paid, int price, const std::vector<GiftItemInfo>& prizes) {
    OPEN_JINNANG::UP_DATA request{.kind = static_cast<std::int8_t>(drawType), .paid = paid};
    for (const GiftItemInfo& prize : prizes) request.items.push_back(entryOf(prize));
    WaitingLayer::showLayer();
    // Captures by value, which copies the list behind the reference as well. The caller's list is
    // gone by the time the reply arrives.
    const auto onReply = [=, this](engine::Node*, const FullMessage& reply) {
        openJinnangCB(bagKind, price, prizes, reply);
    };
    game()->openJinnang({this, onReply}, request);
}

void JinnangLayer::openJinnangCB(int bagKind, int price, const std::vector<GiftItemInfo>& prizes,
                                 const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    // Up to this point neither timer, money nor prizes have been touched, so a failure has nothing
    // to undo.
    if (!GlobalFunction::isMsgSuccess(reply.status)) {
        GlobalFunction::showMsg("开启失败");
        // The server counts fewer free ones. Until the books agree, he couldn't even pay.
        if (price == 0 && reply.status > ResultCode::kTimedOut) LoginService::getInstance()->LoadGameRole();
        return repeatLesson();
    }

    // A free opening is used up only now that the server has agreed. The line below then subtracts
    // 0.
    if (price == 0) useFreeOpening(bagKind);
    bagKind == kAdvancedBag ? role()->subGold(price) : role()->subSliver(price);
    // The reply may come after the window was left. Then there is nothing to show, but the price
    // is booked and the prizes are granted all the same.
    if (isEntered()) {
        AudioService::sharePlayMusic()->playEffectByType("jin_nang_kai_qi.mp3");
        showPrizes(prizes, bagKind);
    } else {
        repeatLesson();
    }
    // Ownership is checked anew at this moment, not taken from the draw: a general whom the player
    // has at that grade by now arrives as fragments.
    for (const GiftItemInfo& prize : prizes) grant(asReceived(prize));
}

// --- The guide ------------------------------------------------------------------------------------------------------

void JinnangLayer::showGuidLayer() {
    // Points at the ordinary bag only; the two later steps belong to `closeJinnagActLayer`.
    if (isEntered() && NewGuideLayer::isThisStep(kGuideOrdinaryBag)) {
        NewGuideLayer::pointAt(bag(kOrdinaryBag).open, kName, {this, &JinnangLayer::clickOpenJinnang});
    }
}

/// The press has ended its step, but the draw has failed or the window has closed.
void JinnangLayer::repeatLesson() {
    // Null outside the guided draws, so callers may call this after any opening.
    if (!guidedPrize()) return;
    // With the window open, one step back is enough: after a failed press on the ordinary bag the
    // guide stands at the advanced one and returns to the ordinary. With the window closed, it
    // must start from the step that leads here. `int{}` gives both branches the same type.
    NewGuideLayer::gotoNewGuide(isEntered() ? role()->guide_step - 1 : int{kGuideSilkBags});
    engine::notify(news::kGuideStep);  // at the first bag, or at the hub's button
    closeJinnagActLayer();             // or at the second bag
}

void JinnangLayer::closeJinnagActLayer() {
    // Reached from `repeatLesson` and whenever a reveal closes, possibly after this window was
    // left, when its buttons can't be pointed at.
    if (!isEntered()) return;
    if (NewGuideLayer::isThisStep(kGuideAdvancedBag)) {
        NewGuideLayer::pointAt(bag(kAdvancedBag).open, kName, {this, &JinnangLayer::clickOpenJinnang});
    } else if (NewGuideLayer::isThisStep(kGuideLeaveBags)) {
        NewGuideLayer::pointAt(closeButton(), kName, {this, &JinnangLayer::onClickClose});
        // Moves the step on once the pointer is up, so that the next reveal to close doesn't point
        // at the close button again.
        NewGuideLayer::gotoNewGuide(kGuideBagsSeen);
    }
}
