/*
 * Holds the three lookup tables that lead from an event code, a general or a skill to the function
 * that creates its handler. The tables are plain data: choosing among them is left to whoever
 * reads them. The declarations in the header are what give these constants external linkage, since
 * a const at namespace scope is otherwise private to its source file. They are filled during
 * static initialisation, so the initialiser of a global in another source file can't rely on
 * finding them ready.
 */
#include "scene/warscene/EventCreators.h"

#include "scene/warscene/event/ActionEventAddBuffImp.h"
#include "scene/warscene/event/ActionEventAttackImp.h"
#include "scene/warscene/event/ActionEventAwaitImp.h"
#include "scene/warscene/event/ActionEventBloodImp.h"
#include "scene/warscene/event/ActionEventCaoRenImp.h"
#include "scene/warscene/event/ActionEventCriticalImp.h"
#include "scene/warscene/event/ActionEventDeathImp.h"
#include "scene/warscene/event/ActionEventDianWeiImp.h"
#include "scene/warscene/event/ActionEventEmbattleImp.h"
#include "scene/warscene/event/ActionEventGaoShunImp.h"
#include "scene/warscene/event/ActionEventHuaXiongImp.h"
#include "scene/warscene/event/ActionEventHuangGaiImp.h"
#include "scene/warscene/event/ActionEventLiveImp.h"
#include "scene/warscene/event/ActionEventLvMengImp.h"
#include "scene/warscene/event/ActionEventMissImp.h"
#include "scene/warscene/event/ActionEventModifyBuffImp.h"
#include "scene/warscene/event/ActionEventMoveAnimationImp.h"
#include "scene/warscene/event/ActionEventMoveImp.h"
#include "scene/warscene/event/ActionEventPlayActionImp.h"
#include "scene/warscene/event/ActionEventProtectImp.h"
#include "scene/warscene/event/ActionEventRecieveHitImp.h"
#include "scene/warscene/event/ActionEventResetLiveImp.h"
#include "scene/warscene/event/ActionEventRestImp.h"
#include "scene/warscene/event/ActionEventRightNowLiveImp.h"
#include "scene/warscene/event/ActionEventShangZhenImp.h"
#include "scene/warscene/event/ActionEventSkillBaZhenImp.h"
#include "scene/warscene/event/ActionEventSkillBenXiImp.h"
#include "scene/warscene/event/ActionEventSkillDuGuImp.h"
#include "scene/warscene/event/ActionEventSkillEZhanImp.h"
#include "scene/warscene/event/ActionEventSkillFuChouImp.h"
#include "scene/warscene/event/ActionEventSkillGuiCaiImp.h"
#include "scene/warscene/event/ActionEventSkillHengSaoImp.h"
#include "scene/warscene/event/ActionEventSkillJuDunImp.h"
#include "scene/warscene/event/ActionEventSkillKuRouImp.h"
#include "scene/warscene/event/ActionEventSkillKuangBaoImp.h"
#include "scene/warscene/event/ActionEventSkillLongDanImp.h"
#include "scene/warscene/event/ActionEventSkillLuoShenImp.h"
#include "scene/warscene/event/ActionEventSkillQingChengImp.h"
#include "scene/warscene/event/ActionEventSkillShenFuImp.h"
#include "scene/warscene/event/ActionEventSkillShouHuImp.h"
#include "scene/warscene/event/ActionEventSkillWuShengImp.h"
#include "scene/warscene/event/ActionEventSkillWuShuangImp.h"
#include "scene/warscene/event/ActionEventSkillYaoShuImp.h"
#include "scene/warscene/event/ActionEventSkillYiJiImp.h"
#include "scene/warscene/event/ActionEventTekAttackImp.h"
#include "scene/warscene/event/ActionEventThrowImp.h"
#include "scene/warscene/event/ActionEventUpdateImp.h"
#include "scene/warscene/event/ActionEventXiaZhenImp.h"
#include "scene/warscene/event/ActionEventZhangJiaoImp.h"
#include "scene/warscene/event/ActionEventZhouTaiImp.h"
#include "scene/warscene/event/ActionEventZhouYuImp.h"
#include "scene/warscene/event/ActionEventZhuRongImp.h"
#include "scene/warscene/event/ActionEventZuoCiImp.h"

