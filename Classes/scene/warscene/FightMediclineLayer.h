#pragma once

#include <vector>

#include "uiCommon/modelwindow/UIModelLayer.h"

/// Offers the two potions of a pair (`kPotions`) before a fight. One is chosen and drunk; one that the bag lacks is
/// bought first. The window closes without waiting for the server: the battle hears `news::kBuffsChanged` when the
/// potion works.
class FightMediclineLayer : public UIModelLayer {
public:
    static engine::Ref<FightMediclineLayer> create() { return built(&FightMediclineLayer::init); }

    /// Shows that pair, 0 to 2. What was chosen stays chosen.
    void initInfo(int kind);

private:
    struct Item_pro {
        engine::Found<engine::ImageView> back;  // its tag is the potion's code
        engine::Found<engine::ImageView> icon;
        engine::Found<engine::Text> number;
        engine::Found<engine::Text> name;
        engine::Found<engine::Text> percent;
        engine::Found<engine::Text> attribute;
    };

    bool init();
    void addItem(const char* name);
    void clickPro(engine::Widget* sender, engine::TouchCode code);
    void openBuyLayer(engine::Widget* sender, engine::TouchCode code);
    void clickOk(engine::Widget*, engine::TouchCode code);
    void notifRef() { initInfo(potionKind_); }
    void showNewGuide();

    std::vector<Item_pro> potionItems_;
    int selectedCode_ = 0;  // 0: none
    int potionKind_ = 0;
};
