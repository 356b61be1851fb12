#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/ui/Widget.h"

/// The row of tab buttons of a window, which derives from it.
class TabSwitch {
public:
    struct Tab {
        const char* button;  // names in the layout, and the files of the title picture
        const char* normalTitle;
        const char* chosenTitle;
        const char* title = "tabName";
    };
    /// The whole set-up for tabs of the usual look. The handler gets the released button, whose tag is its index.
    void initTabs(const engine::Node* window, std::span<const Tab> tabs,
                  const engine::Callback<engine::Widget*>& handler);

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
