#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// The remote dice: the player picks a face, which costs one of the prop and is posted with `news::kFaceChosen`.
class ControlDevilBoneLayer : public UIModelLayer {
public:
    static engine::Ref<ControlDevilBoneLayer> create() { return built(&ControlDevilBoneLayer::showDevilsBones); }

private:
    bool showDevilsBones();
    void onSelectedDevil(engine::Widget* face);
};
