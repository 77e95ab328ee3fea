/*
 * Turns fonts.json into families of font numbers, and those numbers into shaping fonts and glyph
 * pixels. A number is an index into one list that only grows, so it stays valid once given.
 * Reading the families opens each named file for HarfBuzz, and FreeType opens the same bytes
 * later, when Draw first needs them. Family hands out the numbers that the other calls take, and
 * those calls do not check them.
 */
#include "platform/draw/Fonts.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb-ot.h>

#include <algorithm>
#include <filesystem>
#include <map>
#include <memory>

#include "platform/base/Log.h"
#include "platform/base/PerGame.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/reflect/Json.h"

namespace {

// One open font file. Both libraries read from `data`: a FreeType face made from memory does not
// copy it, so the blob must live as long as `drawing`.
struct Font {
    std::string file;
    hb_blob_t* data = nullptr;
    hb_font_t* shaping = nullptr;
    FT_Face drawing = nullptr;  // opened when its first glyph is drawn
    float drawingSize = 0;
    float unitsPerEm = 1000, ascent = 0, descent = 0;  // the latter as in FontFamily
};

// Font files never change while the program runs, so all games of a test run share them until its end.
std::vector<std::unique_ptr<Font>>& fonts = *new std::vector<std::unique_ptr<Font>>;

// Gives null when the file cannot be read or holds no usable font. HarfBuzz objects are counted
// references: the font keeps the face and the face keeps the blob, so only the references made
// here are given back.
std::unique_ptr<Font> Open(const std::string& file) {
    hb_blob_t* data = hb_blob_create_from_file_or_fail(file.c_str());
    if (!data) return nullptr;
    hb_face_t* face = hb_face_create(data, 0);
    // From bytes that it cannot read HarfBuzz makes an empty face rather than none, so damage
    // shows as a face without glyphs.
    if (hb_face_get_glyph_count(face) == 0) {
        hb_face_destroy(face);
        hb_blob_destroy(data);
        return nullptr;
    }
    auto font = std::make_unique<Font>();
    font->file = file;
    font->data = data;
    font->shaping = hb_font_create(face);
    hb_ot_font_set_funcs(font->shaping);

    hb_font_extents_t extents{};
    hb_font_get_h_extents(font->shaping, &extents);
    // At least 1, as it is a divisor here. A new HarfBuzz font measures in font units, so an
    // ascender of 950 and a descender of -250 at 1000 units per em become 0.95 and 0.25.
    font->unitsPerEm = float(std::max(hb_face_get_upem(face), 1u));
    font->ascent = extents.ascender / font->unitsPerEm;
    font->descent = -extents.descender / font->unitsPerEm;
    hb_face_destroy(face);
    return font;
}

// Where the font files of the system lie, by name.
const std::map<std::string, std::string>& SystemFonts() {
    // The folders are searched once, at the first call. As emplace keeps what is there, a name
    // found twice stands for the first file found, and /usr/share/fonts goes before the others.
    static const std::map<std::string, std::string> files = [] {
        std::map<std::string, std::string> found;
        // With it a folder that does not exist yields no entries instead of an exception.
        std::error_code ignored;
        for (const char* folder : {"/usr/share/fonts", "/usr/local/share/fonts", "/system/fonts"}) {
            auto options = std::filesystem::directory_options::skip_permission_denied;
            for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, options, ignored))
                found.emplace(entry.path().filename().string(), entry.path().string());
        }
        return found;
    }();
    return files;
}

// The game's own file wins over one of the system with the same name. Empty when neither has it.
std::string FindFile(const std::string& name) {
    std::string own = Files::Inside(Folders::Content() + "/fonts", name);
    if (Files::Exists(own)) return own;
    auto found = SystemFonts().find(name);
    return found == SystemFonts().end() ? "" : found->second;
}

// Adds the font of this file to `family`.
void AddFont(const std::string& name, std::vector<uint32_t>& family) {
    std::string file;
    if (!TryRun("fonts.json", [&] { file = FindFile(name); })) return;
    // A file that several families name is opened once, and they all get the same number. An empty
    // path matches nothing here, as no font is ever opened under one, and so ends in the message
    // below.
    auto opened =
        std::find_if(fonts.begin(), fonts.end(), [&](const auto& font) { return font->file == file; });
    if (opened == fonts.end()) {
        std::unique_ptr<Font> font = file.empty() ? nullptr : Open(file);
        if (!font) return Log::Error("fonts.json: " + name + (file.empty() ? " is missing" : " is damaged"));
        opened = fonts.insert(fonts.end(), std::move(font));
    }
    family.push_back(uint32_t(opened - fonts.begin()));
}

// fonts.json: {"body": {"regular": "A.ttf", "bold": "B.ttf", "ascent": 1, "descent": 0.2}, ...,
//              "fallback": ["C.ttf", ...]}
struct Families {
    std::map<std::string, Fonts::FontFamily> byName;

