/*
 * Builds a small story from table rows and buys chapters, bonus parts, episodes and dialogue
 * options in it. The fixture fills the tables, calls Begin and puts 100 Vivuziv in the purse; the
 * tests then buy through the managers and compare what was taken with the price rows. The rating
 * tests let the backend answer with prepared JSON instead, and Run gives those answers time to
 * arrive before the checks.
 */
#include <gtest/gtest.h>

#include "backend/records/RateRequests.h"
#include "support/StoryGame.h"
#include "support/TrackedEvents.h"

namespace {

// IDs nest by factors of 100: chapter 1010101 gives 101010100, and its first part is 101010101,
// which still fits in an int.
constexpr int First = StoryGame::First, Second = StoryGame::Second, Part = First * 100 + 1;
constexpr auto Vivuziv = CurrencyType::Vivuziv;

struct StoryPurchases : testing::Test {
    StoryGame game;
    ChapterManager& chapters = G::Chapter();

    StoryPurchases() {
        game.AddEpisode(10101, {First, Second});
        game.Add(game.db.ChapterUnlockPrices, {First, Vivuziv, 15});
        game.Add(game.db.SubChapters,
                 {.Id = First * 100 + 90, .Name = "bonus", .ChapterId = First, .Type = "Bonus"});
        game.Add(game.db.SubChapterUnlockPrices, {First * 100 + 90, Vivuziv, 10});
        game.Add(game.db.ChapterChoices, {1, Part, 4, Vivuziv, 2, 1});
        game.Add(game.db.Inventories, {.Id = 2, .Name = "Key", .Type = "Bold"});
        game.Begin();
        game.User().Player.VivUziv = 100;
    }
    // Takes the balance and refills the purse to 100 in one step, so a call tells what was spent
    // since the call before: a purse of 85 gives 15. Asking twice in a row gives 0 the second
    // time.
    double Paid() { return 100 - std::exchange(game.User().Player.VivUziv, 100); }
};

}  // namespace

TEST_F(StoryPurchases, ChargeAnOptionOnceForAllPlays) {
    chapters.ForceUnlock(game.At(First));
    chapters.ChapterStart(First);
    std::string key = chapters.GenerateKeldChoiceID(12, 1);
    EXPECT_EQ(key, "sc101010101keldNodeID12choiceNumber1");
    ChapterChoice& choice = *chapters.GetSubChapter(Part)->GetChapterChoice(1);

    // One coin short of the price of 4: the refusal has to leave purse, save and count untouched.
    game.User().Player.VivUziv = 3;
    EXPECT_FALSE(chapters.ChooseChoice(choice, key, 1)) << "too little";
    EXPECT_FALSE(chapters.CheckChoiceHasChoosed(key, 1));
    EXPECT_EQ(game.User().Player.VivUziv, 3);
    EXPECT_EQ(choice.Count(), 0);

    game.User().Player.VivUziv = 100;
    // Whoever saves at the moment of the payment saves what was paid for.
    KeldDialogueSave atPayment;
    // The save is copied during the payment itself. Had the choice been recorded only after the
    // currency changed, the copy would lack Bought and its value.
    G::Player().OnCurrencyAdded += [&] { atPayment = *game.User().GetKeldDialogueSave(key, 1); };
    EXPECT_TRUE(chapters.ChooseChoice(choice, key, 1));
    EXPECT_TRUE(atPayment.Bought && atPayment.Value == 1);
    game.ExpectError("already choosen");
    EXPECT_FALSE(chapters.ChooseChoice(choice, key, 1)) << "a second press";
    EXPECT_EQ(Paid(), 4);
    EXPECT_EQ(chapters.GetBestChoiceType(First), "bold");

    // A reset lets the option be chosen again, yet the purchase outlives it: nothing is charged
    // and the history keeps its single row.
    game.At(First)->Reset();
    EXPECT_TRUE(chapters.ChooseChoice(choice, key, 1));
    EXPECT_EQ(Paid(), 0) << "a later play";
    EXPECT_EQ(game.User().ChapterChoiceHistories.size(), 1u);
}

TEST_F(StoryPurchases, ChargeOnlyForWhatIsStillLocked) {
    game.ExpectError("has no price");
    EXPECT_FALSE(chapters.UnlockChapter(game.At(First), CurrencyType::Key, false));
    EXPECT_TRUE(chapters.UnlockChapter(game.At(First), 0, false));
    EXPECT_FALSE(chapters.UnlockChapter(game.At(First), 0, false));
    EXPECT_EQ(Paid(), 15);

    SubChapter* bonus = chapters.GetSubChapter(First * 100 + 90);
    EXPECT_TRUE(chapters.UnlockBonusSubChapter(bonus, Vivuziv, false));
    EXPECT_FALSE(chapters.UnlockBonusSubChapter(bonus, Vivuziv, false));
    EXPECT_EQ(Paid(), 10);
    EXPECT_EQ(game.At(First)->SubChapters().back(), bonus);
}

