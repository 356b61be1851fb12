/*
 * Opens, fills, switches and closes the formation editor. init dresses the layout and asks for the
 * stored formations; takeStored copies them and starts loading pictures, and LoadFileEnd then
 * builds the cells, the list of cards and the seal page. Until that last step embattlePositions_
 * is empty, which several methods take as the sign that the editor isn't ready. Switching between
 * attack and defence rebuilds the fighters from the chosen copy, while drags and the seal page
 * work on the same copies. onExit compares both copies with the role's formations, sends what
 * differs, and gives the pictures back.
 */
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattleLayer.h"

#include <algorithm>

#include "base/GlobalFunction.h"
#include "base/News.h"
#include "base/NumberedFiles.h"
#include "engine/core/Director.h"
#include "engine/ui/Layout.h"
#include "game/CBFun.h"
#include "game/Game.h"
#include "scene/NewbieGuide/EmbattleNewGuideLayer.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "scene/warscene/GeneralWarSprite.h"
#include "scene/warscene/WarGloableFun.h"
#include "tool/GameRoleCfgUtils.h"
#include "tool/tool_war/MintMarkCfgUtils.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattleEffect.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/MintMarkLayer.h"
#include "uiLogin/sceneHome/SceneHome.h"
#include "uiLogin/sceneHome/street/UnLock.h"

using engine::Button;
using engine::Color;
using engine::Ref;
using engine::Text;
using engine::TouchCode;
using engine::Widget;

namespace {

// The order is the cell index: depth i % 3, line i / 3. Index 5 is "qian2": 5 % 3 = 2 is the
// front, 5 / 3 = 1 the middle line.
constexpr const char* kCellNames[] = {"hou3", "zhong3", "qian3", "hou2", "zhong2", "qian2", "hou1", "zhong1", "qian1"};
constexpr const char* kPowerTexts[] = {"zhanLi",          "zhanLiValue",          "shangZheng",
                                       "shangZhengValue", "shangZhengValueLimit", "shangZhengValueSplit"};
constexpr int kTipsZ = 99;

/// Hands the pictures of its generals in for release.
void removeShangZhen(const EmbattleLayer::Sets& sets) {
    // Code 0 marks an empty cell, which has no pictures to hand in.
    for (const Embattle_Set& cell : sets) {
        if (cell.code > 0) WarGloableFun::addRemoveFile(WarGloableFun::getInstance()->getGeneralResCode(cell.code));
    }
}

}  // namespace

// --- Opening ---

bool EmbattleLayer::init() {
    store()->sortGenerals();
    if (!loadLayout("buzhen.csb")) return false;
    GameRoleCfgInfo level;
    // The limit stays at nine if the level has no entry or its lineupMax is below 1. A lineupMax
    // of 5 gives 5, one of 12 is cut to 9.
    if (GameRoleCfgUtils::shareInstance()->getRoleInfo(role()->level, level) && level.lineupMax >= 1) {
        maxGeneralCount_ = std::min(level.lineupMax, kCells);
    }
    dressLayout();
    floatOnly();
    // This comes last because a formation that is already there calls takeStored at once, still
    // inside init, and that needs the dressed layout.
    needStored({this, &EmbattleLayer::takeStored});
    return true;
}

// On false both copies stay empty, so onExit finds nothing to save.
void EmbattleLayer::takeStored(bool there) {
    if (!there) return once(this, &EmbattleLayer::remove);  // it may still have to enter
    cloneEmbattleSetting(em_attack, &attackSets_);
    cloneEmbattleSetting(em_defence, &defenceSets_);

    // The overlay and the locked close button last until addUIData undoes them; if the layer
    // leaves earlier, onExit closes the overlay.
    WaitingLayer::showLayer();
    closeButton()->setTouchEnabled(false);
    for (const std::string& seals : numberedFiles("bu_zhen_ke_yin_%d.png")) addPreFile(seals);
    // The default format is global. It halves the memory of the pictures loaded from here on, 16
    // bits a pixel instead of 32, and has to be set back by LoadFileEnd or onExit.
    engine::Texture::setDefaultFormat(engine::PixelFormat::RGBA4444);
    // Both formations are loaded now, since a switch to the other one puts up its fighters without
    // a further wait.
    for (const auto& codes : {role()->attack_code, role()->defence_code}) LoadGeneralsImg({codes.begin(), codes.end()});
    LoadBegin({});
}

