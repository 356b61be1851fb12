/*
 * Holds the one arena record that the training ground's pages read and change, and draws lists of
 * generals into numbered layout slots. The list version of setWujiang sorts and then calls the
 * single version once per entry.
 */
#include "uiLogin/sceneHome/street/TrainGround/TrainGroundShared.h"

#include <algorithm>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "engine/io/Files.h"
#include "scene/warscene/WarGloableFun.h"
#include "uiCommon/control/TextEffect.h"

using engine::ImageView;
using engine::Node;

namespace {

constexpr int kSlots = 5;

engine::Found<Node> slotOf(Node* root, int index) { return root->find(strFormat("wuJiang%d", index + 1)); }

}  // namespace

QueryArenaModule* getArenaModule() {
    static QueryArenaModule arenaModule_;
    return &arenaModule_;
}

bool setWujiang(std::vector<GUARD_GENERAL>& generals, Node* root) {
    // Hidden first, because the single version returns early for an empty entry and would leave
    // the slot's earlier general in view.
    for (int i = 0; i < kSlots; ++i) {
        if (const auto slot = slotOf(root, i)) slot->setVisible(false);
    }
    for (GUARD_GENERAL& general : generals) {
        // Puts empty entries last whatever grade they carry: grades 2, 5 (empty) and 4 become 2,
        // -1 and 4, and sort to 4, 2, -1.
        if (general.generalCode < 1) general.hierarchy = -1;
    }
    std::ranges::stable_sort(generals, std::greater{}, &GUARD_GENERAL::hierarchy);
    for (int i = 0; const GUARD_GENERAL& general : generals) setWujiang(general, root, i++);
    return true;
}

bool setWujiang(const GUARD_GENERAL& general, Node* root, int slot) {
    if (general.generalCode == 0) return true;
    const auto place = slotOf(root, slot);
    // A list longer than the layout's slots ends here: the surplus generals aren't drawn.
    if (!place) return false;
    place->setVisible(true);
    place->setTag(general.generalCode);
    GlobalFunction::setGenerlFrame(general.hierarchy, place->find<ImageView>("frame"));

    const std::string portrait = WarGloableFun::getGenralNameByCode(general.generalCode);
    const bool known = engine::Files::instance().exists(portrait);
    place->find<ImageView>("icon")->setPicture(known ? portrait : "avatar_xiao_bing_02.png");

    const auto level = place->find<engine::Text>("lv");
    TextEffect::textAddStroke(level, {43, 16, 0}, TextEffect::kMedium, 2);
    level->setText(std::to_string(general.level));
    level->setVisible(true);
    return known;
}
