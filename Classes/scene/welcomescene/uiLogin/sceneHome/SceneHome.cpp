/*
 * Builds the home screen from a scene file and turns presses on its buildings and buttons into
 * windows. The item numbers tie it together: initBtnControl fills m_vecButtons in that order, and
 * presses, red dots and the guide all index into it, so it has to run before any of them. A press
 * goes through pressBuilding or pressButton to clickItem, which creates the window and hangs it
 * here under kWindowTag, blocking further presses while it is there. A one-second timer refreshes
 * the red dots, and each entry, like each guide notification, runs showGuidLayer to point at the
 * next thing to press.
 */
#include "uiLogin/sceneHome/SceneHome.h"

#include <algorithm>
#include <ctime>

#include "base/AudioService.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "base/ZOrder.h"
#include "data/CGameSchedule.h"
#include "engine/core/Director.h"
#include "engine/node/Sprite.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Scroll.h"
#include "game/Game.h"
#include "platform/GameSdk.h"
#include "platform/VEXASdk.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "scene/warscene/WarGloableFun.h"
#include "tool/PropsInfoUtils.h"
#include "uiCommon/control/RedDot.h"
#include "uiCommon/modelwindow/Screen.h"
#include "uiLogin/NoticeLayer.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattleLayer.h"
#include "uiLogin/sceneHome/achievement/AchievementLayer.h"
#include "uiLogin/sceneHome/achievement/CAchievementManager.h"
#include "uiLogin/sceneHome/friends/FriendsLayer.h"
#include "uiLogin/sceneHome/fuben/UIFuben.h"
#include "uiLogin/sceneHome/generals/GeneralCardListLayer.h"
#include "uiLogin/sceneHome/items/PackLayer.h"
#include "uiLogin/sceneHome/items/StoreLayer.h"
#include "uiLogin/sceneHome/mail/CMSGLayer.h"
#include "uiLogin/sceneHome/player/SettingLayer.h"
#include "uiLogin/sceneHome/ranking/RanklistLayer.h"
#include "uiLogin/sceneHome/street/MainScene.h"
#include "uiLogin/sceneHome/street/UnLock.h"

using engine::Node;
using engine::Ref;
using engine::Size;
using engine::TouchCode;
using engine::Widget;

namespace {

/// The part of the scene file that holds the bar.
constexpr int kBarTag = 10014;
/// Something that asks for an answer before another window may open.
constexpr int kQuestionTag = 100;

bool canBreakThrough(const GeneralModule* general) {
    // Takes the general's present hierarchy; canBeWon below asks the same question with -1 for a
    // general the role doesn't have.
    return GlobalFunction::isGeneralTupo(general->hierarchy, general->generalCode);
}

/// Fragments of a general whom the role lacks, and enough of them to win him.
bool canBeWon(const PropModule* item) {
    const PropsInfo* info = PropsInfoUtils::shareInstance()->getcontent(item->code);
    // Items without an entry in the props table, or of another type, never count.
    if (!info || info->type != "碎片") return false;
    const auto& generals = game()->getGeneralsList();
    // A fragment's code is its general's code times ten: fragments 30020 belong to general 3002.
    // The division by ten below goes the other way.
    const auto isHis = [item](const GeneralModule* general) { return general->generalCode * 10 == item->code; };
    return std::none_of(generals.begin(), generals.end(), isHis) && GlobalFunction::isGeneralTupo(-1, item->code / 10);
}

bool canImproveGenerals() {
    // The dot is due for any one of three reasons: a general can break through, has free points
    // left, or can be won from fragments. The props are searched only if no general gives a
    // reason.
    const auto& generals = game()->getGeneralsList();
    const auto& props = game()->getPropList();
    return std::any_of(generals.begin(), generals.end(),
                       [](auto* general) { return canBreakThrough(general) || general->freePoints > 0; }) ||
           std::any_of(props.begin(), props.end(), canBeWon);
}

}  // namespace

Ref<engine::Scene> SceneHome::scene() {
    const auto scene = engine::Scene::create();
    // The scene is returned even when the home screen can't be created; it is then empty.
    if (const auto home = create()) scene->addChild(home);
    return scene;
}

Ref<SceneHome> SceneHome::create() { return built(&SceneHome::init); }

