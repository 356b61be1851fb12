#include "uiLogin/sceneHome/generals/GeneralCardListLayer.h"

#include <algorithm>
#include <map>

#include "base/GlobalFunction.h"
#include "base/ItemCode.h"
#include "base/News.h"
#include "engine/core/Director.h"
#include "engine/ui/Layout.h"
#include "game/Game.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "tool/AllGeneralCfgUtils.h"
#include "tool/PropsInfoUtils.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/generals/GeneralItemWidget.h"
#include "uiLogin/sceneHome/generals/GeneralShared.h"

using engine::Notifications;
using engine::Widget;

namespace {

constexpr float kFillingDelay = 0.1f;  // lets the busy overlay show first
constexpr int kGuidedGeneral = 3003;   // the one whom every lord starts with
constexpr const char* kGuideName = "GeneralCardListLayer";

engine::Ref<GeneralCardListLayer> instance;

bool CmpByValue(const std::pair<int, int>& a, const std::pair<int, int>& b) { return a.second > b.second; }

/// Codes and counts of the fragments whose generals the player lacks; the most first, equal counts by code.
std::vector<std::pair<int, int>> collectedFragments() {
    std::map<int, int> counts;
    for (const PropModule* prop : game()->getPropList()) {
        const PropsInfo* row = PropsInfoUtils::shareInstance()->getcontent(prop->code);
        if (row && row->type == "碎片") counts.emplace(row->code, prop->count);
    }
    for (const GeneralModule* general : game()->getGeneralsList())
        counts.erase(fragmentOfGeneral(general->generalCode));
    std::vector<std::pair<int, int>> fragments(counts.begin(), counts.end());
    std::ranges::stable_sort(fragments, CmpByValue);
    return fragments;
}

}  // namespace

engine::Ref<GeneralCardListLayer> GeneralCardListLayer::create(engine::Size) {
    if (!instance) {
        instance = built(&GeneralCardListLayer::init);
        if (!instance) return nullptr;
        engine::Director::instance().atShutdown([] { instance = nullptr; });
    }
    instance->updateData();
    return instance;
}

bool GeneralCardListLayer::init() { return loadLayout("wujiang_list.csb"); }

// --- Filling and emptying ---

void GeneralCardListLayer::updateData() {
    for (const GeneralModule* general : game()->getGeneralsList()) {
        readAhead(avatarFile(general->generalCode));
        readAhead(ownSkillFile(general->generalCode));
    }
    for (const auto& [code, count] : collectedFragments()) readAhead(avatarFile(generalOfFragment(code)));
    once(this, &GeneralCardListLayer::lazyLoadInfo, getShowTime());
}

void GeneralCardListLayer::lazyLoadInfo() {
    WaitingLayer::showLayer();
    once(this, &GeneralCardListLayer::updateGeneralCardTime, kFillingDelay);
}

void GeneralCardListLayer::updateGeneralCardTime() {
    WaitingLayer::closeLyaer();
    initPages();
    showGuidLayer();
}

void GeneralCardListLayer::updateGeneralCard() { WaitingLayer::closeLyaer(); }

void GeneralCardListLayer::initPages() {
    createList();
    if (!list_->itemModel()) return;  // the layout of the cards is missing
    store()->sortGenerals();
    for (GeneralModule* general : game()->getGeneralsList()) appendCard()->initGeneralCard(general);
    for (const auto& [code, count] : collectedFragments()) {
        appendCard()->initGeneralZhaomu(
            AllGeneralCfgUtils::shareInstance()->getGeneralCfgByCode(generalOfFragment(code)));
    }
    GlobalFunction::addScrollBar(list_.get());
    list_->layoutNow();  // the guide measures the cards at once

    Notifications::instance().observe(this, &GeneralCardListLayer::updateGeneralCard, news::kGeneralsChanged);
    Notifications::instance().observe(this, &GeneralCardListLayer::updateGuild, news::kGuideStep);
}

