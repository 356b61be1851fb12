#pragma once

#include <array>
#include <vector>

#include "game/Game.h"
#include "uiCommon/modelwindow/UIModelLayer.h"
#include "uiLogin/sceneHome/items/GiftItemInfo.h"
#include "uiLogin/sceneHome/items/SilkBag.h"

/// The lottery: an ordinary silk bag for silver and an advanced one for gold, each opened once or ten times, and now
/// and then for free. The prizes are drawn here and told to the server; price and prizes are booked when it agrees.
///
/// It leads a newcomer through guide steps 901 to 903, and closes by its button only.
class JinnangLayer : public UIModelLayer {
public:
    static engine::Ref<JinnangLayer> create() { return built(&JinnangLayer::init); }

private:
    /// The widgets of one bag.
    struct JinnangInfo {
        engine::Found<engine::Widget> free;
        engine::Found<engine::Text> goldNum;
        engine::Found<engine::Text> freeStatu;
        engine::Found<engine::Widget> open;

        void show(bool isFree, const std::string& status) const;
    };

    bool init();
    void initBag(int bagKind);
    void onEnter() override;
    void beforeDraw() override { updataSta(); }
    void updataSta();
    JinnangInfo& bag(int bagKind) { return bagInfos_[bagKind == kAdvancedBag ? 1 : 0]; }

    void clickOpenJinnang(engine::Widget* button);
    void clickOpenTenJinnang(engine::Widget* button);
    /// Says so when the player can't pay.
    static bool canPay(int bagKind, int price);
    void send(int bagKind, int drawType, bool paid, int price, const std::vector<GiftItemInfo>& prizes);
    void openJinnangCB(int bagKind, int price, const std::vector<GiftItemInfo>& prizes, const FullMessage& reply);

    void updateGuide() { showGuidLayer(); }
    void showGuidLayer();
    void repeatLesson();
    void closeJinnagActLayer();

    std::array<JinnangInfo, 2> bagInfos_;
};
