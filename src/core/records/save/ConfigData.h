#pragma once

#include <string>

#include "platform/reflect/TypeInfo.h"

// What the player has set; it follows the player to other devices.
struct ConfigData {
    std::string Lang = "EN";
    float BGMVolume = 1;
    float SFXVolume = 1;

    FIELDS(Lang, BGMVolume, SFXVolume)
};
