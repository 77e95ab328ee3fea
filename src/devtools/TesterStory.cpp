/*
 * Drives the story, episode, chapter, quiz and tutorial managers and logs what they answer. The
 * methods that take an ID to rate, complete, unlock or start something look it up first and go on
 * only if Exists accepts it. They act on the running game's own state, so a test really moves the
 * player on. TestChapter and TestTutorial work differently: they attach handlers that log events
 * raised later, while the game is played.
 */
#include "backend/records/RateRequests.h"
#include "core/util/TextUtil.h"
#include "devtools/Tester.h"
#include "economy/player/PlayerManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "story/features/QuestionManager.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/EpisodeManager.h"
#include "story/managers/StoryManager.h"

// ---- What players think

void Tester::TestChapterRate(int ID, double rate) {
    LogResult("TestChapterRate : ", ID, ", rate : ", rate);
    Chapter* chapter = G::Chapter().GetChapter(ID);
    // Rate takes the chapter itself, so the lookup has to succeed before the call can be made.
    if (Exists(chapter, "Chapter", ID)) LogResult("Rate Chapter Result : ", G::Chapter().Rate(chapter, rate));
}

void Tester::TestFetchChapterRate(int ID) {
    LogResult("TestFetchChapterRate : ", ID);
    // Passes the ID on without looking the chapter up, unlike TestChapterRate. The rating arrives
    // in the callback.
    G::Chapter().FetchChapterRate(ID, [](ChapterRate rate) { LogResult("TESTER.OnUpdate : ", rate); });
}

void Tester::TestStoryRate(int ID, double rate) {
    Story* story = G::Story().GetStory(ID);
    if (Exists(story, "Story", ID)) LogResult("Rate Story Result : ", G::Story().Rate(story, rate));
}

void Tester::TestFetchStoryRate(int ID) {
    G::Story().FetchStoryRate(ID, [](StoryRate rate) { LogResult("TESTER.OnUpdate : ", rate); });
}

// ---- On through the story

void Tester::TestCompleteChapter(int chapterID) {
    Chapter* chapter = G::Chapter().GetChapter(chapterID);
    if (!Exists(chapter, "Chapter", chapterID)) return;
    // Generates the statistic anew on each call, so the two logs show the chapter on either side
    // of FinishChapter. Capturing by reference is enough because the lambda is used only inside
    // this method.
    auto describe = [&](const char* when) {
        LogResult(when, " G.Chapter.GenerateStatistic(", chapterID, ")\n", chapter->GenerateStatistic(), "\n",
                  *chapter);
    };
    describe("##Before##");
    G::Chapter().FinishChapter(chapterID);
    describe("##After##");
    std::string icons = CDebug::Join(chapter->NumOfCollectedInventory(), " of ", chapter->NumOfInventory());
    LogResult(icons);
    LogResult("After.Reset : ", icons);
}

void Tester::TestCompleteSubChapter() {
    G::Chapter().SubChapterComplete();
}

void Tester::TestUnlockEpisode(int ID) {
    Episode* episode = G::Episode().GetEpisode(ID);
    if (!Exists(episode, "Episode", ID)) return;
    // The answer is only logged: UnlockEpisode is called even when it is false. Asking first
    // matters, since unlocking may change the answer.
    LogResult("Episode.Unlockable(", ID, ") : ", G::Episode().Unlockable(episode));
    LogResult("Episode.Unlocked : ", G::Episode().UnlockEpisode(episode, 0, false));
}

void Tester::TestStartStory(int ID) {
    Story* story = G::Story().GetStory(ID);
    if (!Exists(story, "Story", ID)) return;
    // The order is ask, unlock, start, and no result stops the next step. The log therefore shows
    // what StartStory answers even for a story that could not be unlocked.
    LogResult("Story.Unlockable(", ID, ") : ", G::Story().Unlockable(story));
    LogResult("Story.Unlock : ", G::Story().UnlockStory(ID));
    LogResult("Story.Start : ", G::Story().StartStory(ID));
}

void Tester::TestBonusSubChapter() {
    constexpr int bonusID = 101010190;
    Chapter* chapter = G::Chapter().GetChapter(ChapterManager::ChapterOneID);
    SubChapter* bonus = G::Chapter().GetSubChapter(bonusID);
    // Both pointers are needed below. If the chapter is missing, || stops there and the
    // sub-chapter is not reported on.
    if (!Exists(chapter, "Chapter", ChapterManager::ChapterOneID) || !Exists(bonus, "SubChapter", bonusID))
        return;
    // Reads the chapter's list afresh each time, so the second log shows any part that unlocking
    // has added. Parts 7 and 8 give "7:8:".
    auto list = [&] {
        std::string ids;
        for (const SubChapter* part : chapter->SubChapters()) ids += ToString(part->ID()) + ":";
        return ids;
    };
    LogResult("CurChapter : ", list(), "\nBefore : ", *bonus);
    // On a second run the bonus is already unlocked, the call is skipped, and both logs show the
    // same state.
    if (!bonus->Unlocked()) G::Chapter().UnlockBonusSubChapter(bonus, 0, false);
    LogResult("CurChapter : ", list(), "\nAfter : ", *bonus);
}

