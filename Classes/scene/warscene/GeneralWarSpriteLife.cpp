/*
 * Keeps the bars over a fighter and carries out his death, revival and reset. The HP bar, the step
 * bar and the buff layer live from `createBlood` to `delBlood`, and the methods between check for
 * them, so they can also be called without bars. Methods that finish a step of the playback end
 * with `playNext`; `LiveEvent`, `ResetLiveEvent` and `ResetEvent` don't, so their caller has to go
 * on by itself.
 */
#include "scene/warscene/GeneralWarSprite.h"

// --- His bars -------------------------------------------------------------------------------------------------------

void GeneralWarSprite::createBlood(int hp) {
    constexpr int kBarZ = 90;
    constexpr float kAboveMiddle = 45;
    constexpr float kOverlap = 2;
    // A second call changes nothing, not even the HP. After `delBlood` the pointer is null again
    // and new bars can be made.
    if (hpBar) return;
    maxHp = curHp = markedHp = hp;
    hpBar = Bar::BarWithImage(curHp, maxHp, 0, isLeftSide() ? "atk_blood_progress.png" : "def_blood_progress.png",
                              "blood_background.png", false, 0);
    stepBar = AtkStepBar::createBar("v1_sdt_dikuang.png", "v1_sdt_wofang.png");
    buffLayer = GeneralWarBuffLayer::create();
    hudLayer->addChild(hpBar, kBarZ);
    hudLayer->addChild(stepBar, kBarZ);
    hudLayer->addChild(buffLayer);

    // The three are stacked upwards, and each height is read from the one placed before, so the
    // order matters. A step bar at 100 that is 20 high puts the HP bar at 118, two points into it.
    const engine::Vec2 middle = middleOf(baseLayer_);
    const auto centre = [&](engine::Node* bar, float y) { bar->setPosition(middle.x - bar->size().width / 2, y); };
    centre(stepBar, middle.y + kAboveMiddle);
    centre(hpBar, stepBar->position().y + stepBar->size().height - kOverlap);
    centre(buffLayer, hpBar->position().y + hpBar->size().height + 2);
}

void GeneralWarSprite::delBlood() {
    // The members are emptied as the nodes are taken off, so later calls find no bars instead of
    // stale pointers.
    maxHp = curHp = 0;
    if (buffLayer) buffLayer->removeAllBuffer();
    hudLayer->removeChild(std::exchange(hpBar, nullptr));
    hudLayer->removeChild(std::exchange(buffLayer, nullptr));
    hudLayer->removeChild(std::exchange(stepBar, nullptr));
}

void GeneralWarSprite::setBloodMax(int hp) {
    curHp = 0;
    if (!hpBar) return;
    hpBar->setMaxValue(hp);
    hpBar->setValue(hp);
}

void GeneralWarSprite::showBars(bool shown) {
    if (hpBar) hpBar->setVisible(shown);
    if (stepBar) stepBar->setVisible(shown);
    if (buffLayer) buffLayer->setVisible(shown);
}

void GeneralWarSprite::AddSpeedStep(int ordinal) {
    if (stepBar) stepBar->AddSpeedStep(ordinal);
}

void GeneralWarSprite::RemoveAllSpeedStep() {
    if (stepBar) stepBar->RemoveAllSpeedStep();
}

void GeneralWarSprite::SetUpdateState(bool creeps) {
    if (stepBar) stepBar->SetUpdateState(creeps);
}

void GeneralWarSprite::UpdateSpeedStep(int ordinal) {
    if (stepBar) stepBar->UpdateSpeedStep(ordinal);
}

// The playback goes on even without a step bar; otherwise the battle would wait here.
void GeneralWarSprite::EndUpdateSpeedStep() {
    if (stepBar) stepBar->EndUpdateSpeedStep();
    playNext();
}

// --- Falling and rising ---------------------------------------------------------------------------------------------

void GeneralWarSprite::EndDeathEvent() {
    playWarSound("zhen_wang.mp3");
    // `maxHp` stays, since `LiveEvent` refills him from it.
    curHp = 0;
    isDead = true;
    DisableBar();
    actionBody->setVisible(false);
    idleBody->setVisible(false);
    setVisible(false);
    playNext();
}

// The bar shows `curHp` as it stands. `EndDeathEvent` left it at 0, so the HP he returns with must
// be set before this runs.
void GeneralWarSprite::EndRightNowliveEvent() {
    setVisible(true);
    isDead = false;
    // `EndDeathEvent` hid both bodies as well, so showing the fighter alone isn't enough.
    idleBody->run(act::call({this, &GeneralWarSprite::ResumeAwait}));
    if (hpBar) hpBar->setValue(curHp);
    if (buffLayer) buffLayer->removeAllBuffer();
    showBars(true);
    playNext();
}

// The bar gets its maximum first, then `ResetLiveEvent` fills it to that value and clears his
// buffs and steps.
void GeneralWarSprite::LiveEvent() {
    setVisible(true);
    isDead = false;
    if (hpBar) hpBar->setMaxValue(maxHp);
    ResetLiveEvent();
}

void GeneralWarSprite::ResetLiveEvent() {
    curHp = markedHp = maxHp;
    if (hpBar) hpBar->setValue(curHp);
    if (buffLayer) buffLayer->removeAllBuffer();
    if (stepBar) stepBar->ResetSpeedStep();
    showBars(true);
    RemoveAllKeepBuff();
}

// Restores HP, steps and place only. `isDead`, `markedHp`, the visibility and the buffs stay as
// they are.
void GeneralWarSprite::ResetEvent() {
    curHp = maxHp;
    if (hpBar) {
        hpBar->setMaxValue(maxHp);
        hpBar->setValue(curHp);
    }
    if (stepBar) stepBar->ResetSpeedStep();
    setPosition(homePoint());
}
