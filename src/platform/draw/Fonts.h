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
    // The fonts to try for a letter, best first.
    static const std::vector<uint32_t>& Family(const std::string& name, bool bold);

    static hb_font_t* ForShaping(uint32_t font);  // in font units
    static bool HasLetter(uint32_t font, char32_t letter);

    struct Measures {
        float unitsPerEm = 1000, ascent = 0, descent = 0;  // both positive, for a size of 1
    };
    static const Measures& Measure(uint32_t font);

    // A glyph's pixels. `left` and `top` lead from its origin on the baseline to their corner, y down.
    struct Bitmap {
        int width = 0, height = 0;
        int left = 0, top = 0;
        std::vector<uint8_t> coverage;
    };
    // `shift` (0..1) moves it right by a part of a pixel.
    static Bitmap Draw(uint32_t font, uint32_t glyph, float size, float shift);
};
