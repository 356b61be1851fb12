#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// Name, level and story of anybody's general, for as long as his picture is held. It stands on the point where the
/// caller puts it, and the caller takes it away:
///
///     const auto tips = GeneralTipsLayer::create(code, level);
///     tips->setPosition(picture->worldPosition());
///     scene->addChild(tips, kMessageZ);
///     scene->removeChild(GeneralTipsLayer::kName);
class GeneralTipsLayer : public UIModelLayer {
public:
    /// The node name of each.
    static constexpr const char* kName = "GeneralTipsLayer";

    /// A code that the table lacks leaves the layout's texts.
    static engine::Ref<GeneralTipsLayer> create(int generalCode, int level) {
        return built(&GeneralTipsLayer::init, generalCode, level);
    }

private:
    bool init(int generalCode, int level);
    void initInfo(int generalCode, int level);
    void fitToStory();
};
