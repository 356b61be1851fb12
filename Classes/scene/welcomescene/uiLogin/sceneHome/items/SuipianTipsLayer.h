#pragma once

#include <string>

#include "uiCommon/modelwindow/UIModelLayer.h"

/// Where the fragments of a general come from: up to three sources, the first a link into the dungeon if a stage drops
/// them.
class SuipianTipsLayer : public UIModelLayer {
public:
    /// `held` and `needed` are numbers of fragments, as they are to be shown.
    static engine::Ref<SuipianTipsLayer> create(int generalCode, const std::string& name, const std::string& held,
                                                const std::string& needed) {
        return built(&SuipianTipsLayer::init, generalCode, name, held, needed);
    }

protected:
    /// After a fight that began at the link he holds more.
    void onEnter() override;

private:
    bool init(int generalCode, const std::string& name, const std::string& held, const std::string& needed);
    void initInfo(int fragmentCode);
    /// False when no stage drops them.
    bool showStageLink(int fragmentCode);
    void clickUrl(engine::Widget* link);

    int fragmentCode_ = 0;
    bool wasShown_ = false;
};
