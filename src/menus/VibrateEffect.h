#pragma once

// The device's vibration.
class VibrateEffect {
public:
    static void Activate();  // once, unless the player has switched vibration off
};
