/*
 * Runs the login screen from the channel's login to the start of loading. Entering the layer
 * builds the layout and calls the channel's login; its news leads to CreateUI, which shows a zone
 * and makes Enter start the game. clickLogin then asks for the zone's game server, and the news
 * that the lords are loaded brings initGetBaseFinish, which goes to role creation or starts the
 * loads behind the progress bar. LoginProgress moves that bar and changes the scene at its end.
 * The chosen zone is kept in LoginService as the last zone code, which AreaLayer, clickLogin and
 * LoginProgress read as well.
 */
#include "uiLogin/LoginLayer.h"

#include "base/AudioService.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "data/ConfigUtils.h"
#include "engine/action/Actions.h"
#include "engine/base/Log.h"
#include "engine/core/Director.h"
#include "engine/ui/Layout.h"
#include "platform/GameSdk.h"
#include "platform/PlatFormDataWatch.h"
#include "platform/PlatFormSdk.h"
#include "platform/VEXASdk.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/modelwindow/Screen.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/AreaLayer.h"
#include "uiLogin/LoginService.h"
#include "uiLogin/NoticeLayer.h"
#include "uiLogin/RoleSelectionLayer.h"
#include "uiLogin/sceneHome/achievement/CAchievementManager.h"

using engine::ImageView;
using engine::Text;
using engine::Widget;

namespace {

constexpr const char* kFont = "STHeitiSC-Medium";
// The zone status at which clickLogin refuses to enter.
constexpr int kMaintenance = 3;

// Any status besides 1 and 2 gets the jinyong picture.
const char* statusPicture(int status) {
    if (status == 1) return "v1_jinruyouxi_liuchang.png";
    return status == 2 ? "v1_jinruyouxi_busy.png" : "v1_jinruyouxi_jinyong.png";
}

/// A short pulse, then it shakes like something hung on a nail.
engine::Ref<engine::Action> emblemAction() {
    namespace act = engine::act;
    // One round takes 2.86 seconds: 1.1 for the pulse and its pause, seven turns of 0.08 and a
    // rest of 1.2. The angles are absolute and end at 0, so each round starts upright.
    std::vector<engine::Ref<engine::Action>> steps{act::scaleTo(0.3f, 0.9f), act::scaleTo(0.3f, 1), act::delay(0.5f)};
    for (const float degrees : {0.73f, -15.0f, 6.0f, -6.0f, 2.0f, -2.0f, 0.0f}) {
        steps.push_back(act::rotateTo(0.08f, degrees));
    }
    steps.push_back(act::delay(1.2f));
    return act::forever(act::sequence(steps));
}

}  // namespace

engine::Ref<LoginLayer> LoginLayer::create() { return built(&LoginLayer::init); }

bool LoginLayer::init() {
    // Keeps the bar at zero until the lords are loaded: updateProgress aims for (finishedSteps_ +
    // 1) * 100 / 9, which is 0 for -1 and 11 for 0.
    finishedSteps_ = -1;
    const auto keys = engine::make<engine::KeyListener>();
    keys->released = [this](engine::Key key) { openExitDialog(key); };
    listen(keys);
    // Both observers are in place before onEnter calls the channel's login, so even an answer that
    // comes at once reaches CreateUI.
    engine::Notifications::instance().observe(this, &LoginLayer::initGetBaseFinish, news::kLordsLoaded);
    engine::Notifications::instance().observe(this, &LoginLayer::CreateUI, news::kChannelLogin);
    return true;
}

void LoginLayer::onEnter() {
    AudioService::sharePlayMusic()->playerMusicByType("home.mp3");
    showUI();
    LoginProgress::onEnter();
}

void LoginLayer::onExit() {
    engine::Notifications::instance().remove(this, news::kLordsLoaded);
    engine::Notifications::instance().remove(this, news::kChannelLogin);
    LoginProgress::onExit();
}

void LoginLayer::openExitDialog(engine::Key key) {
    if (key == engine::Key::Back) vexagamesdk::CVEXAGameSdk::exitSDK(&VEXASdkCallback::exit_callback);
}

void LoginLayer::showUI() {
    initUI();
    // Lets the player open the channel's login again if the one started below is cancelled or
    // fails; CreateUI gives the button its other handler.
    onReleased(enter_.get(), {this, &LoginLayer::clickShowLogin});
    PlatFormSdk::getInstance()->login();
}

void LoginLayer::clickShowLogin(Widget*) { PlatFormSdk::getInstance()->login(); }

void LoginLayer::initUI() {
    // Both showUI and CreateUI call this, so a layout that is already there is kept.
    if (root_) return;
    const auto root = engine::loadLayout("Login.csb");
    if (!root) return;
    root->setAnchor({0, 0});
    root->setPosition(0, 0);
    addChild(root);
    root_ = root;
    root->find<Widget>("Image_5")->run(emblemAction());

    engine::log("CreateUI2");
    enter_ = root->find<Widget>("Button_Enter").get();
    zoneButton_ = root->find<Widget>("Button_Area").get();
    background_ = root->find<Widget>("ImageView_bk").get();
    loadingBar_ = root->find<engine::LoadingBar>("LoadingBar").get();
    // Hidden until they mean something: CreateUI brings back the zone button, showProgress the bar
    // and its background.
    for (const char* name : {"Button_Area", "loadingBarBg", "LoadingBar"}) root->find<Widget>(name)->setVisible(false);
    root->find<Widget>("Button_Enter")->setTouchEnabled(true);

    const auto version = root->find<Text>("Label_15");
    version->setText("版本号：V" + ConfigUtils::shareInstance()->getValue("version"));
    TextEffect::textAddStroke(version, {0, 0, 0, 255}, kFont, 2);
}

