/*
 * Shows the potions over the field, one slot for each pair in kPotions, and opens the picker when
 * a slot is tapped. A slot's number is at once its row in kPotions, its index in drugs_ and the
 * tag of its widgets, so these must stay in step. createDrugs fills drugs_ first; after that
 * InitWarBuff can redraw the slots whenever the buffs change.
 */
#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "game/Game.h"
#include "scene/warscene/FightMediclineLayer.h"
#include "scene/warscene/Potions.h"
#include "scene/warscene/WarScene.h"
#include "uiCommon/control/TextEffect.h"
#include "uiLogin/sceneHome/fuben/UIFuben.h"

using engine::ImageView;
using engine::Text;
using engine::Widget;

namespace {

constexpr int kLastsBattles = 1;  // the kind of a potion's buff
constexpr int kLastStageWithout = 10;

// Slots count from 0, the names in the layout from 1: slot 0 is "item1".
engine::Found<Widget> itemOf(const engine::Node* layout, int slot) {
    return layout->find<Widget>("item" + std::to_string(slot + 1));
}

std::string pictureOf(int code) { return strFormat("props%d.png", code); }

}  // namespace

void WarScene::createDrugs() {
    for (int slot = 0; slot < kPotionPairs; ++slot) {
        const auto item = itemOf(layoutRoot_, slot);
        drugs_.push_back({item->find<ImageView>("icon"), item->find<Text>("number"), item->find<Widget>("text_back"),
                          item->find<Text>("text1"), item->find<Text>("text2")});
        // The icon and the item around it both take touches and carry the same tag, so clickDrug
        // learns the slot whichever of them is hit.
        for (Widget* widget : {item.get(), static_cast<Widget*>(drugs_.back().iconImage)}) {
            widget->onTouch(this, &WarScene::clickDrug);
            widget->setTouchEnabled(true);
            widget->setTag(slot);
        }
    }
    showDrugsIfDue();
}

/// A newcomer isn't bothered with potions.
void WarScene::showDrugsIfDue() {
    if (war_type_ == WAR_TYPE_STAGE) {
        int chapter = 0, section = 0;
        UIFuben::findLastChapterAndSection(&chapter, &section);
        // In chapter 0, section 10 still hides the potions and section 11 shows them; any other
        // chapter shows them too. Battles other than stages skip this test.
        if (chapter != 0 || section > kLastStageWithout) return InitWarBuff();
    }
    for (int slot = 0; slot < std::ssize(drugs_); ++slot) itemOf(layoutRoot_, slot)->setVisible(false);
}

void WarScene::InitWarBuff() {
    if (drugs_.empty()) return;  // without a layout
    // Every slot first goes back to the grey picture of its pair's first potion, so a buff that
    // has run out leaves no trace. The active ones are lit afterwards.
    for (int slot = 0; slot < kPotionPairs; ++slot) {
        itemOf(layoutRoot_, slot)->setVisible(true);
        const Fight_drug& drug = drugs_[slot];
        drug.iconImage->setPicture(pictureOf(kPotions[slot][0].code));
        GlobalFunction::addGray(drug.iconImage);
        drug.textBack->setVisible(false);
        drug.numberText->setVisible(false);
    }
    for (const BuffModule* buff : game()->getBuffList()) {
        // If both potions of a pair are active, they share one slot and the later one in the list
        // is what shows.
        if (buff->kind == kLastsBattles && buff->count != 0) initBuffInfo(buff->code, buff->count);
    }
}

/// In the slot of its pair. What is no potion gets the first one, and no word about its effect.
void WarScene::initBuffInfo(int code, int count) {
    const Fight_drug* drug = &drugs_.front();
    std::string effect;
    for (int slot = 0; slot < kPotionPairs; ++slot) {
        for (const Potion& potion : kPotions[slot]) {
            if (potion.code != code) continue;
            drug = &drugs_[slot];
            // With an attribute X and 20 percent this reads "X+20%"; the doubled sign prints a
            // single one.
            effect = strFormat("%s+%d%%", potion.attribute, potionPercent(code));
        }
    }
    drug->iconImage->setPicture(pictureOf(code));
    GlobalFunction::removeGray(drug->iconImage);
    drug->textBack->setVisible(true);
    drug->effectText->setText(effect);
    drug->durationText->setText(strFormat("持续%d场", count));
    TextEffect::textAddStroke(drug->durationText, {0, 0, 0}, TextEffect::kLight, 2);
}

void WarScene::clickDrug(Widget* sender, engine::TouchCode code) {
    // Potions can be picked until the playback starts, even while the report's fighters are still
    // loading.
    if (code != engine::TouchCode::Ended || hasBegun()) return;
    const auto picker = FightMediclineLayer::create();
    if (!picker) return;
    picker->initInfo(sender->tag());
    // The picker becomes a sibling of this layer, not a child of it.
    parent()->addChild(picker);
}
