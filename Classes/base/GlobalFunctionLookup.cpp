/*
 * Turns numeric codes of generals, items, skills and rewards into picture names and words, and
 * answers a few yes-or-no questions about the role. Much of it reads the digits of a code: the
 * first digit of a general's code picks the v1_leitai_guo picture, and a fragment's code contains
 * its general's.
 */
#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/ItemCode.h"
#include "data/DataService.h"
#include "engine/ui/Widget.h"
#include "game/GameService.h"
#include "scene/warscene/WarGloableFun.h"
#include "tool/AllGeneralCfgUtils.h"
#include "tool/HierarchyCfgUtils.h"
#include "tool/PropsInfoUtils.h"

std::string GlobalFunction::getSkill2PNGNameByCode(int skillCode) {
    // Only the last two digits count: 4123 gives skill223.png, where the first 2 belongs to the
    // name.
    return skillCode < 4000 ? std::string() : strFormat("skill2%02d.png", (skillCode - 4000) % 100);
}

// Cuts digits off the end until the first is left: 3012 gives 3.
int GlobalFunction::getGeneralsPosition(int generalCode) {
    while (generalCode >= 10) generalCode /= 10;
    return generalCode;
}

std::string GlobalFunction::getGuobiePng(int generalCode) {
    switch (getGeneralsPosition(generalCode)) {
        case 1:
            return "v1_leitai_guo_qun.png";
        case 2:
            return "v1_leitai_guo_wei.png";
        case 4:
            return "v1_leitai_guo_wu.png";
        default:
            return "v1_leitai_guo_shu.png";
    }
}

// Writes star only when the rank has a row and never touches the last argument, so the caller must
// set both beforehand.
void GlobalFunction::getGeneralStar(int rank, int& star, int&) {
    if (const auto* row = HierarchyCfgUtils::shareInstance()->getCurrentHierarchyCfgInfo(rank))
        star = row->hierarchyLevel;
}

bool GlobalFunction::isGeneralTupo(int rank, int generalCode) {
    const auto* next = HierarchyCfgUtils::shareInstance()->getCurrentHierarchyCfgInfo(rank + 1);
    // A rank with no next row gives false. For general 1012 the pieces are counted under item
    // 10120.
    return next && GameService::getInstance()->getPropCnt(fragmentOfGeneral(generalCode)) >= next->needPatch;
}

std::string GlobalFunction::getPropsQuality(int itemCode) {
    if (isFragment(itemCode)) return "v1_suipian.png";
    const PropsInfo* item = PropsInfoUtils::shareInstance()->getcontent(itemCode);
    // Picture numbers are one above the quality; an unknown item gets picture 1, like quality 0.
    return strFormat("v1_cailiaodaoju_%d.png", item ? item->quality + 1 : 1);
}

std::string GlobalFunction::getPropsImageName(int itemCode) {
    if (!isFragment(itemCode)) return strFormat("props%d.png", itemCode);
    return "avatar_" + WarGloableFun::getInstance()->getGeneralResCode(generalOfFragment(itemCode)) + ".png";
}

std::string GlobalFunction::getStringByType(int rewardType, int code) {
    static constexpr const char* kWords[] = {"",     "武将", "",     "经验",       "武将经验", "银币",
                                             "元宝", "威望", "体力", "增减益效果", "军令"};
    // Type 2 is settled here by the item's code, so its slot in kWords is never read.
    if (rewardType == 2) {
        if (!PropsInfoUtils::shareInstance()->getcontent(code)) return {};
        return isFragment(code) ? "碎片" : "道具";
    }
    return rewardType >= 0 && rewardType < static_cast<int>(std::size(kWords)) ? kWords[rewardType] : "";
}

std::string GlobalFunction::getDescription(int rewardType, int code, int) {
    if (rewardType == 1) return AllGeneralCfgUtils::shareInstance()->getGeneralCfgByCode(code)->name;
    const PropsInfo* item = rewardType == 2 ? PropsInfoUtils::shareInstance()->getcontent(code) : nullptr;
    return item ? item->name : std::string();
}

void GlobalFunction::setHeadPic(engine::Widget* widget, std::int8_t sex) {
    auto* image = dynamic_cast<engine::ImageView*>(widget);
    // A widget that is null or no ImageView, or another sex value, changes nothing.
    if (image && (sex == 1 || sex == 2)) image->setPicture(sex == 1 ? "v1_man.png" : "v1_woman.png");
}

bool GlobalFunction::checkFreeJinnag() {
    const GameRoleModule* role = DataService::getInstance()->getGameRole();
    // The first kind needs both time 0 and a count left; for the second, time 0 is enough.
    return (role->free_jinnang_time == 0 && role->free_jinnang_count > 0) || role->second_jinnang_time == 0;
}

bool GlobalFunction::IsNeedNewGuid() { return DataService::getInstance()->getGameRole()->guide_step < 1; }

std::string GlobalFunction::getStringByZoneAndRoleId() {
    return strFormat("zone%lld.", static_cast<long long>(DataService::getInstance()->getGameRoleID()));
}
