/*
 * Fills a card from the general's record, which `general_` keeps pointing to, so that the level
 * and the sound can be looked up later without building the card anew.
 */
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/GeneralAvatar.h"

#include "base/AudioService.h"
#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "engine/ui/Layout.h"
#include "scene/warscene/WarGloableFun.h"
#include "uiCommon/control/TextEffect.h"

using engine::ImageView;

engine::Ref<GeneralAvatar> GeneralAvatar::create(GeneralModule* general, bool) {
    auto card = engine::make<GeneralAvatar>();
    card->initAvatar(general);
    return card;
}

bool GeneralAvatar::initAvatar(GeneralModule* general) {
    general_ = general;
    const auto root = engine::loadLayout(kLayout);
    if (!root) return false;
    addChild(root);
    setSize(root->size());

    // `&*` turns the found node into the plain pointer that this helper is given.
    GlobalFunction::setGenerlFrame(general->hierarchy, &*find<ImageView>("frame"));
    portrait_ = find<ImageView>("avatar");
    portrait_->setPicture(WarGloableFun::getGenralNameByCode(general->generalCode));
    showLevel();
    TextEffect::textAddStroke(find<engine::Text>("lv"), {45, 27, 7}, TextEffect::kMedium, 2);
    find<Widget>("wuJiang")->setTouchEnabled(false);
    return true;
}

// Reads the record afresh, so a call after his level has changed is enough to bring the card up to
// date.
void GeneralAvatar::showLevel() { find<engine::Text>("lv")->setText(std::to_string(general_->level)); }

void GeneralAvatar::setSelectMode(bool selected) {
    selected_ = selected;
    portrait_->setGray(selected);
}

void GeneralAvatar::embattleSound() const {
    const std::string name = WarGloableFun::getGeneralResCode(general_->generalCode);
    // The formatted name is a temporary that lives until this call returns, so its `c_str()` holds
    // for the call only.
    AudioService::sharePlayMusic()->playEffectByType(strFormat("shang_zhen_%s.mp3", name.c_str()).c_str());
}
