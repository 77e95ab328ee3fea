/*
 * Turns a string into positioned glyphs and carets. The text is first read into letters, then each
 * paragraph is shaped by HarfBuzz in runs of one font, weight and colour. The advances are summed
 * up for each letter, lines are broken by these sums, and glyphs and carets are placed as if
 * aligned to the upper left. Only when all lines are known does Align move them, as it needs the
 * widest line and the total height. Letter indices count from the start of the whole text
 * throughout, while the widths count from the start of the paragraph.
 */
#include "platform/draw/TextLayout.h"

#include <hb.h>

#include <algorithm>

#include "platform/draw/Fonts.h"
#include "platform/draw/RichText.h"

namespace {

// A glyph within a line that is not broken yet.
struct Shaped {
    uint32_t font, glyph;
    uint32_t letter;  // the first one that it stands for
    float advance;
    Vector2 offset;
};

// Lines may break behind these. A no-break space is not among them, so it holds its words
// together.
bool IsBlank(char32_t letter) {
    return letter == ' ' || letter == '\t' || letter == 0x200B || letter == 0x3000;
}

// Marks and joiners belong to the letter before them.
bool IsAttached(char32_t letter) {
    return (letter >= 0x300 && letter < 0x370) || (letter >= 0xFE00 && letter < 0xFE10) || letter == 0x200D;
}

// The first font in the family's order that has the letter wins. Without one, the first font of
// all stands in, so the family must not be empty.
uint32_t ChooseFont(const std::vector<uint32_t>& family, char32_t letter) {
    auto found =
        std::find_if(family.begin(), family.end(), [=](uint32_t f) { return Fonts::HasLetter(f, letter); });
    return found == family.end() ? family.front() : *found;
}

}  // namespace

// Sets one text, paragraph by paragraph.
class TextSetter {
public:
    TextSetter(TextLayout& into, std::string_view text, const TextStyle& textStyle, float limit)
        : layout(into), style(textStyle), width(limit), letters(ReadRichText(text, textStyle.rich)) {
        for (const RichLetter& letter : letters) codes.push_back(letter.code);
    }

    // Without a regular font the layout stays empty: no glyphs, no carets, no lines.
    void Set(float height) {
        const Fonts::FontFamily& family = Fonts::Family(style.font);
        if (family.regular.empty()) return;
        ascent = family.ascent * style.size;
        lineHeight = (family.ascent + family.descent) * style.size;

        // The <= gives an empty text one line, and a text that ends in a line break an empty last
        // one. Align relies on there being at least one line.
        for (size_t start = 0; start <= letters.size();) {
            size_t end = std::find(codes.begin() + start, codes.end(), U'\n') - codes.begin();
            SetParagraph(start, end);
            start = end + 1;
        }
        Align(height);
    }

private:
    struct Line {
        size_t firstGlyph, firstCaret;
        float width;
    };

    void SetParagraph(size_t start, size_t end) {
        shaped.clear();
        for (size_t run = start; run < end;) run = ShapeRun(run, end);
        nextShaped = 0;
        // HarfBuzz gives right-to-left runs in visual order, with letters descending. One such run
        // of several glyphs makes AddLine search the whole paragraph for each line.
        isLeftToRight = std::is_sorted(shaped.begin(), shaped.end(),
                                       [](auto& a, auto& b) { return a.letter < b.letter; });
        widths.assign(end - start, 0);
        // A ligature's whole advance goes to its first letter: an "ffi" of 20 units gives 20, 0,
        // 0.
        for (const Shaped& glyph : shaped) widths[glyph.letter - start] += glyph.advance;

        size_t line = start;
        // Runs once even for an empty paragraph, which still takes up a line. EndOfLine gives more
        // than `line` while letters remain, so the loop ends.
        do {
            size_t next = style.wrap && width > 0 ? EndOfLine(line, start, end) : end;
            AddLine(line, next, start);
            line = next;
        } while (line < end);
    }