// --- The zone ---

const DEVICE_LOGIN::DOWN_DATA* LoginLayer::getZoneInfo(int code) { return LoginService::getInstance()->getZone(code); }

int LoginLayer::getLoginZone() {
    const auto* zone = getZoneInfo(LoginService::getInstance()->getLastZoneCode());
    return zone ? zone->code : 1;
}

void LoginLayer::CreateUI() {
    engine::log("CreateUI1");
    const auto board = NoticeLayer::createActivityNoticeLayer();
    if (board) {
        // The local reference keeps the board alive between its removal and the new addChild.
        board->remove();  // it may still hang where it was shown last
        engine::Director::instance().scene()->addChild(board);
    }
    LoginService* login = LoginService::getInstance();
    // -1 stands for no zone chosen yet; the last of the list is then preselected.
    if (login->getLastZoneCode() == -1 && !login->getZoneList().empty()) {
        login->setLastZoneCode(login->getZoneList().back().code);
    }
    initUI();
    if (!root_) return;
    root_->find<Widget>("Button_Area")->setVisible(true);
    root_->find<Widget>("ImageView_bk")->setVisible(true);
    changeZone(login->getLastZoneCode());
    onReleased(enter_.get(), {this, &LoginLayer::clickLogin});
    onReleased(zoneButton_.get(), {this, &LoginLayer::clickSelArea});
}

void LoginLayer::changeZone(int code) {
    // Without the layout the choice isn't stored either.
    if (!root_) return;
    root_->find<Widget>("Button_Enter")->setTouchEnabled(true);
    root_->find<Widget>("Button_Area")->setTouchEnabled(true);
    LoginService* login = LoginService::getInstance();
    login->setLastZoneCode(code);
    const DEVICE_LOGIN::DOWN_DATA* zone = getZoneInfo(code);
    // An unknown code falls back to the last zone: with zones 1, 2 and 3, a call with 7 selects 3.
    // If the list is empty, the code stays stored and the label keeps its old text.
    if (!zone) {
        if (login->getZoneList().empty()) return;
        zone = &login->getZoneList().back();
        login->setLastZoneCode(zone->code);
    }
    const auto label = root_->find<Text>("Label_Area_Name");
    TextEffect::enableShadowText(label, kFont, {0, 0, 0, 255}, {0, -2});
    label->setText(std::to_string(zone->code) + "区 " + zone->name);
    label->setAnchor({0.5f, 0.5f});
    root_->find<ImageView>("ImageView_Status")->setPicture(statusPicture(zone->status));
}

void LoginLayer::clickSelArea(Widget*) {
    if (const auto list = AreaLayer::create(this)) addChild(list);
}

// --- Into the game ---

void LoginLayer::clickLogin(Widget*) {
    LoginService* login = LoginService::getInstance();
    const DEVICE_LOGIN::DOWN_DATA* zone = getZoneInfo(login->getLastZoneCode());
    if (!zone || zone->status == kMaintenance) {
        GlobalFunction::showMsg("服务器维护中", this);
        return;
    }
    PlatFormDataWatch::setGameServer(zone->name);
    // An earlier attempt may have left the bar part of the way.
    if (loadingBar_) loadingBar_->setPercent(0);
    // Has to come before the request, so that no loading step is reported while nobody observes.
    beginProgressSchedule();
    WaitingLayer::showLayer();
    login->getGameServer(zone->code);
}

void LoginLayer::initGetBaseFinish() {
    // Takes down the overlay clickLogin put up, for players with and without a role alike.
    WaitingLayer::closeLyaer();
    LoginService* login = LoginService::getInstance();
    if (login->isNeedCreateGameRole()) {
        // A player without a role loads nothing here, so the timer must not go on driving the bar.
        endProgressSchedule();
        engine::Director::instance().replace(RoleSelectionLayer::scene(), engine::Transition::FadeDown, 1);
        CAchievementManager::getInstance()->clearUserDataXml();
        NewGuideLayer::gotoNewGuide(kGuideTutorial);
        return;
    }
    // Set before load(): a step reported during that call would be lost if the counter were reset
    // afterwards.
    finishedSteps_ = 0;
    showProgress();
    initBlur();
    showGuanyuRun();
    login->load();
}

void LoginLayer::showProgress() {
    for (const char* name : {"loadingBarBg", "LoadingBar"}) root_->find<Widget>(name)->setVisible(true);
    for (const char* name : {"bg", "Label_15", "Button_Enter"}) root_->find<Widget>(name)->setVisible(false);
    // The zone button stays in view but takes no more touches while the game loads; changeZone
    // would enable both buttons again.
    for (const char* name : {"Button_Enter", "Button_Area"}) root_->find<Widget>(name)->setTouchEnabled(false);
}

// Nothing is blurred: a black layer with alpha 250 of 255 goes over the background, and each call
// adds another.
void LoginLayer::initBlur() {
    if (!background_) return;
    const auto dark = engine::ColorLayer::create({0, 0, 0, 250}, engine::winSize());
    dark->setAnchor({0, 0});
    dark->setPosition(0, 0);
    background_->addChild(dark);
}
