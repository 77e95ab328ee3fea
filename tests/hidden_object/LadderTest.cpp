/*
 * Checks the rules of a ladder on the records alone: which row a level is played with, which level
 * comes next, what is unlocked and which conditions apply. The fixture fills the tables with a
 * chapter of 15 regular levels and one of 30, each followed by 14 looping rows, before it begins
 * the game. The last regular row belongs to the loop too, which makes a round of 15 rows. Tests
 * then change saves or close the loops, and ask the records again.
 */
#include "support/StoryGame.h"

namespace {

constexpr int First = 1010101, Second = 1010102;

// Two chapters with their full ladders, the second one being played.
struct LadderTest : testing::Test {
    StoryGame game;
    GameDB& db = game.db;
    // Members are built in the order they are declared, so game exists when these two references
    // are taken. They hold only as long as the objects behind them are not replaced.
    UserData& user = *G::Data().UserData;

    LadderTest() {
        game.AddEpisode(10101, {});
        AddChapter(First, 15);
        AddChapter(Second, 30);
        game.Begin();
        G::Chapter().SetCurrentChapter(G::Chapter().GetChapter(Second));
        OpenLoops(true);
    }

    void AddChapter(int id, int regularLevels) {
        db.Chapters.push_back(std::make_shared<ChapterDB>());
        db.Chapters.back()->Id = id;
        db.Chapters.back()->EpisodeId = 10101;
        // The bound is exclusive: 15 regular levels give rows 1 to 29, and 30 give rows 1 to 44.
        // The rows of First therefore take the places 0 to 28 in the table, and those of Second
        // begin at 29.
        for (int level = 1; level < regularLevels + 15; ++level) {
            auto row = std::make_shared<LevelMenuChallengeDB>();
            row->ChapterId = id;
            row->Level = level;
            row->IsLooping = level > regularLevels;
            db.LevelMenuChallenges.push_back(row);
        }
    }
    // The lookups have to notice this at once, as the tests open and close the loops between two
    // questions without building anything anew.
    void OpenLoops(bool open) {
        for (const auto& chapter : db.Chapters) chapter->IsLoopAvailable = open;
    }
    // The flag is written on each call, so asking for a completed level without the last argument
    // makes it uncompleted again.
    std::shared_ptr<LevelMenuChallengeSave> Save(int chapter, int level, bool completed = false) {
        auto save = user.GetLevelMenuChallengeSave(chapter, level);
        save->ChallengeCompleted = completed;
        return save;
    }
    // The row that a save's level is played with, 0 for none.
    int RowOf(int chapter, int level) {
        // Chapter and level are enough for the lookup, so a loose record does, and the player's
        // own saves stay as they were.
        LevelMenuChallengeSave save;
        save.ChapterId = chapter;
        save.Level = level;
        auto row = save.GetChallengeDB();
        return row ? row->Level : 0;
    }
};

}  // namespace

TEST_F(LadderTest, PlaysLoopLevelsWithTheRowsOfTheLoop) {
    struct Case {
        int chapter, level, row, rowWithoutLoop;
    };
    // Past the regular levels the rows repeat every 15. For level 100 of Second, 100 - 30 = 70,
    // which leaves 10 after four rounds, so row 30 + 10 = 40 is played. Level 45 leaves 0 and gets
    // row 30 again. With the loop closed, whatever lies beyond the regular levels has no row, and
    // neither has a chapter without a ladder.
    const Case cases[] = {{First, 1, 1, 1},    {First, 15, 15, 15},  {First, 16, 16, 0},
                          {First, 29, 29, 0},  {First, 30, 15, 0},   {Second, 30, 30, 30},
                          {Second, 31, 31, 0}, {Second, 44, 44, 0},  {Second, 45, 30, 0},
                          {Second, 46, 31, 0}, {Second, 100, 40, 0}, {7, 1, 0, 0}};
    for (const Case& c : cases) {
        OpenLoops(true);
        EXPECT_EQ(RowOf(c.chapter, c.level), c.row) << c.chapter << " level " << c.level;
        OpenLoops(false);
        EXPECT_EQ(RowOf(c.chapter, c.level), c.rowWithoutLoop) << c.chapter << " level " << c.level;
    }
}

TEST_F(LadderTest, LeadsFromRowToRowAndRoundTheLoop) {
    for (int chapter : {First, Second}) {
        int last = chapter == First ? 15 : 30;
        auto row = db.LevelMenuChallenges[chapter == First ? 0 : 29];
        EXPECT_FALSE(row->GetPreviousLevelMenuChallenge());
        for (int level = 2; level < last + 15; ++level) {
            auto next = row->GetNextLevelMenuChallenge();
            ASSERT_TRUE(next);
            EXPECT_EQ(next->Level, level);
            // The row here is the one before level. For First, row 14 still has a regular level
            // after it, while row 15 leads into the loop.
            EXPECT_EQ(row->HasNextNonLoopingLevel(), level <= last);
            EXPECT_EQ(next->GetPreviousLevelMenuChallenge(), row);
            row = next;
        }
        // The way round ends at the last regular row and not at the first looping one: 29 leads to
        // 15, and 44 to 30.
        EXPECT_EQ(row->GetNextLevelMenuChallenge()->Level, last);

        OpenLoops(false);
        EXPECT_FALSE(row->GetLevelMenuChallenge(last)->GetNextLevelMenuChallenge());
        OpenLoops(true);
    }
}

