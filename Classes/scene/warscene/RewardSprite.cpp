/*
 * Builds a reward badge: the item on a background, its count in the lower right corner and a
 * caption underneath.
 */
#include "scene/warscene/RewardSprite.h"

#include "base/Format.h"
#include "engine/ui/Text.h"
#include "scene/warscene/WarTools.h"

engine::Ref<RewardSprite> RewardSprite::create(const std::string& itemImage, const std::string& caption, int count) {
    const auto badge = engine::make<RewardSprite>();
    badge->init(itemImage, caption, count);
    return badge;
}

void RewardSprite::init(const std::string& itemImage, const std::string& caption, int count) {
    const auto background = engine::Sprite::create("reword_background.png");
    const auto [width, height] = background->size();
    setSize({width, height});
    // Raised by half its height to leave room for the caption: at a height of 100 the picture
    // starts at 50 and the caption is centred at 25.
    addByCorner(this, background, {0, height / 2});

    const auto item = engine::Sprite::create(itemImage);
    item->setPosition(middleOf(background));
    background->addChild(item);

    // Only gains need a written sign: 5 becomes "+5", while 0 stays "0" and -3 brings its own
    // minus.
    const auto number = engine::Text::create(strFormat(count > 0 ? "+%d" : "%d", count), 18);
    addByCorner(background, number, {width - number->size().width, 0});

    const auto label = engine::Text::create(caption, 20);
    label->setColor({78, 74, 68});
    label->setPosition(width / 2, height / 4);
    addChild(label);
}
