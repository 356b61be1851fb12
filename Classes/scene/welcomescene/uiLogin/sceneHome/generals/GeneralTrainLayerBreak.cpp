// The break-through half of the training page.
#include "base/AudioService.h"
#include "engine/core/Director.h"
#include "game/CBFun.h"
#include "game/Game.h"
#include "uiCommon/control/ItemPicture.h"
#include "uiCommon/control/RedDot.h"
#include "uiCommon/control/TextEffect.h"
#include "uiLogin/sceneHome/generals/GeneralShared.h"
#include "uiLogin/sceneHome/generals/GeneralTrainLayer.h"
#include "uiLogin/sceneHome/generals/GengeralBreakLayer.h"
#include "uiLogin/sceneHome/items/SuipianTipsLayer.h"
#include "uiLogin/sceneHome/street/UnLock.h"

using engine::Text;
using engine::Widget;

namespace {

// A general below this level is turned away before his fragments or silver are looked at.
constexpr int kLowestLevel = 5;
constexpr engine::Color kDimmed{166, 166, 166};

// Fragments are kept as ordinary items, under a code derived from the general's own.
int fragmentsOf(const GeneralModule& general) { return game()->getPropCnt(fragmentOfGeneral(general.generalCode)); }

}  // namespace

void GeneralTrainLayer::initTupo() {
    captions(this, {"tupo"});
    outlines(this, {"tuPoPrice"}, kBrownInk, TextEffect::kLight);
    for (const char* name : {"had", "need", "divide"}) {
        TextEffect::enableOutlineShadowText(find("tupoBarBg")->find<Text>(name), kBlackInk, TextEffect::kLight, 2, true,
                                            kBlackInk, {0, -2});
    }
    find<Widget>("tupoIcon")->setTouchEnabled(true);
    onReleased("tupoIcon", &GeneralTrainLayer::clickGenImg);
    onTouch("btnTupo", &GeneralTrainLayer::tupoEvent);
    // The frames of the celebration are asked for while the page is set up, ahead of the moment
    // when GengeralBreakLayer plays them.
    for (const char* frame : GengeralBreakLayer::kFlashFrames) readAhead(frame);
}

void GeneralTrainLayer::updateTupo() {
    const auto icon = find<engine::ImageView>("tupoIcon");
    showAvatar(icon, general_->generalCode);
    showFragmentBadge(icon);

    // The row of the next grade holds its cost; null means that the general has the highest. Then
    // the button is dimmed and deaf, the need reads MAX and the bar is full. With 15 fragments of
    // 20 needed, the bar stands at 75.
    const HierarchyCfgInfo* next = gradeRow(general_->hierarchy + 1);
    const auto button = find<Widget>("btnTupo");
    showRedDot(button, mayBreakThrough(*general_));
    button->setColor(next ? engine::Color{} : kDimmed);
    button->setTouchEnabled(next);
    if (next) find<Text>("tuPoPrice")->setText(std::to_string(next->needVcurrency));

    const int held = fragmentsOf(*general_);
    const auto progress = find("tupoBarBg");
    progress->find<Text>("had")->setText(std::to_string(held));
    progress->find<Text>("need")->setText(next ? std::to_string(next->needPatch) : "MAX");
    progress->find<engine::LoadingBar>("tupoBar")->setPercent(next ? wholePercent(held, next->needPatch) : 100);
}

void GeneralTrainLayer::tupoEvent(Widget*, engine::TouchCode code) {
    // This row stays valid as the price below even after the grade is raised, because the pointer
    // is taken once, before the change.
    const HierarchyCfgInfo* next = gradeRow(general_->hierarchy + 1);
    // The guide presses the button at the highest grade too.
    if (code != engine::TouchCode::Ended || !next || !UnLock::isUnLock(kUnlockBreakThrough)) return;
    // All conditions are tested before the first thing is spent, so a refusal leaves silver,
    // fragments and grade untouched.
    if (general_->level < kLowestLevel) return GlobalFunction::showMsg("需要武将升到五级呦~");
    if (fragmentsOf(*general_) < next->needPatch) return GlobalFunction::showMsg("碎片数量不足");
    if (!game()->checkTongbi(next->needVcurrency)) return GlobalFunction::showMsg("突破所需银币不足");

    // Booked here rather than in a reply. The request below hands its answer to CBFun, so this
    // page does not wait for it and shows no overlay.
    role()->subSliver(next->needVcurrency);
    ++general_->hierarchy;
    game()->delProp(fragmentOfGeneral(general_->generalCode), next->needPatch);
    // The break-through half and the frame are redrawn, but not the training half, so picked
    // material survives.
    updateTupo();
    updatePizhiAdd();
    game()->generalBreak({.generalCode = general_->generalCode, .fragments = next->needPatch},
                         {CBFun::getInstance(), &CBFun::NetCB_Fun});
    // Opened only after the grade was raised: the window takes the present grade as the new one
    // and the grade below it as the old.
    if (const auto result = GengeralBreakLayer::create(general_))
        engine::Director::instance().scene()->addChild(result);
    announce(news::kGradeChanged, *general_);
    AudioService::sharePlayMusic()->playEffectByType("wu_jiang_tu_po.mp3");
}

void GeneralTrainLayer::clickGenImg() {
    const auto progress = find("tupoBarBg");
    // The tips get the two numbers as the page shows them, so at the highest grade the need is
    // handed over as MAX.
    openOnScene(SuipianTipsLayer::create(general_->generalCode, general_->name, progress->find<Text>("had")->text(),
                                         progress->find<Text>("need")->text()));
}
