/*
 * Checks two lookups of the UI manager on hand-made records: a chapter's number across episodes,
 * and a file name filled in from the current story.
 */
#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "menus/UIManager.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/StoryManager.h"
#include "support/TestGame.h"

TEST(PlayedStory, NumbersChaptersThroughAllEpisodes) {
    TestGame game;
    G::GameDB().DB = std::make_shared<GameDB>();
    auto& chapters = G::Chapter().Chapters;
    for (int episode = 1; episode <= 3; ++episode)
        for (int i = 0; i < 5; ++i) {
            auto row = std::make_shared<ChapterDB>();
            row->EpisodeId = 10100 + episode;
            chapters.push_back(std::make_unique<Chapter>(row));
        }
    struct Case {
        int episode, position, number;
    };
    // The list is flat, five chapters an episode: episode 3, position 2 is index 2 * 5 + 2 = 12,
    // yet its number is 11, so an index can't replace the number.
    for (Case c : {Case{1, 0, 0}, {1, 3, 3}, {2, 0, 5}, {3, 2, 11}})
        EXPECT_EQ(G::UI()->GetChapterNumber(*chapters[(c.episode - 1) * 5 + c.position]), c.number)
            << "episode " << c.episode << " position " << c.position;
}

TEST(PlayedStory, NamesFilesByStory) {
    TestGame game;
    auto row = std::make_shared<StoryDB>();
    row->Id = 12;
    Story story(row);
    G::Story().SetCurrentStory(&story);
    // Each ### becomes the story's Id padded to three digits, 12 giving 012. A name without them
    // stays as it is.
    EXPECT_EQ(G::UI()->GetFilenameByStory("frame_###_###"), "frame_012_012");
    EXPECT_EQ(G::UI()->GetFilenameByStory("frame"), "frame");
}
