#pragma once

#include <string>
#include <vector>

#include "data/GeneralModule.h"
#include "engine/node/Sprite.h"

/// Both mean the idle loop.
enum EMBATTLE_GENERAL_TYPE : int { EMBATTLE_GENERAL_AWAIT = 0, EMBATTLE_GENERAL_MOVE = 1 };

/// A general who only idles, in the frames that "CODE.xml" lists from the sheet "CODE.plist". Without frames he stands
/// still.
class EmbattleGeneral : public engine::Sprite {
public:
    static engine::Ref<EmbattleGeneral> create(const GeneralModule* general);
    /// Starts the idle loop anew.
    void setMode(EMBATTLE_GENERAL_TYPE mode);

private:
    void getAwaitImage();
    void initAction();

    const GeneralModule* general_ = nullptr;
    std::vector<std::string> awaitFrames_;
    engine::Ref<engine::Action> await_;
};
