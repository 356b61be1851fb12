/*
 * Fills two panels with the potions of a pair and lets the player choose, buy or drink. initInfo
 * writes each potion's code into the tag of its panel, and the touch handlers read it back from
 * there. A purchase sends a notification that fills the panels again, so the counts and the touch
 * handlers follow the bag. The choice is held in selectedCode_ until clickOk passes it to the
 * game.
 */
#include "scene/warscene/FightMediclineLayer.h"

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "game/Game.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "scene/warscene/Potions.h"
#include "tool/PropsInfoUtils.h"
#include "uiCommon/control/TextEffect.h"
#include "uiLogin/sceneHome/items/BuyThingLayer.h"

using engine::ImageView;
using engine::Text;
using engine::TouchCode;
using engine::Widget;

namespace {

constexpr const char* kPlainBack = "v1_text_bg_normal.png";
constexpr const char* kChosenBack = "v1_text_bg_press.png";

}  // namespace

bool FightMediclineLayer::init() {
    if (!loadLayout("fight_Medicine.csb")) return false;
    // The order matters: the first panel added shows entry 0 of the pair, the second entry 1.
    addItem("item_back1");
    addItem("item_back2");
    onTouch("Button_45", &FightMediclineLayer::clickOk);
    TextEffect::caption(find<Text>("btn_ok"));
    engine::Notifications::instance().observe(this, &FightMediclineLayer::notifRef, news::kBoughtForWar);
    engine::Notifications::instance().observe(this, &FightMediclineLayer::showNewGuide, news::kGuideStep);
    return true;
}

void FightMediclineLayer::addItem(const char* name) {
    const auto back = find<ImageView>(name);
    back->setPicture(kPlainBack);
    back->setTouchEnabled(true);
    potionItems_.push_back({back, back->find<ImageView>("icon"), back->find<Text>("number"), back->find<Text>("name"),
                            back->find<Text>("text1_2"), back->find<Text>("text1_3")});
    TextEffect::textAddStroke(potionItems_.back().number, {47, 24, 0}, TextEffect::kLight, 2);
    for (const char* text : {"name", "text1_1", "text1_2", "text1_3"}) TextEffect::caption(back->find<Text>(text));
}

void FightMediclineLayer::initInfo(int kind) {
    // The kind is used as an index into kPotions below, so one out of range must stop here.
    if (!engine::expect(kind >= 0 && kind < kPotionPairs, "FightMediclineLayer::initInfo", "one of the pairs")) return;
    potionKind_ = kind;
    for (std::size_t i = 0; i < potionItems_.size(); ++i) {
        const Item_pro& item = potionItems_[i];
        const auto [code, attribute] = kPotions[kind][i];
        const PropsInfo* prop = PropsInfoUtils::shareInstance()->getcontent(code);
        const int owned = game()->getPropCnt(code);
        item.icon->setPicture(strFormat("props%d.png", code));
        item.name->setText(prop ? prop->name : "");
        item.percent->setText(strFormat("%d%%", potionPercent(code)));
        item.attribute->setText(attribute);
        item.number->setText(std::to_string(owned));
        item.back->setTag(code);
        // With none in the bag a touch opens the purchase instead of choosing. After buying, this
        // line runs again with the new count.
        item.back->onTouch(this, owned != 0 ? &FightMediclineLayer::clickPro : &FightMediclineLayer::openBuyLayer);
    }
}

void FightMediclineLayer::clickPro(Widget* sender, TouchCode code) {
    if (code != TouchCode::Ended) return;
    selectedCode_ = sender->tag();
    // Goes through all panels, so the one chosen before gets its plain background back.
    for (const Item_pro& item : potionItems_) item.back->setPicture(item.back == sender ? kChosenBack : kPlainBack);
}

void FightMediclineLayer::openBuyLayer(Widget* sender, TouchCode code) {
    if (code == TouchCode::Ended) BuyThingLayer::BuyPropWithCode(sender->tag());
}

void FightMediclineLayer::clickOk(Widget*, TouchCode code) {
    if (code != TouchCode::Ended) return;
    if (selectedCode_ == 0) return GlobalFunction::showMsg("主公先挑一个呗");
    // The answer goes to the game service and not to this window, which is removed in the next
    // line.
    game()->propUsed(selectedCode_, 1, {game(), &GameService::revPropUsed});
    remove();
}

void FightMediclineLayer::showNewGuide() {
    if (NewGuideLayer::isThisStep(kGuideChoosePotion)) {
        // The guide is handed the same handler as an ordinary touch, so a guided choice sets
        // selectedCode_ in the same way.
        NewGuideLayer::pointAt(find("item_back1"), "FightMediclineLayer", {this, &FightMediclineLayer::clickPro});
    } else if (NewGuideLayer::isThisStep(kGuideDrinkPotion)) {
        NewGuideLayer::pointAt(find("Button_45"), "FightMediclineLayer", {this, &FightMediclineLayer::clickOk});
    }
}
