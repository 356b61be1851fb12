#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattlePosition.h"

#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattleEffect.h"

void EmbattlePosition::setPositionType(POSITION_TYPE type) {
    if (!node) return;
    EmbattleEffect::removeEffect(node);
    if (type == POSITION_SELECTED) EmbattleEffect::selectEmbattle(node);
}

std::string EmbattlePosition::getPointResKeyName() const {
    static constexpr const char* kDepths[] = {"hou", "zhong", "qian"};
    return number >= 1 && number <= 9 ? kDepths[(number - 1) % 3] : "zhong";
}
