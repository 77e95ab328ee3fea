/*
 * Rules loaded into the game database watch the player's money, and the tests look at what an
 * object bound to such a rule does: whether its button works, how it is coloured, whether it is
 * active. GatedGame loads the rules first, then Gate builds an object that picks one of them by
 * its "Id". After that a test changes money, attributes or time and looks again. The rules with an
 * interval need game time to pass before a change of money shows.
 */
#include "economy/rewards/AvailabilityRequirement.h"

#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "economy/player/PlayerManager.h"
#include "platform/reflect/Json.h"
#include "support/PlayerGame.h"

namespace {

// A game with three rules, all for players with 100 money.
struct GatedGame : PlayerGame {
    // Money is brought to 0 last, so a gate made afterwards starts with its condition unmet.
    GatedGame() {
        Start();
        ReadJson(Json::Parse(R"([
            {"Id": "Grey", "RequirementExpression": "Player.Money >= {0}", "VisualBehavior": "greyout",
             "ClickFeedback": "Earn more.", "ClickFeedbackWhenActive": ""},
            {"Id": "Gone", "RequirementExpression": "Player.Money >= 100", "VisualBehavior": "Disable",
             "UpdateConditionExpression": "Instructions;interval=2"},
            {"Id": "Plain", "RequirementExpression": "Player.Money >= 100", "VisualBehavior": "None",
             "UpdateConditionExpression": "Instructions; Interval = 0.5"}])"),
                 G::GameDB().DB->AvailabilityRules);
        SetMoney(0);
    }
    // AddCurrencyValue takes a difference, not a total: with 100 owned, asking for 0 adds -100.
    void SetMoney(double money) {
        G::Player().AddCurrencyValue(CurrencyType::Money, money - G::Player().Money());
    }
    // The settings are bare JSON members that land between the braces of the component. The black
    // label is there to show that children are coloured too.
    AvailabilityRequirement& Gate(const std::string& settings) {
        SceneObject* gated =
            Make(R"({"name": "gated", "size": [200, 200], "Image": {"color": "#FF0000"},
                                      "Button": {}, "AvailabilityRequirement": {)" +
                 settings + R"(}, "children": [{"name": "label", "Text": {"color": "#000000"}}]})");
        return *gated->GetComponent<AvailabilityRequirement>();
    }
};

}  // namespace

TEST(AvailabilityRules, TurnGreyAndBack) {
    GatedGame game;
    AvailabilityRequirement& gate = game.Gate(R"("Id": "Grey", "RequirementExpressionAttributes": ["100"])");
    Button& button = game.Get<Button>("gated");
    Image& image = game.Get<Image>("gated");
    EXPECT_FALSE(gate.value);
    EXPECT_FALSE(button.IsEnabled());
    EXPECT_TRUE(image.material);
    EXPECT_EQ(image.color.g, 0.75f);
    EXPECT_EQ(game.Get<Text>("gated/label").color, (Color{0.75f, 0.75f, 0.75f, 1}));

    // With "0" in place of {0} the condition reads 0 >= 0, which holds without any money.
    gate.SetRequirementExpressionAttributes({"0"}, true);
    EXPECT_TRUE(button.IsEnabled());
    EXPECT_FALSE(image.material);
    EXPECT_EQ(image.color.g, 0);
    EXPECT_EQ(game.Get<Text>("gated/label").color, Color::Black);

    // The rule has a single place. Had "5" been taken, 0 >= 5 would have turned the value false.
    gate.SetRequirementExpressionAttributes({"5", "6"}, true);
    EXPECT_TRUE(gate.value) << "more attributes than places: it stays as it was";
    // Forced off although the attribute "0" is met, so the button working again at the end must
    // come from a fresh evaluation.
    gate.ForceAvailability(false);
    EXPECT_FALSE(button.IsEnabled());
    gate.object->SetActive(false);
    gate.SetRequirementExpressionAttributes({"0"}, false);
    gate.object->SetActive(true);
    EXPECT_TRUE(button.IsEnabled());
}

TEST(AvailabilityRules, BringBackWhatTheyHid) {
    GatedGame game;
    AvailabilityRequirement& gate = game.Gate(R"("Id": "Gone", "_visualBehavior": "Disable")");
    EXPECT_FALSE(gate.object->IsActive());
    game.Run(3_s);
    EXPECT_FALSE(gate.object->IsActive());
    game.SetMoney(100);
    // The object is inactive all this time, so the repeated check must not depend on its being
    // active.
    game.Run(2.1_s);
    EXPECT_TRUE(gate.object->IsActive());
    game.SetMoney(0);
    game.Run(2.1_s);
    EXPECT_FALSE(gate.object->IsActive());
    // One more interval passes after the object is gone; a check that is still due must not reach
    // for it.
    gate.object->Destroy();
    game.Run(3_s);
}

TEST(AvailabilityRules, CheckAgainAndOnlyStopButtons) {
    GatedGame game;
    game.Gate(R"("Id": "Plain")");
    Button& button = game.Get<Button>("gated");
    Color before = game.Get<Image>("gated").color;
    EXPECT_FALSE(button.IsEnabled());
    EXPECT_EQ(game.Get<Image>("gated").color, before);
    game.SetMoney(100);
    // Just past this rule's interval of half a second.
    game.Run(0.6_s);
    EXPECT_TRUE(button.IsEnabled());
}

TEST(AvailabilityRules, ExplainThemselvesWhenTapped) {
    GatedGame game;
    int taps = 0;
    SceneObject* other = game.Make(R"({"name": "other", "Button": {}})");
    other->GetComponent<Button>()->OnClick += [&] { ++taps; };
    AvailabilityRequirement& gate = game.Gate(R"("Id": "Grey", "RequirementExpressionAttributes": ["100"])");
    // A tap on the blocked object is to count as a click on this other button, besides bringing up
    // the feedback text.
    gate.targetButton = other->GetComponent<Button>();
    game.Tap("gated");
    EXPECT_EQ(taps, 1);
    game.Run(1_s);
    EXPECT_EQ(game.TextOf("UIPopupFeedback"), "Earn more.");
}
