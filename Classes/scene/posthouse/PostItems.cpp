/*
 * Builds the coins and stakes from their rows in the table and carries out what touching them
 * does. A class without a row fails its init. Coins change the run's silver later, through a
 * callback, while a stake ends the run at once; both go through the static methods of
 * PostHouseGame, so the items need no pointer to the window.
 */
#include "scene/posthouse/PostItems.h"

#include "base/GlobalFunction.h"
#include "engine/action/Actions.h"
#include "scene/posthouse/PostAction.h"
#include "scene/posthouse/PostHouseGame.h"

using engine::Sprite;

void SpriteSilver::addShadow() {
    const auto shadow = Sprite::create("yinbi_shadow.png");
    shadow->setAnchor({0, 1});
    shadow->setY(10);
    addChild(shadow, -1);
}

bool SpriteSilver::effect() {
    const auto copy = createSprite(row().className, row().imageName);
    if (!copy) return true;
    copy->setUserNode(getUserNode());
    copy->setAnchor({0, 0});
    copy->setPosition(worldPosition());
    const int amount = row().reward.empty() ? 0 : row().reward.front().count;
    // The amount is captured by value, because the touched coin may be gone with its screen before
    // the copy lands.
    PostAction::playSpriteVanishAction(getUserNode(), copy, [amount] { PostHouseGame::changeGameSilver(amount); });
    return true;
}

bool SpriteAddSilver::init() {
    if (!takeRow(kClass)) return false;
    setPicture(row().imageName);
    addShadow();
    return true;
}

bool SpriteSubSilver::init() {
    if (!takeRow(kClass)) return false;
    setPicture(row().imageName);
    setSize(size());  // whatever the frames measure
    run(engine::act::forever(GlobalFunction::CreateIntervalAction("yz_yinbi_%d.png", 1, 0.12f)));
    addShadow();
    const auto minus = Sprite::create("subSymbol.png");
    minus->setAnchor({1, 0});
    minus->setX(size().width);
    addChild(minus);
    return true;
}

bool SpriteBlock::init() {
    if (!takeRow(kClass)) return false;
    setPicture(row().imageName);
    return true;
}

bool SpriteBlock::effect() {
    PostHouseGame::EndGame();
    return false;
}
