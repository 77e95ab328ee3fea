/*
 * Checks how records, plain values and free documents are written as JSON and read back, which
 * errors bad text gives, and how a Variant turns into text. The small records below list their
 * fields with FIELDS, and their defaults show what a text left untouched. Most record tests go
 * through Read, which compares direct reading with reading by way of a parsed tree. ErrorOf turns
 * the exception into its message, so that faulty texts can stand in a table.
 */
#include <gtest/gtest.h>

#include <deque>

#include "platform/reflect/Json.h"
#include "platform/reflect/Variant.h"
#include "platform/text/TimeSpan.h"

namespace {

// The gap before 5 makes a value differ from its position in the list, so a mix-up of the two
// would show.
ENUM(Rarity, None = -1, Common, Rare = 5)

struct Prize {
    int Amount = 1;
    std::string Name = "coin";
    FIELDS(Amount, Name)
};

struct BigPrize : Prize {
    using Super = Prize;
    double Chance = 0.5;
    FIELDS(Chance)
};

struct Chest {
    std::shared_ptr<Prize> Inside;
    // A chest may hold a chest, so writing defaults for an absent one would not end.
    std::shared_ptr<Chest> Smaller;
    FIELDS(Inside, Smaller)
};

struct Player {
    int64_t Stamp = 0;
    bool IsNew = true;
    float Speed = 1.5f;
    double Score = 0;
    Rarity Rank = Rarity::Common;
    // Token is left out of FIELDS, so it does not appear in the written text.
    std::string Name = "guest", Token;
    Vector2 Place;
    Vector3 Home{1, 2, 3};
    Color Shirt = Color::Red;
    Seconds Played{2.5};
    std::vector<int> Levels{7};
    std::deque<bool> Flags;
    std::vector<std::shared_ptr<Prize>> Prizes;
    Prize Best;
    Variant Anything = 5;
    FIELDS(Stamp, IsNew, Speed, Score, Rank, Name, Place, Home, Shirt, Played, Levels, Flags, Prizes, Best,
           Anything)
};

// Reads in both ways that exist, since the same rules hold for both.
template <class T>
T Read(const std::string& text) {
    // The results are compared as written text, so T needs no comparison of its own.
    T direct = ReadJson<T>(text), byTree;
    ReadJson(Json::Parse(text), TypeOf<T>(), &byTree);
    EXPECT_EQ(WriteJson(direct), WriteJson(byTree)) << text;
    return direct;
}

// Gives "none" when the text is read without an error, so a missing error shows up as a wrong
// message.
template <class T>
std::string ErrorOf(const std::string& text) {
    try {
        ReadJson<T>(text);
        return "none";
    } catch (const JsonError& error) {
        return error.what();
    }
}

TEST(Json, WritesFieldsInOrderWithTheBaseFirst) {
    EXPECT_EQ(WriteJson(BigPrize()), R"({"Amount":1,"Name":"coin","Chance":0.5})");
    // Anything is listed in FIELDS but does not appear here: the Variant field is passed over in
    // writing.
    EXPECT_EQ(
        WriteJson(Player()),
        R"({"Stamp":0,"IsNew":true,"Speed":1.5,"Score":0,"Rank":0,"Name":"guest","Place":[0,0],"Home":[1,2,3],)"
        R"("Shirt":"#FF0000FF","Played":2.5,"Levels":[7],"Flags":[],"Prizes":[],)"
        R"("Best":{"Amount":1,"Name":"coin"}})");
}

TEST(Json, WritesAbsentRecordsWithDefaultsButNotForEver) {
    // The absent prize is written as a default one, but the absent chest inside a chest becomes
    // null.
    EXPECT_EQ(WriteJson(Chest()), R"({"Inside":{"Amount":1,"Name":"coin"},"Smaller":null})");
    auto endless = std::make_shared<Chest>();
    // The chest now contains itself, and writing it must end in an error instead of running on.
    // The pointer is cleared afterwards because two shared pointers in a circle would keep the
    // chest in memory.
    endless->Smaller = endless;
    EXPECT_THROW(WriteJson(*endless), JsonError);
    endless->Smaller = nullptr;
}

TEST(Json, KeepsWhatTheTextDoesNotSet) {
    // Null keeps the default, also for a single coordinate, so Home becomes 7, 2, 3. An unknown
    // member is skipped, and "name" is one, since case matters. An empty list is a value, though,
    // and replaces the default of one level.
    auto player = Read<Player>(
        R"({"Name":null,"Unknown":{"a":[1,{}]},"Best":{"Amount":3},"Levels":[],"name":"x","Home":[7,null]})");
    EXPECT_EQ(player.Name, "guest");
    EXPECT_EQ(player.Best.Amount, 3);
    EXPECT_EQ(player.Best.Name, "coin");
    EXPECT_TRUE(player.Levels.empty());
    EXPECT_EQ(player.Home, Vector3(7, 2, 3));
    // Reading leaves the pointer null, although writing the same chest would show a default prize.
    EXPECT_EQ(Read<Chest>("{}").Inside, nullptr);
}

TEST(Json, ReadsMembersInAnyOrderAndWhatItWrote) {
    auto player = Read<Player>(R"(
        {"Best":{"Name":"ring"},"Stamp":638000000000000001,"Rank":5,"Place":[1,-2.5],
        "Home":[4,5,6],"Shirt":"#00FF0080","Flags":[true,false],"Prizes":[null,{"Amount":2},null],"IsNew":false} )");
    // This number is beyond 2^53, so a detour through a double would lose its last digit.
    EXPECT_EQ(player.Stamp, 638000000000000001);
    EXPECT_EQ(player.Rank, Rarity::Rare);
    ASSERT_EQ(player.Prizes.size(), 1u);  // null is no prize
    EXPECT_EQ(player.Prizes[0]->Amount, 2);
    EXPECT_EQ(WriteJson(Read<Player>(WriteJson(player))), WriteJson(player));
}

TEST(Json, TakesNumbersForTextsAndTextsForNumbers) {
    // A number read as text is written anew, so 12.50 becomes "12.5". An enum takes its name as
    // well as its number, and 2.0 passes as a whole number.
    auto player = Read<Player>(
        R"({"Name":12.50,"Stamp":"9223372036854775807","Score":4,"Rank":"Rare","Levels":["3",2.0]})");
    EXPECT_EQ(player.Name, "12.5");
    EXPECT_EQ(player.Stamp, INT64_MAX);
    EXPECT_EQ(player.Score, 4);
    EXPECT_EQ(player.Rank, Rarity::Rare);
    EXPECT_EQ(player.Levels, (std::vector{3, 2}));
    EXPECT_EQ(Read<Player>(R"({"Name":-9223372036854775808})").Name, "-9223372036854775808");
}

TEST(Json, KeepsNumbersExactly) {
    // These include the smallest and the largest double and fractions without an exact binary
    // form. Each must come back equal, not just close.
    for (double number : {0.1, 1.0 / 3, 5e-324, 1.7976931348623157e308, 123456789012345680.0, -4.0})
        EXPECT_EQ(ReadJson<double>(WriteJson(number)), number);
    EXPECT_EQ(WriteJson(4.0), "4");
    EXPECT_EQ(WriteJson(1000000.0), "1000000");
    // A float keeps its own short form. Widened to a double first, it would be written as
    // 0.10000000149011612.
    EXPECT_EQ(WriteJson(0.1f), "0.1");
    EXPECT_EQ(WriteJson(INT64_MIN), "-9223372036854775808");
    EXPECT_EQ(ReadJson<int64_t>("-9223372036854775808"), INT64_MIN);
}

TEST(Json, KeepsEveryCharacter) {
    std::string text = "\"quotes\" \\ / \n\t\r\b\f\x01 \u1ec7 \U0001F600";
    // Quotes, backslashes and control characters are escaped. The slash and the letters beyond
    // ASCII are written as they are.
    EXPECT_EQ(WriteJson(text), "\"\\\"quotes\\\" \\\\ / \\n\\t\\r\\b\\f\\u0001 \u1ec7 \U0001F600\"");
    EXPECT_EQ(Read<std::string>(WriteJson(text)), text);
    // The escapes may use either case, and two of them that form a surrogate pair become one
    // character.
    EXPECT_EQ(Read<std::string>(R"("\u1EC7\uD83D\ude00\/")"), "\u1ec7\U0001F600/");
    EXPECT_EQ(Read<std::string>(R"("\uD83D!")"), "\uFFFD!") << "half a surrogate pair";
    // The text ends after two bytes of a three-byte character. Each stray byte is replaced by
    // U+FFFD and writing goes on.
    EXPECT_EQ(WriteJson(std::string("cut \xe1\xbb")), "\"cut \uFFFD\uFFFD\"")
        << "else the whole save is lost";
}

TEST(Json, RowsOutliveTheirList) {
    auto player = ReadJson<Player>(R"({"Prizes":[{"Amount":1},{"Amount":2}]})");
    std::shared_ptr<Prize> row = player.Prizes[1];
    // Reading into an existing player replaces its list. The row taken before shares ownership of
    // its prize, so it stays valid and keeps its 2.
    ReadJson(R"({"Prizes":[{"Amount":5}]})", player);
    EXPECT_EQ(player.Prizes.size(), 1u);
    EXPECT_EQ(row->Amount, 2);
}

TEST(Json, ReadsArraysWithAndWithoutTheirWrapper) {
    EXPECT_EQ(WriteJsonArray(std::vector{1, 2}), R"({"array":[1,2]})");
    // An empty list is written as an empty text, not as an empty wrapper, and the last check reads
    // that back.
    EXPECT_EQ(WriteJsonArray(std::vector<int>()), "");
    for (const char* text : {" [1,2]", R"({"array":[1,2]})"})
        EXPECT_EQ(ReadJsonArray<int>(text), (std::vector{1, 2})) << text;
    EXPECT_TRUE(ReadJsonArray<int>("").empty());
}

TEST(Json, NamesLineAndColumnOfAnError) {
    struct Case {
        const char *text, *error;
    };
    // Columns count characters, not bytes: in the second case the letter takes three bytes, yet
    // the 3 stands in column 5. A wrong number is reported where it starts, a broken one where it
    // breaks off. Unknown members are skipped but must still be valid.
    const Case cases[] = {
        {"", "line 1, column 1: expected a value"},
        {"{\"Name\":\n\"\u1ec7\" 3}", "line 2, column 5: expected , or }"},
        {R"({"Name":"x",})", "line 1, column 13: expected a name in quotes"},
        {R"({"Name":"x"} {})", "line 1, column 14: expected the end"},
        {"{\"Name\":\"x\n\"}", "line 1, column 9: this text does not end on its line"},
        {"{\"Name\":\"\xff\"}", "line 1, column 10: this is not UTF-8"},
        {R"({"Unknown":[1,tru]})", "line 1, column 15: expected a value"},
        {R"({"Unknown":01})", "line 1, column 13: expected , or }"},
        {R"({"Score":1.})", "line 1, column 12: expected a digit"},
        {R"({"Levels":[1.5]})", "line 1, column 12: expected a whole number"},
        {R"({"Levels":[3000000000]})", "line 1, column 12: the number is too large"},
        {R"({"Stamp":9223372036854775808})", "line 1, column 10: the number is too large"},
        {R"({"Stamp":"soon"})", "line 1, column 10: expected a number"},
        {R"({"IsNew":1})", "line 1, column 10: expected true or false"},
        {R"({"Levels":{}})", "line 1, column 11: expected a list"},
    };
    for (const Case& c : cases) EXPECT_EQ(ErrorOf<Player>(c.text), c.error) << c.text;

    // A million open brackets would exhaust the stack if each took a recursive call without a
    // limit. The limit must hold for skipped members and for parsed trees alike.
    std::string deep = R"({"Unknown":)" + std::string(1000000, '[');
    EXPECT_NE(ErrorOf<Player>(deep).find("nested too deeply"), std::string::npos);
    EXPECT_THROW(Json::Parse(deep), JsonError);
}

TEST(Json, KeepsFreeDocumentsAsTheyAre) {
    Json json = Json::Parse(R"({"z":1,"a":[1.0,2e2,true,null,"3"],"z":{"b":{}}})");
    // The repeated key keeps its first place but takes the last value. 1.0 is written as 1, yet
    // the checks below show that it is still held as a double.
    EXPECT_EQ(json.Write(), R"({"z":{"b":{}},"a":[1,200,true,null,"3"]})")
        << "a repeated key's last value wins";
    const Json::List& list = *json.Find("a")->AsList();
    EXPECT_TRUE(list[0].AsDouble());
    EXPECT_FALSE(list[0].AsInt());
    EXPECT_TRUE(list[4].AsText());
    // "b" exists inside "z", but Find looks just at the document's own members.
    EXPECT_EQ(json.Find("b"), nullptr);
}

TEST(Json, ContentMayHaveCommentsAndSpareCommas) {
    std::string text = "// first, a list\n[ 1, /* [ \n */ 2,\n  {\"a//\": \"/*,]\", }, // last\n ]";
    Json json = Json::ParseContent(text);
    EXPECT_EQ(json.Write(), R"([1,2,{"a//":"/*,]"}])");
    EXPECT_EQ(json.line, 2);
    EXPECT_EQ((*json.AsList())[2].Find("a//")->line, 4);
    EXPECT_THROW(Json::Parse(text), JsonError);
    EXPECT_EQ(Json::ParseContent("\xEF\xBB\xBF" + text).Write(), json.Write()) << "with a byte order mark";
    // One spare comma may follow a value, but two may not, nor one without a value before it. A
    // comment must be closed, and a single slash begins none.
    for (const char* damaged : {"[1,,]", "[,]", "[1] /* no end", "[1 / 2]"})
        EXPECT_THROW(Json::ParseContent(damaged), JsonError) << damaged;
}

TEST(Json, RefusesShortTextsThatWouldFillTheMemory) {
    // Three characters make one record, so 18 million characters ask for about 6 million of them,
    // which take far more memory than the text itself.
    std::string text = R"({"Prizes":[{})";
    while (text.size() < 18'000'000) text += ",{}";
    text += "]}";
    EXPECT_THROW(ReadJson<Player>(text), JsonError);
    EXPECT_THROW(Json::Parse(text), JsonError);
}

TEST(Variant, HasATextForEveryValue) {
    struct Named : RefTarget {
        std::string ToString() const override { return "buttonOK"; }
    } object;
    struct Case {
        Variant value;
        const char* text;
    };
    // A whole double loses its point, and truth values have a capital, unlike in JSON. Records and
    // lists become JSON, while an empty Variant and a null record give an empty text.
    const Case cases[] = {
        {{}, ""},
        {50, "50"},
        {50.0, "50"},
        {10.5f, "10.5"},
        {int64_t(1) << 60, "1152921504606846976"},
        {true, "True"},
        {false, "False"},
        {"text", "text"},
        {Rarity::Rare, "Rare"},
        {&object, "buttonOK"},
        {Prize(), R"({"Amount":1,"Name":"coin"})"},
        {std::vector{1, 2}, "[1,2]"},
        {std::shared_ptr<Prize>(), ""},
        {TimeSpan(1, 30, 0), "01:30:00"},
        {Action(&object, [] {}), "callback of buttonOK"},
    };
    for (const Case& c : cases) EXPECT_EQ(c.value.ToString(), c.text);
}

TEST(Variant, ReadsOnlyAsWhatItHolds) {
    Variant number = 5;
    EXPECT_EQ(number.GetOr(0), 5);
    // The 5 is held as an int, and asking for a wider integer does not convert it.
    EXPECT_EQ(number.Get<int64_t>(), nullptr);
    EXPECT_EQ(number.GetOr<std::string>("none"), "none");

    auto target = std::make_unique<RefTarget>();
    Variant object = target.get();
    EXPECT_EQ(object.GetRef<RefTarget>(), target.get());
    // The Variant does not own its target. Once that is deleted, it reads as null instead of
    // pointing at freed memory.
    target.reset();
    EXPECT_TRUE(object.IsNull());
    EXPECT_EQ(object.ToString(), "");
}

}  // namespace