// Generic handlers by event code, 27 codes for 23 handlers. Four handlers serve two codes each:
// moving and moving back, the two move animations, the plain and the TEK hit, and the plain and
// the TEK throw. A change to one of these therefore affects both of its codes. The compiler
// doesn't notice a code without a row or one listed twice, so a new event code needs its row added
// by hand. Each create function must return a reference to IActionEvent itself, as function
// pointers don't convert from one return type to another.
const std::vector<BaseEventInfo> Event_Creator_By_Base = {
    {WAR_EVENT_ADD_BUFF, ActionEventAddBuffImp::create},
    {WAR_EVENT_ATTACK, ActionEventAttackImp::create},
    {WAR_EVENT_AWAIT, ActionEventAwaitImp::create},
    {WAR_EVENT_EMBATTLE, ActionEventEmbattleImp::create},
    {WAR_EVENT_SHANG_ZHEN, ActionEventShangZhenImp::create},
    {WAR_EVENT_XIA_ZHEN, ActionEventXiaZhenImp::create},
    {WAR_EVENT_MODIFY_BUFF, ActionEventModifyBuffImp::create},
    {WAR_EVENT_MOVE, ActionEventMoveImp::create},
    {WAR_EVENT_MOVE_BACK, ActionEventMoveImp::create},
    {WAR_EVENT_RECIEVE_HIT, ActionEventRecieveHitImp::create},
    {WAR_EVENT_TEK_RECIEVE_HIT, ActionEventRecieveHitImp::create},
    {WAR_EVENT_TEK_ATTACK, ActionEventTekAttackImp::create},
    {WAR_EVENT_UPDATE, ActionEventUpdateImp::create},
    {WAR_EVENT_THROW, ActionEventThrowImp::create},
    {WAR_EVENT_TEK_THROW, ActionEventThrowImp::create},
    {WAR_EVENT_MOVE_ANIMATION, ActionEventMoveAnimationImp::create},
    {WAR_EVENT_MOVE_ANIMATION_BACK, ActionEventMoveAnimationImp::create},
    {WAR_EVENT_RIGHT_NOW_LIVE, ActionEventRightNowLiveImp::create},
    {WAR_EVENT_LIVE, ActionEventLiveImp::create},
    {WAR_EVENT_BLOOD, ActionEventBloodImp::create},
    {WAR_EVENT_CRITICAL, ActionEventCriticalImp::create},
    {WAR_EVENT_MISS, ActionEventMissImp::create},
    {WAR_EVENT_DEATH, ActionEventDeathImp::create},
    {WAR_EVENT_RESET_LIVE, ActionEventResetLiveImp::create},
    {WAR_EVENT_REST, ActionEventRestImp::create},
    {WAR_EVENT_PROTECT, ActionEventProtectImp::create},
    {WAR_EVENT_PLAY_ACTION, ActionEventPlayActionImp::create},
};

// Handlers for single generals, with a handler of its own for each of the eleven keys. The keys
// are compared as text with resource codes, so a misspelt one still compiles and simply matches
// nobody. A general without a row is no error: his events go on to the skill's handler or the
// generic one. Take care not to enter a key twice, because a vector keeps both rows, and which one
// counts then depends on how it is searched.
const std::vector<EventClassInfo> Event_Creator_By_General = {
    {"lv_meng", ActionEventLvMengImp::create},     {"gao_shun", ActionEventGaoShunImp::create},
    {"dian_wei", ActionEventDianWeiImp::create},   {"zhu_rong", ActionEventZhuRongImp::create},
    {"huang_gai", ActionEventHuangGaiImp::create}, {"zhou_yu", ActionEventZhouYuImp::create},
    {"zuo_ci", ActionEventZuoCiImp::create},       {"zhang_jiao", ActionEventZhangJiaoImp::create},
    {"hua_xiong", ActionEventHuaXiongImp::create}, {"cao_ren", ActionEventCaoRenImp::create},
    {"zhou_tai", ActionEventZhouTaiImp::create},
};

// Handlers by skill, 24 keys for 19 handlers. Five handlers are shared by two skills: ju_dun with
// jian_dun, yi_ji with shan_yan, yao_shu with han_lu, shen_fu with ling_fu, and ben_xi with
// xian_ji. Check both skills before changing one of them. The key doesn't always match the name of
// the class either: shen_qiang leads to ActionEventSkillLongDanImp, so search by the key here and
// not by the class name.
const std::vector<EventClassInfo> Event_Creator_By_Skill = {
    {"gui_cai", ActionEventSkillGuiCaiImp::create},     {"ju_dun", ActionEventSkillJuDunImp::create},
    {"jian_dun", ActionEventSkillJuDunImp::create},     {"shou_hu", ActionEventSkillShouHuImp::create},
    {"yi_ji", ActionEventSkillYiJiImp::create},         {"shan_yan", ActionEventSkillYiJiImp::create},
    {"yao_shu", ActionEventSkillYaoShuImp::create},     {"han_lu", ActionEventSkillYaoShuImp::create},
    {"heng_sao", ActionEventSkillHengSaoImp::create},   {"shen_fu", ActionEventSkillShenFuImp::create},
    {"ling_fu", ActionEventSkillShenFuImp::create},     {"e_zhan", ActionEventSkillEZhanImp::create},
    {"fu_chou", ActionEventSkillFuChouImp::create},     {"kuang_bao", ActionEventSkillKuangBaoImp::create},
    {"ku_rou", ActionEventSkillKuRouImp::create},       {"ben_xi", ActionEventSkillBenXiImp::create},
    {"xian_ji", ActionEventSkillBenXiImp::create},      {"wu_shuang", ActionEventSkillWuShuangImp::create},
    {"ba_zhen", ActionEventSkillBaZhenImp::create},     {"wu_sheng", ActionEventSkillWuShengImp::create},
    {"shen_qiang", ActionEventSkillLongDanImp::create}, {"qing_cheng", ActionEventSkillQingChengImp::create},
    {"luo_shen", ActionEventSkillLuoShenImp::create},   {"du_gu", ActionEventSkillDuGuImp::create},
};
