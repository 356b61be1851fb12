#pragma once

#include <vector>

#include "scene/posthouse/PostSprite.h"

/// The rider. The row of his map index is his lane, 0 at the bottom to 2 at the top.
class SpritePlayer : public PostSprite {
public:
    static engine::Ref<SpritePlayer> create() { return engine::make<SpritePlayer>(); }
    static void initClass() { insertCreateFunc("SpritePlayer", &createAs<SpritePlayer>); }

    /// Notes an item that he touches and hasn't noted yet.
    bool impact(PostSprite* item);
    /// Lets the noted items act, in the order of contact, and forgets them.
    bool effect() override;

    /// One lane up for a positive `dy`, else one down; nothing at the edge of the road.
    void setUpDown(float seconds, float dy);
    /// Whether he is between two lanes.
    bool isRunActionPlaying() const { return changingLane_; }
    void setRunActionPlaying(bool playing) { changingLane_ = playing; }

    // His animations, for the caller to run. `done` follows the last frame.
    static engine::Ref<engine::Action> playRun(float frameSeconds, const engine::Callback<>& done = {});
    static engine::Ref<engine::Action> playStop(float frameSeconds, const engine::Callback<>& done = {});
    static engine::Ref<engine::Action> playFall(float frameSeconds, const engine::Callback<>& done = {});
    static engine::Ref<engine::Action> playReady(float frameSeconds, const engine::Callback<>& done = {});
    /// Has their pictures decoded while the player still looks at the post house.
    static void readAhead();
    /// Loads those that aren't there yet, so that none is read during the run.
    static void initPlayerActions();

private:
    void callBackPlayerMoveOver() { setRunActionPlaying(false); }

    std::vector<engine::Ref<PostSprite>> hits_;
    bool changingLane_ = false;
};
