/*
 * Lets the player spread a general's points over three rows, each driven by its entry in kRows.
 * Buttons and sliders carry their row as tag and end in movePoints, which changes the shared
 * GeneralModule and has showValues work out and show everything anew; clickaddAllPoint sets all
 * three rows at once instead. initInfo must supply a general before points can be moved. Changes
 * gather behind changed_ until subGeneralAttrModify sends them in one message, on a switch to
 * another general or on exit.
 */
#include "uiLogin/sceneHome/generals/GeneralPropertiesLayer.h"

#include <algorithm>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "game/Game.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "uiCommon/control/TextEffect.h"
#include "uiLogin/sceneHome/generals/GeneralShared.h"

using engine::Text;
using engine::TouchCode;
using engine::Widget;

namespace {

using General = GeneralModule;

// One text of a row: its label and the field of the general that it shows.
struct Value {
    const char* label;  // null: the general's own word for his power
    int General::* field;
};
/// The rows from the top; their numbers are the tags of their buttons and sliders.
constexpr struct {
    // The points given to this row, which movePoints changes; a, b and c are only shown.
    int General::* points;
    Value a, b, c;
} kRows[] = {
    {&General::healthPoints, {"体力", &General::health}, {"血量", &General::blood}, {"防御", &General::defense}},
    {&General::powerPoints, {nullptr, &General::power}, {"攻击", &General::attack}, {"暴击", &General::crit}},
    {&General::agilityPoints, {"敏捷", &General::agility}, {"速度", &General::speed}, {"躲避", &General::dodge}},
};
constexpr int kRowCount = std::size(kRows);
constexpr float kSliderRest = 0.5f;

// The divisor of the shares in clickaddAllPoint, which is why isComputable rules 0 out.
int baseSum(const General& general) { return general.baseHealth + general.basePower + general.baseAgility; }

/// Without a grade or without base values nothing can be worked out.
bool isComputable(const General& general) { return gradeRow(general.hierarchy) && baseSum(general) != 0; }

/// Points a frame: one more for each tenth of the bar away from its middle.
int sliderStep(double value) {
    // The rest value is an exact match, so a slider at its middle moves nothing. Below it the step
    // climbs from -5 by one for each mark passed: 0.25 passes 0.1 and 0.2 and gives -3. Above it
    // 0.55 gives 1, 0.65 gives 2 and 0.95 gives 5.
    if (value == kSliderRest) return 0;
    int step = value < kSliderRest ? -5 : 1;
    for (const double mark : {0.1, 0.2, 0.3, 0.4}) step += value < kSliderRest && value > mark;
    for (const double mark : {0.6, 0.7, 0.8, 0.9}) step += value > mark;
    return step;
}

/// The press look of the small buttons; true when they are to act.
bool isReleased(Widget* button, TouchCode code) {
    // A cancelled touch restores the size as a release does, but returns false. Moved is left out
    // so that a finger sliding on the button does not shrink it.
    if (code != TouchCode::Moved) button->setScale(code == TouchCode::Began ? 1.1f : 1);
    return code == TouchCode::Ended;
}

void enable(Widget* button, bool enabled) {
    button->setEnabled(enabled);
    button->setBright(enabled);
}

}  // namespace

bool GeneralPropertiesLayer::init() {
    if (!loadLayout("wujiang_shuxing.csb")) return false;
    floatOnly();
    captions(this, {"type", "recommend", "keFenPei", "yijian"});
    outlines(this, {"points"}, {255, 255, 255}, TextEffect::kMedium);
    for (int row = 0; row < kRowCount; ++row) initRow(row);
    onTouch("1key", &GeneralPropertiesLayer::clickaddAllPoint);
    return true;
}

void GeneralPropertiesLayer::initRow(int row) {
    const auto panel = panelOf(row);
    captions(panel, {"a", "b", "c"});
    panel->find<Widget>("btnMinus")->onTouch(this, &GeneralPropertiesLayer::minusEvent);
    panel->find<Widget>("btnAdd")->onTouch(this, &GeneralPropertiesLayer::addEvent);
    for (const char* button : {"btnMinus", "btnAdd"}) panel->find(button)->setTag(row);

    const auto slider = ThumbSlider::create("v1_wujiang_wujiangxiangqing_shuxing_jiadiantiao.png", "empty.png",
                                            "v1_wujiang_erjikuang_btn02_normal.png");
    slider->setAnchor({0, 0});
    // The value is set before the callbacks are hooked up, because setting it counts as a move and
    // would start a drag.
    slider->setValue(kSliderRest);
    slider->onChanged({this, &GeneralPropertiesLayer::moveSlider});
    slider->onReleased({this, &GeneralPropertiesLayer::endSlider});
    // The row goes in as the slider's tag, which doReLoadPoint reads back.
    panel->find("sliderBar")->addChild(slider, 0, row);
}

engine::Found<engine::Node> GeneralPropertiesLayer::panelOf(int row) const {
    // Rows count from 0 and the layout's panels from 1: row 0 is "Panel1".
    return find(strFormat("Panel%d", row + 1));
}

// --- Showing ---

void GeneralPropertiesLayer::initInfo(GeneralModule* general) {
    // The previous general's points must go out while general_ still points at him. On the first
    // call changed_ is false, so the null general_ is not touched.
    if (general != general_) subGeneralAttrModify();
    general_ = general;
    find<Text>("type")->setText(general->typeName);
    showValues();
    // Cleared last, since showValues marks the general as changed by way of updateGeneralPro.
    changed_ = false;
}

