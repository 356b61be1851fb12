#pragma once

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <set>

#include "engine/input/Input.h"
#include "scene/posthouse/PostHouse.h"
#include "scene/posthouse/PostHouseGame.h"
#include "scene/posthouse/PostItems.h"
#include "support/Popup.h"
#include "support/Shown.h"

/// Stakes by column and lane.
using Stakes = std::set<std::pair<int, int>>;

/// The nearest lane on which to leave a column so that the way stays open up to `end`, or -1.
inline int openLane(const Stakes& stakes, int column, int lane, int end) {
    if (stakes.contains({column, lane})) return -1;
    if (column == end) return lane;
    for (const int other : {lane, 1, 0, 2}) {
        const bool reachable = other == lane || (!stakes.contains({column, other}) && !stakes.contains({column, 1}));
        if (reachable && openLane(stakes, column + 1, other, end) >= 0) return other;
    }
    return -1;
}

/// A player at the runner game, who sees the course and has one finger. Lanes count from the bottom.
struct Runner {
    /// Opens the post house and starts on the course of that seed.
    Runner(Stage& stage, long seed) : stage(stage) {
        PostHouseCfgUtils::getInstance()->reloadXml();
        open<PostHouse>(stage);
        srand48(seed);
        stage.tap("enter");
    }

    static SpritePlayer* rider() { return allShown<SpritePlayer>().at(0); }
    static int lane() { return rider()->getMapIndex().row; }
    static int laneOf(const PostSprite* item) { return 2 - item->getMapIndex().row; }
    std::string read(const char* name) const { return textOf(stage.scene(), name); }
    bool isOver() const { return stage.wasPosted(news::kAchievement); }

    void swipe(float way) {
        auto& input = engine::Input::instance();
        input.touchDown(0, {600, 300});
        input.touchMove(0, {600, 300 + way});
        input.touchUp(0, {600, 300 + way});
        stage.frames(1);
    }

    /// One frame of riding round the stakes. Column 0 is the one that the rider is in.
    void dodge() {
        Stakes stakes;
        for (const SpriteBlock* stake : allShown<SpriteBlock>()) {
            stakes.emplace(static_cast<int>(std::floor(stake->worldPosition().x / 90)) - 1, laneOf(stake));
        }
        const int wanted = openLane(stakes, 0, lane(), 6);
        if (wanted < 0 || wanted == lane()) return stage.frames(1);
        swipe(wanted > lane() ? 60 : -60);
    }

    /// Puts an item in front of the rider, where the next test for collisions finds it.
    static void throwAtRider(const char* className) {
        const auto item = PostSprite::createSprite(className);
        engine::Node* screen = engine::Director::instance().scene()->find("bg");
        const engine::Rect box = rider()->getImpactRect();
        item->setPosition(screen->toLocal({box.maxX(), box.midY()}));
        screen->addChild(item);
        item->setImpactRect(PostSprite::getRect(item, true));
    }
    /// Rides into a stake at the start, and waits for the end of the fall.
    void fall() {
        throwAtRider(SpriteBlock::kClass);
        stage.seconds(1.2);
    }

    Stage& stage;
};
