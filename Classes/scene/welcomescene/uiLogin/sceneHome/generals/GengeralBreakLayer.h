#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

struct GeneralModule;

/// Celebrates a break-through: the general in his old and his new frame, and, row by row, what the grade brings. It is
/// made after his grade was raised, and changes nothing.
class GengeralBreakLayer : public UIModelLayer {
public:
    static constexpr const char* kFlashFrames[] = {"tupoSucc01.png", "tupoSucc02.png", "tupoSucc03.png",
                                                   "tupoSucc01.png"};

    static engine::Ref<GengeralBreakLayer> create(const GeneralModule* general) {
        return built(&GengeralBreakLayer::init, general);
    }

private:
    bool init(const GeneralModule* general);
    void showPortrait(const char* panel, const GeneralModule& general, int grade);
    void initShuXingDian(const GeneralModule& general);
    void showTime();
    void ShowBreakAction();
    void ShowBomPlist();

    std::size_t revealedRows_ = 0;
};
