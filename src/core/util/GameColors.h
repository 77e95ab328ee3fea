#pragma once

#include <string>
#include <string_view>

#include "platform/base/Color.h"

// Colours from texts, and those that many screens share. Part of GameUtil.
class GameColors {
public:
    static std::string ColorToHex(Color color);  // "RRGGBB"
    // "RRGGBB" or "RRGGBBAA", also after "#" or "0x". Throws when the text is no colour.
    static Color ColorFromHex(std::string_view text);
    // For rows of the game's database, which may lack their colour: white then, and a line in the log.
    static Color ColorFromContent(std::string_view text);

    static const Color ColorGreen, ColorGray, ColorGold, ColorRed, ColorBlue, ColorBlueMaxHold,
        ColorBlueMaxHoldUpgradePanel, ColorCrystal, ColorRedEast, ThreatNormalColor, ThreatSocialColor;

private:
    static constexpr Color Rgb(int red, int green, int blue) {
        return {float(red) / 255, float(green) / 255, float(blue) / 255};
    }
};

inline constexpr Color GameColors::ColorGreen = Rgb(0x00, 0xAC, 0x00);
inline constexpr Color GameColors::ColorGray = Rgb(0xAA, 0xAA, 0xAA);
inline constexpr Color GameColors::ColorGold = Rgb(0xE5, 0x9C, 0x00);
inline constexpr Color GameColors::ColorRed = Rgb(0xEB, 0x69, 0x26);
inline constexpr Color GameColors::ColorBlue = Rgb(0x00, 0x8C, 0xD6);
inline constexpr Color GameColors::ColorBlueMaxHold = Rgb(0x02, 0x98, 0xC6);
inline constexpr Color GameColors::ColorBlueMaxHoldUpgradePanel = Rgb(0x04, 0x97, 0xC4);
inline constexpr Color GameColors::ColorCrystal = Rgb(0x00, 0xCD, 0xE6);
inline constexpr Color GameColors::ColorRedEast = Rgb(0xF3, 0x6B, 0x00);
inline constexpr Color GameColors::ThreatNormalColor = Rgb(0xFE, 0x41, 0x09);
inline constexpr Color GameColors::ThreatSocialColor = Rgb(0x00, 0xAC, 0x00);
