/*
 * Plays the news popup as a player would: it taps buttons, lets game time run and reads which item
 * is shown. The fixture starts at home with three running items, and tests that need other rows
 * publish again. Turning and closing also show in the news manager, so unread counts and moves are
 * checked there. The tests let time run between taps, because the views need it to move.
 */
#include "accounts/news/UIPanelNews.h"

#include <gtest/gtest.h>

#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/home/UIPanelMainMenuNew.h"
#include "menus/popups/UIPopupManager.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"
#include "support/PublishNews.h"
#include "ui/localization/LocalizationManager.h"

namespace {

struct NewsPopup : testing::Test {
    PlayerGame game;

    NewsPopup() {
        game.StartAtHome();
        G::Chapter().GetChapter(ChapterManager::ChapterOneID)->Save().Completed = true;
        G::Player().Save().StartedPlayingSince = 0;  // then home has news
        UIPanelMainMenuNew::myInstance()->UpdatingUI();
        game.Frame();
        Publish(3);
    }
    static UIPanelNews& Popup() { return *G::Popup()->floatingMainMenu->panelNews; }

    // They are called "1", "2" and so on, by their start.
    static void Publish(
        int count, const std::function<void(NewsDB&)>& change = [](NewsDB&) {}) {
        std::vector<NewsDB> rows;
        for (int id = 1; id <= count; ++id) {
            NewsDB row{.Id = 100 + id, .Title = std::to_string(id), .Type = NewsType::Normal};
            row.StartTime = "20200101 00:00:0" + row.Title;
            row.EndTime = "20990101 00:00:00";
            change(row);
            rows.push_back(row);
        }
        PublishNews(rows);
    }
    void Open() {
        game.Tap("newsButton");
        game.Run(1_s);
    }
    void Close() {
        game.Tap("panelNews/closeBtn");
        game.Run(1_s);
    }
    // The views swap their roles, not their names.
    static std::string Shown() {
        // There is no item after the last one was closed, and none yet while the popup is still on
        // its way.
        News* shown = Popup().newsContainer->Shown();
        return shown ? shown->Row().Title : "none";
    }
    std::string ShownAfter(std::initializer_list<Seconds> times) {
        std::string shown;
        // The times add up: {1_s, 45_s} looks after 1 and after 46 seconds.
        for (Seconds time : times) {
            game.Run(time);
            shown += Shown();
        }
        return shown;
    }
};

}  // namespace

TEST_F(NewsPopup, TurnsOverThereAndBackUntilItIsTouched) {
    Open();
    // Each 20 s step holds one turn: up to 3, back to 1 and forward again. By then all three have
    // been displayed, so none is unread.
    EXPECT_EQ(ShownAfter({0_s, 20_s, 20_s, 20_s, 20_s, 20_s}), "123212");
    EXPECT_EQ(G::News().TotalUnread(), 0);
    EXPECT_FALSE(game.IsShown("newsNotif"));

    game.Tap("newsContainer");
    // Two turns would fit into 45 s, so staying on 2 shows that the tap stopped them.
    EXPECT_EQ(ShownAfter({45_s}), "2");
    game.Tap("panelNews/nextBtn");
    game.Tap("panelNews/nextBtn");  // while it still moves
    EXPECT_EQ(ShownAfter({1_s, 45_s}), "33");
    EXPECT_FALSE(Popup().nextBtn->btn->interactable);
    EXPECT_TRUE(Popup().prevBtn->btn->interactable);
}

TEST_F(NewsPopup, GoesOnAfterItWasClosedInTheMiddleOfAMove) {
    Open();
    game.Tap("panelNews/nextBtn");
    // The move to 2 counts although it is cut off here: reopening starts at 2, and the popup turns
    // by itself again.
    Popup().Reset();
    game.Run(1_s);
    Open();
    EXPECT_EQ(ShownAfter({0_s, 20_s, 20_s}), "232");
}

TEST_F(NewsPopup, PutsAwayWhatIsClosed) {
    Publish(4, [](NewsDB& row) { row.Action = "Later$News.CloseNews()"; });
    Open();
    // The one behind it is skipped. Behind the last there is none, so the one before comes back.
    std::string shown = Shown();
    // Closing 1 passes 2 and shows 3, closing 3 shows 4, closing 4 brings back 2, and closing 2
    // leaves none.
    for (int i = 0; i < 4; ++i) {
        game.Tap("panelNews/_buttonAction");
        game.Run(1_s);
        shown += Shown();
    }
    EXPECT_EQ(shown, "1342none");
    EXPECT_TRUE(game.IsShown("textNotification"));
    EXPECT_FALSE(game.IsShown("panelNews/nextBtn"));
    Close();
    Open();
    EXPECT_TRUE(game.IsShown("textNotification"));
}

