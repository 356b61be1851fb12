#pragma once

#include "game/Game.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

struct GeneralModule;

/// Refines a general's assist skill: each refining draws a candidate, which stands beside the present skill until the
/// player adopts it or draws again. The day's first ones are free, the others cost gold. Draws and adoptions hold at
/// once, whatever the server answers.
class GeneralSuccinctLayer : public UIModelLayer {
public:
    /// It asks the server for the free refinings at once, under the busy overlay.
    static engine::Ref<GeneralSuccinctLayer> create(GeneralModule* general) {
        return built(&GeneralSuccinctLayer::init, general);
    }
    /// Draws the code of an assist skill; never the given one.
    static int randomTenical(int candidate);

private:
    /// The widgets of one skill.
    struct succinctWidget {
        const char* frame;
        const char* name;
        const char* description;
    };
    static constexpr succinctWidget kPresent{"frame1", "name1", "miaoshuLeft"};
    static constexpr succinctWidget kCandidate{"frame2", "name2", "miaoshuRight"};

    bool init(GeneralModule* general);
    void initSkill();
    void updateSkillView(const succinctWidget& view, int skillCode);
    void celebrate(const succinctWidget& view, int skillCode, const char* analyticsEvent);
    void offerAdoption(bool offered);
    void showPrice();
    void revXilainTime(engine::Node*, const FullMessage& reply);

    void xilianEvent(engine::Widget*, engine::TouchCode code);
    void replaceEvent(engine::Widget*, engine::TouchCode code);
    void tihuanEvent(engine::Widget*, engine::TouchCode code);
    void showNewGuide();

    GeneralModule* general_ = nullptr;
    int freeCount_ = 0;
    bool guardsBestGrade_ = false;  // the last draw was one, neither adopted nor given up in this window
};
