#include "scene/warscene/EventCreators.h"

#include "scene/warscene/event/ActionEventAddBuffImp.h"
#include "scene/warscene/event/ActionEventAttackImp.h"
#include "scene/warscene/event/ActionEventAwaitImp.h"
#include "scene/warscene/event/ActionEventBloodImp.h"
#include "scene/warscene/event/ActionEventCriticalImp.h"
#include "scene/warscene/event/ActionEventDeathImp.h"
#include "scene/warscene/event/ActionEventEmbattleImp.h"
#include "scene/warscene/event/ActionEventLiveImp.h"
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
#include "scene/warscene/event/ActionEventTekAttackImp.h"
#include "scene/warscene/event/ActionEventThrowImp.h"
#include "scene/warscene/event/ActionEventUpdateImp.h"
#include "scene/warscene/event/ActionEventXiaZhenImp.h"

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

const std::vector<EventClassInfo> Event_Creator_By_General = {};

const std::vector<EventClassInfo> Event_Creator_By_Skill = {};
