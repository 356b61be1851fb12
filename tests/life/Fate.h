#pragma once

// What makes a life the same on every machine, however many frames its loading takes there. In this program the
// calendar stands still, so the server's clock moves only when it is told to; and the client's luck turns only here.

/// Until the next call every draw of the client gives the same number: it doesn't matter then how often the street's
/// pedestrians have drawn before the die does. (Nobody can refine a skill twice with such luck.)
void turnLuck();
/// Another seed is another life.
void seedLuck(unsigned seed);
