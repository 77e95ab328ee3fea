/*
 * Checks how TextLayout breaks, colours, aligns and places text. Most tests compare one layout
 * with another, so they hold whatever the exact measures of the font are. The tests named Fonts
 * instead write a font list of their own into a test game's folder, and one of them gives fixed
 * line measures to check exact numbers.
 */
#include <gtest/gtest.h>

#include "platform/base/PerGame.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/draw/TextLayout.h"
#include "support/TestGame.h"

namespace {

class TextLayoutTest : public testing::Test {
protected:
    // These tests have no TestGame, so the fixture itself ends what is kept per game, and nothing
    // of it carries over to the next test.
    ~TextLayoutTest() override { PerGameBase::EndAll(); }
};

// A width of 0 sets no limit, so lines then end only at breaks in the text.
TextLayout Set(const std::string& text, float width = 0, TextStyle style = {}) {
    return {text, style, {width, 0}};
}
float WidthOf(const std::string& text, TextStyle style = {}) {
    return Set(text, 0, style).Size().x;
}

}  // namespace

TEST_F(TextLayoutTest, GrowsWithItsSizeInStep) {
    float width = WidthOf("AVATAR, 1,250");
    // 72 is twice the default size, hence the doubled width.
    EXPECT_NEAR(WidthOf("AVATAR, 1,250", {.size = 72}), width * 2, 0.01f);
    EXPECT_LT(width, WidthOf("A") * 3 + WidthOf("V") + WidthOf("T") * 2 + WidthOf("R") + WidthOf(", 1,250"))
        << "letters are kerned";
}

TEST_F(TextLayoutTest, BreaksLinesAtBlanksAndInsideLongWords) {
    float hello = WidthOf("Hello");
    struct Case {
        const char* text;
        float width;
        int lines;
    };
    // Even an empty text has one line. Blanks at the end of a line start no new one, a tag and a
    // line break in a row count as two breaks, and a width of 1 leaves each letter of "Hello" on
    // its own line. Chinese text may break without blanks.
    const Case cases[] = {
        {"", 0, 1},
        {"Hello Hello", 0, 1},
        {"Hello Hello", hello, 2},
        {"Hello      ", hello, 1},
        {"Hello\nHello", 0, 2},
        {"Hello<br>\n", 0, 3},
        {"HelloHelloHello", hello, 3},
        {"Hello", 1, 5},
        {"你好你好", WidthOf("你好"), 2},
    };
    for (const Case& c : cases) {
        TextLayout layout = Set(c.text, c.width);
        EXPECT_EQ(layout.LineCount(), c.lines) << c.text << " in " << c.width;
        // With 0 there is no limit to keep, and at 1 a single letter is already wider than the
        // box.
        if (c.width > 1) {
            EXPECT_LE(layout.Size().x, c.width + 0.1f) << c.text;
        }
        EXPECT_NEAR(layout.Size().y, Set("").Size().y * float(c.lines), 0.01f) << c.text;
    }
    // A box of just the preferred width keeps a text on one line.
    for (const char* text : {"Leave the story?", "Žluťoučký kůň", "1,250 of 3,000 (42%)"})
        EXPECT_EQ(Set(text, WidthOf(text)).LineCount(), 1) << text;
}

TEST_F(TextLayoutTest, ReadsTagsOnlyInRichTexts) {
    EXPECT_EQ(WidthOf("a <color=#FF0000>red</color> b"), WidthOf("a red b"));
    EXPECT_GT(WidthOf("<b>bold</b>"), WidthOf("bold"));
    // A tag that is never closed applies up to the end of the text.
    EXPECT_EQ(WidthOf("<b>bold"), WidthOf("<b>bold</b>"));
    // With rich off the brackets are drawn as well, so the text is wider than its other characters
    // alone.
    EXPECT_GT(WidthOf("<b>x</b>", {.rich = false}), WidthOf("bx/b"));
    EXPECT_GT(WidthOf("1 <3 and <i>"), WidthOf("1 3 and i")) << "other tags are shown";
    // A colour must be given in hex; with a name the tag is shown as ordinary text.
    EXPECT_GT(WidthOf("<color=red>x"), WidthOf("colorred"));

    TextLayout layout = Set("a<color=#FF000080>b</color>c");
    ASSERT_EQ(layout.Glyphs().size(), 3u);
    EXPECT_EQ(layout.Glyphs()[0].color, Color::White);
    EXPECT_EQ(layout.Glyphs()[1].color.ToHex(), "#FF000080");
    EXPECT_EQ(layout.Glyphs()[2].color, Color::White);
    // The index counts the characters without the tags: a is 0, b is 1, c is 2.
    EXPECT_EQ(layout.Glyphs()[2].character, 2);
}

