#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "platform/base/Vector.h"

struct hb_font_t;

// The fonts that content/fonts.json names. They are looked for in content/fonts and in the system's font
// folders.
class Fonts {
public:
    struct FontFamily {
        std::vector<uint32_t> regular, bold;  // those to try for a letter, best first
        float ascent = 0, descent = 0;        // of its lines, both positive, for a size of 1
    };
    static const FontFamily& Family(const std::string& name);

    static hb_font_t* ForShaping(uint32_t font);  // in font units
    static float UnitsPerEm(uint32_t font);
    static bool HasLetter(uint32_t font, char32_t letter);

    // A glyph's pixels. `left` and `top` lead from its origin on the baseline to their corner, y down.
    struct Bitmap {
        int width = 0, height = 0;
        int left = 0, top = 0;
        std::vector<uint8_t> coverage;
    };
    // `shift` (0..1) moves it right by a part of a pixel.
    static Bitmap Draw(uint32_t font, uint32_t glyph, float size, float shift);
};
