/*
 * Checks the news manager without its popup: which items run, how turning and closing move through
 * them, what counts as read and which button texts are carried out. The fixture publishes rows,
 * displays the current item after a reload and records the IDs from the display and turning events
 * for the tests to compare. The dates are set by hand, so the expected times are exact.
 */
#include "accounts/news/NewsManager.h"

#include <gtest/gtest.h>

#include "accounts/news/NewsText.h"
#include "core/config/IGameConfig.h"
#include "menus/UIManager.h"
#include "saves/DataManager.h"
#include "story/managers/StoryManager.h"
#include "support/PlayerGame.h"
#include "support/PublishNews.h"

namespace {

// It is ten o'clock on a day in May.
struct NewsFeed : testing::Test {
    PlayerGame game;
    std::vector<std::string> shown, turned;  // the items' IDs

    NewsFeed() {
        game.AddEngines({&G::News()});
        game.Start();
        game.SetDate("20240510 10:00:00");
        // Displaying marks an item as read, so with this handler the first of three published
        // items is read at once and two stay unread.
        G::News().OnNewsReloaded += [](const NewsManager::Items&) { G::News().DisplayNews(); };
        G::News().OnNewsDisplayed += [this](News& item, int) { shown.push_back(ToString(item.ID())); };
        G::News().OnNewsMoveNext += [this](News* item, int, int) { turned.push_back(ToString(item->ID())); };
    }
    void Publish(const std::vector<NewsDB>& rows) {
        PublishNews(rows);
        // Publishing displays the first item, and the tests want only what comes later. The turned
        // list is kept and grows over several calls.
        shown.clear();
    }
    void Publish(int count) {
        std::vector<NewsDB> rows;
        // The ID is also the last digit of the start second, so the items run in ID order. This
        // works up to 9; 10 would give three digits.
        for (int id = 1; id <= count; ++id)
            rows.push_back(
                {.Id = id, .StartTime = "20240501 00:00:0" + ToString(id), .EndTime = "20240601 00:00:00"});
        Publish(rows);
    }
    static std::string Active() {
        std::string ids;
        for (News* item : G::News().ActiveNews) ids += ToString(item->ID());
        return ids;
    }
};

using Names = std::vector<std::string>;

}  // namespace

// Both ends belong to the running time: 1 starts this very second and 3 ends in it, while 2 and 4
// miss it by one second. 3 began first, hence "31".
TEST_F(NewsFeed, RunsFromItsFirstSecondToItsLastTheOldestFirst) {
    Publish({{.Id = 1, .StartTime = "20240510 10:00:00", .EndTime = "20240511 00:00:00"},
             {.Id = 2, .StartTime = "20240510 10:00:01", .EndTime = "20240511 00:00:00"},
             {.Id = 3, .StartTime = "20240509 00:00:00", .EndTime = "20240510 10:00:00"},
             {.Id = 4, .StartTime = "20240509 00:00:00", .EndTime = "20240510 09:59:59"}});
    EXPECT_EQ(Active(), "31");
}

TEST_F(NewsFeed, IsTurnedOverFromEndToEnd) {
    Names failures;
    G::News().OnNewsMoveFailed += [&](std::string message) { failures.push_back(message); };
    Publish(3);
    EXPECT_EQ(G::News().TotalUnread(), 2) << "the first one is on the screen";
    G::News().MovePrevious();
    for (int i = 0; i < 3; ++i) G::News().MoveNext();
    EXPECT_EQ(turned, (Names{"2", "3"}));
    EXPECT_EQ(failures, (Names{"Index overflow : '0 <= 0'", "Index overflow : '2 >= 3'"}));
    EXPECT_EQ(G::News().TotalUnread(), 2) << "turning alone reads nothing";
    // 1 was read on publishing and 3 is read now, so only 2 is left.
    G::News().DisplayNews();
    EXPECT_EQ(G::News().TotalUnread(), 1);

    Publish(1);
    G::News().MoveNext();
    EXPECT_EQ(turned.back(), "1") << "a single one is shown again";
    EXPECT_EQ(G::News().ActiveIndex(), 0);

    Publish(0);
    EXPECT_FALSE(G::News().CurrentActiveNews());
    G::News().CloseNews();
}

