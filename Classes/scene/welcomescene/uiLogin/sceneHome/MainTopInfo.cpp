/*
 * Shows the role's name, face, level, experience, coins and other stocks in a bar, and wires the
 * bar's buttons to the windows they open. initTopinfoControl must run first, with m_topRoot
 * already set by readJson or by a subclass; it finds the widgets and starts a one-second timer for
 * one red dot. After that beforeDraw pulls the values from role(), and the coin, level and
 * experience updates compare them with what was last shown, so that they work only on a change.
 * The button handlers share one gate, hasWindow, and ignore presses while a window with kWindowTag
 * is open.
 */
#include "uiLogin/sceneHome/MainTopInfo.h"

#include "base/GlobalFunction.h"
#include "base/ZOrder.h"
#include "engine/core/Director.h"
#include "engine/ui/Layout.h"
#include "game/Game.h"
#include "platform/PlatFormDataWatch.h"
#include "scene/NewbieGuide/GuideStep.h"
#include "scene/warscene/WarGloableFun.h"
#include "tool/SystemCfgUtils.h"
#include "uiCommon/control/RedDot.h"
#include "uiCommon/control/TextEffect.h"
#include "uiLogin/LoginService.h"
#include "uiLogin/NoticeLayer.h"
#include "uiLogin/sceneHome/fuben/BuyJunlingLayer.h"
#include "uiLogin/sceneHome/items/CBuyMobiltLayer.h"
#include "uiLogin/sceneHome/items/JinnangLayer.h"
#include "uiLogin/sceneHome/items/RechargeLayer.h"
#include "uiLogin/sceneHome/items/VipLayer.h"
#include "uiLogin/sceneHome/mail/CMailSendLayer.h"
#include "uiLogin/sceneHome/player/OpenClothing.h"
#include "uiLogin/sceneHome/player/PlayMoreInfo.h"
#include "uiLogin/sceneHome/player/SilverEXchangeLayer.h"
#include "uiLogin/sceneHome/street/UnLock.h"

using engine::Color;
using engine::Node;
using engine::Text;
using engine::TouchCode;
using engine::Vec2;
using engine::Widget;

namespace {

constexpr const char* kFont = "Helvetica-Bold";
constexpr Color kEdge{43, 16, 0};
// Once seven_day reaches this value the gift button is hidden and its neighbours move over.
constexpr int kGiftDays = 7;
/// The countdown to the next gift day stands here while the server is asked for that day.
constexpr int kGiftDayAsked = -86400;

void outline(Text* text) { TextEffect::enableOutlineShadowText(text, kEdge, kFont, 2, false, {0, 0, 0}, {0, -2}); }

/// A red dot in the upper right corner of a button, or none.
void showDot(Widget* button, bool shown, Vec2 inset) {
    Node* dot = showRedDot(button, shown, 0.6f, {0.5f, 0.5f});
    // The inset is taken off the upper right corner: a button of 100 by 60 with an inset of {5, 8}
    // gets its dot at {95, 52}.
    if (dot) dot->setPosition(Vec2{button->size().width, button->size().height} - inset);
}

}  // namespace

void MainTopInfo::readJson(const std::string& layout) {
    const engine::Ref<Widget> root = engine::loadLayout(layout);
    // When the layout fails to load, m_topRoot stays empty and beforeDraw does nothing.
    if (!root) return;
    m_topRoot = root;
    addChild(root);
    initTopinfoControl();
}

void MainTopInfo::hideButtn() {
    // Call this after the bar is built: initTopinfoControl makes four of these buttons visible and
    // would undo it.
    for (const char* name : {"giftBtn", "bulletinBtn", "adviseBtn", "jinnangBtn", "adviseBtn_0", "adviseBtn_1"}) {
        m_topRoot->find(name)->setVisible(false);
    }
}

