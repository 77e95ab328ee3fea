/*
 * Checks the small text helpers against tables of inputs and expected results: cutting and
 * comparing UTF-8, ordering names, Base64, checksums, URL escapes and random numbers. Most tests
 * are independent calls, but the seeded random numbers live in state kept per game, which their
 * test has to end itself.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "platform/base/PerGame.h"
#include "platform/text/Base64.h"
#include "platform/text/CompareNames.h"
#include "platform/text/Crc32c.h"
#include "platform/text/Random.h"
#include "platform/text/Url.h"
#include "platform/text/Utf8.h"

TEST(Utf8, CutsByUnitsWithoutSplittingCharacters) {
    const std::string text = "aé😀b";  // 1 + 1 + 2 + 1 units
    EXPECT_EQ(Utf8::Length(text), 5u);
    struct Case {
        size_t start, length;
        const char* cut;
    };
    // A character cut in half is dropped: 0, 3 ends within the emoji and gives "aé", while 3, 2
    // starts within it and gives "b". A start behind the end gives an empty text, and npos takes
    // all the rest.
    const Case cases[] = {
        {0, 3, "aé"}, {0, 4, "aé😀"}, {3, 2, "b"}, {1, 3, "é😀"}, {2, std::string::npos, "😀b"},
        {5, 1, ""},   {9, 9, ""},    {0, 0, ""}};
    for (const Case& c : cases)
        EXPECT_EQ(Utf8::Cut(text, c.start, c.length), c.cut) << c.start << " " << c.length;
}

TEST(Utf8, KeepsDamagedBytes) {
    // No byte after the A forms a valid character beyond ASCII; the last three encode a surrogate,
    // which UTF-8 forbids. Each of the 8 bytes counts as one unit and is kept as it is.
    const std::string damaged = "A\xC3\x28\xF0\x9F\xED\xA0\x80";
    EXPECT_EQ(Utf8::Length(damaged), 8u);
    EXPECT_EQ(Utf8::ToLower(damaged), "a" + damaged.substr(1));
    EXPECT_EQ(Utf8::Cut(damaged, 0, 8), damaged);
}

TEST(Utf8, KnowsLettersBeyondAscii) {
    EXPECT_EQ(Utf8::ToLower("ÄPFEL Ю 9"), "äpfel ю 9");
    EXPECT_TRUE(Utf8::ContainsIgnoreCase("Größe ÉCLAIR", "éclair"));
    EXPECT_TRUE(Utf8::EqualsIgnoreCase("ÉCLAIR", "éclair"));
    EXPECT_FALSE(Utf8::EqualsIgnoreCase("éclair", "éclairs"));
    for (char32_t c : {U'a', U'Z', U'0', U'_', U'é', U'ж', U'日'})
        EXPECT_TRUE(Utf8::IsWordCharacter(c)) << uint32_t(c);
    for (char32_t c : {U' ', U'-', U'.', U'@', U'😀'}) EXPECT_FALSE(Utf8::IsWordCharacter(c)) << uint32_t(c);
}

TEST(CompareNames, IgnoresCaseUntilNothingElseDiffers) {
    // Case decides only between names that are otherwise equal, small letters first, so "Anna"
    // still precedes "annabel". Digits are compared one by one, which puts "item10" before
    // "item2".
    const std::vector<std::string> sorted = {"",       "anna",  "annA", "Anna", "annabel", "Bob",
                                             "item10", "item2", "Éva",  "öl",   "Öl"};
    std::vector<std::string> names(sorted.rbegin(), sorted.rend());
    std::sort(names.begin(), names.end(), [](auto& a, auto& b) { return CompareNames(a, b) < 0; });
    EXPECT_EQ(names, sorted);
    EXPECT_EQ(CompareNames("Anna", "Anna"), 0);
}

TEST(Base64, WritesAnyBytes) {
    struct Case {
        std::string bytes, text;
    };
    // The last text contains a zero byte, so its length must be given; a plain literal would end
    // there.
    const Case cases[] = {
        {"", ""}, {"M", "TQ=="}, {"Ma", "TWE="}, {"Man", "TWFu"}, {std::string("\0\xFF\xFE", 3), "AP/+"}};
    for (const Case& c : cases) EXPECT_EQ(EncodeBase64(c.bytes), c.text);
}

TEST(Crc32c, GivesTheKnownChecksums) {
    EXPECT_EQ(Crc32c(""), 0u);
    EXPECT_EQ(Crc32c("abc"), 0x364B3FB7u);
    EXPECT_EQ(Crc32c("123456789"), 0xE3069283u);
    const std::string longer = "The sum of a long file is taken piece by piece.";
    // The second argument continues an earlier checksum, so two pieces taken in order give the
    // same result as the whole.
    EXPECT_EQ(Crc32c(longer.substr(13), Crc32c(longer.substr(0, 13))), Crc32c(longer));
}

TEST(Url, ReadsQueriesAndEscapes) {
    EXPECT_EQ(EscapeUrl("a b/ü~"), "a%20b%2F%C3%BC~");
    // A plus becomes a blank and small hex digits are accepted, but an incomplete escape such as
    // "%4" stays as written.
    EXPECT_EQ(UnescapeUrl("a+b%2f%C3%BC%4"), "a b/ü%4");
    EXPECT_EQ(UnescapeUrl("%zz%"), "%zz%");
    using Pairs = std::vector<std::pair<std::string, std::string>>;
    // The first of two equal keys wins, blanks around values are removed, empty parts are skipped
    // and only the first "=" divides. The values keep their escapes.
    EXPECT_EQ(ParseQuery("id= 7 &name=a%20b&&id=8&flag&x=1=2"),
              (Pairs{{"id", "7"}, {"name", "a%20b"}, {"flag", ""}, {"x", "1=2"}}));
    // Here the separators themselves are escaped, and the query is read as "a=1&b=2".
    EXPECT_EQ(ParseQuery("a%3D1%26b%3D2"), (Pairs{{"a", "1"}, {"b", "2"}}));
    EXPECT_EQ(ParseQuery(""), Pairs());
}

TEST(Random, RepeatsAfterASeed) {
    // Each number joins a draw from the shared generator with one from a newly made Random, so
    // both kinds must repeat after the seed.
    auto draw = [] {
        std::vector<int> numbers;
        for (int i = 0; i < 20; ++i)
            numbers.push_back(Random::Shared().Range(0, 1000) * 1000 + Random().Range(0, 1000));
        return numbers;
    };
    Random::Seed(5);
    std::vector<int> first = draw();
    Random::Seed(5);
    EXPECT_EQ(draw(), first);
    // Generators made one after another must not all begin with the same number.
    EXPECT_EQ(std::set<int>(first.begin(), first.end()).size(), first.size());
    PerGameBase::EndAll();
}

TEST(Random, StaysInItsRangeAndReachesAllOfIt) {
    Random random(1);
    std::set<int> seen;
    // The upper end is excluded: -2 to 3 gives -2 up to 2. An empty range, as in 4 to 4, returns
    // its start.
    for (int i = 0; i < 200; ++i) seen.insert(random.Range(-2, 3));
    EXPECT_EQ(seen, (std::set<int>{-2, -1, 0, 1, 2}));
    EXPECT_EQ(random.Range(4, 4), 4);

    std::vector<int> list = {1, 2, 3, 4, 5, 6, 7, 8, 9};
    random.Shuffle(list);
    EXPECT_FALSE(std::is_sorted(list.begin(), list.end()));
    // Nine different numbers in a list of nine mean that shuffling lost and doubled none.
    EXPECT_EQ(std::set<int>(list.begin(), list.end()).size(), 9u);
}