    // Shapes the letters from `start` on that share a font and colour. Gives their end.
    size_t ShapeRun(size_t start, size_t paragraphEnd) {
        bool bold = letters[start].bold;
        const Fonts::FontFamily& all = Fonts::Family(style.font);
        const std::vector<uint32_t>& family = bold ? all.bold : all.regular;
        uint32_t font = ChooseFont(family, codes[start]);
        size_t end = start + 1;
        // Attached marks stay in the run even if the font lacks them, as a mark shaped apart from
        // its letter could not be placed on it. A change of colour ends the run, so no ligature
        // spans two colours.
        while (end < paragraphEnd && letters[end].bold == bold &&
               letters[end].color == letters[start].color &&
               (IsAttached(codes[end]) || ChooseFont(family, codes[end]) == font))
            ++end;

        static hb_buffer_t* buffer = hb_buffer_create();
        hb_buffer_clear_contents(buffer);
        // The whole text is passed along with the range, so that HarfBuzz sees the neighbouring
        // letters and its clusters are indices into `letters`.
        hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(codes.data()), int(codes.size()),
                            unsigned(start), int(end - start));
        hb_buffer_guess_segment_properties(buffer);
        // As high as capitals: some fonts' old figures have a 1 that reads as an I.
        constexpr hb_feature_t lining{HB_TAG('l', 'n', 'u', 'm'), 1, HB_FEATURE_GLOBAL_START,
                                      HB_FEATURE_GLOBAL_END};
        hb_shape(Fonts::ForShaping(font), buffer, &lining, 1);

