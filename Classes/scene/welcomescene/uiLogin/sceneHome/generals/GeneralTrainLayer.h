#pragma once

#include <array>

#include "net/Message.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

struct GeneralModule;

/// The page on which a general gains levels and grades.
///
/// Training: the player picks material and sees what it would bring; nothing is booked until the server has agreed.
/// Break-through: fragments and silver raise the grade at once, whatever the server answers.
class GeneralTrainLayer : public UIModelLayer {
public:
    static engine::Ref<GeneralTrainLayer> create() { return built(&GeneralTrainLayer::init); }
    /// Shows a general, with no material picked.
    void initInfo(GeneralModule* general);

protected:
    /// Also after a fight that began at the tips of a fragment.
    void onEnter() override;
    /// It is a page: a tap beside it is the window's business.
    bool onTouchBegan(const engine::Touch&) override { return false; }

private:
    using Picked = std::array<int, 3>;  // pieces of each material
    /// What the picked material would do; a copy goes with the request and is booked by its reply.
    struct Training {
        int generalCode = 0;
        Picked picked{};
        int gain = 0;  // experience
        int levelCap = 0;
        int price() const;
        /// Gives the level that he reaches, and leaves in `exp` what he has beyond it.
        int computerLvWithExp(int level, int& exp) const;
        void book() const;
    };

    bool init();
    void showGuidLayer();
    void clickGuide(engine::Widget*, engine::TouchCode);

    // Training.
    void initXunlian();
    engine::Found<engine::Widget> partOfSlot(int slot, const char* name) const;
    /// The experience in the picked material, all of it taken at that level.
    int countJingyan(int level) const;
    Training training() const;
    int projectedLevel() const;
    void updateValue();
    void updatePizhiAdd();
    void showSlot(int slot);
    void updateXulianStd(int slot);
    void clBtnAddEvent(engine::Widget* icon, engine::TouchCode code);
    void addCailiao(int slot);
    void clBtnRemoveEvent(engine::Widget* button, engine::TouchCode code);
    void removeCailiao(int slot);
    void stopPicking();
    /// Tells the player when it is so.
    bool isWujiangLvMax() const;
    void xunlianEvent(engine::Widget*, engine::TouchCode code);
    void recCBGeneralTrain(const FullMessage& reply, const Training& sent);

    // Break-through.
    void initTupo();
    void updateTupo();
    void tupoEvent(engine::Widget*, engine::TouchCode code);
    void clickGenImg();

    GeneralModule* general_ = nullptr;
    Picked picked_{};
    int levelCap_ = 0;
    bool pulseStarted_ = false;
};
