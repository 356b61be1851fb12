/*
 * Creates the fighters of both sides, brings them in, and resets or releases them later. There are
 * two ways in, from the formation and the known enemies or from the report, and both make a list
 * of recruits for loadSide, which loads the pictures and then calls the given function with the
 * finished side. pendingSides_ counts the sides still to come, so the buttons appear only after
 * the last one. The slot ties everything together: it finds a fighter's cell, his card and his
 * place in the records.
 */
#include <cmath>

#include "engine/core/Director.h"
#include "game/Game.h"
#include "scene/warscene/GeneralWarCreateFactory.h"
#include "scene/warscene/GeneralWarSprite.h"
#include "scene/warscene/WarGloableFun.h"
#include "scene/warscene/WarScene.h"
#include "tool/MonsterCfgUtils.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/GeneralAvatar.h"
#include "uiLogin/sceneHome/street/TrainGround/TrainGroundShared.h"

using engine::Ref;
using engine::Vec2;
namespace act = engine::act;

namespace {

constexpr int kEntranceTag = 7;  // of a fighter's action

}  // namespace

// --- From the formation and the known enemies ---

void WarScene::LoadAttackGeneralsImg() {
    std::vector<Recruit> recruits;
    for (int slot = 0; slot < kSlotsPerSide; ++slot) {
        // An empty slot, or a general without a card, is left out; the others keep their slot
        // numbers.
        if (const GeneralAvatar* card = cardOf(attackEmbattle_[slot].code))
            recruits.push_back({*card->getModule(), slot});
    }
    loadSide(recruits, attackImages_, attackFighters_, &WarScene::CallBackLoadAttackGeneralsImg);
}

void WarScene::CallBackLoadAttackGeneralsImg(const Side& side) {
    for (const auto& fighter : side) {
        // The card is looked up again by slot, so attackEmbattle_ must still hold the codes it had
        // when the loading began.
        InitEmbattleGeneral(fighter, cardOf(attackEmbattle_[fighter->slot].code));
        // Cell and list must name the same fighters: dragging picks them up from the cells, while
        // the slide and the lineup limit go by the list.
        attackCells_[fighter->slot].fighter = fighter;
    }
    CallBackLoadGeneralsImg(side);
}

void WarScene::InitEmbattleGeneral(GeneralWarSprite* fighter, GeneralAvatar* card) {
    // The mark keeps scrollViewMove from taking the same general out of the list twice.
    // removeGerneral clears it through embattleAvatar.
    card->setSelectMode(true);
    fighter->embattleAvatar = card;
}

void WarScene::LoadDefGeneralsImg() {
    const std::vector<LOAD_GENERALS::DOWN_DATA> enemies = enemyGenerals();
    std::vector<Recruit> recruits;
    for (int cell = 0; cell < kSlotsPerSide && cell < std::ssize(enemies); ++cell) {
        // Gaps are skipped but not closed, so the index stays the cell.
        if (enemies[cell].generalCode < 1) continue;
        // Enemy slots follow the own ones: cell 2 becomes kSlotsPerSide + 2.
        Recruit& enemy = recruits.emplace_back(GeneralModule{}, kSlotsPerSide + cell);
        if (war_type_ == WAR_TYPE_STAGE) {
            // The table counts its places from 1, so cell 0 asks for place 1.
            const MonsterItemCfgInfo row = MonsterCfgUtils::shareInstance()->getMonstersItem(stageCode(), cell + 1);
            store()->MonsterGeneralToGeneral(row, &enemy.general);
        } else {
            store()->LoadGeneralToGeneral(enemies[cell], &enemy.general);
        }
    }
    loadSide(recruits, defendImages_, defendFighters_, &WarScene::CallBackLoadGeneralsImg);
}

/// By cell. A friend's come with the report only.
std::vector<LOAD_GENERALS::DOWN_DATA> WarScene::enemyGenerals() const {
    std::vector<LOAD_GENERALS::DOWN_DATA> enemies;
    if (war_type_ == WAR_TYPE_ROB || war_type_ == WAR_TYPE_OCCUPY) {
        enemies = game()->getOtherPlayerData()->generals;
    } else if (war_type_ == WAR_TYPE_STAGE) {
        MonsterCfgUtils::shareInstance()->getBarrialGeneralPosition(fighting_id_, enemies);
    } else if (war_type_ == WAR_TYPE_CHAMPION) {
        enemies.assign(getArenaModule()->guardGenerals.begin(), getArenaModule()->guardGenerals.end());
    }
    return enemies;
}

void WarScene::CallBackLoadGeneralsImg(const Side& side) {
    generalKaiChang(side, true);
    // With two sides under way the first brings the count to 1 and stops here; the second goes on.
    if (--pendingSides_ > 0) return;
    WaitingLayer::closeLyaer();
    generalKaiChangAfter();
}

// --- From the report ---

void WarScene::CreateGeneralsForNet(const std::vector<RECORD::GeneralsRecord>& records, LoadImages& loader,
                                    Side& side) {
    std::vector<Recruit> recruits;
    for (const RECORD::GeneralsRecord& record : records) {
        // The report's position is used as the slot without an offset, unlike the cell of a known
        // enemy.
        Recruit& recruit = recruits.emplace_back(GeneralModule{}, record.position);
        // Only the general and his skill are filled in here. His blood comes from the same records
        // in ResetGeneralData.
        recruit.general.generalCode = record.code;
        recruit.general.tecCode = record.skillCode;
    }
    loadSide(recruits, loader, side, &WarScene::CallBackCreateGeneralsForNet);
}

