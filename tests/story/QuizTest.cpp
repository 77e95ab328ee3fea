/*
 * Plays a small quiz against a clock set by hand and checks points, rewards, time limits and what
 * is kept over a restart. The fixture fills the database, begins the game and marks the quiz as
 * bought; the tests then answer by id or move the clock. The total arrives through OnQuizFinish in
 * points, while experience and money are read from the player. Calling Begin again acts as a
 * restart with the same saves. The last test does the same for easter eggs.
 */
#include <gtest/gtest.h>

#include "story/features/EasterEggManager.h"
#include "story/features/QuestionManager.h"
#include "support/MarkInitialized.h"
#include "support/StoryGame.h"

namespace {

constexpr int Chapter1 = StoryGame::First;

// One quiz of four questions; question N has the answers N1, which is right, to N4.
struct Quiz : testing::Test {
    StoryGame game;
    QuestionManager& quizzes = G::Question();
    // No quiz can end with -1, so this value shows that the end hasn't come yet.
    double points = -1;  // at the end

    Quiz() {
        // A right answer gives 10 times its place in the row, up to 3 times: four in a row make 10
        // + 20 + 30 + 30 = 90. A wrong or missed one gives 0 and starts the row again.
        game.db.Question = {.Point = 10, .MaxCombo = 3};
        game.AddEpisode(10101, {Chapter1});
        game.Add(game.db.RewardTemplates, {.Id = "q", .RewardType = "Exp", .Value = "1"});
        game.Add(game.db.ChapterQuizList, {.Id = 1,
                                           .QuizRewardTemplateId = "q",
                                           .ChapterId = Chapter1,
                                           .CurrencyType = CurrencyType::Money,
                                           .Price = 100});
        for (int question = 1; question <= 4; ++question) {
            game.Add(game.db.ChapterQuestions,
                     {.Id = question, .Duration = 20, .CheckPoint = question == 2, .ChapterQuizId = 1});
            for (int answer = 1; answer <= 4; ++answer)
                game.Add(game.db.ChapterQuestionAnswers, {.Id = question * 10 + answer,
                                                          .CorrectAnswer = answer == 1,
                                                          .ChapterQuestionId = question});
        }
        quizzes.OnQuizFinish += [this](ChapterQuiz&, double total) { points = total; };
        game.Begin();
        // Setting the save directly skips the purchase, and starting from 0 money lets the tests
        // compare whole amounts. Both need the save, so they follow Begin.
        game.User().GetChapterQuizSave(1)->Bought = true;
        game.User().Player.Money = 0;
    }
    void Answer(int id) { quizzes.AnswerQuestion(quizzes.GetChapterQuestionAnswer(id)); }
    int Question() const { return quizzes.CurrentQuestion()->ID(); }
    void WaitUntil(const char* time) {
        game.SetDate(Format("20240510 {0}", time));
        // One update passes one question at most, so a test that lets several run out has to call
        // this for each, 21 seconds apart for a Duration of 20.
        quizzes.UpdateTimeElapsed(1);
    }
};

}  // namespace

TEST_F(Quiz, PaysMoreForAnswersInARowAndNothingTwice) {
    quizzes.StartQuiz();
    Answer(11);
    Answer(11);
    EXPECT_EQ(Question(), 2) << "the second press came too late";
    Answer(21);
    Answer(32);
    EXPECT_EQ(points, -1);
    Answer(41);
    EXPECT_EQ(points, 10 + 20 + 0 + 10);
    // The reward template has the value 1, so each point brings 1 experience.
    EXPECT_EQ(G::Player().TotalExp(), 40);
    for (int press = 0; press < 3; ++press) Answer(11);
    EXPECT_EQ(G::Player().TotalExp(), 40);
    EXPECT_EQ(G::Player().Money(), 100) << "for the second question";

    game.Begin();
    quizzes.StartQuiz();
    for (int answer : {11, 22, 32, 42}) Answer(answer);
    EXPECT_EQ(points, 10) << "it begins anew";
    EXPECT_EQ(G::Player().TotalExp(), 40) << "the reward comes once";

    quizzes.StartQuiz();
    Answer(11);
    // The restart comes after the first question, and the row goes on: the next three answers
    // count 20, 30 and 30.
    game.Begin();
    quizzes.StartQuiz();
    for (int answer : {21, 31, 41}) Answer(answer);
    EXPECT_EQ(points, 10 + 20 + 30 + 30);
    EXPECT_EQ(G::Player().TotalExp(), 40) << "also when it was left in the middle";
    EXPECT_EQ(G::Player().Money(), 100) << "nor does the second question pay again";
}

TEST_F(Quiz, GoesOnWhenTheTimeIsOut) {
    quizzes.StartQuiz();
    Answer(11);
    WaitUntil("12:00:19");
    EXPECT_EQ(Question(), 2);
    WaitUntil("12:00:21");
    EXPECT_EQ(Question(), 3);
    Answer(21);
    EXPECT_EQ(Question(), 3) << "too late";
    Answer(31);
    // The missed question broke the row, so the third one gives 10 again, not 20.
    EXPECT_EQ(quizzes.TotalPoint, 20);
}

TEST_F(Quiz, GoesOnWhereItWasAfterAnotherStart) {
    quizzes.StartQuiz();
    Answer(11);
    Answer(21);
    game.Begin();
    EXPECT_EQ(Question(), 3);
    quizzes.StartQuiz();
    EXPECT_EQ(quizzes.TotalPoint, 10 + 20);
}

