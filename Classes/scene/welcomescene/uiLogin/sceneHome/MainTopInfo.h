#pragma once

#include <string>

#include "engine/node/Layer.h"
#include "engine/ui/Text.h"

class UIModelLayer;

/// The bar at the top of the home screen and the street: who the player is and what he has, always up to date, and the
/// buttons to buy more. Reports coins and level to analytics.
class MainTopInfo : public engine::Layer {
public:
    /// One window at a time is open over the bar's screen; it has this tag.
    static constexpr int kWindowTag = 50001;

    static engine::Ref<MainTopInfo> create() { return engine::make<MainTopInfo>(); }
    /// Builds the bar from a layout.
    void readJson(const std::string& layout);
    /// Leaves only what the street needs.
    void hideButtn();

protected:
    /// Binds the widgets below `m_topRoot`.
    void initTopinfoControl();
    /// Whether a hub window is open here or over the running scene.
    bool hasWindow() const { return hasChild(kWindowTag); }
    /// Whether this layer or the running scene has a child with that tag.
    bool hasChild(int tag) const;
    void clickJinnang(engine::Widget* sender, engine::TouchCode code);

    void onEntered() override;
    void beforeDraw() override;

    engine::Found<engine::Widget> m_topRoot;

private:
    void clickBuyBtn(engine::Widget* sender, engine::TouchCode code);
    void clickResBtn(engine::Widget* sender, engine::TouchCode code);
    void clickBuySilver(engine::Widget* sender, engine::TouchCode code);
    void clickBuytili(engine::Widget* sender, engine::TouchCode code);
    void clickBuyjunling(engine::Widget* sender, engine::TouchCode code);
    void clickPlayerAva(engine::Widget* sender, engine::TouchCode code);
    void clickSevenGift(engine::Widget* sender, engine::TouchCode code);
    void clickNotice(engine::Widget* sender, engine::TouchCode code);
    void clickAdvise(engine::Widget* sender, engine::TouchCode code);
    void open(UIModelLayer* window, int z = 0);
    void updateTime(float);

    /// A coin as the bar shows it.
    struct Coin {
        const char* name;  // for analytics
        engine::Found<engine::Text> label;
        int last = -1;
    };
    /// False when the label shows that amount already.
    bool updateCoin(Coin& coin, int balance);
    void updateSevenGift();
    void updateLevel();
    void updateExp();

    engine::Found<engine::Widget> top_;
    engine::Found<engine::Widget> jinnang_;
    engine::Found<engine::Widget> gift_;
    engine::Found<engine::Widget> avatar_;
    engine::Found<engine::ImageView> face_;
    engine::Found<engine::Text> levelNum_;
    engine::Found<engine::Widget> barMid_;
    engine::Found<engine::Text> junLingNum_[2];  // there are, at most
    engine::Found<engine::Text> tiliNum_[2];
    Coin silver_{"银币", {}};
    Coin gold_{"金元宝", {}};
    int m_lastLevel = -1;
    int m_lastExp = -1;
};