TEST_F(NewsPopup, PutsAwayOneItemForADoubleTap) {
    Publish(3, [](NewsDB& row) { row.Action = "Later$News.CloseNews()"; });
    Open();
    game.Tap("panelNews/nextBtn");
    game.Run(1_s);
    // Both taps go to this one place, 0.1 s apart. If the second counted, 3 would be closed as
    // well and 1 shown.
    Vector2 button = game.MiddleOf(*game.Find("panelNews/_buttonAction"));
    for (int i = 0; i < 2; ++i) {
        game.TapAt(button);
        game.Run(0.1_s);
    }
    EXPECT_EQ(ShownAfter({1_s}), "3");
}

TEST_F(NewsPopup, RestsWhenASingleItemIsLeft) {
    Publish(3, [](NewsDB& row) { row.Action = "Later$News.CloseNews()"; });
    Open();
    for (int i = 0; i < 2; ++i) {
        game.Tap("panelNews/_buttonAction");
        game.Run(1_s);
    }
    // A move with a single item shows the same one again, so Shown() could not reveal it, but the
    // events do. They are counted from here on, because closing can turn too.
    int moves = 0;
    G::News().OnNewsMoveNext += [&] { ++moves; };
    G::News().OnNewsMovePrevious += [&] { ++moves; };
    game.Run(45_s);
    EXPECT_EQ(moves, 0);
}

TEST_F(NewsPopup, SpeaksTheLanguageThatWasChosenMeanwhile) {
    Publish(1, [](NewsDB& row) { row.SubTitle = "TextYes"; });
    Open();
    EXPECT_EQ(game.TextOf("panelNews/Text Content"), "<b>Yes</b>");
    Close();
    G::Localization().ChangeLanguage("DE");
    game.Run(1_s);
    Open();
    EXPECT_EQ(game.TextOf("panelNews/Text Content"), "<b>Ja</b>");
}

TEST_F(NewsPopup, OffersOnlyWhatTheItemDoes) {
    // Rows that end in May 2024 run only under an earlier date, so it is set before publishing.
    game.SetDate("20240510 10:00:00");
    Publish(3, [](NewsDB& row) {
        // Item 1 has a label and an action. Item 2 has only a label, so its tap changes nothing,
        // and the blank label of item 3 hides the button despite its action.
        row.Action = std::map<std::string, std::string>{
            {"1", "Later$News.CloseNews()"}, {"2", "Fine"}, {"3", " $News.CloseNews()"}}[row.Title];
        row.ShowTimer = row.Title == "1";
        row.EndTime = "20240512 12:00:00";
    });
    Open();
    game.Run(1_s);
    EXPECT_EQ(game.TextOf("_textTimer"), "02 : 02 : 00 : 00");
    game.SetDate("20240513 10:00:00");
    game.Run(1_s);
    EXPECT_EQ(game.TextOf("_textTimer"), "00 : 00 : 00 : 00");

    game.Tap("panelNews/nextBtn");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("_timerRT"));
    game.Tap("panelNews/_buttonAction");
    game.Run(1_s);
    EXPECT_EQ(Shown(), "2");
    game.Tap("panelNews/nextBtn");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("panelNews/_buttonAction"));
}

TEST_F(NewsPopup, OpensByItselfOnceWhenSomethingIsUnread) {
    auto visit = [&](StateMenu state) {
        G::UI()->ChangeState(state);
        game.Run(5_s);
        return game.IsShown("panelNews/newsContainer");
    };
    EXPECT_TRUE(visit(StateMenu::storyMenu));
    game.Tap("panelNews/nextBtn");
    game.Run(1_s);
    Close();
    // 1 and 2 were displayed, 3 was not. Even so, the popup stays closed on the next two visits.
    EXPECT_EQ(G::News().TotalUnread(), 1);
    EXPECT_FALSE(visit(StateMenu::home));
    EXPECT_FALSE(visit(StateMenu::storyMenu));
    game.Tap("_buttonNews");
    EXPECT_EQ(ShownAfter({0.1_s, 1_s}), "none1") << "from the beginning, once the popup is there";
}
