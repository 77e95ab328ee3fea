/*
 * Checks the story model by its rows: the label that counts down to a start, rewards that are paid
 * once, and the order of the timeline.
 */
#include "story/model/Story.h"

#include <gtest/gtest.h>

#include "core/util/ODateTime.h"
#include "economy/player/PlayerManager.h"
#include "story/model/Episode.h"
#include "support/PlayerGame.h"
#include "support/StoryGame.h"

TEST(Story, SaysHowLongItIsUntilItBegins) {
    struct Case {
        const char *start, *label;
    };
    // The largest unit that fits at least once is named, cut down to a whole number: from noon on
    // 1 January, 14 January is 13 days off and gives 1 weeks, 7 January at 17:00 gives 6 days. A
    // start that cannot be read as a date gives an empty label.
    const Case cases[] = {
        {"20270205 12:00:00", "1 years left..."},
        {"20260214 12:00:00", "1 months left..."},
        {"20260114 12:00:00", "1 weeks left..."},
        {"20260107 17:00:00", "6 days left..."},
        {"20260101 15:20:00", "3 hours left..."},
        {"20260101 12:02:30", "2 minutes left..."},
        {"20260101 12:00:59", "59 seconds left..."},
        {"20260101 12:00:00", "Already started !!!"},
        {"soon", ""},
    };
    PlayerGame game;
    game.Start();
    game.SetDate("20260101 12:00:00");
    for (const Case& c : cases) {
        auto row = std::make_shared<StoryDB>();
        row->StartTime = c.start;
        EXPECT_EQ(Story(row).StartTimeLabel(), c.label) << c.start;
        // A label in the row wins over the computed one.
        row->StartTimeLabel = "Opens with the first snow";
        EXPECT_EQ(Story(row).StartTimeLabel(), row->StartTimeLabel);
    }
}

TEST(Story, IsRewardedOnceLikeItsEpisodes) {
    PlayerGame game;
    game.Start();
    auto story = std::make_shared<StoryDB>();
    story->Id = 90;
    story->MoneyReward = 100;
    auto episode = std::make_shared<EpisodeDB>();
    episode->Id = 909090;
    episode->MoneyReward = 10;
    double money = G::Player().Money();
    // Each pass makes new objects from the same rows, so the memory of a reward has to live
    // outside them: four calls still pay 100 + 10.
    for (int start = 0; start < 2; ++start) {
        Story told(story);
        Episode opened(episode);
        for (int time = 0; time < 2; ++time) {
            told.Complete();
            opened.Unlock();
        }
        EXPECT_EQ(G::Player().Money(), money + 110) << "start " << start;
    }
}

TEST(Story, TellsItsTimelineByYearThenByID) {
    StoryGame game;
    game.AddEpisode(10101, {StoryGame::First});
    // Year 1980 puts 7 first; 5 and 2 share 1990 and follow by ID.
    for (auto [id, year] : {std::pair(5, 1990), {7, 1980}, {2, 1990}})
        game.Add(game.db.StoryBackgrounds, {.Id = id, .Year = year, .StoryId = 1});
    game.Begin();
    std::string told;
    for (const auto& entry : G::Story().GetStoryBackgrounds(1)) told += " " + ToString(entry->ID());
    EXPECT_EQ(told, " 7 2 5");
    EXPECT_TRUE(G::Story().GetStoryBackgrounds(2).empty());
}
