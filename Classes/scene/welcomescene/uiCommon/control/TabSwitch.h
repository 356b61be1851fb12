#pragma once

#include <string>
#include <vector>

#include "engine/ui/Widget.h"

/// The row of tab buttons of a window, which derives from it.
class TabSwitch {
public:
    /// The title pictures stand on the buttons; an empty list keeps the former one.
    void initTabBtn(const std::vector<engine::Button*>& buttons, const std::vector<engine::ImageView*>& titles,
                    const std::string& normalButton, const std::string& chosenButton);
    /// The title pictures' files by tab; an empty second list keeps the former one.
    void initTabName(const std::vector<std::string>& normal, const std::vector<std::string>& chosen);
    /// Shows that tab as chosen and the others as not.
    void switchTab(int index);

private:
    struct Look {
        std::string button;
        std::vector<std::string> titles;
    };
    std::vector<engine::WeakRef<engine::Button>> buttons_;
    std::vector<engine::WeakRef<engine::ImageView>> titles_;
    Look normal_;
    Look chosen_;
};
