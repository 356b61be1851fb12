#include "base/Format.h"
#include "engine/action/Actions.h"
#include "engine/core/Director.h"
#include "game/Game.h"
#include "scene/warscene/WarScene.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/fuben/UIFubenSub.h"

using engine::TouchCode;
using engine::Vec2;
using engine::Widget;

namespace {
constexpr int kRows = 5;
}

engine::Found<Widget> UIFubenSub::clearerRow(int index) const { return find<Widget>(strFormat("player%d", index + 1)); }

void UIFubenSub::clickRecentlyClear() {
    if (layoutRoot()->runningActions() > 0) return;  // it slides
    if (!std::exchange(clearersRequested_, true)) return initGuog();
    openRecentlyClearList(!recentOpen_);
}

void UIFubenSub::initGuog() {
    WaitingLayer::showLayer();
    game()->queryBarrialRecord(stage_->code, {this, &UIFubenSub::callBackQueryEvent});
}

void UIFubenSub::callBackQueryEvent(engine::Node*, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    std::vector<BarrialRecordModule*> records;
    game()->revQueryBarrialRecord(records, reply);
    for (const BarrialRecordModule* record : records) clearers_.push_back({record->name, record->fightId});
    initCurGuog();
    openRecentlyClearList(true);
}

void UIFubenSub::initCurGuog() {
    if (clearers_.empty()) engine::log("没有通关记录!");
    for (int i = 0; i < kRows && i < std::ssize(clearers_); ++i) {
        const auto row = clearerRow(i);
        row->onTouch(this, &UIFubenSub::clickGuoGuanItem);
        const auto name = row->find<engine::Text>("name");
        name->setText(clearers_[i].name);
        TextEffect::textAddStroke(name, {50, 24, 1}, TextEffect::kMedium, 2);
    }
}

// --- Sliding ---

/// How far the window moves, so that the list ends at the edge of the screen.
Vec2 UIFubenSub::_getBeyondScreenOffset() const {
    const auto main = find("main");
    return {engine::winSize().width - (main->position().x + main->size().width + find("recent")->size().width), 0};
}

void UIFubenSub::openRecentlyClearList(bool open) {
    namespace act = engine::act;
    recentOpen_ = open;
    layoutRoot()->run(act::sequence({act::moveBy(0.3f, _getBeyondScreenOffset() * (open ? 1 : -1)),
                                     act::call({this, &UIFubenSub::_onMoveRootCallBack})}));
}

void UIFubenSub::resetRecentlyClearList() {
    recentOpen_ = false;
    layoutRoot()->stopAllActions();
    layoutRoot()->setPosition(home_);
    _onMoveRootCallBack();
}

void UIFubenSub::_onMoveRootCallBack() {
    find("recent")->setVisible(recentOpen_);
    setGuoguanItemTouchEnabled(recentOpen_);
    find<engine::Button>("btnPop")->setFlippedX(recentOpen_);
    const auto main = find("main");
    const Vec2 corner = layoutRoot()->position() + main->position();
    setCanTouchRect({corner.x, corner.y, main->size().width, main->size().height});
}

// --- Replays ---

void UIFubenSub::setGuoguanItemTouchEnabled(bool enabled) {
    for (int i = 0; i < kRows; ++i) clearerRow(i)->setVisible(enabled && i < std::ssize(clearers_));
}

void UIFubenSub::clickGuoGuanItem(Widget* row, TouchCode code) {
    row->find("name")->setScale(code == TouchCode::Began ? 1.2f : 1);
    if (code != TouchCode::Ended) return;
    if (const std::uint64_t fight = getFightID(row->tag())) {
        engine::Director::instance().push(WarScene::scene(WAR_TYPE_REPLAY, static_cast<std::int64_t>(fight), 0, 0, 0));
    }
    enterWithClick_ = false;
}

std::uint64_t UIFubenSub::getFightID(int rowTag) const {
    for (int i = 0; i < kRows && i < std::ssize(clearers_); ++i) {
        if (clearerRow(i)->tag() == rowTag) return clearers_[i].fightId;
    }
    return 0;
}
