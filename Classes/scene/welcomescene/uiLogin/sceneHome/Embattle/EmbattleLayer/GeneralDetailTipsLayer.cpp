/*
 * Copies a general's values into the text fields of a floating note, which is built once and then
 * refilled by each `ShowTips`.
 */
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/GeneralDetailTipsLayer.h"

#include "base/Format.h"

bool GeneralDetailTipsLayer::init() {
    loadLayout("WuJiangTips.csb");
    floatOnly();
    // The layer takes the note's own size, so that a caller can place it by its box.
    setSize(find("WuJiangTips")->size());
    return true;
}

void GeneralDetailTipsLayer::ShowTips(const GeneralModule* general) {
    // The keys are node names in the layout and must match it exactly; each value is text already.
    const std::pair<const char*, std::string> texts[] = {
        {"TextArea_82", general->name},
        {"TextArea_82_0", strFormat("Lv.%d", general->level)},
        {"TextArea_79_3_0", general->skillName},
        {"TextArea_79_3_2", std::to_string(general->attack)},
        {"TextArea_79_3_0_1", std::to_string(general->blood)},
        {"TextArea_79_3_2_0", std::to_string(general->defense)},
        {"TextArea_79_3_0_1_0", std::to_string(general->crit)},
        {"TextArea_79_3_2_0_0", std::to_string(general->dodge)},
        {"TextArea_79_3_0_1_0_0", std::to_string(general->speed)},
    };
    for (const auto& [name, text] : texts) find<engine::Text>(name)->setText(text);
    setVisible(true);
}

void GeneralDetailTipsLayer::CloseTips() {
    setPosition(-600, -600);
    setVisible(false);
}