// Both the last regular level and the first one of the second round are played with the same row.
TEST_F(LadderTest, StepsBackInALoopByTheLevelOfTheSave) {
    // The save at 45 gets row 30, whose own number would lead back to 29 in both rounds. The
    // caller therefore has to take one from the level of the save.
    auto row = Save(Second, 45)->GetChallengeDB();
    EXPECT_EQ(row->GetLevelMenuChallenge(45 - 1)->Level, 44);
    EXPECT_EQ(row->GetLevelMenuChallenge(30 - 1)->Level, 29);
}

TEST_F(LadderTest, FindsTheLatestLevelThatCanBePlayed) {
    struct Case {
        std::vector<std::pair<int, bool>> saves;  // level, completed
        bool isLoopOpen;
        int latest;
    };
    // Without saves the answer is 1. Levels 2 and 5 do not count while the ones before them are
    // uncompleted, so that case gives 1 as well. A completed 40 counts just while the loop is
    // open, since it has no row otherwise. Levels out of range, the largest int or a negative one,
    // must fall back to 1.
    const Case cases[] = {{{}, true, 1},
                          {{{7, false}}, true, 7},  // a single save counts as it is
                          {{{1, true}, {2, false}}, true, 2},
                          {{{1, false}, {2, false}}, true, 1},
                          {{{2, false}, {5, false}}, true, 1},
                          {{{1, true}, {2, false}, {40, true}}, false, 2},
                          {{{1, true}, {2, false}, {40, true}}, true, 40},
                          {{{45, true}, {46, false}, {3, true}}, true, 46},
                          {{{2147483647, true}}, true, 1},  // damaged
                          {{{-3, true}}, true, 1}};
    for (const Case& c : cases) {
        user.LevelMenuChallengeSaves.clear();
        for (auto [level, completed] : c.saves) Save(Second, level, completed);
        // Progress in another chapter must not change the answer for Second.
        Save(First, 12, true);
        OpenLoops(c.isLoopOpen);
        auto latest = user.GetLatestLevel(Second);
        EXPECT_EQ(latest->Level, c.latest) << "case " << &c - cases;
        // The pointers are compared, so the answer has to be the record kept in the user data and
        // not a copy of it.
        EXPECT_EQ(latest, user.GetLevelMenuChallengeSave(Second, c.latest));
    }
}

TEST_F(LadderTest, OpensALevelOnceTheOneBeforeIsCompleted) {
    EXPECT_TRUE(Save(7, 1)->Unlocked(user)) << "also in a chapter without a ladder";
    EXPECT_FALSE(Save(7, 2)->Unlocked(user));

    EXPECT_FALSE(Save(Second, 5)->Unlocked(user));
    Save(Second, 4, true);
    EXPECT_TRUE(Save(Second, 5)->Unlocked(user));
}

TEST_F(LadderTest, CountsTheRoundsOfTheLoop) {
    struct Case {
        int chapter, level, loop;
    };
    // A round is counted from the first looping level, one step after the rows begin to repeat: 45
    // already has row 30 again but counts 0, and 46 counts 1. Level 91 is 60 levels past 31, which
    // makes 4 rounds. Level 200 would make 11, but the count stops at 4.
    const Case cases[] = {{First, 1, 0},   {First, 30, 0},  {First, 31, 1},  {Second, 1, 0},
                          {Second, 45, 0}, {Second, 46, 1}, {Second, 91, 4}, {Second, 200, 4}};
    for (const Case& c : cases) {
        LevelMenuChallengeSave save;
        save.ChapterId = c.chapter;
        save.Level = c.level;
        EXPECT_EQ(save.CurrentLoop(), c.loop) << c.chapter << " level " << c.level;
    }
}

TEST_F(LadderTest, GivesTheConditionsOfALevel) {
    auto add = [](auto& table, int chapter, int level, const char* type) {
        table.push_back(std::make_shared<LevelMenuChallengeConditionDB>());
        table.back()->ChapterId = chapter;
        table.back()->Level = level;
        table.back()->ConditionType = type;
    };
    // Rows of another chapter and of another level stand between the wanted ones, so both numbers
    // have to match. Of the four, the second and the last belong to level 2 of Second, and they
    // are expected in the order of the table.
    add(db.LevelMenuChallengePassConditions, First, 2, "Score");
    add(db.LevelMenuChallengePassConditions, Second, 2, "Cash");
    add(db.LevelMenuChallengePassConditions, Second, 3, "Score");
    add(db.LevelMenuChallengePassConditions, Second, 2, "Score");
    add(db.LevelMenuChallengeBonusRewardConditions, Second, 2, "StarRating");

    auto row = Save(Second, 2)->GetChallengeDB();
    auto& passes = db.LevelMenuChallengePassConditions;
    EXPECT_EQ(row->getChallengeConditions(), (Table<LevelMenuChallengeConditionDB>{passes[1], passes[3]}));
    EXPECT_EQ(row->getChallengeCondition(ConditionType::Score), passes[3]);
    // StarRating was added to the reward table alone, so the two kinds of conditions must not be
    // mixed up.
    EXPECT_FALSE(row->getChallengeCondition(ConditionType::StarRating));
    EXPECT_TRUE(row->getChallengeRewardCondition(ConditionType::StarRating));
}
