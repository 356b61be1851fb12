/*
 * Builds a number as a row of pictures, one for each digit after an optional sign, each laid to
 * the right of the last with some overlap, and gives the node the size of the row.
 */
#include "scene/warscene/ShowNumberNode.h"

#include <cmath>

#include "engine/node/Sprite.h"
#include "engine/render/Texture.h"

engine::Ref<ShowNumberNode> ShowNumberNode::CreateShowNumberNode(int value, WAR_BLOOD_TYPE look, bool withSign) {
    struct Look {
        const char* colour;
        const char* sign;
        float overlap;  // of neighbouring pictures
    };
    static constexpr Look kLooks[] = {{"white_", "sub", 7}, {"yellow_", "sub", 10}, {"green_", "add", 7}};

    auto node = engine::make<ShowNumberNode>();
    node->setSize({});
    if (look < WAR_BLOOD_WHITE || look > WAR_BLOOD_GREEN) return node;
    engine::FrameCache::instance().addSheet("war_blood.plist");

    const auto [colour, sign, overlap] = kLooks[look];
    float x = 0;
    const auto add = [&, colour = colour, overlap = overlap](const std::string& name) {
        const auto picture = engine::Sprite::createWithFrame(colour + name + ".png");
        picture->setAnchor({});
        picture->setPosition(x, 0);
        node->addChild(picture);
        // The next picture starts inside this one: from x 0, a width of 30 and an overlap of 7 put
        // it at 23.
        x = std::trunc(x + picture->size().width - overlap);
    };
    if (withSign) add(sign);
    // Widened before the sign goes, because the lowest int has no positive counterpart in an int.
    for (const char digit : std::to_string(std::abs(static_cast<long>(value)))) add(std::string(1, digit));

    const auto frame = engine::FrameCache::instance().frame(std::string(colour) + sign + ".png");
    node->setSize({x, frame ? std::trunc(frame->size.height) : 0});
    return node;
}
