#pragma once

#include <string>
#include <vector>

#include "engine/ui/Text.h"
#include "game/GameService.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// What the lord has: strength, prestige, generals, estates and what they earn. Sells the right to more estates and
/// leads to the gift codes.
class PlayMoreInfo : public UIModelLayer {
public:
    static engine::Ref<PlayMoreInfo> create() { return built(&PlayMoreInfo::init); }

    static int getBuildCnt();
    static int getGengeralCnt();
    /// Silver an hour from all estates on the lord's street.
    static int getBuildingLucreCnt();

    // For icons of the buffs in force. The layout has none.
    void initBuff();
    /// Whether the bag holds that prop.
    bool checkResNum(int code);
    /// Shows the prop with the sender's tag, or sells one.
    void clickUse(engine::Widget* sender, engine::TouchCode code);

protected:
    void beforeDraw() override;

private:
    bool init();
    void updateJson();
    void initRoleInfo();
    void initBuildMax();
    void refreshTime();

    void clickBuyEstateLimit();
    void clickOKBtn(engine::Widget* sender, engine::TouchCode code);
    void BuyEstateCallBack(engine::Node*, const FullMessage& reply);
    void touchDownAction();

    std::vector<engine::Ref<engine::ImageView>> buffIcons_;
    PropModule* chosenProp_ = nullptr;
    int protectionShown_ = 0;
    engine::Found<engine::Text> protection_;
};
