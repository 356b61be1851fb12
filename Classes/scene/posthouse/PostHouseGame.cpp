/*
 * Runs the post house's riding game: screens cloned from one model scroll past a rider who changes
 * lanes by button or swipe. init reads the geometry, then builds the map, the scroller, the rider
 * and a stock of screens; the scroller is paused until the rider's ready animation is over. From
 * then on scroll events drive distance, speed, the supply of screens and the finish, while a timer
 * tests for hits. The state in gameData_ decides which of these still act.
 */
#include "scene/posthouse/PostHouseGame.h"

#include <cmath>

#include "base/GlobalFunction.h"
#include "engine/core/Director.h"
#include "scene/posthouse/PostAction.h"
#include "scene/posthouse/PostItems.h"

namespace act = engine::act;
using engine::Node;
using engine::Ref;
using engine::Sprite;
using engine::Vec2;
using engine::Widget;

namespace {

constexpr int kRunActionTag = 10086;
constexpr int kPlayerZ = 2;  // over the screens and the layout
constexpr int kMiddleLane = 1;
constexpr float kImpactSeconds = 0.1f;
constexpr float kSwipe = 50;  // points

const POST_CFG::PostHouseCfg& table() { return *PostHouseCfgUtils::getInstance()->getCfg(); }
int courseMeters() { return PostHouseCfgUtils::getInstance()->getClearMissionCfg().min; }

}  // namespace

engine::WeakRef<PostHouseGame> PostHouseGame::pThis_;

// --- Set-up ---

bool PostHouseGame::init() {
    if (!loadLayout("yizhanRunning.csb")) return false;
    find("hengxian")->setTag(PostHouseMap::kKeptTag);
    // The background leaves the layout and serves as the model from which the still picture and
    // each screen are cloned.
    bgModel_ = find<Widget>("bg").get();
    bgModel_->detach();
    geometry_ = readGeometry();
    // With no whole column on a screen, the later divisions and the remainder by `columns` would
    // be by zero.
    if (table().gameEnd.distances.empty() || geometry_.columns < 1) {
        engine::log("not find distance!");
        return false;
    }
    pThis_ = this;
    _initSpriteClass();
    map_ = PostHouseMap(geometry_);

    onReleased("upBtn", &PostHouseGame::clickUp, 1.2f);
    onReleased("downBtn", &PostHouseGame::clickDown, 1.2f);
    lengthValue_ = find("length")->find<engine::Text>("lengthValue");
    textGameSilver_ = find("gain")->find<engine::Text>("gainValue");
    createScroller();
    createPlayer();
    updateGame();
    every(this, &PostHouseGame::checkImpacts, kImpactSeconds);
    return true;
}

PostHouseGame::~PostHouseGame() {
    if (!pThis_) PostAction::stopPostAction();  // else the coins in the air are those of a newer run
}

void PostHouseGame::_initSpriteClass() {
    SpriteAddSilver::initClass();
    SpriteBlock::initClass();
    SpritePlayer::initClass();
    SpriteSubSilver::initClass();
}

PostHouseMap::Geometry PostHouseGame::readGeometry() const {
    const auto laneY = [this](const char* marker) { return find(marker)->worldPosition().y; };
    PostHouseMap::Geometry geometry;
    geometry.cell = Sprite::create("parkour_mu_zhuang.png")->size();
    geometry.laneY = {laneY("wayBox1"), laneY("wayBox2"), laneY("wayBox3")};
    geometry.impact = PostSprite::getRect(&*find("impactRect"), false);
    // The box is as high as the gap between two lanes, 420 - 320 = 100 for markers at 420.7 and
    // 320.2, and changeLane uses this height as its stride.
    geometry.impact.height = std::trunc(geometry.laneY[0]) - std::trunc(geometry.laneY[1]);
    if (geometry.cell.width > 0) geometry.columns = static_cast<int>(bgModel_->size().width / geometry.cell.width);
    return geometry;
}