bool SceneHome::init() {
    CGameSchedule::star();
    const Ref<Node> home = engine::loadScene("main.json");
    // Leaves before anything is observed, listened to or timed, so a failed load has nothing to
    // undo.
    if (!home) return false;
    engine::Notifications::instance().observe(this, &SceneHome::gotoFubenMap, news::kGuideStep);
    addChild(home);
    // readJson isn't used here: the bar is already part of the scene file, as child 1 of the node
    // with kBarTag. m_topRoot must be set before initTopinfoControl, which binds nothing without
    // it.
    if (Node* bar = home->child(kBarTag)) m_topRoot = dynamic_cast<Widget*>(bar->child(1));
    initTopinfoControl();
    // Has to come before the red dot timer and the guide, which both index m_vecButtons.
    initBtnControl(*home);
    NoticeLayer::getInstance()->setTargetScrollView(m_topRoot->find<engine::ScrollView>("paoMaDeng"));

    const auto keys = engine::make<engine::KeyListener>();
    keys->released = [this](engine::Key key) { keyReleased(key); };
    listen(keys);
    registerPushes();
    CAchievementManager::getInstance();
    every(this, &SceneHome::updateRedPromit, 1);
    return true;
}

void SceneHome::initBtnControl(const Node& home) {
    // The order of the rows is the numbering of Item: building4 is 0 (kStreet), its title 1,
    // building1 is 2 (kDungeon), and so on to btn_chengjiu at 14 (kAchievements). A row added,
    // removed or moved shifts the later numbers, so the enum must change with it. Each title must
    // directly follow its building.
    static constexpr std::pair<const char*, Press> kWidgets[] = {
        {"building4", &SceneHome::clickBuildJiequ},
        {"building4_title", &SceneHome::clickBuildJiequTxt},
        {"building1", &SceneHome::clickBuildFuben},
        {"building1_title", &SceneHome::clickBuildFubenTxt},
        {"building3", &SceneHome::clickBuildZhenxin},
        {"building3_title", &SceneHome::clickBuildZhenxinTxt},
        {"building2", &SceneHome::clickBuildWujiang},
        {"building2_title", &SceneHome::clickBuildWujiangTxt},
        {"btn_bag", &SceneHome::clickPack},
        {"btn_shop", &SceneHome::clickShop},
        {"btn_paihang", &SceneHome::clickRankList},
        {"btn_friends", &SceneHome::clickFriends},
        {"btn_msg", &SceneHome::clickMsg},
        {"btn_config", &SceneHome::clickSetting},
        {"btn_chengjiu", &SceneHome::clickChengjiu},
    };
    for (const auto& [name, press] : kWidgets) {
        const auto widget = home.find<Widget>(name);
        widget->onTouch(this, press);
        // One entry per row, so that the index stays equal to the item number.
        m_vecButtons.push_back(widget);
    }
}

void SceneHome::registerPushes() {
    // The game service is both the receiver and the owner of the handlers. None of these
    // registrations points to the home screen, so they don't depend on how long it lives.
    GameService* service = game();
    service->registApplyFriendVerify({service, &GameService::recvAuthInfo});
    service->registSysEmailPush({service, &GameService::recvSysEmail});
    service->registCombatEmailPush({service, &GameService::recvCombatEmail});
    service->registFriendEmailPush({service, &GameService::recvFriendEmail});
    service->registPayResult({service, &GameService::recvPayResult});
    service->registLevelUpRewardPush({service, &GameService::recvLevelUpReward});
    service->registSystemNoticePush({service, &GameService::revSystemNoticePush});
}

void SceneHome::onEnter() {
    AudioService::sharePlayMusic()->playerMusicByType("home.mp3");
    MainTopInfo::onEnter();  // a window that is still open starts its own music
}

void SceneHome::onEntered() {
    MainTopInfo::onEntered();
    // Runs on each entry, so the guide points again after the player comes back from another
    // scene.
    showGuidLayer();
    NoticeLayer::getInstance()->replaySystemNotice(this);
}

void SceneHome::keyReleased(engine::Key key) {
    if (key == engine::Key::Back) vexagamesdk::CVEXAGameSdk::exitSDK(&VEXASdkCallback::exit_callback);
}

// --- Opening screens ---

