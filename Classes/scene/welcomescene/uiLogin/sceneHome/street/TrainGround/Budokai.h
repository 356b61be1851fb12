#pragma once

#include <array>

#include "uiLogin/sceneHome/street/TrainGround/TrainGround.h"

/// The training ground during a tournament: the bracket, as it stood when the page opened. One of the final eight opens
/// the bet on him; a later place replays the match that filled it.
class Budokai : public TrainGround {
public:
    static engine::Ref<Budokai> create() { return built(&Budokai::init); }
    /// Where that role stands among the final eight, or -1.
    static int getTheFinal8Index(std::uint64_t roleId);

    void updateData() override { _initPlayers(); }
    /// Switches the bets; replays stay.
    void setAllBtnEnabled(bool enabled) override;

private:
    bool init();
    void _initPlayers();
    /// Null for an empty place and for somebody who isn't among the eight.
    static const THE_FINAL_8* _getPlayerTheFinal8Info(std::uint64_t roleId);
    /// False when the place stays empty.
    bool showPlace(engine::Widget& button, std::uint64_t roleId, std::uint64_t reportId);
    void showWinners(const char* group, int places, const std::vector<THE_FINAL_4>& matches);
    /// Calls the empty places among the eight a bye.
    void _checkPlayerAfterChampion();
    bool _isClickTheFinal8(const engine::Widget* button) const;
    void clickReplay(engine::Widget* sender, engine::TouchCode code);
    void clickRule();

    std::array<engine::Found<engine::Widget>, 8> finalEight_;
};