void PostHouseGame::createScroller() {
    // A screen goes while its last few points are still in view; a still one shows through there.
    constexpr float kMargin = 5;
    const auto still = bgModel_->clone();
    still->setName("still");
    addChild(still);

    const auto [width, height] = engine::winSize();
    scroll_ = ScrollAction::create(table().beginSecond, {-geometry_.cell.width, 0},
                                   engine::Rect{kMargin, 0, width - kMargin, height});
    const Ref<Node> first = newScreen();
    map_._checkFirstEnterGame(first);
    scroll_->addItem(first);
    scroll_->addItem(newScreen());
    scroll_->addScrollEventListener({this, &PostHouseGame::callScrollEventBack});
    run(act::forever(scroll_));
    scroll_->pauseScrollAction();
}

void PostHouseGame::createPlayer() {
    SpritePlayer::initPlayerActions();
    sprPlayer_ = SpritePlayer::create();
    sprPlayer_->setUserNode(find("gain"));
    const auto box = find("roleBox");
    const engine::Rect place = PostSprite::getRect(&*box->find("role"), true);
    sprPlayer_->setPosition(place.midX(), place.midY());
    sprPlayer_->setImpactRect(PostSprite::getRect(&*box, true));
    sprPlayer_->setMapIndex({0, kMiddleLane});
    sprPlayer_->run(act::sequence(
        {SpritePlayer::playReady(0.12f), act::delay(0.05f), act::call({this, &PostHouseGame::_actionCallBackReady})}));
    addChild(sprPlayer_, kPlayerZ);
}

/// Makes the rest of the course before the run starts.
void PostHouseGame::updateGame() {
    _checkSpeed();
    // One column stands for one metre: 300 m at 14 columns give 300 / 14 - 1 = 20 screens, besides
    // the two on the scroller. nextScreen makes more if these run out.
    for (int count = courseMeters() / geometry_.columns - 1; count > 0; --count) prepared_.push_back(newScreen());
}

Ref<Node> PostHouseGame::newScreen() {
    const Ref<Node> screen = bgModel_->clone();
    map_._initGameMap(screen);
    return screen;
}

void PostHouseGame::_actionCallBackReady() {
    gameData_.state = State::Running;
    sprPlayer_->run(act::forever(SpritePlayer::playRun(0.08f)), kRunActionTag);
    scroll_->resumeScrollAction();
}

// --- The course ---

int PostHouseGame::meters() const {
    // The distance runs below zero, as the course moves left: -1000 points at 80 a cell are 12
    // whole metres.
    return static_cast<int>(static_cast<float>(-gameData_.distance) / geometry_.cell.width);
}

void PostHouseGame::callScrollEventBack(Node*, ScrollAEventType event) {
    const State state = gameData_.state;
    if (state != State::Running && state != State::FinishPlaced) return;
    if (event == SCROLLA_EVENT_MOVING) scrolled();
    // Once the finish is placed no new screen follows, so the one that carries it is the last.
    if (event == SCROLLA_EVENT_ITEM_OUT && state == State::Running) nextScreen();
}

void PostHouseGame::scrolled() {
    // Each step loses its fraction, so the metres lag behind the screens.
    gameData_.distance = static_cast<int>(static_cast<float>(gameData_.distance) + scroll_->getPreMoveOffset().x);
    _checkSpeed();
    if (gameData_.state != State::FinishPlaced) return;
    // The run ends while the finish is still two cells ahead of the rider: for a rider at x 150
    // and cells of 80, when it comes to 310.
    const float reach = sprPlayer_->worldPosition().x + std::trunc(2 * geometry_.cell.width);
    if (reach < gameData_.finishSprite->worldPosition().x) return;
    gameData_.state = State::FinishReached;
    endRun();
}

void PostHouseGame::nextScreen() {
    // This Ref keeps the screen alive between leaving the scroller's list and being removed from
    // its parent.
    const Ref<Node> gone = scroll_->getItem(0);
    scroll_->eraseItem(0);
    gone->remove();
    if (prepared_.empty()) prepared_.push_back(newScreen());
    const Ref<Node> screen = prepared_.front();
    prepared_.pop_front();
    scroll_->addItem(screen);
    _checkFinish(screen);
    if (gameData_.state == State::FinishPlaced) _checkFinishEraseNode(screen);
}