void MainTopInfo::initTopinfoControl() {
    // -1 stands for "nothing shown yet". It makes the first beforeDraw write each value, and keeps
    // updateCoin from reporting the opening balance as a gain.
    silver_.last = gold_.last = m_lastLevel = m_lastExp = -1;
    if (!m_topRoot) return;
    const auto root = m_topRoot->find<Widget>("root");

    const auto name = root->find<Text>("name");
    name->setText(role()->name);
    name->setFont("STHeitiSC-Light");
    TextEffect::enableOutlineShadowText(name, {255, 231, 202}, kFont, 0, true, {0, 0, 0}, {0, -2});

    // The layout counts the two pairs differently: junLingNum_ from 0, tiliNum_ from 1. In both
    // arrays entry 0 takes the current amount and entry 1 the maximum, as beforeDraw fills them.
    for (int i : {0, 1}) {
        junLingNum_[i] = root->find<Text>("junLingNum_" + std::to_string(i));
        tiliNum_[i] = root->find<Text>("tiliNum_" + std::to_string(i + 1));
    }
    face_ = root->find<engine::ImageView>("avatarImg");
    face_->setPicture(role()->sex == 1 ? "v1_man.png" : "v1_woman.png");
    levelNum_ = root->find<Text>("levelNum");
    gold_.label = root->find<Text>("goldNum");
    silver_.label = root->find<Text>("silverNum");
    for (Text* text : {levelNum_.get(), gold_.label.get(), silver_.label.get()}) {
        TextEffect::textAddStroke(text, kEdge, kFont, 2);
    }
    barMid_ = root->find<Widget>("barMid");
    top_ = root->find<Widget>("top");

    // Looks a button up, attaches its handler and hands the widget back, so that those needed
    // later can be kept in a member.
    const auto bind = [&](const char* button, void (MainTopInfo::*handler)(Widget*, TouchCode)) {
        const auto found = root->find<Widget>(button);
        found->onTouch(this, handler);
        return found;
    };
    avatar_ = bind("avatar", &MainTopInfo::clickPlayerAva);
    bind("sivlerAdd", &MainTopInfo::clickBuySilver);
    bind("goldAdd", &MainTopInfo::clickBuyBtn);
    bind("tiliBtn", &MainTopInfo::clickBuytili);
    bind("junLingBtn", &MainTopInfo::clickBuyjunling);
    bind("adviseBtn_0", &MainTopInfo::clickBuyBtn);
    bind("adviseBtn_1", &MainTopInfo::clickResBtn);
    gift_ = bind("giftBtn", &MainTopInfo::clickSevenGift);
    const auto notice = bind("bulletinBtn", &MainTopInfo::clickNotice);
    const auto advise = bind("adviseBtn", &MainTopInfo::clickAdvise);
    jinnang_ = bind("jinnangBtn", &MainTopInfo::clickJinnang);
    for (Widget* button : {gift_.get(), notice.get(), advise.get(), jinnang_.get()}) {
        if (button) button->setVisible(true);
    }

    if (role()->seven_day >= kGiftDays) {  // the others close the gap
        // The notice button's place is read before that button moves. With gift, notice and advise
        // at A, B and C, the notice goes to A and advise to B; reading it later would put both on
        // A.
        const Vec2 place = notice->position();
        gift_->setVisible(false);
        notice->setPosition(gift_->position());
        advise->setPosition(place);
    }
    every(this, &MainTopInfo::updateTime, 1);
}

// Both places count because windows are hung in both: open() puts them on the scene, while
// SceneHome adds its own to this layer. Between scenes there may be no running scene, hence the
// null test.
bool MainTopInfo::hasChild(int tag) const {
    const engine::Scene* scene = engine::Director::instance().scene();
    return child(tag) || (scene && scene->child(tag));
}

// --- Buttons ---

void MainTopInfo::open(UIModelLayer* window, int z) { openOnScene(window, z, kWindowTag); }

void MainTopInfo::clickBuyBtn(Widget*, TouchCode code) {
    if (!hasWindow() && code == TouchCode::Ended) open(RechargeLayer::create(), 1);
}

void MainTopInfo::clickResBtn(Widget*, TouchCode code) {
    if (!hasWindow() && code == TouchCode::Ended) open(VipLayer::create(), 1);
}

void MainTopInfo::clickBuySilver(Widget*, TouchCode code) {
    // The unlock test comes last, so it runs only for a finished press with no window open, not
    // for each touch event.
    if (hasWindow() || code != TouchCode::Ended || !UnLock::isUnLock(kUnlockSilverExchange)) return;
    open(SilverEXchangeLayer::create());
}

void MainTopInfo::clickBuytili(Widget*, TouchCode code) {
    if (!hasWindow() && code == TouchCode::Ended) open(CBuyMobiltLayer::create());
}

void MainTopInfo::clickBuyjunling(Widget*, TouchCode code) {
    if (!hasWindow() && code == TouchCode::Ended) open(BuyJunlingLayer::create());
}

void MainTopInfo::clickPlayerAva(Widget*, TouchCode code) {
    if (hasWindow()) return;
    // Face and frame are separate widgets and are scaled together. Any code other than Began
    // brings them back to normal size, so a press that ends elsewhere doesn't leave them enlarged.
    const float scale = code == TouchCode::Began ? 1.1f : 1;
    face_->setScale(scale);
    avatar_->setScale(scale);
    if (code != TouchCode::Ended) return;
    const auto window = PlayMoreInfo::create();
    if (!window) return;
    addChild(window, kWindowZ);
    window->openModelLayer();
}

// Protected rather than private because SceneHome hands this handler to the guide when it points
// at the button.
void MainTopInfo::clickJinnang(Widget* sender, TouchCode code) {
    if (hasWindow() || !GlobalFunction::isTouchEnded(sender, code, 1.1f)) return;
    const auto window = JinnangLayer::create();
    if (!window) return;
    engine::Director::instance().scene()->addChild(window, 1);
    if (role()->guide_step != kGuideOrdinaryBag) window->openModelLayer();  // the guide points into it at once
}

void MainTopInfo::clickSevenGift(Widget* sender, TouchCode code) {
    if (!hasWindow() && GlobalFunction::isTouchEnded(sender, code, 1.1f)) open(OpenClothing::create());
}

