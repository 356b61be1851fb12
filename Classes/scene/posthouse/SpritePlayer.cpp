/*
 * Moves the rider between lanes, collects the items he runs into and supplies his animations.
 * Contact is handled in two steps: impact notes an item, and a later effect lets the noted ones
 * act. A lane change updates the map index at once, while the flag stays set until the movement
 * has ended.
 */
#include "scene/posthouse/SpritePlayer.h"

#include <algorithm>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "engine/action/Actions.h"
#include "engine/io/Files.h"

namespace act = engine::act;
using engine::Action;
using engine::Callback;
using engine::Ref;

namespace {

constexpr int kTopLane = 2;

Ref<Action> animation(const char* fileFormat, float frameSeconds, const Callback<>& done) {
    const auto frames = GlobalFunction::CreateIntervalAction(fileFormat, 1, frameSeconds);
    return done ? act::sequence({frames, act::call(done)}) : frames;
}

}  // namespace

bool SpritePlayer::impact(PostSprite* item) {
    // Rectangles overlap for many frames, so an item already noted must not count again.
    if (std::ranges::find(hits_, item, &Ref<PostSprite>::get) != hits_.end()) return false;
    if (!item->isVisible() || !isVisible() || !getImpactRect().intersects(item->getImpactRect())) return false;
    hits_.emplace_back(item);
    return true;
}

bool SpritePlayer::effect() {
    // The list is emptied before any item acts, and the references moved out of it keep each item
    // alive through its own removal.
    for (const Ref<PostSprite>& item : std::exchange(hits_, {})) {
        item->setUserNode(getUserNode());
        if (item->effect()) item->remove();
    }
    return true;
}

void SpritePlayer::setUpDown(float seconds, float dy) {
    MapIndex index = getMapIndex();
    // A copy is changed, so a refused step leaves lane and flag alone: from row 2 a positive dy
    // gives 3 and returns.
    index.row += dy > 0 ? 1 : -1;
    if (index.row < 0 || index.row > kTopLane) return;
    setMapIndex(index);
    setRunActionPlaying(true);
    run(act::sequence({act::moveBy(seconds, {0, dy}), act::call({this, &SpritePlayer::callBackPlayerMoveOver})}));
}

Ref<Action> SpritePlayer::playRun(float frameSeconds, const Callback<>& done) {
    return animation("zhaoyun_run%d.png", frameSeconds, done);
}

Ref<Action> SpritePlayer::playStop(float frameSeconds, const Callback<>& done) {
    return animation("zhaoyun_stop%d.png", frameSeconds, done);
}

Ref<Action> SpritePlayer::playFall(float frameSeconds, const Callback<>& done) {
    return animation("zhaoyun_fall%d.png", frameSeconds, done);
}

Ref<Action> SpritePlayer::playReady(float frameSeconds, const Callback<>& done) {
    return animation("zhaoyun_ready%d.png", frameSeconds, done);
}

void SpritePlayer::readAhead() {
    for (const char* pose : {"ready", "run", "stop", "fall"}) {
        const auto frame = [pose](int number) { return strFormat("zhaoyun_%s%d.png", pose, number); };
        // Pictures are numbered from 1 without gaps; the first missing number ends the pose.
        for (int i = 1; engine::Files::instance().exists(frame(i)); ++i) {
            engine::TextureCache::instance().loadInBackground(frame(i), {});
        }
    }
}

void SpritePlayer::initPlayerActions() {
    for (const auto play : {playRun, playStop, playFall, playReady}) play(0, {});
}