void EmbattleLayer::dressLayout() {
    TextEffect::textAddStroke(find<Text>("titleName"), {44, 16, 7}, TextEffect::kMedium, 2);
    onTouch("tab1", &EmbattleLayer::selectAttackFun);
    onTouch("tab2", &EmbattleLayer::selectDefindFun);
    showModeButtons();
    // The pages don't exist yet, so this just paints the two buttons.
    showTab(kGeneralsTab);
    for (const char* name : kPowerTexts) {
        TextEffect::textAddStroke(find<Text>(name), {0, 0, 0}, TextEffect::kMedium, 2);
        // Hidden until setZhandouliText has its first figures.
        find(name)->setVisible(false);
    }
}

void EmbattleLayer::LoadFileEnd() {
    addUIData();
    engine::Texture::setDefaultFormat(engine::PixelFormat::RGBA8888);
}

// The order counts: the seal page takes the cells and wraps the list, and setEmbattleMode needs
// the tips, the cells, the cards and the seal page.
void EmbattleLayer::addUIData() {
    tipsLayer_ = GeneralDetailTipsLayer::create();
    addChild(tipsLayer_, kTipsZ);
    createEmbattlePosition();
    createScroView();
    _initMintMark();
    setEmbattleMode(em_attack);

    engine::Notifications::instance().observe(this, &EmbattleLayer::showGuideLayer, news::kGuideStep);
    WaitingLayer::closeLyaer();
    closeButton()->setTouchEnabled(true);
    // If the layer hasn't entered yet, onEnter shows the guide instead, as it then finds the cells
    // filled.
    if (isEntered()) showGuideLayer();
}

void EmbattleLayer::createEmbattlePosition() {
    for (int i = 0; i < kCells; ++i) {
        const auto cell = find<Widget>(kCellNames[i]);
        // Fighters are children of their cells, so the cells' own z decides who covers whom across
        // cells: 6 at the back, 7 in the middle, 8 in front.
        cell->setZ(getEmbattleZorder(i) - 5);
        embattlePositions_.push_back({.node = cell, .number = i + 1});
    }
}

void EmbattleLayer::createScroView() {
    const engine::Size room = find("bg")->size();
    const auto list = owner_genarals_scrollview_ = MoveItemMyListView::create(this);
    list->setMode(MoveItemMyListViewSpace::AREA_RIGHT);
    list->setSize({room.width - 90, room.height - 100});
    list->setPosition(45, 55);
    list->setItemModel(engine::loadLayout(GeneralAvatar::kLayout));
    list->MySetItemMargin(8, 6);
    list->autoMaxNumInListGroup();
    for (GeneralModule* general : game()->getGeneralsList()) {
        if (general->sortValue <= 0) continue;  // only fragments of him
        GlobalFunction::initGeneralInfo(general);
        const auto card = GeneralAvatar::create(general);
        list->MyPushBackCustonItem(card);
        // These are plain pointers. The cards belong to the list, which has to keep them as long
        // as avatars_ is in use.
        avatars_.push_back(card);
    }
    list->layoutNow();
}

// The seal page gets pointers to the cells and to both copies, so it works on the very data that
// onExit saves. These members must not be replaced by others while it lives.
void EmbattleLayer::_initMintMark() {
    const auto seals = MintMarkLayer::create(this, &*find<Widget>("panelKeYin"));
    _mintMarkLayer = seals;
    seals->setEmbattlePosition(&embattlePositions_);
    seals->setEmbattleSet(&attackSets_, &defenceSets_);

    const auto generals = engine::Layer::create();
    generals->addChild(owner_genarals_scrollview_);
    // The order of the pages must match the enum Tab, whose value showTab passes on as the page's
    // index.
    tabPages_ = PagedLayerSwitcher::create({generals, seals});
    find("bg")->addChild(tabPages_);
    onReleased("btnWJ", &EmbattleLayer::clickGeneralTab, 1.2f);
    onReleased("btnKeYin", &EmbattleLayer::clickMintMarkTab, 1.2f);
}

void EmbattleLayer::onEnter() {
    UIModelLayer::onEnter();
    if (embattlePositions_.empty()) return;  // all is still on its way
    EmbattleEffect::addPlist();
    showGuideLayer();
}

