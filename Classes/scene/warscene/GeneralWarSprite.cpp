/*
 * Assembles a fighter from stacked layers, finds his place and depth on the field, and routes
 * event codes to handlers. Setup reads his file first, then builds the layers, claims the event
 * codes and starts the idle loop. Two bodies take turns on screen: the idle one loops without end,
 * and the acting one plays a pose or a move while the other is hidden. His slot decides side,
 * mirroring, position and depth, so it has to be set before the layers are built.
 */
#include "scene/warscene/GeneralWarSprite.h"

#include <cmath>
#include <cstdlib>

#include "base/News.h"
#include "engine/core/Director.h"
#include "scene/warscene/EventCreators.h"
#include "scene/warscene/WarGloableFun.h"
#include "tool/XmlUtils.h"

namespace {

constexpr engine::Size kSize{128, 128};
constexpr float kUsualBodyScale = 1.5f;
constexpr int kRows = 3;
constexpr int kRowDepth = 10;

bool isCell(int cell) { return cell >= 0 && cell < kSlotsPerSide; }

/// The left slot that a slot is, or is the mirror image of: the right side counts its rows from the bottom.
int leftTwin(int slot) {
    if (slot < kSlotsPerSide) return slot;
    const int cell = slot - kSlotsPerSide;
    // Keeps the column and flips the row: right cell 0 becomes 2, cell 4 stays 4, and cell 5
    // becomes 3.
    return cell / kRows * kRows + (kRows - 1 - cell % kRows);
}

}  // namespace

// --- Life cycle -----------------------------------------------------------------------------------------------------

engine::Ref<GeneralWarSprite> GeneralWarSprite::create(const GeneralCreateParam& param) {
    const auto fighter = engine::make<GeneralWarSprite>();
    return fighter->init(param) ? fighter : nullptr;
}

bool GeneralWarSprite::init(const GeneralCreateParam& param) {
    resName = param.resCode;
    skillId = param.skillCode;
    slot = param.slot;
    // Must precede `addLayers`, which takes the standing picture from the frame lists.
    if (!readFile()) return false;
    setSize(kSize);
    addLayers(param.scale == 0 ? kUsualBodyScale : param.scale);
    setGeneralZorder(slot);
    CreateAllEvent(param);
    startAwait();
    return true;
}

void GeneralWarSprite::addLayers(float bodyScale) {
    const struct {
        engine::Ref<engine::Sprite>& layer;
        int z;
        bool shown;
    } layers[] = {
        {floatLayer, 7, true}, {hudLayer, 6, true},    {passiveLayer, 5, false}, {upperEffectLayer, 5, false},
        {idleBody, 2, true},   {actionBody, 2, false}, {baseLayer_, 1, true},    {lowerEffectLayer, 1, false},
    };
    for (const auto& [layer, z, shown] : layers) {
        // The table holds references to the members, so this assignment fills `floatLayer` and the
        // others.
        layer = addLayer(z);
        layer->setVisible(shown);
    }
    hudLayer->setFlippedX(!isLeftSide());

    // An animation shows its first frame a moment after it was started; he mustn't be missing until then.
    const FrameList& idle = frames_[WAR_EVENT_AWAIT];
    const auto standing = idle.empty() ? nullptr : engine::FrameCache::instance().frame(idle.front().value);
    for (const auto& body : {idleBody, actionBody}) {
        body->setFrame(standing);
        body->setScale(bodyScale);
        body->setFlippedX(!isLeftSide());
    }
}

engine::Ref<engine::Sprite> GeneralWarSprite::addLayer(int z) {
    const auto layer = engine::Sprite::create();
    layer->setSize(size());
    layer->setPosition(middleOf(this));
    addChild(layer, z);
    return layer;
}

void GeneralWarSprite::onExit() {
    StopShangZhen();
    RemoveAllKeepBuff();
    stopAllActions();
    removeTip();
    engine::log("------退出 GeneralWarSprite Refer[%d]-------", refCount());
}

// --- Places ---------------------------------------------------------------------------------------------------------

engine::Vec2 GeneralWarSprite::getGeneralSrcPoint(int slot) const {
    const int twin = leftTwin(slot);
    if (!isCell(twin)) return {};
    const engine::Vec2 left = HERO_SRC_POINT[twin];
    // Positions are lower left corners, hence his own width is taken off too. On a screen 960
    // wide, a left x of 100 becomes 960 - 128 - 100 = 732, which leaves 100 free at the right edge
    // as well.
    return slot == twin ? left : engine::Vec2{std::trunc(engine::winSize().width - size().width) - left.x, left.y};
}

