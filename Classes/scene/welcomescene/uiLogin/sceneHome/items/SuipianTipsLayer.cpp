/*
 * Tells where a general's fragments can be had by searching the client's tables. init turns the
 * general's code into a fragment code; initInfo then shows the first stage that drops it as a link
 * and fills the remaining lines with other sources. The link carries the stage's code as its tag,
 * and clickUrl opens the dungeon with it.
 */
#include "uiLogin/sceneHome/items/SuipianTipsLayer.h"

#include <algorithm>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/ItemCode.h"
#include "game/Game.h"
#include "tool/ChaptersInfoUtils.h"
#include "tool/GropWuJiang.h"
#include "uiLogin/sceneHome/fuben/UIFuben.h"
#include "uiLogin/sceneHome/items/ItemSources.h"

using engine::Text;

namespace {

constexpr const char* kLines[] = {"bottomBar11note", "chengjiu", "jinnang"};
constexpr int kChapterBase = 10;  // the table counts its chapters from 11

/// Fragments that are given out where no table of the client shows it.
const struct {
    const char* text;
    std::vector<int> fragments;
} kFixedRewards[] = {
    {"驿站跑商;", {10070, 20070}},
    {"排行榜奖励;", {10060, 20040, 30010}},
    {"成就奖励;", {40090, 30030, 30020, 10100}},
    {"校场奖励;", {10010, 20030}},
};

struct Drop {
    int chapter = 0;
    const SectionsInfo* stage = nullptr;
};

// Goes through the chapters in table order and stops at the first stage whose rewards hold the
// fragment. The stage returned points into the table and is no copy; null means that no stage
// drops the fragment. A chapter numbered 13 in the table comes back as 13 - 10 = 3.
Drop firstDrop(int fragmentCode) {
    for (const ChaptersInfo& chapter : *ChaptersInfoUtils::shareInstance()->getData()) {
        for (const PointInfo& point : chapter.points) {
            for (const SectionsInfo& stage : point.sections) {
                if (findRow(stage.rewards, &Zhanlipin::detailCode, fragmentCode)) {
                    return {chapter.chaNO - kChapterBase, &stage};
                }
            }
        }
    }
    return {};
}

using Sources = std::vector<const char*>;

// No code stands in two of the lists, so this adds at most one source.
void checkPropsWayByTs(int fragmentCode, Sources& sources) {
    for (const auto& [text, fragments] : kFixedRewards) {
        if (std::ranges::count(fragments, fragmentCode) > 0) sources.push_back(text);
    }
}

void checkPropsWayByJg(int fragmentCode, Sources& sources) {
    for (const GROP_WJ_XML& guest : *GropWuJiang::shareInstance()->getWuJiang()) {
        // The table lists generals, so each code has to be turned into that of its fragment before
        // the two can be compared.
        if (fragmentOfGeneral(guest.code) == fragmentCode) sources.push_back("酒馆请酒;");
    }
}

// The order of the checks is the order of preference, because sources beyond the free lines are
// not shown: three without a stage link, two with one.
Sources sourcesBesideDungeon(int fragmentCode) {
    Sources sources;
    if (checkPropsWayByHs(fragmentCode)) sources.push_back("黑市购买;");
    if (checkPropsWayByJn(fragmentCode)) sources.push_back("锦囊开启;");
    checkPropsWayByTs(fragmentCode, sources);
    checkPropsWayByJg(fragmentCode, sources);
    return sources;
}

}  // namespace

bool SuipianTipsLayer::init(int generalCode, const std::string& name, const std::string& held,
                            const std::string& needed) {
    if (!loadLayout("wujiang_acquire.csb")) return false;
    showMengLayer(false);
    fragmentCode_ = fragmentOfGeneral(generalCode);
    find<engine::ImageView>("icon")->setPicture(GlobalFunction::getPropsImageName(fragmentCode_));
    find<Text>("wjName")->setText(name);
    find<Text>("num1")->setText(held);
    find<Text>("num2")->setText(needed);
    initInfo(fragmentCode_);
    return true;
}

void SuipianTipsLayer::onEnter() {
    UIModelLayer::onEnter();
    // The exchange returns false on the first entry, which leaves the `held` text from init in
    // place. Each later entry reads the number anew.
    if (std::exchange(wasShown_, true)) find<Text>("num1")->setText(std::to_string(game()->getPropCnt(fragmentCode_)));
}

void SuipianTipsLayer::initInfo(int fragmentCode) {
    const bool linked = showStageLink(fragmentCode);
    find("fubenGuakaName")->setVisible(linked);
    find("bottomBar11")->setVisible(!linked);

    // The link stands in the place of the first line.
    const auto sources = sourcesBesideDungeon(fragmentCode);
    // Lines and sources are counted apart. With a link, the first source goes to "chengjiu" and
    // the second to "jinnang"; without one, a single source takes "bottomBar11note" and the other
    // two lines are hidden.
    std::size_t next = 0;
    for (std::size_t line = linked ? 1 : 0; line < std::size(kLines); ++line) {
        const auto text = find<Text>(kLines[line]);
        text->setVisible(next < sources.size());
        if (next < sources.size()) text->setText(sources[next++]);
    }
}

bool SuipianTipsLayer::showStageLink(int fragmentCode) {
    const auto [chapter, stage] = firstDrop(fragmentCode);
    if (!stage) return false;
    const bool cleared = ChaptersInfoUtils::shareInstance()->isPass(stage->code);
    const auto link = find<Text>("fubenGuakaName");
    link->setText(strFormat("第%d章 %s %s", chapter, stage->name.c_str(), cleared ? "" : " (未开放)"));
    link->setTag(stage->code);
    // A stage not yet cleared is still named, with a note behind it, but cannot be tapped.
    link->setTouchEnabled(cleared);
    onReleased(link, &SuipianTipsLayer::clickUrl);
    return true;
}

void SuipianTipsLayer::clickUrl(engine::Widget* link) { UIFuben::openFubenSection(link->tag()); }