TEST_F(StoryPurchases, OpenAnEpisodeAfterFiveChaptersOfTheFormer) {
    game.AddEpisode(10102, {1010201});
    // With First and Second these rows make five chapters, the number that has to be completed;
    // four are not enough.
    for (int id : {1010103, 1010104, 1010105}) game.Add(game.db.Chapters, {.Id = id, .EpisodeId = 10101});
    game.Add(game.db.EpisodeUnlockPrices, {10102, Vivuziv, 45});
    // Begin runs again because the rows above were added after the fixture's own call.
    game.Begin();
    Episode* episode = G::Episode().GetEpisode(10102);
    for (int id = First; id < First + 4; ++id) game.At(id)->Save().Completed = true;
    EXPECT_FALSE(G::Episode().ForceUnlock(episode));
    game.At(First + 4)->Save().Completed = true;
    EXPECT_TRUE(G::Episode().UnlockEpisode(episode, Vivuziv, false));
    EXPECT_FALSE(G::Episode().UnlockEpisode(episode, Vivuziv, false));
    EXPECT_EQ(Paid(), 45);
    EXPECT_EQ(chapters.CurrentChapter(), game.At(1010201)) << "it became the current one";
}

TEST_F(StoryPurchases, LeaveTheLastOfEquallyFrequentIconsAsTheBest) {
    struct Case {
        std::vector<int> icons;
        const char* best;
    };
    // Its type differs from that of row 2 only in case. For icons 2, 3 and 4 both spellings count
    // together, two against one kind; counted apart, the last icon would win with kind.
    game.Add(game.db.Inventories, {.Id = 3, .Type = "bold"});
    game.Add(game.db.Inventories, {.Id = 4, .Type = "Kind"});
    game.Begin();
    for (const Case& c :
         {Case{{}, "none"}, {{99}, "none"}, {{2, 3, 4}, "bold"}, {{4, 2}, "bold"}, {{2, 4}, "kind"}}) {
        Table<ChapterChoiceHistorySave> choices;
        for (int icon : c.icons) game.Add(choices, {.Type = icon});
        EXPECT_EQ(chapters.GetBestChoiceType(choices), c.best) << c.icons.size();
    }
}

TEST_F(StoryPurchases, TellWhetherARatingArrived) {
    int rated = 0;
    chapters.OnRate += [&](Chapter* chapter, double rate, bool success) {
        rated += chapter == game.At(First) && rate == 5 && success;
    };
    game.backend.On("ChapterRate", "rate", {.body = R"({"ResponseCode": 0})"});
    EXPECT_TRUE(chapters.Rate(First, 5));
    EXPECT_FALSE(chapters.Rate(First + 50, 5)) << "no such chapter";
    game.Run(0.5_s);
    EXPECT_EQ(rated, 1);
    EXPECT_NE(TrackedEvents().find("ChapterRateComplete ChapterId=1010101 Value=5\n"), std::string::npos);
}

TEST_F(StoryPurchases, KeepASummaryWithTheChapterThatItNames) {
    const std::pair<const char*, const char*> responses[] = {
        {R"({"ResponseCode": 5})", "Failed to FetchChapterRate !!!"},
        {R"({"ResponseCode": 0})", "Failed to get chapter '0' !!!"},
        {R"({"ResponseCode": 0, "MessageBody": {"ChapterId": 7, "Rate": 4}})",
         "Failed to get chapter '7' !!!"},
        {R"({"ResponseCode": 0, "MessageBody": {"ChapterId": 1010102, "Rate": 4}})", nullptr},
    };
    // All answers are laid up first; the loop below relies on their being served in this order,
    // one to a fetch.
    for (const auto& [response, error] : responses)
        game.backend.On("ChapterRate", "fetch", {.body = response});
    int fetched = 0;
    for (const auto& [response, error] : responses) {
        if (error) game.ExpectError(error);
        // The request names First, but the last answer speaks of Second, and the rating must land
        // there.
        chapters.FetchChapterRate(First, [&](const ChapterRate& rate) { fetched = rate.ChapterId; });
        game.Run(0.5_s);
        EXPECT_EQ(fetched, error ? 0 : Second) << response;
    }
    EXPECT_TRUE(game.At(Second)->IsRated());
    EXPECT_FALSE(game.At(First)->IsRated());
}