void MainTopInfo::clickNotice(Widget* sender, TouchCode code) {
    if (hasWindow() || !GlobalFunction::isTouchEnded(sender, code, 1.1f)) return;
    open(NoticeLayer::createActivityNoticeLayer());
}

void MainTopInfo::clickAdvise(Widget* sender, TouchCode code) {
    if (hasWindow() || !GlobalFunction::isTouchEnded(sender, code, 1.1f)) return;
    open(CMailSendLayer::create(static_cast<std::uint64_t>(role()->role_id), role()->name));
}

// --- Keeping it up to date ---

void MainTopInfo::onEntered() {
    WarGloableFun::removeFile("");
    GlobalFunction::clearTexture();
}

// Run by the one-second timer instead of beforeDraw, so the check behind this dot isn't repeated
// on each draw.
void MainTopInfo::updateTime(float) { showDot(jinnang_, GlobalFunction::checkFreeJinnag(), {2.359375f, 2.359375f}); }

void MainTopInfo::beforeDraw() {
    if (!m_topRoot) return;
    updateSevenGift();
    junLingNum_[0]->setText(std::to_string(role()->getMilitary()));
    junLingNum_[1]->setText(std::to_string(role()->military_max));
    tiliNum_[0]->setText(std::to_string(role()->mobility));
    tiliNum_[1]->setText(std::to_string(role()->mobility_max));
    // Negative balances are raised to 0 in the role itself, before the labels compare them. This
    // also keeps -1 free as the "nothing shown yet" mark in Coin::last.
    if (role()->getSliver() < 0) role()->setSliver(0);
    if (role()->getGold() < 0) role()->setGold(0);
    // Both results are stored first. Calling updateCoin directly inside the || would skip the gold
    // whenever the silver had changed.
    const bool silverChanged = updateCoin(silver_, role()->getSliver());
    const bool goldChanged = updateCoin(gold_, role()->getGold());
    // New amounts can change the width of the labels, so the row is laid out again, once for both
    // coins.
    if (silverChanged || goldChanged) top_->layOut();
    updateLevel();
    updateExp();
}

void MainTopInfo::updateSevenGift() {
    // Only the lowest bit of the flags counts here; the dot shows while it is clear.
    const bool taken = role()->seven_day_flag & 1;
    showDot(gift_, !taken, {5, 8});
    // A reference into the role, so the assignment below is seen by everything else that reads
    // day_time.
    int& countdown = role()->day_time;
    // Asks only for values from 0 down to just above the mark. At 0 the mark is set and the
    // request sent; on the next draw the countdown equals the mark and the method returns. Without
    // the mark a request would go out on every draw until the answer came.
    if (countdown >= 1 || countdown <= kGiftDayAsked) return;
    countdown = kGiftDayAsked;
    LoginService::getInstance()->LoadESevenDayPro();
}

bool MainTopInfo::updateCoin(Coin& coin, int balance) {
    if (!coin.label || balance == coin.last) return false;
    coin.label->setText(std::to_string(balance));
    // The difference is reported as a positive amount together with the new balance: going from
    // 500 to 450 reports a loss of 50 and a balance of 450. The first amount shown is neither gain
    // nor loss, but setCoinNum below still receives it.
    if (coin.last != -1 && balance < coin.last) {
        PlatFormDataWatch::lost("", coin.name, coin.last - balance, balance);
    } else if (coin.last != -1) {
        PlatFormDataWatch::gain("", coin.name, balance - coin.last, balance);
    }
    // Stored only after the difference has been reported, since that needs the old amount.
    coin.last = balance;
    outline(coin.label);
    GlobalFunction::valueChangeAction(coin.label);
    PlatFormDataWatch::setCoinNum(balance, coin.name);
    return true;
}

void MainTopInfo::updateLevel() {
    if (role()->level == m_lastLevel) return;
    m_lastLevel = role()->level;
    levelNum_->setText(std::to_string(m_lastLevel));
    // Cleared before the outline is applied; in the other order anything the outline hangs below
    // the label would go too.
    levelNum_->removeAllChildren();
    outline(levelNum_);
    PlatFormDataWatch::setLevel(m_lastLevel);
}

void MainTopInfo::updateExp() {
    if (role()->getExp() == m_lastExp) return;
    // Remembered before the early returns, so at the highest level, or while max_exp is 0, the bar
    // keeps its width and isn't looked at again until the experience changes.
    m_lastExp = role()->getExp();
    if (role()->level >= SystemCfgUtils::shareInstance()->getCfgIntValue("role_level_max")) return;
    if (!barMid_ || role()->max_exp == 0) return;
    // The width is a share of the parent: 150 of 600 gives 0.25. The casts matter, as integer
    // division would give 0. The height share is passed back unchanged.
    barMid_->setSizeShare(
        {static_cast<float>(m_lastExp) / static_cast<float>(role()->max_exp), barMid_->sizeShare().y});
    // The share takes effect through the parent's layout, so the parent is laid out again.
    if (auto* track = dynamic_cast<Widget*>(barMid_->parent())) track->layOut();
}