TEST_F(NewsFeed, TurnsOnWhenAnItemIsClosedForGood) {
    Publish(3);
    G::News().CloseNews();
    EXPECT_EQ(shown, Names{"2"});
    EXPECT_EQ(turned, Names{"3"});
    G::News().CloseNews();
    G::News().CloseNews();
    EXPECT_EQ(Active(), "");
    Rebuild(G::News());
    EXPECT_EQ(Active(), "") << "also at the next start";
}

TEST_F(NewsFeed, CountsWhatWasReadInEarlierRuns) {
    Publish(2);
    // A handler still in place could display 1 again and mark it as read anew. The count would
    // then be 1 even if the earlier reading had been lost.
    G::News().OnNewsReloaded.Clear();
    Rebuild(G::News());
    EXPECT_EQ(G::News().TotalUnread(), 1);
}

TEST_F(NewsFeed, DoesWhatItsButtonsNameAndNothingElse) {
    Publish(1);
    G::News().Act("News.GotoFacebookPage()");
    EXPECT_EQ(game.openedLinks, Names{G::GameConfig().FacebookPageUrl()});
    // Among these are an argument that is no number, one missing, one too many, a foreign class
    // and missing or reversed brackets. Each has to log an error and leave the item open.
    for (const char* text : {"", "Begin", "News.GotoStory(one)", "News.GotoStory()", "News.CloseNews(1)",
                             "Player.Exp(1)", "News.CloseNews", ")("}) {
        game.ExpectError("[NewsManager].");
        G::News().Act(text);
    }
    EXPECT_EQ(Active(), "1");
    G::News().Act(" News . CloseNews ( ) ");
    EXPECT_EQ(Active(), "");
}

TEST_F(NewsFeed, ReadsItsTextsPieceByPiece) {
    const std::string now = "Fri, 10 May 2024 10:00:00 GMT", start = "Wed, 01 May 2024 00:00:00 GMT",
                      end = "Sat, 01 Jun 2024 00:00:00 GMT";
    struct Case {
        const char* content;
        Names pieces;
    };
    // Pieces are split at $ and empty ones dropped. Placeholders are filled in only in capitals
    // and in a piece that begins with #, so "From #STARTTIME" stays as it is. The picture mark
    // ignores case and hands on all that follows its first colon; without a name it stays text.
    const Case cases[] = {
        {"", {"<b>Yes</b>"}},
        {"One$$TextNo", {"<b>Yes</b>", "One", "No"}},
        {"#NOW/#STARTTIME/#ENDTIME", {"<b>Yes</b>", now + "/" + start + "/" + end}},
        {"#now #STARTTIME", {"<b>Yes</b>", "#now " + start}},
        {"From #STARTTIME", {"<b>Yes</b>", "From #STARTTIME"}},
        {"#img:a:cat$#IMG:", {"<b>Yes</b>", "picture a:cat", "#IMG:"}},
    };
    game.SetDate("20240510 10:00:00");
    for (const Case& c : cases) {
        Publish({{.Id = 1,
                  .SubTitle = "TextYes",
                  .Content = c.content,
                  .StartTime = "20240501 00:00:00",
                  .EndTime = "20240601 00:00:00"}});
        Names pieces;
        ReadNews(
            *G::News().GetNews(1), [&](const std::string& text) { pieces.push_back(text); },
            [&](const std::string& asset) { pieces.push_back("picture " + asset); });
        EXPECT_EQ(pieces, c.pieces) << c.content;
    }
    // From 10 May 10:00, 21 days lead to 31 May 10:00, and 14 hours more to the end at midnight.
    EXPECT_EQ(TimeLeftOf(*G::News().GetNews(1)), "21 : 14 : 00 : 00");
    game.SetDate("20250101 00:00:00");
    EXPECT_EQ(TimeLeftOf(*G::News().GetNews(1)), "00 : 00 : 00 : 00");
}

TEST(NewsActions, LeadOutOfTheNews) {
    const std::pair<const char*, StateMenu> ways[] = {
        {"News.GotoStory(1)", StateMenu::loadingStory},
        {"News.GotoAwards()", StateMenu::characterAward},
    };
    // Both actions leave home, so each gets a game of its own.
    for (const auto& [action, state] : ways) {
        PlayerGame game;
        game.StartAtHome();
        G::News().Act(action);
        EXPECT_TRUE(game.RunUntil([&] { return G::UI()->currentStateMenu == state; })) << action;
        EXPECT_EQ(G::Story().CurrentStory()->ID(), 1);
    }
}
