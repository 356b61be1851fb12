#pragma once

#include <string>

#include "net/Message.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

struct GeneralModule;
struct SkillCfgInfo;

/// Raises a general's own skill for material and silver; its present and its next level stand side by side. The upgrade
/// holds at once, whatever the server answers.
class GeneralPromoteLayer : public UIModelLayer {
public:
    static engine::Ref<GeneralPromoteLayer> create(GeneralModule* general) {
        return built(&GeneralPromoteLayer::init, general);
    }
    /// What the skill does at that level; each value stands between two "&".
    static std::string initIntInfo(const SkillCfgInfo& skill, int level);

private:
    bool init(GeneralModule* general);
    void styleTexts();
    void updateLayer();
    void showBox(const char* name, int level, int chance);
    void shengji_event(engine::Widget* sender, engine::TouchCode code);
    void generalLevupNetBack(engine::Node*, const FullMessage&) {}
    void showNewGuide();

    GeneralModule* general_ = nullptr;
    const SkillCfgInfo* skill_ = nullptr;  // null when the table lacks it: nothing can be raised then
};
