/*
 * Checks path, file, checksum, colour, text and weighted roll helpers by their exact results, for
 * failing input as much as for good. Tests that write files do so in the folder of a TestGame, and
 * name each expected error before the step that logs it. Failure takes several forms that callers
 * must tell apart: a throw, false, an empty text, no value, or a fallback such as white or -1.
 */
#include <set>

#include "core/util/GameUtil.h"
#include "core/util/KeyVal.h"
#include "platform/data/Files.h"
#include "platform/text/Random.h"
#include "support/TestGame.h"

namespace {

TEST(GameFiles, NamesFromOutsideStayInTheirFolder) {
    EXPECT_EQ(GameUtil::JoinPath("a/", "b"), "a//b");
    EXPECT_EQ(GameUtil::JoinPath("https://store", "ui/../main", "", "x"), "https://store/ui/../main//x");
    EXPECT_EQ(GameUtil::JoinPath(std::vector<std::string>{}), "");
    EXPECT_EQ(GameUtil::JoinPath({"a", "..", "c"}, '-'), "a-..-c");
    // Each later part is judged alone, so "ui" followed by ".." throws although the result would
    // still lie in "folder". Empty and "." steps count as no level down.
    for (const char* name : {"..", "../x", "ui/../../x", "/../x", "./../x"}) {
        EXPECT_THROW(GameUtil::JoinPath("folder", name), std::runtime_error) << name;
        EXPECT_THROW(GameUtil::JoinPath("folder", "ui", name), std::runtime_error) << name;
    }
}

TEST(GameFiles, AFailedCopyKeepsTheTarget) {
    TestGame game;
    std::string from = game.folder / "from.txt", to = game.folder / "to.txt";
    GameUtil::WriteFile(to, "good");

    game.ExpectError("File not found : " + from);
    EXPECT_FALSE(GameUtil::CopyFile(from, to));
    // Onto itself, a file must stay whole: emptying the target before reading it, or deleting the
    // source afterwards, would lose "good".
    EXPECT_TRUE(GameUtil::CopyFile(to, to));
    EXPECT_TRUE(GameUtil::MoveFile(to, to));
    EXPECT_EQ(GameUtil::ReadFileAsString(to), "good");

    EXPECT_TRUE(GameUtil::MoveFile(to, from));
    EXPECT_EQ(GameUtil::ReadFileAsCache(from).Bytes, "good");
    EXPECT_FALSE(GameUtil::ReadFile(to));
}

TEST(GameFiles, ListsAreCopiedToTheFirstFailureUnlessToldToGoOn) {
    TestGame game;
    std::string source = game.folder / "source", target = game.folder / "target";
    for (const char* name : {"a", "c", "c.meta"}) GameUtil::WriteFile(source + "/" + name, "new");
    for (const char* name : {"a", "b", "c", "c.meta"}) GameUtil::WriteFile(target + "/" + name, "old");

    // The target's files are walked, so "b", which the source lacks, fails between "a" and "c".
    // The false pass has to come first: it leaves "c" old, and the true pass then replaces it.
    for (bool goOn : {false, true}) {
        game.ExpectError("File not found : " + source + "/b");
        game.ExpectError("Copy file failed : " + source + "/b");
        EXPECT_EQ(GameUtil::UpdateFilesInTargetFromSource(target, source, goOn), goOn);
        EXPECT_EQ(GameUtil::ReadFile(target + "/a"), "new");
        EXPECT_EQ(GameUtil::ReadFile(target + "/c"), goOn ? "new" : "old");
    }
    EXPECT_EQ(GameUtil::ReadFile(target + "/c.meta"), "old");

    game.ExpectError("leads out of");
    EXPECT_TRUE(GameUtil::CopyAllFileFromList({"../target/b"}, source, source, true));
}

TEST(GameFiles, CheckSumsHaveTheFormOfTheCatalogue) {
    EXPECT_EQ(GameUtil::GenCRC32("abc"), "nks/tw==");
    EXPECT_EQ(GameUtil::GenCRC32(""), "aaaaaa==");
    EXPECT_EQ(GameUtil::GenCRC32AsHex("abc"), "364b3fb7");
    // No checksum at all, unlike the one that empty content has above.
    EXPECT_EQ(GameUtil::GenCRC32OfFile("/missing"), "");
    EXPECT_FALSE(GameUtil::GenCRC32AsHexOfFile("/missing"));
}

TEST(GameColors, AreReadFromHexadecimalTexts) {
    const Color orange{254 / 255.f, 65 / 255.f, 9 / 255.f, 128 / 255.f};
    for (const char* text : {"FE410980", "#fe410980", "0xFE410980"})
        EXPECT_EQ(GameUtil::ColorFromHex(text), orange) << text;
    EXPECT_EQ(GameUtil::ColorFromHex("FE4109"), GameUtil::ThreatNormalColor);
    // Alpha is not written, so the 80 is lost on the way back.
    EXPECT_EQ(GameUtil::ColorToHex(orange), "FE4109");
    for (const char* text : {"", "FE4", "FE410", "FE41XX", "-E4109"}) {
        EXPECT_THROW(GameUtil::ColorFromHex(text), std::runtime_error) << text;
        EXPECT_EQ(GameUtil::ColorFromContent(text), Color::White) << text;
    }
}

TEST(GameUtil, TakeTextsApart) {
    EXPECT_EQ(GameUtil::EscapeSpecialChar("it's 5% (ä)!"), "its 5 ä");
    // The second argument adds characters to replace, here ä and the space, which the call above
    // kept. The ä gives one underscore, though UTF-8 stores it in two bytes.
    EXPECT_EQ(GameUtil::EscapeSpecialChar("a.b ä", "ä ", "_"), "a_b__");
    struct Case {
        const char *key, *value;
    };
    for (const Case& c : {Case{"name", "Ana"}, Case{"AGE", "31"}, Case{"last", ""}})
        EXPECT_EQ(GameUtil::GetJsonValue(R"({"Name": "Ana", "age":31, "last": ""})", c.key), c.value);
    EXPECT_EQ(GameUtil::GetJsonValue(R"({"Name": "Ana"})", "age"), std::nullopt);
    EXPECT_EQ(GameUtil::GetJsonValue("name", "name"), std::nullopt);
}

TEST(GameUtil, AHistoryGoesBackToBeforeARepeatedStep) {
    std::string history = ".";
    // The second 5 cuts ".3.5.2." back to ".3." before it is added again, so 2 is forgotten.
    for (int id : {3, 5, 2, 5, 6, 7}) history = GameUtil::GenerateHistoryString(history, id);
    EXPECT_EQ(history, ".3.5.6.7.");
    EXPECT_TRUE(GameUtil::ExistsInHistory(history, 5));
    EXPECT_FALSE(GameUtil::ExistsInHistory(history, 2));
    // A history has to begin as "."; from an empty text its first step is not found.
    EXPECT_FALSE(GameUtil::ExistsInHistory(GameUtil::GenerateHistoryString("", 7), 7));
}

TEST(GameUtil, ListsAreLoggedWithOneRowALine) {
    using Row = KeyVal<std::string, double>;
    EXPECT_EQ(
        GameUtil::GenerateJSONList(std::vector{std::make_shared<Row>("a", 1.5), std::make_shared<Row>()}),
        "\n\t[\n\t\t{\"Key\":\"a\",\"Value\":1.5},\n\t\t{\"Key\":\"\",\"Value\":0}\n\t]");
    EXPECT_EQ(GameUtil::GenerateJSONList(std::vector<int>{}), "\n\t[\n\t]");
}

TEST(WeightedRolls, PreferTheFirst) {
    TestGame game;
    // Shares add up to 200, so the first outcome has 140 / 200 = 70 percent. A closing 0 makes one
    // entry more than there are outcomes.
    EXPECT_EQ(GameUtil::GeneratePercentages(4), (std::vector{140, 30, 18, 12, 0}));
    EXPECT_EQ(GameUtil::GeneratePercentages(101).size(), 102u) << "more outcomes than percents";

    Random::Seed(7);
    constexpr int rolls = 20000;
    double counts[4] = {};
    // Each roll adds 200 / 20000 = 0.01, so about 14000 rolls of the first outcome give its share
    // of 140.
    for (int i = 0; i < rolls; ++i) counts[GameUtil::RollPriority(4)] += 200.0 / rolls;
    const double expected[] = {140, 30, 18, 12};
    for (int i = 0; i < 4; ++i) EXPECT_NEAR(counts[i], expected[i], 3) << i;

    EXPECT_EQ(GameUtil::RollPriority(0), -1);
    EXPECT_EQ(GameUtil::RollPriority(3, {0, 0, 1}), 2);
    EXPECT_EQ(GameUtil::RollPriority(3, {}), -1);
    EXPECT_EQ(GameUtil::RollValue(100, {5}), 5);
    EXPECT_EQ(GameUtil::RollValue(0, {5}), 0);
    EXPECT_EQ(GameUtil::RollValue(100, {}), 0);
}

TEST(WeightedRolls, DifferWithinOneMoment) {
    std::set<int> rolled;
    // Seeding anew from the clock in each call would repeat numbers here, while chance alone
    // hardly ever does in a range this wide.
    for (int i = 0; i < 5; ++i) rolled.insert(GameUtil::Random(0, 1'000'000'000));
    EXPECT_EQ(rolled.size(), 5u);
}

}  // namespace
