#pragma once

#include <string>
#include <vector>

#include "engine/ui/Widget.h"
#include "game/NotBuilt.h"

/// The row of tab buttons of a window, which derives from it. Stand-in: only logs.
class TabSwitch {
public:
    /// The title pictures stand on the buttons; an empty list keeps the former one.
    void initTabBtn(const std::vector<engine::Button*>&, const std::vector<engine::ImageView*>&,
                    const std::string& /*normalButton*/, const std::string& /*chosenButton*/) {
        notBuilt("TabSwitch::initTabBtn");
    }
    /// The title pictures' files by tab; an empty second list keeps the former one.
    void initTabName(const std::vector<std::string>& /*normal*/, const std::vector<std::string>& /*chosen*/) {
        notBuilt("TabSwitch::initTabName");
    }
    /// Shows that tab as chosen and the others as not.
    void switchTab(int) { notBuilt("TabSwitch::switchTab"); }
};