void SceneHome::clickItem(int item) {
    // A second press while a window is open, or while a question waits for its answer, is dropped
    // before anything is created.
    if (hasWindow() || hasChild(kQuestionTag)) return;
    const Size screen = engine::winSize();
    Ref<UIModelLayer> window;
    switch (item) {
        case kStreet:
            // The street isn't a window over this screen, so window stays empty and the method
            // ends at the test below the switch.
            if (UnLock::isUnLock(kUnlockStreet)) MainScene::create();
            break;
        case kDungeon:
            window = UIFuben::create();
            break;
        case kFormation:
            window = EmbattleLayer::create();
            // With the formation screen open, the buildings and buttons stop taking touches; if it
            // couldn't be created they stay on.
            setButtonEnable(!window);
            break;
        case kGenerals:
            window = GeneralCardListLayer::create({screen.width - 104, screen.height - 115});
            break;
        case kBag:
            window = PackLayer::create({screen.width - 100, screen.height - 120});
            break;
        case kStore:
            if (!UnLock::isUnLock(kUnlockStore)) return;
            if (const auto store = StoreLayer::create()) {
                // The tab is chosen before the store is shown.
                store->openTabPage("道具类");
                window = store;
            }
            break;
        case kRankings:
            if (UnLock::isUnLock(kUnlockRankings)) window = RanklistLayer::create();
            break;
        case kFriends:
            window = FriendsLayer::create();
            break;
        case kMail:
            window = CMSGLayer::create();
            break;
        case kSettings:
            window = SettingLayer::create();
            break;
        case kAchievements:
            if (UnLock::isUnLock(kUnlockAchievements)) window = AchievementLayer::create();
            break;
        default:
            break;
    }
    // Empty for a locked item, a title's number, the street, or a screen that couldn't be created.
    if (!window) return;
    // The Ref held here keeps the window alive while it has no parent.
    window->detach();  // those that are kept may still hang in a home screen that was left
    // The tag is what lets hasWindow find it, and so blocks the next press.
    addChild(window, kWindowZ, kWindowTag);
    // The guide points into the window at once.
    if (role()->guide_step >= kGuideFinished) window->openModelLayer();
}

void SceneHome::pressBuilding(int item, Widget* pressed, TouchCode code) {
    // The item must be a building's number, because the title is looked up one further: kDungeon
    // is 2, so the building is entry 2 and its title entry 3.
    Widget* building = m_vecButtons[static_cast<std::size_t>(item)];
    Widget* title = m_vecButtons[static_cast<std::size_t>(item) + 1];
    if (!building || !title) return;
    // The widget that was pressed leads and the other follows. A pressed title passes its own
    // highlight on to the building; a pressed building lights the title on Began, and any other
    // code puts it out.
    if (pressed == title) {
        building->setHighlighted(title->isHighlighted());
    } else {
        title->setHighlighted(code == TouchCode::Began);
    }
    // The building is passed even when the title was pressed, so both give the same response and
    // open the same item.
    if (GlobalFunction::isTouchEnded(building, code)) clickItem(item);
}

void SceneHome::setButtonEnable(bool enabled) {
    // Covers the titles too, but not the buttons of the bar, which aren't in this list.
    for (Widget* button : m_vecButtons) {
        if (button) button->setTouchEnabled(enabled);
    }
}

void SceneHome::updateTime(float) {
    // Stopped first, so the timer fires once. It names this method and not
    // MainTopInfo::updateTime, which has the same name but keeps running for the bar's dot.
    stopTimer(this, &SceneHome::updateTime);
    MainScene::create();
    removeChild(kQuestionTag);
}

void SceneHome::openJinnang(int generalCode, int paid, int subType) {
    // The general enters the local store at once, with the current time as sort value, and the
    // request follows. The answer changes nothing here, as openJinnangCB is empty.
    store()->addGeneral(
        {.generalCode = generalCode, .assistSkillCode = 0, .sortValue = static_cast<std::int32_t>(std::time(nullptr))});
    OPEN_JINNANG::UP_DATA request;
    request.kind = 1;
    // paid here and subType below are narrowed to eight bits, so callers must keep them between
    // -128 and 127.
    request.paid = static_cast<std::int8_t>(paid);
    request.items = {{.type = 1, .subType = static_cast<std::int8_t>(subType), .code = generalCode}};
    game()->openJinnang({this, &SceneHome::openJinnangCB}, request);
}

// --- Red dots ---

void SceneHome::updateRedPromit(float) {
    showFrToolTip();
    showMsgToolTip();
    // Only these four items get a dot from here.
    for (const int item : {kGenerals, kFriends, kMail, kAchievements}) updateRedTips(item);
}

void SceneHome::updateRedTips(int item) {
    // Wrapped in a lambda so that each case can simply return its answer; only the check for the
    // given item runs.
    const auto isDue = [item] {
        switch (item) {
            case kGenerals:
                return canImproveGenerals();
            case kFriends:
                return FriendsLayer::frendVerification();
            case kMail:
                return CMSGLayer::UnreadTesting();
            default:
                // The default case is the achievements. The manager checks first and is asked for
                // the result afterwards; any other item passed in would get this answer too.
                CAchievementManager::getInstance()->checkHaveCanComplete();
                return CAchievementManager::getInstance()->haveCanComplete();
        }
    };
    const auto index = static_cast<std::size_t>(item);
    if (item == kGenerals) {
        showRedDot(m_vecButtons[index + 1], isDue());  // on the title
        return;
    }
    Node* dot = showRedDot(m_vecButtons[index], isDue(), 1, {0.5f, 0.5f});
    // Each of these dots is placed by the size of the achievements button, not its own button's,
    // so they share one offset: a size of 100 by 100 puts them at 80, 60.
    const Widget* measure = m_vecButtons[kAchievements];
    if (dot && measure) dot->setPosition(measure->size().width - 20, measure->size().height - 40);
}

