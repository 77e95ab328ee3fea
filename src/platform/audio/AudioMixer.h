#pragma once

#include <string_view>

#include "platform/reflect/Enum.h"

ENUM(AudioGroup, Effects, Music)

// The volume knobs over all sources, in decibels: "MasterMusicVolume", "MasterAmbSfxVolume" and, over both,
// "MasterMainVolume". 0 leaves a sound as it is, -80 is silence.
class AudioMixer {
public:
    static bool Set(std::string_view parameter, float decibels);  // false when there is no such parameter
    static float Get(std::string_view parameter);                 // 0 when there is no such parameter

    static float Gain(AudioGroup group);  // both knobs together as a factor, 0..1 and above
};
