#pragma once

#include <array>
#include <string>

#include "engine/action/Actions.h"
#include "engine/node/Layer.h"
#include "engine/node/Sprite.h"

/// A figure of the street that waits or walks in one of four headings; where it stands is its owner's business.
///
/// Its sheet shows it from behind ("north") and from the front ("east"); west and south are those two mirrored. Missing
/// frames leave the picture as it is.
class Pedestrian : public engine::Layer {
public:
    /// The sheet of the player's own figure, or its picture.
    static std::string getRoleFile(bool sheet);
    /// Loads that sheet; figures take their frames from it when they are made.
    static void initImageFrameCash();

    /// Walks on the spot until `stopMove`.
    void move(int heading);
    void stopMove();
    /// Lets a stopped figure wait. The first time it greets the player before that.
    void await();
    void turnRound(int heading);
    /// Its picture stands still.
    void removeAction() { image_->stopAllActions(); }
    int heading() const { return heading_; }
    const engine::Sprite* image() const { return image_; }

protected:
    /// It stands in the middle of a tile of that size.
    void setUp(bool male, int heading, engine::Size tile);

private:
    enum class State { Waiting, Walking, Stopped };
    struct View {
        engine::Animation waiting;
        engine::Animation walking;
    };

    bool isSeenFromBehind() const;
    const View& view() const { return views_[isSeenFromBehind()]; }
    View loadView(const std::string& side) const;
    engine::Animation createInitAction() const;
    void runAwaitAction();
    void setDir(int heading);

    engine::Sprite* image_ = nullptr;
    std::array<View, 2> views_;  // east, north
    std::string sex_;            // as the frames spell it
    int heading_ = 0;
    State state_ = State::Stopped;
    bool hasGreeted_ = false;
};

/// The player's lord.
class BusinessPedestrian : public Pedestrian {
public:
    static engine::Ref<BusinessPedestrian> create(bool male, int heading, engine::Size tile);
};
