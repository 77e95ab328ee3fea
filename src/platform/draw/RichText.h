#pragma once

#include <string_view>
#include <vector>

#include "platform/base/Color.h"

// One character of a text as the player sees it.
struct RichLetter {
    char32_t code;
    int position;  // in UTF-16 units
    bool bold;
    Color color;
};

// Reads <b>, <color=#RRGGBB>, <color=#RRGGBBAA>, their ends, and <br>. Every other tag is shown as typed.
std::vector<RichLetter> ReadRichText(std::string_view text, bool rich);