void GeneralWarSprite::setGeneralZorder(int slot) {
    // Rows 0, 1 and 2 get z 10, 20 and 30, so a higher row number is drawn in front. A slot
    // outside the field leaves the depth unchanged.
    if (const int twin = leftTwin(slot); isCell(twin)) setZ((twin % kRows + 1) * kRowDepth);
}

engine::Vec2 GeneralWarSprite::getGeneralPoint(int cell) {
    // The formation is shown a third of the screen further right than the battle. A cell that
    // doesn't exist yields this bare shift.
    const engine::Vec2 shift{std::trunc(engine::winSize().width / 3), 0};
    if (!isCell(cell)) return shift;
    setGeneralZorder(cell);
    return HERO_SRC_POINT[cell] + shift;
}

void GeneralWarSprite::setGeneralPoint(int cell) {
    slot = cell;
    setPosition(getGeneralPoint(cell));
}

// --- Events ---------------------------------------------------------------------------------------------------------

void GeneralWarSprite::playNext() { engine::notify(news::kWarPlayNext); }

void GeneralWarSprite::CreateAllEvent(const GeneralCreateParam& param) {
    // The order is the priority: a code goes to the first handler that claims it, so the general's
    // own beats the skill's, and the base handlers get what is left.
    CreateEvent(param.generalEvent);
    CreateEvent(param.skillEvent);
    CreateBaseEvent();
}

void GeneralWarSprite::CreateEvent(IActionEvent* handler) {
    if (!handler) return;
    // `emplace` leaves a code that is already taken as it is. The map holds plain pointers; being
    // his child is what keeps the handler alive.
    for (const WAR_ACTION_EVENT code : handler->codes) eventMap.emplace(code, handler);
    addChild(handler, 0);
}

void GeneralWarSprite::CreateBaseEvent() {
    for (const auto& [code, create] : Event_Creator_By_Base) {
        // Checked before `create`, so no handler is made for a code that has one.
        if (eventMap.contains(code)) continue;
        const auto handler = create();
        eventMap.emplace(code, handler);
        addChild(handler, 0);
    }
}

ActionRef GeneralWarSprite::DoSomeThing(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                                        const EventData& data) {
    const auto handler = findKey(eventMap, code);
    return handler ? (*handler)->GetEventAction(code, attackers, defenders, data) : nullptr;
}

// --- Idling and the pose --------------------------------------------------------------------------------------------

void GeneralWarSprite::startAwait() {
    // Without this, a second call would leave two idle loops changing the frames of the same body.
    if (awaitAction_) idleBody->stopAction(awaitAction_);
    awaitAction_ = idleBody->run(act::forever(WarGloableFun::CreateGeneralMoveAction(this, WAR_EVENT_AWAIT, 1)));
}

void GeneralWarSprite::PlayShangZhen(bool playNow) { run(DoSomeThing(WAR_EVENT_EMBATTLE, {this}, {this}, playNow)); }

void GeneralWarSprite::StopShangZhen() {
    // A tick that still arrives finds the flag down and does nothing. `strikePose` raises it again
    // through `BeginStopAwaitEvent`.
    isEntering_ = false;
    stopTimer(this, &GeneralWarSprite::SechduleBuzhen);
}

float GeneralWarSprite::RandomNumber() const {
    const int rank = (isLeftSide() ? slot : slot - kSlotsPerSide) + 1;
    // `lrand48` yields 0 to 2^31 - 1, which `ldexp` scales to a fraction below 1. Rank 1 thus
    // waits between 3.5 and about 8.5 seconds, and each further rank half a second more. Ranks
    // count from 1 on both sides.
    return static_cast<float>(3 + 0.5 * rank + 5 * std::ldexp(lrand48(), -31));
}

void GeneralWarSprite::SechduleBuzhen() {
    if (isEntering_) strikePose();
}

void GeneralWarSprite::strikePose() {
    // The acting body starts out hidden, so the bodies are swapped before the frames play and
    // swapped back afterwards. Nothing is posted, so the playback doesn't count a pose.
    actionBody->run(act::sequence({act::call({this, &GeneralWarSprite::BeginStopAwaitEvent}), CreateShangZhen(),
                                   act::call({this, &GeneralWarSprite::EndStopAwaitEvent})}));
}

ActionRef GeneralWarSprite::CreateShangZhen() const {
    return WarGloableFun::CreateGeneralMoveAction(this, WAR_EVENT_EMBATTLE, 1);
}

void GeneralWarSprite::BeginStopAwaitEvent() {
    isEntering_ = true;
    StopAwait();
}

// Swaps the bodies without touching the bars.
void GeneralWarSprite::EndStopAwaitEvent() {
    actionBody->setVisible(false);
    idleBody->setVisible(true);
}
