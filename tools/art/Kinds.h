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
Painters effectPainters();  // light, fire, smoke, numbers

/// A thing by its name ("sword", "jar"), centred in a square of side 100.
void drawThing(Canvas& c, const std::string& name, Colour colour);

}  // namespace art
