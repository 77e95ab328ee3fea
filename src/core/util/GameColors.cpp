/*
 * Turns hex texts into colours and back: both readers share one parser and differ only when it
 * fails, where one throws and the other logs and goes on with white.
 */
#include "core/util/GameColors.h"

#include <stdexcept>

#include "core/engine/CDebug.h"

namespace {

bool Parse(std::string_view& text, Color& color) {
    // The view is the caller's own, so the prefix is also gone from the text in its error or
    // warning.
    if (text.starts_with('#')) text.remove_prefix(1);
    if (text.starts_with("0x")) text.remove_prefix(2);
    return (text.size() == 6 || text.size() == 8) && Color::Parse(text, color);
}

}  // namespace

std::string GameColors::ColorToHex(Color color) {
    return color.ToHex().substr(1, 6);
}

Color GameColors::ColorFromHex(std::string_view text) {
    Color color;
    if (!Parse(text, color)) throw std::runtime_error(std::string(text) + " is not a valid color string.");
    return color;
}

Color GameColors::ColorFromContent(std::string_view text) {
    Color color;
    if (Parse(text, color)) return color;
    CDebug::LogWarning("'", text, "' in the game's database is no colour: shown white");
    return Color::White;
}
