#pragma once

#include <cstdint>

#include "scene/warscene/WarTypes.h"
#include "uiCommon/modelwindow/LayerRegTouchEven.h"

/// The battle. The server decides every fight; this scene asks for it and plays its report.
///
///     if (const auto battle = WarScene::scene(WAR_TYPE_STAGE, 110101)) Director::instance().push(battle);
///
/// The opener hears how it went: "notify_sub_jun_ling" with the stars of a stage, "occupyBuild" when an estate is
/// won, and "modifyExitWar" when the scene is about to be popped.
class WarScene : public LayerRegTouchEven {
public:
    static constexpr int kSceneTag = 101;
    static constexpr std::int64_t kTutorialId = 110100;

    /// A scene for the caller to push; null while another battle is open.
    ///
    /// | Type            | id               | a    | b               | c            |
    /// |-----------------|------------------|------|-----------------|--------------|
    /// | rob, occupy     | the estate's lord| toll | silver in stock | estate code  |
    /// | stage, tutorial | stage code       |      |                 |              |
    /// | spar            | the friend       |      |                 |              |
    /// | replays         | the report       |      |                 |              |
    /// | champion        | 0                |      | challenges left | the champion |
    static engine::Ref<engine::Scene> scene(WAR_TYPE type, std::int64_t id, int a = 0, int b = 0, std::uint64_t c = 0);

    /// Lets the ground run a fighter's shake; null does nothing.
    void notifyWarShaky(engine::Node* sender, const engine::Ref<engine::Action>& shake);
};