TEST_F(Quiz, PaysForAQuestionOnceAlsoWhenItIsAskedAgain) {
    // The first one stays open, so the game begins there again after each start.
    for (int start = 0; start < 3; ++start) {
        // Each round sets the clock back, so that the first question runs out at the same time
        // again and the second can be answered.
        game.SetDate("20240510 12:00:00");
        quizzes.StartQuiz();
        WaitUntil("12:00:21");
        Answer(21);
        game.Begin();
    }
    EXPECT_EQ(G::Player().Money(), 100);

    game.SetDate("20240510 12:00:00");
    quizzes.StartQuiz();
    for (const char* time : {"12:00:21", "12:00:42", "12:01:03", "12:01:24"}) WaitUntil(time);
    EXPECT_EQ(points, 0);
    quizzes.StartQuiz();
    for (int answer : {11, 21}) Answer(answer);
    EXPECT_EQ(G::Player().Money(), 100) << "nor after an end without a point";
}

TEST_F(Quiz, StandsStillWhileItIsLeftForAnother) {
    game.Add(game.db.ChapterQuizList, {.Id = 2, .ChapterId = Chapter1});
    game.Add(game.db.ChapterQuestions, {.Id = 5, .Duration = 20, .ChapterQuizId = 2});
    game.Add(game.db.ChapterQuestionAnswers, {.Id = 51, .CorrectAnswer = true, .ChapterQuestionId = 5});
    game.Begin();
    game.User().GetChapterQuizSave(2)->Bought = true;
    quizzes.StartQuiz();
    Answer(11);
    quizzes.LeaveQuiz();
    // Five minutes are far more than the 20 seconds of the question, yet it must stay, as a quiz
    // that was left doesn't run.
    WaitUntil("12:05:00");
    EXPECT_EQ(Question(), 2);
    quizzes.NextQuiz();
    Answer(51);
    EXPECT_EQ(points, 10);

    G::Chapter().CurrentChapter()->QuizList.MoveToID(1);
    quizzes.StartQuiz();
    for (int answer : {21, 31, 41}) Answer(answer);
    // The other quiz came in between, but the row of the first goes on from its one right answer.
    // The second has no reward template, so the experience is 90 and not 100.
    EXPECT_EQ(points, 10 + 20 + 30 + 30);
    EXPECT_EQ(G::Player().TotalExp(), 90);
}

TEST_F(Quiz, KeepsItsRewardForTheFirstPlayWithAPoint) {
    quizzes.StartQuiz();
    // A wrong answer and three questions that run out make an end with 0 points, which must not
    // use up the reward.
    Answer(12);
    for (const char* time : {"12:00:21", "12:00:42", "12:01:03"}) WaitUntil(time);
    EXPECT_EQ(points, 0);
    game.Begin();
    quizzes.StartQuiz();
    EXPECT_EQ(Question(), 1) << "it begins anew";
    for (int answer : {11, 21, 31, 41}) Answer(answer);
    EXPECT_EQ(G::Player().TotalExp(), 90);
}

TEST_F(Quiz, OffersHelp) {
    EXPECT_FALSE(quizzes.UseHelpItem(HelpItemType::FiftyFifty)) << "nothing is asked yet";
    quizzes.StartQuiz();
    EXPECT_TRUE(quizzes.UseHelpItem(HelpItemType::FiftyFifty));
    int hidden = 0;
    for (const auto& answer : quizzes.CurrentQuestion()->Answers) {
        hidden += !answer->Visible();
        // A hidden answer must be a wrong one. With four answers two are hidden, which leaves the
        // right one and one wrong.
        EXPECT_TRUE(answer->Visible() || !answer->CorrectAnswer());
    }
    EXPECT_EQ(hidden, 2);
    EXPECT_FALSE(quizzes.UseHelpItem(HelpItemType::FiftyFifty)) << "one wrong answer is left";
    EXPECT_EQ(quizzes.GetHelpItem(HelpItemType::FiftyFifty)->Num(), 1);

    EXPECT_TRUE(quizzes.UseHelpItem(HelpItemType::AskFriend));
    double sure = quizzes.GetChapterQuestionAnswer(11)->Percentage();
    EXPECT_TRUE(sure >= 10 && sure <= 99) << sure;
}

TEST(EasterEggs, GiveTheirRewardOnce) {
    StoryGame game;
    game.Add(game.db.RewardTemplates, {.Id = "9", .RewardType = "Money", .Value = "30", .Quantity = 1});
    game.AddEpisode(10101, {Chapter1});
    G::EasterEgg().PreInit();
    game.Begin();
    EasterEgg* egg = G::EasterEgg().GetEasterEgg("sc1keldNodeID2", EasterEggType::Share);
    // Codes are compared without regard to case, so both spellings must lead to the same egg.
    EXPECT_EQ(G::EasterEgg().GetEasterEgg("SC1KeldNodeID2", EasterEggType::Share), egg);
    EXPECT_TRUE(G::EasterEgg().Unlock(*egg, false));
    EXPECT_FALSE(G::EasterEgg().Unlock(*egg, false));
    EXPECT_EQ(G::Player().Money(), 30);

    G::EasterEgg().ResetEngine();
    MarkInitialized(G::Player());
    ASSERT_EQ(G::EasterEgg().EasterEggs.size(), 1u);
    // The egg is taken from the list again, since the old pointer must not be used after the
    // reset. That it was unlocked has to come from the save.
    EXPECT_FALSE(G::EasterEgg().Unlock(*G::EasterEgg().EasterEggs.front(), true));
    EXPECT_EQ(G::Player().Money(), 30);
}
