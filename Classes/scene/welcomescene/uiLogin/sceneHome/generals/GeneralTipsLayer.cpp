/*
 * Fills a small floating card with a general's name, level and story, then shrinks the card to the
 * length of the story.
 */
#include "uiLogin/sceneHome/generals/GeneralTipsLayer.h"

#include "base/Format.h"
#include "tool/GeneralCfgUtils.h"

using engine::Text;

bool GeneralTipsLayer::init(int generalCode, int level) {
    if (!loadLayout("tips_wj.csb")) return false;
    setName(kName);
    floatOnly();
    // With the anchor at the bottom centre, the card stands above the point it is put on.
    layoutRoot()->setAnchor({0.5f, 0});
    initInfo(generalCode, level);
    fitToStory();
    return true;
}

void GeneralTipsLayer::initInfo(int generalCode, int level) {
    const GeneralBase* general = GeneralCfgUtils::shareInstance()->getGeneralBaseByCode(generalCode);
    if (!general) return;
    find<Text>("wjName")->setText(general->name);
    find<Text>("wjSkill")->setText(general->description);
    find<Text>("wuLv")->setText(strFormat("Lv.%d", level));
}

/// The layout has room for the star conditions of a stage, which are longer than any story.
void GeneralTipsLayer::fitToStory() {
    const auto story = find<Text>("wjSkill");
    const engine::Size room = story->size();
    // Height 0 lets the text take the height its lines need. With room 200, story 80 and y 20,
    // spare is 100, so the panel loses 100 and the head comes down by as much.
    story->setArea({room.width, 0});
    const float spare = room.height - story->size().height - story->position().y;
    story->setY(story->position().y * 2);

    const engine::Size whole = layoutRoot()->size();
    layoutRoot()->setSize({whole.width, whole.height - spare});
    find("head")->setY(find("head")->position().y - spare);
}
