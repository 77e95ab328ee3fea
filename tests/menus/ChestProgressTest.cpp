/*
 * Checks which chests the progress bar shows, where they stand and how far the bar is filled.
 * AddLevels writes the levels into the database and Reach rewrites the player's saves. Show then
 * draws through ChestProgress, ShowOnCard through ChestGroup with AtGold::Stay, and both return
 * the outcome as one string from Shown.
 */
#include "menus/status/ChestProgress.h"

#include "hidden_object/meta/ChestGroup.h"
#include "support/StoryGame.h"

namespace {

constexpr int Second = StoryGame::Second;

// The present chapter has chests at every fifth level.
struct Chests : testing::Test {
    Chests() {
        game.AddEpisode(10101, {Second});
        game.Begin();
        G::Chapter().SetCurrentChapter(game.At(Second));
        game.Make(R"({"name": "bar", "ChestProgress": {"chestRewardButtons": ["bronze", "silver", "gold"]},
                      "children": [{"name": "content", "children": [{"name": "imageChestBar", "Image": {}},
                          {"name": "bronze", "template": "ButtonChestItem"}, {"name": "silver", "template": "ButtonChestItem"},
                          {"name": "gold", "template": "ButtonChestItem"}]}]})");
    }

    // Every level divisible by five gets a chest, so 1 to 30 hold six, two groups of three.
    // Without `haveChests` all levels go without.
    void AddLevels(int from, int to, bool areLooping = false, bool haveChests = true) {
        for (int level = from; level <= to; ++level)
            game.Add(game.db.LevelMenuChallenges,
                     {.ChapterId = Second,
                      .Level = level,
                      .ChallengeChestRewardTemplateId = haveChests && level % 5 == 0 ? "chest" : "",
                      .IsLooping = areLooping});
    }

    // The levels before `latest` are done, and the chests up to `opened` are open.
    void Reach(int latest, int opened) {
        // Former saves are dropped, so that a later case may go back to a lower level.
        game.User().LevelMenuChallengeSaves.clear();
        for (int level = 1; level <= latest; ++level) {
            auto save = game.User().GetLevelMenuChallengeSave(Second, level);
            // The latest level has a save but is not completed: Reach(12, 10) completes 1 to 11
            // and marks the rewards of 1 to 10 as given.
            save->ChallengeCompleted = level < latest;
            save->IsChallengeChestRewardGiven = level <= opened;
        }
    }
    std::string Show(int latest, int opened) {
        Reach(latest, opened);
        game.Get<ChestProgress>("bar").UpdateUI();
        return Shown();
    }
    // The same on the map.
    std::string ShowOnCard(int latest, int opened) {
        Reach(latest, opened);
        ChestProgress& bar = game.Get<ChestProgress>("bar");
        ChestGroup::Find(Second, ChestGroup::AtGold::Stay)
            ->Show(*bar.imageChestBar, bar.chestRewardButtons, 500);
        return Shown();
    }
    // The chests' places and how far the bar is filled.
    std::string Shown() {
        // Hidden chests are left out, so the count of numbers tells how many are visible. A
        // negative fill is read as 0, and the share is rounded to whole percent.
        std::string shown;
        for (const char* name : {"bronze", "silver", "gold"})
            if (SceneObject* chest = game.Find(name); chest->IsActive())
                shown += ToString(int(chest->AnchoredPosition().x)) + " ";
        float fill = game.Get<Image>("imageChestBar").fillAmount;
        return shown + ToString(std::lround(std::max(fill, 0.0f) * 100)) + "%";
    }

    StoryGame game;
};

}  // namespace

TEST_F(Chests, AreThreeAtATimeInPlaceOfTheirLevels) {
    AddLevels(1, 30);
    struct Case {
        int latest, opened;
        const char* shown;
    };
    // At level 12, 11 of the 14 steps from 1 to 15 are done, which is 79%. At 16 with gold still
    // closed the scale reaches to 17, so 15 of 16 steps give 94% and the chests move left. Once
    // gold is open, the next group starts at 0%.
    const Case cases[] = {
        {12, 10, "-108 71 250 79%"},                    // looks ahead to the gold one at 15
        {16, 10, "-125 31 187 94%"},                    // gold is not open yet
        {16, 15, "-108 71 250 0%"},                     // the next three
        {15, 15, "-108 71 250 0%"},  {30, 30, "100%"},  // no more before the levels end
    };
    for (const Case& c : cases)
        EXPECT_EQ(Show(c.latest, c.opened), c.shown) << "level " << c.latest << ", opened to " << c.opened;
}

TEST_F(Chests, OnTheMapStayWhenTheLastOneIsOpen) {
    AddLevels(1, 30);
    EXPECT_EQ(ShowOnCard(12, 0), "-108 71 250 79%");
    EXPECT_EQ(ShowOnCard(15, 15), "163 250 48%");
    // In the same state Show returns a bare "100%"; here the last three chests stay visible.
    EXPECT_EQ(ShowOnCard(30, 30), "-108 71 250 100%");
}

TEST_F(Chests, AreLookedForWithoutReachingLevels) {
    AddLevels(1, 30);
    Show(2, 0);
    // Reach makes its saves by asking for them, so looking ahead for chests in that way would add
    // levels and raise the latest one. Just 1 and 2 may exist.
    EXPECT_EQ(game.User().LevelMenuChallengeSaves.size(), 2u);
    EXPECT_EQ(game.User().GetLatestLevel(Second)->Level, 2);
}

TEST_F(Chests, EndWhereALoopHasNone) {
    AddLevels(1, 30, false, false);
    AddLevels(31, 44, true, false);
    game.db.Chapters.front()->IsLoopAvailable = true;
    // The scale runs on to the end of the loop: level 5 is 4 of 43 steps to 44, or 9%. Up to level
    // 30 it would be 14%.
    EXPECT_EQ(Show(5, 0), "9%");
}

TEST_F(Chests, OnTheMapGoRoundInALoopWhateverChapterIsPlayed) {
    AddLevels(1, 30);
    AddLevels(31, 45, true);
    game.db.Chapters.front()->IsLoopAvailable = true;
    game.AddEpisode(10102, {1010201});
    game.Begin();
    // ShowOnCard names its chapter itself, so the result must stay the same when another chapter
    // becomes the current one.
    std::string here = ShowOnCard(33, 30);
    EXPECT_NE(here, "");
    G::Chapter().SetCurrentChapter(game.At(1010201));
    EXPECT_EQ(ShowOnCard(33, 30), here);
}
