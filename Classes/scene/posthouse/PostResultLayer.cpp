/*
 * Puts the figures of a finished run into the texts of the layout and shows or hides the slots for
 * goods.
 */
#include "scene/posthouse/PostResultLayer.h"

#include "uiCommon/control/ItemPicture.h"

using engine::ImageView;
using engine::Text;

namespace {
constexpr int kAwardSlots = 3;
}

void PostResultLayer::setResultInfo(const POST_CFG::GAME_END::DISTANCE& band) {
    const auto& rewards = band.reward;
    // With fewer than two entries, the first and the last would be the same one, shown as both
    // earnings and coins.
    if (!engine::expect(rewards.size() >= 2, "PostResultLayer::setResultInfo", "earnings and coins")) return;
    find<Text>("distanceValue")->setText(std::to_string(band.distance));
    find<Text>("shouyiValue")->setText(std::to_string(rewards.front().count));
    find<Text>("shouyiValue2")->setText(strFormat("%+d", rewards.back().count));

    for (int k = 1; k <= kAwardSlots; ++k) {
        const auto slot = find(strFormat("award%d", k));
        // Leaves out the first and the last entry: of four rewards, numbers 1 and 2 fill slots and
        // the third slot is hidden.
        const bool isWon = k < std::ssize(rewards) - 1;
        slot->setVisible(isWon);
        if (!isWon) continue;
        showItem(rewards[k].code, slot->find<ImageView>("icon"), slot->find<ImageView>("frame"));
        slot->find<Text>("count")->setText(std::to_string(rewards[k].count));
    }
}
