/*
 * Shows what a break-through has brought, comparing the general at his present grade with the same
 * general one grade lower. The set-up fills all texts first and hides the attribute rows; a timer
 * then uncovers them one by one. Meanwhile a flash of pictures plays over the window and sets off
 * a burst of particles on its way. The general is only read, so his grade must have been raised
 * before the window is made.
 */
#include "uiLogin/sceneHome/generals/GengeralBreakLayer.h"

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "engine/action/Actions.h"
#include "engine/node/Sprite.h"
#include "uiLogin/sceneHome/generals/GeneralShared.h"

using engine::ImageView;
using engine::Text;
namespace act = engine::act;

namespace {

// The widgets of one attribute row. The order of the rows is the order in which they appear, and
// initShuXingDian fills them by index, so the two must change together.
constexpr struct shuxingStruct {
    const char* label;
    const char* before;
    const char* arrow;
    const char* after;
} kRows[] = {
    {"tiliBefore", "tiliBeforeValue", "arrow1", "tiliAfter"},
    {"liliangBefore", "liliangBeforeValue", "arrow2", "liliangAfter"},
    {"minjieBefore", "minjieBeforeValue", "arrow3", "minjieAfter"},
    {"pointBefore", "pointBeforeValue", "arrow4", "pointAfter"},
};
constexpr float kRowSeconds = 0.2f;
constexpr float kFlashFrameSeconds = 0.25f;
constexpr int kEffectZ = 2;

/// The totals that he has, or had, at that grade.
Attributes totalsAt(const GeneralModule& general, const HierarchyCfgInfo& grade) {
    // Only the share that depends on the grade differs between two calls for one general. The
    // level times the grade's base property gives the points, which shareGrowth splits among the
    // three attributes. Base values and points spent by the player count the same at both grades.
    const Attributes growth = shareGrowth(general, general.level * grade.baseProperty);
    return {general.baseHealth + general.healthPoints + growth.health + grade.healthAdd,
            general.basePower + general.powerPoints + growth.power + grade.powerAdd,
            general.baseAgility + general.agilityPoints + growth.agility + grade.agilityAdd};
}

}  // namespace

bool GengeralBreakLayer::init(const GeneralModule* general) {
    if (!loadLayout("wujiang_tupo.csb")) return false;
    showMengLayer(false);
    // The grade is already the new one, so the old portrait takes one less: a general now at grade
    // 4 is shown as 3 and 4.
    showPortrait("before", *general, general->hierarchy - 1);
    showPortrait("after", *general, general->hierarchy);
    onTouch("btnOK", &UIModelLayer::onClickClose);
    captions(this, {"ok"});
    initShuXingDian(*general);
    // Hidden after the texts were set, so that showTime has only to make a row visible.
    for (const shuxingStruct& row : kRows) {
        for (const char* name : {row.label, row.before, row.arrow, row.after}) find(name)->setVisible(false);
    }
    every(this, &GengeralBreakLayer::showTime, kRowSeconds);
    ShowBreakAction();
    return true;
}

void GengeralBreakLayer::showPortrait(const char* name, const GeneralModule& general, int grade) {
    const auto panel = find(name);
    showAvatar(panel->find<ImageView>("icon"), general.generalCode);
    GlobalFunction::setGenerlFrame(grade, panel->find<ImageView>("frame"), panel->find<ImageView>("lvBg"));
    panel->find<Text>("lv")->setText(std::to_string(general.level));
    for (const char* hidden : {"lv", "plus"}) panel->find(hidden)->setVisible(false);
}

void GengeralBreakLayer::initShuXingDian(const GeneralModule& general) {
    const HierarchyCfgInfo* oldGrade = gradeRow(general.hierarchy - 1);
    const HierarchyCfgInfo* newGrade = gradeRow(general.hierarchy);
    // Without both rows there is nothing to compare, and the texts of the layout stay.
    if (!oldGrade || !newGrade) return;
    const auto show = [this](const shuxingStruct& row, int before, int after, int increase) {
        find<Text>(row.before)->setText(std::to_string(before));
        // The new total with its rise in brackets: from 300 to 340 it reads 340(+40).
        find<Text>(row.after)->setText(strFormat("%d(+%d)", after, increase));
    };
    const Attributes before = totalsAt(general, *oldGrade), after = totalsAt(general, *newGrade);
    show(kRows[0], before.health, after.health, after.health - before.health);
    show(kRows[1], before.power, after.power, after.power - before.power);
    show(kRows[2], before.agility, after.agility, after.agility - before.agility);
    // The new free points are counted when he is next looked at.
    show(kRows[3], general.freePoints, general.freePoints,
         pointsToSpread(general.level, *newGrade) - pointsToSpread(general.level, *oldGrade));
    // The second row stands for intelligence in generals of that type and for strength in all
    // others; the numbers come from the same power fields.
    find<Text>(kRows[1].label)->setText(general.typeName == "智力" ? "智　力：" : "力　量：");
}

void GengeralBreakLayer::showTime() {
    // Each tick uncovers one row, and only its arrow and new value blink. The timer must stop with
    // the last row, or the next tick would read past the end of kRows. Four rows at 0.2 seconds
    // are complete after about 0.8.
    const shuxingStruct& row = kRows[revealedRows_++];
    for (const char* name : {row.label, row.before, row.arrow, row.after}) find(name)->setVisible(true);
    for (const char* name : {row.arrow, row.after}) find(name)->run(showShansuo());
    if (revealedRows_ == std::size(kRows)) stopTimer(this, &GengeralBreakLayer::showTime);
}

void GengeralBreakLayer::ShowBreakAction() {
    engine::Animation frames;
    for (const char* file : kFlashFrames) {
        // A picture that cannot be loaded is left out, and the flash goes on with the others.
        if (const auto frame = engine::SpriteFrame::load(file)) frames.frames.push_back({frame, kFlashFrameSeconds});
    }
    const auto flash = engine::Sprite::create();
    flash->setPosition(GlobalFunction::getCenter(this, false));
    addChild(flash, kEffectZ);
    // The two actions run side by side. With all four frames the pictures last one second; the
    // sequence starts the burst at 0.25, makes the flash partly transparent at 0.75 and removes it
    // at 1.0. A change to the number of frames calls for new delays.
    flash->run(act::animate(frames));
    flash->run(act::sequence({act::delay(kFlashFrameSeconds), act::call({this, &GengeralBreakLayer::ShowBomPlist}),
                              act::delay(2 * kFlashFrameSeconds), act::setOpacity(120), act::delay(kFlashFrameSeconds),
                              act::remove()}));
}

void GengeralBreakLayer::ShowBomPlist() {
    // The burst belongs to the window and not to the flash, so it outlives the removal of the
    // flash.
    const auto burst = engine::Particles::create("bom.plist");
    burst->setPosition(GlobalFunction::getCenter(this, false));
    addChild(burst, kEffectZ);
}
