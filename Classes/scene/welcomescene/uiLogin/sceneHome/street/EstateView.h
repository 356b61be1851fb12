#pragma once

#include <array>
#include <string>
#include <vector>

#include "data/EstateModule.h"
#include "engine/ui/Text.h"
#include "game/GameRecords.h"
#include "tool/RoadUtils.h"

/// What all windows about an estate show alike.
namespace EstateView {

/// A prop that is used on an estate.
struct Prop {
    int code;
    const char* idlePicture;  // while it isn't in effect
    const char* sound;        // of its use
    bool (*inEffect)(const EstateModule&);
    void (*use)(EstateModule&);

    std::string picture() const;
};
/// Guard dog, treasure bowl, iron wall: the order of their places in the layouts.
extern const std::array<Prop, 3> kProps;

/// The road tile beside an estate of the present street, or null.
const RoadInfo* tileOf(int estateCode);
/// How long an occupation lasts.
int hoursOf(const RoadInfo& tile);
/// The silver of one occupation, with the player's treasure bowl and his merchant's bonus.
int earningsOf(const RoadInfo& tile);

/// The look of numbers.
void outline(engine::Text* text);
/// The look of captions.
void stroke(engine::Text* text);
/// The house, and the words that name its level.
void showLevel(const RoadInfo& tile, engine::ImageView* house, engine::ImageView* words);
/// Closes that window when another player takes the estate.
void closeWhenLost(engine::Node* window, int estateCode);
/// Shows the props that are in effect on the player's estate of that code, if he has one.
void showPropsInEffect(int estateCode, const std::array<engine::ImageView*, 3>& icons);
/// Fills the five slots "wuJiang%d" without gaps and hides the rest. Gives the portraits, each tagged with the index of
/// its general.
std::vector<engine::Widget*> showGarrison(const std::vector<LOAD_GENERALS::DOWN_DATA>& generals, engine::Node* list);

}  // namespace EstateView
