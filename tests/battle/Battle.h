#pragma once

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/input/Input.h"
#include "scene/warscene/GeneralWarSprite.h"
#include "scene/warscene/WarScene.h"
#include "support/Player.h"
#include "support/Popup.h"

using Fighter = GeneralWarSprite;
using loopback::Report;

constexpr int kFirstStage = 110101;
constexpr int kGuanYu = 3001, kZhaoYun = 3002, kZhangFei = 3003, kLiuBei = 3004;
constexpr int kTurban = 5101;  // an enemy

/// A lord who is done with the guide, and the battle that he has open. Zhang Fei stands on his first cell.
class Battle {
public:
    explicit Battle(Session& session);

    // --- Before it ---
    /// Gives him these generals, and with `cells` a formation of them.
    void recruit(const std::vector<int>& generals, const std::array<int, 9>& cells = {kZhangFei});
    /// Of all stages up to that one.
    void setStars(int lastStage, int stars);
    /// Pushes the scene and runs its first frame.
    void push(WAR_TYPE type, std::int64_t id, int a = 0, int b = 0, std::uint64_t c = 0);
    /// The same, up to the moment when the buttons show.
    void open(WAR_TYPE type = WAR_TYPE_STAGE, std::int64_t id = kFirstStage, int a = 0, int b = 0, std::uint64_t c = 0);
    /// These two find their enemy as the street does.
    void attackEstate(WAR_TYPE type);
    void challengeChampion();
    /// The server's own lords.
    std::vector<std::uint64_t> rivals();
    /// What the server answers to the next fight of a stage, or the next replay.
    void prepare(const Report& report);
    /// Opens the replay of that report.
    void watch(const Report& report);

    // --- In it ---
    /// Presses start and waits for the banner.
    void start();
    /// Runs frames as fast as they go. False, and a failure, when the battle's longest time has passed in vain.
    bool playUntil(const std::function<bool()>& condition);
    /// Up to the result screen, or to the frame in which a replay says that it leaves.
    bool playOut();
    /// What a button of the result screen does once that has flown off.
    void choose(engine::Notice notice);
    /// Waits for the opener's scene.
    void comeBack();

    // --- What shows ---
    Fighter* fighter(int slot) const { return war->GetChildeByPosition(slot); }
    Fighters fighters() const;
    int enemySlot() const { return fighters().back()->slot; }
    engine::Node* result() const { return war->child(WarScene::kResultTag); }
    bool shows(const std::string& text) const { return stage.driver.find("\"" + text + "\"") != nullptr; }
    int posted(engine::Notice notice) const { return std::ranges::count(stage.posts, notice, &Stage::Post::notice); }
    std::size_t sent(int command);
    /// Everybody is to be seen, idle and on his place.
    void expectAllAtHome() const;

    Session& session;
    Stage& stage = session.stage;
    engine::Scene* const opener = stage.scene();
    engine::WeakRef<WarScene> war;
    float frameSeconds = 1.0f / 30;  // of `playUntil`
};

/// Zhang Fei against one enemy, 1000 HP each, three stars; the steps are the caller's.
Report duel(int enemySlot = 9);

template <engine::Window::Mode mode>
struct OwnSession {
    Session own{mode};
};
template <engine::Window::Mode mode = engine::Window::Mode::None>
struct BattleTest : testing::Test, private OwnSession<mode>, Battle {
    BattleTest() : Battle(this->own) {}
};

/// Where the middle of a node is in the window.
inline engine::Vec2 centreOf(const engine::Node* node) { return node->toWorld(middleOf(node)); }