void GeneralCardListLayer::createList() {
    const auto container = find("wjList");
    const auto list = CMyListView::create();
    list_ = list;
    list->setSize(container->size());
    container->removeAllChildren();
    container->addChild(list);
    list->setItemModel(engine::loadLayout(GeneralItemWidget::kLayout));
    list->MySetItemMargin(2, 6);
    list->autoMaxNumInListGroup();
    list->setTransitionImage(find("up"), find("down"));
}

GeneralItemWidget* GeneralCardListLayer::appendCard() {
    const auto card = GeneralItemWidget::create();
    list_->MyPushBackCustonItem(card);
    return card;
}

/// A battle that began at the tips of a fragment has emptied the window, which is still open afterwards.
void GeneralCardListLayer::onEnter() {
    UIModelLayer::onEnter();
    if (!isScheduled({this, &GeneralCardListLayer::lazyLoadInfo})) initPages();
}

void GeneralCardListLayer::onExit() {
    Notifications::instance().removeAll(this);
    if (isScheduled({this, &GeneralCardListLayer::updateGeneralCardTime})) WaitingLayer::closeLyaer();
    stopTimer(this, &GeneralCardListLayer::updateGeneralCardTime);
    list_ = nullptr;
    find("wjList")->removeAllChildren();
    UIModelLayer::onExit();
    GlobalFunction::clearTexture();
}

// --- The guide ---

void GeneralCardListLayer::showGuidLayer() {
    if (!list_) return;
    switch (const int step = role()->guide_step) {
        case kGuideTrainingCard:  // training is taught on any other general
        case kGuideSkillCard:
        case kGuideRefiningCard:
        case kGuideBreakThroughCard:
            if (GeneralItemWidget* card = getGeneralItem(kGuidedGeneral, step != kGuideTrainingCard)) {
                pointAtCard(card, card, {card, &GeneralItemWidget::clickGeneral});
            }
            break;
        case kGuideRecruit:
            if (GeneralItemWidget* card = lastCard(&GeneralItemWidget::canZhaomu)) {
                pointAtCard(card, card->find("btnZhaomu"), {card, &GeneralItemWidget::zhaomuTouchEnabled});
            }
            break;
        case kGuideLeaveTrainingList:
        case kGuideLeaveRecruitingList:
            NewGuideLayer::pointAt(closeButton(), kGuideName, {this, &GeneralCardListLayer::clickGuide});
            break;
    }
}

void GeneralCardListLayer::pointAtCard(GeneralItemWidget* card, engine::Node* target,
                                       const Widget::TouchHandler& handler) {
    engine::Node* row = card->parent();
    GlobalFunction::scrollToCenter(list_.get(), row);
    // That reckons with a view as high as the screen, and leaves the first rows above this one.
    const float highest = list_->size().height - row->position().y - row->size().height;
    list_->setInnerPosition({0, std::min(list_->innerPosition().y, highest)});
    NewGuideLayer::pointAt(target, kGuideName, handler);
}

GeneralItemWidget* GeneralCardListLayer::getGeneralItem(int generalCode, bool same) const {
    GeneralItemWidget* found = lastCard([=](const GeneralItemWidget& card) {
        const GeneralModule* general = card.getGeneralModule();
        return general && (general->generalCode == generalCode) == same;
    });
    if (!found) engine::log("not find general! code %d", generalCode);
    return found;
}

GeneralItemWidget* GeneralCardListLayer::lastCard(const std::function<bool(const GeneralItemWidget&)>& wanted) const {
    for (int i = list_->MyGetItemsNum() - 1; i >= 0; --i) {
        auto* card = static_cast<GeneralItemWidget*>(list_->MyGetItem(i));
        if (wanted(*card)) return card;
    }
    return nullptr;
}

void GeneralCardListLayer::clickGuide(Widget* sender, engine::TouchCode code) {
    if (GlobalFunction::isTouchEnded(sender, code)) remove();
}
