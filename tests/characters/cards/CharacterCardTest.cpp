/*
 * Tests the card of a character: rating it, making it the avatar, changing the size of its text
 * and telling commanders from others. Ratings go to a fake server, and the counts on the card come
 * from its answers. Summary makes such an answer by hand, while Opinion and SentRates reduce the
 * card and the sent requests to values that are easy to compare. Some tests depend on the time
 * between opening, answering and pressing.
 */
#include <gtest/gtest.h>

#include "backend/records/RateRequests.h"
#include "economy/player/PlayerManager.h"
#include "platform/ui/Text.h"
#include "platform/ui/Toggle.h"
#include "support/GalleryGame.h"
#include "support/RunningTutorial.h"

namespace {

const std::string card = "UIPopupCharacterCard/";

// What the server knows of a character, when the player gave `own` and others gave `others`.
FakeWeb::Response Summary(int characterId, double own, std::vector<double> others = {}) {
    // An own rate of 0 means that the player has not rated. Any other is added to the list as
    // well, because the counts include the player.
    CharacterRate summary{.CharacterId = characterId, .UserRate = own};
    if (own > 0) others.push_back(own);
    for (double rate : others) summary.CharacterUserRateList.push_back({characterId, "", rate});
    return {R"({"ResponseCode":0,"MessageType":"fetch","MessageBody":)" + WriteJson(summary) + "}"};
}

struct CardGame : GalleryGame {
    CardGame() : GalleryGame(5) {
        server.saved = SavedData((folder / "server").string());  // nobody has rated yet
        OpenGallery();
    }

    // "like 12 / 3": what is chosen, and how many players think so.
    std::string Opinion() {
        // With neither toggle on, the text starts with the counts. Both words would appear if both
        // were on, so a double choice would not go unnoticed.
        std::string choice = Get<Toggle>(card + "toggleLike").IsOn() ? "like " : "";
        if (Get<Toggle>(card + "toggleDislike").IsOn()) choice += "dislike ";
        return choice + TextOf(card + "toggleLike/count") + " / " + TextOf(card + "toggleDislike/count");
    }
    // Reads the rates from the bodies of the recorded requests, in the order of sending. A like is
    // sent as 5, a dislike as 1.
    std::vector<double> SentRates() const {
        std::vector<double> rates;
        for (const FakeWeb::Request* request : backend.Requests("CharacterRate", "rate")) {
            CharacterUserRate rate;
            ReadJson(*request->json.Find("MessageBody"), rate);
            rates.push_back(rate.Rate);
        }
        return rates;
    }
};

}  // namespace

TEST(CharacterCard, ShowsWhatPlayersThink) {
    struct Case {
        double own;
        std::vector<double> others;
        const char* opinion;
    };
    // Rates of 3 and more count as likes, 2 and less as dislikes. In the third case 5, 3 and the
    // player's own 4 make three likes against the single 1.
    const Case cases[] = {
        {0, {}, "0 / 0"},
        {0, std::vector<double>(1500, 5), "1.5 K / 0"},
        {4, {5, 3, 1}, "like 3 / 1"},
        {2, {5}, "dislike 1 / 1"},
    };
    CardGame game;
    FakeWeb::Response response;
    // The handler refers to `response` and does not copy it now, so each case only has to replace
    // the value before it opens the card.
    game.backend.On("CharacterRate", "fetch", [&](const FakeWeb::Request&) { return response; });
    for (const Case& c : cases) {
        response = Summary(2, c.own, c.others);
        game.OpenCard(2);
        EXPECT_EQ(game.Opinion(), c.opinion);
        game.ClosePopups();
    }
}

TEST(CharacterCard, SendsTheChoiceOnceInFiveSeconds) {
    CardGame game;
    game.OpenCard(2);
    game.Tap(card + "buttonRate");
    EXPECT_EQ(game.SentRates().size(), 0u) << "nothing is chosen yet";

    game.Tap(card + "toggleLike");
    // The second toggle replaces the first, so only the dislike is sent.
    game.Tap(card + "toggleDislike");
    game.Tap(card + "buttonRate");
    game.Run(1.2_s);
    EXPECT_EQ(game.Opinion(), "dislike 0 / 1") << "as the server counts it";
    game.Tap(card + "toggleLike");
    // Too early: the new choice is kept, but nothing is sent and the button shows the time left.
    game.Tap(card + "buttonRate");
    EXPECT_EQ(game.TextOf(card + "buttonRate"), "4.0s");
    EXPECT_EQ(game.SentRates(), (std::vector<double>{1}));

    game.Run(6_s);
    EXPECT_EQ(game.TextOf(card + "buttonRate"), "Send it");
    // The wait alone sends nothing; it takes another press. The new rate replaces the old one, so
    // the server counts one like and no dislike.
    game.Tap(card + "buttonRate");
    game.Run(1_s);
    EXPECT_EQ(game.SentRates(), (std::vector<double>{1, 5}));
    EXPECT_EQ(game.Opinion(), "like 1 / 0");
}

