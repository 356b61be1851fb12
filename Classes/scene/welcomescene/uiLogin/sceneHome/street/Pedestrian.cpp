/*
 * Builds the picture of a street figure from sprite-sheet frames and switches it between waiting,
 * walking and standing still. `setUp` loads a waiting and a walking loop for each of two sides,
 * and the heading then picks the side and the mirroring. The frames come from the shared cache, so
 * the sheet has to be loaded before a figure is made. `state_` decides which calls take effect:
 * `await` works only on a stopped figure, so a walk ends with `stopMove` before the figure can
 * wait again.
 */
#include "uiLogin/sceneHome/street/Pedestrian.h"

#include "base/Format.h"
#include "game/Game.h"
#include "uiLogin/sceneHome/street/StreetListeners.h"

using engine::Animation;
using engine::FrameCache;
namespace act = engine::act;

namespace {

constexpr int kMostFrames = 16;
constexpr float kWaitingFrame = 0.12f;  // seconds
constexpr float kWalkingFrame = 0.11f;
constexpr float kGreetingFrame = 0.14f;
constexpr float kBeforeGreeting = 0.8f;
/// Frames of the waiting loop: the one shown first, and those that lead into the greeting.
constexpr std::size_t kRestingFrame = 7;
// These lead up to `kRestingFrame`, which a new figure shows during the pause before its greeting.
constexpr std::size_t kLeadingFrames[] = {4, 5, 6};

/// False when there is no such frame.
bool append(Animation& animation, const std::string& name, float seconds) {
    const auto frame = FrameCache::instance().frame(name);
    if (frame) animation.frames.push_back({frame, seconds});
    return frame;
}

/// The frames numbered from 00, up to the first that is missing.
Animation numbered(const std::string& prefix, float seconds) {
    Animation animation;
    // Stops at the first gap, so a loop of eight frames ends at 07, and 15 is the highest number
    // tried.
    for (int i = 0; i < kMostFrames; ++i) {
        if (!append(animation, strFormat("%s%02d.png", prefix.c_str(), i), seconds)) break;
    }
    return animation;
}

/// How the frames of one action, seen from one side, begin.
std::string getPedestPreName(const std::string& sex, const char* action, const std::string& side) {
    return "businessPedestrian" + sex + "_" + action + "_" + side;
}

/// Leads from the waiting loop into the greeting.
void addFrameInPreInitAction(Animation& greeting, const Animation& waiting) {
    for (const std::size_t i : kLeadingFrames) {
        if (i < waiting.frames.size()) greeting.frames.push_back({waiting.frames[i].frame, kGreetingFrame});
    }
}

}  // namespace

std::string Pedestrian::getRoleFile(bool sheet) {
    if (role()->sex == 1) return sheet ? "man_role.plist" : "man_role.png";
    return sheet ? "women_role.plist" : "women_role.png";
}

// Loads the sheet for the role's own sex only, while `setUp` spells its frame names by `male`; the
// two have to agree for the frames to be found.
void Pedestrian::initImageFrameCash() { FrameCache::instance().addSheet(getRoleFile(true)); }

engine::Ref<BusinessPedestrian> BusinessPedestrian::create(bool male, int heading, engine::Size tile) {
    const auto figure = engine::make<BusinessPedestrian>();
    figure->setUp(male, heading, tile);
    return figure;
}

void Pedestrian::setUp(bool male, int heading, engine::Size tile) {
    sex_ = male ? "man" : "woman";
    const auto image = engine::Sprite::create();
    image->setPosition(tile.width / 2, tile.height / 2);
    addChild(image);
    image_ = image;
    // Needs `image_`, and has to come before `view()` is used below, because the heading selects
    // the side.
    setDir(heading);

    views_ = {loadView("east"), loadView("north")};
    // When both sides have waiting frames, the size of the north one stays.
    for (const View& loaded : views_) {
        if (!loaded.waiting.empty()) setSize(loaded.waiting.frames[0].frame->size);
    }
    if (const auto& frames = view().waiting.frames; frames.size() > kRestingFrame) {
        image_->setFrame(frames[kRestingFrame].frame);
    }
    await();
}

/// A sheet may hold eight waiting loops; the first alone is played.
Pedestrian::View Pedestrian::loadView(const std::string& side) const {
    // For a man seen from the east the first waiting frame is
    // "businessPedestrianman_wait_east10000.png": the prefix, "100", then the two-digit number.
    return {numbered(getPedestPreName(sex_, "wait", side) + "100", kWaitingFrame),
            numbered(getPedestPreName(sex_, "move", side) + "000", kWalkingFrame)};
}

// Also the index into `views_`: false is 0 for east, true is 1 for north. With the flip in
// `setDir`, south shows east mirrored and west shows north mirrored.
bool Pedestrian::isSeenFromBehind() const { return heading_ == kNorth || heading_ == kWest; }

void Pedestrian::setDir(int heading) {
    heading_ = heading;
    image_->setFlippedX(heading == kSouth || heading == kWest);
}

// Leaves `state_` as it is, so a waiting figure that is turned stands still until it is stopped
// and told to wait again.
void Pedestrian::turnRound(int heading) {
    if (heading == heading_) return;
    setDir(heading);
    removeAction();
}

void Pedestrian::move(int heading) {
    // Keeps the running loop from jumping back to its first frame when the same step is ordered
    // again.
    if (state_ == State::Walking && heading == heading_) return;
    setDir(heading);
    removeAction();
    state_ = State::Walking;
    if (!view().walking.empty()) image_->run(act::forever(act::animate(view().walking)));
}

void Pedestrian::stopMove() {
    removeAction();
    state_ = State::Stopped;
}

void Pedestrian::await() {
    if (state_ != State::Stopped) return;
    state_ = State::Waiting;
    removeAction();
    if (view().waiting.empty()) return;
    // `hasGreeted_` is set as the greeting begins, so one that is cut short isn't repeated.
    // Without waiting frames this isn't reached, and the greeting stays due.
    if (std::exchange(hasGreeted_, true)) return runAwaitAction();
    image_->run(act::sequence({act::delay(kBeforeGreeting), act::animate(createInitAction()),
                               act::call({this, &Pedestrian::runAwaitAction})}));
}

void Pedestrian::runAwaitAction() { image_->run(act::forever(act::animate(view().waiting))); }

Animation Pedestrian::createInitAction() const {
    // The view from behind has its own frames for the start and the end; 3 to 8 serve both sides.
    static const std::vector<int> kFromBehind = {11, 12, 3, 4, 5, 6, 7, 8, 13, 14, 15};
    static const std::vector<int> kFromTheFront = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10};
    Animation greeting;
    addFrameInPreInitAction(greeting, view().waiting);
    for (const int number : isSeenFromBehind() ? kFromBehind : kFromTheFront) {
        // A missing number ends the greeting there; the frames gathered so far still play.
        if (!append(greeting, strFormat("role_%s_init_%02d.png", sex_.c_str(), number), kGreetingFrame)) break;
    }
    return greeting;
}
