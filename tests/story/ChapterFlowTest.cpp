/*
 * Runs a small story of two chapters through the chapter manager and checks which events are
 * raised, in what order, and where the reader stands afterwards. The fixture turns events into
 * words in one string; a test acts, takes the string and compares it, so a missing, doubled or
 * misplaced event shows up alike. Parts are played by starting and completing them on the manager,
 * which moves on to the next part or ends the chapter. Calling Begin again stands for another
 * launch, and follows when rows or saves have been changed underneath.
 */
#include <gtest/gtest.h>

#include "support/StoryGame.h"

namespace {

// Two chapters of two parts, the first one open; and the events that they raise.
struct ChapterFlow : testing::Test {
    StoryGame game;
    ChapterManager& chapters = G::Chapter();
    static constexpr int First = StoryGame::First, Second = StoryGame::Second;
    // What was raised since the last TakeEvents, oldest first, each entry closed by a semicolon.
    std::string events;

    ChapterFlow() {
        game.AddEpisode(10101, {First, Second});
        game.Begin();
        // The second chapter stays locked, which the first test needs for its "still locked"
        // error.
        game.At(First)->Save().Unlocked = true;
        Record(chapters.OnChapterStarted, "chapter started");
        Record(chapters.OnChapterCompleted, "chapter completed");
        Record(chapters.OnFetchReward, "rewards");
        Record(G::Episode().OnEpisodeStarted, "episode started");
        Record(G::Episode().OnEpisodeCompleted, "episode completed");
        Record(G::Story().OnStoryStarted, "story started");
        Record(G::Story().OnStoryCompleted, "story completed");
        // Part ids are the chapter id times 100 plus the part number, so First * 100 + 2 is
        // recorded as "2;".
        chapters.OnNextSubChapter +=
            [this](SubChapter* part) { events += std::to_string(part->ID() % 100) + ";"; };
    }
    template <class Event>
    void Record(Event& event, const char* what) {
        // The handler takes no arguments, so it fits events of different types; what they carry is
        // not recorded.
        event += [this, what] { events += what + std::string(";"); };
    }
    // Emptying the log here makes an expectation cover just the steps since the previous one.
    std::string TakeEvents() { return std::exchange(events, {}); }
    int Part() const { return chapters.CurrentChapter()->CurrentSubChapter()->ID() % 100; }
    std::vector<int> History() const {
        std::vector<int> parts;
        for (int id : chapters.CurrentChapter()->ListSubChapterHistory()) parts.push_back(id % 100);
        return parts;
    }
    // As the dialogue scene does it.
    void PlayPart() {
        chapters.SubChapterStart();
        chapters.SubChapterComplete();
    }
};
using Parts = std::vector<int>;

}  // namespace

TEST_F(ChapterFlow, LeadsFromTheFirstPartToTheEndOfTheStory) {
    ASSERT_TRUE(chapters.ChapterStart(First));
    EXPECT_EQ(TakeEvents(), "story started;episode started;chapter started;");
    PlayPart();
    EXPECT_EQ(TakeEvents(), "2;");
    PlayPart();
    EXPECT_EQ(TakeEvents(), "chapter completed;rewards;");
    PlayPart();
    EXPECT_EQ(TakeEvents(), "") << "the chapter is not started any more";

    // Continuing moves to the second chapter although it is locked, and reports the error; it
    // starts at the second attempt, after the unlocking.
    game.ExpectError("still locked");
    chapters.ContinueStory();
    EXPECT_EQ(chapters.CurrentChapter(), game.At(Second)) << "it comes next";
    EXPECT_TRUE(chapters.UnlockCurrentChapter(0, true));
    chapters.ContinueStory();
    EXPECT_EQ(chapters.CurrentChapter(), game.At(Second));
    EXPECT_EQ(TakeEvents(), "chapter started;");
    PlayPart();
    TakeEvents();
    PlayPart();
    // The last part of the last chapter closes the story and the episode first, and the chapter
    // after them.
    EXPECT_EQ(TakeEvents(), "story completed;episode completed;chapter completed;rewards;");
}

