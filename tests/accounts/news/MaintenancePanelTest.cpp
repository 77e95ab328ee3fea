/*
 * Drives the initial maintenance panel through four published rows and checks its title, content
 * children and countdown. Moving the set date and calling ReloadActiveNews makes the chosen row
 * run out while the panel stays open.
 */
#include <gtest/gtest.h>

#include "accounts/news/UIPanelInitialMaintenanceNews.h"
#include "support/PublishNews.h"

// Of those that run now, the oldest with a countdown; it stays when it has ended.
TEST(MaintenancePanel, SaysWhatIsDoneAndHowLongItTakes) {
    PlayerGame game;
    game.AddEngines({&G::News()});
    game.Start();
    game.SetDate("20240510 10:00:00");
    std::vector<NewsDB> rows;
    auto add = [&](const char* title, bool showTimer, const char* start, const char* end) {
        NewsDB row{.Id = int(rows.size()) + 1, .Title = title, .ShowTimer = showTimer};
        row.Content = "Mind the oil.$#IMG:clock$And the cat.";
        row.StartTime = start, row.EndTime = end;
        rows.push_back(row);
    };
    add("Party", true, "20240501 00:00:00", "20240601 00:00:00");
    add("Silent MAINTENANCE", false, "20240501 00:00:00", "20240601 00:00:00");
    add("Later maintenance", true, "20240510 09:00:00", "20240510 12:00:00");
    // Party lacks the word and Silent MAINTENANCE the timer, which leaves two rows. This one began
    // at 08:00, an hour before the other, and wins although it was added last.
    add("Maintenance$now", true, "20240510 08:00:00", "20240510 11:00:00");
    PublishNews(rows);

    auto panel =
        game.Load("Prefabs/UIPanelInitialMaintenanceNews")->GetComponent<UIPanelInitialMaintenanceNews>();
    panel->Show();
    EXPECT_EQ(game.TextOf("_title"), "Maintenance");
    EXPECT_EQ(game.TextOf("_timer"), "");
    game.Run(1.5_s);
    EXPECT_EQ(panel->_content->ChildCount(), 2);
    EXPECT_EQ(game.TextOf("_timer"), "00 : 01 : 00 : 00");

    // Maintenance$now ended at 11:00, while Later maintenance runs until 12:00.
    game.SetDate("20240510 11:30:00");
    G::News().ReloadActiveNews();
    EXPECT_EQ(game.TextOf("_title"), "Later maintenance") << "it runs still";
    // Both have ended by now, and the countdown stays at zero instead of going negative.
    game.SetDate("20240510 13:00:00");
    G::News().ReloadActiveNews();
    game.Run(1.5_s);
    EXPECT_EQ(game.TextOf("_title"), "Later maintenance");
    EXPECT_EQ(game.TextOf("_timer"), "00 : 00 : 00 : 00");
}
