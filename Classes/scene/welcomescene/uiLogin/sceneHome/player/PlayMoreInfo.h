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

    /// Shows the buffs in force on the icons, as far as there are any. The layout has none.
    void initBuff();
    bool checkResNum(int code);
    void clickUse(engine::Widget* sender, engine::TouchCode code);

    std::vector<engine::Ref<engine::ImageView>> buffIcons_;
    PropModule* chosenProp_ = nullptr;
    int protectionShown_ = 0;
    engine::Found<engine::Text> protection_;
};
