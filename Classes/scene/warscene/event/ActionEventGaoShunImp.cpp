/*
 * Keeps a stance state between events and chooses the reaction to a hit by it. The buff sets it to
 * BUFFER_ON, through UpdateEvent or takeStance; lifting the buff sets BUFFER_OFF, and the next hit
 * played in doShouji brings it back to BUFFER_NONE. With BUFFER_NONE, hits take the usual action
 * from genericAction.
 */
#include "scene/warscene/event/ActionEventGaoShunImp.h"

#include "scene/warscene/WarGloableFun.h"
#include "scene/warscene/WarSkills.h"
#include "scene/warscene/event/GenericEvents.h"

ActionRef ActionEventGaoShunImp::GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers,
                                                const Fighters& defenders, const EventData& data) {
    const int kind = dataAs<DO_SETTLE>(data).kind;
    // A case that breaks still gets the usual action below; what it does here comes on top of
    // that.
    switch (code) {
        case WAR_EVENT_UPDATE:
            UpdateEvent(kind);
            break;
        case WAR_EVENT_RECIEVE_HIT:
        case WAR_EVENT_TEK_RECIEVE_HIT:
            return ReciveHitEvent(firstOf(defenders), genericAction(code, attackers, defenders, data));
        case WAR_EVENT_MODIFY_BUFF:
            if (kind == kStanceBuff) return onFighter([this](GeneralWarSprite& fighter) { takeStance(fighter); });
            break;
        case WAR_EVENT_REST:
            stanceState_ = BUFFER_NONE;
            break;
        case WAR_EVENT_LIVE:
        case WAR_EVENT_RESET_LIVE:
            if (GeneralWarSprite* fighter = firstOf(attackers)) SwitchWaitAction(*fighter, BUFFER_OFF);
            break;
        default:
            return nullptr;
    }
    return genericAction(code, attackers, defenders, data);
}

void ActionEventGaoShunImp::UpdateEvent(int kind) {
    if (kind == kStanceBuff) stanceState_ = BUFFER_ON;
    // A lifted buff arrives with its kind negated. It sets BUFFER_OFF and not BUFFER_NONE, so that
    // one more hit is met in the stance.
    if (kind == -kStanceBuff) stanceState_ = BUFFER_OFF;
}

ActionRef ActionEventGaoShunImp::ReciveHitEvent(GeneralWarSprite* fighter, const ActionRef& usualHit) {
    if (!fighter || stanceState_ == BUFFER_NONE) return usualHit;
    // The state is looked at again when the hit plays, since hits played in between may have
    // changed it. The usual action goes along for that case.
    return act::call({this, [this, fighter, usualHit] { doShouji(*fighter, usualHit); }});
}

void ActionEventGaoShunImp::doShouji(GeneralWarSprite& fighter, const ActionRef& usualHit) {
    if (stanceState_ == BUFFER_NONE) {  // an earlier hit of the same record has ended it
        fighter.actionBody->run(usualHit);
        return;
    }
    // Read before the state is cleared below. Of two hits waiting under BUFFER_OFF, the first
    // plays WAR_EVENT_JIAN_YI and sets BUFFER_NONE, the second plays its usual action. Under
    // BUFFER_ON the state stays as it is.
    const bool ends = stanceState_ == BUFFER_OFF;
    fighter.actionBody->run(standFirm(&fighter, ends ? WAR_EVENT_JIAN_YI : WAR_EVENT_TEK_RECIEVE_HIT));
    if (!ends) return;
    stanceState_ = BUFFER_NONE;
    SwitchWaitAction(fighter, BUFFER_OFF);
    if (fighter.buffLayer) fighter.buffLayer->RemoveBuffer(kStanceBuff);
    playWarSound("jn_xian_zhen.mp3");
}

void ActionEventGaoShunImp::takeStance(GeneralWarSprite& fighter) {
    // Set before the charge frames play, so a hit during them already meets the stance.
    stanceState_ = BUFFER_ON;
    fighter.actionBody->run(act::sequence({act::call({&fighter, &GeneralWarSprite::StopAwait}), chargeFrames(&fighter),
                                           act::call({&fighter, [&fighter] { afterAddBuffer(fighter); }})}));
}

void ActionEventGaoShunImp::afterAddBuffer(GeneralWarSprite& fighter) {
    SwitchWaitAction(fighter, BUFFER_ON);
    fighter.ResumeAwait();
    if (fighter.buffLayer) fighter.buffLayer->AddBuffer(kStanceBuff);
    // Comes last, when the new idle loop and the buff are in place.
    GeneralWarSprite::playNext();
}

void ActionEventGaoShunImp::SwitchWaitAction(GeneralWarSprite& fighter, BUFFER_STATE state) {
    // Without this the old idle loop would go on beside the new one.
    fighter.idleBody->stopAllActions();
    if (state == BUFFER_OFF) return fighter.startAwait();
    fighter.idleBody->run(act::forever(WarGloableFun::CreateGeneralAction(&fighter, WAR_EVENT_JNDJ)));
}