TEST_F(ChapterFlow, GoesOnAtTheSamePartAfterAnotherStart) {
    chapters.ChapterStart(First);
    PlayPart();
    // Part 2 is started but not completed, so the next launch has to come back to it.
    chapters.SubChapterStart();
    game.Begin();
    ASSERT_EQ(chapters.CurrentChapter(), game.At(First));
    EXPECT_EQ(Part(), 2);
    TakeEvents();
    chapters.ContinueStory();
    EXPECT_EQ(TakeEvents(), "") << "it does not begin anew";
    EXPECT_EQ(History(), Parts({1, 2}));
}

TEST_F(ChapterFlow, FollowsAGameFromTheCloud) {
    game.Add(game.db.SubChapters, {.Id = Second * 100 + 90, .ChapterId = Second, .Type = "Bonus"});
    game.Begin();
    auto other = std::make_shared<UserData>();
    other->GetSubChapterSave(Second * 100 + 90)->Unlocked = true;
    other->GetEpisodeSave(10101)->Unlocked = true;
    other->GetEpisodeSave(10101)->LastChapterID = Second;
    other->GetSubChapterSave(Second * 100 + 1)->Completed = true;
    // The local game stands in the first chapter, so finding the second one below can come from
    // the other save alone.
    chapters.ChapterStart(First);
    G::Data().UserData = other;
    game.Begin();
    EXPECT_EQ(chapters.CurrentChapter(), game.At(Second));
    EXPECT_EQ(Part(), 2);
    // Two ordinary parts and the unlocked bonus part 90 make three.
    EXPECT_EQ(game.At(Second)->SubChapters().size(), 3u) << "with the bonus part that was bought there";
}

TEST_F(ChapterFlow, KeepsAHistoryLikeABrowser) {
    chapters.ChapterStart(First);
    chapters.SubChapterHistoryPrev();
    chapters.SubChapterHistoryNext();
    EXPECT_EQ(TakeEvents(), "story started;episode started;chapter started;") << "there is only one";
    PlayPart();
    chapters.SubChapterStart();
    TakeEvents();

    chapters.SubChapterHistoryPrev();
    EXPECT_EQ(TakeEvents(), "1;");
    chapters.SubChapterStart();
    // Starting a part in the middle of the history must not cut off what follows it.
    EXPECT_EQ(History(), Parts({1, 2})) << "going back forgets nothing";
    chapters.SubChapterHistoryNext();
    EXPECT_EQ(TakeEvents(), "2;");

    chapters.SubChapterHistoryPrev();
    // The entry 77 has no row. The step forward finds no part for it, raises nothing and stays at
    // part 1; playing on from there puts 2 in its place.
    chapters.CurrentChapter()->Save().ListSubChapterHistory = {First * 100 + 1, First * 100 + 77};
    TakeEvents();
    chapters.SubChapterHistoryNext();
    EXPECT_EQ(TakeEvents(), "") << "a part that the story no longer has";
    EXPECT_EQ(Part(), 1);
    PlayPart();
    chapters.SubChapterStart();
    EXPECT_EQ(History(), Parts({1, 2})) << "another way forgets the former one";
}

// It is rewarded each time.
TEST_F(ChapterFlow, HasNoWayPastAChapterThatIsReadAgain) {
    chapters.ChapterStart(First);
    PlayPart();
    PlayPart();
    // Both parts were read before, yet after the reset the history holds just part 1, so stepping
    // forward cannot skip what is to be read again.
    game.At(First)->Reset();
    chapters.ChapterStart(First);
    TakeEvents();
    chapters.SubChapterHistoryNext();
    EXPECT_EQ(TakeEvents(), "");
    EXPECT_EQ(History(), Parts({1}));
}

