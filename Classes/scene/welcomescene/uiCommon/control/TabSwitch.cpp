#include "uiCommon/control/TabSwitch.h"

#include "uiCommon/modelwindow/Screen.h"

void TabSwitch::initTabs(const engine::Node* window, std::span<const Tab> tabs,
                         const engine::Callback<engine::Widget*>& handler) {
    std::vector<engine::Button*> buttons;
    std::vector<engine::ImageView*> titles;
    std::vector<std::string> normal, chosen;
    for (const Tab& tab : tabs) {
        const auto button = window->find<engine::Button>(tab.button);
        button->setTag(static_cast<int>(buttons.size()));
        onReleased(button, handler);
        buttons.push_back(button);
        titles.push_back(button->find<engine::ImageView>(tab.title));
        normal.push_back(tab.normalTitle);
        chosen.push_back(tab.chosenTitle);
    }
    initTabBtn(buttons, titles, "v1_tanchu_tab_normal.png", "v1_tanchu_tab_press.png");
    initTabName(normal, chosen);
}

void TabSwitch::initTabBtn(const std::vector<engine::Button*>& buttons, const std::vector<engine::ImageView*>& titles,
                           const std::string& normalButton, const std::string& chosenButton) {
    buttons_.assign(buttons.begin(), buttons.end());
    if (!titles.empty()) titles_.assign(titles.begin(), titles.end());
    normal_.button = normalButton;
    chosen_.button = chosenButton;
}

void TabSwitch::initTabName(const std::vector<std::string>& normal, const std::vector<std::string>& chosen) {
    normal_.titles = normal;
    if (!chosen.empty()) chosen_.titles = chosen;
}

void TabSwitch::switchTab(int index) {
    if (index < 0 || index >= static_cast<int>(buttons_.size())) return;
    const auto chosen = static_cast<std::size_t>(index);
    for (std::size_t i = 0; i < buttons_.size(); ++i) {
        const Look& look = i == chosen ? chosen_ : normal_;
        if (engine::Button* button = buttons_[i].get()) {
            button->setPictures(look.button);
            button->setZ(i == chosen ? 1 : 0);  // above its neighbours
        }
        if (i < titles_.size() && i < look.titles.size() && titles_[i]) titles_[i]->setPicture(look.titles[i]);
    }
}
