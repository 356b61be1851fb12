/*
 * Turns the frame lists of fighters into animation actions. The methods that take a fighter pick a
 * list and a range through framesOf, which gives a view into his list without copying it, and
 * animate looks the frames up by name and builds the action.
 */
#include <algorithm>
#include <limits>
#include <span>

#include "engine/render/Texture.h"
#include "scene/warscene/GeneralWarSprite.h"
#include "scene/warscene/WarGloableFun.h"

namespace {

using Frames = std::span<const ActionUinit>;
constexpr int kEnd = std::numeric_limits<int>::max();

ActionRef animate(Frames frames, float timeScale) {
    engine::Animation animation;
    for (const auto& [name, time] : frames) {
        if (const auto frame = engine::FrameCache::instance().frame(name)) {
            animation.frames.push_back({frame, time * timeScale});
        }
    }
    return act::animate(animation);
}

/// What a fighter's list has of that range.
Frames framesOf(const GeneralWarSprite* fighter, WAR_ACTION_EVENT code, int from = 0, int to = kEnd) {
    const FrameList* list = fighter->GetAcionXmlConfig(code);
    if (!list) return {};
    // The end is limited first and the start then by that end, so the length can't be negative.
    // With 8 frames, 5 to kEnd gives the last 3, and 10 to 12 gives none.
    to = std::clamp(to, 0, static_cast<int>(list->size()));
    from = std::clamp(from, 0, to);
    return Frames(*list).subspan(from, to - from);
}

}  // namespace

ActionRef WarGloableFun::CreateActionWithActionUinit(const FrameList& frames, float timeScale) {
    return animate(frames, timeScale);
}

ActionRef WarGloableFun::CreateGeneralMoveAction(const GeneralWarSprite* fighter, WAR_ACTION_EVENT list,
                                                 float timeScale) {
    return animate(framesOf(fighter, list), timeScale);
}

ActionRef WarGloableFun::CreateGeneralAction(const GeneralWarSprite* fighter, WAR_ACTION_EVENT list, bool) {
    return animate(framesOf(fighter, list), unitTime());
}

ActionRef WarGloableFun::CreateMainFrameAction(const GeneralWarSprite* fighter, bool after) {
    const int main = fighter->attackTime.commonMainFrame;
    // The main frame belongs to the second part: if it is 4, the first part plays frames 0 to 3
    // and the second goes on from 4.
    return animate(framesOf(fighter, WAR_EVENT_ATTACK, after ? main : 0, after ? kEnd : main), unitTime());
}

ActionRef WarGloableFun::CreateMainFrameTekAction(int from, int to, const GeneralWarSprite* fighter) {
    return animate(framesOf(fighter, WAR_EVENT_TEK_ATTACK, from, to), unitTime());
}
