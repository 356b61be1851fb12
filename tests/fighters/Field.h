#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "base/GlobalFunction.h"
#include "engine/core/Director.h"
#include "scene/warscene/GeneralWarCreateFactory.h"
#include "support/Stage.h"
#include "tool/CodeMapCfgUtils.h"

using Fighter = GeneralWarSprite;

namespace engine {
inline void PrintTo(Vec2 point, std::ostream* out) { *out << "(" << point.x << ", " << point.y << ")"; }
}  // namespace engine

inline testing::AssertionResult isAt(const engine::Node* node, engine::Vec2 point) {
    if (node->position().distance(point) < 0.01f) return testing::AssertionSuccess();
    return testing::AssertionFailure() << "it is at " << testing::PrintToString(node->position());
}

/// The first code with that resource code; 0 for none.
inline int codeOf(const std::map<int, MAP_ITEM_INFO>& codes, const std::string& resCode) {
    for (const auto& [code, names] : codes) {
        if (names.resCode == resCode) return code;
    }
    return 0;
}

/// A battlefield without a battle: the test places the fighters and plays the playback's part.
struct Field : Stage {
    explicit Field(engine::Window::Mode mode = engine::Window::Mode::None) : Stage(mode) {
        setSpeed(1);
        show(ground);
        std::filesystem::create_directories(folder() + "res");
        for (const char* sheet : {"war_share.plist", "pao_she_wu_0.plist", "keep_buff_0.plist"}) {
            engine::FrameCache::instance().addSheet(sheet);
        }
    }
    ~Field() { setSpeed(1); }

    /// 1, 2 or 4 times as fast; 0 skips.
    static void setSpeed(int factor) {
        GlobalFunction::setCurFightingUnitTime(factor);
        GlobalFunction::setCurSettleUnitTime(factor);
    }
    void write(const std::string& file, const std::string& text) { std::ofstream(folder() + "res/" + file) << text; }

    /// Puts a fighter on his slot, with 1000 HP.
    Fighter* place(Fighter* fighter) {
        ground->addChild(fighter);
        fighter->setPosition(fighter->homePoint());
        fighter->createBlood(1000);
        return fighter;
    }
    Fighter* general(int code, int slot, int skill = 0) {
        const GeneralModule record{.generalCode = code, .tecCode = skill};
        return place(GeneralWarCreateFactory::createGeneral(&record, slot));
    }
    /// A fighter of that file. The frames "f0" to "f9" are loaded.
    Fighter* dummy(int slot, const std::string& file = kDummy, const std::string& name = "dummy") {
        for (int i = 0; i < 10; ++i) {
            const std::string frame = "f" + std::to_string(i);
            auto& cache = engine::FrameCache::instance();
            if (!cache.frame(frame)) cache.addFrame(frame, engine::make<engine::SpriteFrame>());
        }
        write(name + ".xml", file);
        return place(Fighter::create({.resCode = name, .slot = slot}));
    }
    /// Which of them a sprite shows; -1 for none.
    static int frameOf(const engine::Sprite* sprite) {
        for (int i = 0; i < 10; ++i) {
            if (engine::FrameCache::instance().frame("f" + std::to_string(i)) == sprite->frame()) return i;
        }
        return -1;
    }

    /// Asks a fighter for an event and runs it where the playback would. Returns the action.
    static ActionRef start(Fighter* fighter, WAR_ACTION_EVENT code, Fighter* other = nullptr,
                           const EventData& data = {}) {
        const bool struck =
            code == WAR_EVENT_RECIEVE_HIT || code == WAR_EVENT_TEK_RECIEVE_HIT || code == WAR_EVENT_PROTECT;
        const Fighters him{fighter}, others{other ? other : fighter};
        const ActionRef action = fighter->DoSomeThing(code, struck ? others : him, struck ? him : others, data);
        if (action) nodeFor(fighter, code)->run(action);
        return action;
    }
    static engine::Node* nodeFor(Fighter* fighter, WAR_ACTION_EVENT code) {
        switch (code) {
            case WAR_EVENT_THROW:
            case WAR_EVENT_TEK_THROW:
                return fighter->throwSprite;
            case WAR_EVENT_MOVE_ANIMATION:
            case WAR_EVENT_MOVE_ANIMATION_BACK:
            case WAR_EVENT_ATTACK:
            case WAR_EVENT_TEK_ATTACK:
            case WAR_EVENT_RECIEVE_HIT:
            case WAR_EVENT_TEK_RECIEVE_HIT:
            case WAR_EVENT_ADD_BUFF:
            case WAR_EVENT_PROTECT:
                return fighter->actionBody;
            default:
                return fighter;
        }
    }

    /// The posts since the last call.
    int takePosts() { return std::ranges::count(std::exchange(posts, {}), news::kWarPlayNext, &Post::notice); }
    /// Plays on up to the next post. Returns the seconds that took, a few frames more than the actions last.
    float finish() {
        int count = 0;
        for (; takePosts() == 0 && count < 600; ++count) frames(1);
        EXPECT_LT(count, 600) << "nothing was posted";
        return count / 60.0f;
    }
    /// The sounds since the last call.
    std::vector<std::string> takeSounds() {
        std::vector<std::string> files;
        for (const auto& sound : std::exchange(sounds, {})) files.push_back(sound.file);
        return files;
    }

    static constexpr const char* kDummy = R"(<f move_offset="20">
        <await><f value="f0"/></await>
        <move><f value="f1"/></move>
        <back><f value="f2"/></back>
        <buzhen><f value="f3" time="0.5"/></buzhen>
        <underfire><f value="f4" time="0.8"/></underfire>
        <paoshewu_pu><f value="f9"/></paoshewu_pu>
        <commonattack main="1"><a><f value="f5" time="0.1"/><f value="f6" time="0.2"/><f value="f7" time="0.3"/></a>
        </commonattack>
        <technicalattack main="1"><a><f value="f8" time="0.4"/><f value="f6" time="0.2"/><f value="f7" time="0.5"/></a>
        </technicalattack></f>)";
    const engine::Ref<engine::Layer> ground = engine::Layer::create();
};

/// How far `Field::finish` may lie from the length of an action.
constexpr float kFewFrames = 0.07f;
using Sounds = std::vector<std::string>;