TEST_F(TextLayoutTest, AlignsLinesInTheirBox) {
    float room = 400 - WidthOf("Hello");
    for (TextAlign align : EnumValues<TextAlign>()) {
        TextLayout layout("Hello", {.align = align}, {400, 0});
        TextLayout left("Hello", {}, {400, 0});
        float moved = layout.Glyphs()[0].position.x - left.Glyphs()[0].position.x;
        // The number behind each alignment counts halves of the spare room: 0 leaves the line in
        // place, 1 moves it by half the room and 2 by all of it.
        EXPECT_NEAR(moved, room * float(int(align)) / 2, 0.01f) << EnumName(align);
    }
    TextLayout bottom("Hello", {.verticalAlign = TextVerticalAlign::Bottom}, {400, 300});
    EXPECT_NEAR(bottom.Glyphs()[0].position.y - Set("Hello").Glyphs()[0].position.y, 300 - bottom.Size().y,
                0.01f);
}

TEST_F(TextLayoutTest, PutsCaretsBetweenUtf16Units) {
    // The units are a 0, blank 1, b 2, emoji 3 and 4, line break 5 and c 6, so caret 7 is the end
    // of the text.
    TextLayout layout = Set("a b😀\nc");
    EXPECT_EQ(layout.CaretAt(0).x, 0);
    EXPECT_NEAR(layout.CaretAt(2).x, WidthOf("a b") - WidthOf("b"), 0.5f) << "after the blank";
    EXPECT_EQ(layout.CaretAt(4), layout.CaretAt(3)) << "inside the emoji";
    EXPECT_GT(layout.CaretAt(5).x, layout.CaretAt(3).x) << "the end of the first line";
    EXPECT_EQ(layout.CaretAt(6).x, 0);
    EXPECT_GT(layout.CaretAt(6).y, layout.CaretAt(5).y);
    // Positions past the end are taken as the end.
    EXPECT_EQ(layout.CaretAt(100), layout.CaretAt(7));
}

TEST_F(TextLayoutTest, BorrowsLettersThatAFontLacks) {
    // Index 0 is the glyph that font files reserve for missing letters, so any other index means
    // that some font supplied the letter.
    for (const char* letter : {"Ж", "Ω", "ế", "★", "語", "ğ"})
        for (const char* font : {"body", "title"})
            EXPECT_NE(Set(letter, 0, {.font = font}).Glyphs().at(0).index, 0u) << letter << " in " << font;
}

TEST(Fonts, OneBadFileLeavesTheOthersInUse) {
    TestGame game;
    Folders::Content() = game.folder.string();
    Files::Write(Folders::Content() + "/fonts/damaged.ttf", "no font");
    // Fonts a and b are unusable for different reasons, and body has to work in spite of them.
    Files::Write(Folders::Content() + "/fonts.json", R"({
        "a": {"regular": "damaged.ttf"}, "b": {"regular": "../x.ttf"}, "body": {"regular": "DejaVuSans.ttf"}})");
    game.ExpectError("damaged.ttf is damaged");
    game.ExpectError("'../x.ttf' leads out of the folder");
    EXPECT_GT(WidthOf("Hello"), 0);
}

// What font files themselves say changes from release to release.
TEST(Fonts, HaveLinesAsHighAsTheirFamilySays) {
    TestGame game;
    Folders::Content() = game.folder.string();
    Files::Write(Folders::Content() + "/fonts.json", R"({
        "body": {"regular": "DejaVuSans.ttf", "ascent": 2, "descent": 1}, "fallback": ["DroidSansFallbackFull.ttf"]})");
    TextLayout layout = Set("Hello 語<br>Hello", 0, {.size = 10});
    EXPECT_FLOAT_EQ(layout.Size().y, 60);
    EXPECT_FLOAT_EQ(layout.Glyphs().front().position.y, 20);
    EXPECT_FLOAT_EQ(layout.Glyphs().back().position.y, 50);
}

TEST_F(TextLayoutTest, KeepsLettersInPlaceWhileATextAppears) {
    TextLayout whole = Set("Nobody ever rings a library at night.", WidthOf("Nobody ever rin"));
    TextLayout beginning = whole.Beginning(14);  // "Nobody ever ri": "rings" does not fit into the first line
    // 14 characters less two blanks, which have no glyphs.
    ASSERT_EQ(beginning.Glyphs().size(), 12u);
    EXPECT_EQ(beginning.Glyphs().back().position, whole.Glyphs()[11].position);
    // The "ri" already stands on the second line, where the whole word will be, and does not jump
    // there once it is complete.
    EXPECT_GT(beginning.Glyphs().back().position.y, beginning.Glyphs().front().position.y);
}
