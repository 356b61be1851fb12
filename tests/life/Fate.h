#pragma once

// What makes a life the same on every machine, however many frames its loading takes there. In this program the
// calendar stands still for the client, too; and each place in the client that draws numbers has a row of its own, so
// it doesn't matter how often the street's pedestrians have drawn before the die does.

/// Begins new rows; before each deed that depends on luck.
void turnLuck();
/// Another seed is another life.
void seedLuck(unsigned seed);
