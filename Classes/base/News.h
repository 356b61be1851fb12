#pragma once

#include "engine/core/Notifications.h"

/// What screens and services tell each other: every notification of the game, with who posts it and what it carries.
/// Those that nobody posts, or nobody observes, stay: their names are fixed, and the other end can come at any time.
///     engine::notify(news::kGuideStep);
///     engine::Notifications::instance().observe(this, &UIFuben::showNewGuideLayer, news::kGuideStep);
namespace news {

using engine::Notice;

// --- The connection and the login ---

constexpr Notice kNetChange("modifyNetChange");           // the phone's shell: it has another network
constexpr Notice kSocketLost("notifyUnregistSocket");     // nobody posts it
constexpr Notice kReconnected("re_connecte_ok");          // NetService: requests go through again
constexpr Notice kLogOut("modifyLogOut");                 // the channel, the shell and closing boxes: back to the login
constexpr Notice kSessionEnds("net_work_reconnect");      // NetService, before it takes all screens away for the login
constexpr Notice kChannelLogin("LoginWithPlatForm");      // LoginService: the channel has let the player in
constexpr Notice kLordsLoaded("loginIntFinish");          // LoginService: it knows whether the account has a lord
constexpr Notice kLoadingStep("LoginProgress");           // LoginService: 1 when a load has succeeded, else -1
constexpr Notice kPlayPressed("notify_play_btn_presss");  // nobody posts it

// --- Everywhere ---

constexpr Notice kGuideStep("guide_update_step");         // the guide and those who move it on: its next step may show
constexpr Notice kAchievement("event_notify_key");        // EventNofityInfo, with itself
constexpr Notice kLordLevelUp("role_level_up");           // nobody posts it
constexpr Notice kMessageOpened("openModelLayer");        // UIMessgaeLayer; nobody observes it
constexpr Notice kMessageClosed("closeModelLayer");       // nobody posts it
constexpr Notice kModelClosed("closeModelLayerFromHom");  // ModelLayer: its tag as text; nobody observes it
constexpr Notice kFriendsChanged("updateFriendsLayer");   // the rows of friends

// --- Battles ---

constexpr Notice kWarPlayNext("modifyWarPlayNext");    // each animation that the playback waits for, once
constexpr Notice kWarTalkNext("notifyWarTalkNext");    // GuidTalkLayer, tapped away
constexpr Notice kStageFought("notify_sub_jun_ling");  // WarScene: the stars as text
constexpr Notice kEstateWon("occupyBuild");            // WarScene
constexpr Notice kExitWar("modifyExitWar");            // WarResultLayer and WarScene: the stars as text
constexpr Notice kWarAgain("modifyWarAgain");          // WarResultLayer: the stars as text
constexpr Notice kWarReplay("modifyWarReplay");        // WarResultLayer
constexpr Notice kBuffsChanged("buff_ref");            // DataService: a potion has begun to work

// --- Generals: the general's code as text ---

constexpr Notice kPointsMoved("updateGeneralPropert");   // GeneralPropertiesLayer
constexpr Notice kLevelChanged("updateGeneralTrain");    // GeneralItemWidget
constexpr Notice kGradeChanged("updateGeneralSuiPian");  // GeneralItemWidget and the break-through

constexpr Notice kTrained("updateGeneralExp");            // GameService, without a code; nobody observes it
constexpr Notice kGeneralsChanged("updateGeneralLayer");  // nobody posts it

// --- The bag and the store ---

constexpr Notice kPropsChanged("refreshProp");      // GameService, PropDetailInfoLayer: what the player reads of it
constexpr Notice kVipLoaded("update_cz_ui");        // GameService
constexpr Notice kBought("modifyTreasure");         // BuyThingLayer, like the next two; nobody observes it
constexpr Notice kBoughtForWar("buff_use");         // for the battle's potions
constexpr Notice kBoughtForRobbery("banzhan_use");  // for the window of a stranger's estate
constexpr Notice kSilkBagOpened("click_jinang");    // JinnangLayer, before it draws; nobody observes it
constexpr Notice kGiftCloses("zhaoyun_donghua");    // GiftGeneralLayer, before it goes
constexpr Notice kPrizeShown("jinang_ten_show");    // GiftGeneralLayer, gone; KitTenOpen, whose prize is in its place

// --- The street ---

constexpr Notice kFaceChosen("selectedDevil");        // ControlDevilBoneLayer: the number the die must show
constexpr Notice kMapTouched("openBuildControl");     // MapLayer, and MainScene when the lord leaves
constexpr Notice kLordPanelOpened("openPlayerInfo");  // UIPlayerInfo
constexpr Notice kEstateLost("buildBazan");           // GameService: the estate's code as text
constexpr Notice kEstateFlag("setBuildFlag");         // CGameSchedule: a BuildFlag
constexpr Notice kEstateProp("useHousePro");          // PropDetailInfoLayerEx: the code of the prop used on an estate
constexpr Notice kBuffProp("userBuffRes");            // PropDetailInfoLayerEx: a potion was taken; nobody observes it
constexpr Notice kBuffEventClosed("updateBuff");      // PromptMsgBox; nobody observes it

}  // namespace news
