/*
 * Tests how conditions written as text are read and judged, from a single comparison over rows of
 * the database to expressions with brackets. Together the cases fix two rules: text that cannot be
 * read gives a condition that is not met, with an error in the log, and asking a requirement for
 * its text changes nothing in it.
 */
#include "economy/rewards/Requirement.h"

#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/ComplexExpression.h"
#include "platform/reflect/Json.h"
#include "platform/text/ReplaceAll.h"
#include "support/PlayerGame.h"

TEST(Requirements, ReadTheirOperatorAndTarget) {
    struct Case {
        const char *text, *path;
        ComparerType comparer;
        double target;
    };
    // The odd ones show where the text is split. "=>" is no operator, so the path keeps the "="
    // and ">" compares; in "a>1>2" the target is 1 and the rest is dropped; TRUE counts as 1.
    const Case cases[] = {
        {"Player.Exp >= 100", "Player.Exp", ComparerType::BiggerOrEqual, 100},
        {"Player.Exp==100", "Player.Exp", ComparerType::Equal, 100},
        {"a<=5", "a", ComparerType::LowerOrEqual, 5},
        {"a!=-5", "a", ComparerType::NotEqual, -5},
        {"a=>5", "a=", ComparerType::Bigger, 5},
        {"a>1>2", "a", ComparerType::Bigger, 1},
        {"a = TRUE", "a", ComparerType::Equal, 1},
    };
    for (const Case& c : cases) {
        auto requirement = RequirementFactory::CreateExpressionRequirement(c.text);
        ASSERT_TRUE(requirement) << c.text;
        EXPECT_EQ(requirement->Expression, c.path) << c.text;
        EXPECT_EQ(requirement->ComparerType, c.comparer) << c.text;
        EXPECT_EQ(requirement->TargetValue, c.target) << c.text;
    }
}

TEST(Requirements, AreWrittenToTheLogWithoutAChange) {
    PlayerGame game;
    game.Start();
    KeyRequirement requirement("3");
    int told = 0;
    requirement.OnCurrentValueChanged += [&](double, double) { ++told; };
    // Adding the difference brings the keys to 4 whatever the player starts with.
    G::Player().AddCurrencyValue(CurrencyType::Key, 4 - G::Player().Key());
    EXPECT_EQ(requirement.ToString(), "Requirement [True] = Type : Key, Current : 4, TargetValue : 3");
    // The text above shows the 4 of the moment, yet the stored value is still 0 and no listener
    // was told. MeetRequirement below is what stores the value and raises the event.
    EXPECT_EQ(requirement.CurrentValue, 0);
    EXPECT_EQ(told, 0);

    EXPECT_TRUE(requirement.MeetRequirement());
    EXPECT_EQ(requirement.CurrentValue, 4);
    EXPECT_EQ(told, 1);
}

TEST(Requirements, OfTemplatesAreNeverLeftOut) {
    PlayerGame game;
    game.Start();
    PlayerManager& player = G::Player();
    player.AddCurrencyValue(CurrencyType::Key, 3 - player.Key());
    // Five rows share the id 12, and the player has 3 keys. The first is met, the second is not,
    // and the three that cannot be judged stay in the list as unmet; left out, they would make the
    // condition easier. The row with id 1 would be met, but must not turn up.
    ReadJson(Json::Parse(R"([{"Id": 12, "Type": "key", "Value": "3"},
                             {"Id": 12, "Type": "Key", "Value": "4"},
                             {"Id": 12, "Type": "Expression", "Value": "Player.Key"},
                             {"Id": 12, "Type": "Expression"},
                             {"Id": 12, "Type": "Weather", "Value": "1"},
                             {"Id": 1, "Type": "Key", "Value": "0"}])"),
             G::GameDB().DB->RequirementTemplates);
    game.ExpectError("no comparison with a whole number : Player.Key");
    game.ExpectError("no comparison with a whole number : ");
    game.ExpectError("never met");
    auto requirements = RequirementFactory::CreateRequirementFromTemplate("12");
    std::vector<bool> met;
    for (const auto& requirement : requirements) met.push_back(requirement->MeetRequirement());
    EXPECT_EQ(met, (std::vector<bool>{true, false, false, false, false}));
    EXPECT_TRUE(RequirementFactory::CreateRequirementFromTemplate("").empty());
}

TEST(ComplexExpressions, JoinTheirPartsFromLeftToRight) {
    struct Case {
        const char* text;
        bool holds;
    };
    // "&" does not bind tighter than "|": "yes|yes&no" is read as (yes|yes)&no and fails, and
    // brackets are needed to get the other meaning.
    const Case cases[] = {
        {"true", true},
        {"false", false},
        {"yes && yes", true},
        {"yes & no", false},
        {"yes|yes&no", false},
        {"yes|(yes&no)", true},
        {"no&(yes)|yes", true},
        {"(no|(yes&yes))&yes", true},
        {"(yes||no) & (no|no)", false},
    };
    for (const Case& c : cases) {
        std::string text = ReplaceAll(ReplaceAll(c.text, "yes", "true=true"), "no", "true=false");
        EXPECT_EQ(ComplexExpression(text).MeetRequirement(), c.holds) << c.text;
    }
}

TEST(ComplexExpressions, NeverHoldWhenUnreadable) {
    TestGame game;
    // A pair of brackets around the whole expression counts as unreadable too. The question is put
    // twice, so that the first answer cannot leave something behind that turns the second into a
    // yes.
    for (const char* text : {"", "(true=true|true=true)", "Player.Money"}) {
        game.ExpectError("no comparison with a whole number");
        ComplexExpression expression(text);
        EXPECT_FALSE(expression.MeetRequirement()) << text;
        EXPECT_FALSE(expression.MeetRequirement()) << text;
    }
}
