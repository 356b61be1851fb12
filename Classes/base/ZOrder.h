#pragma once

// What lies over what in a scene.

constexpr int kWindowZ = 93;    // a window of the home screen
constexpr int kMessageZ = 101;  // messages, their boxes, and the guide
constexpr int kOverlayZ = 102;  // what must be answered or waited for first
constexpr int kTopZ = 103;      // the running notice, and the covers of reconnecting and loading
