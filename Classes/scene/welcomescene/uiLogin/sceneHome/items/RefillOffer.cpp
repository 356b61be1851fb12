/*
 * Fills a ready-made exchange layout with a refill offer: title, rule and picture come from the
 * offer, count and price from the record of the day.
 */
#include "uiLogin/sceneHome/items/RefillOffer.h"

#include "uiCommon/control/TextEffect.h"

using engine::Text;

void showRefillOffer(engine::Widget* layout, const RefillOffer& offer, const LOAD_MOBILT_PRICE::DOWN_DATA& today) {
    // Pairs the name of each text in the layout with the words it is to show.
    const std::pair<const char*, std::string> texts[] = {
        {"duihuan", "购 买"},
        {"text1", offer.title},
        {"text2", "今日可用"},
        {"text3", offer.rule},
        {"count1", std::to_string(today.count)},
        {"count2", "次"},
        {"goldValue", std::to_string(today.price)},
        {"sivlerValue", "满"},
    };
    for (const auto& [name, text] : texts) layout->find<Text>(name)->setText(text);
    TextEffect::caption(layout->find<Text>("duihuan"), TextEffect::kBold);
    layout->find("split")->setVisible(false);
    for (const char* name : {"icon", "silver"}) layout->find<engine::ImageView>(name)->setPicture(offer.icon);
    // Comes last, so that a hidden layout appears only with its texts and pictures in place.
    layout->setVisible(true);
}
