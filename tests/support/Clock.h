#pragma once

/// Sets the millisecond clock of requests forward, so that half a minute of silence takes no time.
void letPass(int milliseconds);
