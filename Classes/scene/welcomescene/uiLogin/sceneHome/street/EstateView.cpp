/*
 * Gathers the lookups, sums and drawing that the estate windows share. It keeps no state: figures
 * come from the game's records and the configuration, and the widgets are the caller's. The table
 * kProps ties a prop to its test and its effect, so windows can go through it by index or code
 * without knowing the props.
 */
#include "uiLogin/sceneHome/street/EstateView.h"

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "game/Game.h"
#include "scene/warscene/WarGloableFun.h"
#include "tool/CHouseInfoUtils.h"
#include "uiCommon/control/TextEffect.h"

using engine::ImageView;
using engine::Text;

namespace EstateView {

namespace {

constexpr engine::Color kBrown{114, 73, 26};
constexpr int kMerchant = 1;
constexpr std::size_t kGarrisonSlots = 5;

// The portrait is handed back so that showGarrison can tag it.
ImageView* showGeneral(const LOAD_GENERALS::DOWN_DATA& general, const engine::Node& slot) {
    const auto portrait = slot.find<ImageView>("icon");
    portrait->setPicture(WarGloableFun::getGenralNameByCode(general.generalCode));
    const auto level = slot.find<Text>("lv");
    level->setText(std::to_string(general.level));
    TextEffect::textAddStroke(level, {45, 27, 7}, TextEffect::kLight, 2);
    GlobalFunction::setGenerlFrame(general.hierarchy, slot.find<ImageView>("frame"), slot.find<ImageView>("lvBg"));
    return portrait;
}

}  // namespace

// A prop counts as in effect while its field is above 0, and its use raises that same field. The
// treasure bowl, for instance, adds 10 to earnRate, which earningsOf reads as ten percent more.
// The use changes the record it is given and tells nobody else.
const std::array<Prop, 3> kProps{{
    {2031, "build_prop_huweiquan.png", "hu_wei_quan.mp3", [](const EstateModule& estate) { return estate.flag > 0; },
     [](EstateModule& estate) { estate.flag = truncated<std::int8_t>(estate.flag + 5); }},
    {2011, "build_prop_jubaopen.png", "ju_bao_pen.mp3", [](const EstateModule& estate) { return estate.earnRate > 0; },
     [](EstateModule& estate) { estate.earnRate = limitedSum(estate.earnRate, 10); }},
    {2021, "build_prop_tongqiangtiebi.png", "tong_qiang_tie_bi.mp3",
     [](const EstateModule& estate) { return estate.valueB > 0; },
     [](EstateModule& estate) { estate.valueB = limitedSum(estate.valueB, 10); }},
}};

std::string Prop::picture() const { return GlobalFunction::getPropsImageName(code); }

const RoadInfo* tileOf(int estateCode) {
    return RoadUtils::shareInstance()->getBuildInfo(game()->getStreetID(), estateCode);
}

int hoursOf(const RoadInfo& tile) {
    // The hours hang on the type of building, so all estates of one type share them.
    EconoMycfgInfo economy;
    CHouseInfoUtils::shareInstance()->getHousInfo(tile.buildType, economy);
    return economy.occupyTime;
}

// The rate per minute times the minutes of an occupation, raised by the bonus. At 2 a minute for 8
// hours the base is 960; an earnRate of 25 makes that 1200. The merchant's 5 percent is added to
// the rate, not multiplied with it, and counts for estates that aren't the player's too. The
// fraction is cut off.
int earningsOf(const RoadInfo& tile) {
    // In single precision, as players know the figure; doubles give a coin more or less.
    const auto base = static_cast<float>(GlobalFunction::getEarchPerMin(tile.buildType) * hoursOf(tile) * 60);
    const EstateModule* own = game()->getEstateModuleByCode(tile.buildID);
    float bonus = own ? static_cast<float>(own->earnRate * 0.01) : 0;
    if (role()->figure == kMerchant) bonus = static_cast<float>(bonus + 0.05);
    return truncated<int>(base * (bonus + 1.0f));
}

void outline(Text* text) { TextEffect::textAddStroke(text, kBrown, TextEffect::kLight, 2); }

void stroke(Text* text) { TextEffect::textAddStroke(text, kBrown, TextEffect::kMedium, 2); }

void showLevel(const RoadInfo& tile, ImageView* house, ImageView* words) {
    const bool small = tile.buildType == 1;  // all others count as the second level
    house->setPicture(small ? "v1_shijian_dajie_fangchanyiji.png" : "v1_shijian_dajie_fangchanerji.png");
    words->setPicture(small ? "v1_shijian_dajie_tatle_yijishangpu.png" : "v1_shijian_dajie_tatle_erjishangpu.png");
}

// The news carries the code as text, hence the conversion. The window is the observer and is
// captured as a plain pointer.
void closeWhenLost(engine::Node* window, int estateCode) {
    engine::Notifications::instance().observe(news::kEstateLost, {window, [=](const engine::Payload& lost) {
                                                                      if (std::atoi(lost.text().c_str()) == estateCode)
                                                                          window->remove();
                                                                  }});
}

// Icons come in the order of kProps. Those of props not in effect keep the picture they have.
void showPropsInEffect(int estateCode, const std::array<ImageView*, 3>& icons) {
    const EstateModule* estate = game()->getEstateModuleByCode(estateCode);
    if (!estate) return;
    for (std::size_t i = 0; i < kProps.size(); ++i) {
        if (kProps[i].inEffect(*estate)) icons[i]->setPicture(kProps[i].picture());
    }
}

// Generals with a code below 1 are empty places. Codes 0, 12, 0, 7 fill wuJiang1 and wuJiang2,
// with the tags 1 and 3, and hide the other three. The tag therefore leads back into the given
// list, whereas the place in the result is the slot.
std::vector<engine::Widget*> showGarrison(const std::vector<LOAD_GENERALS::DOWN_DATA>& generals, engine::Node* list) {
    const auto slot = [list](std::size_t index) { return list->find(strFormat("wuJiang%zu", index + 1)); };
    std::vector<engine::Widget*> portraits;
    for (std::size_t i = 0; i < generals.size() && portraits.size() < kGarrisonSlots; ++i) {
        if (generals[i].generalCode < 1) continue;
        portraits.push_back(showGeneral(generals[i], *slot(portraits.size())));
        portraits.back()->setTag(static_cast<int>(i));
    }
    // Sets both states, so a list that was filled before can be filled again.
    for (std::size_t i = 0; i < kGarrisonSlots; ++i) slot(i)->setVisible(i < portraits.size());
    return portraits;
}

}  // namespace EstateView