void Tester::TestEpisode() {
    LogResult("CurChapter : ", TextOf(G::Chapter().CurrentChapter()));
    LogResult("CurEpisode : ", TextOf(G::Episode().CurrentEpisode()));
    LogResult("CurStory : ", TextOf(G::Story().CurrentStory()));
}

void Tester::TestHistoryString() {
    std::string history = ".";
    LogResult("HistoryString : ", history);
    // Each pass feeds the last result back in. The list holds 5 twice, and the call after the loop
    // repeats 3, the first ID, so the log shows how an ID already in the history is treated. The
    // result of that last call is logged but not kept.
    for (int id : {3, 5, 2, 5, 6, 7}) {
        LogResult("Current.HistoryString : ", history);
        history = TextUtil::GenerateHistoryString(history, id);
    }
    LogResult(history);
    LogResult(TextUtil::GenerateHistoryString(history, 3));
}

static std::string DescribePosition() {
    const Story* story = G::Story().CurrentStory();
    const Episode* episode = G::Episode().CurrentEpisode();
    const Chapter* chapter = G::Chapter().CurrentChapter();
    // Each of the three can be null, and 0 then stands in for its ID. With story 2 current and no
    // episode or chapter, the numbers shown are 2, 0 and 0.
    return CDebug::Join("Cur Story[", story ? story->ID() : 0, "], Ep[", episode ? episode->ID() : 0,
                        "], Ch[", chapter ? chapter->ID() : 0, "]");
}

void Tester::TestChapter() {
    ChapterManager& chapters = G::Chapter();
    // None of the handlers in this method captures anything, so they can run long after it has
    // returned. DescribePosition reads the current story, episode and chapter at the time of the
    // event, not at the time of attaching.
    chapters.OnChapterUnlocked += [](Chapter* chapter) {
        LogResult("Tester.Unlocked : ", *chapter);
        LogResult(DescribePosition());
    };
    chapters.OnChapterStarted += [](Chapter* chapter) {
        LogResult("Tester.Started : ", chapter->ID());
        LogResult(DescribePosition());
    };
    chapters.OnChapterCompleted += [](Chapter* chapter) {
        LogResult("NumOfCharacterUnlocked : ", chapter->NumOfCharacterUnlocked);
        LogResult("Tester.Completed : ", *chapter);
    };
    chapters.OnAllChapterCompleted += [] { LogResult("Tester.All Chapter Completed"); };
    chapters.OnFetchReward += [](Chapter* chapter) {
        LogResult("Fetch Reward : ", chapter->ID());
        LogResult("Chapter Statistic : \n", chapter->GenerateStatistic());
        LogBalance();
    };
    // Written straight into the save, so the balances become exactly 100 and 1000 whatever they
    // were before.
    G::Player().Save().VivUziv = 100;
    G::Player().Save().Key = 1000;
    LogBalance();
}

// ---- Quizzes and tutorials

void Tester::TestQuestion() {
    Chapter* chapter = G::Chapter().CurrentChapter();
    // Covers both having no current chapter and a chapter whose quiz list is empty, because
    // Current is dereferenced just below.
    if (!chapter || !chapter->QuizList.Head()) return LogResult("There is no quiz");
    chapter->QuizList.MoveFirst();
    ChapterQuiz& quiz = *chapter->QuizList.Current;
    LogResult(quiz.Questions.ToStringNodes());
    // Looks for a question without an answer, so that a half-finished quiz goes on from there.
    quiz.Questions.MoveTo([](const ChapterQuestion& question) { return !question.Answered(); });
    LogResult("AFTER ##########\n", chapter->QuizList.ToStringNodes(),
              "\nQuestions : ", quiz.Questions.ToStringNodes());
    // A quiz already bought goes straight to StartQuiz. Otherwise BuyQuiz runs first, and the quiz
    // starts only if it returns true.
    if (quiz.Bought() || G::Question().BuyQuiz(quiz, false)) G::Question().StartQuiz();
}

void Tester::TestTutorial() {
    G::Tutorial().OnTutorialStarted +=
        [](Tutorial& tutorial) { LogResult("Tester.onTutorialStarted(", tutorial.Name(), ")"); };
    G::Tutorial().OnTutorialCompleted +=
        [](Tutorial& tutorial) { LogResult("Tester.onTutorialCompleted(", tutorial.Name(), ")"); };
}
