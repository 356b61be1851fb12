/*
 * Offers the faces of the die as buttons; a tap posts the face, spends one prop and closes the
 * window.
 */
#include "uiLogin/sceneHome/street/ControlDevilBoneLayer.h"

#include "base/News.h"
#include "game/Game.h"
#include "platform/PlatFormDataWatch.h"
#include "uiLogin/sceneHome/street/StreetBoard.h"

bool ControlDevilBoneLayer::showDevilsBones() {
    if (!loadLayout("remoteDice.csb")) return false;
    for (const auto& face : find("main")->children()) {
        // The tag is the face's value; children without a positive tag don't react.
        if (face->tag() > 0) onReleased(face->name(), &ControlDevilBoneLayer::onSelectedDevil);
    }
    return true;
}

void ControlDevilBoneLayer::onSelectedDevil(engine::Widget* face) {
    playLordVoice("role_nan_shaizi.mp3", "role_nv_shaizi.mp3");
    engine::notify(news::kFaceChosen, face->tag());
    // The reply goes to the game, because this window removes itself next.
    game()->propUsed(kRemoteDiceProp, 1, {game(), &GameService::revPropUsed});
    remove();
    PlatFormDataWatch::onEvent("遥控骰子次数");
}