void WarScene::CallBackCreateGeneralsForNet(const Side& side) {
    generalKaiChang(side, false);
    WaitingLayer::closeLyaer();
    if (--pendingSides_ > 0) return;
    // InPlace has to wait for the second side, or the playback could look for fighters who aren't
    // there yet.
    state_ = State::InPlace;
    generalKaiChangAfter();
}

// --- Either way ---

void WarScene::loadSide(const std::vector<Recruit>& recruits, LoadImages& loader, Side& side,
                        void (WarScene::*arrived)(const Side&)) {
    for (const Recruit& recruit : recruits) {
        loader.LoadGeneralsImg({recruit.general.generalCode});
        AddSkillRes(WarGloableFun::getSkillResCode(recruit.general.tecCode), loader);
    }
    // The recruits are copied, because the caller's list is gone by the time this runs. The side
    // is held by reference and must be a member of the scene.
    const auto enlist = [this, recruits, &side, arrived] {
        if (!isEntered()) return;  // a log-out in this frame has taken the generals that the cards point to
        for (const auto& [general, slot] : recruits) {
            if (const auto fighter = addFighter(general, slot)) side.push_back(fighter);
        }
        (this->*arrived)(side);
    };
    loader.LoadBegin({this, enlist});
}

/// Null for a general whose file is missing.
Ref<GeneralWarSprite> WarScene::addFighter(const GeneralModule& general, int slot) {
    const auto fighter = GeneralWarCreateFactory::createGeneral(&general, slot, 0);
    // The skill's sheet was requested along with the general's, so it is noted even if he couldn't
    // be created.
    skillSheets_.insert(WarGloableFun::getSkillResCode(general.tecCode));
    if (fighter) addChild(fighter);
    return fighter;
}

void WarScene::generalKaiChang(const Side& side, bool withEntranceEvent) {
    const float width = engine::winSize().width;
    for (const auto& fighter : side) {
        const Vec2 home = fighter->homePoint();
        // The left side starts a whole window away, the right side half of one: at a width of
        // 1000, home 200 starts from -800 and home 700 from 1200.
        fighter->setPosition(home.x + (fighter->isLeftSide() ? -width : std::trunc(width / 2)), home.y);
        // The tag lets endEntrance find and stop this run before its two seconds are over.
        fighter->run(act::sequence({act::ease(act::moveTo(2, wholePoint(home)), engine::Ease::ElasticOut),
                                    withEntranceEvent ? ask(fighter, WAR_EVENT_EMBATTLE, false) : nullptr}),
                     kEntranceTag);
    }
}

/// Whatever moves the fighters next starts from their places, and the slide doesn't pull them back.
void WarScene::endEntrance(bool withEntranceEvent) {
    for (GeneralWarSprite* fighter : allFighters()) {
        // Without the action he has already arrived, and needs neither the jump nor the event.
        if (!fighter->action(kEntranceTag)) continue;
        fighter->stopAction(kEntranceTag);
        fighter->setPosition(wholePoint(fighter->homePoint()));
        // Stopping the sequence has also cut off the event at its end, so it is made up for here.
        if (withEntranceEvent) fighter->PlayShangZhen(false);
    }
}

void WarScene::generalKaiChangAfter() {
    engine::Texture::setDefaultFormat(engine::PixelFormat::RGBA8888);
    startButton_->setVisible(true);
    // The button is already there when the report's sides arrive after the known ones, and the
    // guide isn't asked a second time.
    if (leftButton_->isVisible()) return;
    leftButton_->setVisible(true);
    leftButton_->setTouchEnabled(true);
    showNewGuideLayer();
}

// --- Before and after the playback ---

void WarScene::ResetGeneralData(const std::vector<RECORD::GeneralsRecord>& records) {
    for (const RECORD::GeneralsRecord& record : records) {
        GeneralWarSprite* fighter = GetChildeByPosition(record.position);
        // A general who couldn't be created has a record but no fighter.
        if (!fighter) continue;
        fighter->createBlood(record.blood);
        fighter->RemoveAllSpeedStep();
        fighter->StopShangZhen();
        if (record.blood == 0) fighter->setVisible(false);  // until he is called in
    }
}

/// Tells each fighter at which records, counted from 1, he will strike.
void WarScene::InitSpeedStep() {
    int ordinal = 0;
    for (const Record& record : report_.actions) {
        // Every record counts, also those that are no strike: an attack, a talk and a skill give 1
        // and 3.
        ++ordinal;
        const bool strikes = (record.type == kAttack || record.type == kSkill) && !record.defenders.empty();
        // The check must come before the lookup, whose result is used without a test for null.
        if (strikes && !IsInValidFightingRecord(record)) GetChildeByPosition(record.position)->AddSpeedStep(ordinal);
    }
}

void WarScene::ResetGeneralState() {
    // Everybody comes to rest first, before the second pass revives the dead and resets the
    // living.
    for (GeneralWarSprite* fighter : allFighters()) ask(fighter, WAR_EVENT_REST);
    for (GeneralWarSprite* fighter : allFighters()) {
        ask(fighter, fighter->isDead ? WAR_EVENT_LIVE : WAR_EVENT_RESET_LIVE);
        fighter->StopShangZhen();
    }
}

void WarScene::releaseFighters() {
    Fighters fighters = allFighters();
    // A fighter just taken from the list joins attackFighters_ only when he is dropped, so the
    // hand has to be looked at too.
    if (dragFighter_) fighters.push_back(dragFighter_);
    for (GeneralWarSprite* fighter : fighters) {
        skillResNames_.insert(fighter->resName);
        fighter->remove();
    }
    // The images go only after all fighters are removed, since twins share them. The set names
    // each once, with those that removeGerneral has put off.
    for (const std::string& name : skillResNames_) GeneralWarCreateFactory::RemoveGeneralImage(name);
}