// --- What is on view ---

int EmbattleLayer::getEmbattleZorder(int cell) {
    // Cells 0, 3 and 6 give 11, the middle ones 12, the front ones 13. A bad index gives 10, below
    // them all.
    constexpr int kBack = 11;
    const bool known = engine::expect(cell >= 0 && cell < kCells, "getEmbattleZorder", "error ebattle index!");
    return known ? kBack + cell % 3 : kBack - 1;
}

// Centred across the cell, three quarters up. A fighter 60 wide on a cell of 120 by 80 is put at
// (30, 60).
void EmbattleLayer::setGeneralPoint(Node* fighter, const Node* cell) {
    fighter->setPosition((cell->size().width - fighter->size().width) / 2, cell->size().height * 3 / 4);
}

// setEmbattleMode relies on the null to leave a cell empty.
GeneralAvatar* EmbattleLayer::cardOf(int generalCode) const {
    const auto card = std::ranges::find(avatars_, generalCode, [](auto* c) { return c->getModule()->generalCode; });
    return card == avatars_.end() ? nullptr : *card;
}

void EmbattleLayer::showTab(Tab tab) {
    curTab_ = tab;
    const auto dress = [this](const char* button, const char* label, bool open) {
        find<Button>(button)->setPictures(open ? "v1_buzhen_tab_focus.png" : "v1_buzhen_tab_normal.png");
        const Color outline = open ? Color{255, 237, 211} : Color{229, 198, 144};
        TextEffect::textAddStroke(find<Text>(label), outline, TextEffect::kLight, 1);
    };
    dress("btnWJ", "wj", tab == kGeneralsTab);
    dress("btnKeYin", "keyin", tab == kSealsTab);
    if (tabPages_) tabPages_->switchTo(tab);
    if (tab != kSealsTab) return;
    letGo(origin());  // another finger may hold somebody
    // letGo lights the cell it is given, so the light has to be put out after it.
    setFocus(kNoSlot);
}

void EmbattleLayer::SetCanChangeAtkDef(bool can) {
    // Both handlers ask for the flag again, since the guide can call selectDefindFun without going
    // through the button.
    canChangeMode_ = can;
    for (const char* name : {"tab1", "tab2"}) find<Widget>(name)->setTouchEnabled(can);
}

void EmbattleLayer::selectAttackFun(Widget*, TouchCode code) {
    if (code == TouchCode::Ended && embattleMode_ != em_attack && canChangeMode_) setEmbattleMode(em_attack);
}

void EmbattleLayer::selectDefindFun(Widget*, TouchCode code) {
    if (code != TouchCode::Ended || !UnLock::isUnLock(kUnlockDefence)) return;
    if (embattleMode_ != em_defence && canChangeMode_) setEmbattleMode(em_defence);
}

// Whoever is in the hand is simply taken away. The copies change on a drop alone, so a fighter
// lifted from the grid still has his old cell in them.
void EmbattleLayer::setEmbattleMode(EMBATTLE_MODE mode) {
    if (embattlePositions_.empty()) return;
    embattleMode_ = mode;
    tipsLayer_->CloseTips();
    showModeButtons();

    removeGerneral(moveGeneral_);
    // All the old fighters go before the first new one comes, because removal frees a card and
    // adding greys it. For a general on cell 2 in attack and cell 0 in defence, mixing the two
    // would leave his card free while he stands.
    for (EmbattlePosition& cell : embattlePositions_) removeGerneral(cell.general);
    for (int i = 0; i < kCells; ++i) {
        // A general without a card isn't shown, but his code stays in the copy and is saved with
        // it.
        if (GeneralAvatar* card = cardOf(shownSets()[i].code)) addGeneral(card, i, false);
    }
    _mintMarkLayer->changeEmbattleMode(mode);
    setZhandouliText();
}

void EmbattleLayer::showModeButtons() {
    const auto dress = [this](const char* name, const char* label, bool chosen) {
        const auto button = find<Button>(name);
        button->setZ(chosen ? 2 : 0);
        button->setPictures(chosen ? "v1_buzhen_btn_press.png" : "v1_buzhen_btn_normal.png");
        const Color shadow = chosen ? Color{241, 215, 174} : Color{195, 156, 114};
        TextEffect::enableShadowText(find<Text>(label), TextEffect::kMedium, shadow, {0, -2});
    };
    dress("tab1", "tab1Name", embattleMode_ == em_attack);
    dress("tab2", "tab2Name", embattleMode_ == em_defence);
}