TEST_F(ChapterFlow, LeavesAllAsItWasWhenAJumpLeadsNowhere) {
    chapters.ChapterStart(First);
    TakeEvents();
    // 3 is one past the last part. 100 and 201 would carry into the chapter digits if simply added
    // to First * 100: 201 would give part 1 of the chapter two ids further on.
    for (int number : {-1, 3, 100, 201}) {
        game.ExpectError("No sub-chapter " + std::to_string(number));
        chapters.SubChapterCompleteAndGoTo(number);
        EXPECT_EQ(TakeEvents(), "") << number;
        EXPECT_TRUE(chapters.CurrentChapter()->CurrentSubChapter()->Started()) << number;
    }
    chapters.SubChapterCompleteAndGoTo(2);
    EXPECT_EQ(TakeEvents(), "2;");
}

TEST_F(ChapterFlow, KeepsShardsOutOfTheHistory) {
    game.Add(game.db.SubChapters,
             {.Id = Second * 100 + 80, .ChapterId = Second, .DialogueFile = "umbrella", .Type = "Shard"});
    game.Begin();
    chapters.ChapterStart(game.At(First));
    // Naming a dialogue file makes its shard the current part, here number 80 of the second
    // chapter, without a chapter start.
    chapters.subChapterFileName = "umbrella";
    EXPECT_EQ(chapters.CurrentChapter(), game.At(Second));
    EXPECT_EQ(Part(), 80);
    chapters.SubChapterStart();
    EXPECT_EQ(History(), Parts());
    chapters.ChapterStart(First);
    EXPECT_EQ(chapters.CurrentChapter(), game.At(First)) << "starting a chapter ends it";
    EXPECT_EQ(History(), Parts({1}));
}

TEST_F(ChapterFlow, CompletesAChapterWithoutPartsOnce) {
    constexpr int Empty = 1010103;
    game.Add(game.db.Chapters, {.Id = Empty, .MoneyReward = 70, .EpisodeId = 10101});
    game.Begin();
    // The second call finds the chapter completed and must not pay the 70 again.
    for (int i = 0; i < 2; ++i) chapters.FinishChapter(Empty);
    EXPECT_TRUE(game.At(Empty)->Completed());
    EXPECT_EQ(G::Player().Money(), 70);
}

TEST_F(ChapterFlow, FindsNeighbours) {
    struct Case {
        const char* what;
        bool secondOpen, thirdOpen;
        int from, next;
    };
    constexpr int Third = 1010103, Hidden = 1010104, Later = 1010201;
    game.AddEpisode(10102, {Later});
    for (int id : {Third, Hidden}) game.Add(game.db.Chapters, {.Id = id, .EpisodeId = 10101});
    // Index 3 is Third, since the rows of First, Second and Later were added before it. Hidden
    // gets no such mark and must be passed over.
    game.db.Chapters[3]->IsVisible = true;
    game.Begin();
    // Both flags are set anew for each row, and 0 as the result means that there is no next
    // chapter. In the last row Third itself is still closed, so Later, in the next episode, is not
    // offered.
    const Case cases[] = {
        {"the first locked one", false, false, First, Second},
        {"all of an episode that was begun", false, false, Second, Third},
        {"no later episode while one is closed", true, false, Third, 0},
    };
    for (const Case& c : cases) {
        game.At(Second)->Save().Unlocked = c.secondOpen;
        game.At(Third)->Save().Unlocked = c.thirdOpen;
        EXPECT_EQ(chapters.NextVisibleChapter(c.from), c.next) << c.what;
    }
    // Opening the levels of a chapter counts as opening it: Third still has Unlocked set to false
    // from the last case, and Later is reached all the same.
    for (int id : {Second, Third, Hidden}) game.At(id)->Save().HOUnlocked = true;
    EXPECT_EQ(chapters.NextVisibleChapter(Third), Later);

    EXPECT_FALSE(chapters.GoToPrevChapter(true));
    EXPECT_TRUE(chapters.GoToNextChapter(true)) << "by the number 02";
    EXPECT_EQ(chapters.CurrentChapter(), game.At(Second));
    EXPECT_EQ(chapters.PreviousVisibleChapter(), First);
    EXPECT_EQ(chapters.GetPreviousChapter(First), nullptr);
    EXPECT_EQ(chapters.GetNextChapter(First), game.At(Second));
}
