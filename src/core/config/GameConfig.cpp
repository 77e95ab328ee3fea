/*
 * Writes settings as JSON from a copy, so the live keys stay.
 */
#include "core/config/GameConfig.h"

#include "platform/reflect/Json.h"

std::string GameConfig::ToString() const {
    GameConfig shown = *this;
    shown.APIKey.clear();
    shown.WebClientID.clear();
    return WriteJson(shown);
}
