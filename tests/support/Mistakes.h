#pragma once

/// How many programming errors (`engine::expect`) were reported since the test began or last asked. A test that leaves
/// one untaken fails.
int takeMistakes();