        unsigned count;
        const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
        const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, nullptr);
        // Font units to text units: at size 36 and 1000 units per em, an advance of 500 becomes
        // 18. HarfBuzz's y points up, hence the minus for the offset below.
        float scale = style.size / Fonts::UnitsPerEm(font);
        for (unsigned i = 0; i < count; ++i)
            shaped.push_back({font,
                              infos[i].codepoint,
                              infos[i].cluster,
                              positions[i].x_advance * scale,
                              {positions[i].x_offset * scale, -positions[i].y_offset * scale}});
        return end;
    }

    // Gives the end of the line that begins at `line`. With letters 10 wide and a width of 55,
    // "aaa bbb" reaches 60 at the second b and breaks behind the blank, at 4; "aaaaaaa" has no
    // blank and breaks at 5. Blanks may exceed the width, a first letter always fits, and letters
    // of zero width never start a line, which keeps ligatures and marks whole.
    size_t EndOfLine(size_t line, size_t paragraph, size_t end) const {
        constexpr float tolerance = 0.05f;  // a box of exactly the preferred width must not break
        size_t afterBlank = line;
        float used = 0;
        for (size_t i = line; i < end; ++i) {
            used += widths[i - paragraph];
            if (IsBlank(codes[i]))
                afterBlank = i + 1;
            else if (used > width + tolerance && i > line && widths[i - paragraph] > 0)
                return afterBlank > line ? afterBlank : i;
        }
        return end;
    }

    void AddLine(size_t start, size_t end, size_t paragraph) {
        // The number of earlier lines, across all paragraphs, sets the height: at line height 40
        // and spacing 1.5 the third line's top is at 120.
        float top = float(lines.size()) * lineHeight * style.lineSpacing;
        lines.push_back({layout.glyphs.size(), layout.carets.size(), 0});

        float x = 0;
        for (size_t i = isLeftToRight ? nextShaped : 0; i < shaped.size(); ++i) {
            const Shaped& glyph = shaped[i];
            if (glyph.letter >= end && isLeftToRight) break;
            if (glyph.letter < start || glyph.letter >= end) continue;
            // Glyphs of one letter stay together, and the next line goes on behind the last one
            // placed.
            nextShaped = i + 1;
            const RichLetter& letter = letters[glyph.letter];
            // Blanks need no glyph, but their advance still moves x.
            if (!IsBlank(letter.code))
                layout.glyphs.push_back({glyph.font,
                                         glyph.glyph,
                                         style.size,
                                         {x + glyph.offset.x, top + ascent + glyph.offset.y},
                                         letter.color,
                                         letter.position});
            x += glyph.advance;
        }

        // A caret for each UTF-16 unit, and one behind the last letter of a paragraph.
        x = 0;
        for (size_t i = start; i < end; ++i) {
            layout.carets.insert(layout.carets.end(), letters[i].code > 0xFFFF ? 2 : 1,
                                 {x, top + lineHeight / 2});
            x += widths[i - paragraph];
            // Blanks at the end leave the width at the last visible letter, so they don't shift
            // centred or right-aligned lines.
            if (!IsBlank(codes[i])) lines.back().width = x;
        }
        // The additional caret also stands for the line break's own position, which keeps the
        // index equal to the UTF-16 position: in "ab\nc", caret 2 is behind the b and caret 3
        // before the c.
        if (end == paragraph + widths.size()) layout.carets.push_back({x, top + lineHeight / 2});
    }

    // Spacing counts only between lines: three lines of 40 at spacing 1.5 need 160.
    void Align(float height) {
        for (const Line& line : lines) layout.size.x = std::max(layout.size.x, line.width);
        layout.size.y = lineHeight * (1 + float(lines.size() - 1) * style.lineSpacing);
        layout.lineCount = int(lines.size());

        // Without a width limit, lines are aligned within the widest one.
        float room = width > 0 ? width : layout.size.x;
        float down = height > 0 ? (height - layout.size.y) * float(int(style.verticalAlign)) / 2 : 0;
        for (size_t i = 0; i < lines.size(); ++i) {
            bool isLast = i + 1 == lines.size();
            // Left, Center and Right count as 0, 1 and 2, so halving gives the share of the free
            // room: 300 wide with a line of 200, centred, moves it by 50. A line that is too wide
            // gets a negative move and sticks out.
            Vector2 move{(room - lines[i].width) * float(int(style.align)) / 2, down};
            size_t glyphsEnd = isLast ? layout.glyphs.size() : lines[i + 1].firstGlyph;
            for (size_t g = lines[i].firstGlyph; g < glyphsEnd; ++g) layout.glyphs[g].position += move;
            size_t caretsEnd = isLast ? layout.carets.size() : lines[i + 1].firstCaret;
            for (size_t c = lines[i].firstCaret; c < caretsEnd; ++c) layout.carets[c] += move;
        }
    }

    TextLayout& layout;
    const TextStyle& style;
    float width;
    std::vector<RichLetter> letters;
    std::u32string codes;
    float ascent = 0, lineHeight = 0;
    std::vector<Line> lines;

    // Of the present paragraph
    std::vector<Shaped> shaped;
    std::vector<float> widths;  // a letter
    bool isLeftToRight = true;  // lets each line begin where the last one ended
    size_t nextShaped = 0;
};

TextLayout::TextLayout(std::string_view text, const TextStyle& style, Vector2 box) {
    TextSetter(*this, text, style, box.x).Set(box.y);
}

// Positions before the start give the first caret, those past the end the last one.
Vector2 TextLayout::CaretAt(int character) const {
    if (carets.empty()) return {};
    return carets[std::clamp<size_t>(size_t(std::max(character, 0)), 0, carets.size() - 1)];
}

// Size and line count remain those of the whole, so a text that appears letter by letter doesn't
// shift. Carets are not copied.
TextLayout TextLayout::Beginning(int characters) const {
    TextLayout beginning;
    beginning.size = size;
    beginning.lineCount = lineCount;
    std::copy_if(glyphs.begin(), glyphs.end(), std::back_inserter(beginning.glyphs),
                 [=](const Glyph& glyph) { return glyph.character < characters; });
    return beginning;
}
