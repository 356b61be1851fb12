// Who draws which kind of picture.
#pragma once

#include <map>
#include <string>

#include "List.h"

namespace art {

using Painter = void (*)(Canvas&, const Row&);
using Painters = std::map<std::string, Painter>;

Painters uiPainters();      // panels, buttons, bars, marks
Painters thingPainters();   // goods, coins, scrolls, weapons
Painters peoplePainters();  // portraits, cards, fighters
Painters placePainters();   // backgrounds, buildings
Painters streetPainters();  // the street board
Painters coursePainters();  // the landscape of the runner game
Painters effectPainters();  // light, fire, smoke, numbers

/// A thing by its name ("sword", "jar"), centred in a square of side 100.
void drawThing(Canvas& c, const std::string& name, Colour colour);

/// An effect by its name ("fire", "rune") at a moment from 0 to 1, in the same square.
void drawEffect(Canvas& c, const std::string& name, Colour colour, double t, const std::string& seed = "effect");

/// Draws in that square, at a moment from 0 to 1.
using Effect = void (*)(Canvas&, Dice&, Colour, double t);
/// By name, each with its usual colour.
using Effects = std::map<std::string, std::pair<Effect, Colour>>;
Effects battleEffects();  // what skills and lasting buffs show

/// A soft light.
void spot(Canvas& c, double x, double y, double r, Colour k);
/// `n` of them flying off from the origin.
void sparks(Canvas& c, Dice& dice, Colour k, double t, double reach, int n);

/// How far a run of pictures is at this one, from 0 to 1.
double moment(const Row& row);

}  // namespace art
