#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

struct RoadInfo;

/// Base of the panels that tell what an estate brings the player, and for how long. Only the close button closes them.
class EventHouseCommon : public UIModelLayer {
protected:
    /// False when the layout is missing.
    bool initHouse(int estateCode, std::string_view layout);
    /// Shows the countdowns of the player's estate, if it is his.
    void refreshTime();
    /// Protection and occupation as they are on the day an estate is won.
    void showFullTimes();
    void beforeDraw() override;

    int estateCode() const { return estateCode_; }
    /// As of the last `refreshTime`; -1 when the estate isn't the player's.
    int occupationSeconds() const { return occupation_.seconds; }

private:
    struct Countdown {
        engine::Found<engine::Text> text;
        int seconds = -1;  // what it shows

        void show(int now);
    };

    void showFigures(const RoadInfo& tile);

    int estateCode_ = 0;
    Countdown protection_;
    Countdown occupation_;
};
