/*
 * Fills a floating panel with the conditions for a stage's one, two and three stars. It is found
 * again by its name on the running scene, so the widget that opened it needs no pointer to it.
 */
#include "uiLogin/sceneHome/fuben/ChallengeTargetTipsLayer.h"

#include "engine/core/Director.h"
#include "tool/MonsterCfgUtils.h"

using engine::Text;

bool ChallengeTargetTipsLayer::init(int stageCode) {
    const auto& stages = *MonsterCfgUtils::shareInstance()->getMonstersByChapter(stageCode);
    // The last two digits of the code number the stage from 1: 305 gives index 4, while 300 gives
    // -1 and is refused.
    const int index = stageCode % 100 - 1;
    if (index < 0 || index >= std::ssize(stages) || !loadLayout("tips_wj.csb")) return false;
    setName(kName);
    floatOnly();
    layoutRoot()->setAnchor({0.5f, 0});
    layoutRoot()->setSize({layoutRoot()->size().width, 250});
    find<Text>("wjName")->setText("星级条件");
    find("wuLv")->setVisible(false);
    const auto conditions = find<Text>("wjSkill");
    conditions->setSize({conditions->size().width, 230});
    const MonsterCfgInfo& stage = stages[index];
    conditions->setText("⭐️达成：\r\n" + stage.oneTarget + "\r\n⭐️⭐️达成：\r\n" + stage.twoTarget +
                        "\r\n⭐️⭐️⭐️达成：\r\n" + stage.threeTarget);
    return true;
}

bool ChallengeTargetTipsLayer::onTouchEvent(engine::Widget* sender, engine::TouchCode code) {
    Node* tips = engine::Director::instance().scene()->child(kName);
    // Before the touch ends, the tips stay for as long as the widget is highlighted; once it is
    // not, the next event closes them.
    if (!tips || !sender || (code != engine::TouchCode::Ended && sender->isHighlighted())) return false;
    tips->remove();
    return true;
}