TEST(CharacterCard, KeepsOpinionsOfOthersAway) {
    CardGame game;
    // This answer comes when card 1 is long closed and card 2 is open. If it were taken for card
    // 2, that would show "like 1 / 0". The dislike chosen on card 1 but never sent must not appear
    // there either.
    FakeWeb::Response late = Summary(1, 5);
    late.delay = 4_s;
    game.backend.On("CharacterRate", "fetch", late);
    game.backend.On("CharacterRate", "fetch", Summary(2, 0));
    game.OpenCard(1);
    game.Tap(card + "toggleDislike");
    game.Tap(card + "buttonClose");
    game.Run(1_s);
    game.OpenCard(2);
    game.Run(3_s);
    EXPECT_EQ(game.Opinion(), "0 / 0");
}

TEST(CharacterCard, BecomesTheAvatar) {
    CardGame game;
    G::Player().ChangeAvatar(*G::Character().GetExpression("1-1-1"));
    game.OpenCard(2);
    {
        // Ends with this block, so the same press outside it takes effect.
        RunningTutorial tutorial;
        game.Tap(card + "buttonSetAvatar");
        EXPECT_EQ(G::Player().ExpressionID(), "1-1-1") << "while a tutorial runs";
    }
    game.Tap(card + "buttonSetAvatar");
    game.Run(1_s);
    EXPECT_EQ(G::Player().ExpressionID(), "2-1-1");
    EXPECT_FALSE(game.IsShown(card + "buttonSetAvatar"));
    EXPECT_TRUE(game.IsShown("UIPopupNotificationBanner"));
}

TEST(CharacterCard, LeadsFromHomeToTheGalleryAndOpensAgainThere) {
    // Unlike CardGame, this one does not open the gallery first, so the card appears over the home
    // screen, where its button leads to the gallery.
    GalleryGame game(5);
    game.OpenCard(2);
    game.Tap(card + "buttonSetAvatar");
    game.Run(3_s);
    EXPECT_EQ(G::UI()->currentStateMenu, StateMenu::characterGallery);
    game.OpenCard(3);
    EXPECT_EQ(game.TextOf(card + "textName"), "Colophon");
}

TEST(CharacterCard, SetsItsTextLargerAndSmallerWithinLimits) {
    CardGame game;
    game.OpenCard(2);
    for (auto [button, limit] : {std::pair{"buttonFontUp", 55.f}, std::pair{"buttonFontDown", 33.f}}) {
        // Presses until the button disappears, which it must do at the limit. Ten presses have to
        // be enough, also for the whole way down from 55 to 33.
        for (int i = 0; i < 10 && game.IsShown(card + button); ++i) game.Tap(card + button);
        EXPECT_FALSE(game.IsShown(card + button));
        EXPECT_EQ(game.Get<Text>(card + "textDescription").fontSize, limit);
    }
}

TEST(CharacterCard, TellsCommandersFromReaders) {
    CardGame game;
    // Character 2 is a commander and character 3 is not. Both kinds of card must have abilities to
    // show and lead back to the description.
    for (auto [id, badge] : {std::pair{2, "badgeCommanderGO"}, std::pair{3, "badgeNonCommanderGO"}}) {
        G::Popup()->ShowCharacterCardNew(G::Character().GetCharacter(id));
        ASSERT_TRUE(game.Opens("UIPopupCharacterCardNew"));
        EXPECT_TRUE(game.IsShown(badge));
        game.Tap("buttonCharacterExpression");
        EXPECT_TRUE(game.IsShown("textAbilities"));
        EXPECT_NE(game.TextOf("textAbilities"), "");
        game.Tap("buttonCharacterBio");
        EXPECT_TRUE(game.IsShown("UIPopupCharacterCardNew/textDescription"));
        game.ClosePopups();
    }
}