    Families() {
        std::string file = Folders::Content() + "/fonts.json";
        TryRun(file, [&] { Read(Json::ParseContent(Files::Read(file).value_or("{}"))); });
        if (byName.empty()) Log::Error(file + " names no font: texts stay invisible");
    }

    void Read(const Json& json) {
        if (!json.AsObject()) return;
        // Must be complete before the families are read, since each of them takes a copy. The
        // "fallback" member itself is passed over in the loop below, being a list and no object.
        std::vector<uint32_t> fallback;
        if (const Json* names = json.Find("fallback"); names && names->AsList())
            for (const Json& name : *names->AsList())
                if (name.AsText()) AddFont(*name.AsText(), fallback);
        for (const auto& [name, members] : *json.AsObject()) {
            if (!members.AsObject()) continue;
            Fonts::FontFamily& family = byName[name];
            Add(members.Find("regular"), family.regular, fallback);
            // Bold falls back on the whole regular list, so a letter missing there is still found.
            // With A as regular, B as bold and C as fallback, regular becomes {A, C} and bold {B,
            // A, C}.
            Add(members.Find("bold"), family.bold, family.regular);
            if (family.regular.empty()) continue;
            // What is left out is the font's own, which may differ from release to release.
            const Font& first = *fonts[family.regular.front()];
            family.ascent = first.ascent, family.descent = first.descent;
            if (const Json* ascent = members.Find("ascent")) ReadJson(*ascent, family.ascent);
            if (const Json* descent = members.Find("descent")) ReadJson(*descent, family.descent);
        }
    }

    static void Add(const Json* file, std::vector<uint32_t>& family, const std::vector<uint32_t>& others) {
        if (file && file->AsText()) AddFont(*file->AsText(), family);
        family.insert(family.end(), others.begin(), others.end());
    }
};

PerGame<Families> families;

// Leaves `drawing` null when FreeType cannot open the font, and Draw then returns an empty bitmap.
// The library is started once and serves all fonts.
FT_Face OpenForDrawing(Font& font) {
    static FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    unsigned length;
    const char* data = hb_blob_get_data(font.data, &length);
    FT_New_Memory_Face(library, reinterpret_cast<const FT_Byte*>(data), FT_Long(length), 0, &font.drawing);
    return font.drawing;
}

}  // namespace

// The reference stays good while further names are added, because a std::map does not move its
// entries.
const Fonts::FontFamily& Fonts::Family(const std::string& name) {
    auto& all = families->byName;
    auto found = all.find(name);
    if (found != all.end()) return found->second;

    // Said once: from now on the name stands for the plain font.
    if (!all.empty()) Log::Error("There is no font '" + name + "' in fonts.json");
    // A copy, stored under the unknown name, so the next call finds it at once. Without a "body"
    // family it is empty.
    FontFamily plain = all.contains("body") ? all["body"] : FontFamily();
    return all[name] = std::move(plain);
}

hb_font_t* Fonts::ForShaping(uint32_t font) {
    return fonts[font]->shaping;
}

bool Fonts::HasLetter(uint32_t font, char32_t letter) {
    hb_codepoint_t glyph;
    return hb_font_get_nominal_glyph(fonts[font]->shaping, letter, &glyph);
}

float Fonts::UnitsPerEm(uint32_t font) {
    return fonts[font]->unitsPerEm;
}

// Any failure gives an empty bitmap. The face is shared by all calls for this font and carries its
// size and last glyph from one to the next.
Fonts::Bitmap Fonts::Draw(uint32_t number, uint32_t glyph, float size, float shift) {
    Font& font = *fonts[number];
    FT_Face face = font.drawing ? font.drawing : OpenForDrawing(font);
    if (!face) return {};
    if (font.drawingSize != size) {
        // FreeType counts in 64ths of a point, and at 72 dpi a point is a pixel: size 20 becomes
        // 1280, which is 20 pixels per em.
        FT_Set_Char_Size(face, 0, FT_F26Dot6(size * 64), 72, 72);
        font.drawingSize = size;
    }
    // Without hinting, so that letters keep their shape while a text grows.
    if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return {};
    // Moved before rendering, so the shift shows in the coverage of the edges: 0.25 is 16 of 64
    // parts. Loading the glyph anew each time keeps the shifts from adding up.
    if (face->glyph->format == FT_GLYPH_FORMAT_OUTLINE)
        FT_Outline_Translate(&face->glyph->outline, FT_Pos(shift * 64), 0);
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL)) return {};

    const FT_Bitmap& drawn = face->glyph->bitmap;
    // FreeType measures the top upwards from the baseline, hence the minus: 12 becomes -12, twelve
    // pixels above it.
    Bitmap bitmap{int(drawn.width), int(drawn.rows), face->glyph->bitmap_left, -face->glyph->bitmap_top, {}};
    for (int y = 0; y < bitmap.height; ++y) {
        // Rows lie `pitch` bytes apart, which may be more than the width; the copy leaves the
        // padding out.
        const uint8_t* row = drawn.buffer + y * drawn.pitch;
        bitmap.coverage.insert(bitmap.coverage.end(), row, row + bitmap.width);
    }
    return bitmap;
}