Ref<Node> SceneHome::createNumTipBk() {
    const auto back = engine::NineSlice::create("notify_info.png");
    back->setSize({50, 50});
    return back;
}

void SceneHome::CountTip::show(std::size_t number) {
    const int shown = static_cast<int>(number);
    // An unchanged number is skipped only above 0. The count starts at 0, so a first show(0) must
    // get through to hide the spot, which would otherwise stay visible. Both references are weak,
    // and nothing happens once either node is gone.
    if (!back || !label || (shown == count && shown > 0)) return;
    count = shown;
    label->setText(std::to_string(shown));
    back->setVisible(shown > 0);
}

void SceneHome::showFrToolTip() { friendTip_.show(game()->getNeedConfirmFriends().size()); }

void SceneHome::showMsgToolTip() {
    const auto unread = [](const auto& mails) {
        return std::count_if(mails.begin(), mails.end(), [](const auto* mail) { return mail->readFlag == 0; });
    };
    // One number for all three mailboxes: 2 unread from friends, 0 from the system and 1 from
    // combat show as 3.
    msgTip_.show(static_cast<std::size_t>(unread(game()->getFriendEmails()) + unread(game()->getSysEmails()) +
                                          unread(game()->getCombatEmails())));
}

// --- The guide ---

void SceneHome::clickGuide(Widget* sender, TouchCode code) { GlobalFunction::isTouchEnded(sender, code); }

void SceneHome::clickSkipNewGuide(Widget*, TouchCode code) {
    if (code == TouchCode::Ended) NewGuideLayer::gotoNewGuide(kGuideFinished);
}

void SceneHome::clickNoSkipNewGuide(Widget*, TouchCode code) {
    if (code == TouchCode::Ended) showGuidLayer();
}

void SceneHome::showGuidLayer() {
    // Steps before the silk bags have nothing to point at here, so the guide is moved on to that
    // step.
    if (role()->guide_step < kGuideSilkBags) {
        NewGuideLayer::gotoNewGuide(kGuideSilkBags);
    }
    NewGuideLayer::initNewGuideInfoMap();
    // Read only now, because the jump above may have changed it.
    const int step = role()->guide_step;

    // Which button each step points at, with the handler that button has in initBtnControl.
    // Several steps can share a button; a step found neither here nor in the silk bag case below
    // points at nothing.
    static constexpr struct {
        int step;
        int item;
        Press press;
    } kPointers[] = {
        {kGuideFirstFight, kDungeon, &SceneHome::clickBuildFuben},
        {kGuideNextFight, kDungeon, &SceneHome::clickBuildFuben},
        {kGuideTrainingList, kGenerals, &SceneHome::clickBuildWujiang},
        {kGuideRecruitingList, kGenerals, &SceneHome::clickBuildWujiang},
        {kGuideSkillList, kGenerals, &SceneHome::clickBuildWujiang},
        {kGuideRefiningList, kGenerals, &SceneHome::clickBuildWujiang},
        {kGuideBreakThroughList, kGenerals, &SceneHome::clickBuildWujiang},
        {kGuideAchievementList, kAchievements, &SceneHome::clickChengjiu},
        {kGuideStreet, kStreet, &SceneHome::clickBuildJiequ},
        {kGuideDefenders, kFormation, &SceneHome::clickBuildZhenxin},
    };
    Widget* target = nullptr;
    Widget::TouchHandler press;
    if (step == kGuideSilkBags) {
        target = m_topRoot->find<Widget>("jinnangBtn");
        // The method belongs to MainTopInfo but is protected there. C++ lets a subclass take the
        // address of such a member only through its own name, so &MainTopInfo::clickJinnang
        // wouldn't compile here.
        press = {this, &SceneHome::clickJinnang};
    }
    for (const auto& pointer : kPointers) {
        if (pointer.step != step) continue;
        target = m_vecButtons[static_cast<std::size_t>(pointer.item)];
        press = {this, pointer.press};
    }
    if (!target) return;
    // The attack line-up is set before the pointer appears, so it is in place when the player
    // follows it into the fight.
    if (step == kGuideFirstFight) WarGloableFun::resetEmbatSetting({0, 0, 3002, 0, 0, 0, 0, 0, 3005}, em_attack);
    // The tab is switched ahead of the press that opens the achievements.
    if (step == kGuideAchievementList) AchievementLayer::switchTab(2);

    // The guide gets the button's ordinary handler, so a press passed on through it takes the same
    // path, with the same checks, as one without the guide.
    NewGuideLayer::pointAt(target, "SceneHome", press, this);
}