void EmbattleLayer::setZhandouliText() {
    int count = 0;
    // getBattlePower also fills in count, the number of generals shown next to the limit.
    const int power = MintMarkCfgUtils::getInstance()->getBattlePower(embattleMode_, &shownSets(), count);
    find<Text>("zhanLiValue")->setText(std::to_string(power));
    find<Text>("shangZhengValue")->setText(std::to_string(count));
    find<Text>("shangZhengValueLimit")->setText(std::to_string(maxGeneralCount_));
    for (const char* name : kPowerTexts) find(name)->setVisible(true);
}

// --- Guide ---

void EmbattleLayer::showGuideLayer() {
    if (role()->guide_step == kGuideDefenceTab) {
        NewGuideLayer::pointAt(find("tab2"), "EmbattleLayer", {this, &EmbattleLayer::selectDefindFun});
    } else if (role()->guide_step == kGuideDragDefender) {
        showDragGuide({});
    }
}

void EmbattleLayer::showDragGuide(const EmbattleNewGuideLayer::Handler& onBegun) {
    // Without a card there is nothing to drag, and front() below needs at least one.
    const auto guide = avatars_.empty() ? nullptr : EmbattleNewGuideLayer::showGuidLayer("EmbattleLayer", onBegun);
    if (!guide) return;
    // The last cell is number 9, the front cell "qian1".
    guide->setTargetPoint(embattlePositions_.back().node->find("ground"));
    const auto free = std::ranges::find(avatars_, false, &GeneralAvatar::GetSelectMode);  // a grey card won't move
    guide->setPos(free == avatars_.end() ? avatars_.front() : *free);
    engine::Director::instance().scene()->addChild(guide, kMessageZ);
}

void EmbattleLayer::ShowNewGuaidTalk() {
    const auto guide = NewGuideLayer::showGuidLayer("EmbattleLayer", nullptr);
    if (!guide) return;
    guide->setText({"你已经可以独当一面了，现在开启真正的冒险吧！"});
    guide->setRootTouchEnabled(false);
}

// --- Closing ---

void EmbattleLayer::onClickClose(Widget* sender, TouchCode code) {
    // The parent is fetched before the base class handles the click, which may take this layer out
    // of it.
    auto* below = dynamic_cast<Layer*>(parent());
    if (code == TouchCode::Ended && below) below->setTouchEnabled(true);
    UIModelLayer::onClickClose(sender, code);
}

/// After a log-out the store is empty by now: nothing is saved, and no general's record is read.
void EmbattleLayer::onExit() {
    for (const auto& [mode, sets] : {std::pair{em_attack, &attackSets_}, {em_defence, &defenceSets_}}) {
        if (!sets->empty() && isNeedEmbattleSetting(*sets, mode)) {
            // The answer goes to CBFun's shared instance, as this layer is leaving and can't wait
            // for it.
            game()->embattleSetting(*sets, mode, {CBFun::getInstance(), &CBFun::NetCB_Fun});
        }
        // The formation that isn't on view is handed in as well, since takeStored loaded the
        // pictures of both.
        removeShangZhen(*sets);
    }
    for (const EmbattlePosition& cell : embattlePositions_) {
        // removeGerneral won't do here: it reads the general's code from his record, which may be
        // gone after a log-out.
        if (cell.general) cell.general->remove();
    }
    if (auto* home = dynamic_cast<SceneHome*>(parent())) home->setButtonEnable(true);
    // After a log-out formation_loaded is false, and the last word is left out.
    if (guideEnded_ && role()->formation_loaded) ShowNewGuaidTalk();
    UIModelLayer::onExit();

    // LoadFileEnd hasn't run in this case, so the overlay and the global texture format are put
    // right here.
    if (embattlePositions_.empty()) {  // it goes while it loads
        WaitingLayer::closeLyaer();
        engine::Texture::setDefaultFormat(engine::PixelFormat::RGBA8888);
    }
    EmbattleEffect::removePlist();
    WarGloableFun::removeFile("");
    GlobalFunction::clearTexture();
}

EmbattleLayer::~EmbattleLayer() { GlobalFunction::clearTexture(); }
