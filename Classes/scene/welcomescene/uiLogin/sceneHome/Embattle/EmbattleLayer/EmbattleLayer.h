#pragma once

#include <vector>

#include "tool/tool_war/SealTypes.h"
#include "uiCommon/modelwindow/UIModelLayer.h"
#include "uiLogin/sceneHome/SceneHome.h"

/// The formations. Stand-in: an empty window.
class EmbattleLayer : public UIModelLayer {
public:
    static engine::Ref<EmbattleLayer> create() { return built(&EmbattleLayer::init); }

    /// Fills the nine cells with the role's stored formation. False for a list of more than nine.
    static bool cloneEmbattleSetting(EMBATTLE_MODE mode, std::vector<Embattle_Set>* sets);
    /// Whether the nine cells differ from it in a general or in the kind of a seal.
    static bool isNeedEmbattleSetting(const std::vector<Embattle_Set>& sets, EMBATTLE_MODE mode);

protected:
    void onExit() override {
        if (auto* home = dynamic_cast<SceneHome*>(parent())) home->setButtonEnable(true);
        UIModelLayer::onExit();
    }

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