/// Puts the finish on a new screen that is as long as the rest of the course.
void PostHouseGame::_checkFinish(Node* screen) {
    const int remaining = courseMeters() - meters();
    if (remaining > geometry_.columns) return;
    // At 287 m of 300 with 14 columns, 13 m remain and 287 % 14 = 7, so the line stands in column
    // 13 - 7 - 1 = 5 and the finish in column 7. The lower limit keeps the line out of column 0
    // and below.
    const int column = std::max(1, remaining - meters() % geometry_.columns - 1);

    const auto line = Sprite::create("yz_shuxian.png");
    line->setPosition(map_.getPositionByIndex(column, kMiddleLane) + Vec2{0, geometry_.cell.height / 2});
    screen->addChild(line, 0, PostHouseMap::kKeptTag);
    const auto finish = Sprite::create("yz_zhongdian.png");
    finish->setAnchor({0, 0});
    finish->setPosition(map_.getPositionByIndex(column + 2, kMiddleLane));
    screen->addChild(finish, 0, PostHouseMap::kKeptTag);
    gameData_.finishSprite = finish;
    gameData_.state = State::FinishPlaced;
}

/// The screen is still to the right of the window, so this clears all of the home straight, not only what follows it.
void PostHouseGame::_checkFinishEraseNode(Node* screen) {
    for (const auto& child : screen->children()) {
        const bool beyond = child->worldPosition().x >= gameData_.finishSprite->position().x;
        // The line and the finish are plain sprites, so the cast spares them; hiding leaves the
        // list that is being walked unchanged.
        if (beyond && dynamic_cast<PostSprite*>(child.get())) child->setVisible(false);
    }
}

void PostHouseGame::_checkSpeed() {
    lengthValue_->setText(strFormat("%dm", meters()));
    // With a step every 100 m, 250 m make 2; if 1 has been applied, one more subSecond goes to the
    // scroller. A `meter` of zero means no steps at all, and at minSecond or below the duration is
    // left alone.
    const int step = table().meter > 0 ? meters() / table().meter : 0;
    if (scroll_->duration() <= table().minSecond || gameData_.speedSteps >= step) return;
    _setDurationOffset(static_cast<float>(step - gameData_.speedSteps) * table().subSecond);
    gameData_.speedSteps = step;
}

/// Only by as much as would leave a stride of the horse between 0 and 1 second.
void PostHouseGame::_setDurationOffset(float seconds) {
    const engine::Action* stride = act::repeated(sprPlayer_->action(kRunActionTag));
    if (!stride) return;
    const float changed = stride->duration() + seconds;
    if (changed > 0 && changed < 1) scroll_->setSpeedOffset(0, seconds);
}

// --- The rider ---

void PostHouseGame::checkImpacts() {
    for (const Node* screen : scroll_->getItem()) {
        for (const auto& child : screen->children()) {
            auto* item = dynamic_cast<PostSprite*>(child.get());
            if (item && item->worldPosition().x <= 2 * geometry_.cell.width) sprPlayer_->impact(item);
        }
    }
    // Runs once a round, after the items near the left edge have been offered to impact.
    sprPlayer_->effect();
}

void PostHouseGame::changeGameSilver(int delta) {
    PostHouseGame* self = pThis_.get();
    // Silver counts while the state is Running; a change that arrives once the finish is placed is
    // dropped, as is one without a live run.
    if (!self || self->gameData_.state != State::Running) return;
    self->gameData_.silver += delta;
    ++self->gameData_.silverChanges;
    self->textGameSilver_->setText(std::to_string(self->gameData_.silver));
    GlobalFunction::valueChangeAction(self->textGameSilver_);
}

bool PostHouseGame::changeLane(bool up) {
    // Compares by order, so the states from FinishReached on must stay behind the others in the
    // enum. A lane change still under way also refuses a new one.
    if (gameData_.state >= State::FinishReached || sprPlayer_->isRunActionPlaying()) return false;
    const float spacing = geometry_.impact.height;
    // An eighth of the scroll duration, so the rider changes lanes faster as the course speeds up:
    // 0.1 s at a duration of 0.8.
    sprPlayer_->setUpDown(scroll_->duration() / 8, up ? spacing : -spacing);
    return true;
}

void PostHouseGame::onTouchMoved(const engine::Touch& touch) {
    const float way = touch.location.y - touch.start.y;
    if (!swipeArmed_ || touch.start.y == 0 || std::abs(way) < kSwipe) return;
    // An accepted change disarms the swipe; a refused one leaves it armed, so a later move of the
    // finger can try again.
    if (changeLane(way > 0)) swipeArmed_ = false;
}