void GeneralPropertiesLayer::updateGeneralPro() {
    if (!isComputable(*general_)) return;
    changed_ = true;
    GlobalFunction::initGeneralInfo(general_);
}

void GeneralPropertiesLayer::showValues() {
    // The fields must be worked out before the texts and buttons below read them.
    updateGeneralPro();
    for (int row = 0; row < kRowCount; ++row) setProValue(row);
    find<Text>("points")->setText(strFormat("  %d", general_->freePoints));
    addBtnDisabled();
}

void GeneralPropertiesLayer::setProValue(int row) {
    const auto show = [&](const char* name, const Value& value) {
        // The power row has no fixed label and takes the general's typeName.
        const char* label = value.label ? value.label : general_->typeName.c_str();
        panelOf(row)->find<Text>(name)->setText(strFormat("%s：%d", label, general_->*value.field));
    };
    show("a", kRows[row].a);
    show("b", kRows[row].b);
    show("c", kRows[row].c);
}

void GeneralPropertiesLayer::addBtnDisabled() {
    for (int row = 0; row < kRowCount; ++row) {
        enable(panelOf(row)->find<Widget>("btnAdd"), general_->freePoints > 0);
        enable(panelOf(row)->find<Widget>("btnMinus"), general_->*kRows[row].points > 0);
    }
}

// --- Moving points ---

void GeneralPropertiesLayer::movePoints(int row, int points) {
    int& given = general_->*kRows[row].points;
    // A step is cut to what is there: 5 with 2 free points gives 2, and -5 with 3 given takes back
    // 3. A negative freePoints counts as 0.
    points = points > 0 ? std::min(points, std::max(general_->freePoints, 0)) : std::max(points, -given);
    if (points == 0 || !isComputable(*general_)) return;
    // freePoints is not touched here; showValues has it worked out anew. That is why a general who
    // is not computable is turned away first.
    given += points;
    showValues();
}

void GeneralPropertiesLayer::minusEvent(Widget* button, TouchCode code) {
    if (!isReleased(button, code)) return;
    movePoints(button->tag(), -1);
    announce(news::kPointsMoved, *general_);
}

void GeneralPropertiesLayer::addEvent(Widget* button, TouchCode code) {
    if (!isReleased(button, code) || general_->freePoints <= 0) return;
    movePoints(button->tag(), 1);
    announce(news::kPointsMoved, *general_);
}

void GeneralPropertiesLayer::moveSlider(ThumbSlider* slider) {
    // Further moves of the same drag need no work, as the timer reads the slider's value itself. A
    // second slider moved meanwhile is ignored.
    if (dragged_) return;
    dragged_ = slider;
    every(this, &GeneralPropertiesLayer::doReLoadPoint);
}

void GeneralPropertiesLayer::doReLoadPoint() { movePoints(dragged_->tag(), sliderStep(dragged_->value())); }

void GeneralPropertiesLayer::endSlider(ThumbSlider* slider) {
    slider->setValue(kSliderRest);  // counts as a move, so the drag ends afterwards
    dragged_ = nullptr;
    stopTimer(this, &GeneralPropertiesLayer::doReLoadPoint);
    // The news goes out once for the whole drag, not with every step of the timer.
    announce(news::kPointsMoved, *general_);
}

/// All his points, in the proportions of his base values; agility takes what rounding leaves.
void GeneralPropertiesLayer::clickaddAllPoint(Widget*, TouchCode code) {
    if (code != TouchCode::Ended || !general_ || !isComputable(*general_)) return;
    General& general = *general_;
    // The present spread is overwritten, not added to. At level 11 with randomProperty 3 there are
    // 30 points; base values of 50, 30 and 40 give 12.5 and 7.5, rounded to 13 and 8, and agility
    // gets the remaining 9.
    const int points = pointsToSpread(general.level, *gradeRow(general.hierarchy));
    const auto share = [&](int base) {
        return formatDouble(static_cast<float>(points) * static_cast<float>(base) /
                            static_cast<float>(baseSum(general)));
    };
    general.healthPoints = share(general.baseHealth);
    general.powerPoints = share(general.basePower);
    general.agilityPoints = points - general.healthPoints - general.powerPoints;
    showValues();
    announce(news::kPointsMoved, general);
}

// --- Coming and going ---

void GeneralPropertiesLayer::onEntered() {
    UIModelLayer::onEntered();
    if (!NewGuideLayer::isThisStep(kGuideSpreadPoints)) return;
    NewGuideLayer::pointAt(find("1key"), "GeneralPropertiesLayer", {this, &GeneralPropertiesLayer::clickaddAllPoint});
}

void GeneralPropertiesLayer::onExit() {
    // A slider still held is let go first, so that its timer stops and its last points are in the
    // message sent next.
    if (dragged_) endSlider(dragged_.get());
    subGeneralAttrModify();
    UIModelLayer::onExit();
}

void GeneralPropertiesLayer::subGeneralAttrModify() {
    // The flag is cleared as it is read, so a second call without a new change sends nothing.
    if (!std::exchange(changed_, false)) return;
    // The order is power, health, agility, unlike that of the rows. The reply goes to the game
    // service, not to this page, which may be closing.
    game()->generalAttrModify(general_->generalCode, general_->powerPoints, general_->healthPoints,
                              general_->agilityPoints, {game(), &GameService::unUseCallBack});
}
